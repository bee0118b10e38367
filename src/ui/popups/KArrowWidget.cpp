/*
 * Shows a widget in a bubble whose area consists, from the outside inwards, of a strip for the
 * shadow, room for the arrow on one side, and the body. edgeOf() describes a side by a start and
 * two directions, so the same calculation makes the arrow for all four. getDrawPath() supplies the
 * body for both painting and the mask. Set the shadow's width before calling setCenterWidget() or
 * setArrowDirection(), because these renew the layout's margins and setShadowWidth() doesn't.
 */
#include "ui/popups/KArrowWidget.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"
#include "ui/windows/WindowShape.h"

#include <QEvent>
#include <QGraphicsDropShadowEffect>
#include <QHBoxLayout>
#include <QPainter>

namespace {

constexpr int BlurRadius = 15;
// In design pixels, for the border and the mask. The background asks the theme for its own radius.
constexpr int BodyRadius = 3;

// An edge of the bubble: its start, the direction along it and the direction outwards.
struct Edge
{
    QPoint start, along, outwards;

    // Returns foot, tip and foot, in this order, on which paintEvent() relies. For an arrow
    // upwards with the start (0, 20), the offset 40 and the size 10 x 8, these are (40, 20), (45,
    // 12) and (50, 20).
    QPolygon arrow(int offset, const QSize& size) const
    {
        const QPoint foot = start + along * offset;
        return QPolygon({foot, foot + along * (size.width() / 2) + outwards * size.height(),
                         foot + along * size.width()});
    }
};

// The direction along the edge is downwards or to the right, so offsets count from the top or the
// left on all sides.
Edge edgeOf(KArrowWidget::ArrowDirection direction, const QRect& rect)
{
    switch (direction) {
    case KArrowWidget::ArrowLeft:
        return {rect.topLeft(), {0, 1}, {-1, 0}};
    case KArrowWidget::ArrowRight:
        return {rect.topRight(), {0, 1}, {1, 0}};
    case KArrowWidget::ArrowDown:
        return {rect.bottomLeft(), {1, 0}, {0, 1}};
    default:
        return {rect.topLeft(), {1, 0}, {0, -1}};
    }
}

// Returns margins with the length on the arrow's side and 0 on the others.
QMargins onArrowSide(KArrowWidget::ArrowDirection direction, int length)
{
    return QMargins(direction == KArrowWidget::ArrowLeft ? length : 0,
                    direction == KArrowWidget::ArrowUp ? length : 0,
                    direction == KArrowWidget::ArrowRight ? length : 0,
                    direction == KArrowWidget::ArrowDown ? length : 0);
}

} // namespace

KArrowWidget::KArrowWidget(QWidget* parent, Qt::WindowFlags flags)
    : QWidget(parent, flags | Qt::NoDropShadowWindowHint)
    , m_arrowSize(Scaling::dpiScaledSize(10, 8))
    , m_startOffset(scaled(40))
{
    // Without it, the shadow and the round corners would lie on an opaque rectangle.
    setAttribute(Qt::WA_TranslucentBackground);
    // Takes the place of the system's shadow, which the window flag above turns off. The effect
    // follows the painted pixels, so the arrow has a shadow as well. The widget owns it from
    // setGraphicsEffect() on.
    auto* const shadow = new QGraphicsDropShadowEffect(this);
    shadow->setOffset(0, 0);
    shadow->setColor(Qt::gray);
    shadow->setBlurRadius(m_shadowWidth);
    setGraphicsEffect(shadow);
}

int KArrowWidget::getBlurRadius() const
{
    return scaled(BlurRadius);
}

void KArrowWidget::setArrowDirection(ArrowDirection direction)
{
    m_direction = direction;
    refreshContentMargine();
}

void KArrowWidget::setBackgroundColor(const QColor& color)
{
    m_background = color;
    update();
}

void KArrowWidget::setBorderColor(const QColor& color)
{
    m_border = color;
    update();
}

void KArrowWidget::setShadowEffectColor(const QColor& color)
{
    // Null if someone has removed the effect or set one of another kind.
    if (auto* const shadow = qobject_cast<QGraphicsDropShadowEffect*>(graphicsEffect()))
        shadow->setColor(color);
    update();
}

// Call this only once, because Qt refuses a second layout for the same widget. The layout makes
// the given widget a child of the bubble.
void KArrowWidget::setCenterWidget(QWidget* widget)
{
    auto* const layout = new QHBoxLayout(this);
    layout->setSpacing(0);
    layout->addWidget(widget);
    refreshContentMargine();
}

void KArrowWidget::refreshContentMargine()
{
    constexpr int arrowRoom = 8;
    // The direction can be set before there is a content. setCenterWidget() then applies the
    // margins.
    if (!layout())
        return;
    // With the default shadow of 15 and the arrow at the top, the margins are 23 at the top and 15
    // on the other sides, before scaling.
    const QMargins shadow(m_shadowWidth, m_shadowWidth, m_shadowWidth, m_shadowWidth);
    layout()->setContentsMargins(Scaling::dpiScaledMargins(shadow + onArrowSide(m_direction, arrowRoom)));
}

void KArrowWidget::getDrawPath(QPolygon& polygon, QRect& rect) const
{
    const int shadow = scaled(m_shadowWidth);
    // Without scaling, a widget of 200 x 100 with the default shadow and an arrow of height 8 at
    // the top has its body at (15, 23) with the size 170 x 62.
    rect = this->rect().adjusted(shadow, shadow, -shadow, -shadow) -
           onArrowSide(m_direction, m_arrowSize.height());
    // The arrow's offset starts at the widget's edge, not at the body's.
    Edge edge = edgeOf(m_direction, QRect(rect.topLeft(), rect.size() + QSize(1, 1)));
    // Clears only the coordinate along the edge and keeps the one across it. The rectangle above
    // is one pixel larger because QRect's right and bottom are its last pixels, not the border
    // behind them.
    edge.start = QPoint(edge.along.x() ? 0 : edge.start.x(), edge.along.y() ? 0 : edge.start.y());
    polygon += edge.arrow(m_startOffset, m_arrowSize);
}

void KArrowWidget::paintEvent(QPaintEvent* event)
{
    // Only the body is of use here. The painted arrow stands on the inner rectangle, and its
    // offset counts from that one's corner.
    QPolygon unused;
    QRect outer;
    getDrawPath(unused, outer);
    const int line = scaled(1);
    const QRect inner = outer.adjusted(line, line, -line, -line);
    const int radius = scaledHint(metaObject()->className(), "borderRadius", 2);
    const Edge edge = edgeOf(m_direction, inner);
    const QPolygon arrow = edge.arrow(m_startOffset, m_arrowSize);

    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    // Fills the whole body. The background then covers the inner rectangle, which leaves a ring as
    // wide as the line.
    if (m_border.isValid())
        painter.fillPath(KDrawHelper::getBoundPath(outer, scaled(BodyRadius), KDrawHelper::AllCorners),
                         m_border);
    if (m_background.isValid()) {
        painter.fillPath(KDrawHelper::getBoundPath(inner, radius, KDrawHelper::AllCorners), m_background);
        painter.setPen(Qt::NoPen);
        painter.setBrush(m_background);
        painter.drawPolygon(arrow);
    }
    // Outlines only the two sides that meet in the tip. A line along the foot would separate the
    // arrow from the body.
    if (m_border.isValid()) {
        painter.setPen(QPen(m_border, line, Qt::SolidLine, Qt::SquareCap, Qt::RoundJoin));
        // At the left and right, the lines start one line width further out, for example at x = 23
        // if the inner rectangle starts at 24.
        const QPoint outside = edge.along.y() ? edge.outwards * line : QPoint();
        painter.drawLine(arrow[0] + outside, arrow[1]);
        painter.drawLine(arrow[2] + outside, arrow[1]);
    }
    QWidget::paintEvent(event);
}

// Cuts the bubble to its outline if there is no compositing manager, because translucent pixels would be
// black.
void KArrowWidget::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    // A bubble inside another window keeps its shadow, as only windows of their own depend on
    // compositing. The state is read on each resize, so a change takes effect with the next one.
    const bool hasShadow = !isWindow() || platform::Compositing::isActive();
    if (graphicsEffect())
        graphicsEffect()->setEnabled(hasShadow); // the effect would also paint beside the outline
    if (hasShadow) {
        // Removes the outline of an earlier resize without compositing, which would cut off the
        // shadow.
        clearMask();
        return;
    }
    QPolygon unused;
    QRect body;
    getDrawPath(unused, body);
    setMask(roundedRegion(body, scaled(BodyRadius)) +
            edgeOf(m_direction, body).arrow(m_startOffset, m_arrowSize));
}

bool KArrowWidget::event(QEvent* event)
{
    // A popup also receives presses outside its area, so a click elsewhere closes it. A press
    // inside does the same if no child accepts it.
    const bool hides = event->type() == QEvent::FocusOut || event->type() == QEvent::WindowDeactivate ||
                       event->type() == QEvent::MouseButtonPress;
    if (hides && isVisible())
        hide();
    return QWidget::event(event);
}

#include "moc_KArrowWidget.cpp"
