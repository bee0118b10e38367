// Tests of pages' calls about accounts, with this machine's accounts and the cloud service.

#include "PageTest.h"

#include "platform/krt/dirs.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "support/SignIn.h"

#include <QImage>
#include <QJsonArray>

namespace {

class PageAccountTest : public support::PageTest
{
protected:
    const QJsonObject ask(support::StandInPage& page, const char* method, const QJsonObject& parameters = {})
    {
        return page.ask(QString("common.account.") + method, parameters);
    }
    static void listen(support::StandInPage& page, const char* event)
    {
        page.send("common.event.addEventListener", {{"eventName", QString("event.account") + event},
                                                    {"callbackName", QString(event).section('.', -1)}});
    }
    // Signs another user in beside those who are signed in.
    void signInBeside(const QString& name)
    {
        EXPECT_TRUE(ask(own, "showLoginPageDlg", {{"source", "test"}}).isEmpty());
        ASSERT_EQ(support::fillSignInDialog(name), "");
    }
    QStringList accounts()
    {
        QStringList names;
        for (const QJsonValue& account : ask(own, "getAccountListInfo")["accountlistinfo"].toArray())
            names << account["nickName"].toString() + (account["is_current_login"].toBool() ? " now" : "");
        return names;
    }

    kacctoutsdk::KAccountSdkProxy& sdk = *application.getAccountSDK();
};

} // namespace

TEST_F(PageAccountTest, OnlyTheSuitesPagesLearnTheSessionAndChangeWhoIsSignedIn)
{
    EXPECT_EQ(ask(foreign, "checkLoginState"), (QJsonObject{{"callstatus", "ok"}, {"isLogined", false}}));
    listen(own, "sdk.login");
    listen(foreign, "sdk.login");
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString session = corvane::currentAccount()->sessionInfo().sessionId;
    EXPECT_EQ(own.answer("login")["veksid"], session);
    EXPECT_EQ(foreign.answer("login")["userName"], "Ann");
    EXPECT_FALSE(foreign.answer("login").contains("veksid"));
    EXPECT_EQ(ask(own, "checkLoginState")["veksid"], session);
    EXPECT_EQ(ask(own, "getUserInfo")["extrainfo"]["vekKey"], session);
    const QJsonObject known = ask(foreign, "getUserInfo");
    EXPECT_FALSE(known.contains("veksid"));
    EXPECT_EQ(known["extrainfo"],
              (QJsonObject{{"isCompanyAccountInMultiAccount", "false"}, {"isMultiAccount", "false"}}));

    for (const char* method : {"login", "logout", "switchAccount", "showAccountListDlg", "showLoginPageDlg",
                               "removeAccount", "addAccount"})
        EXPECT_EQ(ask(foreign, method, {{"source", "x"}})["errormsg"], "permission denied.") << method;
    EXPECT_TRUE(corvane::currentAccount());
    EXPECT_EQ(ask(own, "logout"), (QJsonObject{{"callstatus", "fail"}, {"errormsg", "params is Empty"}}));
    EXPECT_FALSE(corvane::currentAccount());
}

TEST_F(PageAccountTest, ALoginIsKnownByTheIdThatItsPageWasGiven)
{
    const QJsonObject parameters{{"source", "menu"},
                                 {"extraParams", QJsonObject{{"confirmId", "mine"}, {"src", "other"}}}};
    EXPECT_EQ(ask(own, "login", parameters),
              (QJsonObject{{"callstatus", "ok"}, {"errormsg", "call success"}}));
    ASSERT_EQ(support::fillSignInDialog("Ann"), "");
    const QVariantMap request = sdk.getLastLoginParams();
    EXPECT_EQ(request["src"], "other");
    EXPECT_EQ(request["loginSrc"], "menu");
    EXPECT_EQ(request["adType"], 0);
    EXPECT_NE(request["confirmId"], "mine");

    // Without the account service, nobody can sign in.
    sdk.uninit();
    const QString file = krt::dirs::halvaneHome() + "/accounts.json";
    ASSERT_TRUE(QFile::remove(file) && QDir().mkpath(file));
    EXPECT_EQ(ask(own, "login"), (QJsonObject{{"callstatus", "fail"}, {"errormsg", "call fail"}}));
}

TEST_F(PageAccountTest, PagesAddSwitchAndRemoveAccounts)
{
    ASSERT_EQ(support::signIn("Ann"), "");
    const QString ann = corvane::currentAccount()->userId();
    const QString session = corvane::currentAccount()->sessionInfo().sessionId;
    signInBeside("Bob");
    EXPECT_EQ(accounts(), (QStringList{"Bob now", "Ann"}));
    listen(own, ".switchaccountfinished");
    listen(own, ".switchaccountlistupdate");
    listen(own, ".addaccount");
    const QJsonObject toAnn{{"userId", ann}, {"source", "test"}};
    EXPECT_EQ(ask(own, "switchAccount", toAnn)["errormsg"], "call success");
    EXPECT_TRUE(waitFor([&] { return !own.texts("switchaccountlistupdate").isEmpty(); }));
    EXPECT_EQ(own.answer("switchaccountfinished"), (QJsonObject{{"result", "ok"}}));
    EXPECT_EQ(accounts(), (QStringList{"Ann now", "Bob"}));
    EXPECT_EQ(corvane::currentAccount()->sessionInfo().sessionId, session) << "it went on meanwhile";

    QJsonObject added = toAnn;
    EXPECT_EQ(ask(own, "addAccount", added)["errormsg"], "params error");
    added["ssid"] = "not Ann's";
    EXPECT_EQ(ask(own, "addAccount", added)["errormsg"], "call fail");
    added["ssid"] = session;
    EXPECT_EQ(ask(own, "addAccount", added)["errormsg"], "call success");
    EXPECT_TRUE(waitFor([&] { return own.answer("addaccount")["result"] == "ok"; }));

    QJsonObject removed = toAnn;
    removed["bShowRemoveAccountDlg"] = false;
    EXPECT_EQ(ask(own, "removeAccount", removed), QJsonObject());
    EXPECT_EQ(ask(own, "removeAccount", removed), (QJsonObject{{"callstatus", "fail"}}));
    EXPECT_EQ(ask(own, "switchAccount", toAnn)["errormsg"], "call fail");
    EXPECT_EQ(accounts(), QStringList("Bob"));
}

TEST_F(PageAccountTest, PrivilegesAreAnsweredLater)
{
    EXPECT_EQ(ask(own, "getPrivilegeInfo", {{"privilege_ids", QJsonArray{"print"}}})["errormsg"],
              "get privilege infos failed");
    ASSERT_EQ(support::signIn("Ann"), "");
    const QDateTime end = QDateTime::fromSecsSinceEpoch(1900000000);
    const QVariantMap print{{"amount", 10}, {"used", 2}, {"end", end}};
    listen(own, ".privilegedetailchanged");
    listen(foreign, ".privilegedetailchanged");
    QMetaObject::invokeMethod(
        sdk.getInternealSdk(), "changeAccount",
        Q_ARG(QVariantMap, QVariantMap({{"privileges", QVariantMap{{"print", print}}}})));
    EXPECT_EQ(own.answer("privilegedetailchanged"),
              (QJsonObject{{"privilege", QJsonArray{QJsonObject{{"id", "print"}, {"type", 0}}}},
                           {"sku", QJsonArray()}}));
    EXPECT_EQ(foreign.answer("privilegedetailchanged"), (QJsonObject{{"callstatus", "ok"}}));

    EXPECT_TRUE(ask(own, "getPrivilegeInfo", {{"privilege_ids", QJsonArray{"print", "other"}}}).isEmpty());
    EXPECT_TRUE(waitFor([&] { return !own.answer().isEmpty(); }));
    const QJsonObject values{
        {"value", 10}, {"consumed", 2}, {"cache_available", true}, {"expire_time", 1900000000}};
    EXPECT_EQ(own.answer(),
              (QJsonObject{{"callstatus", "ok"},
                           {"code", 0},
                           {"data", QJsonObject{{"privileges", QJsonObject{{"print", values}}}}}}));
    EXPECT_TRUE(ask(own, "getPrivilegeEffected", {{"privilege_id", "print"}}).isEmpty());
    EXPECT_TRUE(waitFor([&] { return own.answer()["value"] == 10; }));
    EXPECT_EQ(ask(own, "getPrivilegeEffected", {{"privilege_id", "other"}})["errormsg"],
              "get privilege detail info fail");
    EXPECT_EQ(ask(own, "getPrivilegeInfo")["errormsg"], "params 'privilege_ids' is Empty");
    EXPECT_EQ(ask(own, "listPrivilegeConsumedFlow")["errormsg"], "params 'privilege_ids' is empty");
    EXPECT_EQ(ask(own, "getMerchandises")["data"]["merchandises"], QJsonArray());

    // A result for a page that is closed is dropped.
    auto closed = std::make_unique<support::StandInPage>();
    ask(*closed, "getPrivilegeInfo", {{"privilege_ids", QJsonArray{"print"}}});
    closed.reset();
    QCoreApplication::sendPostedEvents();
}

TEST_F(PageAccountTest, WithoutACloudServicePagesHearSo)
{
    EXPECT_EQ(ask(own, "getLoginConfig")["errormsg"], "cloudsvr is null");
    EXPECT_EQ(ask(own, "getUserVipInfo")["errormsg"], "not logined");
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_EQ(ask(own, "getUserVipInfo"), (QJsonObject{{"callstatus", "error"}}));
}
