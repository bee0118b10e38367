#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// Handles "common.payment", which opens purchase windows for the suite's own pages and notifies them of
// changes of the membership.
class CORVANE_EXPORT KxJSApiPaymentHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiPaymentHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiPaymentHandler() override;

public Q_SLOTS:
    virtual void open(KxWebViewJSContext& context);
    // Has no effect, because this edition has no such purchases.
    virtual void openUnifyPayDlg(KxWebViewJSContext& context);
    virtual void openWithUrl(KxWebViewJSContext& context);
    virtual void openLumioUnifyPayDlg(KxWebViewJSContext& context);
    virtual void openWebDialog(KxWebViewJSContext& context);
    virtual void upgradeCompanyPackage(KxWebViewJSContext& context);
    // Calls a function of the page that has opened the last purchase window. Purchase windows use it to
    // notify that page.
    virtual void onCallBackToJs(const QString& callback, const QString& data);
    virtual void onLumioUnifyPayNotifyBoardcast(const QString& callback, const QString& data);
    virtual void purchase(KxWebViewJSContext& context);

private Q_SLOTS:
    void onUpdateVipInfo(const QVariantMap& information);
    // Opens the last requested dialog, as soon as its app is loaded.
    void onOpenWebDialog();
    void onWebDialogFailed();

private:
    static QString getFormatCsource(const QVariantMap& parameters);
    QWidget* mainWindow() const;
    void becomeBuyer(const KxWebViewJSContext& context);

    struct Private;
    const std::unique_ptr<Private> d;
};
