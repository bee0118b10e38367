#include "PagePrivate.h"

#include "LoadErrors.h"
#include "LoadStatus.h"
#include "ResourceServer.h"
#include "SchemeReplies.h"

#include <QAction>
#include <QFileInfo>
#include <QTimer>
#include <QWebEngineHistory>
#include <QWebEngineScript>
#include <QWebEngineSettings>

// How a page goes from one address to the next.

namespace webengine {

namespace {

// The time in milliseconds after a key or click in which following a link counts as the user's action.
constexpr int UserTime = 1000;
constexpr auto ReadsFiles = QWebEngineSettings::LocalContentCanAccessFileUrls;

} // namespace

void Page::loadForProgram(const QUrl& address)
{
    // For another place on the same page, the engine doesn't report an end.
    d->programsLoad.request(d->isPlaceExpected ? QUrl() : address);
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

// Returns the pages that may have requested the next address. The engine doesn't report whether an address
// for another program comes from a redirect or from the page.
QList<QUrl> Page::askers(bool isMainFrame) const
{
    QList<QUrl> askers;
    const bool canRedirect = isMainFrame && d->mayRedirect;
    // Many servers redirect to any address that a link to them names.
    if (canRedirect)
        askers << d->target << d->targetAskers;
    // If no load has ended since the page went to the target, the target redirects.
    if (!canRedirect || d->hasStopped)
        askers << address();
    return askers;
}

// Returns the address of the page that is shown, or an empty one. While the first page loads, the engine can
// already report its address.
QUrl Page::arrivedAddress() const
{
    return history()->count() > 0 ? address() : QUrl();
}

bool Page::acceptNavigationRequest(const QUrl& url, NavigationType type, bool isMainFrame)
{
    PageOwner::Navigation navigation;
    navigation.url = ResourceServer::instance().askedFor(url);
    navigation.isMainFrame = isMainFrame;
    navigation.isUserGesture = type == NavigationTypeLinkClicked || type == NavigationTypeFormSubmitted;
    // If the page's script goes elsewhere, the engine reports a redirect, too. The target can have the page's
    // own address, for example that of a form.
    const bool isSamePage = history()->currentItem().lastVisited() == d->visited;
    const bool canRedirect = isMainFrame && d->isGoing && (isSamePage || arrivedAddress() != d->target);
    navigation.isRedirect = type == NavigationTypeRedirect && (canRedirect || !isMainFrame);
    navigation.isForm = type == NavigationTypeFormSubmitted;
    navigation.isPagesWish = type != NavigationTypeTyped;
    // A page in the history has been allowed before.
    if (type != NavigationTypeBackForward)
        navigation.askers = askers(isMainFrame);
    const bool isForOtherProgram = belongsToOtherProgram(url);
    if (isMainFrame && (isForOtherProgram || navigation.isUserGesture))
        d->programsLoad.onLink();
    const QUrl ofProgram = navigation.isPagesWish ? QUrl() : d->programsLoad.takeNext();

    // Requests for this program's own resources aren't navigations of the page.
    const bool isFine = ResourceServer::instance().has(url) || d->owner->acceptsNavigation(navigation);
    if (!isMainFrame)
        return isFine && mayFrame(url);
    if (!isFine)
        return false;
    limitReading(navigation);
    // The engine reports no redirect to another program, but a page that isn't claimed yet only has the form
    // that is being sent.
    const bool isServersRedirect = navigation.isRedirect || (d->isUnclaimed && canRedirect);
    if (!isForOtherProgram && !isServersRedirect)
        d->programsLoad.begin(ofProgram);
    goTo(navigation, isServersRedirect);
    return d->isGoing;
}

// Returns whether the address can be a frame of the page. Local files that aren't trusted can load images,
// styles and scripts. As frames of a page that can read files, they could read all files, too.
bool Page::mayFrame(const QUrl& url) const
{
    const QUrl now = address();
    const bool isStranger = now.isLocalFile() && !d->owner->isTrusted(now);
    return !url.isLocalFile() || !settings()->testAttribute(ReadsFiles) ||
           (!isStranger && d->owner->isTrusted(url));
}

// Sets what the next page can read. The settings change before a local file that isn't trusted has been
// replaced by a trusted one, so it can't load local frames in the meantime either.
void Page::limitReading(const PageOwner::Navigation& next)
{
    const QUrl now = address();
    const bool isStranger = now.isLocalFile() && !d->owner->isTrusted(now);
    const bool isTrusted = d->owner->isTrusted(next.url);
    settings()->setAttribute(ReadsFiles, (!next.isPagesWish || !isStranger) && isTrusted);
    // A reloaded page keeps the setting. Another file can come from anywhere, such as one that the user has
    // dropped on the page.
    if (arrivedAddress().path() == next.url.path())
        return;
    const QString folder = QFileInfo(next.url.toLocalFile()).path();
    if (!next.isPagesWish && next.url.isLocalFile())
        d->programsFolders << folder;
    settings()->setAttribute(
        QWebEngineSettings::LocalContentCanAccessRemoteUrls,
        d->readsServers && (!next.url.isLocalFile() || isTrusted || d->programsFolders.contains(folder)));
}

// Notes where the page goes and who has requested it.
void Page::goTo(const PageOwner::Navigation& next, bool isServersRedirect)
{
    const QUrl oldTarget = std::exchange(d->target, next.url);
    d->visited = history()->currentItem().lastVisited();
    d->isForm = next.isForm;
    d->signedIn.clear();
    // A page that navigates without the user is still the same nuisance, even if its script clicks a link.
    const QElapsedTimer& sinceUser = m_dialogs->sinceUser;
    const bool isOthersWish = d->isUnclaimed || std::exchange(d->isOthersWish, false);
    if ((!next.isPagesWish && !isOthersWish) ||
        (next.isUserGesture && sinceUser.isValid() && !sinceUser.hasExpired(UserTime))) {
        m_dialogs = std::make_shared<Dialogs>();
        allowWindows(true);
    }
    if (isServersRedirect) {
        d->targetAskers << oldTarget;
    } else {
        d->hasStopped = !next.isPagesWish;
        if (!isOthersWish)
            d->targetAskers = next.isPagesWish ? QList<QUrl>{address()} : QList<QUrl>();
    }
    // The data of a form can't be sent again. The engine would open an address of another program
    // immediately, although nobody has checked it yet.
    d->isGoing = !d->isUnclaimed || (next.isForm && !belongsToOtherProgram(next.url));
    d->mayRedirect = d->isGoing;
    // Qt reports the end of a load by such a timer, too. The end of an earlier load, which this one has
    // replaced, is thus reported before the timer's call, and the end of this load after it.
    QTimer::singleShot(0, this, [this, load = ++d->loadCount] { d->reportedLoad = load; });
}

void Page::onLoadingChanged()
{
    if (action(Stop)->isEnabled())
        return;
    d->hasStopped = true;
    d->programsLoad.onStopped();
}

void Page::onLoadFinished(bool isFine)
{
    const bool wasGoing = std::exchange(d->isGoing, false);
    const QUrl cancelled = d->programsLoad.takeCancelled();
    if (!cancelled.isEmpty() && !isFine) {
        loadForProgram(cancelled);
        return;
    }
    if (d->reportedLoad == d->loadCount) {
        d->programsLoad.end();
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
    // If the page has stayed, its server's status says nothing about the target, even if both have the same
    // address.
    const QUrl asked = history()->currentItem().lastVisited() != d->visited ? url : QUrl();
    findLoadStatus(*this, asked, d->isForm, [=, load = d->loadCount](const LoadStatus& status) {
        if (load != d->loadCount)
            Q_EMIT failed(LoadAborted, "ERR_ABORTED", url); // another page has been requested meanwhile
        else if (status.httpStatus)
            Q_EMIT loaded(status.httpStatus);
        else
            Q_EMIT failed(status.error, status.text, url);
    });
}

} // namespace webengine
