#pragma once

#include "net/INetworkManager.h"

#include <QString>
#include <QVariantMap>

// Information about a cached icon file, stored in the configuration centre under its cache key:
//   expireTime            when to check for a newer file, in seconds since 1970
//   Etag                  the server's version of the file
//   data-zq-color-scheme  whether the image uses the skin's colours
//   data-zq-polymorphism  whether the image contains several forms
using KOnlineIconCacheInfo = QVariantMap;

// Returns an empty map if `key` is empty.
KOnlineIconCacheInfo loadCacheInfo(const QString& key);
bool saveCacheInfo(const QString& key, const KOnlineIconCacheInfo& info);

// Returns when to check the file again, according to the response's headers, or 0 if immediately.
quint32 cacheExpireTime(const NetworkHeaders& headers);
