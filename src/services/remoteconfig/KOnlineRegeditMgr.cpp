#include "services/remoteconfig/KOnlineRegeditMgr.h"

#include "services/remoteconfig/KRunableOnlineRegedit.h"
#include "services/telemetry/KDcInfoC.h"

#include <QThreadPool>

static const QString Prefix = QStringLiteral("regeditmac://");

KOnlineRegeditMgr* KOnlineRegeditMgr::instance()
{
    static KOnlineRegeditMgr only;
    return &only;
}

bool KOnlineRegeditMgr::isOnlineUpdateRegedit(const QString& message)
{
    return message.startsWith(Prefix);
}

void KOnlineRegeditMgr::applyOnlineUpdateRegedit(const QString& message, const QString& messageId)
{
    QThreadPool::globalInstance()->start(new KRunableOnlineRegedit(message.mid(Prefix.size())));
    if (KDcInfoC* const reports = KDcInfoC::instance())
        reports->postGeneralEvent("startpage_msgpush_success", KDcInfoC::Values{{"msg_id", messageId}});
}
