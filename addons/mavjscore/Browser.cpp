/*
 * Connects a web page and its view with a client that hears of the page's events and decides about
 * navigation, popups, downloads, keys and rights. Browser::open() sets up page and view, connects
 * their signals and queues the first callback. From then on signals become client calls, while
 * commands such as load() act on the page. Close() is the common end, whether the client, the page
 * or a destroyed widget asks for it. It clears m_view, so the commands check page() first.
 */
#include "Browser.h"

#include "Core.h"
#include "PageCalls.h"

#include "web/engine/host/IKJSLocalHandler.h"
#include "webengine/Page.h"
#include "webengine/SchemeReplies.h"

#include <QFileInfo>
#include <QIcon>
#include <QWebEngineContextMenuData>
#include <QWebEngineDownloadItem>
#include <QWebEngineFullScreenRequest>
#include <QWebEngineHistory>
#include <QWebEngineProfile>
#include <QWebEngineSettings>
#include <QWebEngineView>

using webengine::Page;
using webengine::View;

namespace {

// Separate bits, because one request can need two rights at once.
enum MediaRight : quint32 { Microphone = 1, Camera = 2, ScreenSound = 4, Screen = 8 };

// Gives 0 for features other than capturing, which askForRight() then denies without asking the
// client. MediaAudioVideoCapture gives 1 | 2 = 3.
quint32 rightsFor(QWebEnginePage::Feature feature)
{
    switch (feature) {
    case QWebEnginePage::MediaAudioCapture:
        return Microphone;
    case QWebEnginePage::MediaVideoCapture:
        return Camera;
    case QWebEnginePage::MediaAudioVideoCapture:
        return Microphone | Camera;
    case QWebEnginePage::DesktopVideoCapture:
        return Screen;
    case QWebEnginePage::DesktopAudioVideoCapture:
        return Screen | ScreenSound;
    default:
        return 0;
    }
}

// Does as the engine likes.
class NoClient : public IJSApiCefClient
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
};

// Keeps m_client from being null, so that the callbacks below need no check.
kbase::xo_comptr<IJSApiCefClient> orNobody(IJSApiCefClient* client)
{
    if (client)
        return client;
    return kbase::create<NoClient>();
}

IJSApiCefClient::Download describe(const QWebEngineDownloadItem& download)
{
    IJSApiCefClient::Download described;
    described.id = download.id();
    described.url = download.url().toString(QUrl::FullyEncoded);
    described.fileName = download.suggestedFileName();
    described.mimeType = download.mimeType();
    described.receivedSize = download.receivedBytes();
    described.totalSize = download.totalBytes();
    described.isFinished = download.isFinished();
    // A download also counts as finished when it was cancelled or interrupted, so only the state
    // tells success from failure.
    described.isFailed =
        download.isFinished() && download.state() != QWebEngineDownloadItem::DownloadCompleted;
    return described;
}

int newId()
{
    // Starts at 1 and isn't locked, so browsers must be created in one thread.
    static int lastId = 0;
    return ++lastId;
}

// So that addresses as people write them work, too.
QUrl toUrl(const QString& text)
{
    return text.startsWith('/') ? QUrl::fromLocalFile(text) : QUrl(text, QUrl::TolerantMode);
}

bool isForEngine(const QUrl& url)
{
    static const QStringList schemes = {"http",   "https",    "file",       "data",       "qrc",
                                        "about",  "blob",     "ftp",        "ws",         "wss",
                                        "chrome", "devtools", "javascript", "view-source"};
    // QUrl stores schemes in lower case, so "HTTP:" is found in the list as well. An address
    // without a scheme is left to the engine.
    return url.scheme().isEmpty() || schemes.contains(url.scheme()) || webengine::isOwnScheme(url);
}

} // namespace

// Creates neither page nor view. Until open() has been called there is nothing to load into.
Browser::Browser(Core& core, IJSApiCefClient* client, const Settings& settings)
    : m_id(newId())
    , m_core(core)
    , m_client(orNobody(client))
    , m_settings(settings)
    , m_host(*this)
    , m_frame(*this)
    , m_calls(
          std::make_unique<PageCalls>(core, *this, settings.queries.get(), settings.browser.isJsApiEnabled))
{}

Browser::~Browser() = default;

HRESULT Browser::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiCefBrowser>(static_cast<IJSApiCefBrowser*>(this), identifier, object);
}

// Without a page it creates one in the context's profile. takeWindow() passes the page that the
// engine has opened, which only needs this browser as its owner.
void Browser::open(const JSApiWindowInfo& window, const QString& url, Page* page)
{
    if (page)
        page->setOwner(this);
    else
        page = new Page(m_settings.context->profile(), *this);
    // 0 keeps the engine's background. Other values are read as ARGB, so 0xFFFFFFFF is opaque
    // white.
    if (m_settings.browser.backgroundColor)
        page->setBackgroundColor(QColor::fromRgba(m_settings.browser.backgroundColor));
    m_view = new View(page, window.parent);
    page->settings()->setAttribute(QWebEngineSettings::LocalContentCanAccessRemoteUrls,
                                   m_settings.browser.allowsAllOrigins);
    m_calls->install();
    int number = 0;
    // The scripts are named custom0, custom1 and so on, in the order of the settings.
    for (const QString& script : m_settings.browser.scripts)
        page->addStartScript(QStringLiteral("custom%1").arg(number++), script);

    m_view->setObjectName(window.name);
    if (window.geometry.isValid())
        m_view->setGeometry(window.geometry);
    watchPage();
    watchUser();
    // A widget goes with its window, and the browser with its widget.
    connect(m_view, &QObject::destroyed, this, [this] {
        // Must be cleared before Close(), which would otherwise use a widget that is being
        // destroyed.
        m_view = nullptr;
        Close();
    });

    // Holds the browser until the queued call has run. The call is queued so that OnAfterCreated()
    // comes after open() has returned and the caller has finished its own setup.
    const kbase::xo_comptr<Browser> self(this);
    QMetaObject::invokeMethod(
        this,
        [self, url] {
            // The browser can be closed between open() and this call.
            if (self->m_isClosed)
                return;
            self->m_client->OnAfterCreated(self.get());
            // The client may have sent the page elsewhere.
            if (self->page() && !url.isEmpty() && self->page()->requestedUrl().isEmpty())
                self->load(url);
        },
        Qt::QueuedConnection);
}

void Browser::watchPage()
{
    Page* page = m_view->page();
    // The loading state encloses the other callbacks: true comes before OnLoadStart(), false after
    // OnLoadEnd() or OnLoadError(). If the page stayed where it was, only the state changes back.
    connect(page, &Page::loadStarted, this, [this] {
        tellLoading(true);
        m_client->OnLoadStart(this, &m_frame);
    });
    connect(page, &Page::loaded, this, [this](int httpStatus) {
        m_client->OnLoadEnd(this, &m_frame, httpStatus);
        tellLoading(false);
    });
    connect(page, &Page::failed, this, [this](int code, const QString& text, const QUrl& url) {
        m_client->OnLoadError(this, &m_frame, code, text, url.toString(QUrl::FullyEncoded));
        tellLoading(false);
    });
    connect(page, &Page::stayed, this, [this] { tellLoading(false); });
    connect(page, &Page::titleChanged, this,
            [this, page] { m_client->OnTitleChange(this, page->shownTitle()); });
    connect(page, &Page::urlChanged, this,
            [this] { m_client->OnAddressChange(this, &m_frame, m_frame.GetURL()); });
    connect(page, &Page::iconUrlChanged, this, [this, page](const QUrl& url) {
        m_client->OnFaviconURLChange(this, {page->reachable(url).toString(QUrl::FullyEncoded)});
    });
    // The engine's request is accepted in any case. Changing the window to match is left to the
    // client.
    connect(page, &Page::fullScreenRequested, this, [this](QWebEngineFullScreenRequest request) {
        request.accept();
        m_client->OnFullscreenModeChange(this, request.toggleOn());
    });
    connect(page, &Page::renderProcessPidChanged, this, [this](qint64 process) {
        // The id is 0 while there is no render process, and then no view is ready.
        if (process)
            m_client->OnRenderViewReady(this);
    });
    connect(page, &Page::renderProcessTerminated, this,
            [this](QWebEnginePage::RenderProcessTerminationStatus status) {
                if (status != QWebEnginePage::NormalTerminationStatus)
                    m_client->OnRenderProcessTerminated(this, status);
            });
    connect(page, &Page::windowCloseRequested, this, &Browser::Close);
    connect(page, &Page::featurePermissionRequested, this, &Browser::askForRight);
    // The profile reports the downloads of all its pages, so startDownload() has to pick out its
    // own.
    connect(page->QWebEnginePage::profile(), &QWebEngineProfile::downloadRequested, this,
            &Browser::startDownload);
}

void Browser::watchUser()
{
    // The bool references carry the client's answer back to the view. So these slots must run
    // within the signal: with a queued connection the answer would come too late.
    connect(m_view, &View::keyComes, this, [this](const View::Key& key, bool& isTaken) {
        isTaken = m_client->OnPreKeyEvent(this, {key.type, key.modifiers, key.code});
    });
    connect(m_view, &View::keyLeft, this, [this](const View::Key& key) {
        m_client->OnKeyEvent(this, {key.type, key.modifiers, key.code});
    });
    connect(m_view, &View::filesDraggedIn, this, [this](const QStringList& files, bool& isRefused) {
        isRefused = m_client->OnDragEnter(this, files);
    });
    connect(m_view, &View::menuWanted, this,
            [this](const QPoint& position, bool& isTaken) { isTaken = takeMenu(position); });
}

bool Browser::takeMenu(const QPoint& position)
{
    // Describes the place of the latest click, so it has to be read while the view is still asking
    // for the menu.
    const QWebEngineContextMenuData& place = page()->contextMenuData();
    return m_client->OnBeforeContextMenu(this, {position, place.linkUrl().toString(QUrl::FullyEncoded),
                                                place.mediaUrl().toString(QUrl::FullyEncoded),
                                                place.selectedText(), place.isContentEditable()});
}

void Browser::Close()
{
    // Set before anything else, because OnBeforeClose() or a signal can lead back here. A second
    // call does nothing, and the client hears of the end once.
    if (std::exchange(m_isClosed, true))
        return;
    // The service may hold the last reference, and remove() below would then delete this object
    // while it is still in use.
    const kbase::xo_comptr<Browser> self(this);
    m_client->OnBeforeClose(this);
    delete m_devTools;
    if (m_view) {
        // Disconnected first, so that late signals no longer reach the client and the end of the
        // view doesn't call Close() again.
        disconnect(m_view->page(), nullptr, this, nullptr);
        disconnect(m_view, nullptr, this, nullptr);
        m_view->hide();
        // It may be in the middle of telling something.
        m_core.service().letGo(m_view);
        // The page still exists at this point and must not call a browser that may soon be gone.
        // This also means that letGo() must not delete the view at once.
        m_view->page()->setOwner(nullptr);
        m_view = nullptr;
    }
    m_core.service().remove(this);
}

void Browser::load(const QString& text)
{
    if (!page())
        return;
    const QUrl url = toUrl(text);
    // Of addresses for other programs the engine asks only when the user has clicked one.
    if (!isForEngine(url)) {
        // The client is told through OnBeforeBrowse() and can start the other program. Its answer
        // doesn't matter here, because the page stays where it is either way.
        acceptsNavigation({url});
        return;
    }
    page()->load(url);
    takeFocus();
}

void Browser::takeFocus()
{
    // True from OnSetFocus() means that the client keeps the focus elsewhere. Without a view it
    // isn't asked.
    if (m_view && !m_client->OnSetFocus(this))
        m_view->setFocus();
}

void Browser::tellLoading(bool isLoading)
{
    m_isLoading = isLoading;
    // The history is read anew each time, so the client can update its buttons for back and
    // forward from this one callback. Without a page both are false.
    m_client->OnLoadingStateChange(this, isLoading, CanGoBack(), CanGoForward());
}

bool Browser::CanGoBack()
{
    return page() && page()->history()->canGoBack();
}

bool Browser::CanGoForward()
{
    return page() && page()->history()->canGoForward();
}

void Browser::GoBack()
{
    if (page())
        page()->triggerAction(QWebEnginePage::Back);
}

void Browser::GoForward()
{
    if (page())
        page()->triggerAction(QWebEnginePage::Forward);
}

void Browser::Reload(bool ignoresCache)
{
    if (page())
        page()->triggerAction(ignoresCache ? QWebEnginePage::ReloadAndBypassCache : QWebEnginePage::Reload);
}

void Browser::StopLoad()
{
    if (page())
        page()->triggerAction(QWebEnginePage::Stop);
}

void Browser::showDevTools()
{
    if (!page())
        return;
    // An open window is reused and only raised. Closing it deletes it because of WA_DeleteOnClose,
    // so this check relies on m_devTools being null afterwards.
    if (!m_devTools) {
        auto tools = new QWebEngineView;
        tools->setAttribute(Qt::WA_DeleteOnClose);
        tools->setWindowTitle("DevTool");
        if (const QIcon* icon =
                m_settings.localHandler ? m_settings.localHandler->GetDevWindowIcon() : nullptr)
            tools->setWindowIcon(*icon);
        // The window is the parent of its page, so both are deleted together.
        tools->setPage(new QWebEnginePage(m_settings.context->profile()->engineProfile(), tools));
        page()->setDevToolsPage(tools->page());
        tools->resize(1000, 700);
        m_devTools = tools;
    }
    m_devTools->show();
    m_devTools->raise();
}

// Turns the client's answer round: true from OnBeforeBrowse() stops the navigation, so this
// returns false.
bool Browser::acceptsNavigation(const Navigation& navigation)
{
    const auto request = kbase::create<Request>(
        navigation.url, navigation.isMainFrame ? IJSApiCefRequest::MainFrame : IJSApiCefRequest::SubFrame);
    const auto other = kbase::create<OtherFrame>(navigation.url);
    // m_frame stands for the main frame only. For a frame inside the page the client gets a
    // temporary object that is made from the address alone.
    IJSApiCefFrame* frame = navigation.isMainFrame ? static_cast<IJSApiCefFrame*>(&m_frame) : other.get();
    return !m_client->OnBeforeBrowse(this, frame, request.get(), navigation.isUserGesture,
                                     navigation.isRedirect);
}

void Browser::prepareRequest(const QUrl& url, ResourceType type, QMap<QString, QString>& headers)
{
    const auto request = kbase::create<Request>(url, type);
    m_client->OnBeforeResourceLoad(this, &m_frame, request.get());
    // The client can change the headers of the request. Its whole map replaces what the caller
    // passed in, and nothing is merged.
    headers = request->GetHeaderMap();
}

// Asks the context instead of the client. The asking frame is represented by its address.
bool Browser::findResource(const QUrl& url, ResourceType type, const QUrl& asker,
                           webengine::Resource& resource)
{
    const auto request = kbase::create<Request>(url, type);
    const auto frame = kbase::create<OtherFrame>(asker);
    return m_settings.context->findResource(this, frame.get(), request.get(), resource);
}

bool Browser::ignoresCertificateErrors()
{
    return m_settings.context->ignoresCertificateErrors();
}

// There are three outcomes. If the client takes the popup without naming a client for it, false is
// returned and no browser is created. If it names one, that client gets the new browser and has to
// show it. If it doesn't take the popup, the browser gets a window of its own.
bool Browser::takeWindow(Page* opened, const Window& window)
{
    const IJSApiCefClient::Popup popup = {window.url.toString(QUrl::FullyEncoded), window.frameName,
                                          window.disposition, true, window.geometry};
    IJSApiCefClient* client = nullptr;
    const bool isTaken = m_client->OnBeforePopup(this, popup, &client);
    if (isTaken && !client)
        return false;
    const auto browser = kbase::create<Browser>(m_core, client, m_settings);
    // The local reference ends with this method, so the service has to hold the browser until
    // Close() removes it.
    m_core.service().add(browser.get());
    // No address is passed, because the engine itself loads the page that it has opened.
    browser->open({nullptr, window.geometry, {}}, {}, opened);
    // Nobody wants it: a window like those of web browsers, which goes when it is closed.
    if (!isTaken) {
        browser->view()->setAttribute(Qt::WA_DeleteOnClose);
        // The view is the receiver, so the connection ends with it.
        connect(opened, &Page::titleChanged, browser->view(), &QWidget::setWindowTitle);
        browser->view()->show();
    }
    return true;
}

void Browser::consoleMessage(const QString& message, const QString& source, int line)
{
    m_client->OnConsoleMessage(this, message, source, line);
}

QString Browser::answerCall(const QString& function, const QString& argument)
{
    // The answer can lead to Close(), which may drop the last other reference while m_calls is
    // still working.
    const kbase::xo_comptr<Browser> self(this);
    return m_calls->answer(function, argument);
}

void Browser::setDragRegions(const QList<QRect>& areas, const QList<QRect>& holes)
{
    m_client->OnDraggableRegionsChanged(this, areas, holes);
}

void Browser::askForRight(const QUrl& origin, int feature)
{
    const auto wanted = QWebEnginePage::Feature(feature);
    const quint32 rights = rightsFor(wanted);
    // The client may answer much later, when the page is already gone. So the answer holds a
    // guarded pointer and copies, and doesn't use the browser.
    const QPointer<Page> asking = page();
    // The engine knows no part of a right.
    const auto answer = [=](quint32 allowed) {
        // All wanted bits must be allowed: if 3 is wanted and 1 allowed, 3 & 1 is 1 and the
        // request is denied. Without the check for 0, an unknown feature would be granted, because
        // 0 & 0 equals 0.
        const bool isAllowed = rights && (allowed & rights) == rights;
        if (asking)
            asking->setFeaturePermission(origin, wanted,
                                         isAllowed ? QWebEnginePage::PermissionGrantedByUser
                                                   : QWebEnginePage::PermissionDeniedByUser);
    };
    // If the client returns false, the request is denied here. If it returns true, it must call
    // the answer itself, or the page keeps waiting.
    if (!rights ||
        !m_client->OnRequestMediaAccessPermission(this, &m_frame, origin.toString(), rights, answer))
        answer(0);
}

void Browser::startDownload(QWebEngineDownloadItem* download)
{
    // Skips downloads of other pages with the same profile, and those that come after Close(),
    // when there is no page.
    if (!page() || download->page() != page())
        return;
    const QFileInfo file(m_client->OnBeforeDownload(this, describe(*download)));
    // An empty path is the client's way to refuse the download.
    if (file.filePath().isEmpty()) {
        download->cancel();
        return;
    }
    // "/tmp/a/b.pdf" is split into the folder "/tmp/a" and the name "b.pdf". Both must be set
    // before accept(), since the engine ignores later changes.
    download->setDownloadDirectory(file.absolutePath());
    download->setDownloadFileName(file.fileName());
    const auto tell = [this, download] {
        // False from the client cancels a running download. Cancelling leads to finished() and so
        // back to this function, where isFinished() prevents a second attempt.
        if (!m_client->OnDownloadUpdated(this, describe(*download)) && !download->isFinished())
            download->cancel();
    };
    connect(download, &QWebEngineDownloadItem::downloadProgress, this, tell);
    connect(download, &QWebEngineDownloadItem::finished, this, tell);
    download->accept();
}
