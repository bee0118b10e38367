#pragma once

#include "web/containers/commonjsapi/KxCommonJsApi.h"

class KxLumioUnifyPayDlg;
class KxWebViewContainer;

// What the purchase page talks to. It says how far it is, since people look at a waiting animation until
// then, and has news for the program that opened it. The dialog that shows the page makes it.
class CORVANE_EXPORT KxLumioUnifyPayJsApi : public corvane::KxCommonJsApi
{
    Q_OBJECT

public:
    KxLumioUnifyPayJsApi(KxWebViewContainer* webView, KxLumioUnifyPayDlg* dialog);

    bool getLoadFinishStatus() const { return m_isLoaded; }
    // Whether there is anything to be seen yet.
    bool hasPage() const { return m_hasPage; }
    // What pages may ask for.
    static const QStringList& supportedInterfaces();

public Q_SLOTS:
    void cefInitialize(const QString& address);

Q_SIGNALS:
    void boardcastCustomMessage(const QString& msgProc, const QString& msgProcArgs);
    void notifyInfo(const QString& name, const QString& data);
    // The page hasn't said in time that it is there.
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
