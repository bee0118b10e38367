#include "ui/controls/NuvoButtonPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/EffectMargins.h"
#include "ui/popups/NuvoMenu.h"

#include <QScreen>
#include <QToolBar>

#include <private/qmenu_p.h>

QMenu* NuvoButton::menu() const
{
    return d->menu;
}

void NuvoButton::setMenu(QMenu* menu)
{
    if (menu == d->menu)
        return;
    if (menu && !d->menu)
        connect(this, &NuvoButton::pressed, this, &NuvoButton::onMenuBtnPressed, Qt::UniqueConnection);
    if (d->menu)
        removeAction(d->menu->menuAction());
    d->menu = menu;
    if (menu)
        addAction(menu->menuAction());
}

void NuvoButton::onMenuBtnPressed()
{
    const QPointer<NuvoButton> alive(this);
    Q_EMIT aboutToShowMenu();
    if (alive)
        showMenu();
}

void NuvoButton::showMenu()
{
    // Opening a menu that is open already would never return.
    if (!d->menu || d->menu->isVisible())
        return;
    // The click that closes the menu must not press the button.
    d->menu->setNoReplayFor(this);
    static_cast<QMenuPrivate*>(QObjectPrivate::get(d->menu))->causedPopup.widget = this;
    d->menuOpen = true;
    const QPointer<NuvoButton> alive(this);
    const QPoint position = menuPosition();
    if (auto* const menu = qobject_cast<NuvoMenu*>(d->menu))
        menu->exec(position);
    else
        d->menu->exec(position);
    if (!alive)
        return;
    d->menuOpen = false;
    setDown(false);
    // The mouse may have left the button while the menu was open.
    if (underMouse() && !rect().contains(mapFromGlobal(QCursor::pos()))) {
        QEvent leave(QEvent::Leave);
        QCoreApplication::sendEvent(this, &leave);
    }
}

QPoint NuvoButton::menuPosition() const
{
    return actualMenuPosition(getAdjustedMenuPosition());
}

QRect NuvoButton::getAvailableGeometry() const
{
    const QScreen* const ownScreen = screen();
    return ownScreen ? ownScreen->availableGeometry() : QRect();
}

QPoint NuvoButton::getAdjustedMenuPosition() const
{
    const QRect screen = getAvailableGeometry();
    const QRect button(mapToGlobal(QPoint()), size());
    QSize menu;
    if (d->menu) {
        d->menu->ensurePolished(); // includes the shadow, which must not count for the position
        menu = d->menu->sizeHint();
        if (qobject_cast<NuvoMenu*>(d->menu))
            menu = menu.shrunkBy(effectMargins(d->menu).value_or(QMargins()));
    }
    QPoint position = button.topLeft();

    const auto* const toolBar = qobject_cast<const QToolBar*>(parentWidget());
    if (toolBar && toolBar->orientation() == Qt::Vertical) {
        if (button.x() + button.width() + menu.width() <= screen.right())
            position.rx() += button.width();
        else if (button.x() - menu.width() >= screen.left())
            position.rx() -= menu.width();
        return position;
    }
    if (button.y() + button.height() + menu.height() <= screen.bottom())
        position.ry() += button.height();
    else if (button.y() - menu.height() >= screen.top())
        position.ry() -= menu.height();
    if (layoutDirection() == Qt::RightToLeft)
        position.rx() += button.width() - menu.width();
    return position;
}

// Returns where the menu must be opened so that its first item is below the button. The position excludes the
// menu's frame. A NuvoMenu expects the position of its panel.
QPoint NuvoButton::actualMenuPosition(const QPoint& position) const
{
    const auto margin = [this](QStyle::PixelMetric metric) {
        return qobject_cast<NuvoMenu*>(d->menu) ? 0 : style()->pixelMetric(metric, nullptr, d->menu);
    };
    const int gap = scaled(4);
    const int vertical = margin(QStyle::PM_MenuVMargin);
    const int horizontal = margin(QStyle::PM_MenuHMargin);
    const QPoint corner = mapToGlobal(QPoint());
    if (position.y() >= corner.y())
        return position + QPoint(-horizontal, gap - vertical);
    return position + QPoint(position.x() == corner.x() ? -horizontal : horizontal, vertical - gap);
}
