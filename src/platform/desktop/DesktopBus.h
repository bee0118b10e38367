#pragma once

#include "platform/LibraryFunction.h"

#include <QString>
#include <QVariant>

// The desktop's services on D-Bus, in the library corvane-dbus: it is loaded with the first call, since D-Bus
// brings eight further libraries.
namespace platform::bus {

extern "C" {

using Ask = void(const QString& interface, const QString& method, const QVariantMap& options,
                 QVariantMap& answer);
using ColorScheme = uint();
using ShowItem = bool(const QString& path);

// Asks the desktop's portal and waits for the answer, which stays empty if there is none. A structure of
// numbers arrives as a QVariantList.
Q_DECL_EXPORT Ask corvane_askPortal;
// Returns the portal's setting "color-scheme", or 0 if there is no portal.
Q_DECL_EXPORT ColorScheme corvane_colorScheme;
// Has the file manager show the path's folder with the path selected. Returns false if there is no file manager.
Q_DECL_EXPORT ShowItem corvane_showItem;
}

inline LibraryFunction<Ask> askPortal("libcorvane-dbus.so", "corvane_askPortal");
inline LibraryFunction<ColorScheme> colorScheme("libcorvane-dbus.so", "corvane_colorScheme");
inline LibraryFunction<ShowItem> showItem("libcorvane-dbus.so", "corvane_showItem");

} // namespace platform::bus
