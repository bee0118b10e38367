#pragma once

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/StyleMarks.h"

#include <QColor>
#include <QString>
#include <QTabBar>

class QPainter;
class QRect;
class QRectF;
class QStyleOption;
class QWidget;

// What the faces of Qt's own widgets are made of.
namespace StandardFaces {

// The theme's colour for the option's state; without an option, for the normal one.
QColor color(const QString& themeClass, const QString& property, const QStyleOption* option = nullptr);
QColor arrowColor(bool enabled);

// Of a control's corners, in pixels: the theme's "borderRadius", or "borderRadius-high" for one that is
// higher than those in panes and tool bars.
int radius(const QString& themeClass, const QRect& rect);
// False when the theme lacks the class. A radius of -1 is the theme's.
bool drawFace(QPainter* painter, const QRect& rect, const QString& themeClass, const QStyleOption* option,
              const QString& prefix = QString(), int radius = -1);
// Of what a person enters something into: the focus counts more than the mouse.
bool drawEditorFace(QPainter* painter, const QString& themeClass, const QStyleOption* option);
// Along the sides of the rectangle, inside it.
void drawLines(QPainter* painter, const QRect& rect, const QMargins& widths, const QColor& color);
// Around what has the focus, only for who uses the keyboard. False when the theme has no colour for it.
bool drawFocusRing(QPainter* painter, const QRect& rect, const QStyleOption* option);
// Returns the part of the widget that its parent doesn't cut off.
QRect partInsideParent(const QWidget* widget);
// In its usual size, in the middle of the area.
void drawMark(QPainter* painter, StyleMark mark, const QRect& area, const QColor& color);
// Inside a button's outline: a ring, and a line that sets it off from a button of a solid colour.
void drawButtonFocus(QPainter* painter, const QRect& rect, const QStyleOption* option);
// In front of the properties of a button that Return presses, or that is checked.
QString buttonPrefix(const QStyleOption* option);
// The strip of a tab, or of the bar behind the tabs, where the page begins.
QRect tabEdge(const QRect& rect, QTabBar::Shape shape, int thickness);
// With half circles at its ends.
void fillRound(QPainter* painter, const QRectF& rect, const QColor& color);

} // namespace StandardFaces
