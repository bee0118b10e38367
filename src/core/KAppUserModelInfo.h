#pragma once

#include "platform/Export.h"

#include <QString>

// As what the desktop knows a program's windows. Nothing of this library sets it.
struct CORVANE_EXPORT KAppUserModelInfo
{
    quint64 window = 0;
    QString id;
    QString relaunchCommand;
    QString relaunchName;
    QString relaunchIcon;
};
