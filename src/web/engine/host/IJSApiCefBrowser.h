#pragma once

#include "platform/kbase/IUnknown.h"

#include <QMap>
#include <QString>
#include <QUrl>

#include <functional>
#include <vector>

class IJSApiResourceHandlerFactory;
class QNetworkCookie;
class QWidget;

// The interfaces of a browser and the objects that belong to it. GUI thread only. Returned pointers are owned
// by the browser; add a reference to keep one.

class IJSApiCefRequest : public IUnknown
{
public:
    // The purpose of a request, with the engine's numbers.
    enum ResourceType {
        MainFrame = 0,
        SubFrame = 1,
        Script = 3,
        Image = 4,
        Media = 8,
        Favicon = 12,
        XmlHttpRequest = 13
    };

    virtual QString GetURL() = 0;
    // Returns the HTTP method. It is only known when a resource handler is requested.
    virtual QString GetMethod() { return QStringLiteral("GET"); }
    virtual ResourceType GetResourceType() = 0;
    virtual QMap<QString, QString> GetHeaderMap() = 0;
    virtual void SetHeaderMap(const QMap<QString, QString>& headers) = 0;
    // Returns whether the user submits a form. It is only known in OnBeforeBrowse().
    virtual bool IsForm() { return false; }
};

class IJSApiCefFrame : public IUnknown
{
public:
    virtual bool IsMain() = 0;
    virtual qint64 GetIdentifier() = 0;
    virtual QString GetName() = 0;
    virtual QString GetURL() = 0;
    virtual void LoadURL(const QString& url) = 0;
    // Loads url with these headers. If there is a body, the request is a POST. Works in main frames only.
    virtual void LoadRequest(const QUrl& /*url*/, const QMap<QString, QString>& /*headers*/,
                             const QByteArray& /*body*/)
    {}
    virtual void LoadString(const QString& /*html*/, const QString& /*url*/) {}
    virtual void ExecuteJavaScript(const QString& script, const QString& scriptUrl, int startLine) = 0;
    // Returns the URL as the page's scripts see it. It differs from GetURL() if this program serves the page
    // in place of a server.
    virtual QString GetScriptURL() { return GetURL(); }
    // Loads url in place of the current page, without an entry in the history. If the engine can't do that,
    // returns false and does nothing.
    virtual bool ReplaceURL(const QString& /*url*/) { return false; }
};

class IJSApiCefCookieManager : public IUnknown
{
public:
    virtual bool SetCookie(const QString& url, const QNetworkCookie& cookie,
                           std::function<void(bool)> finished) = 0;
    // Deletes the cookie of this name for url. If `name` is empty, deletes all cookies of url's host,
    // whatever their path; if url is empty, those of all URLs.
    virtual bool DeleteCookies(const QString& url, const QString& name,
                               std::function<void(int)> finished) = 0;
    virtual bool VisitUrlCookies(const QString& url,
                                 std::function<void(const QList<QNetworkCookie>&)> finished) = 0;
};

// The cookies, cache and schemes of browsers, which can share a context.
class IJSApiCefRequestContext : public IUnknown
{
public:
    struct SchemeEntry
    {
        QString scheme;
        QString domain; // empty for all domains
        IJSApiResourceHandlerFactory* factory;
    };

    virtual QString GetCachePath() = 0;
    virtual IJSApiCefCookieManager* GetCookieManager() = 0;
    virtual bool RegisterSchemes(const std::vector<SchemeEntry>& entries) = 0;
};

class IJSApiCefBrowserHost : public IUnknown
{
public:
    // Returns the widget that shows the page.
    virtual QWidget* GetWidget() = 0;
    virtual void CloseBrowser(bool isForced) = 0;
    virtual void SetFocus(bool hasFocus) = 0;
    // Closes lists that the page has open, which wouldn't move with the window.
    virtual void NotifyMoveOrResizeStarted() = 0;
    virtual double GetZoomLevel() = 0;
    virtual void SetZoomLevel(double level) = 0;
    virtual void ShowDevTools() = 0;
    virtual void CloseDevTools() = 0;
    virtual bool HasDevTools() = 0;
    virtual bool SetBackgroundColor(quint32 argb) = 0;
    virtual void StartDownload(const QString& url) = 0;
    virtual IJSApiCefRequestContext* GetRequestContext() = 0;
    // Also notifies the client of the parts of pages, such as images. Applies from the next page. This slows
    // each page down a little.
    virtual void WatchResources() = 0;
    virtual void SetAudioMuted(bool isMuted) = 0;
    // Stops the page's sound and scripts until it is visible again.
    virtual void Suspend() = 0;
};

class IJSApiCefBrowser : public IUnknown
{
public:
    // Returns the browser's ID, which is never used for another browser.
    virtual qint32 GetIdentifier() = 0;
    virtual IJSApiCefBrowserHost* GetHost() = 0;
    virtual IJSApiCefFrame* GetMainFrame() = 0;
    virtual bool IsLoading() = 0;
    virtual bool CanGoBack() = 0;
    virtual bool CanGoForward() = 0;
    virtual void GoBack() = 0;
    virtual void GoForward() = 0;
    virtual void Reload(bool ignoresCache = false) = 0;
    virtual void StopLoad() = 0;
    // Removes all entries but the current one.
    virtual void ClearHistory() {}
};
