#pragma once

#include "platform/Export.h"

#include <QPointer>
#include <QWidget>

class KxGesture;

// Sees the gestures of a widget before the toolkit does what it does with them.
class CORVANE_EXPORT INuvoGestureFilter
{
public:
    virtual ~INuvoGestureFilter();

    // True takes the gesture away.
    virtual bool onUnifiedGesture(KxGesture* gesture) = 0;
    // A long press there is about to become a right click; true with a result of 1 prevents it.
    virtual bool handleQuerySystemGestureStatusEvent(const QPoint& screenPosition, long* result) const;
};

// Keeps long presses from becoming right clicks in some place.
class CORVANE_EXPORT NuvoSystemPressAndHoldGestureBlocker : public INuvoGestureFilter
{
public:
    bool handleQuerySystemGestureStatusEvent(const QPoint& screenPosition, long* result) const override;
    virtual bool shouldBlock(const QPoint& screenPosition) const = 0;
};

// In a widget.
class CORVANE_EXPORT NuvoSystemPressAndHoldGestureDefaultBlocker : public NuvoSystemPressAndHoldGestureBlocker
{
public:
    explicit NuvoSystemPressAndHoldGestureDefaultBlocker(QWidget* widget);

    bool onUnifiedGesture(KxGesture* gesture) override;
    bool shouldBlock(const QPoint& screenPosition) const override;

private:
    const QPointer<QWidget> m_widget;
};
