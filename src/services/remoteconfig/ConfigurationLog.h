#pragma once

#include "runtime/KxLoggerLite.h"

#include <QString>

// A line of this module's log. The tag names the part that speaks, or its function.
inline void logConfiguration(const char* tag, const QString& message)
{
    KxLoggerLite::writeInfo(QString::fromLatin1(tag).toStdWString(), message.toStdWString());
}
