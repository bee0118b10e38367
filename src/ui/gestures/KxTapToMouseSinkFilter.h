#pragma once

#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/KxTapToMouseFilter.h"

// A KxTapToMouseFilter with its own sink. Owned by the widget.
class CORVANE_EXPORT KxTapToMouseSinkFilter : public KxTapToMouseFilter, public KxGestureSink
{
public:
    KxTapToMouseSinkFilter(QWidget* widget, MouseSimMethod method, ProcessFlags flags);
    ~KxTapToMouseSinkFilter() override;
};

struct GestureHelperCallbackArgs
{
    QWidget* widget;
    KxGesture* gesture;
    KxTapToMouseSinkFilter* filter;
};
// Called for gestures that don't become mouse events. Return true if the gesture has been handled.
using GestureHelperCallback = bool (*)(const GestureHelperCallbackArgs& arguments);

// Makes the widget usable with fingers. gestureTypes is a combination of KxGesture::Type. The types that
// flags need are added automatically.
CORVANE_EXPORT KxTapToMouseSinkFilter* GestureToMouseHelper(QWidget* widget,
                                                            KxTapToMouseFilter::ProcessFlags flags,
                                                            int gestureTypes = 0,
                                                            GestureHelperCallback callback = nullptr);
// Handles the gestures of all widgets of the program, like GestureToMouseHelper().
CORVANE_EXPORT KxTapToMouseSinkFilter* GlobalGestureToMouseHelper(QWidget* widget,
                                                                  KxTapToMouseFilter::MouseSimMethod method,
                                                                  KxTapToMouseFilter::ProcessFlags flags,
                                                                  int gestureTypes = 0);
