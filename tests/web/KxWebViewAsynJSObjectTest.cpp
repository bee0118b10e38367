#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"

#include "WebViewTest.h"
#include "platform/WholeFile.h"
#include "web/bridge/dispatch/KxWebViewJSObject.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JavaScriptText.h"
#include "web/jsapi/KxJSApiEventHandler.h"

#include <QTemporaryDir>

#include <atomic>
#include <future>

namespace {

using KxWebViewAsynJSObjectTest = WebViewTest;

} // namespace

TEST_F(KxWebViewAsynJSObjectTest, APageHasNoRightsOfTheNextOneWhileThatLoads)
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

TEST_F(KxWebViewAsynJSObjectTest, WhatIsMeantForAPageRunsOnNoOtherSite)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    const QTemporaryDir folder;
    const QString file = folder.filePath("[a] \u00fc%20'|^{}#.html");
    // Pages can have functions that are named like those of the engine.
    const QByteArray html = "<title>shown</title><script>function performance() {}</script>";
    ASSERT_TRUE(platform::writeWholeFile(file, html));
    const QString web = page("/shown", html);
    view.createBrowser(web);
    for (const QUrl& address : {QUrl(web), QUrl::fromLocalFile(file)}) {
        view.loadURL(address);
        EXPECT_TRUE(
            waitFor([&] { return view.title() == "shown" && view.getMainFrameLoadedUrl() == address; }));
        QUrl other = address;
        other.setPath("/other");
        if (!other.host().isEmpty())
            other.setHost("127.0.0.1");
        view.executeJavaScript(corvane::onlyOnSite(other, "document.body.textContent = 'stolen'"));
        view.executeJavaScriptOnSite("document.title = 'mine' + document.body.textContent", 1);
        EXPECT_TRUE(waitFor([&] { return view.title().startsWith("mine"); }))
            << qPrintable(address.toString());
        EXPECT_EQ(view.title(), "mine");
    }
}

TEST_F(KxWebViewAsynJSObjectTest, AReloadedPageGetsEachEventOnce)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    KxWebViewAsynJSObject object(nullptr, &view);
    object.initHandlers();
    view.setJavaScriptObject(&object);
    view.createBrowser(page("/events", "<title>ready</title><script>"
                                       "const got = text => document.title += text</script>"));
    // On a busy computer, an event needs longer to the page, which counts as the page's age.
    QString title;
    for (int milliseconds = 100; title != "readynews" && milliseconds < 30000; milliseconds *= 4) {
        object.eventHandler()->clearEvents();
        for (int count = 0; count < 3; ++count) {
            EXPECT_TRUE(waitFor([&] { return view.title() == "ready"; }));
            object.eventHandler()->addEventListener("news", "got", false);
            QElapsedTimer sinceAdded;
            sinceAdded.start();
            EXPECT_TRUE(waitFor([&] { return sinceAdded.hasExpired(milliseconds); }));
            if (count < 2) {
                view.executeJavaScript("document.title = 'old'; location.reload()");
                EXPECT_TRUE(waitFor([&] { return view.title() == "old"; }));
            }
        }
        object.eventHandler()->broadcastEventToCurrentWebview("news", "news");
        view.executeJavaScript("document.title += '.'");
        EXPECT_TRUE(waitFor([&] { return view.title().endsWith('.'); }));
        title = view.title().chopped(1);
        view.executeJavaScript("document.title = 'old'; location.reload()");
        EXPECT_TRUE(waitFor([&] { return view.title() == "old"; }));
    }
    EXPECT_EQ(title, "readynews");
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
