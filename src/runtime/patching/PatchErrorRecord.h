#pragma once

#include "platform/Export.h"

#include <QString>

#include <mutex>

namespace patching {

// The last error of an update. Each update has a record of its own and passes everything on to the one of the
// process, which on request also keeps the file "PatchError.cfg" beside the program.
class CORVANE_EXPORT PatchErrorRecord
{
public:
    PatchErrorRecord() = default;
    PatchErrorRecord(const PatchErrorRecord&) = delete;
    PatchErrorRecord& operator=(const PatchErrorRecord&) = delete;

    static PatchErrorRecord& instance();

    // For all updates of the process.
    static void setEnabled(bool on);

    // Errors 120 and 130 only say that an update ended with the error before them; they aren't kept.
    void setError(int id, const QString& description);
    // The file that is being worked on, with backslashes, if any, and whether the whole update is done.
    void setProgress(const QString& file, bool finished);

    int lastId() const;
    QString lastDesc() const;

private:
    mutable std::mutex m_mutex;
    int m_lastId = 0;
    QString m_lastDesc;
};

} // namespace patching
