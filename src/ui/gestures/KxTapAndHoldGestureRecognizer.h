#pragma once

#include "ui/gestures/KxGestureRecognizer.h"

#include <QPointer>

#include <memory>

class KxGestureRippleEffectWindow;
class KxQtDerivedTapAndHoldGesture;
class NativeEventFilter;

// Recognizes a finger that rests and is lifted at the same position. A ripple shows that it has rested long
// enough.
class KxTapAndHoldGestureRecognizer : public KxGestureRecognizer
{
public:
    KxTapAndHoldGestureRecognizer();
    ~KxTapAndHoldGestureRecognizer() override;

    QGesture* create(QObject* target) override;
    void reset(QGesture* gesture) override;

    // Hides the ripple, which cancels the gesture. Returns false if there is no ripple.
    bool giveUpRipple();

protected:
    Result recognizeGesture(QGesture* gesture, QObject* watched, QEvent* event) override;

private:
    void showRipple(KxQtDerivedTapAndHoldGesture* gesture);
    Result begin(KxQtDerivedTapAndHoldGesture* gesture, QObject* watched, const QTouchEvent* touch);
    Result move(KxQtDerivedTapAndHoldGesture* gesture, const QTouchEvent* touch);
    Result end(KxQtDerivedTapAndHoldGesture* gesture);

    QPointer<KxGestureRippleEffectWindow> m_ripple;
    bool m_isRippleShown = false;
    const std::unique_ptr<NativeEventFilter> m_longPress;
};
