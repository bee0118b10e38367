#pragma once

#include <QIcon>
#include <QStyle>

class NuvoStyle;

// The faces of Qt's own widgets, from the theme classes that are named after them ("QPushButton"). The
// platform's style draws what these leave alone: they answer false when the theme lacks the class.
namespace StandardWidgets {

bool drawPrimitive(QStyle::PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                   const QWidget* widget);
bool drawControl(const NuvoStyle* style, QStyle::ControlElement element, const QStyleOption* option,
                 QPainter* painter, const QWidget* widget);
bool drawComplexControl(const NuvoStyle* style, QStyle::ComplexControl control,
                        const QStyleOptionComplex* option, QPainter* painter, const QWidget* widget);

// Where their parts lie and how large they are, from what the platform's style says. All that a person can
// fill in or press is of one height in forms, and of a lower one where the widget's font is small.
QRect subElementRect(QStyle::SubElement element, const QStyleOption* option, const QRect& platformRect);
QRect subControlRect(const NuvoStyle* style, QStyle::ComplexControl control,
                     const QStyleOptionComplex* option, QStyle::SubControl subControl, const QWidget* widget,
                     const QRect& platformRect);
QSize sizeFromContents(QStyle::ContentsType type, const QStyleOption* option, const QSize& contentsSize,
                       const QSize& platformSize, const QWidget* widget);
// Beside a check box or radio button and its text, for the ring around what has the focus.
int choiceMargin();
// Returns how much of the left margin of a check box or radio button has been cut off by its layout, because
// Qt keeps widgets inside their parent. Returns 0 if box isn't a widget.
int cutChoiceMargin(const QObject* box);
// At the right of a tool button that opens a menu and does nothing else; otherwise 0.
int menuArrowRoom(const QStyleOption* option);

// Null when the skin has none.
QIcon standardIcon(QStyle::StandardPixmap which, const QWidget* widget);

} // namespace StandardWidgets
