#include "ui/draw/KAeroManager.h"

#include "platform/desktop/Compositing.h"

#include <QGuiApplication>
#include <QPalette>

bool KAeroManager::isCompositionEnabled()
{
    return platform::Compositing::isActive();
}

// A compositing manager blends windows. None offers the rest in a way that all desktops share.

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

QColor KAeroManager::colorizatinColor()
{
    return QGuiApplication::palette().color(QPalette::Window);
}
