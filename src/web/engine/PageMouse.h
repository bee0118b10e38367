#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPoint>
#include <QPointer>

#include <functional>

class QMouseEvent;
class QWidget;

// Reports mouse events over a browser's widget, which the page gets as well, except movements that move the
// window. Owned by the web view.
class CORVANE_EXPORT PageMouse : public QObject
{
public:
    // The message numbers that listeners get.
    enum Message : uint { Move = 0x200, LeftButtonDown = 0x201, LeftButtonUp = 0x202 };
    // The name of a web view's property that is true if the left button was last pressed where dragging moves
    // the window.
    static constexpr char MovesWindow[] = "movesWindow";
    struct Event
    {
        Message message = Move;
        QPoint position; // in the widget
        QPoint positionOnScreen;
        bool isLeftButtonDown = false;

        uint wParam() const { return isLeftButtonDown ? 1 : 0; }
        uint lParam() const { return uint(quint16(position.x())) | uint(quint16(position.y())) << 16; }
    };

    // Calls `listener` for the mouse events over `widget`, instead of the previous one. If `widget` is null,
    // reports nothing.
    void follow(QWidget* widget, std::function<void(const Event&)> listener);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    // Also watches the child widgets, because the engine draws in one of them and may replace it.
    void watch(QObject* widget);
    bool tell(const QWidget* widget, const QMouseEvent& event);

    QPointer<QWidget> m_widget;
    std::function<void(const Event&)> m_listener;
};
