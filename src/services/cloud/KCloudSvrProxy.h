#pragma once

#include "platform/Export.h"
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
struct KRpcResponse;
namespace cloudadapter {
class IKCloudAdapter;
}
namespace kdam {
class IKDigitalAssetsManager;
}
namespace vek::zarn {
class ZarnIpcResult;
}

// A program's client of the cloud service, which is a process of its own. Programs that offer it make one and
// hand it out (KCoreApplication::cloudService); those that ask for it accept null. The add-on that speaks to
// the service is loaded by the first operation that needs it; without it everything is empty or false. GUI
// thread, but the login's records can be read on any. They are empty until that add-on is loaded: a program
// that needs to know who is signed in calls zarnEventObject() when it starts, and connects to
// loginStatusChanged().
//
// A call answers with an id, empty when nothing was sent. Its answer comes to the receiver's member of the
// given name, a slot with the arguments (bool ok, QString id, answer), always later and on the receiver's
// thread. The answer's type is the method's own: see services/cloud/messages.
class CORVANE_EXPORT KCloudSvrProxy : public QObject
{
    Q_OBJECT

public:
    // What made the user sign in.
    enum AdType { DefaultAd, MemberAd, DriveAd, TempletAd, NormalAd, TeamAd };

    explicit KCloudSvrProxy(QObject* parent = nullptr);
    ~KCloudSvrProxy() override;

    // With texts; the answer is a KRpcResponse.
    virtual QString asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                              const QString& member);
    // With a message: Q_ARG(ZarnIpcArg, argument).
    virtual QString asynCallEx(const QString& method, const QGenericArgument& argument, QObject* receiver,
                               const QString& member);
    virtual bool cancelCall(const QString& callId);
    // A command line: the process is started with it, or gets it when it runs.
    virtual void cmdNotify(const QString& command);

    virtual void login(AdType adType, const QString& loginType, const QString& source);
    virtual void loginEx(const QString& loginType);
    virtual void logout(const QString& argument);
    // With the session of another provider's drive.
    void loginOtherCloud(const QString& source, const QString& serverType, const QString& entry);
    // In the browser, signed in.
    virtual void openAutoLoginUrl(const QString& url);
    static QString getAdTypeString(AdType adType);

    virtual bool isLogined();
    virtual bool isMultiAccount();
    virtual bool isCompanyAccountInMultiAccount();
    virtual bool isVistorMode();
    virtual bool isLoginWinVisible();
    bool isZarnOfflineMode() const;
    bool isEnableForceLogin() const;
    bool checkZarnAutoLogin();
    bool checkZarnLogined();
    bool checkZarnRunning();
    bool isAllowAutoLogin();
    void updateLoginStatus();

    // Copies. Nothing happens for null.
    virtual void getUserLoginInfo(KZarnIpcLoginCache* record);
    // Who was signed in when this was asked first.
    virtual void getLastUserLoginInfo(KZarnIpcLoginCache* record);
    virtual void getUserCompanyInfo(KCompanyInfoCache* record);
    virtual void getLoginInfoIpcRes(KRpcResponse* response);
    // By the names of the record's fields.
    virtual QVariantMap getLoginInfoMap();
    virtual QVariant queryLoginInfo(const QString& key);
    virtual QString getCurrentSettingRootPath();
    QString getLoginSource() const;
    QString getZone() const;
    // The kind of membership in the edition that sells it; 0 and nothing in all others.
    int getUserType();
    QVariantMap getUserTypeList_Qe();

    QString changeContentSearchStatus(bool isOn, QObject* receiver, const QString& member);
    QString getContentSearchStatus(QObject* receiver, const QString& member);
    void updateWorkspaceStatus();
    // Of the user who is signed in, without the listed files. The answers are signals.
    void getSanboxCloudCacheSize(const QStringList& fileIdWhiteList);
    void clearSanboxCloudCache(const QStringList& fileIdWhiteList);
    void uploadUserJobID(int jobId);
    // Tells the account's part of the suite of a new team in the user's company. False when nobody hears it.
    bool notifyEnterpriseTeamCreated(const QString& source);

    void startZarnProcess(const QString& commandLine, bool flag);
    QString getCoopHostName();
    QString getCoopLoginHostName();
    // What the service tells of its own state; null and false where the product doesn't ask for it.
    QObject* zarnIpcStatusMgr();
    bool requestZarnStatusInfo(const QString& name, const QPointer<QObject>& receiver, const QString& member,
                               int kind, const QVariantMap& parameters);
    // Emits what the service tells, for connections by signature: LoginStatusChange(),
    // signal_notify(QString), signal_notifyActionsMapDefault(QMap<QString,QString>) and the same as
    // signal_broadcastEx(QVariant), signal_notifyCompanyConfigChanged(NotifyCompanyConfigChangedArg),
    // SocketDisConnected(). Null without the add-on.
    QObject* zarnEventObject();

    // Whether new documents go to the cloud. Made by the first call.
    IKNewCloudDocSwitch* getNewCloudDocSwitch();
    // What a company wants of its people's documents. Made by the first call.
    kdam::IKDigitalAssetsManager* getDigitalAssetsManager();
    // Protects windows with documents, as the company wants it. Made by the first call.
    IKSecurityControlMgr* getSecurityControlMgr();

    // Other makers' cloud drives; null where the add-on for them is missing. The first call loads it.
    cloudadapter::IKCloudAdapter* getCloudAdapterHandler();

    // Starts the tool that finds out why the service can't be reached, or opens the page that helps. The type
    // 0 tries all; kind says what was started.
    bool startDiagnosis(int type, const QString& source, int& kind, const QString& title);

    // For programs that have windows for this.
    virtual void goToAccountSecurity();
    virtual void jsonParseFromCmd(const QString& command);
    virtual void openNewDocsEntryFromJS(const QString& parameters);
    virtual void openUrlInClient(const QString& url);
    virtual void showFile(const QString& path);
    virtual void showPayWindow(const QString& source, const QString& url, bool flag, QWidget* parent);
    virtual void showPayWindowAsync(const QString& source, const QString& url, bool flag, QWidget* parent);
    virtual bool notifyCommand(const QString& command, const QString& parameters, const QObject* sender);

    // Emits the signal of an event's name, if there is one.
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
    // Somebody signed in or out.
    void loginStatusChanged();
    // Something about the user who stays signed in.
    void userInfoChanged();
    void eventNotify(const QString& event);
    // The service went online or offline.
    void zarnOffline();
    // The membership of the user, or of the user's company: "vipInfo" is JSON.
    void sigVipInfoChanged(const QVariantMap& information);
    void sigCorpVipInfoChanged(const QVariantMap& information);
    void signal_vipInfoChanged(const QMap<QString, QString>& information);

protected:
    void initZarnIpc();
    void initAccount();
    bool initZarnIpcStatusMgr();

protected Q_SLOTS:
    void onZarnLoginStatusChanged();
    void onCloudSvrThreadTiming();
    void slot_syncFileRootPathReady();
    // The add-on finds these two by their names.
    void onSanboxCloudCacheSize(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);
    void onClearSanboxCloudCache(bool ok, const QString& callId, const vek::zarn::ZarnIpcResult& result);

private Q_SLOTS:
    void onSocketDisconnected();
    void onVipInfoChanged(bool isCompany, const QMap<QString, QString>& information);

private:
    struct Private;
    const std::unique_ptr<Private> d;
};
