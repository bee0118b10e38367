#pragma once

class QWidget;

// What every window that shows the shadow of another one has in common.

// Only where windows can be translucent and placed exactly.
bool canShowShadows();

// A window that only accompanies: it never takes the focus, nor a place in lists of windows.
void initShadowWindow(QWidget* shadow);

// The window manager leaves menus and the like alone, and their shadows with them.
bool isUnmanaged(const QWidget* window);

// To be called as the shadow shows: it shares the host's desktop and is minimised with it.
void joinHost(const QWidget* shadow, const QWidget* host);
