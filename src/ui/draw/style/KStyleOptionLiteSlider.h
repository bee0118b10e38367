#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QString>

// The values with which the style draws a themed slider.
class CORVANE_EXPORT KStyleOptionLiteSlider
    : public KStyleOptionBase<QStyleOptionSlider, QStyleOption::SO_Slider>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QString themeClass;
    QSize handleSize;
    Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignVCenter;
    bool fullStrenchStyle = false; // whether the groove has the slider's whole length
    int roundFlag = 0;
    int borderRadius = 0;
    int thickness = 0;
};
