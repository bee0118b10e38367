#include "web/containers/KxWebViewContainer.h"

#include "WebViewTest.h"
#include "core/KMultiLangHelper.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"
#include "web/engine/KxWebViewProfile.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IMAVJSCore.h"

namespace {

// Has to be there before the application object.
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

TEST_F(KxWebViewContainerTest, ServicesKnowWhoIsSignedInOnlyAsLongAsSomebodyIs)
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
