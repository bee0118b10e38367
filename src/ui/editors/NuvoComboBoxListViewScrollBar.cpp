/*
 * Looks for the popup among the ancestors of the bar and takes the box from the popup's parent, in
 * order to use their theme and keep off the popup's border. Both must be in place at construction:
 * without a box, the bar neither sets a theme class nor follows later changes.
 */
#include "ui/editors/NuvoComboBoxListViewScrollBar.h"

#include "ui/draw/DesignPixels.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoComboBoxPopup.h"

NuvoComboBoxListViewScrollBar::NuvoComboBoxListViewScrollBar(QWidget* parent)
    : NuvoScrollBar(parent)
{
    setAutoFillBackground(false);
    setSubLineButtonVisible(false);
    setAddLineButtonVisible(false);
    const auto* const box = popup() ? qobject_cast<const NuvoComboBox*>(popup()->parentWidget()) : nullptr;
    if (!box)
        return;
    connect(box->getThemeSupports(), &NuvoThemeSupports::themeClassChanged, this,
            [this] { updateThemeClass(); });
    updateThemeClass();
}

NuvoComboBoxPopup* NuvoComboBoxListViewScrollBar::popup() const
{
    // The result is kept, but the pointer clears itself when the popup is deleted, and a search
    // that found nothing is repeated at the next call.
    for (QWidget* widget = parentWidget(); !m_popup && widget; widget = widget->parentWidget())
        m_popup = qobject_cast<NuvoComboBoxPopup*>(widget);
    return m_popup;
}

void NuvoComboBoxListViewScrollBar::updateThemeClass()
{
    const NuvoComboBoxPopup* const popup = this->popup();
    const auto* const box = popup ? qobject_cast<const NuvoComboBox*>(popup->parentWidget()) : nullptr;
    if (box)
        setThemeClassName(NuvoComboBox::resolvePartThemeClass(box, QStringLiteral("_Popup_ScrollBar"),
                                                              popup->themeSupports()->getCleanSurfaceFlag()));
}

QRect NuvoComboBoxListViewScrollBar::actualRect(const QRect& rect)
{
    const NuvoComboBoxPopup* const popup = this->popup();
    const int border =
        scaledHint(popup ? popup->themeClassName() : QString(), QStringLiteral("borderWidth"), 1);
    if (orientation() == Qt::Horizontal)
        return rect.translated(0, -border);
    // Moves the bar inwards without resizing it: with a border of 1, x = 190 becomes 189. From
    // right to left the bar moves the other way.
    return rect.translated(layoutDirection() == Qt::RightToLeft ? border : -border, 0);
}
