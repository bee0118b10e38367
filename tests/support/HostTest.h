#pragma once

#include "core/KCoreApplication.h"
#include "support/EventLoopTest.h"

namespace support {

// A test that needs the whole application object, as a program of the suite constructs it, or one that offers
// more.
template<typename Application>
class ProgramTest : public EventLoopTest
{
private:
    int m_argumentCount = 2;
    char m_programName[6] = "tests";
    char m_option[9] = "/preview";
    char* m_arguments[3] = {m_programName, m_option, nullptr};

protected:
    Application application{m_argumentCount, m_arguments, "tests", "Divive", "6.0.0"};
};

using HostTest = ProgramTest<KCoreApplication>;

} // namespace support
