#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariantMap>

namespace lumio::web2 {

// Where events of the store's pages come in, and those of the host's user interface go out: as a
// KLumioWeb2Event to the application object.
class CORVANE_EXPORT KLumioVekClientEventer : public QObject
{
    Q_OBJECT

public:
    static KLumioVekClientEventer& instance();

    void onWebBroadcastToNative(const QString& event, const QVariantMap& data);
    // Whoever listens has heard it when this returns. The data get the type unless they name one.
    void onVekPushUIEvent(const QString& type, const QVariantMap& data);

private:
    KLumioVekClientEventer() = default;
};

} // namespace lumio::web2
