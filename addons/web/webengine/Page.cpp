#include "Page.h"

#include "LoadStatus.h"
#include "Profile.h"
#include "RequestInterceptor.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

#include <QAction>
#include <QFontInfo>
#include <QGuiApplication>
#include <QHash>
#include <QScreen>
#include <QTimer>
#include <QUuid>
#include <QWebEngineCertificateError>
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

// The time in milliseconds after a key or click in which following a link counts as the user's action.
constexpr int UserTime = 1000;
// The number of windows without a user action that makes a page a nuisance.
constexpr int ManyWindows = 10;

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

struct Page::Private
{
    int id = 0;
    std::shared_ptr<Profile> profile;
    PageOwner* owner = nullptr;
    std::unique_ptr<RequestInterceptor> requests;
    // The last address for the main frame. isGoing is whether it is still being loaded.
    QUrl target;
    QUrl targetAsker; // the page that has requested target, or empty if the program has
    bool isGoing = false;
    // Whether target may still redirect the page. Unlike isGoing, it ignores the end of earlier loads.
    bool mayRedirect = false;
    // Whether a load has ended since the page went to target. Also true if the program has requested target,
    // because the page's next request then doesn't end that load first.
    bool hasStopped = false;
    QUrl nextLoad;     // requested by the program, until the engine begins to load it
    QUrl programsLoad; // from then on, until its loading ends
    // Whether the engine has cancelled the program's load for a link that the page doesn't follow.
    bool isLoadCancelled = false;
    int loadCount = 0;
    int reportedLoad = 0; // the last load whose end would be reported next
    bool isPlaceExpected = false;
    // Whether the page's process has ended since the last loading began.
    bool hasEnded = false;
    int callCount = 0;
    bool isLeaving = false;
    // Whether another page has opened this page and nobody has taken it yet.
    bool isUnclaimed = false;
    // Whether the first address is the other page's request, even if the program loads it.
    bool isOthersWish = false;
    double zoomLevel = 0;
    bool readsServers = false;
};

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
    connect(this, &QWebEnginePage::loadStarted, this, [this] { d->hasEnded = false; });
    connect(
        this, &QWebEnginePage::renderProcessTerminated, this,
        [this](RenderProcessTerminationStatus status) { d->hasEnded = status != NormalTerminationStatus; });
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

void Page::loadForProgram(const QUrl& address)
{
    // For another place on the same page, the engine doesn't report an end.
    d->nextLoad = d->isPlaceExpected ? QUrl() : address;
    d->isLoadCancelled = false;
    load(address);
}

void Page::expect(const QUrl& address)
{
    const QUrl old = this->address();
    d->isPlaceExpected =
        address.hasFragment() && address != old && address.matches(old, QUrl::RemoveFragment);
}

bool Page::takeExpectedPlace()
{
    return std::exchange(d->isPlaceExpected, false);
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
    return resource.remote.isEmpty() ? ResourceServer::instance().offer(asked, resource) : resource.remote;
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
    m_dialogs->sinceUser.start();
}

void Page::leave()
{
    d->isLeaving = true;
    d->owner = &noOwner();
    // One of its calls can still be running.
    if (d->callCount == 0)
        deleteLater();
}

bool Page::acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame)
{
    PageOwner::Navigation navigation;
    navigation.url = ResourceServer::instance().askedFor(url);
    navigation.isMainFrame = isMainFrame;
    navigation.isUserGesture = type == NavigationTypeLinkClicked || type == NavigationTypeFormSubmitted;
    navigation.isRedirect = type == NavigationTypeRedirect;
    navigation.isForm = type == NavigationTypeFormSubmitted;
    navigation.isPagesWish = type != NavigationTypeTyped;
    // The engine doesn't report whether an address for another program comes from a redirect or from the
    // page. If no load has ended since the page went to the target, the target redirects.
    const bool canRedirect = isMainFrame && d->mayRedirect;
    if (canRedirect)
        navigation.askers << d->target;
    // Many servers redirect to any address that a link to them names.
    if (canRedirect && !d->targetAsker.isEmpty())
        navigation.askers << d->targetAsker;
    if (!canRedirect || d->hasStopped)
        navigation.askers << address();
    // The engine cancels the current load for each link that the user follows, even if the page then stays.
    const bool isForOtherProgram = !isEngineScheme(url.scheme()) && !isOwnScheme(url);
    if (isMainFrame && (isForOtherProgram || navigation.isUserGesture))
        d->isLoadCancelled = !d->nextLoad.isEmpty() || !d->programsLoad.isEmpty();
    const QUrl ofProgram = type == NavigationTypeTyped ? std::exchange(d->nextLoad, {}) : QUrl();
    // Requests for this program's own resources aren't navigations of the page.
    const bool isFine = ResourceServer::instance().has(url) || d->owner->acceptsNavigation(navigation);
    // Local files that aren't trusted can load images, styles and scripts. As frames of a page that can read
    // files, they could read all files, too. The settings change before such a page has been replaced by a
    // trusted one, so it can't load local frames in the meantime either.
    constexpr auto ReadsFiles = QWebEngineSettings::LocalContentCanAccessFileUrls;
    const QUrl now = address();
    const bool isStranger = now.isLocalFile() && !d->owner->isTrusted(now);
    if (!isMainFrame && url.isLocalFile() && settings()->testAttribute(ReadsFiles) &&
        (isStranger || !d->owner->isTrusted(url)))
        return false;
    if (isFine && isMainFrame) {
        // If the page's script goes elsewhere, the engine reports a redirect, too.
        const bool isServersRedirect = navigation.isRedirect && d->isGoing && now != d->target;
        d->target = navigation.url;
        settings()->setAttribute(ReadsFiles, (type == NavigationTypeTyped || !isStranger) &&
                                                 d->owner->isTrusted(navigation.url));
        // A reloaded page keeps the setting. Another file can come from anywhere, such as one that the user
        // has dropped on the page.
        if (now.path() != navigation.url.path())
            settings()->setAttribute(QWebEngineSettings::LocalContentCanAccessRemoteUrls,
                                     d->readsServers &&
                                         (type == NavigationTypeTyped || !navigation.url.isLocalFile() ||
                                          d->owner->isTrusted(navigation.url)));
        // A page that navigates without the user is still the same nuisance, even if its script clicks a
        // link.
        const QElapsedTimer& sinceUser = m_dialogs->sinceUser;
        const bool isOthersWish = d->isUnclaimed || std::exchange(d->isOthersWish, false);
        if ((type == NavigationTypeTyped && !isOthersWish) ||
            (navigation.isUserGesture && sinceUser.isValid() && !sinceUser.hasExpired(UserTime)))
            m_dialogs = std::make_shared<Dialogs>();
        if (!isForOtherProgram && !isServersRedirect) {
            d->nextLoad.clear();
            d->programsLoad = ofProgram;
            d->isLoadCancelled = false;
        }
        if (!isServersRedirect) {
            d->hasStopped = type == NavigationTypeTyped;
            if (!isOthersWish)
                d->targetAsker = type == NavigationTypeTyped ? QUrl() : now;
        }
        // The data of a form can't be sent again.
        d->isGoing = !d->isUnclaimed || type == NavigationTypeFormSubmitted;
        d->mayRedirect = d->isGoing;
        // Qt reports the end of a load by such a timer, too. The end of an earlier load, which this one has
        // replaced, is thus reported before the timer's call, and the end of this load after it.
        QTimer::singleShot(0, this, [this, load = ++d->loadCount] { d->reportedLoad = load; });
        return d->isGoing;
    }
    return isFine;
}

QWebEnginePage* Page::createWindow(WebWindowType type)
{
    const bool isNuisance = ++m_dialogs->windowCount > ManyWindows && !d->owner->isAllTrusted();
    if (isNuisance || !d->owner->allowsWindows())
        return nullptr;
    auto page = new Page(d->profile, nullptr);
    page->d->isUnclaimed = true;
    page->d->isOthersWish = true;
    page->d->targetAsker = address();
    page->m_dialogs = m_dialogs;
    // The new page's name is only known in the page, and its address only on the next turn of the event loop.
    const int openerId = d->id;
    connect(page, &QWebEnginePage::geometryChangeRequested, page,
            [page](const QRect& geometry) { page->setProperty("wantedGeometry", geometry); });
    QMetaObject::invokeMethod(
        page,
        [=] {
            page->runJavaScript("window.name", QWebEngineScript::ApplicationWorld,
                                [=, id = page->id()](const QVariant& name) {
                                    // The callback is also called while the page is being deleted.
                                    Page* opened = find(id);
                                    Page* opener = find(openerId);
                                    if (!opened)
                                        return;
                                    const PageOwner::Window window = {
                                        opened->d->target, name.toString(), int(type),
                                        opened->property("wantedGeometry").toRect(), opened->d->isGoing};
                                    opened->d->isUnclaimed = false;
                                    if (!opener || !opener->d->owner->takeWindow(opened, window))
                                        opened->deleteLater();
                                });
        },
        Qt::QueuedConnection);
    return page;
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

void Page::onLoadingChanged()
{
    if (action(Stop)->isEnabled())
        return;
    d->hasStopped = true;
    // The user can also have decided to stay on the page.
    if (!d->isLoadCancelled)
        d->nextLoad.clear();
}

void Page::onLoadFinished(bool isFine)
{
    const bool wasGoing = std::exchange(d->isGoing, false);
    if (std::exchange(d->isLoadCancelled, false) && !isFine) {
        const QUrl cancelled = d->nextLoad.isEmpty() ? d->programsLoad : d->nextLoad;
        loadForProgram(cancelled);
        return;
    }
    if (d->reportedLoad == d->loadCount) {
        d->programsLoad.clear();
        endRedirects();
    }
    // The engine also reports success if the page's process has ended.
    if (isFine && !d->hasEnded)
        Q_EMIT loaded(200);
    else if (!wasGoing || d->hasEnded)
        Q_EMIT stayed();
    else
        findStatus();
}

// Ends the time in which the last address may redirect the page. If a load is cancelled, its redirect to
// another program can still be in the engine's queue, so this waits for a reply that is queued behind it.
void Page::endRedirects()
{
    runJavaScript(QString(), QWebEngineScript::ApplicationWorld,
                  [id = id(), load = d->loadCount](const QVariant&) {
                      Page* const page = find(id);
                      if (page && page->d->loadCount == load)
                          page->d->mayRedirect = false;
                  });
}

// Finds out why the page couldn't be loaded, because the engine doesn't report it.
void Page::findStatus()
{
    const QUrl url = d->target;
    findLoadStatus(*this, [=](const LoadStatus& status) {
        if (status.httpStatus)
            Q_EMIT loaded(status.httpStatus);
        else
            Q_EMIT failed(status.error, status.text, url);
    });
}

} // namespace webengine
