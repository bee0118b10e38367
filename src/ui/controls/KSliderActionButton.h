#pragma once

#include "ui/controls/NuvoButton.h"

// The plus or minus button beside a slider.
class CORVANE_EXPORT KSliderActionButton : public NuvoButton
{
public:
    enum Type { Plus, Minus };

    KSliderActionButton(QWidget* parent, int type);

protected:
    void drawIcon(QPainter* painter, const KStyleOptionLiteButton* option, const QRect& rect) const override;

private:
    const int m_type;
};
