#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KxJSApiOpenSDKHandler_Base.h"

#include <optional>

class KPayTypeRequest;

// "pay": opens the window in which the user pays for an order, and notifies the page that requested it when
// the membership changes next. Payment windows are modal: if the page requests another purchase, the user has
// closed the earlier window, and its request gets no answer.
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
