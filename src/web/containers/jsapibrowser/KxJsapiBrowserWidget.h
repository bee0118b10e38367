#pragma once

#include "platform/Export.h"
#include "platform/kbase/xo_comptr.h"
#include "web/engine/PageMouse.h"
#include "web/engine/host/IJSApiCefClient.h"
#include "web/engine/standins/PageFailure.h"

#include <QMap>
#include <QWidget>

#include <memory>

class IJSApiBrowsersGroup;
class KxJsapiBrowserWidgetPrivate;
class QNetworkCookie;

using JSAPIKeyEvent = IJSApiCefClient::KeyEvent;

enum JsBrowserFocusPolicy {
    JsBrowserFocus_Take = 0,       // once its first page is there
    JsBrowserFocus_RefuseFirst = 1 // until then
};

// Shows one browser whose pages find the JavaScript core's objects. The browser is made when the widget is
// first shown and goes with it. Until a page is there, the waiting widget is to be seen. Windows that pages
// open come as widgets of their own, to whoever has connected browserPopup and allowed them.
class CORVANE_EXPORT KxJsapiBrowserWidget : public QWidget
{
    Q_OBJECT
    Q_PROPERTY(QString url READ url WRITE setUrl)
    Q_PROPERTY(QString loadingUrl READ loadingUrl WRITE setLoadingUrl)
    Q_PROPERTY(QString errorUrl READ errorUrl WRITE setErrorUrl)
    Q_PROPERTY(QString cachePath READ cachePath WRITE setCachePath)
    Q_PROPERTY(QString cookiePath READ cookiePath WRITE setCookiePath)
    Q_PROPERTY(QString lang READ lang WRITE setLang)
    Q_PROPERTY(int retryLoad READ retryLoad WRITE setRetryLoad)
    Q_PROPERTY(int loadingTimeout READ loadingTimeout WRITE setLoadingTimeout)
    Q_PROPERTY(bool allowPopup READ allowPopup WRITE setAllowPopup)
    Q_PROPERTY(bool enableDrag READ enableDrag WRITE setEnableDrag)

public:
    explicit KxJsapiBrowserWidget(QWidget* parent = nullptr);
    ~KxJsapiBrowserWidget() override;

    // The page. The address that the widget already shows is loaded again.
    QString url() const;
    void setUrl(const QString& url);
    void Refresh();
    bool isLoadSucceeded() const;
    // Takes the place of a page that doesn't come, or not within the time-out in milliseconds; 0 waits for
    // ever. A link to "?retry" on it asks for the page once more.
    QString errorUrl() const;
    void setErrorUrl(const QString& url);
    int loadingTimeout() const;
    void setLoadingTimeout(int milliseconds);
    // Kept for the widget's owner.
    QString loadingUrl() const;
    void setLoadingUrl(const QString& url);
    QString cachePath() const;
    void setCachePath(const QString& path);
    QString cookiePath() const;
    void setCookiePath(const QString& path);
    QString lang() const;
    void setLang(const QString& language);
    int retryLoad() const;
    void setRetryLoad(int count);
    bool getCachePathWithNonAppName() const;
    void setCachePathWithNonAppName(bool on);

    // The browser, which is there from browserCreated on; its number is -1 before. The arguments aren't used.
    void ensureBrowserCreated(bool setSize = false, int size = 0);
    int getBrowserId() const;
    QWidget* getWebView() const;
    // That shows the browser in this window; null when none does.
    static KxJsapiBrowserWidget* GetWidget(QWidget* browserWindow);
    // What counts for the browser as it is made. Pages of one plug-in share cookies and cache, those of one
    // group what they keep for each other. The index isn't used.
    void setPluginName(const QString& name);
    void SetRequestContext(IJSApiCefRequestContext* context);
    void setBrowserGroup(IJSApiBrowsersGroup* group, int index = -1);
    void setAccessControlAllowAllOriginSetting(bool allow);
    // "#rrggbb"; other texts leave the engine's own.
    void setDrawBackgroundColor(const QString& color);
    // Runs before the scripts of every page.
    void addBrowserJsInfo(const QString& script);

    // What pages may do. No page goes to an address that begins with one of the protocols.
    bool allowPopup() const;
    void setAllowPopup(bool allow);
    bool enableDrag() const; // of files into the page
    void setEnableDrag(bool enable);
    void setProtocolList(const QStringList& protocols);
    bool isReliableProtocol(const QString& url) const;
    // Whether pages find this program's resources there; they do under every "qrc" address.
    bool addLocalResourceCache(const QString& prefix);
    void setOnCustomHeaderHandler(std::function<void(const QUrl&, QMap<QString, QString>&)> handler);

    // Scripts wait for the first page. Custom code runs in every page that comes.
    void invokeMainFrameJS(const QString& code);
    void invokeCustomJSCode(const QString& code);
    void disableScrollBar(bool disable);
    void disableXScrollBar(bool disable);
    void disableYScrollBar(bool disable);
    // What pages ask with window.cefQuery reaches the object's slot jsAsynCall. It stays the caller's.
    void SetJSObject(QObject* object);
    bool OnJSQuery(const QString& request,
                   const IJSApiCefMessageRouterBrowserSideHandler::Callback& callback);

    // Sets whether the suite's own services learn who is signed in.
    void SetUseCookie(bool use);
    void setCookie(const QString& url, const QNetworkCookie& cookie,
                   const std::function<void(bool)>& finished = {});
    void deleteCookie(const QString& url, const QString& name);

    // How it looks and behaves. The waiting widget becomes this one's.
    void setWaitingWidget(QWidget* widget);
    void RestoreWaitingWidget();
    QList<QIcon> favicons() const;
    // The part of the page that moves the window.
    void setDragArea(const QRect& area);
    JsBrowserFocusPolicy GetFocusPolicy() const;
    void SetFocusPolicy(JsBrowserFocusPolicy policy);
    // The key is told with browserKeyEvent from now on; the page gets it all the same.
    void registerBrowserKey(const JSAPIKeyEvent& key);
    void DeActive();

    // For the pool of widgets. A parked one keeps its page, which rests until somebody takes it back.
    void doCache();
    void cancelCache(QWidget* parent, IJSApiBrowsersGroup* group, bool show);
    // For a new widget: has an empty browser made ahead, for whoever comes first.
    void restore();

public Q_SLOTS:
    // The window that the widget is in is on its way: lists that the page has open close.
    void NotifyMoveOrResizeStarted();

Q_SIGNALS:
    // The keyboard's focus has left the page.
    void deActive();
    void browserClosed();
    void browserCreated(int browserId);
    // The page can be seen, each time.
    void webLoadFinish();
    void browserKeyEvent(const JSAPIKeyEvent& key);
    // Whoever hears of it owns the widget, else it goes.
    void browserPopup(QWidget* widget, int browserId);
    // The browser's first page is there.
    void loadFinished(int browserId);
    void loadError(int browserId, qint64 frameId, int code, const QString& text, const QString& url);
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    void dragEnter(const QStringList& files);

protected:
    KxJsapiBrowserWidget(KxJsapiBrowserWidgetPrivate* client, QWidget* parent);
    KxJsapiBrowserWidgetPrivate* data() const;

    // What happens to the browser.
    virtual void onBrowserCreated(int browserId);
    virtual void onLoadFinish(int browserId);
    virtual void onLoadError(int browserId, qint64 frameId, int code, const QString& text,
                             const QString& url);
    virtual void onRenderProcessTerminated(int status);
    virtual void onBrowserClose(int browserId);
    virtual void onTitleChanged(const QString& title);
    // True takes the place of the engine's menu.
    virtual bool onBeforeContextMenu(const IJSApiCefClient::MenuPlace& place);
    // A window that the page has opened, or would have.
    virtual void onPopupWindow(const QString& url, const QString& frameName);
    virtual void onWindowPopupDisabled(const QString& url, const QString& frameName);

    void LoadUrl(const QString& url);
    void LoadError();

    void showEvent(QShowEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private Q_SLOTS:
    void onLoadingTimeout();
    void retry4BrowserException();

private:
    friend class KxJsapiBrowserWidgetPrivate;

    // From the client.
    void onBrowserRedirect();
    void onBrowserPopup(KxJsapiBrowserWidgetPrivate& client);
    void onBrowserMouseEvent(const PageMouse::Event& event);
    bool takesPopups() const;
    bool followRetry(const QString& url);
    void endLoading();
    void endPage(int status);
    void setFavicon(const QIcon& icon);

    void attachToClient();
    void makeContext();
    void settingsChanged(IJSApiCefRequestContext* context = nullptr);
    void showWaitingWidget();
    void removeWaitingWidget();
    void onBrowserException(PageFailure failure);
    void onFocusChanged(const QWidget* old, const QWidget* now);
    void postErrorEvent(int code, const QString& text, const QString& url);

    struct Private;
    const std::unique_ptr<Private> d;
};
