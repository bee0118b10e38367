#include "web/jsapi/util/KxUtilWebWidget.h"

#include "ui/draw/KDrawHelperPath.h"
#include "ui/draw/Scaling.h"
#include "web/engine/standins/PageCloseButton.h"

#include <QBitmap>
#include <QPainter>

struct KxUtilWebWidget::Private
{
    QString startupUrl;
    NuvoButton* closeButton = nullptr;
};

KxUtilWebWidget::KxUtilWebWidget(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{}

KxUtilWebWidget::~KxUtilWebWidget() = default;

void KxUtilWebWidget::setStartupUrl(const QString& url)
{
    d->startupUrl = url;
}

QString KxUtilWebWidget::startupUrl() const
{
    return d->startupUrl;
}

void KxUtilWebWidget::init()
{
    constexpr int BottomCorners = 12;
    d->closeButton = createPageCloseButton();
    d->closeButton->setParent(this);
    connect(d->closeButton, &NuvoButton::clicked, this, &QWidget::close);
    setWindowFlags(Qt::Tool | Qt::FramelessWindowHint);

    QBitmap shape(width(), height() + int(Scaling::dpiScaled(1)));
    shape.fill(Qt::color0);
    QPainter painter(&shape);
    painter.setPen(Qt::color1);
    painter.setBrush(Qt::color1);
    painter.drawPath(KDrawHelper::getBoundPath(shape.rect(), int(Scaling::dpiScaled(6)), BottomCorners));
    painter.end();
    setMask(shape);
    adjustCloseButton();
    Q_EMIT initFinshed();
}

void KxUtilWebWidget::resizeEvent(QResizeEvent* event)
{
    adjustCloseButton();
    QWidget::resizeEvent(event);
}

void KxUtilWebWidget::adjustCloseButton()
{
    if (!d->closeButton)
        return;
    // The position is that of the cross; the button around it is larger.
    const QPoint cross(width() - int(Scaling::dpiScaled(40)), int(Scaling::dpiScaled(24)));
    const QSize rim = (d->closeButton->size() - d->closeButton->iconSize()) / 2;
    d->closeButton->move(cross - QPoint(rim.width(), rim.height()));
    d->closeButton->show();
    d->closeButton->raise();
}

#include "moc_KxUtilWebWidget.cpp"
