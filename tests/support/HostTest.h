#pragma once

#include "core/KCoreApplication.h"
#include "support/EventLoopTest.h"

namespace support {

// A test that needs the whole application object, as a program of the suite constructs it.
class HostTest : public EventLoopTest
{
private:
    int m_argumentCount = 2;
    char m_programName[6] = "tests";
    char m_option[9] = "/preview";
    char* m_arguments[3] = {m_programName, m_option, nullptr};

protected:
    KCoreApplication application{m_argumentCount, m_arguments, "tests", "Divive", "6.0.0"};
};

} // namespace support
