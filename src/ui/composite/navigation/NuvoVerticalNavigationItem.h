/*
 * Declares an item that differs from its base class in its fallback colours and choice of margins.
 */
#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

// A button of NuvoVerticalNavigation.
class CORVANE_EXPORT NuvoVerticalNavigationItem : public NuvoButtonGroupItem
{
    Q_OBJECT

public:
    explicit NuvoVerticalNavigationItem(QWidget* parent = nullptr);
    ~NuvoVerticalNavigationItem() override;

protected:
    void updateContentsMargins() override;
};
