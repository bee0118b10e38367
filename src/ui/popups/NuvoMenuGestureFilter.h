#pragma once

#include "ui/gestures/INuvoGestureFilter.h"
#include "ui/gestures/KxGesture.h"

// Remembers what the finger did on a menu last.
class NuvoMenuGestureFilter : public INuvoGestureFilter
{
public:
    int lastGesture() const { return m_lastGesture; }
    // A new touch begins.
    void forget() { m_lastGesture = 0; }

    bool onUnifiedGesture(KxGesture* gesture) override
    {
        if (gesture->state() == KxGesture::Started || gesture->state() == KxGesture::Finished)
            m_lastGesture = gesture->type();
        return false;
    }

private:
    int m_lastGesture = 0;
};
