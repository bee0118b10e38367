/*
 * Turns a slider's state into geometry and pixels, and a point back into a value.
 * initStyleOption() takes a snapshot of the widget, and the geometry methods work from it:
 * getSlideBarRect() places the track, getSlideHandleRect() puts the handle on it and
 * getSlidePosFromHandleCenter() goes the other way. Positions are worked out from left to right
 * and mirrored last, so the rectangles these methods exchange are in widget coordinates.
 * paintEvent() leads either to Qt's style or to draw(), which gives the same handle rectangle to
 * drawSlideBar() and drawSlideHandle() so that the two agree.
 */
#include "ui/controls/NuvoSliderPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/WholePixels.h"
#include "ui/draw/kuiopt.h"

#include <QPainter>

#include <cmath>

using namespace KDrawHelper;

namespace {

bool isHorizontal(const KStyleOptionLiteSlider& option)
{
    return option.orientation == Qt::Horizontal;
}

// Mirrors the rectangle in layouts from right to left. Positions are calculated as if they were from left to
// right.
QRect visual(const KStyleOptionLiteSlider& option, const QRect& rect)
{
    // The mirroring is its own inverse, so the same call also turns a widget rectangle back into a
    // left-to-right one.
    return QStyle::visualRect(option.direction, option.rect, rect);
}

// Returns the space for half the handle at each end.
int endMargin(int length, int handleLength)
{
    // At a scale of 1, a handle of 44 in a room of 200 gives 2 + 22 = 24. The track then ends
    // where the handle's middle can still go without the handle leaving the widget.
    return int(Scaling::dpiScaled(2) + qMin(length, handleLength) / 2);
}

} // namespace

void NuvoSlider::initStyleOption(KStyleOptionLiteSlider& option) const
{
    // Must come first, because it fills the rectangle, direction and state that the lines below
    // refine.
    option.initFrom(this);
    option.orientation = orientation();
    option.upsideDown = invertedAppearance();
    option.minimum = minimum();
    option.maximum = maximum();
    option.sliderValue = value();
    option.sliderPosition = sliderPosition();
    option.singleStep = singleStep();
    option.pageStep = pageStep();
    option.tickPosition = d->tickPosition;
    option.tickInterval = d->tickInterval;
    option.fontMetrics = QFontMetrics(d->supports.textFont());
    option.themeClass = themeClassName();
    option.alignment = d->supports.alignment();
    option.thickness = d->thickness;
    option.handleSize = d->handleSize;
    option.fullStrenchStyle = d->fullStretchStyle;
    option.roundFlag = d->supports.roundFlag();
    option.borderRadius = d->supports.borderRadius();
    // With round corners but no radius, the ends become half circles: 12 for a 44 by 24 handle. An
    // unset handle size is -1 by -1 and gives 0, so drawSlideHandle() goes on to the theme's
    // radius.
    if (option.borderRadius < 1 && option.roundFlag != 0)
        option.borderRadius = qMin(d->handleSize.width(), d->handleSize.height()) / 2;
    // Reads option.orientation, so it has to follow that assignment.
    option.state.setFlag(QStyle::State_Horizontal, isHorizontal(option));
    option.state.setFlag(QStyle::State_Sunken, isSliderDown());
    // initFrom() sets this flag for the whole widget. Here it is narrowed to the handle, and it is
    // off during a drag.
    option.state.setFlag(QStyle::State_MouseOver, !isSliderDown() && d->handleHovered);
}

// Positions.

double NuvoSlider::getSlidePercentage(const KStyleOptionLiteSlider* option) const
{
    // A negative share tells getSlideHandleRect() to work out the share itself.
    if (!option)
        return -1;
    // The ends may come in either order. As doubles, they also keep the subtraction below from
    // overflowing an int.
    const double low = qMin(option->minimum, option->maximum);
    const double high = qMax(option->minimum, option->maximum);
    // Uses the position, not the value, so the handle follows a drag even without tracking. From 0
    // to 200, position 50 gives 0.25. An empty range gives 0 instead of a division by zero.
    return low < high ? qBound(0.0, (option->sliderPosition - low) / (high - low), 1.0) : 0;
}

QSize NuvoSlider::getSlideHandleSize(const KStyleOptionLiteSlider* option) const
{
    // A size set on the slider wins. The theme's hint, or 44 by 24 before scaling, is used when
    // either side is missing.
    if (option && !option->handleSize.isEmpty())
        return option->handleSize;
    const QString themeClass = themeClassName();
    return QSize(scaledHint(themeClass, "handlewidth", 44), scaledHint(themeClass, "handleheight", 24));
}

// With full set, the track reaches the widget's edges. Otherwise, it stops short by endMargin(),
// and this shorter track is the one that positions and values are measured on.
QRect NuvoSlider::getSlideBarRect(const KStyleOptionLiteSlider* option, bool full) const
{
    if (!option || option->thickness <= 0 || option->rect.isEmpty())
        return QRect();
    QRect room = option->rect;
    const QSize handle = getSlideHandleSize(option);
    // The track is in the middle of the handle, which must fit, too.
    if (isHorizontal(*option)) {
        const int margin = full ? 0 : endMargin(room.width(), handle.width());
        room.adjust(margin, 0, -margin, 0);
        QRect bar = kuiopt::calcSubRect(room, QSize(room.width(), option->thickness), option->alignment);
        // Aligned to an edge, a thin track would leave half the handle outside. If its middle is
        // at 1 and the handle is 24 high in a room that starts at 0, the middle moves to 0 + 12 +
        // 1 = 13, a shift of 12. A track that is far enough inside stays.
        const int middle = bar.center().y();
        if (option->alignment & Qt::AlignTop)
            bar.translate(0, qMax(middle, room.top() + handle.height() / 2 + 1) - middle);
        else if (option->alignment & Qt::AlignBottom)
            bar.translate(0, qMin(middle, room.bottom() - handle.height() / 2 - 1) - middle);
        return visual(*option, bar);
    }
    const int margin = full ? 0 : endMargin(room.height(), handle.height());
    room.adjust(0, margin, 0, -margin);
    QRect bar = kuiopt::calcSubRect(room, QSize(option->thickness, room.height()), option->alignment);
    // The same correction across a vertical slider. Left and right are still unmirrored here, so
    // in a right-to-left layout the final mirroring swaps them.
    const int middle = bar.center().x();
    if (option->alignment & Qt::AlignLeft)
        bar.translate(qMax(middle, room.left() + handle.width() / 2 + 1) - middle, 0);
    else if (option->alignment & Qt::AlignRight)
        bar.translate(qMin(middle, room.right() - handle.width() / 2 - 1) - middle, 0);
    return visual(*option, bar);
}

// Expects bar in widget coordinates, as getSlideBarRect() returns it. An empty bar means the
// normal track, and a negative share means the option's own position.
QRect NuvoSlider::getSlideHandleRect(const KStyleOptionLiteSlider* option, const QRect& bar,
                                     double share) const
{
    if (!option)
        return QRect();
    const QRect track = visual(*option, bar.isEmpty() ? getSlideBarRect(option, false) : bar);
    share = qBound(0.0, share < 0 ? getSlidePercentage(option) : share, 1.0);
    if (option->upsideDown)
        share = 1 - share;
    // Tested after the inversion, so start and end are places on the screen and not the minimum
    // and maximum. The fuzzy comparison accepts a share that rounding has left just below 1.
    const bool atStart = option->fullStrenchStyle && share <= 0;
    const bool atEnd = option->fullStrenchStyle && qFuzzyCompare(share, 1.0);

    const QSize size = getSlideHandleSize(option);
    QRect handle = kuiopt::calcCenterRect(track, size);
    if (isHorizontal(*option)) {
        // For a track from 24 that is 152 wide, a share of 0.25 gives a middle of 24 + 38 = 62,
        // and a handle 44 wide starts at 40. In the stretched style, the two ends are moved to the
        // widget's edge instead.
        handle.moveLeft(qRound(track.left() + track.width() * share) - size.width() / 2);
        if (atStart)
            handle.moveLeft(option->rect.left());
        else if (atEnd)
            handle.moveRight(option->rect.right());
    } else {
        // Vertical sliders grow upwards, so the share is subtracted from the bottom.
        handle.moveTop(qRound(track.bottom() - track.height() * share) - size.height() / 2);
        if (atStart)
            handle.moveBottom(option->rect.bottom());
        else if (atEnd)
            handle.moveTop(option->rect.top());
    }
    return visual(*option, handle);
}

// The inverse of getSlideHandleRect(), on the same inset track. Returns -1 if there is no option
// or no track.
int NuvoSlider::getSlidePosFromHandleCenter(const KStyleOptionLiteSlider* option, const QPoint& center) const
{
    const QRect bar = option ? visual(*option, getSlideBarRect(option, false)) : QRect();
    if (bar.isEmpty())
        return -1;
    const double low = qMin(option->minimum, option->maximum);
    const double high = qMax(option->minimum, option->maximum);
    const QPoint position = QStyle::visualPos(option->direction, option->rect, center);
    // With the track from 24 and 152 wide, x = 62 gives 38 / 152 = 0.25. Between 0 and 200 that is
    // 50, or 150 if the slider is upside down. Points beyond the track count as its ends.
    double share = isHorizontal(*option) ? double(position.x() - bar.left()) / bar.width()
                                         : double(bar.bottom() - position.y()) / bar.height();
    share = qBound(0.0, share, 1.0);
    // The nearest value, so that the handle doesn't move when it is only held.
    return int(std::round(low + (high - low) * (option->upsideDown ? 1 - share : share)));
}

QPoint NuvoSlider::Private::handleMiddle() const
{
    KStyleOptionLiteSlider option;
    slider->initStyleOption(option);
    const QRect handle = visual(option, slider->getSlideHandleRect(&option, QRect(), -1));
    // Adds back the half that getSlideHandleRect() subtracted. For a handle from 40 to 83 this is
    // 62, while QRect::center() gives 61, which could become a different value on the way back.
    const QPoint middle = handle.topLeft() + QPoint(handle.width() / 2, handle.height() / 2);
    return QStyle::visualPos(option.direction, option.rect, middle);
}

QRect NuvoSlider::handleGeometry() const
{
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    return getSlideHandleRect(&option, QRect(), -1);
}

QSize NuvoSlider::sizeHint() const
{
    // A layout makes it as long as there is space. Elsewhere, it gets this size.
    const bool needsLength = orientation() == Qt::Horizontal && !testAttribute(Qt::WA_LaidOut);
    return minimumSizeHint().expandedTo(QSize(needsLength ? scaled(100) : 0, 0));
}

QSize NuvoSlider::minimumSizeHint() const
{
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    const QSize hint = QAbstractSlider::minimumSizeHint();
    const QSize handle = getSlideHandleSize(&option);
    const int length = style()->pixelMetric(QStyle::PM_SliderLength, &option, this);
    const int margin = scaled(4);
    // Beside its own length, the handle gets the style's slider length to travel in. Across, it
    // gets only a small margin.
    if (isHorizontal(option))
        return QSize(qMax(hint.width(), handle.width() + length), handle.height() + margin);
    return QSize(handle.width() + margin, qMax(hint.height(), handle.height() + length));
}

// Ignores the proposed rectangle: the focus frame goes around the handle, not the widget. Without
// a track there is no frame.
QRect NuvoSlider::styledAdjustedFocusRect(const QRect&)
{
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    const QRect bar = getSlideBarRect(&option, false);
    return bar.isEmpty() ? QRect() : getSlideHandleRect(&option, bar, -1);
}

int NuvoSlider::styledAdjustedFocusBorderRadius(int) const
{
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    const QSize handle = getSlideHandleSize(&option);
    return handle.isValid() ? qMin(handle.width(), handle.height()) / 2 : 0;
}

// Painting.

void NuvoSlider::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    KStyleOptionLiteSlider option;
    initStyleOption(option);
    // Qt's style needs to be told which parts to draw and which one is hovered. draw() finds this
    // out from the state flags.
    if (!d->supports.useQtStyle()) {
        draw(&option, &painter);
        return;
    }
    option.subControls = QStyle::SC_SliderGroove | QStyle::SC_SliderHandle;
    if (d->tickPosition != QSlider::NoTicks)
        option.subControls |= QStyle::SC_SliderTickmarks;
    option.activeSubControls = d->hoverControl;
    style()->drawComplexControl(QStyle::CC_Slider, &option, &painter, this);
}

void NuvoSlider::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for another kind of option, and draw() then paints nothing.
    draw(qstyleoption_cast<const KStyleOptionLiteSlider*>(option), painter);
}

void NuvoSlider::draw(const KStyleOptionLiteSlider* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    const QRect bar = getSlideBarRect(option, false);
    if (bar.isEmpty())
        return;
    const double share = getSlidePercentage(option);
    const QRect handle = getSlideHandleRect(option, bar, share);
    // The handle was placed on the inset track even when the full one is painted, so the stretched
    // style changes how far the track reaches but not what a position means.
    drawSlideBar(option, painter, option->fullStrenchStyle ? getSlideBarRect(option, true) : bar, share,
                 handle);
    drawSlideHandle(option, painter, handle);
}

void NuvoSlider::drawSlideBar(const KStyleOptionLiteSlider* option, QPainter* painter, const QRect& bar,
                              double, const QRect& handle) const
{
    if (!option || !painter || bar.isEmpty())
        return;
    // A disabled slider looks up the name with the disabled state attached, with the same fallback
    // colour.
    const auto colorOf = [&](const QString& name, const QColor& fallback) {
        const bool enabled = option->state & QStyle::State_Enabled;
        return getColorFromTheme(option->themeClass, enabled ? name : attachPropState(name, StateDisable),
                                 fallback);
    };
    const QColor track = colorOf("background", Qt::lightGray);
    const QColor filled = colorOf("background-highlight", Qt::blue);

    // The parts to the left and right of the handle, or below and above it.
    QRect first = bar;
    QRect second = bar;
    const bool horizontal = isHorizontal(*option);
    if (horizontal) {
        // The parts meet without a gap or an overlap: for a bar from 24 to 175 and a handle centre
        // of 61, they are 24 to 61 and 62 to 175.
        first.setRight(handle.center().x());
        second.setLeft(first.right() + 1);
    } else {
        first.setTop(handle.center().y());
        second.setBottom(first.top() - 1);
    }
    const bool isMirrored = horizontal && option->direction == Qt::RightToLeft;
    // The filled part is on the minimum's side. That is the left or the bottom, unless either
    // mirroring or inversion swaps it. If both apply, they cancel out and the left is filled
    // again.
    const bool isFirstFilled = isMirrored == option->upsideDown;
    const int radius = (horizontal ? bar.height() : bar.width()) / 2;

    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    if (!handle.isEmpty())
        painter->setClipRegion(QRegion(bar) - handle, Qt::IntersectClip);
    const auto fill = [&](const QRect& part, int corners, const QColor& color) {
        const WholePixels pixels(painter, part);
        painter->fillPath(getBoundPath(pixels.rect(), pixels.radius(radius), corners), color);
    };
    fill(first, horizontal ? LeftCorners : BottomCorners, isFirstFilled ? filled : track);
    fill(second, horizontal ? RightCorners : TopCorners, isFirstFilled ? track : filled);
    painter->restore();
}

void NuvoSlider::drawSlideHandle(const KStyleOptionLiteSlider* option, QPainter* painter,
                                 const QRect& handle) const
{
    if (!option || !painter || handle.isEmpty())
        return;
    const QString& themeClass = option->themeClass;
    const int border = scaledHint(themeClass, "handleborderWidth", 1);
    const int radius =
        option->borderRadius >= 1 ? option->borderRadius : scaledHint(themeClass, "borderRadius");
    const auto fill = [&](const QRect& rect, double atRadius, const QColor& color) {
        painter->setBrush(color);
        painter->drawRoundedRect(rect, qMax(0.0, atRadius), qMax(0.0, atRadius));
    };
    painter->save();
    painter->setPen(Qt::NoPen);
    painter->setRenderHint(QPainter::Antialiasing, radius > 0);
    const QRect inner = handle.adjusted(border, border, -border, -border);
    // The border is the full shape in one colour with a smaller one on top. Reducing the inner
    // radius by the border's width keeps the two curves parallel.
    fill(handle, radius, getColorFromTheme(themeClass, "handleborder", Qt::lightGray));
    fill(inner, radius - border, getColorFromTheme(themeClass, "handlebackground", Qt::white));

    // The dot is exactly in the middle.
    const double share = option->state & QStyle::State_MouseOver ? 2.0 / 3.0 : 0.5;
    const auto dotLength = [share](int length) {
        // The dot is enlarged by one if the space left over is odd, as it couldn't be halved. For
        // an inner length of 22, a share of 0.5 gives 11, which leaves 11, so the dot becomes 12
        // with 5 on each side.
        const int dot = qRound(length * share);
        return dot + (length - dot) % 2;
    };
    const QRect dot =
        kuiopt::calcCenterRect(inner, QSize(dotLength(inner.width()), dotLength(inner.height())));
    const QColor plain = getColorFromTheme(themeClass, "indicator", Qt::darkGray);
    // The radius shrinks by the distance to the handle's edge. A 24 by 24 handle of radius 12 with
    // a dot of 12 gives 12 - 6 = 6, a circle. The plain colour is used if the theme has none for
    // the state.
    fill(dot, radius - (handle.width() - dot.width()) / 2.0,
         getColorFromTheme(themeClass, attachPropState("indicator", option), plain));

    if (d->focusBorderVisible)
        drawFocusBorder(painter, handle, themeClass, option, AllCorners, handle.height() / 2);
    painter->restore();
}
