#include "filedialog/cloudpage/kWebviewDialog.h"

#include "filedialog/cloudpage/kWebviewDialogJsObject.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/settings.h"
#include "services/cloud/CloudClient.h"
#include "services/cloud/KCloudSvrProxy.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "web/containers/KxWebViewContainer.h"

#include <QCoreApplication>
#include <QEvent>
#include <QStackedLayout>
#include <QUrlQuery>
#include <QVBoxLayout>

namespace {

QUrl pageOfDevelopers()
{
    if (!krt::KPluginsSettings().value("officespace/WebDebugger").toBool())
        return {};
    const QString page = krt::KCommonSettings().value("FileDialog/testCloudUrl").toString();
    return page.contains("http") ? QUrl(page) : QUrl::fromLocalFile(page);
}

QUrl ownPage()
{
    QUrl url = QUrl::fromLocalFile(krt::dirs::resources("mui/default/resource/dialog/filedialog/index.html"));
    QUrlQuery query;
    query.addQueryItem("appname", QCoreApplication::applicationName());
    query.addQueryItem("lang", krt::i18n::language().replace('-', '_'));
    url.setQuery(query);
    return url;
}

} // namespace

kWebviewDialog::kWebviewDialog(QWidget* parent, bool isOpenDialog)
    : QWidget(parent)
    , m_container(new KxWebViewContainer(this, KxWebView_Cef, "fileDialog", KxWebViewJsApi_None, "quillimg"))
    , m_isOpenDialog(isOpenDialog)
{
    auto* const layout = new QStackedLayout(this);
    layout->setStackingMode(QStackedLayout::StackAll);
    auto* const cover = new QWidget;
    cover->setAutoFillBackground(true);
    cover->setBackgroundRole(QPalette::Base);
    layout->addWidget(cover);
    connect(m_container, &KxWebViewContainer::loadFinished, cover, &QObject::deleteLater);
    connect(m_container, &KxWebViewContainer::browserException, cover, &QObject::deleteLater);
    m_container->setJavaScriptObject("fileDialog", new kWebviewDialogJsObject(this));
    m_container->createBrowser(pageUrl().toString(), KxWebViewLinkClick_Follow, KxWebViewCustomHeader_Off,
                               false);
    if (!m_container->getWebView()) {
        auto* const notice = new NuvoLabel(tr("This place can't be shown."));
        notice->setAlignment(Qt::AlignCenter);
        notice->setWordWrap(true);
        (new QVBoxLayout(cover))->addWidget(notice);
        return;
    }
    auto* const waiting =
        new NuvoWaitingWidget(cover, WaitingTextBelow32, WaitingPlain, false, tr("Loading your files..."));
    waiting->startPlay();
    layout->addWidget(m_container->getWebView());
    connect(m_container, &KxWebViewContainer::loadFinished, this, [this] {
        m_isLoaded = true;
        if (hasFocus() || isAncestorOf(window()->focusWidget()))
            m_container->focusInWebView(true);
    });
}

// Passes the focus to the page once it is loaded. While loading, the engine hides the page once, which would
// move the focus to another widget.
void kWebviewDialog::focusInEvent(QFocusEvent*)
{
    if (m_isLoaded)
        m_container->focusInWebView(true);
}

QUrl kWebviewDialog::pageUrl()
{
    static const QUrl url = pageOfDevelopers().isEmpty() ? ownPage() : pageOfDevelopers();
    return url;
}

bool kWebviewDialog::isDark() const
{
    return palette().color(QPalette::Base).lightness() < 128;
}

// Tells the page when the user has typed another name in the dialog, or chosen another type there.
bool kWebviewDialog::event(QEvent* event)
{
    if (event->type() == QEvent::DynamicPropertyChange && m_isLoaded &&
        static_cast<QDynamicPropertyChangeEvent*>(event)->propertyName() == "inputs")
        m_container->executeJavaScript("window.onNewChoice && onNewChoice()");
    return QWidget::event(event);
}

// Tells the page when the skin changes.
void kWebviewDialog::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    if (event->type() == QEvent::PaletteChange && m_container)
        m_container->executeJavaScript(
            QString("window.setDark && setDark(%1)").arg(isDark() ? "true" : "false"));
}

void kWebviewDialog::onLoadFinished(bool ok)
{
    KCloudSvrProxy* const cloud = corvane::cloudService();
    if (ok && cloud)
        Q_EMIT OnDocumentLoadFinish(cloud->isLogined(), true, {});
}

void kWebviewDialog::SetViewIndex(int index)
{
    if (index == -2)
        m_container->focusInWebView(true);
    else
        m_container->executeJavaScript("window.onPlaceChosen && onPlaceChosen()");
}

#include "moc_kWebviewDialog.cpp"
