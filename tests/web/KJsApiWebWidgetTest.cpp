/*
 * Drives a KJsApiWebWidget through its faces, which are a skeleton while loading, the page, and a
 * failure page with a retry button. Tests ask for pages from a local server that can be told to
 * fail or delay, wait for the face to change, and compare it with the signals and usage events
 * that report how loads end. Others cover what a retry keeps, the registry of widgets by id, the
 * factory of widget classes by name, and the deletion of a widget inside its own signals.
 */
#include "web/containers/webwidget/KJsApiWebWidget.h"
#include "support/Files.h"

#include "WebViewTest.h"
#include "core/UsageEvents.h"
#include "support/Input.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/webwidget/KJsApiWebWidgetFactory.h"
#include "web/containers/webwidget/KJsApiWebWidgetFactoryItemBase.h"
#include "web/containers/webwidget/KJsApiWebWidgetManager.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QAbstractButton>
#include <QLabel>
#include <QMetaMethod>
#include <QPointer>
#include <QStackedLayout>
#include <QTemporaryDir>

namespace {

using ::testing::ElementsAre;

// The tests count on no server answering at this port, so loading it fails without a response.
constexpr char DeadAddress[] = "http://127.0.0.1:1/";

// Opens up protected parts for the tests: it publishes container(), tells which face is on top,
// counts retries and remembers the shadow widget. The overrides still call the base methods, so
// the behaviour under test stays the same.
class Widget : public KJsApiWebWidget
{
public:
    explicit Widget(QWidget* parent, const QString& viewId = "test")
        : KJsApiWebWidget(viewId, parent, {})
    {}
    using KJsApiWebWidget::container;

    QWidget* shown() const { return static_cast<QStackedLayout*>(layout())->currentWidget(); }
    // The container may not exist yet, so it is checked before its view is compared.
    bool showsPage() const { return container() && shown() == container()->getWebView(); }
    // Null unless a failure page is on top, so tests also use it to ask whether the widget has
    // failed.
    KCefViewFailedPage* failure() const { return qobject_cast<KCefViewFailedPage*>(shown()); }

    QPointer<QWidget> shadow;
    int retries = 0;

protected:
    void onRetry() override
    {
        ++retries;
        KJsApiWebWidget::onRetry();
    }
    QWidget* createRoundShadowWidget() override
    {
        return shadow = KJsApiWebWidget::createRoundShadowWidget();
    }
};

// Returns whether the page's reload button has the focus.
bool hasFocus(const KCefViewFailedPage* page)
{
    // Uses the window's own focus widget, which is known even when the window isn't active. The
    // button is recognised by its translated label, so the text has to be looked up in the same
    // translation context as the page's.
    const auto* const button = qobject_cast<QAbstractButton*>(page->window()->focusWidget());
    return button && button->text() == KCefViewFailedPage::tr("retry");
}

// Registers itself as receiver of usage events, so that tests can compare how loads were reported.
// The destructor takes the registration back, as a later event would otherwise reach a destroyed
// fixture.
class KJsApiWebWidgetTest : public WebViewTest, private corvane::IUsageEventReceiver
{
protected:
    KJsApiWebWidgetTest() { corvane::setUsageEventReceiver(this); }
    ~KJsApiWebWidgetTest() override { corvane::setUsageEventReceiver(nullptr); }

    // Sorts the settings into the map that the widget takes. The browser settings come by value
    // because a long time limit is added to them, unless the test has set its own.
    void create(const QString& url, QVariantMap browser = {}, const QVariantMap& native = {})
    {
        // Without a time limit, so that pages don't fail on a busy machine.
        if (!browser.contains("loadTimeoutInterval"))
            browser["loadTimeoutInterval"] = 600'000;
        widget->create({{"url", url}, {"browser", browser}, {"native", native}});
    }
    // Goes to the container directly, so the widget isn't asked for a new page and has to notice
    // by itself that the process has ended. Chromium ends the page's process at this address.
    void endPageProcess() { widget->container()->loadURL(QUrl("chrome://kill")); }

    Widget* const widget = new Widget(&window);
    QStringList ends; // of loads, as they are reported

private:
    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int) override
    {
        // Other usage events may come through the same receiver, so they are filtered by name.
        if (name == "corvane_kcefview_webviewevents")
            ends << values["event_type"];
    }
};

TEST_F(KJsApiWebWidgetTest, ShowsASkeletonThenThePageOrAFailure)
{
    widget->show();
    const QTemporaryDir folder;
    const QString drawing = support::writeFile(
        folder.filePath("page.SVG"),
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path d="M0 0h9v9z"/></svg>)");
    create(page("/page", "<title>Page</title>"), {},
           {{"loadingPage", QVariantMap{{"loadingType", 1}, {"skeletonPath", drawing}}}});
    QWidget* const skeleton = widget->shown();
    EXPECT_TRUE(qobject_cast<KSvgSkeletonWidget*>(skeleton));
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    EXPECT_EQ(widget->container()->title(), "Page");
    EXPECT_TRUE(widget->container()->getWebView()->updatesEnabled()) << "a page is always painted";
    // A second create() must not load the new address, and the page therefore stays on top.
    widget->create(DeadAddress);
    EXPECT_TRUE(widget->showsPage()) << "a widget is created once";

    // The server can't be reached, then the page is missing, then its process ends.
    widget->loadUrl(DeadAddress);
    // The skeleton has to be back as soon as loadUrl() returns, with no wait in between.
    EXPECT_EQ(widget->shown(), skeleton);
    ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
    // Joins the labels of the current failure page, so that failures can be told apart by their
    // wording. A failure page has to be on top when this is called.
    const auto texts = [&] {
        QString all;
        for (const QLabel* const label : widget->failure()->findChildren<QLabel*>())
            all += label->text();
        return all;
    };
    const QString networkTexts = texts();
    EXPECT_TRUE(hasFocus(widget->failure()));
    // Here the server does answer, but has no such page, so the text has to blame the website and
    // not the network.
    widget->loadUrl(local.url("/missing", "http"));
    EXPECT_EQ(widget->shown(), skeleton);
    ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
    EXPECT_TRUE(texts().contains("website")) << "the network isn't the reason";
    widget->loadURLWithoutHistory(page("/other", "<title>Other</title>"));
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    endPageProcess();
    ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
    // The container brings a view of its own for an ended process. It must stay hidden, or two
    // messages would compete for the same place.
    const auto* exception = widget->findChild<KCefBrowserExceptionView*>();
    EXPECT_FALSE(exception->isVisible()) << "the widget's own page is there for that";
    EXPECT_NE(texts(), networkTexts);
    EXPECT_TRUE(hasFocus(widget->failure()));
    Q_EMIT widget->failure()->retry();
    EXPECT_EQ(widget->shown(), skeleton);
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    EXPECT_FALSE(exception->isVisible());
    EXPECT_EQ(widget->container()->title(), "Other");
    // The single load_error stands second and belongs to the server that couldn't be reached. The
    // ended process adds no error to the list.
    EXPECT_THAT(ends, ElementsAre("load_success", "load_error", "load_success", "load_success"));
}

TEST_F(KJsApiWebWidgetTest, APageThatTakesTooLongIsStillShownWhenItComes)
{
    QStringList news;
    QObject::connect(widget, &KJsApiWebWidget::sigLoadTimeout, [&] { news << "late"; });
    QObject::connect(widget, &KJsApiWebWidget::sigLoadFinished, [&] { news << "there"; });
    // With a limit of 0 the time runs out first, so the failure page appears and is then replaced
    // when the page arrives. Both ends are reported, in that order.
    create(page("/page", ""), {{"loadTimeoutInterval", 0}});
    ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    EXPECT_THAT(news, ElementsAre("late", "there"));
    EXPECT_THAT(ends, ElementsAre("load_timeout", "load_success"));
}

TEST_F(KJsApiWebWidgetTest, AnotherTryKeepsWhatTheUserHasOpenedAndTyped)
{
    // A form that is sent before its page has loaded replaces the page in the history.
    const auto hasTitle = [&](const char* title) {
        // Waits for the page to be on top and to have stopped loading as well, since the title
        // alone may appear while the page is still coming.
        return waitFor([&] {
            KxWebViewContainer& view = *widget->container();
            return widget->showsPage() && !view.isLoading() && view.title() == title;
        });
    };
    const auto tryAgain = [&] {
        // An ASSERT inside a lambda leaves just the lambda, so the test itself goes on after a
        // failure here.
        ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
        Q_EMIT widget->failure()->retry();
    };
    const std::pair<const char*, const char*> pages[] = {
        {"/start", "<title>Start</title>"},
        {"/letter", "<title>Letter</title><form method=post action='/send'><input id=text></form>"}};
    for (const auto& [path, html] : pages) {
        // The loop's names are structured bindings, so the text is copied into a capture of its
        // own. "no-store" keeps the browser from storing the answer, so going back to a page
        // depends on the server.
        local.on("GET", path, "", [html = html](const servers::Request&) {
            return servers::Answer{200, html, "text/html", {{"Cache-Control", "no-store"}}};
        });
    }
    create(local.url("/start", "http"));
    ASSERT_TRUE(hasTitle("Start"));
    // The page moves on by itself here, so the widget's last requested address is still /start and
    // a retry can't simply repeat it.
    widget->executeJavaScript("location = '/letter'");
    ASSERT_TRUE(hasTitle("Letter"));
    // The form's target now answers that it is missing, so sending the form ends on the failure
    // page.
    local.spoil("/send", servers::Fault::missing(), 9);
    widget->executeJavaScript("text.value = 'Dear Sir'; document.forms[0].submit()");
    tryAgain();
    ASSERT_TRUE(hasTitle("Letter"));
    // Shows the field's content as the title. "Dear Sir" comes back only if the retry has kept
    // what was typed, not just reopened an empty form.
    widget->executeJavaScript("document.title = text.value");
    EXPECT_TRUE(hasTitle("Dear Sir"));

    // The letter's page can't be loaded at first, either.
    widget->executeJavaScript("document.forms[0].submit()");
    // Now the page to return to is missing too, so the first retry has to fail again and the
    // second, after heal(), has to succeed.
    local.spoil("/letter", servers::Fault::missing(), 9);
    tryAgain();
    EXPECT_FALSE(widget->failure());
    ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
    local.heal();
    tryAgain();
    EXPECT_TRUE(hasTitle("Letter"));
    endPageProcess();
    tryAgain();
    EXPECT_TRUE(hasTitle("Letter"));

    // The page reloads itself while its server restarts.
    for (const char* const path : {"/letter", "/start"})
        local.spoil(path, servers::Fault::missing(), 9);
    // Both pages are missing during the reload, so the first retry fails. The second must lead to
    // the letter and not back to the page that create() was given.
    widget->executeJavaScript("location.reload()");
    tryAgain();
    EXPECT_FALSE(widget->failure());
    ASSERT_TRUE(waitFor([&] { return widget->failure(); }));
    local.heal();
    tryAgain();
    EXPECT_TRUE(hasTitle("Letter"));
}

TEST_F(KJsApiWebWidgetTest, APageMayHaveToSayThatItCanBeShown)
{
    bool isLoaded = false;
    QObject::connect(widget, &KJsApiWebWidget::sigLoadFinished, [&](bool ok) { isLoaded = ok; });
    create(page("/page", ""), {{"usePageReady", true}});
    // The load has finished, but with usePageReady that isn't enough: the page stays hidden until
    // pageReady(), which shows it at once.
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));
    EXPECT_FALSE(widget->showsPage());
    widget->pageReady();
    EXPECT_TRUE(widget->showsPage());
}

TEST_F(KJsApiWebWidgetTest, ShowsNoEmptyPageBeforeTheRequestedOne)
{
    bool wasEmptyShown = false;
    widget->create(QVariantMap());
    QObject::connect(static_cast<QStackedLayout*>(widget->layout()), &QStackedLayout::currentChanged,
                     [&] { wasEmptyShown |= widget->showsPage() && widget->container()->title() != "Page"; });
    widget->loadUrl(page("/page", "<title>Page</title>"));
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    EXPECT_FALSE(wasEmptyShown);
}

TEST_F(KJsApiWebWidgetTest, AnotherPlaceOnThePageIsShownWithoutLoadingIt)
{
    const QString url = page("/page", "<title>Page</title>");
    create(url);
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    widget->loadUrl(url + "#settings");
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    EXPECT_EQ(widget->container()->getMainFrameNavigateUrl(), QUrl(url + "#settings"));
    widget->loadURLWithoutHistory(url + "#news");
    // A move within the page leaves the page's face for a moment, although the document stays
    // loaded.
    EXPECT_FALSE(widget->showsPage());
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    // One request for the first load, and none for the two moves to other places on the page.
    EXPECT_EQ(local.requests("/page").size(), 1u);
    widget->loadURLWithoutHistory(url + "#news");
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));

    // A missing page fails at each place in it, too.
    for (const QString& missing : {local.url("/missing", "http"), QString(DeadAddress)}) {
        // The three addresses differ by their fragments alone. After the first failure a browser
        // could take the others for moves within the page it already has, but each has to end on
        // the failure page.
        for (const char* place : {"", "#settings", "#news"}) {
            widget->loadUrl(missing + place);
            EXPECT_FALSE(widget->failure());
            // Waits for either face, so a wrongly shown page ends the wait at once and is named by
            // the next check.
            ASSERT_TRUE(waitFor([&] { return widget->failure() || widget->showsPage(); }));
            EXPECT_TRUE(widget->failure()) << place;
        }
    }
}

TEST_F(KJsApiWebWidgetTest, AnotherPageMayBeAskedForWhileOneIsOnItsWay)
{
    const QString slow = page("/slow", "<title>Slow</title>");
    local.spoil("/slow", servers::Fault::late(std::chrono::minutes(5)));
    create(slow);
    // The slow request has to reach the server first, or the second load would not interrupt
    // anything.
    ASSERT_TRUE(waitFor([&] { return !local.requests("/slow").empty(); }));
    QStringList faces;
    // Lists each new face, and anything but the page counts as "failure". The list must hold the
    // new page alone, so giving up the slow load may not show a failure in between.
    QObject::connect(static_cast<QStackedLayout*>(widget->layout()), &QStackedLayout::currentChanged,
                     [&] { faces << (widget->showsPage() ? widget->container()->title() : "failure"); });
    widget->loadUrl(page("/page", "<title>Page</title>"));
    ASSERT_TRUE(waitFor([&] { return widget->showsPage(); }));
    EXPECT_THAT(faces, ElementsAre("Page"));
}

TEST_F(KJsApiWebWidgetTest, ALaterFailurePageTakesTheEarlierOnesPlace)
{
    auto* const first = new KCefViewFailedPage(false, widget);
    auto* const second = new KCefViewFailedPage(false, widget);
    widget->setFailedPage(first);
    create(DeadAddress);
    ASSERT_TRUE(waitFor([&] { return widget->shown() == first; }));
    // Setting the same page again must keep it, not remove it as the one being replaced.
    widget->setFailedPage(first);
    EXPECT_EQ(widget->shown(), first);
    widget->setFailedPage(second);
    EXPECT_EQ(widget->shown(), second);
    // The replaced page still exists and stays connected, so its button must go on working. The
    // retry fails like the first load, but now the second page appears.
    Q_EMIT first->retry();
    EXPECT_EQ(widget->retries, 1);
    ASSERT_TRUE(waitFor([&] { return widget->shown() == second; }));
    Q_EMIT second->closePage();
    EXPECT_TRUE(widget->isHidden());
}

TEST_F(KJsApiWebWidgetTest, EscapeInAPageHidesItOnlyWhereThatIsWanted)
{
    int keys = 0;
    QObject::connect(widget, &KJsApiWebWidget::sigKeyBoardEvent, [&] { ++keys; });
    widget->show();
    create("about:blank");
    // 27 is the code of the Escape key. Without escQuit the key is reported but the widget stays
    // visible.
    Q_EMIT widget->container()->keyBoardEvent(0, 27, 0);
    EXPECT_FALSE(widget->isHidden());
    // A later create() doesn't start another page, but it still takes over the attributes, so the
    // same key now hides the widget.
    widget->create({{"attrs", QVariantMap{{"escQuit", true}}}});
    Q_EMIT widget->container()->keyBoardEvent(0, 27, 0);
    EXPECT_TRUE(widget->isHidden());
    EXPECT_EQ(keys, 2);
}

TEST_F(KJsApiWebWidgetTest, AWidgetHasARoundShadowWhereOneIsDescribed)
{
    create("about:blank");
    EXPECT_FALSE(widget->shadow);
    Widget card(nullptr, "card");
    card.resize(100, 100);
    card.create({{"native", QVariantMap{{"roundShadow", QVariantMap{{"radius", 10}}}}}});
    card.show();
    ASSERT_TRUE(card.shadow);
    card.setRoundFillColor(Qt::red);
    // Renders the shadow widget into an image and compares its middle pixel, as the colour was set
    // after the card was shown.
    EXPECT_EQ(card.shadow->grab().toImage().pixelColor(card.shadow->rect().center()), QColor(Qt::red));
}

TEST_F(KJsApiWebWidgetTest, TheProgramFindsItsWidgetsByIdAndEndsThemWhenItQuits)
{
    const QPointer<Widget> first = new Widget(nullptr, "help");
    const QPointer<Widget> second = new Widget(nullptr, "help");
    // The first widget keeps the id while both are alive.
    EXPECT_EQ(corvane::GetWebWidget("help"), first);
    EXPECT_EQ(corvane::GetWebWidget("nobody"), nullptr);
    delete first;
    // The id isn't passed on to the second widget, though it still lives and was made with the
    // same id. A widget made afterwards can take it.
    EXPECT_EQ(corvane::GetWebWidget("help"), nullptr);
    const QPointer<Widget> third = new Widget(nullptr, "help");
    EXPECT_EQ(corvane::GetWebWidget("help"), third);
    delete second;

    // This attribute decides what quitting does: the third widget is deleted, while the one on the
    // stack stays and loses just its browser.
    third->setAttribute(Qt::WA_DeleteOnClose);
    Widget owned(nullptr, "owned");
    owned.create(page("/page", ""));
    ASSERT_TRUE(waitFor([&] { return owned.showsPage(); }));
    QMetaObject::invokeMethod(&application, "aboutToQuit");
    EXPECT_FALSE(third);
    EXPECT_FALSE(owned.container()->isBrowserCreated());
}

class WidgetMaker : public KJsApiWebWidgetFactoryItemBase
{
public:
    WidgetMaker()
        : KJsApiWebWidgetFactoryItemBase("Widget")
    {}
    // The new widget belongs to its parent, as usual in Qt.
    KJsApiWebWidget* create(const QString& viewId, QWidget* parent) override
    {
        return new Widget(parent, viewId);
    }
};

TEST_F(KJsApiWebWidgetTest, ModulesProvideClassesOfWidgetsByName)
{
    using Factory = KJsApiWebWidgetFactory;
    EXPECT_EQ(Factory::createWidget("Widget", "made", &window), nullptr);
    EXPECT_FALSE(Factory::isClassRegistered("Widget"));
    WidgetMaker replaced;
    {
        WidgetMaker maker;
        Factory::registerWidget(&replaced);
        // The later maker takes over the name from the earlier one.
        Factory::registerWidget(&maker);
        const KJsApiWebWidget* const made = Factory::createWidget("Widget", "made", &window);
        ASSERT_TRUE(made);
        EXPECT_EQ(made->viewId(), "made");
        EXPECT_EQ(made->parentWidget(), &window);
    }
    EXPECT_TRUE(Factory::isClassRegistered("Widget"));
    // The name stays registered after its maker is gone, but makes nothing. The earlier maker
    // doesn't come back in its place.
    EXPECT_EQ(Factory::createWidget("Widget", "made", &window), nullptr) << "its maker is gone";
    // Removes the name even though this maker had been replaced before.
    Factory::unregisterWidget(&replaced);
    EXPECT_FALSE(Factory::isClassRegistered("Widget"));
}

} // namespace

namespace {

// A slot without parameters can be connected to signals with any parameters, which lets the test
// below pick signals by name at run time. The included moc file at the end is needed because the
// class is declared in a source file.
class Deleter : public QObject
{
    Q_OBJECT
public:
    QPointer<QWidget> widget;
    Q_SLOT void deleteWidget() { delete widget; }
};

} // namespace

TEST_F(KJsApiWebWidgetTest, MayBeDeletedInEachOfItsSignals)
{
    const QString icon =
        "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADh"
        "gGAWjR9awAAAABJRU5ErkJggg==";
    // The page brings a title and an icon, so that both signals are sent, and a body that can take
    // the focus for the key presses.
    const QString url =
        page("/mortal", "<title>mortal</title><link rel=icon href='" + icon.toUtf8() + "'><body tabindex=0>");
    Widget* mortal = nullptr;
    const auto loadPage = [&] { mortal->create({{"url", url}}); };
    const auto drawing = [&] {
        // Keys and mouse events have to go to the widget that takes the browser's input, which is
        // the focus proxy of the view's first child.
        return mortal->container()->getWebView()->findChild<QWidget*>()->focusProxy();
    };
    const auto pressKey = [&] { support::press(drawing(), Qt::Key_A); };
    // Each case names a signal and what brings it about. Where needsPage is false, the signal
    // comes from showing the widget or loading its first page, so the cause has to run on a fresh
    // widget.
    const struct
    {
        const char* signal;
        bool needsPage;
        std::function<void()> cause;
    } cases[] = {
        {"sigShown", false, [&] { mortal->show(); }},
        {"sigTitleChanged", false, loadPage},
        {"sigFaviconChanged", false, loadPage},
        {"sigResized", true, [&] { mortal->resize(200, 100); }},
        {"sigMoved", true, [&] { mortal->move(5, 5); }},
        {"sigPreKeyBoardEvent", true, pressKey},
        {"sigKeyBoardEvent", true, pressKey},
        {"sigChromeWidgetWinMessage", true,
         [&] {
             support::sendMouse(drawing(), QEvent::MouseMove, {5, 5});
         }},
        {"sigPageReady", true, [&] { mortal->pageReady(); }},
        {"sigLoadError", true, [&] { mortal->loadUrl(DeadAddress); }},
        {"sigRenderProcessTerminated", true, [&] { mortal->loadUrl("chrome://kill"); }},
        {"sigHidden", true, [&] { mortal->hide(); }},
        {"sigClosed", true, [&] { mortal->close(); }},
    };
    const QMetaObject& deleterType = Deleter::staticMetaObject;
    const QMetaMethod deletion = deleterType.method(deleterType.indexOfSlot("deleteWidget()"));
    for (const auto& c : cases) {
        SCOPED_TRACE(c.signal);
        Deleter deleter;
        // The lambdas above refer to this variable, so they act on the current round's widget. The
        // QPointer in the deleter tells when that widget is gone.
        deleter.widget = mortal = new Widget(&window);
        if (c.needsPage) {
            mortal->show();
            loadPage();
            ASSERT_TRUE(waitFor([&] { return mortal->showsPage(); }));
        }
        const QMetaObject& type = KJsApiWebWidget::staticMetaObject;
        // Starts at methodOffset(), which leaves out the methods inherited from QWidget and
        // QObject. Connecting each method of that name also covers overloads, whose parameters
        // needn't be known here.
        for (int i = type.methodOffset(); i < type.methodCount(); ++i) {
            if (type.method(i).name() == c.signal)
                QObject::connect(mortal, type.method(i), &deleter, deletion);
        }
        c.cause();
        // Some causes delete the widget before they return and others do so later, from the event
        // loop, so the test waits for the pointer to turn null.
        EXPECT_TRUE(waitFor([&] { return !deleter.widget; }));
        // Does nothing when the signal has already deleted the widget. Otherwise it removes the
        // widget before the next case.
        delete deleter.widget;
    }
}

#include "KJsApiWebWidgetTest.moc"
