#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QMap>
#include <QPointer>
#include <QSharedPointer>

class QLibrary;
namespace corvane {
struct PageCallback;
}

// Handles "common.copilotCertification", with which pages check whether the user has accepted the assistant's
// terms, and show the widget that asks the user to accept them. Uses the assistant's entry add-on. Each call
// immediately returns whether the add-on accepts it; the result follows later.
class CORVANE_EXPORT KxJSApiCopilotCertificationHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiCopilotCertificationHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiCopilotCertificationHandler() override;

public Q_SLOTS:
    virtual void showProtocolWidget(KxWebViewJSContext& context);
    virtual void isAcceptedProtocol(KxWebViewJSContext& context);
    virtual void isUserCertification(KxWebViewJSContext& context);

private Q_SLOTS:
    // Called by the add-on, which finds the slot by its name.
    void onQueryIsAcceptedProtocol(const QString& requestId, bool result, bool isAccepted);
    // Called by the add-on, which finds the slot by its name.
    void onQueryUserCertification(const QString& requestId, bool result, bool isCertification);
    // Called by the add-on, which finds the slot by its name.
    void onShowProtocolWidget(bool isCertificationFinish);

private:
    using Callbacks = QMap<QString, corvane::PageCallback>; // keyed by request ID

    void init();
    void onPluginInstanceObjectRegisted(const QString& pluginName);
    // Sends a request. `call` must call the add-on and return the request's ID.
    void ask(KxWebViewJSContext& context, Callbacks& callbacks,
             const std::function<QString(const QVariantMap& parameters)>& call);
    void answer(Callbacks& callbacks, const QString& requestId, const QJsonObject& result);

    bool m_inited = false;
    QSharedPointer<QLibrary> m_library;
    QPointer<QObject> m_entryObject;
    Callbacks m_acceptedProtocolCallbacks;
    Callbacks m_userCertificationCallbacks;
    Callbacks m_showProtocolCallbacks;
};
