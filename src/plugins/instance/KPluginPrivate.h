#pragma once

#include "platform/download/KDownloadTask.h"
#include "plugins/instance/Attribute.h"
#include "runtime/threads/OwnedTasks.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginAbilityDepender.h"
#include "plugins/instance/KPluginLoadLock.h"
#include "plugins/instance/KPluginVersion.h"

#include <QElapsedTimer>
#include <QMap>
#include <QPointer>

#include <atomic>
#include <map>
#include <mutex>
#include <optional>

class IKPluginKeeper;
class KPluginAbilityProvider;
class KPluginContext;
class KPluginPoolStorage;
class KPluginQueryFlowRequest;
struct KPluginFlowRequestInfo;
struct PluginPackage;
struct PluginPackageResult;

namespace corvane {
class KThreadPool;
}

// What the object that has taken over a download tells of one load. Without this it tells nothing more, not
// even what is already on its way.
class DistributedDownload : public QObject
{
    Q_OBJECT

Q_SIGNALS:
    void finished(bool ok, const QString& message);
    void progress(qint64 received, qint64 total);
};

// What a plug-in knows and does. A load has a number; what an earlier one has left running finds that its
// number is over and changes nothing.
class KPluginPrivate : public QObject
{
    Q_OBJECT

public:
    KPluginPrivate(KPlugin* plugin, const Attribute& attribute, bool allowFallback);
    // Waits for what runs in the background.
    ~KPluginPrivate() override;

    KPlugin::State state() const;
    bool init();
    void term();
    KPlugin::State load(uint options, uint loadMode);
    void cancel();
    void abandon();
    void setLoadScene(uint callSource, uint downloadReason);

    QVariant prop(const char* name) const;
    bool setProp(const char* name, const QVariant& value);

    QString localPath() const;
    QString resourcePath() const;
    QString frameworkFilePath(const QString& relativePath) const;
    QString resourceFilePath(const QString& relativePath) const;
    bool getLocalAttr(Attribute& attribute) const;
    QMap<QString, QByteArray> getOnlineData() const;
    QByteArray getOnlineData(const QString& key) const;
    QStringList getOnlineDataKey() const;

    // Null until it is Loaded.
    KPluginAbilityProvider* abilityProvider();

    uint run(const QVariantMap& context);
    void finishRun(KPlugin::RunStatus status);
    void invokeRunner(const QVariantMap& parameters);
    void addNameSpaceTojs();

    bool touchByManual() const { return m_loadMode & KPlugin::Load_Manual; }
    bool isOnlinePlugin() const;
    bool isSetupPlugin() const { return m_attribute.url == "localsetup"; }

    KPlugin* const q;
    std::atomic<uint> runStatus{KPlugin::Run_None};
    QVariantMap runContext;
    IRunner* runner = nullptr;
    KPluginAbilityDepender abilityDepender;
    KDownloadErrorInfo downloadErrorInfo;
    QString downloadErrlog;

private:
    struct Copy; // that a load has chosen
    struct Choice;

    // The load.
    void tryLoad();
    void doPreLoad();
    static Copy chooseCopy(const Choice& choice);
    void takeCopy(const Copy& copy);
    void doLoad();
    void accept();
    void downloadDepends();
    // Tells only who doesn't have the answer of load() yet.
    void fail();
    void leaveLoading(KPlugin::State state);
    void clearLater();
    void loadAgainLater();
    corvane::KThreadPool* threadPool() const;
    // Does the work in the background and the rest here, if the load still goes on.
    template<typename Work, typename Then>
    bool inBackground(Work work, Then then);
    // Whether what was done in the background for a load is still wanted.
    bool isCurrent(int loadNumber);
    void logLoadTime(const char* step, const QString& message);

    // Somebody else may download for us: an object of another library.
    bool createPluginTask();
    void onDistributeFinished(bool ok, const QString& message);
    KPluginContext* getPluginContext();

    // The download.
    bool tryLockDownload();
    // Unless files are being installed.
    void unlockDownload();
    void startDownload();
    void tryDownload();
    void tryDiffDownload();
    // When all patches of the list are used up, the service may know others; asked once a plug-in.
    void askForDiffVersions();
    void onDiffQueryResult(bool isAnswered, const QVariantMap& answer);
    void tryFullDownload();
    // Asks first where the plug-in's downloads are spread over time.
    void beginDownload();
    QString customDistSrc() const;
    void doQueryNetFlow();
    void startRenewal();
    void renew(const KPluginQueryFlowRequest& request, bool isAllowed);
    void keepOrigin() const;
    void onQueryFlowFinished(const KPluginQueryFlowRequest& request);
    KPluginFlowRequestInfo flowInfo() const;
    bool pluginSpecifyFlowControl() const;
    bool pluginSpecifyDynamicUrl() const;
    void reportDownload(bool isSucceeded, qint64 size) const;
    // For the data collection.
    enum DownloadStage { Started = 1, Arrived = 2, NotProven = 3, NotUnpacked = 4, Installed = 5 };
    void reportDownloadStage(DownloadStage stage) const;
    void reportDownloadResult(bool isSucceeded, const KDownloadErrorInfo& result) const;
    void reportFlowControl(const KPluginQueryFlowRequest& request, bool isAllowed) const;
    // With name and version before the values.
    void reportInformation(int kind, int code, const QStringList& values) const;
    void reportInstallation(const PluginPackageResult& result);
    void reportDiffUpdate(bool isSucceeded, const QStringList& missed) const;
    void reportDynamicDiffResult(const char* state) const;
    void reportLoadScene() const;
    void onTryNextDiffVersion();
    void doDownload(const QString& url);
    void onDownloadSuccess();
    void onDownloadError(const KDownloadErrorInfo& error);
    PluginPackage package() const;
    void install();
    template<typename Work, typename Then>
    void installInBackground(Work work, Then then);
    void finishedDownload(bool ok, const QString& message);
    void dropDownloadTask();
    void dropDownload();
    bool useDiffUpdate() const;
    // Whether its package may lie here already, put there for it alone or for other programs too.
    bool pluginSpecifyPreDownload() const;
    bool pluginSpecifyP2pPreDownload() const;

    // The run.
    void runWhenLoaded(bool isLocalOnly);
    void startRunner();
    void waitForLoad(std::function<void(KPlugin::State outcome)> ended);
    void waitForRunner(IKPluginKeeper* keeper);
    QObject* newRunWaiter();
    // True for the first that happens of what the run waits for.
    bool endWaiting(QObject* waiter);

    const Attribute m_attribute;
    const bool m_allowFallback;
    mutable std::mutex m_mutex; // guards state, copy and abilities; never held while a signal is emitted
    KPlugin::State m_state = KPlugin::Uninit;
    std::shared_ptr<KPluginPoolStorage> m_storage;
    std::unique_ptr<KPluginAbilityProvider> m_abilityProvider;
    bool m_hasOldPlugin = false;
    QMap<QString, QByteArray> m_onlineData;

    uint m_options = 0;
    uint m_loadMode = 0;
    uint m_callSource = 0;
    uint m_downloadReason = 0;
    int m_loadNumber = 0;
    bool m_isInsideLoad = false;
    bool m_isTerminated = false;
    bool m_isAbandoned = false;
    QElapsedTimer m_loadTimer;
    KPluginLoadLock m_loadLock{this};
    KPluginLoadLock m_downloadLock{this};
    KPluginContext* m_context = nullptr;
    QPointer<QObject> m_pluginTask;
    std::unique_ptr<DistributedDownload> m_distributed;
    int m_distributerProblem = 0;   // why the plug-in downloads by itself
    QObject* m_runWaiter = nullptr; // a child, while a run waits for something

    // From taking the download lock to giving it up. Files that are being installed keep it, also when the
    // load that wanted them is over.
    bool m_isDownloading = false;
    int m_installNumber = 0; // of the load that wants them, or 0
    KDownloadTask* m_downloadTask = nullptr;
    QElapsedTimer m_downloadTimer;
    QByteArray m_data;
    QString m_currentUrl;
    QString m_currentUrlSize;
    QString m_diffVersion;
    QMap<QString, QStringList> m_diffResults; // how each patch went, as it is reported
    QStringList m_missedVersions;             // that the service was asked about
    QStringList m_queriedVersions;            // that it has patches for
    mutable std::optional<QString> m_customDistSrc;
    bool m_isRenewing = false; // a copy from a dynamic address
    QByteArray m_origin;
    std::map<KPluginVersion, QString> m_diffUrls;
    bool m_hasAskedForDiffs = false;

    // The last member: it dies first.
    OwnedTasks m_tasks{this};
};
