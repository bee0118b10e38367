#pragma once

#include "services/domains/DomainRecords.h"
#include "services/domains/KEncryptionInfo.h"

#include <QObject>

#include <atomic>
#include <memory>
#include <mutex>

class KDomainConfig;
class KDomainConfigsMgr;

// What a domain manager knows, and where it has it from.
class KDomainMgrPrivate : public QObject
{
    Q_OBJECT

public:
    struct Resolved
    {
        QString service;
        QString zoneGroup;
        KDomainAddress address; // empty: not available
    };

    KDomainMgrPrivate(const QString& localPath, const QString& url, QObject* parent);
    ~KDomainMgrPrivate() override;

    // Held while anything here is used. The same thread may take it again: reading a configuration ends in
    // onConfigUpdated.
    std::unique_lock<std::recursive_mutex> lock() const { return std::unique_lock(m_mutex); }

    // The product has one of the two, the other is null. It is made, and its files are read, on first need.
    KDomainConfigsMgr* configsMgr();
    KDomainConfig* config();
    // Null before.
    KDomainConfig* existingConfig() const { return m_config.get(); }

    Resolved resolveService(const QString& name);
    void updateDomain(bool force, bool switchLocal);

    QMap<QString, QString> zoneGroups; // by zone
    QMap<QString, KDomainService> services;
    QMap<QString, QString> servicesByUrl; // also those of earlier configurations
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
