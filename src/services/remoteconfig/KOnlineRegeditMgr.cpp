#include "services/remoteconfig/KOnlineRegeditMgr.h"

#include "core/UsageEvents.h"
#include "services/remoteconfig/KRunableOnlineRegedit.h"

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
    corvane::postUsageEvent("startpage_msgpush_success", {{"msg_id", messageId}});
}
