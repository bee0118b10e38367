/*
 * Creates browsers and request contexts, and ends everything in the order that the engine needs.
 * Open browsers are held in m_browsers by identifier from add() to remove(), and the widgets of
 * closed ones pass through letGo(). After Shutdown(), no browser or context can be created.
 */
#include "Service.h"

#include "Browser.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QThread>
#include <QWebEngineProfile>

#include <algorithm>

namespace {

// In milliseconds. After that, the shutdown goes on even if a list is still open.
constexpr int LongestWait = 2000;

// The class is private to Qt, so it is recognised by name. If the name changed, no list would be
// found and the wait would end at once.
bool isPageList(const QWidget* widget)
{
    return widget->inherits("QtWebEngineCore::RenderWidgetHostViewQtDelegateWidget") &&
           widget->testAttribute(Qt::WA_ShowWithoutActivating);
}

// Waits until the engine has closed the open drop-down lists of pages, which happens a little after the page
// is deleted. Without an application object, it would crash.
void awaitPageLists()
{
    QElapsedTimer timer;
    timer.start();
    while (!timer.hasExpired(LongestWait)) {
        const QWidgetList windows = QApplication::topLevelWidgets();
        if (std::none_of(windows.begin(), windows.end(), isPageList))
            return;
        // The engine needs the event loop to close the lists. User input is left out, so nobody
        // can act on windows during the shutdown.
        QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
        QThread::msleep(1);
    }
}

} // namespace

HRESULT Service::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiCefService>(this, identifier, object);
}

HRESULT Service::CreateBrowser(const JSApiWindowInfo& window, IJSApiCefClient* client, const QString& url,
                               const JSApiBrowserSettings& settings, IJSApiCefRequestContext* context,
                               IJSApiCefMessageRouterBrowserSideHandler* queries,
                               IKJSLocalHandler* localHandler, IJSApiBrowsersGroup* group)
{
    if (m_isShutDown)
        return E_FAIL;
    Browser::Settings all;
    all.browser = settings;
    // All request contexts are of this class.
    all.context = static_cast<RequestContext*>(context);
    // Browsers without a context share one with default settings, which is created when first
    // needed.
    if (!all.context) {
        if (!m_commonContext)
            m_commonContext = kbase::create<RequestContext>(m_core, JSApiRequestContextSettings());
        all.context = m_commonContext;
    }
    all.queries = queries;
    all.localHandler = localHandler;
    all.group = group;
    const auto browser = kbase::create<Browser>(m_core, client, all);
    // Stored before it opens, so that find() already knows it while open() runs.
    add(browser.get());
    browser->open(window, url);
    return S_OK;
}

// The caller receives a reference of its own and must release it.
HRESULT Service::CreateRequestContext(const JSApiRequestContextSettings& settings,
                                      IJSApiCefRequestContext** context)
{
    if (!context)
        return E_POINTER;
    if (m_isShutDown)
        return E_FAIL;
    *context = kbase::create<RequestContext>(m_core, settings).detach();
    return S_OK;
}

QString Service::GetUserAgent()
{
    // The first call decides the value for good. If it comes after Shutdown(), the text stays
    // empty.
    static const QString agent =
        m_isShutDown ? QString() : webengine::Profile::open({})->engineProfile()->httpUserAgent();
    return agent;
}

void Service::Shutdown()
{
    if (m_isShutDown)
        return;
    // Set first, so that code that runs while browsers close can't create new ones.
    m_isShutDown = true;
    while (!m_browsers.empty()) {
        // Close() has to lead to remove(), or this loop wouldn't end. The local reference keeps
        // the browser alive when the table drops its own.
        const kbase::xo_comptr<Browser> browser = m_browsers.begin()->second;
        browser->Close();
    }
    // The engine ends now, so the widgets can't be deleted from the event loop.
    for (const QPointer<QWidget>& view : std::exchange(m_closedViews, {}))
        delete view;
    awaitPageLists();
    // The context holds a profile, so it is released before the profiles are closed.
    m_commonContext = nullptr;
    webengine::Profile::closeAll();
}

Browser* Service::find(qint32 id) const
{
    const auto browser = m_browsers.find(id);
    return browser == m_browsers.end() ? nullptr : browser->second.get();
}

void Service::add(Browser* browser)
{
    m_browsers[browser->GetIdentifier()] = browser;
}

void Service::remove(Browser* browser)
{
    m_browsers.erase(browser->GetIdentifier());
}

void Service::letGo(QWidget* view)
{
    const auto isGone = [](const QPointer<QWidget>& closed) { return !closed; };
    // Drops the entries whose widgets the event loop has deleted since, which keeps the list
    // short.
    m_closedViews.erase(std::remove_if(m_closedViews.begin(), m_closedViews.end(), isGone),
                        m_closedViews.end());
    m_closedViews.emplace_back(view);
    view->deleteLater();
}
