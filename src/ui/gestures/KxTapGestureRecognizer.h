#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

class KxQtDerivedTapGesture;

// Recognizes one to three taps at the same position.
class KxTapGestureRecognizer : public KxGestureRecognizer
{
public:
    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;

private:
    Result begin(KxQtDerivedTapGesture* gesture, const QTouchEvent::TouchPoint& point);
    Result end(KxQtDerivedTapGesture* gesture);

    // Set if a new sequence has begun. The end of the previous one must not reset it.
    bool m_skipsNextReset = false;
};
