#include "PagePrivate.h"

#include "Profile.h"
#include "RequestInterceptor.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

#include <QAction>
#include <QAuthenticator>
#include <QFontInfo>
#include <QGuiApplication>
#include <QHash>
#include <QNetworkProxy>
#include <QScreen>
#include <QUuid>
#include <QWebEngineCertificateError>
#include <QWebEngineDownloadItem>
#include <QWebEngineProfile>
#include <QWebEngineScript>
#include <QWebEngineScriptCollection>
#include <QWebEngineSettings>

#include <cmath>

namespace webengine {

namespace {

QHash<int, Page*>& livingPages()
{
    static QHash<int, Page*> pages;
    return pages;
}

// The numbers of windows and refusals without a user action that make a page a nuisance.
constexpr int ManyWindows = 10;
constexpr int ManyRefusals = 10;

// The number of requests to leave the full screen that the engine makes before each dialog of a page.
constexpr int EndsBeforeDialog = 2;

constexpr auto OpensWindows = QWebEngineSettings::JavascriptCanOpenWindows;

// Returns the zoom factor at which pages are as large as the program's widgets. The engine doesn't use the
// screen's resolution.
double usualZoom()
{
    constexpr double designResolution = 96;
    const QScreen* const screen = QGuiApplication::primaryScreen();
    return screen ? screen->logicalDotsPerInch() / designResolution : 1;
}

// The owner of pages without another owner. Keeps all defaults.
class NoOwner final : public PageOwner
{};

NoOwner& noOwner()
{
    static NoOwner owner;
    return owner;
}

} // namespace

Page::Page(std::shared_ptr<Profile> profile, PageOwner* owner)
    : QWebEnginePage(profile->engineProfile())
    , d(new Private)
{
    static int lastId = 0;
    d->id = ++lastId;
    d->profile = std::move(profile);
    setOwner(owner);
    d->requests = std::make_unique<RequestInterceptor>(*this);
    setParent(nullptr);
    // The engine needs the profile until it has deleted its own part of the page.
    connect(this, &QObject::destroyed, [profile = d->profile] { Q_UNUSED(profile) });
    setUrlRequestInterceptor(d->requests.get());
    livingPages().insert(d->id, this);
    // Pages that name no font look like the program.
    settings()->setFontFamily(QWebEngineSettings::SansSerifFont, QFontInfo(QGuiApplication::font()).family());
    setZoomLevel(0);
    // The code that shows the page decides on the keyboard focus.
    settings()->setAttribute(QWebEngineSettings::FocusOnNavigationEnabled, false);
    settings()->setAttribute(QWebEngineSettings::FullScreenSupportEnabled, true);
    settings()->setAttribute(QWebEngineSettings::LocalContentCanAccessFileUrls, false);
    // The user is asked each time.
    settings()->setAttribute(QWebEngineSettings::ScreenCaptureEnabled, true);
    connect(this, &QWebEnginePage::fullScreenRequested, this, &Page::changeFullScreen);
    connect(this, &QWebEnginePage::loadStarted, this, [this] { d->hasEnded = false; });
    connect(
        this, &QWebEnginePage::renderProcessTerminated, this,
        [this](RenderProcessTerminationStatus status) { d->hasEnded = status != NormalTerminationStatus; });
    connect(this, &QWebEnginePage::proxyAuthenticationRequired, this, &Page::signInToProxy);
    // Without an answer, the engine would send an empty name many times, and servers can block the user.
    connect(this, &QWebEnginePage::authenticationRequired, this,
            [](const QUrl&, QAuthenticator* authenticator) { *authenticator = QAuthenticator(); });
    connect(this, &QWebEnginePage::loadFinished, this, &Page::onLoadFinished);
    // Unlike the signals for loading, the action changes before the engine requests the next address.
    connect(action(Stop), &QAction::changed, this, &Page::onLoadingChanged);
}

Page::~Page()
{
    livingPages().remove(d->id);
    action(Stop)->disconnect(this);
    setUrlRequestInterceptor(nullptr);
}

void Page::deleteAll()
{
    while (!livingPages().isEmpty())
        delete *livingPages().begin();
}

Page* Page::find(int id)
{
    return livingPages().value(id);
}

int Page::id() const
{
    return d->id;
}

PageOwner& Page::owner() const
{
    return *d->owner;
}

void Page::setOwner(PageOwner* owner)
{
    d->owner = owner ? owner : &noOwner();
}

const std::shared_ptr<Profile>& Page::profile() const
{
    return d->profile;
}

void Page::setZoomLevel(double level)
{
    constexpr double step = 1.2;
    d->zoomLevel = level;
    setZoomFactor(usualZoom() * std::pow(step, level));
}

double Page::zoomLevel() const
{
    return d->zoomLevel;
}

void Page::setReadsServers(bool on)
{
    d->readsServers = on;
    settings()->setAttribute(QWebEngineSettings::LocalContentCanAccessRemoteUrls, on);
}

QUrl Page::address() const
{
    return ResourceServer::instance().askedFor(url());
}

QString Page::shownTitle() const
{
    // A page without a title has its address as the title.
    const bool isAddress = address() != url() && title().startsWith(url().authority());
    return isAddress ? address().toDisplayString(QUrl::RemoveScheme).mid(2) : title();
}

QUrl Page::reachable(const QUrl& address) const
{
    const QUrl asked = ResourceServer::instance().askedFor(address);
    Resource resource;
    if (!d->owner->findResource(asked, "GET", PageOwner::ResourceType::ResourceTypeFavicon, asked, resource))
        return asked;
    ResourceServer& server = ResourceServer::instance();
    return resource.remote.isEmpty() ? server.reachable(server.offer(asked, resource)) : resource.remote;
}

const QString& Page::callKey()
{
    static const QString key = QUuid::createUuid().toString(QUuid::Id128) + ':';
    return key;
}

void Page::addStartScript(const QString& name, const QString& script, quint32 world,
                          QWebEngineScript::InjectionPoint time)
{
    QWebEngineScript start;
    start.setName(name);
    start.setInjectionPoint(time);
    start.setWorldId(world);
    start.setSourceCode(script);
    scripts().insert(start);
}

void Page::noteUser()
{
    m_dialogs->count = 0;
    m_dialogs->windowCount = 0;
    m_dialogs->refusalCount = 0;
    m_dialogs->sinceUser.start();
    allowWindows(true);
}

void Page::allowWindows(bool on)
{
    // Each call sends all settings to the page's process.
    if (settings()->testAttribute(OpensWindows) != on)
        settings()->setAttribute(OpensWindows, on);
}

bool Page::mayAskForRight()
{
    return m_dialogs->refusalCount++ < ManyRefusals || d->owner->isAllTrusted();
}

void Page::noteGrantedRight()
{
    m_dialogs->refusalCount = 0;
}

void Page::leave()
{
    d->isLeaving = true;
    d->owner = &noOwner();
    // One of its calls can still be running.
    if (d->callCount == 0)
        deleteLater();
}

// Accepts a request for the full screen, or to leave it. The engine also requests the latter directly before
// each dialog of the page. Calls of the program are dialogs for the engine, but mustn't end the full screen,
// so javaScriptPrompt() can still take back these requests.
void Page::changeFullScreen(QWebEngineFullScreenRequest request)
{
    if (request.toggleOn()) {
        request.accept();
        Q_EMIT fullScreenChanged(true);
        return;
    }
    ++d->fullScreenEnds;
    const auto leave = [this, request]() mutable {
        if (std::exchange(d->fullScreenEnds, 0) == 0)
            return;
        request.accept();
        Q_EMIT fullScreenChanged(false);
    };
    QMetaObject::invokeMethod(this, leave, Qt::QueuedConnection);
}

QWebEnginePage* Page::createWindow(WebWindowType type)
{
    const bool isLast = ++m_dialogs->windowCount >= ManyWindows && !d->owner->isAllTrusted();
    const bool isRefused = (isLast && m_dialogs->windowCount > ManyWindows) || !d->owner->allowsWindows();
    // The engine first creates a window, then asks, and deletes the window if it is refused. Now and then,
    // this corrupts the program's memory, because another of its threads has just begun to draw the window.
    // So the engine itself must refuse further windows that the user hasn't requested.
    if (isLast || isRefused)
        allowWindows(false);
    if (isRefused)
        return nullptr;
    auto page = new Page(d->profile, nullptr);
    page->d->isUnclaimed = true;
    page->d->targetAskers = {address()};
    page->m_dialogs = m_dialogs;
    connect(page, &QWebEnginePage::geometryChangeRequested, page,
            [page](const QRect& geometry) { page->setProperty("wantedGeometry", geometry); });
    const auto findOwner = [type, id = page->id(), openerId = d->id](const QString& name) {
        // The engine also calls this while the page is being deleted.
        Page* opened = find(id);
        Page* opener = find(openerId);
        if (!opened || !std::exchange(opened->d->isUnclaimed, false))
            return;
        // The form's reply can have arrived already.
        const bool isLoading = opened->d->isForm && !belongsToOtherProgram(opened->d->target);
        const PageOwner::Window window = {opened->d->target, name,
                                          int(type),         opened->property("wantedGeometry").toRect(),
                                          isLoading,         opened->d->targetAskers};
        opened->d->isOthersWish = !isLoading;
        if (!opener || !opener->d->owner->takeWindow(opened, window))
            opened->deleteLater();
    };
    // The new page's name is only known in the page, and its address only on the next turn of the event loop.
    QMetaObject::invokeMethod(
        page,
        [=] {
            page->runJavaScript("window.name.slice(0, 1000)", QWebEngineScript::ApplicationWorld,
                                [=](const QVariant& name) { findOwner(name.toString()); });
        },
        Qt::QueuedConnection);
    // If the page is busy, a form's file arrives before the name. The engine drops a file that nobody accepts
    // immediately, and the new owner hasn't been notified of it.
    QWebEngineProfile* const profile = page->QWebEnginePage::profile();
    connect(profile, &QWebEngineProfile::downloadRequested, page, [=](QWebEngineDownloadItem* download) {
        if (download->page() != page || !page->d->isUnclaimed)
            return;
        findOwner({});
        Q_EMIT profile->downloadRequested(download);
    });
    return page;
}

// Signs in to a proxy with the user and password from the system's settings. A wrong password is sent only
// once, because proxies block users after a few.
void Page::signInToProxy(const QUrl& url, QAuthenticator* authenticator, const QString& host)
{
    const bool isFirst = !d->signedIn.contains(url);
    d->signedIn << url;
    for (const QNetworkProxy& proxy : QNetworkProxyFactory::proxyForQuery(QNetworkProxyQuery(url))) {
        if (isFirst && !proxy.user().isEmpty() && proxy.hostName().compare(host, Qt::CaseInsensitive) == 0) {
            authenticator->setUser(proxy.user());
            authenticator->setPassword(proxy.password());
            return;
        }
    }
    // Without this, the engine would send an empty name.
    *authenticator = QAuthenticator();
}

bool Page::certificateError(const QWebEngineCertificateError& error)
{
    return error.isOverridable() && d->owner->ignoresCertificateErrors();
}

void Page::javaScriptConsoleMessage(JavaScriptConsoleMessageLevel, const QString& message, int line,
                                    const QString& source)
{
    if (message.startsWith(callKey())) {
        const Waiting waiting(*this);
        const int end = message.indexOf(' ');
        d->owner->hear(message.left(end).mid(callKey().size()), message.mid(end + 1));
        return;
    }
    // If a page is deleted during a call, the engine writes a message with the key.
    if (message.contains(callKey()))
        return;
    d->owner->consoleMessage(message, ResourceServer::instance().askedFor(QUrl(source)).toString(), line);
}

bool Page::javaScriptPrompt(const QUrl& origin, const QString& message, const QString& defaultText,
                            QString* result)
{
    const Waiting waiting(*this);
    if (!message.startsWith(callKey()))
        return askForText(origin, message, defaultText, result);
    // Frames of other sites may not call, even if they know the key. The same applies to the page that has
    // opened this one: it can call from the empty document until the first address is loaded.
    if (url().isEmpty() || !isSameOrigin(origin, url()))
        return false;
    // With any other number, the user or the page itself has also requested it.
    if (d->fullScreenEnds == EndsBeforeDialog)
        d->fullScreenEnds = 0;
    *result = d->owner->answerCall(message.mid(callKey().size()), defaultText);
    return true;
}

Page::Waiting::Waiting(Page& page)
    : m_page(page)
{
    ++m_page.d->callCount;
}

Page::Waiting::~Waiting()
{
    if (--m_page.d->callCount == 0 && m_page.d->isLeaving)
        m_page.deleteLater();
}

} // namespace webengine
