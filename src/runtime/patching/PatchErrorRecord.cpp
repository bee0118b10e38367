#include "runtime/patching/PatchErrorRecord.h"

#include "platform/IniText.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "runtime/patching/PatchFiles.h"

#include <QFile>
#include <QMap>
#include <QVariant>

#include <atomic>

namespace patching {

namespace {

std::atomic<bool> writesFile{false};

// What the file holds already stays in it. Nobody is told when it can't be written: it only reports.
void write(const QVariantMap& changes)
{
    if (!writesFile)
        return;
    static std::mutex mutex;
    const std::lock_guard guard(mutex);
    const QString path = krt::dirs::app() + "/PatchError.cfg";
    QMap<QString, QVariantMap> groups;
    QFile file(path);
    if (file.open(QIODevice::ReadOnly)) {
        platform::parseIni(file.readAll(), path, "patching",
                           [&groups](const QString& group, const QString& key, const QVariant& value) {
                               groups[group][key] = value;
                           });
    }
    for (auto change = changes.begin(); change != changes.end(); ++change)
        groups["Patch"][change.key()] = change.value();

    QByteArray text;
    for (auto group = groups.begin(); group != groups.end(); ++group) {
        text += platform::iniSection(group.key());
        for (auto value = group->begin(); value != group->end(); ++value)
            text += platform::iniLine(value.key(), value.value());
    }
    platform::writeWholeFile(path, text);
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
        const std::lock_guard guard(m_mutex);
        m_lastId = id;
        m_lastDesc = description;
    }
    if (this != &instance())
        instance().setError(id, description);
    else
        write({{"DiffErrorID", id}, {"DiffErrorDesc", description}});
}

void PatchErrorRecord::setProgress(const QString& file, bool finished)
{
    QVariantMap changes{{"AllFinished", finished}};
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
