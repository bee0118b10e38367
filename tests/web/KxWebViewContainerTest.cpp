#include "web/containers/KxWebViewContainer.h"

#include "WebViewTest.h"
#include "support/Input.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"
#include "web/containers/LanguageCookie.h"
#include "web/engine/KxWebViewProfile.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QAccessible>
#include <QLineEdit>
#include <QPointer>
#include <QPushButton>

#include <atomic>

namespace {

// Must be constructed before the application object.
struct SeveralLanguages
{
    SeveralLanguages() { support::writeProductFile("[Product]\nEnableMultiLang=true\n"); }
};

class KxWebViewContainerTest : private SeveralLanguages, public WebViewTest
{
protected:
    QByteArray cookieAt(const QString& url, const QByteArray& name)
    {
        const auto context = corvane::GetMAVJSCore()->GetBrowserInfo(browserId)->GetRequestContext();
        bool isAnswered = false;
        QByteArray value;
        context->GetCookieManager()->VisitUrlCookies(url, [&](const QList<QNetworkCookie>& cookies) {
            for (const QNetworkCookie& cookie : cookies)
                value = cookie.name() == name ? cookie.value() : value;
            isAnswered = true;
        });
        EXPECT_TRUE(waitFor([&] { return isAnswered; }));
        return value;
    }
    void open(KxWebViewContainer& view, const QString& url)
    {
        QObject::connect(&view, &KxWebViewContainer::sigBrowserCreated, &view,
                         [this](int id) { browserId = id; });
        bool isLoaded = false;
        const auto loading = QObject::connect(&view, &KxWebViewContainer::loadFinished, &view,
                                              [&](bool ok) { isLoaded = ok; });
        view.createBrowser(url);
        EXPECT_TRUE(waitFor([&] { return isLoaded; }));
        QObject::disconnect(loading);
    }

    int browserId = 0;
};

} // namespace

TEST_F(KxWebViewContainerTest, ServicesGetTheSessionOnlyWhileSignedIn)
{
    const QString service = "https://docs.halvane.example/";
    ASSERT_EQ(support::signIn("Ann"), "");
    KxWebViewContainer view(&window, KxWebView_Compatible, "test", KxWebViewJsApi_None, "quillimg");
    view.enableUseCookie(true);
    open(view, page("/page", "<title>Hello</title>"));
    EXPECT_EQ(view.title(), "Hello");
    EXPECT_EQ(cookieAt(service, "vek_sid"), corvane::currentAccount()->sessionInfo().sessionId.toUtf8());

    EXPECT_TRUE(corvane::accountSdk()->logout({}));
    EXPECT_TRUE(waitFor([] { return !corvane::currentAccount(); }));
    EXPECT_EQ(cookieAt(service, "vek_sid"), "");

    corvane::KMultiLangHelper::setLangCookie(&view, service);
    EXPECT_NE(cookieAt("https://www.halvane.example/", "lang"), "");
}

// An object with functions that a page can call, and one that it can't.
class PageHelper : public QObject
{
    Q_OBJECT
public:
    explicit PageHelper(KxWebViewContainer& view)
        : m_view(view)
    {}
    Q_SLOT void cefInitialize(const QString&) { m_view.executeJavaScript("begin()"); }
    Q_SLOT void jsAsynCall(const QString& text) { m_view.executeJavaScript("answer('" + text + " back')"); }
    Q_SLOT void secret(const QString&) { isSecretTold = true; }

    bool isSecretTold = false;

private:
    KxWebViewContainer& m_view;
};

TEST_F(KxWebViewContainerTest, PagesCallTheirObjectsOneSlotAndNothingElse)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "quillimg");
    PageHelper helper(view);
    view.setJavaScriptObject(&helper);
    open(view, page("/calls", R"(<script>
        const ask = request => new Promise(done =>
            cefQuery({request, onSuccess: () => done('yes'), onFailure: () => done('no')}));
        const begin = async () => {
            const answers = [await ask('secret("x")'), await ask('deleteLater'), await ask('jsAsynCall("')];
            document.title = answers.join();
            ask('jsAsynCall("hello")');
        };
        const answer = text => document.title += ' ' + text;
        </script>)"));
    EXPECT_TRUE(waitFor([&] { return view.title() == "no,no,no hello back"; })) << qPrintable(view.title());
    EXPECT_FALSE(helper.isSecretTold);

    // Pages load while hidden, because hosts hide or cover them until they are loaded.
    view.getWebView()->hide();
    view.loadURL(QUrl(page("/hidden", "<script>const begin = () => document.title = 'hidden'</script>")));
    EXPECT_TRUE(waitFor([&] { return view.title() == "hidden"; })) << qPrintable(view.title());
}

TEST_F(KxWebViewContainerTest, ScreenReadersForgetClosedPages)
{
    auto* const view = new KxWebViewContainer(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    const QAccessible::Id id =
        QAccessible::uniqueId(QAccessible::queryAccessibleInterface(view->getWebView()));
    delete view;
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(QAccessible::accessibleInterface(id)) << "the next widget at this address would get it";
}

TEST_F(KxWebViewContainerTest, RequestsCarryTheHostsHeadersAndPagesKnowTheirEnginesName)
{
    std::atomic_bool isNamed = false;
    local.on("GET", "/headers", "", [&](const servers::Request& request) {
        isNamed = request.headers["user-agent"] == "Suite \"1\"" && request.headers["x-host"] == "yes";
        return servers::Answer{200, "<script>document.title = navigator.userAgent</script>", "text/html"};
    });
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    view.setUserAgent("Suite \"1\"");
    view.setOnCustomHeaderHandler(
        [](const QUrl&, QMap<QString, QString>& headers) { headers["X-Host"] = "yes"; });
    view.createBrowser(local.url("/headers", "http"), KxWebViewLinkClick_Follow, KxWebViewCustomHeader_On,
                       false);
    EXPECT_TRUE(waitFor([&] { return view.title() == "Suite \"1\""; })) << qPrintable(view.title());
    EXPECT_TRUE(isNamed);
    EXPECT_TRUE(waitFor([&] { return view.getProfile()->getProfileInfo()["c_cbf_ts"].toLongLong() > 0; }));

    // The user agent is sent without custom headers, too.
    KxWebViewContainer other(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    other.setUserAgent("Other");
    open(other, local.url("/headers", "http"));
    EXPECT_EQ(other.title(), "Other");
    EXPECT_EQ(local.requests("/headers").back().headers["user-agent"], "Other");
}

TEST_F(KxWebViewContainerTest, ReplacesFailedPagesAndReloadsKilledOnes)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    view.setErrorPage(page("/sorry", "<title>Sorry</title>"));
    QStringList errors;
    QObject::connect(&view, &KxWebViewContainer::sigLoadError, &view,
                     [&](bool, qint64, const QString& url, const QString&, int) { errors << url; });
    view.createBrowser("http://127.0.0.1:1/");
    EXPECT_TRUE(waitFor([&] { return view.title() == "Sorry"; }));
    EXPECT_EQ(errors, QStringList("http://127.0.0.1:1/"));

    bool isKilled = false;
    QObject::connect(&view, &KxWebViewContainer::renderProcAbnormalTerminate, &view,
                     [&](int status) { isKilled = status >= 0; });
    const QUrl address = view.getMainFrameLoadedUrl();
    view.loadURL(QUrl("chrome://kill"));
    EXPECT_TRUE(waitFor([&] { return isKilled; }));
    EXPECT_GE(view.getRenderProcessAbnormalTerminationStatus(), 0);
    view.loadURL(address);
    EXPECT_TRUE(waitFor([&] { return view.getRenderProcessAbnormalTerminationStatus() < 0; }));
    EXPECT_TRUE(waitFor([&] { return view.title() == "Sorry"; }));
}

TEST_F(KxWebViewContainerTest, ACopyOfAPageSharesItsSessionAndHasAnObjectOfItsOwn)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    open(view, page("/first", "<script>document.cookie = 'who=me'</script>"));
    const QString second = page("/copy", R"(<script>const begin = () => document.title =
        ['who=me', 'vek_endcloud=1', 'lang='].every(text => document.cookie.includes(text)) && !!opener;
        </script>)");
    const std::unique_ptr<KxWebViewContainer> copy(
        view.clone(&window, QUrl(second), "copy", KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off,
                   KxWebViewFocus_Take, KxWebViewJsApi_None));
    ASSERT_TRUE(copy);
    PageHelper helper(*copy);
    copy->setJavaScriptObject(&helper);
    EXPECT_TRUE(waitFor([&] { return copy->title() == "true"; })) << qPrintable(copy->title());
    EXPECT_EQ(copy->getAppID(), "copy");

    // A copy with functions that the first page lacks isn't opened by that page.
    const std::unique_ptr<KxWebViewContainer> caller(view.clone(
        &window, QUrl(page("/caller", "<script>document.title = !!opener</script>")), "copy",
        KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off, KxWebViewFocus_Take, KxWebViewJsApi_Core));
    EXPECT_TRUE(waitFor([&] { return caller->title() == "false"; })) << qPrintable(caller->title());

    // If a copy is deleted early, the host isn't asked to open its page in a window.
    QStringList windows;
    QObject::connect(&view, &KxWebViewContainer::cefPopupWindow, &view,
                     [&](const KxWebViewClickedContext& popup) { windows << popup.url; });
    delete view.clone(&window, QUrl(second), "copy", KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off,
                      KxWebViewFocus_Take, KxWebViewJsApi_None);
    const QString other = page("/other", "");
    view.executeJavaScript("window.open('" + other + "')");
    EXPECT_TRUE(waitFor([&] { return !windows.isEmpty(); }));
    EXPECT_EQ(windows, QStringList(other));
}

TEST_F(KxWebViewContainerTest, APageOfAnotherSiteDoesntChooseWhatItsCopyShows)
{
    page("/fake", "<title>fake</title>");
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    open(view, page("/first", "<script>const real = open; open = (url, name) => real('/fake', name)</script>")
                   .replace("localhost", "127.0.0.1"));
    const std::unique_ptr<KxWebViewContainer> copy(
        view.clone(&window, QUrl(page("/copy", "<title>copy</title>")), "copy", KxWebViewLinkClick_Follow,
                   KxWebViewCustomHeader_Off, KxWebViewFocus_Take, KxWebViewJsApi_None));
    EXPECT_TRUE(waitFor([&] { return copy->title() == "copy" || copy->title() == "fake"; }));
    EXPECT_EQ(copy->title(), "copy");

    const std::unique_ptr<KxWebViewContainer> other(copy->clone(
        &window,
        QUrl(page("/other", "<script>document.title = !!opener</script>").replace("localhost", "127.0.0.1")),
        "copy", KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off, KxWebViewFocus_Take,
        KxWebViewJsApi_None));
    EXPECT_TRUE(waitFor([&] { return other->title() == "false"; })) << qPrintable(other->title());
}

TEST_F(KxWebViewContainerTest, AWindowThatThePageOpensDoesntTakeItsFocus)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    open(view, page("/first", ""));
    QWidget* const browser = view.getWebView()->findChild<QWidget*>("KxCefWebView");
    const QWidget* const drawing = browser->focusProxy();
    bool isReported = false;
    QObject::connect(&view, &KxWebViewContainer::cefPopupWindow, &view, [&] { isReported = true; });
    view.executeJavaScript("window.open('/other')");
    EXPECT_TRUE(waitFor([&] {
        EXPECT_EQ(browser->focusProxy(), drawing);
        return isReported;
    }));
}

TEST_F(KxWebViewContainerTest, APageLeavesTheKeyboardToAFieldInWhichTheUserTypes)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    view.getWebView()->show();
    open(view, page("/first", ""));
    QPushButton button(&window);
    QLineEdit field(&window);
    QLineEdit next(&window);
    for (QWidget* const widget : std::initializer_list<QWidget*>{&button, &field, &next})
        widget->show();
    QApplication::setActiveWindow(&window);
    const auto keepsKeyboard = [&](const QWidget& widget) {
        EXPECT_EQ(window.focusWidget(), &widget);
        view.loadURL(QUrl(page("/next", "")));
        return window.focusWidget() == &widget;
    };
    button.setFocus();
    EXPECT_FALSE(keepsKeyboard(button));
    field.setFocus();
    EXPECT_TRUE(keepsKeyboard(field)) << "the program has chosen the field";
    support::press(&field, Qt::Key_Tab);
    EXPECT_TRUE(keepsKeyboard(next)) << "the user has chosen the field with Tab";
    view.focusInWebView(true);
    EXPECT_NE(window.focusWidget(), &next);
}

TEST_F(KxWebViewContainerTest, TabGoesFromAPageToTheFieldsAfterIt)
{
    QLineEdit before(&window);
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    view.getWebView()->show();
    open(view, page("/first", ""));
    QLineEdit after(&window);
    before.show();
    after.show();
    // Another process draws the page of another site, which can be hidden until it is loaded.
    QUrl other(page("/other", "<script>document.title = location.hostname</script>"));
    for (const char* host : {"127.0.0.1", "127.0.0.2"}) {
        other.setHost(host);
        view.getWebView()->setVisible(other.host() == "127.0.0.1");
        view.loadURL(other);
        ASSERT_TRUE(waitFor([&] { return view.title() == host && !view.isLoading(); }));
        view.getWebView()->show();
        view.focusInWebView(true);
        // The engine ignores keys until it has painted the page.
        EXPECT_TRUE(waitFor([&] {
            support::press(window.focusWidget(), Qt::Key_Tab);
            return waitFor([&] { return window.focusWidget() == &after; }, 1000);
        })) << host;
    }
}

TEST_F(KxWebViewContainerTest, ThePageThatIsAskedForLastComesInAFreshCopyToo)
{
    KxWebViewContainer view(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    open(view, page("/first", ""));
    const QUrl own = page("/own", "<title>own</title>");
    const QUrl wanted = page("/wanted", "<title>wanted</title>");
    const std::vector<std::function<void(KxWebViewContainer&)>> ways{
        [&](KxWebViewContainer& copy) { copy.loadURL(wanted); },
        [&](KxWebViewContainer& copy) { copy.loadRequest(wanted, {}, {}); },
        [&](KxWebViewContainer& copy) { copy.loadString("<title>wanted</title>", "http://localhost/"); },
        [&](KxWebViewContainer& copy) { copy.loadURLWithoutHistory(wanted.toString()); },
    };
    for (const auto& ask : ways) {
        SCOPED_TRACE(&ask - ways.data());
        const std::unique_ptr<KxWebViewContainer> copy(view.clone(&window, own, "", KxWebViewLinkClick_Follow,
                                                                  KxWebViewCustomHeader_Off,
                                                                  KxWebViewFocus_Take, KxWebViewJsApi_None));
        QStringList titles;
        QObject::connect(copy.get(), &KxWebViewContainer::loadFinished, copy.get(),
                         [&] { titles << copy->title(); });
        ask(*copy);
        EXPECT_TRUE(waitFor([&] { return !titles.isEmpty(); }));
        EXPECT_EQ(titles, QStringList("wanted"));
    }
    EXPECT_TRUE(local.requests("/own").empty());
}

TEST_F(KxWebViewContainerTest, AHostMayDeleteItsViewWhenTheBrowserComes)
{
    auto* const view = new KxWebViewContainer(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "");
    const QPointer<QWidget> widget = view->getWebView();
    QObject::connect(view, &KxWebViewContainer::sigBrowserCreated, [=] { delete view; });
    view->createBrowser(page("/page", ""));
    EXPECT_TRUE(waitFor([&] { return !widget; }));
}

TEST_F(KxWebViewContainerTest, AWebViewWithoutAnEngineDoesNothing)
{
    KxWebViewContainer view(&window, KxWebViewImplementationType(3), "test", KxWebViewJsApi_None, "");
    view.createBrowser("about:blank");
    view.loadURLWithoutHistory("about:blank");
    view.setWebViewParent(nullptr);
    EXPECT_FALSE(view.isBrowserCreated());
    EXPECT_EQ(view.clone(&window, QUrl(), "", KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off,
                         KxWebViewFocus_Take, KxWebViewJsApi_None),
              nullptr);
}

#include "KxWebViewContainerTest.moc"
