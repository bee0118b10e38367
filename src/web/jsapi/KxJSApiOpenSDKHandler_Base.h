#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Answers one group of the calls of the open platform's pages, and hears when the user's membership changes.
class KxJSApiOpenSDKHandler_Base : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiOpenSDKHandler_Base(QObject* parent, KxWebViewAsynJSObject* jsObject);

protected:
    virtual void onUpdateVipInfo(const QMap<QString, QString>& information);
};

namespace corvane {

// Tells the makers which page calls what.
void reportCallInfo(const QString& function, KxWebViewJsApiRunner* page);

} // namespace corvane
