#pragma once

#include <QDir>
#include <QFile>

namespace support {

// Writes the user's own product file, which has the last word over the shipped one. The library reads it once
// a process, so write it first.
inline void writeProductFile(const QByteArray& text)
{
    const QString folder = qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane";
    QDir().mkpath(folder);
    QFile file(folder + "/product.ini");
    if (!file.open(QFile::WriteOnly) || file.write(text) != text.size())
        qFatal("cannot write %s", qPrintable(file.fileName()));
}

} // namespace support
