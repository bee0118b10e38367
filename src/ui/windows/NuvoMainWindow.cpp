/*
 * Provides a frameless main window that can have a shadow and a mask for round corners. The first
 * show event sets a flag and emits mainWindowFirstShown(), which the shadow windows wait for
 * before they appear. From then on, changes of size, window state, skin or compositing lead to
 * _resetWindowMask(), which computes the mask again. Where no shadow can be shown, a thin line
 * along the edges stands in for it.
 */
#include "ui/windows/NuvoMainWindow.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/NuvoAero.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoMainWinShadow.h"
#include "ui/windows/ShadowWindow.h"
#include "ui/windows/WindowShape.h"

#include <QAbstractButton>
#include <QDockWidget>
#include <QEvent>
#include <QPainter>
#include <QPointer>

namespace {

// A line along the edges of a window whose shadow can't be shown. Owned by the window.
class WindowEdge : public QWidget
{
public:
    explicit WindowEdge(QWidget* window)
        : QWidget(window)
    {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        setProperty("disableAccessible", true);
        hide();
    }

    void fit(bool isVisible)
    {
        const int width = scaled(1);
        setGeometry(parentWidget()->rect());
        // Leaves only a ring, so that the content below stays visible: with a width of 1, an
        // 800x600 window loses the inner 798x598 at (1, 1).
        setMask(QRegion(rect()) - rect().adjusted(width, width, -width, -width));
        setVisible(isVisible);
    }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        drawPlainFrame(&painter, rect());
    }
};

} // namespace

struct NuvoMainWindow::Private
{
    // A child of the window, so Qt deletes it.
    NuvoMainWinShadow* shadow = nullptr;
    QPointer<WindowEdge> edge; // null if the shadow can be shown
    bool isShadowHidden = false;
    // Weak, since the button belongs to the application's title bar and may be deleted first. It
    // then counts as not hovered.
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
    // A window has at most one shadow; further calls change nothing.
    if (d->shadow)
        return;
    d->shadow = new NuvoMainWinShadow(this);
    // The signal's argument is dropped, because the slot takes none.
    connect(d->shadow, &NuvoMainWinShadow::hostRadiusMaskUpdateRequested, this,
            &NuvoMainWindow::_resetWindowMask);
    if (!canShowShadow(true)) {
        d->edge = new WindowEdge(this);
        // Qt raises the central widget when the user chooses the tab of a dock widget.
        connect(this, &QMainWindow::tabifiedDockWidgetActivated, d->edge.data(), &QWidget::raise,
                Qt::QueuedConnection);
    }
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
    // One scaled pixel more than the shadow's radius: 7 becomes 8 at a scale of 1. A negative sum
    // becomes 0.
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
    // The order matters: a shadow window that is forced to hide refuses to be shown, so the flag
    // has to be cleared before setVisible(true).
    if (hide)
        d->shadow->setVisible(false);
    d->shadow->setForceHide(hide);
    if (!hide)
        d->shadow->setVisible(true);
    d->isShadowHidden = hide;
    if (d->edge)
        _resetWindowMask();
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
    // The flag has to be set before the signal goes out, because the shadow windows stay hidden
    // and _resetWindowMask() returns early without it.
    _activateFirstShownFlag();
    _notifyFirstShownSignal();
}

void NuvoMainWindow::_activateFirstShownFlag()
{
    d->hasFirstShown = true;
    // Registers the window only if _resetAeroEffect() has already run.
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

// Cuts off the corners that the shadow paints. If there is no shadow, fits the line that replaces it.
void NuvoMainWindow::_resetWindowMask()
{
    // While minimised, the window keeps its mask. The state change that restores it leads here
    // again.
    if (!d->shadow || !d->hasFirstShown || isMinimized())
        return;
    const bool isFull = windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen);
    if (d->edge)
        d->edge->fit(!isFull && !d->isShadowHidden);
    // With a shadow radius of 7 and a scale of 1 this is 8. If the shadow may paint 2 pixels into
    // the corners, the mask below is cut with 10 to make room for them.
    const int radius = borderRadius();
    // A window that fills the screen must not have gaps in its corners, so the mask from its
    // normal state is removed.
    if (isFull || radius == 0 || !d->shadow->needHostWindowRadiusMask())
        clearMask();
    else
        setMask(roundedRegion(
            rect(),
            radius + (d->shadow->allowDisplayVisualInstrusion() ? d->shadow->cornersInstrusion() : 0)));
}

void NuvoMainWindow::onSkinChanged()
{
    // A new skin can change the radius, so the shadow is refreshed before the mask is computed
    // from it.
    if (d->shadow)
        d->shadow->refresh();
    _resetWindowMask();
}

bool NuvoMainWindow::event(QEvent* event)
{
    // The base class goes first, so that the mask is fitted to the window as it is after the
    // event.
    const bool isHandled = QMainWindow::event(event);
    if (event->type() == QEvent::Resize || event->type() == QEvent::WindowStateChange)
        _resetWindowMask();
    else if (event->type() == QEvent::ChildAdded && d->edge)
        d->edge->raise(); // above the new widget
    return isHandled;
}

#include "moc_NuvoMainWindow.cpp"
