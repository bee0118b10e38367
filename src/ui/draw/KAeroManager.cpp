/*
 * Reports whether windows are composited and which colour their frames have, and answers every
 * other request with a fixed result that means "unsupported", ignoring the arguments.
 */
#include "ui/draw/KAeroManager.h"

#include "platform/desktop/Compositing.h"

#include <QGuiApplication>
#include <QPalette>

bool KAeroManager::isCompositionEnabled()
{
    return platform::Compositing::isActive();
}

// With a compositing manager, windows can be translucent. No desktop supports the other effects in a common
// way.

bool KAeroManager::isSupportBlurWindow()
{
    return false;
}

bool KAeroManager::enableBlurBehindWindow(QWidget*, bool)
{
    return false;
}

bool KAeroManager::extendFrameIntoClientArea(QWidget*, int, int, int, int)
{
    return false;
}

// The other overload takes left, right, top, bottom, unlike the order in QMargins, so the values
// must not be passed in QMargins order.
bool KAeroManager::extendFrameIntoClientArea(QWidget* window, const QMargins& margins)
{
    return extendFrameIntoClientArea(window, margins.left(), margins.right(), margins.top(),
                                     margins.bottom());
}

QRect KAeroManager::getWindowSystemButtonRect(QWidget*)
{
    return QRect();
}

bool KAeroManager::enableRoundedRadiusWindow(QWidget*, bool, bool)
{
    return false;
}

void* KAeroManager::getSharedSurfaceHandle(WId)
{
    return nullptr;
}

bool KAeroManager::DwmDefWindowProc(void*, long*)
{
    return false;
}

// Uses the application palette's window colour, so the result changes with the palette.
QColor KAeroManager::colorizatinColor()
{
    return QGuiApplication::palette().color(QPalette::Window);
}
