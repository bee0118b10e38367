#pragma once

#include "services/icons/IOnlineIconResLoader.h"

#include <QHash>
#include <QObject>

#include <memory>

class IKNetworkMonitor;
class INetworkDownloadReply;
class INetworkManager;
class IOnlineIconDomain;
class KOnlineIconGetter;

// Owns one KOnlineIconGetter for each file, and the network add-on that they use. Owned by the online icon
// manager.
class KOnlineIconResLoader : public QObject, public IOnlineIconResLoader
{
    Q_OBJECT

public:
    explicit KOnlineIconResLoader(const QString& cacheDir);
    ~KOnlineIconResLoader() override;

    void load(const QString& names, QObject* receiver, const Callback& callback) override;
    bool isCacheValid(const QString& names) override;
    QString cacheKey(const QString& names) const override;

Q_SIGNALS:
    void notifyDownloadFinished(INetworkDownloadReply* reply);
    // Emitted when the network is available again.
    void networkRecovered();

private:
    QString addressOf(const QString& name) const;
    KOnlineIconGetter* getter(const QString& names);
    void watchNetwork();

    const QString m_cacheDir;
    const std::unique_ptr<IOnlineIconDomain> m_domain;
    std::unique_ptr<INetworkManager> m_network;
    std::shared_ptr<IKNetworkMonitor> m_monitor;  // null until a file has to be fetched
    QHash<QString, KOnlineIconGetter*> m_getters; // keyed by cache key; children of this object
};
