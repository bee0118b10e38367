#include "ui/controls/NuvoScrollBarPrivate.h"

#include <QElapsedTimer>
#include <QMouseEvent>
#include <QStyleOptionSlider>

#include <private/qscrollbar_p.h>

// QScrollBar asks the style where its parts are. This bar has its own sizes, so it handles the mouse itself.
// It stores the state where Qt's handlers of the wheel, the keys and styles expect it.

namespace {

constexpr int FirstDelay = 500;
constexpr int RepeatDelay = 50;

QScrollBarPrivate* stateOf(const NuvoScrollBar* bar)
{
    return static_cast<QScrollBarPrivate*>(QObjectPrivate::get(const_cast<NuvoScrollBar*>(bar)));
}

bool isButton(QStyle::SubControl control)
{
    return control == QStyle::SC_ScrollBarAddLine || control == QStyle::SC_ScrollBarSubLine;
}

bool isPage(QStyle::SubControl control)
{
    return control == QStyle::SC_ScrollBarAddPage || control == QStyle::SC_ScrollBarSubPage;
}

QAbstractSlider::SliderAction actionOf(QStyle::SubControl control)
{
    switch (control) {
    case QStyle::SC_ScrollBarAddLine:
        return QAbstractSlider::SliderSingleStepAdd;
    case QStyle::SC_ScrollBarSubLine:
        return QAbstractSlider::SliderSingleStepSub;
    case QStyle::SC_ScrollBarAddPage:
        return QAbstractSlider::SliderPageStepAdd;
    case QStyle::SC_ScrollBarSubPage:
        return QAbstractSlider::SliderPageStepSub;
    default:
        return QAbstractSlider::SliderNoAction;
    }
}

} // namespace

QRect NuvoScrollBar::controlRect(QStyle::SubControl control) const
{
    QStyleOptionSlider option;
    initStyleOption(&option);
    return subControlRect(&option, control);
}

QStyle::SubControl NuvoScrollBar::hitTest(const QPoint& position) const
{
    QStyleOptionSlider option;
    initStyleOption(&option);
    // The user can also hold the handle beside its painted part.
    if (handleBand(option).contains(position))
        return QStyle::SC_ScrollBarSlider;
    for (const auto control : {QStyle::SC_ScrollBarAddLine, QStyle::SC_ScrollBarSubLine,
                               QStyle::SC_ScrollBarAddPage, QStyle::SC_ScrollBarSubPage}) {
        if (subControlRect(&option, control).contains(position))
            return control;
    }
    return QStyle::SC_None;
}

int NuvoScrollBar::valueAt(int position) const
{
    QStyleOptionSlider option;
    initStyleOption(&option);
    const QRect track = subControlRect(&option, QStyle::SC_ScrollBarGroove);
    const int span = along(track.size()) - along(handleBand(option).size());
    const bool isMirrored = isHorizontal() && option.direction == Qt::RightToLeft;
    return QStyle::sliderValueFromPosition(minimum(), maximum(), position - along(track.topLeft()), span,
                                           option.upsideDown != isMirrored);
}

void NuvoScrollBar::updateHover(const QPoint& position)
{
    QScrollBarPrivate* const state = stateOf(this);
    const QStyle::SubControl control = rect().contains(position) ? hitTest(position) : QStyle::SC_None;
    if (control == state->hoverControl)
        return;
    const QRect before = state->hoverRect;
    state->hoverControl = control;
    state->hoverRect = control == QStyle::SC_None ? QRect() : controlRect(control);
    if (testAttribute(Qt::WA_Hover))
        update(before.united(state->hoverRect));
}

void NuvoScrollBar::activateControl(QStyle::SubControl control, int threshold)
{
    const SliderAction action = actionOf(control);
    if (action == SliderNoAction)
        return;
    setRepeatAction(action, threshold, RepeatDelay);
    triggerAction(action);
}

void NuvoScrollBar::stopRepeatAction()
{
    QScrollBarPrivate* const state = stateOf(this);
    const QStyle::SubControl control = std::exchange(state->pressedControl, QStyle::SC_None);
    setRepeatAction(SliderNoAction);
    if (control == QStyle::SC_ScrollBarSlider)
        setSliderDown(false);
    update(controlRect(control));
}

void NuvoScrollBar::mousePressEvent(QMouseEvent* event)
{
    QScrollBarPrivate* const state = stateOf(this);
    if (state->repeatActionTimer.isActive())
        stopRepeatAction();
    const bool isLeft = event->button() == Qt::LeftButton;
    const bool isMiddle = event->button() == Qt::MiddleButton &&
                          style()->styleHint(QStyle::SH_ScrollBar_MiddleClickAbsolutePosition, nullptr, this);
    if (maximum() == minimum() || event->buttons() & ~event->button() || (!isLeft && !isMiddle))
        return;

    state->pressedControl = hitTest(event->pos());
    state->pointerOutsidePressedControl = false;
    QStyleOptionSlider option;
    initStyleOption(&option);
    const QRect handle = handleBand(option);
    const int position = along(event->pos());
    // Repeated page steps stop here.
    state->pressValue = valueAt(position - along(handle.center()) + along(handle.topLeft()));
    if (state->pressedControl == QStyle::SC_ScrollBarSlider) {
        state->clickOffset = position - along(handle.topLeft());
        state->snapBackPosition = sliderPosition();
    }
    const bool jumps =
        isMiddle || style()->styleHint(QStyle::SH_ScrollBar_LeftClickAbsolutePosition, nullptr, this);
    if (isPage(state->pressedControl) && jumps) {
        state->snapBackPosition = sliderPosition();
        state->clickOffset = along(handle.size()) / 2;
        setSliderPosition(valueAt(position - state->clickOffset));
        state->pressedControl = QStyle::SC_ScrollBarSlider;
    }

    QElapsedTimer timer;
    timer.start();
    activateControl(state->pressedControl, FirstDelay);
    repaint(controlRect(state->pressedControl));
    // If the content is slow, the next step must wait.
    if (timer.hasExpired(FirstDelay) && state->repeatActionTimer.isActive())
        state->repeatActionTimer.start(RepeatDelay, this);
    if (state->pressedControl == QStyle::SC_ScrollBarSlider)
        setSliderDown(true);
}

void NuvoScrollBar::mouseMoveEvent(QMouseEvent* event)
{
    const QScrollBarPrivate* const state = stateOf(this);
    const bool isMiddle = event->buttons() & Qt::MiddleButton &&
                          style()->styleHint(QStyle::SH_ScrollBar_MiddleClickAbsolutePosition, nullptr, this);
    if (state->pressedControl == QStyle::SC_None || !(event->buttons() & Qt::LeftButton || isMiddle))
        return;
    if (state->pressedControl == QStyle::SC_ScrollBarSlider)
        moveWithHandle(event->pos());
    else if (!style()->styleHint(QStyle::SH_ScrollBar_ScrollWhenPointerLeavesControl, nullptr, this))
        moveFromButton(event->pos());
}

void NuvoScrollBar::moveWithHandle(const QPoint& position)
{
    const QScrollBarPrivate* const state = stateOf(this);
    QStyleOptionSlider option;
    initStyleOption(&option);
    const int distance = style()->pixelMetric(QStyle::PM_MaximumDragDistance, &option, this);
    const bool isLost = distance >= 0 && !rect().marginsAdded(QMargins() + distance).contains(position);
    setSliderPosition(isLost ? state->snapBackPosition : valueAt(along(position) - state->clickOffset));
}

void NuvoScrollBar::moveFromButton(const QPoint& position)
{
    QScrollBarPrivate* const state = stateOf(this);
    if (isButton(state->pressedControl) &&
        style()->styleHint(QStyle::SH_ScrollBar_RollBetweenButtons, nullptr, this)) {
        const QStyle::SubControl control = hitTest(position);
        if (control == state->pressedControl && !state->pointerOutsidePressedControl)
            return;
        if (isButton(control)) {
            state->pointerOutsidePressedControl = false;
            update(controlRect(control).united(controlRect(state->pressedControl)));
            state->pressedControl = control;
            activateControl(control, 0);
            return;
        }
    }
    const QRect pressed = controlRect(state->pressedControl);
    const bool isOutside = !pressed.contains(position);
    if (isOutside == state->pointerOutsidePressedControl)
        return;
    state->pointerOutsidePressedControl = isOutside;
    if (isOutside) {
        setRepeatAction(SliderNoAction);
        update(pressed);
    } else {
        activateControl(state->pressedControl, FirstDelay);
    }
}

void NuvoScrollBar::mouseReleaseEvent(QMouseEvent* event)
{
    if (stateOf(this)->pressedControl != QStyle::SC_None && !(event->buttons() & ~event->button()))
        stopRepeatAction();
}
