#pragma once

#include "platform/Export.h"

#include <QtGlobal>

#include <mutex>

// Counts the windows of one kind that the user has opened. Each process counts as one window, whatever the
// number of its reports. The number is stored in the common settings and starts again when it gets large.
// Thread-safe.
class CORVANE_TEST_EXPORT WindowCounter
{
public:
    // Returns the counter for programs that show one kind of document.
    static WindowCounter& ofModules();
    // Returns the counter for the shell, which contains all programs.
    static WindowCounter& ofShell();
    // Returns the counter for programs that send usage reports.
    static WindowCounter& ofCollection();

    explicit WindowCounter(const char* key);

    // Returns the number including this process, and stores it.
    quint32 raised();
    // Returns the number including this process without storing it.
    quint32 next();
    // Returns the number without this process.
    quint32 stored();

private:
    void read();

    const char* const m_key;
    std::mutex m_mutex;
    bool m_isRead = false;
    bool m_isRaised = false;
    quint32 m_stored = 0;
};
