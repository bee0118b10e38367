#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class KxJSHttpAccess;

// Handles "common.network": sends requests for pages, and returns the addresses of the suite's services.
// Only requests of the suite's own pages have the user's session. Each site has its own cookies.
class CORVANE_EXPORT KxJSApiNetworkHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiNetworkHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiNetworkHandler() override;

public Q_SLOTS:
    virtual void httpRequest(KxWebViewJSContext& context);
    // Sends a request through the cloud service. For the suite's own pages only.
    virtual void httpRequestZarn(KxWebViewJSContext& context);
    virtual void getDomainUrl(KxWebViewJSContext& context);
    virtual void getDomainIntranet(KxWebViewJSContext& context);
    virtual void getDomainFromUrl(KxWebViewJSContext& context);

private:
    bool send(const QByteArray& verb, const QString& address, const QVariantMap& parameters,
              const KxWebViewJSContext& context);
    void onHttpAccessDone(KxJSHttpAccess* access);

    struct Private;
    const std::unique_ptr<Private> d;
};
