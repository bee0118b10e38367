#pragma once

#include <QDir>
#include <QFile>

namespace support {

// Writes a file, for which it makes the folder, and returns its path. Ends the program if that fails.
inline QString writeFile(const QString& path, const QByteArray& bytes)
{
    QFile file(path);
    if (!QDir().mkpath(QFileInfo(path).path()) || !file.open(QFile::WriteOnly) ||
        file.write(bytes) != bytes.size() || !file.flush())
        qFatal("can't write %s: %s", qPrintable(path), qPrintable(file.errorString()));
    return path;
}

// Returns the file's bytes, or "(no file)" if it can't be read.
inline QByteArray contentOf(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray("(no file)");
}

} // namespace support
