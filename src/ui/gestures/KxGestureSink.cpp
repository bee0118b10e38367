/*
 * Connects a widget to Qt's gesture framework. registerRecognizers() runs first: it creates the
 * per-application helpers and gives Qt the recognizers in a fixed order. After that,
 * enableGesture() makes the widget grab the wanted gestures, and the widget passes its events to
 * processTouchEvents(), which stops a running scroll or hands a gesture event to the private
 * object, which calls the filter. The hover and notifier settings are stored in the private object
 * and then reported to the perception object that the application's sinks share.
 */
#include "ui/gestures/KxGestureSinkPrivate.h"

#include "core/DeviceInformation.h"
#include "platform/Diagnostics.h"
#include "platform/PerApplication.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/gestures/GestureTypes.h"
#include "ui/gestures/KxDragGestureRecognizer.h"
#include "ui/gestures/KxGesturePerceptionStaticPrivate.h"
#include "ui/gestures/KxHeavyTapGestureRecognizer.h"
#include "ui/gestures/KxPanGestureRecognizer.h"
#include "ui/gestures/KxPinchGestureRecognizer.h"
#include "ui/gestures/KxScrollGestureRecognizer.h"
#include "ui/gestures/KxTapAndHoldGestureRecognizer.h"
#include "ui/gestures/KxTapGestureRecognizer.h"
#include "ui/gestures/TouchPress.h"

#include <QGestureEvent>
#include <QMouseEvent>

namespace {

// Kept on the widget itself, so code that has the widget but not its sink can read it.
constexpr char PanProperty[] = "hasKxPanGesture";
constexpr char IgnoreMouseProperty[] = "__k_gesture_ignoreSystemSynthesizedMouseEvents__";

// Pairs each bit of a types mask with the number Qt uses for that gesture. The scroll recognizer
// is registered but has no entry, so enableGesture() doesn't grab it.
constexpr struct
{
    KxGesture::Type type;
    Qt::GestureType number;
} GrabbedTypes[] = {{KxGesture::Tap, GestureTypes::Tap},
                    {KxGesture::Pan, GestureTypes::Pan},
                    {KxGesture::TapAndHold, GestureTypes::TapAndHold},
                    {KxGesture::Drag, GestureTypes::Drag},
                    {KxGesture::Pinch, GestureTypes::Pinch},
                    {KxGesture::HeavyTap, GestureTypes::HeavyTap}};

// Does nothing for a null object, so callers needn't check.
void setFlag(QObject* object, const char* property, bool on)
{
    if (object)
        object->setProperty(property, on);
}

// Returns the application object whose recognizers are registered.
QPointer<QCoreApplication>& registeredApplication()
{
    // A QPointer becomes null when the application object is destroyed. A later application
    // therefore counts as new, even if it is created at the same address.
    static QPointer<QCoreApplication> application;
    return application;
}

// A property that was never set gives an invalid QVariant, which converts to false, so null
// objects and unmarked ones both read as false.
bool hasFlag(const QObject* object, const char* property)
{
    return object && object->property(property).toBool();
}

} // namespace

// Leaves the widget unchanged. It gets no touch events through the sink until enableGesture() is
// called.
KxGestureSink::KxGestureSink(QWidget* widget)
    : d(std::make_unique<KxGestureSinkPrivate>(widget))
{}

KxGestureSink::~KxGestureSink()
{
    // Runs while d still exists, so the perception object can drop its pointer before the private
    // object is destroyed. The perception object may be null here.
    if (auto* const perception = perApplication<KxGesturePerceptionStaticPrivate>())
        perception->remove(d.get());
}

void KxGestureSink::registerRecognizers()
{
    // A second set of recognizers would get other numbers.
    QCoreApplication* const application = QCoreApplication::instance();
    if (!application || registeredApplication() == application)
        return;
    registeredApplication() = application;
    // Created now, because they must get all events from the start.
    perApplication<TouchPress>();
    perApplication<KxGesturePerceptionStaticPrivate>();
    // Qt numbers custom recognizers in the order they are registered and takes ownership of them.
    // This order must match the constants in GestureTypes: swapping two lines would make widgets
    // grab the wrong gesture.
    const Qt::GestureType first = QGestureRecognizer::registerRecognizer(new KxTapAndHoldGestureRecognizer);
    QGestureRecognizer::registerRecognizer(new KxDragGestureRecognizer);
    QGestureRecognizer::registerRecognizer(new KxTapGestureRecognizer);
    QGestureRecognizer::registerRecognizer(new KxPanGestureRecognizer);
    QGestureRecognizer::registerRecognizer(new KxPinchGestureRecognizer);
    QGestureRecognizer::registerRecognizer(new KxHeavyTapGestureRecognizer);
    QGestureRecognizer::registerRecognizer(new KxScrollGestureRecognizer);
    // Comparing the first number is enough, as the others follow it one by one. If a foreign
    // recognizer came first, all of them would be shifted.
    if (first != GestureTypes::TapAndHold)
        platform::report(platform::Severity::Warning, "gestures",
                         "touch gestures are off: another recognizer was registered first");
}

bool KxGestureSink::isTouchEnabled()
{
    // Becomes false again when the registered application object is destroyed.
    return registeredApplication() && corvane::isTouchSupportEnabled();
}

void KxGestureSink::enableGesture(int types, Qt::GestureFlags flags)
{
    // An empty mask is ignored, so this can't turn gestures off. That is what disableGesture() is
    // for.
    if (types == 0 || !d->widget)
        return;
    // Replaces the stored set instead of adding to it. It must be set before updatePanScroller(),
    // which reads it.
    d->enabledTypes = types;
    // Without this attribute, Qt sends the widget no touch events.
    d->widget->setAttribute(Qt::WA_AcceptTouchEvents);
    d->updatePanScroller();
    if (types & KxGesture::Pan)
        d->widget->setProperty(PanProperty, true);
    for (const auto& grabbed : GrabbedTypes) {
        if (types & grabbed.type)
            d->widget->grabGesture(grabbed.number, flags);
    }
}

void KxGestureSink::disableGesture(int types)
{
    if (!d->widget)
        return;
    // Clears just the given bits: with Tap and Pan enabled, disabling Pan leaves Tap.
    d->enabledTypes &= ~types;
    for (const auto& grabbed : GrabbedTypes) {
        if (types & grabbed.type)
            d->widget->ungrabGesture(grabbed.number);
    }
    if (types & KxGesture::Pan)
        d->widget->setProperty(PanProperty, false);
    // Comes after the mask has changed. The scroller stays if Pan goes but Pinch remains.
    d->updatePanScroller();
    // Touch events are still needed while one gesture is left, so the attribute goes with the last
    // one.
    if (d->enabledTypes == 0)
        d->widget->setAttribute(Qt::WA_AcceptTouchEvents, false);
}

KxGestureFilter* KxGestureSink::filter() const
{
    return d->filter;
}

void KxGestureSink::setFilter(KxGestureFilter* filter)
{
    d->filter = filter;
}

void KxGestureSink::setCoordMappingStrategy(KxGestureSinkCoordMappingStrategy* strategy)
{
    // Deletes the previous strategy. After null, the private object creates the default one when
    // it next maps a position.
    d->strategy.reset(strategy);
}

bool KxGestureSink::processTouchEvents(QEvent* event)
{
    // Without a filter, the widget handles its events as if there were no sink.
    if (!d->filter)
        return false;
    switch (event->type()) {
    case QEvent::TouchBegin:
        // A finger that stops moving content doesn't press what is below it.
        if (d->panScroller && d->panScroller->isRunning())
            perApplication<TouchPress>()->takeBack();
        // Must come after the isRunning() check above, which would otherwise find the scroller
        // already stopped.
        d->stopScroller();
        // Qt sends the later touch events of a sequence only to a widget that accepted its
        // TouchBegin.
        return d->enabledTypes != 0;
    case QEvent::MouseButtonPress:
    case QEvent::MouseMove:
        // Mouse events that are synthesized from touch don't count, or the finger's own events
        // could end the scrolling. In both cases the widget still handles the event.
        if (static_cast<const QMouseEvent*>(event)->source() == Qt::MouseEventNotSynthesized)
            d->stopScroller();
        return false;
    case QEvent::Wheel:
        d->stopScroller();
        return false;
    // The previous GestureOverride sends the same gestures to a widget with children.
    case QEvent::Gesture:
        return d->onGestureEvent(static_cast<QGestureEvent*>(event));
    default:
        return false;
    }
}

void KxGestureSink::stopAutoScroll()
{
    d->stopScroller();
}

bool KxGestureSink::autoIgnoreHoverState() const
{
    return d->ignoresHover;
}

void KxGestureSink::setAutoIgnoreHoverState(bool ignore)
{
    // Stored even if there is no perception object.
    d->ignoresHover = ignore;
    auto* const perception = perApplication<KxGesturePerceptionStaticPrivate>();
    if (!perception)
        return;
    // Applies the current mode at once, so the widget needn't wait for the next change between
    // mouse and touch.
    if (ignore)
        d->updateHoverState(perception->mode() == Touch);
    perception->update(d.get());
}

void KxGestureSink::setInputModeChangedNotifier(InputModeChangedNotifier notifier)
{
    // Stored before update(), so the perception object sees the new notifier.
    d->notifier = std::move(notifier);
    if (auto* const perception = perApplication<KxGesturePerceptionStaticPrivate>())
        perception->update(d.get());
}

KxGestureSink::InputMode KxGestureSink::currentInputMode() const
{
    const auto* const perception = perApplication<KxGesturePerceptionStaticPrivate>();
    // Mouse is the answer when there is no perception object.
    return perception ? perception->mode() : Mouse;
}

void KxGestureSink::setIgnoreHoverState(QObject* object, bool ignore)
{
    setFlag(object, VuviZi::Prop_IgnoreHoverState, ignore);
}

bool KxGestureSink::ignoreHoverState(const QObject* object)
{
    return hasFlag(object, VuviZi::Prop_IgnoreHoverState);
}

void KxGestureSink::setIgnoreSystemSynthesizedMouseEvent(QObject* object, bool ignore)
{
    setFlag(object, IgnoreMouseProperty, ignore);
}

bool KxGestureSink::ignoreSystemSynthesizedMouseEvent(const QObject* object)
{
    return hasFlag(object, IgnoreMouseProperty);
}

void KxGestureSink::setIgnoreSynthesizedMouseMoveForHoverState(QObject*, bool) {}

bool KxGestureSink::ignoreSynthesizedMouseMoveForHoverState(const QObject*)
{
    return false;
}
