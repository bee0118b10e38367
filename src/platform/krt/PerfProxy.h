#pragma once

#include "platform/Export.h"

#include <QtGlobal>

#include <atomic>

// Measures named periods of time. To record them, set the environment variable CORVANE_TRACE to the path of a
// file, which viewers for the Chrome trace format can open.
namespace PerfProxy {

CORVANE_EXPORT extern std::atomic<bool> g_perfToolEnabled;

// The two names of a measured period, as the numbers that are recorded for them. Created once for each place
// in the code.
class CORVANE_EXPORT KEnvState
{
public:
    KEnvState(const char* name, const char* secondName);

    quint16 first;
    quint16 second;
};

CORVANE_EXPORT void PerfLogBegin(int kind, quint16 first, quint16 second);
CORVANE_EXPORT void PerfLogBegin2(int kind, const char* name, const char* secondName, quint16* first,
                                  quint16* second);
CORVANE_EXPORT void PerfLogEnd(bool began, quint16 first, quint16 second);

} // namespace PerfProxy
