#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>

// Measures how long drawing frosted glass takes, and reports it for one in a thousand users. The
// configuration centre defines the number of days between reports, 0 for none.
class CORVANE_TEST_EXPORT DrawingTimes
{
public:
    // Call after the program has started. Starts measuring if a report is due.
    void reportStart();
    // Call when the program ends.
    void reportEnd();

    bool isMeasuring() const { return m_isDue; }
    // Adds a measured time, in milliseconds for 10,000 pixels.
    void add(double time);

private:
    bool m_isDue = false;
    unsigned m_count = 0;
    double m_longest = 0;
    double m_total = 0;
};

// Measures the time of drawing area pixels while this object exists. Does nothing if times is null or isn't
// measuring.
class CORVANE_EXPORT KScopedDrawingElapsedTimeCounter
{
public:
    KScopedDrawingElapsedTimeCounter(DrawingTimes* times, qint64 area);
    ~KScopedDrawingElapsedTimeCounter();
    Q_DISABLE_COPY(KScopedDrawingElapsedTimeCounter)

private:
    DrawingTimes* const m_times;
    const qint64 m_area;
    QElapsedTimer m_timer;
};
