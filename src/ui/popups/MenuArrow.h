#pragma once

#include "ui/controls/NuvoIconWidget.h"

// Points to where an item's sub-menu opens: to the left where lines run from right to left.
class MenuArrow : public NuvoIconWidget
{
public:
    using NuvoIconWidget::NuvoIconWidget;
    ~MenuArrow() override;

protected:
    void paintEvent(QPaintEvent* event) override;
};
