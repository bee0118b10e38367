/*
 * Finds a theme image that suits the screen's scale and resizes it if the scales differ. Each pass
 * walks from the screen's scale, kept within the limits, up to the maximum. If no image exists
 * there, the maximum is lowered by a step and the walk is repeated. The caller's fallback is
 * returned when the passes run out.
 */
#include "ui/draw/KDrawHelperTheme.h"

#include "ui/draw/Scaling.h"

#include <algorithm>

namespace {

constexpr double DefaultStep = 0.25;
constexpr int MaximumPasses = 6;

// Returns the factor in percent, as a whole number. The small addend prevents 1.15 from becoming 114.
int toPercent(double factor)
{
    return int(factor * 100 + 1e-6);
}

QString nameWithScale(const QString& name, double scale)
{
    return QStringLiteral("%1-%2x").arg(name, QString::number(scale, 'f', 2));
}

} // namespace

QImage KDrawHelper::getAutoScaledImageFromTheme(const QString& themeClass, const QString& name, double* scale,
                                                Qt::AspectRatioMode mode,
                                                std::function<QString(const QString&, double)>&& nameForScale,
                                                double minimumScale, double maximumScale, double step,
                                                const QImage& fallback)
{
    if (!hasThemeImage(themeClass))
        return fallback;
    if (themeClass.isEmpty() || name.isEmpty())
        return getImageFromTheme(themeClass, name, fallback);
    if (!nameForScale)
        nameForScale = nameWithScale;
    // A smaller step could become 0 percent, and the loop below would never advance. The negated
    // comparison also catches NaN.
    if (!(step >= 0.01))
        step = DefaultStep;

    const double screenScale = Scaling::dpi();
    // With a maximum and a screen scale of 2 and a step of 0.25, the passes try 2, 1.75, 1.5,
    // 1.25, 1 and 0.75.
    for (int pass = 0; pass < MaximumPasses; ++pass) {
        const double start = std::max(minimumScale, std::min(screenScale, maximumScale));
        for (int percent = toPercent(start); percent <= toPercent(maximumScale); percent += toPercent(step)) {
            const double imageScale = percent / 100.0;
            const QString imageName = nameForScale(name, imageScale);
            const QImage image = getImageFromTheme(themeClass, imageName, QImage());
            if (image.isNull())
                continue;
            if (scale)
                *scale = imageScale;
            if (qFuzzyCompare(imageScale, screenScale))
                return image;
            // An image of 64 x 32 pixels for scale 2 becomes 48 x 24 on a screen with scale 1.5.
            // The lowered limits can reach 0 percent, which must not be used as a divisor.
            const double height = percent > 0 ? image.height() / imageScale * screenScale : 0;
            const QSize size(int(height * image.width() / image.height()), int(height));
            return getScaledImageFromTheme(themeClass, imageName, size, mode, fallback);
        }
        // No image for the screen's scale or a larger one, so try smaller ones.
        const double nextMaximum = maximumScale - step;
        minimumScale = minimumScale < nextMaximum ? minimumScale : std::max(0.0, maximumScale - 2 * step);
        maximumScale = nextMaximum;
    }
    return fallback;
}
