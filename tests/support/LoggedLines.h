#pragma once

#include "runtime/KxLoggerLite.h"

#include <QDir>

#include <string>
#include <vector>

namespace support {

inline QFileInfoList logFiles()
{
    const QDir folder(QString::fromStdWString(KxLoggerLite::getMavLogSavePath()));
    return folder.entryInfoList({"*.log"}, QDir::Files, QDir::Time | QDir::Reversed);
}

// Returns all lines that this test and its child processes have logged.
inline std::vector<std::string> loggedLines()
{
    std::vector<std::string> lines;
    for (const QFileInfo& entry : logFiles()) {
        QFile file(entry.filePath());
        if (!file.open(QFile::ReadOnly))
            continue;
        while (!file.atEnd())
            lines.push_back(file.readLine().toStdString());
    }
    return lines;
}

} // namespace support
