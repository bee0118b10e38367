/*
 * Forwards the public functions to the touch support registered for the widget. Functions that set
 * something up create the support on first use, while those that remove or query something just
 * look it up, so a query never installs an event filter. If there is no support, because the
 * widget is null or touch is disabled, setters do nothing and queries return defaults.
 */
#include "ui/gestures/NuvoGestureSupport.h"

#include "core/DeviceInformation.h"
#include "platform/PerApplication.h"
#include "ui/gestures/KxGesturePerceptionStaticPrivate.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/NuvoGesturePrivateFilter.h"
#include "ui/gestures/NuvoGestureSupportStaticPrivate.h"

namespace NuvoGestureSupport {

namespace {

using Support = std::shared_ptr<NuvoGestureSupportPrivate>;

// The single place that tests for a null widget and for touch support. Callers have to handle
// null, which also comes back without an application object.
NuvoGestureSupportStaticPrivate* registry(const QWidget* widget)
{
    return widget && corvane::isTouchSupportEnabled() ? perApplication<NuvoGestureSupportStaticPrivate>()
                                                      : nullptr;
}

Support find(const QWidget* widget)
{
    const auto* const all = registry(widget);
    return all ? all->find(widget) : nullptr;
}

Support enter(QWidget* widget)
{
    auto* const all = registry(widget);
    return all ? all->enter(widget) : nullptr;
}

} // namespace

void grabGesture(QWidget* widget, int types, const Qt::GestureFlags& flags)
{
    if (const Support support = enter(widget))
        support->sink->enableGesture(types, flags);
}

void ungrabGesture(QWidget* widget, int types)
{
    if (const Support support = find(widget))
        support->sink->disableGesture(types);
}

void installGestureFilter(QWidget* widget, const std::shared_ptr<INuvoGestureFilter>& filter)
{
    if (!filter)
        return;
    if (const Support support = enter(widget))
        support->filter->add(filter);
}

void removeGestureFilter(QWidget* widget, const std::shared_ptr<INuvoGestureFilter>& filter)
{
    if (const Support support = find(widget))
        support->filter->remove(filter);
}

void setGestureAttribute(QWidget* widget, GestureAttribute attribute, bool on)
{
    if (!isGestureAttributeSupported(attribute))
        return;
    const Support support = enter(widget);
    if (!support)
        return;
    support->attributes.insert(attribute, on);
    // Passed on after any change, because the sink keeps its own hover state and doesn't read the
    // attributes.
    support->sink->setAutoIgnoreHoverState(support->testAttribute(IgnoreHoverOnTouch));
    // Takes effect at once. Otherwise, system mouse events would still arrive until the first
    // gesture calls decideOnSystemMouse().
    if (attribute == IgnoreSystemMouse && on)
        KxGestureSink::setIgnoreSystemSynthesizedMouseEvent(widget, true);
}

bool testGestureAttribute(QWidget* widget, GestureAttribute attribute)
{
    if (!isGestureAttributeSupported(attribute))
        return false;
    const Support support = find(widget);
    // A widget without support reports the plain defaults, without the exception that the support
    // makes for combo box popups.
    return support ? support->testAttribute(attribute)
                   : NuvoGestureSupportStaticPrivate::defaultAttribute(attribute);
}

bool isGestureAttributeSupported(GestureAttribute attribute)
{
    // Relies on the enumerators being consecutive: 1 to 9 pass, with ReservedAttribute as 9, while
    // 0 and 10 don't.
    return attribute >= ContextMenuOnHold && attribute <= ReservedAttribute;
}

int currentInputMode(const QWidget* widget)
{
    return registry(widget) ? perApplication<KxGesturePerceptionStaticPrivate>()->mode()
                            : int(KxGestureSink::Mouse);
}

} // namespace NuvoGestureSupport
