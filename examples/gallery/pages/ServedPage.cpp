#include "pages/ServedPage.h"

#include "GalleryClient.h"
#include "GalleryServers.h"
#include "pages/PageParts.h"
#include "pages/SkinColors.h"

#include "ui/controls/NuvoButton.h"
#include "ui/theme/NuvoSkin.h"
#include "web/containers/KxWebViewContainer.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IJSApiCefService.h"
#include "web/jsapi/util/KxJSApiUtilHandler.h"

#include <QLabel>

#include <unistd.h>

AskedProgram::AskedProgram(KxWebViewContainer* view)
    : KxWebViewAsynJSObject(view, view)
{}

void AskedProgram::cefInitialize(const QString&)
{
    if (auto* const util = qobject_cast<KxJSApiUtilHandler*>(findHandler("common.util.").second))
        util->setWebWidgetFactory(&GalleryClient::smallWindows());
    webViewContainer()->executeJavaScript("begin()");
}

namespace {

// The colours that every page uses, through the names in the page's address.
constexpr const char* CommonColors[] = {"surface",    "text",   "fill",
                                        "fill-hover", "border", "zq-color-public-hover"};
constexpr char Beginning[] = R"html(<!doctype html>
<meta charset="utf-8">
<style>
    body { margin: 16px; font: 14px sans-serif; background: var(--surface); color: var(--text) }
    button { font: inherit; height: 32px; padding: 0 12px; color: var(--text); background: var(--fill);
             border: 1px solid var(--border); border-radius: 6px }
    button:hover { background: var(--fill-hover) }
    :focus { outline: none }
    :focus-visible { box-shadow: 0 0 0 2px var(--zq-color-public-hover) }
</style>
<script>
    for (const [name, value] of new URLSearchParams(location.search))
        document.documentElement.style.setProperty('--' + name, value)
</script>
)html";

} // namespace

ServedPage::ServedPage()
    : m_state(new QLabel)
{
    connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, [this] {
        m_areColorsOld = true;
        updateColors();
    });
}

QByteArray ServedPage::wholePage(const QByteArray& text)
{
    return Beginning + text;
}

void ServedPage::serve(const char* path, const QByteArray& text, const char* description)
{
    localServers().on("GET", path, description, [page = wholePage(text)](const servers::Request&) {
        return servers::Answer{200, page, "text/html; charset=utf-8"};
    });
}

QString ServedPage::address(const char* path, std::vector<const char*> colors)
{
    if (!startLocalServers()) {
        finish(tr("The test servers couldn't be started: %1").arg(localServers().error()));
        return {};
    }
    colors.insert(colors.begin(), std::begin(CommonColors), std::end(CommonColors));
    m_colors = colors;
    m_areColorsOld = false;
    return localServers().url(path, "http") + '?' + skinColors(colors);
}

void ServedPage::createBrowser(KxWebViewContainer& view, const QString& url)
{
    const QColor ground = KDrawHelper::getColorFromTheme("CommonThemePalette", "surface", Qt::white);
    view.setWindowBackgroundColor(ground.red(), ground.green(), ground.blue());
    view.createBrowser(url);
}

QString ServedPage::newColors() const
{
    return QString(R"({
        const values = new URLSearchParams(location.search)
        for (const [name, value] of new URLSearchParams('%1')) {
            values.set(name, value)
            document.documentElement.style.setProperty('--' + name, value)
        }
        history.replaceState(null, '', '?' + values)
    })")
        .arg(skinColors(m_colors));
}

// While a page is loading, it doesn't get scripts yet.
void ServedPage::updateColors()
{
    if (m_colors.empty() || property("isBusy").toBool() || !std::exchange(m_areColorsOld, false))
        return;
    runScript(newColors());
}

void ServedPage::showLoading()
{
    // The engine doesn't report each page that it refuses.
    if (::geteuid() == 0 && !qEnvironmentVariableIsSet("QTWEBENGINE_DISABLE_SANDBOX"))
        return finishWithoutEngine();
    m_state->setText(tr("Loading…"));
    setProperty("isBusy", true);
}

void ServedPage::finish(const QString& state)
{
    m_state->setText(state);
    setProperty("isBusy", false);
    updateColors();
}

void ServedPage::finishWithoutEngine()
{
    finish(::geteuid() == 0 ? tr("Web pages can't be shown to the administrator (root).")
                            : tr("The browser engine isn't installed."));
}

void ServedPage::finishUnlessEngineRuns()
{
    IJSApiCefService* const engine = GetJSApiCefService();
    if (!engine || engine->GetUserAgent().isEmpty())
        finishWithoutEngine();
}

ContainerPage::ContainerPage(const Content& content, const QList<QWidget*>& buttons)
    : m_content(content)
{
    QGroupBox* const box = group(content.title, {});
    m_view = new KxWebViewContainer(box, KxWebView_Cef, "gallery", content.jsApi, "quillimg");
    m_view->setFocusPolicy(KxWebViewFocus_Leave);
    if (QWidget* page = m_view->getWebView()) {
        page->setFixedHeight(scaled(content.height));
        static_cast<QBoxLayout*>(box->layout())->insertWidget(0, named(content.name, page), 1);
    }
    auto* again = new NuvoButton(tr("&Load it again"));
    auto* layout = new QVBoxLayout(this);
    layout->setSpacing(scaled(12));
    box->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Maximum);
    layout->addWidget(box);
    layout->addWidget(inOneLine(QList<QWidget*>{again} + buttons + QList<QWidget*>{m_state}));
    layout->addStretch(1);

    connect(again, &NuvoButton::clicked, this, &ContainerPage::load);
    connect(m_view, &KxWebViewContainer::sigLoadError, this,
            [this] { finish(tr("The page couldn't be loaded.")); });
    connect(m_view, &KxWebViewContainer::browserException, this, &ContainerPage::finishWithoutEngine);
}

void ContainerPage::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    if (!std::exchange(m_isStarted, true))
        load();
}

void ContainerPage::runScript(const QString& script)
{
    m_view->executeJavaScript(script);
}

void ContainerPage::load()
{
    const QString url = address(m_content.path, m_content.colors);
    if (url.isEmpty())
        return;
    serve(m_content.path, m_content.text, m_content.description);
    showLoading();
    const KeptFocus focus;
    if (m_view->isBrowserCreated())
        return m_view->loadURL(QUrl(url));
    createBrowser(*m_view, url);
}

#include "moc_ServedPage.cpp"
