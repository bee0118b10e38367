/*
 * Implements two navigations that differ in the item class their createButton() returns and in
 * their size type. Both share NuvoSimpleNavigation, which adds nothing of its own to
 * NuvoButtonGroup here.
 */
#include "ui/composite/navigation/NuvoSimpleNavigation.h"

#include "ui/composite/navigation/NuvoSimpleNavigationItem.h"

NuvoSimpleNavigation::NuvoSimpleNavigation(QWidget* parent)
    : NuvoButtonGroup(parent)
{}

NuvoSimpleNavigation::~NuvoSimpleNavigation() = default;

NuvoContainerNavigation::NuvoContainerNavigation(QWidget* parent)
    : NuvoSimpleNavigation(parent)
{}

NuvoContainerNavigation::~NuvoContainerNavigation() = default;

NuvoButtonGroupItem* NuvoContainerNavigation::createButton()
{
    setFullWidth();
    return new NuvoContainerNavigationItem(this);
}

NuvoGlobalNavigation::NuvoGlobalNavigation(QWidget* parent)
    : NuvoSimpleNavigation(parent)
{
    // Only this navigation changes the size type. NuvoContainerNavigation keeps the one that
    // NuvoButtonGroup starts with.
    setSizeType(NuvoThemeSupports::ST_Large);
}

NuvoGlobalNavigation::~NuvoGlobalNavigation() = default;

NuvoButtonGroupItem* NuvoGlobalNavigation::createButton()
{
    setFullWidth();
    return new NuvoGlobalNavigationItem(this);
}

#include "moc_NuvoSimpleNavigation.cpp"
