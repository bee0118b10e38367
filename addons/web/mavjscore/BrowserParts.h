#pragma once

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSApiCefBrowser.h"

#include <QTemporaryFile>

#include <memory>
#include <vector>

class Browser;

// The base class of a browser's parts. They share the browser's reference count, so each part exists until
// the browser is deleted.
template<typename Interface>
class BrowserPart : public Interface
{
public:
    explicit BrowserPart(Browser& browser)
        : m_browser(browser)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<Interface>(this, identifier, object);
    }
    quint32 AddRef() override;
    quint32 Release() override;

protected:
    Browser& m_browser;
};

// Controls a browser's widget, zoom, downloads and developer tools.
class BrowserHost final : public BrowserPart<IJSApiCefBrowserHost>
{
public:
    using BrowserPart::BrowserPart;

    QWidget* GetWidget() override;
    void CloseBrowser(bool isForced) override;
    void SetFocus(bool hasFocus) override;
    void NotifyMoveOrResizeStarted() override;
    // Returns the zoom level: 0 is the page's normal size, and each level is 20% larger.
    double GetZoomLevel() override;
    void SetZoomLevel(double level) override;
    void ShowDevTools() override;
    void CloseDevTools() override;
    bool HasDevTools() override;
    bool SetBackgroundColor(quint32 argb) override;
    void StartDownload(const QString& url) override;
    IJSApiCefRequestContext* GetRequestContext() override;
    void WatchResources() override;
    void SetAudioMuted(bool isMuted) override;
    void Suspend() override;
};

// The main frame of a browser's page.
class Frame : public BrowserPart<IJSApiCefFrame>
{
public:
    using BrowserPart::BrowserPart;

    bool IsMain() override { return true; }
    qint64 GetIdentifier() override { return 1; }
    QString GetName() override { return {}; }
    QString GetURL() override;
    void LoadURL(const QString& url) override;
    void LoadRequest(const QUrl& url, const QMap<QString, QString>& headers, const QByteArray& body) override;
    void LoadString(const QString& html, const QString& url) override;
    void ExecuteJavaScript(const QString& script, const QString& scriptUrl, int startLine) override;
    QString GetScriptURL() override;
    bool ReplaceURL(const QString& url) override;

private:
    std::vector<std::unique_ptr<QTemporaryFile>> m_texts; // the last long ones from LoadString()
};

// Any other frame of a page. The engine reports only its address.
class OtherFrame : public IJSApiCefFrame
{
public:
    explicit OtherFrame(const QUrl& url)
        : m_url(url.toString(QUrl::FullyEncoded))
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefFrame>(this, identifier, object);
    }
    bool IsMain() override { return false; }
    qint64 GetIdentifier() override { return 2; }
    QString GetName() override { return {}; }
    QString GetURL() override { return m_url; }
    void LoadURL(const QString&) override {}
    void ExecuteJavaScript(const QString&, const QString&, int) override {}

private:
    QString m_url;
};

// A request of a page.
class Request : public IJSApiCefRequest
{
public:
    Request(const QUrl& url, int type, const QByteArray& method = "GET", bool isForm = false)
        : m_url(url)
        , m_type(ResourceType(type))
        , m_method(QString::fromLatin1(method))
        , m_isForm(isForm)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefRequest>(this, identifier, object);
    }
    QString GetURL() override { return m_url.toString(QUrl::FullyEncoded); }
    QString GetMethod() override { return m_method; }
    ResourceType GetResourceType() override { return m_type; }
    QMap<QString, QString> GetHeaderMap() override { return m_headers; }
    void SetHeaderMap(const QMap<QString, QString>& headers) override { m_headers = headers; }
    bool IsForm() override { return m_isForm; }

private:
    QUrl m_url;
    ResourceType m_type;
    QString m_method;
    const bool m_isForm;
    QMap<QString, QString> m_headers;
};
