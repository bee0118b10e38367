/*
 * Paints the themed background of a widget: fill, images, border and focus line. Both
 * drawBackGround() functions end in the QPainter one unless a layer painter takes the work over.
 * That one first asks isDrawn(), then tries the pixmap cache, and paints directly if the request
 * can't be cached or the cache is throttled. The painting is done by a BackgroundPainter that
 * lives for one draw() call, either on the target or on the pixmap that goes into the cache.
 * draw() resolves the brush first, because the later steps choose their way by its style, opacity
 * and colour.
 */
#include "ui/draw/KDrawHelperBackground.h"

#include "platform/krt/PerfSpan.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperCache.h"
#include "ui/draw/KDrawHelperImage.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/NuvoLayerPainter.h"
#include "ui/draw/RoundFace.h"
#include "ui/draw/ThemedValues.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"

#include <QPainter>
#include <QStyleOption>

using namespace KDrawHelper;

namespace {

// A layer needs a known theme class, but ignores the hint that disables backgrounds, and own
// colours don't help it. Other backgrounds are drawn if they bring own colours, even for an
// unknown class, or if the class is known and its hint isn't 1.
bool isDrawn(const QString& themeClass, const KDrawBackGroundExArgs& args)
{
    const bool known = hasThemeClass(themeClass);
    if (args.layer)
        return known;
    return args.colorArgs.useColorArgs ||
           (known && getHintFromTheme(themeClass, QStringLiteral("disableDrawBackground"), 0) != 1);
}

// Draws the parts of a background, from bottom to top.
class BackgroundPainter
{
public:
    // Corners, radius and hints are looked up once and stay fixed while drawing. They are read
    // from m_values, which must therefore stay declared before them: members are initialised in
    // the order of declaration.
    BackgroundPainter(QPainter* painter, const QRect& rect, const QString& themeClass,
                      const QStyleOption* option, const KDrawBackGroundExArgs& args)
        : m_painter(painter)
        , m_rect(rect)
        , m_themeClass(themeClass)
        , m_option(option)
        , m_args(args)
        , m_values(themeClass, option, args)
        , m_hasOwnPath(args.colorArgs.useColorArgs && args.pathFunc)
        , m_roundFlags(m_values.roundFlags())
        , m_radius(m_values.radius())
        , m_renderHints(m_values.hint(QStringLiteral("RenderHints"), -1, args.colorArgs.renderHints))
    {
        if (!args.propPrefix.isEmpty()) {
            m_backgroundName = tryGetColorPropertyName(themeClass, m_backgroundName, args.propPrefix);
            m_borderName = tryGetColorPropertyName(themeClass, m_borderName, args.propPrefix);
            m_borderWidthName = tryGetHintPropertyName(themeClass, m_borderWidthName, args.propPrefix);
        }
    }

    void draw()
    {
        // Must come first, because it also sets m_backgroundColor, which drawOpaqueLayer() and
        // drawFromCorners() read.
        const QBrush background = prepareBackground();
        if (m_args.layer)
            drawOpaqueLayer();

        // The hint for the current state wins over the one without a state. The value 1 puts the
        // images below the background; other values, or no hint, put them above it.
        const int imagesFirst =
            getHintFromTheme(m_themeClass, attachPropState(QStringLiteral("imgLower"), m_option),
                             getHintFromTheme(m_themeClass, QStringLiteral("imgLower"), 0));
        if (imagesFirst == 1)
            drawImages(m_rect);
        // Images above the background get the whole rectangle, except after drawLined(), which
        // returns the area inside its border so that they don't cover it.
        QRect imageRect = m_rect;
        const QColor border = m_values.borderColor(m_borderName);
        // Without a brush, just the border is drawn. A border colour that is invalid or has alpha
        // 0 leaves just the background. If there are both, isRing() decides how they share the
        // edge.
        if (background.style() == Qt::NoBrush)
            drawLineBorder(border);
        else if (!border.isValid() || border.alpha() < 1)
            drawPlain(background);
        else if (isRing(background))
            drawRing(background, border);
        else
            imageRect = drawLined(background, border);
        if (imagesFirst != 1)
            drawImages(imageRect);
        drawFocusLine();
    }

private:
    QPainterPath outline(const QRect& rect, int radius) const
    {
        return m_hasOwnPath ? m_args.pathFunc(rect, radius, m_roundFlags)
                            : getBoundPath(rect, radius, m_roundFlags);
    }
    QPainterPath outline(const QRect& rect) const { return outline(rect, m_radius); }

    bool hasBorder() const { return m_args.borderMode != KDrawBackGroundExArgs::NoBorder; }

    QBrush prepareBackground()
    {
        // A gradient takes precedence over a colour. Its first stop stands for it in
        // m_backgroundColor, which drawOpaqueLayer() checks.
        const QGradient gradient = m_values.backgroundGradient(m_backgroundName);
        if (gradient.type() != QGradient::NoGradient) {
            const QGradientStops stops = gradient.stops();
            m_backgroundColor = stops.isEmpty() ? QColor() : stops.first().second;
            return gradient;
        }
        // An invalid colour becomes an empty brush, whose style NoBrush makes draw() take the
        // branch with the border alone.
        m_backgroundColor = m_values.backgroundColor(m_backgroundName);
        return m_backgroundColor.isValid() ? QBrush(m_backgroundColor) : QBrush();
    }

    // Draws an opaque colour below a translucent background of a window.
    void drawOpaqueLayer()
    {
        if (m_backgroundColor.isValid() && m_backgroundColor.alpha() == 255)
            return;
        // A plain colour with alpha 128 gets the same colour with alpha 255 below it, so the
        // result is that colour at full strength. Without a background colour, the common layer
        // colour is what stays visible.
        QColor color = m_backgroundColor.isValid() ? m_backgroundColor : getCommonLayerThemeColor();
        color.setAlpha(255);
        fill(outline(m_rect), color);
    }

    // Returns whether the shape can be drawn in screen pixels. Paths and gradients have other coordinates.
    bool canAlign(const QBrush& background) const
    {
        return !m_hasOwnPath && m_args.clipOutPath.isEmpty() && !background.gradient();
    }

    void drawPlain(const QBrush& background)
    {
        // The radius is converted by the same object as the rectangle, so that the corners fit the
        // shape's coordinates.
        const WholePixels pixels(m_painter, m_rect, canAlign(background));
        fill(outline(pixels.rect(), pixels.radius(m_radius)), background);
    }

    void fill(const QPainterPath& path, const QBrush& brush)
    {
        // Saving and restoring keeps the hints and the clip from affecting later drawing.
        m_painter->save();
        applyRenderHints();
        // Intersecting keeps a clip that the caller has set. Replacing it would paint outside the
        // caller's area.
        if (!m_args.clipOutPath.isEmpty())
            m_painter->setClipPath(path.subtracted(m_args.clipOutPath), Qt::IntersectClip);
        m_painter->fillPath(path, brush);
        m_painter->restore();
    }

    // Sets the theme's render hints for round shapes. Straight ones don't need antialiasing.
    void applyRenderHints()
    {
        // -1 means that no hints are given, and the painter's own stay in force. setRenderHints()
        // turns the given hints on, but doesn't turn others off.
        if (m_radius >= 1 && m_renderHints != -1)
            m_painter->setRenderHints(QPainter::RenderHints(m_renderHints));
    }

    void drawImages(const QRect& rect)
    {
        if (hasThemeImage(m_themeClass))
            drawMultiStateImage(m_painter, rect, m_themeClass, m_option, m_args);
    }

    void drawLineBorder(const QColor& color)
    {
        // The empty theme class makes drawBorder() use the width and colour passed here, which
        // m_values has already resolved, instead of looking them up again.
        if (hasBorder())
            drawBorder(m_painter, m_rect, QString(), m_option, m_roundFlags, m_radius, m_args.hoverProgress,
                       QString(), m_hasOwnPath ? m_args.pathFunc : PathFunction(),
                       m_values.borderWidth(m_borderWidthName), color);
    }

    // Returns whether the background ends at the border. Otherwise, it would be visible at the outer edge of
    // smooth corners.
    bool isRing(const QBrush& background) const
    {
        // A hint of 1 or more chooses the ring for translucent backgrounds too. With radius 8,
        // render hints set and a background of alpha 128, hint 0 leads to drawLined() and hint 1
        // to drawRing().
        const int roundTranslucent =
            m_values.hint(QStringLiteral("RoundAlphaBgHint"), 0, m_args.colorArgs.roundAlphaBgHint);
        return m_radius >= 1 && m_renderHints != -1 && (roundTranslucent >= 1 || background.isOpaque());
    }

    void drawRing(const QBrush& background, const QColor& border)
    {
        if (!drawFromCorners(background, border))
            drawWholeRing(background, border);
    }

    bool drawFromCorners(const QBrush& background, const QColor& border)
    {
        // Drawing from corners covers one case: a plain opaque colour inside its border, in the
        // standard shape, with nothing cut out. RoundFace can decline as well. On false,
        // drawRing() fills whole paths instead.
        if (m_args.borderMode != KDrawBackGroundExArgs::BorderAround || m_hasOwnPath ||
            !m_args.clipOutPath.isEmpty() || background.style() != Qt::SolidPattern || !background.isOpaque())
            return false;
        const RoundFace face{m_radius,      m_roundFlags,
                             m_renderHints, m_values.borderWidth(m_borderWidthName),
                             border,        m_backgroundColor};
        return face.draw(m_painter, m_rect);
    }

    // The order depends on the border mode. BorderOverBackground fills the whole shape first and
    // lays the border on top. BorderAround draws the border first and then the background inside
    // it. With NoBorder, `inner` stays empty and the background fills the outer shape.
    void drawWholeRing(const QBrush& background, const QColor& border)
    {
        const WholePixels pixels(m_painter, m_rect, canAlign(background));
        const int radius = pixels.radius(m_radius);
        const QPainterPath outer = outline(pixels.rect(), radius);
        if (m_args.borderMode == KDrawBackGroundExArgs::BorderOverBackground)
            fill(outer, background);

        QPainterPath inner;
        if (hasBorder()) {
            // With an outer radius of 8 and a line of 2, the inner radius is 6, which keeps the
            // border equally thick around the corners. The limit of 0 matters if the line is
            // thicker than the radius.
            const int width = pixels.line(m_values.borderWidth(m_borderWidthName));
            const QRect innerRect = kuiopt::shrunk(pixels.rect(), width);
            if (innerRect.isValid())
                inner = outline(innerRect, qMax(0, radius - width));
            m_painter->save();
            applyRenderHints();
            // If the background is opaque, the border is filled as a whole shape, so that it is visible at
            // the background's smooth edge instead of what is behind.
            const bool covered = background.isOpaque() && m_painter->opacity() >= 1 &&
                                 m_args.clipOutPath.isEmpty() &&
                                 m_args.borderMode != KDrawBackGroundExArgs::BorderOverBackground;
            // Filling the whole shape would hide a background drawn before it, and would show
            // through a translucent background or painter and in the area that fill() clips out.
            // In these cases, just the strip between the outlines is filled.
            m_painter->fillPath(covered ? outer : ring(outer, inner), border);
            m_painter->restore();
        }
        if (m_args.borderMode != KDrawBackGroundExArgs::BorderOverBackground)
            fill(inner.isEmpty() ? outer : inner, background);
    }

    QPainterPath ring(const QPainterPath& outer, const QPainterPath& inner) const
    {
        return m_hasOwnPath ? outer.subtracted(inner) : pathBetween(outer, inner);
    }

    // Draws the background and border. Returns the rectangle inside the border.
    QRect drawLined(const QBrush& background, const QColor& border)
    {
        // The background reaches the outer edge here, so it shows through a translucent border.
        fill(outline(m_rect), background);
        drawLineBorder(border);
        return hasBorder() ? kuiopt::shrunk(m_rect, m_values.borderWidth(m_borderWidthName)) : m_rect;
    }

    void drawFocusLine()
    {
        // The option is read without a check, so it must not be null.
        if (!(m_option->state & QStyle::State_HasFocus))
            return;
        const QColor color = getColorFromTheme(m_themeClass, QStringLiteral("focus"), QColor());
        // A rectangle 100 wide at 0 becomes 97 wide at 1. Moved by 0.5, the outline runs from 1.5
        // to 98.5, so the line covers the pixel columns 1 and 98, one pixel inside both edges.
        if (color.isValid())
            m_painter->strokePath(outline(m_rect.adjusted(1, 1, -2, -2)).translated(0.5, 0.5),
                                  QPen(color, 1));
    }

    QPainter* const m_painter;
    const QRect m_rect;
    // The theme class and the arguments are kept by reference, so this object must not outlive
    // them. Create it, draw and drop it in one statement.
    const QString& m_themeClass;
    const QStyleOption* const m_option;
    const KDrawBackGroundExArgs& m_args;
    const ThemedValues m_values;
    // A path function counts only together with own colours. Without them, the standard outline is
    // used.
    const bool m_hasOwnPath;
    const int m_roundFlags;
    const int m_radius;
    const int m_renderHints;
    QString m_backgroundName = QStringLiteral("background");
    QString m_borderName = QStringLiteral("border");
    QString m_borderWidthName = QStringLiteral("borderWidth");
    QColor m_backgroundColor;
};

// Paints the background into a transparent pixmap of its own. For a rectangle of 100 x 30 at (20,
// 10) and a ratio of 2, the pixmap has 200 x 60 pixels, and the translation moves (20, 10) to its
// corner.
QPixmap paintedBackground(const QRect& rect, double devicePixelRatio, const QString& themeClass,
                          const QStyleOption* option, const KDrawBackGroundExArgs& args)
{
    QPixmap pixmap(rect.size() * devicePixelRatio);
    pixmap.setDevicePixelRatio(devicePixelRatio);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.translate(-rect.topLeft());
    BackgroundPainter(&painter, rect, themeClass, option, args).draw();
    return pixmap;
}

// As separate functions, this and isThrottled() end their spans with the check, before any
// drawing.
bool isCacheable(const QRect& rect, const QString& themeClass, const KDrawBackGroundExArgs& args)
{
    krt::PerfStepSpan span("DrawBackgroundMatchingCondition");
    return KDrawHelperCache::isCacheable(rect, themeClass, args);
}

bool isThrottled(const QString& themeClass)
{
    krt::PerfStepSpan span("DrawBackgroundNoneUseCache");
    return KDrawHelperCache::instance()->isThrottled(themeClass);
}

// Draws the background through the cache. Returns false if it isn't in the cache and can't be added now.
bool drawFromCache(QPainter* painter, const QRect& rect, const QString& themeClass,
                   const QStyleOption* option, const KDrawBackGroundExArgs& args)
{
    KDrawHelperCache* cache = KDrawHelperCache::instance();
    const double devicePixelRatio = painter->device()->devicePixelRatioF();
    // The device pixel ratio is part of the key, because a pixmap painted for one ratio has the
    // wrong number of pixels for another.
    const KDrawHelperCacheKey key =
        KDrawHelperCache::makeKey(rect, themeClass, option, args, devicePixelRatio);
    const QPixmap cached = cache->find(key);
    if (!cached.isNull()) {
        krt::PerfStepSpan span("DrawBackgroundUseCache");
        painter->drawPixmap(rect, cached);
        return true;
    }
    // Asked after the lookup, so a throttled class still uses the pixmaps that are already stored.
    if (isThrottled(themeClass))
        return false;

    const QPixmap painted = paintedBackground(rect, devicePixelRatio, themeClass, option, args);
    krt::PerfStepSpan span("DrawBackgroundAddCache");
    cache->insert(key, painted);
    // Draws the new pixmap itself instead of looking it up again, so the result doesn't depend on
    // what the cache keeps.
    painter->drawPixmap(rect, painted);
    return true;
}

} // namespace

namespace KDrawHelper {

NuvoLayerPainter::~NuvoLayerPainter() = default;

void drawBackGround(NuvoLayerPainter* painter, const QRect& rect, const QString& themeClass,
                    const QStyleOption* option, const KDrawBackGroundExArgs& args)
{
    // The cast below selects the QPainter overload; without it, this function would call itself
    // without end. A null painter also goes there and is rejected.
    if (painter && painter->isLayerBackground())
        painter->drawLayer(rect, themeClass, option, &args);
    else
        drawBackGround(static_cast<QPainter*>(painter), rect, themeClass, option, args);
}

void drawBackGround(QPainter* painter, const QRect& rect, const QString& themeClass,
                    const QStyleOption* option, const KDrawBackGroundExArgs& args)
{
    krt::PerfMethodSpan span("KDrawHelper::drawBackGround");
    if (!painter || !isDrawn(themeClass, args))
        return;
    // Painting directly is the common fallback: for requests that can't be cached, and for those
    // that are missing from the cache while it is throttled.
    if (!isCacheable(rect, themeClass, args) || !drawFromCache(painter, rect, themeClass, option, args))
        BackgroundPainter(painter, rect, themeClass, option, args).draw();
}

} // namespace KDrawHelper
