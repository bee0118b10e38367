#include "servers/PluginPackages.h"
#include "servers/Servers.h"

#include <QJsonArray>
#include <QJsonDocument>

#include <mutex>

namespace servers {

namespace {

QJsonObject objectIn(const Request& request)
{
    return QJsonDocument::fromJson(request.body).object();
}

// Returns the newest package of a plug-in with a dynamic address.
QJsonObject newestPackage(const Request& request, int publication)
{
    static std::mutex mutex;
    static QMap<QString, int> sizes;
    const QString name = objectIn(request)["res_name"].toString();
    const QString version = "1.0.0." + QString::number(publication);
    const std::lock_guard lock(mutex);
    int& size = sizes[version];
    if (size == 0)
        size = wholePackage(samplePlugin(name, version), PluginSigner()).size();
    return {{"url", request.base + "/plugins/" + name + '/' + version + ".7z"},
            {"file_size", size},
            {"last_modify_time", publication}};
}

// Returns whether the program may download a plug-in now. Plug-ins named "later" are postponed unless the
// user needs them.
Answer mayDownload(const Request& request, int publication)
{
    const QJsonObject question = objectIn(request);
    const bool isWanted = question["flow_type"] == "manual";
    QJsonObject answer{{"pass", isWanted || question["res_name"] != "later" ? 1 : 0}};
    if (question["res_name"] == DynamicPlugin)
        answer["info"] = newestPackage(request, publication);
    return Answer::json(answer);
}

// Returns a patch for each version that the program has.
Answer patches(const Request& request)
{
    QJsonArray items;
    for (const QJsonValue& value : objectIn(request)["query"].toArray()) {
        const QJsonObject query = value.toObject();
        items << QJsonObject{
            {"name", query["name"]}, {"version", query["version"]}, {"diffver", query["missed"]}};
    }
    return Answer::json({{"success", 1}, {"data", items}});
}

} // namespace

void addPluginFlowServer(Servers& servers, const Publication& publication)
{
    servers.on("POST", "/v2/query", "Whether a plug-in may be downloaded now, and from where",
               [publication](const Request& request) { return mayDownload(request, *publication); });
    servers.on("POST", "/v2/report", "Takes reports about plug-in downloads",
               [](const Request&) { return Answer{}; });
    servers.on("POST", "/v1/getDiffUrl", "The versions that a patch can update", patches);
    servers.setProductValue("Value/PluginFlowControl", "FlowNormal", "%2");
    servers.setProductValue("Value/PluginFlowControl", "FlowVip", "%2");
    servers.setProductValue("Support", "PluginSpecifyDynamicUrl", "true");
    servers.setProductValue("Value/PluginDiffQuery", "Url", "%1/v1/getDiffUrl");
}

} // namespace servers
