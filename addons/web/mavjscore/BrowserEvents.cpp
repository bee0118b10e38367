#include "Browser.h"

#include "Core.h"
#include "PageCalls.h"

#include "platform/krt/ksafe.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "webengine/LoadErrors.h"
#include "webengine/Page.h"
#include "webengine/ResourceServer.h"
#include "webengine/SchemeReplies.h"

#include <QDesktopServices>
#include <QIcon>
#include <QJsonArray>
#include <QJsonDocument>
#include <QScreen>
#include <QTimer>
#include <QWebEngineContextMenuData>
#include <QWebEngineHistory>
#include <QWebEngineProfile>

#include <algorithm>

// Notifies the client of events of the page and of its user.

using webengine::Page;
using webengine::View;

namespace {

// The time in milliseconds for the first query of a page that closes itself.
constexpr int LastWordsTime = 1000;

// The client of a window that is shown without its opener's client. Passes on what the page downloads, also
// after the user has closed the window.
class WindowClient : public IJSApiCefClient
{
public:
    explicit WindowClient(const kbase::xo_comptr<IJSApiCefClient>& openersClient)
        : m_openersClient(openersClient)
    {}

    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
    QString OnBeforeDownload(IJSApiCefBrowser* browser, const Download& download) override
    {
        const QString path = m_openersClient->OnBeforeDownload(browser, download);
        if (!path.isEmpty())
            m_loading[download.id] = browser;
        return path;
    }
    bool OnDownloadUpdated(IJSApiCefBrowser* browser, const Download& download) override
    {
        if (download.isFinished)
            m_loading.remove(download.id);
        return m_openersClient->OnDownloadUpdated(browser, download);
    }

private:
    const kbase::xo_comptr<IJSApiCefClient> m_openersClient;
    QHash<quint32, kbase::xo_comptr<IJSApiCefBrowser>> m_loading; // keyed by the download's ID
};

enum MediaRight : quint32 { Microphone = 1, Camera = 2, ScreenSound = 4, Screen = 8 };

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

// Returns whether a frame at this address shows another site. With other schemes, it shows what a page's
// script or this program has made, or starts a program.
bool isOtherSite(const QUrl& frame)
{
    static const QStringList schemes = {"http", "https", "ftp", "file"};
    return schemes.contains(frame.scheme()) && !corvane::mayStartPrograms(frame);
}

} // namespace

void Browser::watchPage()
{
    Page* page = m_view->page();
    // The client can close and release the browser in each of its functions.
    connect(page, &Page::loadStarted, this, [this, page] {
        const kbase::xo_comptr<Browser> self(this);
        page->takeExpectedPlace();
        tellLoading(true);
        m_client->OnLoadStart(this, &m_frame);
        tellProcess();
    });
    connect(page, &Page::loaded, this, [this](int httpStatus) {
        const kbase::xo_comptr<Browser> self(this);
        m_httpStatus = httpStatus;
        m_client->OnLoadEnd(this, &m_frame, httpStatus);
        tellLoading(false);
    });
    // The reason for a failure is found out later, when another load can have begun.
    connect(page, &Page::loadFinished, this, [this] { m_isLoading = false; });
    connect(page, &Page::failed, this, [this](int code, const QString& text, const QUrl& url) {
        const kbase::xo_comptr<Browser> self(this);
        m_client->OnLoadError(this, &m_frame, code, text, url.toString(QUrl::FullyEncoded));
        if (m_isLoading)
            return;
        if (code == webengine::LoadAborted)
            tellStay();
        else
            tellLoading(false);
    });
    connect(page, &Page::stayed, this, &Browser::tellStay);
    connect(page, &Page::titleChanged, this,
            [this, page] { m_client->OnTitleChange(this, page->shownTitle()); });
    connect(page, &Page::urlChanged, this, [this, page] {
        const kbase::xo_comptr<Browser> self(this);
        const bool isThere = page->takeExpectedPlace();
        m_client->OnAddressChange(this, &m_frame, m_frame.GetURL());
        // The engine doesn't load the page again in this case and emits no other signal.
        if (isThere && this->page() == page)
            Q_EMIT page->loaded(m_httpStatus);
    });
    connect(page, &Page::iconUrlChanged, this, [this, page](const QUrl& url) {
        m_client->OnFaviconURLChange(this, {page->reachable(url).toString(QUrl::FullyEncoded)});
    });
    connect(page, &Page::iconChanged, this,
            [this](const QIcon& icon) { m_client->OnFaviconChange(this, icon); });
    // Suspended pages are muted; active ones aren't.
    connect(page, &Page::lifecycleStateChanged, this, [page](QWebEnginePage::LifecycleState state) {
        if (state == QWebEnginePage::LifecycleState::Active)
            page->setAudioMuted(false);
    });
    connect(page, &Page::fullScreenChanged, this, [this](bool on) {
        m_hasFullScreen = on;
        m_client->OnFullscreenModeChange(this, on);
    });
    connect(page, &Page::renderProcessPidChanged, this, &Browser::tellProcess);
    connect(page, &Page::renderProcessTerminated, this,
            [this](QWebEnginePage::RenderProcessTerminationStatus status) {
                if (status != QWebEnginePage::NormalTerminationStatus)
                    m_client->OnRenderProcessTerminated(this, status);
            });
    connect(page, &Page::windowCloseRequested, this, [this, page] {
        if (!m_calls->isDoorComing()) {
            Close();
            return;
        }
        // The page still has a query, which is handled on the next turn of the event loop.
        const kbase::xo_comptr<Browser> self(this);
        page->runJavaScript(QString(), QWebEngineScript::ApplicationWorld, [self](const QVariant&) {
            QMetaObject::invokeMethod(
                self.get(), [self] { self->Close(); }, Qt::QueuedConnection);
        });
        // The page can also hang.
        QTimer::singleShot(LastWordsTime, this, &Browser::Close);
    });
    connect(page, &Page::featurePermissionRequested, this, &Browser::askForRight);
    connect(page->QWebEnginePage::profile(), &QWebEngineProfile::downloadRequested, this,
            &Browser::startDownload);
}

void Browser::watchUser()
{
    connect(m_view, &View::keyComes, this, [this](const View::Key& key, bool& isTaken) {
        isTaken = endFullScreen(key) || m_client->OnPreKeyEvent(this, {key.type, key.modifiers, key.code});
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

// Notifies the client of the page's process. The engine emits no signal for the first one.
void Browser::tellProcess()
{
    const qint64 process = page() ? page()->renderProcessPid() : 0;
    if (process && std::exchange(m_process, process) != process)
        m_client->OnRenderViewReady(this);
}

void Browser::tellLoading(bool isLoading)
{
    m_isLoading = isLoading;
    m_client->OnLoadingStateChange(this, isLoading, CanGoBack(), CanGoForward());
}

void Browser::tellStay()
{
    const kbase::xo_comptr<Browser> self(this);
    tellLoading(false);
    m_client->OnPageStays(this);
}

// Ends full screen if the key is Escape, whatever the page does with it. Returns whether it has.
bool Browser::endFullScreen(const View::Key& key)
{
    constexpr int EscapeCode = 27;
    const bool isWanted = m_hasFullScreen && key.code == EscapeCode && key.type == 0 && page();
    if (isWanted)
        page()->triggerAction(QWebEnginePage::ExitFullScreen);
    return isWanted;
}

bool Browser::takeMenu(const QPoint& position)
{
    const QWebEngineContextMenuData& place = page()->contextMenuData();
    return m_client->OnBeforeContextMenu(this, {position, place.linkUrl().toString(QUrl::FullyEncoded),
                                                place.mediaUrl().toString(QUrl::FullyEncoded),
                                                place.selectedText(), place.isContentEditable()});
}

// Returns whether the page may follow the link. If the user must be asked, returns false and follows the link
// later.
bool Browser::mayFollow(const Navigation& navigation)
{
    // The program's own resources are trusted pages. The engine would let every page open and frame them.
    if (navigation.url.scheme() == "qrc")
        return std::all_of(navigation.askers.begin(), navigation.askers.end(),
                           [this](const QUrl& asker) { return isTrusted(asker); });
    if (!krt::ksafe::suiteSchemes().contains(navigation.url.scheme()))
        return true;
    for (const QUrl& asker : navigation.askers) {
        if (!corvane::mayFollowLink(asker, navigation.url))
            return false;
    }
    // The engine doesn't report whether the link belongs to the page itself or to one of its frames.
    for (const QUrl& asker : navigation.askers) {
        if (m_framingSites.contains(corvane::siteOf(asker))) {
            askToFollow(navigation, asker);
            return false;
        }
    }
    return true;
}

// Follows the link on the next turn of the event loop, because the engine can't wait for the user's answer.
void Browser::askToFollow(Navigation navigation, const QUrl& asker)
{
    navigation.isPagesWish = false;
    const kbase::xo_comptr<Browser> self(this);
    QMetaObject::invokeMethod(
        this,
        [self, navigation, asker] {
            const bool isAllowed =
                self->m_view && corvane::mayPageOrFrameFollowLink(asker, navigation.url, self->m_view);
            if (isAllowed && self->m_view)
                self->openOutside(navigation);
        },
        Qt::QueuedConnection);
}

// Opens the link with another program if the client leaves it to the engine. The page stays.
void Browser::openOutside(const Navigation& navigation)
{
    const int sentBefore = m_sentCount;
    if (acceptsNavigation(navigation))
        QDesktopServices::openUrl(navigation.url);
    // Otherwise, the client would wait for a new page, and replace this one after a time limit. The client
    // can also have loaded another address.
    if (!m_isLoading && m_sentCount == sentBefore)
        tellStay();
}

bool Browser::acceptsNavigation(const Navigation& navigation)
{
    const kbase::xo_comptr<Browser> self(this);
    if (navigation.isPagesWish && !mayFollow(navigation))
        return false;
    if (!navigation.isMainFrame && isOtherSite(navigation.url))
        m_framingSites << corvane::siteOf(page()->address());
    const auto request = kbase::create<Request>(
        navigation.url, navigation.isMainFrame ? IJSApiCefRequest::MainFrame : IJSApiCefRequest::SubFrame,
        "GET", navigation.isForm);
    const auto other = kbase::create<OtherFrame>(navigation.url);
    IJSApiCefFrame* frame = navigation.isMainFrame ? static_cast<IJSApiCefFrame*>(&m_frame) : other.get();
    if (m_client->OnBeforeBrowse(this, frame, request.get(), navigation.isUserGesture, navigation.isRedirect))
        return false;
    return !navigation.isPagesWish || mayLeave(navigation);
}

// Returns whether the engine may follow the link, which the system can open with another program. If the user
// must be asked, returns false and follows the link later.
bool Browser::mayLeave(const Navigation& navigation)
{
    if (!webengine::belongsToOtherProgram(navigation.url))
        return true;
    for (const QUrl& asker : navigation.askers) {
        if (!corvane::mayStartPrograms(asker) || m_framingSites.contains(corvane::siteOf(asker))) {
            askToFollow(navigation, asker);
            return false;
        }
    }
    return true;
}

void Browser::prepareRequest(const QUrl& url, ResourceType type, QMap<QString, QString>& headers)
{
    const auto request = kbase::create<Request>(url, type);
    m_client->OnBeforeResourceLoad(this, &m_frame, request.get());
    headers = request->GetHeaderMap();
}

bool Browser::findResource(const QUrl& url, const QByteArray& method, ResourceType type, const QUrl& asker,
                           webengine::Resource& resource)
{
    const kbase::xo_comptr<Browser> self(this);
    const auto request = kbase::create<Request>(url, type, method);
    const auto frame = kbase::create<OtherFrame>(asker);
    kbase::xo_comptr<IJSApiResourceHandler> handler;
    m_client->GetResourceHandler(this, frame.get(), request.get(), handler.receive());
    if (handler && readAnswer(*handler, resource))
        return true;
    for (const auto& files : m_groupFiles) {
        if (files->Create(this, frame.get(), request.get(), handler.receive()) != S_OK)
            continue;
        const bool isMissing = !readAnswer(*handler, resource);
        resource.isMissing = isMissing;
        return true;
    }
    return m_settings.context->findResource(this, frame.get(), request.get(), resource);
}

bool Browser::isTrusted(const QUrl& page)
{
    return corvane::isTrustedPage(page);
}

bool Browser::isAllTrusted()
{
    const QUrl shown = page()->address();
    return isTrusted(shown) && !m_framingSites.contains(corvane::siteOf(shown));
}

bool Browser::mayReadFolder(const QString& folder)
{
    // The engine doesn't report whether the page itself or one of its frames has asked for the folder.
    const kbase::xo_comptr<Browser> self(this);
    return isAllTrusted() || corvane::mayReadFolder(page()->address(), folder, m_view);
}

bool Browser::ignoresCertificateErrors()
{
    return m_settings.context->ignoresCertificateErrors();
}

bool Browser::takeWindow(Page* opened, const Window& window)
{
    const kbase::xo_comptr<Browser> self(this);
    // The program loads the new page, but this page has requested it.
    const Navigation navigation = {window.url, true, true, false, false, true, window.askers};
    if (webengine::belongsToOtherProgram(window.url)) {
        openOutside(navigation); // needs no window
        return false;
    }
    if (!mayFollow(navigation))
        return false;
    // The page wants a size in its own pixels, which can be larger than the program's.
    QRect geometry = window.geometry;
    if (geometry.isValid())
        geometry.setSize((QSizeF(geometry.size()) * opened->zoomFactor())
                             .toSize()
                             .boundedTo(m_view->screen()->availableSize()));
    const IJSApiCefClient::Popup popup = {window.url.toString(QUrl::FullyEncoded), window.frameName,
                                          window.disposition, true, geometry};
    kbase::xo_comptr<IJSApiCefClient> client;
    const bool isTaken = m_client->OnBeforePopup(this, popup, client.receive());
    if (isTaken && !client)
        return false;
    if (!client)
        client = kbase::create<WindowClient>(m_client);
    Settings settings = m_settings;
    // Another site's page can rely on the engine's white, and so can a page that the opener writes itself.
    const auto colorFor = [color = m_settings.browser.backgroundColor,
                           opener = window.askers.value(0)](const QUrl& url) {
        const bool isOtherSite = !webengine::isSameOrigin(url, opener);
        return isOtherSite || !color ? QColor(Qt::white).rgba() : color;
    };
    settings.browser.backgroundColor = colorFor(window.url);
    const auto browser = kbase::create<Browser>(m_core, client.get(), settings);
    m_core.service().add(browser.get());
    browser->m_coloring =
        connect(opened, &Page::urlChanged, browser.get(), [colorFor, browser = browser.get(), opened] {
            const quint32 color = browser->m_settings.browser.backgroundColor = colorFor(opened->address());
            opened->setBackgroundColor(QColor::fromRgba(color));
        });
    // If the page hasn't chosen a place, the window manager does.
    const bool hasPlace = isTaken || !geometry.topLeft().isNull();
    browser->open({nullptr, hasPlace ? geometry : QRect(), {}}, window.isLoading ? QString() : popup.url,
                  opened);
    // If the client doesn't take the page, it gets a window of its own, which is deleted when it is closed.
    if (!isTaken) {
        browser->view()->setAttribute(Qt::WA_DeleteOnClose);
        QSize size = geometry.isValid() ? geometry.size() : m_client->GetPopupSize(this);
        if (size.isEmpty() && m_view)
            size = m_view->window()->size();
        browser->view()->resize(size);
        connect(opened, &Page::titleChanged, browser->view(), &QWidget::setWindowTitle);
        browser->view()->show();
        // Without an address, the opener can write a page into the window.
        if (!window.url.isEmpty() && window.url.scheme() != "about")
            browser->m_window = OwnWindow::Shown;
        // Links with the same target share a window, so a page can follow a file.
        connect(opened, &Page::loadProgress, browser.get(), [browser = browser.get(), opened] {
            if (browser->m_window == OwnWindow::Hidden && opened->history()->count() > 0) {
                browser->m_window = OwnWindow::Shown;
                browser->view()->show();
            }
        });
    }
    return true;
}

void Browser::consoleMessage(const QString& message, const QString& source, int line)
{
    if (!m_calls->openDoor(message))
        m_client->OnConsoleMessage(this, message, source, line);
}

void Browser::hear(const QString& news, const QString& argument)
{
    const kbase::xo_comptr<Browser> self(this);
    if (news == "ready") {
        m_client->OnDocumentReady(this);
    } else if (news == "exception") {
        const QJsonArray error = QJsonDocument::fromJson(argument.toUtf8()).array();
        const QUrl source = webengine::ResourceServer::instance().askedFor(QUrl(error[1].toString()));
        m_client->OnUncaughtException(this, error[0].toString(), source.toString(), error[2].toInt(),
                                      error[3].toInt());
    } else if (news == "begin") {
        // All other functions are calls, for which the page's origin is checked.
        m_calls->answer(news, argument);
    }
}

QString Browser::answerCall(const QString& function, const QString& argument)
{
    const kbase::xo_comptr<Browser> self(this);
    return m_calls->answer(function, argument);
}

void Browser::watchResources()
{
    if (page())
        m_calls->watchResources();
}

void Browser::tellResource(const QString& url, bool hasCome)
{
    const QUrl asked = webengine::ResourceServer::instance().askedFor(QUrl(url));
    m_client->OnResourceLoadComplete(this, asked.toString(QUrl::FullyEncoded), hasCome);
}

void Browser::setDragRegions(const QList<QRect>& areas, const QList<QRect>& holes)
{
    m_client->OnDraggableRegionsChanged(this, areas, holes);
}

void Browser::askForRight(const QUrl& origin, int feature)
{
    const auto wanted = QWebEnginePage::Feature(feature);
    const quint32 rights = rightsFor(wanted);
    const QPointer<Page> asking = page();
    // The engine can't grant a part of a permission.
    const auto answer = [=](quint32 allowed) {
        const bool isAllowed = rights && (allowed & rights) == rights;
        if (!asking)
            return;
        if (isAllowed)
            asking->noteGrantedRight();
        asking->setFeaturePermission(origin, wanted,
                                     isAllowed ? QWebEnginePage::PermissionGrantedByUser
                                               : QWebEnginePage::PermissionDeniedByUser);
    };
    if (!rights || !asking || !asking->mayAskForRight() ||
        !m_client->OnRequestMediaAccessPermission(this, &m_frame, origin.toString(), rights, answer))
        answer(0);
}
