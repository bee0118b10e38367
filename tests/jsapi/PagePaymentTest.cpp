#include "PageTest.h"

#include "cloud/CloudTest.h"
#include "web/containers/webdialogs/KxLumioUnifyPayDlg.h"

#include <QApplication>
#include <QPointer>

namespace {

// A program that has a window for purchases.
class Cloud : public KCloudSvrProxy
{
public:
    void showPayWindow(const QString& source, const QString& url, bool, QWidget*) override
    {
        shown << source + '|' + url;
    }
    QStringList shown;
};

class PagePaymentTest : public support::CloudTest
{
protected:
    PagePaymentTest()
    {
        application.cloud = std::make_unique<Cloud>();
        own = std::make_unique<support::StandInPage>();
    }
    ~PagePaymentTest() override { own.reset(); }
    const QJsonObject ask(const char* method, const QJsonObject& parameters = {})
    {
        return own->ask(QString("common.payment.") + method, parameters);
    }

    std::unique_ptr<support::StandInPage> own;
};

} // namespace

TEST_F(PagePaymentTest, PurchasesAreMadeAtTheSuitesServersOnly)
{
    auto& cloud = static_cast<Cloud&>(*application.cloud);
    ask("open", {{"z", 2}, {"csource", "c"}, {"a", "1"}});
    ask("open");
    const QString shop = "https://shop." + QCoreApplication::organizationDomain() + "/buy";
    EXPECT_EQ(ask("openWithUrl", {{"url", shop}}), QJsonObject());
    EXPECT_EQ(cloud.shown, (QStringList{"c&a=1&z=2|", "|", '|' + shop}));
    for (const char* method : {"openWithUrl", "openLumioUnifyPayDlg"})
        EXPECT_EQ(ask(method, {{"url", "https://elsewhere.example/"}})["message"], "Unauthorized url.");

    ask("openWebDialog", {{"url", shop}});
    EXPECT_TRUE(waitFor([&] { return own->answer()["message"] == "webdialog app not found."; }));
    EXPECT_EQ(ask("upgradeCompanyPackage")["message"], "src is empty");
    EXPECT_EQ(ask("purchase")["callstatus"], "not implement");
    support::StandInPage foreign(support::ForeignPage);
    EXPECT_EQ(foreign.ask("common.payment.open")["errormsg"], "permission denied.");
    EXPECT_EQ(cloud.shown.size(), 3);
}

TEST_F(PagePaymentTest, APageHearsOfTheNewMembership)
{
    own->send("common.event.addEventListener",
              {{"eventName", "event.payment.upatevip"}, {"callbackName", "heard"}});
    Q_EMIT application.cloud->sigVipInfoChanged({{"vipInfo", R"({"vip": {"level": 2}})"}});
    EXPECT_EQ(own->answer("heard")["result"]["vip"]["level"], 2);
}
