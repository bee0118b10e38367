/*
 * Holds the parts and state flags of a row, so that the row and its menu action can work on the
 * same widgets.
 */
#pragma once

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoSwitch.h"
#include "ui/popups/NuvoCompositeActionWidget.h"
#include "ui/popups/NuvoMenuActionIconWidget.h"

class QHBoxLayout;
class QSpacerItem;

// Private members of NuvoCompositeActionWidget, shared with NuvoCompositeMenuAction.
class NuvoCompositeActionWidget::Private
{
public:
    // Becomes null if the action is destroyed before the row.
    QPointer<QAction> action;
    // The raw pointers here don't own anything: the row deletes its child widgets, and the layouts
    // their items.
    QHBoxLayout* topRow = nullptr;
    QSpacerItem* iconSpacer = nullptr;
    NuvoMenuActionIconWidget* check = nullptr;
    // Stays null until ensureTagIcon() is called.
    NuvoMenuActionIconWidget* tag = nullptr;
    NuvoContentLabel* content = nullptr;
    NuvoLabel* hint = nullptr;
    NuvoLabel* bottomHint = nullptr;
    NuvoButton* hintButton = nullptr;
    NuvoSwitch* switchButton = nullptr;
    NuvoIconWidget* arrow = nullptr;
    bool isCheckable = false;
    // The state of the check mark. The switch keeps its own.
    bool isChecked = false;
    bool isSwitchShown = false;
    bool keepsIconPlace = true;
};
