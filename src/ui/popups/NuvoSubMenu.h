#pragma once

#include "ui/popups/NuvoMenu.h"

// A menu that opens from another one, whose look it takes.
class CORVANE_EXPORT NuvoSubMenu : public NuvoMenu
{
    Q_OBJECT

public:
    explicit NuvoSubMenu(QWidget* parent);
    ~NuvoSubMenu() override;

protected:
    bool event(QEvent* event) override;
};
