/*
 * Keeps a finger's last ten steps with their times in a ring whose slots are reused. A reset
 * starts it, and the sums read backwards from the newest slot.
 */
#include "ui/gestures/KxGestureVelocityTracker.h"

namespace {

constexpr quint32 LongestPause = 200;
constexpr int StepsMeasured = 3;

} // namespace

void KxGestureVelocityTracker::reset(quint32 time)
{
    m_slot = 0;
    m_count = 0;
    m_deltas[0] = 0;
    m_times[0] = time;
}

void KxGestureVelocityTracker::addSample(int delta, quint32 time)
{
    // Unsigned subtraction also holds when the clock wraps: from 4294967290 to 4 is 10 ms.
    if (time - m_times[m_slot] > LongestPause || qint64(delta) * m_deltas[m_slot] < 0)
        reset(time);
    if (delta == 0)
        return;
    m_slot = (m_slot + 1) % SlotCount;
    m_count = qMin(m_count + 1, SlotCount);
    m_deltas[m_slot] = delta;
    m_times[m_slot] = time;
}

int KxGestureVelocityTracker::distance() const
{
    int sum = 0;
    for (int slot = m_slot, left = m_count; left > 0; --left, slot = before(slot))
        sum += m_deltas[slot];
    return sum;
}

double KxGestureVelocityTracker::velocity() const
{
    if (m_count < StepsMeasured)
        return 0;
    int moved = 0;
    quint32 time = 0;
    for (int slot = m_slot, left = StepsMeasured; left > 0 && time <= LongestPause;
         --left, slot = before(slot)) {
        moved += m_deltas[slot];
        // With three steps in slots 1 to 3, the first interval begins at the time that reset put
        // in slot 0.
        time += m_times[slot] - m_times[before(slot)];
    }
    return time == 0 ? 0 : double(moved) / time;
}
