#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>

// The values with which the style draws the frame of a KFrameWindow.
class CORVANE_EXPORT KStyleOptionFrameWindow : public KStyleOptionBase<QStyleOption, 0x8000F04>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    int radius = 0;
    QColor borderColor;
    QColor background;
};
