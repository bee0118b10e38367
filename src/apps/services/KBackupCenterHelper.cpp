#include "apps/services/KBackupCenterHelper.h"

#include <QDir>
#include <QFileInfo>
#include <QSet>
#include <QVector>
#include <QXmlStreamReader>

namespace KBackupCenterHelper {

namespace {

struct Record
{
    QString original;
    QString copy;
};

QVector<Record> readRecords()
{
    QFile file(defaultBackupPath() + "/rcvr_pdf.ini");
    if (!file.open(QFile::ReadOnly))
        return {};
    QVector<Record> records;
    QXmlStreamReader xml(&file);
    xml.readNextStartElement(); // the root element can have any name
    while (xml.readNextStartElement()) {
        if (xml.name() != QLatin1String("files")) {
            xml.skipCurrentElement();
            continue;
        }
        while (xml.readNextStartElement()) {
            const QXmlStreamAttributes attributes = xml.attributes();
            if (xml.name() == QLatin1String("file"))
                records << Record{attributes.value("id").toString(),
                                  attributes.value("backupfile").toString()};
            xml.skipCurrentElement();
        }
    }
    return xml.hasError() ? QVector<Record>() : records;
}

// Returns the records with the path, in their order. Differences in case are ignored only if no path matches
// exactly.
QVector<Record> recordsOf(const QVector<Record>& records, QString Record::*member, const QString& path)
{
    const QString wanted = backupIdToBackFileName(path);
    for (const Qt::CaseSensitivity sensitivity : {Qt::CaseSensitive, Qt::CaseInsensitive}) {
        QVector<Record> found;
        for (const Record& record : records) {
            if (backupIdToBackFileName(record.*member).compare(wanted, sensitivity) == 0)
                found << record;
        }
        if (!found.isEmpty())
            return found;
    }
    return {};
}

QString originalOf(const QVector<Record>& records, const QString& copy)
{
    const QVector<Record> found = recordsOf(records, &Record::copy, copy);
    return found.isEmpty() ? QString() : found.first().original;
}

} // namespace

QString backupIdToBackFileName(const QString& path)
{
    const QString separator = QDir::separator();
    return QDir::toNativeSeparators(path).replace(QString("%1sulohome%1cache%1PDF%1backup").arg(separator),
                                                  QString("%1sulohome%1backup").arg(separator));
}

QString getFirstOriginalFilePath(const QString& path)
{
    const QVector<Record> records = readRecords();
    QSet<QString> visited; // records can form a circle
    QString current = path;
    while (!visited.contains(current)) {
        visited << current;
        const QString original = originalOf(records, current);
        if (original.isEmpty())
            break;
        current = original;
    }
    return current;
}

QString getPdfBackupFilePath(const QString& path, bool inBackupFolder, bool mustExist)
{
    // Copies are in the default folder, too, if they were made while the chosen one wasn't available.
    if (inBackupFolder && isBackupFileName(path))
        return QFileInfo::exists(path) ? path : backupPath() + QDir::separator() + QFileInfo(path).fileName();
    for (const Record& record : recordsOf(readRecords(), &Record::original, path)) {
        if (!mustExist || QFileInfo::exists(record.copy))
            return record.copy;
    }
    return {};
}

QString getPdfOriginalFilePath(const QString& path, bool followChain)
{
    const QVector<Record> records = readRecords();
    if (!followChain)
        return originalOf(records, path);
    if (!isBackupFileName(path))
        return {};
    QString current = originalOf(records, getPdfBackupFilePath(path, true, true));
    for (QSet<QString> visited; isBackupFileName(current) && !visited.contains(current);) {
        visited << current;
        const QString next = originalOf(records, getPdfBackupFilePath(current, true, true));
        if (next.isEmpty())
            break;
        current = next;
    }
    return current;
}

} // namespace KBackupCenterHelper
