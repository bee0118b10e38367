#pragma once

#include "platform/Export.h"
#include "services/cloud/KRpcResponse.h"
#include "services/cloud/KZarnIpcLoginCache.h"

#include <QGenericArgument>
#include <QMap>
#include <QObject>
#include <QPointer>
#include <QVariantMap>

#include <memory>

class IKNewCloudDocSwitch;
class IKSecurityControlMgr;
class QWidget;
namespace cloudadapter {
class IKCloudAdapter;
}
namespace kdam {
class IKDigitalAssetsManager;
}
namespace vek::zarn {
class ZarnIpcResult;
}

// A program's client of the cloud service, which is a separate process. Programs that support it create one
// and return it from KCoreApplication::cloudService(); callers must accept null. The first function that
// needs the service loads an add-on. Without the add-on, functions return empty values or false. GUI thread
// only, except that the records of the sign-in can be read from any thread. To follow who is signed in,
// connect to loginStatusChanged().
//
// While a user is signed in, syncFileRootPath in the record that getUserLoginInfo() copies is the folder with
// the user's cloud files. Read and write them like other files.
//
// Calls return an ID, or an empty string if nothing was sent. The result is passed to the receiver's member
// with the given name, a slot with the arguments (bool ok, QString id, result). It is always called later and
// on the receiver's thread. The type of the result depends on the method, see services/cloud/messages.
class CORVANE_EXPORT KCloudSvrProxy : public QObject
{
    Q_OBJECT

public:
    // The reason for which the user signs in.
    enum AdType { DefaultAd, MemberAd, DriveAd, TempletAd, NormalAd, TeamAd };

    explicit KCloudSvrProxy(QObject* parent = nullptr);
    ~KCloudSvrProxy() override;

    // Calls a method with string arguments. The result is a KRpcResponse.
    virtual QString asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                              const QString& member);
    // Calls a method with a message as the argument, for example Q_ARG(ZarnIpcArg, argument).
    virtual QString asynCallEx(const QString& method, const QGenericArgument& argument, QObject* receiver,
                               const QString& member);
    virtual bool cancelCall(const QString& callId);
    // Sends a command line to the service, or starts the service with it.
    virtual void cmdNotify(const QString& command);

    virtual void login(AdType adType, const QString& loginType, const QString& source);
    // Signs in for the reason DefaultAd, see login().
    virtual void loginEx(const QString& loginType);
    virtual void logout(const QString& argument);
    // Signs in with the session of another provider's cloud drive.
    void loginOtherCloud(const QString& source, const QString& serverType, const QString& entry);
    // Opens the address in the browser, where the user is then signed in.
    virtual void openAutoLoginUrl(const QString& url);
    static QString getAdTypeString(AdType adType);

    virtual bool isLogined();
    virtual bool isMultiAccount();
    // Returns whether the user has several accounts and the current one is a company's.
    virtual bool isCompanyAccountInMultiAccount();
    // Returns whether the program is used without signing in.
    virtual bool isVistorMode();
    virtual bool isLoginWinVisible();
    // Returns whether the service is offline.
    bool isZarnOfflineMode() const;
    // Returns whether users must sign in.
    bool isEnableForceLogin() const;
    bool checkZarnAutoLogin();
    bool checkZarnLogined();
    // Returns whether the service's process is running.
    bool checkZarnRunning();
    bool isAllowAutoLogin();
    // Asks the service for the current state of the sign-in.
    void updateLoginStatus();

    // Copies the record of the user who is signed in. Does nothing if `record` is null.
    virtual void getUserLoginInfo(KZarnIpcLoginCache* record);
    // Copies the record of the user who was signed in when this was first called. Does nothing if `record` is
    // null.
    virtual void getLastUserLoginInfo(KZarnIpcLoginCache* record);
    // Copies the record of the user's company. Does nothing if `record` is null.
    virtual void getUserCompanyInfo(KCompanyInfoCache* record);
    // Copies the service's last response about the sign-in. Does nothing if `response` is null.
    virtual void getLoginInfoIpcRes(KRpcResponse* response);
    // Returns the record of the user who is signed in, keyed by the names of its members.
    virtual QVariantMap getLoginInfoMap();
    // Returns one member of the record of the user who is signed in. `key` is the member's name.
    virtual QVariant queryLoginInfo(const QString& key);
    virtual QString getCurrentSettingRootPath();
    // Returns the purpose that the program named when it started the sign-in.
    QString getLoginSource() const;
    // Returns the user's zone in upper case.
    QString getZone() const;
    // Returns the user's type of membership in the edition that sells memberships, or 0 in other editions.
    int getUserType();
    // Returns details of the user's memberships in the edition that sells them, or an empty map in other
    // editions.
    QVariantMap getUserTypeList_Qe();

    QString changeContentSearchStatus(bool isOn, QObject* receiver, const QString& member);
    QString getContentSearchStatus(QObject* receiver, const QString& member);
    // Asks the service to update the list of the user's workspaces.
    void updateWorkspaceStatus();
    // Determines the size of the user's cloud cache without the listed files. sigGetSanboxCloudCacheSize()
    // reports the result.
    void getSanboxCloudCacheSize(const QStringList& fileIdWhiteList);
    // Clears the user's cloud cache except for the listed files. sigClearSanboxCloudCache() reports the
    // result.
    void clearSanboxCloudCache(const QStringList& fileIdWhiteList);
    void uploadUserJobID(int jobId);
    // Notifies the account add-on of a new team in the user's company. Returns false if the add-on doesn't
    // support this.
    bool notifyEnterpriseTeamCreated(const QString& source);

    // Starts the service's process. `flag` is passed to the add-on unchanged.
    void startZarnProcess(const QString& commandLine, bool flag);
    // Returns the host of the service for editing documents together.
    QString getCoopHostName();
    QString getCoopLoginHostName();
    // Returns the object that reports the service's state, or null if the product doesn't use it.
    QObject* zarnIpcStatusMgr();
    // Requests information about the service's state. Returns false if the product doesn't use it.
    bool requestZarnStatusInfo(const QString& name, const QPointer<QObject>& receiver, const QString& member,
                               int kind, const QVariantMap& parameters);
    // Returns the object that emits the service's notifications, or null without the add-on. Connect to its
    // signals with SIGNAL(): LoginStatusChange(), signal_notify(QString),
    // signal_notifyActionsMapDefault(QMap<QString,QString>), signal_broadcastEx(QVariant) with the same
    // content, signal_notifyCompanyConfigChanged(NotifyCompanyConfigChangedArg) and SocketDisConnected().
    QObject* zarnEventObject();

    // Returns the setting that decides whether new documents are saved to the cloud. Created by the first
    // call.
    IKNewCloudDocSwitch* getNewCloudDocSwitch();
    // Returns the company's rules for documents. Created by the first call.
    kdam::IKDigitalAssetsManager* getDigitalAssetsManager();
    // Returns the object that protects windows with documents according to the company's rules. Created by
    // the first call.
    IKSecurityControlMgr* getSecurityControlMgr();

    // Gives access to other providers' cloud drives. Returns null if their add-on isn't available. The first
    // call loads it.
    cloudadapter::IKCloudAdapter* getCloudAdapterHandler();

    // Starts a tool that diagnoses the connection to the service, or opens a help page. If `type` is 0, tries
    // all tools. Sets `kind` to the tool that was started.
    bool startDiagnosis(int type, const QString& source, int& kind, const QString& title);

    // Opens the account's security settings. Does nothing unless the program overrides it.
    virtual void goToAccountSecurity();
    virtual void jsonParseFromCmd(const QString& command);
    virtual void openNewDocsEntryFromJS(const QString& parameters);
    virtual void openUrlInClient(const QString& url);
    virtual void showFile(const QString& path);
    virtual void showPayWindow(const QString& source, const QString& url, bool flag, QWidget* parent);
    virtual void showPayWindowAsync(const QString& source, const QString& url, bool flag, QWidget* parent);
    virtual bool notifyCommand(const QString& command, const QString& parameters, const QObject* sender);

    // Emits the signal that belongs to `event`, if there is one.
    virtual void notify(const QString& event, const QVariant& first, const QVariant& second);

Q_SIGNALS:
    void initFinished();
    void userInfoChange(int kind, int detail = 0);
    void logincancel();
    void disconnected();
    void sigBroadCast(const QString& text);
    void sigGetSanboxCloudCacheSize(const QString& size);
    void sigClearSanboxCloudCache(const QString& code);
    void zarnInited();
    // Emitted when a user has signed in or out.
    void loginStatusChanged();
    // Emitted when the data of the signed-in user has changed.
    void userInfoChanged();
    void eventNotify(const QString& event);
    // Emitted when the service has gone online or offline.
    void zarnOffline();
    // Emitted when the user's membership has changed. "vipInfo" in `information` is JSON.
    void sigVipInfoChanged(const QVariantMap& information);
    // Emitted when the membership of the user's company has changed. "vipInfo" in `information` is JSON.
    void sigCorpVipInfoChanged(const QVariantMap& information);
    void signal_vipInfoChanged(const QMap<QString, QString>& information);

protected:
    void connectNotify(const QMetaMethod& signal) override;
    void initZarnIpc();
    void initAccount();
    bool initZarnIpcStatusMgr();

protected Q_SLOTS:
    void onZarnLoginStatusChanged();
    void onCloudSvrThreadTiming();
    void slot_syncFileRootPathReady();
    // Called by the add-on, which finds the slot by its name.
    void onSanboxCloudCacheSize(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);
    // Called by the add-on, which finds the slot by its name.
    void onClearSanboxCloudCache(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);

private Q_SLOTS:
    void onAccountChanged();
    void onSocketDisconnected();
    void onVipInfoChanged(bool isCompany, const QMap<QString, QString>& information);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
