#pragma once

#include "platform/Export.h"

#include <QEvent>

class IKxGestureCoordinateTransformer;
class KxGesture;
class QWidget;

// Decides what the gestures of a widget do. Whoever gives it to a sink owns it.
class CORVANE_EXPORT KxGestureFilter
{
public:
    virtual ~KxGestureFilter();

    // For pans, drags and pinches: with continueScroll the movement runs out after the finger has left. Each
    // frame of that asks again.
    virtual bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll);
    // For taps.
    virtual bool onUnifiedGesture(KxGesture* gesture);

protected:
    // Sends a mouse event at the gesture's place to the widget that has the gesture, or to the receiver.
    // False when there is none, when nobody accepted it, and for pinches and heavy taps. Without a
    // transformer the gesture's position counts in its target.
    static bool sendSynthesizedMouseEvent(KxGesture* gesture, QEvent::Type type,
                                          const IKxGestureCoordinateTransformer* transformer,
                                          Qt::MouseButton button, Qt::MouseButtons buttons,
                                          Qt::KeyboardModifiers modifiers);
    static bool sendSynthesizedMouseEvent(QWidget* receiver, KxGesture* gesture, QEvent::Type type,
                                          const IKxGestureCoordinateTransformer* transformer,
                                          Qt::MouseButton button, Qt::MouseButtons buttons,
                                          Qt::KeyboardModifiers modifiers);
};
