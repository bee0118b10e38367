#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QVariantMap>
#include <QWidget>

#include <functional>
#include <memory>

class KCefViewPrivate;
class QNetworkCookie;

// A widget that shows one web page. createBrowser() creates its browser, which is closed with the view.
// Programs must set Qt::AA_ShareOpenGLContexts before they create the application object; otherwise pages are
// drawn without the graphics card. The engine decides how many processes pages have and when they are
// painted, and it gets mouse and keyboard events only from the window system. GUI thread only.
class CORVANE_EXPORT KCefView : public QWidget
{
    Q_OBJECT

public:
    // Creates a view of the parent's size.
    explicit KCefView(QWidget* parent);
    ~KCefView() override;

public: // Pages
    // Creates the browser and loads url. If loadUrl() is called before the browser has arrived, only its URL
    // is loaded.
    void createBrowser(const QString& url);
    bool isBrowserCreated() const;
    void loadUrl(const QString& url);
    void loadUrlWithoutHistory(const QString& url);
    // Removes all pages but the current one from the history.
    void clearHistory();
    void executeJavaScript(const QString& script);
    QString title() const;
    // Returns the icon of the last page that had one.
    QList<QIcon> favicons() const;
    // Returns the page's URL, or the one that will be loaded if there is no page yet.
    QString getMainUrl() const;
    // Returns the page's URL as its scripts see it, or an empty URL if there is no page yet.
    QUrl getMainScriptUrl() const;

public: // Settings. Call before createBrowser()
    // Sets the group whose pages share their storage. Unless setCacheName() is called, they also share
    // cookies and cache.
    void setBrowserGroupName(const QString& name);
    // Sets the name under which cookies and cache are stored. Views with the same name share them.
    void setCacheName(const QString& name);
    // Sets whether the browser is created without a parent window and moves into the view when it has
    // arrived.
    void setCreateByTempWind(bool on);
    // Lets pages from files on this machine read the replies of all servers. The engine doesn't support that
    // for pages of a server.
    void setAccessControlAllowAllOrigin(bool allow);
    // Sets the name and information by which the extension manager finds the native objects for the view's
    // pages.
    void setVekExtensionInfo(const QString& name, const QString& information);

    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);

    // Sets whether the suite's own web services get the session of the signed-in user.
    void setAutoAttachAuthCookies(bool on);

public: // Appearance and behaviour
    void resizeBrowser(const QSize& size);
    void setWebWidgetSize(const QSize& size);
    bool setWindowBackgroundColor(quint32 argb);
    void disableScrollBar(bool disable);
    void disableXScrollBar(bool disable);
    void disableYScrollBar(bool disable);
    // Sets whether the view refuses the keyboard focus until its first page has loaded.
    void setFocusPolicy(bool waitsForPage);
    void focusInWebView(bool hasFocus);
    void interceptLinkClickedOnMainFrame(bool intercept);
    // Sets whether files, text and images can be dragged into the page. Until this is called, the page
    // refuses them.
    void setEnableDrag(bool on);

public: // Camera, microphone and screen
    // Sets whether pages can request the camera, microphone and screen. If `on` is false, all requests are
    // refused.
    void enableMediaPermissions(bool on);
    // If `on` is true, grants all requests. Otherwise emits onRequestMediaAccessPermission() for each of
    // them.
    void enableAllMediaPermissions(bool on);
    // Answers the request with this ID. Returns false if it isn't pending.
    bool setMediaPermissions(int requestId, bool allow, uint permissions);

public: // Areas that move the window. They grow with the view's width
    void addDragArea(const QRect& area);
    // Excludes a part of the drag areas, for example a button.
    void addBlackDragArea(const QRect& area);
    void clearDragArea();
    void clearBlackDragArea();

    QVariantMap getBrowserTraceInfo() const;
    void setBrowserTraceInfo(const QString& key, const QVariant& value);

Q_SIGNALS:
    void browserCreated(int browserId);
    void loadFinished(bool ok);
    void loadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    // Emitted when a load has ended without replacing the page, for example because it was a download.
    void pageStayed();
    // Emitted when the browser has closed, for example because the page has closed its window.
    void windowDestroying();
    // Emitted when createBrowser() has found no engine. It can be called again.
    void browserException(int code);
    void preKeyBoardEvent(int modifiers, int keyCode, int type);
    void keyBoardEvent(int modifiers, int keyCode, int type);
    void renderProcessTerminated();
    void titleChanged(const QString& title);
    void faviconChanged(const QList<QIcon>& icons);
    void dragEnter(const QStringList& files);
    // Emitted when a page requests the camera, microphone or screen and the host must decide. Answer with
    // setMediaPermissions().
    void onRequestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                        uint permissions, int requestId);
    void chromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);

private:
    friend class KCefViewPrivate;

    std::unique_ptr<KCefViewPrivate> d;
};
