#pragma once

#include "platform/Export.h"

#include <QString>

#include <mutex>

namespace patching {

// Stores the last error of an update. Each update has its own record, and passes errors and progress on to
// the record of the process. The record of the process can also write the file "PatchError.cfg" beside the
// program.
class CORVANE_EXPORT PatchErrorRecord
{
public:
    PatchErrorRecord() = default;
    PatchErrorRecord(const PatchErrorRecord&) = delete;
    PatchErrorRecord& operator=(const PatchErrorRecord&) = delete;

    static PatchErrorRecord& instance();

    // Sets whether the file "PatchError.cfg" is written for all updates of the process.
    static void setEnabled(bool on);

    // Stores an error. Errors 120 and 130 are ignored, because they only report that an update has ended with
    // an earlier error.
    void setError(int id, const QString& description);
    // Stores the current file, whose path has backslashes and can be empty, and whether the whole update is
    // finished.
    void setProgress(const QString& file, bool finished);

    int lastId() const;
    QString lastDesc() const;

private:
    mutable std::mutex m_mutex;
    int m_lastId = 0;
    QString m_lastDesc;
};

} // namespace patching
