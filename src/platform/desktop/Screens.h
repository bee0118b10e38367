#pragma once

#include "platform/Export.h"

#include <QRect>

class QScreen;

namespace platform {

// The screen's place and size in its own pixels. Widgets see a smaller size where the screen is scaled.
CORVANE_EXPORT QRect nativeGeometry(const QScreen* screen);

} // namespace platform
