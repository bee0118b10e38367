#pragma once

#include "platform/Export.h"
#include "services/cloud/KZarnIpcLoginCache.h"

#include <QVariantMap>

// Adds to the cloud service's login record what each program finds out by itself: the user's folders, the
// addresses of the service's pages, and the session as others may see it.
class CORVANE_EXPORT KIpcLoginInfo
{
public:
    static KIpcLoginInfo& getInstance();

    void makeIpcLoginInfo(KZarnIpcLoginCache& record) const;
    // By the names of the record's fields.
    static QVariantMap toVariantMap(const KZarnIpcLoginCache& record);

    QString makeUserInfo(const QString& userId) const;
    // Under the key that the product shares with the receiver; empty without one.
    QByteArray makeEncryptVekSid(const QByteArray& session) const;
    QString makeZarnUrl() const;
    QString makeVekHomeUrl() const;
    QString makeRomaingMode(const QString& userId) const;
    QString makeCachePath(const QString& userId) const;
    QString makeSyncFileRootPath(const QString& userId, const QString& userName,
                                 const QString& companyId) const;
    // With the cloud drive.
    QString getSyncFileRootPath(const QString& userId) const;

private:
    KIpcLoginInfo() = default;
};
