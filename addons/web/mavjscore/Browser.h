#pragma once

#include "BrowserParts.h"
#include "RequestContext.h"

#include "web/engine/host/IJSApiBrowsersGroup.h"
#include "web/engine/host/IMAVJSCore.h"
#include "webengine/PageOwner.h"
#include "webengine/View.h"

#include <QElapsedTimer>
#include <QHash>
#include <QPointer>
#include <QSet>
#include <QTimer>

class Core;
class PageCalls;
class PageObjects;
class QWebEngineDownloadItem;

// A browser: shows a page in a widget and notifies its client. Owned by the service until it is closed. After
// that, callers can still hold it, but its functions do nothing.
class Browser : public QObject, public IJSApiCefBrowser, public IJSBrowserInfo, private webengine::PageOwner
{
public:
    struct Settings
    {
        JSApiBrowserSettings browser;
        kbase::xo_comptr<RequestContext> context;
        kbase::xo_comptr<IJSApiCefMessageRouterBrowserSideHandler> queries;
        IKJSLocalHandler* localHandler = nullptr;
        kbase::xo_comptr<IJSApiBrowsersGroup> group;
    };

    Browser(Core& core, IJSApiCefClient* client, const Settings& settings);
    ~Browser() override;

    // Creates the widget and shows the page, or a new page if `page` is null. The client is notified from the
    // event loop, and only then is the address loaded.
    void open(const JSApiWindowInfo& window, const QString& url, webengine::Page* page = nullptr);

    HRESULT QueryInterface(const GUID& identifier, void** object) override;
    qint32 GetIdentifier() override { return m_id; }
    IJSApiCefBrowserHost* GetHost() override { return &m_host; }
    IJSApiCefFrame* GetMainFrame() override { return &m_frame; }
    bool IsLoading() override { return m_isLoading; }
    bool CanGoBack() override;
    bool CanGoForward() override;
    void GoBack() override;
    void GoForward() override;
    void Reload(bool ignoresCache) override;
    void StopLoad() override;
    void ClearHistory() override;

    IJSApiCefBrowser* GetBrowser() override { return this; }
    IJSApiBrowsersGroup* GetBrowsersGroup() override { return m_settings.group.get(); }
    void SetBrowsersGroup(IJSApiBrowsersGroup* group) override;
    IJSApiCefRequestContext* GetRequestContext() override { return m_settings.context.get(); }
    IKJSLocalHandler* GetLocalHandler() override { return m_settings.localHandler; }
    const BrowserProfileInfo& GetProfileInfo() override { return m_profile; }
    void SetProfileInfo(const BrowserProfileInfo& info) override { m_profile = info; }
    void Close() override;

    // Returns the widget, or null after the browser has been closed.
    webengine::View* view() const { return m_view; }
    webengine::Page* page() const { return m_view ? m_view->page() : nullptr; }
    // Returns the page's native objects, or null if pages have none.
    PageObjects* objects() const;
    void load(const QString& url);
    // Returns the page for a caller that loads another address into it. Cancels the loading of the browser's
    // first address.
    webengine::Page* pageToSend();
    void takeFocus();
    // Sets the colour behind this page and those of its origin that it opens in windows from now on. Returns
    // false if the browser is closed.
    bool setBackgroundColor(quint32 argb);
    void showDevTools();
    QWidget* devTools() const { return m_devTools; }
    void watchResources();
    void tellResource(const QString& url, bool hasCome);
    void setDragRegions(const QList<QRect>& areas, const QList<QRect>& holes);

private:
    bool acceptsNavigation(const Navigation& navigation) override;
    void prepareRequest(const QUrl& url, ResourceType type, QMap<QString, QString>& headers) override;
    bool findResource(const QUrl& url, const QByteArray& method, ResourceType type, const QUrl& asker,
                      webengine::Resource& resource) override;
    bool isTrusted(const QUrl& page) override;
    bool isAllTrusted() override;
    bool mayReadFolder(const QString& folder) override;
    bool ignoresCertificateErrors() override;
    bool allowsWindows() override { return m_settings.browser.notifiesPopup; }
    bool takeWindow(webengine::Page* page, const Window& window) override;
    void consoleMessage(const QString& message, const QString& source, int line) override;
    void hear(const QString& news, const QString& argument) override;
    QString answerCall(const QString& function, const QString& argument) override;

    bool mayFollow(const Navigation& navigation);
    bool mayLeave(const Navigation& navigation);
    void askToFollow(Navigation navigation, const QUrl& asker);
    void openOutside(const Navigation& navigation);
    void findGroupFiles();
    void watchPage();
    void watchUser();
    bool takeMenu(const QPoint& position);
    bool endFullScreen(const webengine::View::Key& key);
    void tellLoading(bool isLoading);
    void tellStay();
    void tellProcess();
    void askForRight(const QUrl& origin, int feature);
    void startDownload(QWebEngineDownloadItem* download);
    void resumeDownloads();
    void closeHiddenWindow();

    const qint32 m_id;
    Core& m_core;
    kbase::xo_comptr<IJSApiCefClient> m_client;
    Settings m_settings;
    std::vector<kbase::xo_comptr<IJSApiResourceHandlerFactory>> m_groupFiles; // respond in place of servers
    BrowserHost m_host;
    Frame m_frame;
    QPointer<webengine::View> m_view;
    QPointer<QWidget> m_devTools;
    std::unique_ptr<PageCalls> m_calls;
    BrowserProfileInfo m_profile;
    QSet<QString> m_framingSites; // sites whose pages have contained frames of other sites
    qint64 m_process = 0;         // the ID of the process that draws the page
    struct Download
    {
        QString path;
        QPointer<QWebEngineDownloadItem> item;
        QVector<QWebEngineDownloadItem*> earlierItems; // each until the connection was lost
        qint64 received = 0;                           // the most bytes that have been received
        QElapsedTimer sinceLoss;                       // valid from a lost connection until new data arrives
        QElapsedTimer sinceRequest; // valid from a request to continue until the server answers
        int refusalCount = 0;       // answers of the server without any data
    };
    QHash<quint32, Download> m_downloads; // running ones, keyed by ID
    QTimer m_resuming;                    // runs while a download's connection is lost
    // The window that the browser has if a page has opened it for an address and the program doesn't take it.
    // It is hidden while only files have arrived in it.
    enum class OwnWindow { None, Shown, Hidden };
    OwnWindow m_window = OwnWindow::None;
    // Chooses the colour behind a page that another one has opened, until the program sets one.
    QMetaObject::Connection m_coloring;
    bool m_isLoading = false;
    bool m_hasFullScreen = false;
    int m_httpStatus = 200; // the status of the current page
    int m_sentCount = 0;    // addresses that the program has loaded into the browser
    bool m_isClosed = false;
};
