/*
 * Keeps each report in its own file, whose name begins with the time, so that sorting by name
 * gives the order of age. Each store() also trims the folder.
 */
#include "EventFolder.h"

#include "platform/WholeFile.h"

#include <QDateTime>
#include <QDir>
#include <QUuid>

namespace {

constexpr int MostReports = 500;
constexpr qint64 LargestFolder = 20 << 20; // in bytes
constexpr char Suffix[] = ".report";

} // namespace

EventFolder::EventFolder(const QString& path)
    : m_path(path)
{}

void EventFolder::store(const QByteArray& report)
{
    const QString name = QString("%1-%2%3")
                             .arg(QDateTime::currentMSecsSinceEpoch(), 15, 10, QChar('0'))
                             .arg(QUuid::createUuid().toString(QUuid::Id128), Suffix);
    platform::writeWholeFile(m_path + '/' + name, report);
    const QStringList waiting = reports();
    qint64 room = LargestFolder;
    // Goes from the newest to the oldest. With files of 12, 6 and 4 MiB, oldest first, the room
    // falls from 20 to 16, 10 and -2, so the 12 MiB file is deleted.
    for (int i = waiting.size() - 1; i >= 0; --i) {
        room -= QFileInfo(waiting[i]).size();
        if (room < 0 || waiting.size() - i > MostReports)
            QFile::remove(waiting[i]);
    }
}

QStringList EventFolder::reports() const
{
    QStringList paths;
    for (const QString& name : QDir(m_path).entryList({QString("*") + Suffix}, QDir::Files, QDir::Name))
        paths << m_path + '/' + name;
    return paths;
}
