#pragma once

#include "services/domains/DomainSource.h"

#include <QObject>

#include <mutex>

// One source of service addresses in a chain: what it doesn't know, the next one is asked. It lives on the
// GUI thread; services may be asked for from any.
class KDomainConfigBase : public QObject
{
    Q_OBJECT

public:
    KDomainConfigBase() = default;

    // Reads what lies on this machine, on any thread. False: it has nothing to say and leaves the chain.
    virtual bool initConfig() = 0;
    virtual KDomainService getDomainService(const QString& service, const QString& zoneGroup) const;
    virtual void clearDomainConfig();
    // In this source alone.
    bool hasHost(const QString& scheme, const QString& host) const;

    DomainServices services() const;
    // Returns where the services were read.
    KDomainOrigin origin() const;

    void setNextConfig(KDomainConfigBase* next);

Q_SIGNALS:
    void sig_configUpdated();
    void sig_configLocalMissing();
    void sig_configOpenFailed(const QString& path);
    void sig_configContentsInvalid(const QByteArray& data);
    void sig_configFileChanged(const QString& path);
    void sig_configCreateFailed(const QString& path);
    void sig_configWriteFailed(qint64 expectedSize, qint64 writtenSize, const QString& error);
    void sig_configDownloadFailed(const QString& url, int errorCode, int httpCode,
                                  const QString& description);

protected:
    virtual bool keepEmptyScheme() const { return true; }
    virtual bool needVerifySignature() const;
    virtual KDomainConfigSignInfo signInfo() const { return {}; }
    virtual KDomainOrigin::Kind originOfFiles() const { return KDomainOrigin::File; }

    void setDomainConfig(const DomainServices& services, const KDomainOrigin& origin = {});
    bool updateConfigData(const QByteArray& data, bool isEncrypted, bool isVerified,
                          const KDomainOrigin& origin);
    bool updateDomainConfig(const QString& path, bool isEncrypted);

    // Lines of the log begin with the class and the function.
    void logInfo(const char* function, const QString& message = {}) const;
    void logError(const char* function, const QString& message) const;

private:
    KDomainConfigBase* m_nextConfig = nullptr;
    mutable std::mutex m_mutex;
    DomainServices m_services;
    KDomainOrigin m_origin;
};
