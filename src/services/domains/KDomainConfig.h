#pragma once

#include "net/NetworkReturn.h"
#include "platform/download/KDownloadTask.h"
#include "services/domains/DomainConfigUrl.h"
#include "services/domains/DomainTables.h"
#include "services/domains/GatewayEnvelope.h"

#include <QElapsedTimer>
#include <QStringList>
#include <QTimer>

#include <mutex>

class KConfigChecker;
namespace platform {
struct HttpAnswer;
}

// The configuration that a domain manager reads its addresses from. Reads the local configuration and the
// cached one of the servers, updates the cache, and finds another server if one fails. Owned by the domain
// manager, whose mutex guards everything.
//
// Lives on the GUI thread, with its timers and downloads. The domain manager can call its functions from any
// thread while it holds the mutex. They read and write files immediately and leave everything else to the GUI
// thread, without waiting for it.
class KDomainConfig : public QObject
{
    Q_OBJECT

public:
    KDomainConfig(const QString& localPath, const QString& url, std::recursive_mutex& mutex);
    ~KDomainConfig() override;

    void initConfig();
    // Updates the cached configuration if it has expired, or switches to the next of several local files. GUI
    // thread only.
    void update(bool force, bool switchLocal);

    bool setCustomDomain(const QString& urls, const QString& contents, QString& cachePath);
    bool loadCustomDomainCache(const QString& urls);
    bool removeCustomDomainCache(const QString& urls);
    void clearCustomDomain();

    const DomainTables& tables() const { return m_tables; }
    QString cachePath() const { return m_cachePath; }
    bool isUseCustomDomain() const { return m_isCustomDomain; }
    QString encryptionMode() const { return m_entry.encryptionMode; }

    // Encrypts a request for the gateway that the configuration names.
    bool encryptForGateway(const GatewayRequest& request, GatewayEnvelope& envelope);
    // Returns whether a request has been encrypted, so that responses can be encrypted too.
    bool hasMadeEnvelope() const { return m_hasMadeEnvelope; }

Q_SIGNALS:
    // Emitted when a configuration has been read, on the thread that has read it.
    void configUpdated();
    void encryptConfigReady();
    void configLocalMissing();
    void configOpenFailed(const QString& path);
    void configCreateFailed(const QString& path);
    void configWriteFailed(qint64 expectedSize, qint64 writtenSize, const QString& error);
    void configContentsInvalid(const QByteArray& contents);
    void configDownloadFailed(const QString& url, int errorCode, int httpStatus, const QString& description);
    void configsCheckFinished(bool isSwitched, bool isReloaded);

private:
    enum class Contents {
        Invalid,
        Entry,      // leads to the configuration
        NoServices, // contains no services, for example an error message
        Services,
    };
    struct Download
    {
        DomainConfigUrl config = {};
        QString url = {};
        bool mayBeEntry = false;
        int generation = -1;
    };

private: // Any thread, with the mutex held
    bool hasV7Configuration() const;
    bool isForOneAddress() const;
    void readCandidates();
    void setPaths();
    void loadLocal();
    void loadRemote();
    bool loadCache(const QString& path, bool isEncrypted, KDomainOrigin::Kind kind);
    Contents parseConfig(const QByteArray& json, const KDomainOrigin& origin, bool mayBeEntry = false);
    bool readEntry(const QByteArray& json);
    void checkConfigUrl(bool force);
    bool useCustomDomain(const QByteArray& contents, const QString& place);
    void reset(bool readCandidatesAgain);
    void restoreDefaults();
    qint64 cacheTimeLeft() const;

private: // Any thread, with or without the mutex
    QByteArray readConfigFile(const QString& path, bool isEncrypted);
    // Writes a configuration and returns the time stored with it, or 0 if the file couldn't be written. Can
    // be called without holding the mutex.
    qint64 saveConfigFile(const QString& path, const QByteArray& plain, bool isEncrypted, bool isLocal);
    // Runs `work` on the GUI thread, with the mutex held, unless the configuration is reset first.
    template<typename Work>
    void later(Work work, int milliseconds = 0);

private: // GUI thread, with the mutex held
    void refreshConfig();
    void switchLocalFile();
    void updateFromServer(bool force);
    void armUpdateTimer(qint64 milliseconds);
    void checkVersion();
    void checkHeader();
    void downloadConfig(bool retry);
    void downloadV7OldConfig();
    void initEncryptData();
    void downloadFromGateway();
    bool canDownload() const;
    void download(const QString& url, KDownloadParams params, const char* tag, bool mayBeEntry);
    void checkCurrentUrl();
    void startPeriodicCheck();

private: // GUI thread
    void onDownloadSuccess();
    void onDownloadError(const KDownloadErrorInfo& error);
    void onGetVersionSuccess();
    void onGetConfigUrlHeader(const platform::HttpAnswer& answer);
    void onConfigUrlsCheckFinished(bool ok, const QString& url, const QString& version);
    void onConfigUrlCheckFinished(bool ok);

private:
    std::recursive_mutex& m_mutex;
    const bool m_isMultiNetwork; // whether servers of both generations are used
    const bool m_isV7Encrypted;

    DomainTables m_tables;
    bool m_isReplacing = false; // whether the next configuration replaces the tables instead of being merged
    DomainEntry m_entry;
    QString m_encryptionParameters; // created for the key of m_entry
    bool m_hasMadeEnvelope = false;

    DomainConfigUrl m_current;
    QList<DomainConfigUrl> m_candidates;
    QString m_cachePath;
    QString m_localPath;
    QStringList m_customFiles;
    QString m_customCachePath;
    qint64 m_loadedTime = 0; // when the cached configuration in use was written
    bool m_isCustomDomain = false;
    int m_generation = 0; // incremented by each reset

    QElapsedTimer m_lastForcedUpdate;
    Download m_download;
    int m_retryBudget = 0;
    NetworkReturn m_networkReturn{this}; // restarts the download after the last attempt has failed
    KDownloadTask m_configTask{this};
    KDownloadTask m_versionTask{this};
    QTimer m_updateTimer{this};
    QTimer m_refreshTimer{this};
    KConfigChecker* m_periodicChecker = nullptr;
    KConfigChecker* m_singleChecker = nullptr;
};

template<typename Work>
void KDomainConfig::later(Work work, int milliseconds)
{
    const auto run = [this, work, generation = m_generation] {
        const std::lock_guard lock(m_mutex);
        if (generation == m_generation)
            work();
    };
    if (milliseconds == 0)
        QMetaObject::invokeMethod(this, run, Qt::QueuedConnection);
    else
        QTimer::singleShot(milliseconds, this, run);
}
