#pragma once

#include "runtime/KxLoggerLite.h"

#include <QString>

// What local servers, their connections and their channels have to say.

inline void logServerInfo(const QString& message)
{
    KxLoggerLite::writeInfo(L"Thrift IPC", message.toStdWString());
}

inline void logServerError(const QString& message)
{
    KxLoggerLite::writeError(L"Thrift IPC", message.toStdWString());
}
