#pragma once

#include <QObject>
#include <QPointer>
#include <QWindow>

class QWidget;

// Controls the mouse events that Qt creates from touches that no widget accepts. If the touch turns out to be
// a gesture, such as scrolling, takeBack() releases the mouse button outside the widget and drops the other
// mouse events of this touch. Get it with perApplication().
class TouchPress : public QObject
{
public:
    explicit TouchPress(QObject* application);

    // Returns whether Qt or the system created the event from a finger.
    bool isOfTouch(const QEvent* mouseEvent) const;
    // Returns whether the event was created from a touch that the widget also gets as a gesture. Widgets in
    // popups only get mouse events, because Qt doesn't send them touches.
    bool repeatsGestures(const QWidget* widget, const QEvent* mouseEvent) const;

    // Returns the number of the current touch.
    int touchNumber() const { return m_touchNumber; }

    // Takes back the mouse events of the current touch. Does nothing in popups, which would close.
    void takeBack();
    bool isTakenBack() const { return m_isTakenBack; }
    // Returns whether a window sees the finger or pen as a pressed mouse button.
    bool isPressed() const { return m_pressedWindow; }

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QPointer<QWindow> m_pressedWindow;
    int m_touchNumber = 0;
    bool m_isTakenBack = false;
    // Whether the touch is from a pen. Its mouse events look like a finger's, but it has no gestures.
    bool m_isPen = false;
};
