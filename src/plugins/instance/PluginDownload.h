#pragma once

#include "platform/download/KDownloadTask.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginLoadLock.h"
#include "plugins/instance/KPluginVersion.h"
#include "runtime/threads/OwnedTasks.h"

#include <QElapsedTimer>
#include <QMap>

#include <map>
#include <optional>

class KPluginQueryFlowRequest;
class LoadTimes;
struct KPluginFlowRequestInfo;
struct PluginPackage;
struct PluginPackageResult;

namespace corvane {
class KThreadPool;
}

// Returns the threads on which plug-ins are loaded in this mode, or null if there are none.
corvane::KThreadPool* pluginThreadPool(uint loadMode);

// Returns whether the text of a switch in a plug-in's record is "true", in any case.
bool isTrue(const QString& text);

// Returns whether the maker's service says where each package of the plug-in comes from.
bool hasDynamicUrl(const Attribute& attribute);

// The download of one plug-in: asks the maker's services for permission and for patches, fetches the package
// whole or as a patch, and installs it. Owned by KPluginPrivate. A download that was stopped changes nothing
// any more, except that files which are being installed keep the lock until that has ended.
class PluginDownload : public QObject
{
    Q_OBJECT

public:
    // The load that needs the download.
    struct Load
    {
        bool isManual() const { return mode & KPlugin::Load_Manual; }

        uint mode = KPlugin::Load_Auto;
        bool isOnline = false;      // the files stay in memory
        bool isLocalOnly = false;   // nothing may come from the servers
        bool hasOldPlugin = false;  // an older copy is in use meanwhile
        QString renewedFolder = {}; // of the whole copy that is to be renewed; empty if there is none
        QString renewedUrl = {};    // where that copy came from; empty if from the list's address
    };

    PluginDownload(KPlugin* plugin, const Attribute& attribute, LoadTimes& times);
    // Waits for what runs in the background.
    ~PluginDownload() override;

    // Takes the lock that lets one program at a time download this version. Returns false if another program,
    // or an earlier download of this one, has it.
    bool tryLock();
    bool isLockPossible() const { return m_lock.isPossible(); }
    // Returns whether the lock is held, also for files that nobody waits for any more.
    bool isActive() const { return m_isActive; }

    // Downloads and installs the version. Call after tryLock(). Emits finished() once, unless stop() is
    // called.
    void start(const Load& load);
    // Asks the service for a newer package of a copy from a dynamic address, and installs that. Emits
    // finished() once, unless stop() is called.
    void renew(const Load& load);
    void stop();

    bool useDiffUpdate() const;
    bool pluginSpecifyFlowControl() const;
    // Returns where else the plug-in may come from, as a file beside the downloaded ones says.
    QString customDistSrc() const;

    KDownloadErrorInfo errorInfo;
    QByteArray data;                       // the package of an online plug-in
    QMap<QString, QByteArray> onlineFiles; // of an online plug-in
    QString currentUrl;                    // of the package to fetch
    QString currentUrlSize;
    QString diffVersion; // that the package patches, or empty

Q_SIGNALS:
    void progress(qint64 total, qint64 received);
    void finished(bool ok, const QString& message);

private:
    // Does the work in the background and the rest here, if the download still goes on.
    template<typename Work, typename Then>
    bool inBackground(Work work, Then then);
    template<typename Work, typename Then>
    void installInBackground(Work work, Then then);
    // Returns whether what was begun for a download is still wanted.
    bool isCurrent(int number);
    void finish(bool ok, const QString& message = {});
    // Does nothing while files are being installed.
    void unlock();

    void takeLoad(const Load& load);
    void tryDownload();
    void tryDiffDownload();
    void onTryNextDiffVersion();
    // Asks the service for more patches, once the list's are used up; once a plug-in.
    void askForDiffVersions();
    void onDiffQueryResult(bool isAnswered, const QVariantMap& answer);
    void tryFullDownload();
    // Asks the service first if the plug-in's downloads are spread over time.
    void beginDownload();
    void doQueryNetFlow();
    void onQueryFlowFinished(const KPluginQueryFlowRequest& request);
    void decideRenewal(const KPluginQueryFlowRequest& request, bool isAllowed);
    KPluginFlowRequestInfo flowInfo() const;
    void doDownload();
    void onDownloadSuccess();
    void onDownloadError(const KDownloadErrorInfo& error);
    void dropTask();
    // Returns the size of the whole package in bytes, or 0 if it isn't known.
    qint64 wholeSize() const;
    PluginPackage package() const;
    void install();

    // For the data collection.
    enum Stage { Started = 1, Arrived = 2, NotProven = 3, NotUnpacked = 4, Installed = 5 };
    void reportDownload(bool isSucceeded, qint64 size) const;
    void reportStage(Stage stage) const;
    void reportResult(bool isSucceeded, const KDownloadErrorInfo& result) const;
    void reportFlowControl(const KPluginQueryFlowRequest& request, bool isAllowed) const;
    void reportInstallation(const PluginPackageResult& result);
    void reportDiffUpdate(bool isSucceeded, const QStringList& missed) const;
    void reportDynamicDiffResult(const char* state) const;

    KPlugin* const m_plugin;
    const Attribute m_attribute;
    LoadTimes& m_times;
    Load m_load;
    KPluginLoadLock m_lock{this};
    bool m_isActive = false; // from taking the lock to giving it up
    int m_number = 0;        // of the download that goes on
    int m_installNumber = 0; // of the download whose files are being installed, or 0
    KDownloadTask* m_task = nullptr;
    QElapsedTimer m_timer;
    QString m_requestedUrl;   // as it was sent
    qint64 m_dynamicSize = 0; // of the package that the service has named, or 0
    QByteArray m_origin;      // which package that is
    mutable std::optional<QString> m_customDistSrc;
    std::map<KPluginVersion, QString> m_diffUrls;
    QMap<QString, QStringList> m_diffResults; // how each patch went, as it is reported
    QStringList m_missedVersions;             // that the service was asked about
    QStringList m_queriedVersions;            // that it has patches for
    bool m_hasAskedForDiffs = false;

    // The last member: it dies first.
    OwnedTasks m_tasks{this};
};
