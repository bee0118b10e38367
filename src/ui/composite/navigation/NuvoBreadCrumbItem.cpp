/*
 * Gives an item the breadcrumb's margins and theme prefix, and makes the checked one bold through
 * isBoldWhenChecked().
 */
#include "ui/composite/navigation/NuvoBreadCrumbItem.h"

#include "ui/draw/DesignPixels.h"

NuvoBreadCrumbItem::NuvoBreadCrumbItem(QWidget* parent)
    : NuvoButtonGroupItem(parent)
{
    setContentsMargins(Scaling::dpiScaledMargins(4, 5, 4, 5)); // space for the focus ring
    setTextHighlightSelectFlag(true);
    getThemeSupports()->setThemePropertyPrefix(QStringLiteral("crumb-"));
    // Tested only during construction, so a theme class applied later doesn't undo this colour
    // here.
    if (getThemeClassName().isEmpty()) {
        QPalette palette = this->palette();
        palette.setColor(QPalette::HighlightedText, QColor(0x24, 0x53, 0xDE));
        setPalette(palette);
    }
}

NuvoBreadCrumbItem::~NuvoBreadCrumbItem() = default;

bool NuvoBreadCrumbItem::isBoldWhenChecked() const
{
    return true;
}

#include "moc_NuvoBreadCrumbItem.cpp"
