#pragma once

#include <QString>

class QDateTime;

// Functions that format sizes and times for the lists of the file dialog.

// Returns a size such as "3KB" or "1.25MB".
QString formatFileSize(qint64 size);
// Returns a time such as "2026/12/24 13:05".
QString formatFileTime(const QDateTime& time);
