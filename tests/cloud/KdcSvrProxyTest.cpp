#include "CloudTest.h"

#include "core/FileKinds.h"
#include "core/KLibraries.h"
#include "ipc/SerializeThriftArg.h"
#include "platform/Settings.h"
#include "services/cloud/KRpcResponse.h"
#include "services/cloud/KdcSvrProxy.h"
#include "services/cloud/messages/CloudMessages.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"

namespace {

class Receiver : public QObject
{
    Q_OBJECT

public:
    QStringList answers;

public Q_SLOTS:
    void onResponse(bool ok, const QString&, const KRpcResponse& response)
    {
        answers << (ok ? QString::number(response.code) : "failed");
    }
};

// Sets the product up for a company's network and the cloud drive.
struct Intranet
{
    Intranet()
    {
        support::writeProductFile(
            "[Product]\nDriveMode=true\n[Value/DomainCfgs]\nCfgV7Url=\"https://office.example\"\n"
            "[Value/V7LoginMode]\nvalue=forcedLogin\n");
    }
};

class KdcSvrProxyTest : private Intranet, public support::CloudTest
{
protected:
    void setLoginMode(const QString& json)
    {
        platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\configs")
            .setValue("V7LoginMode", json);
    }

    IKdcSvrProxy& centre = *application.kdcService();
};

} // namespace

TEST_F(KdcSvrProxyTest, ReplacesTheCloudServiceInACompanysNetwork)
{
    int changes = 0;
    QObject::connect(&cloud, &KCloudSvrProxy::loginStatusChanged, &cloud, [&] { ++changes; });
    EXPECT_FALSE(cloud.isLogined());
    ASSERT_EQ(support::signIn("Ann"), "");
    ASSERT_TRUE(waitFor([&] { return changes == 1 && cloud.isLogined(); }));
    KdcLoginCache login;
    centre.getLoginCache(&login);
    EXPECT_EQ(login.userName, "Ann");

    Receiver receiver;
    EXPECT_NE(cloud.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse"), "");
    EXPECT_NE(centre.asyncCall("notifyUpdateVipInfos", {}, &receiver, "onResponse"), "");
    EXPECT_NE(centre.asyncCall("noSuchMethod", {}, &receiver, "onResponse"), "");
    ASSERT_TRUE(waitFor([&] { return receiver.answers.size() == 3; }));
    receiver.answers.sort(); // they arrive in any order
    EXPECT_EQ(receiver.answers, QStringList({"0", "0", "failed"}));
    EXPECT_EQ(KLibraries::getInstance()->item("zarnipc"), nullptr);
}

TEST_F(KdcSvrProxyTest, KnowsTheUserWhenItIsFirstAsked)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    bool isLogined = true;
    QObject::connect(corvane::accountSdk(), &kacctoutsdk::KAccountSdkProxy::currentAccountChanged, &cloud,
                     [&] { isLogined = cloud.isLogined(); });
    EXPECT_FALSE(centre.isVisitorMode());
    EXPECT_TRUE(cloud.isLogined());
    corvane::accountSdk()->logout({});
    EXPECT_FALSE(isLogined) << "whoever is notified first asks, too";
    EXPECT_FALSE(cloud.isLogined()) << "the process may never report it";
    ASSERT_EQ(support::signIn("Bea"), "");
    EXPECT_FALSE(centre.isVisitorMode());
    KdcLoginCache login;
    centre.getLoginCache(&login);
    EXPECT_EQ(login.userName, "Bea");
    EXPECT_NE(login.syncFileRootPath, "");
    EXPECT_TRUE(corvane::checkIsCloudFile(login.syncFileRootPath + "/letter"));
}

TEST_F(KdcSvrProxyTest, VisitorsAreThoseWhoHaveToSignIn)
{
    const struct
    {
        const char* mode;
        bool isVisitor;
    } cases[] = {{"", true}, // as set in the product file
                 {R"({"login_reminder_only": true})", false},
                 {R"({"no_control": false})", true},
                 {R"({"login_reminder_only": true, "mandatory_login_control": true})", true}};
    for (const auto& [mode, isVisitor] : cases) {
        setLoginMode(mode);
        QMetaObject::invokeMethod(dynamic_cast<QObject*>(&centre), "getVisitorMode");
        EXPECT_EQ(centre.isVisitorMode(), isVisitor) << mode;
    }
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_TRUE(waitFor([&] { return !centre.isVisitorMode(); }));
}

TEST_F(KdcSvrProxyTest, WhoOnlyConnectsHearsOfEachSignIn)
{
    int changes = 0;
    auto* const proxy = dynamic_cast<KdcSvrProxy*>(&centre);
    QObject::connect(proxy, &KdcSvrProxy::sigVisitorModeChange, proxy, [&] { ++changes; });
    ASSERT_TRUE(waitFor([&] { return changes == 1; }));
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_TRUE(waitFor([&] { return changes > 1; }));
}

// Programs of other makers read these messages, so each byte must stay the same.
TEST(DocumentCentreMessages, HaveTheBytesThatAreExpected)
{
    kdc::KdcIpcArg argument;
    argument.method = "m";
    const std::string bytes = serializeThriftArg(&argument);
    EXPECT_EQ(QByteArray::fromStdString(bytes).toHex(),
              "0b0001000000016d0f00020b000000000d00030b0b0000000000");
    EXPECT_EQ(serializeThriftArg(nullptr), "");
}

#include "KdcSvrProxyTest.moc"
