/*
 * Reads small system files whole and parses udev's records from them; a file that can't be opened
 * yields no properties.
 */
#include "platform/SystemFiles.h"

#include <QFile>

namespace platform {

QByteArray systemFile(const QString& path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll().trimmed() : QByteArray();
}

QHash<QByteArray, QByteArray> deviceProperties(const QString& root, const QByteArray& device)
{
    QHash<QByteArray, QByteArray> properties;
    for (const QByteArray& line : systemFile(root + "/run/udev/data/" + device).split('\n')) {
        const int equals = line.indexOf('=');
        // "E:ID_MODEL=Disk" has its first equals sign at 10, so the name is the 8 characters from
        // 2.
        if (line.startsWith("E:") && equals > 0)
            properties.insert(line.mid(2, equals - 2), line.mid(equals + 1).trimmed());
    }
    return properties;
}

} // namespace platform
