/*
 * Paints a soft shadow by giving each pixel around the window an alpha that depends on its
 * distance from a rounded rectangle. setLook() bounds the settings, shadowMargins() derives the
 * room around the window from them, and draw() removes the same margins from its area to find the
 * window again. After a change of the look, the geometry must therefore be updated before the next
 * drawing.
 */
#include "web/containers/jsapibrowser/BrowserShadow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/windows/WindowShape.h"

#include <QImage>
#include <QPainter>

#include <cmath>

namespace {

constexpr int LargestShadow = 64;
constexpr int LargestDarkness = 255;

// Returns how far the position is outside the range, or 0.
int beyond(int position, int first, int last)
{
    // For the range 10 to 20, position 7 gives 3, 15 gives 0 and 24 gives 4.
    return qMax(0, qMax(first - position, position - last));
}

} // namespace

BrowserShadow::BrowserShadow(QObject* parent)
    : NuvoBoxShadow(parent, 0, 0, 0, QColor(), 0)
{}

void BrowserShadow::setLook(const Look& look)
{
    // Negative values become 0, so the divisor sharpness + 1 in draw() is at least 1.
    m_look.size = qBound(0, look.size, LargestShadow);
    m_look.sharpness = qBound(0, look.sharpness, LargestShadow);
    m_look.darkness = qBound(0, look.darkness, LargestDarkness);
    m_look.color = look.color;
}

QMargins BrowserShadow::shadowMargins() const
{
    const int size = scaled(m_look.size);
    return {size, size, size, size};
}

void BrowserShadow::draw(QPainter* painter, const QRect& area) const
{
    const int size = scaled(m_look.size);
    const int sharpness = scaled(m_look.sharpness);
    // Unscaled, the default size 10 and sharpness 12 give reach 12, full 0 and inset 2: the fade
    // starts 2 pixels inside the window and ends 10 pixels outside it.
    const int reach = qMax(size, sharpness);
    const int full = qMax(0, size - sharpness);
    const int inset = qMax(0, sharpness - size);
    const QRect window = area.marginsRemoved(shadowMargins());
    const QRect shape = window.adjusted(inset, inset, -inset, -inset);
    const int windowRadius = scaledHint("NuvoDialog", "borderRadius"); // that of the dialog's outline
    const int radius = qMax(0, windowRadius - inset);
    const QRect centers = shape.adjusted(radius, radius, -radius, -radius); // of the round corners
    const QColor color(m_look.color & 0xFF, m_look.color >> 8 & 0xFF, m_look.color >> 16 & 0xFF);

    // A pixel's alpha depends only on its distance from the shape.
    QImage image(area.size(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    const auto fill = [&](const QRect& part) {
        for (int y = part.top(); y <= part.bottom(); ++y) {
            auto* const line = reinterpret_cast<QRgb*>(image.scanLine(y - area.top()));
            const int dy = beyond(y, centers.top(), centers.bottom());
            for (int x = part.left(); x <= part.right(); ++x) {
                const double distance = std::hypot(beyond(x, centers.left(), centers.right()), dy) - radius;
                // With full 0, sharpness 12 and darkness 64, distance 2 gives alpha 54 and
                // distance 12 still gives 4. The added 1 keeps the last pixel's share above 0.
                const double share = distance < full ? 1 : 1 - (distance - full) / (sharpness + 1);
                const int alpha = distance > reach ? 0 : int(share * m_look.darkness);
                line[x - area.left()] = qPremultiply(qRgba(color.red(), color.green(), color.blue(), alpha));
            }
        }
    };
    // The window's own shape is left out, so its pixels stay transparent.
    for (const QRect& part : QRegion(area) - roundedRegion(window, windowRadius))
        fill(part);
    painter->drawImage(area.topLeft(), image);
}
