/*
 * Provides the default behaviour of a program's entries: the global entry is hidden, and events
 * are passed on to the assistant's manager, which finds the session by its ID.
 */
#include "assistant/KCopilotEntryManager.h"

#include "assistant/KCopilotManager.h"
#include "core/KCoreApplication.h"

KCopilotEntryManager::KCopilotEntryManager(QObject* parent)
    : QObject(parent)
{}

KCopilotEntryManager::~KCopilotEntryManager() = default;

bool KCopilotEntryManager::checkGlobalEntryVisible(const QVariantMap&)
{
    return false;
}

void KCopilotEntryManager::notifyCopilotEvent(const QString& copilotId, const QString& eventName,
                                              const QVariantMap& parameters)
{
    // Both the application and its assistant can be null, in which case the event is dropped.
    KCoreApplication* const application = corvane::application();
    if (KCopilotManager* const assistant = application ? application->getCopilotManager({}) : nullptr)
        assistant->notifyEvent(copilotId, eventName, parameters);
}

#include "moc_KCopilotEntryManager.cpp"
