#pragma once

#include "platform/Export.h"

#include <QApplication>

#include <memory>

class IKAppIdleSvr;
class IKdcSvrProxy;
class IKSearchEngine;
class IMAVJSCore;
class ITabBrowserManager;
class KAppIconLoader;
class KAppMgr;
class KCacheFileManager;
class KCefViewManager;
class KClientSvrProxy;
class KCloudSvrProxy;
class KCopilotEntryManager;
class KCopilotManager;
class KCopilotProxy;
class KCoreJsApiClient;
class KDcInfoC;
class KDomainMgr;
class KHostSysInfoUtils;
class KLibraries;
class KFeedbackDlgMgr;
class KicWrapper;
class KOnlineFileConfigMgr;
class KOperationStrategyProxy;
class KPluginManager;
class KRecentFileProxy;
class KSearchHandlerMgr;
class KTessel;
class KThreadTiming;
class QPlatformIntegrationConfig;
class QSessionManager;
struct KAppUserModelInfo;
struct KCoreApplicationPrivate;
namespace CloudFuncCfg {
class IKCloudFuncCfg;
}
namespace corvane {
class KAsyncScheduler;
}
namespace kacctoutsdk {
class KAccountSdkProxy;
}
namespace krt {
class KAppTranslators;
}

// Called on the observing thread before (`delivered` is false) and after an event reaches its receiver.
// Return true before the delivery to withhold the event.
using TestNotifyRecv = bool (*)(QObject* receiver, QEvent* event, bool delivered, bool spontaneous);

// The application object of every program of the suite. Constructing it starts the library. It owns the
// services of the process and provides them. Programs can derive from it and return their own services from
// the virtual functions. GUI thread only, unless a function says otherwise.
class CORVANE_EXPORT KCoreApplication : public QApplication
{
    Q_OBJECT
    Q_PROPERTY(QString productName READ productName WRITE setProductName)
    Q_PROPERTY(QString productVersion READ productVersion WRITE setProductVersion)

public:
    // `version` is the suite's version, not the program's own. It determines what the servers publish for
    // this program. If it is empty, the installed product's version is used. platformIntegration isn't used.
    //
    // The constructor sets the organisation's name and domain, which determine where QSettings and
    // QStandardPaths find the user's data. If the program already has users, keep its application name, and
    // after creating the application object, call QCoreApplication::setOrganizationName() and
    // setOrganizationDomain() with its former values, or with empty ones if it had none.
    KCoreApplication(int& argumentCount, char** arguments, const QString& applicationName,
                     const QString& productName, const QString& version, bool noDomainMgr = false,
                     QPlatformIntegrationConfig* platformIntegration = nullptr);
    ~KCoreApplication() override;

    QString productName() const;
    void setProductName(const QString& name);
    QString productVersion() const;
    void setProductVersion(const QString& version);

    virtual bool setupTranslators(const QStringList& languages);
    krt::KAppTranslators* translator();
    QString currentLanguageStr() const;

    KCacheFileManager* getCacheFileManager() const;
    KThreadTiming* getThreadTiming() const;
    KAppIconLoader* getOnlineIconLoader() const;
    // Returns the scheduler for background tasks. The first call must be on the GUI thread and starts it.
    corvane::KAsyncScheduler* asyncScheduler();
    void stopAsyncScheduler();
    KLibraries* libraries() const;
    // Returns the plug-in manager, or null when the program quits.
    KPluginManager* getPluginMgr() const;
    KHostSysInfoUtils* getHostSysInfoUtils() const;
    // Returns the receiver of usage events.
    KDcInfoC* getDcInfo() const;
    // Returns the addresses of the suite's services. Thread-safe.
    KDomainMgr* getDomainMgr();
    // Returns the addresses of the shop, or null in editions without one.
    KDomainMgr* getPurchaseDomainMgr();
    // Returns the manager of the app centre's apps. The first call loads its add-on.
    KAppMgr* getAppMgr() const;
    // Returns the object that receives events of the JavaScript core from other processes, for event filters.
    // Returns null if the core hasn't been used yet. Defined in libcorvane-features, so code of libcorvane
    // can't call it.
    QObject* GetJSIpcEventHub();
    // Returns the JavaScript core for this program's web pages, or null if it isn't available. The first call
    // loads it. `name` isn't used. GUI thread only. Defined in libcorvane-features, so code of libcorvane
    // can't call it.
    IMAVJSCore* GetJSCoreService(const QString& name = QString());
    KCoreJsApiClient* GetComponentJsApiClient(const QString& name = QString());
    // Returns the program's web views by name. The first call creates the object. GUI thread only. Defined in
    // libcorvane-features, so code of libcorvane can't call it.
    KCefViewManager* getWebviewManager();
    // Returns the features that are on for this computer and user.
    KTessel* getTessel() const;
    CloudFuncCfg::IKCloudFuncCfg* cloudFuncCfgPtr() const;
    // Returns the switches that all programs of this user share.
    KicWrapper* getKicWrapper() const;
    // Returns information about the user who is signed in. On the GUI thread, restarts the service if it was
    // stopped.
    kacctoutsdk::KAccountSdkProxy* getAccountSDK();

    // Returns the AI assistant, or null if its add-on isn't available. `name` isn't used.
    virtual KCopilotManager* getCopilotManager(const QString& name);
    virtual KCopilotEntryManager* getCopilotEntryManager(const QString& name);

    // Returns this program's client of the JavaScript core. If it returns null, the library's own is used.
    virtual KCoreJsApiClient* GetJsApiClient();

    // Returns the cloud service, or null in programs that don't support it.
    virtual KCloudSvrProxy* cloudService();
    // Returns the document centre, which replaces the cloud service in some companies' networks.
    virtual IKdcSvrProxy* kdcService();
    virtual KOperationStrategyProxy* operationStrategyProxy();
    // Returns the functions of this program's windows and documents for web pages, or null if there are none.
    virtual KClientSvrProxy* clientService();

    // Returns the file types that are opened online, or null if the product has none.
    virtual KOnlineFileConfigMgr* onlineFileConfigMgr();

    // Returns the feedback dialog's manager, or null if the product has no feedback.
    virtual KFeedbackDlgMgr* feedbackDlgMgr() const;
    // Sets how the desktop identifies this program. Returns false if the desktop doesn't support it.
    virtual bool setAppUserModel(const KAppUserModelInfo& information);

    virtual QString getDcAppId() const;
    // Returns the service that reports when the user pauses, or null if the host doesn't have it.
    virtual IKAppIdleSvr* idleSvr();
    virtual ITabBrowserManager* getTabBrowserManager();
    // Returns the recent files, or null if the host has no list of them.
    virtual KRecentFileProxy* recentFileProxy();
    // Returns a new file search, owned by `parent`, or null if the program has none. `flag` isn't used.
    virtual IKSearchEngine* createSearchEngine(QObject* parent, bool flag);
    virtual KSearchHandlerMgr* searchHandlerMgr();
    virtual QRect dpiAwareAutoSpeculatedRect(const QRect& rectangle, QWidget* widget, bool* speculated);
    virtual QWidget* _getDialogParent();
    virtual bool isInPreviewMode();

    // Returns the handle of the native dialog that is currently open, or 0 if there is none.
    quint64 currentNativeDialog() const;
    void setCurrentNativeDialog(quint64 handle);
    unsigned int getRecentFilesMaxCount() const;

    // Lets the network add-on find the fastest servers, if the online parameters enable this.
    void setupDnsHook();

    // Adds a callback for events. The first one must be added on the thread to observe, and all others on the
    // same thread.
    void registerTestNotifyRecv(TestNotifyRecv callback);
    void unregisterTestNotifyRecv(TestNotifyRecv callback);

    bool notify(QObject* receiver, QEvent* event) override;

Q_SIGNALS:
    void beforeAppAboutToQuit();
    // Emitted by programs to ask open web dialogs to close.
    void queryQuit();

public Q_SLOTS:
    void onSetupDnsHook();

protected:
    bool event(QEvent* event) override;

private Q_SLOTS:
    void onCommitData(QSessionManager& manager);

private:
    KCopilotProxy* copilotProxy();
    static bool _isHttpDnsEnabled();
    void _disableQuickTextSel();
    void _syncDisableGlobalInfoCollectSwitch();

    KCoreApplicationPrivate* const d; // owned, but not deleted if threads remain that may use it
};

namespace corvane {

// Returns the application object, or null if the program has none of this class or it has been deleted.
CORVANE_EXPORT KCoreApplication* application();

} // namespace corvane
