/*
 * Switches a stack of pages between a skeleton and a failure message, with an optional progress
 * bar above it. The constructor makes only the stack and the layout; setupUI() adds the skeleton
 * and the bar once, when the widget is first shown or onCreateWidgetFailed() is called. A failure
 * selects the message, whose button runs onRetryDownload(), which goes back to the skeleton at
 * once and emits retryDownload() a little later.
 */
#include "ui/composite/loading/NuvoPluginWaitingWidget.h"

#include "ui/composite/loading/NuvoPluginLoadFailedWidget.h"
#include "ui/composite/loading/NuvoPluginProgressWidget.h"
#include "ui/composite/waiting/NuvoSkeletonWaitingWidget.h"

#include <QStackedWidget>
#include <QTimer>
#include <QVBoxLayout>

class NuvoPluginWaitingWidget::Private
{
public:
    QStackedWidget* pages = nullptr;
    QVBoxLayout* layout = nullptr;
    NuvoSkeletonWaitingWidget* skeleton = nullptr;
    NuvoPluginLoadFailedWidget* failure = nullptr;
    NuvoPluginProgressWidget* progress = nullptr;
    bool isSetUp = false;
    bool hasFailed = false;
    bool showsProgress = false;
    QString skeletonName;
};

NuvoPluginWaitingWidget::NuvoPluginWaitingWidget(QWidget* parent, const QString& skeletonName,
                                                 bool showProgress)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{
    d->skeletonName = skeletonName;
    d->showsProgress = showProgress;
    // Virtual calls don't reach a derived class from this constructor, so an override of
    // initLayout() has no effect here.
    NuvoPluginWaitingWidget::initLayout();
}

NuvoPluginWaitingWidget::NuvoPluginWaitingWidget(QWidget* parent, bool showProgress)
    : NuvoPluginWaitingWidget(parent, QString(), showProgress)
{}

NuvoPluginWaitingWidget::~NuvoPluginWaitingWidget() = default;

void NuvoPluginWaitingWidget::initLayout()
{
    d->layout = new QVBoxLayout(this);
    d->layout->setContentsMargins(0, 0, 0, 0);
    d->layout->setSpacing(0);
    d->pages = new QStackedWidget(this);
}

void NuvoPluginWaitingWidget::ensureContent()
{
    if (d->showsProgress && !d->progress) {
        d->progress = new NuvoPluginProgressWidget(this);
        connect(this, &NuvoPluginWaitingWidget::downloadProgress, d->progress,
                &NuvoPluginProgressWidget::onDownloadProgress);
    }
    if (!d->skeletonName.isEmpty())
        ensureSkeleton(d->skeletonName);
}

void NuvoPluginWaitingWidget::ensureSkeleton(const QString& name)
{
    // The first name wins, and later calls do nothing. Only setupUI() puts the skeleton in the
    // stack, so this must be called no later than in ensureContent().
    if (!d->skeleton)
        d->skeleton = new NuvoSkeletonWaitingWidget(d->pages, name);
}

void NuvoPluginWaitingWidget::setupUI()
{
    if (d->isSetUp)
        return;
    d->isSetUp = true;
    ensureContent();
    if (d->skeleton) {
        d->pages->addWidget(d->skeleton);
        d->pages->setCurrentWidget(d->skeleton);
    }
    if (d->progress)
        d->layout->addWidget(d->progress);
    d->layout->addWidget(d->pages);
    // onDownloadFailed() may have run before this setup, when there was no progress bar to hide.
    // Running it again hides the new bar and brings the message back in front of the skeleton.
    if (d->hasFailed)
        onDownloadFailed();
}

void NuvoPluginWaitingWidget::setVisible(bool visible)
{
    if (visible)
        setupUI();
    QWidget::setVisible(visible);
}

void NuvoPluginWaitingWidget::onCreateWidgetFailed()
{
    setupUI();
    onDownloadFailed();
}

void NuvoPluginWaitingWidget::onDownloadFailed()
{
    if (d->progress)
        d->progress->hide();
    if (!d->failure) {
        d->failure = new NuvoPluginLoadFailedWidget(d->pages);
        d->pages->addWidget(d->failure);
        // Connected only where the message is created; one more connection for each failure would
        // start several retries per click.
        connect(d->failure, &NuvoPluginLoadFailedWidget::retryDownload, this,
                &NuvoPluginWaitingWidget::onRetryDownload);
    }
    d->pages->setCurrentWidget(d->failure);
    d->hasFailed = true;
}

// Shows the skeleton first, because the host may need some time to start again.
void NuvoPluginWaitingWidget::onRetryDownload()
{
    constexpr int delay = 100;
    if (d->skeleton)
        d->pages->setCurrentWidget(d->skeleton);
    if (d->progress) {
        d->progress->show();
        d->progress->resetProgress();
    }
    // With this widget as the context, the call is dropped if the widget is destroyed within the
    // 100 ms.
    QTimer::singleShot(delay, this, &NuvoPluginWaitingWidget::onRetryDownloadLater);
}

void NuvoPluginWaitingWidget::onRetryDownloadLater()
{
    Q_EMIT retryDownload();
}

void NuvoPluginWaitingWidget::resetColor()
{
    if (d->skeleton)
        d->skeleton->update();
    if (d->progress)
        d->progress->update();
}

#include "moc_NuvoPluginWaitingWidget.cpp"
