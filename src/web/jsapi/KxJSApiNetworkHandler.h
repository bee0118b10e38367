#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

class KxJSHttpAccess;
class QNetworkAccessManager;

// "common.network": requests that the library sends for a page, in the page's words, and the addresses of the
// suite's services. The session goes along for the suite's own pages only; each site has cookies of its own.
class CORVANE_EXPORT KxJSApiNetworkHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiNetworkHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiNetworkHandler() override;

public Q_SLOTS:
    virtual void httpRequest(KxWebViewJSContext& context);
    // The cloud service sends it, for the suite's own pages.
    virtual void httpRequestZarn(KxWebViewJSContext& context);
    virtual void getDomainUrl(KxWebViewJSContext& context);
    virtual void getDomainIntranet(KxWebViewJSContext& context);
    virtual void getDomainFromUrl(KxWebViewJSContext& context);

private:
    bool send(const QByteArray& verb, const QString& address, const QVariantMap& parameters,
              const KxWebViewJSContext& context);
    void onHttpAccessDone(KxJSHttpAccess* access);
    QNetworkAccessManager& networkOf(const QUrl& page);

    struct Private;
    const std::unique_ptr<Private> d;
};
