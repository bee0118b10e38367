/*
 * Tests the widget around a browser: what it remembers until the browser exists, how it changes
 * between page, waiting widget and error page, and how cookies, folders and parked pages behave. A
 * local server delivers the pages and can be spoiled and healed to make loads fail. Pages mostly
 * answer through their title: follow() collects titles and waitForTitle() uses them up, so
 * follow() has to be called before the awaited title comes. The last tests turn to the pool, which
 * keeps widgets under a key, ages them with onTimeOut() and hands them back.
 */
#include "WebViewTest.h"
#include "platform/kbase/KComObject.h"
#include "platform/krt/settings.h"
#include "support/Files.h"
#include "support/SignIn.h"
#include "web/bridge/values/KCefViewDefaultBrowserGroup.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserCacheWidget.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetPool.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"

#include <QLayout>
#include <QNetworkCookie>
#include <QTemporaryDir>

namespace {

// The object that pages call.
class PageObject : public QObject
{
    Q_OBJECT
public:
    QStringList calls;

public Q_SLOTS:
    // The one slot that queries may reach; jsAsynCall("hello") arrives here as hello.
    void jsAsynCall(const QString& request) { calls << request; }
    // Qt could call this slot just as well, so only the widget's own choice keeps pages away from
    // it. A call would show up in the list.
    void deleteEverything(const QString& request) { calls << "deleted " + request; }
};

class BrowserWidgetTest : public WebViewTest
{
protected:
    // The connection ends with the widget. Several widgets may be followed, but their titles end
    // up in the same list.
    void follow(KxJsapiBrowserWidget& widget)
    {
        QObject::connect(&widget, &KxJsapiBrowserWidget::titleChanged, &widget,
                         [this](const QString& title) { titles << title; });
    }
    // Succeeds if the title has come at any time since the last call. It then forgets all titles,
    // so the same one can be awaited again, but others that came along with it are lost.
    bool waitForTitle(const QString& title)
    {
        const bool hasCome = waitFor([&] { return titles.contains(title); });
        EXPECT_TRUE(hasCome) << qPrintable(titles.join(", ") + " for " + title);
        titles.clear();
        return hasCome;
    }

    QStringList titles;
};

} // namespace

TEST_F(BrowserWidgetTest, ShowsItsPageAndWhatWasAskedForBefore)
{
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    QLabel waiting;
    widget.setWaitingWidget(&waiting);
    // The address, the script and the scroll bar are all set while there is no browser, as the id
    // of -1 below shows. The widget has to keep them until it is shown.
    widget.setUrl(page("/first", "<title>first</title>"));
    widget.invokeMainFrameJS("document.title = 'scripted'");
    widget.disableYScrollBar(true);
    widget.resize(200, 100);
    QList<int> loaded;
    QObject::connect(&widget, &KxJsapiBrowserWidget::loadFinished, &widget, [&](int id) { loaded << id; });
    EXPECT_EQ(widget.getBrowserId(), -1);
    widget.show();
    EXPECT_TRUE(waiting.isVisible());
    ASSERT_TRUE(waitForTitle("scripted"));
    EXPECT_TRUE(waitFor([&] { return !waiting.isVisible(); }));
    EXPECT_TRUE(widget.isLoadSucceeded());
    // The signal came once and carries the id of the browser, which is known by now.
    EXPECT_EQ(loaded, QList<int>{widget.getBrowserId()});

    // Loads another address, then the same one again.
    const QString second = page("/second", "<title>second</title>");
    // The same address has to be fetched again, not ignored: one request after the first round,
    // two after the second. The wait relies on setUrl() taking back the success of the previous
    // load.
    for (size_t count : {1, 2}) {
        widget.setUrl(second);
        ASSERT_TRUE(waitFor([&] { return widget.isLoadSucceeded(); }));
        EXPECT_EQ(local.requests("/second").size(), count);
    }
    // The scroll bar was switched off before the first page, and that has to hold for later pages
    // too.
    widget.invokeMainFrameJS("document.title = document.documentElement.style.overflowY");
    EXPECT_TRUE(waitForTitle("hidden"));
    // Three loads, but a single signal: only the first load reports itself.
    EXPECT_EQ(loaded.size(), 1);
    waiting.setParent(nullptr);
}

TEST_F(BrowserWidgetTest, AnErrorPageCanBeAPlaceOnThePage)
{
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    // Both addresses are the same document and differ only after the "#". If the widget compared
    // them without that part, it would take the page itself for the error page.
    const QString url = page("/views", "<title>views</title>");
    widget.setErrorUrl(url + "#/error");
    widget.setUrl(url + "#/home");
    // This code has to run before the main frame's script, which calls the function defined here.
    widget.invokeCustomJSCode("const help = text => document.title = text");
    widget.invokeMainFrameJS("help('helped')");
    widget.show();
    EXPECT_TRUE(waitForTitle("helped"));
    EXPECT_TRUE(widget.isLoadSucceeded());
}

TEST_F(BrowserWidgetTest, APagesQueriesReachOneSlotOnly)
{
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    PageObject object;
    widget.SetJSObject(&object);
    // The promise is fulfilled on failure too, so the refused first query doesn't stop the second
    // one. The title changes only when both have been answered.
    widget.setUrl(page("/ask", R"(<script>
        const ask = request => new Promise(done => cefQuery({request, onSuccess: done, onFailure: done}));
        ask('deleteEverything("x")').then(() => ask('jsAsynCall("hello")')).then(() => document.title = 'asked');
        </script>)"));
    widget.show();
    ASSERT_TRUE(waitForTitle("asked"));
    EXPECT_EQ(object.calls, QStringList("hello"));
}

TEST_F(BrowserWidgetTest, TheErrorPageCanReloadThePage)
{
    const QString error = page("/error", "<title>sorry</title><a href='?retry'>again</a>");
    // The name is both the server's path and the label in messages. A timeout of 0 means no limit:
    // "/missing" fails by itself, while "/slow" would take 20 seconds and is stopped after 300 ms.
    struct Trouble
    {
        const char* name;
        servers::Fault fault;
        int timeout;
    } const troubles[] = {{"/missing", servers::Fault::missing(), 0},
                          {"/slow", servers::Fault::late(std::chrono::seconds(20)), 300}};
    for (const Trouble& trouble : troubles) {
        KxJsapiBrowserWidget widget(&window);
        follow(widget);
        int finished = 0;
        QObject::connect(&widget, &KxJsapiBrowserWidget::loadFinished, &widget, [&] { ++finished; });
        auto* const waiting = new QLabel;
        widget.setWaitingWidget(waiting);
        widget.setErrorUrl(error);
        widget.setLoadingTimeout(trouble.timeout);
        widget.setUrl(page(trouble.name, "<title>here</title>"));
        // Has to come before show(), which starts the first load. The fault then also meets the
        // first retry, until heal() ends it.
        local.spoil(trouble.name, trouble.fault, 100);
        widget.show();
        ASSERT_TRUE(waitForTitle("sorry")) << trouble.name;
        // Uses the engine's frame directly, because scripts given to the widget are meant for the
        // page and not for its error page.
        const auto tryAgain = [&] {
            corvane::GetMAVJSCore()
                ->GetBrowserInfo(widget.getBrowserId())
                ->GetBrowser()
                ->GetMainFrame()
                ->ExecuteJavaScript("document.querySelector('a').click()", {}, 0);
        };
        EXPECT_TRUE(waitFor([&] { return !waiting->isVisible(); }));
        // The second round finds requests from the first, so only a rise in the number tells that
        // the error page has been loaded once more.
        const std::size_t errors = local.requests("/error").size();
        tryAgain();
        EXPECT_TRUE(waitFor([&] { return local.requests("/error").size() > errors; })) << trouble.name;
        EXPECT_TRUE(waitFor([&] { return !waiting->isVisible(); }));
        EXPECT_FALSE(widget.isLoadSucceeded());
        // Showing the error page doesn't count as finishing, however often it happens.
        EXPECT_EQ(finished, 0);
        local.heal();
        // Without a limit, a slow machine can't turn the healed page into another failure.
        widget.setLoadingTimeout(0);
        tryAgain();
        EXPECT_TRUE(waitForTitle("here")) << trouble.name;
        EXPECT_TRUE(waitFor([&] { return widget.isLoadSucceeded() && finished == 1; }));
    }
}

TEST_F(BrowserWidgetTest, APageThatAScriptOpensHasTheTimeLimitAndCanBeTriedAgain)
{
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    widget.setErrorUrl(page("/error", "<title>sorry</title>"));
    page("/next", "<title>next</title>");
    widget.setUrl(page("/first", "<title>first</title>"));
    widget.show();
    ASSERT_TRUE(waitForTitle("first"));
    // The title can come before the load has ended, and the next steps need a finished page.
    ASSERT_TRUE(waitFor([&] { return widget.isLoadSucceeded(); }));
    // With a delay of five minutes, only the time limit can bring up the error page.
    local.spoil("/next", servers::Fault::late(std::chrono::minutes(5)), 100);
    widget.setLoadingTimeout(300);
    // The page leaves by its own script, so the widget learns of the new address without setUrl().
    widget.invokeMainFrameJS("location.href = '/next'");
    ASSERT_TRUE(waitForTitle("sorry"));
    local.heal();
    widget.setLoadingTimeout(0);
    // Has to load "/next", the page that failed, and neither the error page nor the address last
    // given to setUrl().
    widget.Refresh();
    EXPECT_TRUE(waitForTitle("next"));
}

TEST_F(BrowserWidgetTest, AnErrorPageMayTryAgainByItself)
{
    const QString url = page("/later", "<title>here</title>");
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    // The error page goes back by setting the address itself, without the "?retry" link that the
    // other test uses.
    widget.setErrorUrl(page("/error", "<title>sorry</title><script>const again = () => location.href = '" +
                                          url.toUtf8() + "'</script>"));
    const auto tryAgain = [&] {
        corvane::GetMAVJSCore()
            ->GetBrowserInfo(widget.getBrowserId())
            ->GetBrowser()
            ->GetMainFrame()
            ->ExecuteJavaScript("again()", {}, 0);
    };
    widget.setUrl(url);
    // The script waits for the real page. It must survive two failed loads and not be spent on the
    // error page.
    widget.invokeMainFrameJS("document.title = 'scripted'");
    local.spoil("/later", servers::Fault::missing(), 100);
    widget.show();
    ASSERT_TRUE(waitForTitle("sorry"));
    tryAgain();
    // waitForTitle() has emptied the list, so this title can only come from a second showing of
    // the error page.
    ASSERT_TRUE(waitForTitle("sorry")) << "it fails once more";
    local.heal();
    tryAgain();
    EXPECT_TRUE(waitForTitle("scripted"));
    EXPECT_TRUE(widget.isLoadSucceeded());
}

TEST_F(BrowserWidgetTest, APageWhoseProcessHasEndedComesBackAtOneClick)
{
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    const QString url = page("/killed", "<title>alive</title>");
    widget.setUrl(url);
    widget.show();
    ASSERT_TRUE(waitForTitle("alive"));
    ASSERT_TRUE(waitFor([&] { return widget.isLoadSucceeded(); }));
    // This address of the engine ends the process that draws the page, as a crash would.
    corvane::GetMAVJSCore()
        ->GetBrowserInfo(widget.getBrowserId())
        ->GetBrowser()
        ->GetMainFrame()
        ->LoadURL("chrome://kill");
    // Searched for at each use, since the view need not exist before the process has ended.
    const auto exception = [&] { return widget.findChild<KCefBrowserExceptionView*>(); };
    ASSERT_TRUE(waitFor([&] { return exception() && exception()->isVisible(); }));
    // Takes the place of the user's click on the view.
    Q_EMIT exception()->reload();
    EXPECT_TRUE(waitFor([&] { return widget.isLoadSucceeded(); }));
    EXPECT_FALSE(exception()->isVisible());
    // One request for the first load and one for the reload; the page isn't fetched more often
    // than that.
    EXPECT_EQ(local.requests("/killed").size(), 2u);
}

TEST_F(BrowserWidgetTest, APopupReportsEarlierEvents)
{
    // Replaces the handler for refused popups so that the test can see their addresses.
    struct Widget : KxJsapiBrowserWidget
    {
        using KxJsapiBrowserWidget::KxJsapiBrowserWidget;
        void onWindowPopupDisabled(const QString& url, const QString&) override { refused << url; }
        QStringList refused;
    } widget(&window);
    follow(widget);
    const QString url = page("/popup", "<title>popup</title>");
    widget.setUrl(page("/opener", "<title>opener</title>"));
    widget.setAllowPopup(true);
    widget.show();
    ASSERT_TRUE(waitForTitle("opener"));
    ASSERT_TRUE(waitFor([&] { return widget.isLoadSucceeded(); }));
    // No slot takes the popup, so the user could neither see nor close it.
    widget.invokeMainFrameJS("open('/popup')");
    ASSERT_TRUE(waitFor([&] { return widget.refused == QStringList(url); }));
    // Refused means that the page isn't even fetched.
    EXPECT_TRUE(local.requests("/popup").empty());

    std::unique_ptr<KxJsapiBrowserWidget> popup;
    QStringList heard;
    // The slot takes over the popup, which makes the difference from the refused one above. The
    // popup is destroyed before its opener, as it is declared later.
    QObject::connect(&widget, &KxJsapiBrowserWidget::browserPopup, &widget, [&](QWidget* opened, int) {
        popup.reset(qobject_cast<KxJsapiBrowserWidget*>(opened));
        // These connections are made after the popup has come into being. Its events have to be
        // held back until then, or the list below would stay incomplete.
        QObject::connect(popup.get(), &KxJsapiBrowserWidget::browserCreated, &widget,
                         [&] { heard << "created"; });
        QObject::connect(popup.get(), &KxJsapiBrowserWidget::loadFinished, &widget,
                         [&] { heard << "loaded"; });
        // Reading the opener's title proves that the popup is still tied to the page that opened
        // it.
        popup->invokeMainFrameJS("document.title = 'from ' + opener.document.title");
        follow(*popup);
        popup->show();
    });
    widget.invokeMainFrameJS("open('/popup')");
    EXPECT_TRUE(waitForTitle("from opener"));
    EXPECT_EQ(heard, QStringList({"created", "loaded"}));
    EXPECT_EQ(KxJsapiBrowserWidget::GetWidget(popup->getWebView()), popup.get());
}

TEST_F(BrowserWidgetTest, CookiesOfTheSuitesServicesGoWithTheirAccount)
{
    // signIn() returns the error as text, so an empty string means success.
    ASSERT_EQ(support::signIn("Ann"), "");
    KxJsapiBrowserWidget widget(&window);
    follow(widget);
    widget.SetUseCookie(true);
    widget.setUrl(page("/page", "<title>page</title>"));
    widget.show();
    ASSERT_TRUE(waitForTitle("page"));
    const QString service = "https://docs.halvane.example/";
    const QString elsewhere = "https://elsewhere.example/";
    widget.setCookie(service, QNetworkCookie("choice", "Ann's"));
    // The browser returns this cookie only for addresses below "/letters", which is why the checks
    // ask for "letters/".
    QNetworkCookie ofFolder("place", "Ann's");
    ofFolder.setPath("/letters");
    for (const char* const server :
         {"https://docs.halvane.example/letters/", "https://halvane.example/letters/"})
        widget.setCookie(server, ofFolder);
    // Belongs to a foreign site and has to survive each change of account until the end of the
    // test.
    widget.setCookie(elsewhere, QNetworkCookie("mine", "kept"));
    // The engine answers through a callback, so the function waits for the flag. Names are sorted
    // because their order isn't fixed, and reduced to one each because two cookies can share a
    // name.
    const auto cookiesOf = [&](const QString& url) {
        QStringList names;
        bool isAnswered = false;
        corvane::GetMAVJSCore()
            ->GetBrowserInfo(widget.getBrowserId())
            ->GetRequestContext()
            ->GetCookieManager()
            ->VisitUrlCookies(url, [&](const QList<QNetworkCookie>& all) {
                for (const QNetworkCookie& cookie : all)
                    names << cookie.name();
                isAnswered = true;
            });
        EXPECT_TRUE(waitFor([&] { return isAnswered; }));
        names.sort();
        names.removeDuplicates();
        return names;
    };
    EXPECT_EQ(cookiesOf(service + "letters/"), QStringList({"choice", "place", "vek_sid"}));
    ASSERT_EQ(support::signIn("Bob"), "");
    // Ann's two cookies are gone with her; what is left comes from Bob's account.
    EXPECT_EQ(cookiesOf(service + "letters/"), QStringList("vek_sid"));
    EXPECT_EQ(cookiesOf("https://halvane.example/letters/"), QStringList("vek_sid"))
        << "the account sets this one";
    EXPECT_TRUE(corvane::accountSdk()->logout({}));
    // A cookie set while nobody is signed in must not pass to the next user either.
    widget.setCookie(service, QNetworkCookie("choice", "nobody's"));
    ASSERT_EQ(support::signIn("Cem"), "");
    EXPECT_EQ(cookiesOf(service), QStringList("vek_sid"));

    // Another widget shares the cookies.
    auto* const other = new KxJsapiBrowserWidget(&window);
    other->SetUseCookie(true);
    other->show();
    ASSERT_TRUE(waitFor([&] { return other->getBrowserId() >= 0; }));
    // The widget itself no longer wants the account's cookies, but the other one does. As they
    // share them, Dora's sign-in still has its effect.
    widget.SetUseCookie(false);
    ASSERT_EQ(support::signIn("Dora"), "");
    EXPECT_EQ(cookiesOf(service), QStringList("vek_sid"));
    EXPECT_EQ(cookiesOf("https://halvane.example/"), QStringList("vek_sid"));
    // With the last interested widget gone, Eli's sign-in leaves no account cookie behind, while
    // the foreign cookie stays.
    delete other;
    ASSERT_EQ(support::signIn("Eli"), "");
    EXPECT_EQ(cookiesOf(service), QStringList()) << "it is to learn of nobody any more";
    EXPECT_EQ(cookiesOf(elsewhere), QStringList("mine"));
}

// A group whose pages are files of a folder.
class FolderGroup : public IJSApiBrowsersGroup, public IJSApiPageSource
{
public:
    // Offers both interfaces on one object, so that whoever holds the group can ask it for its
    // page source.
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiBrowsersGroup, IJSApiPageSource>(this, identifier, object);
    }
    QString GetName() override { return {}; }
    QString GetTag() override { return {}; }
    IJSBrowserGroupStorage* GetStorage() override { return nullptr; }
    // Requests to this host are answered from the root folder below, and no such server is needed.
    QString GetHost() override { return "help.example"; }
    QString GetRootFolder() override { return folder.path(); }

    const QTemporaryDir folder;
};

TEST_F(BrowserWidgetTest, AGroupsFolderReplacesItsHost)
{
    const auto group = kbase::create<FolderGroup>();
    // The script asks for a file that isn't in the folder. The 404 in the title shows that the
    // folder answers for the whole host, not only for files that exist.
    support::writeFile(
        group->folder.filePath("start.html"),
        "<script>fetch('/none').then(answer => document.title = location + ' ' + answer.status)</script>");
    // The folder has to stand in for both schemes.
    for (const char* const url : {"https://help.example/start.html", "http://help.example/start.html"}) {
        KxJsapiBrowserWidget widget(&window);
        follow(widget);
        widget.setBrowserGroup(group.get());
        widget.setUrl(url);
        widget.show();
        EXPECT_TRUE(waitFor([&] { return titles.join(' ').contains("start.html 404"); }))
            << qPrintable(titles.join(", "));
        titles.clear();
    }
}

TEST_F(BrowserWidgetTest, AHandleGetsItsOwnPageBackAndOthersAnEmptyOne)
{
    IJSApiBrowsersGroup* const group = corvane::getDefaultBrowsersGroup("feature");
    auto* const pool = KxJsapiBrowserWidgetPool::instance();
    KxJsapiBrowserCacheWidget handle;
    handle.init(&window, group, true);
    follow(*handle);
    handle->setUrl(page("/mine", "<title>mine</title>"));
    ASSERT_TRUE(waitForTitle("mine"));
    ASSERT_TRUE(waitFor([&] { return handle->isLoadSucceeded(); }));
    const int id = handle->getBrowserId();
    // The handle is moved and then cleared, so the page has to be found again by an object other
    // than the one that opened it.
    KxJsapiBrowserCacheWidget moved = std::move(handle);
    moved.clear();
    EXPECT_FALSE(moved);
    // Clearing takes the widget out of the window; the page lives on in the pool.
    EXPECT_TRUE(window.children().isEmpty());

    KxJsapiBrowserCacheWidget other;
    other.init(&window, group, true);
    // A different handle must not get the parked page, although group and parent are the same.
    EXPECT_NE(other->getBrowserId(), id);
    moved.init(&window, group, true);
    ASSERT_EQ(moved->getBrowserId(), id);
    // The old title is still there and the server saw one request, so the page was kept and not
    // loaded again.
    moved->invokeMainFrameJS("document.title = 'still ' + document.title");
    EXPECT_TRUE(waitForTitle("still mine"));
    EXPECT_EQ(local.requests("/mine").size(), 1u);

    // The parked page is deleted when its time is over.
    const QPointer<KxJsapiBrowserWidget> old = static_cast<KxJsapiBrowserWidget*>(moved);
    moved.clear();
    // The check stands before each tick, so the widget has to live through 29 ticks and go with
    // the thirtieth.
    for (int tick = 0; tick < 30; ++tick) {
        EXPECT_TRUE(old);
        pool->onTimeOut();
    }
    EXPECT_FALSE(old);
    moved.init(&window, group, true);
    // Ids only rise here, so a greater one means a new browser.
    ASSERT_TRUE(waitFor([&] { return moved->getBrowserId() > id; }));
    follow(*moved);
    moved->setUrl(page("/next", "<script>document.title = 'pages: ' + history.length</script>"));
    EXPECT_TRUE(waitFor([&] { return titles.join(' ').contains("pages: "); }));
}

TEST_F(BrowserWidgetTest, AHandleOutlivesTheParentOfItsWidget)
{
    KxJsapiBrowserCacheWidget handle;
    {
        QWidget parent;
        handle.init(&parent, nullptr, true);
        EXPECT_TRUE(handle);
    }
    // The parent deleted the widget, and the handle has to notice it instead of keeping a dangling
    // pointer. It can then be filled again.
    EXPECT_FALSE(handle);
    handle.init(&window, nullptr, false);
    EXPECT_TRUE(handle);
}

TEST_F(BrowserWidgetTest, ThePoolDropsSparesFirstAndThenWhatIsOldest)
{
    // The values are written before the pool is made. They allow two parked widgets, each for two
    // ticks.
    krt::KPluginsSettings settings;
    settings.beginGroup("webwidget");
    settings.setValue("backRoundCount", 2);
    settings.setValue("backRoundInterval", 15000); // two ticks
    KxJsapiBrowserWidgetPool pool(nullptr);
    std::vector<QPointer<KxJsapiBrowserWidget>> widgets;
    // The pool becomes the owner; the list only watches, and an entry turns null when its widget
    // is deleted.
    const auto park = [&](quint64 key) {
        auto widget = std::make_unique<KxJsapiBrowserWidget>();
        widgets.emplace_back(widget.get());
        pool.park(key, std::move(widget));
    };
    park(1);
    pool.onTimeOut();
    park(2);
    park(3);
    // The third widget exceeds the limit of two, so the oldest, number 1, has to go.
    EXPECT_FALSE(widgets[0]);
    EXPECT_TRUE(widgets[1]);
    // Taking number 3 out leaves number 2 alone in the pool.
    EXPECT_EQ(pool.take(3).get(), widgets[2]);
    pool.onTimeOut();
    pool.onTimeOut(); // makes the second one a spare
    EXPECT_FALSE(widgets[1]);
    park(4);
    park(5);
    // The spare left by number 2 gives way first. If it counted like a page, number 4 would have
    // been dropped here to keep to the limit of two.
    EXPECT_TRUE(widgets[3]);
    EXPECT_TRUE(widgets[4]);
    pool.clear();
    EXPECT_FALSE(widgets[3]);
}

#include "BrowserWidgetTest.moc"
