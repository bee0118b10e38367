#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QPoint>
#include <QPointer>

#include <functional>

class QMouseEvent;
class QWidget;

// Tells of the mouse over a browser's widget; the page gets it all the same. Belongs to the web view.
class CORVANE_EXPORT PageMouse : public QObject
{
public:
    // What listeners know the messages by.
    enum Message : uint { Move = 0x200, LeftButtonDown = 0x201, LeftButtonUp = 0x202 };
    struct Event
    {
        Message message = Move;
        QPoint position; // in the widget
        QPoint positionOnScreen;
        bool isLeftButtonDown = false;

        uint wParam() const { return isLeftButtonDown ? 1 : 0; }
        uint lParam() const { return uint(quint16(position.x())) | uint(quint16(position.y())) << 16; }
    };

    // In place of the widget before; null follows none.
    void follow(QWidget* widget, std::function<void(const Event&)> listener);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    // Engines draw in a widget inside their own, which they may replace.
    void watch(QObject* widget);
    void tell(const QWidget* widget, const QMouseEvent& event);

    QPointer<QWidget> m_widget;
    std::function<void(const Event&)> m_listener;
};
