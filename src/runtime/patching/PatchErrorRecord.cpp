/*
 * Keeps the last error in memory under a mutex and forwards it to the record of the process, which
 * alone writes errors to the file. Progress goes straight to the file and isn't stored in the
 * record.
 */
#include "runtime/patching/PatchErrorRecord.h"

#include "platform/krt/dirs.h"
#include "runtime/patching/PatchFiles.h"

#include <QSettings>

#include <atomic>

namespace patching {

namespace {

std::atomic<bool> writesFile{false};

// Changes values of one group and leaves the file's other groups unchanged. Errors are ignored, because the
// file is only a report.
void write(const QVariantMap& changes)
{
    if (!writesFile)
        return;
    QSettings file(krt::dirs::app() + "/PatchError.cfg", QSettings::IniFormat);
    file.beginGroup("Patch");
    for (auto change = changes.begin(); change != changes.end(); ++change)
        file.setValue(change.key(), change.value());
}

} // namespace

PatchErrorRecord& PatchErrorRecord::instance()
{
    static PatchErrorRecord record;
    return record;
}

void PatchErrorRecord::setEnabled(bool on)
{
    writesFile = on;
}

void PatchErrorRecord::setError(int id, const QString& description)
{
    if (id == 120 || id == 130)
        return;
    {
        // The lock ends before the error is passed on, so two records are never locked at once and
        // no file is written under a lock.
        const std::lock_guard guard(m_mutex);
        m_lastId = id;
        m_lastDesc = description;
    }
    // The comparison ends the forwarding at the record of the process.
    if (this != &instance())
        instance().setError(id, description);
    else
        write({{"DiffErrorID", id}, {"DiffErrorDesc", description}});
}

void PatchErrorRecord::setProgress(const QString& file, bool finished)
{
    QVariantMap changes{{"AllFinished", finished}};
    // With an empty path, the file keeps the name from the previous call.
    if (!file.isEmpty())
        changes["PatchingFile"] = fileNamePart(file);
    write(changes);
}

int PatchErrorRecord::lastId() const
{
    const std::lock_guard guard(m_mutex);
    return m_lastId;
}

QString PatchErrorRecord::lastDesc() const
{
    const std::lock_guard guard(m_mutex);
    return m_lastDesc;
}

} // namespace patching
