#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>
#include <QFont>
#include <QIcon>

// The values with which the style draws an action that has no widget of its own, such as a button in a title
// bar.
class CORVANE_EXPORT KStyleOptionAction : public KStyleOptionBase<QStyleOption, 0x8000F02>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QIcon icon;
    QString text;
    QSize iconSize;
    int alignment = Qt::AlignLeft | Qt::AlignVCenter;
    int roundFlags = 0;
    int borderRadius = 0;
    int borderWidth = 0;
    QColor borderColor;
    QColor backgroundColor;
    QColor foregroundColor;
    QFont font;
};
