#pragma once

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

namespace support {

class EventLoopTest : public ::testing::Test
{
protected:
    // Runs the event loop until the condition is true. Returns false after a few minutes. The limit is that
    // long because the computer may be busy.
    template<typename Condition>
    static bool waitFor(Condition condition, int milliseconds = 120000)
    {
        QElapsedTimer timer;
        timer.start();
        while (!condition()) {
            if (timer.hasExpired(milliseconds))
                return false;
            QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            // Leaves the processor to other threads and programs.
            QThread::msleep(1);
        }
        return true;
    }
};

} // namespace support
