#pragma once

#include <QtGlobal>

#include <array>

// Measures a finger's velocity along one axis from its last steps.
class KxGestureVelocityTracker
{
public:
    void reset(quint32 time);
    // Adds a step. A pause or change of direction starts a new measurement.
    void addSample(int delta, quint32 time);
    int distance() const;
    // Returns the velocity in pixels per millisecond, or 0 if there aren't enough steps.
    double velocity() const;

private:
    static constexpr int SlotCount = 10;

    static int before(int slot) { return (slot + SlotCount - 1) % SlotCount; }

    int m_slot = 0;
    int m_count = 0;
    std::array<int, SlotCount> m_deltas = {};
    std::array<quint32, SlotCount> m_times = {};
};
