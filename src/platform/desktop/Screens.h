#pragma once

#include <QRect>

class QScreen;

namespace platform {

// The screen's place and size in its own pixels. Widgets see a smaller size where the screen is scaled.
QRect nativeGeometry(const QScreen* screen);

} // namespace platform
