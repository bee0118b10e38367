/*
 * Connects a main action, the row that shows it and an optional sub-menu. A click on the row
 * triggers the main action, and syncActionBtnStatus() copies that action's state back to the row
 * and to this item. Whenever the item changes, followSubMenu() moves the event filter to the
 * current sub-menu, so that clicks and arrow keys can still reach the row while the sub-menu is
 * open. The row exists only after addSplitActions() and may be destroyed earlier than the item, so
 * methods check it before use.
 */
#include "ui/popups/NuvoCompositeMenuActionPrivate.h"

#include "core/kuiutil.h"
#include "ui/draw/EffectMargins.h"
#include "ui/popups/NuvoSubMenu.h"

#include <QKeyEvent>
#include <QLayout>

NuvoCompositeMenuAction::NuvoCompositeMenuAction(QWidget* parent)
    : NuvoMenuActionBase(parent)
    , d(std::make_unique<Private>())
{
    // The item may also be triggered without the mouse, for example by a screen reader.
    connect(this, &QAction::triggered, this, [this] { kuiutil::triggerEnabled(d->mainAction); });
    // With another kind of parent, the item gets no hover or about-to-show handling from the menu.
    if (const auto* const menu = qobject_cast<NuvoMenu*>(parent)) {
        connect(menu, &QMenu::hovered, this, &NuvoCompositeMenuAction::onMenuActionHovered);
        connect(menu, &NuvoMenu::aboutToShow, this, &NuvoCompositeMenuAction::onMenuAboutToShow);
    }
}

NuvoCompositeMenuAction::~NuvoCompositeMenuAction()
{
    // If the parent widget has already deleted the sub-menu, the QPointer is null and the delete
    // does nothing.
    delete d->ownSubMenu;
}

void NuvoCompositeMenuAction::addSplitActions(QAction* mainAction, const QList<QAction*>& subActions,
                                              const QString& name)
{
    // The check of d->row makes a second call do nothing.
    if (!parentWidget() || !mainAction || d->row)
        return;
    d->mainAction = mainAction;
    d->wasMainEnabled = mainAction->isEnabled();
    d->row = new NuvoCompositeActionWidget(parentWidget());
    d->row->setProperty("qtspyName", autoSpyName(this, name.isEmpty() ? "_actionContent" : '_' + name));
    // The theme class has to come before build(), which reads it to choose the icons.
    d->row->applyThemeClass(getMenuItemTheme());
    d->row->build(mainAction);
    setProperty("menuItemIconFlag", !mainAction->icon().isNull());
    setCheckable(mainAction->isCheckable());
    setChecked(mainAction->isChecked());

    // The signals are connected after build(), so the initial check state isn't reported as a
    // change by the user. The two calls above copy that state instead.
    connect(d->row, &NuvoCompositeActionWidget::clicked, this, &NuvoCompositeMenuAction::onActionBtnClicked);
    connect(d->row, &NuvoCompositeActionWidget::sigChecked, this,
            &NuvoCompositeMenuAction::onActionCheckStateChanged);
    connect(d->row, &NuvoCompositeActionWidget::sigSwitched, this, &NuvoCompositeMenuAction::sigSwitched);
    connect(d->row, &NuvoCompositeActionWidget::sigMouseHover, this, &NuvoCompositeMenuAction::sigMouseHover);
    connect(d->row, &NuvoCompositeActionWidget::sigMouseLeave, this, &NuvoCompositeMenuAction::sigMouseLeave);
    appendAction(mainAction, d->row);
    setDefaultWidget(d->row);
    d->row->installEventFilter(this);

    if (!subActions.isEmpty()) {
        d->ownSubMenu = new NuvoSubMenu(parentWidget());
        // QWidget::addActions() doesn't take ownership, so the caller must keep the sub-actions
        // alive.
        d->ownSubMenu->addActions(subActions);
        setMenu(d->ownSubMenu);
    }
    // A menu set before the row existed couldn't show its arrow. This call makes up for that.
    followSubMenu();
    followActions();
}

// Main action.

void NuvoCompositeMenuAction::syncActionBtnStatus(QWidget* button, const QAction* action)
{
    NuvoCompositeActionWidget::Private* const parts = d->parts();
    if (!parts || button != d->row || action->isSeparator())
        return;
    // A null icon isn't passed on, because setActionIcon() would then clear the item's icon flag.
    if (!action->icon().isNull())
        setActionIcon(action->icon());
    if (!action->text().isEmpty())
        parts->content->setText(plainText(action));
    d->row->setCheckable(action->isCheckable());
    setCheckable(action->isCheckable());
    // An action that is no longer checkable leaves the row's last checked value alone, so
    // sigChecked() isn't sent.
    if (action->isCheckable())
        d->row->setChecked(action->isChecked());
    setChecked(action->isChecked());
    // The switch follows only a change of the enabled state. If the action goes from enabled to
    // disabled, the switch turns off; a mere change of text leaves it as the user set it. The
    // exchange comes first so that the state is also recorded while no switch is shown.
    if (action->isEnabled() != std::exchange(d->wasMainEnabled, action->isEnabled()) && parts->isSwitchShown)
        parts->switchButton->setChecked(action->isEnabled());
}

void NuvoCompositeMenuAction::updateVisibilityState(const QAction* action)
{
    // Changes of other actions don't affect whether this item is shown or enabled.
    if (action != d->mainAction)
        return;
    followActions();
    // The user must be able to enable the action again with the switch.
    if (d->parts() && d->parts()->isSwitchShown)
        setEnabled(true);
}

void NuvoCompositeMenuAction::onActionCheckStateChanged(bool checked)
{
    setChecked(checked);
    Q_EMIT sigChecked(checked);
}

void NuvoCompositeMenuAction::onActionBtnClicked()
{
    if (!d->row || !d->mainAction)
        return;
    // Slots of the main action may delete this item, so its members must not be touched afterwards
    // without a check.
    const QPointer<NuvoCompositeMenuAction> alive(this);
    // The stay mode applies only to checkable rows. Others close the menu as usual.
    const bool staysOpen = d->staysOpen && d->parts()->isCheckable;
    if (staysOpen) {
        // The menu stays open, so the action isn't the result of exec().
        kuiutil::triggerEnabled(d->mainAction);
        return;
    }
    // This is determined before triggering, because slots may show or hide the sub-menu. If it is
    // already open, the click closes the menus instead.
    const bool opensMenu = menu() && !menu()->isVisible();
    triggerAndClose(d->mainAction, parentWidget(), false);
    if (!alive || !d->row)
        return;
    if (opensMenu)
        popupMenu(this, d->row);
    else
        closeMenus(parentWidget());
}

bool NuvoCompositeMenuAction::respondToOperation(QAction::ActionEvent operation, bool forward)
{
    // With a switch, triggering an enabled item toggles the switch and doesn't reach the main
    // action. All other cases go to the base class.
    if (operation != QAction::Trigger || !d->parts() || !d->parts()->isSwitchShown || !isEnabled())
        return NuvoMenuActionBase::respondToOperation(operation, forward);
    d->parts()->switchButton->toggle();
    return true;
}

// Sub-menu.

void NuvoCompositeMenuAction::followSubMenu()
{
    // The filter is moved only if the menu is a different one, since this method runs after every
    // change of the item.
    if (menu() != d->subMenu) {
        if (d->subMenu)
            d->subMenu->removeEventFilter(this);
        d->subMenu = menu();
        if (d->subMenu)
            d->subMenu->installEventFilter(this);
    }
    if (d->parts())
        d->parts()->arrow->setVisible(menu());
}

bool NuvoCompositeMenuAction::event(QEvent* event)
{
    // QAction sends this event to itself when its menu is replaced, but also for changes of text,
    // icon or state.
    if (event->type() == QEvent::ActionChanged)
        followSubMenu();
    return NuvoMenuActionBase::event(event);
}

// Returns whether the mouse event is on this item's row. An open sub-menu gets all clicks, wherever they are.
bool NuvoCompositeMenuAction::isOnRow(const QMouseEvent& event) const
{
    // The effect margins around the panel don't count as the sub-menu. With a menu of 200 by 100
    // and margins of 10, a click at (5, 50) is outside the panel and belongs to the row if the row
    // lies beneath.
    const QRect panel = d->subMenu->rect() - effectMargins(d->subMenu).value_or(QMargins());
    return d->row && !panel.contains(event.pos()) &&
           d->row->rect().contains(d->row->mapFromGlobal(event.globalPos()));
}

bool NuvoCompositeMenuAction::eventFilter(QObject* watched, QEvent* event)
{
    if (d->subMenu && watched == d->subMenu) {
        switch (event->type()) {
        case QEvent::Show:
            Q_EMIT sigSubMenuVisibilityChanged(true);
            break;
        case QEvent::Hide:
            Q_EMIT sigSubMenuVisibilityChanged(false);
            onSubMenuHidden();
            break;
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
            // Both press and release on the row are consumed, so the sub-menu doesn't handle them
            // as clicks outside. Only the release acts, so one click counts once.
            if (!isOnRow(*static_cast<QMouseEvent*>(event)))
                break;
            if (event->type() == QEvent::MouseButtonRelease)
                d->row->press();
            return true;
        case QEvent::KeyPress: {
            const int key = static_cast<QKeyEvent*>(event)->key();
            if ((key != Qt::Key_Left && key != Qt::Key_Right) || !d->row || !d->row->isActive())
                break;
            // In a left-to-right menu, Right selects the first entry and Left closes the sub-menu.
            // Right-to-left layouts swap the keys.
            const int onwards = d->subMenu->isRightToLeft() ? Qt::Key_Left : Qt::Key_Right;
            if (key != onwards)
                d->subMenu->hide();
            else if (!selectFirstEntry(d->subMenu))
                break;
            return true;
        }
        default:
            break;
        }
    }
    return NuvoMenuActionBase::eventFilter(watched, event);
}

void NuvoCompositeMenuAction::onSubMenuHidden()
{
    if (!d->row)
        return;
    // The row may have been highlighted only because its sub-menu was open, so this is decided
    // anew.
    const bool isActive = staysHighlighted(d->row, this);
    if (d->row->setActive(isActive) && !isActive)
        Q_EMIT sigMouseLeave();
}

// Highlight and icons.

void NuvoCompositeMenuAction::resetActionBtnActiveState(QWidget* button, bool active)
{
    // Sets the flag behind QWidget::underMouse() by hand.
    button->setAttribute(Qt::WA_UnderMouse, active);
}

void NuvoCompositeMenuAction::onMenuActionHovered(QAction* action)
{
    if (!d->row)
        return;
    // The hovered action may be an entry of the open sub-menu. The row then stays highlighted as
    // the way back.
    const bool isInMenu = menu() && menu()->isVisible() && menu()->actions().contains(action);
    d->row->setActive(action == this || isInMenu);
}

void NuvoCompositeMenuAction::onMenuAboutToShow(bool iconSpace)
{
    const NuvoCompositeActionWidget::Private* const parts = d->parts();
    if (!parts)
        return;
    // For an item without an icon that keeps its place, a plain row shows an empty icon column if
    // iconSpace is true, while a checkable row hides it. With an icon, iconSpace alone decides.
    const bool hasIcon = !parts->content->icon().isNull();
    if (!hasIcon && !parts->keepsIconPlace)
        return;
    // Without an icon, the check mark is in the column for icons.
    parts->content->setIconVisible(iconSpace && (hasIcon || !parts->isCheckable));
    d->row->updateIconSpacer();
}

#include "moc_NuvoCompositeMenuAction.cpp"
