#pragma once

#include <gmock/gmock.h>

#include <QApplication>
#include <QElapsedTimer>

namespace support {

// A test that needs widgets, timers or queued signals: holds a QApplication for as long as the test runs.
class GuiTest : public ::testing::Test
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
    int m_argumentCount = 1;
    char m_programName[6] = "tests";
    char* m_arguments[2] = {m_programName, nullptr};

protected:
    QApplication application{m_argumentCount, m_arguments};
};

} // namespace support
