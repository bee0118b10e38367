#include "ui/popups/NuvoMenuPrivate.h"

#include <QKeyEvent>
#include <QStyle>

// What the keyboard and the mouse do to the items.

template<typename Actions>
QAction* NuvoMenu::firstActivable(Actions begin, Actions end) const
{
    const bool allowsDisabled = style()->styleHint(QStyle::SH_Menu_AllowActiveAndDisabled, nullptr, this);
    const auto found = std::find_if(begin, end, [allowsDisabled](const QAction* action) {
        return action && !action->isSeparator() && action->isVisible() &&
               (action->isEnabled() || allowsDisabled);
    });
    return found == end ? nullptr : *found;
}

QAction* NuvoMenu::firstActivableAction() const
{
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

void NuvoMenu::keyPressEvent(QKeyEvent* event)
{
    const int key = event->key();
    if (key == Qt::Key_Tab || key == Qt::Key_Backtab)
        d->navingKeyType = TabNavingKey;
    else if (key == Qt::Key_Up || key == Qt::Key_Down)
        d->navingKeyType = VerticalNavingKey;
    else if (key == Qt::Key_Left || key == Qt::Key_Right)
        d->navingKeyType = HorizontalNavingKey;
    if (d->navingKeyType != NoNavingKey)
        d->navingKeyDirection = key == Qt::Key_Right || key == Qt::Key_Down || key == Qt::Key_Tab
                                    ? NavingForward
                                    : NavingBackward;

    const QPointer<NuvoMenu> alive(this);
    const QPointer<QAction> before = activeAction();
    QMenu::keyPressEvent(event);
    if (!alive)
        return;
    // Closed from the keyboard, and not by a click on its anchor.
    if (isHidden() && (key == Qt::Key_Escape || kuiutil::isActivateKey(key, false)))
        d->isReopeningAllowed = true;
    if (isVisible() && activeAction() != before)
        Q_EMIT hoverChanged(before, activeAction());
    if (alive)
        d->forgetKey();
}

void NuvoMenu::mouseMoveEvent(QMouseEvent* event)
{
    const QPoint position = event->pos();
    const QPointer<NuvoMenu> alive(this);
    const QPointer<QAction> before = activeAction();
    QMenu::mouseMoveEvent(event);
    if (!alive || !isVisible())
        return;
    if (before && !activeAction()) {
        Q_EMIT hoverCanceled(before);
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
    if (before && !activeAction())
        Q_EMIT hoverCanceled(before);
}
