#include "web/containers/KCefLoadingProgressDlg.h"

#include "core/UsageEvents.h"
#include "platform/krt/settings.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/windows/NuvoShadowBorder.h"
#include "ui/windows/WindowMoving.h"
#include "web/containers/EngineLoading.h"
#include "web/containers/WebViewLibrary.h"
#include "web/engine/standins/KCefLoadingProgressDlgBase.h"

#include <QFileInfo>
#include <QMouseEvent>
#include <QStackedLayout>
#include <QTimer>

namespace {

constexpr int AcceptDelay = 1500; // so that the full progress is visible

// Adds the missing files and the version to the report.
void addOverseaParam(corvane::UsageValues& values)
{
    QStringList missing;
    for (const int kind : kcef::cefPluginTypes()) {
        const QString path = kcef::getCefRuntimeFilePath(kind);
        if (!QFileInfo::exists(path))
            missing << path;
    }
    if (!missing.isEmpty())
        values["lostcef"] = missing.join(',');
    values["reg_version"] = krt::KCommonSettings().value("version").toString();
}

// Returns how many users there are for each one who sends a report, or 0 if nobody does.
int sampling()
{
    static const int setting = krt::KPluginsSettings().value("kcef/ReptProbability", 1).toInt();
    return setting <= 0 || setting == 100 || setting == 1000 ? qMax(setting, 0) : 1;
}

} // namespace

struct KCefLoadingProgressDlg::Private
{
    NuvoStyle style;
    std::unique_ptr<NuvoShadowBorder> shadow;
    KCefLoadingProgressDlgBase* card = nullptr;
    EngineLoading* loading = nullptr;
    WindowMoving moving;
    bool isReady = false;
    bool hasEnded = false; // the result is reported only once
};

KCefLoadingProgressDlg::KCefLoadingProgressDlg(QWidget* parent)
    : QDialog(parent, Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    setAttribute(Qt::WA_TranslucentBackground);
    setMinimumSize(scaledForText(380), scaledForText(370));
    setMaximumWidth(scaledForText(420));
    d->shadow = std::make_unique<NuvoShadowBorder>(this, this, false, 10);
    d->shadow->setStyle(&d->style);
    d->shadow->setRadius(Scaling::dpiScaled(4));

    d->card = new KCefLoadingProgressDlgBase(this);
    setWindowTitle(d->card->title());
    auto* const layout = new QStackedLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(d->card);
    connect(d->card, &KCefLoadingProgressDlgBase::closeBtnClicked, this, &QWidget::close);
    connect(d->card, &KCefLoadingProgressDlgBase::reloadBtnClicked, this,
            &KCefLoadingProgressDlg::onReloadBtnClicked);

    d->loading = new EngineLoading(d->card);
    connect(d->loading, &EngineLoading::ended, this, &KCefLoadingProgressDlg::onPluginLoaded);
    connect(d->loading, &EngineLoading::progressed, this, [this](int progress) {
        if (progress > d->card->loadProgress())
            d->loading->moveTo(progress);
    });
    d->loading->begin();
    reportState(NoClick);
}

KCefLoadingProgressDlg::~KCefLoadingProgressDlg() = default;

void KCefLoadingProgressDlg::onPluginLoaded(bool ok)
{
    d->isReady = ok;
    d->hasEnded = true;
    if (ok) {
        d->loading->moveTo(EngineLoading::Whole);
        // The user may have closed the dialog.
        QTimer::singleShot(AcceptDelay, this, [this] {
            if (isVisible())
                accept();
        });
    }
    reportState(NoClick);
}

void KCefLoadingProgressDlg::onReloadBtnClicked()
{
    d->isReady = false;
    reportState(ReloadClick);
    d->loading->beginAgain();
}

void KCefLoadingProgressDlg::closeEvent(QCloseEvent*)
{
    reportState(CloseClick);
    done(d->isReady ? Accepted : Rejected);
}

void KCefLoadingProgressDlg::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && d->card->isDragArea(event->globalPos()))
        d->moving.start(this, event->globalPos());
    else
        QDialog::mousePressEvent(event);
}

void KCefLoadingProgressDlg::mouseMoveEvent(QMouseEvent* event)
{
    if (const auto position = d->moving.follow(*event))
        move(*position);
}

void KCefLoadingProgressDlg::showEvent(QShowEvent* event)
{
    QDialog::showEvent(event);
    if (!parentWidget())
        raise();
}

void KCefLoadingProgressDlg::reportState(Click click) const
{
    const bool isFailure = click == NoClick && d->hasEnded && !d->isReady;
    const int oneIn = isFailure ? 1 : sampling();
    if (oneIn == 0)
        return;
    corvane::UsageValues values;
    if (click != NoClick)
        values["position"] = click == CloseClick ? "close" : "reload";
    if (d->hasEnded)
        values["state"] = d->isReady ? "success" : "fail";
    if (KDcInfoCDetail::isFirebasePlatform())
        addOverseaParam(values);
    const QString event = QString("browser_cef_loading%1_%2")
                              .arg(d->hasEnded ? "result" : "process", click == NoClick ? "show" : "click");
    corvane::postUsageEvent(event, values, oneIn);
}

#include "moc_KCefLoadingProgressDlg.cpp"
