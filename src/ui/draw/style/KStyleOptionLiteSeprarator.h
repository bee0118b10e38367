#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QBrush>
#include <QMargins>

// The values with which the style draws a separator line.
class CORVANE_EXPORT KStyleOptionLiteSeprarator : public KStyleOptionBase<QStyleOption, 0xF0C>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QMargins margins;
    QBrush lineBrush;
    QBrush backgroundBrush;
    Qt::Orientation orientation = Qt::Horizontal;
};
