/*
 * Paints a tab and the short bar at its bottom edge. The bar appears if the tab is checked or
 * under the mouse, its width depends on the content, and its color comes from the theme or from
 * fallbacks. initStyleOption() removes states that belong to the arrow, and this decides whether
 * and in which color the bar is drawn later.
 */
#include "ui/composite/navigation/NuvoSliderNavigationItem.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

#include <QPainter>

using namespace KDrawHelper;

namespace {

const QColor UsualMark(0x24, 0x53, 0xDE);

// Returns one of the style's sizes that have only numbers.
int sliderMetric(const QWidget* widget, int number)
{
    return styleMetric(widget, QStyle::PixelMetric(QStyle::PM_CustomBase + number));
}

} // namespace

NuvoSliderNavigationItem::NuvoSliderNavigationItem(QWidget* parent)
    : NuvoButtonGroupItem(parent)
{
    setTextHighlightSelectFlag(true);
    setUseSplittedStyle(true);
    setArrowSize(presetArrowSize());
    applyThemeClass(QStringLiteral("NuvoSliderNavigationItem"));
    if (getThemeClassName().isEmpty()) {
        QPalette palette = this->palette();
        palette.setColor(QPalette::HighlightedText, UsualMark);
        // Inactive tabs' fallback must come second, because the line before sets all color groups.
        // Alpha 0xE5 is 229 of 255, about 90%.
        palette.setColor(QPalette::Inactive, QPalette::HighlightedText, QColor(13, 13, 13, 0xE5));
        setPalette(palette);
    }
    NuvoSliderNavigationItem::updateContentsMargins();
}

NuvoSliderNavigationItem::~NuvoSliderNavigationItem() = default;

bool NuvoSliderNavigationItem::isBottomSliderVisible() const
{
    return m_isBottomSliderVisible;
}

void NuvoSliderNavigationItem::setBottomSliderVisible(bool visible)
{
    m_isBottomSliderVisible = visible;
    update();
}

int NuvoSliderNavigationItem::actualBottomSliderWidth() const
{
    if (!m_isBottomSliderVisible)
        return 0;
    // A tab that shows only an icon has a width of its own. Tabs with text have one width for a
    // height of 28 scaled pixels and another for other heights.
    if (!isTextVisible() || text().isEmpty())
        return sliderMetric(this, 33);
    return sizeHint().height() == scaled(28) ? sliderMetric(this, 32) : sliderMetric(this, 31);
}

bool NuvoSliderNavigationItem::isBoldWhenChecked() const
{
    return true;
}

// In the split style, the arrow reacts to the mouse instead of the item.
void NuvoSliderNavigationItem::initStyleOption(KStyleOptionLiteButton& option) const
{
    NuvoButtonGroupItem::initStyleOption(option);
    // Without the mouse-over state, an unchecked tab loses its bar while the mouse is on its
    // arrow.
    if (isArrowSymbolHovered())
        option.state &= ~QStyle::State_MouseOver;
    // Pressing the arrow opens no tab, so the item must look neither pressed nor switched on.
    if (isArrowSymbolPressed())
        option.state &= ~(QStyle::State_Sunken | QStyle::State_On);
}

QColor NuvoSliderNavigationItem::sliderColor(const KStyleOptionLiteButton& option) const
{
    if (!isEnabled())
        return getColorFromTheme(option.themeClass, QStringLiteral("text-disable"), getDisabledTextColor());
    // Selected or pressed tabs fall back to the blue mark color and the others to light gray. The
    // theme is asked first, under the class name of the parent widget rather than that of the tab.
    const bool isMarked =
        textHighlightSelectFlag() && option.state & (QStyle::State_Selected | QStyle::State_Sunken);
    return getColorFromTheme(getObjectThemeClassName(parentWidget()),
                             attachPropState(QStringLiteral("slider-border"), &option),
                             isMarked ? UsualMark : QColor(0xDB, 0xDB, 0xDB));
}

void NuvoSliderNavigationItem::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                              const QRect& rect) const
{
    if (!painter || !option)
        return;
    // Calls NuvoButton directly, which bypasses an override in NuvoButtonGroupItem.
    NuvoButton::drawBackground(painter, option, rect);
    if (!m_isBottomSliderVisible || !(isChecked() || option->state & QStyle::State_MouseOver))
        return;
    const QColor color = sliderColor(*option);
    if (!color.isValid())
        return;
    QRect bar(0, 0, actualBottomSliderWidth(), sliderMetric(this, 30));
    // moveCenter() also sets the vertical position, so moveBottom() must follow it to bring the
    // bar down to the edge.
    bar.moveCenter(rect.center());
    bar.moveBottom(rect.bottom());
    fillRoundedRect(painter, bar, sliderMetric(this, 34), color);
}

QSize NuvoSliderNavigationItem::presetArrowSize() const
{
    return Scaling::dpiScaledSize(16, 16);
}

void NuvoSliderNavigationItem::updateContentsMargins()
{
    if (!hasAutomaticMargins())
        return;
    KStyleOptionLiteButton option;
    initStyleOption(option);
    // Only an icon without text and arrow gets margins at its sides. Other tabs have none there,
    // as the navigation's spacing separates them.
    const bool isIconAlone =
        !option.icon.isNull() && option.text.isEmpty() && option.arrowType == Qt::NoArrow;
    const int vertical = sizeType() == NuvoThemeSupports::ST_Small ? 4 : 5;
    QWidget::setContentsMargins(isIconAlone ? Scaling::dpiScaledMargins(12, 6, 12, 6)
                                            : Scaling::dpiScaledMargins(0, vertical, 0, vertical));
}

#include "moc_NuvoSliderNavigationItem.cpp"
