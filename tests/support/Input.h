#pragma once

#include <QApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QPointer>
#include <QWidget>

namespace support {

// What the keyboard and the mouse do, sent to the widget itself.

// The text that the window system gives a key.
inline QString textOf(int key)
{
    return key == Qt::Key_Space ? " " : key == Qt::Key_Escape ? "\x1b" : "";
}

inline void press(QWidget* widget, int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier)
{
    const QPointer<QWidget> receiver = widget;
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent event(type, key, modifiers, textOf(key));
        if (receiver)
            QApplication::sendEvent(receiver, &event);
    }
}

// With the left button, which is held while the mouse moves.
inline void sendMouse(QWidget* widget, QEvent::Type type, const QPoint& position)
{
    QMouseEvent event(type, position, widget->mapToGlobal(position),
                      type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton,
                      type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton, Qt::NoModifier);
    QApplication::sendEvent(widget, &event);
}

} // namespace support
