#pragma once

#include "platform/Export.h"
#include "services/cloud/KZarnIpcLoginCache.h"

#include <QVariantMap>

// Adds data that each program determines itself to the cloud service's record of the sign-in: the user's
// folders, the addresses of the service's pages, and the session in a form that other components may see.
class CORVANE_EXPORT KIpcLoginInfo
{
public:
    static KIpcLoginInfo& getInstance();

    void makeIpcLoginInfo(KZarnIpcLoginCache& record) const;
    // Does the same as makeIpcLoginInfo(), but chooses folders only for a new user. Use it for records that
    // are requested often.
    void readIpcLoginInfo(KZarnIpcLoginCache& record) const;
    // Returns the record's members, keyed by their names.
    static QVariantMap toVariantMap(const KZarnIpcLoginCache& record);

    QString makeUserInfo(const QString& userId) const;
    // Returns the session, encrypted with the key that the product shares with the receiver, or an empty
    // array if there is no key.
    QByteArray makeEncryptVekSid(const QByteArray& session) const;
    QString makeZarnUrl() const;
    QString makeVekHomeUrl() const;
    QString makeRomaingMode(const QString& userId) const;
    QString makeCachePath(const QString& userId) const;
    QString makeSyncFileRootPath(const QString& userId, const QString& userName,
                                 const QString& companyId) const;
    // Returns the root of the user's files in the cloud drive.
    QString getSyncFileRootPath(const QString& userId) const;

private:
    KIpcLoginInfo() = default;

    void addValues(KZarnIpcLoginCache& record) const;
    void addFolders(KZarnIpcLoginCache& record) const;
    void makeFolders(KZarnIpcLoginCache& record) const;
};
