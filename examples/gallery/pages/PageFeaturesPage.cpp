#include "Pages.h"
#include "pages/ServedPage.h"

#include "web/containers/KxWebViewContainer.h"

// Shows a web page that is notified when a feature changes. To change it, use the page "Features".

namespace {

constexpr char PagePath[] = "/gallery/features";

// The web page. Its title changes when it has been drawn.
constexpr char PageText[] = R"html(<style>
    p { display: flex; align-items: center; gap: 12px; margin: 0 0 12px }
    button { flex: none; width: 220px }
</style>
<script>
    const show = (text, when) => { state.textContent = `${text || 'This computer has no such feature'} ${when}` }
    const watch = () => {
        try {
            const hear = event => show(JSON.parse(event).result, `since ${new Date().toLocaleTimeString()}`)
            show(Extention.Hexfold.addWatch({childid: 1001}, hear).result, '')
        } catch (error) {
            state.textContent = error.message
        }
    }
    onload = () => requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Drawn'))
</script>
<p><button onclick="watch()">Watch "Cloud sync"</button>
   <span id="state" role="status">You are asked first, only once</span></p>
)html";

class PageFeaturesPage : public ContainerPage
{
public:
    PageFeaturesPage()
        : ContainerPage({PagePath,
                         PageText,
                         "The gallery's page that watches a feature",
                         {},
                         tr("A page that follows a feature"),
                         tr("A page that watches a feature"),
                         120,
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
    return new PageFeaturesPage;
}

const Page page(PageGroup::Web, "pagefeatures", "Features for pages",
                "A web page follows a feature that is switched on or off", "Extention.Hexfold", createPage);

} // namespace
