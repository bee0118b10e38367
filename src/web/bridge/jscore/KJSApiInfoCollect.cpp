/*
 * Gathers a JSON record for each call that is reported to it and posts them all together as one
 * usage event. The constructor ties the report to the end of the application, so callers only add
 * records. A mutex guards the list, which both functions lock for their whole duration.
 */
#include "web/bridge/jscore/KJSApiInfoCollect.h"

#include "core/UsageEvents.h"
#include "platform/PerApplication.h"

#include <QJsonDocument>
#include <QJsonObject>

KJSApiInfoCollect* KJSApiInfoCollect::instance()
{
    return perApplication<KJSApiInfoCollect>();
}

KJSApiInfoCollect::KJSApiInfoCollect(QObject* parent)
    : QObject(parent)
{
    // aboutToQuit() is emitted when the main event loop ends, while the application object still
    // exists.
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
            &KJSApiInfoCollect::reportApiUseInfo);
}

void KJSApiInfoCollect::collectApiInfo(const QString& groupName, const QString& apiName, bool hasDefaultAuth,
                                       bool isAllowed)
{
    const std::lock_guard lock(m_mutex);
    m_apiList.append(QJsonObject{{"groupName", groupName},
                                 {"apiName", apiName},
                                 {"apiHasDefAuth", hasDefaultAuth},
                                 {"authResult", isAllowed}});
}

void KJSApiInfoCollect::reportApiUseInfo()
{
    const std::lock_guard lock(m_mutex);
    // A session without recorded calls sends no event.
    if (m_apiList.isEmpty())
        return;
    const QJsonDocument use(QJsonObject{{"apiList", m_apiList}});
    corvane::postUsageEvent(
        "corvane_kpluginmgr_jsapi_source",
        {{"event_version", "1.0"}, {"api_use_info", QString::fromUtf8(use.toJson(QJsonDocument::Compact))}});
}
