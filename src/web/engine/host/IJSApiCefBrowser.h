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

// One browser of the engine, with what belongs to it. Everything on the GUI thread. What a call returns stays
// the browser's; whoever keeps it takes a reference.

class IJSApiCefRequest : public IUnknown
{
public:
    // What a request is for, in the engine's numbers.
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
    // Only told where a resource handler is looked for.
    virtual QString GetMethod() { return QStringLiteral("GET"); }
    virtual ResourceType GetResourceType() = 0;
    virtual QMap<QString, QString> GetHeaderMap() = 0;
    virtual void SetHeaderMap(const QMap<QString, QString>& headers) = 0;
    // Returns whether the user sends a form. Known in OnBeforeBrowse() only.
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
    // With a body it is sent as forms are. Only main frames load these.
    virtual void LoadRequest(const QUrl& /*url*/, const QMap<QString, QString>& /*headers*/,
                             const QByteArray& /*body*/)
    {}
    virtual void LoadString(const QString& /*html*/, const QString& /*url*/) {}
    virtual void ExecuteJavaScript(const QString& script, const QString& scriptUrl, int startLine) = 0;
};

class IJSApiCefCookieManager : public IUnknown
{
public:
    virtual bool SetCookie(const QString& url, const QNetworkCookie& cookie,
                           std::function<void(bool)> finished) = 0;
    // An empty name means all of the address, an empty address all there are.
    virtual bool DeleteCookies(const QString& url, const QString& name,
                               std::function<void(int)> finished) = 0;
    virtual bool VisitUrlCookies(const QString& url,
                                 std::function<void(const QList<QNetworkCookie>&)> finished) = 0;
};

// Browsers with one context share cookies, cache and schemes.
class IJSApiCefRequestContext : public IUnknown
{
public:
    struct SchemeEntry
    {
        QString scheme;
        QString domain; // empty: every one
        IJSApiResourceHandlerFactory* factory;
    };

    virtual QString GetCachePath() = 0;
    virtual IJSApiCefCookieManager* GetCookieManager() = 0;
    virtual bool RegisterSchemes(const std::vector<SchemeEntry>& entries) = 0;
};

class IJSApiCefBrowserHost : public IUnknown
{
public:
    // The page's widget, for its place in a window.
    virtual QWidget* GetWidget() = 0;
    virtual void CloseBrowser(bool isForced) = 0;
    virtual void SetFocus(bool hasFocus) = 0;
    // A list that the page has open would stay where it is.
    virtual void NotifyMoveOrResizeStarted() = 0;
    virtual double GetZoomLevel() = 0;
    virtual void SetZoomLevel(double level) = 0;
    virtual void ShowDevTools() = 0;
    virtual void CloseDevTools() = 0;
    virtual bool HasDevTools() = 0;
    virtual bool SetBackgroundColor(quint32 argb) = 0;
    virtual void StartDownload(const QString& url) = 0;
    virtual IJSApiCefRequestContext* GetRequestContext() = 0;
    // From the next page on, the client hears of the parts of pages, too. Costs each page a little.
    virtual void WatchResources() = 0;
    // A browser that nobody sees for a while: its page makes no sound and does nothing until it is seen
    // again.
    virtual void Suspend() = 0;
};

class IJSApiCefBrowser : public IUnknown
{
public:
    // Never used again for another browser.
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
};
