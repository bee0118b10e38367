#pragma once

#include "core/AddOnFunction.h"
#include "core/KLibraries.h"
#include "platform/krt/krt.h"

#include <QMap>
#include <QStringList>

class INetworkManager;

// The functions of the network add-on.
extern "C" {
Q_DECL_EXPORT void EnableDnshkDetour();
Q_DECL_EXPORT void _krpt_RemoveDnsResolverHook();
Q_DECL_EXPORT void KDnsPluginLoadFinished(const QString& folder);
Q_DECL_EXPORT void SetDnsServerIp(const QString& address);
Q_DECL_EXPORT void StartBestDnsBind(const QString& key);
// Returns immediately, and then sorts each host's addresses by speed.
Q_DECL_EXPORT void StartSpecifyHostBestDnsBind(const QString& key,
                                               const QMap<QString, QStringList>& addresses);
Q_DECL_EXPORT void SwitchToNextConnectivityIpAsync(const QString& host);
Q_DECL_EXPORT void SwitchToNextIp(const QString& host, QString& address);
Q_DECL_EXPORT void DnsBindQuit();
// Creates a manager, which the caller owns. The strings aren't used.
Q_DECL_EXPORT void createNetworkManager(const QString&, const QString&, const QString&, const QString&,
                                        INetworkManager*& manager);
}

// The network add-on, which has more information about the network than the system provides.
namespace networkaddon {

inline QString path()
{
    return "./addons/knetwork/" + krt::getLibFileName("knetwork");
}

inline bool load()
{
    KLibraries* libraries = KLibraries::getInstance();
    return libraries && libraries->load(path(), QString());
}

// Calls a function of the loaded add-on by name. Does nothing if it doesn't exist.
template<typename Function, typename... Arguments>
void call(const char* name, Arguments&&... arguments)
{
    KLibraries* libraries = KLibraries::getInstance();
    const QSharedPointer<QLibrary> library = libraries ? libraries->itemref(path()) : nullptr;
    if (const auto function = corvane::functionOf<Function*>(library, name))
        function(arguments...);
}

} // namespace networkaddon
