#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"

class CORVANE_EXPORT KStyleOptionLiteProgress : public KStyleOptionBase<KStyleOptionLiteWidget, 0xF0A>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    Qt::Alignment progressAlignment = Qt::AlignLeft | Qt::AlignVCenter;
    Qt::Orientation orientation = Qt::Horizontal;
    double roamingProgress = 0.0; // where the shape of a waiting animation is
    double tailScale = 1.0;       // shrinks that shape as it runs out
    int thickness = 0;
    int minimumLength = 0; // a ring's diameter
    int minimum = 0;
    int maximum = 0;
    int value = 0;
    bool textVisible = false;
    bool tailStyle = false;
    bool inverted = false; // a ring that runs counter-clockwise
};
