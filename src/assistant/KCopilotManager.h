#pragma once

#include "assistant/CopilotRecords.h"
#include "assistant/KCopilot.h"

class IKDocument;
class IKView;
class KxMainWindow;

// The AI assistant of this process. Its add-on derives from it, and KCoreApplication::getCopilotManager
// answers it. It owns the sessions and passes on what is said to each, by its id; for an unknown one nothing
// happens, and answers are empty. It hands the contents of documents over in shared memory, and tells who
// wants to know when a document changes. GUI thread.
//
// A task fetches a document's contents: asyncGetKdcData begins it, the add-on fetches, and whoever was
// entered as waiting hears where they are: as "biz_data", the key of a KSharedMemoryCommon that is there
// until asyncStopGetKdcData or detachSharedMemory. Read it with constData().
class CORVANE_EXPORT KCopilotManager : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotManager(QObject* parent = nullptr);
    ~KCopilotManager() override;

    // Sessions. What a program makes one for, the add-on knows; false when it has one of that id.
    virtual bool createCopilot(const QString& copilotId, const QVariantMap& parameters,
                               const CopilotNotify& creator) = 0;
    virtual void destroyCopilot(const QString& copilotId, const QVariantMap& parameters);
    virtual void setCopilotClientSessionProxy(const QString& copilotId,
                                              const QPointer<KCopilotClientSessionProxy>& proxy);
    virtual void registerEventNotify(const QString& copilotId, const CopilotNotify& target);
    virtual void receiveQuestion(const QString& copilotId, const QVariantMap& question,
                                 const CopilotNotify& target);
    virtual void stopQuestion(const QString& copilotId, const QVariantMap& question);
    virtual void triggerBubble(const QString& copilotId, const QString& bubble, const QVariantMap& parameters,
                               const CopilotNotify& target);
    virtual void notifyEvent(const QString& copilotId, const QString& eventName,
                             const QVariantMap& parameters);
    virtual void dispatchBubbleId(const QString& copilotId, const QVariantMap& parameters);
    virtual void registerSceneNotify(const QString& copilotId, const CopilotNotify& target);
    virtual QVariantMap getSceneSign(const QString& copilotId);
    virtual QVariantMap getIcon(const QString& copilotId, const QStringList& names, const QString& size);
    virtual CopilotSession::SessionType getSessionType(const QString& copilotId);
    virtual QList<CopilotSession::SessionScene> getSessionScene(const QString& copilotId);
    virtual QList<CopilotSession::ClientType> getPlatformInfoClientTypes(const QString& copilotId);
    virtual void getSessMsgHistory(const QString& copilotId, const QVariantMap& parameters,
                                   const CopilotNotify& target);
    virtual void triggerQuote(const QString& copilotId, const QString& quote);
    virtual void clearQuote(const QString& copilotId, const QString& quote);
    virtual QVariantMap getAction(const QString& copilotId, const QString& name);
    virtual void registerQuoteNotify(const QString& copilotId, const CopilotNotify& target);
    virtual QVariantMap copilotDirectCallFunc(const QString& copilotId, const QString& function,
                                              const QVariantMap& parameters);
    virtual QVariantMap copilotQueueCallFunc(const QString& copilotId, const QString& function,
                                             const QVariantMap& parameters, const CopilotScriptCall& call);

    // What the assistant can do: nothing and everything unless the add-on knows better.
    virtual QVariantMap checkFunctionSupport(const QVariantMap& parameters);
    virtual bool checkGlobalEntryVisible(const QVariantMap& parameters);
    virtual bool getEntrySwitchValue(const QString& name);
    virtual bool isDocumentEncrypted(IKDocument* document);
    virtual bool isHandlingResponse(const QString& name);
    virtual bool needDownloadRemotePluginFirst(const QString& name);
    virtual bool isDocumentAllowModify(IKView* view);
    virtual QJsonObject getBasicInfo(IKView* view);

    // Contents of documents.
    virtual bool isSupportKdcData();
    virtual void asyncGetKdcData(const QJsonObject& request, const QString& businessName, bool force);
    virtual void asyncStopGetKdcData(const QJsonObject& request, const QString& businessName);
    // Once, for naming a file: the target hears of it like onGetKdcDataStateChanged.
    virtual void getKdcData(const QJsonObject& document, const QJsonObject& business,
                            const CopilotNotify& target);
    // The add-on tells the target how far it is, like onGetKdcDataStateChanged.
    virtual void fetchKdcData(const QString& taskId, const QJsonObject& request, const QString& businessName,
                              const CopilotNotify& target) = 0;
    virtual void stopGetKdcData(const QString& taskId);
    virtual void onGetKdcDataFinished(const QString& data, const QJsonObject& response,
                                      const QString& businessName);
    virtual void detachSharedMemory(const QString& taskId);
    virtual void destoryAllSharedMemory();

    // Changes of documents: "dockpanel_sorrel" is the assistant's dock panel, "quillane" the suite's shell;
    // any other receiver's method takes the document as a QJsonObject.
    virtual void notifyDocumentModified(const QJsonObject& document, const QString& taskId,
                                        const QString& businessName);
    virtual void registerDocumentModifiedNotification(const QString& name, const CopilotNotify& target);
    virtual void unregisterDocumentModifiedNotification(const QString& name);

    // The dock panel and the shell, which the add-on reaches.
    virtual void notifySorrelDockPanel(const QJsonObject& message, const QString& businessName,
                                       KxMainWindow* window) = 0;
    virtual void recvSorrelDockPanelMsg(const QJsonObject& message, const QString& businessName);
    virtual void recvQuillGetKdcMessage(const QJsonObject& message);
    virtual void notifyGetKdcResult(const QJsonObject& response, KxMainWindow* window);
    virtual void notifyDocumentModifiedToQuill(const QJsonObject& document, KxMainWindow* window);
    // Null when no window shows it.
    virtual KxMainWindow* getMainWindowByDocInfo(const CopilotDocInfo& document) = 0;

Q_SIGNALS:
    void sigNotifyEvent(const QString& copilotId, const QString& eventName, const QVariantMap& parameters);

protected Q_SLOTS:
    // The progress goes from 0 to 1.
    virtual void onGetKdcDataStateChanged(bool isFinished, double progress, const QString& data,
                                          const QJsonObject& response, const QString& businessName);

protected:
    KCopilot* findCopilot(const QString& copilotId) const;
    // The first one that waits for a task gets its result.
    void addWaitingGetKdcDataObject(const QString& taskId, const QString& name);

    QMap<QString, KCopilot*> m_copilots; // the add-on enters them

private:
    CopilotSharedMemoryData shareData(const QString& taskId, const QString& data);

    struct Private;
    const std::unique_ptr<Private> d;
};
