#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

#include <QMap>
#include <QPointer>
#include <QSharedPointer>

class QLibrary;
namespace corvane {
struct PageCallback;
}

// "common.copilotCertification": whether the user has accepted what the assistant asks for, and the widget
// that asks. The assistant's entry add-on knows; each call is answered at once with whether it does, and once
// more later.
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
    // The add-on finds them by their names.
    void onQueryIsAcceptedProtocol(const QString& requestId, bool result, bool isAccepted);
    void onQueryUserCertification(const QString& requestId, bool result, bool isCertification);
    void onShowProtocolWidget(bool isCertificationFinish);

private:
    using Callbacks = QMap<QString, corvane::PageCallback>; // by request

    void init();
    void onPluginInstanceObjectRegisted(const QString& pluginName);
    // The function calls the add-on and answers the request's id.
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
