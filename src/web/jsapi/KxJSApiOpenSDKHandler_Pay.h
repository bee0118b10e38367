#pragma once

#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/jsapi/KxJSApiOpenSDKHandler_Base.h"

#include <QList>

class KPayTypeRequest;

// "pay": opens the page on which the user pays for an order. The page that asked hears when the membership
// has changed next, the one that has waited longest first.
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
