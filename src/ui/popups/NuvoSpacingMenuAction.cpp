/*
 * Makes a gap in a menu from an empty label of fixed height; without a parent there is no label,
 * and the spacing stays 0.
 */
#include "ui/popups/NuvoSpacingMenuAction.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/StyleMetric.h"

#include <QLabel>

NuvoSpacingMenuAction::NuvoSpacingMenuAction(QWidget* parent, int spacing)
    : NuvoStaticMenuAction(parent)
{
    if (!parent)
        return;
    m_label = new QLabel(parent);
    setSpacing(spacing < 0 ? scaled(12) : spacing);
    setDefaultWidget(m_label, false);
}

NuvoSpacingMenuAction::~NuvoSpacingMenuAction() = default;

unsigned int NuvoSpacingMenuAction::spacing() const
{
    return m_label ? m_label->height() : 0;
}

void NuvoSpacingMenuAction::setSpacing(unsigned int spacing)
{
    // The items' own margins are part of the distance: with a margin of 4, a spacing of 12 gives a
    // height of 8, and 6 gives 0.
    if (m_label)
        m_label->setFixedHeight(
            qMax(0, int(spacing) - 2 * styleMetric(m_label, NuvoStyle::PM_MenuItemVMargin)));
}

#include "moc_NuvoSpacingMenuAction.cpp"
