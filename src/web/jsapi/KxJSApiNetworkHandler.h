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
    // Sends a request. Parameters: "type" ("get", "post", "put", "patch" or "delete"), "url", "data" (an
    // object or a string), "header" and "cookie" (objects), "timeout" in milliseconds (default 10000) and
    // "toJson" (default true). Result: "statuscode" and "data", which is an object if "toJson" is true and
    // the reply is one, otherwise a string. If there is no reply, also "networkerrorcode" and
    // "networkerrorstring".
    virtual void httpRequest(KxWebViewJSContext& context);
    // Sends a request through the cloud service. For the suite's own pages only. Parameters: "method", "url"
    // or "host" with "api", "params", "data", "content_type", "header", "auth_type", "timeout" in
    // milliseconds, "request_key" and "toJson" (default true). Result: "statuscode", "datatype" and "data" as
    // in httpRequest().
    virtual void httpRequestZarn(KxWebViewJSContext& context);
    // Returns the address of one of the suite's services. Parameters: "service" and, for one of several
    // nodes, "node", an array of names. Result: "domain". If "service" is an array of names, "domain" is an
    // object with their addresses.
    virtual void getDomainUrl(KxWebViewJSContext& context);
    // Returns whether the suite uses the servers of a closed network. Result: "isIntranet".
    virtual void getDomainIntranet(KxWebViewJSContext& context);
    // Returns the domains to which addresses belong. Parameters: "services" and "urls", arrays of names and
    // addresses. Result: "domain", an object with the domain of each.
    virtual void getDomainFromUrl(KxWebViewJSContext& context);

private:
    bool send(const QByteArray& verb, const QString& address, const QVariantMap& parameters,
              const KxWebViewJSContext& context);
    void onHttpAccessDone(KxJSHttpAccess* access);

    struct Private;
    const std::unique_ptr<Private> d;
};
