#include "platform/desktop/Screens.h"

#include "platform/desktop/WindowPlacement.h"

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
    // On Wayland, the position is divided like the size.
    const bool isScaled = !canPlaceWindows();
    const QRect first = isScaled ? one->geometry() : nativeGeometry(one);
    const QRect second = isScaled ? other->geometry() : nativeGeometry(other);
    // Because of rounding, neighbouring screens can overlap by a pixel.
    return first.contains(second.center()) || second.contains(first.center());
}

} // namespace platform
