#include "apps/loading/KAppLoadingWindow.h"

#include "apps/centre/WindowPlace.h"
#include "plugins/apps/KAppObj.h"
#include "ui/controls/NuvoButton.h"

KAppLoadingWindow::KAppLoadingWindow(QWidget* parent)
    : KAppLoadingWidget(parent)
{}

KAppLoadingWindow::KAppLoadingWindow(QWidget* parent, KAppObj* app)
    : KAppLoadingWidget(parent)
    , m_app(app)
{
    setAttribute(Qt::WA_DeleteOnClose);
    if (app)
        setAppName(app->getProp("name", QString()).toString());
    initUI();
    appConnectSignals();
    QMetaObject::invokeMethod(this, &QWidget::show, Qt::QueuedConnection);
}

KAppLoadingWindow::~KAppLoadingWindow() = default;

void KAppLoadingWindow::appConnectSignals()
{
    if (m_app)
        connect(m_app, &KAppObj::loadProgress, this, &KAppLoadingWindow::onProgressUpdate);
    connectSignals(m_app);
}

void KAppLoadingWindow::connectSignals(QObject* source)
{
    connect(cancelButton(), &QAbstractButton::clicked, this, &KAppLoadingWindow::onCancelBtnClicked);
    if (!source)
        return;
    connect(source, SIGNAL(loadSuccess()), this, SLOT(onLoadSuccess()));
    connect(source, SIGNAL(loadFailed()), this, SLOT(onLoadFailed()));
    connect(source, SIGNAL(loadCanceled()), this, SLOT(onLoadCanceled()));
}

void KAppLoadingWindow::onProgressUpdate(double part)
{
    if (isHidden())
        show();
    showProgress(part);
}

void KAppLoadingWindow::onCancelBtnClicked()
{
    if (m_app)
        m_app->cancelLoad();
    close();
}

void KAppLoadingWindow::onLoadSuccess()
{
    showProgress(1);
    close();
}

void KAppLoadingWindow::onLoadFailed()
{
    close();
}

void KAppLoadingWindow::onLoadCanceled()
{
    close();
}

void KAppLoadingWindow::showEvent(QShowEvent* event)
{
    if (!testAttribute(Qt::WA_Moved))
        placeOver(this, parentWidget());
    activateWindow();
    KAppLoadingWidget::showEvent(event);
}

#include "moc_KAppLoadingWindow.cpp"
