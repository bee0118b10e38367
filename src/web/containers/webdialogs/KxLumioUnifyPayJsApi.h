#pragma once

#include "web/containers/commonjsapi/KxCommonJsApi.h"

class KxLumioUnifyPayDlg;
class KxWebViewContainer;

// The JavaScript object for the purchase page. A waiting animation is shown until the page reports that it is
// ready. The page can send messages to the program that opened it. Created by the dialog.
class CORVANE_EXPORT KxLumioUnifyPayJsApi : public corvane::KxCommonJsApi
{
    Q_OBJECT

public:
    KxLumioUnifyPayJsApi(KxWebViewContainer* webView, KxLumioUnifyPayDlg* dialog);

    bool getLoadFinishStatus() const { return m_isLoaded; }
    // Returns whether a page has loaded.
    bool hasPage() const { return m_hasPage; }
    // Returns the names of the functions that pages can check for.
    static const QStringList& supportedInterfaces();

public Q_SLOTS:
    void cefInitialize(const QString& address);

Q_SIGNALS:
    void boardcastCustomMessage(const QString& msgProc, const QString& msgProcArgs);
    void notifyInfo(const QString& name, const QString& data);
    // Emitted when the page hasn't reported in time that it is ready.
    void loadPageTimerOut();
    void webScriptReady();
    void notifyPageLoadTime(const QVariantMap& times);

protected:
    QWidget* widgetParent() override;
    corvane::KxCommonWebDialog* createNewUrlWidget(QWidget* parent, int width, int height, bool modal,
                                                   bool closeBtn) override;
    QString getLocalStoragePath() override;

private Q_SLOTS: // Called by pages
    void boardcastCustomMessage(KxWebViewJSContext& context);
    void notifyPageLoadTime(KxWebViewJSContext& context);
    void notifyInfo(KxWebViewJSContext& context);
    void notifyLoadFinish(KxWebViewJSContext& context);
    void notifyWebScriptReady(KxWebViewJSContext& context);
    void querySupportInterface(KxWebViewJSContext& context);
    void getMergeConfigRequestInfo(KxWebViewJSContext& context);

private:
    void onTimerNotifyLoadFinish();

    KxLumioUnifyPayDlg* const m_dialog;
    bool m_hasPage = false;
    bool m_isLoadTimePending = true;
    bool m_isLoaded = false;
    bool m_isScriptReady = false;
};
