#include "platform/desktop/Screens.h"

#include <QScreen>

namespace platform {

QRect nativeGeometry(const QScreen* screen)
{
    // With scaling, Qt keeps a screen's place and divides its size.
    const QRect geometry = screen->geometry();
    return {geometry.topLeft(), geometry.size() * screen->devicePixelRatio()};
}

bool showSamePlace(const QScreen* one, const QScreen* other)
{
    const QRect first = nativeGeometry(one);
    const QRect second = nativeGeometry(other);
    // Rounding may let neighbours overlap by a pixel.
    return first.contains(second.center()) || second.contains(first.center());
}

} // namespace platform
