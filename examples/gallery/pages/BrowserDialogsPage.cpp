#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"

#include "ui/controls/NuvoButton.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserCacheWidget.h"
#include "web/containers/jsapibrowser/KxJsapiBrowserWidget.h"

#include <QLabel>

// Shows a web page that opens other pages in dialogs. Its widget is kept with the page while it is hidden.

namespace {

constexpr char OpenerPath[] = "/gallery/opener";
constexpr char OpenedPath[] = "/gallery/opened";

constexpr char Look[] = R"html(<style>
    body { margin: 0; line-height: 20px; -webkit-user-select: none; cursor: default }
    header { padding: 8px 16px; font-weight: 600; background: var(--accent-soft) }
    main { padding: 16px }
    p { margin: 0 0 12px }
    button { min-width: 160px; margin: 0 6px 12px 0 }
    .columns { display: inline-grid; grid-template-columns: auto auto }
</style>
<script>
    const say = text => document.querySelector('[role=status]').textContent = text
</script>
)html";

constexpr char Opener[] = R"html(<script>
    const other = location.href.replace('opener', 'opened')
    const show = (...wishes) => say(Application.ShowDialog(...wishes) ? '' : 'This page isn’t allowed to open it.')
</script>
<main>
<p>This page can open other pages in dialogs.</p>
<div class="columns">
<button onclick="show(other, 'A page in a dialog', 420, 240)">With a caption</button>
<button onclick="show(other, '', 420, 240, false, false, 6)">Without a caption</button>
<button onclick="show('http://localhost:1/', 'A page that can’t be reached', 420, 320)">An unreachable page</button>
<button onclick="show('file:///etc/hostname', 'A file')">A file of yours</button>
</div>
<p role="status"></p>
</main>
)html";

constexpr char Opened[] = R"html(<script>
    // The user must allow the page to do this.
    const change = how => {
        try { how(Application.BrowserWindow) } catch (error) { say(error.message) }
    }
    const move = () => change(window => window.SetCaptionRect(0, 0, innerWidth, 36))
    const shade = () => change(window => {
        window.ShadowColor = 0xE06020
        window.ShadowDarkness = 160
    })
</script>
<header>A page with a window of its own</header>
<main>
<button onclick="move()">Move me by my header</button><button onclick="shade()">A blue shadow</button><br>
<button onclick="window.open(location.href)">Another one</button><button onclick="window.close()">Close</button>
<p role="status"></p>
</main>
)html";

class BrowserDialogsPage : public ServedPage
{
public:
    BrowserDialogsPage()
    {
        m_box = group(tr("A page that opens dialogs"), {});
        auto* const give = new NuvoButton(tr("&Hide the page"));
        auto* const layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(m_box);
        layout->addWidget(inOneLine({give, m_state}));
        m_box->setFixedHeight(scaled(260));
        layout->addStretch(1);
        connect(give, &NuvoButton::clicked, this, [this, give] {
            if (m_browser) {
                m_browser.clear();
                give->setText(tr("&Show it again"));
                finish(tr("The page is kept for a few minutes."));
            } else {
                takeBack();
                give->setText(tr("&Hide the page"));
            }
        });
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!std::exchange(m_isStarted, true)) {
            place();
            load();
        }
    }
    void runScript(const QString& script) override
    {
        if (m_browser)
            m_browser->invokeMainFrameJS(script);
    }

private:
    void place()
    {
        m_browser.init(m_box, nullptr, false);
        m_browser->setAccessibleName(tr("A page that opens dialogs"));
        static_cast<QBoxLayout*>(m_box->layout())->insertWidget(0, m_browser, 1);
        // The widget may be the one that was shown before.
        disconnect(m_browser, nullptr, this, nullptr);
        connect(m_browser, &KxJsapiBrowserWidget::webLoadFinish, this, [this] { finish({}); });
        m_browser->show();
    }

    void takeBack()
    {
        place();
        // The page is deleted if it has been hidden for too long.
        if (m_browser->url().isEmpty())
            return load();
        runScript(newColors()); // the skin may have changed meanwhile
        finish(tr("The page is back, as you left it."));
    }

    void load()
    {
        const QString url = address(OpenerPath, {"accent-soft"});
        if (url.isEmpty())
            return;
        serve(OpenerPath, QByteArray(Look) + Opener, "The gallery's page that opens dialogs");
        serve(OpenedPath, QByteArray(Look) + Opened, "What it shows there");
        showLoading();
        m_browser->setAllowPopup(true);
        m_browser->SetFocusPolicy(JsBrowserFocus_RefuseFirst);
        const KeptFocus focus;
        m_browser->setUrl(url);
        finishUnlessEngineRuns();
    }

    QGroupBox* m_box = nullptr;
    KxJsapiBrowserCacheWidget m_browser;
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new BrowserDialogsPage;
}

const Page page(PageGroup::Web, "browserdialogs", "Dialogs that pages open",
                "A web page opens other pages in dialogs", "KxJsapiBrowserWidget, KBrowserDialog",
                createPage);

} // namespace
