#pragma once

#include "ui/composite/navigation/NuvoButtonGroupItem.h"

class CORVANE_EXPORT NuvoBreadCrumbItem : public NuvoButtonGroupItem
{
    Q_OBJECT

public:
    explicit NuvoBreadCrumbItem(QWidget* parent = nullptr);
    ~NuvoBreadCrumbItem() override;

protected:
    bool isBoldWhenChecked() const override;
};
