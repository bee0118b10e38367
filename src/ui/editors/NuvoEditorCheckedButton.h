#pragma once

#include "ui/controls/NuvoButton.h"

// A small checkable button in a text field, for example to show the password. It has an icon and no
// background.
class CORVANE_EXPORT NuvoEditorCheckedButton : public NuvoButton
{
    Q_OBJECT

public:
    explicit NuvoEditorCheckedButton(QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;
};
