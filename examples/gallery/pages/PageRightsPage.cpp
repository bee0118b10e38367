#include "Pages.h"
#include "pages/ServedPage.h"

#include "web/containers/KxWebViewContainer.h"

// Shows a web page that calls the program's native objects. For information about this computer, the page
// needs the user's consent once.

namespace {

constexpr char PagePath[] = "/gallery/rights";

// The web page. Its title changes when it has been drawn.
constexpr char PageText[] = R"html(<style>
    p { display: flex; flex-wrap: wrap; align-items: center; gap: 12px; margin: 0 0 12px }
    button { flex: none; width: 220px }
    span { flex: 1 200px }
</style>
<script>
    const show = (place, call) => {
        try {
            place.textContent = call()
        } catch (error) {
            place.textContent = error.message
        }
    }
    onload = () => {
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Drawn'))
    }
</script>
<p><button onclick="show(json, () => Application.Arg2Json('{&quot;answer&quot;: &quot;Every page may do this&quot;}').answer)">Read a JSON text</button>
   <span id="json" role="status">Needs no right, so you aren't asked</span></p>
<p><button onclick="show(downloads, () => Application.Env.GetDownloadPath())">Where are my downloads?</button>
   <span id="downloads" role="status">You are asked first, only once</span></p>
<p><button onclick="show(number, () => Application.Env.GetPID())">Which process is this?</button>
   <span id="number" role="status">Needs the same right, so you are asked only once for both</span></p>
)html";

class PageRightsPage : public ContainerPage
{
public:
    PageRightsPage()
        : ContainerPage({PagePath,
                         PageText,
                         "The gallery's page that needs rights",
                         {},
                         tr("A page that asks first"),
                         tr("A page that needs rights"),
                         220,
                         KxWebViewJsApi_Core})
    {
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (title == "Drawn")
                finish({});
        });
    }
};

QWidget* createPage()
{
    return new PageRightsPage;
}

const Page page(PageGroup::Web, "pagerights", "What a page may do",
                "A page needs your consent to learn about this computer", "KJSApiAuthorizer", createPage);

} // namespace
