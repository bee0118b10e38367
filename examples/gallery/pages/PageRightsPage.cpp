#include "LocalServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/SkinColors.h"

#include "ui/controls/NuvoButton.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "web/containers/KxWebViewContainer.h"

#include <QLabel>

#include <unistd.h>

// A page that calls the program's native objects. What tells it about this computer needs a right, for which the
// user is asked once.

namespace {

constexpr char PagePath[] = "/gallery/rights";

// Its title says when it has been drawn.
constexpr char PageText[] = R"html(<!doctype html>
<meta charset="utf-8">
<style>
    body { margin: 16px; font: 14px sans-serif; background: var(--surface); color: var(--text) }
    p { display: flex; align-items: center; gap: 12px; margin: 0 0 12px }
    button { flex: none; font: inherit; width: 220px; height: 32px; color: var(--text); background: var(--fill);
             border: 1px solid var(--border); border-radius: 6px }
    button:hover { background: var(--fill-hover) }
    button:focus-visible { outline: 2px solid var(--zq-color-public-hover); outline-offset: -1px }
</style>
<script>
    for (const [name, value] of new URLSearchParams(location.search))
        document.documentElement.style.setProperty('--' + name, value)
    const show = (place, call) => {
        try {
            place.textContent = call()
        } catch (error) {
            place.textContent = error.message
        }
    }
    onload = () => {
        show(json, () => Application.Arg2Json('{"answer": "Every page may do this"}').answer)
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Drawn'))
    }
</script>
<p><button onclick="show(json, () => Application.Arg2Json('{&quot;answer&quot;: &quot;Every page may do this&quot;}').answer)">Read a JSON text</button>
   <span id="json" role="status"></span></p>
<p><button onclick="show(downloads, () => Application.Env.GetDownloadPath())">Where are my downloads?</button>
   <span id="downloads" role="status">You are asked first, and only once</span></p>
<p><button onclick="show(number, () => Application.Env.GetPID())">Which process is this?</button>
   <span id="number" role="status">Another call, another question</span></p>
)html";

class PageRightsPage : public QWidget
{
public:
    PageRightsPage()
        : m_state(new QLabel)
    {
        QGroupBox* const box = group(tr("It asks you before it learns about this computer"), {});
        m_view = new KxWebViewContainer(box, KxWebView_Cef, "gallery", KxWebViewJsApi_Core, "quillimg");
        if (QWidget* page = m_view->getWebView()) {
            page->setMinimumHeight(scaled(220));
            static_cast<QBoxLayout*>(box->layout())
                ->insertWidget(0, named(tr("A page that needs rights"), page), 1);
        }
        auto* again = new NuvoButton(tr("&Load it again"));
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(box, 1);
        layout->addWidget(inOneLine({again, m_state}));

        connect(again, &NuvoButton::clicked, this, &PageRightsPage::load);
        connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, [this] {
            if (m_isStarted)
                load();
        });
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (title == "Drawn")
                finish({});
        });
        connect(m_view, &KxWebViewContainer::sigLoadError, this,
                [this](bool, qint64, const QString&, const QString& text) { finish(text); });
        connect(m_view, &KxWebViewContainer::browserException, this, [this] {
            finish(::geteuid() == 0 ? tr("The browser engine doesn't work for the administrator.")
                                    : tr("There is no browser engine."));
        });
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!std::exchange(m_isStarted, true))
            load();
    }

private:
    void load()
    {
        if (!startLocalServers()) {
            finish(tr("The servers can't start: %1").arg(localServers().error()));
            return;
        }
        localServers().on("GET", PagePath, "The gallery's page that needs rights",
                          [](const servers::Request&) {
                              return servers::Answer{200, PageText, "text/html; charset=utf-8"};
                          });
        const QString url =
            localServers().url(PagePath, "http") + '?' +
            skinColors({"surface", "text", "fill", "fill-hover", "border", "zq-color-public-hover"});
        m_state->setText(tr("Loading…"));
        // Pictures wait for it.
        setProperty("isBusy", true);
        if (m_view->isBrowserCreated())
            m_view->loadURL(QUrl(url));
        else
            m_view->createBrowser(url);
    }

    void finish(const QString& state)
    {
        m_state->setText(state);
        setProperty("isBusy", false);
    }

    QLabel* const m_state;
    KxWebViewContainer* m_view = nullptr;
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new PageRightsPage;
}

const Page page(PageGroup::Web, "pagerights", "What a page may do",
                "KJSApiAuthorizer: a page's native calls, and the user's word", createPage);

} // namespace
