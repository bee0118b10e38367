/*
 * Gives the item translucent fallback colours if it has no theme class name, and picks its margins
 * by whether it shows an icon alone.
 */
#include "ui/composite/navigation/NuvoVerticalNavigationItem.h"

#include "ui/draw/Scaling.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

NuvoVerticalNavigationItem::NuvoVerticalNavigationItem(QWidget* parent)
    : NuvoButtonGroupItem(parent)
{
    applyThemeClass(QStringLiteral("NuvoVerticalNavigationItem"));
    if (getThemeClassName().isEmpty()) {
        QPalette palette = this->palette();
        // This sets every colour group, so the stronger Active colour must follow it. The alpha is
        // about 5% here and 10% there.
        palette.setColor(QPalette::Window, QColor(13, 13, 13, 13));
        palette.setColor(QPalette::Active, QPalette::Window, QColor(13, 13, 13, 26));
        setPalette(palette);
        enforceGeneralStyle(true);
    }
    NuvoVerticalNavigationItem::updateContentsMargins();
}

NuvoVerticalNavigationItem::~NuvoVerticalNavigationItem() = default;

void NuvoVerticalNavigationItem::updateContentsMargins()
{
    if (!hasAutomaticMargins())
        return;
    KStyleOptionLiteButton option;
    initStyleOption(option);
    // An item with neither text nor icon also gets the taller margins.
    if (option.text.isEmpty() && !option.icon.isNull())
        NuvoButtonGroupItem::updateContentsMargins();
    else
        QWidget::setContentsMargins(Scaling::dpiScaledMargins(4, 10, 4, 4));
}

#include "moc_NuvoVerticalNavigationItem.cpp"
