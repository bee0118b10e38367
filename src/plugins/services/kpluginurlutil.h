#pragma once

#include "platform/Export.h"

#include <QString>
#include <QUrl>

// Where the services around plug-ins answer: the domain manager's addresses with the paths that belong to
// this product, some of which the user's settings override. What takes "refresh" is worked out once and kept
// until someone asks for it anew. All of it may be asked from any thread.
namespace kpluginurlutil {

// Of the version document and of the service that knows which plug-ins there are.
CORVANE_EXPORT QString probeUrlPath(bool refresh);
CORVANE_EXPORT QUrl idsUrl(bool refresh);
// How many may fetch a plug-in at once, and what was fetched.
CORVANE_EXPORT QUrl flowControlQueryUrl(bool refresh);
CORVANE_EXPORT QUrl flowControlReportUrl(bool refresh);
// What is fetched while nobody works.
CORVANE_EXPORT QUrl idlePolicyUrl(bool refresh);

// Hosts that serve plug-in lists, the first choice first.
CORVANE_EXPORT QString channelCdnMasterDomain(bool refresh);
CORVANE_EXPORT QString channelCdnSlaveDomain1(bool refresh);
CORVANE_EXPORT QString channelCdnSlaveDomain2(bool refresh);
CORVANE_EXPORT QString channelCdnSlaveDomain3(bool refresh);

// Hosts that serve plug-in packages.
CORVANE_EXPORT QString pluginPackageMasterDomain(bool refresh);
CORVANE_EXPORT QString pluginPackageCdnDomain1(bool refresh);
CORVANE_EXPORT QString pluginPackageCdnDomain2(bool refresh);
CORVANE_EXPORT QString pluginPackageCdnDomain3(bool refresh);

// Whether packages and questions about them take https where their address says http.
CORVANE_EXPORT bool isPluginForceHttps();

// The same for a user, who needn't be the current one; empty without a user. They are worked out each time.
CORVANE_EXPORT QUrl idsUrlFromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnMasterDomainFromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnSlaveDomain1FromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnSlaveDomain2FromCache(const QString& userKey);
CORVANE_EXPORT QString channelCdnSlaveDomain3FromCache(const QString& userKey);

} // namespace kpluginurlutil
