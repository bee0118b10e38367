#include "ui/controls/NuvoProgressGroup.h"

NuvoProgressGroup::NuvoProgressGroup(QWidget* parent)
    : NuvoProgressGroup(parent, Horizontal)
{}

NuvoProgressGroup::NuvoProgressGroup(QWidget* parent, LayoutDirection direction)
    : QWidget(parent)
    , m_layoutDirection(direction)
{}

NuvoProgressGroup::~NuvoProgressGroup() = default;

NuvoProgressGroup::LayoutDirection NuvoProgressGroup::layoutDirection() const
{
    return m_layoutDirection;
}

void NuvoProgressGroup::setLayoutDirection(LayoutDirection direction)
{
    if (direction == m_layoutDirection)
        return;
    m_layoutDirection = direction;
    update();
}

#include "moc_NuvoProgressGroup.cpp"
