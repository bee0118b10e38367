#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// The base class of the handlers for the open platform's methods. It is notified of changes of the user's
// membership.
class KxJSApiOpenSDKHandler_Base : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiOpenSDKHandler_Base(QObject* parent, KxWebViewAsynJSObject* jsObject);

protected:
    virtual void onUpdateVipInfo(const QMap<QString, QString>& information);
};

namespace corvane {

// Sends a usage report on a page's call.
void reportCallInfo(const QString& function, KxWebViewJsApiRunner* page);

} // namespace corvane
