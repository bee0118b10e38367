/*
 * Paints one menu row and reports its size. Painting depends on whether isCurrent() reports the
 * row as the current one, on whether the focus is shown, and on the flag that
 * updateSubMenuVisibleFlag() stores. From these, paintEvent() either draws a focus frame or fills
 * the row with a theme colour.
 */
#include "ui/popups/NuvoSubMenuActionWidget.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/popups/NuvoMenuActionBase.h"

#include <QPainter>

NuvoSubMenuActionWidget::NuvoSubMenuActionWidget(QWidget* parent)
    : MenuRow(parent)
    , m_radius(scaled(2))
{
    setMouseTracking(true);
    setFocusPolicy(Qt::TabFocus);
}

NuvoSubMenuActionWidget::~NuvoSubMenuActionWidget() = default;

void NuvoSubMenuActionWidget::setRadius(int radius)
{
    m_radius = radius;
}

void NuvoSubMenuActionWidget::setAction(QAction* action)
{
    // The pointer is a QPointer, so action() returns null once the action has been destroyed.
    m_action = action;
}

QAction* NuvoSubMenuActionWidget::action() const
{
    return m_action;
}

void NuvoSubMenuActionWidget::updateSubMenuVisibleFlag(bool visible)
{
    m_isSubMenuVisible = visible;
}

QSize NuvoSubMenuActionWidget::sizeHint() const
{
    return sizeOf(this);
}

void NuvoSubMenuActionWidget::paintEvent(QPaintEvent*)
{
    const QString themeClass = KDrawHelper::getObjectThemeClassName(this, metaObject()->className());
    const int horizontal = styleMetric(this, NuvoStyle::PM_MenuItemHPadding);
    const int vertical = styleMetric(this, NuvoStyle::PM_MenuItemVMargin);
    // For example, a padding of 4 and a margin of 2 turn a 200 x 32 row into an area of 192 x 28
    // at (4, 2).
    const QRect area = rect().adjusted(horizontal, vertical, -horizontal, -vertical);
    const bool isHighlighted = isCurrent(this);
    QPainter painter(this);
    // While the submenu is open, the current row gets the hover colour instead of the focus frame.
    if (isHighlighted && isFocusShown() && !m_isSubMenuVisible) {
        drawFocus(&painter, this, area, m_radius, themeClass);
        return;
    }
    const QColor color = isHighlighted
                             ? KDrawHelper::getColorFromTheme(themeClass, "background-hover",
                                                              NuvoMenuActionBase::defaultHoverMaskColor())
                             : KDrawHelper::getColorFromTheme(themeClass, "background", Qt::transparent);
    fill(&painter, area, m_radius, color);
}

#include "moc_NuvoSubMenuActionWidget.cpp"
