#pragma once

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

namespace support {

class EventLoopTest : public ::testing::Test
{
protected:
    // Runs the event loop until the condition holds; false when it does not within the time. What has to come
    // is given minutes, since a machine may be busy.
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
            // Others need the processor for what is awaited.
            QThread::msleep(1);
        }
        return true;
    }
};

} // namespace support
