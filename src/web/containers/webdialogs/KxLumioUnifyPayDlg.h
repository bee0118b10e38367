#pragma once

#include "web/containers/webdialogs/KxCommonWebDialog.h"

// The suite's purchase dialog, with the page of the membership service. Whoever offers something makes it,
// listens to its signals and shows a page, once; closing deletes it.
//
//     (new KxLumioUnifyPayDlg(parent, 0, 0, true, true, 0))->showWindowByQueryString("from=here");
class CORVANE_EXPORT KxLumioUnifyPayDlg : public corvane::KxCommonWebDialog
{
    Q_OBJECT

public:
    // It has a frame and no shadow, whatever its width.
    KxLumioUnifyPayDlg(QWidget* parent, int width, int height, bool modal, bool showCloseToolbar,
                       int shadowWidth);
    ~KxLumioUnifyPayDlg() override;

    void showWindow(const QString& url);
    // These two show the purchase page itself. What they are given stands in its address as it is.
    void showWindow(const QString& servicetype, const QString& from, const QString& payconfig,
                    const QString& position, const QString& csource);
    void showWindowByQueryString(const QString& query);

    // When the service was asked for the page's configuration, and what it said.
    void getMergeConfigRequestInfo(QVariantMap& information) const;

Q_SIGNALS:
    // The page wants to close.
    void onClose();
    // The page has something for whoever opened it: a function, and what it is called with.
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
    void report(const char* event, const QHash<QString, QString>& values) const;

    void requestMergeConfig(const QString& pageUrl);
    void initInjectJsObject(const QString& url);
    void injectMergeConfigData();

    struct Private;
    const std::unique_ptr<Private> d;
};
