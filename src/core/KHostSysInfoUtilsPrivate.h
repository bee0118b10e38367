#pragma once

#include "core/KHostSysInfoUtils.h"
#include "core/ScreenMapping.h"
#include "runtime/threads/KThreadTaskPoster.h"

#include <QTimer>

struct KHostSysInfoUtils::Private
{
    std::unique_ptr<KThreadTaskPoster> poster; // made at the first request
    bool isQuitting = false;

    QTimer detailWait;     // runs while a request is under way
    int detailRequest = 0; // the number of the last one
    KThreadTaskPoster::Canceller detailCanceller;
    QMap<int, QString> facts; // by HostFact
    QString extraDrive;
    QString directory;

    QVector<ListedScreen> screens;
    bool isScreenSignalWaiting = false;
    ScreenMapping mapping;
};
