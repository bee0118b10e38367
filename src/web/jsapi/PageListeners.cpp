#include "web/jsapi/PageListeners.h"

#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/KxWebViewJsApiRunner.h"

#include <QPointer>
#include <QSet>

namespace corvane {

PageListeners::PageListeners(KxWebViewAsynJSObject* page)
    : m_page(page)
{}

void PageListeners::add(const QString& event, const QString& callback, bool isBase64)
{
    forgetOtherSites();
    if (m_listeners.size() >= limits::MostListeners && !m_page->callingStranger().isEmpty())
        m_listeners.erase(std::min_element(m_listeners.begin(), m_listeners.end(),
                                           [](const Listener& a, const Listener& b) { return a.id < b.id; }));
    Listener listener{callback, isBase64, m_page->callingPage(), ++m_lastId, {}};
    listener.sinceAdded.start();
    m_listeners.insert(event, listener);
}

int PageListeners::remove(const QString& event, const QString& callback)
{
    forgetOtherSites();
    if (callback.isEmpty())
        return m_listeners.remove(event);
    int removed = 0;
    for (auto next = m_listeners.find(event); next != m_listeners.end() && next.key() == event;) {
        const bool isMeant = next->callback == callback;
        next = isMeant ? m_listeners.erase(next) : next + 1;
        removed += isMeant;
    }
    return removed;
}

void PageListeners::clear()
{
    m_listeners.clear();
}

bool PageListeners::contains(const QString& event)
{
    forgetOtherSites();
    return m_listeners.contains(event);
}

QStringList PageListeners::events() const
{
    return m_listeners.uniqueKeys();
}

void PageListeners::call(const QString& event, const QString& data)
{
    forgetOtherSites();
    const QPointer<KxWebViewAsynJSObject> page(m_page);
    QSet<QPair<QString, bool>> called;
    for (const Listener& listener : m_listeners.values(event)) {
        if (!page || listener.callback.isEmpty())
            continue;
        // Of several equal listeners, the newest is called even if the page hasn't added it since a reload.
        const int before = called.size();
        called.insert({listener.callback, listener.isBase64});
        const bool isNewest = called.size() > before;
        page->answerCaller(isNewest ? QElapsedTimer() : listener.sinceAdded, [&] {
            page->answerPage(listener.page, listener.callback, data, listener.isBase64);
        });
    }
}

void PageListeners::forgetOtherSites()
{
    KxWebViewJsApiRunner* const view = m_page->webViewContainer();
    const QUrl shown = view ? view->getMainFrameLoadedUrl() : QUrl();
    const QString site = siteOf(shown);
    if (std::exchange(m_site, site) == site)
        return;
    for (auto next = m_listeners.begin(); next != m_listeners.end();)
        next = mayHear(shown, next->page) ? next + 1 : m_listeners.erase(next);
}

} // namespace corvane
