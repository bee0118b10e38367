#pragma once

#include "ui/windows/KFrameClientWidget.h"

// The text and the buttons of a NuvoConfirmDlg.
class NuvoConfirmClientWidget : public KFrameClientWidget
{
    Q_OBJECT

public:
    using KFrameClientWidget::KFrameClientWidget;

    // Creates the contents. Call when the dialog has its text and its buttons.
    void build();
};
