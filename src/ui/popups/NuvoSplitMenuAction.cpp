#include "ui/popups/NuvoSplitMenuAction.h"

#include "ui/controls/KSeparatorLine.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/popups/NuvoMenu.h"
#include "ui/popups/NuvoMenuIconButton.h"
#include "ui/popups/NuvoSplitActionBtnWidget.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QTimer>

class NuvoSplitMenuAction::Private
{
public:
    QHBoxLayout* row = nullptr;
    NuvoSplitActionBtnWidget* mainButton = nullptr;
    QList<KSeparatorLine*> separators; // one before each button
    QMargins layoutMargins;
    QMargins actionMargins;
    bool isFocusBorderEnabled = true;
    bool isMainMarginEnabled = true;
    bool isHoverShowEnabled = true;
};

namespace {

constexpr char ArrowIcon[] = "menu_stroke_right_arrow";

bool isUnderCursor(const QWidget* widget, int around = 0)
{
    return widget->rect()
        .adjusted(-around, -around, around, around)
        .contains(widget->mapFromGlobal(QCursor::pos()));
}

} // namespace

NuvoSplitMenuAction::NuvoSplitMenuAction(QWidget* parent)
    : NuvoMenuActionBase(parent)
    , d(std::make_unique<Private>())
{
    if (const auto* const menu = qobject_cast<NuvoMenu*>(parent)) {
        connect(menu, &NuvoMenu::aboutToShow, this, [this](bool iconSpace) {
            if (d->mainButton)
                d->mainButton->setIconSpace(iconSpace);
        });
    }
}

NuvoSplitMenuAction::~NuvoSplitMenuAction() = default;

void NuvoSplitMenuAction::setEnableFocusBorder(bool enabled)
{
    d->isFocusBorderEnabled = enabled;
}

void NuvoSplitMenuAction::setEnableMainBtnMargin(bool enabled)
{
    d->isMainMarginEnabled = enabled;
}

bool NuvoSplitMenuAction::isEnableSubMenuHoverShow() const
{
    return d->isHoverShowEnabled;
}

void NuvoSplitMenuAction::setEnableSubMenuHoverShow(bool enabled)
{
    d->isHoverShowEnabled = enabled;
}

void NuvoSplitMenuAction::setLayoutContentsMargins(const QMargins& margins)
{
    d->layoutMargins = margins;
}

void NuvoSplitMenuAction::setActionContentsMargins(const QMargins& margins)
{
    d->actionMargins = margins;
}

void NuvoSplitMenuAction::prepareActionBtn(QWidget*, bool) {}

void NuvoSplitMenuAction::addSplitActions(QAction* mainAction, const QList<QAction*>& subActions)
{
    if (!parentWidget() || !mainAction || d->mainButton)
        return;
    QMargins margins;
    QSize iconSize;
    int spacing = 0;
    actionWidgetSizeHint(parentWidget(), &margins, &iconSize, &spacing, false);
    const int horizontal = styleMetric(parentWidget(), NuvoStyle::PM_MenuItemHPadding);
    QWidget* const container = createContainer();
    d->row = new QHBoxLayout(container);
    d->row->setContentsMargins(horizontal, margins.top(), horizontal, margins.bottom());
    d->row->setSpacing(scaled(4));
    // With a margin, the main part begins at the start of the row, so that its highlight is aligned with that
    // of other items.
    margins -= QMargins(d->isMainMarginEnabled ? 0 : horizontal, margins.top(), horizontal, margins.bottom());

    const QString themeClass = getMenuItemTheme();
    d->mainButton = new NuvoSplitActionBtnWidget(container);
    d->mainButton->setThemeClass(KDrawHelper::hasThemeClass(themeClass) ? themeClass : QString());
    d->mainButton->setProperty("qtspyName", autoSpyName(mainAction, "_mainActionBtn"));
    d->mainButton->buildContent(mainAction, margins, iconSize, spacing);
    d->mainButton->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    if (const int radius = scaledHint(themeClass, "borderRadius", 4))
        d->mainButton->setRadius(radius);
    d->mainButton->setFocusBorderEnabled(d->isFocusBorderEnabled);
    d->mainButton->setMarginEnabled(d->isMainMarginEnabled);
    prepareActionBtn(d->mainButton, true);
    connect(d->mainButton, &NuvoSplitActionBtnWidget::sigMouseHover, this,
            &NuvoSplitMenuAction::onMainActionBtnHovered);
    connect(d->mainButton, &NuvoSplitActionBtnWidget::clicked, this,
            &NuvoSplitMenuAction::onActionBtnClicked);
    d->row->addWidget(d->mainButton);
    appendAction(mainAction, d->mainButton);
    d->mainButton->installEventFilter(this);
    container->setFocusProxy(d->mainButton);

    for (QAction* const action : subActions) {
        if (!action || indexForAction(action) >= 0)
            continue;
        const bool hasArrow = action->menu() && action->icon().isNull();
        if (hasArrow)
            action->setIcon(KDrawHelper::loadIcon(ArrowIcon, container));
        auto* const separator = new KSeparatorLine(container, Qt::Vertical);
        separator->setFixedHeight(scaled(16));
        separator->setProperty("themeClassName", themeClass);
        d->row->addWidget(separator, 0, Qt::AlignVCenter);
        d->separators.append(separator);

        NuvoMenuIconButton* const button = createIconButton(action, container);
        constexpr int leftToRight = 1;
        if (hasArrow && parentWidget()->isRightToLeft())
            button->setFlip(leftToRight);
        prepareActionBtn(button, false);
        d->row->addWidget(button, 0, Qt::AlignVCenter);
        appendAction(action, button);
        if (QMenu* const menu = action->menu())
            menu->installEventFilter(this);
    }
    setDefaultWidget(container);
    container->installEventFilter(this);
    for (const QPointer<QAction>& action : getSubActionList()) {
        syncActionBtnStatus(findRelatedWidget(action), action);
        updateVisibilityState(action);
    }
}

// Updates of the parts.

void NuvoSplitMenuAction::syncActionBtnStatus(QWidget* button, const QAction* action)
{
    if (auto* const iconButton = qobject_cast<NuvoMenuIconButton*>(button)) {
        iconButton->follow(action);
        // The tool tip would cover the menu.
        if (action->menu() && d->isHoverShowEnabled)
            iconButton->setToolTip(QString());
    } else if (button && button == d->mainButton) {
        d->mainButton->setAction(d->mainButton->action());
        d->mainButton->setEnabled(action->isEnabled());
        setProperty("menuItemIconFlag", !action->icon().isNull());
    }
}

void NuvoSplitMenuAction::updateVisibilityState(const QAction* action)
{
    QWidget* const button = findRelatedWidget(action);
    if (!button)
        return;
    button->setVisible(action->isVisible());
    followActions();
    resetActionIconBtnState();
}

void NuvoSplitMenuAction::resetActionIconBtnState()
{
    if (!d->mainButton)
        return;
    const QMargins item =
        sizingStyle(parentWidget()->style())
            ->marginsMetric(NuvoStyle::MenuItem, nullptr, NuvoMenu::relatedMenu(parentWidget()));
    const int around = qMax(0, qMin(item.left(), item.top()));
    // Without the main part, the first button looks like an ordinary item. Separators are only between parts.
    bool isFirst = !d->mainButton->action() || !d->mainButton->action()->isVisible();
    QMargins margins = d->row->contentsMargins();
    margins.setLeft(!isFirst && d->isMainMarginEnabled ? 0 : margins.right());
    d->row->setContentsMargins(margins);
    int index = 0;
    for (QWidget* const widget : actionButtons()) {
        auto* const button = qobject_cast<NuvoMenuIconButton*>(widget);
        if (!button)
            continue;
        const QAction* const action = relatedAction(button);
        const bool isVisible = action && action->isVisible();
        d->separators[index++]->setVisible(isVisible && !isFirst);
        if (!isVisible)
            continue;
        button->setTextVisible(isFirst || action->icon().isNull());
        const int side = isFirst ? item.left() : around;
        button->setContentsMargins(side, around, side, around);
        button->setAlignment(isFirst ? Qt::AlignLeft | Qt::AlignVCenter : Qt::AlignVCenter);
        button->setSizePolicy(isFirst ? QSizePolicy::Expanding : QSizePolicy::Minimum, QSizePolicy::Fixed);
        isFirst = false;
    }
}

void NuvoSplitMenuAction::resetActionBtnActiveState(QWidget* button, bool active)
{
    if (auto* const iconButton = qobject_cast<NuvoMenuIconButton*>(button))
        iconButton->setActiveState(active);
    else if (button && button == d->mainButton)
        d->mainButton->setActive(active);
}

// Keyboard.

bool NuvoSplitMenuAction::isForcedVerticalNavigating() const
{
    const QWidget* const part =
        isActivable(getActiveAction()) ? findRelatedWidget(getActiveAction()) : nullptr;
    const auto* const button = qobject_cast<const NuvoMenuIconButton*>(part);
    const int key = button                          ? button->keyInProgress()
                    : part && part == d->mainButton ? d->mainButton->keyInProgress()
                                                    : -1;
    return key == Qt::Key_Up || key == Qt::Key_Down;
}

void NuvoSplitMenuAction::resetActiveActionForNavingKeyHover(bool forward)
{
    const NuvoMenu* const menu = hostMenu();
    respondToOperation(QAction::Hover,
                       forward || (menu && menu->getNavingKeyType() == NuvoMenu::VerticalNavingKey));
}

int NuvoSplitMenuAction::rewindNextForInvalidActiveAction(int index, bool forward)
{
    return wrappedIndex(index, forward);
}

// Opens or closes a button's menu with the Left and Right keys. Returns whether the key did so.
bool NuvoSplitMenuAction::handleSideKey(QObject* watched, bool isOnwards)
{
    const QPointer<QAction> active = getActiveAction();
    auto* menu = qobject_cast<QMenu*>(watched);
    if (!menu) {
        if (!isOnwards || !active || !active->menu() || findRelatedWidget(active) != watched)
            return false;
        popupMenu(active, static_cast<QWidget*>(watched));
        menu = active ? active->menu() : nullptr;
    } else if (!openerOf(menu)) {
        return false;
    } else if (!isOnwards) {
        menu->hide();
        resetActiveActionIndex(indexForAction(active), false);
        return true;
    }
    return selectFirstEntry(menu);
}

// Menus of the buttons.

QWidget* NuvoSplitMenuAction::openerOf(const QMenu* menu) const
{
    for (QWidget* const button : actionButtons()) {
        const QAction* const action = relatedAction(button);
        if (menu && action && action->menu() == menu)
            return button;
    }
    return nullptr;
}

bool NuvoSplitMenuAction::eventFilter(QObject* watched, QEvent* event)
{
    auto* const menu = qobject_cast<QMenu*>(watched);
    switch (event->type()) {
    case QEvent::MouseMove:
        if (d->isHoverShowEnabled && menu && menu->isVisible() && openerOf(menu))
            followMouse(menu);
        break;
    case QEvent::Hide:
        if (QWidget* const button = openerOf(menu)) {
            button->setAttribute(Qt::WA_UnderMouse, isUnderCursor(button));
            if (hostMenu() && hostMenu()->isVisible())
                hostMenu()->setFocus(Qt::PopupFocusReason);
        }
        break;
    case QEvent::KeyPress: {
        const int key = static_cast<QKeyEvent*>(event)->key();
        if (key != Qt::Key_Left && key != Qt::Key_Right)
            break;
        const int onwards = parentWidget()->isRightToLeft() ? Qt::Key_Left : Qt::Key_Right;
        if (handleSideKey(watched, key == onwards))
            return true;
        break;
    }
    default:
        break;
    }
    return NuvoMenuActionBase::eventFilter(watched, event);
}

// Handles a mouse move. An open menu gets all of them, wherever the mouse is.
void NuvoSplitMenuAction::followMouse(QMenu* menu)
{
    QWidget* const button = openerOf(menu);
    const int gap =
        qAbs(menu->mapToGlobal(QPoint()).x() - button->mapToGlobal(button->rect().topRight()).x());
    if (isUnderCursor(button) || isUnderCursor(menu, gap)) {
        button->setAttribute(Qt::WA_UnderMouse);
        return;
    }
    if (hostMenu() && isUnderCursor(hostMenu())) {
        menu->hide();
        resetActionBtnActiveState(button, false);
        return;
    }
    constexpr int longest = 1000;
    const int delay = qBound(
        0, menu->style()->styleHint(QStyle::SH_Menu_SubMenuSloppyCloseTimeout, nullptr, menu), longest);
    QTimer::singleShot(delay, this, [this, menu = QPointer(menu), button = QPointer(button), gap] {
        checkButtonHoverLeave(menu, button, gap);
    });
}

void NuvoSplitMenuAction::checkButtonHoverLeave(QMenu* menu, QWidget* button, int gap)
{
    if (!menu || (button && (isUnderCursor(button) || isUnderCursor(menu, gap))))
        return;
    menu->hide();
    if (button)
        resetActionBtnActiveState(button, false);
}

void NuvoSplitMenuAction::onMainActionBtnHovered()
{
    onActionBtnHovered(true);
}

void NuvoSplitMenuAction::onActionBtnHovered(bool hovered)
{
    const QPointer<NuvoSplitMenuAction> alive(this);
    const QPointer<QAction> action = relatedAction(sender());
    const bool isIconButton = qobject_cast<NuvoMenuIconButton*>(sender());
    NuvoMenuActionBase::onActionBtnHovered(hovered);
    if (!alive || !action || !isIconButton || !d->isHoverShowEnabled)
        return;
    QMetaObject::invokeMethod(
        this,
        [this, action] {
            if (action)
                onHoverShowSubMenu(action);
        },
        Qt::QueuedConnection);
}

void NuvoSplitMenuAction::onHoverShowSubMenu(QAction* action)
{
    QWidget* const button = findRelatedWidget(action);
    if (!button || !button->isVisible() || !action->menu())
        return;
    button->setAttribute(Qt::WA_UnderMouse);
    button->repaint();
    popupMenu(action, button);
}

void NuvoSplitMenuAction::onMenuHoverStateChanged(QAction* from, QAction* to)
{
    NuvoMenuActionBase::onMenuHoverStateChanged(from, to);
    if (from == to || to == this)
        return;
    for (const QPointer<QAction>& action : getSubActionList()) {
        if (action && action->menu() && action->menu()->isVisible())
            action->menu()->hide();
    }
}

#include "moc_NuvoSplitMenuAction.cpp"
