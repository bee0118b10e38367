#pragma once

#include "platform/Export.h"

#include <QtGlobal>

#include <mutex>

// How many windows of a kind the user has opened so far, this process's being the newest: every process
// counts as one, however many reports ask. The number is kept in the common settings and starts again when it
// gets large. May be used from any thread.
class CORVANE_TEST_EXPORT WindowCounter
{
public:
    // Of the programs that show one kind of document, and of the shell that holds them all.
    static WindowCounter& ofModules();
    static WindowCounter& ofShell();
    // Of the programs that report to the data collection.
    static WindowCounter& ofCollection();

    explicit WindowCounter(const char* key);

    // The number with this process, which others are to see counted.
    quint32 raised();
    // The same for a process that doesn't count itself.
    quint32 next();
    // The number without this process.
    quint32 stored();

private:
    void read();

    const char* const m_key;
    std::mutex m_mutex;
    bool m_isRead = false;
    bool m_isRaised = false;
    quint32 m_stored = 0;
};
