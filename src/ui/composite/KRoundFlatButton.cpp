/*
 * Paints a flat push button by hand instead of leaving it to the style. The setters store a
 * background for each state and a corner radius and request a repaint. paintEvent() then picks the
 * colours, where checked takes precedence over hovered.
 */
#include "ui/composite/KRoundFlatButton.h"

#include "ui/draw/kuiopt.h"

#include <QPainter>
#include <QStyleOptionButton>

KRoundFlatButton::KRoundFlatButton(QWidget* parent)
    : QPushButton(parent)
{
    // Makes Qt repaint the button when the mouse enters or leaves. Otherwise the hover colours
    // would appear late.
    setAttribute(Qt::WA_Hover);
}

KRoundFlatButton::~KRoundFlatButton() = default;

void KRoundFlatButton::setBackgroundColor(int stateKey, const QColor& color)
{
    m_backgrounds[stateKey] = color;
    update();
}

void KRoundFlatButton::setRadius(double x, double y)
{
    m_radius = QSizeF(x, y);
    update();
}

void KRoundFlatButton::paintEvent(QPaintEvent* /*event*/)
{
    QStyleOptionButton option;
    initStyleOption(&option);
    const bool isOn = option.state & QStyle::State_On;
    const bool isHovered = option.state & QStyle::State_MouseOver;
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QColor background =
        isOn ? m_backgrounds.value(Checked) : (isHovered ? m_backgrounds.value(Hovered) : QColor());
    // A state without a stored colour yields an invalid one, and nothing is filled.
    if (background.isValid()) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(background);
        painter.drawRoundedRect(rect(), m_radius.width(), m_radius.height());
    }
    painter.setPen(isOn ? QColor(Qt::white) : (isHovered ? QColor(57, 108, 191) : QColor(66, 66, 66)));
    painter.drawText(rect(), Qt::AlignCenter, text());
    icon().paint(&painter, kuiopt::calcCenterRect(rect(), iconSize()), Qt::AlignCenter,
                 isOn || isHovered ? QIcon::Active : QIcon::Normal, QIcon::Off);
    if (hasFocus()) {
        painter.setPen(painter.pen().color());
        painter.setBrush(Qt::NoBrush);
        // Half a pixel inwards, the thin line runs through pixel centres and stays sharp.
        painter.drawRoundedRect(QRectF(rect()).adjusted(0.5, 0.5, -0.5, -0.5), 3, 3);
    }
}

#include "moc_KRoundFlatButton.cpp"
