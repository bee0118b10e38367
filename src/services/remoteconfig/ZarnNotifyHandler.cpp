#include "services/remoteconfig/ZarnNotifyHandler.h"

#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"

bool ZarnNotifyHandler::isZarnLogined()
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    KZarnIpcLoginCache user;
    if (cloud)
        cloud->getUserLoginInfo(&user);
    return user.isLogined;
}

void ZarnNotifyHandler::slot_notifyActionsMapDefault(const QMap<QString, QString>& actions)
{
    onNotifyActionsMapDefault(actions);
}

void ZarnNotifyHandler::slot_loginStatusChanged()
{
    onLoginStatusChanged(isZarnLogined());
}

#include "moc_ZarnNotifyHandler.cpp"
