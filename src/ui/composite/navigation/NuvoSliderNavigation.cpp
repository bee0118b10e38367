/*
 * Creates tabs and keeps the visibility of their bottom bar the same throughout the navigation.
 * The value is stored here, passed on to existing tabs when it changes and given to new ones in
 * initButton().
 */
#include "ui/composite/navigation/NuvoSliderNavigation.h"

#include "ui/composite/navigation/NuvoSliderNavigationItem.h"
#include "ui/draw/DesignPixels.h"

NuvoSliderNavigation::NuvoSliderNavigation(QWidget* parent)
    : NuvoButtonGroup(parent)
{
    setSpacing(scaled(20));
}

NuvoSliderNavigation::~NuvoSliderNavigation() = default;

bool NuvoSliderNavigation::isBottomSliderVisible() const
{
    return m_isBottomSliderVisible;
}

void NuvoSliderNavigation::setBottomSliderVisible(bool visible)
{
    m_isBottomSliderVisible = visible;
    // Only direct children are tabs of this navigation. Tabs of a navigation nested deeper keep
    // their own setting.
    for (auto* const item : findChildren<NuvoSliderNavigationItem*>(QString(), Qt::FindDirectChildrenOnly))
        item->setBottomSliderVisible(visible);
}

NuvoButtonGroupItem* NuvoSliderNavigation::createButton()
{
    return new NuvoSliderNavigationItem(this);
}

NuvoButtonGroupItem* NuvoSliderNavigation::initButton()
{
    NuvoButtonGroupItem* const item = NuvoButtonGroup::initButton();
    // An item of another class is returned unchanged.
    if (auto* const sliderItem = qobject_cast<NuvoSliderNavigationItem*>(item))
        sliderItem->setBottomSliderVisible(m_isBottomSliderVisible);
    return item;
}

#include "moc_NuvoSliderNavigation.cpp"
