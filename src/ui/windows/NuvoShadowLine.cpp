#include "ui/windows/NuvoShadowLine.h"

#include "platform/desktop/Compositing.h"
#include "platform/desktop/WindowPlacement.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleOptionShadowLine.h"
#include "ui/windows/ShadowWindow.h"

#include <QEvent>
#include <QPainter>
#include <QPointer>
#include <QTimer>

#include <array>

struct NuvoShadowLine::Private
{
    QPointer<QWidget> host;
    Qt::AlignmentFlag alignment = Qt::AlignBottom;
    bool isInner = false;
    int thickness = 0;
    float colorMultiplier = 1;
    bool isWanted = false;
    std::array<bool, 2> isAllowed = {true, true};
    QTimer showTimer;
};

NuvoShadowLine::NuvoShadowLine(QWidget* host, QWidget* parent, Qt::AlignmentFlag alignment, bool inner,
                               int thickness)
    : QWidget(parent, Qt::Tool)
    , d(std::make_unique<Private>())
{
    initShadowWindow(this);
    setWindowFlag(Qt::WindowTransparentForInput);
    setProperty("disableAccessible", true);
    d->host = host;
    d->alignment = alignment;
    d->isInner = inner;
    d->thickness = qMax(0, thickness);
    d->showTimer.setSingleShot(true);
    connect(&d->showTimer, &QTimer::timeout, this, &NuvoShadowLine::onDelayedShowTimer);
    if (const auto* const compositing = platform::Compositing::watcher())
        connect(compositing, &platform::Compositing::changed, this, &NuvoShadowLine::_updateVisibleState);
    if (host) {
        host->installEventFilter(this);
        connect(host, &QObject::destroyed, this, &QWidget::hide);
    }
}

NuvoShadowLine::~NuvoShadowLine() = default;

QWidget* NuvoShadowLine::host() const
{
    return d->host;
}

int NuvoShadowLine::borderThickness() const
{
    return d->thickness;
}

void NuvoShadowLine::setBorderThickness(int thickness)
{
    d->thickness = qMax(0, thickness);
}

void NuvoShadowLine::setColorMultiplier(float multiplier)
{
    d->colorMultiplier = multiplier > 0 ? multiplier : 1;
}

void NuvoShadowLine::setVisible(bool visible)
{
    d->isWanted = visible;
    _updateVisibleState();
}

void NuvoShadowLine::setVisibleState(ControlerVisibleState state, bool visible)
{
    if (state != FirstControler && state != SecondControler)
        return;
    d->isAllowed[state] = visible;
    _updateVisibleState();
}

void NuvoShadowLine::_updateVisibleState()
{
    const bool visible =
        d->isWanted && d->isAllowed[FirstControler] && d->isAllowed[SecondControler] && canShowShadow(false);
    if (visible)
        resetGeometry();
    if (visible == isVisible())
        return;
    if (visible && d->host)
        prepareToShow(this, d->host);
    QWidget::setVisible(visible);
}

void NuvoShadowLine::showEvent(QShowEvent* event)
{
    if (d->host)
        joinHost(this, d->host);
    QWidget::showEvent(event);
}

void NuvoShadowLine::updatePosition()
{
    if (isVisible())
        resetGeometry();
}

void NuvoShadowLine::resetGeometry()
{
    if (!d->host || !d->host->isVisible())
        return;
    const QRect host(d->host->mapToGlobal(QPoint()), d->host->size());
    const int thickness = d->thickness;
    QRect line = host;
    switch (d->alignment) {
    case Qt::AlignLeft:
        line.setWidth(thickness);
        line.translate(d->isInner ? 0 : -thickness, 0);
        break;
    case Qt::AlignRight:
        line.setLeft(host.right() + 1 - (d->isInner ? thickness : 0));
        line.setWidth(thickness);
        break;
    case Qt::AlignTop:
        line.setHeight(thickness);
        line.translate(0, d->isInner ? 0 : -thickness);
        break;
    default:
        line.setTop(host.bottom() + 1 - (d->isInner ? thickness : 0));
        line.setHeight(thickness);
    }
    setGeometry(line);
}

bool NuvoShadowLine::eventFilter(QObject* watched, QEvent* event)
{
    if (watched != d->host) {
        if (d->host && watched == d->host->window() && event->type() == QEvent::Move)
            resetGeometry();
        return QWidget::eventFilter(watched, event);
    }
    switch (event->type()) {
    case QEvent::Move:
    case QEvent::Resize:
        resetGeometry();
        break;
    case QEvent::Show:
    case QEvent::WindowActivate:
        // The window system has to know the host first.
        d->showTimer.start();
        break;
    case QEvent::Hide:
        hide();
        break;
    case QEvent::WindowDeactivate:
        update();
        break;
    default:
        break;
    }
    return QWidget::eventFilter(watched, event);
}

void NuvoShadowLine::onDelayedShowTimer()
{
    if (!d->host || !d->host->isVisible() || !d->host->isActiveWindow())
        return;
    // It moves along with its window, of which only the window hears.
    if (!d->host->isWindow())
        d->host->window()->installEventFilter(this);
    show();
}

void NuvoShadowLine::initStyleOption(NuvoStyleOptionShadowLine& option) const
{
    option.initFrom(this);
    option.shadowWidth = d->thickness;
    option.opacity = double(d->colorMultiplier);
    option.side = d->alignment;
    option.drawInnerLine = d->isInner;
    option.valid = true;
}

void NuvoShadowLine::paintEvent(QPaintEvent*)
{
    // Some window managers notice only what changes once they know the window.
    platform::setMouseRegion(*windowHandle(), QRegion());
    NuvoStyleOptionShadowLine option;
    initStyleOption(option);
    QPainter painter(this);
    style()->drawPrimitive(NuvoStyle::PE_KShadowLine, &option, &painter, this);
}

#include "moc_NuvoShadowLine.cpp"
