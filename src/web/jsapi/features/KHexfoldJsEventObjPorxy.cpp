#include "web/jsapi/features/KHexfoldJsEventObjPorxy.h"

#include "services/remoteconfig/KTessel.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IMAVJSCore.h"
#include "web/jsapi/features/KHexfoldJsApiHandle.h"

void KHexfoldJsEventObjPorxy::watchModule(const JSContextEnv& page, const KJSVariant& callback,
                                          qint64 projectId, qint64 id)
{
    watch(page, callback, projectId, id, SLOT(onAddWatchEvent(qint64, qint64)));
}

void KHexfoldJsEventObjPorxy::watchGroup(const JSContextEnv& page, const KJSVariant& callback,
                                         qint64 projectId, qint64 groupId)
{
    watch(page, callback, projectId, groupId, SLOT(onSubscribedMoudleGroupUpdated(qint64, qint64)));
}

void KHexfoldJsEventObjPorxy::watch(const JSContextEnv& page, const KJSVariant& callback, qint64 projectId,
                                    qint64 id, const char* member)
{
    IMAVJSCore* const core = corvane::GetMAVJSCore();
    if (QObject* const life = core ? core->GetPage(page) : nullptr)
        new KHexfoldJsEventObjPorxy(page, callback, projectId, id, member, life);
}

KHexfoldJsEventObjPorxy::KHexfoldJsEventObjPorxy(const JSContextEnv& page, const KJSVariant& callback,
                                                 qint64 projectId, qint64 id, const char* member,
                                                 QObject* parent)
    : QObject(parent)
    , m_page(page)
    , m_callback(callback)
    , m_projectId(projectId)
    , m_id(id)
    , m_member(QString::fromLatin1(member))
{
    KTessel::getInstance()->addWatch(m_projectId, m_id, this, m_member);
}

KHexfoldJsEventObjPorxy::~KHexfoldJsEventObjPorxy()
{
    if (KTessel* const tessel = KTessel::getInstance())
        tessel->removeWatch(m_projectId, m_id, this, m_member);
}

void KHexfoldJsEventObjPorxy::onAddWatchEvent(qint64 projectId, qint64 id)
{
    tell("errormsg", KHexfoldJsApiHandle::moduleDataText(projectId, id));
}

void KHexfoldJsEventObjPorxy::onSubscribedMoudleGroupUpdated(qint64 projectId, qint64 groupId)
{
    tell("error_msg", KHexfoldJsApiHandle::mostApplicableText(projectId, groupId));
}

void KHexfoldJsEventObjPorxy::tell(const char* errorName, const QString& text) const
{
    const QVariantMap event = {{"code", true}, {errorName, QString()}, {"result", text}};
    if (IMAVJSCore* const core = corvane::GetMAVJSCore())
        core->CallFunction(m_page, m_callback, {jsValue(KJSApiUtil::convertQVariantMapToJsonString(event))});
}

#include "moc_KHexfoldJsEventObjPorxy.cpp"
