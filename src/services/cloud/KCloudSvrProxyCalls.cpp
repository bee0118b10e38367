#include "platform/krt/product.h"
#include "services/account/AccountClient.h"
#include "services/account/KAccountSdkProxy.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/IpcExports.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "services/cloud/KCloudSvrProxyPrivate.h"
#include "services/cloud/messages/CloudMessages.h"

using namespace corvane;
using namespace vek::zarn;

namespace {

bool asksForStatus()
{
    static const bool isOn =
        krt::product::getFuncSwitchState("supportSvrStatus", true, krt::product::KRTRegInfo());
    return isOn;
}

} // namespace

QString KCloudSvrProxy::asyncCall(const QString& method, const QStringList& arguments, QObject* receiver,
                                  const QString& member)
{
    if (d->isServedByDocumentCentre()) {
        IKdcSvrProxy* const centre = d->documentCentre();
        return centre ? centre->zarnAsyncCall(method, arguments, receiver, member) : QString();
    }
    initZarnIpc();
    return zarnipc::asyncCall(method, arguments, receiver, member);
}

QString KCloudSvrProxy::asynCallEx(const QString& method, const QGenericArgument& argument, QObject* receiver,
                                   const QString& member)
{
    if (d->isServedByDocumentCentre()) {
        IKdcSvrProxy* const centre = d->documentCentre();
        return centre ? centre->zarnAsyncCallEx(method, argument, receiver, member) : QString();
    }
    initZarnIpc();
    return zarnipc::asyncCallEx(method, argument, receiver, member);
}

bool KCloudSvrProxy::cancelCall(const QString& callId)
{
    initZarnIpc();
    return zarnipc::cancelCall(callId);
}

void KCloudSvrProxy::cmdNotify(const QString& command)
{
    initZarnIpc();
    if (zarnipc::checkRunning())
        asyncCall("cmdNotify", command.split(' '), nullptr, {});
    else
        zarnipc::startProcess(command, false);
}

QString KCloudSvrProxy::changeContentSearchStatus(bool isOn, QObject* receiver, const QString& member)
{
    ChangeContentSearchStatusArg argument;
    argument.status = isOn ? 1 : 0;
    return asynCallEx("changeContentSearchStatus", Q_ARG(ChangeContentSearchStatusArg, argument), receiver,
                      member);
}

QString KCloudSvrProxy::getContentSearchStatus(QObject* receiver, const QString& member)
{
    return asynCallEx("getContentSearchStatus", Q_ARG(GetContentSearchStatusArg, GetContentSearchStatusArg()),
                      receiver, member);
}

void KCloudSvrProxy::updateWorkspaceStatus()
{
    GetWorkspaceStatusArg argument;
    argument.statusList = {"active"};
    argument.fields = "name,role_id,logo,file_corp_icon";
    argument.extraParam["withPrivate"] = "true";
    asynCallEx("getWorkspaceStatus", Q_ARG(GetWorkspaceStatusArg, argument), this, {});
}

void KCloudSvrProxy::getSanboxCloudCacheSize(const QStringList& fileIdWhiteList)
{
    d->callSandboxCache("getSanboxCloudCacheSize", fileIdWhiteList, "onSanboxCloudCacheSize");
}

void KCloudSvrProxy::clearSanboxCloudCache(const QStringList& fileIdWhiteList)
{
    d->callSandboxCache("clearSanboxCloudCache", fileIdWhiteList, "onClearSanboxCloudCache");
}

void KCloudSvrProxy::Private::callSandboxCache(const QString& method, const QStringList& fileIdWhiteList,
                                               const QString& member)
{
    KCloudSvrProxy* const hosts = cloudService();
    KZarnIpcLoginCache user;
    (hosts ? hosts : &q)->getUserLoginInfo(&user);
    ZarnIpcArg argument;
    argument.method = method.toStdString();
    argument.argMap = {{"userId", user.userID.toStdString()},
                       {"fileIdWhiteList", fileIdWhiteList.join(',').toStdString()}};
    q.asynCallEx("zarnIpcCall", Q_ARG(ZarnIpcArg, argument), &q, member);
}

void KCloudSvrProxy::onSanboxCloudCacheSize(bool ok, const QString&, const ZarnIpcResult& result)
{
    if (!ok || result.code != 0)
        return;
    const auto size = result.resultMap.find("size");
    Q_EMIT sigGetSanboxCloudCacheSize(size == result.resultMap.end() ? QString()
                                                                     : QString::fromStdString(size->second));
}

void KCloudSvrProxy::onClearSanboxCloudCache(bool ok, const QString&, const ZarnIpcResult& result)
{
    if (ok && result.code == 0)
        Q_EMIT sigClearSanboxCloudCache("0");
}

void KCloudSvrProxy::uploadUserJobID(int jobId)
{
    asyncCall("uploadJobID", {QString::number(jobId)}, nullptr, {});
}

bool KCloudSvrProxy::initZarnIpcStatusMgr()
{
    d->hasStatusMgr = d->hasStatusMgr || zarnipc::statusMgrInit(this);
    return d->hasStatusMgr;
}

QObject* KCloudSvrProxy::zarnIpcStatusMgr()
{
    if (!asksForStatus())
        return nullptr;
    initZarnIpcStatusMgr();
    return zarnipc::statusMgr();
}

bool KCloudSvrProxy::requestZarnStatusInfo(const QString& name, const QPointer<QObject>& receiver,
                                           const QString& member, int kind, const QVariantMap& parameters)
{
    return asksForStatus() && initZarnIpcStatusMgr() &&
           zarnipc::requestStatusInfo(name, receiver, member, kind, parameters);
}

void KCloudSvrProxy::startZarnProcess(const QString& commandLine, bool flag)
{
    initZarnIpc();
    zarnipc::startProcess(commandLine, flag);
}

QString KCloudSvrProxy::getCoopHostName()
{
    initZarnIpc();
    return zarnipc::coopHostName();
}

QString KCloudSvrProxy::getCoopLoginHostName()
{
    initZarnIpc();
    return zarnipc::coopLoginHostName();
}

bool KCloudSvrProxy::notifyEnterpriseTeamCreated(const QString& source)
{
    const kacctoutsdk::KAccountSdkProxy* const sdk = accountSdk();
    kacctoutsdk::IAccountService* const service =
        sdk && sdk->isEnable("cloudsvr") ? sdk->getAccountService() : nullptr;
    kacctoutsdk::IEnterpriseTeam* const teams = service ? service->enterpriseTeam() : nullptr;
    if (!teams)
        return false;
    teams->notifyCreated({{"source", source}});
    return true;
}
