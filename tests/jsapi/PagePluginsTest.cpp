// Tests of pages' calls about plug-ins, with the test servers.

#include "PageTest.h"

#include "platform/Settings.h"
#include "plugins/PluginProgram.h"
#include "plugins/instance/KPlugin.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QApplication>

namespace {

class PagePluginsTest : public support::PluginProgram
{
protected:
    PagePluginsTest()
        : manager(startProgram("[Value/SkipSetupPluginVerifier]\ntests=\"greeting:dll\"\n"))
    {
        own = std::make_unique<support::StandInPage>();
        foreign = std::make_unique<support::StandInPage>(support::ForeignPage);
        EXPECT_TRUE(waitFor([&] { return manager.getPlugin("chart") && manager.getPlugin("greeting"); }));
        for (const char* event : {"start", "progress", "end", "error"})
            own->send("common.event.addEventListener",
                      {{"eventName", QString("event.plugin.install.") + event}, {"callbackName", event}});
    }
    ~PagePluginsTest() override
    {
        own.reset();
        foreign.reset();
    }
    const QJsonObject ask(const char* method, const QJsonObject& parameters)
    {
        return own->ask(QString("common.plugin.") + method, parameters);
    }

    KPluginManager& manager;
    std::unique_ptr<support::StandInPage> own;
    std::unique_ptr<support::StandInPage> foreign;
};

bool isGreeted(const QString& who)
{
    const QWidgetList windows = QApplication::topLevelWidgets();
    return std::any_of(windows.begin(), windows.end(), [&](const QWidget* window) {
        const auto* const dialog = qobject_cast<const NuvoContentDlg*>(window);
        return dialog && dialog->isVisible() && dialog->title() == "Hello, " + who + '!';
    });
}

} // namespace

TEST_F(PagePluginsTest, APageHearsOfItsInstallationFromStartToEnd)
{
    const QJsonObject chart{{"pluginName", "chart"}};
    EXPECT_EQ(ask("getPluginInfo", chart)["pluginExist"], false);
    own->calls.clear();
    own->send("common.plugin.installPlugin", chart);
    own->send("common.plugin.installPlugin", chart);
    EXPECT_TRUE(waitFor([&] { return !own->texts("end").isEmpty(); }));
    EXPECT_EQ(own->texts("start").size(), 2);
    EXPECT_EQ(own->calls.first().first, "start");
    EXPECT_EQ(own->answer("progress")["result"]["progress"], 1);
    EXPECT_EQ(own->answer("end"),
              (QJsonObject{{"callstatus", "ok"}, {"result", QJsonObject{{"name", "chart"}}}}));
    EXPECT_EQ(own->texts("end").size(), 1);
    EXPECT_EQ(ask("installPlugin", chart)["errormsg"], "plugin has installed already");
    EXPECT_EQ(ask("getPluginInfo", chart), (QJsonObject{{"callstatus", "ok"},
                                                        {"description", "Draws charts"},
                                                        {"name", "chart"},
                                                        {"pluginExist", true},
                                                        {"pluginName", "chart"},
                                                        {"pluginPoolCanLoad", true},
                                                        {"version", "1.0.0.1"}}));

    // The load ends within the call, without a signal of the plug-in.
    KPlugin* const palette = manager.getPlugin("palette");
    m_servers.spoil("/plugins/", servers::Fault::wrong({404}), 99);
    ask("installPlugin", {{"pluginName", "palette"}});
    EXPECT_TRUE(waitFor([&] { return own->texts("error").size() == 1; }));
    palette->load(0, 0);
    palette->cancel();
    EXPECT_TRUE(waitFor([&] { return own->texts("error").size() == 2; }));
}

TEST_F(PagePluginsTest, OnlyTheSuitesPagesRunPlugins)
{
    const QJsonObject ann{{"pluginName", "greeting"}, {"params", QJsonObject{{"to", "Ann"}}}, {"to", "Bob"}};
    for (const char* method :
         {"installPlugin", "install", "runPlugin", "run", "runPluginWithParams", "runApp", "runPluginV2"})
        EXPECT_EQ(foreign->ask(QString("common.plugin.") + method, ann)["errormsg"], "permission denied.")
            << method;
    EXPECT_EQ(ask("runPluginV2", ann), (QJsonObject{{"callstatus", "success"}}));
    EXPECT_TRUE(waitFor([] { return isGreeted("Ann"); }));
    ask("runPluginWithParams", ann);
    EXPECT_TRUE(waitFor([] { return isGreeted("Bob"); }));
    ask("runPlugin", ann);
    EXPECT_TRUE(waitFor([] { return isGreeted("world"); }));

    QJsonObject other = ann;
    other["returnOk"] = true;
    EXPECT_EQ(ask("runPluginV2", other), QJsonObject());
    other["hostName"] = "elsewhere";
    EXPECT_EQ(ask("runPluginV2", other), (QJsonObject{{"callstatus", "fail"}}));
    EXPECT_EQ(ask("runPluginV2", {{"pluginName", "none"}}), (QJsonObject{{"callstatus", "fail"}}));
    EXPECT_EQ(ask("runPluginV2", {})["errormsg"], "pluginName is empty");
    EXPECT_EQ(ask("runPlugin", {{"pluginName", "none"}})["errormsg"], "plugin not found");
}
