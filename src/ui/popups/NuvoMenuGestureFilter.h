#pragma once

#include "ui/gestures/INuvoGestureFilter.h"

// Remembers what the finger did on a menu last.
class NuvoMenuGestureFilter : public INuvoGestureFilter
{
public:
    int lastGesture() const { return m_lastGesture; }
    // The mouse event comes from a finger that pans right now.
    bool isOfPan(const QEvent* mouseEvent) const;

    bool onUnifiedGesture(KxGesture* gesture) override;

private:
    int m_lastGesture = 0;
    int m_touchNumber = 0;
};
