/*
 * Sizes a separator line and leaves its look to the style. The orientation and margins determine
 * sizeHint() and are copied into the style option that paintEvent() passes to the style, while the
 * signal tells listeners when the pointer enters or leaves.
 */
#include "ui/controls/NuvoSperatorWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteSeprarator.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QPainter>

NuvoSperatorWidget::NuvoSperatorWidget(QWidget* parent, Qt::Orientation orientation)
    : QWidget(parent)
    , m_margins(Scaling::dpiScaledMargins(3, 2, 3, 2))
    , m_orientation(orientation)
{
    // The fixed direction is across the line. Along it, the hint is just the minimum and the
    // layout may stretch the widget.
    if (orientation == Qt::Horizontal)
        setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Fixed);
    else
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Minimum);
}

NuvoSperatorWidget::~NuvoSperatorWidget() = default;

void NuvoSperatorWidget::setOrientation(Qt::Orientation orientation)
{
    m_orientation = orientation;
}

void NuvoSperatorWidget::setThinMode(bool thin)
{
    m_isThin = thin;
}

QSize NuvoSperatorWidget::sizeHint() const
{
    const int around = m_orientation == Qt::Horizontal ? m_margins.top() + m_margins.bottom()
                                                       : m_margins.left() + m_margins.right();
    // Before scaling, a horizontal line needs 2 + 2 + 2 = 6, or 5 in thin mode. A vertical one
    // needs 2 + 3 + 3 = 8.
    const int side = scaled(m_isThin ? 1 : 2) + around;
    return QSize(side, side);
}

void NuvoSperatorWidget::initStyleOption(KStyleOptionLiteSeprarator* option) const
{
    // Comes before the separator's own fields, so that they are set on top of the general ones.
    option->initFrom(this);
    option->margins = m_margins;
    option->orientation = m_orientation;
}

void NuvoSperatorWidget::enterEvent(QEvent* event)
{
    Q_EMIT hoverStateChanged();
    QWidget::enterEvent(event);
}

void NuvoSperatorWidget::leaveEvent(QEvent* event)
{
    QWidget::leaveEvent(event);
    Q_EMIT hoverStateChanged();
}

void NuvoSperatorWidget::paintEvent(QPaintEvent*)
{
    KStyleOptionLiteSeprarator option;
    initStyleOption(&option);
    QPainter painter(this);
    style()->drawControl(NuvoStyle::CE_NuvoSperatorWidget, &option, &painter, this);
}

#include "moc_NuvoSperatorWidget.cpp"
