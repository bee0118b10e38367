#include "servers/Servers.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace servers {

// Accepts all usage reports and doesn't store them. Servers::requests() returns the latest ones.
void addCollectionServer(Servers& servers)
{
    servers.on("POST", "/dwCollectServer", "Usage events, as JSON", [](const Request& request) {
        const bool isReport = QJsonDocument::fromJson(request.body).object().contains("events");
        return isReport ? Answer{} : Answer{400, "The report isn't valid.\n"};
    });
    servers.on("GET", "/dwParametersServer", "Online parameters and test groups", [](const Request&) {
        return Answer::json(
            {{"tags", QJsonArray{"small-suite"}},
             {"values", QJsonObject{{"greeting", "Hello"},
                                    {"limits", QJsonObject{{"files", 20}}},
                                    {"pc_pluginruninfo", QJsonObject{{"dcprobability", 1}}}}}});
    });
    servers.on("GET", "/life", "Records of programs' starts (?q=...)", [](const Request& request) {
        return request.query.queryItemValue("q").isEmpty() ? Answer{400, "Whose start?\n"} : Answer{};
    });
    servers.on("POST", "/intranet/eventcollect/api/v1/collect", "Usage events within a company's network",
               [](const Request& request) {
                   return request.body.isEmpty() ? Answer{400, "The event isn't valid.\n"} : Answer{};
               });
    servers.setProductValue("Servers", "dynamicSvr", "%1/life");
    servers.setProductValue("Servers", "intranetversion7reporturl", "%1/intranet");
    servers.setProductValue("Keys", "LifeRecord", "sml");
    servers.setProductValue("Keys", "IntranetReports", "small-suite-key1");
    servers.setProductValue("Support", "GlobalInfoCollect", "true");
}

} // namespace servers
