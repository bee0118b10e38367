// Tests of a whole program with the app manager's add-on, whose apps come from the test servers.

#include "apps/centre/KAppLoader.h"
#include "apps/centre/KAppProxyFrameWidget.h"
#include "core/Capabilities.h"
#include "net/KNetworkStateMaintainer.h"
#include "plugins/PluginProgram.h"
#include "plugins/apps/KAppCenterEntry.h"
#include "plugins/apps/KAppCommonEntry.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppGroup.h"
#include "plugins/apps/KAppMgr.h"
#include "plugins/apps/KAppObj.h"
#include "plugins/apps/KAppPersistEntryHandler.h"
#include "plugins/apps/KAppRunner.h"
#include "support/SignIn.h"

#include <QPlainTextEdit>

namespace {

class AppCentreTest : public support::PluginProgram
{
protected:
    KAppMgr* startApps(const QByteArray& product = {})
    {
        startProgram(product);
        KAppMgr* const apps = corvane::application()->getAppMgr();
        EXPECT_FALSE(apps->isLoaded() || apps->getApp("sums"));
        EXPECT_TRUE(waitFor([&] { return apps->isLoaded(); }));
        return apps;
    }
};

class Filter : public AppMgr::IKAppNotifyFilter
{
public:
    void onAppNotify(AppMgr::KAppNotify* notification) override { heard << notification->name; }
    QStringList heard;
};

} // namespace

TEST_F(AppCentreTest, AppsAreListedFetchedAndRun)
{
    KAppMgr* const apps = startApps();
    EXPECT_EQ(apps->getAppIds(), (QSet<QString>{"lumioresourceshop", "sums", "translator"}));
    KAppObj* const app = apps->getApp("sums");
    ASSERT_TRUE(app);
    EXPECT_EQ(app->getProp("name", {}), "Sums");
    EXPECT_FALSE(app->isDownloaded());

    QList<double> progress;
    QObject::connect(app, &KAppObj::loadProgress, [&](double part) { progress << part; });
    const auto context = std::make_shared<KAppContext>();
    context->args = {{"text", "1\n2 and 3"}};
    auto page = std::make_unique<QWidget>();
    context->host = new QWidget(page.get());
    // The window waits if the lists of plug-ins aren't complete yet.
    ASSERT_TRUE(apps->getAppRunner()->runApp("sums", context, nullptr, 0));
    const auto frame = [] {
        for (QWidget* const window : QApplication::topLevelWidgets()) {
            if (auto* const found = qobject_cast<KAppProxyFrameWidget*>(window))
                return found;
        }
        return static_cast<KAppProxyFrameWidget*>(nullptr);
    };
    ASSERT_TRUE(frame());
    page.reset();
    ASSERT_TRUE(frame()) << "it outlives the page that opened it";
    EXPECT_EQ(frame()->windowTitle(), "Sums");
    ASSERT_TRUE(waitFor([&] { return frame()->targetWidget(); }));
    EXPECT_EQ(frame()->targetWidget()->findChild<QPlainTextEdit*>()->toPlainText(), "1\n2 and 3");
    EXPECT_FALSE(progress.isEmpty());
    EXPECT_TRUE(app->isDownloaded());
    frame()->close();
    EXPECT_TRUE(waitFor([&] { return !frame(); }));
    EXPECT_FALSE(apps->getAppRunner()->runApp("nobody", context, nullptr, 0));
}

TEST_F(AppCentreTest, AnAppThatCantBeHadSaysSo)
{
    KAppObj* const app = startApps()->getApp("translator");
    int failures = 0;
    QObject::connect(app, &KAppObj::loadFailed, [&] { ++failures; });
    app->load(true, false);
    EXPECT_TRUE(waitFor([&] { return failures == 1; }));
    EXPECT_FALSE(app->isLoaded() || app->isLoading());
}

TEST_F(AppCentreTest, EntriesFollowTheirAppAndFindTheirSchemes)
{
    KAppMgr* const apps = startApps();
    const auto entries = apps->getAppEntryListByScene("table");
    ASSERT_EQ(entries.size(), 1);
    KAppCenterEntry& entry = *entries.first();
    EXPECT_EQ(entry.appId(), "sums");
    EXPECT_TRUE(entry.isValid());
    int heard = 0;
    QObject::connect(&entry, &KAppCenterEntry::loadProgress, [&] { ++heard; });
    entry.getAppObj();
    Q_EMIT apps->getApp("sums")->loadProgress(0.5);
    EXPECT_EQ(heard, 1);
    entry.updateProperty({{"appId", "translator"}, {"action", "none"}, {"schemeId", Q_INT64_C(5000000000)}});
    Q_EMIT apps->getApp("sums")->loadProgress(0.5);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(entry.getAppObj(), apps->getApp("translator"));
    EXPECT_FALSE(entry.isValid());
    EXPECT_EQ(entry.schemeId(), 5000000000);

    const auto group = apps->getEntryGroupList("home").value(1);
    ASSERT_TRUE(group);
    EXPECT_EQ(group->groupName(), "Start");
    EXPECT_EQ(group->appEntryList().value(0)->entryId(), "sums&blank");
}

TEST_F(AppCentreTest, TheLastCatalogueIsKeptForTimesWithoutAServer)
{
    startApps();
    endProgram();
    m_servers.setPlugged(false);
    EXPECT_TRUE(startApps()->getApp("sums"));
}

TEST_F(AppCentreTest, AfterAFirstStartWithoutANetworkItsReturnBringsAppsAndPlugins)
{
    m_servers.setPlugged(false);
    EXPECT_TRUE(startApps()->getAppIds().isEmpty());
    m_servers.setPlugged(true);
    EXPECT_TRUE(waitFor([&] {
        Q_EMIT KNetworkStateMaintainer::instance()->networkStateChange(true);
        return KAppMgr::getInstance()->getApp("sums") && KPluginManager::getInstance()->getPlugin("appsums");
    }));
}

// As after a first start without a network, when the user tries again.
TEST_F(AppCentreTest, ALoadRequestsACatalogueThatLacksTheApp)
{
    m_servers.spoil("/apps/", servers::Fault::wrong({404}), 1);
    EXPECT_TRUE(startApps()->getAppIds().isEmpty());
    for (const auto& [id, isThere] : {std::pair("sums", true), std::pair("nobody", false)}) {
        KAppLoader loader;
        loader.setAppId(id);
        std::optional<bool> result;
        QObject::connect(&loader, &KAppLoader::loadFinished, [&](bool isLoaded) { result = isLoaded; });
        loader.load(true, false);
        EXPECT_TRUE(waitFor([&] { return result.has_value(); }));
        EXPECT_EQ(result, isThere) << id;
    }
}

TEST_F(AppCentreTest, WithoutTheCatalogueEveryAnswerIsEmpty)
{
    startProgram("[Value/AppCentre]\nUrl=\"\"\n");
    KAppMgr* const apps = KAppMgr::getInstance();
    ASSERT_TRUE(apps);
    QWidget window;
    EXPECT_FALSE(GetAppPersistEntryHandler()->checkAppAvailable("sums", &window));
    EXPECT_TRUE(waitFor([&] { return apps->isLoaded(); }));
    EXPECT_FALSE(apps->getApp("sums") || apps->getComponentInfo().size());
    EXPECT_EQ(apps->getNavOrderList(), QStringList());
}

TEST_F(AppCentreTest, NotificationsReachEachFilterOnce)
{
    startProgram();
    KAppMgr* const apps = KAppMgr::getInstance();
    Filter filter;
    AppMgr::KAppNotify notification;
    notification.name = "news";
    apps->registerAppNofityFilter(&filter);
    apps->registerAppNofityFilter(&filter);
    apps->fireAppNotify(&notification);
    apps->unRegisterAppNofityFilter(&filter);
    apps->fireAppNotify(&notification);
    EXPECT_EQ(filter.heard, QStringList("news"));
}

TEST_F(AppCentreTest, ProofreadingIsThereWithItsApp)
{
    m_servers.on("GET", "/apps/catalogue", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"apps": [{"appId": "kproofread"}]})", "application/json"};
    });
    startApps("[Support]\nCommonSupportProofread=true\n");
    EXPECT_TRUE(corvane::isSupported(corvane::Proofreading));
}

TEST_F(AppCentreTest, ProofreadingMayBeForThoseAloneWhoHaveIt)
{
    m_servers.on("GET", "/apps/catalogue", "", [](const servers::Request&) {
        return servers::Answer{200, R"({"apps": [{"appId": "kproofread"}]})", "application/json"};
    });
    startApps("[Support]\nCommonSupportProofread=true\nProofreadVisibleByPrivilege=true\n");
    ASSERT_EQ(support::signIn("Ann"), "");
    const auto change = [](const QVariantMap& privileges) {
        QMetaObject::invokeMethod(corvane::accountSdk()->getInternealSdk(), "changeAccount",
                                  Q_ARG(QVariantMap, (QVariantMap{{"privileges", privileges}})));
        QCoreApplication::processEvents();
        QCoreApplication::processEvents();
    };
    // The program's first request has already been answered.
    change({{"doc_check", QVariantMap{{"amount", 10}}}});
    EXPECT_TRUE(corvane::isSupported(corvane::Proofreading));
    corvane::accountSdk()->logout({});
    EXPECT_FALSE(corvane::isSupported(corvane::Proofreading));
}
