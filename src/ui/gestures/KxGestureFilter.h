#pragma once

#include "platform/Export.h"

#include <QEvent>

class IKxGestureCoordinateTransformer;
class KxGesture;
class QWidget;

// Handles the gestures of a widget. Owned by the code that passes it to a sink.
class CORVANE_EXPORT KxGestureFilter
{
public:
    virtual ~KxGestureFilter();

    // Called for pans, drags and pinches. Set continueScroll to let the movement continue after the finger
    // has been lifted. The function is then called again for each frame.
    virtual bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll);
    // Called for taps.
    virtual bool onUnifiedGesture(KxGesture* gesture);

protected:
    // Sends a mouse event at the gesture's position to the gesture's capture widget. If `transformer` is
    // null, the position is relative to the target widget. Returns false if there is no capture widget,
    // nothing accepts the event, or the gesture is a pinch or heavy tap.
    static bool sendSynthesizedMouseEvent(KxGesture* gesture, QEvent::Type type,
                                          const IKxGestureCoordinateTransformer* transformer,
                                          Qt::MouseButton button, Qt::MouseButtons buttons,
                                          Qt::KeyboardModifiers modifiers);
    // Sends a mouse event at the gesture's position to `receiver` instead of the gesture's capture widget.
    static bool sendSynthesizedMouseEvent(QWidget* receiver, KxGesture* gesture, QEvent::Type type,
                                          const IKxGestureCoordinateTransformer* transformer,
                                          Qt::MouseButton button, Qt::MouseButtons buttons,
                                          Qt::KeyboardModifiers modifiers);
};
