#pragma once

#include "ui/windows/KFrameClientWidget.h"

// The text of a confirm dialog above its buttons.
class NuvoConfirmClientWidget : public KFrameClientWidget
{
    Q_OBJECT

public:
    using KFrameClientWidget::KFrameClientWidget;

    // Once the dialog has its text and its buttons.
    void build();
};
