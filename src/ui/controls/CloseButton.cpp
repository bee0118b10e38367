#include "ui/controls/CloseButton.h"

#include <QPainter>

CloseButton::CloseButton(QWidget* parent)
    : QPushButton(parent)
    , m_normal(":/vuvizi/close_normal.svg")
    , m_hover(":/vuvizi/close_hover.svg")
    , m_pressed(":/vuvizi/close_pressed.svg")
    , m_disable(":/vuvizi/close_disable.svg")
{
    setAccessibleName(tr("Close"));
}

void CloseButton::enterEvent(QEvent* event)
{
    m_isHovered = true;
    QPushButton::enterEvent(event);
}

void CloseButton::leaveEvent(QEvent* event)
{
    m_isHovered = false;
    QPushButton::leaveEvent(event);
}

const QIcon& CloseButton::currentIcon() const
{
    if (!isEnabled())
        return m_disable;
    if (!m_isHovered)
        return m_normal;
    return isDown() ? m_pressed : m_hover;
}

void CloseButton::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    currentIcon().paint(&painter, rect());
    if (hasFocus()) {
        painter.setPen(QPen(QColor(65, 127, 249), 2));
        painter.drawRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), 4, 4);
    }
}

#include "moc_CloseButton.cpp"
