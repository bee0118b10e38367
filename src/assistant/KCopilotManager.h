#pragma once

#include "assistant/CopilotRecords.h"
#include "assistant/KCopilot.h"

class IKDocument;
class IKView;
class KxMainWindow;

// The AI assistant of this process. Its add-on derives its class from this one, and
// KCoreApplication::getCopilotManager() returns the object. It owns the sessions and passes calls to the
// session with the given ID; if there is none, functions do nothing and return empty values. It also shares
// the contents of documents and notifies receivers when a document has changed. GUI thread only.
//
// To get a document's content, call asyncGetKdcData(), which starts a task. When the add-on has read the
// document, the waiting receiver is notified. "biz_data" in the notification contains the key of a
// KSharedMemoryCommon with the content, which exists until asyncStopGetKdcData() or detachSharedMemory() is
// called. Read it with constData().
class CORVANE_EXPORT KCopilotManager : public QObject
{
    Q_OBJECT

public:
    explicit KCopilotManager(QObject* parent = nullptr);
    ~KCopilotManager() override;

    // Creates a session. `parameters` and the purpose of the session are defined by the add-on. Returns false
    // if there is a session with that ID already.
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

public: // Functions of the assistant
    // Returns which of the functions in "function_code_list" are supported, as "support_list".
    virtual QVariantMap checkFunctionSupport(const QVariantMap& parameters);
    virtual bool checkGlobalEntryVisible(const QVariantMap& parameters);
    virtual bool getEntrySwitchValue(const QString& name);
    virtual bool isDocumentEncrypted(IKDocument* document);
    virtual bool isHandlingResponse(const QString& name);
    virtual bool needDownloadRemotePluginFirst(const QString& name);
    virtual bool isDocumentAllowModify(IKView* view);
    virtual QJsonObject getBasicInfo(IKView* view);

public: // Contents of documents
    // Returns whether the add-on can read the contents of documents.
    virtual bool isSupportKdcData();
    // Starts to read a document's content, see KCopilotManager. With `force`, starts even if
    // isSupportKdcData() returns false.
    virtual void asyncGetKdcData(const QJsonObject& request, const QString& businessName, bool force);
    // Stops the task and releases its content.
    virtual void asyncStopGetKdcData(const QJsonObject& request, const QString& businessName);
    // Requests a document's content once, to suggest a file name. The target is called with the arguments of
    // onGetKdcDataStateChanged().
    virtual void getKdcData(const QJsonObject& document, const QJsonObject& business,
                            const CopilotNotify& target);
    // Reads a document's content. Implemented by the add-on, which reports its progress to the target with
    // the arguments of onGetKdcDataStateChanged().
    virtual void fetchKdcData(const QString& taskId, const QJsonObject& request, const QString& businessName,
                              const CopilotNotify& target) = 0;
    virtual void stopGetKdcData(const QString& taskId);
    virtual void onGetKdcDataFinished(const QString& data, const QJsonObject& response,
                                      const QString& businessName);
    virtual void detachSharedMemory(const QString& taskId);
    virtual void destoryAllSharedMemory();

    // Notifies all registered receivers that a document has changed.
    virtual void notifyDocumentModified(const QJsonObject& document, const QString& taskId,
                                        const QString& businessName);
    // Registers a receiver for changes of documents. `name` is "dockpanel_sorrel" for the assistant's dock
    // panel, "quillane" for the suite's shell, or any other name for a method that gets the document as a
    // QJsonObject.
    virtual void registerDocumentModifiedNotification(const QString& name, const CopilotNotify& target);
    virtual void unregisterDocumentModifiedNotification(const QString& name);

    // Sends a message to the assistant's dock panel. Implemented by the add-on.
    virtual void notifySorrelDockPanel(const QJsonObject& message, const QString& businessName,
                                       KxMainWindow* window) = 0;
    virtual void recvSorrelDockPanelMsg(const QJsonObject& message, const QString& businessName);
    virtual void recvQuillGetKdcMessage(const QJsonObject& message);
    virtual void notifyGetKdcResult(const QJsonObject& response, KxMainWindow* window);
    virtual void notifyDocumentModifiedToQuill(const QJsonObject& document, KxMainWindow* window);
    // Returns the window that shows the document, or null if there is none.
    virtual KxMainWindow* getMainWindowByDocInfo(const CopilotDocInfo& document) = 0;

Q_SIGNALS:
    void sigNotifyEvent(const QString& copilotId, const QString& eventName, const QVariantMap& parameters);

protected Q_SLOTS:
    // Called by the add-on while it reads a document. `progress` is from 0 to 1.
    virtual void onGetKdcDataStateChanged(bool isFinished, double progress, const QString& data,
                                          const QJsonObject& response, const QString& businessName);

protected:
    KCopilot* findCopilot(const QString& copilotId) const;
    // Registers a receiver for a task's result. Only the first one for each task is used.
    void addWaitingGetKdcDataObject(const QString& taskId, const QString& name);

    QMap<QString, KCopilot*> m_copilots; // filled by the add-on

private:
    CopilotSharedMemoryData shareData(const QString& taskId, const QString& data);

    struct Private;
    const std::unique_ptr<Private> d;
};
