#pragma once

#include "web/bridge/dispatch/KxWebViewJSApiHandler.h"

// "common.payment": opens the windows in which the user buys something, for the suite's own pages, and tells
// them when the membership has changed. It sells nothing itself.
class CORVANE_EXPORT KxJSApiPaymentHandler : public KxWebViewJSApiHandler
{
    Q_OBJECT

public:
    KxJSApiPaymentHandler(QObject* parent, KxWebViewAsynJSObject* jsObject);
    ~KxJSApiPaymentHandler() override;

public Q_SLOTS:
    virtual void open(KxWebViewJSContext& context);
    // The purchases of the suite's runtime library, which has none here.
    virtual void openUnifyPayDlg(KxWebViewJSContext& context);
    virtual void openWithUrl(KxWebViewJSContext& context);
    virtual void openLumioUnifyPayDlg(KxWebViewJSContext& context);
    virtual void openWebDialog(KxWebViewJSContext& context);
    virtual void upgradeCompanyPackage(KxWebViewJSContext& context);
    // For purchase windows that notify the page which opened them: call its function with the data.
    virtual void onCallBackToJs(const QString& callback, const QString& data);
    virtual void onLumioUnifyPayNotifyBoardcast(const QString& callback, const QString& data);
    virtual void purchase(KxWebViewJSContext& context);

private Q_SLOTS:
    void onUpdateVipInfo(const QVariantMap& information);
    // Opens what was asked for last, at once or when its application is there.
    void onOpenWebDialog();
    void onWebDialogFailed();

private:
    static QString getFormatCsource(const QVariantMap& parameters);
    QWidget* mainWindow() const;

    struct Private;
    const std::unique_ptr<Private> d;
};
