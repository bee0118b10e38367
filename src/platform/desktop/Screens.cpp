#include "platform/desktop/Screens.h"

#include <QScreen>

namespace platform {

QRect nativeGeometry(const QScreen* screen)
{
    // If a screen is scaled, Qt divides its size, but not its position.
    const QRect geometry = screen->geometry();
    return {geometry.topLeft(), geometry.size() * screen->devicePixelRatio()};
}

bool showSamePlace(const QScreen* one, const QScreen* other)
{
    const QRect first = nativeGeometry(one);
    const QRect second = nativeGeometry(other);
    // Because of rounding, neighbouring screens can overlap by a pixel.
    return first.contains(second.center()) || second.contains(first.center());
}

} // namespace platform
