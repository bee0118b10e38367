#pragma once

#include "ui/gestures/KxGestureFilter.h"

#include <functional>
#include <memory>

class KxGestureSinkCoordMappingStrategy;
class KxGestureSinkPrivate;

// Recognizes gestures in the touches of a widget and passes them to a filter. Owned by the widget, which
// passes its events to it. The program must call registerRecognizers() when it starts.
class CORVANE_EXPORT KxGestureSink
{
public:
    enum InputMode { Mouse, Touch };
    using InputModeChangedNotifier = std::function<void(int oldMode, int newMode)>;

    explicit KxGestureSink(QWidget* widget);
    virtual ~KxGestureSink();
    Q_DISABLE_COPY(KxGestureSink)

    // Call once, after creating the application object and before registering other recognizers with Qt.
    static void registerRecognizers();
    static bool isTouchEnabled(); // false until the recognizers are registered

    // Sets the gestures to recognize, a combination of KxGesture::Type.
    void enableGesture(int types, Qt::GestureFlags flags = Qt::GestureFlags());
    void disableGesture(int types);

    // Returns the filter, or null.
    KxGestureFilter* filter() const;
    // Sets the filter. Doesn't take ownership. Call with null before deleting it.
    void setFilter(KxGestureFilter* filter);
    // Takes ownership of `strategy`.
    void setCoordMappingStrategy(KxGestureSinkCoordMappingStrategy* strategy);

    // Call with every event of the widget. Returns true if the widget must accept the event and not handle
    // it.
    bool processTouchEvents(QEvent* event);
    // Stops a movement that continues after the finger has been lifted.
    void stopAutoScroll();

    // Returns whether the widget's hover look is off while the user works with touch.
    bool autoIgnoreHoverState() const;
    void setAutoIgnoreHoverState(bool ignore);
    void setInputModeChangedNotifier(InputModeChangedNotifier notifier);
    InputMode currentInputMode() const;

public: // Properties of single widgets, which these and the style respect
    static void setIgnoreHoverState(QObject* object, bool ignore);
    static bool ignoreHoverState(const QObject* object);
    static void setIgnoreSystemSynthesizedMouseEvent(QObject* object, bool ignore);
    static bool ignoreSystemSynthesizedMouseEvent(const QObject* object);
    // Has no effect.
    static void setIgnoreSynthesizedMouseMoveForHoverState(QObject* object, bool ignore);
    static bool ignoreSynthesizedMouseMoveForHoverState(const QObject* object);

private:
    friend class KxTapToMouseFilter;

    const std::unique_ptr<KxGestureSinkPrivate> d;
};
