/*
 * Turns sizes and times into short texts that don't depend on the system's language.
 */
#include "filedialog/FileTexts.h"

#include <QDateTime>

QString formatFileSize(qint64 size)
{
    constexpr qint64 megabyte = 1024 * 1024;
    if (size >= megabyte)
        return QString::number(double(size) / megabyte, 'f', 2) + "MB";
    // Rounds down, so 2047 bytes give "1KB", but a file with content never shows "0KB".
    return QString::number(size > 0 && size < 1024 ? 1 : size / 1024) + "KB";
}

QString formatFileTime(const QDateTime& time)
{
    return time.toString("yyyy/MM/dd hh:mm");
}
