/*
 * Produces the frosted wallpaper and keeps it in two places: shared memory for running programs
 * and a PNG file for a later start. A lookup in the memory comes first, and only a miss leads to
 * reading, frosting and storing the picture. The lock is held throughout, so that others who wait
 * for it can find the finished image.
 */
#include "ui/blur/BlurredWallpaper.h"

#include "platform/Diagnostics.h"
#include "platform/WholeFile.h"
#include "platform/desktop/Wallpaper.h"
#include "platform/krt/dirs.h"
#include "ui/blur/BackgroundEffects.h"
#include "ui/blur/KSharedMemory.h"

#include <QDateTime>

namespace gaussianblur {

namespace {

constexpr int LongestSide = 300;

QString cacheFile()
{
    return krt::dirs::diviveHome() + QStringLiteral("/cache/~095E201B-8E77-477C-9F55-F499A7B3D3AA.tmp");
}

void keepForNextStart(const QImage& image)
{
    // A failed write is only reported, since the image is already in the shared memory.
    QString error;
    if (!platform::writeWholeFile(
            cacheFile(), [&image](QIODevice& file) { return image.save(&file, "PNG"); }, &error))
        platform::report(platform::Severity::Warning, "blur",
                         "Unable to save the default background image: " + error);
}

} // namespace

void frost(QImage& image)
{
    KCompositeBlendingEffect colors;
    // Black rises to 227 and white falls to 240, so little contrast is left.
    colors.addEffect(std::make_unique<KLuminosityBlendingEffect>(QColor(240, 240, 240, 242)));
    colors.addEffect(std::make_unique<KSaturationEffect>(0.7));
    colors.apply(image);
    KBlurEffect(38).apply(image);
}

QImage blurredWallpaper(KSharedMemory& memory, bool isStale, qint64 changeTime,
                        const std::atomic<bool>& isStopping)
{
    const KSharedMemory::Lock lock(isStopping);
    if (!lock.isHeld())
        return {};
    if (isStale)
        memory.setStale();
    QImage image = memory.image(changeTime);
    if (!image.isNull() || isStopping)
        return image;
    // Taken before the picture is read, so that a change during the work counts as later than this
    // image.
    const qint64 time = QDateTime::currentMSecsSinceEpoch();
    image = platform::Wallpaper::picture(LongestSide);
    if (image.isNull() || isStopping)
        return {};
    frost(image);
    memory.setImage(image, time);
    keepForNextStart(image);
    return image;
}

QImage earlierWallpaper()
{
    const QImage image(cacheFile(), "PNG");
    return image.isNull() ? QImage(":/shared/placeholder/fake_gaussian_blur_bg.png") : image;
}

} // namespace gaussianblur
