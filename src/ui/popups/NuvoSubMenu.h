#pragma once

#include "ui/popups/NuvoMenu.h"

// A sub-menu with the look of the menu that opens it.
class CORVANE_EXPORT NuvoSubMenu : public NuvoMenu
{
    Q_OBJECT

public:
    explicit NuvoSubMenu(QWidget* parent);
    ~NuvoSubMenu() override;

protected:
    bool event(QEvent* event) override;
};
