#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QIcon>
#include <QMargins>
#include <QString>

// The values with which the style draws a themed spin box.
class CORVANE_EXPORT KStyleOptionLiteSpinBox : public KStyleOptionBase<QStyleOptionSpinBox, 0xF07>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QString themeClass;
    QMargins contentsMargins;
    Qt::Alignment alignment = Qt::AlignLeft | Qt::AlignVCenter;
    int roundFlag = 0;
    int borderRadius = 0;
    int borderWidth = 1;
    bool pressed = false;
    bool cleanSurface = false;
    int symbolButtonPos = 0;
    int buttonWidth = 24;
    int buttonSpacing = 0;
    int buttonRoundFlag = 15;
    int layoutBorderRadius = 0; // the radius of the buttons' corners
    QString symbolName;         // the prefix of the buttons' properties
    QIcon increaseIcon;
    QSize increaseIconSize;
    QIcon decreaseIcon;
    QSize decreaseIconSize;
    QStyle::State focusState; // the buttons' state, which includes hover and press
};
