#pragma once

#include <QIcon>
#include <QStyle>

class NuvoStyle;

// Draws Qt's own widgets with the theme classes that have their names, such as "QPushButton". If the theme
// doesn't have the class, the functions return false, and the platform's style draws the widget.
namespace StandardWidgets {

bool drawPrimitive(QStyle::PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                   const QWidget* widget);
bool drawControl(const NuvoStyle* style, QStyle::ControlElement element, const QStyleOption* option,
                 QPainter* painter, const QWidget* widget);
bool drawComplexControl(const NuvoStyle* style, QStyle::ComplexControl control,
                        const QStyleOptionComplex* option, QPainter* painter, const QWidget* widget);

// Returns the place of a widget's part, based on that of the platform's style.
QRect subElementRect(const NuvoStyle* style, QStyle::SubElement element, const QStyleOption* option,
                     const QRect& platformRect);
QRect subControlRect(const NuvoStyle* style, QStyle::ComplexControl control,
                     const QStyleOptionComplex* option, QStyle::SubControl subControl, const QWidget* widget,
                     const QRect& platformRect);
// Returns the size of a widget, based on that of the platform's style. In forms, all fields and buttons have
// the same height. With a small font, this height is smaller.
QSize sizeFromContents(QStyle::ContentsType type, const QStyleOption* option, const QSize& contentsSize,
                       const QSize& platformSize, const QWidget* widget);
// Returns the margin around a check box or radio button for the focus ring.
int choiceMargin();
// Returns the margin of a check box or radio button of the given width. The margin is smaller if the program
// has set a smaller width, and 0 without a widget or if a style sheet determines the size.
int choiceMargin(const NuvoStyle* style, const QObject* box, int width);
// Returns by how much the left margin of a check box or radio button has been cut off by its layout. This
// happens because Qt keeps widgets inside their parent. Returns 0 if `box` isn't a widget.
int cutChoiceMargin(const QObject* box, int margin);
// Returns the height that the editor inside a number or date field must have so that the field is as high as
// others. Returns 0 for other widgets, or if the field gets its height from sizeFromContents() or from a
// style sheet.
int spinBoxTextHeight(const QWidget* editor);
// Returns the width of the arrow at the right of a tool button that only opens a menu, or 0 for other
// buttons. If `widget` is given, also returns 0 if the arrow doesn't fit beside its icon.
int menuArrowRoom(const QStyleOption* option, const QWidget* widget = nullptr);

// Returns the skin's icon, or a null icon if it has none.
QIcon standardIcon(QStyle::StandardPixmap which, const QStyleOption* option, const QWidget* widget);

} // namespace StandardWidgets
