/*
 * Combines the filter and its sink in one object, and offers two functions that create and install
 * it. GestureToMouseHelper() watches one widget and passes the remaining gestures to a callback,
 * while GlobalGestureToMouseHelper() watches the application object.
 */
#include "ui/gestures/KxTapToMouseSinkFilter.h"

#include "ui/gestures/KxGesture.h"

#include <QCoreApplication>

namespace {

class KxTapToMouseSinkFilterEx : public KxTapToMouseSinkFilter
{
public:
    KxTapToMouseSinkFilterEx(QWidget* widget, ProcessFlags flags, GestureHelperCallback callback)
        : KxTapToMouseSinkFilter(widget, PostEvents, flags)
        , m_callback(callback)
    {}

protected:
    using KxTapToMouseSinkFilter::onUnprocessedGesture;
    bool onUnprocessedGesture(KxGesture* gesture) override
    {
        // Without a callback, the gesture counts as not handled.
        return m_callback && m_callback({widget(), gesture, this});
    }

private:
    const GestureHelperCallback m_callback;
};

class KxTapToMouseSinkGlobalFilter : public KxTapToMouseSinkFilter
{
public:
    using KxTapToMouseSinkFilter::KxTapToMouseSinkFilter;

    void install(int gestureTypes) override
    {
        // installOn() makes the same check, but enableGesture() must be skipped too.
        if (!isTouchEnabled())
            return;
        installOn(QCoreApplication::instance());
        enableGesture(gestureTypes);
    }
};

// Without the added types, the flags would have no gestures to work on. For example, gestureTypes
// 0 with both flags becomes Tap | TapAndHold. ProcessDoubleTap adds nothing.
int withProcessed(int gestureTypes, KxTapToMouseFilter::ProcessFlags flags)
{
    if (flags.testFlag(KxTapToMouseFilter::ProcessTap))
        gestureTypes |= KxGesture::Tap;
    if (flags.testFlag(KxTapToMouseFilter::ProcessTapAndHold))
        gestureTypes |= KxGesture::TapAndHold;
    return gestureTypes;
}

} // namespace

// The sink base is constructed after the filter base, which therefore may store the pointer but
// not use it yet.
KxTapToMouseSinkFilter::KxTapToMouseSinkFilter(QWidget* widget, MouseSimMethod method, ProcessFlags flags)
    : KxTapToMouseFilter(widget, this, method, flags)
    , KxGestureSink(widget)
{}

KxTapToMouseSinkFilter::~KxTapToMouseSinkFilter()
{
    // The sink base is destroyed before the filter base, whose destructor would be too late to
    // detach from it.
    releaseSink();
}

KxTapToMouseSinkFilter* GestureToMouseHelper(QWidget* widget, KxTapToMouseFilter::ProcessFlags flags,
                                             int gestureTypes, GestureHelperCallback callback)
{
    auto* const filter = new KxTapToMouseSinkFilterEx(widget, flags, callback);
    static_cast<KxTapToMouseFilter*>(filter)->install(withProcessed(gestureTypes, flags));
    return filter;
}

KxTapToMouseSinkFilter* GlobalGestureToMouseHelper(QWidget* widget, KxTapToMouseFilter::MouseSimMethod method,
                                                   KxTapToMouseFilter::ProcessFlags flags, int gestureTypes)
{
    auto* const filter = new KxTapToMouseSinkGlobalFilter(widget, method, flags);
    filter->install(withProcessed(gestureTypes, flags));
    return filter;
}
