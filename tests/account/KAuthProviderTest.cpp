#include "platform/download/KDownloadTask.h"
#include "services/account/IAuthProvider.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/account/cookies/KAuthProviderQe.h"
#include "services/domains/KDomainMgr.h"
#include "services/domains/OwnHosts.h"
#include "services/telemetry/KxUserAgentUtil.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

#include <QNetworkCookie>
#include <QNetworkCookieJar>
#include <QNetworkRequest>

#include <future>

namespace {

using kacctoutsdk::IAuthProvider;
using kacctoutsdk::KAuthProviderQe;
using ::testing::IsEmpty;
using ::testing::SizeIs;

class ServersFirst
{
protected:
    explicit ServersFirst(const QByteArray& more = {})
    {
        support::writeProductFile(local.productText() + more);
    }

    support::LocalServers local;
};

class KAuthProviderTest : protected ServersFirst, public support::HostTest
{
protected:
    KAuthProviderTest()
    {
        EXPECT_EQ(support::signIn("Ann"), "");
        client = "vekua=" + KxUserAgentUtil::getBase64UserAgent().toUtf8() + ';';
        cookie = "vek_sid=" + corvane::currentAccount()->sessionInfo().sessionId.toUtf8() + ';' + client;
    }

    QByteArray client;
    QByteArray cookie;
    const QUrl own{"https://drive.halvane.example/Doc/Open"};
};

TEST_F(KAuthProviderTest, OnlyTheSuitesOwnServersMayKnowWhoIsSignedIn)
{
    ASSERT_TRUE(
        waitFor([&] { return application.getDomainMgr()->getAccountUrl() == local.url("/account"); }));
    // Like a program that others wrote.
    QCoreApplication::setOrganizationDomain("their-site.org");
    const std::pair<QString, bool> hosts[] = {
        {"https://their-site.org", false},
        {"https://halvane.example", true},
        {"https://drive.HALVANE.example:8443/a?b", true},
        {"http://drive.halvane.example", false},
        {"https://myhalvane.example", false},
        {"https://halvane.example.org", false},
        {"https://halvane.example@other.org", false},
        {"https://other.org/halvane.example", false},
        {"https:///halvane.example", false},
        {"ftp://halvane.example", false},
        {"", false},
        // The domain manager has found the services at this address.
        {local.url("/anything"), true},
        {local.url("/anything", "http"), false},
    };
    IAuthProvider& provider = *application.getAccountSDK()->getAuthProvider();
    for (const auto& [url, isOwn] : hosts) {
        EXPECT_EQ(corvane::isOwnHost(url), isOwn) << url.toStdString();
        QVariantMap headers;
        EXPECT_EQ(provider.getCookieHeaders(headers, url), isOwn) << url.toStdString();
        EXPECT_EQ(headers["Cookie"].toByteArray(), isOwn ? cookie : QByteArray()) << url.toStdString();
    }
    application.getAccountSDK()->logout({});
    QVariantMap headers;
    EXPECT_TRUE(provider.getCookieHeaders(headers, own));
    EXPECT_EQ(headers["Cookie"].toByteArray(), client);
}

TEST_F(KAuthProviderTest, CookiesJoinThoseThatAreThere)
{
    KAuthProviderQe provider;
    for (const auto& [before, after] : {std::pair<QByteArray, QByteArray>("", cookie),
                                        {"a=1", "a=1;" + cookie},
                                        {"a=1;", "a=1;" + cookie}}) {
        QNetworkRequest request(own);
        if (!before.isEmpty())
            request.setRawHeader("Cookie", before);
        EXPECT_TRUE(provider.authorizeRequest(&request, "GET", own));
        EXPECT_EQ(request.rawHeader("Cookie"), after);
    }
    EXPECT_FALSE(provider.authorizeRequest(nullptr, "GET", own));

    QVariantMap headers{{"cookie", "a=1"}};
    EXPECT_TRUE(provider.getCookieHeaders(headers, own));
    EXPECT_EQ(headers, (QVariantMap{{"cookie", QByteArray(cookie + "a=1")}}));

    QNetworkCookieJar jar;
    EXPECT_TRUE(provider.fillCookieJar(&jar, own));
    ASSERT_THAT(jar.cookiesForUrl(own), SizeIs(2)) << "the path as it is written";
    EXPECT_TRUE(jar.cookiesForUrl(own).first().isSecure() && jar.cookiesForUrl(own).first().isHttpOnly());
    EXPECT_THAT(jar.cookiesForUrl(QUrl("https://drive.halvane.example/doc/open")), IsEmpty());
}

TEST_F(KAuthProviderTest, APageAddsItsOwnCookiesButNoSession)
{
    KAuthProviderQe provider;
    QNetworkCookieJar jar;
    const auto names = [&jar](const QUrl& url) {
        QByteArrayList list;
        for (const QNetworkCookie& found : jar.cookiesForUrl(url))
            list << found.name() + '=' + found.value();
        return list.join(' ');
    };
    const QVariantMap headers{{"Cookie", "a=b=c; d=e; ;f=;VEK_SID=stolen"}, {"Other", "g=h"}};
    EXPECT_TRUE(provider.mergeHeaderCookies(&jar, headers, own));
    EXPECT_EQ(names(own), "d=e f=");
    const QVariantMap disguised{{"i", "j;vek_sid=stolen"},
                                {"k", "l\r\nX: y"},
                                {" Vek_sid", "stolen"},
                                {"vek_sid=stolen", ""},
                                {"", "vek_sid=stolen"}};
    EXPECT_TRUE(provider.mergeCookies(&jar, disguised, own));
    EXPECT_EQ(names(own), "d=e f=");
    const QUrl plain("http://other.example/");
    EXPECT_TRUE(provider.mergeCookies(&jar, {{"vek_sid", "its own"}}, plain));
    EXPECT_EQ(names(plain), "vek_sid=its own");
}

TEST_F(KAuthProviderTest, DownloadsBringTheSession)
{
    ASSERT_TRUE(
        waitFor([&] { return application.getDomainMgr()->getAccountUrl() == local.url("/account"); }));
    local.on("GET", "/paid", "", [](const servers::Request&) { return servers::Answer{200, "yes"}; });
    IAuthProvider& provider = *application.getAccountSDK()->getAuthProvider();
    KDownloadParams parameters;
    EXPECT_FALSE(provider.applyToDownload(parameters, "", QUrl("https://other.example")));
    EXPECT_TRUE(provider.applyToDownload(parameters, "", local.url("/paid")));
    KDownloadTask task;
    task.attach(KDownloadMgr::defaultInstance()->createTask(parameters.setUrl(local.url("/paid"))));
    bool isDone = false;
    QObject::connect(&task, &KDownloadTask::onSuccess, &task, [&] { isDone = true; });
    task.run();
    ASSERT_TRUE(waitFor([&] { return isDone; }));
    EXPECT_EQ(local.requests("/paid").front().headers["cookie"], cookie);
}

TEST_F(KAuthProviderTest, WebViewsHaveTheSessionForAsLongAsItLasts)
{
    QMap<QString, QByteArray> cookies; // keyed by server
    const auto set = [&](const QString& url, const QNetworkCookie& added) {
        EXPECT_TRUE(added.isSecure() && added.isHttpOnly()) << url.toStdString();
        cookies.insert(url, added.name() + '=' + added.value() + ';' + client);
    };
    const auto remove = [&](const QString& url, const QString& name) {
        EXPECT_EQ(name, "vek_sid");
        cookies.remove(url);
    };
    IAuthProvider& provider = *application.getAccountSDK()->getAuthProvider();
    QObject browser;
    EXPECT_FALSE(provider.attachBrowserCookies(nullptr, set, remove, {}));
    EXPECT_TRUE(provider.attachBrowserCookies(&browser, set, remove, {}));
    EXPECT_EQ(cookies["https://halvane.example/"], cookie);
    application.getAccountSDK()->logout({});
    EXPECT_THAT(cookies, IsEmpty());
    EXPECT_EQ(support::signIn("Ann", support::Password, false), "");
    EXPECT_FALSE(cookies.isEmpty());
}

class RequestsBeforeSignInTest : ServersFirst, public support::HostTest
{};

TEST_F(RequestsBeforeSignInTest, SeveralThreadsCanSendTheFirstRequestsWhileTheMainThreadWaits)
{
    IAuthProvider& provider = *application.getAccountSDK()->getAuthProvider();
    const QUrl own("https://drive.halvane.example/");
    std::vector<std::future<QByteArray>> requests;
    for (int i = 0; i < 8; ++i) {
        requests.push_back(std::async(std::launch::async, [&] {
            QNetworkRequest request(own);
            provider.authorizeRequest(&request, "GET", own);
            return request.rawHeader("Cookie");
        }));
    }
    for (std::future<QByteArray>& cookies : requests)
        EXPECT_EQ(cookies.get(), "vekua=" + KxUserAgentUtil::getBase64UserAgent().toUtf8() + ';');
}

class OwnCookiesTest : ServersFirst, public support::HostTest
{
protected:
    OwnCookiesTest()
        : ServersFirst("\n[Support]\nAccountSDK=false\n")
    {}
};

TEST_F(OwnCookiesTest, AProductCanCreateTheCookiesWithoutTheAddOn)
{
    IAuthProvider* const provider = application.getAccountSDK()->getAuthProvider();
    ASSERT_TRUE(dynamic_cast<KAuthProviderQe*>(provider));
    EXPECT_EQ(application.getAccountSDK()->getAuthProvider(), provider);
}

// Reports the add-on's end while the provider reads its cookies.
class LastJar : public QNetworkCookieJar
{
public:
    bool setCookiesFromUrl(const QList<QNetworkCookie>&, const QUrl&) override
    {
        return QMetaObject::invokeMethod(corvane::accountSdk()->getInternealSdk(), "aboutToQuit");
    }
};

TEST_F(KAuthProviderTest, NothingIsAskedOnceTheAddOnEnds)
{
    kacctoutsdk::KAccountSdkProxy& sdk = *application.getAccountSDK();
    IAuthProvider& provider = *sdk.getAuthProvider();
    LastJar last;
    EXPECT_TRUE(provider.fillCookieJar(&last, own)) << "it doesn't wait for itself";
    QNetworkCookieJar jar;
    EXPECT_FALSE(provider.fillCookieJar(&jar, own));
    EXPECT_TRUE(sdk.getAccountService()) << "though it is still there";

    sdk.uninit();
    sdk.init();
    EXPECT_TRUE(provider.fillCookieJar(&jar, own));
}

} // namespace
