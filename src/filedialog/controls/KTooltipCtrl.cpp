#include "filedialog/controls/KTooltipCtrl.h"

#include "ui/draw/DesignPixels.h"

#include <QEvent>

KTooltipCtrl::KTooltipCtrl(QWidget* anchor)
    : NuvoToolTip(anchor)
{
    // Unlike other tool tips, this one has a button.
    setWindowFlag(Qt::WindowTransparentForInput, false);
    setImmutableRelatedWindow(anchor);
    setPopupDirection(PD_ToBottom);
    anchor->installEventFilter(this);
}

void KTooltipCtrl::showTip(const QString& text, const QString& title)
{
    if (text.isEmpty()) {
        hide();
        return;
    }
    if (!title.isEmpty())
        setTitle(title);
    setDefaultText(text);
    // Call after the text is created, which would cover the button.
    setDefaultCloseBtnVisible(true);
    const int button = scaled(20);
    defaultContentWidget()->setContentsMargins(isRightToLeft() ? button : 0, 0, isRightToLeft() ? 0 : button,
                                               0);
    updateContent();
    invalidateHiddenTimeDetection();
    popup(anchorWidget());
}

// Makes room for a list that opens below the control.
bool KTooltipCtrl::eventFilter(QObject* watched, QEvent* event)
{
    const bool isUsed = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::KeyPress;
    if (isUsed && watched == anchorWidget())
        hide();
    return NuvoToolTip::eventFilter(watched, event);
}

#include "moc_KTooltipCtrl.cpp"
