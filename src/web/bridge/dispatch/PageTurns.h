#pragma once

#include "platform/Export.h"

#include <QElapsedTimer>
#include <QObject>
#include <QPointer>
#include <QTimer>

#include <deque>
#include <functional>

namespace corvane {

// Runs the calls of all pages of other sites. If the calls keep the GUI thread busy, pauses after them for
// the time that they have taken, so that the user can still use the program and close the page. GUI thread
// only.
class CORVANE_TEST_EXPORT PageTurns : public QObject
{
public:
    // Returns the only instance, or null if there is no application object.
    static PageTurns* instance();

    explicit PageTurns(QObject* parent);

    // Runs the call immediately or after a pause, unless `asker` has been deleted by then. The askers take
    // turns. `size` is the length of the call's request. If too much of the asker is waiting already, returns
    // false and drops the call.
    bool run(QObject* asker, int size, std::function<void()> call);
    // Returns whether calls are waiting.
    bool isPausing() const { return !m_waiting.empty(); }

private:
    struct Call
    {
        int size;
        std::function<void()> run;
    };
    struct Asker
    {
        QPointer<QObject> object;
        std::deque<Call> calls = {}; // at least one
        qint64 size = 0;             // of all calls
    };

    void runNext();
    void planNext();

    std::deque<Asker> m_waiting; // the next one is in front
    QElapsedTimer m_clock;
    // The value of m_clock, in nanoseconds, at which the pause for the previous calls ends.
    qint64 m_paidUntil = 0;
    int m_loopTurns = 0;
    QTimer m_pause;
};

} // namespace corvane
