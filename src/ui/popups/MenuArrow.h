#pragma once

#include "ui/controls/NuvoIconWidget.h"

// An arrow that points to the side where a sub-menu opens, which depends on the layout direction.
class MenuArrow : public NuvoIconWidget
{
public:
    using NuvoIconWidget::NuvoIconWidget;
    ~MenuArrow() override;

protected:
    void paintEvent(QPaintEvent* event) override;
};
