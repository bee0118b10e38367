#include "filedialog/controls/KTooltipCtrl.h"

KTooltipCtrl::KTooltipCtrl(QWidget* anchor)
    : NuvoToolTip(anchor)
{}

void KTooltipCtrl::showTip(const QString& text, const QString& title)
{
    if (text.isEmpty()) {
        hide();
        return;
    }
    if (!title.isEmpty())
        setTitle(title);
    setDefaultText(text);
    popup(anchorWidget());
}

#include "moc_KTooltipCtrl.cpp"
