#pragma once

#include "platform/download/KDownloadTask.h"
#include "services/domains/KDomainConfigBase.h"

#include <QStringList>

#include <functional>

class KTimerByIdle;
class NetworkReturn;

// A source whose configuration comes from servers, the first of several that answers. A copy on the disk
// serves until it is there, and when no server answers; a newer copy of another program is taken over.
class KOnlineDomainConfigBase : public KDomainConfigBase
{
    Q_OBJECT

public:
    // Whether a configuration for the addresses could be loaded; called once.
    using FinishCallback = std::function<void(bool ok)>;

    KOnlineDomainConfigBase();

    void clearDomainConfig() override;

protected:
    // On the GUI thread, but for the first time, which may be on any.
    void setOnlineConfigUrls(const QStringList& urls, FinishCallback finished);

    // Where the time of the last writing stands, in milliseconds since 1970.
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

    const bool m_isZarnApp; // the one program that keeps the copy fresh for all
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
    NetworkReturn* m_networkReturn = nullptr; // after the last try
    FinishCallback m_finishCallback;
};

// The source for everybody: the product names its addresses.
class KOnlineDomainConfig : public KOnlineDomainConfigBase
{
    Q_OBJECT

public:
    bool initConfig() override;

protected:
    QString lastUpdateKey() const override { return "KOnlineDomainLastUpdate"; }
};
