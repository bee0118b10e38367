#include "ui/popups/NuvoSubMenu.h"

#include <QMoveEvent>

NuvoSubMenu::NuvoSubMenu(QWidget* parent)
    : NuvoMenu(parent, EffectDropShadow)
{
    NuvoMenu* const parentMenu = relatedMenu(parent);
    if (!parentMenu)
        return;
    applyThemeClass(parentMenu->getThemeClassName());
    getThemeSupports()->setSizeType(parentMenu->getThemeSupports()->sizeType());
}

NuvoSubMenu::~NuvoSubMenu() = default;

bool NuvoSubMenu::event(QEvent* event)
{
    // The event may report an outdated position, because the window system sends it late.
    if (event->type() == QEvent::Move && static_cast<QMoveEvent*>(event)->pos() != pos()) {
        event->ignore();
        return true;
    }
    return NuvoMenu::event(event);
}

#include "moc_NuvoSubMenu.cpp"
