/*
 * Runs one or two shadow windows around a main window. The first is created at once and takes the
 * mouse; the second, purely visual one is added if NuvoAero enables round shadow borders, and
 * currentBorder() then reads radius, opacity and corners from it. Calls that change visibility,
 * opacity or state go through borders() to each window that exists. The pointers to the windows
 * are weak, so the getters return 0 or false when there is no window to ask.
 */
#include "ui/windows/NuvoMainWinShadow.h"

#include "core/DeviceInformation.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/NuvoAero.h"
#include "ui/windows/NuvoMainWindow.h"
#include "ui/windows/NuvoMainWindowShadowBorder.h"

#include <QMap>
#include <QPointer>
#include <QRadialGradient>

// The visible shadow window. The other one gets the mouse.
class NuvoMainWinShadow::VisualShadowBorder : public NuvoMainWindowShadowBorder
{
public:
    using NuvoMainWindowShadowBorder::NuvoMainWindowShadowBorder;
};

struct NuvoMainWinShadow::Private
{
    QPointer<NuvoMainWindowShadowBorder> border;
    QPointer<NuvoMainWindowShadowBorder> visualBorder;
    // The theme's own gradients, kept so that updateCornerIntrusion() can put them back after a
    // custom colour.
    QMap<Qt::Corner, QGradient> themeCorners;
};

NuvoMainWinShadow::NuvoMainWinShadow(NuvoMainWindow* host)
    : QObject(host)
    , d(std::make_unique<Private>())
{
    const NuvoAero* const aero = NuvoAero::appAero();
    const bool isOwner = aero && aero->isShadowBorderOwnerMode(host);
    // With a parent, the shadow window belongs to the host and is deleted with it. Without one,
    // the destructor below has to delete it.
    d->border = new NuvoMainWindowShadowBorder(host, isOwner ? host : nullptr);
    d->border->setNeedCheckWinState(true);
    // A finger needs a wider edge to grab than a mouse does.
    if (corvane::isTouchSupportEnabled())
        d->border->setBorderThickness(scaled(20));
    if (aero && aero->isEnableShadowBorderRadius(true))
        ensureVisualShadowBorder();
}

NuvoMainWinShadow::~NuvoMainWinShadow()
{
    // The visual border is a child of this one, so it is deleted along with it.
    if (d->border && !d->border->parentWidget())
        delete d->border;
}

void NuvoMainWinShadow::ensureVisualShadowBorder()
{
    if (d->visualBorder || !d->border)
        return;
    d->visualBorder = new VisualShadowBorder(hostWindow(), d->border);
    d->visualBorder->setNeedResize(false);
    d->visualBorder->setTranslucentMode(false);
    d->visualBorder->setNeedCheckWinState(true);
    // The corner pieces disappear while the user resizes and come back afterwards. Each time, the
    // host has to cut its mask anew.
    connect(d->visualBorder, &NuvoShadowBorder::intrusionExposeChanged, this,
            [this](bool exposed) { Q_EMIT hostRadiusMaskUpdateRequested(!exposed); });
    applyTheme();
}

void NuvoMainWinShadow::applyTheme()
{
    const NuvoAero* const aero = NuvoAero::appAero();
    if (!aero || !d->border)
        return;
    aero->attachShadowBorderProperties(d->border, d->visualBorder,
                                       KDrawHelper::findObjectThemeClassName(hostWindow()), false);
    // Asked only after the properties have been attached, because they can change the result.
    if (cornersInstrusion() < 1)
        return;
    for (const Qt::Corner corner :
         {Qt::TopLeftCorner, Qt::TopRightCorner, Qt::BottomLeftCorner, Qt::BottomRightCorner})
        d->themeCorners[corner] = currentBorder()->cornerIntrudedGradient(corner);
}

NuvoMainWindow* NuvoMainWinShadow::hostWindow() const
{
    return qobject_cast<NuvoMainWindow*>(parent());
}

NuvoMainWindowShadowBorder* NuvoMainWinShadow::currentBorder() const
{
    return d->visualBorder ? d->visualBorder : d->border;
}

QList<NuvoMainWindowShadowBorder*> NuvoMainWinShadow::borders() const
{
    QList<NuvoMainWindowShadowBorder*> alive = {d->visualBorder, d->border};
    // Drops the windows that don't exist, so that callers can use the pointers without a check.
    alive.removeAll(nullptr);
    return alive;
}

int NuvoMainWinShadow::radius() const
{
    return currentBorder() ? currentBorder()->radius() : 0;
}

int NuvoMainWinShadow::cornersInstrusion() const
{
    return currentBorder() ? currentBorder()->cornersInstrusion() : 0;
}

bool NuvoMainWinShadow::allowDisplayVisualInstrusion() const
{
    return d->visualBorder && d->visualBorder->allowDisplayInstrusion() &&
           d->visualBorder->activeBorderColor().isValid();
}

bool NuvoMainWinShadow::needHostWindowRadiusMask() const
{
    return d->visualBorder;
}

bool NuvoMainWinShadow::isOwnerMode() const
{
    return d->border && d->border->parentWidget();
}

double NuvoMainWinShadow::windowOpacity() const
{
    return currentBorder() ? currentBorder()->windowOpacity() : 0;
}

void NuvoMainWinShadow::setWindowOpacity(double opacity)
{
    for (NuvoMainWindowShadowBorder* const border : borders())
        border->setWindowOpacity(opacity);
}

void NuvoMainWinShadow::setForceHide(bool hide)
{
    for (NuvoMainWindowShadowBorder* const border : borders())
        border->setForceHide(hide);
}

void NuvoMainWinShadow::setVisible(bool visible)
{
    // Showing is only scheduled, by reset(), whereas hide() acts at once.
    for (NuvoMainWindowShadowBorder* const border : borders()) {
        if (visible)
            border->reset(); // hides the shadow if there is no space around the window
        else
            border->hide();
    }
}

void NuvoMainWinShadow::notifyAppActivation()
{
    for (NuvoMainWindowShadowBorder* const border : borders())
        border->notifyAppActivation();
}

void NuvoMainWinShadow::notifyExitingMaximized()
{
    for (NuvoMainWindowShadowBorder* const border : borders())
        border->notifyExitingMaximized();
}

void NuvoMainWinShadow::updateCornerIntrusion(Qt::Corner corner, const QColor& color)
{
    NuvoMainWindowShadowBorder* const border = currentBorder();
    if (!border || border->cornersInstrusion() < 1)
        return;
    if (color.alpha() > 0) {
        QRadialGradient gradient({0, 1}, 1, {0, 1});
        // A single stop gives the same colour everywhere, so the gradient acts as a solid fill.
        gradient.setStops({{0, color}});
        border->setCornerIntrudedGradient(corner, gradient, true);
    } else {
        // For a corner without a stored gradient this is a default QGradient, whose type is
        // NoGradient, and the corner stays as it is. The cast below works because QRadialGradient
        // adds no data to QGradient.
        const QGradient gradient = d->themeCorners.value(corner);
        if (gradient.type() == QGradient::RadialGradient)
            border->setCornerIntrudedGradient(corner, static_cast<const QRadialGradient&>(gradient), false);
    }
    border->repaint();
}

void NuvoMainWinShadow::refresh()
{
    // The theme comes first, so that the borders are then laid out and painted with the new
    // values.
    applyTheme();
    for (NuvoMainWindowShadowBorder* const border : borders()) {
        // reset() could bring up a border that is hidden on purpose.
        if (!border->isVisible())
            continue;
        border->reset();
        border->update();
    }
}

#include "moc_NuvoMainWinShadow.cpp"
