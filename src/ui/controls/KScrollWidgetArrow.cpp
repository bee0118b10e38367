/*
 * Implements an auto-repeating arrow button whose length along the strip is fixed and whose look
 * comes from the application's style. The arrow type given at construction is logical: it decides
 * the orientation and the accessible name, while the icon is mirrored in layouts from right to
 * left. Showing can be delayed by a single-shot timer, which an explicit setVisible() cancels.
 * Painting copies the button's state into a style option and hands that to the style.
 */
#include "ui/controls/KScrollWidgetArrow.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionScrollWidgetArrow.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QEvent>
#include <QPainter>

namespace {

constexpr int Delay = 200;
constexpr int IconLength = 16;

} // namespace

KScrollWidgetArrow::KScrollWidgetArrow(QWidget* parent, Qt::ArrowType arrowType)
    : QAbstractButton(parent)
    , m_arrowType(arrowType)
{
    m_delayTimer.setInterval(Delay);
    m_delayTimer.setSingleShot(true);
    connect(&m_delayTimer, &QTimer::timeout, this, &KScrollWidgetArrow::onRespondToDelayShow);
    setAttribute(Qt::WA_Hover);
    setAutoRepeat(true);
    // A click must not take the focus away from the widget that has it.
    setFocusPolicy(Qt::NoFocus);
    if (isVertical())
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    else
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
    setArrowSize(m_arrowSize);
    setIconSize(Scaling::dpiScaledSize(IconLength, IconLength));
    updateIcon();
    setAccessibleName(arrowType == Qt::UpArrow || arrowType == Qt::LeftArrow ? tr("Previous") : tr("Next"));
}

bool KScrollWidgetArrow::isVertical() const
{
    return m_arrowType == Qt::UpArrow || m_arrowType == Qt::DownArrow;
}

Qt::ArrowType KScrollWidgetArrow::arrowType() const
{
    return m_arrowType;
}

void KScrollWidgetArrow::updateIcon()
{
    const bool isMirrored = layoutDirection() == Qt::RightToLeft;
    QStyle::StandardPixmap icon = QStyle::SP_ArrowUp;
    if (m_arrowType == Qt::DownArrow)
        icon = QStyle::SP_ArrowDown;
    else if (m_arrowType == Qt::LeftArrow)
        icon = isMirrored ? QStyle::SP_ArrowRight : QStyle::SP_ArrowLeft;
    else if (m_arrowType == Qt::RightArrow)
        icon = isMirrored ? QStyle::SP_ArrowLeft : QStyle::SP_ArrowRight;
    setIcon(style()->standardIcon(icon, nullptr, this));
}

void KScrollWidgetArrow::changeEvent(QEvent* event)
{
    QAbstractButton::changeEvent(event);
    // The icon was taken from the style for one layout direction, so a change of either makes it
    // stale.
    if (event->type() == QEvent::LayoutDirectionChange || event->type() == QEvent::StyleChange)
        updateIcon();
}

void KScrollWidgetArrow::setArrowSize(int size)
{
    m_arrowSize = size;
    if (isVertical())
        setFixedHeight(size);
    else
        setFixedWidth(size);
}

// Includes the free space, which setArrowSize() leaves out of the widget's fixed length: with a
// size of 15 and a space of 5, the widget is 15 long and this returns 20.
int KScrollWidgetArrow::arrowSize() const
{
    return m_spaceSize + m_arrowSize;
}

void KScrollWidgetArrow::setDefaultArrowSize(int size)
{
    m_defaultArrowSize = size;
    setArrowSize(scaled(size));
}

int KScrollWidgetArrow::defaultArrowSize() const
{
    return m_defaultArrowSize;
}

int KScrollWidgetArrow::spaceSize() const
{
    return m_spaceSize;
}

void KScrollWidgetArrow::setSpaceSize(int size)
{
    m_spaceSize = size;
}

void KScrollWidgetArrow::setRoundFlags(int flags)
{
    m_roundFlags = flags;
    update();
}

bool KScrollWidgetArrow::transparentMode() const
{
    return m_transparentMode;
}

void KScrollWidgetArrow::setTransparentMode(bool transparent)
{
    if (transparent == m_transparentMode)
        return;
    m_transparentMode = transparent;
    update();
}

void KScrollWidgetArrow::setVisible(bool visible)
{
    // A pending delayShow() would otherwise show the arrow again after it has been hidden.
    m_delayTimer.stop();
    QAbstractButton::setVisible(visible);
}

void KScrollWidgetArrow::delayShow()
{
    // Starting a running timer restarts it: calls at 0 ms and 150 ms show the arrow at 350 ms.
    m_delayTimer.start();
}

void KScrollWidgetArrow::onRespondToDelayShow()
{
    QAbstractButton::setVisible(true);
}

void KScrollWidgetArrow::hideEvent(QHideEvent* event)
{
    // Hiding the arrow while the mouse holds it down must end the press, and the auto-repeat with
    // it.
    setDown(false);
    QAbstractButton::hideEvent(event);
}

void KScrollWidgetArrow::paintEvent(QPaintEvent*)
{
    if (m_transparentMode)
        return;
    KStyleOptionScrollWidgetArrow option;
    // initFrom() overwrites the state, so the button's own flags have to be set after it.
    option.initFrom(this);
    option.state |= QStyle::State_AutoRaise;
    option.state.setFlag(QStyle::State_On, isChecked());
    option.state.setFlag(QStyle::State_Sunken, isDown());
    option.state.setFlag(QStyle::State_Raised, !isChecked() && !isDown());
    option.icon = icon();
    option.iconSize = iconSize();
    option.arrowType = m_arrowType;
    option.roundFlags = m_roundFlags;
    QPainter painter(this);
    style()->drawControl(NuvoStyle::CE_ScrollWidgetArrow, &option, &painter, this);
}

#include "moc_KScrollWidgetArrow.cpp"
