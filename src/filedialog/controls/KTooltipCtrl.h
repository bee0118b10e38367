#pragma once

#include "ui/popups/NuvoToolTip.h"

// A hint of the file dialog that stays below a control until the user closes it or uses the control.
class CORVANE_EXPORT KTooltipCtrl : public NuvoToolTip
{
    Q_OBJECT

public:
    explicit KTooltipCtrl(QWidget* anchor);

    // Shows the text. If it is empty, hides the hint.
    void showTip(const QString& text, const QString& title = QString());

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
