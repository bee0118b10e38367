#pragma once

#include <QtGlobal>

#include <array>

// How fast a finger moves along one axis, from its last few steps.
class KxGestureVelocityTracker
{
public:
    void reset(quint32 time);
    // A pause or a turn begins anew.
    void addSample(int delta, quint32 time);
    int distance() const;
    // In pixels a millisecond; 0 until there are enough steps.
    double velocity() const;

private:
    static constexpr int SlotCount = 10;

    static int before(int slot) { return (slot + SlotCount - 1) % SlotCount; }

    int m_slot = 0;
    int m_count = 0;
    std::array<int, SlotCount> m_deltas = {};
    std::array<quint32, SlotCount> m_times = {};
};
