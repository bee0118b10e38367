#pragma once

#include <QObject>
#include <QPointer>
#include <QWindow>

class QWidget;

// Where no widget takes a touch, Qt makes mouse events of it, so a finger that scrolls would also press what
// lies below. Who makes something else of the touch takes the press back: the widget then sees the button
// released outside of it, and no more of this touch. One for the application (perApplication).
class TouchPress : public QObject
{
public:
    explicit TouchPress(QObject* application);

    // Whether Qt or the system made it of a finger.
    bool isOfTouch(const QEvent* mouseEvent) const;
    // Such an event that only repeats what the widget's gestures do. Widgets inside of a popup get no touches
    // from Qt, and with them no gestures: the mouse is all that they have.
    bool repeatsGestures(const QWidget* widget, const QEvent* mouseEvent) const;

    // Counts the touches, so that one can be told from the next.
    int touchNumber() const { return m_touchNumber; }

    // Until the next touch begins. A popup keeps its mouse events: it would close.
    void takeBack();
    bool isTakenBack() const { return m_isTakenBack; }
    // Returns whether a window sees the finger or pen as a pressed mouse button.
    bool isPressed() const { return m_pressedWindow; }

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QPointer<QWindow> m_pressedWindow;
    int m_touchNumber = 0;
    bool m_isTakenBack = false;
    // Its mouse events look like a finger's, but no gestures come with them.
    bool m_isPen = false;
};
