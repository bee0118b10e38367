/*
 * Implements a switch in two layers: the widget paints the track and the focus ring, and a child
 * widget, painted through eventFilter(), is the knob. A change of the checked state reaches
 * onToggled(), which slides the knob to the end that knobTarget() returns. A drag works the other
 * way round: it moves the knob directly, and on release the knob's position decides the state.
 * Both read initStyleOption(), whose direction tells which end means on. While isDragging is set,
 * toggling and resizing leave the knob where it is.
 */
#include "ui/controls/NuvoSwitch.h"

#include "ui/controls/LargerTarget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPropertyAnimation>
#include <QTimer>

#include <cmath>

using namespace KDrawHelper;

namespace {

constexpr int ShortestLength = 28;
constexpr int KnobSize = 16;
constexpr int LongestAnimation = 2000;
// Marks both a missing grab offset and a release that cancels the drag. A press inside the knob
// gives offsets of 0 or more, so it can't be mistaken for this value.
constexpr QPoint Nowhere(-1, -1);
const QString CheckedPrefix = QStringLiteral("checked");

bool isOn(const KStyleOptionLiteButton& option)
{
    return option.state & QStyle::State_On;
}

// Sets the theme's colours for a track that is on, or the default blue.
void setCheckedColors(KDrawBackGroundColorArgs& colors, const QString& themeClass)
{
    const auto colorOf = [&](State state, const QColor& fallback) {
        return getColorFromTheme(themeClass, CheckedPrefix + attachPropState("background", state), fallback);
    };
    colors.themeClass = themeClass;
    colors.propPrefix = CheckedPrefix;
    // Must be set before the others, because their fallbacks are derived from it. A theme that
    // defines only the normal colour thus gets a matching lighter shade for hover and down.
    colors.bgNormal = colorOf(StateNormal, QColor(0x3B64FC));
    colors.bgHover = colorOf(StateHover, colors.bgNormal.lighter(120));
    colors.bgDown = colorOf(StateDown, colors.bgNormal.lighter(120));
    colors.bgDisabled = colorOf(StateDisable, colors.bgNormal.lighter(150));
}

void setPlainColors(KDrawBackGroundColorArgs& colors)
{
    const QColor grey = Qt::lightGray;
    colors.bgNormal = grey;
    colors.bgHover = colors.bgDown = grey.lighter(110);
    colors.bgDisabled = grey.lighter(120);
}

} // namespace

class NuvoSwitch::Private
{
public:
    Private(NuvoSwitch* button, Qt::Orientation orientation)
        : supports(*button->getThemeSupports())
        , target(button)
        , orientation(orientation)
        , knob(new QWidget(button))
        , animation(knob, "pos")
    {
        animation.setEasingCurve(QEasingCurve::OutQuart);
    }

    NuvoThemeSupports& supports;
    const LargerTarget target;
    Qt::Orientation orientation;
    // Declared before the animation, which is constructed with it. The switch owns the knob as a
    // child widget, so the knob is deleted only after this object and its animation are gone.
    QWidget* const knob;
    QPropertyAnimation animation;
    // The pointer's distance from the knob's top left corner during a drag, otherwise Nowhere.
    QPoint grabOffset = Nowhere;
    int fixedSizeLength = 0;
    int toggleAnimationDuration = 200;
    bool checkStateOnClick = true;
    bool invertedAppearance = false;
    bool snappingDragMode = false;
    bool isDragging = false;
    bool focusBorderVisible = false;
};

NuvoSwitch::NuvoSwitch(QWidget* parent, Qt::Orientation orientation, NuvoThemeSupports::SizeType sizeType)
    : ThemedWidget(parent, "NuvoSwitch", sizeType)
    , d(std::make_unique<Private>(this, orientation))
{
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setCheckable(true);
    connect(this, &NuvoSwitch::toggled, this, &NuvoSwitch::onToggled);

    // Lets clicks on the knob fall through to the switch. setSnappingDragMode() lifts this,
    // because the knob must then receive the mouse itself.
    d->knob->setAttribute(Qt::WA_TransparentForMouseEvents);
    // Only a first size; each resize makes the knob a square as wide as the track is thick.
    d->knob->setFixedSize(Scaling::dpiScaledSize(KnobSize, KnobSize));
    d->knob->move(0, 0);
    // The knob is a plain QWidget, so eventFilter() does its painting and handles its mouse
    // events.
    d->knob->installEventFilter(this);
}

NuvoSwitch::~NuvoSwitch() = default;

// Size and direction.

bool NuvoSwitch::isHorizontal() const
{
    return d->orientation == Qt::Horizontal;
}

Qt::Orientation NuvoSwitch::orientation() const
{
    return d->orientation;
}

void NuvoSwitch::setOrientation(Qt::Orientation orientation)
{
    if (orientation == d->orientation)
        return;
    // Ends a drag while the axis it started on still applies.
    cancelSnapping();
    d->orientation = orientation;
    if (d->fixedSizeLength > 0)
        applyFixedSize();
    else if (minimumWidth() > 0 || minimumHeight() > 0)
        setMinimumSize(minimumSize().transposed());
    // A hidden switch needs no slide now, because the Show event places the knob through
    // onToggled().
    if (!isVisible())
        return;
    updateGeometry();
    // By then, the layout has set the new size.
    QTimer::singleShot(0, this, [this] { onToggled(isChecked()); });
}

bool NuvoSwitch::invertedAppearance() const
{
    return d->invertedAppearance;
}

void NuvoSwitch::setInvertedAppearance(bool inverted)
{
    if (inverted == d->invertedAppearance)
        return;
    cancelSnapping();
    d->invertedAppearance = inverted;
    if (!isVisible())
        return;
    onToggled(isChecked());
    update();
}

int NuvoSwitch::fixedSizeLength() const
{
    return d->fixedSizeLength;
}

void NuvoSwitch::setFixedSizeLength(int length)
{
    if (length < 0 || length == d->fixedSizeLength)
        return;
    cancelSnapping();
    d->fixedSizeLength = length;
    applyFixedSize();
}

void NuvoSwitch::applyFixedSize()
{
    if (d->fixedSizeLength == 0) {
        setFixedSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
        return;
    }
    const QSize size(d->fixedSizeLength, idealPerpendicularLength(d->fixedSizeLength));
    setFixedSize(isHorizontal() ? size : size.transposed());
}

// Returns the thickness for a length: half of it, rounded up, plus 2 scaled pixels. At a scale of
// 1, 45 gives 23 + 2 = 25. Dividing by 2.0 keeps the half that ceil() rounds up. Lengths below 1
// give 0.
int NuvoSwitch::idealPerpendicularLength(int length)
{
    return length < 1 ? 0 : int(Scaling::dpiScaled(2) + std::ceil(length / 2.0));
}

QSize NuvoSwitch::sizeHint() const
{
    return minimumSizeHint();
}

QSize NuvoSwitch::minimumSizeHint() const
{
    const QSize hint = QAbstractButton::minimumSizeHint();
    // Without a layout, the inherited hint is -1, so the scaled shortest length applies. At a
    // scale of 1, that is 28, with a thickness of 14 + 2 = 16, which equals KnobSize.
    const int length = qMax(isHorizontal() ? hint.width() : hint.height(), scaled(ShortestLength));
    const QSize size(length, idealPerpendicularLength(length));
    return isHorizontal() ? size : size.transposed();
}

// Knob.

int NuvoSwitch::toggleAnimationDuration() const
{
    return d->toggleAnimationDuration;
}

void NuvoSwitch::seToggleAnimationDuration(int duration)
{
    // Clamps instead of rejecting: -5 becomes 0 and 5000 becomes 2000. A slide that is already
    // running keeps its duration, because onToggled() reads this value when it starts one.
    d->toggleAnimationDuration = qBound(0, duration, LongestAnimation);
}

bool NuvoSwitch::isEnableCheckStateOnClick() const
{
    return d->checkStateOnClick;
}

void NuvoSwitch::setCheckStateModeOnClick(bool enabled)
{
    d->checkStateOnClick = enabled;
}

// Accepts clicks beside the track, because callers make the widget smaller than a target should be.
bool NuvoSwitch::hitButton(const QPoint& position) const
{
    return d->target.area().contains(position);
}

void NuvoSwitch::nextCheckState()
{
    // Doing nothing here leaves the state as it is, while QAbstractButton still emits clicked().
    // setChecked() and dragging are not affected.
    if (d->checkStateOnClick)
        QAbstractButton::nextCheckState();
}

// Returns the knob's top left corner for a state. LeftToRight means that the switch is on at the
// far end, so a checked switch 44 wide with a knob of 24 gives x = 20, and an unchecked one gives
// 0. With RightToLeft, the two are swapped.
QPoint NuvoSwitch::knobTarget(bool checked) const
{
    KStyleOptionLiteButton option;
    initStyleOption(option);
    if (checked != (option.direction == Qt::LeftToRight))
        return QPoint(0, 0);
    return isHorizontal() ? QPoint(width() - d->knob->width(), 0) : QPoint(0, height() - d->knob->height());
}

void NuvoSwitch::putKnob(const QPoint& target)
{
    // A running animation would otherwise overwrite the new position at its next step.
    d->animation.stop();
    d->knob->move(target);
}

void NuvoSwitch::onToggled(bool checked)
{
    // The user holds the knob; handleSnapRelease() calls this again once the drag is over.
    if (d->isDragging)
        return;
    const QPoint target = knobTarget(checked);
    if (d->toggleAnimationDuration <= 0 || !isVisible()) {
        putKnob(target);
        return;
    }
    const bool isMoving = d->animation.state() == QAbstractAnimation::Running;
    // Being at the target isn't enough: a slide that has just started towards the other end must
    // still be turned round.
    if (d->knob->pos() == target && (!isMoving || d->animation.endValue() == target))
        return;
    d->animation.stop();
    d->animation.setDuration(d->toggleAnimationDuration);
    // No start value is set, so the slide begins at the knob's current position. Toggling in the
    // middle of a slide therefore reverses it without a jump.
    d->animation.setEndValue(target);
    d->animation.start();
}

bool NuvoSwitch::event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::Resize:
    case QEvent::LayoutDirectionChange: {
        const int side = isHorizontal() ? height() : width();
        // Comes before putKnob(), because knobTarget() subtracts the knob's size from that of the
        // switch. The knob is then placed at once, as a slide would lag behind the resize.
        d->knob->setFixedSize(side, side);
        if (!d->isDragging)
            putKnob(knobTarget(isChecked()));
        break;
    }
    case QEvent::Show:
        onToggled(isChecked());
        break;
    // In these cases, no release follows.
    case QEvent::Hide:
    case QEvent::EnabledChange:
        cancelSnapping();
        break;
    default:
        break;
    }
    return QAbstractButton::event(event);
}

// Dragging the knob.

bool NuvoSwitch::isSnappingDragMode() const
{
    return d->snappingDragMode;
}

void NuvoSwitch::setSnappingDragMode(bool enabled)
{
    if (enabled == d->snappingDragMode)
        return;
    cancelSnapping();
    d->snappingDragMode = enabled;
    d->knob->setAttribute(Qt::WA_TransparentForMouseEvents, !enabled);
}

void NuvoSwitch::cancelSnapping()
{
    if (!d->isDragging)
        return;
    // Cleared first, because onToggled() ignores calls during a drag and the knob would stay where
    // it was dropped.
    d->isDragging = false;
    handleSnapRelease(Nowhere);
}

bool NuvoSwitch::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != d->knob)
        return QAbstractButton::eventFilter(watched, event);
    // Converted to the switch's coordinates, because the knob's own move along with it during a
    // drag.
    const auto position = [&] { return mapFromGlobal(static_cast<QMouseEvent*>(event)->globalPos()); };
    const auto isLeftButton = [&] { return static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton; };
    switch (event->type()) {
    case QEvent::Paint: {
        KStyleOptionLiteButton option;
        initStyleOption(option);
        QPainter painter(d->knob);
        drawContent(&painter, &option, d->knob->rect());
        // Skips the knob's own painting, as the content is already drawn.
        return true;
    }
    case QEvent::MouseButtonPress:
        if (!d->snappingDragMode || !isLeftButton())
            return false;
        // A slide still in progress would pull the knob away from the pointer.
        d->animation.stop();
        d->isDragging = true;
        handleSnapDetect(position());
        // Keeps the press from reaching the switch, where QAbstractButton would treat it as the
        // start of a click.
        return true;
    case QEvent::MouseMove:
        if (d->isDragging)
            handleSnapMoving(position());
        return false;
    case QEvent::MouseButtonRelease:
        if (!d->snappingDragMode || !isLeftButton())
            return false;
        if (d->isDragging) {
            d->isDragging = false;
            handleSnapRelease(position());
        }
        return true;
    case QEvent::MouseButtonDblClick:
        // Swallows the second press of a double click. Otherwise it would go on to the switch and
        // press it, but the release that follows is swallowed here, so the switch would stay down.
        return d->snappingDragMode;
    default:
        return false;
    }
}

void NuvoSwitch::handleSnapDetect(const QPoint& position)
{
    // With the pointer at x = 30 and the knob at 20, the offset is 10, and handleSnapMoving()
    // subtracts it so that the knob doesn't jump to the pointer.
    d->grabOffset = position - d->knob->pos();
}

void NuvoSwitch::handleSnapMoving(const QPoint& position)
{
    if (d->grabOffset == Nowhere)
        return;
    const QPoint moved = position - d->grabOffset;
    // How far the knob can travel. For a switch 44 wide with a knob of 24 it is 20, so a pointer
    // at 45 with an offset of 10 asks for 35 and gets 20. The qMax() below keeps the upper limit
    // from dropping under 0 if the knob is larger than the switch.
    const QSize room = size() - d->knob->size();
    if (isHorizontal())
        d->knob->move(qBound(0, moved.x(), qMax(0, room.width())), d->knob->y());
    else
        d->knob->move(d->knob->x(), qBound(0, moved.y(), qMax(0, room.height())));
}

// Settles the state after a drag. The callers clear isDragging first, so that the knob can slide
// to its end. The state changes through setChecked(), so toggled() is emitted but clicked() is
// not.
void NuvoSwitch::handleSnapRelease(const QPoint& position)
{
    d->grabOffset = Nowhere;
    bool checked = isChecked();
    if (position != Nowhere) {
        KStyleOptionLiteButton option;
        initStyleOption(option);
        const QPoint distance = d->knob->geometry().center() - rect().center();
        const int fromMiddle = isHorizontal() ? distance.x() : distance.y();
        // The half that holds the knob's centre decides. A knob exactly in the middle counts as
        // off in both directions.
        checked = option.direction == Qt::LeftToRight ? fromMiddle > 0 : fromMiddle < 0;
    }
    // setChecked() emits nothing if the state stays the same, so the knob must be sent back to its
    // end directly.
    if (checked == isChecked())
        onToggled(checked);
    else
        setChecked(checked);
}

// Painting.

void NuvoSwitch::initStyleOption(KStyleOptionLiteButton& option) const
{
    option.initFrom(this);
    option.contentsMargins = contentsMargins();
    // Whether the switch is on when the knob is at the start.
    const bool isOnAtStart =
        isHorizontal() ? d->invertedAppearance != isRightToLeft() : !d->invertedAppearance;
    // Replaces the direction of the text with that of the switch: LeftToRight means on at the
    // right or the bottom. A horizontal switch in a right-to-left layout gets false != true, so it
    // is on at the left. A vertical one gets !false, so it is on at the top whatever the layout.
    option.direction = isOnAtStart ? Qt::RightToLeft : Qt::LeftToRight;
    option.fontMetrics = QFontMetrics(d->supports.textFont());
    option.themeClass = themeClassName();
    option.focusBorder = d->focusBorderVisible;
    // Half the thickness, which rounds the ends of the track completely.
    option.borderRadius = (isHorizontal() ? height() : width()) / 2;
    option.roundFlag = AllCorners;
    option.state.setFlag(QStyle::State_Horizontal, isHorizontal());
    option.state.setFlag(QStyle::State_Sunken, isDown());
    option.state.setFlag(QStyle::State_On, isChecked());
    d->supports.assignStyleOptionState(option.state);
}

void NuvoSwitch::paintEvent(QPaintEvent*)
{
    KStyleOptionLiteButton option;
    initStyleOption(option);
    QPainter painter(this);
    draw(&option, &painter);
}

void NuvoSwitch::styledDraw(const QStyleOption* option, QPainter* painter) const
{
    // The cast gives null for an option of another type, and draw() then paints nothing.
    draw(qstyleoption_cast<const KStyleOptionLiteButton*>(option), painter);
}

// Draws the track and the ring only. The knob lies above them as a child widget and is painted
// separately by drawContent().
void NuvoSwitch::draw(const KStyleOptionLiteButton* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    drawBackground(painter, option, option->rect);
    drawFocusBorder(painter, option);
}

void NuvoSwitch::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                const QRect& rect) const
{
    if (!painter || !option || !rect.isValid())
        return;
    KDrawBackGroundExArgs args;
    // Taken from the option and the rectangle, not from the widget, because styledDraw() can pass
    // others.
    args.radius = (option->state & QStyle::State_Horizontal ? rect.height() : rect.width()) / 2;
    args.fixedGeometry = true;
    args.colorArgs.radius = args.radius;
    // A track that is off and has a theme class gets no colours here; they are left to the theme
    // class passed to drawBackGround().
    args.colorArgs.useColorArgs = isOn(*option) || option->themeClass.isEmpty();
    if (isOn(*option))
        setCheckedColors(args.colorArgs, option->themeClass);
    else if (option->themeClass.isEmpty())
        setPlainColors(args.colorArgs);
    painter->setRenderHint(QPainter::Antialiasing);
    drawBackGround(painter, rect, option->themeClass, option, args);
    painter->setRenderHint(QPainter::Antialiasing, false);
}

void NuvoSwitch::drawContent(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const
{
    if (!painter || !option || !rect.isValid())
        return;
    QRectF knob = rect;
    const NuvoStyle* const toolkit = sizingStyle(style());
    // The knob widget is as thick as the track, and these margins make the visible circle smaller.
    knob = knob.marginsRemoved(toolkit->marginsMetric(NuvoStyle::DefaultSwitch, option, this));

    const QString name = QStringLiteral("content");
    QColor color = Qt::white;
    // Looks colours up from general to specific, each with the previous result as its fallback:
    // the plain name, its checked variant, the name with the state, and the checked variant of
    // that. A colour for the state thus overrides the plain checked one.
    for (const QString& property : {name, attachPropState(name, option)}) {
        color = getColorFromTheme(option->themeClass, property, color);
        if (isOn(*option))
            color = getColorFromTheme(option->themeClass, CheckedPrefix + property, color);
    }
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    painter->setPen(Qt::NoPen);
    painter->setBrush(color);
    painter->drawEllipse(knob);
    painter->restore();
}

void NuvoSwitch::drawFocusBorder(QPainter* painter, const KStyleOptionLiteButton* option) const
{
    if (!painter || !option || !option->borderVisible || !option->focusBorder)
        return;
    // With the prefix, the ring differs from the colour of a track that is on.
    KDrawHelper::drawFocusBorder(
        painter, option->rect, option->themeClass, option, styledAdjustedFocusRoundFlag(option->roundFlag),
        styledAdjustedFocusBorderRadius(option->borderRadius), {}, isOn(*option) ? CheckedPrefix : QString());
}

void NuvoSwitch::onFocusBorderStateChanged(bool visible)
{
    if (visible == d->focusBorderVisible)
        return;
    // Reaches the painting through initStyleOption(), so a repaint is enough to show or remove the
    // ring.
    d->focusBorderVisible = visible;
    update();
}

#include "moc_NuvoSwitch.cpp"
