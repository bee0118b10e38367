#include "ui/icons/IconPictures.h"

#include "ui/icons/SvgIconEngine.h"

bool hasPicture(const QIcon& icon)
{
    // Qt's own SVG icons don't list sizes.
    return !icon.availableSizes().isEmpty() || !icon.actualSize(QSize(16, 16)).isEmpty();
}

QPixmap iconPixels(const QIcon& icon, const QSize& pixels, QIcon::Mode mode)
{
    QIconEngine* const engine = SvgIconEngine::behind(icon);
    return engine ? engine->pixmap(pixels, mode, QIcon::Off) : QPixmap();
}
