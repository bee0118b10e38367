#pragma once

#include "services/domains/DomainRecords.h"

#include <QByteArray>
#include <QHash>

// Services, keyed by name.
using DomainServices = QHash<QString, KDomainService>;

// The protection of a domain configuration against changes.
struct KDomainConfigSignInfo
{
    enum Mode {
        Unsigned = 0,
        Digest = 1,  // sign is the MD5 digest of the bytes
        Trailer = 2, // the bytes end with the maker's signature
    };

    Mode mode = Unsigned;
    QString sign = {};
};

// Verifies and removes the signature of `data`. Returns false if it isn't valid.
bool verifyConfigSign(const KDomainConfigSignInfo& signInfo, QByteArray& data);

// Reads the services of a configuration. If it isn't valid or has no services, returns false and leaves
// `services` unchanged.
bool parseDomainConfig(QByteArray data, bool isEncrypted, bool isVerified,
                       const KDomainConfigSignInfo& signInfo, bool keepsEmptyScheme,
                       DomainServices& services);

// Returns for how many seconds a copy of the configuration is valid: the shortest time that any of its
// applications defines, or 0 if none does.
quint64 readCacheControl(const QString& path, bool isEncrypted);

// Returns the settings key under which programs share the digest of a cached configuration.
QString cacheSignKey(const QString& cacheFilePath);
