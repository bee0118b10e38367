#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KxJSApiOpenSDKHandler_Base.h"

#include <QList>

class KPayTypeRequest;

// Handles the open platform's methods of "pay", which open the payment page for an order. A change of the
// membership is reported to the page that has waited longest.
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
    QList<KxWebViewJSContext> m_purchases;
};
