#include "apps/centre/WindowPlace.h"

#include "platform/desktop/WindowPlacement.h"
#include "platform/desktop/WindowPositions.h"
#include "ui/windows/WindowMoving.h"

#include <QCursor>
#include <QGuiApplication>
#include <QMouseEvent>
#include <QScreen>
#include <QWidget>

void placeWindow(QWidget* window, const QPoint& middle, const QRect& area)
{
    if (!platform::canPlaceWindows())
        return;
    const QSize size = window->frameSize();
    const QPoint last = area.bottomRight() - QPoint(size.width() - 1, size.height() - 1);
    const QPoint wanted = middle - QPoint(size.width() / 2, size.height() / 2);
    window->move(qMax(area.left(), qMin(wanted.x(), last.x())), qMax(area.top(), qMin(wanted.y(), last.y())));
}

void placeOver(QWidget* window, const QWidget* reference)
{
    const QWidget* const host = reference ? reference->window() : nullptr;
    if (host && host != window)
        return placeWindow(window, host->mapToGlobal(host->rect().center()),
                           host->screen()->availableGeometry());
    const QScreen* const screen = QGuiApplication::screenAt(QCursor::pos());
    const QRect area = (screen ? screen : window->screen())->availableGeometry();
    placeWindow(window, area.center(), area);
}

void dragWindow(QWidget* window, WindowMoving& moving, const QMouseEvent& event)
{
    if (event.type() != QEvent::MouseButtonPress) {
        if (const auto place = moving.follow(event))
            window->move(*place);
    } else if (window->isWindow() && event.button() == Qt::LeftButton) {
        // Otherwise, the window could jump, because its position in Qt is wrong.
        platform::trackPosition(window->windowHandle());
        moving.start(window, event.globalPos());
    }
}
