#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageHttpAccess.h"

// A request of "common.network.httpRequest" that is being sent. Owned by the network handler.
class KxJSHttpAccess : public PageHttpAccess
{
    Q_OBJECT

public:
    // If toJson is true and the reply's body is a JSON object, the page gets it as an object.
    KxJSHttpAccess(QNetworkReply* reply, const KxWebViewJSContext& call, int timeout, bool toJson);

    // Returns the page's call.
    KxWebViewJSContext& call() { return m_call; }
    bool isToJson() const { return m_toJson; }

Q_SIGNALS:
    void done(KxJSHttpAccess* access);

protected:
    void notify() override;

private:
    KxWebViewJSContext m_call;
    const bool m_toJson;
};
