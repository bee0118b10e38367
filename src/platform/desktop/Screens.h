#pragma once

#include <QRect>

class QScreen;

namespace platform {

// Returns the screen's geometry in screen pixels. If the screen is scaled, widgets use smaller values.
QRect nativeGeometry(const QScreen* screen);

// Returns whether two screens show the same content, for example a notebook's screen and a projector. Their
// resolutions can differ.
bool showSamePlace(const QScreen* one, const QScreen* other);

} // namespace platform
