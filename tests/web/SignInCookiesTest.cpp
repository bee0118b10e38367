#include "WebViewTest.h"
#include "services/domains/KDomainMgr.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/KCefView.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"

#include <QNetworkCookie>

#include <atomic>
#include <ctime>
#include <sys/time.h>

static std::atomic<time_t> clockChange = 0; // in seconds

// Replaces the system's function, so that a test can change the clock.
extern "C" Q_DECL_EXPORT int gettimeofday(timeval* time, void*) noexcept
{
    timespec now = {};
    const int result = ::clock_gettime(CLOCK_REALTIME, &now);
    *time = {now.tv_sec + clockChange, now.tv_nsec / 1000};
    return result;
}

namespace {

// Must be constructed before the application object.
struct OwnService
{
    OwnService() { support::writeProductFile("[Value/DomainCfgs]\nCfgV7Url=\"https://[fd00::7]/config\"\n"); }
};

class SignInCookiesTest : private OwnService, public WebViewTest
{
protected:
    // Returns the session that the browser sends to the service.
    QByteArray sessionAt(const QString& url) { return cookieAt(url).value(); }
    QNetworkCookie cookieAt(const QString& url)
    {
        IJSBrowserInfo* browser = corvane::GetMAVJSCore()->GetBrowserInfo(browserId);
        bool isAnswered = false;
        QNetworkCookie session;
        browser->GetRequestContext()->GetCookieManager()->VisitUrlCookies(
            url, [&](const QList<QNetworkCookie>& cookies) {
                for (const QNetworkCookie& cookie : cookies) {
                    if (cookie.name() == "szl_xej" && cookie.isSecure() && cookie.isHttpOnly())
                        session = cookie;
                }
                isAnswered = true;
            });
        EXPECT_TRUE(waitFor([&] { return isAnswered; }));
        return session;
    }

    // Opens a page of which the services know who is signed in.
    void openPage(KCefView& view)
    {
        browserId = 0;
        QObject::connect(&view, &KCefView::browserCreated, &view, [this](int id) { browserId = id; });
        view.setAutoAttachAuthCookies(true);
        view.createBrowser(page("/page", "<body>"));
        ASSERT_TRUE(waitFor([&] { return browserId != 0; }));
    }

    int browserId = 0;
};

} // namespace

TEST_F(SignInCookiesTest, TrustedServicesKnowWhoIsSignedInUntilNobodyIs)
{
    KCefView view(&window);
    ASSERT_EQ(support::signIn("Ann"), "");
    openPage(view);

    const QStringList services = {"https://docs.halvane.example/", "https://[fd00::7]/config"};
    const QByteArray ann = corvane::currentAccount()->sessionInfo().sessionId.toUtf8();
    ASSERT_FALSE(ann.isEmpty());
    for (const QString& service : services)
        EXPECT_EQ(sessionAt(service), ann) << qPrintable(service);
    EXPECT_EQ(sessionAt("https://elsewhere.example/"), "");

    ASSERT_EQ(support::signIn("Bob"), "");
    const QByteArray bob = corvane::currentAccount()->sessionInfo().sessionId.toUtf8();
    EXPECT_NE(bob, ann);
    for (const QString& service : services)
        EXPECT_EQ(sessionAt(service), bob) << qPrintable(service);

    EXPECT_TRUE(corvane::accountSdk()->logout({}));
    EXPECT_TRUE(waitFor([] { return !corvane::currentAccount(); }));
    for (const QString& service : services)
        EXPECT_EQ(sessionAt(service), "") << qPrintable(service);
}

using SignInCookiesSlow = SignInCookiesTest;

TEST_F(SignInCookiesSlow, AnOpenPageIsSignedInAfterALongSleep)
{
    KCefView view(&window);
    ASSERT_EQ(support::signIn("Ann"), "");
    openPage(view);
    const QString service = "https://docs.halvane.example/";
    const QDateTime before = cookieAt(service).expirationDate();
    // The computer sleeps for longer than the cookie lives.
    constexpr int Days = 8;
    clockChange = Days * 24 * 60 * 60;
    EXPECT_TRUE(waitFor([&] { return cookieAt(service).expirationDate() >= before.addDays(Days); }));
}

TEST_F(SignInCookiesTest, NewPagesDoNotGetAnEndedSession)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    for (const bool isSignedIn : {true, false}) {
        if (!isSignedIn) {
            ASSERT_TRUE(corvane::accountSdk()->logout({}));
        }
        KCefView view(&window);
        openPage(view);
        EXPECT_EQ(!sessionAt("https://docs.halvane.example/").isEmpty(), isSignedIn);
    }
}

TEST_F(SignInCookiesTest, TheSessionMovesWithAServiceWhileThePageIsOpen)
{
    KCefView view(&window);
    ASSERT_EQ(support::signIn("Ann"), "");
    openPage(view);
    KDomainMgr* const domains = application.getDomainMgr();
    const QString before = domains->getDriveUrl();
    const QString after = "https://drive.company.example/";
    ASSERT_NE(sessionAt(before), "");
    EXPECT_EQ(sessionAt(after), "");
    EXPECT_FALSE(corvane::isTrustedPage(after));

    QString copy;
    const QString services = R"({"services": [{"name": "drive", "servings": [{"zoneGroup": "DEFAULT",
        "addresses": {"ROOT": {"host": "https://drive.company.example", "path": ""}}}]}]})";
    ASSERT_TRUE(domains->setCustomDomain("https://company.example", services, copy));
    ASSERT_TRUE(waitFor([&] { return sessionAt(after) != ""; }));
    EXPECT_EQ(sessionAt(before), "");
    EXPECT_TRUE(corvane::isTrustedPage(after));
    EXPECT_FALSE(corvane::isTrustedPage(before));
}

TEST_F(SignInCookiesTest, OnlyEncryptedPagesOfTheServicesThemselvesAreTrusted)
{
    const std::pair<const char*, bool> pages[] = {
        {"https://docs.halvane.example/any/page", true},
        {"https://docs.halvane.example:443/", true},
        {"https://docs.halvane.example:444/", false},
        {"http://docs.halvane.example/", false},
        {"https://docs.halvane.example.evil.example/", false},
        {"https://docs.halvane.example@evil.example/", false},
        {"file:///docs.halvane.example", false},
    };
    for (const auto& [address, isTrusted] : pages)
        EXPECT_EQ(corvane::isTrustedPage(QUrl(address)), isTrusted) << address;
}
