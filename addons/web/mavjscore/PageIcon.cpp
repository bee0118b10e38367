#include "PageIcon.h"

#include "PageCalls.h"

#include "desktop/KFaviconDownloader.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "webengine/LoadErrors.h"
#include "webengine/Page.h"

#include <QPointer>

#include <utility>

using webengine::Page;

PageIcon::PageIcon(Page& page)
    : QObject(&page)
    , m_page(page)
{
    m_pause.setSingleShot(true);
    m_pause.setInterval(1000);
    m_pause.callOnTimeout(this, &PageIcon::loadNext);
    connect(&page, &Page::loaded, this, &PageIcon::watch);
    // The engine shows the icon of a trusted page, and does so only after this signal.
    connect(&page, &Page::urlChanged, this, [this] {
        if (corvane::isTrustedPage(m_page.address()))
            change({});
    });
    connect(&page, &Page::failed, this, [this](int code) {
        if (code != webengine::LoadAborted)
            change({});
    });
}

void PageIcon::watch()
{
    static const QString script = PageCalls::load("icon.js");
    if (!corvane::isTrustedPage(m_page.address()))
        m_page.runJavaScript(script, QWebEngineScript::ApplicationWorld);
}

void PageIcon::change(const QUrl& address)
{
    m_next = address;
    if (address.isEmpty() && !m_shown.isEmpty())
        show({});
    else if (!m_pause.isActive())
        loadNext();
}

void PageIcon::loadNext()
{
    if (m_next.isEmpty())
        return;
    m_pause.start();
    const QPointer<PageIcon> self(this);
    const QUrl address = std::exchange(m_next, {});
    // The pages of a site usually have the same icon, which would vanish on each of them for a moment.
    if (address != m_shown)
        show(address);
    if (!self)
        return;
    const auto showIcon = [this, address](const QList<QIcon>& icons) {
        if (address == m_shown)
            Q_EMIT m_page.iconChanged(icons[0]);
    };
    const QString source = m_page.reachable(address).toString(QUrl::FullyEncoded);
    KFaviconDownloader::instance()->download({source}, this, showIcon);
}

// Replaces the page's icon by the one at the address, which hasn't been loaded yet.
void PageIcon::show(const QUrl& address)
{
    const QPointer<PageIcon> self(this);
    m_shown = address;
    Q_EMIT m_page.iconUrlChanged(address);
    if (self)
        Q_EMIT m_page.iconChanged({});
}
