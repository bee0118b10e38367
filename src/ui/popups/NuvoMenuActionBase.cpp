/*
 * Keeps a list of action and widget pairs for one menu row and lets the mouse and the keyboard
 * treat them as parts of a single item. Key operations and hovered buttons both lead to
 * resetActiveActionIndex(), which moves the shared active index, the highlight and the focus
 * together. A click on an icon button, or a key that triggers it, leads to onActionBtnClicked(),
 * which opens the action's sub-menu or triggers the action. Changes to an action go the other way,
 * first to its button and then to the visibility of the item. How parts look is left to the pure
 * virtual functions of derived classes.
 */
#include "ui/popups/NuvoMenuActionBase.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuIconButton.h"

#include <QAccessible>
#include <QEvent>

#include <algorithm>

class NuvoMenuActionBase::Private
{
public:
    struct Part
    {
        // Both pointers become null when their object is deleted elsewhere, but the entry stays in
        // the list. Code that walks the parts must therefore expect null in either of them.
        QPointer<QAction> action;
        QPointer<QWidget> button;
    };

    template<typename Condition>
    int firstIndex(Condition condition) const
    {
        const auto found = std::find_if(parts.begin(), parts.end(), condition);
        return found == parts.end() ? -1 : int(found - parts.begin());
    }
    bool has(int index) const { return index >= 0 && index < int(parts.size()); }
    // Gives null both for an index outside the list and for a deleted action, so callers can pass
    // -1 without a check of their own.
    QAction* action(int index) const { return has(index) ? parts[index].action.data() : nullptr; }

    // Entries are only appended, never removed or reordered, so an index keeps its meaning for the
    // lifetime of the item.
    std::vector<Part> parts;
    QString itemTheme;
    // Index of the highlighted part, or -1 if there is none. Keyboard navigation continues from
    // here.
    int activeIndex = -1;
};

NuvoMenuActionBase::NuvoMenuActionBase(QWidget* parent)
    : QWidgetAction(parent)
    , d(std::make_unique<Private>())
{
    // The item's own hovered() signal serves the keyboard. The two signals of the menu below are
    // connected only if the parent is a NuvoMenu.
    connect(this, &QAction::hovered, this, &NuvoMenuActionBase::onHoverd);
    if (const auto* const menu = qobject_cast<NuvoMenu*>(parent)) {
        connect(menu, &NuvoMenu::hoverCanceled, this, &NuvoMenuActionBase::onMenuHoverStateCanceled);
        connect(menu, &NuvoMenu::hoverChanged, this, &NuvoMenuActionBase::onMenuHoverStateChanged);
    }
}

// Defined here because the unique_ptr needs the complete Private class to delete it, and the
// header only declares that class.
NuvoMenuActionBase::~NuvoMenuActionBase() = default;

QString NuvoMenuActionBase::getMenuItemTheme() const
{
    return NuvoMenu::actionItemThemeClass(d->itemTheme, parentWidget());
}

void NuvoMenuActionBase::applyCustomMenuItemTheme(const QString& themeClass)
{
    if (!themeClass.isEmpty() && KDrawHelper::hasThemeClass(themeClass))
        d->itemTheme = themeClass;
}

void NuvoMenuActionBase::resetActionIconBtnState() {}

void NuvoMenuActionBase::setCocoaIconAccent(bool) {}

NuvoMenu* NuvoMenuActionBase::hostMenu() const
{
    return NuvoMenu::relatedMenu(defaultWidget());
}

// Parts and their actions.

bool NuvoMenuActionBase::appendAction(QAction* action, QWidget* button)
{
    // An action can occur only once, because parts are looked up by their action. A second entry
    // would never be found.
    if (!action || !button || indexForAction(action) >= 0)
        return false;
    d->parts.push_back({action, button});
    connect(action, &QAction::changed, this, &NuvoMenuActionBase::onActionChanged, Qt::UniqueConnection);
    connect(action, &QAction::triggered, this, &NuvoMenuActionBase::onActionTriggered, Qt::UniqueConnection);
    // Only icon buttons are connected here. Another kind of widget has to report hovering and
    // clicks in its own way.
    if (const auto* const iconButton = qobject_cast<NuvoMenuIconButton*>(button)) {
        connect(iconButton, &NuvoMenuIconButton::hovered, this, &NuvoMenuActionBase::onActionBtnHovered,
                Qt::UniqueConnection);
        connect(iconButton, &NuvoMenuIconButton::clicked, this, &NuvoMenuActionBase::onActionBtnClicked,
                Qt::UniqueConnection);
        button->installEventFilter(this);
    }
    return true;
}

// The button isn't linked to the action yet. Until it is passed to appendAction(), its clicks have
// no effect here and later changes of the action's text don't reach it.
NuvoMenuIconButton* NuvoMenuActionBase::createIconButton(QAction* action, QWidget* container)
{
    QMargins margins;
    QSize iconSize;
    int spacing = 0;
    actionWidgetSizeHint(parentWidget(), &margins, &iconSize, &spacing, false);
    const QMargins item =
        sizingStyle(parentWidget()->style())
            ->marginsMetric(NuvoStyle::MenuItem, nullptr, NuvoMenu::relatedMenu(parentWidget()));
    // The smaller of the two item margins is used on all four sides, but never less than 0. For
    // example, a left margin of 12 and a top margin of 5 give 5.
    const int buttonMargin = qMax(0, qMin(item.left(), item.top()));

    auto* const button = new NuvoMenuIconButton(container);
    button->setIconSize(iconSize);
    button->setContentsMargins(buttonMargin, buttonMargin, buttonMargin, buttonMargin);
    button->setSpacing(spacing);
    button->setAlignment(Qt::AlignVCenter);
    const QString themeClass = getMenuItemTheme();
    if (KDrawHelper::hasThemeClass(themeClass))
        button->setProperty("themeClassName", themeClass);
    button->setBorderRadius(scaledHint(themeClass, "borderRadius", 4));
    button->setProperty("qtspyName", autoSpyName(action, "_actionBtn"));
    button->setText(action->text());
    return button;
}

QWidget* NuvoMenuActionBase::createContainer()
{
    auto* const container = new QWidget(parentWidget());
    container->setAttribute(Qt::WA_TranslucentBackground);
    container->setProperty("qtspyName", autoSpyName(this, "_actionContent"));
    return container;
}

QList<QPointer<QAction>> NuvoMenuActionBase::getSubActionList() const
{
    QList<QPointer<QAction>> actions;
    // Deleted actions stay in the result as null, so that positions in it match the part indexes.
    for (const Private::Part& part : d->parts)
        actions.append(part.action);
    return actions;
}

bool NuvoMenuActionBase::isActivable(const QAction* action)
{
    return action && action->isEnabled() && action->isVisible() && !action->isSeparator();
}

int NuvoMenuActionBase::firstActivableSubActionIndex() const
{
    return d->firstIndex([](const Private::Part& part) { return isActivable(part.action); });
}

int NuvoMenuActionBase::lastActivableSubActionIndex() const
{
    // With no parts, the index starts at -1 and the loop is skipped. It also ends at -1 if no
    // action can be chosen.
    int index = int(d->parts.size()) - 1;
    while (index >= 0 && !isActivable(d->parts[index].action))
        --index;
    return index;
}

QAction* NuvoMenuActionBase::firstActivableSubAction() const
{
    return d->action(firstActivableSubActionIndex());
}

QAction* NuvoMenuActionBase::lastActivableSubAction() const
{
    return d->action(lastActivableSubActionIndex());
}

int NuvoMenuActionBase::indexForAction(const QAction* action) const
{
    return d->firstIndex([action](const Private::Part& part) { return part.action == action; });
}

QWidget* NuvoMenuActionBase::findRelatedWidget(const QAction* action) const
{
    // Null is sorted out first, because it would match a part whose action has been deleted.
    const int index = action ? indexForAction(action) : -1;
    return index < 0 ? nullptr : d->parts[index].button.data();
}

QAction* NuvoMenuActionBase::relatedAction(const QObject* button) const
{
    // As above, a null button would match a part whose widget has been deleted.
    return d->action(
        button ? d->firstIndex([button](const Private::Part& part) { return part.button == button; }) : -1);
}

QList<QWidget*> NuvoMenuActionBase::actionButtons() const
{
    QList<QWidget*> buttons;
    for (const Private::Part& part : d->parts) {
        // Deleted widgets are left out, so positions in this list need not match the part indexes.
        if (part.button)
            buttons.append(part.button);
    }
    return buttons;
}

QAction* NuvoMenuActionBase::getActiveAction() const
{
    return d->action(d->activeIndex);
}

int NuvoMenuActionBase::getVisibleActionCount() const
{
    return int(std::count_if(d->parts.begin(), d->parts.end(), [](const Private::Part& part) {
        return part.action && part.action->isVisible();
    }));
}

bool NuvoMenuActionBase::isMenuActionWidgetEnabled(const QPoint& position) const
{
    if (position.isNull())
        return true;
    for (const QWidget* const button : actionButtons()) {
        if (button->isVisible() && button->rect().contains(position))
            return button->isEnabled();
    }
    return true;
}

void NuvoMenuActionBase::resetSubActionBtnsStatus()
{
    if (!isEnabled() || !isVisible())
        return;
    // Only the state of the buttons is reset. The active index stays, so the keyboard goes on from
    // the same part.
    for (QWidget* const button : actionButtons()) {
        if (button->isEnabled() && button->isVisible())
            resetActionBtnActiveState(button, false);
    }
}

void NuvoMenuActionBase::followActions()
{
    // Setting the text makes the menu measure the item again. Screen readers read it out.
    QStringList texts;
    bool isAnyEnabled = false;
    for (const Private::Part& part : d->parts) {
        if (!part.action)
            continue;
        // Hidden actions count here too, unlike for the text. With a disabled visible "Cut" and an
        // enabled hidden "Copy", the text is "Cut" and the item is enabled.
        isAnyEnabled |= part.action->isEnabled();
        if (part.action->isVisible())
            texts.append(plainText(part.action));
    }
    setText(texts.join(", "));
    setEnabled(isAnyEnabled);
    const bool isAnyVisible = getVisibleActionCount() > 0;
    if (isAnyVisible == isVisible())
        return;
    setVisible(isAnyVisible);
    if (defaultWidget())
        defaultWidget()->setVisible(isAnyVisible);
}

void NuvoMenuActionBase::onActionChanged()
{
    // The cast isn't checked, so only signals of a QAction may be connected to this slot.
    auto* const action = static_cast<QAction*>(sender());
    if (indexForAction(action) >= 0)
        syncActionBtnStatus(findRelatedWidget(action), action);
    updateVisibilityState(action);
}

void NuvoMenuActionBase::onActionTriggered()
{
    Q_EMIT sigActionTriggered(static_cast<QAction*>(sender()));
}

bool NuvoMenuActionBase::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == defaultWidget()) {
        switch (event->type()) {
        case QEvent::Show:
            // If the row is shown while none of its actions is visible, the item hides itself
            // again instead of leaving an empty row.
            if (getVisibleActionCount() > 0)
                break;
            event->ignore();
            setVisible(false);
            defaultWidget()->hide();
            return true;
        // A click between the parts does nothing and must not close the menu.
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonRelease:
            // If the row's widget is itself a part, it needs its clicks, so they are passed on.
            if (relatedAction(watched))
                break;
            event->accept();
            return true;
        default:
            break;
        }
    } else if (event->type() == QEvent::HoverEnter && qobject_cast<NuvoMenuIconButton*>(watched) &&
               relatedAction(watched)) {
        Q_EMIT sigMouseHover();
    }
    return QWidgetAction::eventFilter(watched, event);
}

// Keyboard.

void NuvoMenuActionBase::onHoverd()
{
    // Without a navigation key, the item was highlighted in another way, and onActionBtnHovered()
    // chooses the part for the mouse.
    const NuvoMenu* const menu = hostMenu();
    if (!menu || d->parts.empty() || menu->getNavingKeyDirection() == NuvoMenu::NoNavingDirection)
        return;
    // Forgetting the old part makes navigation enter at the near end. With three parts that can be
    // chosen, moving forward starts at index 0 and moving backward at index 2.
    d->activeIndex = -1;
    const bool forward = menu->getNavingKeyDirection() == NuvoMenu::NavingForward;
    resetActiveActionForNavingKeyHover(forward);
    // Highlight a single part immediately, because no key leads to it. A part that fills the item does this
    // itself.
    if (d->activeIndex < 0 && d->parts.size() == 1 && d->parts.front().button != defaultWidget())
        resetActiveActionIndex(firstActivableSubActionIndex(), forward);
}

void NuvoMenuActionBase::resetActiveActionForNavingKeyHover(bool forward)
{
    respondToOperation(QAction::Hover, forward);
}

// By default, the focus leaves the item at either end. An override can return wrappedIndex() to
// keep Left and Right inside it.
int NuvoMenuActionBase::rewindNextForInvalidActiveAction(int, bool)
{
    return -1;
}

bool NuvoMenuActionBase::isForcedVerticalNavigating() const
{
    return false;
}

int NuvoMenuActionBase::wrappedIndex(int index, bool forward) const
{
    // The key can be in progress at the button or be handled by the menu, so both are asked. With
    // three enabled parts, Right on index 2 gives 0, and Left on index 0 gives 2.
    const auto* const button =
        isActivable(d->action(index)) ? qobject_cast<NuvoMenuIconButton*>(d->parts[index].button) : nullptr;
    const int key = button ? button->keyInProgress() : -1;
    const NuvoMenu* const menu = hostMenu();
    const bool isHorizontal = key == Qt::Key_Left || key == Qt::Key_Right ||
                              (menu && menu->getNavingKeyType() == NuvoMenu::HorizontalNavingKey);
    if (!isHorizontal)
        return -1;
    return forward ? firstActivableSubActionIndex() : lastActivableSubActionIndex();
}

bool NuvoMenuActionBase::respondToOperation(QAction::ActionEvent operation, bool forward)
{
    const int count = int(d->parts.size());
    if (count == 0 || !isVisible() || !isEnabled())
        return false;

    if (operation == QAction::Trigger) {
        // A single part can be triggered even if it was never highlighted.
        const int index = d->activeIndex < 0 && count == 1 ? 0 : d->activeIndex;
        if (!isActivable(d->action(index)))
            return false;
        // Calling clicked() by name sends the key down the same path as a mouse click. The widget
        // of a part therefore needs an invokable clicked() without arguments.
        if (QWidget* const button = d->parts[index].button)
            QMetaObject::invokeMethod(button, "clicked");
        return true;
    }

    // There is nowhere to move within a single part, so the menu gets the key.
    if (operation != QAction::Hover || count == 1)
        return false;
    const int step = forward ? 1 : -1;
    // Parts that can't be chosen are skipped. With four parts, index 2 disabled and index 1
    // active, moving forward tries 2 and stops at 3. From 3, the next index is 4, which is outside
    // the list.
    int next = d->has(d->activeIndex) ? d->activeIndex + step : forward ? 0 : count - 1;
    while (d->has(next) && !isActivable(d->parts[next].action))
        next += step;
    // The second attempt is made only if the first finds no part. The active index is still the
    // part being left at that point, and the override receives it. If both fail, the item has no
    // active part and the menu moves on.
    if (resetActiveActionIndex(next, forward) ||
        resetActiveActionIndex(rewindNextForInvalidActiveAction(d->activeIndex, forward), forward))
        return true;
    d->activeIndex = -1;
    return false;
}

// Doesn't check whether the action can be chosen. A disabled part can become active by hovering,
// but respondToOperation() refuses to trigger it.
bool NuvoMenuActionBase::resetActiveActionIndex(int index, bool forward)
{
    if (!d->has(index))
        return false;
    // Set before the widgets are touched, so that code run by the focus change already sees the
    // new active part.
    d->activeIndex = index;
    // The loop runs over a copy, because the virtual call and setFocus() can run other code, and a
    // part appended there would invalidate the iterators of the original.
    const std::vector<Private::Part> parts = d->parts;
    for (const Private::Part& part : parts) {
        if (!part.button)
            continue;
        // A deleted action never counts as active. Otherwise, all parts with deleted actions would
        // be highlighted together.
        const bool isActive = part.action && part.action == parts[index].action;
        resetActionBtnActiveState(part.button, isActive);
        if (isActive && !part.button->hasFocus())
            part.button->setFocus(forward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    }
    return true;
}

void NuvoMenuActionBase::reportActivePart() const
{
    QWidget* const part = findRelatedWidget(getActiveAction());
    // A part that fills the row is the whole item, which screen readers already know about.
    if (!part || part == defaultWidget())
        return;
    QAccessibleEvent event(part, QAccessible::Focus);
    QAccessible::updateAccessibility(&event);
}

// Mouse.

void NuvoMenuActionBase::onMenuHoverStateCanceled(QAction* action)
{
    // The menu can name either the item or the action of one of its parts. Other actions are
    // ignored.
    if (!action || (action != this && indexForAction(action) < 0))
        return;
    d->activeIndex = -1;
    for (QWidget* const button : actionButtons())
        resetActionBtnActiveState(button, false);
}

void NuvoMenuActionBase::onMenuHoverStateChanged(QAction* from, QAction* to)
{
    if (from == this)
        onMenuHoverStateCanceled(from);
    // Covers entering this item from another one, and leaving it with no item highlighted
    // afterwards. In both cases, a sub-menu still open at the previous action is closed below.
    const bool concernsThis = to == this || (from == this && !to);
    if (!concernsThis || !from || !from->menu() || !from->menu()->isVisible())
        return;
    // Must happen before hide(), which emits aboutToHide(). For a menu opened by popupMenu(),
    // checkSubMenuHover() then asks whether the mouse is over the button, and Qt may not have
    // noted that yet.
    for (QWidget* const button : actionButtons()) {
        if (!button->underMouse() && button->rect().contains(button->mapFromGlobal(QCursor::pos())))
            button->setAttribute(Qt::WA_UnderMouse);
    }
    from->menu()->hide();
}

void NuvoMenuActionBase::onActionBtnHovered(bool hovered)
{
    const QAction* const action = relatedAction(sender());
    if (!action)
        return;
    // The part becomes active for either value of the argument, while sigMouseHover() is emitted
    // only when it is true.
    resetActiveActionIndex(indexForAction(action), true);
    if (hovered)
        Q_EMIT sigMouseHover();
}

void NuvoMenuActionBase::onActionBtnClicked()
{
    QAction* const action = relatedAction(sender());
    if (!action)
        return;
    if (action->menu())
        popupMenu(action, static_cast<QWidget*>(sender()));
    else
        triggerAndClose(action, parentWidget(), true);
}

void NuvoMenuActionBase::popupMenu(QAction* action, QWidget* button)
{
    QMenu* const menu = action ? action->menu() : nullptr;
    if (!menu || !button || menu->isVisible())
        return;
    // The connection is for one closing only. The lambda has to disconnect itself, but the handle
    // exists only after connect() returns, so both share it through the pointer. Without this,
    // each opening would add another handler. The button is the context object, so the handler
    // disappears with it, while the item is checked separately.
    const auto closing = std::make_shared<QMetaObject::Connection>();
    *closing = connect(menu, &QMenu::aboutToHide, button, [closing, item = QPointer(this), button] {
        disconnect(*closing);
        if (item)
            item->checkSubMenuHover(button);
    });
    popupBeside(menu, button);
}

void NuvoMenuActionBase::checkSubMenuHover(QWidget* button)
{
    // If the menu with the button has closed as well, there is no highlight to update.
    if (!button->isVisible())
        return;
    const bool isCurrent = findRelatedWidget(getActiveAction()) == button;
    resetActionBtnActiveState(button, staysHighlighted(button, this, isCurrent));
    button->update();
}

#include "moc_NuvoMenuActionBase.cpp"
