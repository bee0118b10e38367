#pragma once

#include "platform/Export.h"
#include "ui/gestures/INuvoGestureFilter.h"

// Stores the last touch gesture on a menu.
class CORVANE_PART_EXPORT NuvoMenuGestureFilter : public INuvoGestureFilter
{
public:
    int lastGesture() const { return m_lastGesture; }
    // Returns whether the mouse event is from a finger that is panning.
    bool isOfPan(const QEvent* mouseEvent) const;

    bool onUnifiedGesture(KxGesture* gesture) override;

private:
    int m_lastGesture = 0;
    int m_touchNumber = 0;
};
