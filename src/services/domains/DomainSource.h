#pragma once

#include "services/domains/DomainRecords.h"

#include <QByteArray>
#include <QHash>

// Services by name.
using DomainServices = QHash<QString, KDomainService>;

// How a configuration proves that nobody has changed it.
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

// Takes a signature off the data. False when it doesn't fit.
bool verifyConfigSign(const KDomainConfigSignInfo& signInfo, QByteArray& data);

// Reads the services of a configuration. False, with the services unchanged, when it isn't intact or has
// none.
bool parseDomainConfig(QByteArray data, bool isEncrypted, bool isVerified,
                       const KDomainConfigSignInfo& signInfo, bool keepsEmptyScheme,
                       DomainServices& services);

// The shortest time in seconds for which an application of the configuration takes it for fresh; 0: not said.
quint64 readCacheControl(const QString& path, bool isEncrypted);

// Where programs tell each other the digest of a cached configuration.
QString cacheSignKey(const QString& cacheFilePath);
