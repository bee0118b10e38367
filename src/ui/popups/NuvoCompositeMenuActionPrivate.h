#pragma once

#include "ui/popups/NuvoCompositeActionWidgetPrivate.h"
#include "ui/popups/NuvoCompositeMenuAction.h"

#include <QMenu>

// Shared by the sources of NuvoCompositeMenuAction only.
class NuvoCompositeMenuAction::Private
{
public:
    QPointer<NuvoCompositeActionWidget> row;
    // What the row consists of; null before it is made.
    NuvoCompositeActionWidget::Private* parts() const { return row ? row->d.get() : nullptr; }

    QPointer<QAction> mainAction;
    QPointer<QMenu> ownSubMenu;
    QPointer<QMenu> subMenu;
    bool staysOpen = false;
    bool wasMainEnabled = true;
};
