#pragma once

#include "ui/draw/KDrawHelperArguments.h"

class QLabel;
class QLineEdit;
class QMenu;
class QPainter;
class QStyle;
class QStyleOption;
class QWidget;

// What the fields for text and for numbers have in common.
namespace EditorFrame {

// In front of the theme's properties of a field that warns.
QString warningPrefix();
QColor warningBackground(bool enabled);

struct Shape
{
    int roundFlags;
    int radius;
    bool hasBorder;
};
// The face for drawBackGround. A field that warns and one without a theme class have colours where the theme
// has none.
KDrawHelper::KDrawBackGroundExArgs face(const QString& themeClass, const Shape& shape, bool isWarning);

// A shadow along the inside of the border, while the field is neither used nor under the mouse.
void drawInnerShadow(QPainter* painter, const QStyleOption& option, const QString& themeClass,
                     const Shape& shape, int offsetY, int blurRadius, const QString& prefix = QString());

// Puts the text of a label that is as high as the field on the line of the field's text.
void alignWithText(QLabel* label, const QLineEdit* edit, const QWidget* field);

// Gives a context menu the looks of the suite's own.
void setUpMenu(QMenu* menu, const QStyle* style);

} // namespace EditorFrame
