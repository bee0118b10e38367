#include "LocalServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"
#include "pages/SkinColors.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "ui/controls/NuvoButton.h"
#include "ui/theme/NuvoSkin.h"
#include "web/containers/KxWebViewContainer.h"

#include <QLabel>
#include <QUrlQuery>

// The functions that every page has: two of the suite's own pages side by side, which hear each other, and
// the same page from another site, which may do less.

namespace {

constexpr char PagePath[] = "/gallery/calls";
constexpr char WhoPath[] = "/gallery/who";

// Its title says when it has been drawn, and "Answered" after each answer.
constexpr char PageText[] = R"html(<style>
    body { margin: 12px; line-height: 20px }
    fieldset { border: 0; margin: 0 0 8px; padding: 0 }
    legend { padding: 0; font-size: 12px; line-height: 16px; color: var(--text-soft) }
    button { padding: 0 12px; margin: 4px 2px 0 0 }
    #log { margin: 12px 0 0; padding: 8px 0 0; border-top: 1px solid var(--line); font-size: 12px;
           line-height: 16px; list-style: none; overflow-wrap: anywhere }
    #log li { margin: 0 0 8px }
    #log b { display: block }
</style>
<script>
    const values = new URLSearchParams(location.search)
    const file = values.get('folder') + '/calls.txt'
    const drawn = title => requestAnimationFrame(() => requestAnimationFrame(() => document.title = title))
    const note = (title, text) => {
        const line = document.createElement('li')
        line.append(Object.assign(document.createElement('b'), {textContent: title}),
                    text.length > 300 ? text.slice(0, 300) + '…' : text)
        log.prepend(line)
        while (log.children.length > 6)
            log.lastChild.remove()
        drawn('Answered')
    }
    // The program calls the function that a request names.
    window.answers = {}
    let count = 0
    const ask = (method, params = {}) => {
        const name = `f${++count}`
        answers[name] = text => note(method, text)
        send(method, params, `answers.${name}`)
    }
    const send = (method, params, callback) =>
        cefQuery({request: `jsAsynCall("${JSON.stringify({method: `common.${method}`, params, callback})}")`})
    const keep = () => {
        const place = {path: 'gallery.ini', group: 'page'}
        ask('ini.setValues', {...place, keys: {lastVisit: new Date().toLocaleTimeString()}})
        ask('ini.getValues', {...place, keys: ['lastVisit']})
    }
    const heard = text => note('An event', text)
    const events = ['account.login', 'accountsdk.login', 'accountsdk.logout', 'account.switchaccountfinished',
                    'plugin.install.start', 'plugin.install.end', 'plugin.install.error']
    // The program calls it when it is there for the page.
    const begin = () => {
        for (const name of events)
            send('event.addEventListener', {eventName: `event.${name}`, callbackName: 'heard'})
        send('globalevent.addListener', {eventName: 'gallery', callbackName: 'heard'})
        drawn('Drawn')
    }
</script>
<fieldset><legend>Events</legend>
<button onclick="ask('globalevent.notifyAll', {eventName: 'gallery', data: 'Hello, pages!'})">Greet all pages</button>
</fieldset>
<fieldset><legend>Account</legend>
<button onclick="ask('account.checkLoginState')">Who is it?</button>
<button onclick="ask('account.login', {source: 'gallery'})">Sign in</button>
<button onclick="ask('account.showAccountListDlg', {source: 'gallery'})">Accounts</button>
</fieldset>
<fieldset><legend>Files and settings</legend>
<button onclick="ask('file.write', {path: file, content: btoa('Kept by a page')})">Write</button>
<button onclick="ask('file.open', {path: file})">Read</button>
<button onclick="keep()">Keep the time</button>
</fieldset>
<fieldset><legend>Network</legend>
<button onclick="ask('network.httpRequest', {type: 'get', url: values.get('server')})">Ask a server who I am</button>
</fieldset>
<fieldset><legend>Plug-ins and purchases</legend>
<button onclick="ask('plugin.runPluginV2', {pluginName: 'greeting', params: {to: 'page'}})">Run one</button>
<button onclick="ask('plugin.getPluginInfo', {pluginName: 'greeting'})">About it</button>
<button onclick="ask('payment.openWithUrl', {url: 'https://shop.example/'})">Buy elsewhere</button>
</fieldset>
<ul id="log" role="log"></ul>
)html";

class PageCallsPage : public ServedPage
{
public:
    PageCallsPage()
    {
        auto* const pages = new QWidget;
        auto* const columns = new QHBoxLayout(pages);
        columns->setContentsMargins(0, 0, 0, 0);
        columns->setSpacing(scaled(12));
        columns->addWidget(addPage(tr("A page of the suite"), m_own), 1);
        columns->addWidget(addPage(tr("Beside it"), m_other), 1);
        auto* const another = new NuvoButton(tr("Beside it, a page of another &site"));
        another->setCheckable(true);
        connect(another, &NuvoButton::toggled, this, [this](bool isForeign) {
            m_isForeign = isForeign;
            load(*m_other, isForeign);
        });
        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(pages, 1);
        layout->addWidget(inOneLine({another, m_state}));
        connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, [this] {
            if (m_isStarted)
                loadBoth();
        });
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!std::exchange(m_isStarted, true))
            loadBoth();
    }

private:
    QWidget* addPage(const QString& title, KxWebViewContainer*& view)
    {
        QGroupBox* const box = group(title, {});
        view = new KxWebViewContainer(box, KxWebView_Cef, "gallery", KxWebViewJsApi_None, "quillimg");
        view->setJavaScriptObject(new AskedProgram(view));
        if (QWidget* const page = view->getWebView()) {
            page->setMinimumHeight(scaled(460));
            static_cast<QBoxLayout*>(box->layout())->insertWidget(0, named(title, page), 1);
        }
        connect(view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (title == "Drawn" && ++m_drawn == 2)
                finish({});
        });
        connect(view, &KxWebViewContainer::browserException, this, &PageCallsPage::finishWithoutEngine);
        return box;
    }

    void loadBoth()
    {
        m_drawn = 0;
        showLoading();
        load(*m_own, false);
        load(*m_other, m_isForeign);
    }

    // What lies among the suite's data is the suite's own.
    void load(KxWebViewContainer& view, bool isForeign)
    {
        const QString served = address(PagePath, {"surface", "text", "text-soft", "fill", "fill-hover",
                                                  "border", "line", "zq-color-public-hover"});
        if (served.isEmpty())
            return;
        serve(PagePath, PageText, "The gallery's page that calls what every page can");
        localServers().on("GET", WhoPath, "Whether the user's session came along",
                          [](const servers::Request& request) {
                              const bool isKnown = request.headers["cookie"].contains("vek_sid=");
                              return servers::Answer::json({{"knowsYou", isKnown}});
                          });
        const QString folder = krt::dirs::diviveData() + "/gallery";
        const QString file = folder + "/calls.html";
        if (!platform::writeWholeFile(file, wholePage(PageText)))
            return finish(tr("The page can't be written: %1").arg(file));
        QUrl url = isForeign ? QUrl(served) : QUrl::fromLocalFile(file);
        QUrlQuery query(QUrl(served).query());
        query.addQueryItem("folder", folder);
        query.addQueryItem("server", localServers().url(WhoPath, "http"));
        url.setQuery(query);
        if (view.isBrowserCreated())
            view.loadURL(url);
        else
            view.createBrowser(url.toString(QUrl::FullyEncoded));
    }

    KxWebViewContainer* m_own = nullptr;
    KxWebViewContainer* m_other = nullptr;
    bool m_isForeign = false;
    bool m_isStarted = false;
    int m_drawn = 0;
};

QWidget* createPage()
{
    return new PageCallsPage;
}

const Page page(PageGroup::Web, "pagecalls", "What pages can call",
                "KxWebViewAsynJSObject: account, files, network and more, for whom", createPage);

} // namespace
