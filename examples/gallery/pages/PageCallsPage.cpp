#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"
#include "pages/SkinColors.h"

#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/KxWebViewContainer.h"

#include <QLabel>
#include <QUrlQuery>

// Shows the functions that every web page can call. There are two of the suite's own pages, which send events
// to each other. One of them can be loaded from another site, with fewer rights.

namespace {

constexpr char PagePath[] = "/gallery/calls";
constexpr char WhoPath[] = "/gallery/who";

// The web page. Its title changes when it has been drawn, and is "Answered" after each response.
constexpr char PageText[] = R"html(<style>
    body { margin: 12px; line-height: 20px }
    fieldset { border: 0; margin: 0 0 8px; padding: 0 }
    legend { padding: 0; font-size: 12px; line-height: 16px; color: var(--text-soft) }
    button { padding: 0 8px; margin: 4px 2px 0 0; vertical-align: middle }
    body { display: flex; flex-direction: column; height: calc(100vh - 24px) }
    main { flex: 1; overflow: auto }
    ::-webkit-scrollbar { width: 8px }
    ::-webkit-scrollbar-thumb { background: var(--border); border-radius: 4px }
    img { vertical-align: middle }
    .swatch { display: inline-block; width: 32px; height: 24px; margin: 4px 2px 0 0; vertical-align: middle;
              border: 1px solid var(--border); border-radius: 4px }
    #log { max-height: 40%; margin: 0; padding: 8px 0 0; border-top: 1px solid var(--line); font-size: 12px;
           line-height: 16px; list-style: none; overflow: auto; overflow-wrap: anywhere }
    #log li { margin: 0 0 8px }
    #log b { display: block }
</style>
<script>
    const values = new URLSearchParams(location.search)
    const file = values.get('folder') + '/calls.txt'
    const drawn = title => requestAnimationFrame(() => requestAnimationFrame(() =>
        document.title = values.get('alone') ? 'A page in its own window' : title))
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
    const call = (method, params, hear) => {
        const name = `f${++count}`
        answers[name] = text => hear(text)
        send(method, params, `answers.${name}`)
    }
    const ask = (method, params = {}) => call(method, params, text => note(method, text))
    const send = (method, params, callback) =>
        cefQuery({request: `jsAsynCall("${JSON.stringify({method: `common.${method}`, params, callback})}")`})
    const keep = () => {
        const place = {path: 'gallery.ini', group: 'page'}
        ask('ini.setValues', {...place, keys: {lastVisit: new Date().toLocaleTimeString()}})
        ask('ini.getValues', {...place, keys: ['lastVisit']})
    }
    const heard = text => note('An event', text)
    // Shows colours and an icon of the current skin. The engine caches images by their addresses, so each
    // skin needs different ones.
    const showLook = () => {
        const config = JSON.stringify({CommonThemePalette: {accent: '', 'accent-soft': '', 'fill-down': '', text: ''}})
        call('skin.getSkinColorConfig', {config}, text => {
            const colors = JSON.parse(JSON.parse(text).result.data).CommonThemePalette
            swatches.replaceChildren(...Object.entries(colors).map(([title, color]) => {
                const swatch = Object.assign(document.createElement('span'), {className: 'swatch', title})
                swatch.style.background = color
                return swatch
            }))
        })
        const size = Math.round(picture.width * devicePixelRatio)
        call('skin.getSkinIconPathInfo', {icons: [{name: 'combobox_stroke_search', width: size, height: size}]}, text =>
            picture.src = `${JSON.parse(text).data[0].path}?${Date.now()}`)
    }
    // Uploads the user's file to the storage and downloads a copy.
    let chosen = '', sent = '', transfer = ''
    const choose = () => call('util.selectFile', {caption: 'What shall be sent?'}, text => {
        chosen = JSON.parse(text).result.fileList[0].path || ''
        note('util.selectFile', text)
    })
    const sendFile = () => ask('util.uploadToTumbo', {path: chosen, bucketName: 'gallery'})
    const fetchFile = () => call('util.download', {url: sent, path: values.get('folder') + '/copy'}, text => {
        transfer = JSON.parse(text).id
        note('util.download', text)
    })
    const uploaded = text => {
        sent = JSON.parse(text).url
        heard(text)
    }
    // Opens this page alone in a window, in which it shows buttons that control the window.
    const openWindow = () => send('util.innerOpenUrl', {url: location.href + '&alone=1'})
    const copy = () => ask('webview.setClipboardData', {dataArray: [{type: 'text/plain', data: 'From a page'}]})
    const link = {shortCutName: 'Gallery page', icon: 'https://localhost/', saveIconName: 'gallery.png'}
    const keepOnDesktop = () => ask('util.createDesktopShortCut', {...link, icon: values.get('icon'),
        argument: btoa(JSON.stringify({url: location.href, toolbar: false}))})
    window.vekEventHandler = {callback: (name, text) => note(name, text)}
    const pay = () => {
        send('opensdk.call', {url: 'sdk://pay/purchase', callBackName: 'Paid', params: {order_id: 'T1'}})
        note('opensdk.call', 'The answer comes when the membership has changed.')
    }
    const key = 'a key of a page.'
    let secret = ''
    const encrypt = () => call('crypto.aesEncrypt', {key, data: 'A secret'}, text => {
        secret = JSON.parse(text).encrypted
        note('crypto.aesEncrypt', text)
    })
    const events = ['account.login', 'accountsdk.login', 'accountsdk.logout', 'account.switchaccountfinished',
                    'plugin.install.start', 'plugin.install.end', 'plugin.install.error']
    // Called by the program when the page can call it.
    const begin = () => {
        for (const name of events)
            send('event.addEventListener', {eventName: `event.${name}`, callbackName: 'heard'})
        for (const name of ['upload.progress', 'upload.error', 'download.progress', 'download.end', 'download.error'])
            send('event.addEventListener', {eventName: `event.${name}`, callbackName: 'heard'})
        send('event.addEventListener', {eventName: 'event.upload.end', callbackName: 'uploaded'})
        send('event.addEventListener', {eventName: 'event.skin.change', callbackName: 'showLook'})
        send('globalevent.addListener', {eventName: 'gallery', callbackName: 'heard'})
        send('util.hideWebLoadingWidget')
        showLook()
        document.querySelector('#alone').hidden = !values.get('alone')
        drawn('Drawn')
    }
</script>
<main>
<fieldset><legend>Events and look</legend>
<button onclick="ask('globalevent.notifyAll', {eventName: 'gallery', data: 'Hello, pages!'})">Greet all pages</button>
<span id="swatches"></span>
<img id="picture" width="24" height="24" alt="The skin's magnifying glass">
</fieldset>
<fieldset><legend>Account</legend>
<button onclick="ask('account.checkLoginState')">Who is it?</button>
<button onclick="ask('account.login', {source: 'gallery'})">Sign in</button>
<button onclick="ask('account.showAccountListDlg', {source: 'gallery'})">Accounts</button>
</fieldset>
<fieldset><legend>Files and settings</legend>
<button onclick="ask('file.write', {path: file, content: btoa('Kept by a page')})">Write</button>
<button onclick="ask('file.open', {path: file})">Read</button>
<button onclick="keep()">Store the time</button>
</fieldset>
<fieldset><legend>Network</legend>
<button onclick="ask('network.httpRequest', {type: 'get', url: values.get('server')})">Ask a server who I am</button>
</fieldset>
<fieldset><legend>Plug-ins and purchases</legend>
<button onclick="ask('plugin.runPluginV2', {pluginName: 'greeting', params: {to: 'page'}})">Run a plug-in</button>
<button onclick="ask('plugin.getPluginInfo', {pluginName: 'greeting'})">About it</button>
<button onclick="ask('payment.openWithUrl', {url: 'https://shop.example/'})">Buy elsewhere</button>
<button onclick="pay()">Pay for an order</button>
</fieldset>
<fieldset><legend>Files there and back</legend>
<button onclick="choose()">Choose one</button>
<button onclick="sendFile()">Send it</button>
<button onclick="fetchFile()">Fetch it</button>
<button onclick="ask('util.cancelDownload', {taskId: transfer})">Stop</button>
</fieldset>
<fieldset><legend>Window and desktop</legend>
<button onclick="openWindow()">Open a window</button>
<span id="alone" hidden>
<button onclick="send('webview.resize', {width: 640, height: 480})">Make it wide</button>
<button onclick="send('webview.close')">Close it</button>
</span>
<button onclick="keepOnDesktop()">Create a shortcut</button>
<button onclick="ask('util.deleteDesktopShortCut', link)">Delete the shortcut</button>
</fieldset>
<fieldset><legend>Clipboard, screen and secrets</legend>
<button onclick="copy()">Copy</button>
<button onclick="ask('webview.getClipboardData')">Paste</button>
<button onclick="ask('vekoffice.screenShot')">Take a screenshot</button>
<button onclick="encrypt()">Encrypt</button>
<button onclick="ask('crypto.aesDecrypt', {key, data: secret})">Decrypt</button>
</fieldset>
</main>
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
        columns->addWidget(addPage(tr("Another page of the suite"), m_other), 1);
        auto* const another = new NuvoButton(tr("Load the other page from another &site"));
        another->setCheckable(true);
        connect(another, &NuvoButton::toggled, this, [this](bool isForeign) {
            m_isForeign = isForeign;
            load(*m_other, isForeign);
        });
        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(pages, 1);
        layout->addWidget(inOneLine({another, m_state}));
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!std::exchange(m_isStarted, true))
            loadBoth();
    }
    void runScript(const QString& script) override
    {
        m_own->executeJavaScript(script);
        m_other->executeJavaScript(script);
    }

private:
    QWidget* addPage(const QString& title, KxWebViewContainer*& view)
    {
        QGroupBox* const box = group(title, {});
        view = new KxWebViewContainer(box, KxWebView_Cef, "gallery", KxWebViewJsApi_None, "quillimg");
        view->setFocusPolicy(KxWebViewFocus_Leave);
        auto* const asked = new AskedProgram(view);
        view->setJavaScriptObject(asked);
        connect(asked, &AskedProgram::hideWebLoadingWidget, m_state, &QLabel::clear);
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

    // Pages in the suite's data folder count as the suite's own.
    void load(KxWebViewContainer& view, bool isForeign)
    {
        const QString served = address(PagePath, {"text-soft", "line"});
        if (served.isEmpty())
            return;
        serve(PagePath, PageText, "The gallery's page that calls what every page can");
        localServers().on("GET", WhoPath, "Whether the request contains the user's session",
                          [](const servers::Request& request) {
                              const bool isKnown = request.headers["cookie"].contains("vek_sid=");
                              return servers::Answer::json({{"knowsYou", isKnown}});
                          });
        const QString folder = krt::dirs::diviveData() + "/gallery";
        const QString file = folder + "/calls.html";
        if (!platform::writeWholeFile(file, wholePage(PageText)))
            return finish(tr("The page couldn't be saved: %1").arg(file));
        QUrl url = isForeign ? QUrl(served) : QUrl::fromLocalFile(file);
        QUrlQuery query(QUrl(served).query());
        query.addQueryItem("folder", folder);
        // Pages of other sites can only read responses of their own server.
        query.addQueryItem("server", localServers().url(WhoPath, isForeign ? "http" : "https"));
        query.addQueryItem("icon", localServers().url("/appicons/chart.svg", "http"));
        url.setQuery(query);
        const KeptFocus focus;
        if (view.isBrowserCreated())
            view.loadURL(url);
        else
            createBrowser(view, url.toString(QUrl::FullyEncoded));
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
                "Account, files, uploads, clipboard and more for web pages", "KxWebViewAsynJSObject",
                createPage);

} // namespace
