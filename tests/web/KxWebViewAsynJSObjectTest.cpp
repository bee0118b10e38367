#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include "WebViewTest.h"
#include "web/bridge/dispatch/KxWebViewJSObject.h"
#include "web/containers/KxWebViewContainer.h"

#include <atomic>
#include <future>

namespace {

using KxWebViewAsynJSObjectTest = WebViewTest;

} // namespace

TEST_F(KxWebViewAsynJSObjectTest, APageGetsItsAnswerAndNoTrustOfTheAddressThatIsStillToCome)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    KxWebViewAsynJSObject object(nullptr, &view);
    view.setJavaScriptObject(&object);
    view.createBrowser(page("/calls", R"(<script>
        const ask = (method, params) => cefQuery({request:
            `jsAsynCall("${JSON.stringify({method, params, callback: 'got.answer'})}")`});
        window.got = {answer: text => document.title = JSON.parse(text).errormsg};
        addEventListener('load', () => ask('getOemString', {text: 'ä'}));
        </script>)"));
    EXPECT_TRUE(waitFor([&] { return view.title() == "key is empty"; })) << qPrintable(view.title());

    const QUrl shown = view.getMainFrameLoadedUrl();
    std::promise<void> mayAnswer;
    std::atomic_bool isAsked = false;
    local.on("GET", "/late", "", [&](const servers::Request&) {
        isAsked = true;
        mayAnswer.get_future().wait();
        return servers::Answer{200, "", "text/html"};
    });
    view.loadURL(QUrl(local.url("/late", "http")));
    EXPECT_TRUE(waitFor([&] { return isAsked.load(); }));
    view.executeJavaScript("document.title = 'still there'");
    EXPECT_TRUE(waitFor([&] { return view.title() == "still there"; }));
    EXPECT_EQ(view.getMainFrameLoadedUrl(), shown);
    mayAnswer.set_value();
}

TEST_F(KxWebViewAsynJSObjectTest, AnAnswerDoesntReachThePageThatFollows)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    KxWebViewAsynJSObject object(nullptr, &view);
    view.setJavaScriptObject(&object);
    QString next = page("/next", "<title>next</title><script>let heard = 'nothing';"
                                       "function answer(text) { heard = text }</script>");
    // The page leaves before it is ready, so its answers are still waiting.
    view.createBrowser(
        page("/asking", ("<script>cefQuery({request: `jsAsynCall(\"{\"method\": \"getOemString\","
                         "\"callback\": \"answer\"}\")`}); setTimeout(() => location = '" +
                         next.replace("localhost", "127.0.0.1") + "', 100)</script><img src='/never'>")
                            .toUtf8()));
    ASSERT_TRUE(waitFor([&] { return view.title() == "next"; })) << qPrintable(view.title());
    view.executeJavaScript("document.title = 'heard ' + heard");
    ASSERT_TRUE(waitFor([&] { return view.title().startsWith("heard"); }));
    EXPECT_EQ(view.title(), "heard nothing");
}

TEST_F(KxWebViewAsynJSObjectTest, ABoundObjectAnswersAPageToo)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    KxWebViewJSObject object(nullptr, &view);
    view.setJavaScriptObject(&object);
    view.createBrowser(page("/bound", R"(<script>
        const answer = result => document.title = result.callstatus;
        addEventListener('load', () => cefQuery({request: `jsAsynCall("{"callback": "answer"}")`}));
        </script>)"));
    EXPECT_TRUE(waitFor([&] { return view.title() == "error"; })) << qPrintable(view.title());
}
