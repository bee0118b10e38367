#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

// A finger that rests first and moves then.
class KxDragGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;
};
