#pragma once

#include "platform/Export.h"

#include <QList>
#include <QObject>
#include <QPointer>
#include <QVariantMap>

namespace lumio::web2 {

// Hands events of the store's pages to the objects that want them. An object has an invokable method of the
// event's name, which takes that name and the data: void themeChosen(const QString& event, const QVariant&
// data). GUI thread.
class CORVANE_EXPORT KLumioWeb2ToNativeBroadcastMgr : public QObject
{
    Q_OBJECT

public:
    static KLumioWeb2ToNativeBroadcastMgr& getInstance();

    // Whoever registers twice hears twice, and takes back one at a time.
    void registerWeb2ToNativeEvent(const QString& event, QObject* receiver);
    void removeWeb2ToNativeEvent(const QString& event, QObject* receiver);
    // They hear it later, from the event loop.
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
