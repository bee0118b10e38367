#include "LocalServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/SkinColors.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/KCefBrowserExceptionView.h"
#include "web/engine/KCefViewFailedPage.h"
#include "web/engine/KCefViewLoadingPage.h"

#include <QApplication>
#include <QLabel>
#include <QScreen>
#include <QStackedWidget>
#include <QTime>

#include <unistd.h>

// A page whose buttons ask this program, and what people see when a page doesn't come.

namespace {

constexpr char PagePath[] = "/gallery/native";
constexpr char SlowPath[] = "/gallery/slow";
constexpr std::chrono::seconds SlowTime{4};

// Its title says when the program has answered.
constexpr char PageText[] = R"html(<!doctype html>
<meta charset="utf-8">
<style>
    body { margin: 16px; font: 14px sans-serif; background: var(--surface); color: var(--text) }
    p { display: flex; align-items: center; gap: 12px; margin: 0 0 12px }
    button { font: inherit; width: 180px; height: 32px; color: var(--text); background: var(--fill);
             border: 1px solid var(--border); border-radius: 6px }
    button:hover { background: var(--fill-hover) }
    button:focus-visible { outline: 2px solid var(--zq-color-public-hover); outline-offset: -1px }
</style>
<script>
    for (const [name, value] of new URLSearchParams(location.search))
        document.documentElement.style.setProperty('--' + name, value)
    const ask = question => window.cefQuery({request: `jsAsynCall("${question}")`,
        onFailure: (code, text) => answer(question, text)})
    const answer = (question, text) => {
        document.getElementById(question).textContent = text
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Answered'))
    }
    // The program calls it when it is there for the page.
    const begin = () => ask('program')
</script>
<p><button onclick="ask('program')">Which program is this?</button> <span id="program" role="status"></span></p>
<p><button onclick="ask('time')">What time is it?</button> <span id="time" role="status"></span></p>
<p><button onclick="ask('screen')">How large is the screen?</button> <span id="screen" role="status"></span></p>
<p><button onclick="ask('secret')">What is the password?</button> <span id="secret" role="status"></span></p>
)html";

// What the page can call.
class PageAnswers : public QObject
{
    Q_OBJECT
public:
    explicit PageAnswers(KxWebViewContainer* view)
        : QObject(view)
        , m_view(view)
    {}

    Q_SLOT void cefInitialize(const QString&) { m_view->executeJavaScript("begin()"); }
    Q_SLOT void jsAsynCall(const QString& question)
    {
        QString answer = tr("That is nothing for a page.");
        if (question == "program")
            answer = QApplication::applicationDisplayName() + ' ' + QApplication::applicationVersion();
        else if (question == "time")
            answer = QTime::currentTime().toString("HH:mm:ss");
        else if (question == "screen")
            answer = tr("%1 × %2 pixels")
                         .arg(m_view->getWebView()->screen()->size().width())
                         .arg(m_view->getWebView()->screen()->size().height());
        m_view->executeJavaScript("answer(" + corvane::javaScriptLiteral(question) + ", " +
                                  corvane::javaScriptLiteral(answer) + ")");
    }

private:
    KxWebViewContainer* const m_view;
};

class WebContainerPage : public QWidget
{
public:
    WebContainerPage()
        : m_stack(new QStackedWidget)
        , m_state(new QLabel)
        , m_loading(new KCefViewLoadingPage(nullptr, WaitingSize32, WaitingPlain, {}, {64, 64}))
        , m_failed(new KCefViewFailedPage(false, nullptr))
        , m_ended(new KCefBrowserExceptionView)
        , m_view(new KxWebViewContainer(m_stack, KxWebView_Cef, "gallery", KxWebViewJsApi_None, "quillimg"))
    {
        m_stack->setMinimumHeight(scaled(300));
        for (QWidget* page : {static_cast<QWidget*>(m_loading), static_cast<QWidget*>(m_failed),
                              static_cast<QWidget*>(m_ended)})
            m_stack->addWidget(page);
        if (QWidget* page = m_view->getWebView())
            m_stack->addWidget(named(tr("A page that asks this program"), page));
        m_view->setJavaScriptObject(new PageAnswers(m_view));

        auto* again = new NuvoButton(tr("&Load it again"));
        auto* slow = new NuvoButton(tr("A &slow page"));
        auto* dead = new NuvoButton(tr("A &dead address"));
        auto* kill = new NuvoButton(tr("&End the page's process"));
        QGroupBox* const box = group(tr("Its buttons call this program"), {m_stack});
        static_cast<QBoxLayout*>(box->layout())->setStretchFactor(m_stack, 1);
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(box, 1);
        layout->addWidget(inOneLine({again, slow, dead, kill, m_state}));

        connect(again, &NuvoButton::clicked, this, [this] { loadPage(PagePath); });
        connect(slow, &NuvoButton::clicked, this, [this] {
            localServers().spoil(SlowPath, servers::Fault::late(SlowTime));
            loadPage(SlowPath);
        });
        connect(dead, &NuvoButton::clicked, this, [this] { load("http://localhost:1/"); });
        connect(kill, &NuvoButton::clicked, this, [this] { m_view->loadURL(QUrl("chrome://kill")); });
        connect(m_failed, &KCefViewFailedPage::retry, this, [this] { loadPage(PagePath); });
        connect(m_ended, &KCefBrowserExceptionView::reload, this, [this] { loadPage(PagePath); });
        connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, [this] {
            if (m_isStarted)
                loadPage(PagePath);
        });
        watchView();
    }

protected:
    void showEvent(QShowEvent* event) override
    {
        QWidget::showEvent(event);
        if (!std::exchange(m_isStarted, true))
            loadPage(PagePath);
    }

private:
    void watchView()
    {
        connect(m_view, &KxWebViewContainer::loadFinished, this, [this](bool ok) {
            if (ok)
                m_stack->setCurrentWidget(m_view->getWebView());
        });
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (title == "Answered")
                finish(m_view->getWebView(), tr("The program has answered"));
        });
        connect(m_view, &KxWebViewContainer::sigLoadError, this,
                [this](bool, qint64, const QString&, const QString& text) { finish(m_failed, text); });
        connect(m_view, &KxWebViewContainer::renderProcAbnormalTerminate, this,
                [this] { finish(m_ended, tr("The page's process has ended")); });
        connect(m_view, &KxWebViewContainer::browserException, this, [this] {
            finish(m_failed, ::geteuid() == 0 ? tr("The browser engine doesn't work for the administrator.")
                                              : tr("There is no browser engine."));
        });
    }

    void loadPage(const char* path)
    {
        if (!startLocalServers()) {
            finish(m_failed, tr("The servers can't start: %1").arg(localServers().error()));
            return;
        }
        for (const char* name : {PagePath, SlowPath})
            localServers().on("GET", name, "The gallery's page that asks its program",
                              [](const servers::Request&) {
                                  return servers::Answer{200, PageText, "text/html; charset=utf-8"};
                              });
        load(localServers().url(path, "http") + '?' +
             skinColors({"surface", "text", "fill", "fill-hover", "border", "zq-color-public-hover"}));
    }

    void load(const QString& url)
    {
        m_state->setText(tr("Loading…"));
        m_stack->setCurrentWidget(m_loading);
        // Pictures wait for it.
        setProperty("isBusy", true);
        if (m_view->isBrowserCreated())
            m_view->loadURL(QUrl(url));
        else
            m_view->createBrowser(url);
    }

    void finish(QWidget* shown, const QString& state)
    {
        m_stack->setCurrentWidget(shown);
        m_state->setText(state);
        setProperty("isBusy", false);
    }

    QStackedWidget* const m_stack;
    QLabel* const m_state;
    KCefViewLoadingPage* const m_loading;
    KCefViewFailedPage* const m_failed;
    KCefBrowserExceptionView* const m_ended;
    KxWebViewContainer* const m_view;
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new WebContainerPage;
}

const Page page(PageGroup::Web, "webcontainer", "Pages that call native code",
                "KxWebViewContainer: a page asks its program, and what is shown when it doesn't come",
                createPage);

} // namespace

#include "WebContainerPage.moc"
