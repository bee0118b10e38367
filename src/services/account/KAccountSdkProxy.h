#pragma once

#include "platform/Export.h"
#include "services/account/AccountInterfaces.h"

#include <QObject>

#include <memory>

namespace kacctoutsdk {

class IAuthProvider;

// The library's only client of the account add-on. Provides the accounts, signs in and out, and emits signals
// about changes. Owned by the application object, see KCoreApplication::getAccountSDK() and
// corvane::accountSdk(). Lives on the GUI thread. Without the add-on, functions return null, false, an empty
// value or the given default.
class CORVANE_EXPORT KAccountSdkProxy : public QObject, public IAccountContext
{
    Q_OBJECT

public:
    explicit KAccountSdkProxy(QObject* parent = nullptr);
    ~KAccountSdkProxy() override;

    // Loads and starts the add-on. Returns false if it has already been started. The result doesn't say
    // whether loading succeeded.
    bool init();
    bool isInit() const;
    void uninit();
    // Returns a function of the add-on's library by name, or null if there is none.
    QFunctionPointer resolve(const char* symbol);

    // Returns the account with that name, or the current one if `name` is empty. Thread-safe.
    IAccount* getAccount(const QString& name) const;
    // Returns the add-on's services, or null if the add-on isn't loaded. Thread-safe.
    IAccountService* getAccountService() const;
    // Returns the add-on's own object, or null if the add-on isn't loaded.
    QObject* getInternealSdk() const;
    // Returns the object that adds the account's cookies and headers to requests. Also available without the
    // add-on.
    IAuthProvider* getAuthProvider() const;

    // Returns whether the add-on supports the feature and it is enabled.
    bool isEnable(const QString& feature) const;
    // Returns whether the account is being changed.
    bool isSwitching();
    // Returns whether the user should be signed in automatically.
    bool isNeedAutoLogin();
    // Reads a setting or another value that the add-on knows by name.
    QVariant query(const QString& name, const QVariant& defaultValue);
    // Returns a property of the add-on's own object.
    QVariant getAccountProperty(const QString& name, const QVariant& defaultValue) const;
    bool setAccountProperty(const QString& name, const QVariant& value);

    // Starts to sign in. Returns whether the add-on accepts the request; signals report the result.
    bool login(const QVariantMap& parameters);
    // Starts to sign out. Returns whether the add-on accepts the request; signals report the result.
    bool logout(const QVariantMap& parameters);
    // Returns an ID that identifies a sign-in. Pass it to login() as "confirmId", and to
    // confirmLoginSuccess() when you have noticed the sign-in. query("login.params.confirmId") returns the
    // last one.
    QString generateConfirmId();
    void confirmLoginSuccess(const QString& id);
    QVariantMap getLastLoginParams();
    QVariantMap fetchLogoutClearInfos(const QString& name);

    // Adds a signature to the values of a request. Returns false on failure.
    bool sign(const QVariantMap& values, QVariantMap& signedValues);
    // Opens an address with the account's session, if the address may get it. `callback` can show the page
    // itself, and must then set isHandled.
    bool openUrl(const QString& url, QPointer<QObject> context, IWebAuthService::OpenCallback callback);

    // Returns whether the user can't buy anything at the moment. If so, the add-on shows the reason.
    bool checkAndShowBlockPayDlg();
    bool canOpenUnifyVipDlg() const;
    // Opens the page for buying a membership. Returns false if it couldn't be opened.
    bool upgradeMember(const QVariantMap& parameters);

    // Connects the signal loginInfoChanged() to `method`, which is written as by SLOT(). Returns false if
    // `receiver` has no such slot. The first argument isn't used.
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

    // The types are written with their namespaces, because SIGNAL() and SLOT() compare them as text.
Q_SIGNALS:
    // Emitted when an account has signed in or out, in any program of the suite.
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
    // Emitted when a sign-in starts. Programs can then check the cloud service.
    void startZarnCheck(bool isWanted);
    void deviceInfoChanged();
    void authInfoChanged();
    void operationInfoChanged();
    void accountOnline();
    void accountOffline();
    void vistorModeChanged(const bool& isVisitor);
    void accountEventNotify(kacctoutsdk::AccountEventType type, const QVariant& value);
    // Emitted when the add-on has been started, and before it is stopped.
    void addOnRunningChanged(bool isRunning);
    // Emitted before the add-on is unloaded, which isn't necessarily when the program quits.
    void aboutToQuit();
    // Emitted when service addresses have changed. Used by the add-on.
    void configUpdated(const QVariantMap& configuration);
    void privilegeInfoChanged();
    void privilegeInfoReady();
    void merchandiseInfoChanged();
    void privilegeStatusChanged(int status);
    void privilegeInfoChangedWithDetail(const QList<kacctoutsdk::PrivilegeChangeInfo>& privileges,
                                        const QList<kacctoutsdk::PrivilegeChangeInfo>& merchandises);

    // Emitted by programs to notify their own components.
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
