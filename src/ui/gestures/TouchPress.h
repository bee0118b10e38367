#pragma once

#include <QObject>
#include <QPointer>
#include <QWindow>

// Where no widget takes a touch, Qt makes mouse events of it, so a finger that scrolls would also press what
// lies below. Who makes something else of the touch takes the press back: the widget then sees the button
// released outside of it, and no more of this touch. One for the application (perApplication).
class TouchPress : public QObject
{
public:
    explicit TouchPress(QObject* application);

    // Until the next touch begins. A popup keeps its mouse events: it would close.
    void takeBack();

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QPointer<QWindow> m_pressedWindow;
    bool m_isTakenBack = false;
};
