#include "apps/centre/KAppProxyFrameWidget.h"
#include "apps/store/KLumioCoreInterface.h"
#include "apps/store/KLumioJsApiHost.h"
#include "apps/store/KLumioResApplySDK.h"
#include "apps/store/KLumioResNetworkSDK.h"
#include "apps/store/KLumioVekClientEventer.h"
#include "apps/store/KLumioWeb2Event.h"
#include "apps/store/KLumioWeb2ToNativeBroadcastMgr.h"
#include "apps/store/NuvoLumioCoreMgr.h"
#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/dirs.h"
#include "plugins/PluginProgram.h"
#include "plugins/instance/KPlugin.h"

#include <QDir>

namespace {

// A page of the store in a program.
class Page : public KJsApiNotify
{
public:
    explicit Page(QWidget* host)
        : m_host(host)
    {
        KLumioJsApiHost::instance().addApi(this);
    }
    QWidget* hostWidget() override { return m_host; }
    QString apiKey() override { return "shop"; }
    void notifyEvent(const QString& event, const QVariant&) override { events << event; }
    void callJsFunction(const QString& function, const QString& text) override { calls << function + text; }

    QStringList events;
    QStringList calls;

private:
    QWidget* const m_host;
};

class Subscriber : public QObject
{
    Q_OBJECT

public:
    Q_INVOKABLE void chosen(const QString& event, const QVariant& data)
    {
        heard << event + data.toMap().value("id").toString();
    }
    bool eventFilter(QObject*, QEvent* event) override
    {
        if (event->type() == lumio::web2::KLumioWeb2Event::staticType())
            types << static_cast<lumio::web2::KLumioWeb2Event*>(event)->data.value("type").toString();
        return false;
    }

    QStringList heard;
    QStringList types;
};

using StoreTest = support::PluginProgram;

} // namespace

TEST_F(StoreTest, AddsDownloadedResourcesToTheUsersTemplates)
{
    startProgram({}, "vek");
    QWidget window;
    Page page(&window);
    Page neighbour(nullptr);
    const auto install = [&](const QString& name, const QString& url) {
        return KLumioJsApiHost::instance()
            .callToPlugin(
                &page, "lumiojsapiservice", "install",
                {{"id", "letter"}, {"name", name}, {"url", url}, {"callback", "begun"}, {"notifyId", 1}})
            .toMap();
    };
    const QString url = m_servers.url("/store/files/Letter.html", "http");
    EXPECT_EQ(install("../Letter.html", url).value("ok"), false);
    EXPECT_EQ(install("Letter.html", "https://elsewhere.example/a").value("ok"), false);
    ASSERT_EQ(install("Letter.html", url).value("error"), QVariant()) << qPrintable(page.calls.join(' '));
    EXPECT_TRUE(page.calls.last().startsWith("begun{"));
    EXPECT_TRUE(waitFor([&] { return page.events.contains("installed") || page.events.contains("failed"); }));
    EXPECT_EQ(page.events.last(), "installed");
    EXPECT_EQ(neighbour.events, QStringList());
    EXPECT_EQ(QDir(krt::dirs::diviveData() + "/templates").entryList(QDir::Files),
              QStringList("Letter.html"));
    EXPECT_TRUE(KLumioJsApiHost::instance()
                    .callToPlugin(&page, "nobody", "install", {{"callback", "begun"}})
                    .toMap()
                    .isEmpty());
}

TEST_F(StoreTest, PagesHearEachOther)
{
    startProgram();
    QWidget window;
    QWidget other;
    Page first(&window);
    Page second(&window);
    Page third(&other);
    KLumioJsApiHost& host = KLumioJsApiHost::instance();
    host.addApi(&first);
    host.publishEvent(&window, "shop", "one", {});
    host.publishEvent(nullptr, "shop", "all", {});
    host.boardcastCustomMessage(&first, "f", "{}");
    EXPECT_EQ(first.events, (QStringList{"one", "all"}));
    EXPECT_EQ(third.events, QStringList("all"));
    EXPECT_EQ(first.calls + second.calls + third.calls, QStringList("f{}"));
    host.removeApi(&first);
    EXPECT_FALSE(host.findApi(quint64(quintptr(&first))));
}

TEST_F(StoreTest, WithoutItsAddOnARequestFailsWithinTheCall)
{
    // An add-on that is in no list and no folder.
    class Missing : public KLumioResNetworkSDK
    {
    public:
        Missing() { setPluginName("knobody"); }
    } sdk;
    EXPECT_FALSE(sdk.tryInit());
    int failures = 0;
    const QString key = sdk.startDownload({}, {}, {}, [&](const QString&, const auto&) { ++failures; });
    EXPECT_EQ(key, "");
    EXPECT_EQ(failures, 1);
    EXPECT_TRUE(sdk.querySupportInterface().isEmpty());
}

TEST_F(StoreTest, ARequestThatWasCanceledFailsForNobody)
{
    startProgram();
    class Sdk : public KLumioResNetworkSDK
    {
    } sdk;
    ASSERT_TRUE(sdk.tryInit());
    QStringList failed;
    const auto fail = [&](const QString& key, const auto&) { failed << key; };
    const QString canceled = sdk.startDownload({}, {}, {}, fail);
    const QString other = sdk.startDownload({}, {}, {}, fail);
    EXPECT_TRUE(sdk.cancelDownload(canceled));
    EXPECT_TRUE(waitFor([&] { return !failed.isEmpty(); }, 10000));
    EXPECT_EQ(failed, QStringList(other));
}

TEST_F(StoreTest, AnAddOnIsFetchedOnceAndItsEndIsTold)
{
    const KPluginManager& plugins = startProgram();
    ASSERT_TRUE(waitFor([&] { return plugins.isLoadFinished(); }));
    class Sdk : public KLumioResApply
    {
    public:
        explicit Sdk(const QString& name) { setPluginName(name); }
    };
    {
        Sdk sdk("appsums");
        QList<bool> ends;
        QObject::connect(&sdk, &Sdk::finishLoadPlugin, [&](bool ok) { ends << ok; });
        sdk.tryInit();
        plugins.getPlugin("appsums")->cancel();
        EXPECT_TRUE(waitFor([&] { return !ends.isEmpty(); }));
        EXPECT_EQ(ends, QList<bool>{false});
    }
    const struct
    {
        const char* plugin;
        bool isFetched;
        bool isReady;
    } cases[] = {{"appsums", true, true}, {"chart", true, false}, {"applost", false, false}};
    for (const auto& next : cases) {
        SCOPED_TRACE(next.plugin);
        Sdk sdk(next.plugin);
        QList<bool> ends;
        QObject::connect(&sdk, &Sdk::finishLoadPlugin, [&](bool ok) { ends << ok; });
        EXPECT_FALSE(sdk.tryInit() || sdk.tryInit());
        EXPECT_TRUE(waitFor([&] { return !ends.isEmpty(); }));
        EXPECT_EQ(ends, QList<bool>{next.isFetched});
        EXPECT_EQ(sdk.isReady(), next.isReady);
        EXPECT_EQ(sdk.tryInit(), next.isReady);
    }
}

TEST_F(StoreTest, EventsOfPagesReachWhoeverWantsThem)
{
    startProgram();
    using namespace lumio::web2;
    Subscriber subscriber;
    auto& registry = KLumioWeb2ToNativeBroadcastMgr::getInstance();
    registry.registerWeb2ToNativeEvent("chosen", &subscriber);
    registry.registerWeb2ToNativeEvent("chosen", &subscriber);
    KLumioVekClientEventer::instance().onWebBroadcastToNative("chosen", {{"id", 1}});
    registry.removeWeb2ToNativeEvent("chosen", &subscriber);
    KLumioVekClientEventer::instance().onWebBroadcastToNative("chosen", {{"id", 2}});
    EXPECT_EQ(subscriber.heard, QStringList());
    QCoreApplication::processEvents();
    EXPECT_EQ(subscriber.heard, (QStringList{"chosen1", "chosen1", "chosen2"}));

    qApp->installEventFilter(&subscriber);
    KLumioVekClientEventer::instance().onVekPushUIEvent("show", {});
    KLumioVekClientEventer::instance().onVekPushUIEvent("show", {{"type", "x"}});
    EXPECT_EQ(subscriber.types, (QStringList{"show", "x"}));
}

TEST_F(StoreTest, TheCoreIsAvailableWhileItIsRegistered)
{
    startProgram();
    EXPECT_FALSE(lumio::NuvoLumioCoreMgr::GetLumioCore());
    class Core : public QObject, public lumio::KLumioCoreInterface
    {
    public:
        void openResourceShop(QVariantMap& parameters) override { parameters["isOpen"] = true; }
    };
    auto core = std::make_unique<Core>();
    KPluginManager::registerPluginInstanceObject("vek_liteLumiocoreImpl", core.get());
    QVariantMap parameters;
    lumio::NuvoLumioCoreMgr::Instance()->openLumioResourceShop(parameters);
    EXPECT_EQ(parameters, (QVariantMap{{"isOpen", true}}));
    KPluginManager::unRegisterPluginInstanceObject("vek_liteLumiocoreImpl");
    core.reset();
    EXPECT_FALSE(lumio::NuvoLumioCoreMgr::GetLumioCore());
}

TEST_F(StoreTest, AnImpatientUserGetsOneWindow)
{
    const KPluginManager& plugins = startProgram();
    const auto core = KLibraries::holdAddOn("klumiocore");
    const auto start = corvane::functionOf<decltype(&StartLumioCore)>(core, "StartLumioCore");
    ASSERT_TRUE(start);
    start();
    ASSERT_FALSE(plugins.isLoadFinished());
    QVariantMap parameters;
    for (int click = 0; click < 3; ++click)
        lumio::NuvoLumioCoreMgr::Instance()->openLumioResourceShop(parameters);
    const auto windows = [] {
        const QWidgetList all = QApplication::topLevelWidgets();
        return std::count_if(all.begin(), all.end(), [](const QWidget* window) {
            return qobject_cast<const KAppProxyFrameWidget*>(window);
        });
    };
    ASSERT_TRUE(waitFor([&] { return windows() > 0; }));
    EXPECT_EQ(windows(), 1);
    qDeleteAll(QApplication::topLevelWidgets());
}

#include "StoreTest.moc"
