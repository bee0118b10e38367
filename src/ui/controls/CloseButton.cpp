/*
 * Paints a push button as a cross, on the theme's face if there is one and otherwise as an icon
 * for the current state. Enter and leave events record whether the pointer is over the button, and
 * Qt supplies the pressed and enabled states.
 */
#include "ui/controls/CloseButton.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/StandardFaces.h"

#include <QPainter>
#include <QStyleOption>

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
    // Disabled outranks the other states. The pressed icon also needs the pointer over the button,
    // so one held down with the Space key alone keeps the normal icon.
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
    QStyleOption option;
    option.initFrom(this);
    option.state.setFlag(QStyle::State_Sunken, isDown());
    // The focus is removed from the option because the ring is painted separately below, for the
    // face and the icons alike.
    option.state &= ~QStyle::State_HasFocus;
    const QString themeClass = QStringLiteral("NuvoCloseButton");
    if (StandardFaces::drawFace(&painter, rect(), themeClass, &option))
        StandardFaces::drawMark(&painter, StyleMark::Cross, rect(),
                                StandardFaces::color(themeClass, QStringLiteral("text"), &option));
    else
        currentIcon().paint(&painter, rect());
    if (hasFocus()) {
        painter.setPen(QPen(KDrawHelper::getColorFromTheme("CommonThemePalette", "zq-color-public-hover",
                                                           QColor(65, 127, 249)),
                            2));
        // The pen is 2 wide and centred on its path, so an inset of 1 keeps the ring inside: at a
        // width of 30, the path runs from 1 to 29 and the stroke from 0 to 30.
        painter.drawRoundedRect(QRectF(rect()).adjusted(1, 1, -1, -1), 4, 4);
    }
}

#include "moc_CloseButton.cpp"
