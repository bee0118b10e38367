// Scrolling by touch. The content follows the finger. After a fast movement, it continues to scroll. It can
// be pulled a little beyond its edges and then swings back.

#include "ui/gestures/IKScroller.h"

#include <algorithm>
#include <cmath>
#include <deque>

namespace {

// In milliseconds. After this time, scrolling content has lost two thirds of its speed.
constexpr double RunTime = 450;
// How fast the content returns to the edge.
constexpr double EdgeStiffness = 1 / 70.0;
// In pixels. The further the content is pulled beyond the edge, the more it resists.
constexpr double MostPull = 160;
constexpr double PullShare = 0.5;
constexpr double GreatestSpeed = 8; // pixels per millisecond
constexpr double LeastSpeed = 0.02;
constexpr double LeastPull = 0.5;
// In milliseconds. The finger's speed is measured over this last part of its movement.
constexpr qint64 MeasuredTime = 100;
// In milliseconds. Prevents the content from jumping if the program was blocked.
constexpr qint64 LongestFrame = 200;

// The movement in one direction. Positions increase when the finger moves right or down.
struct Axis
{
    double position = 0;
    double low = 0;
    double high = 0;
    double speed = 0;
    bool givesWay = true;

    double inside() const { return std::clamp(position, low, high); }
    double pulled() const { return position - inside(); }
    double shownPull() const
    {
        const double pull = pulled() * PullShare;
        return pull / (1 + std::abs(pull) / MostPull);
    }
    bool isAtRest() const { return std::abs(speed) < LeastSpeed && std::abs(pulled()) < LeastPull; }

    void moveBy(double delta)
    {
        position += delta;
        if (!givesWay)
            position = inside();
    }
    void run(qint64 milliseconds)
    {
        for (; milliseconds > 0; --milliseconds) {
            const double pull = pulled();
            if (pull == 0)
                speed -= speed / RunTime;
            else
                speed -= EdgeStiffness * (EdgeStiffness * pull + 2 * speed);
            moveBy(speed);
            // The content stops at the edge.
            if (pull != 0 && pull * pulled() <= 0) {
                position = inside();
                speed = 0;
            }
        }
        if (isAtRest()) {
            position = inside();
            speed = 0;
        }
    }
    void settle()
    {
        position = inside();
        speed = 0;
    }
};

class Scroller final : public IKScroller, public IKScrollReport
{
public:
    void release() override { delete this; }
    void setCallback(IKScrollerCallback* callback) override { m_callback = callback; }
    void setStartThreshold(int distance) override { m_threshold = distance; }

    void touchBegin(const KScrollSample& sample) override
    {
        m_x.speed = m_y.speed = 0;
        m_samples = {sample};
        m_state = Pressed;
        m_callback->animate(false);
    }

    void touchMove(const KScrollSample& sample) override
    {
        if (m_state != Pressed && m_state != Dragging)
            return;
        if (m_state == Pressed) {
            const double moved =
                std::abs(sample.x - m_samples.front().x) + std::abs(sample.y - m_samples.front().y);
            if (moved <= m_threshold)
                return;
            // The distance that the finger has moved before scrolling has begun is ignored.
            m_samples = {sample};
            m_state = Dragging;
            prepare();
            return;
        }
        follow(sample);
        report();
    }

    void touchEnd(const KScrollSample& sample) override
    {
        if (m_state == Dragging) {
            follow(sample);
            measureSpeed();
        }
        haltDrag();
    }

    void stop() override
    {
        const bool isPulled = m_x.pulled() != 0 || m_y.pulled() != 0;
        m_x.settle();
        m_y.settle();
        if (isPulled || m_state == Dragging || m_state == Running) {
            m_state = Halted;
            report();
        }
        m_state = Idle;
        m_callback->animate(false);
    }

    void haltMovement() override { m_x.speed = m_y.speed = 0; }

    void haltDrag() override
    {
        if (m_state == Idle || m_state == Ended)
            return;
        // If the finger has only touched the content, nothing must be ended, unless the content was beyond
        // its edge.
        if (m_state == Pressed && m_x.isAtRest() && m_y.isAtRest()) {
            m_state = Ended;
            return;
        }
        if (m_state != Running)
            m_lastFrame = m_samples.back().time;
        m_state = Running;
        m_callback->animate(true);
    }

    void advance(qint64 time) override
    {
        if (m_state != Running)
            return;
        const qint64 passed = std::clamp<qint64>(time - m_lastFrame, 0, LongestFrame);
        m_lastFrame = time;
        m_x.run(passed);
        m_y.run(passed);
        if (m_x.isAtRest() && m_y.isAtRest()) {
            m_state = Ended;
            m_callback->animate(false);
        }
        report();
    }

    bool isRunning() const override { return m_state == Running; }
    bool hasStartedDragging() const override { return m_state == Dragging; }
    int state() const override { return m_state; }
    QPointF offset() const override { return {m_x.shownPull(), m_y.shownPull()}; }
    QPointF contentPosition() const override { return {m_x.inside(), m_y.inside()}; }
    KScrollPrepareRecord& prepareRecord() override { return m_record; }

private:
    ~Scroller() = default;

    void prepare()
    {
        m_record = KScrollPrepareRecord();
        const bool hasContent = m_callback->prepare(this, this) == 0;
        const auto begin = [hasContent](Axis& axis, double position, double low, double high) {
            const double pulled = axis.pulled();
            axis.low = low;
            axis.high = high;
            axis.position = std::clamp(position, low, high) + pulled;
            axis.givesWay = !hasContent || low < high;
        };
        begin(m_x, m_record.position.x(), m_record.bounds.left(), m_record.bounds.right());
        begin(m_y, m_record.position.y(), m_record.bounds.top(), m_record.bounds.bottom());
    }

    void follow(const KScrollSample& sample)
    {
        m_x.moveBy(sample.x - m_samples.back().x);
        m_y.moveBy(sample.y - m_samples.back().y);
        m_samples.push_back(sample);
        while (m_samples.size() > 2 && sample.time - m_samples.front().time > MeasuredTime)
            m_samples.pop_front();
    }

    void measureSpeed()
    {
        const KScrollSample& first = m_samples.front();
        const KScrollSample& last = m_samples.back();
        const double time = last.time - first.time;
        // If the finger has stopped before it was lifted, the content doesn't continue to scroll.
        if (time <= 0 || time > 2 * MeasuredTime)
            return;
        m_x.speed = std::clamp((last.x - first.x) / time, -GreatestSpeed, GreatestSpeed);
        m_y.speed = std::clamp((last.y - first.y) / time, -GreatestSpeed, GreatestSpeed);
    }

    void report() { m_callback->scroll(this, this); }

    IKScrollerCallback* m_callback = nullptr;
    KScrollPrepareRecord m_record;
    Axis m_x;
    Axis m_y;
    std::deque<KScrollSample> m_samples;
    qint64 m_lastFrame = 0;
    int m_threshold = 0;
    State m_state = Idle;
};

} // namespace

extern "C" __attribute__((visibility("default"))) IKScroller* CreateKScroller()
{
    return new Scroller;
}
