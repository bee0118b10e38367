/*
 * Drives a KCefViewWidget with pages from a local server and checks which face it reports: loading
 * page, web page or failure page. The fixture records each reported state in a list, and tests
 * wait for its last entry, compare the whole sequence, or clear it before the next step. Later
 * tests delete views inside their own signals, end the page's process, move keyboard focus, look
 * views up by name in the manager and announce the program's end. Much of this arrives through the
 * event loop, so tests wait for a condition before they check results.
 */
#include "web/containers/KCefViewWidget.h"

#include "WebViewTest.h"
#include "support/Files.h"
#include "support/Input.h"
#include "ui/skin/KSkin.h"
#include "web/containers/KCefViewManager.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QPointer>
#include <QStackedLayout>
#include <QTcpServer>
#include <QTemporaryDir>

namespace {

using ::testing::ElementsAre;

class KCefViewWidgetTest : public WebViewTest
{
protected:
    KCefViewWidgetTest()
    {
        // Connected before a test can call init(), so the list also holds the states of the very
        // first load.
        QObject::connect(view, &KCefViewWidget::sigSetNativePageState,
                         [this](KCefViewWidget::KCefViewNativePageState state) { states << state; });
    }
    // Without a time limit, so that pages don't fail on a busy machine.
    static KWebviewParams withoutHaste()
    {
        KWebviewParams parameters;
        parameters.loadTimeoutInterval = 600'000;
        return parameters;
    }
    // Looks at the last state alone. If the wanted state is already the last one, this returns at
    // once, so a test that expects the same state again clears the list first.
    bool waitForState(KCefViewWidget::KCefViewNativePageState state)
    {
        // The check for an empty list comes first because last() must not be called on an empty
        // QList.
        return waitFor([&] { return !states.isEmpty() && states.last() == state; });
    }

    // The window owns the view as its Qt parent, yet a test may delete the view earlier. The
    // pointer is const and isn't reset then, so it must not be used after that.
    KCefViewWidget* const view = new KCefViewWidget(&window);
    QList<int> states;
};

TEST_F(KCefViewWidgetTest, ShowsThePageThatWasAskedForLast)
{
    KWebviewParams parameters = withoutHaste();
    parameters.viewId = "help";
    view->init(parameters);
    view->loadUrl(page("/old", "<title>Old</title>"));
    // Asked for without returning to the event loop after the first request, so the second one has
    // to win over a load that has barely begun.
    view->loadUrl(page("/new", "<title>New</title>"));
    ASSERT_TRUE(waitFor([&] { return view->title() == "New"; }));
    ASSERT_TRUE(waitForState(KCefViewWidget::WebPage));
    EXPECT_EQ(view->layout()->count(), 2);

    // The test counts on getting no page from port 1 of this machine, so the load ends on the
    // failure page.
    view->loadUrl("http://127.0.0.1:1/");
    ASSERT_TRUE(waitForState(KCefViewWidget::FailePage));
    auto* const own = new QWidget(&window);
    // Set while the failure page is showing, so the new one has to take its place at once, not
    // just at the next failure.
    view->setErrorPage(own);
    EXPECT_EQ(static_cast<QStackedLayout*>(view->layout())->currentWidget(), own);
    states.clear();
    // Called by name through the meta-object, which works whatever the C++ access of onRetry is.
    // The call is direct within one thread, so the next line can check without waiting that the
    // loading page has replaced the failure page.
    QMetaObject::invokeMethod(view, "onRetry");
    EXPECT_THAT(states, ElementsAre(KCefViewWidget::LoadingPage));
    EXPECT_TRUE(waitForState(KCefViewWidget::FailePage));
}

TEST_F(KCefViewWidgetTest, ShowsThePageAgainIfItStays)
{
    const QString url = page("/page", "<title>page</title>");
    local.on("GET", "/file", "", [](const servers::Request&) {
        return servers::Answer{200, "content", "application/octet-stream"};
    });
    KWebviewParams parameters = withoutHaste();
    parameters.url = url;
    view->init(parameters);
    ASSERT_TRUE(waitForState(KCefViewWidget::WebPage));
    // Runs one load that is expected to leave the current page in place. The list is cleared
    // first, so it must hold exactly the loading page and then the web page, with no failure in
    // between. The load method is a parameter because loads with and without history have to
    // behave alike.
    const auto stays = [&](auto load, const QString& address) {
        states.clear();
        (view->*load)(address);
        EXPECT_TRUE(waitForState(KCefViewWidget::WebPage)) << qPrintable(address);
        EXPECT_THAT(states, ElementsAre(KCefViewWidget::LoadingPage, KCefViewWidget::WebPage));
    };
    // The server sends this as application/octet-stream, which the browser downloads instead of
    // showing, so the old page has to come back.
    stays(&KCefViewWidget::loadUrl, local.url("/file", "http"));
    stays(&KCefViewWidget::loadUrl, "mavvek:open");
    // Differs from the loaded address by its fragment alone, so the browser moves within the page
    // and loads no new document.
    stays(&KCefViewWidget::loadUrlWithoutHistory, url + "#place");
}

TEST_F(KCefViewWidgetTest, EscapeClosesOnce)
{
    // Counts the requests to close and doesn't call the base method, so the widget stays alive and
    // a second request would be counted too.
    struct Widget : KCefViewWidget
    {
        using KCefViewWidget::KCefViewWidget;
        void onClosePage() override { ++closings; }
        int closings = 0;
    } widget(&window);
    KWebviewParams parameters = withoutHaste();
    parameters.escQuit = true;
    parameters.url = page("/page", "<title>page</title>");
    widget.init(parameters);
    widget.show();
    ASSERT_TRUE(waitFor([&] { return widget.title() == "page"; }));
    const auto* const browser = widget.getWebView()->findChild<QWidget*>();
    // A key pressed too early may have no effect, so the outer wait presses again whenever the
    // inner one runs out. The inner wait ends as soon as a closing is counted, so no further key
    // follows a successful one.
    ASSERT_TRUE(waitFor([&] {
        support::press(browser->focusProxy(), Qt::Key_Escape);
        return waitFor([&] { return widget.closings > 0; }, 1000);
    }));
    // Gives a second closing caused by the same key the chance to arrive before the count is
    // compared.
    QCoreApplication::processEvents();
    EXPECT_EQ(widget.closings, 1);
}

TEST_F(KCefViewWidgetTest, ItsPagesFollowTheSkinThatTheProgramNames)
{
    // Counts its paint events and draws nothing, so a test can tell whether it was asked to
    // repaint.
    struct Page : QWidget
    {
        void paintEvent(QPaintEvent*) override { ++paints; }
        int paints = 0;
    };
    KSkin skin;
    // Stored explicitly as a QObject*, so the variant's type is that and not KSkin*. It is set
    // before init(), so the view can find it from the start.
    qApp->setProperty("VekCloudSkinInstance", QVariant::fromValue<QObject*>(&skin));
    view->init(KWebviewParams());
    view->loadUrl("http://127.0.0.1:1/");
    ASSERT_TRUE(waitForState(KCefViewWidget::FailePage));
    view->show();
    auto* const own = new Page;
    view->setErrorPage(own);
    ASSERT_TRUE(waitFor([&] { return own->paints > 0; }));
    QCoreApplication::processEvents();
    // Showing the page causes paints of its own. They are awaited and the remaining events handled
    // before the count returns to 0, so that a later paint can be put down to the skin.
    own->paints = 0;
    Q_EMIT skin.skinChanged();
    EXPECT_TRUE(waitFor([&] { return own->paints > 0; }));
}

TEST_F(KCefViewWidgetTest, AnEmptyBeginningIsNoPage)
{
    view->init(KWebviewParams());
    view->loadUrl("http://127.0.0.1:1/");
    ASSERT_TRUE(waitForState(KCefViewWidget::FailePage));
    // Looks through all states since the view was made, so a web page shown briefly for the empty
    // address would be noticed as well.
    EXPECT_THAT(states, ::testing::Not(::testing::Contains(KCefViewWidget::WebPage)));
}

TEST_F(KCefViewWidgetTest, SignalsMayLoadAnotherPageOrDeleteTheView)
{
    const QString next = page("/next", "<title>Next</title>");
    // Asks for another page from inside the signal, while the first one is still wanted by init().
    // The connection has to exist before init() starts the browser.
    QObject::connect(view, &KCefViewWidget::sigBrowserCreated, [&] { view->loadUrl(next); });
    KWebviewParams parameters = withoutHaste();
    parameters.url = page("/first", "<title>First</title>");
    view->init(parameters);
    ASSERT_TRUE(waitFor([&] { return view->title() == "Next"; }));
    ASSERT_TRUE(waitForState(KCefViewWidget::WebPage));
    // The first load was displaced by the second, and that must not be reported as a failure.
    EXPECT_THAT(states, ::testing::Not(::testing::Contains(KCefViewWidget::FailePage)));

    // Answers a failed load with a new one from inside the signal, so the view must not put its
    // failure page over the newer load afterwards.
    const auto again = QObject::connect(view, &KCefViewWidget::sigLoadFinished, [&](bool ok) {
        if (!ok)
            view->loadUrl(next);
    });
    view->loadUrl("http://127.0.0.1:1/");
    ASSERT_TRUE(waitForState(KCefViewWidget::WebPage));
    QObject::disconnect(again);
    const QPointer<KCefViewWidget> given = view;
    // The view deletes itself during a state change here. The QPointer turns null with it, and the
    // check after loadUrl() doesn't wait, so the signal has to come from within loadUrl(), which
    // must not touch the view once the signal returns.
    QObject::connect(view, &KCefViewWidget::sigSetNativePageState, [&] { delete given; });
    view->loadUrl(next);
    EXPECT_FALSE(given);
}

TEST_F(KCefViewWidgetTest, MayBeDeletedByWhoeverHearsOfItsEvents)
{
    // Makes a fresh widget for each signal, deletes it in that signal and reports whether it is
    // gone. The wait covers signals that come later than the call that causes them.
    const auto dies = [this](auto signal, auto cause) {
        const QPointer<QWidget> mortal = new KCefViewWidget(&window);
        // Qt holds back move and resize events while a widget is hidden, and hiding a hidden
        // widget sends no event, so it has to be shown first.
        mortal->show();
        QObject::connect(static_cast<KCefViewWidget*>(mortal.data()), signal, [&] { delete mortal; });
        cause(*mortal);
        return waitFor([&] { return !mortal; });
    };
    EXPECT_TRUE(dies(&KCefViewWidget::sigMove, [](QWidget& mortal) { mortal.move(5, 5); }));
    EXPECT_TRUE(dies(&KCefViewWidget::sigResize, [](QWidget& mortal) { mortal.resize(50, 60); }));
    EXPECT_TRUE(dies(&KCefViewWidget::sigHide, [](QWidget& mortal) { mortal.hide(); }));
    EXPECT_TRUE(dies(&KCefViewWidget::sigClose, [](QWidget& mortal) { mortal.close(); }));
}

TEST_F(KCefViewWidgetTest, APageMayHaveToSayThatItIsReady)
{
    KWebviewParams parameters;
    parameters.url = page("/page", "<title>Page</title>");
    parameters.usePageReady = true;
    parameters.loadTimeoutInterval = 3000;
    view->init(parameters);
    // The page has loaded but hasn't said that it is ready, so the time limit of 3000 runs out and
    // the failure page appears.
    ASSERT_TRUE(waitForState(KCefViewWidget::FailePage));
    ASSERT_TRUE(waitFor([&] { return view->title() == "Page"; }));
    view->pageReady();
    // Checked without waiting: pageReady() has to bring up the page at once, even after the
    // failure page.
    EXPECT_THAT(states,
                ElementsAre(KCefViewWidget::LoadingPage, KCefViewWidget::FailePage, KCefViewWidget::WebPage));
}

TEST_F(KCefViewWidgetTest, APageThatTakesTooLongIsStillShownWhenItComes)
{
    local.on("GET", "/file", "", [](const servers::Request&) {
        return servers::Answer{200, "content", "application/octet-stream"};
    });
    KWebviewParams parameters;
    parameters.url = page("/page", "<title>Page</title>");
    // With a limit of 0 the time runs out before the page can arrive, which gives the order
    // loading, failure, page.
    parameters.loadTimeoutInterval = 0;
    view->init(parameters);
    const auto comesLate =
        ElementsAre(KCefViewWidget::LoadingPage, KCefViewWidget::FailePage, KCefViewWidget::WebPage);
    EXPECT_TRUE(waitForState(KCefViewWidget::WebPage));
    EXPECT_THAT(states, comesLate);
    // A late download leaves the page.
    states.clear();
    view->loadUrl(local.url("/file", "http"));
    EXPECT_TRUE(waitForState(KCefViewWidget::WebPage));
    EXPECT_THAT(states, comesLate);
}

TEST_F(KCefViewWidgetTest, LeavesAPageWhoseProcessHasEnded)
{
    const QTemporaryDir folder;
    // The page's image never arrives, so the page is still loading when its process ends.
    QTcpServer silent;
    // Nothing here takes or answers the connections, so a request to this server stays open
    // without a reply.
    ASSERT_TRUE(silent.listen(QHostAddress(QHostAddress::LocalHost)));
    const QString file = support::writeFile(
        folder.filePath("page.html"),
        "<title>Local</title><img src=http://127.0.0.1:" + QByteArray::number(silent.serverPort()) + '>');
    const QString web = page("/page", "<title>Web</title>");
    // Built-in pages such as "kwebabout_page" use another view than the others.
    for (const char* viewId : {"help", "kwebabout_page"}) {
        SCOPED_TRACE(viewId);
        auto* const shown = new KCefViewWidget(&window);
        bool hasEnded = false;
        QObject::connect(shown, &KCefViewWidget::sigRenderProcessTermiated, [&] { hasEnded = true; });
        shown->init(web, viewId, QString(), QString());
        ASSERT_TRUE(waitFor([&] { return shown->title() == "Web"; }));
        shown->loadUrlWithoutHistory(QUrl::fromLocalFile(file).toString());
        ASSERT_TRUE(waitFor([&] { return shown->title() == "Local"; }));
        bool hasStayed = false;
        // The container is looked up after init(), since the lookup must find one to connect to.
        QObject::connect(shown->findChild<KxWebViewContainer*>(), &KxWebViewContainer::pageStayed, shown,
                         [&] { hasStayed = true; });
        // Chromium ends the page's process when it is asked for this address.
        shown->loadUrl("chrome://kill");
        // Both signals are awaited, because the news that the page stayed must not bring back a
        // page whose process is gone.
        ASSERT_TRUE(waitFor([&] { return hasEnded && hasStayed; }));
        // isVisibleTo() tells whether the page would be visible if the widget were, so the window
        // needn't be on the screen.
        EXPECT_TRUE(shown->findChild<KCefViewFailedPage*>()->isVisibleTo(shown));
        shown->loadUrlWithoutHistory(web);
        ASSERT_TRUE(waitFor([&] { return shown->title() == "Web"; }));
        // The handlers refer to the flags of this round, so the widget goes before they do.
        delete shown;
    }
}

TEST_F(KCefViewWidgetTest, AViewThatQtDrawsGivesTheKeysToWhatItIsDrawnIn)
{
    KWebviewParams parameters = withoutHaste();
    parameters.url = page("/page", "<title>Page</title>");
    parameters.osrEnable = true;
    view->init(parameters);
    ASSERT_TRUE(waitForState(KCefViewWidget::WebPage));
    // Drawing off screen alone gives no Qt widget to draw in; the second view below also sets
    // useQOsrWidget and gets one.
    EXPECT_FALSE(view->getOsrWidget());

    auto* const drawn = new KCefViewWidget(&window);
    parameters.useQOsrWidget = true;
    drawn->init(parameters);
    ASSERT_TRUE(waitFor([&] { return drawn->focusProxy(); }));
    QWidget* const drawing = drawn->getOsrWidget();
    ASSERT_TRUE(drawn->isAncestorOf(drawing));
    drawn->show();
    drawn->setFocus();
    // Asks the window instead of the application, so the answer doesn't depend on the window being
    // active.
    EXPECT_EQ(window.focusWidget(), drawing);
}

TEST_F(KCefViewWidgetTest, TellsWhereOnTheScreenItsWindowHasMoved)
{
    QPoint place;
    QObject::connect(view, &KCefViewWidget::sigParentMoved, [&](int x, int y) { place = {x, y}; });
    view->init(KWebviewParams());
    // The view keeps its place in the window, so the signal has to come from watching the window
    // itself.
    window.move(30, 40);
    EXPECT_TRUE(waitFor([&] { return place == QPoint(30, 40); })) << place.x() << ' ' << place.y();
}

TEST_F(KCefViewWidgetTest, TheProgramFindsItsViewsByName)
{
    KCefViewManager& manager = *application.getWebviewManager();
    EXPECT_EQ(&manager, application.getWebviewManager());
    manager.cacheWebviewWidget("assistant", view);
    const QPointer<KCefViewWidget> second = new KCefViewWidget(&window);
    manager.cacheWebviewWidget("assistant", second);
    // The first view keeps the name while it lives; caching a second one under it changes nothing.
    EXPECT_EQ(manager.getWebviewWidget("assistant"), view);
    EXPECT_TRUE(manager.setParentWidget("place", &window));
    EXPECT_FALSE(manager.setParentWidget("place", view));

    QString assistant;
    // Starts with a value that neither failed lookup is expected to give, so a lookup that leaves
    // it alone is noticed.
    KCefViewManager::WebViewInitState state = KCefViewManager::IsInited;
    const auto isThere = [&](const char* document) {
        return manager.isCopilotWebviewInited(document, QString(), {}, &assistant, &state);
    };
    view->setProperty("plugin_name", "KWebVekCopilot");
    view->setProperty("doc_id", "letter");
    // The document matches, but the view names no assistant yet, and that is reported apart from a
    // view that serves another document.
    EXPECT_FALSE(isThere("letter"));
    EXPECT_EQ(state, KCefViewManager::HasNoAssistant);
    view->setProperty("copilot_id", "one");
    EXPECT_TRUE(isThere("letter"));
    EXPECT_EQ(assistant, "one");
    EXPECT_FALSE(isThere("table"));
    EXPECT_EQ(state, KCefViewManager::ServesAnother);
    // Deleting the view frees its name, so the second view can take it now.
    delete view;
    manager.cacheWebviewWidget("assistant", second);
    EXPECT_EQ(manager.getWebviewWidget("assistant"), second);
}

TEST_F(KCefViewWidgetTest, OwnedViewsOnlyCloseTheirPagesOnQuit)
{
    const QString url = page("/page", "<title>Page</title>");
    // Built-in pages such as "kwebabout_page" use another view than the others.
    KCefViewWidget help;
    KCefViewWidget about;
    // These two live on the stack, so Qt must not delete them when they close. The third view is
    // left as it was made and is expected to be deleted on quit.
    help.setAttribute(Qt::WA_DeleteOnClose, false);
    about.setAttribute(Qt::WA_DeleteOnClose, false);
    help.init(url, "help", QString(), QString());
    about.init(url, "kwebabout_page", QString(), QString());
    const QPointer<KCefViewWidget> given = view;
    view->init(url, "given", QString(), QString());
    ASSERT_TRUE(waitFor([&] { return help.title() == "Page" && about.title() == "Page"; }));
    // Emits the signal by name, which tells its listeners about the end without ending the test
    // program.
    QMetaObject::invokeMethod(&application, "aboutToQuit");
    EXPECT_FALSE(given);
    EXPECT_FALSE(help.getWebView());
    EXPECT_FALSE(about.getWebView());
    EXPECT_EQ(application.getWebviewManager()->getWebviewWidget("help"), nullptr);
}

} // namespace
