#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/StyleMarks.h"

#include <QColor>
#include <QString>
#include <QTabBar>

class QPainter;
class QPalette;
class QRect;
class QRectF;
class QStyleOption;
class QWidget;

// Functions that draw the parts of Qt's own widgets.
namespace StandardFaces {

// Returns the theme's colour for the option's state, or the normal one if `option` is null.
QColor color(const QString& themeClass, const QString& property, const QStyleOption* option = nullptr);
QColor arrowColor(bool enabled);
// Returns the colour of the arrows in a field for user input. If the program has given the field a colour, it
// is that of the text.
QColor fieldArrowColor(const QPalette& palette, bool enabled);

// Returns the corner radius of a control in pixels: the theme's "borderRadius", or "borderRadius-high" if the
// control is higher than those in panes and tool bars.
int radius(const QString& themeClass, const QRect& rect);
// Draws the background and border of a theme class. If `radius` is -1, uses the theme's. Returns false if the
// theme doesn't have the class. `background` replaces the theme's colour if it is valid.
bool drawFace(QPainter* painter, const QRect& rect, const QString& themeClass, const QStyleOption* option,
              const QString& prefix = QString(), int radius = -1, const QColor& background = QColor());
// Draws the background and border of a field for user input. The focus has priority over the hover look. If
// the program has given the field a colour on which its text can be read, uses it for the background.
bool drawEditorFace(QPainter* painter, const QString& themeClass, const QStyleOption* option);
// Returns `palette` with the theme's soft colour for selected rows, so that text and icons keep their
// colours. If the program has set a colour for the selection, returns `palette` unchanged.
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
