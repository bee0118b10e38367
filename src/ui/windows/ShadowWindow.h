#pragma once

#include <QRegion>

class QPainter;
class QWidget;

// What every window that shows the shadow of another one has in common.

// Not where windows go where they want. Where they can't be translucent, there is only a plain frame, for
// those who resize the host by it.
bool canShowShadow(bool resizesHost);
bool isPlainFrame();
// The part of the rectangle that shows something.
QRegion shadowRegion(const QRect& shadow, const QRect& host);
void drawPlainFrame(QPainter* painter, const QRect& rect);

// A window that only accompanies: it never takes the focus, nor a place in lists of windows.
void initShadowWindow(QWidget* shadow);

// The window manager leaves menus and the like alone, and their shadows with them.
bool isUnmanaged(const QWidget* window);

void prepareToShow(QWidget* shadow, const QWidget* host);
// To be called as the shadow shows: it shares the host's desktop and is minimised with it.
void joinHost(const QWidget* shadow, const QWidget* host);
