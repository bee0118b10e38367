#pragma once

#include <QString>

class QDateTime;

// How the lists of the file dialog write the size and the time of a file.

// Returns a size such as "3KB" or "1.25MB".
QString formatFileSize(qint64 size);
// Returns a time such as "2026/12/24 13:05".
QString formatFileTime(const QDateTime& time);
