#include "ui/windows/ShadowWindow.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPlacement.h"
#include "platform/desktop/WindowPositions.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/VuviZiProperties.h"

#include <QPainter>
#include <QWidget>
#include <QWindow>

bool canShowShadow(bool resizesHost)
{
    return platform::canPlaceWindows() && (resizesHost || !isPlainFrame());
}

bool isPlainFrame()
{
    return !platform::Compositing::isActive();
}

QRegion shadowRegion(const QRect& shadow, const QRect& host)
{
    const int width = scaled(3);
    return isPlainFrame() ? shadow & host.adjusted(-width, -width, width, width) : shadow;
}

void drawPlainFrame(QPainter* painter, const QRect& rect)
{
    painter->fillRect(rect, KDrawHelper::getColorFromTheme("NuvoShadowBorder", "frame", Qt::gray));
}

void initShadowWindow(QWidget* shadow)
{
    shadow->setWindowFlags(Qt::Tool | Qt::FramelessWindowHint | Qt::WindowDoesNotAcceptFocus);
    // Marks it for those who count widgets.
    shadow->setProperty(VuviZi::Prop_BorderWidget, true);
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

void prepareToShow(QWidget* shadow, const QWidget* host)
{
    if (isUnmanaged(host) != isUnmanaged(shadow))
        shadow->setWindowFlag(Qt::BypassWindowManagerHint, isUnmanaged(host));
    // It was minimised with its host. If it came back so, it would minimise the host again.
    shadow->setWindowState(Qt::WindowNoState);
}

void joinHost(const QWidget* shadow, const QWidget* host)
{
    shadow->windowHandle()->setTransientParent(host->window()->windowHandle());
    platform::leaveWindowList(*shadow->windowHandle());
    platform::trackPosition(host->window()->windowHandle());
}
