#pragma once

#include "ui/composite/navigation/NuvoButtonGroup.h"

// A framed row of segments, one of which is selected. A segment with a menu has an arrow that opens it.
class CORVANE_EXPORT NuvoSegmentedController : public NuvoButtonGroup
{
    Q_OBJECT

public:
    explicit NuvoSegmentedController(QWidget* parent = nullptr);
    ~NuvoSegmentedController() override;

protected:
    NuvoButtonGroupItem* createButton() override;
};
