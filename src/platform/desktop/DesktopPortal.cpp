/*
 * Passes a request to the D-Bus library and returns the map that it fills.
 */
#include "platform/desktop/DesktopPortal.h"

#include "platform/desktop/DesktopBus.h"

namespace platform {

QVariantMap askDesktopPortal(const QString& interface, const QString& method, const QVariantMap& options)
{
    QVariantMap answer;
    bus::askPortal(interface, method, options, answer);
    return answer;
}

} // namespace platform
