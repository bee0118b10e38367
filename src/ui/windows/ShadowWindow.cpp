#include "ui/windows/ShadowWindow.h"

#include "platform/Compositing.h"
#include "platform/WindowPlacement.h"

#include <QWidget>
#include <QWindow>

bool canShowShadows()
{
    return platform::canPlaceWindows() && platform::Compositing::isActive();
}

void initShadowWindow(QWidget* shadow)
{
    shadow->setWindowFlags(Qt::Tool | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus);
    // Marks it for those who count widgets.
    shadow->setProperty("BorderWidget", true);
    shadow->setAttribute(Qt::WA_TranslucentBackground);
    shadow->setAttribute(Qt::WA_ShowWithoutActivating);
    shadow->setMouseTracking(true);
    shadow->setFocusPolicy(Qt::NoFocus);
}

bool isUnmanaged(const QWidget* window)
{
    const Qt::WindowType type = window->window()->windowType();
    return type == Qt::Popup || type == Qt::ToolTip ||
           window->window()->windowFlags() & Qt::BypassWindowManagerHint;
}

void joinHost(const QWidget* shadow, const QWidget* host)
{
    shadow->windowHandle()->setTransientParent(host->window()->windowHandle());
}
