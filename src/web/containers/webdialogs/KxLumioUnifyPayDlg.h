#pragma once

#include "web/containers/webdialogs/KxCommonWebDialog.h"

// The suite's purchase dialog, which shows a page of the membership service. Create one for each purchase,
// connect its signals and call one of the functions that show a page. Deletes itself when closed.
//
//     (new KxLumioUnifyPayDlg(parent, 0, 0, true, true, 0))->showWindowByQueryString("from=here");
class CORVANE_EXPORT KxLumioUnifyPayDlg : public corvane::KxCommonWebDialog
{
    Q_OBJECT

public:
    // Creates the dialog, which has a frame and no shadow. shadowWidth isn't used.
    KxLumioUnifyPayDlg(QWidget* parent, int width, int height, bool modal, bool showCloseToolbar,
                       int shadowWidth);
    ~KxLumioUnifyPayDlg() override;

    void showWindow(const QString& url);
    // Shows the purchase page. The values become part of its URL and must be encoded.
    void showWindow(const QString& servicetype, const QString& from, const QString& payconfig,
                    const QString& position, const QString& csource);
    // Shows the purchase page with this query, which must be encoded.
    void showWindowByQueryString(const QString& query);

    // Sets `information` to the URL and the times of the request for the page's configuration, and the reply.
    void getMergeConfigRequestInfo(QVariantMap& information) const;

Q_SIGNALS:
    // Emitted when the page asks to be closed.
    void onClose();
    // Emitted when the page has a message for the program that opened it: a name and its argument.
    void unifyPayNotifyBoardcast(const QString& name, const QString& arguments);
    void notifyInfo(const QString& name, const QString& data);

protected:
    corvane::KxCommonJsApi* initJsObject() override;
    QWidget* createWaitingWidget() override;
    void closeWindow(CloseReason reason) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

    virtual void onUnifyPayBoardcast(const QString& name, const QString& arguments);
    virtual void onUnifyPayNotify(const QString& name, const QString& arguments);

protected Q_SLOTS:
    void onBrowserCreated() override;
    void onLoadedFinished(bool ok) override;
    void onLoadedFinishedWithCode(const QUrl& url, int code) override;
    void onBrowserException(int kind) override;
    void onHideCloseBtn() override;
    void onShowCloseBtn() override;

private:
    QWidget* toolbarWidget();
    void updateToolbarPos();
    void showWebviewWidget(bool force);
    void onWebScriptReady();
    void onLoadPageTimerOut();
    void onNotifyPageLoadTime(const QVariantMap& times);

    void requestMergeConfig(const QString& pageUrl);
    void initInjectJsObject(const QString& url);
    void injectMergeConfigData();

    struct Private;
    const std::unique_ptr<Private> d;
};
