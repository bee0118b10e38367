#include "servers/Servers.h"

#include <QJsonArray>

namespace servers {

void addGroundConfigServer(Servers& servers)
{
    const QString path = "/config/json/academy/cloud_edu_url_default2";
    servers.on(
        "GET", path, "The ground configuration: addresses with titles, by name", [](const Request& request) {
            QJsonArray entries;
            for (const QString name : {"academy", "help"})
                entries << QJsonObject{
                    {"key", name}, {"title", "The suite's " + name}, {"url", request.base + '/' + name}};
            return Answer::json({{"code", 0}, {"data", entries}});
        });
    servers.setProductValue("Value/GroundConfig", "Url", "%1" + path);
    servers.setProductValue("Support", "RequestRemoteConfig", "true");
    servers.setProductValue("Enable", "KxConfigLoader", "true");
}

} // namespace servers
