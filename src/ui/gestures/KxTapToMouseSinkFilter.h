#pragma once

#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/KxTapToMouseFilter.h"

// A filter with its own sink. The widget owns it.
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
// Gets the gestures that don't become mouse events; true when it handled one.
using GestureHelperCallback = bool (*)(const GestureHelperCallbackArgs& arguments);

// Lets the widget be used with fingers. Types are KxGesture::Type, or-ed; those that the flags need come
// along.
CORVANE_EXPORT KxTapToMouseSinkFilter* GestureToMouseHelper(QWidget* widget,
                                                            KxTapToMouseFilter::ProcessFlags flags,
                                                            int gestureTypes = 0,
                                                            GestureHelperCallback callback = nullptr);
// The same for gestures that any widget of the program gets.
CORVANE_EXPORT KxTapToMouseSinkFilter* GlobalGestureToMouseHelper(QWidget* widget,
                                                                  KxTapToMouseFilter::MouseSimMethod method,
                                                                  KxTapToMouseFilter::ProcessFlags flags,
                                                                  int gestureTypes = 0);
