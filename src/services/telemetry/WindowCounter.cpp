#include "services/telemetry/WindowCounter.h"

#include "platform/krt/settings.h"

namespace {

constexpr quint32 TooLarge = 65535;
constexpr quint32 AfterTooLarge = 2;

} // namespace

WindowCounter& WindowCounter::ofModules()
{
    static WindowCounter counter("WindowCount");
    return counter;
}

WindowCounter& WindowCounter::ofShell()
{
    static WindowCounter counter("QuillWindowCount");
    return counter;
}

WindowCounter& WindowCounter::ofCollection()
{
    static WindowCounter counter("DcWindowCount");
    return counter;
}

WindowCounter::WindowCounter(const char* key)
    : m_key(key)
{}

void WindowCounter::read()
{
    if (m_isRead)
        return;
    m_stored = krt::KCommonSettings().value(m_key, 0).toUInt();
    if (m_stored >= TooLarge)
        m_stored = AfterTooLarge;
    m_isRead = true;
}

quint32 WindowCounter::raised()
{
    const std::lock_guard lock(m_mutex);
    read();
    if (!m_isRaised)
        krt::KCommonSettings().setValue(m_key, m_stored + 1);
    m_isRaised = true;
    return m_stored + 1;
}

quint32 WindowCounter::next()
{
    const std::lock_guard lock(m_mutex);
    read();
    return m_stored + 1;
}

quint32 WindowCounter::stored()
{
    const std::lock_guard lock(m_mutex);
    read();
    return m_stored;
}
