/*
 * Draws shadows by painting a shape into an image, blurring it and placing the result on the
 * target. drawShadowPixmap() and drawDropShadowPixmap() fill a ShapeShadow and share
 * drawShapeShadow(), which can also draw the shape over its shadow and hand parts of the shadow to
 * the caller. drawRawBlurShadow() needs no shape on top and uses blurredIn() directly. In these
 * three, the shape gives just the opacity and the colour is added after blurring, while
 * drawShadowBlur() blurs a shape that already has its colour.
 */
#include "ui/draw/KDrawHelperBlurredShadow.h"

#include "platform/krt/PerfSpan.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"

#include <QPainter>

// Qt Widgets exports this function, but has no header for it.
void qt_blurImage(QPainter* painter, QImage& image, qreal radius, bool quality, bool alphaOnly,
                  int transposed);
// Blurs the image in place. Both declarations must match the exported functions exactly, or the
// program doesn't link.
void qt_blurImage(QImage& image, qreal radius, bool quality, int transposed);

using namespace KDrawHelper;

namespace {

QImage emptyImage(const QSize& size)
{
    // The memory of a new QImage is uninitialised, so it must be cleared before a shape is painted
    // on it.
    QImage image(size, QImage::Format_ARGB32_Premultiplied);
    image.fill(0);
    return image;
}

// Returns the image's outline, blurred, in one colour.
QImage blurredIn(const QColor& color, QImage shape, int radius, bool antialiasing = false)
{
    QImage shadow = emptyImage(shape.size());
    QPainter painter(&shadow);
    // Undoes what the blur may change on the painter, so that the fill below covers the whole
    // image.
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing, antialiasing);
    qt_blurImage(&painter, shape, radius, false, true, 0);
    painter.restore();
    // SourceIn replaces the colour but multiplies the opacity: where the blurred shape has alpha
    // 128, a colour of alpha 100 ends at about 50. The shape's own colour is lost.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(shadow.rect(), color);
    return shadow;
}

// Describes what drawShapeShadow() does besides blurring. With the default radius and cutRect, no
// part of the shape is clipped out and drawn over the shadow.
struct ShapeShadow
{
    int blur = 0;
    QPoint offset;
    QColor color;
    // The part of the shape that is drawn over the shadow, as a rounded rectangle.
    QRect cutRect;
    int radius = 0;
    int roundFlags = AllCorners;
    // Where the shape lies inside its image. It is subtracted again when the cut part is drawn.
    QPoint origin;
    bool drawsShape = false;
};

void drawShapeShadow(QPainter* painter, const QRect& rect, const std::function<void(QPainter*)>& paintShape,
                     const ShapeShadow& options, const QVector<ShadowCutOff*>* cutOffs)
{
    krt::PerfStepSpan span("drawShadowPixmapInternal");
    if (rect.isEmpty())
        return;
    const double devicePixelRatio = painter->device()->devicePixelRatioF();
    QImage shape = emptyImage(rect.size() * devicePixelRatio);
    shape.setDevicePixelRatio(devicePixelRatio);
    QPainter shapePainter(&shape);
    // Painted pixels replace those below, including their opacity, instead of being blended with
    // them.
    shapePainter.setCompositionMode(QPainter::CompositionMode_Source);
    paintShape(&shapePainter);
    shapePainter.end();

    // A blurred image doesn't need more pixels than the design.
    QImage coarse = shape.scaled(rect.size(), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // One image pixel must be one unit of the painter. With a ratio of 2, an image 100 pixels wide
    // would be drawn 50 wide.
    coarse.setDevicePixelRatio(1.0);
    const QImage shadow = blurredIn(options.color, coarse, options.blur);
    painter->drawImage(options.offset, shadow);

    // Draws the shape from the image in screen resolution, clipped to the rounded rectangle, so it
    // stays sharp over the coarse shadow.
    if (options.radius > 0 && options.cutRect.isValid()) {
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        painter->setClipPath(
            getBoundPath(options.cutRect.translated(options.offset), options.radius, options.roundFlags),
            Qt::IntersectClip);
        painter->drawImage(options.offset - options.origin + rect.topLeft(), shape);
        painter->restore();
    }
    if (options.drawsShape)
        painter->drawImage(QPoint(), shape);
    if (cutOffs) {
        // The rectangles are relative to the shadow image, not to the painter. QImage fills parts
        // outside it with transparent pixels, and a null rectangle copies the whole shadow.
        for (ShadowCutOff* cutOff : *cutOffs)
            cutOff->image = shadow.copy(cutOff->rect);
    }
}

} // namespace

namespace KDrawHelper {

void drawShadowBlur(QPainter* painter, const QString& themeClass, const QRect& rect, const QMargins& margins)
{
    const QRect inner = rect - margins;
    if (!painter || inner.isEmpty())
        return;
    // Without a hint, the blur is the smaller side margin, so that it fits beside the shape.
    const int blur = scaledHint(themeClass, "shadow-Blur", qMin(margins.left(), margins.right()));
    // The blur needs its radius as free space on every side: for an inner size of 100 x 40 and a
    // blur of 10, the image is 120 x 60 and the shape starts at (10, 10).
    QImage shadow = emptyImage(inner.size() + QSize(2 * blur, 2 * blur));
    QPainter shapePainter(&shadow);
    shapePainter.fillPath(getBoundPath(QRect(QPoint(blur, blur), inner.size()),
                                       scaledHint(themeClass, "shadowRadius"),
                                       getHintFromTheme(themeClass, "shadowFlag", AllCorners)),
                          getColorFromTheme(themeClass, "shadow", Qt::black));
    shapePainter.end();
    qt_blurImage(shadow, blur, false, 0);

    painter->save();
    painter->setRenderHints(
        QPainter::RenderHints(getHintFromTheme(themeClass, "RenderHints", QPainter::Antialiasing)));
    const QPoint offset(scaledHint(themeClass, "shadow_OffsetX"), scaledHint(themeClass, "shadow_OffsetY"));
    // Moving back by the blur puts the shape onto `inner` before the offset applies. With `inner`
    // at (20, 20), blur 10 and offset (0, 2), the image goes to (10, 12) and the shape to (20,
    // 22).
    painter->drawImage(inner.topLeft() - QPoint(blur, blur) + offset, shadow);
    painter->restore();
}

void drawShadowPixmap(QPainter* painter, const QString& themeClass, const QRect& rect,
                      const std::function<void(QPainter*)>& paintShape)
{
    ShapeShadow options;
    options.blur = scaledHint(themeClass, "shadow-Blur", 10);
    options.offset =
        QPoint(getHintFromTheme(themeClass, "shadow-X", 0), getHintFromTheme(themeClass, "shadow-Y", 0));
    options.color = getColorFromTheme(themeClass, "shadow", QColor());
    options.drawsShape = true;
    drawShapeShadow(painter, rect, paintShape, options, nullptr);
}

void drawDropShadowPixmap(QPainter* painter, const QRect& rect, const QRect& shapeRect, int radius, int blur,
                          const QColor& shadowColor, const QColor& shapeColor, const QPoint& shapeOffset,
                          const QPoint& shadowOffset, const QVector<ShadowCutOff*>* cutOffs, int roundFlags)
{
    ShapeShadow options;
    options.blur = blur;
    options.color = shadowColor;
    options.radius = radius;
    options.roundFlags = roundFlags;
    options.origin = shapeOffset;
    // Without a shape colour, cutRect stays invalid and the offset 0, so the shadow alone is drawn
    // at the origin.
    if (shapeColor.isValid()) {
        // The conversion cuts off fractions: if dpiScaled(1.0) is 1.0, half is 0, and if it is
        // 2.0, half is 1. The radius grows by the same amount as the rectangle.
        const int half = int(Scaling::dpiScaled(1.0) * 0.5);
        options.radius += half;
        options.cutRect = shapeRect.adjusted(-half, -half, half, half);
        options.offset = shadowOffset;
    }
    // The shape is one unit larger than shapeRect on each side, so that a cut enlarged by up to 1
    // still lies inside it. White serves as a mere mask, because blurredIn() replaces the colour.
    const auto paintShape = [&](QPainter* shapePainter) {
        shapePainter->setRenderHint(QPainter::Antialiasing);
        shapePainter->fillPath(getBoundPath(shapeRect.adjusted(-1, -1, 1, 1).translated(shapeOffset),
                                            options.radius, roundFlags),
                               shapeColor.isValid() ? shapeColor : QColor(Qt::white));
    };
    drawShapeShadow(painter, rect, paintShape, options, cutOffs);
}

void drawRawBlurShadow(QPainter* painter, const QRect& rect, int radius, const QColor& color, int extent,
                       int blurRadius, int dx, int dy, bool antialiasShape, bool antialiasBlur)
{
    if (extent <= 0 || rect.isEmpty())
        return;
    QImage shape = emptyImage(rect.size() + QSize(2 * extent, 2 * extent));
    QPainter shapePainter(&shape);
    shapePainter.setRenderHint(QPainter::Antialiasing, antialiasShape);
    shapePainter.setPen(Qt::NoPen);
    shapePainter.setBrush(Qt::white);
    shapePainter.drawRoundedRect(shape.rect().adjusted(extent, extent, -extent, -extent), radius, radius);
    shapePainter.end();
    // A blur wider than the free space would be cut off at the image's edge, so 30 becomes 20 for
    // an extent of 20. With `rect` at (50, 50), dx 0 and dy 4, the image then goes to (30, 34) and
    // the shape to (50, 54).
    painter->drawImage(rect.topLeft() + QPoint(dx - extent, dy - extent),
                       blurredIn(color, shape, qMin(blurRadius, extent), antialiasBlur));
}

} // namespace KDrawHelper
