#pragma once

#include <QRect>

class QScreen;

namespace platform {

// The screen's place and size in its own pixels. Widgets see a smaller size where the screen is scaled.
QRect nativeGeometry(const QScreen* screen);

// Returns whether two screens show the same place, as a projector does that repeats a notebook's screen,
// perhaps in another resolution.
bool showSamePlace(const QScreen* one, const QScreen* other);

} // namespace platform
