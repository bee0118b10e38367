/*
 * Sets up a button group that runs from top to bottom and fills it with its own kind of item,
 * parented to the navigation.
 */
#include "ui/composite/navigation/NuvoVerticalNavigation.h"

#include "ui/composite/navigation/NuvoVerticalNavigationItem.h"

NuvoVerticalNavigation::NuvoVerticalNavigation(QWidget* parent)
    : NuvoButtonGroup(parent)
{
    setOrientation(Qt::Vertical);
    applyThemeClass(QStringLiteral("NuvoVerticalNavigation"));
}

NuvoVerticalNavigation::~NuvoVerticalNavigation() = default;

NuvoButtonGroupItem* NuvoVerticalNavigation::createButton()
{
    return new NuvoVerticalNavigationItem(this);
}

#include "moc_NuvoVerticalNavigation.cpp"
