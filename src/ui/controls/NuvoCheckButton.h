#pragma once

#include "ui/controls/NuvoButton.h"

// A checkable push button with its own look while it is checked. The theme's properties for it are
// "selected-background", "selected-background-hover" and so on.
class CORVANE_EXPORT NuvoCheckButton : public NuvoButton
{
public:
    using NuvoButton::NuvoButton;

protected:
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
};
