/*
 * Forwards the two notification slots to the virtual methods of a subclass. The login signal
 * brings no state, so the current one is queried from cloudLogin().
 */
#include "services/remoteconfig/ZarnNotifyHandler.h"

#include "services/cloud/CloudClient.h"
#include "services/cloud/KZarnIpcLoginCache.h"

bool ZarnNotifyHandler::isZarnLogined()
{
    return corvane::cloudLogin().isLogined;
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
