#include "web/engine/standins/KCefCacheLoadingWidget.h"

#include "ui/controls/NuvoProgressRing.h"
#include "ui/controls/NuvoProgressRingGroup.h"
#include "ui/draw/DesignPixels.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/theme/VuviZiRes.h"
#include "web/engine/standins/PageCloseButton.h"
#include "web/engine/standins/PageLook.h"

#include <QTimer>
#include <QVBoxLayout>

struct KCefCacheLoadingWidget::Private
{
    QString name;
    NuvoProgressRingGroup* ring = nullptr;
    QTimer delay;
    bool isDelayed = false;
};

KCefCacheLoadingWidget::KCefCacheLoadingWidget(QWidget* parent, const QString& name, double roamingProgress,
                                               bool delayPlay, bool hasCloseButton)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    VuviZiRes::ensureRes();
    d->name = name;
    d->isDelayed = delayPlay;
    d->delay.setSingleShot(true);
    d->delay.setInterval(pagelook::loadingDelay());
    connect(&d->delay, &QTimer::timeout, this, &KCefCacheLoadingWidget::onStartPlay);
    resetBaseColor();
    initUi(roamingProgress, hasCloseButton);
    if (!delayPlay)
        d->ring->show();
    if (NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &KCefCacheLoadingWidget::resetBaseColor);
}

KCefCacheLoadingWidget::~KCefCacheLoadingWidget() = default;

void KCefCacheLoadingWidget::initUi(double roamingProgress, bool hasCloseButton)
{
    d->ring = new NuvoProgressRingGroup(this);
    if (auto* const ring =
            qobject_cast<NuvoProgressRing*>(d->ring->subControl(NuvoProgressRingGroup::ProgressRing))) {
        ring->setRadius(scaled(12));
        ring->setBorderWidth(scaled(3));
        ring->setRestartRoaming(roamingProgress);
    }
    auto* const column = new QVBoxLayout(this);
    if (hasCloseButton) {
        const int margin = scaled(16);
        column->setContentsMargins(margin, margin, margin, margin);
        NuvoButton* const button = createPageCloseButton();
        connect(button, &NuvoButton::clicked, this, &KCefCacheLoadingWidget::closeBtnClicked);
        column->addWidget(button, 0, Qt::AlignTop | Qt::AlignRight);
    }
    column->addWidget(d->ring, 1, Qt::AlignCenter);
    d->ring->hide();
    QMetaObject::invokeMethod(d->ring, "onSizeTypeChanged", Qt::DirectConnection);
}

void KCefCacheLoadingWidget::setDelayPlay(bool isDelayed)
{
    d->isDelayed = isDelayed;
    if (!isDelayed)
        d->ring->show();
}

bool KCefCacheLoadingWidget::roamingProgress(double& progress) const
{
    return d->ring->roamingProgress(progress);
}

void KCefCacheLoadingWidget::resetBaseColor()
{
    const QString name = d->name.toLower();
    QString property = "zq-color-background-base";
    if (!name.endsWith("tp") && !name.endsWith("feature")) {
        const QVariant chosen = this->property("skeletonBgColor");
        property = chosen.isValid() ? chosen.toString() : QString("zq-color-background-top");
    }
    QPalette palette = this->palette();
    palette.setColor(QPalette::Window,
                     KDrawHelper::getColorFromTheme("CommonThemePalette", property, QColor()));
    setPalette(palette);
    setAutoFillBackground(true);
}

void KCefCacheLoadingWidget::setLoadingPageState(bool isLoading)
{
    d->delay.stop();
    if (isLoading && d->isDelayed)
        d->delay.start();
    else
        d->ring->setVisible(isLoading);
}

void KCefCacheLoadingWidget::showEvent(QShowEvent* event)
{
    setLoadingPageState(true);
    NuvoWidget::showEvent(event);
}

void KCefCacheLoadingWidget::hideEvent(QHideEvent* event)
{
    setLoadingPageState(false);
    NuvoWidget::hideEvent(event);
}

void KCefCacheLoadingWidget::onStartPlay()
{
    d->ring->show();
}

#include "moc_KCefCacheLoadingWidget.cpp"
