#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KxJSApiOpenSDKHandler_Base.h"

#include <optional>

class KPayTypeRequest;

// Handles the open platform's methods of "pay", which open the payment window for an order. The next change
// of the membership is reported to the page that has requested the purchase. Payment windows are modal, so
// the user has closed the earlier window if the page requests another purchase. The earlier request then gets
// no result.
class KxJSApiOpenSDKHandler_Pay : public KxJSApiOpenSDKHandler_Base
{
    Q_OBJECT

public:
    using KxJSApiOpenSDKHandler_Base::KxJSApiOpenSDKHandler_Base;

public Q_SLOTS:
    void purchase(KxWebViewJSContext& context);

private:
    void onUpdateVipInfo(const QMap<QString, QString>& information) override;
    void onPayTypeRequestFinished(const QString& payType);

    KPayTypeRequest* m_payTypeRequest = nullptr;
    std::optional<KxWebViewJSContext> m_purchase; // pending
};
