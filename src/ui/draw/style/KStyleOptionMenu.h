#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>

// The panel of a menu that paints its actions itself.
class CORVANE_EXPORT KStyleOptionMenu : public KStyleOptionBase<QStyleOption, 0x8000F05>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    int roundFlags = 0;
    int radius = 0;
    QColor borderColor;
    QColor background;
};
