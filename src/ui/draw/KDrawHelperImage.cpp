/*
 * Draws a theme's background images and state-dependent icons. For each image name, a
 * ThemeImagePainter reads the placement hints, loads the image in the size that the placement
 * needs, works out its position and paints it once or as tiles. Loading has to come before
 * painting, because it also sets the scale that mainWindowOffset() uses. drawMultiStateImage()
 * does this for the base image and then for its overlays, while drawIcon() leaves the painting to
 * QIcon.
 */
#include "ui/draw/KDrawHelperImage.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"

#include <QIcon>
#include <QPainter>
#include <QStyleOption>
#include <QWidget>

using namespace KDrawHelper;

namespace {

// The values of the theme's hints "img_repeatmode_".
enum Placement {
    // The hint's integer is compared with these values directly, so their order is part of the
    // theme's format: Once is 0 and ContinuingMainWindow is 7.
    Once,
    RepeatedInRow,
    RepeatedInColumn,
    Tiled,
    Expanded,
    Stretched,
    Fitted,
    ContinuingMainWindow,
};

// The flags of the theme's hints "img_position_".
enum Position {
    // A hint combines one horizontal and one vertical flag. For example, 36 is AtRight | AtBottom.
    AtLeft = 1,
    AtHorizontalCenter = 2,
    AtRight = 4,
    AtTop = 8,
    AtVerticalCenter = 16,
    AtBottom = 32
};

// Paints one named image of a theme class. An object serves a single draw() call, since
// m_mainWindowScale keeps the result of the last load.
class ThemeImagePainter
{
public:
    ThemeImagePainter(const QString& themeClass, const QString& name, const QStyleOption* option)
        : m_themeClass(themeClass)
        , m_name(name)
        , m_stateName(attachPropState(name, option))
    {}

    // Returns false if there is no image or too little height for it. True means that the image
    // was found and fits, even if ContinuingMainWindow has no window and so paints nothing.
    bool draw(QPainter* painter, const QRect& rect, const KDrawBackGroundExArgs& args)
    {
        const int placement = placementHint("img_repeatmode_", Once);
        const QImage image = load(placement, rect.size(), painter->device()->devicePixelRatioF(), args);
        if (image.isNull())
            return false;

        // From here on, sizes are in the painter's units, not in image pixels: an image 240 pixels
        // wide with a ratio of 2 counts as 120.
        const QSize size = image.size() / image.devicePixelRatio();
        const int topMargin = placementHint("img_topmargin_", 0);
        const int bottomMargin = placementHint("img_botmargin_", 0);
        // The height only matters if both margins are set. Margins that scale to 10 and 20 around
        // an image 30 high need a rectangle at least 60 high.
        if (topMargin > 0 && bottomMargin > 0 &&
            rect.height() < scaled(bottomMargin) + scaled(topMargin) + size.height())
            return false;

        const QPoint position = themeImagePosition(size, rect, topMargin, bottomMargin);
        painter->save();
        // Tiles and expanded images reach beyond the rectangle and must be cut off there. Once
        // isn't clipped, so a large image may extend past the edge. Intersecting keeps a clip that
        // the caller has set.
        if (placement != Once && placement != Fitted)
            painter->setClipRect(rect, Qt::IntersectClip);
        switch (placement) {
        case RepeatedInRow:
            // An area one unit high makes repeat() run its outer loop once, which gives a single
            // row at the image's own height.
            repeat(painter, image, size, QRect(rect.left(), position.y(), rect.width(), 1), position);
            break;
        case RepeatedInColumn:
            repeat(painter, image, size, QRect(position.x(), rect.top(), 1, rect.height()), position);
            break;
        case Tiled:
            repeat(painter, image, size, rect, position);
            break;
        case Stretched:
            // load() has already scaled the image to the rectangle, so the position hints don't
            // apply.
            painter->drawImage(rect.topLeft(), image);
            break;
        case ContinuingMainWindow:
            if (args.mainWindow)
                painter->drawImage(mainWindowOffset(args), image);
            break;
        default:
            painter->drawImage(position, image);
        }
        painter->restore();
        return true;
    }

private:
    // The hint belongs to the image's name without the state, such as "img_repeatmode_bgImage_1",
    // so all states of an image share one placement.
    int placementHint(const char* prefix, int fallback) const
    {
        return getHintFromTheme(m_themeClass, QLatin1String(prefix) + m_name, fallback);
    }

    QImage load(int placement, const QSize& size, double devicePixelRatio, const KDrawBackGroundExArgs& args)
    {
        switch (placement) {
        case Once:
        case RepeatedInRow:
        case RepeatedInColumn:
        case Tiled:
            return stored();
        case Expanded:
            return scaledTo(size, Qt::KeepAspectRatioByExpanding, devicePixelRatio);
        case Stretched:
            return scaledTo(size, Qt::IgnoreAspectRatio, devicePixelRatio);
        case Fitted:
            return scaledTo(size, Qt::KeepAspectRatio, devicePixelRatio);
        case ContinuingMainWindow:
            return likeMainWindow(args.mainWindowImageRect);
        }
        // A placement hint outside the enumeration gives a null image, so draw() paints nothing
        // and returns false.
        return QImage();
    }

    QImage stored() const
    {
        // An image for the state is optional. Without one, the image with the plain name serves
        // the state.
        const QImage image = getImageFromTheme(m_themeClass, m_stateName, QImage());
        return image.isNull() ? getImageFromTheme(m_themeClass, m_name, QImage()) : image;
    }

    QImage scaledTo(const QSize& size, Qt::AspectRatioMode mode, double devicePixelRatio) const
    {
        // Scaling to device pixels keeps the image sharp: 100 x 50 at a ratio of 1.5 gives 150 x
        // 75 pixels. The ratio set below makes it cover 100 x 50 again when painted.
        const QSize pixels = size * devicePixelRatio;
        QImage image = getScaledImageFromTheme(m_themeClass, m_stateName, pixels, mode, QImage());
        if (image.isNull())
            image = getScaledImageFromTheme(m_themeClass, m_name, pixels, mode, QImage());
        image.setDevicePixelRatio(devicePixelRatio);
        return image;
    }

    // Returns the part of the image that the main window would show here. There, the image is scaled to cover
    // the window.
    QImage likeMainWindow(const QRect& windowImageRect)
    {
        const QImage image = stored();
        const QSize design(getHintFromTheme(m_themeClass, "mainWindowImgWidth", 0),
                           getHintFromTheme(m_themeClass, "mainWindowImgHeight", 0));
        // Without a usable window or design size, the scale stays 1.0. This check also prevents a
        // division by zero below.
        if (windowImageRect.isEmpty() || design.isEmpty() || windowImageRect.size() == design)
            return image;
        // The larger ratio makes the image cover the window in both directions. A design of 800 x
        // 450 in a window image of 1200 x 900 gives 1.5 and 2.0, so the scale is 2.0. The whole
        // image is scaled, and mainWindowOffset() then selects the part that shows.
        m_mainWindowScale = qMax(double(windowImageRect.width()) / design.width(),
                                 double(windowImageRect.height()) / design.height());
        return image.scaled(int(image.width() * m_mainWindowScale), int(image.height() * m_mainWindowScale));
    }

    QPointF mainWindowOffset(const KDrawBackGroundExArgs& args) const
    {
        const QPoint window = args.mainWindow->mapToGlobal(QPoint());
        // If the widget's corner is at (110, 70) on the screen and the window's image starts at
        // (100, 50), this is (10, 20). Without offset hints, the image is then painted from (-10,
        // -20), so it lines up with the window's.
        const QPoint inWindow = window - args.mainWindowImageRect.topLeft();
        const auto offset = [this](const char* hint) {
            return scaledHint(m_themeClass, hint) / m_mainWindowScale;
        };
        return QPoint(int(offset("imgClipOffsetX") - inWindow.x()),
                      int(offset("imgClipOffsetY") - inWindow.y()));
    }

    // If a hint has several flags for one direction, left wins over centre and centre over right,
    // and likewise from top to bottom. With no flag for a direction, that coordinate stays 0 and
    // doesn't follow the rectangle.
    QPoint themeImagePosition(const QSize& size, const QRect& rect, int topMargin, int bottomMargin) const
    {
        const int flags = placementHint("img_position_", AtLeft | AtTop);
        QPoint position;
        if (flags & AtLeft)
            position.setX(rect.left());
        else if (flags & AtHorizontalCenter)
            position.setX(rect.center().x() - size.width() / 2);
        else if (flags & AtRight)
            position.setX(rect.right() + 1 - size.width());

        if (flags & AtTop)
            position.setY(int(Scaling::dpiScaled(topMargin) + rect.top()));
        else if (flags & AtVerticalCenter)
            position.setY(rect.center().y() - size.height() / 2);
        else if (flags & AtBottom)
            position.setY(int(rect.bottom() + 1 - size.height() - Scaling::dpiScaled(bottomMargin)));
        return position;
    }

    // Fills the area with copies of the image, one of which is at position.
    static void repeat(QPainter* painter, const QImage& image, const QSize& size, const QRect& area,
                       const QPoint& position)
    {
        // Returns the last tile edge at or before start that is a whole number of steps from
        // anchor. For start 0, anchor 25 and step 10, the remainder is 5 and the result -5, so
        // tiles begin at -5, 5, 15 and 25. A negative remainder is already before start and is
        // used as it is.
        const auto firstBefore = [](int start, int anchor, int step) {
            const int distance = (anchor - start) % step;
            return start + (distance > 0 ? distance - step : distance);
        };
        for (int y = firstBefore(area.top(), position.y(), size.height()); y <= area.bottom();
             y += size.height())
            for (int x = firstBefore(area.left(), position.x(), size.width()); x <= area.right();
                 x += size.width())
                painter->drawImage(QPoint(x, y), image);
    }

    const QString m_themeClass;
    const QString m_name;
    const QString m_stateName;
    // Set by likeMainWindow() and read by mainWindowOffset().
    double m_mainWindowScale = 1.0;
};

} // namespace

namespace KDrawHelper {

bool drawMultiStateImage(QPainter* painter, const QRect& rect, const QString& themeClass,
                         const QStyleOption* option, const KDrawBackGroundExArgs& args)
{
    const QString name = "bgImage";
    if (!ThemeImagePainter(themeClass, name, option).draw(painter, rect, args))
        return false;
    // Results are ignored, so a gap in the numbers doesn't stop the later overlays. Higher numbers
    // are painted on top.
    for (int overlay = 1; overlay <= 9; ++overlay)
        ThemeImagePainter(themeClass, name + '_' + QString::number(overlay), option)
            .draw(painter, rect, args);
    return true;
}

void drawIcon(QPainter* painter, const QRect& rect, const QIcon& icon, const QStyleOption* option,
              bool fallbackToNormal, const QString&)
{
    if (icon.isNull())
        return;
    // The order of the tests sets the priority: disabled, then pressed, then hovered. Without an
    // option, the mode is normal.
    QIcon::Mode mode = QIcon::Normal;
    if (option && !(option->state & QStyle::State_Enabled))
        mode = QIcon::Disabled;
    else if (option && option->state & QStyle::State_Sunken)
        mode = QIcon::Selected;
    else if (option && option->state & QStyle::State_MouseOver)
        mode = QIcon::Active;
    // The disabled mode is kept even without an image of its own, so that the icon isn't painted
    // as if it were enabled.
    if (fallbackToNormal && mode != QIcon::Disabled && icon.availableSizes(mode).isEmpty())
        mode = QIcon::Normal;
    icon.paint(painter, rect, Qt::AlignCenter, mode);
}

} // namespace KDrawHelper
