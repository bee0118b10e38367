#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QVariantMap>
#include <QWidget>

#include <functional>
#include <memory>

class KCefViewPrivate;
class QNetworkCookie;

// Shows one web page. The page's browser is made by createBrowser and goes with the view. Programs that show
// pages set Qt::AA_ShareOpenGLContexts before they make their application object; else the graphics card has
// no part in drawing them. A view can't limit the processes of its pages or stop their painting, which the
// engine decides, and pages get the mouse and the keys from the window system alone.
class CORVANE_EXPORT KCefView : public QWidget
{
    Q_OBJECT

public:
    // As large as the parent.
    explicit KCefView(QWidget* parent);
    ~KCefView() override;

    // Pages. An address that is asked for while the browser is being made is loaded when it is there.
    void createBrowser(const QString& url);
    bool isBrowserCreated() const;
    void loadUrl(const QString& url);
    void loadUrlWithoutHistory(const QString& url);
    void executeJavaScript(const QString& script);
    QString title() const;
    // That of the latest page that has one.
    QList<QIcon> favicons() const;
    // Where the page is; before there is one, where it is to go.
    QString getMainUrl() const;

    // To be set before the browser is made: whom it shares its memory and cookies with.
    void setBrowserGroupName(const QString& name);
    void setCacheName(const QString& name);
    void setCreateByTempWind(bool on);
    // Lets pages of this machine read the answers of all servers. The engine can't do that for pages of a
    // server.
    void setAccessControlAllowAllOrigin(bool allow);
    // Whose pages these are, for the objects that the extension manager lets them find.
    void setVekExtensionInfo(const QString& name, const QString& information);

    void setCookie(const QString& url, const QNetworkCookie& cookie, std::function<void(bool)> finished);

    // Sets whether the suite's own web services learn who is signed in.
    void setAutoAttachAuthCookies(bool on);

    // How it looks and behaves.
    void resizeBrowser(const QSize& size);
    void setWebWidgetSize(const QSize& size);
    bool setWindowBackgroundColor(quint32 argb);
    void disableScrollBar(bool disable);
    void disableXScrollBar(bool disable);
    void disableYScrollBar(bool disable);
    // With true a page that loads doesn't take the keyboard.
    void setFocusPolicy(bool waitsForPage);
    void focusInWebView(bool hasFocus);
    void interceptLinkClickedOnMainFrame(bool intercept);
    void setEnableDrag(bool on);

    // Camera, microphone and the like: nothing is granted unless the one or the other is on. Requests are
    // answered by their number; false when nobody waits for the answer.
    void enableMediaPermissions(bool on);
    void enableAllMediaPermissions(bool on);
    bool setMediaPermissions(int requestId, bool allow, uint permissions);

    // Places in the page that move the window, and parts of them that don't. They grow with the view's width.
    void addDragArea(const QRect& area);
    void addBlackDragArea(const QRect& area);
    void clearDragArea();
    void clearBlackDragArea();

    QVariantMap getBrowserTraceInfo() const;
    void setBrowserTraceInfo(const QString& key, const QVariant& value);

Q_SIGNALS:
    void browserCreated(int browserId);
    void loadFinished(bool ok);
    void loadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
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
    void onRequestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                        uint permissions, int requestId);
    void chromeWidgetWinMessage(uint window, uint message, uint wParam, uint lParam);

private:
    friend class KCefViewPrivate;

    std::unique_ptr<KCefViewPrivate> d;
};
