#pragma once

#include "assistant/KCopilotManager.h"
#include "runtime/sharing/KSharedMemoryCommon.h"

#include <map>

struct KCopilotManager::Private
{
    std::map<QString, std::unique_ptr<KSharedMemoryCommon>> sharedMemories; // by task
    QMap<QString, CopilotDocInfo> kdcTasks;
    QMap<QString, CopilotNotify> docModifiedReceivers;
    QMap<QString, QString> waitingGetKdcDataObjects; // names by task
};
