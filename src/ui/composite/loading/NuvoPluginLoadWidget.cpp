/*
 * Builds a loading page on demand and passes events between its host and its contents. The first
 * setVisible(true) or the first failure runs setupUI(), which calls ensureContent() once and then
 * connects the contents in both directions: progress and failure go in, retry and close requests
 * come out. By default the contents pick their skeleton by the page's app ID, so the ID must be
 * set before the contents are first shown.
 */
#include "ui/composite/loading/NuvoPluginLoadWidget.h"

#include "ui/composite/loading/NuvoPluginWaitingWidget.h"
#include "ui/composite/waiting/NuvoLumioWaitingPathMgr.h"

#include <QPointer>
#include <QVBoxLayout>

namespace {

class AppWaitingWidget : public NuvoPluginWaitingWidget
{
public:
    explicit AppWaitingWidget(NuvoPluginLoadWidget* page)
        : NuvoPluginWaitingWidget(page, true)
        , m_page(page)
    {}

protected:
    void ensureContent() override
    {
        // The base class adds the progress bar but no skeleton, because the constructor above
        // gives it no name.
        NuvoPluginWaitingWidget::ensureContent();
        auto* const skeletons = NuvoLumioWaitingPathMgr::instance();
        const QString id = m_page->appId();
        const bool isKnown = skeletons->containWaitingPath(id, NuvoLumioWaitingPathMgr::CFGType::Skeleton);
        // An unknown ID becomes an empty name, but a skeleton object is created either way.
        ensureSkeleton(isKnown ? id : QString());
    }

private:
    NuvoPluginLoadWidget* const m_page;
};

} // namespace

class NuvoPluginLoadWidget::Private
{
public:
    QPointer<NuvoPluginWaitingWidget> content;
    bool isSetUp = false;
    QString appId;
};

NuvoPluginLoadWidget::NuvoPluginLoadWidget(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{}

NuvoPluginLoadWidget::~NuvoPluginLoadWidget() = default;

QString NuvoPluginLoadWidget::appId() const
{
    return d->appId;
}

void NuvoPluginLoadWidget::setAppId(const QString& id)
{
    d->appId = id;
}

NuvoPluginWaitingWidget* NuvoPluginLoadWidget::contentWidget() const
{
    return d->content;
}

void NuvoPluginLoadWidget::setContentWidget(NuvoPluginWaitingWidget* content)
{
    d->content = content;
}

void NuvoPluginLoadWidget::ensureContent()
{
    setContentWidget(new AppWaitingWidget(this));
}

void NuvoPluginLoadWidget::setupUI()
{
    if (d->isSetUp)
        return;
    d->isSetUp = true;
    ensureContent();
    auto* const layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    // A derived class may leave the contents unset in ensureContent(); the page then keeps an
    // empty layout.
    if (!d->content)
        return;
    using Content = NuvoPluginWaitingWidget;
    connect(this, &NuvoPluginLoadWidget::downloadProgress, d->content, &Content::downloadProgress);
    connect(this, &NuvoPluginLoadWidget::downloadFailed, d->content, &Content::onDownloadFailed);
    connect(d->content, &Content::retryDownload, this, &NuvoPluginLoadWidget::retryDownload);
    connect(d->content, &Content::closeBtnClicked, this, &NuvoPluginLoadWidget::closeBtnClicked);
    layout->addWidget(d->content);
}

void NuvoPluginLoadWidget::setVisible(bool visible)
{
    if (visible)
        setupUI();
    QWidget::setVisible(visible);
}

void NuvoPluginLoadWidget::onLoadProgress(double progress)
{
    Q_EMIT downloadProgress(progress);
}

void NuvoPluginLoadWidget::onLoadFailed()
{
    onCreateWidgetFailed();
}

void NuvoPluginLoadWidget::onCreateWidgetFailed()
{
    // A failure can arrive before the page is first shown, so the contents are created here to
    // have something that displays it.
    setupUI();
    if (d->content)
        d->content->onCreateWidgetFailed();
}

#include "moc_NuvoPluginLoadWidget.cpp"
