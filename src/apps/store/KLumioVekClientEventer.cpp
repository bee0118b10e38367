#include "apps/store/KLumioVekClientEventer.h"

#include "apps/store/KLumioWeb2Event.h"
#include "apps/store/KLumioWeb2ToNativeBroadcastMgr.h"

#include <QCoreApplication>

namespace lumio::web2 {

KLumioVekClientEventer& KLumioVekClientEventer::instance()
{
    static KLumioVekClientEventer eventer;
    return eventer;
}

void KLumioVekClientEventer::onWebBroadcastToNative(const QString& event, const QVariantMap& data)
{
    KLumioWeb2ToNativeBroadcastMgr::getInstance().broadcastNativeEvent(event, data);
}

void KLumioVekClientEventer::onVekPushUIEvent(const QString& type, const QVariantMap& data)
{
    if (!qApp)
        return;
    QVariantMap all = data;
    if (!all.contains("type"))
        all["type"] = type;
    KLumioWeb2Event event(QEvent::Type(KLumioWeb2Event::staticType()), "onVekPushUIEvent", all);
    QCoreApplication::sendEvent(qApp, &event);
}

} // namespace lumio::web2

#include "moc_KLumioVekClientEventer.cpp"
