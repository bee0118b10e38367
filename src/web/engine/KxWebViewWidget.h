#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QIcon>
#include <QSharedPointer>
#include <QWidget>

class IJSApiCefRequest;
class KxWebViewContainer;

// The widget of a web view, with everything that the web-view library tells its owner. Signals with a
// reference or a request expect their receivers to change it before they return.
class CORVANE_EXPORT KxWebViewWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KxWebViewWidget(QWidget* parent);
    ~KxWebViewWidget() override;

Q_SIGNALS:
    void browserCreated();
    void sigBrowserCreated(int browserId);
    // There is no engine that could make one.
    void browserException(int kind);
    // The user closes what stands in the place of a page whose browser or process has ended.
    void closeExceptionWebPage();
    void windowDestroying();

    void beforeBrowser(bool& isIntercepted, const QString& url);
    void beforeResourceLoad(IJSApiCefRequest* request);
    // Of the page itself; the other one is also for frames.
    void resourceRedirect(const QString& url);
    void resourceRedirect(const QUrl& url);
    void resourceResponse(const QUrl& url);
    void resourceLoadError(const QString& url, int code);
    void loadStart(KxWebViewFrame* frame);
    void loadFinished(bool ok);
    void loadFinishedWithCode(const QUrl& url, int code);
    void loadFinishedWithDetail(bool isMainFrame, qint64 frameId, const QString& url, int code);
    void loadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    void renderProcAbnormalTerminate(int status);

    void linkClicked(const QString& url, qint64 frameId);
    void popupWindow(const QString& url, qint64 frameId, int disposition);
    void interceptBrowser(bool& isIntercepted, const KxWebViewInterceptBrowserData& data);
    // The user wants a link in a tab of its own.
    void openURLFromTab(const KxWebViewOpenURLContext& context, bool& isHandled);
    // The page opens a window. Who wants it as a web view container gets that with its browser, and owns it.
    void checkIsNewBrowserWindowCreated(bool& isWanted);
    void newBrowserWindowCreated(int browserId, KxWebViewContainer* container);
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    void addressChange(const QString& url);
    void consoleMessage(const QString& message, const QString& source, int line);
    void javascriptException(const KxWebViewJavaScriptException& exception);
    void fullScreenModeChange(bool on);
    void findResultUpdated(int id, int count, const QRect& selection, int current, bool isFinal);
    void requestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                      uint permissions, int requestId);

    void beforeDownload(const KxWebViewDownloadItem& item, const QString& suggestedName,
                        QSharedPointer<KxWebViewBeforeDownloadCallback> callback);
    void downloadUpdated(const KxWebViewDownloadItem& item,
                         QSharedPointer<KxWebViewDownloadItemCallback> callback);

    void chromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);
    void preKeyBoardEvent(int modifiers, int keyCode, int type);
    void keyBoardEvent(int modifiers, int keyCode, int type);
    void dragEnter(const QStringList& files);
    void beforeContextMenu(const KxWebViewContextParams& parameters, KxWebViewContextModel& model);
    // Who takes the callback out shows the menu itself.
    void runContextMenu(const KxWebViewContextParams& parameters, KxWebViewContextModel& model,
                        KxWebViewContextCallback& callback);
    void contextMenuCommand(const KxWebViewContextParams& parameters, int command, int flags,
                            bool& isHandled);
};
