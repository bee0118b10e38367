/*
 * Checks the key-value storage that pages share, by calling PluginStorage directly on behalf of
 * real browsers. The fixture opens a view in a group and hands back a caller that carries the
 * browser's id; each later call names that caller, and the answer is compared as a string. Pages
 * of a named group share by that name, while pages without one share only within a site. The last
 * test holds the group's storage object itself across the teardown of the core.
 */
#include "WebViewTest.h"
#include "platform/kbase/KComObject.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/bridge/values/PluginStorage.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/KCefView.h"
#include "web/engine/KJSVariant.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"

namespace {

// The values go to PluginStorage as member numbers, from SetItem as 0 to Key as 5, so the order
// must not change.
enum Member { SetItem, GetItem, RemoveItem, Clear, Length, Key };

KJSVariant text(const QString& content)
{
    KJSVariant value;
    value.setString(content);
    return value;
}

KJSVariant number(qint32 content)
{
    return jsValue(VT_I4, &VARIANT::int32, content);
}

class BrowsersGroup : public WebViewTest
{
protected:
    // Opens a page of that group and returns it as the caller of native functions.
    JSContextEnv open(const QString& group, const QString& url = "about:blank")
    {
        auto view = new KCefView(&window);
        view->setBrowserGroupName(group);
        JSContextEnv caller;
        // The id is stored whenever the signal comes, so the wait below looks it up anew at each
        // poll.
        QObject::connect(view, &KCefView::browserCreated, view, [&](int id) { caller.browserId = id; });
        view->createBrowser(url);
        EXPECT_TRUE(waitFor([&] {
            IJSBrowserInfo* const browser = corvane::GetMAVJSCore()->GetBrowserInfo(caller.browserId);
            return browser && browser->GetBrowser()->GetMainFrame()->GetURL() == url;
        }));
        // The lambda refers to the local caller and must not run after this function has returned.
        QObject::disconnect(view, &KCefView::browserCreated, view, nullptr);
        return caller;
    }
    // Returns the result as a string, or "-" if there is none.
    QString call(const JSContextEnv& caller, Member member, KJSVariantList arguments = {})
    {
        // This preset stays if the member sets no result, which tells a missing item from an empty
        // text.
        KJSVariant result = text("-");
        EXPECT_EQ(member == Length
                      ? PluginStorage::get(caller, member, &result)
                      : PluginStorage::invoke(caller, member, {arguments.size(), arguments.data()}, &result),
                  S_OK);
        return fromBSTR(result.toBSTR());
    }
};

} // namespace

TEST_F(BrowsersGroup, PagesShareStorageWithinTheirGroupOnly)
{
    const JSContextEnv first = open("group");
    const JSContextEnv second = open("group");
    const JSContextEnv other = open("");
    // A success is VARIANT_TRUE, which reads as "-1". The number 5 becomes the key "5", so the
    // other page finds it by text.
    EXPECT_EQ(call(first, SetItem, {number(5), text("five")}), "-1");
    EXPECT_EQ(call(first, SetItem, {text("a"), number(7)}), "-1");
    EXPECT_EQ(call(second, GetItem, {text("5")}), "five");
    EXPECT_EQ(call(second, GetItem, {text("a")}), "7");
    // Indexes start at 0: "5" is item 0 and "a" is item 1, so index 2 is past the end.
    EXPECT_EQ(call(second, Key, {text("1")}), "a");
    EXPECT_EQ(call(second, Key, {number(2)}), "-");
    EXPECT_EQ(call(second, Length), "2");
    EXPECT_EQ(call(other, Length), "0");
    EXPECT_EQ(call(other, GetItem, {text("a")}), "-");

    EXPECT_EQ(call(second, RemoveItem, {number(5)}), "-1");
    EXPECT_EQ(call(second, RemoveItem, {number(5)}), "0");
    EXPECT_EQ(call(second, Clear), "-1");
    EXPECT_EQ(call(first, Length), "0");

    // Calls without a page or with too few arguments fail.
    EXPECT_EQ(call({}, Length), "-");
    KJSVariantList arguments = {text("key")};
    KJSVariant result;
    // The count of 1 covers the key only, while SetItem needs a value too.
    EXPECT_EQ(PluginStorage::invoke(first, SetItem, {1, arguments.data()}, &result), E_INVALIDARG);
}

TEST_F(BrowsersGroup, SitesOutsidePluginsDoNotShareStorage)
{
    const JSContextEnv first = open("", page("/first", ""));
    const JSContextEnv same = open("", page("/same", ""));
    // The same server under another host name counts as another site.
    const JSContextEnv other = open("", page("/other", "").replace("localhost", "127.0.0.1"));
    call(first, SetItem, {text("session"), text("secret")});
    EXPECT_EQ(call(same, GetItem, {text("session")}), "secret");
    EXPECT_EQ(call(other, GetItem, {text("session")}), "-");
}

TEST_F(BrowsersGroup, ForgetsItsItemsBeforeTheCoreIsTornDown)
{
    // The pointer is used again after the teardown, so the storage object has to outlive the core.
    IJSBrowserGroupStorage* storage = corvane::getDefaultBrowsersGroup("group")->GetStorage();
    corvane::GetMAVJSCore();
    storage->Add(u"key", number(1));
    corvane::DestroyMAVJSCore();
    EXPECT_EQ(storage->Count(), 0);
}
