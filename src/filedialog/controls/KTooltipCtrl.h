#pragma once

#include "ui/popups/NuvoToolTip.h"

// A hint of the file dialog that stays beside a control until it is hidden.
class CORVANE_EXPORT KTooltipCtrl : public NuvoToolTip
{
    Q_OBJECT

public:
    explicit KTooltipCtrl(QWidget* anchor);

    // An empty text hides it.
    void showTip(const QString& text, const QString& title = QString());
};
