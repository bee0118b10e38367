#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

// The values with which the style draws an arrow of a KScrollWidget.
class CORVANE_EXPORT KStyleOptionScrollWidgetArrow : public KStyleOptionBase<QStyleOptionButton, 0xF0B>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    Qt::ArrowType arrowType = Qt::NoArrow;
    int roundFlags = 0;
};
