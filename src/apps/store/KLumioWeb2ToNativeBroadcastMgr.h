#pragma once

#include "platform/Export.h"

#include <QList>
#include <QObject>
#include <QPointer>
#include <QVariantMap>

namespace lumio::web2 {

// Passes events of the store's pages to objects that have registered for them. An object must have an
// invokable method with the event's name: void themeChosen(const QString& event, const QVariant& data). GUI
// thread only.
class CORVANE_EXPORT KLumioWeb2ToNativeBroadcastMgr : public QObject
{
    Q_OBJECT

public:
    static KLumioWeb2ToNativeBroadcastMgr& getInstance();

    // Registers a receiver for an event. If it is registered twice, it gets the event twice and must be
    // removed twice.
    void registerWeb2ToNativeEvent(const QString& event, QObject* receiver);
    void removeWeb2ToNativeEvent(const QString& event, QObject* receiver);
    // Sends an event. The receivers get it later, from the event loop.
    void broadcastNativeEvent(const QString& event, const QVariantMap& data);

private:
    struct Registration
    {
        QString event;
        QPointer<QObject> receiver;
    };

    QList<Registration> m_registrations;
};

} // namespace lumio::web2
