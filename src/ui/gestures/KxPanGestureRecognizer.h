/*
 * Declares a recognizer without fields of its own, as a touch's state is in the gesture from
 * create.
 */
#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

// Recognizes a finger that moves immediately.
class KxPanGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;
};
