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

// Returns whether the maker's service assigns the address of each package of the plug-in.
bool hasDynamicUrl(const Attribute& attribute);

// The download of one plug-in: asks the maker's services for permission and for patches, fetches the package
// whole or as a patch, and installs it. Owned by KPluginPrivate. After a download was stopped, its pending
// work changes nothing. Only files that are already being installed are completed, and keep the lock until
// then.
class PluginDownload : public QObject
{
    Q_OBJECT

public:
    // The load that needs the download.
    struct Load
    {
        bool isManual() const { return mode & KPlugin::Load_Manual; }

        uint mode = KPlugin::Load_Auto;
        bool isOnline = false;      // whether the files stay in memory
        bool isLocalOnly = false;   // whether nothing may be downloaded
        bool hasOldPlugin = false;  // whether an older copy is used meanwhile
        bool canUseOlder = false;   // whether an older copy is used if the download fails
        QString renewedFolder = {}; // the folder of the complete copy to update; empty if there is none
        QString renewedUrl = {};    // where the copy in renewedFolder is from; empty for the listed address
    };

    PluginDownload(KPlugin* plugin, const Attribute& attribute, LoadTimes& times);
    // Waits for work that runs in the background.
    ~PluginDownload() override;

    // Takes the lock that lets one program at a time download this version. Returns false if another program,
    // or an earlier download of this one, has it.
    bool tryLock();
    bool isLockPossible() const { return m_lock.isPossible(); }
    // Returns whether the lock is held. A stopped download can still hold it while its files are being
    // installed.
    bool isActive() const { return m_isActive; }

    // Downloads and installs the version. Call after tryLock(). Emits finished() once, unless stop() is
    // called.
    void start(const Load& load);
    // Asks the service that assigns the package's address for a newer package, and installs it. Emits
    // finished() once, unless stop() is called.
    void renew(const Load& load);
    void stop();

    bool useDiffUpdate() const;
    bool pluginSpecifyFlowControl() const;
    // Returns the special source of the plug-in's packages that is defined in the folder of plug-in data, or
    // an empty string if there is none.
    QString customDistSrc() const;

    KDownloadErrorInfo errorInfo;
    QByteArray data;                       // the package of an online plug-in
    QMap<QString, QByteArray> onlineFiles; // the files of an online plug-in
    QString currentUrl;                    // the address of the package to download
    QString currentUrlSize;
    QString diffVersion; // the version that the package patches; empty for a complete package

Q_SIGNALS:
    void progress(qint64 total, qint64 received);
    void finished(bool ok, const QString& message);

private:
    // Runs `work` in the background and passes its result to `then` on this thread, unless the download was
    // stopped meanwhile. If there are no threads for it, ends the download and returns false.
    template<typename Work, typename Then>
    bool inBackground(Work work, Then then);
    template<typename Work, typename Then>
    void installInBackground(Work work, Then then);
    // Returns whether the download with this number is still the current one. If it isn't, and its files have
    // just been installed, releases the lock.
    bool isCurrent(int number);
    void finish(bool ok, const QString& message = {});
    // Does nothing while files are being installed.
    void unlock();

    void takeLoad(const Load& load);
    void tryDownload();
    void tryDiffDownload();
    void onTryNextDiffVersion();
    // Asks the service for further patches, after the ones in the plug-in list were tried. Called once at
    // most.
    void askForDiffVersions();
    void onDiffQueryResult(bool isAnswered, const QVariantMap& answer);
    void tryFullDownload();
    // Starts the download. Asks the service first if it assigns the plug-in's addresses or spreads its
    // downloads over time.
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

    // The stages of a download, as numbered in usage reports.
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
    bool m_isActive = false; // whether the lock is held
    int m_number = 0;        // the number of the current download
    int m_installNumber = 0; // the number of the download whose files are being installed, or 0
    KDownloadTask* m_task = nullptr;
    QElapsedTimer m_timer;
    QString m_requestedUrl;   // the address of the last request
    qint64 m_dynamicSize = 0; // the package's size as reported by the service, or 0
    QByteArray m_origin;      // identifies the package that the service has assigned
    mutable std::optional<QString> m_customDistSrc;
    std::map<KPluginVersion, QString> m_diffUrls;
    QMap<QString, QStringList> m_diffResults; // the results of patches for reports, keyed by version
    QStringList m_missedVersions;             // versions for which the service was asked for patches
    QStringList m_queriedVersions;            // versions with patches; all if the service didn't reply
    bool m_hasAskedForDiffs = false;

    // Declared last, so that it is destroyed first.
    OwnedTasks m_tasks{this};
};
