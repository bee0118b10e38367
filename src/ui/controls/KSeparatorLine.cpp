/*
 * Draws a line as a filled rectangle inside the widget's margins. Each resize fixes the widget's
 * thickness and recalculates the rectangle, which painting then fills with the theme's brush or
 * the line's own.
 */
#include "ui/controls/KSeparatorLine.h"

#include "ui/draw/DesignPixels.h"

#include <QPainter>
#include <QVariant>

KSeparatorLine::KSeparatorLine(QWidget* parent, Qt::Orientation orientation)
    : QWidget(parent)
    , m_lineWidth(scaled(1))
    , m_orientation(orientation)
{}

KSeparatorLine::~KSeparatorLine() = default;

int KSeparatorLine::lineWidth() const
{
    return m_lineWidth;
}

// Takes screen pixels as they are, while the constructor scales its default of one design pixel.
void KSeparatorLine::setLineWidth(int width)
{
    m_lineWidth = width;
}

QMargins KSeparatorLine::margin() const
{
    return m_margin;
}

void KSeparatorLine::setMargin(const QMargins& margin)
{
    m_margin = margin;
}

Qt::Orientation KSeparatorLine::getOrientation() const
{
    return m_orientation;
}

void KSeparatorLine::setOrientation(Qt::Orientation orientation)
{
    if (orientation == m_orientation)
        return;
    m_orientation = orientation;
    // The former thickness is now the length, which must not be fixed.
    setMinimumSize(0, 0);
    setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
}

void KSeparatorLine::setLineColor(const QColor& color)
{
    setLineBrush(color);
}

void KSeparatorLine::setLineBrush(const QBrush& brush)
{
    m_lineBrush = brush;
    update();
}

void KSeparatorLine::resizeEvent(QResizeEvent* event)
{
    updateLineRect();
    QWidget::resizeEvent(event);
}

void KSeparatorLine::updateLineRect()
{
    // This may resize the widget and so run the method again, but setting the same thickness twice
    // has no effect. A line of 1 with margins of 4 above and below makes a height of 9, with the
    // line at y = 4.
    if (m_orientation == Qt::Vertical)
        setFixedWidth(m_lineWidth + m_margin.left() + m_margin.right());
    else
        setFixedHeight(m_lineWidth + m_margin.top() + m_margin.bottom());
    m_lineRect = rect() - m_margin;
}

void KSeparatorLine::paintEvent(QPaintEvent*)
{
    const QVariant givenClass = property("themeClassName");
    const QString themeClass = givenClass.isValid() ? givenClass.toString() : metaObject()->className();
    // The theme writes to a copy, so the widget's own brush is kept.
    QBrush brush = m_lineBrush;
    KDrawHelper::getBrushFromTheme(themeClass, QStringLiteral("separator"), brush);
    QPainter(this).fillRect(m_lineRect, brush);
}

#include "moc_KSeparatorLine.cpp"
