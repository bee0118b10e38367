#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

class KxQtDerivedPinchGesture;

// Recognizes two fingers, and decides whether they zoom or move together. The decision is valid until one of
// them is lifted.
class KxPinchGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;

private:
    Result move(KxQtDerivedPinchGesture* gesture, QObject* watched, const QTouchEvent* touch);
};
