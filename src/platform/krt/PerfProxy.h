#pragma once

#include "platform/Export.h"

#include <QtGlobal>

#include <atomic>

// Named spans of time. They are recorded while the performance tool is on: when the environment variable
// CORVANE_TRACE names a file, which then opens in any viewer of the Chrome trace format.
namespace PerfProxy {

CORVANE_EXPORT extern std::atomic<bool> g_perfToolEnabled;

// A span's names as the two numbers that records carry; made once for each place in the code.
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
