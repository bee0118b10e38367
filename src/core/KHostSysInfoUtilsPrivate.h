#pragma once

#include "core/KHostSysInfoUtils.h"
#include "core/ScreenMapping.h"
#include "runtime/threads/KThreadTaskPoster.h"

#include <QTimer>

struct KHostSysInfoUtils::Private
{
    std::unique_ptr<KThreadTaskPoster> poster; // created by the first request
    bool isQuitting = false;

    QTimer detailWait;     // active while a request is pending
    int detailRequest = 0; // number of the last request
    KThreadTaskPoster::Canceller detailCanceller;
    QMap<int, QString> facts; // keyed by HostFact
    QString extraDrive;
    QString directory;

    QVector<ListedScreen> screens;
    bool isScreenSignalWaiting = false;
    ScreenMapping mapping;
};
