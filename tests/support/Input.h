#pragma once

#include <QApplication>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QPointer>
#include <QWidget>

namespace support {

// Functions that send keys and mouse events to a widget.

// Returns the text that the window system adds to a key event.
inline QString textOf(int key)
{
    return key == Qt::Key_Space ? " " : key == Qt::Key_Escape ? "\x1b" : "";
}

// Sends a press and a release, before which a key that is held repeats both.
inline void press(QWidget* widget, int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier, int repeats = 0)
{
    const QPointer<QWidget> receiver = widget;
    const auto send = [&](QEvent::Type type, bool isRepeat) {
        QKeyEvent event(type, key, modifiers, textOf(key), isRepeat);
        if (receiver)
            QApplication::sendEvent(receiver, &event);
    };
    send(QEvent::KeyPress, false);
    for (int repeat = 0; repeat < repeats; ++repeat) {
        send(QEvent::KeyRelease, true);
        send(QEvent::KeyPress, true);
    }
    send(QEvent::KeyRelease, false);
}

inline void hold(QWidget* widget, int key)
{
    press(widget, key, Qt::NoModifier, 3);
}

// Types a text letter by letter.
inline void type(QWidget* widget, const QString& text)
{
    for (const QChar letter : text) {
        QKeyEvent event(QEvent::KeyPress, letter == '\n' ? Qt::Key_Return : 0, Qt::NoModifier, letter);
        QApplication::sendEvent(widget, &event);
    }
}

// Sends an event of a mouse button, which is held while the mouse moves.
inline void sendMouse(QWidget* widget, QEvent::Type type, const QPoint& position,
                      Qt::MouseButton button = Qt::LeftButton, Qt::KeyboardModifiers modifiers = {})
{
    QMouseEvent event(type, position, widget->mapToGlobal(position),
                      type == QEvent::MouseMove ? Qt::NoButton : button,
                      type == QEvent::MouseButtonRelease ? Qt::NoButton : button, modifiers);
    QApplication::sendEvent(widget, &event);
}

// Presses and releases a mouse button.
inline void click(QWidget* widget, const QPoint& position, Qt::MouseButton button = Qt::LeftButton,
                  Qt::KeyboardModifiers modifiers = {})
{
    const QPointer<QWidget> pressed = widget;
    sendMouse(widget, QEvent::MouseButtonPress, position, button, modifiers);
    if (pressed)
        sendMouse(widget, QEvent::MouseButtonRelease, position, button, modifiers);
}
inline void click(QWidget* widget)
{
    click(widget, widget->rect().center());
}

} // namespace support
