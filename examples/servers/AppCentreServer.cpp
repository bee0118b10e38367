#include "servers/PluginPackages.h"
#include "servers/Servers.h"

#include <QJsonArray>

namespace servers {

namespace {

// Apps are plug-ins, which the plug-in servers offer.
QJsonObject catalogue(const QString& base)
{
    const auto icon = [&](const char* name) { return base + "/appicons/" + name + ".svg"; };
    // Buttons that plug-ins add to programs. The first one has an image of its own.
    QJsonArray customButtons{
        QJsonObject{{"plugin", "visitors"}, {"text", "Draw a chart"}, {"image", "icon.svg"}}};
    for (const OwnPlugin& plugin : ownPlugins())
        customButtons << QJsonObject{{"plugin", plugin.name()}, {"text", plugin.name()}, {"image", ""}};
    return {
        {"apps", QJsonArray{QJsonObject{{"appId", "sums"},
                                        {"plugin", "appsums"},
                                        {"name", "Sums"},
                                        {"description", "Adds up what you type"},
                                        {"version", "1.0"},
                                        {"entryDll", "libappsums.so"},
                                        {"category", "tools"},
                                        {"scenes", QJsonArray{"home", "table"}},
                                        {"icon", icon("chart")},
                                        {"frame", QJsonObject{{"widgetSize", QJsonArray{420, 300}}}},
                                        {"schemes", QJsonArray{QJsonObject{
                                                        {"id", 7}, {"action", "empty"}, {"key", "blank"}}}}},
                            QJsonObject{{"appId", "lumioresourceshop"},
                                        {"plugin", "appresourceshop"},
                                        {"name", "Templates"},
                                        {"description", "Letters, budgets and more to start with"},
                                        {"entryDll", "libappresourceshop.so"},
                                        {"category", "tools"},
                                        {"scenes", QJsonArray{"home"}},
                                        {"icon", icon("calendar")},
                                        {"frame", QJsonObject{{"widgetSize", QJsonArray{560, 420}}}}},
                            QJsonObject{{"appId", "translator"},
                                        {"plugin", "applost"},
                                        {"name", "Translator"},
                                        {"description", "An app that can't be downloaded"},
                                        {"entryDll", "libapplost.so"},
                                        {"category", "languages"},
                                        {"scenes", QJsonArray{"home"}},
                                        {"icon", icon("translate")}}}},
        {"categories", QJsonArray{QJsonObject{{"id", "tools"}, {"name", "Tools"}},
                                  QJsonObject{{"id", "languages"}, {"name", "Languages"}}}},
        {"navigation", QJsonArray{"tools", "languages"}},
        {"recommended", QJsonArray{"sums"}},
        {"topics", QJsonArray{QJsonObject{{"id", "week"},
                                          {"name", "This week"},
                                          {"pages", QJsonArray{"home"}},
                                          {"apps", QJsonArray{"sums"}}}}},
        {"groups",
         QJsonArray{QJsonObject{
             {"id", 1},
             {"name", "Start"},
             {"scene", "home"},
             {"entries", QJsonArray{QJsonObject{{"entryId", 42},
                                                {"appId", "sums"},
                                                {"schemeId", 7},
                                                {"icons", QJsonObject{{"icon", icon("chart")}}}}}}}}},
        {"components",
         QJsonObject{{"extends", QJsonObject{{"customui", QJsonObject{{"buttons", customButtons}}}}}}}};
}

} // namespace

void addAppCentreServer(Servers& servers)
{
    servers.on("GET", "/apps/catalogue", "The catalog of the app center",
               [](const Request& request) { return Answer::json(catalogue(request.base)); });
    servers.setProductValue("Value/AppCentre", "Url", "%1/apps/catalogue");
}

} // namespace servers
