#pragma once

#include "platform/Export.h"

#include <QString>

// Identifies a program's windows for the desktop. This library doesn't set it.
struct CORVANE_EXPORT KAppUserModelInfo
{
    quint64 window = 0;
    QString id;
    QString relaunchCommand;
    QString relaunchName;
    QString relaunchIcon;
};
