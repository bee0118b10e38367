#include "ui/composite/cards/NuvoBasicImageWidget.h"

#include <QFileInfo>
#include <QPainter>
#include <QStyleOption>

namespace {

QRect centered(const QSize& size, const QRect& rect)
{
    QRect result(QPoint(), size);
    result.moveCenter(rect.center());
    return result;
}

} // namespace

class NuvoBasicImageWidget::Private
{
public:
    QImage own;
    const QImage* image = nullptr; // owned by the widget or by the caller
    DisplayPolicy policy = DP_Fit;
};

NuvoBasicImageWidget::NuvoBasicImageWidget(QWidget* parent)
    : QWidget(parent)
    , d(std::make_unique<Private>())
{}

NuvoBasicImageWidget::~NuvoBasicImageWidget() = default;

QImage NuvoBasicImageWidget::image() const
{
    return d->image ? *d->image : QImage();
}

const QImage* NuvoBasicImageWidget::imageRef() const
{
    return d->image;
}

void NuvoBasicImageWidget::show(const QImage* image)
{
    d->image = image;
    adjustSize();
    updateGeometry();
    update();
    Q_EMIT imageChanged();
}

void NuvoBasicImageWidget::setImage(const QImage& image)
{
    const bool isBorrowed = d->image && d->image != &d->own;
    if (image.isNull() && isBorrowed)
        return;
    d->own = image;
    show(image.isNull() ? nullptr : &d->own);
}

void NuvoBasicImageWidget::setImage(const QString& path)
{
    if (!path.isEmpty() && QFileInfo::exists(path))
        setImage(QImage(path));
}

void NuvoBasicImageWidget::setImage(const QImage* image)
{
    d->own = QImage();
    if (image != d->image)
        show(image);
}

NuvoBasicImageWidget::DisplayPolicy NuvoBasicImageWidget::displayPolicy() const
{
    return d->policy;
}

void NuvoBasicImageWidget::setDisplayPolicy(DisplayPolicy policy)
{
    d->policy = policy;
    update();
}

// Sizes.

double NuvoBasicImageWidget::imageRatio() const
{
    return d->image && !d->image->isNull() ? double(d->image->width()) / d->image->height() : 0;
}

double NuvoBasicImageWidget::displayRatio() const
{
    return imageRatio();
}

QSize NuvoBasicImageWidget::fittedSize(const QSize& available, double ratio) const
{
    if (d->policy == DP_Fill)
        return available;
    if (qFuzzyIsNull(ratio))
        return {};
    const int height =
        d->policy == DP_Center ? qMin(available.height(), image().height()) : available.height();
    const QSize size(int(height * ratio), height);
    return size.width() > available.width() ? QSize(available.width(), int(available.width() / ratio)) : size;
}

QSize NuvoBasicImageWidget::sourceSize(const QSize& available) const
{
    const QSize whole = image().size();
    const double ratio = displayRatio();
    if (d->policy != DP_Fill || qFuzzyIsNull(ratio))
        return whole;
    const QSizeF cover = QSizeF(ratio, 1).scaled(available, Qt::KeepAspectRatioByExpanding);
    return cover.isEmpty() ? whole
                           : QSize(int(whole.width() * available.width() / cover.width()),
                                   int(whole.height() * available.height() / cover.height()));
}

QRect NuvoBasicImageWidget::displayRect() const
{
    return d->image ? centered(fittedSize(size(), imageRatio()), rect()) : QRect();
}

QSize NuvoBasicImageWidget::sizeHint() const
{
    return d->image ? d->image->size() : QWidget::sizeHint();
}

QSize NuvoBasicImageWidget::minimumSizeHint() const
{
    return QSize(24, 24);
}

int NuvoBasicImageWidget::heightForWidth(int width) const
{
    const double ratio = displayRatio();
    return qFuzzyIsNull(ratio) ? 0 : fittedSize(QSize(width, int(width / ratio)), ratio).height();
}

int NuvoBasicImageWidget::widthForHeight(int height) const
{
    const double ratio = displayRatio();
    return qFuzzyIsNull(ratio) ? 0 : fittedSize(QSize(int(height * ratio), height), ratio).width();
}

// Painting.

void NuvoBasicImageWidget::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    QStyleOption option;
    option.initFrom(this);
    drawImage(&painter, &option);
}

void NuvoBasicImageWidget::drawImage(QPainter* painter, QStyleOption* option)
{
    if (!painter || !option || !option->rect.isValid() || !d->image || d->image->isNull())
        return;
    const QRect target = centered(fittedSize(option->rect.size(), displayRatio()), option->rect);
    const QRect source = centered(sourceSize(option->rect.size()), d->image->rect());
    if (!target.isValid() || !source.isValid())
        return;
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->drawImage(target, *d->image, source);
}

#include "moc_NuvoBasicImageWidget.cpp"
