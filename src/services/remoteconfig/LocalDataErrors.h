#pragma once

#include <QString>

// An error in the stored configuration: its data has been modified.
struct KHexfoldLocalDataError
{
    enum Type { NoError, EmptyMD5, WrongMD5 };

    qint64 projectId = 0;
    qint64 nodeId = 0;
    int type = NoError;
    QString detail;
};

void reportLocalDataError(const KHexfoldLocalDataError& error);
