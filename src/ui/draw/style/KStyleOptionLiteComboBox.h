/*
 * Adds theme values and separate rectangles for icon, text, editor and arrow to Qt's combo box
 * option. As its type is 0xF08, qstyleoption_cast to QStyleOptionComboBox gives null.
 */
#pragma once

#include "platform/Export.h"
#include "ui/draw/style/KStyleOptionBase.h"

#include <QColor>
#include <QFont>
#include <QIcon>
#include <QString>

// The values with which the style draws a themed combo box.
class CORVANE_EXPORT KStyleOptionLiteComboBox : public KStyleOptionBase<QStyleOptionComboBox, 0xF08>
{
public:
    using KStyleOptionBase::KStyleOptionBase;

    QString themeClass;
    QFont font;
    // The colours are invalid until they are set.
    QColor backgroundColor;
    QColor borderColor;
    QColor textColor;
    QIcon itemIcon;
    QRect iconRect;
    QRect textRect;
    QString propPrefix; // "uneditable-", "warning-" or both
    int borderWidth = 0;
    int borderRadius = 0;
    int borderWrapType = 0;
    QRect editRect;
    bool editorFocused = false;
    bool editorVisible = false;
    // The only flag here that starts as true.
    bool textVisible = true;
    bool customArrowIcon = false;
    QRect arrowRect;
    QRect arrowAreaRect;
    QString arrowThemeClass;
    QIcon arrowIcon;
};
