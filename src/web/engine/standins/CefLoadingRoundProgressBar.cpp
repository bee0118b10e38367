#include "web/engine/standins/CefLoadingRoundProgressBar.h"

#include <QPainter>
#include <QPainterPath>

CefLoadingRoundProgressBar::CefLoadingRoundProgressBar(QWidget* parent)
    : QProgressBar(parent)
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
}

void CefLoadingRoundProgressBar::setLineWidth(int width)
{
    m_lineWidth = width;
    update();
}

void CefLoadingRoundProgressBar::setAngles(int start, int span)
{
    m_startAngle = start;
    m_spanAngle = span;
    update();
}

void CefLoadingRoundProgressBar::setColors(const QColor& track, const QColor& arc)
{
    m_trackColor = track;
    m_arcColor = arc;
    update();
}

double CefLoadingRoundProgressBar::fraction() const
{
    return value() <= minimum() || maximum() == 0 ? 0.0 : double(value()) / maximum();
}

QString CefLoadingRoundProgressBar::text() const
{
    return QString::number(fraction() * 100, 'f', 0) + '%';
}

void CefLoadingRoundProgressBar::paintEvent(QPaintEvent*)
{
    const int half = qMin(width(), height()) / 2 - 1;
    const QPoint center = rect().center();
    const int inset = m_lineWidth / 2;
    const QRect box(center - QPoint(half, half), QSize(2 * half, 2 * half));
    const QRect arcBox = box.adjusted(inset, inset, -inset, -inset);

    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const auto drawArc = [&](const QColor& color, int span) {
        QPainterPath arc;
        arc.arcMoveTo(arcBox, m_startAngle);
        arc.arcTo(arcBox, m_startAngle, span);
        painter.strokePath(arc, QPen(color, m_lineWidth, Qt::SolidLine, Qt::RoundCap));
    };
    drawArc(m_trackColor, m_spanAngle);
    if (const int span = int(m_spanAngle * fraction()))
        drawArc(m_arcColor, span);

    if (isTextVisible()) {
        const QFontMetrics metrics(font());
        const QPoint middle = box.center();
        painter.setPen(palette().color(QPalette::WindowText));
        painter.drawText(middle.x() - metrics.horizontalAdvance(text()) / 2,
                         middle.y() + metrics.height() / 4, text());
    }
}

#include "moc_CefLoadingRoundProgressBar.cpp"
