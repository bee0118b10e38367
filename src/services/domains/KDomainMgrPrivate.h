#pragma once

#include "services/domains/DomainRecords.h"
#include "services/domains/KEncryptionInfo.h"

#include <QObject>

#include <atomic>
#include <memory>
#include <mutex>

class KDomainConfig;
class KDomainConfigsMgr;

// The state of a domain manager, and the configurations that it uses.
class KDomainMgrPrivate : public QObject
{
    Q_OBJECT

public:
    struct Resolved
    {
        QString service;
        QString zoneGroup;
        KDomainAddress address; // empty if the service isn't available
    };

    KDomainMgrPrivate(const QString& localPath, const QString& url, QObject* parent);
    ~KDomainMgrPrivate() override;

    // Locks the mutex, which must be held while anything in this object is used. The mutex is recursive
    // because reading a configuration calls onConfigUpdated().
    std::unique_lock<std::recursive_mutex> lock() const { return std::unique_lock(m_mutex); }

    // Returns the newer kind of configurations, or null if the product uses the older kind. The first call
    // creates them and reads their files.
    KDomainConfigsMgr* configsMgr();
    // Returns the older kind of configuration, or null if the product uses the newer kind. The first call
    // creates it and reads its files.
    KDomainConfig* config();
    // Returns null until config() has been called.
    KDomainConfig* existingConfig() const { return m_config.get(); }

    Resolved resolveService(const QString& name);
    void updateDomain(bool force, bool switchLocal);

    QMap<QString, QString> zoneGroups; // keyed by zone
    QMap<QString, KDomainService> services;
    QMap<QString, QString> servicesByUrl; // includes addresses of earlier configurations
    std::unique_ptr<KEncryptionInfo> encryption;
    std::atomic<bool> isDomainCfgLoad = false;

Q_SIGNALS:
    void configUpdated();
    void configsCheckFinished(bool isSwitched, bool isReloaded);
    void configEncryptConfigReady();

private:
    void onThreadTiming();
    void onConfigUpdated();
    void onConfigLocalMissing();
    void onConfigOpenFailed(const QString& path);
    void onConfigCreateFailed(const QString& path);
    void onConfigWriteFailed(qint64 expectedSize, qint64 writtenSize, const QString& error);
    void onConfigContentsInvalid(const QByteArray& contents);
    void onConfigDownloadFailed(const QString& url, int errorCode, int httpStatus,
                                const QString& description);
    void onConfigsCheckFinished(bool isSwitched, bool isReloaded);

    mutable std::recursive_mutex m_mutex;
    std::unique_ptr<KDomainConfig> m_config;
    std::unique_ptr<KDomainConfigsMgr> m_configsMgr;
    const QString m_localPath;
    const QString m_url;
    bool m_isForced = false;
    bool m_isLocalSwitched = false;
};
