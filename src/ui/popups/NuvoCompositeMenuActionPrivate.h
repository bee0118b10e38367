#pragma once

#include "ui/popups/NuvoCompositeActionWidgetPrivate.h"
#include "ui/popups/NuvoCompositeMenuAction.h"

#include <QMenu>

// Private members of NuvoCompositeMenuAction, shared by its source files.
class NuvoCompositeMenuAction::Private
{
public:
    QPointer<NuvoCompositeActionWidget> row;
    // Returns the widgets in the row, or null before they exist.
    NuvoCompositeActionWidget::Private* parts() const { return row ? row->d.get() : nullptr; }

    QPointer<QAction> mainAction;
    QPointer<QMenu> ownSubMenu;
    QPointer<QMenu> subMenu;
    bool staysOpen = false;
    bool wasMainEnabled = true;
};
