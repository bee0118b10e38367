#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

class KxQtDerivedTapGesture;

// One to three taps in a row at one place.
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

    // A sequence that began just now outlives the end of the one before it.
    bool m_skipsNextReset = false;
};
