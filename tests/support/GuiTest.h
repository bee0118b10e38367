#pragma once

#include "support/EventLoopTest.h"

#include <QApplication>

namespace support {

// A test that needs widgets, timers or queued signals: holds a QApplication for as long as the test runs.
class GuiTest : public EventLoopTest
{
private:
    int m_argumentCount = 1;
    char m_programName[6] = "tests";
    char* m_arguments[2] = {m_programName, nullptr};

protected:
    QApplication application{m_argumentCount, m_arguments};
};

} // namespace support
