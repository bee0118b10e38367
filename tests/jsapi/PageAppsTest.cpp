// Tests of pages' calls about apps, which the test servers offer.

#include "PageTest.h"

#include "apps/centre/KAppProxyFrameWidget.h"
#include "plugins/PluginProgram.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"

#include <QApplication>
#include <QImage>

namespace {

class PageAppsTest : public support::PluginProgram
{
protected:
    explicit PageAppsTest(bool isAwaitingApps = true)
    {
        m_servers.on("GET", "/apps/catalogue", "", [](const servers::Request& request) {
            const QString icon = request.base + "/appicons/chart.svg";
            const auto app = [](const char* id, const char* plugin, const QString& icon = {}) {
                return QJsonObject{{"appId", id},
                                   {"name", QString("The %1").arg(id)},
                                   {"plugin", plugin},
                                   {"icon", icon},
                                   {"version", "1.0"}};
            };
            return servers::Answer::json(
                {{"apps", QJsonArray{app("notes", "palette", icon), app("webdialog", "dictionary"),
                                     app("lost", "applost")}}});
        });
        startProgram();
        own = std::make_unique<support::StandInPage>();
        apps = KAppMgr::getInstance();
        EXPECT_TRUE(waitFor([&] {
            return !isAwaitingApps || (apps->isLoaded() && apps->getApp("notes")->isValid());
        }));
        for (const char* event :
             {"install.start", "install.progress", "install.end", "install.error", "iconupdate"})
            own->send("common.event.addEventListener", {{"eventName", QString("event.plugin.") + event},
                                                        {"callbackName", QString(event).section('.', -1)}});
    }
    ~PageAppsTest() override { own.reset(); }
    const QJsonObject ask(const char* method, const QJsonObject& parameters)
    {
        return own->ask(QString("common.") + method, parameters);
    }
    // Returns how each running app was started, keyed by app ID.
    static QMultiMap<QString, KAppContext> launches()
    {
        QMultiMap<QString, KAppContext> found;
        for (const QWidget* const window : QApplication::topLevelWidgets()) {
            if (const auto* const frame = qobject_cast<const KAppProxyFrameWidget*>(window))
                found.insert(frame->appId(), frame->targetAppContext());
        }
        return found;
    }

    std::unique_ptr<support::StandInPage> own;
    KAppMgr* apps = nullptr;
};

class EarlyPageTest : public PageAppsTest
{
protected:
    EarlyPageTest()
        : PageAppsTest(false)
    {}
};

} // namespace

TEST_F(EarlyPageTest, TheSuitesPagesGetTheirResultsWhenAllAppsAreKnown)
{
    support::StandInPage left;
    left.send("common.plugin.getPluginInfo", {{"pluginName", "chart"}});
    left.address = support::ForeignPage;
    left.calls.clear();
    EXPECT_EQ(left.ask("common.plugin.getPluginInfo", {{"pluginName", "chart"}})["errormsg"],
              "plugin not found")
        << "they must not make many calls wait";
    own->calls.clear();
    own->send("common.plugin.getPluginInfo", {{"pluginName", "chart"}}, "chart");
    own->send("common.plugin.getPluginInfo", {{"pluginName", "none"}}, "none");
    own->send("common.util.checkAppIsValid", {{"appId", "notes"}}, "notes");
    for (int click = 0; click < 3; ++click)
        own->send("common.util.runApp", {{"appId", "notes"}, {"src", "page"}, {"entrance", 7}});
    EXPECT_TRUE(own->calls.isEmpty());
    EXPECT_TRUE(waitFor([&] { return own->calls.size() == 3 && launches().contains("notes"); }));
    EXPECT_EQ(launches().count("notes"), 1) << "impatient users click several times";
    EXPECT_EQ(own->answer("chart")["name"], "chart");
    EXPECT_EQ(own->answer("none")["errormsg"], "plugin not found");
    EXPECT_EQ(own->answer("notes")["result"], true);
    EXPECT_EQ(left.calls.size(), 1) << "another site's page gets no other page's result";
}

TEST_F(PageAppsTest, PagesInstallAndRunApplications)
{
    const QJsonObject notes{{"pluginName", "notes"}};
    ask("plugin.run", notes);
    EXPECT_TRUE(launches().isEmpty()) << "it isn't there yet";
    ask("plugin.install", notes);
    EXPECT_TRUE(waitFor([&] { return !own->texts("end").isEmpty(); }));
    EXPECT_EQ(own->calls.first().first, "start");
    EXPECT_EQ(own->answer("end")["result"]["name"], "The notes");
    EXPECT_FALSE(own->texts("progress").isEmpty());
    EXPECT_EQ(ask("plugin.install", notes)["errormsg"], "app has installed already");
    ask("plugin.install", {{"pluginName", "lost"}});
    EXPECT_TRUE(waitFor([&] { return !own->texts("error").isEmpty(); }));
    EXPECT_EQ(ask("plugin.install", {{"pluginName", "none"}})["errormsg"], "appObject not found");
    EXPECT_EQ(ask("plugin.getAppInfo", notes), (QJsonObject{{"callstatus", "ok"},
                                                            {"description", ""},
                                                            {"name", "The notes"},
                                                            {"pluginExist", true},
                                                            {"pluginName", "notes"},
                                                            {"version", "1.0"}}));

    ask("plugin.run", notes);
    EXPECT_EQ(launches().value("notes").src, "public_jsApi");
}

TEST_F(PageAppsTest, APageSaysHowAnApplicationStarts)
{
    ask("plugin.runApp", {{"pluginName", "notes"},
                          {"src", "menu"},
                          {"entrance", "abc"},
                          {"args", QJsonObject{{"file", "a.txt"}, {"none", ""}}},
                          {"objectArgs", QJsonObject{{"a", 1}}}});
    const KAppContext launch = launches().value("notes");
    EXPECT_EQ(launch.src, "menu");
    EXPECT_EQ(launch.entrance, 0);
    EXPECT_EQ(launch.args, (QVariantMap{{"file", "a.txt"}, {"objectArgs", QVariantMap{{"a", 1}}}}));
}

TEST_F(PageAppsTest, AppsAreRunByTheirIdToo)
{
    QJsonObject wish{{"appId", "notes"}, {"src", "page"}};
    EXPECT_EQ(ask("util.runApp", wish)["errormsg"], "src can not be empty.");
    wish["entrance"] = "7";
    ask("util.runApp", wish);
    EXPECT_TRUE(waitFor([] { return launches().value("notes").entrance == 7; }));
    EXPECT_EQ(ask("util.checkAppIsValid", wish)["result"], true);
    // An unknown app has to wait for the lists of plug-ins, which can arrive after those of the apps.
    ask("util.checkAppIsValid", {{"appId", "none"}});
    EXPECT_TRUE(waitFor([&] { return own->answer()["result"] == false; }));
}

TEST_F(PageAppsTest, AnIconComesWhenItIsThere)
{
    const QJsonObject notes{{"pluginName", "notes"}, {"iconType", "DEFICON"}, {"iconSize", 16}};
    ask("plugin.getAppIcon", notes);
    EXPECT_TRUE(waitFor([&] { return !own->texts("iconupdate").isEmpty(); }));
    const QJsonObject icon = ask("plugin.getAppIcon", notes);
    const QByteArray png = QByteArray::fromBase64(icon["iconData"].toString().section(',', 1).toLatin1());
    EXPECT_EQ(QImage::fromData(png).width(), 16);
    EXPECT_EQ(ask("plugin.getAppIcon", {{"pluginName", "notes"}, {"iconType", "x"}})["errormsg"],
              "iconName is illegal");
    EXPECT_EQ(ask("plugin.getAppIcon", {{"pluginName", "notes"}})["errormsg"],
              "appName or iconType is empty");
}

TEST_F(PageAppsTest, WebDialogsAcceptOnlyTheSuitesPages)
{
    const QString shop = "https://shop." + QCoreApplication::organizationDomain() + "/";
    EXPECT_EQ(ask("payment.openWebDialog", {{"url", "https://elsewhere.example/"}})["message"],
              "Unauthorized url.");
    ask("payment.openWebDialog", {{"url", shop}});
    EXPECT_EQ(
        ask("payment.openWebDialog", {{"url", shop}, {"width", 300}, {"from", "a\" \"-Url=b\\"}})["result"],
        true);
    EXPECT_TRUE(waitFor([] { return launches().contains("webdialog"); }));
    const QByteArray line =
        QByteArray::fromBase64(launches().value("webdialog").args["Params"].toByteArray());
    EXPECT_TRUE(
        line.startsWith("\"-Title=VEK\" \"-Url=" + shop.toUtf8() + "\" \"-Width=300\" \"-Height=600\" "));
    EXPECT_TRUE(line.contains(" \"-From=a -Url=b\" ")) << line.constData();

    // The app is loaded later for another caller, which must not open a window here.
    const int windows = QApplication::topLevelWidgets().size();
    Q_EMIT apps->getApp("webdialog")->loadSuccess();
    EXPECT_EQ(QApplication::topLevelWidgets().size(), windows);
}

TEST_F(PageAppsTest, AFailedDialogDoesntOpenWhenItsAppLoadsLater)
{
    ask("payment.openWebDialog", {{"url", "https://shop." + QCoreApplication::organizationDomain() + "/"}});
    KAppObj* const app = apps->getApp("webdialog");
    Q_EMIT app->loadFailed();
    bool isLoaded = false;
    QObject::connect(app, &KAppObj::loadSuccess, [&] { isLoaded = true; });
    EXPECT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_FALSE(launches().contains("webdialog"));
}
