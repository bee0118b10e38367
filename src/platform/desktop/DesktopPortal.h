#pragma once

#include "platform/Export.h"

#include <QVariant>

namespace platform {

// Asks the desktop's portal for something that needs the user's consent, and waits for the result. Handles
// events meanwhile, except for the user's input. If the user refuses or there is no portal, returns an empty
// map.
CORVANE_TEST_EXPORT QVariantMap askDesktopPortal(const QString& interface, const QString& method,
                                                 const QVariantMap& options = {});

} // namespace platform
