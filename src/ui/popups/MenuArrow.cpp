#include "ui/popups/MenuArrow.h"

#include "ui/draw/kuiopt.h"

#include <QPainter>

MenuArrow::~MenuArrow() = default;

void MenuArrow::paintEvent(QPaintEvent* event)
{
    if (!isRightToLeft()) {
        NuvoIconWidget::paintEvent(event);
        return;
    }
    QPainter painter(this);
    painter.translate(width(), 0);
    painter.scale(-1, 1);
    icon().paint(&painter, kuiopt::calcCenterRect(rect(), adaptedIconSize()), Qt::AlignCenter,
                 actualIconMode());
}
