#include "apps/loading/KAppLoadWindow.h"

#include "apps/centre/WindowPlace.h"
#include "apps/loading/KAppLoadFailedWindow.h"
#include "core/UsageEvents.h"
#include "platform/krt/kcmc.h"
#include "plugins/apps/KAppObj.h"
#include "runtime/KxLoggerLite.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QAbstractButton>
#include <QPointer>
#include <QShowEvent>

#include <algorithm>

namespace {

enum Answer { ToBackground = 0, GiveUp = 1, GoOn = 2 };

void log(const char* function, const QString& message = {})
{
    KxLoggerLite::writeInfo("kappload", QString("KAppLoadWindow::%1--->%2").arg(function, message));
}

QMap<QString, QPointer<KAppLoadWindow>>& windowsByApp()
{
    static QMap<QString, QPointer<KAppLoadWindow>> windows;
    return windows;
}

int takeNumber(std::vector<bool>& numbers)
{
    const auto free = std::find(numbers.begin(), numbers.end(), false);
    const int number = int(free - numbers.begin());
    if (free == numbers.end())
        numbers.push_back(true);
    else
        *free = true;
    return number;
}

} // namespace

std::vector<bool> KAppLoadWindow::s_vecWindowPosMgr;

struct KAppLoadWindow::Private
{
    QPointer<KAppObj> app;
    QString source;
    QPointer<QWidget> reference;
    int number = 0;
    bool hasFailed = false;
    bool isGivenUp = false;
    bool showsFailure = true;
};

KAppLoadWindow::KAppLoadWindow(QWidget* parent, KAppObj* app, const QString& source, QWidget* reference)
    : KAppLoadWidget(parent)
    , d(std::make_unique<Private>())
{
    d->app = app;
    d->source = source;
    d->reference = reference;
    d->number = takeNumber(s_vecWindowPosMgr);
    setAttribute(Qt::WA_DeleteOnClose);
    initUI();
}

KAppLoadWindow::~KAppLoadWindow()
{
    std::vector<bool>& numbers = s_vecWindowPosMgr;
    numbers[d->number] = false;
    while (!numbers.empty() && !numbers.back())
        numbers.pop_back();
}

QString KAppLoadWindow::appName() const
{
    return d->app ? d->app->getProp("name", QString()).toString() : QString();
}

void KAppLoadWindow::init()
{
    if (d->app) {
        setTitleText(tr("Loading %1").arg(appName()));
        setWindowTitle(tr("Loading %1").arg(appName()));
    }
    setBtnText(tr("Background"));
    connectSignals();
}

void KAppLoadWindow::connectSignals()
{
    connect(closeButton(), &QAbstractButton::clicked, this, &KAppLoadWindow::onCloseBtnClicked);
    connect(bottomButton(), &QAbstractButton::clicked, this, &KAppLoadWindow::onBottomBtnClicked);
    connect(minimiseButton(), &QAbstractButton::clicked, this, &KAppLoadWindow::onMinBtnClicked);
    if (!d->app)
        return;
    connect(d->app, &KAppObj::loadSuccess, this, &KAppLoadWindow::onLoadSuccess);
    connect(d->app, &KAppObj::loadFailed, this, &KAppLoadWindow::onLoadFailed);
    connect(d->app, &KAppObj::loadCanceled, this, &KAppLoadWindow::onLoadCanceled);
    connect(d->app, &KAppObj::loadProgress, this, &KAppLoadWindow::onProgressUpdate);
    connect(d->app, &KAppObj::downloaded, this, &KAppLoadWindow::onDownlaoded);
}

void KAppLoadWindow::showWnd()
{
    log(__func__);
    showNormal();
    raise();
    activateWindow();
}

void KAppLoadWindow::showEvent(QShowEvent* event)
{
    // Restoring a minimised window isn't reported.
    if (!event->spontaneous()) {
        postActionInfo("show");
        if (d->app) {
            QPointer<KAppLoadWindow>& registered = windowsByApp()[d->app->appId()];
            if (registered && registered != this)
                registered->deleteLater();
            registered = this;
        }
        placeOver(this, d->reference);
        activateWindow();
    }
    KAppLoadWidget::showEvent(event);
}

void KAppLoadWindow::setAutoShowFailedMode(bool isOn)
{
    d->showsFailure = isOn;
}

bool KAppLoadWindow::isCloseBtnClicked() const
{
    return d->isGivenUp;
}

void KAppLoadWindow::onProgressUpdate(double part)
{
    log(__func__, QString::number(part, 'f'));
    setProgressValue(part * 100);
    // The host may have hidden the text.
    contentLabel()->setText(QString("%1%").arg(qint64(part * 100)));
    if (part >= 1 && d->app)
        setTitleText(tr("launching %1").arg(appName()));
}

void KAppLoadWindow::onDownlaoded()
{
    log(__func__);
    if (d->app)
        setTitleText(tr("unpackage %1").arg(appName()));
}

void KAppLoadWindow::onMinBtnClicked()
{
    showMinimized();
}

void KAppLoadWindow::onBottomBtnClicked()
{
    log(__func__, QString::number(d->hasFailed));
    if (d->hasFailed) {
        close();
        return;
    }
    hide();
    postActionInfo("backstage");
    Q_EMIT backwardBtnClicked();
}

void KAppLoadWindow::onCloseBtnClicked()
{
    log(__func__, QString::number(d->hasFailed));
    if (d->hasFailed) {
        close();
        return;
    }
    const QPointer<KAppLoadWindow> guard(this);
    auto* const dialog = new NuvoContentDlg(this, NuvoContentDlg::NoIcon);
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setTitle(tr("close dialog"));
    dialog->setContent(tr("are  you sure to close app download"));
    dialog->setButtonText(NuvoContentDlg::LeftButton, tr("Background"));
    dialog->setButtonResult(NuvoContentDlg::LeftButton, ToBackground);
    dialog->setButtonText(NuvoContentDlg::RightButton, tr("cancel confirm"));
    dialog->setButtonResult(NuvoContentDlg::RightButton, GiveUp);
    dialog->setCloseButtonResult(GoOn);
    const int answer = dialog->exec();
    // The load may have ended and closed this window meanwhile.
    if (!guard || d->hasFailed)
        return;
    if (answer == ToBackground) {
        onBottomBtnClicked();
    } else if (answer == GiveUp) {
        d->isGivenUp = true;
        hide();
        postActionInfo("close");
        Q_EMIT cancelBtnClicked();
    }
}

void KAppLoadWindow::onLoadSuccess()
{
    log(__func__);
    postResultInfo("loadsuccess");
    if (!krt::kcmc::support("LoadPluginProgressBar"))
        hide();
    setProgressValue(100);
    if (d->app)
        setTitleText(tr("launching %1").arg(appName()));
    closeLater();
}

void KAppLoadWindow::onLoadCanceled()
{
    log(__func__);
    postResultInfo("loadcancel");
    hide();
    closeLater();
}

void KAppLoadWindow::closeLater()
{
    QMetaObject::invokeMethod(this, &QWidget::close, Qt::QueuedConnection);
}

void KAppLoadWindow::onLoadFailed()
{
    postResultInfo("loadfail");
    if (d->showsFailure)
        return showLoadFailed();
    hide();
    closeLater();
}

void KAppLoadWindow::showLoadFailed()
{
    initFailedInfo();
    if (isVisible()) {
        d->hasFailed = true;
        updateToFailedMode();
        return;
    }
    if (!d->isGivenUp)
        showPopupFailedWindow();
    closeLater();
}

void KAppLoadWindow::initFailedInfo()
{
    setTitleText(tr("Load failed"));
    if (d->app)
        setContentText(tr("Network error,%1 load failed, please try again later.").arg(appName()));
    setBtnText(tr("OK"));
}

void KAppLoadWindow::showPopupFailedWindow()
{
    auto* const notice = new KAppLoadFailedWindow;
    notice->setContentText(contentText());
    notice->show();
}

QString KAppLoadWindow::getLoadMode() const
{
    if (d->isGivenUp)
        return "backstageonly";
    return isVisible() ? "windowandopen" : "backstageandopen";
}

void KAppLoadWindow::postActionInfo(const QString& action)
{
    postInfo("vas_appcenter_platform_loadingwindow", {{"action", action}});
}

void KAppLoadWindow::postResultInfo(const QString& result)
{
    postInfo("vas_appcenter_platform_loadingwindowresult", {{"result", result}, {"loadmode", getLoadMode()}});
}

void KAppLoadWindow::postInfo(const QString& event, QHash<QString, QString> values)
{
    if (d->app)
        values["appid"] = d->app->appId();
    values["src"] = d->source;
    corvane::postUsageEvent(event, values);
}

#include "moc_KAppLoadWindow.cpp"
