#pragma once

#include "platform/LibraryFunction.h"

#include <QString>
#include <QVariant>

// The desktop's services on D-Bus, in the library corvane-dbus. It is loaded by the first call, because D-Bus
// needs eight other libraries.
namespace platform::bus {

extern "C" {

using Ask = void(const QString& interface, const QString& method, const QVariantMap& options,
                 QVariantMap& answer);
using ColorScheme = uint();
using IsScreenReaderOn = bool();
using ShowItem = bool(const QString& path);

// Calls the desktop's portal and waits for its result, which stays empty if there is none. A structure of
// numbers is returned as a QVariantList.
Q_DECL_EXPORT Ask corvane_askPortal;
// Returns the portal's setting "color-scheme", or 0 if there is no portal.
Q_DECL_EXPORT ColorScheme corvane_colorScheme;
// Returns whether the user has a screen reader. Qt learns it only in the event loop.
Q_DECL_EXPORT IsScreenReaderOn corvane_isScreenReaderOn;
// Shows the path's folder in the file manager and selects the path. Returns false if there is no file
// manager.
Q_DECL_EXPORT ShowItem corvane_showItem;
}

inline LibraryFunction<Ask> askPortal("libcorvane-dbus.so", "corvane_askPortal");
inline LibraryFunction<ColorScheme> colorScheme("libcorvane-dbus.so", "corvane_colorScheme");
inline LibraryFunction<IsScreenReaderOn> isScreenReaderOn("libcorvane-dbus.so", "corvane_isScreenReaderOn");
inline LibraryFunction<ShowItem> showItem("libcorvane-dbus.so", "corvane_showItem");

} // namespace platform::bus
