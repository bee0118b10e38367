#pragma once

#include "net/INetworkManager.h"

#include <QString>
#include <QVariantMap>

// What is known of a kept icon file, in the configuration centre under its cache key:
//   expireTime               until when the server isn't asked for a newer one, in seconds since 1970
//   Etag                     by which the server knows the file
//   data-zq-color-scheme     whether the drawing takes the skin's colours
//   data-zq-polymorphism     whether it says that it has several forms
using KOnlineIconCacheInfo = QVariantMap;

// Empty for an empty key.
KOnlineIconCacheInfo loadCacheInfo(const QString& key);
bool saveCacheInfo(const QString& key, const KOnlineIconCacheInfo& info);

// When the file of an answer with these headers has to be checked again; 0 for at once.
quint32 cacheExpireTime(const NetworkHeaders& headers);
