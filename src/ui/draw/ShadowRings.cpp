/*
 * Paints a window's shadow as nested rings that grow fainter outwards, then an optional border on
 * top. The constructor turns the option into a frame, a border and a radius, and draw() picks one
 * of three ways: a nearly invisible area, separate bands, or layers that add up. Rings are
 * numbered from 0 at the frame's outer edge inwards, and both ring painters take their strength
 * from alpha().
 */
#include "ui/draw/ShadowDrawing.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

QPainterPath rounded(const QRectF& rect, double radius)
{
    return getBoundPathF(rect, radius, AllCorners);
}

class RingShadow
{
public:
    RingShadow(const NuvoStyleOptionShadowBorder& shadow, QPainter* painter)
        : m_shadow(shadow)
        , m_painter(painter)
        , m_depth(shadow.shadowWidth)
        , m_offset(shadow.shadowOffset)
        , m_shift(qMax(qAbs(m_offset.x()), qAbs(m_offset.y())))
        , m_frame(shadow.rect)
        , m_color(shadow.ringShadowColor.isValid() ? shadow.ringShadowColor : QColor(0x64, 0x64, 0x64, 0x3C))
    {
        // The option's rectangle is the window if outside is set, and otherwise already includes
        // the shadow. With depth 10 and offset (0, 2), a window of 100 by 100 at (0, 0) gets a
        // frame of 120 by 120 at (-10, -8).
        if (shadow.outside)
            m_frame = kuiopt::shrunk(m_frame, -m_depth).translated(m_offset);
        if (shadow.hasBorder)
            m_border = shadow.activeBorderColor.isValid() ? shadow.activeBorderColor
                                                          : QColor(0xB4, 0xB4, 0xB4, 0x8C);
        // Stays 0 for an inset border, so that the rings start at the window and the border is
        // painted over them.
        m_borderWidth = shadow.hasBorder && !shadow.borderInset ? Scaling::dpiScaled(1) : 0;
        // Must come after m_border is set, because ringRadius() tests it.
        m_radius = ringRadius();
    }

    void draw()
    {
        const double opacity = qMax(0.0, m_shadow.opacity);
        m_painter->save();
        if (opacity == 0)
            drawInvisibleArea();
        else if (m_shadow.layered)
            drawLayers(opacity);
        else
            drawBands(opacity);
        // Has to precede drawBorder(), which would otherwise be cut by the clip around the window
        // or fade with the tiny opacity.
        m_painter->restore();
        if (m_border.isValid())
            drawBorder();
    }

private:
    double ringRadius() const
    {
        if (m_shadow.squareCorners)
            return 0;
        int radius = m_shadow.radius;
        if (m_shadow.layered && m_shadow.layeredRadius > 0)
            radius = m_shadow.layeredRadius;
        // At scale 1, a radius of 20 becomes 19, and with a border 19 + 2 + 1 = 22, which is
        // snapped to 23 for bands.
        radius = qMax(0, radius - 1);
        if (m_border.isValid())
            radius = int(radius + Scaling::dpiScaled(2) + 1);
        return m_shadow.layered ? radius : NuvoStyle::adjustedQtRingShadowRadius(radius, false);
    }

    // Returns the rectangle of the window. The shadow is shifted relative to it.
    QRectF window() const { return kuiopt::shrunk(m_frame, m_depth).translated(-m_offset); }

    int alpha(int ring, double opacity) const
    {
        // With colour alpha 60, depth 10 and full opacity, ring 9 gets 50, ring 4 gets 12 and ring
        // 0 rounds to 0. A shifted shadow can have rings deeper than m_depth, whose factor exceeds
        // 1, hence the limit of 255.
        const double distance = double(ring + 1) / (m_depth + 1);
        return qMin(255, int(m_color.alpha() * opacity * distance * distance + 0.5));
    }

    void fill(const QPainterPath& path, int alpha)
    {
        QColor color = m_color;
        color.setAlpha(alpha);
        m_painter->fillPath(path, color);
    }

    // Draws an almost invisible area, because the window system only sends mouse events for pixels that
    // aren't fully transparent.
    void drawInvisibleArea()
    {
        m_painter->setOpacity(0.005);
        m_painter->fillPath(rounded(m_frame, m_radius), Qt::black);
    }

    // Draws bands of one pixel each, from the window outwards.
    void drawBands(double opacity)
    {
        m_painter->setRenderHint(QPainter::Antialiasing, false);
        // Only a shifted shadow has rings that reach under the window.
        if (m_shift > 0)
            clipOut(rounded(kuiopt::shrunk(window(), -m_borderWidth), m_radius));
        // Without shift or border this is m_depth - 1, the ring that touches the window. A border
        // of 1 moves the start one ring outwards. A shift moves it inwards, so that no gap opens
        // on the side towards which the shadow moves.
        const int innermost = m_depth - int(1 - m_shift + m_borderWidth);
        QPainterPath inner = rounded(kuiopt::shrunk(m_frame, innermost + 1), m_radius);
        for (int ring = innermost; ring >= 0; --ring) {
            const int ringAlpha = alpha(ring, opacity);
            if (ringAlpha <= 0)
                continue;
            const QPainterPath outer = rounded(kuiopt::shrunk(m_frame, ring), m_radius);
            fill(pathBetween(outer, inner), ringAlpha);
            inner = outer;
        }
    }

    // Draws whole shapes on top of each other, each of which makes the shadow a little darker. The outer ones
    // have rounder corners.
    void drawLayers(double opacity)
    {
        m_painter->setRenderHint(QPainter::Antialiasing, false);
        clipOut(rounded(window(), m_radius));
        const int last = m_depth - (int(m_borderWidth) - m_shift + 1);
        int painted = 0;
        for (int ring = 0; ring <= last; ++ring) {
            const int ringAlpha = alpha(ring, opacity);
            if (ringAlpha <= painted)
                continue;
            // Adds only what the layers beneath lack: if ring 3 reached 8 and ring 4 needs 12,
            // ring 4 is filled with 4.
            fill(rounded(kuiopt::shrunk(m_frame, ring), qMax(0, m_shift + m_depth - ring)),
                 ringAlpha - painted);
            painted = ringAlpha;
        }
    }

    void clipOut(const QPainterPath& window)
    {
        m_painter->setClipPath(pathBetween(rounded(m_frame, 0), window), Qt::IntersectClip);
    }

    void drawBorder()
    {
        const int width = int(Scaling::dpiScaled(1) + 0.5);
        // An inset border extends by its whole width, so that its inner edge is the window's edge;
        // the other extends by the unrounded width. At scale 1.5 that is 2 and 1.5 pixels.
        const QRectF outer = kuiopt::shrunk(window(), -m_borderWidth + (m_shadow.borderInset ? -width : 0))
                                 .intersected(m_frame);
        const QRectF inner = kuiopt::shrunk(outer, width);
        const int innerRadius = qMax(0, int(2 * m_shadow.cornerExtent + m_radius));
        m_painter->save();
        m_painter->setRenderHint(QPainter::Antialiasing);
        m_painter->fillPath(pathBetween(rounded(outer, m_radius), rounded(inner, innerRadius)), m_border);
        if (m_shadow.cornerExtent > 0)
            drawCornerPatches(inner, innerRadius);
        m_painter->restore();
    }

    void drawCornerPatches(const QRectF& inner, int size)
    {
        const struct
        {
            Qt::Alignment alignment;
            int roundFlag;
            const QRadialGradient& gradient;
        } patches[] = {{Qt::AlignLeft | Qt::AlignTop, 1, m_shadow.topLeftInnerGradient},
                       {Qt::AlignRight | Qt::AlignTop, 2, m_shadow.topRightInnerGradient},
                       {Qt::AlignLeft | Qt::AlignBottom, 4, m_shadow.bottomLeftInnerGradient},
                       {Qt::AlignRight | Qt::AlignBottom, 8, m_shadow.bottomRightInnerGradient}};
        for (const auto& patch : patches) {
            if (!stopsOf(patch.gradient).isEmpty())
                m_painter->fillPath(
                    getBoundPathF(kuiopt::calcSubRect(inner, QSizeF(size, size), patch.alignment), m_radius,
                                  patch.roundFlag),
                    patch.gradient);
        }
    }

    const NuvoStyleOptionShadowBorder& m_shadow;
    QPainter* const m_painter;
    const int m_depth;
    // Declared before m_shift, whose initializer reads it.
    const QPoint m_offset;
    const int m_shift;
    QRectF m_frame; // the outermost ring
    const QColor m_color;
    QColor m_border;
    double m_borderWidth = 0;
    double m_radius = 0;
};

} // namespace

void NuvoStyle::_drawShadowBorderRingStyle(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const
{
    // Without a shadow width, the border isn't drawn either.
    if (option && painter && option->shadowWidth > 0)
        RingShadow(*option, painter).draw();
}

// Moves a radius within one of the listed ranges to that range's value; others, such as 28 or 35,
// stay. If the border is 2, a radius of 20 is looked up as 22, snaps to 23 and returns 21.
int NuvoStyle::adjustedQtRingShadowRadius(int radius, bool withBorder)
{
    if (radius < 1)
        return 0;
    constexpr struct
    {
        int from, to, snapped;
    } snaps[] = {{13, 15, 14}, {20, 21, 19}, {22, 24, 23}, {25, 27, 26}, {29, 31, 30},
                 {32, 34, 33}, {36, 38, 37}, {39, 44, 40}, {45, 50, 48}};
    const int border = withBorder ? scaled(2) : 0;
    int snapped = radius + border;
    for (const auto& snap : snaps) {
        if (snapped >= snap.from && snapped <= snap.to) {
            snapped = snap.snapped;
            break;
        }
    }
    return qMax(0, snapped - border);
}
