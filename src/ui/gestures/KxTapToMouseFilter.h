#pragma once

#include "ui/gestures/KxGestureFilter.h"

#include <QObject>
#include <QPointer>
#include <QWidget>

class KxGestureSink;
class KxGestureSinkPrivate;

// Makes a widget that only handles the mouse usable with fingers: a tap clicks, a second one double-clicks,
// and a long press opens the context menu.
class CORVANE_EXPORT KxTapToMouseFilter : public QObject, public KxGestureFilter
{
    Q_OBJECT

public:
    enum Mode { DefaultMode };
    enum MouseSimMethod {
        PostEvents,
        NotifyAtOnce // immediately, without a context menu
    };
    enum ProcessFlag { ProcessTap = 1, ProcessTapAndHold = 2, ProcessDoubleTap = 4 };
    Q_DECLARE_FLAGS(ProcessFlags, ProcessFlag)
    enum MiscFlag {
        ConsumeTouchEvents = 1,
        MoveMouseWithTouch = 2,
        LeaveChildrenAlone = 4,
        DeliverToChildren = 8
    };

    KxTapToMouseFilter(QWidget* widget, KxGestureSink* sink, Mode mode, QWidget* parent);
    KxTapToMouseFilter(QWidget* widget, KxGestureSink* sink, MouseSimMethod method, ProcessFlags flags);
    ~KxTapToMouseFilter() override;

    // Starts the filter. Does nothing without touch support.
    void install();
    virtual void install(int gestureTypes);

    QWidget* widget() const { return m_widget; }
    static bool isTouchMode();

    bool consumeTouchEvents() const { return testMiscFlag(ConsumeTouchEvents); }
    void setConsumeTouchEvents(bool consume) { setMiscFlag(ConsumeTouchEvents, consume); }
    void setMiscFlag(MiscFlag flag, bool on);
    bool testMiscFlag(MiscFlag flag) const;

    bool eventFilter(QObject* watched, QEvent* event) override;
    bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll) override;
    bool onUnifiedGesture(KxGesture* gesture) override;

protected:
    // Called for gestures that the process flags don't include. Return true if the gesture has been handled.
    virtual bool onUnprocessedGesture(KxGesture* gesture, bool& continueScroll);
    virtual bool onUnprocessedGesture(KxGesture* gesture);

    void installOn(QObject* watched);
    // Call if the sink is deleted before the filter.
    void releaseSink();

private:
    KxGestureSink* sink() const;
    bool simulateMouse(const QPoint& position, Qt::MouseButton button, QEvent::Type type);

    const QPointer<QWidget> m_widget;
    KxGestureSink* m_sink;
    QPointer<QObject> m_sinkLife;
    const MouseSimMethod m_method;
    const ProcessFlags m_processFlags;
    int m_miscFlags = 0;
    bool m_hasIgnoredTap = false; // whether the first tap of the sequence was ignored
    QPoint m_lastTap;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(KxTapToMouseFilter::ProcessFlags)
