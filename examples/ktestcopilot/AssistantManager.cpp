/*
 * Creates assistants and gives them the text of the gallery's windows. fetchKdcData() answers
 * later, from the event loop, and m_fetching holds the tasks that still want an answer, so
 * stopGetKdcData() only has to remove the ID. Windows are found by their document ID among the
 * program's widgets.
 */
#include "AssistantManager.h"

#include "Assistant.h"

#include "gallery/KxMainWindow.h"
#include "plugins/manager/KPluginManager.h"

#include <QApplication>

bool AssistantManager::createCopilot(const QString& copilotId, const QVariantMap& parameters,
                                     const CopilotNotify& creator)
{
    // An ID that is in use keeps its assistant, and the caller gets false.
    if (findCopilot(copilotId))
        return false;
    m_copilots.insert(copilotId, new Assistant(copilotId, parameters, creator));
    return true;
}

// Returns the document's text from the event loop, like programs that have to read the document first.
void AssistantManager::fetchKdcData(const QString& taskId, const QJsonObject& request,
                                    const QString& businessName, const CopilotNotify& target)
{
    m_fetching.insert(taskId);
    const CopilotDocInfo document = copilotEventFromJson(request).basic_info;
    // Captures copies, because the arguments may be gone when this runs. If a task ID is queued
    // twice, the first run removes it and answers, and the second finds nothing.
    const auto fetch = [=] {
        if (!m_fetching.remove(taskId))
            return;
        // Searched only now, since the window may have closed after the request. Without a window
        // the target still gets an answer, with an empty text.
        const KxMainWindow* const window = getMainWindowByDocInfo(document);
        CopilotResponse response;
        response.task_id = taskId;
        corvane::notify(target, Q_ARG(bool, true), Q_ARG(double, 1.0),
                        Q_ARG(QString, window ? window->documentText() : QString()),
                        Q_ARG(QJsonObject, copilotResponseToJson(response)), Q_ARG(QString, businessName));
    };
    // With this object as the context, Qt drops the call if the manager is destroyed first.
    QMetaObject::invokeMethod(this, fetch, Qt::QueuedConnection);
}

void AssistantManager::stopGetKdcData(const QString& taskId)
{
    m_fetching.remove(taskId);
}

void AssistantManager::notifySorrelDockPanel(const QJsonObject& message, const QString& businessName,
                                             KxMainWindow* window)
{
    if (window)
        window->hearFromAssistant(message, businessName);
}

void AssistantManager::recvSorrelDockPanelMsg(const QJsonObject& message, const QString& businessName)
{
    const CopilotEvent event = copilotEventFromJson(message);
    if (event.event_name == "event_get_document") {
        addWaitingGetKdcDataObject(event.task_id, "dockpanel_sorrel");
        asyncGetKdcData(message, businessName, false);
    } else if (event.event_name == "event_release_document") {
        asyncStopGetKdcData(message, businessName);
    }
}

KxMainWindow* AssistantManager::getMainWindowByDocInfo(const CopilotDocInfo& document)
{
    for (QWidget* const widget : QApplication::allWidgets()) {
        // allWidgets() also returns child widgets and hidden ones, so the cast picks out the main
        // windows.
        auto* const window = dynamic_cast<KxMainWindow*>(widget);
        if (window && window->documentId() == document.local_doc_id)
            return window;
    }
    return nullptr;
}

bool AssistantEntryManager::checkGlobalEntryVisible(const QVariantMap&)
{
    const QObject* const entry = KPluginManager::getPluginInstanceObject("kcopilotentrylite");
    // Without the plug-in, or if it lacks the property, the entry counts as hidden.
    return entry && entry->property("isEntryEnabled").toBool();
}

#include "moc_AssistantManager.cpp"
