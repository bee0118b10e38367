#pragma once

#include <QPointF>
#include <QRectF>

// What the add-on "gesture" offers: it takes the samples of a touch and says where the content belongs, also
// after the finger has left. Times are in milliseconds of one clock that never goes back.

struct KScrollSample
{
    double x = 0;
    double y = 0;
    qint64 time = 0;
    qint64 reserved[2] = {0, 0};
};
static_assert(sizeof(KScrollSample) == 40, "the add-on reads these");

// What there is to scroll. Whoever shows the content fills it in before a movement.
struct KScrollPrepareRecord
{
    QPointF position;
    QRectF bounds;
};

// What the scroll events carry.
class IKScrollReport
{
public:
    enum State {
        Idle,
        Pressed,
        Dragging,
        Running, // after the finger has left
        Ended,
        Halted // at once; nothing is pulled over the edge any more
    };

    virtual int state() const = 0;
    // How far the content, or a widget that has nothing to scroll, is pulled out of its place.
    virtual QPointF offset() const = 0;
    virtual QPointF contentPosition() const = 0;
    virtual KScrollPrepareRecord& prepareRecord() = 0;

protected:
    ~IKScrollReport() = default;
};

class IKScrollerCallback
{
public:
    // 0 when somebody has filled in the second object's record, else 2.
    virtual int prepare(IKScrollReport* scroller, IKScrollReport* record) = 0;
    virtual void scroll(IKScrollReport* position, IKScrollReport* progress) = 0;
    // Whether it wants to be advanced frame by frame.
    virtual void animate(bool on) = 0;

protected:
    ~IKScrollerCallback() = default;
};

class IKScroller
{
public:
    virtual void release() = 0;
    virtual void setCallback(IKScrollerCallback* callback) = 0;
    // How far the finger has to move before the content does.
    virtual void setStartThreshold(int distance) = 0;

    virtual void touchBegin(const KScrollSample& sample) = 0;
    virtual void touchMove(const KScrollSample& sample) = 0;
    virtual void touchEnd(const KScrollSample& sample) = 0;

    // Everything ends at once.
    virtual void stop() = 0;
    // The content stops, and what is pulled over the edge goes back.
    virtual void haltMovement() = 0;
    // The finger is gone without a last sample.
    virtual void haltDrag() = 0;

    virtual void advance(qint64 time) = 0;
    virtual bool isRunning() const = 0;
    virtual bool hasStartedDragging() const = 0;
    virtual int state() const = 0;

protected:
    ~IKScroller() = default;
};

// The add-on's entry "CreateKScroller".
using CreateKScrollerFunction = IKScroller* (*)();
