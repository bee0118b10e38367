#pragma once

#include "ui/controls/NuvoButton.h"

// A square button that closes a dialog or a panel.
class CORVANE_EXPORT NuvoCloseButton : public NuvoButton
{
    Q_OBJECT

public:
    // If withIcon is false, the button draws a cross instead of the skin's icon.
    explicit NuvoCloseButton(QWidget* parent = nullptr, bool withIcon = true);

protected:
    void initStyleOption(KStyleOptionLiteButton& option) const override;
    void drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;
};
