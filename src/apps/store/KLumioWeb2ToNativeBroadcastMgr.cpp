#include "apps/store/KLumioWeb2ToNativeBroadcastMgr.h"

#include <algorithm>

namespace lumio::web2 {

KLumioWeb2ToNativeBroadcastMgr& KLumioWeb2ToNativeBroadcastMgr::getInstance()
{
    static KLumioWeb2ToNativeBroadcastMgr manager;
    return manager;
}

void KLumioWeb2ToNativeBroadcastMgr::registerWeb2ToNativeEvent(const QString& event, QObject* receiver)
{
    const auto isGone = [](const Registration& registration) { return !registration.receiver; };
    m_registrations.erase(std::remove_if(m_registrations.begin(), m_registrations.end(), isGone),
                          m_registrations.end());
    if (!event.isEmpty() && receiver)
        m_registrations << Registration{event, receiver};
}

void KLumioWeb2ToNativeBroadcastMgr::removeWeb2ToNativeEvent(const QString& event, QObject* receiver)
{
    const auto found =
        std::find_if(m_registrations.begin(), m_registrations.end(), [&](const Registration& next) {
            return receiver && next.event == event && next.receiver == receiver;
        });
    if (found != m_registrations.end())
        m_registrations.erase(found);
}

void KLumioWeb2ToNativeBroadcastMgr::broadcastNativeEvent(const QString& event, const QVariantMap& data)
{
    for (const Registration& next : qAsConst(m_registrations)) {
        if (next.event == event && next.receiver)
            QMetaObject::invokeMethod(next.receiver, event.toUtf8(), Qt::QueuedConnection,
                                      Q_ARG(QString, event), Q_ARG(QVariant, data));
    }
}

} // namespace lumio::web2

#include "moc_KLumioWeb2ToNativeBroadcastMgr.cpp"
