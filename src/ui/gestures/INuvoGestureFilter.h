#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidget>

class KxGesture;

// A filter that gets the gestures of a widget before the toolkit handles them.
class CORVANE_EXPORT INuvoGestureFilter
{
public:
    virtual ~INuvoGestureFilter();

    // Return true to withhold the gesture from the toolkit.
    virtual bool onUnifiedGesture(KxGesture* gesture) = 0;
    // Called before a long press becomes a right click. To prevent the click, set `result` to 1 and return
    // true.
    virtual bool handleQuerySystemGestureStatusEvent(const QPoint& screenPosition, long* result) const;
};

// Prevents long presses from becoming right clicks in some places.
class CORVANE_EXPORT NuvoSystemPressAndHoldGestureBlocker : public INuvoGestureFilter
{
public:
    bool handleQuerySystemGestureStatusEvent(const QPoint& screenPosition, long* result) const override;
    virtual bool shouldBlock(const QPoint& screenPosition) const = 0;
};

// Prevents long presses from becoming right clicks in a widget.
class CORVANE_EXPORT NuvoSystemPressAndHoldGestureDefaultBlocker : public NuvoSystemPressAndHoldGestureBlocker
{
public:
    explicit NuvoSystemPressAndHoldGestureDefaultBlocker(QWidget* widget);

    bool onUnifiedGesture(KxGesture* gesture) override;
    bool shouldBlock(const QPoint& screenPosition) const override;

private:
    const QPointer<QWidget> m_widget;
};
