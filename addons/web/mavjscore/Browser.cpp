/*
 * Runs a browser from its creation to its end and passes the program's commands on to the page.
 * The constructor only prepares the state; open() then makes the widget, sets up the page and
 * queues the client's first notice, after which the first address is loaded. Commands ask for
 * page(), which is null without a widget, so they have no effect on a page after Close().
 */
#include "Browser.h"

#include "Core.h"
#include "PageCalls.h"

#include "web/engine/host/IKJSLocalHandler.h"
#include "webengine/Page.h"
#include "webengine/SchemeReplies.h"

#include <QAbstractItemView>
#include <QIcon>
#include <QWebEngineHistory>
#include <QWebEngineProfile>
#include <QWebEngineView>

using webengine::Page;
using webengine::View;

namespace {

// The client of a browser that was created without one. Keeps all defaults.
class NoClient : public IJSApiCefClient
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSApiCefClient>(this, identifier, object);
    }
};

// The result is never null, so m_client can be called without a check.
kbase::xo_comptr<IJSApiCefClient> orNobody(IJSApiCefClient* client)
{
    if (client)
        return client;
    return kbase::create<NoClient>();
}

int newId()
{
    // Only counts up, from 1, because BrowserOwners relies on IDs not being used again.
    static int lastId = 0;
    return ++lastId;
}

// Returns the address as a URL. Also accepts paths and addresses as users type them.
QUrl toUrl(const QString& text)
{
    const QString address = text.trimmed();
    // Takes the whole text as a file name, so that a "#" or "?" in it doesn't start a fragment or
    // a query.
    if (address.startsWith('/'))
        return QUrl::fromLocalFile(address);
    const QUrl url(address);
    return url.scheme().isEmpty() ? QUrl::fromUserInput(address) : url;
}

// Returns whether the user types in a text field of the window that is outside the view. Lists whose items
// can be edited also accept text.
bool isUserTyping(const QWidget& view)
{
    const QWidget* const focused = view.window()->focusWidget();
    // WA_InputMethodEnabled marks widgets that accept text. Focus inside the view doesn't count,
    // since the page has it already.
    return focused && focused->isVisible() && focused->testAttribute(Qt::WA_InputMethodEnabled) &&
           !view.isAncestorOf(focused) && !qobject_cast<const QAbstractItemView*>(focused);
}

} // namespace

Browser::Browser(Core& core, IJSApiCefClient* client, const Settings& settings)
    : m_id(newId())
    , m_core(core)
    , m_client(orNobody(client))
    , m_settings(settings)
    , m_host(*this)
    , m_frame(*this)
    , m_calls(
          std::make_unique<PageCalls>(core, *this, settings.queries.get(), settings.browser.isJsApiEnabled))
{
    // startDownload() starts this timer when a connection is lost, and resumeDownloads() stops it.
    m_resuming.callOnTimeout(this, &Browser::resumeDownloads);
}

// Defined here because the unique_ptr needs the complete type PageCalls, which the header only
// declares.
Browser::~Browser() = default;

HRESULT Browser::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IJSApiCefBrowser>(static_cast<IJSApiCefBrowser*>(this), identifier, object);
}

void Browser::open(const JSApiWindowInfo& window, const QString& url, Page* page)
{
    if (page)
        page->setOwner(this);
    else
        page = m_settings.context->profile()->makePage(*this);
    // 0 counts as not set, so fully transparent black can't be chosen here.
    if (m_settings.browser.backgroundColor)
        page->setBackgroundColor(QColor::fromRgba(m_settings.browser.backgroundColor));
    m_view = new View(page, window.parent);
    page->setReadsServers(m_settings.browser.allowsAllOrigins);
    m_calls->install(m_settings.browser.tellsDragRegions);
    findGroupFiles();
    int number = 0;
    for (const QString& script : m_settings.browser.scripts)
        page->addStartScript(QStringLiteral("custom%1").arg(number++), script);

    m_view->setObjectName(window.name);
    if (window.geometry.isValid())
        m_view->setGeometry(window.geometry);
    watchPage();
    watchUser();
    // A widget can be deleted with its window; then the browser is closed, too.
    connect(m_view, &QObject::destroyed, this, [this] {
        // Without m_view, Close() skips the steps for the widget, which is already being
        // destroyed.
        m_view = nullptr;
        Close();
    });

    // Keeps the browser alive until the queued call has run, even if it is closed before that.
    const kbase::xo_comptr<Browser> self(this);
    QMetaObject::invokeMethod(
        this,
        [self, url] {
            if (self->m_isClosed)
                return;
            // If the client closes the browser in this call, load() finds no page and returns.
            self->m_client->OnAfterCreated(self.get());
            // The client can have loaded another address.
            if (!url.isEmpty() && self->m_sentCount == 0)
                self->load(url);
        },
        Qt::QueuedConnection);
}

void Browser::SetBrowsersGroup(IJSApiBrowsersGroup* group)
{
    m_settings.group = group;
    findGroupFiles();
}

void Browser::findGroupFiles()
{
    // The files of an earlier group must no longer respond. Without a group or a host, the list
    // stays empty.
    m_groupFiles.clear();
    if (IKJSVekAppService* const host = m_settings.group ? m_core.host() : nullptr)
        host->registerPageHostFiles(
            this, [this](IJSApiResourceHandlerFactory* files) { m_groupFiles.emplace_back(files); });
}

PageObjects* Browser::objects() const
{
    return m_calls->objects();
}

void Browser::Close()
{
    // Sets the flag before anything else, so that a client that calls Close() again from
    // OnBeforeClose() returns here.
    if (std::exchange(m_isClosed, true))
        return;
    // The service gives up the browser at the end, which could otherwise delete it while this
    // function runs.
    const kbase::xo_comptr<Browser> self(this);
    m_client->OnBeforeClose(this);
    delete m_devTools;
    if (m_view) {
        // Disconnects first, so that the later deletion of the widget doesn't call back into this
        // browser.
        disconnect(m_view->page(), nullptr, this, nullptr);
        disconnect(m_view, nullptr, this, nullptr);
        m_view->hide();
        // A function of the widget can still be running.
        m_core.service().letGo(m_view);
        // The widget outlasts letGo(), so its page must forget the browser, which can be gone
        // sooner.
        m_view->page()->setOwner(nullptr);
        m_view = nullptr;
    }
    if (PageObjects* const objects = m_calls->objects())
        objects->endPage();
    m_core.service().remove(this);
}

Page* Browser::pageToSend()
{
    // open() checks this count in its queued call: if it is 1 by then, the first address isn't
    // loaded.
    ++m_sentCount;
    return page();
}

void Browser::load(const QString& text)
{
    // Must be read before pageToSend() raises the count.
    const bool isFirst = m_sentCount == 0;
    if (!pageToSend())
        return;
    const QUrl url = toUrl(text);
    // The engine calls acceptsNavigation() for addresses of other programs only if the user has clicked a
    // link.
    if (webengine::belongsToOtherProgram(url)) {
        const kbase::xo_comptr<Browser> self(this);
        acceptsNavigation({url});
        // No new page comes from this address, so the client learns that the current one stays,
        // unless another load is running.
        if (!m_isLoading)
            m_client->OnPageStays(this);
        return;
    }
    page()->expect(url);
    m_view->load(url);
    // The first address takes the focus in any case. Later ones leave it in a text field outside
    // the view, so that typing isn't interrupted.
    if (isFirst || !isUserTyping(*m_view))
        takeFocus();
}

void Browser::takeFocus()
{
    const kbase::xo_comptr<Browser> self(this);
    // The client keeps the focus where it is by returning true. It can also close the browser in
    // this call, hence the second check of m_view.
    if (m_view && !m_client->OnSetFocus(this) && m_view)
        m_view->setFocus();
}

bool Browser::setBackgroundColor(quint32 argb)
{
    if (!page())
        return false;
    // Ends the automatic choice of a colour, which could otherwise replace this one later.
    disconnect(m_coloring);
    m_settings.browser.backgroundColor = argb;
    page()->setBackgroundColor(QColor::fromRgba(argb));
    return true;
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

void Browser::ClearHistory()
{
    if (page())
        page()->history()->clear();
}

void Browser::showDevTools()
{
    if (!page())
        return;
    // The window deletes itself when the user closes it, which resets the QPointer, so the next
    // call makes a new one. An open window is only brought to the front.
    if (!m_devTools) {
        auto tools = new QWebEngineView;
        tools->setAttribute(Qt::WA_DeleteOnClose);
        tools->setWindowTitle("DevTool");
        if (const QIcon* icon =
                m_settings.localHandler ? m_settings.localHandler->GetDevWindowIcon() : nullptr)
            tools->setWindowIcon(*icon);
        // The page is a child of the view and is deleted with it.
        tools->setPage(new QWebEnginePage(m_settings.context->profile()->engineProfile(), tools));
        page()->setDevToolsPage(tools->page());
        tools->resize(1000, 700);
        m_devTools = tools;
    }
    m_devTools->show();
    m_devTools->raise();
}
