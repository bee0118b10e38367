/*
 * Contains the default answers of gesture filters: long presses become right clicks except where
 * shouldBlock() returns true.
 */
#include "ui/gestures/INuvoGestureFilter.h"

INuvoGestureFilter::~INuvoGestureFilter() = default;

bool INuvoGestureFilter::handleQuerySystemGestureStatusEvent(const QPoint&, long*) const
{
    return false;
}

bool NuvoSystemPressAndHoldGestureBlocker::handleQuerySystemGestureStatusEvent(const QPoint& screenPosition,
                                                                               long* result) const
{
    // Leaves `result` untouched, as it counts only together with true.
    if (!shouldBlock(screenPosition))
        return false;
    *result = 1;
    return true;
}

NuvoSystemPressAndHoldGestureDefaultBlocker::NuvoSystemPressAndHoldGestureDefaultBlocker(QWidget* widget)
    : m_widget(widget)
{}

bool NuvoSystemPressAndHoldGestureDefaultBlocker::onUnifiedGesture(KxGesture*)
{
    return false;
}

bool NuvoSystemPressAndHoldGestureDefaultBlocker::shouldBlock(const QPoint& screenPosition) const
{
    // The widget's rect() starts at 0, 0, so the screen position is converted first. Once the
    // widget is deleted, nothing is blocked.
    return m_widget && m_widget->rect().contains(m_widget->mapFromGlobal(screenPosition));
}
