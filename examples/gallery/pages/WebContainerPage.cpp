#include "GalleryServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/ServedPage.h"
#include "ui/draw/Scaling.h"

#include "ui/controls/NuvoButton.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/containers/webwidget/KJsApiWebWidget.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"

#include <QApplication>
#include <QLabel>
#include <QScreen>
#include <QTime>

#include <json/json.h>

// Shows a web page whose buttons call this program, and what users see while it is loading or if it fails.

namespace {

constexpr char PagePath[] = "/gallery/native";
constexpr char SlowPath[] = "/gallery/slow";
constexpr std::chrono::seconds SlowTime{4};

// The web page. Its title changes when the program has replied.
constexpr char PageText[] = R"html(<style>
    p { display: flex; align-items: center; gap: 12px; margin: 0 0 12px }
    button { width: 220px }
</style>
<script>
    const show = (question, text) => {
        document.getElementById(question).textContent = text
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Answered'))
    }
    // The program calls the function that a request names.
    window.answers = {}
    const ask = (question, params = {}) => {
        answers[question] = text => {
            const {errormsg, result} = JSON.parse(text)
            show(question, errormsg || result)
        }
        const request = JSON.stringify({method: `gallery.${question}`, params, callback: `answers.${question}`})
        window.cefQuery({request: `jsAsynCall("${request}")`, onFailure: (code, text) => show(question, text)})
    }
    // Called by the program when the page can call it.
    const begin = () => ask('program')
</script>
<p><button onclick="ask('program')">Which program is this?</button> <span id="program" role="status"></span></p>
<p><button onclick="ask('time', {format: 'HH:mm:ss'})">What time is it?</button> <span id="time" role="status"></span></p>
<p><button onclick="ask('screen')">How large is the screen?</button> <span id="screen" role="status"></span></p>
<p><button onclick="ask('secret')">What is the password?</button> <span id="secret" role="status"></span></p>
)html";

// The placeholder, which has the same size as the page.
constexpr char Skeleton[] = ":/gallery/answering-page.svg";
constexpr QSize SkeletonSize{300, 164};
constexpr int PageMargin = 16;

// The functions that the page can call, such as "gallery.time".
class Answers : public KxWebViewJSApiHandler
{
    Q_OBJECT
public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

public Q_SLOTS:
    void program(KxWebViewJSContext& context)
    {
        answer(context, QApplication::applicationDisplayName() + ' ' + QApplication::applicationVersion());
    }
    void time(KxWebViewJSContext& context)
    {
        const QVariantMap arguments = parseContextArgs(context, true);
        answer(context, QTime::currentTime().toString(arguments["format"].toString()));
    }
    void screen(KxWebViewJSContext& context)
    {
        const QSize size = container()->getWebView()->screen()->size();
        answer(context, tr("%1 × %2 pixels").arg(size.width()).arg(size.height()));
    }
    void secret(KxWebViewJSContext& context) { answer(context, tr("There is none.")); }

private:
    static void answer(KxWebViewJSContext& context, const QString& text)
    {
        context.m_result["result"] = text.toStdString();
    }
};

// Registers the functions. The page's server isn't one of the suite's, so "secret" has no rule and can't be
// called.
const corvane::PageNamespace answers("gallery", corvane::createHandler<Answers>,
                                     {{"program"}, {"time"}, {"screen"}});

// Keeps the size of the placeholder while the widget is resized.
class PageWidget : public KJsApiWebWidget
{
public:
    PageWidget()
        : KJsApiWebWidget("gallery", nullptr, {})
    {
        connect(this, &KJsApiWebWidget::sigResized, this, &PageWidget::fitSkeleton);
    }

    void start(const QString& url)
    {
        const QVariantMap margins{{"left", PageMargin}, {"top", PageMargin}};
        const QVariantMap loading{
            {"loadingType", 1}, {"skeletonPath", Skeleton}, {"skeletonMargins", margins}};
        create({{"url", url}, {"native", QVariantMap{{"loadingPage", loading}}}});
        fitSkeleton();
    }

private:
    void fitSkeleton()
    {
        const QSize used = Scaling::dpiScaledSize(SkeletonSize + QSize(PageMargin, PageMargin));
        const QSize rest = (size() - used).expandedTo({0, 0});
        if (auto* const skeleton = findChild<KSvgSkeletonWidget*>())
            skeleton->setContentsMargins(0, 0, rest.width(), rest.height());
    }
};

class WebContainerPage : public ServedPage
{
public:
    WebContainerPage()
        : m_page(named(tr("A page that asks this program"), new PageWidget))
    {
        m_page->setFixedHeight(scaled(300));
        auto* again = new NuvoButton(tr("&Load it again"));
        auto* slow = new NuvoButton(tr("A &slow page"));
        auto* dead = new NuvoButton(tr("An unreachable a&ddress"));
        auto* kill = new NuvoButton(tr("Cras&h the page"));
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(growingGroup(tr("Its buttons call this program"), {m_page}));
        layout->addWidget(inOneLine({again, slow, dead, kill}));
        layout->addWidget(m_state);
        layout->addStretch(1);

        connect(again, &NuvoButton::clicked, this, [this] { loadPage(PagePath); });
        connect(slow, &NuvoButton::clicked, this, [this] {
            localServers().spoil(SlowPath, servers::Fault::late(SlowTime));
            loadPage(SlowPath);
        });
        connect(dead, &NuvoButton::clicked, this, [this] { load("http://localhost:2/"); });
        // The container loads the address, so that the widget still reloads the sample page after the crash.
        connect(kill, &NuvoButton::clicked, this,
                [this] { m_page->container()->loadURL(QUrl("chrome://kill")); });
        connect(m_page, &KJsApiWebWidget::sigTitleChanged, this, [this](const QString& title) {
            if (title == "Answered")
                finish(tr("The program has answered"));
        });
        connect(m_page, &KJsApiWebWidget::sigLoadError, this,
                [this] { finish(tr("The page couldn't be loaded.")); });
        connect(m_page, &KJsApiWebWidget::sigLoadTimeout, this,
                [this] { finish(tr("The page takes too long to load.")); });
        connect(m_page, &KJsApiWebWidget::sigRenderProcessTerminated, this,
                [this] { finish(tr("The page has stopped working.")); });
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!m_page->container())
            loadPage(PagePath);
    }
    void runScript(const QString& script) override { m_page->executeJavaScript(script); }

private:
    void loadPage(const char* path)
    {
        const QString url = address(path);
        if (url.isEmpty())
            return;
        for (const char* name : {PagePath, SlowPath})
            serve(name, PageText, "The gallery's page that asks its program");
        load(url);
    }

    void load(const QString& url)
    {
        showLoading();
        const KeptFocus focus;
        if (m_page->container()) {
            m_page->loadUrl(url);
            return;
        }
        m_page->start(url);
        m_page->container()->setFocusPolicy(KxWebViewFocus_Leave);
        m_page->container()->setJavaScriptObject(new AskedProgram(m_page->container()));
        connect(m_page->container(), &KxWebViewContainer::browserException, this,
                &WebContainerPage::finishWithoutEngine);
    }

    PageWidget* const m_page;
};

QWidget* createPage()
{
    return new WebContainerPage;
}

const Page page(PageGroup::Web, "webcontainer", "Pages that call native code",
                "A web page that calls this program, also slow or with errors",
                "KJsApiWebWidget, KxWebViewJSApiHandler", createPage);

} // namespace

#include "WebContainerPage.moc"
