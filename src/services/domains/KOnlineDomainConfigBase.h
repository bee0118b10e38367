#pragma once

#include "platform/download/KDownloadTask.h"
#include "services/domains/KDomainConfigBase.h"

#include <QStringList>

#include <functional>

class KTimerByIdle;
class NetworkReturn;

// A source of service addresses that downloads its configuration from the first available server of a list.
// The cached copy is used until the download has finished, and if no server is available. Newer copies that
// other programs have written are loaded too.
class KOnlineDomainConfigBase : public KDomainConfigBase
{
    Q_OBJECT

public:
    // Called once. `ok` is true if a configuration for the addresses could be loaded.
    using FinishCallback = std::function<void(bool ok)>;

    KOnlineDomainConfigBase();

    void clearDomainConfig() override;

protected:
    // Sets the servers and loads their configuration. The first call can be from any thread, later ones from
    // the GUI thread only.
    void setOnlineConfigUrls(const QStringList& urls, FinishCallback finished);

    // Returns the settings key for the time when the copy was last written, in milliseconds since 1970.
    virtual QString lastUpdateKey() const = 0;
    quint64 lastUpdateTime() const;

    bool keepEmptyScheme() const override { return false; }
    KDomainConfigSignInfo signInfo() const override;
    KDomainOrigin::Kind originOfFiles() const override { return KDomainOrigin::Cache; }

private:
    void loadOrDownloadConfig();
    bool loadOnlineConfigCache();
    void downloadOnlineConfig(bool isRetry);
    void onDownloadSuccess(TASKID id);
    void onDownloadError(TASKID id, const KDownloadErrorInfo& error);
    void handleFailure(const KDownloadErrorInfo& error);
    void saveConfigDataToCacheFile(const QByteArray& data);
    void startCacheUpdateTimer();
    void startUpdateTimer(quint64 interval);
    void setRefreshTimerStatus();
    void checkForNewerCache();
    void finish(bool ok);
    KTimerByIdle* createTimer(const char* name, std::function<void()> callback);

    const bool m_isZarnApp; // whether this is the only program that updates the copy
    TASKID m_taskId = 0;
    int m_retryCount = 0;
    int m_urlIndex = 0;
    qint64 m_loadTime = 0;
    QStringList m_configUrls;
    QString m_cacheFilePath;
    KDownloadTask* m_downloadTask = nullptr;
    KTimerByIdle* m_cacheUpdateTimer = nullptr;
    KTimerByIdle* m_retryDownloadTimer = nullptr;
    KTimerByIdle* m_refreshConfigTimer = nullptr;
    NetworkReturn* m_networkReturn = nullptr; // restarts the download after the last attempt has failed
    FinishCallback m_finishCallback;
};

// The source that all users share. Its server addresses are in the product file.
class KOnlineDomainConfig : public KOnlineDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;

protected:
    QString lastUpdateKey() const override { return "KOnlineDomainLastUpdate"; }
};
