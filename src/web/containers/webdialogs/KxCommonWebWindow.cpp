/*
 * Turns the draggable web widget into a frameless top-level window with a window menu of its own.
 * A right-click arrives either through the web view's beforeContextMenu signal or through
 * contextMenuEvent(). Both paths test the point against the title bar rectangle and end in
 * showSystemMenu(), whose entries run queued on this window.
 */
#include "web/containers/webdialogs/KxCommonWebWindow.h"

#include "platform/desktop/WindowPlacement.h"
#include "ui/popups/NuvoMenu.h"
#include "web/containers/KxWebViewContainer.h"

#include <QContextMenuEvent>
#include <QGuiApplication>
#include <QScreen>

namespace corvane {

KxCommonWebWindow::KxCommonWebWindow(QWidget* parent, bool resizable, bool closeButtonVisible,
                                     int shadowWidth)
    : KxCommonWebDragableWidget(parent, resizable, closeButtonVisible, shadowWidth)
{
    setWindowFlags(Qt::Window | Qt::FramelessWindowHint);
}

void KxCommonWebWindow::initWebView()
{
    KxCommonWebDragableWidget::initWebView();
    KxWebViewContainer* const view = getWebview();
    view->enableContextMenu();
    connect(view, &KxWebViewContainer::beforeContextMenu, this,
            [this](const KxWebViewContextParams& place, KxWebViewContextModel& model) {
                // The engine's entries are removed over the whole page, so a right-click outside
                // the title area shows no menu.
                model.clear();
                // The call is queued so that the menu opens after the engine's callback has
                // returned. The lambda copies `place`, because the reference would be invalid by
                // then.
                if (getTitleBarRect().contains(place.position))
                    QMetaObject::invokeMethod(
                        this, [=] { showSystemMenu(mapToGlobal(place.position)); }, Qt::QueuedConnection);
            });
}

void KxCommonWebWindow::contextMenuEvent(QContextMenuEvent* event)
{
    if (getTitleBarRect().contains(event->pos()))
        showSystemMenu(event->globalPos());
}

void KxCommonWebWindow::showSystemMenu(const QPoint& position)
{
    // The page may close the window while the menu is open.
    auto* const menu = new NuvoMenu(this, NuvoMenu::WindowDropShadow);
    // popup() returns at once, so the menu lives on the heap and deletes itself when it closes.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const auto add = [&](const QString& text, bool isPossible, auto action) {
        QAction* const entry = menu->addAction(text);
        entry->setEnabled(isPossible);
        // The action runs after the menu has released the mouse and the keyboard.
        connect(entry, &QAction::triggered, this, action, Qt::QueuedConnection);
        return entry;
    };
    const bool isMaximized = this->isMaximized();
    // A maximised window can't be moved or resized, so Restore, Minimize and Close are what
    // remains enabled for it.
    const bool isMovable = !isMaximized && platform::canMoveByKeys();
    add(tr("Restore"), isMaximized, [this] { showNormal(); });
    add(tr("Move"), isMovable, [this] { platform::startMovingByKeys(*windowHandle()); });
    add(tr("Size"), isMovable, [this] { platform::startResizingByKeys(*windowHandle()); });
    add(tr("Minimize"), true, [this] { showMinimized(); });
    add(tr("Maximize"), !isMaximized, [this] { showMaximized(); });
    menu->addSeparator();
    menu->setDefaultAction(add(tr("Close"), true, [this] { closeWindow(ButtonClose); }));
    menu->popup(position);
}

QRect getMonitorWorkArea(const QWidget* widget)
{
    // The centre decides for a window that spans two screens. If the centre is on no screen, for
    // example after dragging the window mostly off the desktop, the screen that Qt assigns to the
    // widget is used.
    const QScreen* const screen = QGuiApplication::screenAt(widget->geometry().center());
    return (screen ? screen : widget->screen())->availableGeometry();
}

} // namespace corvane

#include "moc_KxCommonWebWindow.cpp"
