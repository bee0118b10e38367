/*
 * Implements one level of a tree. Each NuvoTreeNavigation holds the items of its level and hands
 * that level to the items it creates.
 */
#include "ui/composite/navigation/NuvoTreeNavigation.h"

#include "ui/composite/navigation/NuvoTreeNavigationItem.h"
#include "ui/draw/DesignPixels.h"

NuvoTreeNavigation::NuvoTreeNavigation(QWidget* parent, int level)
    : NuvoButtonGroup(parent)
    , m_level(level)
{
    setAutoFillBackground(false);
    setSizePolicy(QSizePolicy::Expanding, sizePolicy().verticalPolicy());
    setOrientation(Qt::Vertical);
    setSpacing(scaled(4));
    setSizeType(NuvoThemeSupports::ST_Large);
}

NuvoTreeNavigation::~NuvoTreeNavigation() = default;

int NuvoTreeNavigation::level() const
{
    return m_level;
}

QSize NuvoTreeNavigation::sizeHint() const
{
    // An empty navigation asks for no space, so that its margins leave no gap.
    return count() > 0 ? NuvoButtonGroup::sizeHint() : QSize(0, 0);
}

NuvoButtonGroupItem* NuvoTreeNavigation::createButton()
{
    setFullWidth();
    // Creating a first sub-item makes the parent item show its branch mark. The outermost
    // navigation usually has no such parent.
    if (auto* const owner = qobject_cast<NuvoTreeNavigationItem*>(parentWidget()))
        owner->setBranchIconVisible(true);
    return new NuvoTreeNavigationItem(this, m_level);
}

#include "moc_NuvoTreeNavigation.cpp"
