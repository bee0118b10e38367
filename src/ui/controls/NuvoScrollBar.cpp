/*
 * Replaces the geometry of QScrollBar with one taken from theme hints and from settings of the
 * widget. A change of the theme class property arrives in event() and leads to
 * onThemeClassChanged(), which leaves alone the spacing, thickness and slider margins that a
 * setter has fixed. Positions build on each other: contents margins leave the room, buttons and
 * spacing leave the groove, and the handle's length and offset are worked out within it. Lengths
 * are measured with along(), so one calculation serves both orientations.
 */
#include "ui/controls/NuvoScrollBarPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/kuiopt.h"

#include <QContextMenuEvent>
#include <QDynamicPropertyChangeEvent>
#include <QStyleOptionSlider>

using namespace KDrawHelper;

namespace {

constexpr char ThemeClassProperty[] = "themeClassName";
const QString LightPrefix = QStringLiteral("light-");

// Returns the first margins. Sides that they lack are from the second.
QMargins completed(const QMargins& first, const QMargins& second)
{
    const auto side = [](int own, int other) { return own == InvalidHint ? other : own; };
    return {side(first.left(), second.left()), side(first.top(), second.top()),
            side(first.right(), second.right()), side(first.bottom(), second.bottom())};
}

} // namespace

NuvoScrollBar::NuvoScrollBar(QWidget* parent)
    : NuvoScrollBar(Qt::Vertical, parent)
{}

NuvoScrollBar::NuvoScrollBar(Qt::Orientation orientation, QWidget* parent)
    : QScrollBar(orientation, parent)
    , d(std::make_unique<Private>())
{
    // Also reads the theme's sizes.
    setThemeClassName(staticMetaObject.className());
    // QScrollBar declares that it paints every pixel itself. Unless this is cleared, Qt does not
    // fill the background before painting.
    setAttribute(Qt::WA_OpaquePaintEvent, false);
    setAutoFillBackground(true);
}

NuvoScrollBar::~NuvoScrollBar() = default;

// Settings, which have priority over the theme's.

QString NuvoScrollBar::themeClassName() const
{
    return getObjectThemeClassName(this);
}

void NuvoScrollBar::setThemeClassName(const QString& themeClass)
{
    // The property's change event calls onThemeClassChanged() before this returns, in the
    // constructor too, so d has to exist by then.
    setProperty(ThemeClassProperty, themeClass);
}

int NuvoScrollBar::themeThickness(const QString& themeClass) const
{
    const bool isLight = !d->subLineButtonVisible && !d->addLineButtonVisible;
    const int width = getHintFromTheme(themeClass, "width", isLight ? 14 : 16);
    // A bar without buttons prefers "light-width" and falls back to "width". With just a width of
    // 18 in the theme both kinds get 18; with neither hint they get 14 and 16, before scaling.
    return scaled(isLight ? getHintFromTheme(themeClass, LightPrefix + "width", width) : width);
}

QMargins NuvoScrollBar::themeMargins(const QString& themeClass, const QString& prefix) const
{
    const QMargins usual = getMarginsFromTheme(themeClass, invalidMargins(), false, prefix);
    if (d->subLineButtonVisible || d->addLineButtonVisible)
        return usual;
    return completed(getMarginsFromTheme(themeClass, invalidMargins(), false, LightPrefix + prefix), usual);
}

// Converts the theme's margins, which are for a vertical bar.
QMargins NuvoScrollBar::turned(const QMargins& margins) const
{
    // Margins of (1, 2, 3, 4) for left, top, right and bottom become (2, 3, 4, 1). Slider margins
    // of (5, 0, 5, 0) thus become (0, 5, 0, 5), still across the bar.
    return isHorizontal() ? QMargins(margins.top(), margins.right(), margins.bottom(), margins.left())
                          : margins;
}

void NuvoScrollBar::onThemeClassChanged(const QString& themeClass)
{
    if (!d->spacingGiven)
        d->spacing = scaledHint(themeClass, "spacing", 4);
    if (!d->thicknessGiven)
        d->thickness = themeThickness(themeClass);

    // Scaling the marker for an absent side could turn it into an ordinary number, which
    // completed() would then use as a margin.
    const auto onScreen = [](int side) { return side == InvalidHint ? side : scaled(side); };
    const QMargins margins = turned(themeMargins(themeClass, QString()));
    setContentsMargins(completed({onScreen(margins.left()), onScreen(margins.top()),
                                  onScreen(margins.right()), onScreen(margins.bottom())},
                                 contentsMargins()));
    if (!d->sliderMarginsGiven) {
        const bool hasButton = d->subLineButtonVisible || d->addLineButtonVisible;
        const QMargins usual = hasButton ? QMargins(5, 0, 5, 0) : QMargins(4, 0, 4, 0);
        // Unlike the contents margins above, the fallback values are unscaled too, so the gaps are
        // filled first and the whole is scaled once.
        d->sliderMargins =
            Scaling::dpiScaledMargins(turned(completed(themeMargins(themeClass, "slider-"), usual)));
    }
    updateGeometry();
    update();
}

int NuvoScrollBar::spacing() const
{
    return d->spacing;
}

void NuvoScrollBar::setSpacing(int spacing)
{
    // A negative spacing is ignored and does not count as given, so the theme's can still apply.
    if (spacing < 0)
        return;
    d->spacing = spacing;
    d->spacingGiven = true;
    update();
}

int NuvoScrollBar::thickness() const
{
    return d->thickness;
}

void NuvoScrollBar::setThickness(int thickness)
{
    if (thickness <= 0)
        return;
    d->thickness = thickness;
    d->thicknessGiven = true;
    updateGeometry();
}

QMargins NuvoScrollBar::sliderContentsMargins() const
{
    return d->sliderMargins;
}

void NuvoScrollBar::setSliderContentsMargins(const QMargins& margins)
{
    d->sliderMargins = margins;
    d->sliderMarginsGiven = true;
    update();
}

bool NuvoScrollBar::subLineButtonVisible() const
{
    return d->subLineButtonVisible;
}

void NuvoScrollBar::setSubLineButtonVisible(bool visible)
{
    if (visible == d->subLineButtonVisible)
        return;
    d->subLineButtonVisible = visible;
    // The buttons decide whether the light hints apply, so the sizes have to be read again. The
    // theme class itself is unchanged, so the call is made directly.
    onThemeClassChanged(themeClassName());
}

bool NuvoScrollBar::addLineButtonVisible() const
{
    return d->addLineButtonVisible;
}

void NuvoScrollBar::setAddLineButtonVisible(bool visible)
{
    if (visible == d->addLineButtonVisible)
        return;
    d->addLineButtonVisible = visible;
    onThemeClassChanged(themeClassName());
}

bool NuvoScrollBar::getTransparentAsNotNeeded() const
{
    return d->transparentAsNotNeeded;
}

void NuvoScrollBar::setTransparentAsNotNeeded(bool transparent)
{
    d->transparentAsNotNeeded = transparent;
    update();
}

QAbstractScrollArea* NuvoScrollBar::parentScrollArea() const
{
    return d->scrollArea;
}

void NuvoScrollBar::setParentScrollArea(QAbstractScrollArea* area)
{
    d->scrollArea = area;
}

void NuvoScrollBar::ensureScrollAreaPointer()
{
    // Takes the nearest scroll area among the ancestors. One that is already set ends the loop
    // before it starts.
    for (QWidget* widget = parentWidget(); widget && !d->scrollArea; widget = widget->parentWidget())
        d->scrollArea = qobject_cast<QAbstractScrollArea*>(widget);
}

// Positions.

QRect NuvoScrollBar::actualRect(const QRect& rect)
{
    return rect;
}

QSize NuvoScrollBar::sizeHint() const
{
    QSize size = QScrollBar::sizeHint();
    if (isHorizontal())
        size.setHeight(d->thickness);
    else
        size.setWidth(d->thickness);
    return size;
}

bool NuvoScrollBar::isHorizontal() const
{
    return orientation() == Qt::Horizontal;
}

int NuvoScrollBar::along(const QPoint& position) const
{
    return isHorizontal() ? position.x() : position.y();
}

int NuvoScrollBar::along(const QSize& size) const
{
    return isHorizontal() ? size.width() : size.height();
}

QRect NuvoScrollBar::room(const QStyleOptionSlider& option) const
{
    return option.rect.marginsRemoved(contentsMargins());
}

// Returns the handle's length, where extent is the part of the room that the track does not have.
// With 200 available, a page step of 10 and a range from 0 to 90, it is 200 * 10 / 100 = 20,
// raised to the style's minimum if that is longer. An empty range lets the handle fill the track.
int NuvoScrollBar::scrollableSize(const QStyleOptionSlider* option, int extent) const
{
    if (!option)
        return 0;
    const int available = along(room(*option).size()) - extent;
    // 64 bits, since the distance between two int limits and the product below can exceed int.
    const qint64 range = qint64(option->maximum) - option->minimum;
    if (range == 0)
        return available;
    constexpr qint64 endlessRange = 0x3FFFFFFF;
    const int shortest = style()->pixelMetric(QStyle::PM_ScrollBarSliderMin, option, this);
    const qint64 whole = option->pageStep + qMax<qint64>(0, range);
    const int length = whole > 0 ? int(available * qint64(option->pageStep) / whole) : 0;
    // A short track wins over the minimum, so the handle does not stick out.
    return qMin(range > endlessRange ? shortest : qMax(length, shortest), available);
}

QRect NuvoScrollBar::handleBand(const QStyleOptionSlider& option) const
{
    const QRect track = subControlRect(&option, QStyle::SC_ScrollBarGroove);
    const int extent = along(room(option).size()) - along(track.size());
    // Buttons larger than the room can make the available length negative.
    const int length = qMax(0, scrollableSize(&option, extent));
    // The handle's start moves over the track less the handle's length: 200 - 20 = 180, so the
    // middle of the range gives an offset of 90.
    const int offset = QStyle::sliderPositionFromValue(option.minimum, option.maximum, option.sliderPosition,
                                                       along(track.size()) - length, option.upsideDown);
    if (!isHorizontal())
        return QRect(track.x(), track.y() + offset, track.width(), length);
    return QStyle::visualRect(option.direction, track,
                              QRect(track.x() + offset, track.y(), length, track.height()));
}

// The groove case does not ask for the handle, which ends the recursion between this method and
// handleBand().
QRect NuvoScrollBar::subControlRect(const QStyleOptionSlider* option, QStyle::SubControl control) const
{
    if (!option)
        return QRect();
    const QRect room = this->room(*option);
    const QSize button(d->thickness, d->thickness);
    // In layouts from right to left, a horizontal bar starts at its right end.
    const auto visual = [&](const QRect& rect) {
        return isHorizontal() ? QStyle::visualRect(option->direction, room, rect) : rect;
    };
    const auto before = [this](QRect rect, int end) {
        isHorizontal() ? rect.setRight(end) : rect.setBottom(end);
        return rect;
    };
    const auto after = [this](QRect rect, int start) {
        isHorizontal() ? rect.setLeft(start) : rect.setTop(start);
        return rect;
    };

    switch (control) {
    case QStyle::SC_ScrollBarSubLine:
        return d->subLineButtonVisible
                   ? visual(kuiopt::calcSubRect(room, button,
                                                isHorizontal() ? Qt::AlignLeft | Qt::AlignVCenter
                                                               : Qt::AlignHCenter | Qt::AlignTop))
                   : QRect();
    case QStyle::SC_ScrollBarAddLine:
        return d->addLineButtonVisible
                   ? visual(kuiopt::calcSubRect(room, button,
                                                isHorizontal() ? Qt::AlignRight | Qt::AlignVCenter
                                                               : Qt::AlignHCenter | Qt::AlignBottom))
                   : QRect();
    case QStyle::SC_ScrollBarGroove: {
        // With a thickness of 16 and a spacing of 4, a visible button takes 20 from its end of the
        // room, and a hidden one nothing.
        const int extent = d->thickness + d->spacing;
        const int start = along(room.topLeft()) + (d->subLineButtonVisible ? extent : 0);
        const int end = along(room.bottomRight()) - (d->addLineButtonVisible ? extent : 0);
        return visual(before(after(room, start), end));
    }
    case QStyle::SC_ScrollBarSlider:
        // The slider margins narrow just this rectangle; the page areas below border on the whole
        // band.
        return handleBand(*option).marginsRemoved(d->sliderMargins);
    case QStyle::SC_ScrollBarSubPage:
    case QStyle::SC_ScrollBarAddPage: {
        const QRect track = subControlRect(option, QStyle::SC_ScrollBarGroove);
        const QRect handle = handleBand(*option);
        const bool isMirrored = isHorizontal() && option->direction == Qt::RightToLeft;
        // From right to left, the page before the handle lies on its right. QRect's right and
        // bottom edges are inclusive, so the steps of 1 let the areas adjoin the handle without
        // overlapping it.
        return (control == QStyle::SC_ScrollBarSubPage) != isMirrored
                   ? before(track, along(handle.topLeft()) - 1)
                   : after(track, along(handle.bottomRight()) + 1);
    }
    default:
        return QRect();
    }
}

bool NuvoScrollBar::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::HoverEnter:
    case QEvent::HoverLeave:
    case QEvent::HoverMove:
        // updateHover() does the tracking, so QScrollBar's own handling of hover events is passed
        // over below.
        updateHover(static_cast<QHoverEvent*>(event)->pos());
        return QAbstractSlider::event(event);
    case QEvent::DynamicPropertyChange:
        if (static_cast<QDynamicPropertyChangeEvent*>(event)->propertyName() == ThemeClassProperty)
            onThemeClassChanged(themeClassName());
        break;
    default:
        break;
    }
    return QScrollBar::event(event);
}

void NuvoScrollBar::contextMenuEvent(QContextMenuEvent* event)
{
    // In the transparent mode, a maximum of 0 or 1 counts as nothing to scroll and brings no menu.
    if (!d->transparentAsNotNeeded || maximum() >= 2)
        QScrollBar::contextMenuEvent(event);
}

#include "moc_NuvoScrollBar.cpp"
