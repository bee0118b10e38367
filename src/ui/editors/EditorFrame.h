#pragma once

#include "ui/draw/KDrawHelperArguments.h"

class QLabel;
class QLineEdit;
class QMenu;
class QPainter;
class QStyle;
class QStyleOption;
class QWidget;

// The common look of fields for texts and numbers.
namespace EditorFrame {

// Returns the prefix of the theme's properties for a field with the warning style.
QString warningPrefix();
QColor warningBackground(bool enabled);

struct Shape
{
    int roundFlags;
    int radius;
    bool hasBorder;
};
// Returns how drawBackGround() must draw the field. Adds default colours if the theme has none.
KDrawHelper::KDrawBackGroundExArgs face(const QString& themeClass, const Shape& shape, bool isWarning);

// Draws a shadow along the inside of the border, unless the field has the focus or is under the mouse.
void drawInnerShadow(QPainter* painter, const QStyleOption& option, const QString& themeClass,
                     const Shape& shape, int offsetY, int blurRadius, const QString& prefix = QString());

// Aligns the text of a label with the text of the field. The label must have the field's height.
void alignWithText(QLabel* label, const QLineEdit* edit, const QWidget* field);

// Gives a context menu the toolkit's look.
void setUpMenu(QMenu* menu, const QStyle* style);

} // namespace EditorFrame
