#pragma once

#include "platform/Export.h"

#include <QVariant>

namespace platform {

// Asks the desktop's portal for something that the user has a say in, and waits for the answer. Events are
// handled meanwhile, the user's input isn't. Empty when the user refuses or there is no portal.
CORVANE_TEST_EXPORT QVariantMap askDesktopPortal(const QString& interface, const QString& method,
                                                 const QVariantMap& options = {});

} // namespace platform
