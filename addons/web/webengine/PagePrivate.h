#pragma once

#include "Page.h"
#include "RequestInterceptor.h"

#include <QDateTime>
#include <QSet>

namespace webengine {

// The address that the program loads in a page. If the user follows a link meanwhile, the engine cancels the
// load, even if the page then stays because the link belongs to another program.
class ProgramsLoad
{
public:
    // Called when the program requests the address.
    void request(const QUrl& address)
    {
        m_next = address;
        m_isCancelled = false;
    }
    // Called when the user follows a link.
    void onLink() { m_isCancelled = !m_next.isEmpty() || !m_current.isEmpty(); }
    // Returns the address that the program has requested, if the engine hasn't begun to load it. Then forgets
    // it.
    QUrl takeNext() { return std::exchange(m_next, {}); }
    // Called when the engine begins to load the address, which is empty if the page has requested the load.
    void begin(const QUrl& address)
    {
        m_next.clear();
        m_current = address;
        m_isCancelled = false;
    }
    // Called when the engine has stopped before it asked for the next address. The user may have decided to
    // stay.
    void onStopped()
    {
        if (!m_isCancelled)
            m_next.clear();
    }
    void end() { m_current.clear(); }
    // Returns the address if its load was cancelled for a link, or an empty one.
    QUrl takeCancelled()
    {
        if (!std::exchange(m_isCancelled, false))
            return {};
        return m_next.isEmpty() ? m_current : m_next;
    }

private:
    QUrl m_next;    // the requested address, until the engine begins to load it
    QUrl m_current; // the address that the engine is loading
    bool m_isCancelled = false;
};

struct Page::Private
{
    int id = 0;
    std::shared_ptr<Profile> profile;
    PageOwner* owner = nullptr;
    std::unique_ptr<RequestInterceptor> requests;
    // The last address for the main frame. isGoing is whether it is still being loaded.
    QUrl target;
    QDateTime visited; // the time at which the page that was left for `target` was loaded
    bool isForm = false; // whether the page has sent a form to `target`
    // The page that has requested `target`, with the addresses that have redirected to `target`. If the
    // program has requested it, contains only these addresses.
    QList<QUrl> targetAskers;
    bool isGoing = false;
    // Whether `target` may still redirect the page. Unlike isGoing, it ignores the end of earlier loads.
    bool mayRedirect = false;
    // Whether a load has ended since the page went to `target`. Also true if the program has requested
    // `target`, because the page's next request then doesn't end that load first.
    bool hasStopped = false;
    ProgramsLoad programsLoad;
    int loadCount = 0;
    int reportedLoad = 0; // the last load whose end would be reported next
    bool isPlaceExpected = false;
    // Whether the page's process has ended since the last loading began.
    bool hasEnded = false;
    QSet<QUrl> signedIn; // addresses for which a proxy has got the password during this load
    int callCount = 0;
    int fullScreenEnds = 0; // requests to leave the full screen that haven't been accepted yet
    bool isLeaving = false;
    // Whether another page has opened this page and nobody has taken it yet.
    bool isUnclaimed = false;
    // Whether the page that has opened this one requests the next address, even if the program loads it.
    bool isOthersWish = false;
    double zoomLevel = 0;
    bool readsServers = false;
    QSet<QString> programsFolders; // folders with local pages that the program has loaded
};

} // namespace webengine
