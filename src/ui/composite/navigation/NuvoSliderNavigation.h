#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// Tabs with a short bar below the current one and the one under the mouse.
class CORVANE_EXPORT NuvoSliderNavigation : public NuvoButtonGroup
{
    Q_OBJECT
    Q_PROPERTY(bool bottomSliderVisible READ isBottomSliderVisible WRITE setBottomSliderVisible)

public:
    explicit NuvoSliderNavigation(QWidget* parent = nullptr);
    ~NuvoSliderNavigation() override;

    bool isBottomSliderVisible() const;
    void setBottomSliderVisible(bool visible);

protected:
    NuvoButtonGroupItem* createButton() override;
    NuvoButtonGroupItem* initButton() override;

private:
    bool m_isBottomSliderVisible = true;
};
