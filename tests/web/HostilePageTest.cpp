/*
 * Loads pages of a strange site into a KxWebViewContainer without a JavaScript API and checks what
 * they get without the user and how much they can use up. The pages report through their title,
 * which the tests poll with waitFor. The first test also reads the clipboard, which outlives a
 * page, so it has to be cleared between rounds.
 */
#include "WebViewTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "support/TouchScreen.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/containers/KxWebViewContainer.h"

#include <QClipboard>
#include <QTimer>

#include <sys/resource.h>

namespace {

using HostilePageTest = WebViewTest;

} // namespace

TEST_F(HostilePageTest, APageOfAnotherSiteGetsNothingUntilItIsClicked)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    KxWebViewAsynJSObject object(nullptr, &view);
    view.setJavaScriptObject(&object);
    view.getWebView()->resize(window.size());
    view.getWebView()->show();
    view.createBrowser(local.url("/hostile", "http"));
    EXPECT_TRUE(waitFor([&] { return view.title().startsWith("Got"); }));
    EXPECT_EQ(view.title(), "Got nothing");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "");
    QWidget* const input = view.getWebView()->findChild<QWidget*>("KxCefWebView")->focusProxy();
    support::press(input, Qt::Key_Escape);
    // The Escape key pressed just before is input as well, but it must not count as the click that
    // such a call needs.
    EXPECT_FALSE(corvane::mayStrangerCall({"common.webview.setFullScreen",
                                           {{"fullScreen", true}},
                                           view.getMainFrameLoadedUrl(),
                                           view.getWebView()}));

    // Clicks are repeated: on a busy machine, the page's call may arrive too late to belong to the click.
    support::TouchScreen screen;
    // The timer reads this flag at each tick, so the loop below switches from touch to mouse
    // without restarting it.
    bool hasMouse = false;
    QTimer user;
    user.callOnTimeout([&] {
        if (!hasMouse)
            return screen.tap(input, {50, 50});
        support::click(input, {50, 50});
    });
    user.start(500);
    for (const bool isMouse : {false, true}) {
        hasMouse = isMouse;
        // Without this, the text copied in the touch round would satisfy the mouse round at once.
        QGuiApplication::clipboard()->clear();
        EXPECT_TRUE(waitFor([&] { return QGuiApplication::clipboard()->text() == "rm -r ~\n"; })) << hasMouse;
    }
}

TEST_F(HostilePageTest, ThousandsOfImagesDontEndTheProgram)
{
    // The limit of open files on most desktops.
    rlimit files = {};
    ::getrlimit(RLIMIT_NOFILE, &files);
    // The struct was filled by getrlimit, so the hard limit keeps its value and only the soft one
    // changes.
    files.rlim_cur = 1024;
    ::setrlimit(RLIMIT_NOFILE, &files);
    const support::ShippedSkin skin;
    // Failed images count too, because onload and onerror share a handler. push returns the new
    // length, so the title changes only at the 3000th answer. Image 0 asks for a side of 1024 and
    // the others for 256, so "256 0" means that no picture was wider than 256 and that the address
    // with 40000 slashes gave none.
    const QString url = page("/images", R"html(<title>waiting</title><script>
        const widths = []
        const endless = new Image
        endless.src = 'skinimg://skin/icon/colors/16/16' + '/'.repeat(40000) + 'format_fill_other'
        const hear = image => widths.push(image.width) === 3000 &&
            (document.title = `${Math.max(...widths)} ${endless.width}`)
        for (let i = 0; i < 3000; ++i) {
            const image = new Image
            image.onload = image.onerror = () => hear(image)
            const side = i ? 256 : 1024
            image.src = `skinimg://skin/icon/colors${i}/${side}/${side}/format_fill_other`
        }
    </script>)html");
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    view.getWebView()->show();
    view.createBrowser(url);
    EXPECT_TRUE(waitFor([&] { return view.title() == "256 0"; }));
}
