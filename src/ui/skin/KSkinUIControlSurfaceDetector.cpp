/*
 * Finds the controls on watched surfaces and reports each to the control manager. A child that is
 * added to a watched widget is marked and gets this filter; its first polish event then leads to
 * collectWidget(), which finds its surface and service. Containers stay watched, so the search
 * follows the tree as it grows. Pending surfaces are first offered for registration again and move
 * to the registered ones if that works.
 */
#include "ui/skin/KSkinUIControlSurfaceDetector.h"

#include "ui/draw/VuviZiProperties.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/SkinnableClasses.h"

#include <QChildEvent>
#include <QMessageBox>

namespace {

// Has three states: not set for a widget that hasn't been seen, false while it waits for its
// polish event, and true afterwards.
constexpr char PolishedProperty[] = "ui_polished";
constexpr char CollectedProperty[] = "ui_collected";

bool hasProperty(const QObject* object, const char* name)
{
    return object->property(name).isValid();
}

// Returns whether the widget is a window other than a menu or tool tip.
bool isLastingWindow(const QWidget* widget)
{
    // Window types share bits, so whole masks are compared. Qt::ToolTip contains Qt::Popup and is
    // left out, while Qt::Tool contains both Qt::Popup and Qt::Dialog and counts as lasting.
    const Qt::WindowFlags flags = widget->windowFlags();
    const bool isPopup = (flags & Qt::Popup) == Qt::Popup && (flags & Qt::Dialog) != Qt::Dialog;
    return flags & Qt::Window && !isPopup && !qobject_cast<const QMessageBox*>(widget) &&
           !widget->property(VuviZi::Prop_BorderWidget).toBool();
}

// Returns the nearest registered surface or lasting window, starting with the widget itself.
// Doesn't go beyond a window, so a control in a menu that isn't registered has no surface.
QWidget* surfaceOf(QWidget* widget)
{
    while (widget && widget->property(VuviZi::Prop_UISurface).isNull() && !isLastingWindow(widget))
        widget = widget->isWindow() ? nullptr : widget->parentWidget();
    return widget;
}

} // namespace

KSkinUIControlSurfaceDetector::KSkinUIControlSurfaceDetector(KSkinUIControlMgr* controls)
    : QObject(controls)
    , m_controls(controls)
{}

void KSkinUIControlSurfaceDetector::remember(Services& services, QWidget* surface, const QString& service)
{
    services.insert(surface, service);
    // Without this, a new widget at the same address would be taken for the old one. `services` is
    // captured by reference and must be a member of this object.
    connect(surface, &QObject::destroyed, this, [&services](QObject* gone) { services.remove(gone); });
    surface->installEventFilter(this);
}

void KSkinUIControlSurfaceDetector::watch(QWidget* surface, const QString& service)
{
    remember(m_registered, surface, service);
}

void KSkinUIControlSurfaceDetector::watchPending(QWidget* surface, const QString& service)
{
    remember(m_pending, surface, service);
}

bool KSkinUIControlSurfaceDetector::eventFilter(QObject* watched, QEvent* event)
{
    auto* const widget = qobject_cast<QWidget*>(watched);
    const bool isPolish = event->type() == QEvent::Polish;
    if (!widget || (!isPolish && event->type() != QEvent::ChildAdded))
        return false;
    // Must come first: if the registration works, the widget is no longer pending, and the same
    // event can mark its new child below.
    if (m_pending.contains(widget))
        retryPendingSurface(widget);
    if (!isPolish) {
        if (!m_pending.contains(widget))
            mark(static_cast<QChildEvent*>(event)->child());
    } else if (hasProperty(widget, PolishedProperty) && !widget->property(PolishedProperty).toBool()) {
        widget->setProperty(PolishedProperty, true);
        // A surface on another one is still watched.
        if (!m_registered.contains(widget))
            widget->removeEventFilter(this);
        collectWidget(widget);
    }
    return false;
}

// When a child is added, its constructor may still be running and its class isn't known yet. It is
// therefore just marked here and classified when it is polished.
void KSkinUIControlSurfaceDetector::mark(QObject* child)
{
    if (!child->isWidgetType() || hasProperty(child, PolishedProperty))
        return;
    child->setProperty(PolishedProperty, false);
    child->installEventFilter(this);
}

void KSkinUIControlSurfaceDetector::retryPendingSurface(QWidget* surface)
{
    // Before the registration, because a successful one installs the filter again through watch().
    // Removing it afterwards would end the watch.
    surface->removeEventFilter(this);
    if (m_controls->registerPendingSurface(surface, m_pending.value(surface)))
        m_pending.remove(surface);
}

void KSkinUIControlSurfaceDetector::collectWidget(QWidget* widget)
{
    QWidget* const surface = surfaceOf(widget);
    QString service;
    // A lasting window that nobody has registered gets the module of its class as its service.
    if (surface && !hasProperty(surface, VuviZi::Prop_UIService)) {
        service = KSkinUIControlMgr::moduleServiceName(surface);
        if (!service.isEmpty() && !m_controls->registerSurface(surface, service, false))
            service.clear();
    }
    // Also reached if the surface has a service already; the nearest registered parent then
    // decides.
    if (service.isEmpty())
        service = surfaceServiceOf(widget);

    const auto collect = [&](QWidget* control) {
        const ControlKind kind = classifyControl(control);
        if (kind == ControlKind::None || service.isEmpty() || control->property(CollectedProperty).toBool())
            return;
        // A control can be found twice, by its own polish event and by the search in its
        // container. This keeps it from being counted again.
        control->setProperty(CollectedProperty, true);
        m_controls->collectControl(service, surface, control, kind == ControlKind::Themed);
    };
    // A control counts as a whole, so its inner parts aren't searched here.
    if (classifyControl(widget) != ControlKind::None) {
        collect(widget);
        return;
    }
    // Covers all levels below, including controls that were added before the container was
    // watched.
    const QList<QWidget*> inside = widget->findChildren<QWidget*>();
    for (QWidget* const control : inside)
        collect(control);
    // eventFilter() may have just removed the filter, but later children of this container must be
    // noticed too.
    widget->installEventFilter(this);
}

// Includes the widget itself. Without a registered parent the search ends at null, for which the
// hash has an empty text.
QString KSkinUIControlSurfaceDetector::surfaceServiceOf(const QWidget* widget) const
{
    while (widget && !m_registered.contains(widget))
        widget = widget->parentWidget();
    return m_registered.value(widget);
}
