#include "cloud/CloudTest.h"
#include "platform/krt/kcc.h"
#include "services/account/AccountClient.h"
#include "services/account/AccountInterfaces.h"
#include "services/remoteconfig/IKNewCloudDocSwitch.h"
#include "services/remoteconfig/kwc.h"
#include "support/SignIn.h"

#include <QVariantMap>

namespace {

namespace kwc = corvane::kwc;

class Answers : public QObject
{
    Q_OBJECT

public:
    QVector<int> codes;
    QJsonObject data;
    QVariantMap details;
    bool isWritten = false;

public Q_SLOTS:
    void onData(int code, const QJsonObject& object, const QVariantMap& more)
    {
        data = object;
        onStored(code, more);
    }
    void onStored(int code, const QVariantMap& more)
    {
        codes << code;
        details = more;
    }
    void onWritten(bool ok) { isWritten = ok; }
    void onNews(const QVariantMap& news) { details = news; }
};

class CloudConfigurationTest : public support::CloudTest
{
protected:
    bool waitForAnswers(int count)
    {
        return waitFor([=] { return answers.codes.size() >= count; });
    }

    Answers answers;
    kwc::Parameters parameters;
};

TEST_F(CloudConfigurationTest, IsKeptForEachUserByTheCloudService)
{
    EXPECT_TRUE(kwc::getWCDataInLocalCache("look", parameters, &answers, "onData").isEmpty());
    EXPECT_EQ(answers.codes, QVector<int>({-3})) << "nobody is signed in";
    EXPECT_FALSE(kwc::welkinConfigSwitch("look"));

    cloud.zarnEventObject(); // is notified of the sign-in
    ASSERT_EQ(support::signIn("Ann"), "");
    ASSERT_TRUE(waitForService());
    EXPECT_TRUE(kwc::setWelkinConfigData("look", "1", {{"dark", true}}, parameters, &answers, "onStored"));
    ASSERT_TRUE(waitForAnswers(2));
    EXPECT_EQ(answers.codes.last(), 0);
    EXPECT_EQ(parameters.value("user_id"), corvane::currentAccount()->userId());
    EXPECT_EQ(kwc::getWCDataInLocalCache("look", parameters, &answers, "onData"),
              QJsonObject({{"dark", true}}));
    ASSERT_TRUE(waitForAnswers(3));
    EXPECT_EQ(answers.data, QJsonObject({{"dark", true}}));

    EXPECT_TRUE(kwc::welkinConfigSwitch("look"));
    EXPECT_TRUE(kwc::setWelkinConfigSwitch("look", false, &answers, "onWritten"));
    EXPECT_TRUE(waitFor([this] { return answers.isWritten; }));
    EXPECT_FALSE(kwc::welkinConfigSwitch("look"));

    // The next user doesn't get the previous user's data.
    kwc::getWCDataInLocalCache("look", parameters, &answers, "onData");
    ASSERT_EQ(support::signIn("Bea"), "");
    ASSERT_TRUE(waitForAnswers(4));
    EXPECT_EQ(answers.codes.last(), -8);
    EXPECT_TRUE(answers.data.isEmpty());
    EXPECT_EQ(answers.details.size(), 1);
    EXPECT_TRUE(kwc::welkinConfigSwitch("look"));
}

TEST_F(CloudConfigurationTest, AUserSendsNewDocumentsToTheCloudOrNot)
{
    IKNewCloudDocSwitch* const newDocuments = cloud.getNewCloudDocSwitch();
    EXPECT_TRUE(newDocuments->isFeatureSupported());
    EXPECT_FALSE(newDocuments->isSwitchOn());
    {
        QObject gone;
        EXPECT_TRUE(newDocuments->addListener(&gone, "onNews"));
    }
    EXPECT_TRUE(newDocuments->addListener(&answers, "onNews"));
    EXPECT_FALSE(newDocuments->addListener(&answers, "onNews"));
    ASSERT_EQ(support::signIn("Ann"), "");
    ASSERT_TRUE(waitFor([this] { return answers.details.value("changeable").toBool(); }));
    EXPECT_EQ(answers.details["switch"], false);

    EXPECT_TRUE(newDocuments->setSwitchOn(true));
    ASSERT_TRUE(waitFor([this] { return answers.details.value("switch").toBool(); }));
    EXPECT_TRUE(newDocuments->isSwitchOn());
    EXPECT_TRUE(newDocuments->removeListener(&answers));
    EXPECT_FALSE(newDocuments->removeListener(&answers));

    ASSERT_EQ(support::signIn("Bea"), "");
    ASSERT_TRUE(waitFor([this] { return cloud.queryLoginInfo("userName") == "Bea"; }));
    EXPECT_FALSE(newDocuments->isSwitchOn()) << "she hasn't chosen it";
    // Former versions store the choice for all accounts.
    krt::kcc::setValue("vekoffice/common/newclouddoc/switch", true);
    EXPECT_TRUE(newDocuments->isSwitchOn());
    EXPECT_TRUE(newDocuments->setSwitchOn(false));
    EXPECT_FALSE(newDocuments->isSwitchOn());
}

} // namespace

#include "CloudConfigurationTest.moc"
