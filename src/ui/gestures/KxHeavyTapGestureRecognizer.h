#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

// Recognizes a finger that doesn't move and is lifted soon or held for a moment.
class KxHeavyTapGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;
};
