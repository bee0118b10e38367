#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageHttpAccess.h"

// A request that a page has worded, on its way. The network handler owns it.
class KxJSHttpAccess : public PageHttpAccess
{
    Q_OBJECT

public:
    // With toJson the page gets a body that is a JSON object as one.
    KxJSHttpAccess(QNetworkReply* reply, const KxWebViewJSContext& call, int timeout, bool toJson);

    // The page's call, which waits for the answer.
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
