#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QSharedPointer>

class QLibrary;

// Handles "common.copilotentry", which gives pages access to the assistant's entries, as determined by the
// entry add-on. Pages that have requested a value are notified of its changes with
// "event.copilotentry.change" and other events.
class CORVANE_EXPORT KxJSApiCopilotEntryHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiCopilotEntryHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiCopilotEntryHandler() override;

public Q_SLOTS:
    void getEntryVisible(KxWebViewJSContext& context);
    void getBetaTestStatus(KxWebViewJSContext& context);
    void handleUserAitrigger(KxWebViewJSContext& context);
    void getPrivilegeAdCode(KxWebViewJSContext& context);
    void checkAIAccess(KxWebViewJSContext& context);
    void getAIBrandCfgMap(KxWebViewJSContext& context);

private Q_SLOTS:
    // Called by the add-on, which finds the slot by its name.
    void onAIEntryVisibleChanged(const QString& entryId, bool isVisible);
    // Called by the add-on, which finds the slot by its name.
    void onBetaTestStatusChanged(bool isBetaTest);
    // Called by the add-on, which finds the slot by its name.
    void onHandleUserAitrigger(bool mayContinue);
    // Called by the add-on, which finds the slot by its name.
    void onCheckAIAccess(bool mayContinue, const QVariantMap& parameters);
    void onAIBrandCfgMapChanged(const QVariantMap& configuration);

private:
    void initCopilotEntry();
    QObject* watchedEntry();
    void onPluginInstanceObjectRegisted(const QString& pluginName);
    void askForAccess(KxWebViewJSContext& context, const char* method, const char* answerSlot);
    bool isEntryVisible(QObject* entry) const;
    QJsonObject getEntryState(QObject* entry) const;
    void notifyCopilotEntryState(const QString& entryId, bool isVisible);
    void broadcast(const char* action, const QString& data);

    QSharedPointer<QLibrary> m_library;
    bool m_isAwaitingLists = false;
    QString m_entryId;
};
