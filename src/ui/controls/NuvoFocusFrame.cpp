/*
 * Draws a ring with a soft shadow around the control that has the focus, in a widget of its own
 * that takes no input. focus() computes the place, fades the ring out where it was, and showAt()
 * moves it and fades it in. While visible, the ring filters the events of the whole application:
 * it hides when the mouse is used or the window is left, and it turns Return into a click. If the
 * control moves or disappears, the ring becomes transparent for a moment and then asks through
 * refocusRequested() for another call of focus(). The opacity comes from a morph property and is
 * applied to the window or to the painter, depending on the mode.
 */
#include "ui/controls/NuvoFocusFrame.h"

#include "core/kuiutil.h"
#include "ui/controls/NuvoSwitch.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/draw/kuiopt.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

#include <QAbstractButton>
#include <QApplication>
#include <QCheckBox>
#include <QColor>
#include <QEasingCurve>
#include <QFocusEvent>
#include <QKeyEvent>
#include <QPainter>
#include <QPointer>
#include <QRadioButton>
#include <QTimer>

namespace {

// In milliseconds. The limit for setFadeAnimationDuration().
constexpr int LongestFade = 2000;
// The time that a control may need to move or to be replaced, in milliseconds.
constexpr int RefocusDelay = 500;

// Presses the widget with the key Select, which works for every button. Several rings may handle the same
// Return, which must cause only one click.
void pressBySelectKey(QWidget* widget)
{
    static bool isPressing = false;
    if (isPressing)
        return;
    isPressing = true;
    // The events are posted, not sent, so the click happens after the event filter has returned.
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
        QCoreApplication::postEvent(widget, new QKeyEvent(type, Qt::Key_Select, Qt::NoModifier));
    // Runs once the event loop is reached again. Until then, further calls for the same Return are
    // ignored.
    QTimer::singleShot(0, [] { isPressing = false; });
}

// Returns whether the control is a setting, which Return doesn't change: in a dialog, it presses the default
// button.
bool isSetting(const QObject* control)
{
    return qobject_cast<const QCheckBox*>(control) || qobject_cast<const QRadioButton*>(control) ||
           qobject_cast<const NuvoSwitch*>(control);
}

} // namespace

struct NuvoFocusFrame::Private
{
    // Stores a setting and updates the ring.
    template<typename Value>
    void set(Value& setting, const Value& value, QWidget* frame)
    {
        // An equal value needs no repaint. A hidden ring needs none either, since it is painted
        // when it is shown.
        if (setting == value)
            return;
        setting = value;
        if (frame->isVisible())
            frame->update();
    }

    // The control inside the ring. It is cleared when the ring is hidden.
    QPointer<QWidget> tracked;
    // The rectangle as it was passed to focus(), without the room for the shadow. The radius and
    // the gap are calculated from its size.
    QRect focusRect;
    // Set while hideSelf() runs, so that paintEvent() draws nothing then.
    kuiutil::Flag hiding;
    // While set, opacity() is 0, but the widget stays visible in Qt's sense, so the event filter
    // keeps working.
    bool isRefocusPending = false;
    // Whether the control has disappeared, and hasn't only moved.
    bool hasControlGone = false;
    QTimer refocusTimer;
    // Whether the window was left while the ring was visible.
    bool returnsWithWindow = false;

    int maxBorderRadius = 0;
    // A negative value means that the radius is calculated from the size of the control.
    int fixedBorderRadius = -1;
    int roundFlag = 15;
    int fadeDuration = 200;
    int blurRadius = 0;
    // The share of the shorter side that becomes the radius.
    double borderRadiusFactor = 0;
    double shrinkingGapFactor = 0;
    // As long as one of these three colors is invalid, draw() takes it from the theme.
    QColor innerBorderColor;
    QColor outerBorderColor;
    QColor shadowColor;
    bool isInnerBorderEnabled = false;
};

NuvoFocusFrame::NuvoFocusFrame(QWidget* parent)
    : d(std::make_unique<Private>())
{
    d->maxBorderRadius = scaled(10);
    d->blurRadius = scaled(8);
    setProperty("winClassName", "Qt5QWindowIcon");
    setProperty(VuviZi::Prop_BorderWidget, true);
    setProperty("disableAccessible", true);
    setFocusPolicy(Qt::NoFocus);
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setAutoFillBackground(false);
    addMorphProperty(opacityAnimationProperty(), LowerBound);
    d->refocusTimer.setSingleShot(true);
    connect(&d->refocusTimer, &QTimer::timeout, this, &NuvoFocusFrame::requestRefocus);
    // The filter must be in place before setParent(), which sends the parent a ChildAdded event
    // that eventFilter() has to stop. For the same reason, the parent isn't passed to the base
    // class. The filter on the window notices its return even while the ring is hidden.
    if (parent) {
        parent->window()->installEventFilter(this);
        parent->installEventFilter(this);
        setParent(parent);
    }
    setFloatingMode(false);
    hide();
}

NuvoFocusFrame::~NuvoFocusFrame()
{
    // The application object can already be gone when the ring is destroyed.
    if (QCoreApplication::instance())
        QCoreApplication::instance()->removeEventFilter(this);
}

KMorphManager* NuvoFocusFrame::relativeMorphManager() const
{
    return KMorphManager::ofApplication();
}

QString NuvoFocusFrame::opacityAnimationProperty() const
{
    return QString(metaObject()->className()) + "_opacity";
}

double NuvoFocusFrame::opacity() const
{
    // The curve OutBack of the fade-in overshoots its end, so the value has to be limited to 1.
    return d->isRefocusPending ? 0.0 : qBound(0.0, morphValue(opacityAnimationProperty()), 1.0);
}

// Only a window has an opacity of its own. Inside a parent, paintEvent() applies it, so a repaint
// is needed.
void NuvoFocusFrame::applyOpacity()
{
    if (isFloatingMode())
        setWindowOpacity(opacity());
    update();
}

void NuvoFocusFrame::updateForMorphing(const QStringList&)
{
    applyOpacity();
}

void NuvoFocusFrame::focus(const QRect& rect, bool isGlobal, bool noAnimation, QWidget* focusWidget)
{
    if (rect.isEmpty() || !QCoreApplication::instance())
        return;
    // A floating ring needs screen coordinates, an embedded one those of its parent. The position
    // is converted if the given one is of the other kind, and the size stays as it is.
    QRect place = rect;
    const QWidget* const parent = parentWidget();
    if (parent && isFloatingMode() && !isGlobal)
        place.moveTopLeft(parent->mapToGlobal(rect.topLeft()));
    else if (parent && !isFloatingMode() && isGlobal)
        place.moveTopLeft(parent->mapFromGlobal(rect.topLeft()));
    // Makes room for the shadow on all sides: with a blur radius of 8, a control of 80 x 30 at
    // (100, 50) gives a ring of 96 x 46 at (92, 42).
    const QRect geometry = place.marginsAdded(QMargins() + d->blurRadius);

    if (!focusWidget)
        focusWidget = QApplication::focusWidget();
    // The ring is already there. If it is waiting for a refocus, it must go on even with the same
    // geometry, as it is transparent now.
    if (isVisible() && geometry == this->geometry() && !d->isRefocusPending &&
        (!focusWidget || focusWidget == d->tracked))
        return;

    const bool isAnimated = !noAnimation && d->fadeDuration > 0;
    // Read before stopMorph() can change the opacity. A ring that can't be seen, such as one
    // waiting for a refocus, skips the fade-out and appears at its new place directly.
    const bool isSeen = isVisible() && !qFuzzyIsNull(opacity());
    // Completes a fade that is still running.
    stopMorph(opacityAnimationProperty(), false);
    // Set before the fade-out, so that events of the new control already count while the ring
    // still leaves the old one.
    if (focusWidget)
        d->tracked = focusWidget;
    // The ring moves only when the fade-out has finished. If no fade can be started, it moves at
    // once.
    if (isSeen && isAnimated &&
        runMorphBackward(opacityAnimationProperty(),
                         {d->fadeDuration, QEasingCurve::Linear, true,
                          [this, rect, geometry] { showAt(rect, geometry, true); }}))
        return;
    showAt(rect, geometry, isAnimated);
}

void NuvoFocusFrame::showAt(const QRect& focusRect, const QRect& geometry, bool fadesIn)
{
    // Ends the wait for a refocus. Otherwise, opacity() would stay 0, and the timer would hide the
    // ring.
    d->isRefocusPending = false;
    d->refocusTimer.stop();
    d->focusRect = focusRect;
    forceMorphValue(opacityAnimationProperty(), fadesIn ? LowerBound : UpperBound);
    // A Hide event of the ring clears the tracked control, so it is kept here and put back after
    // the calls that can cause events.
    const QPointer<QWidget> tracked = d->tracked;
    setGeometry(geometry);
    show();
    raise();
    d->tracked = tracked;
    // Needs both the final geometry and the tracked control.
    cutToSight();
    applyOpacity();
    if (fadesIn)
        runMorphForward(opacityAnimationProperty(), {d->fadeDuration, QEasingCurve::OutBack, true});
}

// Without hideWhenDone, the ring stays shown after the fade, merely transparent, and goes on
// watching events. If no fade can run, hideWhenDone hides the ring immediately.
void NuvoFocusFrame::fadeOut(bool hideWhenDone)
{
    if (!isVisible())
        return;
    std::function<void()> finished;
    if (hideWhenDone)
        finished = [this] { hideSelf(); };
    const bool isFading =
        d->fadeDuration > 0 &&
        runMorphBackward(opacityAnimationProperty(), {d->fadeDuration, QEasingCurve::Linear, true, finished});
    if (!isFading && hideWhenDone)
        hideSelf();
}

void NuvoFocusFrame::hideSelf()
{
    const kuiutil::FlagTrigger hiding(&d->hiding);
    hide();
}

bool NuvoFocusFrame::event(QEvent* event)
{
    // The application's events are filtered only while the ring is shown. The filters on the
    // parent and its window stay.
    if (event->type() == QEvent::Show) {
        QCoreApplication::instance()->installEventFilter(this);
    } else if (event->type() == QEvent::Hide) {
        d->tracked.clear();
        QCoreApplication::instance()->removeEventFilter(this);
    }
    return QWidget::event(event);
}

// Hides the ring until the control has stopped moving and focus() is called again.
void NuvoFocusFrame::goAwayUntilRefocused(bool hasControlGone)
{
    // The first event starts the wait and decides the reason. Further movements during the wait
    // neither restart the timer nor change hasControlGone.
    if (d->isRefocusPending)
        return;
    d->isRefocusPending = true;
    d->hasControlGone = hasControlGone;
    d->refocusTimer.start(RefocusDelay);
    applyOpacity();
}

// If the control has only moved, the request names the same control. If it has disappeared, the
// request names the widget that has the focus now, provided it is a different one. A receiver that
// calls focus() at once clears isRefocusPending through showAt(), and the ring stays.
void NuvoFocusFrame::requestRefocus()
{
    QWidget* const focusWidget = QApplication::focusWidget();
    if (!d->hasControlGone && d->tracked)
        Q_EMIT refocusRequested(d->tracked);
    else if (d->tracked && focusWidget && focusWidget != d->tracked)
        Q_EMIT refocusRequested(focusWidget);
    // Nothing has called focus().
    if (d->isRefocusPending)
        hideSelf();
    d->isRefocusPending = false;
}

bool NuvoFocusFrame::eventFilter(QObject* watched, QEvent* event)
{
    // Otherwise, a splitter would use the ring as one of its panes.
    if (event->type() == QEvent::ChildAdded && static_cast<QChildEvent*>(event)->child() == this)
        return true;
    const QWidget* const window = parentWidget() ? parentWidget()->window() : nullptr;
    // The ring may return with the window.
    if (event->type() == QEvent::WindowActivate && watched == window && d->returnsWithWindow) {
        d->returnsWithWindow = false;
        // Waits for the event loop, so that the window can restore its focus widget first.
        QTimer::singleShot(0, this, [this] {
            if (const QWidget* const widget = QApplication::focusWidget())
                Q_EMIT windowReturned(widget);
        });
    }
    if (!isVisible())
        return false;

    if (event->type() == QEvent::KeyPress && watched == d->tracked && !d->isRefocusPending) {
        const auto* const key = static_cast<QKeyEvent*>(event);
        if (key->key() == Qt::Key_Return && !isSetting(watched)) {
            // Holding Return down clicks only once, but the repeated events are still kept from a
            // button.
            if (!key->isAutoRepeat())
                pressBySelectKey(d->tracked);
            // Otherwise, a dialog would press its default button besides the one with the focus.
            return qobject_cast<QAbstractButton*>(watched);
        }
    }
    onWatchedEvent(watched, event);
    return false;
}

void NuvoFocusFrame::onWatchedEvent(QObject* watched, QEvent* event)
{
    // Null for objects that aren't widgets, such as the application or a native window object.
    const auto* const widget = qobject_cast<QWidget*>(watched);
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::NonClientAreaMouseButtonPress:
    case QEvent::Wheel:
        // Applies to a press or a turn of the wheel anywhere in the application, not just on the
        // control.
        hideSelf();
        break;
    case QEvent::ApplicationDeactivate:
    case QEvent::WindowDeactivate:
        // Other windows of the application can be deactivated without an effect on the ring. Only
        // the control's own window or the whole application counts.
        if (watched == QCoreApplication::instance() ||
            (widget && d->tracked && widget == d->tracked->window())) {
            d->returnsWithWindow = true;
            hideSelf();
        }
        break;
    case QEvent::Move:
    case QEvent::Resize:
        // The control moves together with its parents.
        if (widget && d->tracked && (widget == d->tracked || widget->isAncestorOf(d->tracked)))
            goAwayUntilRefocused(false);
        break;
    case QEvent::Hide:
        if (widget && widget == d->tracked)
            goAwayUntilRefocused(true);
        break;
    case QEvent::FocusIn:
        // Focus on the ring's own parent ends the wait: opacity() follows the morph value again,
        // and the timer no longer hides the ring.
        if (widget && widget == parentWidget())
            d->isRefocusPending = false;
        break;
    case QEvent::FocusOut: {
        // After Tab, the next call of focus() can fade the ring over from the old control, which
        // needs a ring that is still visible. When a window or a popup takes the focus, the
        // control can get it back. With other reasons, the ring is hidden.
        static const QList<Qt::FocusReason> staying = {Qt::TabFocusReason, Qt::BacktabFocusReason,
                                                       Qt::ActiveWindowFocusReason, Qt::PopupFocusReason};
        if (widget && widget == d->tracked && !staying.contains(static_cast<QFocusEvent*>(event)->reason()) &&
            QApplication::focusWidget() != parentWidget())
            hideSelf();
        break;
    }
    default:
        break;
    }
}

bool NuvoFocusFrame::isFloatingMode() const
{
    // Qt::Tool contains the bit of Qt::Window, so this tells the two modes apart.
    return windowFlags() & Qt::Window;
}

// setWindowFlags() hides the widget, so a ring that was visible appears again only with the next
// focus().
void NuvoFocusFrame::setFloatingMode(bool floating)
{
    const Qt::WindowFlags untouchable = Qt::WindowDoesNotAcceptFocus | Qt::WindowTransparentForInput;
    setWindowFlags(floating ? Qt::Tool | Qt::FramelessWindowHint | untouchable : untouchable);
}

int NuvoFocusFrame::blurRadius() const
{
    return d->blurRadius;
}

// focus() builds the radius into the geometry, so a ring that is already shown needs another call
// of focus() after a change.
void NuvoFocusFrame::setBlurRadius(int radius)
{
    d->set(d->blurRadius, qMax(0, radius), this);
}

double NuvoFocusFrame::borderRadiusFactor() const
{
    return d->borderRadiusFactor;
}

void NuvoFocusFrame::setBorderRadiusFactor(double factor)
{
    // The setting made last wins: a new factor ends a fixed radius, and so does a new maximum in
    // setMaxBorderRadius(). A negative factor leaves the fixed radius in force.
    if (factor >= 0 && factor != d->borderRadiusFactor)
        d->fixedBorderRadius = -1;
    d->set(d->borderRadiusFactor, factor, this);
}

int NuvoFocusFrame::maxBorderRadius() const
{
    return d->maxBorderRadius;
}

void NuvoFocusFrame::setMaxBorderRadius(int radius)
{
    if (radius != d->maxBorderRadius)
        d->fixedBorderRadius = -1;
    d->set(d->maxBorderRadius, qMax(0, radius), this);
}

int NuvoFocusFrame::fixedBorderRadius() const
{
    return d->fixedBorderRadius;
}

// A negative radius becomes 0, which means square corners. To return to a calculated radius,
// change the factor or the maximum.
void NuvoFocusFrame::setFixedBorderRadius(int radius)
{
    if (radius != d->fixedBorderRadius)
        d->set(d->fixedBorderRadius, qMax(0, radius), this);
}

int NuvoFocusFrame::roundFlag() const
{
    return d->roundFlag;
}

void NuvoFocusFrame::setRoundFlag(int flag)
{
    d->set(d->roundFlag, flag, this);
}

int NuvoFocusFrame::fadeAnimationDuration() const
{
    return d->fadeDuration;
}

void NuvoFocusFrame::setFadeAnimationDuration(int duration)
{
    // A duration of 0 turns fading off, and the ring then appears and disappears at once.
    d->fadeDuration = qBound(0, duration, LongestFade);
}

double NuvoFocusFrame::shrinkingGapFactor() const
{
    return d->shrinkingGapFactor;
}

void NuvoFocusFrame::setShrinkingGapFactor(double factor)
{
    d->set(d->shrinkingGapFactor, factor, this);
}

QColor NuvoFocusFrame::outerBorderColor() const
{
    return d->outerBorderColor;
}

void NuvoFocusFrame::setOuterBorderColor(const QColor& color)
{
    d->set(d->outerBorderColor, color, this);
}

QColor NuvoFocusFrame::shadowColor() const
{
    return d->shadowColor;
}

void NuvoFocusFrame::setShadowColor(const QColor& color)
{
    d->set(d->shadowColor, color, this);
}

bool NuvoFocusFrame::innerBorderColorEnabled() const
{
    return d->isInnerBorderEnabled;
}

QColor NuvoFocusFrame::innerBorderColor() const
{
    return d->innerBorderColor;
}

void NuvoFocusFrame::setInnerBorderColorEnabled(bool enabled, const QColor& color)
{
    // The color is taken over only together with a change of the flag. An invalid color keeps the
    // former one.
    if (enabled != d->isInnerBorderEnabled && color.isValid())
        d->innerBorderColor = color;
    d->set(d->isInnerBorderEnabled, enabled, this);
}

QRect NuvoFocusFrame::currentFocusRect() const
{
    return d->focusRect;
}

int NuvoFocusFrame::currentBorderRadius() const
{
    return d->fixedBorderRadius >= 0 ? d->fixedBorderRadius : calculateBorderRadius(d->focusRect);
}

int NuvoFocusFrame::currentShrinkingWidth() const
{
    return calculateShrinkingWidth(d->focusRect);
}

int NuvoFocusFrame::minLength(const QRect& rect)
{
    return rect.isEmpty() ? 0 : qMin(rect.width(), rect.height());
}

// With a factor of 0.5 and a maximum of 10, a control of 120 x 30 gives min(10, 15) = 10, and with
// a factor of 0.2, it gives 6. The theme's minimum comes last, so it wins even over the maximum.
// It is scaled here, whereas the maximum is used as it was set.
int NuvoFocusFrame::calculateBorderRadius(const QRect& rect) const
{
    const int least = scaled(
        KDrawHelper::getHintFromTheme(KDrawHelper::getObjectThemeClassName(this), "borderRadius_Min", 0));
    return qMax(least, qMin(d->maxBorderRadius, int(minLength(rect) * d->borderRadiusFactor)));
}

// With a factor of 0.1, a control of 80 x 30 gives 3. A negative factor gives 0.
int NuvoFocusFrame::calculateShrinkingWidth(const QRect& rect) const
{
    constexpr int widest = 50;
    return qMax(0, qMin(scaled(widest), int(minLength(rect) * d->shrinkingGapFactor)));
}

// Cuts the ring off where a container, such as a scroll area, cuts off the control.
void NuvoFocusFrame::cutToSight()
{
    // The ring, the control and its containers can have different parents or windows, so they are
    // compared in screen coordinates.
    const auto onScreen = [](const QWidget* widget) {
        return QRect(widget->mapToGlobal(QPoint()), widget->size());
    };
    const QRect whole = onScreen(this);
    QRect seen = whole;
    const QWidget* holder = d->tracked;
    const QRect control = holder ? onScreen(holder) : QRect();
    // Goes up from the control's parent to its window, inclusive.
    while (holder && !holder->isWindow() && (holder = holder->parentWidget())) {
        const QRect room = onScreen(holder);
        // A side is cut only where the control itself sticks out. If the control starts at 5 and
        // the container at 20, the ring is cut at 20. If the control merely touches the edge, its
        // shadow may still reach over it.
        if (control.left() < room.left())
            seen.setLeft(qMax(seen.left(), room.left()));
        if (control.top() < room.top())
            seen.setTop(qMax(seen.top(), room.top()));
        if (control.right() > room.right())
            seen.setRight(qMin(seen.right(), room.right()));
        if (control.bottom() > room.bottom())
            seen.setBottom(qMin(seen.bottom(), room.bottom()));
    }
    if (seen == whole)
        clearMask();
    else if (seen.isEmpty())
        setMask(QRect(-1, -1, 1, 1)); // an empty region would remove the mask
    else
        setMask(seen.translated(-whole.topLeft()));
}

void NuvoFocusFrame::initStyleOption(KStyleOptionLiteWidget& option) const
{
    option.initFrom(this);
    option.contentsMargins = QMargins() + d->blurRadius;
    option.borderRadius = currentBorderRadius();
    option.roundFlag = d->roundFlag;
    option.themeClass = metaObject()->className();
}

void NuvoFocusFrame::paintEvent(QPaintEvent*)
{
    if (d->hiding)
        return;
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    QPainter painter(this);
    // A floating ring already has the opacity of its window. Applying it here too would count it
    // twice, turning 0.5 into 0.25.
    if (!isFloatingMode())
        painter.setOpacity(opacity());
    draw(option, &painter);
}

void NuvoFocusFrame::draw(const KStyleOptionLiteWidget& option, QPainter* painter) const
{
    // The margins are null with a blur radius of 0, and nothing is drawn then, borders included.
    if (option.contentsMargins.isNull())
        return;
    const QString themeClass = KDrawHelper::getObjectThemeClassName(this);
    // A color that was set comes first, then the one from the theme, then the fallback.
    const auto color = [&](const QColor& given, const char* property, const char* fallback) {
        return given.isValid() ? given
                               : KDrawHelper::getColorFromTheme(themeClass, property, QColor(fallback));
    };
    painter->setPen(Qt::NoPen);
    painter->setBrush(Qt::NoBrush);
    painter->setRenderHint(QPainter::Antialiasing);

    const int blur = d->blurRadius;
    // Takes off the room that focus() added for the shadow, which leaves the outline of the
    // control.
    const QRect ring = kuiopt::shrunk(option.rect, blur);
    const QColor shadow = color(d->shadowColor, "shadow", "#763889FF");
    if (shadow.alpha() > 0 && blur > 0) {
        QPainterPath around;
        around.addRect(option.rect);
        painter->save();
        // Leaves only the area outside the ring, so that the shadow doesn't tint the control.
        painter->setClipPath(around - KDrawHelper::getBoundPath(ring, option.borderRadius, option.roundFlag));
        KDrawHelper::KDrawShadowArgs args;
        args.radius = option.borderRadius;
        args.curve = QEasingCurve::OutCubic;
        args.offsetX = 0;
        args.blurRadius = blur;
        args.spreadRadius = 0;
        args.rect = option.rect;
        args.color = shadow;
        KDrawHelper::drawShadowBorder(painter, args);
        painter->restore();
    }

    const int width = scaled(1);
    const QColor border = color(d->outerBorderColor, "border", "#3B89FF");
    if (border.alpha() > 0)
        drawBorder(painter, border, width, option.borderRadius, ring);
    if (d->isInnerBorderEnabled)
        drawBorder(painter, color(d->innerBorderColor, "borderInner", "white"), width,
                   option.borderRadius - width, kuiopt::shrunk(ring, width));
}

// Fills the area between two outlines instead of drawing a line with a pen, so the border lies
// entirely inside the rectangle. With a width of 1 and a radius of 10, the inner outline has a
// radius of 9. Radii below 0 are raised to 0.
void NuvoFocusFrame::drawBorder(QPainter* painter, const QColor& color, int width, int radius,
                                const QRect& rect) const
{
    const QPainterPath ring = KDrawHelper::getBoundPath(rect, qMax(0, radius), KDrawHelper::AllCorners) -
                              KDrawHelper::getBoundPath(kuiopt::shrunk(rect, width), qMax(0, radius - width),
                                                        KDrawHelper::AllCorners);
    if (ring.isEmpty())
        return;
    painter->save();
    // Straight edges stay sharp without smoothing, so it is used only for round corners. restore()
    // brings back the painter's former setting.
    painter->setRenderHint(QPainter::Antialiasing, radius >= 1);
    painter->fillPath(ring, color);
    painter->restore();
}

#include "moc_NuvoFocusFrame.cpp"
