/*
 * Measures and paints a thin scroll bar through static methods, with its settings kept as dynamic
 * properties on the scroll bar itself. draw picks one of two versions; both first cover the bar
 * with the colour of the surface behind it, then get the handle from subControlRect. The handle
 * loses its round ends in handleBody and gets them back in drawHandle, so a rectangle passed
 * between these two is always the body alone. subControlRect decides the handle's length and
 * rectForSubControl turns it into positions.
 */
#include "ui/draw/style/NuvoStyle_LightScrollDrawer.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QAbstractScrollArea>
#include <QPainter>
#include <QStyleOption>

using namespace KDrawHelper;

namespace {

constexpr char HintProperty[] = "lightScrollStyleHint";
constexpr char VersionProperty[] = "scrollBarDrawerVersion";
// From this range on, subControlRect ignores the page count and gives the handle its minimum
// length.
constexpr int EndlessRange = 0x40000000;

const QString& barClass()
{
    static const QString name = QStringLiteral("NuvoLightScrollBar");
    return name;
}

bool isHorizontal(const QStyleOptionSlider* bar)
{
    return bar->orientation == Qt::Horizontal;
}

// Returns the colour behind the bar, so that the bar seems to have no background.
QColor surfaceBackgroundColor(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget()) {
        QColor color;
        const QString surface = KDrawHelper::surfaceThemeClassName(widget);
        // A theme class takes precedence over the palette, and the palette counts only if the
        // brush was set explicitly. If neither gives a valid colour, the search goes on with the
        // parent.
        if (hasThemeClass(surface))
            color = getColorFromTheme(surface, QStringLiteral("background"), QColor());
        else if (widget->palette().isBrushSet(QPalette::Active, widget->backgroundRole()))
            color = widget->palette().color(widget->backgroundRole());
        if (color.isValid()) {
            // The colour has to be opaque, or the previous handle would shine through when the bar
            // is repainted.
            color.setAlpha(255);
            return color;
        }
    }
    return QColor();
}

// For example, "marginLeft" becomes "horizontal-marginLeft" for a horizontal bar.
QString orientedHintName(int orientation, const QString& name)
{
    if (name.isEmpty())
        return name;
    switch (orientation) {
    case Qt::Horizontal:
        return QStringLiteral("horizontal-") + name;
    case Qt::Vertical:
        return QStringLiteral("vertical-") + name;
    }
    return QString();
}

// Returns the size of the bar's scroll area, or the size that an ancestor defines.
QSize scrolledSize(const QWidget* widget)
{
    for (; widget; widget = widget->parentWidget()) {
        if (const auto* area = qobject_cast<const QAbstractScrollArea*>(widget))
            return area->contentsRect().size();
        // An unset property yields an invalid size, so the walk continues to the parent.
        const QSize size = widget->property("customContentSize").toSize();
        if (size.isValid())
            return size;
    }
    return QSize();
}

// The theme is asked first for the option's own state. Only without an answer is it asked again
// for a single state, this time with the shade at the given alpha as fallback.
QColor handleColor(const QString& themeClass, const QString& property, const QStyleOption* option,
                   const QColor& shade, int alphaDown, int alphaHover, int alphaNormal)
{
    const QColor color = getColorFromTheme(themeClass, attachPropState(property, option), QColor());
    if (color.isValid())
        return color;

    const auto shaded = [&](State state, int alpha) {
        QColor fallback = shade;
        fallback.setAlpha(alpha);
        return getColorFromTheme(themeClass, attachPropState(property, state), fallback);
    };
    // Pressed is tested before hovered because a pressed handle usually has the mouse over it as
    // well.
    if (option->state & QStyle::State_Sunken)
        return shaded(StateDown, alphaDown);
    if (option->state & QStyle::State_MouseOver)
        return shaded(StateHover, alphaHover);
    return shaded(StateNormal, alphaNormal);
}

void fillBackground(QPainter* painter, const QStyleOption* option, const QWidget* scrollBar,
                    const QString& themeClass)
{
    const QColor surface = surfaceBackgroundColor(scrollBar);
    painter->fillRect(
        option->rect,
        surface.isValid() ? surface : getColorFromTheme(themeClass, QStringLiteral("background"), Qt::white));
}

// Also false for a null bar, which is what a failed cast of the option gives.
bool showsHandle(const QStyleOptionSlider* bar)
{
    return bar && bar->state & QStyle::State_Enabled && bar->subControls & QStyle::SC_ScrollBarSlider;
}

// Returns the handle's rectangle without its round ends.
QRect handleBody(const QStyleOptionSlider* bar, QRect handle)
{
    // A handle of 30 by 5 loses qRound(2.5) = 3 at either end, which leaves a body of 24.
    if (isHorizontal(bar)) {
        const int half = qRound(handle.height() * 0.5);
        return handle.adjusted(half, 0, -half, 0);
    }
    const int half = qRound(handle.width() * 0.5);
    return handle.adjusted(0, half, 0, -half);
}

// Returns the handle with a minimum length, moved inside the bar if necessary.
QRect atLeast(int length, const QStyleOptionSlider* bar, QRect handle)
{
    // In a horizontal bar of 100 by 5 the room runs from 3 to 96. A body at 70 with width 20 and a
    // minimum of 40 first grows to the right up to 109, then moves back to end at 96 and starts at
    // 57. A body can't get longer than the room.
    const QRect room = handleBody(bar, QRect(QPoint(), bar->rect.size()));
    if (isHorizontal(bar)) {
        handle.setWidth(qMin(room.width(), qMax(handle.width(), length)));
        handle.moveRight(qMin(handle.right(), room.right()));
    } else {
        handle.setHeight(qMin(room.height(), qMax(handle.height(), length)));
        handle.moveBottom(qMin(handle.bottom(), room.bottom()));
    }
    return handle;
}

} // namespace

bool NuvoStyle_LightScrollDrawer::addStyleHint(QWidget* scrollBar)
{
    if (scrollBar)
        scrollBar->setProperty(HintProperty, true);
    // The pointer converts to bool, so the result tells whether there was a scroll bar to mark.
    return scrollBar;
}

bool NuvoStyle_LightScrollDrawer::removeStyleHint(QWidget* scrollBar)
{
    if (scrollBar)
        scrollBar->setProperty(HintProperty, false);
    return scrollBar;
}

bool NuvoStyle_LightScrollDrawer::checkStyleHint(const QWidget* scrollBar)
{
    return scrollBar && scrollBar->property(HintProperty).toBool();
}

int NuvoStyle_LightScrollDrawer::drawerVersion(const QWidget* scrollBar)
{
    // An unset property reads as 0, which qMax raises to version 1.
    return scrollBar ? qMax(1, scrollBar->property(VersionProperty).toInt()) : 1;
}

void NuvoStyle_LightScrollDrawer::setDrawerVersion(QWidget* scrollBar, int version)
{
    if (scrollBar && version > 0)
        scrollBar->setProperty(VersionProperty, version);
}

void NuvoStyle_LightScrollDrawer::draw(QPainter* painter, const QStyleOption* option,
                                       const QWidget* scrollBar)
{
    if (drawerVersion(scrollBar) == 2)
        drawV2(painter, option, scrollBar);
    else
        drawV1(painter, option, scrollBar);
}

void NuvoStyle_LightScrollDrawer::drawV1(QPainter* painter, const QStyleOption* option,
                                         const QWidget* scrollBar)
{
    if (!painter || !option || !scrollBar)
        return;
    // The background comes before the handle test so that a disabled bar is still painted over.
    fillBackground(painter, option, scrollBar, barClass());
    const auto* bar = qstyleoption_cast<const QStyleOptionSlider*>(option);
    if (!showsHandle(bar))
        return;

    const QRect handle = handleBody(bar, subControlRect(option, QStyle::SC_ScrollBarSlider, scrollBar));
    const QString themeClass = KDrawHelper::themeClassForSurface(barClass(), scrollBar);
    // The alphas for pressed, hovered and normal are about 45, 30 and 15 percent of 255.
    const QColor color = handleColor(themeClass, QStringLiteral("content"), option, Qt::black, 114, 76, 38);
    drawHandle(painter, handle, bar->orientation, color);
}

void NuvoStyle_LightScrollDrawer::drawV2(QPainter* painter, const QStyleOption* option,
                                         const QWidget* scrollBar)
{
    const auto* bar = qstyleoption_cast<const QStyleOptionSlider*>(option);
    if (!painter || !bar || !scrollBar)
        return;
    // The bar's own theme class is used if the theme knows it; otherwise the shared class supplies
    // the hints and colours.
    QString ownClass = getObjectThemeClassName(scrollBar);
    if (!hasThemeClass(ownClass))
        ownClass = barClass();
    fillBackground(painter, option, scrollBar, ownClass);
    if (!showsHandle(bar))
        return;

    // The minimum applies to the body, after the round ends are taken off, so the visible handle
    // is longer than this value.
    QRect handle = atLeast(scaledHint(ownClass, QStringLiteral("slider-min-height"), 40), bar,
                           handleBody(bar, subControlRect(option, QStyle::SC_ScrollBarSlider, scrollBar)));
    const auto margin = [&](const QString& name) {
        return scaledHint(ownClass, orientedHintName(bar->orientation, name));
    };
    // Positive margins shrink the body. They come after the minimum length, so margins along the
    // bar can make it shorter than that.
    handle.adjust(margin("marginLeft"), margin("marginTop"), -margin("marginRight"), -margin("marginBottom"));

    const QString themeClass = KDrawHelper::themeClassForSurface(ownClass, scrollBar);
    const QColor color =
        handleColor(themeClass, QStringLiteral("slider-background"), option, QColor(54, 66, 90), 77, 51, 26);
    drawHandle(painter, handle, bar->orientation, color);
}

int NuvoStyle_LightScrollDrawer::pixelMetric(QStyle::PixelMetric metric, const QStyleOption*, const QWidget*)
{
    switch (metric) {
    // subControlRect uses the same minimum for the handle; change both together.
    case QStyle::PM_ScrollBarSliderMin:
        return scaled(30);
    case QStyle::PM_ScrollBarExtent:
        return scaled(2);
    // With -1 Qt doesn't let the handle jump back when the mouse strays from the bar during a
    // drag.
    case QStyle::PM_MaximumDragDistance:
        return -1;
    default:
        return 0;
    }
}

QSize NuvoStyle_LightScrollDrawer::sizeFromContents(const QStyleOption* option, const QSize& contentsSize,
                                                    const QWidget*)
{
    const auto* bar = qstyleoption_cast<const QStyleOptionSlider*>(option);
    if (!bar)
        return QSize();
    return isHorizontal(bar) ? QSize(contentsSize.width(), thickness())
                             : QSize(thickness(), contentsSize.height());
}

QRect NuvoStyle_LightScrollDrawer::subControlRect(const QStyleOption* option, QStyle::SubControl subControl,
                                                  const QWidget* scrollBar)
{
    const auto* bar = qstyleoption_cast<const QStyleOptionSlider*>(option);
    if (!bar)
        return QRect();
    const int length = isHorizontal(bar) ? bar->rect.width() : bar->rect.height();
    // With nothing to scroll, the handle fills the whole bar.
    if (bar->maximum == bar->minimum)
        return rectForSubControl(bar, subControl, length);

    // The handle covers two thirds of the bar, half of that for two pages of content, and so on.
    int handle = int(2LL * length / 3);
    // The subtraction is done in 64 bits because the difference of two int limits can overflow an
    // int. A maximum below the minimum counts as 0.
    const qint64 range = qMax<qint64>(qint64(bar->maximum) - bar->minimum, 0);
    const QSize content = scrolledSize(scrollBar);
    if (content.isValid() && length >= 1) {
        // The division drops the remainder, so the handle shrinks in steps. With a length and a
        // visible width of 300, a range of 299 gives 1 page and a handle of 200, while 300 gives 2
        // pages and 100. Content much smaller than the bar can give 0 pages, hence the test before
        // dividing.
        const qint64 pages = ((isHorizontal(bar) ? content.width() : content.height()) + range) / length;
        if (pages > 0)
            handle = int(handle / pages);
    }
    if (range >= EndlessRange)
        handle = 0;
    // The cap at the bar's length is applied last, so a bar shorter than the minimum has a handle
    // of its own length and no negative travel.
    return rectForSubControl(bar, subControl, qMin(length, qMax(handle, scaled(30))));
}

int NuvoStyle_LightScrollDrawer::thickness()
{
    return scaled(5);
}

// The two page areas and the handle divide the bar without gaps. For a length of 300, a handle of
// 100 and position 150 in a range from 0 to 300, the handle starts at 100, the page before it
// covers 0 to 100 and the page after it 200 to 300. visualRect mirrors this for right-to-left
// layouts.
QRect NuvoStyle_LightScrollDrawer::rectForSubControl(const QStyleOptionSlider* option,
                                                     QStyle::SubControl subControl, int sliderLength)
{
    const bool horizontal = isHorizontal(option);
    const QSize size = option->rect.size();
    const int length = horizontal ? size.width() : size.height();
    const int position = QStyle::sliderPositionFromValue(
        option->minimum, option->maximum, option->sliderPosition, length - sliderLength, option->upsideDown);
    const auto part = [&](int start, int partLength) {
        const QRect rect = horizontal ? QRect(start, 0, partLength, size.height())
                                      : QRect(0, start, size.width(), partLength);
        return QStyle::visualRect(option->direction, QRect(QPoint(), size), rect);
    };
    switch (subControl) {
    case QStyle::SC_ScrollBarSubPage:
        return part(0, position);
    case QStyle::SC_ScrollBarSlider:
        return part(position, sliderLength);
    case QStyle::SC_ScrollBarAddPage:
        return part(position + sliderLength, length - position - sliderLength);
    case QStyle::SC_ScrollBarGroove:
        return option->rect;
    // The arrow buttons end up here and get an empty rectangle.
    default:
        return QRect();
    }
}

void NuvoStyle_LightScrollDrawer::drawHandle(QPainter* painter, const QRect& rect,
                                             Qt::Orientation orientation, const QColor& color)
{
    const int extent = thickness() / 2;
    const QRect whole = orientation == Qt::Horizontal ? rect.adjusted(-extent, 0, extent, 0)
                                                      : rect.adjusted(0, -extent, 0, extent);
    const QPainter::RenderHints hints = painter->renderHints();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->fillPath(getBoundPath(whole, extent, AllCorners), color);
    // Only antialiasing was changed, so only this hint returns to its earlier value.
    painter->setRenderHints(QPainter::Antialiasing, hints & QPainter::Antialiasing);
}
