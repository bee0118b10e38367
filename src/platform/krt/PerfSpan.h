#pragma once

#include "platform/krt/PerfProxy.h"

namespace krt {

// Measures the time until the end of the scope: krt::PerfStepSpan span("KCoreApplication:krt:init"). While
// nothing is recorded, it only checks a flag.
class PerfStepSpan
{
public:
    explicit PerfStepSpan(const char* name)
    {
        if (PerfProxy::g_perfToolEnabled.load(std::memory_order_relaxed))
            begin(name);
    }
    ~PerfStepSpan()
    {
        if (m_began && PerfProxy::g_perfToolEnabled.load(std::memory_order_relaxed))
            PerfProxy::PerfLogEnd(m_began, m_first, m_second);
    }
    PerfStepSpan(const PerfStepSpan&) = delete;
    PerfStepSpan& operator=(const PerfStepSpan&) = delete;

private:
    void begin(const char* name)
    {
        PerfProxy::PerfLogBegin2(1, name, "", &m_first, &m_second);
        m_began = true;
    }

    bool m_began = false;
    quint16 m_first = 0;
    quint16 m_second = 0;
};

// Measures a whole function. Its name is for example "KThemeLoader::setupXml".
using PerfMethodSpan = PerfStepSpan;

} // namespace krt
