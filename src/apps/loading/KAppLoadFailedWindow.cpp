#include "apps/loading/KAppLoadFailedWindow.h"

#include "apps/centre/WindowPlace.h"
#include "ui/controls/NuvoLabel.h"

#include <chrono>

KAppLoadFailedWindow::KAppLoadFailedWindow(QWidget* parent)
    : KAppLoadFailedWidget(parent)
{
    setAttribute(Qt::WA_DeleteOnClose);
    initUI();
}

KAppLoadFailedWindow::KAppLoadFailedWindow(QWidget* parent, const QString& appName)
    : KAppLoadFailedWindow(parent)
{
    setContentText(tr("Network exception, %1 failed to load").arg(appName));
}

KAppLoadFailedWindow::~KAppLoadFailedWindow() = default;

void KAppLoadFailedWindow::setContentText(const QString& text)
{
    label()->setText(text);
    adjustSize();
}

void KAppLoadFailedWindow::showEvent(QShowEvent* event)
{
    startTimer(std::chrono::seconds(3));
    placeOver(this, parentWidget());
    activateWindow();
    KAppLoadFailedWidget::showEvent(event);
}

void KAppLoadFailedWindow::timerEvent(QTimerEvent*)
{
    close();
}

bool runAppWindowTip()
{
    (new KAppLoadFailedWindow(nullptr, QString()))->show();
    return true;
}

#include "moc_KAppLoadFailedWindow.cpp"
