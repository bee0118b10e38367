#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariantMap>

namespace lumio::web2 {

// Receives events of the store's pages, and sends events of the host's user interface as a KLumioWeb2Event to
// the application object.
class CORVANE_EXPORT KLumioVekClientEventer : public QObject
{
    Q_OBJECT

public:
    static KLumioVekClientEventer& instance();

    void onWebBroadcastToNative(const QString& event, const QVariantMap& data);
    // Sends an event of the user interface. Returns after the event has been handled. Adds `type` to `data`
    // unless that contains a type.
    void onVekPushUIEvent(const QString& type, const QVariantMap& data);

private:
    KLumioVekClientEventer() = default;
};

} // namespace lumio::web2
