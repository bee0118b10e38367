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

// Sees an event on the observing thread before (delivered = false) and after it reaches its receiver.
// Answering true before the delivery keeps the event from the receiver.
using TestNotifyRecv = bool (*)(QObject* receiver, QEvent* event, bool delivered, bool spontaneous);

// The application object of every program of the suite. Constructing it starts the library; it lives on the
// GUI thread as long as the event loop, owns the process-wide services and hands them out. Programs may
// subclass it and return services of their own from the virtual getters.
class CORVANE_EXPORT KCoreApplication : public QApplication
{
    Q_OBJECT
    Q_PROPERTY(QString productName READ productName WRITE setProductName)
    Q_PROPERTY(QString productVersion READ productVersion WRITE setProductVersion)

public:
    // The platform-integration configuration is accepted for programs that pass one; Qt has no use for it
    // here.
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
    // Created and started on the first call, on the GUI thread.
    corvane::KAsyncScheduler* asyncScheduler();
    void stopAsyncScheduler();
    KLibraries* libraries() const;
    // Null once the program quits.
    KPluginManager* getPluginMgr() const;
    KHostSysInfoUtils* getHostSysInfoUtils() const;
    // Takes usage events.
    KDcInfoC* getDcInfo() const;
    // From any thread.
    KDomainMgr* getDomainMgr();
    // The addresses of one edition's shop; null in all others.
    KDomainMgr* getPurchaseDomainMgr();
    // The way to the apps of the app centre; its add-on is loaded after the first call.
    KAppMgr* getAppMgr() const;
    // Where events of the JavaScript core from other processes arrive, for event filters; null as long as
    // nobody needed the core.
    QObject* GetJSIpcEventHub();
    // The core itself, for the pages of this program; loaded by the first call. Null when there is none. The
    // name isn't used. GUI thread.
    IMAVJSCore* GetJSCoreService(const QString& name = QString());
    KCoreJsApiClient* GetComponentJsApiClient(const QString& name = QString());
    // The web views of this program by name, made on the first call. GUI thread.
    KCefViewManager* getWebviewManager();
    // Which features are on, for this machine and user.
    KTessel* getTessel() const;
    CloudFuncCfg::IKCloudFuncCfg* cloudFuncCfgPtr() const;
    // The switches that all programs of this user share.
    KicWrapper* getKicWrapper() const;
    // Who is signed in. On the GUI thread it starts again if it was stopped.
    kacctoutsdk::KAccountSdkProxy* getAccountSDK();

    // The AI assistant, from its add-ons; null while they are missing. The name isn't used.
    virtual KCopilotManager* getCopilotManager(const QString& name);
    virtual KCopilotEntryManager* getCopilotEntryManager(const QString& name);

    // What this program has of the JavaScript core. Where a program returns none, the library's own serves.
    virtual KCoreJsApiClient* GetJsApiClient();

    // The cloud service; null in programs that don't offer it.
    virtual KCloudSvrProxy* cloudService();
    // The document centre, which takes the cloud service's place within some companies' networks.
    virtual IKdcSvrProxy* kdcService();
    virtual KOperationStrategyProxy* operationStrategyProxy();
    // What this program's windows and documents offer to pages; null where it offers nothing.
    virtual KClientSvrProxy* clientService();

    // The kinds of files that are opened online; null where the product has none.
    virtual KOnlineFileConfigMgr* onlineFileConfigMgr();

    // Null where the product lets nobody tell the makers anything.
    virtual KFeedbackDlgMgr* feedbackDlgMgr() const;
    // As what the desktop knows this program. False: it doesn't.
    virtual bool setAppUserModel(const KAppUserModelInfo& information);

    virtual QString getDcAppId() const;
    // Null where the host doesn't tell when its user pauses.
    virtual IKAppIdleSvr* idleSvr();
    virtual ITabBrowserManager* getTabBrowserManager();
    // Null where the host keeps no list of what was open lately, or can't search.
    virtual KRecentFileProxy* recentFileProxy();
    // A new search for files, which the parent owns; null where the program has none. The flag isn't used.
    virtual IKSearchEngine* createSearchEngine(QObject* parent, bool flag);
    virtual KSearchHandlerMgr* searchHandlerMgr();
    virtual QRect dpiAwareAutoSpeculatedRect(const QRect& rectangle, QWidget* widget, bool* speculated);
    virtual QWidget* _getDialogParent();
    virtual bool isInPreviewMode();

    // The handle of the native dialog that is open at the moment, 0 for none.
    quint64 currentNativeDialog() const;
    void setCurrentNativeDialog(quint64 handle);
    unsigned int getRecentFilesMaxCount() const;

    // Has the network add-on find the servers that answer best, where the online parameters want that.
    void setupDnsHook();

    // The first registration makes its thread the observing thread; callbacks come and go on that thread
    // only.
    void registerTestNotifyRecv(TestNotifyRecv callback);
    void unregisterTestNotifyRecv(TestNotifyRecv callback);

    bool notify(QObject* receiver, QEvent* event) override;

Q_SIGNALS:
    void beforeAppAboutToQuit();
    // Emitted by programs, to ask open web dialogs to close.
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

    KCoreApplicationPrivate* const d; // owned; outlives this object if threads are left that may use it
};

namespace corvane {

// The running application object; null where the program has none of this class, or none any more.
CORVANE_EXPORT KCoreApplication* application();

} // namespace corvane
