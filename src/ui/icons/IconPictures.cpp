#include "ui/icons/IconPictures.h"

#include "ui/icons/KIconEngine.h"
#include "ui/icons/SvgIconEngine.h"

bool hasPicture(const QIcon& icon)
{
    // Qt's own SVG icons don't list sizes.
    return !icon.availableSizes().isEmpty() || !icon.actualSize(QSize(16, 16)).isEmpty();
}

QPixmap iconPixels(const QIcon& icon, const QSize& pixels, QIcon::Mode mode)
{
    QIconEngine* engine = SvgIconEngine::behind(icon);
    if (auto* const themed = dynamic_cast<KIconEngine*>(engine))
        engine = themed->load() ? SvgIconEngine::behind(themed->icon()) : nullptr;
    // Painted by a copy, because an icon stores its pixmaps, and pages can request any number of sizes.
    const std::unique_ptr<QIconEngine> copy(dynamic_cast<SvgIconEngine*>(engine) ? engine->clone() : nullptr);
    if (copy)
        engine = copy.get();
    return engine ? engine->pixmap(pixels, mode, QIcon::Off) : QPixmap();
}
