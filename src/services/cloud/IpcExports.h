#pragma once

#include "services/cloud/KZarnIpcLoginCache.h"

#include <QGenericArgument>
#include <QPointer>
#include <QVariantMap>

#include <string>

struct KRpcResponse;

// The functions of the two add-ons that communicate with the cloud service's process. Call them like ordinary
// functions. Without their add-on, they do nothing and return an empty value, false or null.
namespace corvane {

// Returns a function of the add-on "zarnipc", or null without the add-on, which the first call loads.
QFunctionPointer zarnIpcFunction(const char* name);
// Returns a function of the add-on "kdcipc", or null without the add-on, which the first call loads.
QFunctionPointer kdcIpcFunction(const char* name);

template<QFunctionPointer (*find)(const char* name), typename Signature>
struct IpcExport;

template<QFunctionPointer (*find)(const char* name), typename Result, typename... Arguments>
struct IpcExport<find, Result(Arguments...)>
{
    using Function = Result (*)(Arguments...);
    const char* const name;

    bool isThere() const { return find(name) != nullptr; }
    Result operator()(Arguments... arguments) const
    {
        const auto function = reinterpret_cast<Function>(find(name));
        return function ? function(arguments...) : Result();
    }
};

template<typename Signature>
using ZarnIpcExport = IpcExport<zarnIpcFunction, Signature>;
template<typename Signature>
using KdcIpcExport = IpcExport<kdcIpcFunction, Signature>;

// The types of the functions. Defined only here, and used by the add-ons too.
using AsyncCall = QString(const QString& method, const QStringList& arguments, QObject* receiver,
                          const QString& member);
using AsyncCallEx = QString(const QString& method, const QGenericArgument& argument, QObject* receiver,
                            const QString& member);

namespace zarnipc {

inline constexpr ZarnIpcExport<void(bool isPackagedApp)> init{"ZarnIpcInit"};
inline constexpr ZarnIpcExport<bool()> initAccount{"ZarnIpcInitAccount"};
inline constexpr ZarnIpcExport<void()> free{"ZarnIpcFree"};
inline constexpr ZarnIpcExport<QObject*()> eventObject{"ZarnIpcEventObject"};
inline constexpr ZarnIpcExport<AsyncCall> asyncCall{"ZarnIpcAsynCall"};
inline constexpr ZarnIpcExport<AsyncCallEx> asyncCallEx{"ZarnIpcAsynCallEx"};
inline constexpr ZarnIpcExport<bool(const QString& callId)> cancelCall{"ZarnIpcCancelCall"};
inline constexpr ZarnIpcExport<bool()> checkAutoLogin{"ZarnIpcCheckAutoLogin"};
inline constexpr ZarnIpcExport<bool()> checkLogined{"ZarnIpcCheckZarnLogined"};
inline constexpr ZarnIpcExport<bool()> checkRunning{"ZarnIpcCheckZarnRunning"};
inline constexpr ZarnIpcExport<bool()> isNeedAutoLogin{"ZarnIpcIsNeedAutoLogin"};
inline constexpr ZarnIpcExport<KZarnIpcLoginCache*()> loginCache{"ZarnIpcLoginCache"};
inline constexpr ZarnIpcExport<KZarnIpcLoginCache*()> lastLoginCache{"ZarnIpcLastLoginCache"};
inline constexpr ZarnIpcExport<KCompanyInfoCache*()> companyCache{"ZarnIpcCompanyCache"};
inline constexpr ZarnIpcExport<KRpcResponse*()> responseLoginInfo{"ZarnIpcResponseLoginInfo"};
inline constexpr ZarnIpcExport<QString()> coopHostName{"ZarnIpcGetCoopHostName"};
inline constexpr ZarnIpcExport<QString()> coopLoginHostName{"ZarnIpcGetCoopLoginHostName"};
inline constexpr ZarnIpcExport<void(const QString& commandLine, bool)> startProcess{
    "ZarnIpcStartZarnProcess"};
inline constexpr ZarnIpcExport<void()> updateLoginStatus{"ZarnIpcUpdateLoginStatus"};
inline constexpr ZarnIpcExport<bool(QObject* proxy)> statusMgrInit{"ZarnIpcStatusMgrInit"};
inline constexpr ZarnIpcExport<QObject*()> statusMgr{"ZarnIpcStatusMgr"};
inline constexpr ZarnIpcExport<bool(const QString& name, const QPointer<QObject>& receiver,
                                    const QString& member, int kind, const QVariantMap& parameters)>
    requestStatusInfo{"ZarnIpcRequestStatusInfo"};

} // namespace zarnipc

namespace kdcipc {

inline constexpr KdcIpcExport<QObject*()> instance{"KdcIpcInstance"};
inline constexpr KdcIpcExport<QString(const QString& method, const std::string& bytes, QObject* receiver,
                                      const QString& member)>
    asyncCall{"KdcAsyncCall"};
inline constexpr KdcIpcExport<AsyncCall> zarnAsyncCall{"ZarnAsyncCall"};
inline constexpr KdcIpcExport<AsyncCallEx> zarnAsyncCallEx{"ZarnAsyncCallEx"};
inline constexpr KdcIpcExport<KdcLoginCache*()> loginCache{"GetKdcLoginCache"};
inline constexpr KdcIpcExport<KCompanyInfoCache*()> companyCache{"GetKdcCompanyCache"};
inline constexpr KdcIpcExport<bool()> checkIsLogined{"KdcCheckIsLogined"};
inline constexpr KdcIpcExport<bool()> checkIsRunning{"KdcCheckDocCenterRunning"};
inline constexpr KdcIpcExport<void(const QString& commandLine)> startProcess{"KdcStartDocCenterProcess"};

} // namespace kdcipc

} // namespace corvane

// The function of the add-on "zarnipc" that finds all others by name.
extern "C" Q_DECL_EXPORT QFunctionPointer getZarnIpcFunc(const char* name);
// The function of the add-on "kdcipc" that finds all others by name.
extern "C" Q_DECL_EXPORT QFunctionPointer GetKdcIpcFuncAddr(const char* name);
