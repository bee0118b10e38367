#include "ui/composite/NuvoMaskWidget.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPointer>

class NuvoMaskWidget::Private
{
public:
    QPointer<QWidget> target;
    QColor color;
    QMargins margins;
    bool isTracing = false;
    bool showsWithTarget = false;
    bool isEmbedded = false;
};

NuvoMaskWidget::NuvoMaskWidget(QWidget* target, int alpha)
    : QWidget(target)
    , d(std::make_unique<Private>())
{
    d->target = target;
    d->color = QColor(0, 0, 0, qBound(0, alpha, 255));
    updateMaskArea();
    hide();
}

NuvoMaskWidget::~NuvoMaskWidget() = default;

void NuvoMaskWidget::updateMaskArea()
{
    if (!d->target)
        return;
    if (d->isEmbedded)
        resize(d->target->size());
    else
        setGeometry(d->target->rect().marginsRemoved(d->margins));
}

void NuvoMaskWidget::traceTargetEvents()
{
    if (d->target && !d->isTracing)
        d->target->installEventFilter(this);
    d->isTracing = d->target;
}

void NuvoMaskWidget::showMask()
{
    traceTargetEvents();
    updateMaskArea();
    show();
    raise();
}

void NuvoMaskWidget::hideMask()
{
    if (d->target && d->isTracing)
        d->target->removeEventFilter(this);
    d->isTracing = false;
    hide();
}

bool NuvoMaskWidget::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->target) {
        if (event->type() == QEvent::Resize || event->type() == QEvent::Show)
            updateMaskArea();
        if (event->type() == QEvent::Show) {
            if (d->showsWithTarget)
                show();
            raise();
        } else if (event->type() == QEvent::Hide && !event->spontaneous()) {
            // Minimising the window causes a spontaneous event, after which the mask must remain.
            hide();
        }
    }
    return QWidget::eventFilter(watched, event);
}

void NuvoMaskWidget::setEmbeddingMode(bool embedding)
{
    d->isEmbedded = embedding;
    updateMaskArea();
}

void NuvoMaskWidget::setMargin(const QMargins& margins)
{
    d->margins = margins;
    updateMaskArea();
}

int NuvoMaskWidget::getMaskAlpha() const
{
    return d->color.alpha();
}

void NuvoMaskWidget::setMaskAlpha(int alpha)
{
    d->color.setAlpha(qBound(0, alpha, 255));
    update();
}

QColor NuvoMaskWidget::getColor() const
{
    return d->color;
}

void NuvoMaskWidget::setMaskColor(const QColor& color)
{
    d->color = color;
    update();
}

void NuvoMaskWidget::setDelayShow(bool delayed)
{
    d->showsWithTarget = delayed;
}

// Emits clicked(), whose slots may delete the mask, and passes the event on to the target.
void NuvoMaskWidget::mousePressEvent(QMouseEvent* event)
{
    const QPointer<NuvoMaskWidget> alive(this);
    Q_EMIT clicked();
    event->setAccepted(!alive);
}

void NuvoMaskWidget::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), d->color);
}

#include "moc_NuvoMaskWidget.cpp"
