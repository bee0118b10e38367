#pragma once

#include "ui/controls/NuvoButton.h"

// The square button that closes a dialog or a panel.
class CORVANE_EXPORT NuvoCloseButton : public NuvoButton
{
    Q_OBJECT

public:
    // Without the skin's icon it draws a cross.
    explicit NuvoCloseButton(QWidget* parent = nullptr, bool withIcon = true);

protected:
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;
};
