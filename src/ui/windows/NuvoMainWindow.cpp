#include "ui/windows/NuvoMainWindow.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/NuvoAero.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoMainWinShadow.h"
#include "ui/windows/WindowShape.h"

#include <QAbstractButton>
#include <QEvent>
#include <QPointer>

struct NuvoMainWindow::Private
{
    NuvoMainWinShadow* shadow = nullptr;
    QPointer<QAbstractButton> maxRestoreButton;
    bool hasFirstShown = false;
    bool hasAeroEffect = false;
};

NuvoMainWindow::NuvoMainWindow(QWidget* parent, Qt::WindowFlags flags)
    : QMainWindow(parent, flags | Qt::FramelessWindowHint)
    , d(std::make_unique<Private>())
{
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &NuvoMainWindow::onSkinChanged);
    connect(platform::Compositing::watcher(), &platform::Compositing::changed, this,
            &NuvoMainWindow::_resetWindowMask);
}

NuvoMainWindow::~NuvoMainWindow()
{
    if (NuvoAero* const aero = d->hasAeroEffect ? NuvoAero::appAero() : nullptr)
        aero->removeStandaloneWindow(this);
}

void NuvoMainWindow::attachShadowBorder()
{
    if (d->shadow)
        return;
    d->shadow = new NuvoMainWinShadow(this);
    connect(d->shadow, &NuvoMainWinShadow::hostRadiusMaskUpdateRequested, this,
            &NuvoMainWindow::_resetWindowMask);
    if (!isVisible())
        return;
    d->shadow->setVisible(true);
    _resetWindowMask();
}

NuvoMainWinShadow* NuvoMainWindow::shadowBorder() const
{
    return d->shadow;
}

int NuvoMainWindow::borderRadius() const
{
    return d->shadow ? qMax(0, d->shadow->radius() + scaled(1)) : 0;
}

double NuvoMainWindow::shadowOpacity() const
{
    return d->shadow ? d->shadow->windowOpacity() : 0;
}

void NuvoMainWindow::setShadowOpacity(double opacity)
{
    if (d->shadow)
        d->shadow->setWindowOpacity(opacity);
}

void NuvoMainWindow::updateShadowCornerIntrusion(Qt::Corner corner, const QColor& color)
{
    if (d->shadow)
        d->shadow->updateCornerIntrusion(corner, color);
}

void NuvoMainWindow::updateShadowForceHideState(bool hide)
{
    if (!d->shadow)
        return;
    if (hide)
        d->shadow->setVisible(false);
    d->shadow->setForceHide(hide);
    if (!hide)
        d->shadow->setVisible(true);
}

bool NuvoMainWindow::hasFirstShown() const
{
    return d->hasFirstShown;
}

void NuvoMainWindow::attachMaxRestoreButton(QAbstractButton* button)
{
    d->maxRestoreButton = button;
}

bool NuvoMainWindow::hoverOnMaxRestoreButtonFlag() const
{
    return d->maxRestoreButton && d->maxRestoreButton->underMouse();
}

void NuvoMainWindow::showEvent(QShowEvent* event)
{
    processShowEvent();
    QMainWindow::showEvent(event);
}

void NuvoMainWindow::processShowEvent()
{
    if (d->hasFirstShown)
        return;
    _activateFirstShownFlag();
    _notifyFirstShownSignal();
}

void NuvoMainWindow::_activateFirstShownFlag()
{
    d->hasFirstShown = true;
    if (NuvoAero* const aero = d->hasAeroEffect ? NuvoAero::appAero() : nullptr)
        aero->addStandaloneWindow(this);
}

void NuvoMainWindow::_notifyFirstShownSignal()
{
    Q_EMIT mainWindowFirstShown();
    _resetWindowMask();
}

void NuvoMainWindow::_resetAeroEffect()
{
    d->hasAeroEffect = true;
    _resetWindowMask();
    update();
}

// Cuts off the corners that the shadow paints.
void NuvoMainWindow::_resetWindowMask()
{
    if (!d->shadow || !d->hasFirstShown || isMinimized())
        return;
    const bool isFull = windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen);
    const int radius = borderRadius();
    if (isFull || radius == 0 || !d->shadow->needHostWindowRadiusMask())
        clearMask();
    else
        setMask(roundedRegion(
            rect(),
            radius + (d->shadow->allowDisplayVisualInstrusion() ? d->shadow->cornersInstrusion() : 0)));
}

void NuvoMainWindow::onSkinChanged()
{
    if (d->shadow)
        d->shadow->refresh();
    _resetWindowMask();
}

bool NuvoMainWindow::event(QEvent* event)
{
    const bool isHandled = QMainWindow::event(event);
    if (event->type() == QEvent::Resize || event->type() == QEvent::WindowStateChange)
        _resetWindowMask();
    return isHandled;
}

#include "moc_NuvoMainWindow.cpp"
