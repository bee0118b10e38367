#include "assistant/KCopilotManagerPrivate.h"
#include "runtime/KxLoggerLite.h"

#include <QUuid>

#include <limits>

namespace {

const QString DockPanel = QStringLiteral("dockpanel_sorrel");
const QString Shell = QStringLiteral("quillane");

QString line(const char* function, const QString& taskId, const char* message)
{
    return QStringLiteral("KCopilotManager::%1, task id: %2, %3").arg(function, taskId, message);
}

void warn(const char* function, const QString& taskId, const char* message)
{
    KxLoggerLite::writeWarning("KCopilotManager", line(function, taskId, message));
}

} // namespace

void KCopilotManager::addWaitingGetKdcDataObject(const QString& taskId, const QString& name)
{
    if (!d->waitingGetKdcDataObjects.contains(taskId))
        d->waitingGetKdcDataObjects.insert(taskId, name);
}

bool KCopilotManager::isSupportKdcData()
{
    return false;
}

void KCopilotManager::asyncGetKdcData(const QJsonObject& request, const QString& businessName, bool force)
{
    const CopilotEvent event = copilotEventFromJson(request);
    // If an ID is used again, its previous content isn't needed any more.
    detachSharedMemory(event.task_id);
    if (!d->kdcTasks.contains(event.task_id))
        d->kdcTasks.insert(event.task_id, event.basic_info);
    if (isSupportKdcData() || force) {
        fetchKdcData(event.task_id, request, businessName, {this, "onGetKdcDataStateChanged"});
        return;
    }
    warn(__func__, event.task_id, "not support kdc data");
    CopilotResponse response;
    response.task_id = event.task_id;
    onGetKdcDataFinished({}, copilotResponseToJson(response), businessName);
}

void KCopilotManager::asyncStopGetKdcData(const QJsonObject& request, const QString&)
{
    const QString taskId = request["task_id"].toString();
    if (d->kdcTasks.remove(taskId) > 0)
        stopGetKdcData(taskId);
    else
        warn(__func__, taskId, "task is not exist");
    // If the task has finished already, its content is still shared.
    detachSharedMemory(taskId);
}

void KCopilotManager::stopGetKdcData(const QString&) {}

void KCopilotManager::getKdcData(const QJsonObject& document, const QJsonObject& business,
                                 const CopilotNotify& target)
{
    CopilotEvent event;
    event.task_id = QUuid::createUuid().toString();
    event.basic_info = copilotDocInfoFromJson(document);
    event.business_info = business;
    fetchKdcData(event.task_id, copilotEventToJson(event), "ai_file_naming", target);
}

void KCopilotManager::onGetKdcDataStateChanged(bool isFinished, double progress, const QString& data,
                                               const QJsonObject& response, const QString& businessName)
{
    CopilotResponse state = copilotResponseFromJson(response);
    const auto task = d->kdcTasks.constFind(state.task_id);
    if (task == d->kdcTasks.cend()) {
        warn(__func__, state.task_id, "task is not exist");
        return;
    }
    state.basic_info = *task;
    // Reading the document is the first half of the progress, and the assistant's response the second.
    state.business_info["upload_file_task_progress"] = progress * 0.5;
    const QJsonObject message = copilotResponseToJson(state);
    notifySorrelDockPanel(message, businessName, getMainWindowByDocInfo(state.basic_info));
    if (!isFinished)
        return;
    KxLoggerLite::writeInfo("KCopilotManager", line(__func__, state.task_id, "get kdc data finished"));
    onGetKdcDataFinished(data, message, businessName);
}

void KCopilotManager::onGetKdcDataFinished(const QString& data, const QJsonObject& response,
                                           const QString& businessName)
{
    CopilotResponse result = copilotResponseFromJson(response);
    const QString taskId = result.task_id;
    const auto task = d->kdcTasks.constFind(taskId);
    if (task == d->kdcTasks.cend()) {
        warn(__func__, taskId, "task is not exist");
        return;
    }
    result.basic_info = *task;
    result.business_info["biz_data"] = copilotSharedMemoryDataToJson(shareData(taskId, data));
    const QJsonObject message = copilotResponseToJson(result);
    KxMainWindow* const window = getMainWindowByDocInfo(result.basic_info);

    const QString waiting = d->waitingGetKdcDataObjects.take(taskId);
    if (waiting == DockPanel) {
        notifySorrelDockPanel(message, businessName, window);
    } else if (waiting == Shell) {
        notifyGetKdcResult(message, window);
    } else {
        if (waiting.isNull())
            warn(__func__, taskId, "task id is not exist in waiting objects");
        // No receiver knows the content, so nobody would release it.
        detachSharedMemory(taskId);
    }
}

// Shares the task's content. Without data, the task exists until it is stopped.
CopilotSharedMemoryData KCopilotManager::shareData(const QString& taskId, const QString& data)
{
    const auto fail = [&](const char* message) {
        warn("onGetKdcDataFinished", taskId, message);
        return CopilotSharedMemoryData();
    };
    if (taskId.isEmpty())
        return fail("task id is empty");
    if (data.isEmpty())
        return fail("kdc data is empty");
    d->kdcTasks.remove(taskId);

    const QString key = KSharedMemoryCommon::createUniqueName();
    const QByteArray bytes = data.toUtf8();
    auto memory = std::make_unique<KSharedMemoryCommon>(key);
    // Only created, not attached, because an attached memory would exist until the program ends.
    if (!memory->create(bytes.size(), IKSharedMemoryWrapper::ReadWrite))
        return fail("create shared memory failed");
    // Doesn't need a lock, because no other process knows the key yet.
    if (memory->write(bytes.constData(), bytes.size(), memory->headerSize()) != bytes.size())
        return fail("write data to shared memory failed");
    d->sharedMemories[taskId] = std::move(memory);
    return {true, CopilotDataType::Text, {}, bytes.size(), key};
}

void KCopilotManager::detachSharedMemory(const QString& taskId)
{
    d->sharedMemories.erase(taskId);
}

void KCopilotManager::destoryAllSharedMemory()
{
    d->sharedMemories.clear();
}

void KCopilotManager::notifyGetKdcResult(const QJsonObject&, KxMainWindow*) {}

void KCopilotManager::notifyDocumentModifiedToQuill(const QJsonObject&, KxMainWindow*) {}

void KCopilotManager::registerDocumentModifiedNotification(const QString& name, const CopilotNotify& target)
{
    if (!corvane::isUsable(d->docModifiedReceivers.value(name)))
        d->docModifiedReceivers.insert(name, target);
}

void KCopilotManager::unregisterDocumentModifiedNotification(const QString& name)
{
    d->docModifiedReceivers.remove(name);
}

void KCopilotManager::notifyDocumentModified(const QJsonObject& document, const QString& taskId,
                                             const QString& businessName)
{
    CopilotEvent event;
    event.task_id = taskId;
    event.event_name = "event_document_content_changed";
    event.basic_info = copilotDocInfoFromJson(document);
    KxMainWindow* const window = getMainWindowByDocInfo(event.basic_info);

    // Copied, because receivers can register and unregister during a call.
    const QMap<QString, CopilotNotify> receivers = d->docModifiedReceivers;
    for (auto receiver = receivers.cbegin(); receiver != receivers.cend(); ++receiver) {
        const auto& [object, method] = *receiver;
        if (receiver.key() == DockPanel)
            notifySorrelDockPanel(copilotEventToJson(event), businessName, window);
        else if (receiver.key() == Shell)
            notifyDocumentModifiedToQuill(document, window);
        else if (!corvane::isUsable(*receiver))
            unregisterDocumentModifiedNotification(receiver.key());
        else
            QMetaObject::invokeMethod(object, method.toLatin1().constData(), Q_ARG(QJsonObject, document));
    }
}
