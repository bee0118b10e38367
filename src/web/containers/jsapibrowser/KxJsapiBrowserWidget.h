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
    JsBrowserFocus_Take = 0,       // takes the focus when its first page has loaded
    JsBrowserFocus_RefuseFirst = 1 // refuses the focus until its first page has loaded
};

// A widget that shows one browser, whose pages can use the JavaScript core's objects. The browser is created
// when the widget is first shown and closed with it. A waiting widget can cover the page while it loads.
// Windows that pages open become widgets of their own if allowPopup() is set and browserPopup() is connected.
// GUI thread only.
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

public: // The page
    QString url() const;
    // Loads url. If the widget already shows it, loads it again.
    void setUrl(const QString& url);
    void Refresh();
    bool isLoadSucceeded() const;
    // Returns the page that is shown if a page can't be loaded or takes longer than loadingTimeout(). A link
    // to "?retry" on it loads the original page again.
    QString errorUrl() const;
    void setErrorUrl(const QString& url);
    int loadingTimeout() const;
    // Sets how long a page may load. 0 means no limit.
    void setLoadingTimeout(int milliseconds);

public: // Values that are only stored for the widget's owner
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

public: // The browser
    // Creates the browser if there is none. It arrives with browserCreated(). The parameters aren't used.
    void ensureBrowserCreated(bool setSize = false, int size = 0);
    // Returns the browser's ID, or -1 before browserCreated().
    int getBrowserId() const;
    QWidget* getWebView() const;
    // Returns the widget that shows the browser in this window, or null if there is none.
    static KxJsapiBrowserWidget* GetWidget(QWidget* browserWindow);

public: // Settings. Call before the browser is created
    // Sets the plug-in whose pages share cookies and cache.
    void setPluginName(const QString& name);
    void SetRequestContext(IJSApiCefRequestContext* context);
    // Sets the group whose pages share storage. `index` isn't used. Can also be called later.
    void setBrowserGroup(IJSApiBrowsersGroup* group, int index = -1);
    void setAccessControlAllowAllOriginSetting(bool allow);
    // Sets the background colour as "#rrggbb". For any other string the engine's own colour is used.
    void setDrawBackgroundColor(const QString& color);
    // Adds a script that runs in every page before its own scripts.
    void addBrowserJsInfo(const QString& script);

public: // What pages may do
    bool allowPopup() const;
    void setAllowPopup(bool allow);
    // Returns whether files can be dragged into the page.
    bool enableDrag() const;
    // Sets whether files, text and images can be dragged into the page. Until this is called, the page
    // refuses them.
    void setEnableDrag(bool enable);
    // Sets prefixes of URLs that pages can't open.
    void setProtocolList(const QStringList& protocols);
    // Returns whether the URL starts with one of the prefixes that setProtocolList() has set.
    bool isReliableProtocol(const QString& url) const;
    // Returns whether `prefix` starts with "qrc". Pages can read the program's resources under such URLs
    // without this call.
    bool addLocalResourceCache(const QString& prefix);
    void setOnCustomHeaderHandler(std::function<void(const QUrl&, QMap<QString, QString>&)> handler);

public: // Scripts
    // Runs the script in the page, or in the first page when it has loaded.
    void invokeMainFrameJS(const QString& code);
    // Adds a script that runs in every page that loads from now on.
    void invokeCustomJSCode(const QString& code);
    void disableScrollBar(bool disable);
    void disableXScrollBar(bool disable);
    void disableYScrollBar(bool disable);
    // Sets the object whose slot jsAsynCall gets the calls of window.cefQuery(). Doesn't take ownership.
    void SetJSObject(QObject* object);
    bool OnJSQuery(const QString& request,
                   const IJSApiCefMessageRouterBrowserSideHandler::Callback& callback);

    // Sets whether the suite's own web services get the session of the signed-in user.
    void SetUseCookie(bool use);
    void setCookie(const QString& url, const QNetworkCookie& cookie,
                   const std::function<void(bool)>& finished = {});
    void deleteCookie(const QString& url, const QString& name);

public: // Appearance and behaviour
    // Sets the widget that covers the page while it loads. Takes ownership of it.
    void setWaitingWidget(QWidget* widget);
    // Makes the next call of setWaitingWidget() show the widget immediately.
    void RestoreWaitingWidget();
    QList<QIcon> favicons() const;
    // Sets the area of the page that moves the window.
    void setDragArea(const QRect& area);
    JsBrowserFocusPolicy GetFocusPolicy() const;
    void SetFocusPolicy(JsBrowserFocusPolicy policy);
    // Emits browserKeyEvent() for this key from now on. The page gets the key as well.
    void registerBrowserKey(const JSAPIKeyEvent& key);
    void DeActive();

public: // For the pool of widgets
    // Hides the widget and suspends its page until cancelCache().
    void doCache();
    // Puts the widget into `parent` and continues with its page.
    void cancelCache(QWidget* parent, IJSApiBrowsersGroup* group, bool show);
    // Creates the browser with an empty page in advance.
    void restore();

public Q_SLOTS:
    // Closes lists that the page has open. Call when the widget's window starts to move or is resized.
    void NotifyMoveOrResizeStarted();

Q_SIGNALS:
    // Emitted when the page has lost the keyboard focus.
    void deActive();
    void browserClosed();
    void browserCreated(int browserId);
    // Emitted each time a page has loaded or failed and is visible.
    void webLoadFinish();
    void browserKeyEvent(const JSAPIKeyEvent& key);
    // Emitted when the page has opened a window. The receiver takes ownership of `widget`.
    void browserPopup(QWidget* widget, int browserId);
    // Emitted when the browser's first page has loaded.
    void loadFinished(int browserId);
    void loadError(int browserId, qint64 frameId, int code, const QString& text, const QString& url);
    void titleChanged(const QString& title);
    void faviconChange(const QList<QIcon>& icons);
    void dragEnter(const QStringList& files);

protected:
    KxJsapiBrowserWidget(KxJsapiBrowserWidgetPrivate* client, QWidget* parent);
    KxJsapiBrowserWidgetPrivate* data() const;

protected: // Called when something happens to the browser
    virtual void onBrowserCreated(int browserId);
    virtual void onLoadFinish(int browserId);
    virtual void onLoadError(int browserId, qint64 frameId, int code, const QString& text,
                             const QString& url);
    virtual void onRenderProcessTerminated(int status);
    virtual void onBrowserClose(int browserId);
    virtual void onTitleChanged(const QString& title);
    // Called before the engine shows its context menu. Return true to prevent that.
    virtual bool onBeforeContextMenu(const IJSApiCefClient::MenuPlace& place);
    // Called when the page has opened a window.
    virtual void onPopupWindow(const QString& url, const QString& frameName);
    // Called when the page couldn't open a window because that isn't allowed.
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

private: // Called by the client
    void onBrowserRedirect(const QString& url);
    void onBrowserPopup(KxJsapiBrowserWidgetPrivate& client);
    void onBrowserMouseEvent(const PageMouse::Event& event);
    bool takesPopups() const;
    bool followRetry(const QString& url);
    void runCustomCode();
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
