#pragma once

#include "services/domains/DomainSource.h"

#include <QObject>

#include <mutex>

// One of several sources of service addresses, which are tried in order. Lives on the GUI thread; services
// can be read from any thread.
class KDomainConfigBase : public QObject
{
    Q_OBJECT

public:
    KDomainConfigBase() = default;

    // Reads the local data. Can be called from any thread. Returns false if the source has no data and isn't
    // needed.
    virtual bool initConfig() = 0;
    virtual KDomainService getDomainService(const QString& service, const QString& zoneGroup) const;
    virtual void clearDomainConfig();
    // Returns whether a service of this source has the address.
    bool hasHost(const QString& scheme, const QString& host) const;

    DomainServices services() const;
    // Returns the place that the services were read from.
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

    // Writes to the log. The line begins with the class and the function.
    void logInfo(const char* function, const QString& message = {}) const;
    void logError(const char* function, const QString& message) const;

private:
    KDomainConfigBase* m_nextConfig = nullptr;
    mutable std::mutex m_mutex;
    DomainServices m_services;
    KDomainOrigin m_origin;
};
