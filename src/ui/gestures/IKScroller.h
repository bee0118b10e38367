#pragma once

#include <QPointF>
#include <QRectF>

// The interface of the add-on "gesture". From the movement of a finger, it calculates to where the content
// scrolls, also after the finger has been lifted. Times are in milliseconds of a clock that never goes back.

struct KScrollSample
{
    double x = 0;
    double y = 0;
    qint64 time = 0;
    qint64 reserved[2] = {0, 0};
};
static_assert(sizeof(KScrollSample) == 40, "the add-on reads these");

// The content's position and range. The widget that shows the content sets them before a movement.
struct KScrollPrepareRecord
{
    QPointF position;
    QRectF bounds;
};

// The state of a movement, which scroll events contain.
class IKScrollReport
{
public:
    enum State {
        Idle,
        Pressed,
        Dragging,
        Running, // the finger has been lifted
        Ended,
        Halted // stopped immediately, without moving back from beyond the edge
    };

    virtual int state() const = 0;
    // Returns how far the content is pulled beyond its edge. For a widget without content, returns how far
    // the widget is pulled from its position.
    virtual QPointF offset() const = 0;
    virtual QPointF contentPosition() const = 0;
    virtual KScrollPrepareRecord& prepareRecord() = 0;

protected:
    ~IKScrollReport() = default;
};

class IKScrollerCallback
{
public:
    // Returns 0 if a widget has set the values of `record`, otherwise 2.
    virtual int prepare(IKScrollReport* scroller, IKScrollReport* record) = 0;
    virtual void scroll(IKScrollReport* position, IKScrollReport* progress) = 0;
    // Turns calls of IKScroller::advance() for each frame on or off.
    virtual void animate(bool on) = 0;

protected:
    ~IKScrollerCallback() = default;
};

class IKScroller
{
public:
    virtual void release() = 0;
    virtual void setCallback(IKScrollerCallback* callback) = 0;
    // Sets how far the finger must move before the content does.
    virtual void setStartThreshold(int distance) = 0;

    virtual void touchBegin(const KScrollSample& sample) = 0;
    virtual void touchMove(const KScrollSample& sample) = 0;
    virtual void touchEnd(const KScrollSample& sample) = 0;

    // Stops everything immediately.
    virtual void stop() = 0;
    // Stops the content, and moves it back if it is beyond its edge.
    virtual void haltMovement() = 0;
    // Call if the finger is lifted without a last sample.
    virtual void haltDrag() = 0;

    virtual void advance(qint64 time) = 0;
    virtual bool isRunning() const = 0;
    virtual bool hasStartedDragging() const = 0;
    virtual int state() const = 0;

protected:
    ~IKScroller() = default;
};

// The add-on's function.
extern "C" Q_DECL_EXPORT IKScroller* CreateKScroller();
