#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/StyleMarks.h"

#include <QColor>
#include <QPalette>
#include <QString>
#include <QStyleOptionButton>
#include <QTabBar>

class QPainter;
class QRect;
class QRectF;
class QWidget;

// Functions that draw the parts of Qt's own widgets.
namespace StandardFaces {

// A feature of push buttons whose text has the theme's colour. Others get their text from Qt, because a style
// sheet applies to them.
constexpr auto HasThemesLabel = QStyleOptionButton::ButtonFeature(0x100);

// Returns the theme's colour for the option's state, or the normal one if `option` is null.
QColor color(const QString& themeClass, const QString& property, const QStyleOption* option = nullptr);
QColor arrowColor(bool enabled);
bool isReadable(const QColor& text, const QColor& background);

// Returns whether a face has the background that the program has set in a palette or style sheet, instead of
// the theme's. `ground` is its role in the option's palette: `Base` in fields, `Window` in tabs, else
// `Button`.
bool hasOwnGround(const QStyleOption* option, QPalette::ColorRole ground);
// Returns the colour of an arrow on a face. On the program's background, it is that of the text.
QColor arrowColorOn(const QStyleOption* option, QPalette::ColorRole ground, bool enabled);

// Returns the option's palette for the texts and arrows of buttons, combo boxes and their choices. If the
// program has set a background, and the same text colour for enabled and disabled widgets, the text of
// disabled ones is half transparent. Style sheets have their own rules for disabled widgets.
QPalette labelPalette(const QStyleOption* option, QPalette::ColorRole ground, const QWidget* widget);
// Returns the colour of an arrow on a button or combo box.
QColor buttonArrowColor(const QStyleOption* option, QPalette::ColorRole ground, const QWidget* widget);

// Returns the corner radius of a control in pixels: the theme's "borderRadius", or "borderRadius-high" if the
// control is higher than those in panes and tool bars.
int radius(const QString& themeClass, const QRect& rect);
// Returns the colour that replaces the background of a theme class in the option's state, so that the
// program's colours can be seen and read. Returns an invalid colour if the theme's is right.
QColor ownBackground(const QString& themeClass, const QStyleOption* option, QPalette::ColorRole ground,
                     const QString& prefix = QString());
// Draws the background and border of a theme class. If `ground` isn't `NoRole`, the background can be the
// program's (see hasOwnGround()). If `radius` is -1, uses the theme's. Returns false if the theme doesn't
// have the class.
bool drawFace(QPainter* painter, const QRect& rect, const QString& themeClass, const QStyleOption* option,
              QPalette::ColorRole ground = QPalette::NoRole, const QString& prefix = QString(),
              int radius = -1);
// Draws the background and border of a field for user input. The focus has priority over the hover look.
bool drawEditorFace(QPainter* painter, const QString& themeClass, const QStyleOption* option,
                    QPalette::ColorRole ground = QPalette::NoRole);
// Returns `palette` with the theme's soft colour for selected rows, so that icons, and texts that can be read
// on it, keep their colours. If the program has set a colour for the selection, returns `palette` unchanged.
QPalette rowPalette(const QPalette& palette);
// Draws lines along the sides of the rectangle, inside it.
void drawLines(QPainter* painter, const QRect& rect, const QMargins& widths, const QColor& color);
// Draws a ring around a control that has the focus, if the user works with the keyboard. Returns false if the
// theme has no colour for the ring.
bool drawFocusRing(QPainter* painter, const QRect& rect, const QStyleOption* option);
// Returns the part of the widget that its parent doesn't cut off.
QRect partInsideParent(const QWidget* widget);
// Draws a mark of the usual size in the centre of the area.
void drawMark(QPainter* painter, StyleMark mark, const QRect& area, const QColor& color);
// Draws the focus inside a button's outline: a ring, and a line between the ring and a solid colour.
void drawButtonFocus(QPainter* painter, const QRect& rect, const QStyleOption* option);
// Returns the prefix of the theme's properties for a default or checked button.
QString buttonPrefix(const QStyleOption* option);
// Returns the edge at which a tab or tab bar touches the page.
QRect tabEdge(const QRect& rect, QTabBar::Shape shape, int thickness);
// Fills a disc, or a bar with half circles at its ends.
void fillRound(QPainter* painter, const QRectF& rect, const QColor& color);
// Fills a bar with half circles at its ends and sharp edges at any scale.
void fillBar(QPainter* painter, const QRect& rect, const QColor& color);

} // namespace StandardFaces
