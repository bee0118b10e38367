/*
 * Implements a button inside a menu item that keeps its highlight in a flag of its own. Enter,
 * leave and show events set or clear the flag, and initStyleOption() combines it with focus and
 * mouse state for drawing. follow() copies the state of an action into the button. Keys that the
 * button ignores travel on to its parent widget.
 */
#include "ui/popups/NuvoMenuIconButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenu.h"

#include <QAction>
#include <QKeyEvent>
#include <QPointer>
#include <QStyleOptionMenuItem>

#include <qpa/qplatformtheme.h>

NuvoMenuIconButton::NuvoMenuIconButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoButton(parent, sizeType)
{
    setMouseTracking(true);
    setAutoDefault(false); // a dialog behind the menu keeps its default button
}

NuvoMenuIconButton::~NuvoMenuIconButton() = default;

bool NuvoMenuIconButton::isTextVisible() const
{
    return m_isTextVisible;
}

void NuvoMenuIconButton::setTextVisible(bool visible)
{
    // std::exchange() stores the new value and returns the old one, so a repeated call ends here
    // without a new layout.
    if (visible == std::exchange(m_isTextVisible, visible))
        return;
    updateGeometry();
    setToolTip(visible ? QString() : QPlatformTheme::removeMnemonics(text()));
}

bool NuvoMenuIconButton::activeState() const
{
    return m_isActive;
}

void NuvoMenuIconButton::setActiveState(bool active)
{
    if (active == std::exchange(m_isActive, active))
        return;
    // Without this, mouseMoveEvent() would still find underMouse() true after the highlight was
    // taken away, and wouldn't report that the mouse moves over the button again.
    if (!active)
        setAttribute(Qt::WA_UnderMouse, false);
    update();
}

void NuvoMenuIconButton::follow(const QAction* action)
{
    setIcon(action->icon());
    // An empty text stays empty: the action's text only replaces one that was set before.
    if (!text().isEmpty())
        setText(action->text());
    setToolTip(m_isTextVisible ? QString() : QPlatformTheme::removeMnemonics(action->text()));
    setEnabled(action->isEnabled());
    setVisible(action->isVisible());
    setCheckable(action->isCheckable());
    setChecked(action->isChecked());
}

int NuvoMenuIconButton::keyInProgress() const
{
    return m_keyInProgress;
}

void NuvoMenuIconButton::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButton::initStyleOption(option);
    if (!m_isTextVisible)
        option.text.clear();
    option.themeClass = KDrawHelper::getObjectThemeClassName(this, metaObject()->className());
    // The ring needs the focus, the active flag and a mouse that is elsewhere, so hovering alone
    // never shows it.
    option.focusBorder = hasFocus() && m_isActive && !underMouse();
    option.state &= ~QStyle::State_HasFocus; // only the ring shows the focus, as in all items
    if (!KDrawHelper::hasThemeClass(option.themeClass)) {
        option.borderVisible = false;
        option.enforcedGeneralStyle = true;
    }
}

QSize NuvoMenuIconButton::sizeHint() const
{
    const QSize size = NuvoButton::sizeHint();
    QStyleOptionMenuItem option;
    option.initFrom(this);
    const NuvoMenu* const menu = NuvoMenu::relatedMenu(this);
    const int line =
        style()
            ->sizeFromContents(NuvoStyle::CT_MenuIconButton, &option, QSize(size.width(), 0), menu)
            .height();
    // The height of a menu line without its vertical margins, but at least that of the icon. With
    // a line of 32, margins of 4 and an icon of 16, it is max(16, 32 - 8) = 24.
    const int height = qMax(iconSize().height(), line - 2 * styleMetric(this, NuvoStyle::PM_MenuItemVMargin));
    if (!m_isTextVisible)
        return QSize(height, height);
    const int textOffset = styleMetric(this, NuvoStyle::PM_MenuTextOffset) +
                           (menu ? menu->property("item-text-offset").toInt() : 0);
    return QSize(size.width() + textOffset + 2 * styleMetric(this, NuvoStyle::PM_MenuItemHPadding), height);
}

// Empty, so that a click doesn't toggle the button by itself.
void NuvoMenuIconButton::nextCheckState() {}

void NuvoMenuIconButton::mouseMoveEvent(QMouseEvent* event)
{
    if (!underMouse()) {
        setAttribute(Qt::WA_UnderMouse);
        Q_EMIT hovered(true);
        update();
    }
    NuvoButton::mouseMoveEvent(event);
}

// Ignores Space, because the menu handles the keys that a button ignores.
void NuvoMenuIconButton::keyPressEvent(QKeyEvent* event)
{
    // Handling the key may delete the button, so the guard is tested before the member is written
    // again.
    const QPointer<NuvoMenuIconButton> alive(this);
    m_keyInProgress = event->key();
    if (event->key() == Qt::Key_Space)
        event->ignore();
    else
        NuvoButton::keyPressEvent(event);
    if (alive)
        m_keyInProgress = -1;
}

void NuvoMenuIconButton::keyReleaseEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Space)
        event->ignore();
    else
        NuvoButton::keyReleaseEvent(event);
}

void NuvoMenuIconButton::enterEvent(QEvent* event)
{
    NuvoButton::enterEvent(event);
    // Comes before the signal, so that receivers already find activeState() true.
    setActiveState(true);
    Q_EMIT hovered(false);
}

void NuvoMenuIconButton::leaveEvent(QEvent* event)
{
    setActiveState(false);
    NuvoButton::leaveEvent(event);
}

void NuvoMenuIconButton::showEvent(QShowEvent* event)
{
    setActiveState(false);
    NuvoButton::showEvent(event);
}

#include "moc_NuvoMenuIconButton.cpp"
