/*
 * Appends lines as rows to a SQLite table, which fills in their number and time itself.
 */
#include "services/remoteconfig/switches/SqliteLogger.h"

#include "platform/UserFolder.h"
#include "platform/krt/dirs.h"

#include <QCoreApplication>
#include <QFileInfo>

namespace KIC {

QString SqliteLogger::usualPath()
{
    return krt::dirs::halvaneHome() +
           QString("/kicsettingslog_%1.db").arg(QCoreApplication::applicationPid());
}

SqliteLogger::SqliteLogger(const QString& path)
{
    // Must be checked before opening, which may create the file; the table is created only for a
    // new file.
    const bool isNew = !QFileInfo::exists(path);
    platform::makeUserFolder(QFileInfo(path).path());
    if (m_database.open(path, false) && isNew)
        m_database.createTable("EVENT", "ID INTEGER PRIMARY KEY AUTOINCREMENT, DATA TEXT NOT NULL, "
                                        "Timestamp DATETIME DEFAULT CURRENT_TIMESTAMP");
}

void SqliteLogger::log(const QString& line)
{
    // Lets several threads log through the same object, one insertion at a time.
    const std::lock_guard lock(m_mutex);
    m_database.insertItem("EVENT", "DATA", {line});
}

} // namespace KIC
