#pragma once

#include "ui/controls/NuvoButton.h"

// A small button in a text field that shows or hides something, like the text of a password. It has an icon
// and no face.
class CORVANE_EXPORT NuvoEditorCheckedButton : public NuvoButton
{
    Q_OBJECT

public:
    explicit NuvoEditorCheckedButton(QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;
};
