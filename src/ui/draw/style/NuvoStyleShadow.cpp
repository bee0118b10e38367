/*
 * Paints the shadow around a window, and a shadow line along one side of a rectangle. A window's
 * shadow is either painted directly in one of two styles or taken from a small picture held in the
 * option. That picture is painted once by the same direct functions and then put together by
 * StretchedShadow, which copies the corners and stretches the sides to the window's size. The
 * sizes from pictureSize() and the corners computed in StretchedShadow have to be changed
 * together, because the second cuts up what the first laid out.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/draw/style/NuvoStyleOptionShadowLine.h"

#include <QPainter>

namespace {

// The length of the part between the corners of a shadow's image, which is stretched.
constexpr int BandLength = 4;

QSize pictureSize(const NuvoStyleOptionShadowBorder& shadow)
{
    const int offsetX = qAbs(shadow.shadowOffset.x());
    const int offsetY = qAbs(shadow.shadowOffset.y());
    const int sides = 2 * shadow.shadowWidth + BandLength;
    if (shadow.shadowStyle != NuvoStyleOptionShadowBorder::ConcentricRings)
        return QSize(shadow.blendLeft + shadow.blendRight + sides + offsetX,
                     shadow.blendTop + shadow.blendBottom + sides + offsetY);
    // With radius 6, cornerExtent 4, shadowWidth 10 and offset (0, 2), corners is 24 and sides is
    // 24, which makes a picture of 48 by 50.
    const int corners = 2 * (shadow.radius + shadow.cornerExtent + qMax(offsetX, offsetY));
    return QSize(corners + sides + offsetX, corners + sides + offsetY);
}

// The image of a shadow in nine parts: unchanged corners, stretched sides, and nothing in the centre.
class StretchedShadow
{
public:
    StretchedShadow(const NuvoStyleOptionShadowBorder& shadow, QPainter* painter)
        : m_shadow(shadow)
        , m_painter(painter)
        , m_outer(shadow.rect)
        , m_inner(shadow.rect)
    {
        const int depth = qMax(0, shadow.shadowWidth);
        const QPoint offset = shadow.shadowOffset;
        // An outside shadow has the window as its rectangle and grows outwards from it. Otherwise
        // the rectangle already includes the shadow and the inner edge moves inwards. With a depth
        // of 10 and an offset of (0, 2), both ways leave 10 at the left and right, 8 at the top
        // and 12 at the bottom, if there is no border.
        if (shadow.outside) {
            m_outer = m_inner.adjusted(-depth, -depth, depth, depth).translated(offset);
        } else {
            // Keeps room for the border line where the offset uses up the whole depth of a side.
            const int least = shadow.hasBorder ? scaled(1) : 0;
            m_inner.adjust(qMax(least, depth - offset.x()), qMax(least, depth - offset.y()),
                           -qMax(least, depth + offset.x()), -qMax(least, depth + offset.y()));
        }
    }

    void draw()
    {
        // Nothing is drawn if the shadow's sides leave no room for a window between them.
        if (m_inner.isEmpty())
            return;
        const QMargins sides(qAbs(m_inner.left() - m_outer.left()), qAbs(m_inner.top() - m_outer.top()),
                             qAbs(m_outer.right() - m_inner.right()),
                             qAbs(m_outer.bottom() - m_inner.bottom()));
        const int shift = qMax(qAbs(m_shadow.shadowOffset.x()), qAbs(m_shadow.shadowOffset.y()));
        // The larger offset is added to all four corners, as pictureSize() does for rings, because
        // a shifted shadow also shifts its curves.
        const QMargins corners = sides + cornerAllowance() + QMargins(shift, shift, shift, shift);
        const int right = m_shadow.cache.width();
        const int bottom = m_shadow.cache.height();
        const QRect band(corners.left(), corners.top(), BandLength, BandLength);
        // What remains between the corners; only its height and width are used, for the stretched
        // sides.
        const QRect middle = m_outer - corners;

        m_painter->save();
        // An outside shadow is blended with what is behind it. An inside one replaces the pixels
        // together with their alpha, so that repeated painting doesn't darken it.
        m_painter->setCompositionMode(m_shadow.outside ? QPainter::CompositionMode_SourceOver
                                                       : QPainter::CompositionMode_Source);
        // Smoothing would mix neighbouring pixels of the picture into the stretched sides.
        m_painter->setRenderHint(QPainter::SmoothPixmapTransform, false);

        // QRect::right() and bottom() are the last pixels inside, so the ends lie one further.
        const int endX = m_outer.right() + 1;
        const int endY = m_outer.bottom() + 1;
        const QSize topLeft(corners.left(), corners.top());
        const QSize topRight(corners.right(), corners.top());
        const QSize bottomLeft(corners.left(), corners.bottom());
        const QSize bottomRight(corners.right(), corners.bottom());
        copy(m_outer.topLeft(), QRect(QPoint(0, 0), topLeft));
        copy({endX - corners.right(), m_outer.top()}, QRect(QPoint(right - corners.right(), 0), topRight));
        copy({m_outer.left(), endY - corners.bottom()},
             QRect(QPoint(0, bottom - corners.bottom()), bottomLeft));
        copy({endX - corners.right(), endY - corners.bottom()},
             QRect(QPoint(right - corners.right(), bottom - corners.bottom()), bottomRight));

        // Empty if the window is lower than its two corners: corners of 30 leave 40 of a height of
        // 100, but -10 of 50. The strips are only as thick as the shadow's side, which leaves the
        // centre unpainted.
        if (middle.height() > 0) {
            stretch({m_outer.left(), middle.top(), sides.left(), middle.height()},
                    {0, band.top(), sides.left(), BandLength});
            stretch({endX - sides.right(), middle.top(), sides.right(), middle.height()},
                    {right - sides.right(), band.top(), sides.right(), BandLength});
        }
        if (middle.width() > 0) {
            stretch({middle.left(), m_outer.top(), middle.width(), sides.top()},
                    {band.left(), 0, BandLength, sides.top()});
            stretch({middle.left(), endY - sides.bottom(), middle.width(), sides.bottom()},
                    {band.left(), bottom - sides.bottom(), BandLength, sides.bottom()});
        }
        m_painter->restore();
    }

private:
    // Returns how far the corners extend along the window's sides.
    QMargins cornerAllowance() const
    {
        if (m_shadow.shadowStyle != NuvoStyleOptionShadowBorder::ConcentricRings)
            return QMargins(m_shadow.blendLeft, m_shadow.blendTop, m_shadow.blendRight, m_shadow.blendBottom);
        const int halfWidth = m_inner.width() / 2;
        const int halfHeight = m_inner.height() / 2;
        const int half = qMin(halfWidth, halfHeight);
        // For an inner area of 200 by 100 with radius 6 and cornerExtent 4, half is 50 and the
        // extent 11. An area of 11 by 40 has a half of 5, so the extent is 10 and only the left
        // gets 11.
        const int extent =
            qMax(0, m_shadow.cornerExtent + m_shadow.radius + (half > m_shadow.radius ? 1 : 0));
        QMargins allowance(extent, extent, extent, extent);
        // If the window is hardly larger than its corners, one side gets the odd pixel.
        if (half <= m_shadow.radius && half == halfWidth && m_inner.width() % 2)
            allowance.setLeft(extent + 1);
        if (half <= m_shadow.radius && half == halfHeight && m_inner.height() % 2)
            allowance.setTop(extent + 1);
        return allowance;
    }

    void copy(const QPoint& target, const QRect& source)
    {
        // QPainter takes a source width or height of 0 as the rest of the picture, so an empty
        // corner would otherwise be drawn as a large piece of it.
        if (!source.isEmpty())
            m_painter->drawPixmap(target, m_shadow.cache, source);
    }

    void stretch(const QRect& target, const QRect& source)
    {
        if (!source.isEmpty())
            m_painter->drawPixmap(target, m_shadow.cache, source);
    }

    // Only a reference, so the option must outlive this object.
    const NuvoStyleOptionShadowBorder& m_shadow;
    QPainter* const m_painter;
    // The shadow's outer edge; m_inner is the edge where the window begins.
    QRect m_outer;
    QRect m_inner;
};

// Draws the line around a window with a shadow of strips. Its title bar has another colour.
void drawFrame(const NuvoStyleOptionShadowBorder& shadow, QPainter* painter)
{
    if (!shadow.hasBorder && !shadow.roundBorder)
        return;
    // A line one pixel wide is drawn on the right and bottom coordinates too, so the frame is made
    // one smaller to stay within borderRect.
    const QRect frame = shadow.borderRect.adjusted(0, 0, -1, -1);
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing, false);
    painter->setBrush(Qt::NoBrush);
    painter->setPen(shadow.borderColor);
    if (shadow.hasBorder) {
        // The frame is split at the caption's lower edge. With a top of 0, a frame height of 99
        // and a caption of 30, the first line covers 0 to 30 in borderColor and the second 30 to
        // 99 in activeBorderColor.
        const QPoint left(frame.left(), frame.top() + shadow.captionHeight);
        const QPoint right(frame.left() + frame.width(), left.y());
        const QPoint bottom(0, frame.height() - shadow.captionHeight);
        const QPoint top(0, -shadow.captionHeight);
        painter->drawPolyline(QPolygon({left, left + top, right + top, right}));
        painter->setPen(shadow.activeBorderColor);
        painter->drawPolyline(QPolygon({left, left + bottom, right + bottom, right}));
    } else {
        painter->drawRect(frame);
    }
    painter->restore();
}

} // namespace

void NuvoStyle::_drawShadowBorder(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const
{
    if (option && option->shadowStyle == NuvoStyleOptionShadowBorder::ConcentricRings)
        _drawShadowBorderRingStyle(option, painter);
    else
        _drawShadowBorderNormalStyle(option, painter);
}

bool NuvoStyle::_ensureShadowBorderCache(const NuvoStyleOptionShadowBorder* option) const
{
    if (!option)
        return false;
    const QSize size = pictureSize(*option);
    // Only a null cache is filled. One of another size is left alone and reported as unusable
    // below, and one of the right size is used even if colours have changed, so it has to be
    // cleared for a new picture.
    if (option->cache.isNull() && !size.isEmpty()) {
        NuvoStyleOptionShadowBorder small = *option;
        small.rect = QRect(QPoint(), size);
        // Keeps the shadow within the picture's rectangle, which starts at (0, 0).
        small.outside = false;
        QPixmap picture(size);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        // Calls the direct painting and not the primitive, which would ask for the cache again.
        _drawShadowBorder(&small, &painter);
        // Painting has to end before the pixmap is shared with the option.
        painter.end();
        option->cache = picture;
    }
    return !option->cache.isNull() && option->cache.size() == size;
}

void NuvoStyle::_drawShadowBorderCache(const NuvoStyleOptionShadowBorder* option, QPainter* painter) const
{
    if (option && painter)
        StretchedShadow(*option, painter).draw();
}

void NuvoStyle::drawPrimitive_KShadowBorder(const NuvoStyleOptionShadowBorder* option, QPainter* painter,
                                            const QWidget*) const
{
    if (!option || !painter)
        return;
    if (option->drawShadow) {
        // cacheBypass wins over useCache, and a cache that doesn't fit leads to direct painting as
        // well.
        if (option->useCache && !option->cacheBypass && _ensureShadowBorderCache(option))
            _drawShadowBorderCache(option, painter);
        else
            _drawShadowBorder(option, painter);
    }
    // Comes after the shadow so that the line lies on top, and is also drawn when drawShadow is
    // off.
    if (option->shadowStyle == NuvoStyleOptionShadowBorder::GradientStrips)
        drawFrame(*option, painter);
}

void NuvoStyle::drawPrimitive_KShadowLine(const NuvoStyleOptionShadowLine* option, QPainter* painter,
                                          const QWidget*) const
{
    if (!option || !painter || !option->valid)
        return;
    const struct
    {
        Qt::Alignment alignment;
        ShadowSide side;
    } sides[] = {{Qt::AlignLeft, ShadowAtLeft},
                 {Qt::AlignTop, ShadowAtTop},
                 {Qt::AlignRight, ShadowAtRight},
                 {Qt::AlignBottom, ShadowAtBottom}};
    constexpr int blend = 15;
    for (const auto& entry : sides) {
        // Compared as a whole, so a combination of sides matches no entry and draws nothing.
        if (option->side == entry.alignment)
            drawShadowBorder(painter, option->bottomGradient, option->rightGradient, option->leftGradient,
                             option->opacity, false, option->rect, blend, entry.side);
    }
}
