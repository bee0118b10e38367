#pragma once

#include "ui/gestures/KxGestureFilter.h"

#include <functional>
#include <memory>

class KxGestureSinkCoordMappingStrategy;
class KxGestureSinkPrivate;

// Turns the touches of one widget into gestures and offers them to a filter. The widget owns it and hands it
// the events that it gets. Touch has to be told of at the start of the program: see registerRecognizers.
class CORVANE_EXPORT KxGestureSink
{
public:
    enum InputMode { Mouse, Touch };
    using InputModeChangedNotifier = std::function<void(int oldMode, int newMode)>;

    explicit KxGestureSink(QWidget* widget);
    virtual ~KxGestureSink();
    Q_DISABLE_COPY(KxGestureSink)

    // Called once, after the application object is there and before anybody registers a recognizer with Qt.
    static void registerRecognizers();
    static bool isTouchEnabled(); // false until the recognizers are registered

    // Types are KxGesture::Type, or-ed; they replace those of the last call.
    void enableGesture(int types, Qt::GestureFlags flags = Qt::GestureFlags());
    void disableGesture(int types);

    // Not owned. Unset it before it goes.
    KxGestureFilter* filter() const;
    void setFilter(KxGestureFilter* filter);
    // Owned from here on.
    void setCoordMappingStrategy(KxGestureSinkCoordMappingStrategy* strategy);

    // Takes every event of the widget; true when the widget is to accept it and do no more.
    bool processTouchEvents(QEvent* event);
    // Ends what still runs out.
    void stopAutoScroll();

    // Switches the widget's hover look off while the user works with touch.
    bool autoIgnoreHoverState() const;
    void setAutoIgnoreHoverState(bool ignore);
    void setInputModeChangedNotifier(InputModeChangedNotifier notifier);
    InputMode currentInputMode() const;

    // Properties of single widgets, which the widgets themselves and the style heed.
    static void setIgnoreHoverState(QObject* object, bool ignore);
    static bool ignoreHoverState(const QObject* object);
    static void setIgnoreSystemSynthesizedMouseEvent(QObject* object, bool ignore);
    static bool ignoreSystemSynthesizedMouseEvent(const QObject* object);
    // Without effect.
    static void setIgnoreSynthesizedMouseMoveForHoverState(QObject* object, bool ignore);
    static bool ignoreSynthesizedMouseMoveForHoverState(const QObject* object);

private:
    friend class KxTapToMouseFilter;

    const std::unique_ptr<KxGestureSinkPrivate> d;
};
