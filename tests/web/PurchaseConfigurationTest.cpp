#include "remoteconfig/FeatureTest.h"
#include "services/domains/KDomainMgr.h"
#include "support/RootPages.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/commonjsapi/KxCommonJsApi.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"
#include "web/engine/JSCoreHost.h"
#include "web/jsapi/KxJSApiEventHandler.h"

namespace {

class PurchaseConfigurationTest : public FeatureTest
{
protected:
    PurchaseConfigurationTest() { support::letRootShowPages(); }
    ~PurchaseConfigurationTest() override
    {
        corvane::DestroyMAVJSCore();
        corvane::ShutdownCef();
    }

    // Starts the program with the membership service.
    void startWithService()
    {
        startAndWait("ktessel");
        ASSERT_TRUE(waitFor(
            [this] { return application->getDomainMgr()->getDomainUrl("vip").startsWith(servers.url()); }));
    }
    QString ask(const std::unique_ptr<KxLumioUnifyPayDlg>& dialog, const QString& script)
    {
        // A blank at the end of a title would be lost.
        const QString start = QString("answer %1:").arg(++m_questions);
        dialog->getWebview()->executeJavaScript("document.title = '" + start + "' + " + script);
        EXPECT_TRUE(waitFor([&] { return dialog->getWebview()->title().startsWith(start); }));
        return dialog->getWebview()->title().mid(start.size());
    }

private:
    int m_questions = 0;
};

} // namespace

TEST_F(PurchaseConfigurationTest, ThePageGetsWhatTheServiceHasForIt)
{
    startWithService();
    servers.on("GET", "/vip/vcl_svr/static/lumiopay/", "", [](const servers::Request&) {
        return servers::Answer{200, R"(<script>
            const early = JSON.stringify([typeof injectData.getAppInfo.result.guid, injectData.getAppInfo.result.platform,
                                          injectData.querySupportInterface.result.length]);
            let news = ''
            const told = text => news = text
            document.title = 'page';
            </script>)",
                               "text/html"};
    });
    const auto dialog = std::make_unique<KxLumioUnifyPayDlg>(nullptr, 0, 0, false, false, 0);
    dialog->setAttribute(Qt::WA_DeleteOnClose, false);
    dialog->showWindow(servers.url("/vip/vcl_svr/static/lumiopay/?from=a%26b&csource=mine", "http"));
    QVariantMap request;
    ASSERT_TRUE(waitFor([&] {
        dialog->getMergeConfigRequestInfo(request);
        return request.contains("mergeConfigData") && dialog->getWebview()->title() == "page";
    }));
    EXPECT_EQ(ask(dialog, "early"), R"(["undefined","win",2])");
    EXPECT_TRUE(waitFor([&] { return ask(dialog, "String(!!injectData.mergeConfigData)") == "true"; }));
    EXPECT_EQ(ask(dialog, "injectData.mergeConfigData.channel"), "LUMIO_PAY");
    // The first event has already been sent. The next one is sent when the page is loaded again.
    KxJSApiEventHandler* const events = dialog->findChild<corvane::KxCommonJsApi*>()->eventHandler();
    events->addEventListener("event.payment.mergeConfigDataRet", "told", false);
    dialog->getWebview()->executeJavaScript("location.reload()");
    ASSERT_TRUE(waitFor([&] { return dialog->getWebview()->title() == "page"; }));
    EXPECT_TRUE(waitFor([&] { return ask(dialog, "news") == R"({"callstatus":"ok"})"; }));

    const std::vector<servers::Request> asked = servers.requests("/vip/vcl_svr/page/config");
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_TRUE(asked[0]
                    .query.toString(QUrl::FullyEncoded)
                    .endsWith("payconfig=vip&channel_code=LUMIO_PAY&client_id=5&from=vip&new_vip=1&side=8&"
                              "ui_name=vek_pay&union_v=3"));
    EXPECT_EQ(asked[0].query.queryItemValue("csource"), "mine");
}

TEST_F(PurchaseConfigurationTest, WhatIsNoDataDoesntReachThePage)
{
    startWithService();
    servers.on("GET", "/vip/vcl_svr/page/config", "", [](const servers::Request&) {
        return servers::Answer{200, "(document.title = 'taken over')", "application/json"};
    });
    const auto dialog = std::make_unique<KxLumioUnifyPayDlg>(nullptr, 0, 0, false, false, 0);
    dialog->setAttribute(Qt::WA_DeleteOnClose, false);
    dialog->showWindow(servers.url("/vip/vcl_svr/static/lumiopay/?", "http"));
    QVariantMap request;
    ASSERT_TRUE(waitFor([&] {
        dialog->getMergeConfigRequestInfo(request);
        return request.contains("mergeConfigData") &&
               dialog->getWebview()->title() == "Choose your membership";
    }));
    EXPECT_EQ(ask(dialog, "typeof injectData.mergeConfigData"), "undefined");
}
