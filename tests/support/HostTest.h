#pragma once

#include "core/KCoreApplication.h"

#include <gmock/gmock.h>

#include <QElapsedTimer>

namespace support {

// A test that needs the whole application object, as a program of the suite constructs it.
class HostTest : public ::testing::Test
{
protected:
    // Runs the event loop until the condition holds; false when it does not within the time.
    template<typename Condition>
    static bool waitFor(Condition condition, int milliseconds = 5000)
    {
        QElapsedTimer timer;
        timer.start();
        while (!condition()) {
            if (timer.hasExpired(milliseconds))
                return false;
            QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        }
        return true;
    }

private:
    int m_argumentCount = 2;
    char m_programName[6] = "tests";
    char m_option[9] = "/preview";
    char* m_arguments[3] = {m_programName, m_option, nullptr};

protected:
    KCoreApplication application{m_argumentCount, m_arguments, "tests", "Divive", "6.0.0"};
};

} // namespace support
