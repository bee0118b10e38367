#pragma once

#include "ui/popups/NuvoMenu.h"

// A menu of the file dialog whose entries are commands by number.
class CORVANE_EXPORT KDrawMenu : public NuvoMenu
{
    Q_OBJECT

public:
    explicit KDrawMenu(QWidget* parent);

    // The letter chooses the entry while the menu is open.
    void addItem(int command, const QString& text, char letter, bool isChecked);
    // Below the button; returns the chosen command, or -1.
    int popupBelow(const QWidget* button);
};
