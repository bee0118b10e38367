#include "AppCentre.h"
#include "PageTest.h"

#include "plugins/apps/KAppMgr.h"

#include <QImage>

namespace {

class PageAppsTest : public support::PageTest
{
protected:
    PageAppsTest()
    {
        KAppMgr::getInstance()->registerAppMgrImpl(&centre);
        for (const char* event : {"start", "progress", "end", "error"})
            own.send("common.event.addEventListener",
                     {{"eventName", QString("event.plugin.install.") + event}, {"callbackName", event}});
    }
    ~PageAppsTest() override { KAppMgr::getInstance()->unRegisterAppMgrImpl(); }
    const QJsonObject ask(const char* method, const QJsonObject& parameters)
    {
        return own.ask(QString("common.") + method, parameters);
    }
    QStringList heard() const
    {
        QStringList names;
        for (const auto& call : own.calls)
            names << call.first;
        return names;
    }

    support::AppCentre centre;
};

} // namespace

TEST_F(PageAppsTest, PagesInstallAndRunApplications)
{
    const QJsonObject notes{{"pluginName", "notes"}};
    ask("plugin.run", notes);
    EXPECT_TRUE(centre.notes.launches.isEmpty()) << "it isn't there yet";
    ask("plugin.install", notes);
    EXPECT_EQ(heard(), (QStringList{"start", "progress", "end"}));
    EXPECT_EQ(own.answer("end")["result"]["name"], "notes");
    EXPECT_EQ(ask("plugin.install", notes)["errormsg"], "app has installed already");
    ask("plugin.install", {{"pluginName", "broken notes"}});
    EXPECT_EQ(heard(), (QStringList{"start", "progress", "error"}));
    EXPECT_EQ(ask("plugin.install", {{"pluginName", "none"}})["errormsg"], "appObject not found");

    ask("plugin.run", notes);
    ASSERT_EQ(centre.notes.launches.size(), 1);
    EXPECT_EQ(centre.notes.launches[0].src, "public_jsApi");
    EXPECT_EQ(ask("plugin.getAppInfo", notes), (QJsonObject{{"callstatus", "ok"},
                                                            {"description", "description of notes"},
                                                            {"name", "notes"},
                                                            {"pluginExist", true},
                                                            {"pluginName", "notes"},
                                                            {"version", "version of notes"}}));

    const QJsonObject launch{{"pluginName", "notes"},
                             {"src", "menu"},
                             {"entrance", "abc"},
                             {"args", QJsonObject{{"file", "a.txt"}, {"none", ""}}},
                             {"objectArgs", QJsonObject{{"a", 1}}}};
    ask("plugin.runApp", launch);
    EXPECT_EQ(centre.starter.started, "notes");
    EXPECT_EQ(centre.starter.launch.entrance, 0);
    EXPECT_EQ(centre.starter.launch.args.keys(), (QStringList{"file", "objectArgs"}));
}

TEST_F(PageAppsTest, IconsAreFoundByNameOrByWhereTheyAreShown)
{
    const QJsonObject icon =
        ask("plugin.getAppIcon", {{"pluginName", "notes"}, {"iconType", "DEFICON"}, {"iconSize", 16}});
    EXPECT_EQ(icon["iconName"], "default");
    const QByteArray png = QByteArray::fromBase64(icon["iconData"].toString().section(',', 1).toLatin1());
    const QImage image = QImage::fromData(png);
    EXPECT_EQ(image.width(), 16);
    EXPECT_EQ(image.pixelColor(0, 0), QColor(Qt::red));
    EXPECT_EQ(ask("plugin.getAppIcon", {{"pluginName", "notes"}, {"iconType", "appMarketIcon"}})["errormsg"],
              "iconName is illegal");
    EXPECT_EQ(ask("plugin.getAppIcon", {{"pluginName", "notes"}})["errormsg"],
              "appName or iconType is empty");
}

TEST_F(PageAppsTest, ADialogShowsPagesOfTheSuiteAndNoValueEndsItsSwitch)
{
    const QString shop = "https://shop." + QCoreApplication::organizationDomain() + "/";
    EXPECT_EQ(ask("payment.openWebDialog", {{"url", "https://elsewhere.example/"}})["message"],
              "Unauthorized url.");
    EXPECT_EQ(
        ask("payment.openWebDialog", {{"url", shop}, {"width", 300}, {"from", "a\" \"-Url=b\\"}})["result"],
        true);
    ASSERT_EQ(centre.webDialog.launches.size(), 1);
    const QByteArray line = QByteArray::fromBase64(centre.webDialog.launches[0].args["Params"].toByteArray());
    EXPECT_TRUE(
        line.startsWith("\"-Title=VEK\" \"-Url=" + shop.toUtf8() + "\" \"-Width=300\" \"-Height=600\" "));
    EXPECT_TRUE(line.contains(" \"-From=a -Url=b\" ")) << line.constData();
    Q_EMIT centre.webDialog.loadSuccess();
    EXPECT_EQ(centre.webDialog.launches.size(), 1) << "somebody else has loaded it";
}
