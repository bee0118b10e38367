#include "servers/Servers.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>
#include <QSaveFile>

#include <mutex>

namespace servers {

namespace {

// Returns the path of the configuration. All test servers of this user share it, so that all programs get the
// same features.
QString keptFile()
{
    return Servers::usualFolder() + "/features.json";
}

QByteArray shippedFeatures()
{
    return R"({"projects": {
  "60": {
    "modules": {
      "1001": {"name": "Cloud sync", "values": {"cloudSync": true, "interval": 15}},
      "1002": {"name": "Templates for laptops", "values": {"templates": ["travel", "notes"]},
               "for": {"device_type": ["laptop"]}},
      "1003": {"name": "Templates for desks", "values": {"templates": ["plans", "reports"]},
               "for": {"device_type": ["desktop"]}},
      "1004": {"name": "Next year's look", "values": {"look": "2030"}, "from": 1893456000},
      "1005": {"name": "Reading aloud", "values": {"readAloud": true, "voice": "calm"},
               "for": {"osname": ["linux"], "version": {"from": "6.0", "until": "7.0"}}},
      "49439": {"name": "Purchase page", "values": {"switch": true, "querypath": "/vcl_svr/page/config"}}
    },
    "groups": {
      "1000": {"name": "Features", "groups": [1010], "modules": [1001, 1004, 1005]},
      "1010": {"name": "Templates", "modules": [1002, 1003], "key": "templates"}
    },
    "translations": {
      "feature.readAloud": {"en_US": "Read aloud", "de_DE": "Vorlesen", "zh_CN": "朗读"}
    }
  },
  "119": {"modules": {"2001": {"name": "Team spaces", "values": {"teams": true}}}},
  "128": {"modules": {"3001": {"name": "Assistant", "values": {"assistant": false}}}}
}}
)";
}

} // namespace

void addFeatureConfigServer(Servers& servers)
{
    // Requests arrive on several threads.
    const auto mutex = std::make_shared<std::mutex>();
    servers.on("GET", "/features", "The feature flags", [mutex](const Request&) {
        const std::lock_guard lock(*mutex);
        QFile file(keptFile());
        return Answer{200, file.open(QFile::ReadOnly) ? file.readAll() : shippedFeatures(),
                      "application/json"};
    });
    servers.on("PUT", "/features", "Changes the feature flags", [mutex](const Request& request) {
        if (!QJsonDocument::fromJson(request.body).object().contains("projects"))
            return Answer{400, "The configuration isn't valid.\n"};
        const std::lock_guard lock(*mutex);
        QDir().mkpath(QFileInfo(keptFile()).path());
        QSaveFile file(keptFile());
        const bool isKept =
            file.open(QFile::WriteOnly) && file.write(request.body) == request.body.size() && file.commit();
        return isKept ? Answer{200, "The configuration is saved.\n"}
                      : Answer{500, "The configuration couldn't be saved.\n"};
    });
    servers.setProductValue("Value/FeatureConfig", "Url", "%1/features");
}

} // namespace servers
