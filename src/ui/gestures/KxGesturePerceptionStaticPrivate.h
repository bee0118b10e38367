#pragma once

#include "ui/gestures/KxGestureSink.h"

#include <QDeadlineTimer>
#include <QObject>

#include <vector>

class KxGestureSinkPrivate;

// Detects from the program's events whether the user works with touch or the mouse. Without touch support, it
// is always the mouse. Get it with perApplication().
class KxGesturePerceptionStaticPrivate : public QObject
{
public:
    explicit KxGesturePerceptionStaticPrivate(QObject* application);

    KxGestureSink::InputMode mode() const { return m_mode; }
    // Starts or stops notifying the sink of changes, depending on whether it needs them.
    void update(KxGestureSinkPrivate* sink);
    void remove(KxGestureSinkPrivate* sink);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void quit();
    void onInputModeChanged(KxGestureSink::InputMode oldMode, KxGestureSink::InputMode newMode);

    // The time after a touch during which the system still creates mouse events from it.
    QDeadlineTimer m_touchHold;
    bool m_isQuitting = false;
    KxGestureSink::InputMode m_mode = KxGestureSink::Mouse;
    std::vector<KxGestureSinkPrivate*> m_sinks;
};
