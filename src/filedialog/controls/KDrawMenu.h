#pragma once

#include "ui/popups/NuvoMenu.h"

// A menu of the file dialog, whose entries have numbers.
class CORVANE_EXPORT KDrawMenu : public NuvoMenu
{
    Q_OBJECT

public:
    explicit KDrawMenu(QWidget* parent);

    // Adds an entry, which the user can also choose by its letter.
    void addItem(int command, const QString& text, char letter, bool isChecked);
    // Shows the menu below the button until it is closed. Returns the chosen entry's number, or -1 if the
    // user has chosen none.
    int popupBelow(QWidget* button);
};
