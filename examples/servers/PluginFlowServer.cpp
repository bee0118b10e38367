#include "servers/Servers.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace servers {

namespace {

QJsonObject objectIn(const Request& request)
{
    return QJsonDocument::fromJson(request.body).object();
}

// Plug-ins called "later" have to wait unless somebody wants them now.
Answer mayDownload(const Request& request)
{
    const bool isWanted = objectIn(request)["flow_type"] == "manual";
    return Answer::json({{"pass", isWanted || objectIn(request)["res_name"] != "later" ? 1 : 0}});
}

// There is a patch from every version that the caller has.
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

void addPluginFlowServer(Servers& servers)
{
    servers.on("POST", "/v2/query", "Whether a plug-in may be downloaded now", mayDownload);
    servers.on("POST", "/v2/report", "Takes reports about plug-in downloads",
               [](const Request&) { return Answer{}; });
    servers.on("POST", "/v1/getDiffUrl", "The versions that a patch can update", patches);
    servers.setProductValue("Value/PluginFlowControl", "FlowNormal", "%2");
    servers.setProductValue("Value/PluginFlowControl", "FlowVip", "%2");
    servers.setProductValue("Value/PluginDiffQuery", "Url", "%1/v1/getDiffUrl");
}

} // namespace servers
