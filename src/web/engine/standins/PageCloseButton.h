/*
 * Builds an icon button in the skin's style without a parent, so the caller must put it in a
 * layout or otherwise own it, and connect its click.
 */
#pragma once

#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

// Creates the close button for the corner of a page that replaces a web page.
inline NuvoButton* createPageCloseButton()
{
    auto* const button = new NuvoButton;
    const QSize iconSize = Scaling::dpiScaledSize(16, 16);
    button->setSizeType(NuvoThemeSupports::ST_Custom);
    button->applyThemeClass("NuvoCloseButton");
    button->setIconSize(iconSize);
    button->setIcon(KDrawHelper::loadIcon("dialogbox_close_m_16;dialogbox_close_m_16_hover;"
                                          "dialogbox_close_m_16_click;dialogbox_close_m_16_disable"));
    button->setContentsMargins(0, 0, 0, 0);
    // The button is 16 + 8 = 24 design pixels wide and high, larger than its icon, which makes it
    // easier to hit.
    button->setFixedSize(iconSize + Scaling::dpiScaledSize(8, 8));
    button->setAccessibleName(QObject::tr("Close"));
    return button;
}
