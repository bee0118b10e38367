/*
 * Adds a theme class and box geometry to Qt's plain option, and serves as the base of more
 * specific options such as KStyleOptionLiteProgress.
 */
#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QMargins>
#include <QString>

// The common options of themed widgets.
class CORVANE_EXPORT KStyleOptionLiteWidget : public KStyleOptionBase<QStyleOption, 0xF04>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QString themeClass;
    QMargins contentsMargins;
    Qt::Alignment alignment = Qt::AlignCenter;
    int roundFlag = 0;
    int spacing = 0;
    int borderRadius = 0;
    int borderMode = 0;
};
