/*
 * Declares the segment, which replaces the base's arrow size and margin calculation and leaves the
 * rest to NuvoButtonGroupItem.
 */
#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

// A segment of NuvoSegmentedController.
class CORVANE_EXPORT NuvoSegmentedControllerItem : public NuvoButtonGroupItem
{
    Q_OBJECT

public:
    explicit NuvoSegmentedControllerItem(QWidget* parent = nullptr);
    ~NuvoSegmentedControllerItem() override;

protected:
    QSize presetArrowSize() const override;
    void updateContentsMargins() override;
};
