#pragma once

#include "assistant/KCopilotManager.h"
#include "runtime/sharing/KSharedMemoryCommon.h"

#include <map>

struct KCopilotManager::Private
{
    std::map<QString, std::unique_ptr<KSharedMemoryCommon>> sharedMemories; // keyed by task ID
    QMap<QString, CopilotDocInfo> kdcTasks;
    QMap<QString, CopilotNotify> docModifiedReceivers;
    QMap<QString, QString> waitingGetKdcDataObjects; // names of receivers, keyed by task ID
};
