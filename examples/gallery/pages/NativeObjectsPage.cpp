#include "LocalServers.h"
#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/SkinColors.h"

#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"
#include "web/containers/KxWebViewContainer.h"

#include <QLabel>
#include <QSettings>

#include <csignal>

#include <unistd.h>

// A page that has an object of a native library. It lives in a process of its own, whose end the page
// survives.

namespace {

constexpr char PagePath[] = "/gallery/objects";

// Its title says which process the object is in.
constexpr char PageText[] = R"html(<!doctype html>
<meta charset="utf-8">
<style>
    body { margin: 16px; font: 14px sans-serif; background: var(--surface); color: var(--text) }
    label, textarea { display: block; box-sizing: border-box; width: 100% }
    textarea { font: inherit; height: 96px; margin: 6px 0 12px; padding: 8px; resize: none; color: var(--text);
               background: var(--surface); border: 1px solid var(--border-strong); border-radius: 6px }
    textarea:focus { outline: 1px solid var(--zq-color-public-hover); outline-offset: -1px }
    p { display: flex; align-items: center; gap: 12px; margin: 0 }
    button { font: inherit; width: 120px; height: 32px; color: var(--text); background: var(--fill);
             border: 1px solid var(--border); border-radius: 6px; flex: none }
    button:hover { background: var(--fill-hover) }
    button:focus-visible { outline: 2px solid var(--zq-color-public-hover); outline-offset: -1px }
</style>
<label>Words to count
<textarea id="text">The page has this text. A native library counts its words, in a process of its own.</textarea>
</label>
<p><button onclick="count()">Count them</button> <span id="answer" role="status"></span></p>
<script>
    for (const [name, value] of new URLSearchParams(location.search))
        document.documentElement.style.setProperty('--' + name, value)
    let words, process
    const begin = () => {
        words = Extention.VekNativeX.CreateObject('wordcount')
        process = words.process
    }
    const countThem = () => `${words.add(text.value)} words so far, counted by process ${process}.`
    const count = () => {
        try {
            try {
                answer.textContent = countThem()
            } catch {
                // Nothing is left of an object whose process has ended, but there is always another one.
                const ended = process
                begin()
                answer.textContent = (ended ? `Process ${ended} has ended. ` : '') + countThem()
            }
        } catch (error) {
            answer.textContent = error.message
            process = 0
        }
        requestAnimationFrame(() => requestAnimationFrame(() => document.title = 'Process ' + process))
    }
    count()
</script>
)html";

// Pages find native libraries in a file that installers write.
void installLibrary()
{
    QSettings libraries(krt::dirs::halvaneHome() + "/vek/jsaddons/binary/VEKNativeX.conf",
                        QSettings::IniFormat);
    libraries.setIniCodec("UTF-8");
    libraries.setValue("wordcount/path",
                       krt::dirs::frameworks("addons/wordcount/" + krt::getLibFileName("wordcount")));
}

class NativeObjectsPage : public QWidget
{
public:
    NativeObjectsPage()
        : m_kill(disabled(new NuvoButton(tr("&End the object's process"))))
        , m_state(new QLabel)
    {
        QGroupBox* const box = group(tr("It uses an object of a native library"), {});
        m_view = new KxWebViewContainer(box, KxWebView_Cef, "gallery", KxWebViewJsApi_Core, "quillimg");
        if (QWidget* page = m_view->getWebView()) {
            page->setMinimumHeight(scaled(240));
            static_cast<QBoxLayout*>(box->layout())
                ->insertWidget(0, named(tr("A page that uses a native library"), page), 1);
        }
        auto* again = new NuvoButton(tr("&Load it again"));
        auto* layout = new QVBoxLayout(this);
        layout->setSpacing(scaled(12));
        layout->addWidget(box, 1);
        layout->addWidget(inOneLine({again, m_kill, m_state}));

        connect(again, &NuvoButton::clicked, this, [this] { loadPage(); });
        connect(m_kill, &NuvoButton::clicked, this, [this] {
            ::kill(m_process, SIGKILL);
            m_kill->setEnabled(false);
            m_state->setText(tr("It has ended. The page can still count."));
        });
        connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, [this] {
            if (m_isStarted)
                loadPage();
        });
        connect(m_view, &KxWebViewContainer::titleChanged, this, [this](const QString& title) {
            if (!title.startsWith("Process "))
                return;
            m_process = title.section(' ', 1).toInt();
            m_kill->setEnabled(m_process > 0);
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
            loadPage();
    }

private:
    void loadPage()
    {
        if (!startLocalServers()) {
            finish(tr("The servers can't start: %1").arg(localServers().error()));
            return;
        }
        installLibrary();
        localServers().on("GET", PagePath, "The gallery's page that uses a native library",
                          [](const servers::Request&) {
                              return servers::Answer{200, PageText, "text/html; charset=utf-8"};
                          });
        m_state->setText(tr("Loading…"));
        // Pictures wait for it.
        setProperty("isBusy", true);
        const QString url = localServers().url(PagePath, "http") + '?' +
                            skinColors({"surface", "text", "fill", "fill-hover", "border", "border-strong",
                                        "zq-color-public-hover"});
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

    KxWebViewContainer* m_view = nullptr;
    NuvoButton* const m_kill;
    QLabel* const m_state;
    int m_process = 0;
    bool m_isStarted = false;
};

QWidget* createPage()
{
    return new NativeObjectsPage;
}

const Page page(PageGroup::Web, "nativeobjects", "Native objects",
                "VekNativeX: a page has an object in another process, which may end", createPage);

} // namespace
