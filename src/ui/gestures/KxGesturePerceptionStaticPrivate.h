#pragma once

#include "ui/gestures/KxGestureSink.h"

#include <QDeadlineTimer>
#include <QObject>

#include <vector>

class KxGestureSinkPrivate;

// Whether the user works with touch or with the mouse, told by the events of the whole program. One for the
// application (perApplication); without touch support it is always the mouse.
class KxGesturePerceptionStaticPrivate : public QObject
{
public:
    explicit KxGesturePerceptionStaticPrivate(QObject* application);

    KxGestureSink::InputMode mode() const { return m_mode; }
    // Tells the sink of changes from here on when it wants to know, and no more otherwise.
    void update(KxGestureSinkPrivate* sink);
    void remove(KxGestureSinkPrivate* sink);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void quit();
    void onInputModeChanged(KxGestureSink::InputMode oldMode, KxGestureSink::InputMode newMode);

    // The system still makes mouse events of a touch for a moment.
    QDeadlineTimer m_touchHold;
    bool m_isQuitting = false;
    KxGestureSink::InputMode m_mode = KxGestureSink::Mouse;
    std::vector<KxGestureSinkPrivate*> m_sinks;
};
