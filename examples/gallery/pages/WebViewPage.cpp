/*
 * Embeds a browser view in a gallery page and learns from the page's title when drawing is done.
 * The first show event starts the loading, and the button repeats it. loadPage() gets an address,
 * serves the text under the same path and then directs the view there. The outcome comes back
 * later through the view's signals, which end in finish() or finishWithoutEngine().
 */
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"

#include "ui/controls/NuvoButton.h"
#include "web/engine/KCefView.h"

#include <QLabel>

// Shows a web page from this program's server with the skin's colours and icons, and with a header that moves
// the window.

namespace {

constexpr char PagePath[] = "/gallery/page";
// Must equal the header's line-height in PageText, or the area that moves the window no longer
// matches the visible header.
constexpr int HeaderHeight = 48; // in the page's pixels
// The drag area is set once, in the constructor. With this width it needn't follow the view when
// that is resized.
constexpr int WiderThanAnyView = 10000;

// The web page. Its title changes when it has been drawn.
constexpr char PageText[] = R"(<style>
    body { margin: 0 }
    header { line-height: 48px; padding: 0 16px; font-weight: bold; background: var(--accent-soft);
             cursor: default; user-select: none }
    main { padding: 0 16px }
    img { margin-right: 16px; vertical-align: middle }
    a { color: var(--accent-text) }
</style>
<script>
    // Icons have as many pixels as the screen shows. The engine caches images by their addresses, so these
    // contain the skin's colours.
    const showIcons = () => {
        for (const image of document.images) {
            const pixels = Math.round(image.width * devicePixelRatio)
            image.src = image.dataset.src.replace('SIZE', `${pixels}/${pixels}`) + location.search
        }
    }
    addEventListener('DOMContentLoaded', showIcons)
    onload = () => requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Drawn'))
</script>
<header>Drag this header to move the window</header>
<main>
    <p>Icons of the skin:
        <img width="16" height="16" data-src="quillimg://skin/icon/SIZE/combobox_stroke_search">
        <img width="24" height="24" data-src="quillimg://skin/icon/SIZE/combobox_stroke_search">
        <img width="24" height="24" data-src="skinimg://skin/icon/GalleryArea_IconColor/SIZE/combobox_stroke_search"></p>
    <p>A link that opens a program of the suite, if one is installed: <a href="mavvek:gallery">mavvek:gallery</a></p>
    <p><button onclick="this.textContent = 'Clicked'">Click me</button></p>
</main>
)";

class WebViewPage : public ServedPage
{
public:
    WebViewPage()
        : m_view(named(tr("A web page"), new KCefView(nullptr)))
    {
        m_view->setFixedHeight(scaled(280));
        m_view->setFocusPolicy(true);
        m_view->addDragArea({0, 0, WiderThanAnyView, scaled(HeaderHeight)});
        auto* again = new NuvoButton(tr("&Load it again"));
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(growingGroup(tr("A web page"), {m_view}));
        layout->addWidget(inOneLine({again}));
        layout->addWidget(m_state);
        layout->addStretch(1);

        connect(again, &NuvoButton::clicked, this, &WebViewPage::loadPage);
        // The page's script sets this title two animation frames after its load event, so that the
        // content has had a chance to appear. Other titles are ignored.
        connect(m_view, &KCefView::titleChanged, this, [this](const QString& title) {
            if (title == "Drawn")
                finish({});
        });
        connect(m_view, &KCefView::loadError, this, [this] { finish(tr("The page couldn't be loaded.")); });
        connect(m_view, &KCefView::browserException, this, &WebViewPage::finishWithoutEngine);
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        // exchange() returns the old value: false at the first show, which loads the page, and
        // true later, when the page is merely shown again.
        if (!std::exchange(m_isStarted, true))
            loadPage();
    }
    // The semicolon ends the given script in case it doesn't do so itself. showIcons() then sets
    // the image addresses again from the current location.search, so that icons follow a change of
    // the colours there.
    void runScript(const QString& script) override { m_view->executeJavaScript(script + ";showIcons()"); }

private:
    void loadPage()
    {
        // These are the two colours that the page's style reads as var(--accent-soft) and
        // var(--accent-text). A colour added to the style has to be added here, too.
        const QString url = address(PagePath, {"accent-soft", "accent-text"});
        if (url.isEmpty())
            return;
        // Comes before the view gets the address, because the view may request the page at once.
        serve(PagePath, PageText, "The gallery's page for web views");
        showLoading();
        const KeptFocus focus;
        if (m_view->isBrowserCreated())
            m_view->loadUrl(url);
        else
            m_view->createBrowser(url);
    }

    KCefView* const m_view;
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new WebViewPage;
}

// Takes a function instead of a widget, because this object is built during static initialization,
// when there is no QApplication yet and Qt can't create widgets.
const Page page(PageGroup::Web, "webview", "Web views",
                "Web pages in the skin's colors, light or dark, with its icons", "KCefView, KCefViewWidget",
                createPage);

} // namespace
