#pragma once

#include "platform/Export.h"
#include "services/account/AccountInterfaces.h"

#include <QObject>

#include <memory>

namespace kacctoutsdk {

class IAuthProvider;

// The library's one client of the account add-on: who is signed in, signing in and out, and every news about
// it. The application object owns it (KCoreApplication::getAccountSDK, corvane::accountSdk). It lives on the
// GUI thread. Without the add-on every question has the empty answer: null, false, nothing or the given
// default.
class CORVANE_EXPORT KAccountSdkProxy : public QObject, public IAccountContext
{
    Q_OBJECT

public:
    explicit KAccountSdkProxy(QObject* parent = nullptr);
    ~KAccountSdkProxy() override;

    // Loads the add-on and starts it. False when that was done already; whether it worked doesn't count.
    bool init();
    bool isInit() const;
    void uninit();
    // A function of the add-on's library by name, or null.
    QFunctionPointer resolve(const char* symbol);

    // An empty name means the current account. From any thread, like the next one.
    IAccount* getAccount(const QString& name) const;
    IAccountService* getAccountService() const;
    // The add-on's own object.
    QObject* getInternealSdk() const;
    // Gives requests the account's cookies and headers. There is one without the add-on, too.
    IAuthProvider* getAuthProvider() const;

    bool isEnable(const QString& feature) const;
    bool isSwitching();
    bool isNeedAutoLogin();
    // A setting or a fact that the add-on knows by name.
    QVariant query(const QString& name, const QVariant& defaultValue);
    QVariant getAccountProperty(const QString& name, const QVariant& defaultValue) const;
    bool setAccountProperty(const QString& name, const QVariant& value);

    // True when the add-on has taken it up; signals tell how it ends.
    bool login(const QVariantMap& parameters);
    bool logout(const QVariantMap& parameters);
    // Whoever starts a login can tell it from others: the id goes along as "confirmId", and is confirmed once
    // the login was seen. The last one is query("login.params.confirmId").
    QString generateConfirmId();
    void confirmLoginSuccess(const QString& id);
    QVariantMap getLastLoginParams();
    QVariantMap fetchLogoutClearInfos(const QString& name);

    bool sign(const QVariantMap& values, QVariantMap& signedValues);
    // With the account's session, where the address may have it. The callback may show the page itself.
    bool openUrl(const QString& url, QPointer<QObject> context, IWebAuthService::OpenCallback callback);

    // Whether the user may not buy anything now; the add-on has told so.
    bool checkAndShowBlockPayDlg();
    bool canOpenUnifyVipDlg() const;
    bool upgradeMember(const QVariantMap& parameters);

    // For receivers that know their slot by name only, as SLOT() makes it. False when there is none such; the
    // first argument isn't used.
    bool connectToLoginInfoChanged(const QString&, const QObject* receiver, const char* method);
    bool connectToMemberInfoChanged(const QString&, const QObject* receiver, const char* method);
    bool connectToOffline(const QString&, const QObject* receiver, const char* method);
    bool connectToOnline(const QString&, const QObject* receiver, const char* method);
    bool connectToUnreadMessageInfoChanged(const QString&, const QObject* receiver, const char* method);
    bool connectToUserInfoChanged(const QString&, const QObject* receiver, const char* method);
    bool connectToVistorModeChanged(const QString&, const QObject* receiver, const char* method);

    void postGeneralEvent(const QString& name, const QMap<QString, QString>& values, int oneIn = 1) override;
    void writeInfo(const QString& tag, const QString& message) override;
    void writeWarning(const QString& tag, const QString& message) override;
    void writeError(const QString& tag, const QString& message) override;

    // Types are spelled in full, so that text-form connections find them.
Q_SIGNALS:
    // Somebody signed in or out, in any program of the suite.
    void currentAccountChanged();
    void loginInfoChanged();
    void userInfoChanged();
    void memberInfoChanged();
    void companyInfoChanged();
    void companyServiceSpaceInfoChanged();
    void accountListInfoChanged();
    void accountInfoReady();
    void userSettingInfoChanged();
    void unreadMessageInfoChanged();
    void proxySettingChanged();
    // Somebody signs in; programs may want to look after the cloud service.
    void startZarnCheck(bool isWanted);
    void deviceInfoChanged();
    void authInfoChanged();
    void operationInfoChanged();
    void accountOnline();
    void accountOffline();
    void vistorModeChanged(const bool& isVisitor);
    void accountEventNotify(kacctoutsdk::AccountEventType type, const QVariant& value);
    // The add-on's end, not the program's.
    void aboutToQuit();
    // Service addresses have moved; the add-on listens.
    void configUpdated(const QVariantMap& configuration);
    void privilegeInfoChanged();
    void privilegeInfoReady();
    void merchandiseInfoChanged();
    void privilegeStatusChanged(int status);
    void privilegeInfoChangedWithDetail(const QList<kacctoutsdk::PrivilegeChangeInfo>& privileges,
                                        const QList<kacctoutsdk::PrivilegeChangeInfo>& merchandises);

    // Emitted by programs, for each other's parts.
    void requestInfoError(kacctoutsdk::AccountDataType type, const QVariant& error);
    void popupLoginParams(QVariantMap parameters);
    void zarnLoginStateChanged(const QString& state);
    void sigLoginWndClose();

private Q_SLOTS:
    void onCurrentAccountChanged();
    void onAccountEventNotify(kacctoutsdk::AccountEventType type, const QVariant& value);
    void onSdkInitFinished();
    void onDomainConfigUpdated();
    void onNetworkStatusChanged();
    void chooseNetworkSource();

private:
    QVariantMap getAccountInfoMap() const;

    struct Private;
    const std::unique_ptr<Private> d;
};

} // namespace kacctoutsdk
