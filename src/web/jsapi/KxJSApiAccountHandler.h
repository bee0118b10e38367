#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class QJsonObject;
struct KRpcResponse;
namespace kacctoutsdk {
class IAccount;
class IAccountPrivilege;
class IMultiAccount;
struct PrivilegeChangeInfo;
} // namespace kacctoutsdk

// Handles "common.account": who is signed in, what the user has bought, and the list of accounts. Pages are
// notified of changes by events. Only the suite's own pages get the session and can change who is signed
// in.
class CORVANE_EXPORT KxJSApiAccountHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiAccountHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiAccountHandler() override;

public Q_SLOTS:
    virtual void login(KxWebViewJSContext& context);
    virtual void logout(KxWebViewJSContext& context);
    virtual void checkLoginState(KxWebViewJSContext& context);
    virtual void getUserInfo(KxWebViewJSContext& context);
    // Requests the membership. The result is a task ID; the membership follows as an event.
    virtual void getUserVipInfo(KxWebViewJSContext& context);
    virtual void getLoginConfig(KxWebViewJSContext& context);
    virtual void updateUserInfo(KxWebViewJSContext& context);
    // Has no effect. Pages still call it.
    virtual void notifyUpdateVipInfos(KxWebViewJSContext& context);
    virtual void switchAccount(KxWebViewJSContext& context);
    virtual void showAccountListDlg(KxWebViewJSContext& context);
    virtual void showLoginPageDlg(KxWebViewJSContext& context);
    virtual void removeAccount(KxWebViewJSContext& context);
    virtual void addAccount(KxWebViewJSContext& context);
    virtual void getAccountListInfo(KxWebViewJSContext& context);
    virtual void getMerchandises(KxWebViewJSContext& context);
    virtual void getPrivilegeInfo(KxWebViewJSContext& context);
    virtual void getPrivilegeEffected(KxWebViewJSContext& context);
    virtual void listUserConsumedFlow(KxWebViewJSContext& context);
    virtual void listPrivilegeConsumedFlow(KxWebViewJSContext& context);

private Q_SLOTS:
    void onLoginStatusChanged();
    void onSdkLoginStatusChanged();
    void onLoginDisconnected();
    void onVipInfoChanged();
    void onCorpVipInfoChanged();
    void onEventNotify(const QString& eventName);
    void onUserInfoChange();
    void onMemberInfoChanged();
    void onPrivilegeInfoChanged();
    // Called by the cloud service, which uses the name.
    void onGetUserVipInfo(bool ok, const QString& taskId, const KRpcResponse& response);
    // Called by the account add-on, which uses the name.
    void onAccountListInfoChanged();
    void onPrivilegeInfoDetailChanged(const QList<kacctoutsdk::PrivilegeChangeInfo>& privileges,
                                      const QList<kacctoutsdk::PrivilegeChangeInfo>& merchandises);

private:
    using JsonCallback = std::function<void(int status, const QJsonObject& answer)>;

    static kacctoutsdk::IAccount* account();
    static kacctoutsdk::IMultiAccount* multiAccount();
    // Returns the privilege service. If it isn't available, writes the failure into the context's result
    // and returns null.
    static kacctoutsdk::IAccountPrivilege* privileges(KxWebViewJSContext& context);
    static bool getAccountListJson(kacctoutsdk::IAccount* account, QString& text);

    bool isOwnPage() const;
    void tell(const char* event, const QJsonObject& news);
    void tellLoginState(const char* loginEvent, const char* logoutEvent);
    QVariantMap userInformation() const;
    JsonCallback answerLater(const KxWebViewJSContext& context);
    bool readRequest(KxWebViewJSContext& context, const char* function, const QStringList& names,
                     QVariantMap& request, QString& who);
    void showDialog(KxWebViewJSContext& context, const char* function,
                    bool (kacctoutsdk::IMultiAccount::*show)(const QVariantMap& request));

    struct Private;
    const std::unique_ptr<Private> d;
};
