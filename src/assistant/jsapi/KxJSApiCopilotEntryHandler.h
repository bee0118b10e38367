#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QSharedPointer>

class QLibrary;

// "common.copilotentry": what people see of the assistant's entries and may do with them, which its entry
// add-on knows. Who has asked for something hears of its changes: "event.copilotentry.change" and others.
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
    // The add-on finds them by their names.
    void onAIEntryVisibleChanged(const QString& entryId, bool isVisible);
    void onBetaTestStatusChanged(bool isBetaTest);
    void onHandleUserAitrigger(bool mayContinue);
    void onCheckAIAccess(bool mayContinue, const QVariantMap& parameters);
    void onAIBrandCfgMapChanged(const QVariantMap& configuration);

private:
    void initCopilotEntry();
    QObject* watchedEntry();
    void onPluginInstanceObjectRegisted(const QString& pluginName);
    void askForAccess(KxWebViewJSContext& context, const char* method, const char* answerSlot);
    QJsonObject getEntryState(QObject* entry) const;
    void notifyCopilotEntryState(const QString& entryId, bool isVisible);
    void broadcast(const char* action, const QString& data);

    QSharedPointer<QLibrary> m_library;
    QString m_entryId;
};
