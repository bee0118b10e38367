#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

// Recognizes a finger that first rests and then moves.
class KxDragGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;
};
