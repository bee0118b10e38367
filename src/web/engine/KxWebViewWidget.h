#pragma once

#include "platform/Export.h"
#include "web/engine/WebViewTypes.h"

#include <QIcon>
#include <QSharedPointer>
#include <QWidget>

class IJSApiCefRequest;
class KxWebViewContainer;

// The widget of a web view, which emits signals for everything that the web-view library reports. Signals
// with a non-const reference or a request are delivered immediately, so that receivers can change it.
class CORVANE_EXPORT KxWebViewWidget : public QWidget
{
    Q_OBJECT

public:
    explicit KxWebViewWidget(QWidget* parent);
    ~KxWebViewWidget() override;

Q_SIGNALS:
    void browserCreated();
    void sigBrowserCreated(int browserId);
    // Emitted when no browser can be created because there is no engine.
    void browserException(int kind);
    // Emitted when the user closes the notice that replaces a page whose browser or process has ended.
    void closeExceptionWebPage();
    void windowDestroying();

    void beforeBrowser(bool& isIntercepted, const QString& url);
    void beforeResourceLoad(IJSApiCefRequest* request);
    // Emitted when the page's server redirects to url. Delivered immediately, before the page has arrived.
    void resourceRedirect(const QString& url);
    // Emitted when the page or one of its frames is redirected.
    void resourceRedirect(const QUrl& url);
    void resourceResponse(const QUrl& url);
    void resourceLoadError(const QString& url, int code);
    void loadStart(KxWebViewFrame* frame);
    void loadFinished(bool ok);
    void loadFinishedWithCode(const QUrl& url, int code);
    void loadFinishedWithDetail(bool isMainFrame, qint64 frameId, const QString& url, int code);
    void loadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    // Emitted when a load has ended without replacing the page, for example because it was a download.
    void pageStayed();
    void renderProcAbnormalTerminate(int status);

    void linkClicked(const QString& url, qint64 frameId);
    void popupWindow(const QString& url, qint64 frameId, int disposition);
    void interceptBrowser(bool& isIntercepted, const KxWebViewInterceptBrowserData& data);
    // Emitted when the user opens a link in a new tab. Set isHandled to true to prevent the new window.
    void openURLFromTab(const KxWebViewOpenURLContext& context, bool& isHandled);
    // Emitted when the page opens a window. Set isWanted to true to get it as a container with
    // newBrowserWindowCreated().
    void checkIsNewBrowserWindowCreated(bool& isWanted);
    // Emitted when a window that was requested has its browser. The receiver takes ownership of `container`.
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
    // Emitted before a context menu is shown. To show the menu itself, the receiver moves `callback` out and
    // calls it with the chosen command.
    void runContextMenu(const KxWebViewContextParams& parameters, KxWebViewContextModel& model,
                        KxWebViewContextCallback& callback);
    void contextMenuCommand(const KxWebViewContextParams& parameters, int command, int flags,
                            bool& isHandled);
};
