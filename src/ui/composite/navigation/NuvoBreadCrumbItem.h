#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

// An item of NuvoBreadCrumb. The current one is bold.
class CORVANE_EXPORT NuvoBreadCrumbItem : public NuvoButtonGroupItem
{
    Q_OBJECT

public:
    explicit NuvoBreadCrumbItem(QWidget* parent = nullptr);
    ~NuvoBreadCrumbItem() override;

protected:
    bool isBoldWhenChecked() const override;
};
