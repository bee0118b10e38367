#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>
#include <QFont>
#include <QIcon>

// The values with which the style draws the title bar of a KFrameWindow.
class CORVANE_EXPORT KStyleOptionFrameTitleBar : public KStyleOptionBase<QStyleOptionComplex, 0x8000F01>
{
public:
    explicit KStyleOptionFrameTitleBar(int version = Version)
        : KStyleOptionBase(version)
    {}

    QIcon icon;
    QString title;
    QSize iconSize;
    QColor background;
    QColor titleColor;
    QFont font;
};
