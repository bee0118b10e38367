#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// A column of buttons with the icon above the text.
class CORVANE_EXPORT NuvoVerticalNavigation : public NuvoButtonGroup
{
    Q_OBJECT

public:
    explicit NuvoVerticalNavigation(QWidget* parent = nullptr);
    ~NuvoVerticalNavigation() override;

protected:
    NuvoButtonGroupItem* createButton() override;
};
