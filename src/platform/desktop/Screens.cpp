#include "platform/desktop/Screens.h"

#include <QScreen>

namespace platform {

QRect nativeGeometry(const QScreen* screen)
{
    // With scaling, Qt keeps a screen's place and divides its size.
    const QRect geometry = screen->geometry();
    return {geometry.topLeft(), geometry.size() * screen->devicePixelRatio()};
}

} // namespace platform
