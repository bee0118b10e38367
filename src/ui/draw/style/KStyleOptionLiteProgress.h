#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

// The values with which the style draws a themed progress indicator.
class CORVANE_EXPORT KStyleOptionLiteProgress : public KStyleOptionBase<KStyleOptionLiteWidget, 0xF0A>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    Qt::Alignment progressAlignment = Qt::AlignLeft | Qt::AlignVCenter;
    Qt::Orientation orientation = Qt::Horizontal;
    double roamingProgress = 0.0; // position of a waiting animation's shape
    double tailScale = 1.0;       // shrinks the waiting animation's shape at the end of the track
    int thickness = 0;
    int minimumLength = 0; // a ring's diameter
    int minimum = 0;
    int maximum = 0;
    int value = 0;
    bool textVisible = false;
    bool tailStyle = false;
    bool inverted = false; // whether a ring runs counter-clockwise
};
