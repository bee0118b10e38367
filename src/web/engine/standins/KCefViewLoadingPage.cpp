/*
 * Starts and stops a spinner as its page is shown and hidden. Without startWaiting() the spinner
 * plays as soon as the page is shown. After it, each showing starts a single-shot timer, whose
 * timeout starts the spinner; a page that is hidden before then doesn't play it.
 */
#include "web/engine/standins/KCefViewLoadingPage.h"

#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/theme/VuviZiRes.h"
#include "web/engine/standins/PageLook.h"

#include <QTimer>

struct KCefViewLoadingPage::Private
{
    NuvoWaitingWidget* spinner = nullptr;
    QTimer* delay = nullptr; // null before startWaiting()
};

KCefViewLoadingPage::KCefViewLoadingPage(QWidget* parent, int waitingSizeType, int waitingBgType,
                                         const QString& waitingText, const QSize& waitingSize)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    pagelook::fillBackground(
        this, KDrawHelper::getColorFromTheme("CommonThemePalette", "zq-color-fill-base", Qt::white));
    d->spinner = new NuvoWaitingWidget(this, NuvoWaitingSizeType(waitingSizeType),
                                       NuvoWaitingBgType(waitingBgType), false, waitingText);
    d->spinner->setFixedSize(Scaling::dpiScaledSize(waitingSize));
    d->spinner->stopPlay();
}

KCefViewLoadingPage::~KCefViewLoadingPage() = default;

void KCefViewLoadingPage::startWaiting()
{
    // A further call keeps the existing timer, so its timeout stays connected once and its
    // interval stays as it was first read. The timer isn't started here but in showEvent(), so a
    // call on a page that is already visible takes effect at its next showing.
    if (d->delay)
        return;
    d->delay = new QTimer(this);
    d->delay->setSingleShot(true);
    d->delay->setInterval(pagelook::loadingDelay());
    connect(d->delay, &QTimer::timeout, this, &KCefViewLoadingPage::onStartPlay);
    pagelook::followLoadingDelay();
}

void KCefViewLoadingPage::showEvent(QShowEvent* event)
{
    NuvoWidget::showEvent(event);
    if (d->delay)
        d->delay->start();
    else
        d->spinner->startPlay();
}

void KCefViewLoadingPage::hideEvent(QHideEvent* event)
{
    // A timer left running would start the spinner on the hidden page.
    if (d->delay)
        d->delay->stop();
    d->spinner->stopPlay();
    NuvoWidget::hideEvent(event);
}

void KCefViewLoadingPage::onStartPlay()
{
    d->spinner->startPlay();
}

#include "moc_KCefViewLoadingPage.cpp"
