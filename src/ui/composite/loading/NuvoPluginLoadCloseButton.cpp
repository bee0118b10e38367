/*
 * Draws a close button as one icon, chosen from its state at each repaint. Entering and leaving
 * with the mouse only ask for a repaint, and paintEvent then reads the state itself.
 */
#include "ui/composite/loading/NuvoPluginLoadCloseButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QPainter>

NuvoPluginLoadCloseButton::NuvoPluginLoadCloseButton(QWidget* parent)
    : QAbstractButton(parent)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setFocusPolicy(Qt::NoFocus);
    setAccessibleName(tr("Close"));
}

NuvoPluginLoadCloseButton::~NuvoPluginLoadCloseButton() = default;

QSize NuvoPluginLoadCloseButton::sizeHint() const
{
    return QSize(scaled(16), scaled(16));
}

void NuvoPluginLoadCloseButton::enterEvent(QEvent* event)
{
    // The icon depends on underMouse, so without this repaint the hover icon could appear late.
    update();
    QAbstractButton::enterEvent(event);
}

void NuvoPluginLoadCloseButton::leaveEvent(QEvent* event)
{
    update();
    QAbstractButton::leaveEvent(event);
}

void NuvoPluginLoadCloseButton::paintEvent(QPaintEvent* /*event*/)
{
    QString name = QStringLiteral("dialogbox_close_s_16");
    // The order matters: a pressed button is usually under the mouse too, so isDown is tested
    // before underMouse. Pressing gives "dialogbox_close_s_16_click".
    if (!isEnabled())
        name += "_disable";
    else if (isDown())
        name += "_click";
    else if (underMouse())
        name += "_hover";
    QPainter painter(this);
    painter.drawPixmap(rect(), KDrawHelper::loadIcon(name, this).pixmap(sizeHint()));
}

#include "moc_NuvoPluginLoadCloseButton.cpp"
