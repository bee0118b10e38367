#include "ui/windows/ContainerWindow.h"

#include <QWidget>

namespace corvane {

namespace {

// Restores the window so that the mouse remains at about the same place of the title bar and the window on
// its screen.
void restoreUnderMouse(QWidget* window, int mouse)
{
    const QPoint corner = window->pos();
    const int maximizedWidth = window->frameGeometry().width();
    // The desktop may restore the window later.
    const int width = window->normalGeometry().width();
    const int half = width / 2;
    const int place = mouse - corner.x();
    const bool isFarRight = maximizedWidth - place < half;
    const int left = place < half ? 0 : isFarRight ? maximizedWidth - width : place - half;
    window->setWindowState(window->windowState() & ~Qt::WindowMaximized);
    window->move(corner + QPoint(left, 0));
}

} // namespace

QWidget* containerWindowOf(QWidget* widget)
{
    const auto isInside = [](const QWidget& each) {
        return !each.isWindow() || (each.parentWidget() && each.property(SubOwnedWindowFlag).toBool());
    };
    while (widget && isInside(*widget))
        widget = widget->parentWidget();
    return widget;
}

void moveContainerWindow(QWidget* widget, const QPoint& distance, const QPoint& mouse)
{
    QWidget* const window = containerWindowOf(widget);
    if (!window)
        return;
    if (window->isMaximized())
        restoreUnderMouse(window, mouse.x());
    else
        window->move(window->pos() + distance);
}

} // namespace corvane
