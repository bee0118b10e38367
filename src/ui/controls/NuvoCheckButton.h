#pragma once

#include "ui/controls/NuvoButton.h"

// A push button for setCheckable(true) whose checked face has looks of its own in every state: the theme's
// "selected-background", "selected-background-hover" and so on.
class CORVANE_EXPORT NuvoCheckButton : public NuvoButton
{
public:
    using NuvoButton::NuvoButton;

protected:
    void drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                        const QRect& rect) const override;
};
