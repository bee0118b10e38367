#pragma once

#include "platform/Export.h"

#include <QString>
#include <QUrl>

// The addresses of the services for plug-ins. They consist of the domain manager's addresses and the paths
// for this product; the user's settings can override some of them. Functions with a parameter refresh store
// the address and determine it again only if refresh is true. Thread-safe.
namespace kpluginurlutil {

// Returns the path of the document with the current version of the plug-in data.
CORVANE_EXPORT QString probeUrlPath(bool refresh);
// Returns the address of the service that chooses a user's instances of plug-ins.
CORVANE_EXPORT QUrl idsUrl(bool refresh);
// Returns the address of the service that says whether a plug-in may be downloaded now.
CORVANE_EXPORT QUrl flowControlQueryUrl(bool refresh);
// Returns the address that results of downloads are reported to.
CORVANE_EXPORT QUrl flowControlReportUrl(bool refresh);
// Returns the address of the rules for downloads while the user is idle.
CORVANE_EXPORT QUrl idlePolicyUrl(bool refresh);

// Returns the main host for plug-in lists. If it can't be reached, use channelCdnSlaveDomain1() and so on.
CORVANE_EXPORT QString channelCdnMasterDomain(bool refresh);
CORVANE_EXPORT QString channelCdnSlaveDomain1(bool refresh);
CORVANE_EXPORT QString channelCdnSlaveDomain2(bool refresh);
CORVANE_EXPORT QString channelCdnSlaveDomain3(bool refresh);

// Returns the main host for plug-in packages. If it can't be reached, use pluginPackageCdnDomain1() and so
// on.
CORVANE_EXPORT QString pluginPackageMasterDomain(bool refresh);
CORVANE_EXPORT QString pluginPackageCdnDomain1(bool refresh);
CORVANE_EXPORT QString pluginPackageCdnDomain2(bool refresh);
CORVANE_EXPORT QString pluginPackageCdnDomain3(bool refresh);

// Returns whether packages and requests about them use HTTPS even if their address begins with "http:".
CORVANE_EXPORT bool isPluginForceHttps();

// Returns the address of idsUrl() for a user, who needn't be the current one, or an empty address if userKey
// is empty. Determined again with each call.
CORVANE_EXPORT QUrl idsUrlFromCache(const QString& userKey);
// Returns the host of channelCdnMasterDomain() for a user, or an empty string if userKey is empty.
CORVANE_EXPORT QString channelCdnMasterDomainFromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnSlaveDomain1FromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnSlaveDomain2FromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnSlaveDomain3FromCache(const QString& userKey);

} // namespace kpluginurlutil
