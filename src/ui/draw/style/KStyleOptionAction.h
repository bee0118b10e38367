#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>
#include <QFont>
#include <QIcon>

// An action that a widget paints, instead of one with a widget of its own.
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
