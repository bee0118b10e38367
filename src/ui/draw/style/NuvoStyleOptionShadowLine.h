#pragma once

#include "platform/Export.h"
#include "ui/draw/ShadowEdgeGradients.h"
#include "ui/draw/style/KStyleOptionBase.h"

// A soft shadow on one side of a line, such as below a tool bar.
class CORVANE_EXPORT NuvoStyleOptionShadowLine : public KStyleOptionBase<QStyleOption, 0xF03>,
                                                 public ShadowEdgeGradients
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    int shadowWidth = 10;
    double opacity = 1.0;
    Qt::Alignment side = Qt::AlignBottom; // left, top, right or bottom
    bool valid = false;                   // whether the shadow is drawn
    bool drawInnerLine = false;
};
