/*
 * Handles the keyboard, mouse and touch input of NuvoMenu around the handlers of QMenu. A key
 * press is sorted into a navigation type and direction, offered to the active item and passed to
 * QMenu if the item declines. Mouse events go to QMenu unless they stem from a panning finger
 * inside the menu. The handlers compare the active action before and after the call of the base
 * class to decide which hover signal to emit. The navigation state in the private data only
 * describes the key that is being handled.
 */
#include "core/DeviceInformation.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/popups/NuvoMenuActionBase.h"
#include "ui/popups/NuvoMenuPrivate.h"
#include "ui/popups/NuvoStaticMenuAction.h"
#include "ui/popups/NuvoSubMenuAction.h"

#include <QKeyEvent>
#include <QScopedValueRollback>
#include <QStyle>

#include <private/qmenu_p.h>

namespace {

// Does nothing for null or for an action of another type, because qobject_cast then returns null.
void reportPartOf(QAction* action)
{
    if (const auto* const item = qobject_cast<const NuvoMenuActionBase*>(action))
        item->reportActivePart();
}

} // namespace

// Keyboard and mouse.

template<typename Actions>
QAction* NuvoMenu::firstActivable(Actions begin, Actions end) const
{
    // Takes forward or reverse iterators, so one search serves both ends of the menu. The style
    // decides whether disabled items qualify, while separators and invisible items never do.
    const bool allowsDisabled = style()->styleHint(QStyle::SH_Menu_AllowActiveAndDisabled, nullptr, this);
    const auto found = std::find_if(begin, end, [allowsDisabled](const QAction* action) {
        return action && !action->isSeparator() && action->isVisible() &&
               (action->isEnabled() || allowsDisabled);
    });
    return found == end ? nullptr : *found;
}

QAction* NuvoMenu::firstActivableAction() const
{
    // actions() returns a new list with each call, so both iterators must come from this one copy.
    const QList<QAction*> items = actions();
    return firstActivable(items.begin(), items.end());
}

QAction* NuvoMenu::lastActivableAction() const
{
    const QList<QAction*> items = actions();
    return firstActivable(items.rbegin(), items.rend());
}

NuvoMenu::NavingKeyType NuvoMenu::getNavingKeyType() const
{
    return d->navingKeyType;
}

NuvoMenu::NavingKeyDirection NuvoMenu::getNavingKeyDirection() const
{
    return d->navingKeyDirection;
}

// Items that consist of widgets. They report that the mouse is over them, because the menu doesn't get its
// events.

void NuvoMenu::addItem(QAction* action)
{
    if (const auto* const item = qobject_cast<NuvoMenuActionBase*>(action)) {
        // Queued, so that the active action changes only after the widget has finished with its
        // mouse event. The slot can still use sender().
        connect(item, &NuvoMenuActionBase::sigMouseHover, this, &NuvoMenu::onCtrlActionHover,
                Qt::QueuedConnection);
        connect(item, &NuvoMenuActionBase::sigActionTriggered, this, &NuvoMenu::reportTriggered);
    } else if (const auto* const heading = qobject_cast<NuvoStaticMenuAction*>(action)) {
        connect(heading, &NuvoStaticMenuAction::sigMouseHover, this, &NuvoMenu::onCtrlActionHover,
                Qt::QueuedConnection);
    } else if (const auto* const opener = qobject_cast<NuvoSubMenuAction*>(action)) {
        connect(opener, &NuvoSubMenuAction::sigMouseHover, this, &NuvoMenu::onCtrlActionHover,
                Qt::QueuedConnection);
        connect(opener, &NuvoSubMenuAction::sigActionTriggered, this, &NuvoMenu::reportTriggered);
    }
}

void NuvoMenu::onCtrlActionHover()
{
    auto* const item = qobject_cast<QWidgetAction*>(sender());
    const QPointer<QAction> before = activeAction();
    if (!item || item == before)
        return;
    {
        // Otherwise, a menu that is higher than the screen would scroll the item away from the mouse.
        auto*& scroller = QMenuPrivate::get(this)->scroll;
        // The scroller is only absent until the block ends, when the rollback puts it back.
        const QScopedValueRollback staying(scroller, decltype(QMenuPrivate::scroll)());
        setActiveAction(item);
    }
    // The signal is held back if the item didn't become active or has already lost that state
    // again.
    if (activeAction() == item)
        Q_EMIT hoverChanged(before, item);
}

bool NuvoMenu::respondToActionNavigation(const NavingKeyDirection& direction, NavingKeyType& type)
{
    // Only Tab, Left and Right can move within an item. Up and Down are left to QMenu.
    if (direction == NoNavingDirection || (type != TabNavingKey && type != HorizontalNavingKey))
        return false;
    const bool forward = direction == NavingForward;
    QAction* action = activeAction();
    // Without an active item, navigation enters the menu from the matching end: a forward key
    // tries the first usable item and a backward key the last.
    if (!action)
        action = forward ? firstActivableAction() : lastActivableAction();
    auto* const item = qobject_cast<NuvoMenuActionBase*>(action);
    if (!item)
        return false;
    // The type is a reference to the caller's state, so getNavingKeyType() reports vertical
    // navigation while QMenu handles the same key.
    if (item->isForcedVerticalNavigating()) {
        type = VerticalNavingKey;
        return false;
    }
    if (!item->respondToOperation(QAction::Hover, forward))
        return false;
    // The item accepted the key but isn't active yet, for example because navigation has just
    // entered the menu.
    if (item != activeAction()) {
        setActiveAction(item);
        reportPartOf(activeAction());
    }
    return true;
}

bool NuvoMenu::respondToActionTrigger()
{
    // Returns false if no item is active or if it is of neither type, so that keyPressEvent()
    // leaves the key to QMenu.
    if (auto* const item = qobject_cast<NuvoMenuActionBase*>(activeAction()))
        return item->respondToOperation(QAction::Trigger, true);
    auto* const opener = qobject_cast<NuvoSubMenuAction*>(activeAction());
    return opener && opener->respondToTriggerOperation();
}

void NuvoMenu::keyPressEvent(QKeyEvent* event)
{
    const int key = event->key();
    if (key == Qt::Key_Tab || key == Qt::Key_Backtab)
        d->navingKeyType = TabNavingKey;
    else if (key == Qt::Key_Up || key == Qt::Key_Down)
        d->navingKeyType = VerticalNavingKey;
    else if (key == Qt::Key_Left || key == Qt::Key_Right)
        d->navingKeyType = HorizontalNavingKey;
    const QPointer<NuvoMenu> alive(this);
    if (d->navingKeyType != NoNavingKey) {
        // In a right-to-left layout, Left yields NavingForward and Right yields NavingBackward.
        // Down and Tab are forward in both layouts.
        const int onwards = isRightToLeft() ? Qt::Key_Left : Qt::Key_Right;
        d->navingKeyDirection =
            key == onwards || key == Qt::Key_Down || key == Qt::Key_Tab ? NavingForward : NavingBackward;
        if (respondToActionNavigation(d->navingKeyDirection, d->navingKeyType)) {
            d->forgetKey();
            return;
        }
    } else if (kuiutil::isActivateKey(key, false) && respondToActionTrigger()) {
        return;
    }

    const QPointer<QAction> before = activeAction();
    QMenu::keyPressEvent(event);
    if (!alive)
        return;
    // The menu was closed with the keyboard, not by a click on its anchor.
    if (isHidden() && (key == Qt::Key_Escape || kuiutil::isActivateKey(key, false)))
        d->isReopeningAllowed = true;
    if (isVisible() && activeAction() != before) {
        reportPartOf(activeAction());
        Q_EMIT hoverChanged(before, activeAction());
    }
    // A receiver of hoverChanged() may have deleted the menu, and its private data with it.
    if (alive)
        d->forgetKey();
}

// Touch. Qt creates mouse events for a finger that moves over the menu, which must not trigger items.

int NuvoMenu::lastTriggeredGesture() const
{
    return d->gestureFilter ? d->gestureFilter->lastGesture() : 0;
}

void NuvoMenu::ensureGestureSink()
{
    // Later calls end here because the filter exists. Without touch support it stays null, so
    // lastTriggeredGesture() returns 0 and isOfPan() returns false.
    if (d->gestureFilter || !corvane::isTouchSupportEnabled())
        return;
    d->gestureFilter = std::make_shared<NuvoMenuGestureFilter>();
    NuvoGestureSupport::installGestureFilter(this, d->gestureFilter);
    NuvoGestureSupport::grabGesture(this, KxGesture::Tap | KxGesture::Pan);
    // The mouse handlers below sort out the events of a pan themselves.
    NuvoGestureSupport::setGestureAttribute(this, NuvoGestureSupport::IgnoreMouseWhilePanning, false);
}

bool NuvoMenu::isOfPan(const QEvent* mouseEvent) const
{
    return d->gestureFilter && d->gestureFilter->isOfPan(mouseEvent);
}

void NuvoMenu::mouseReleaseEvent(QMouseEvent* event)
{
    // QMenu would take the end of a pan for a click on the item under the finger. A release
    // outside the menu still reaches it.
    if (isOfPan(event) && rect().contains(event->pos()))
        event->accept();
    else
        QMenu::mouseReleaseEvent(event);
}

void NuvoMenu::mouseMoveEvent(QMouseEvent* event)
{
    const QPoint position = event->pos();
    if (isOfPan(event) && rect().contains(position)) {
        event->accept();
        return;
    }
    const QPointer<NuvoMenu> alive(this);
    const QPointer<QAction> before = activeAction();
    QMenu::mouseMoveEvent(event);
    if (!alive || !isVisible())
        return;
    // QMenu gave up the active item without choosing another one. Over a separator, hoverChanged()
    // with null follows hoverCanceled().
    if (before && !activeAction()) {
        Q_EMIT hoverCanceled(before);
        // The signal may have led to the deletion of the menu, so the guard is tested again before
        // actionAt().
        const QAction* const under = alive ? actionAt(position) : nullptr;
        if (under && under->isSeparator())
            Q_EMIT hoverChanged(before, nullptr);
    } else if (before != activeAction()) {
        Q_EMIT hoverChanged(before, activeAction());
    }
}

void NuvoMenu::leaveEvent(QEvent* event)
{
    const QPointer<QAction> before = activeAction();
    QMenu::leaveEvent(event);
    // QMenu may keep its active item although the mouse has left, so only a real loss is reported.
    if (before && !activeAction())
        Q_EMIT hoverCanceled(before);
}
