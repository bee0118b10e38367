#include "CoreTest.h"
#include "WebViewTest.h"

#include "web/bridge/jscore/InitJSCoreService.h"
#include "web/bridge/jscore/KCoreJsApiClient.h"
#include "web/bridge/jscore/KVekDeprecatedExtentionMgr.h"
#include "web/bridge/jscore/KVekExtension.h"
#include "web/bridge/jscore/KVekExtentionAPIMgr.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/engine/KCefView.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/WebBrowserCreation.h"
#include "web/engine/host/IKJSLocalHandler.h"
#include "web/engine/host/JSCoreEventArgs.h"

#include <thread>

namespace {

HRESULT createGreeting(KJSVariant& result, void*)
{
    result.setString(u"hello", 5);
    return S_OK;
}

class PageNamespacesTest : public WebViewTest
{
protected:
    PageNamespacesTest()
    {
        core = application.GetJSCoreService();
        if (!core)
            qFatal("The core doesn't load");
        core->RegisterAuthorizer({}, kbase::create<EverythingAllowed>().get());
    }

    kbase::xo_comptr<kbase::KComObject<ListeningClient>> open(const QString& group = "group")
    {
        const auto client = kbase::create<ListeningClient>();
        EXPECT_EQ(corvane::CreateWebBrowserWithJSApi({&window, window.rect(), "page"}, client.get(),
                                                     page("/names", "<title>Names</title>"), {}, nullptr,
                                                     nullptr, KxWebViewJsApi_Core,
                                                     application.GetJsApiClient()->GetLocalHandler(),
                                                     corvane::getDefaultBrowsersGroup(group)),
                  S_OK);
        EXPECT_TRUE(waitFor([&] { return !client->loaded.isEmpty(); }));
        return client;
    }
    QString run(ListeningClient& client, const QString& script)
    {
        client.console.clear();
        client.browser->GetMainFrame()->ExecuteJavaScript(
            "try { console.log('=' + (" + script + ")) } catch (e) { console.log('=' + e) }", {}, 0);
        EXPECT_TRUE(waitFor([&] { return !client.console.isEmpty(); }));
        return client.console.value(0).mid(1);
    }

    IMAVJSCore* core = nullptr;
};

TEST_F(PageNamespacesTest, PagesFindWhatTheSuiteAndOthersOffer)
{
    KVekExtentionAPIMgr& extentions = KVekExtentionAPIMgr::getInstance();
    EXPECT_EQ(extentions.AddObject("Greeting", createGreeting), S_OK);
    EXPECT_EQ(extentions.AddObject("Moved", createGreeting), S_OK);
    EXPECT_EQ(extentions.AddDelayObject("OfNoPlugin"), S_OK);
    EXPECT_EQ(KVekDeprecatedExtentionMgr::getInstance().AddObject("vas", createGreeting), S_OK);
    EXPECT_TRUE(KVekExtension::registerApiNamespace("VekExtension", "Moved", createGreeting));
    EXPECT_FALSE(KVekExtension::registerApiNamespace("VekExtension", "Moved", createGreeting));
    EXPECT_FALSE(KVekExtension::registerApiNamespace("Nowhere", "Greeting", createGreeting));

    const auto client = open();
    const std::pair<const char*, const char*> scripts[] = {
        {"Extention.Greeting", "hello"},
        {"Application.vas", "hello"},
        {"VekExtension.Moved", "hello"},
        {"Extention.Moved", "undefined"},
        {"Extention.OfNoPlugin", "undefined"},
        {"Extention.Account.IsLogined", "false"},
        {"Security.Digest.Sha256('abc')", "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"},
        {"Security.Digest.Sha256()", "Error: Security.Digest.Sha256 failed"},
        {"VekExtension.Fonts.Families().length > 0", "true"},
    };
    for (const auto& [script, answer] : scripts)
        EXPECT_EQ(run(*client, script), answer) << script;
}

TEST_F(PageNamespacesTest, AnObjectOfOneGroupIsForItsPagesOnly)
{
    KVekExtentionAPIMgr& extentions = KVekExtentionAPIMgr::getInstance();
    IJSApiBrowsersGroup* const group = corvane::getDefaultBrowsersGroup("ours");
    EXPECT_EQ(extentions.AddObject("Ours", createGreeting, group), S_OK);
    const auto ours = open("ours");
    const auto theirs = open("theirs");
    EXPECT_EQ(run(*ours, "Extention.Ours"), "hello");
    EXPECT_EQ(run(*theirs, "Extention.Ours"), "undefined");

    // A page can't find another group's function by guessing its ID.
    const auto finds = [&](ListeningClient& client) {
        JSContextEnv caller;
        caller.browserId = client.browser->GetIdentifier();
        int found = 0;
        for (quint32 id = 0; id < 20; ++id) {
            JSApiFunc create = nullptr;
            extentions.GetCreateFunc(caller, id, create);
            found += create == createGreeting;
        }
        return found;
    };
    EXPECT_EQ(finds(*ours), 1);
    EXPECT_EQ(finds(*theirs), 0);
}

TEST_F(PageNamespacesTest, NativeThreadsReachTheirPage)
{
    const auto client = open();
    JSCoreEventArgs event;
    event.eventId = JSCoreEvent_RunScript;
    event.browserId = client->browser->GetIdentifier();
    event.texts[0] = "document.title = 'Done'";
    IKJSLocalHandler* const handler = core->GetBrowserInfo(event.browserId)->GetLocalHandler();
    ASSERT_NE(handler, nullptr);
    EXPECT_TRUE(handler->InMainThread());
    std::thread([&] {
        EXPECT_FALSE(handler->InMainThread());
        EXPECT_TRUE(handler->PostJSCoreEvent(event));
    }).join();
    EXPECT_TRUE(waitFor([&] { return client->title == "Done"; }));
}

class OnlyFonts : public IExtensionAuthInfo
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IExtensionAuthInfo>(this, identifier, object);
    }
    bool Allows(const QString& apiNamespace, const QString& functionName) override
    {
        return apiNamespace == "VekExtension" && functionName == "Fonts";
    }
};

TEST_F(PageNamespacesTest, APagesOwnerDecidesWhatItFinds)
{
    EXPECT_TRUE(KVekExtension::registerAuthInfo("owner", {}, kbase::create<OnlyFonts>().get()));
    KCefView view(&window);
    view.setVekExtensionInfo("owner", {});
    view.createBrowser(page("/owned", "<script>document.title = [typeof VekExtension.Fonts,"
                                      "typeof Security.Digest]</script>"));
    EXPECT_TRUE(waitFor([&] { return view.title() == "object,undefined"; })) << qPrintable(view.title());
}

} // namespace
