/*
 * Paints the inherited icon while either of two flags is set and nothing otherwise. The setters
 * only request a repaint, so switching never starts a new layout.
 */
#include "ui/popups/NuvoMenuActionIconWidget.h"

NuvoMenuActionIconWidget::NuvoMenuActionIconWidget(QWidget* parent)
    : NuvoIconWidget(parent)
{}

NuvoMenuActionIconWidget::~NuvoMenuActionIconWidget() = default;

void NuvoMenuActionIconWidget::setOn(bool on)
{
    m_isOn = on;
    update();
}

void NuvoMenuActionIconWidget::setForced(bool forced)
{
    m_isForced = forced;
    update();
}

void NuvoMenuActionIconWidget::paintEvent(QPaintEvent* event)
{
    if (m_isOn || m_isForced)
        NuvoIconWidget::paintEvent(event);
}

#include "moc_NuvoMenuActionIconWidget.cpp"
