#include "ui/windows/KFrameDialog.h"

KFrameDialog::KFrameDialog(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags)
{}

void KFrameDialog::setVisible(bool visible)
{
    // Place the dialog before its native window exists. Otherwise, Qt wouldn't track its position.
    const bool isPlaced =
        visible && !isVisible() && windowFlags() & Qt::FramelessWindowHint && !testAttribute(Qt::WA_Moved);
    if (isPlaced)
        adjustPosition(parentWidget());
    QDialog::setVisible(visible);
    // Next time, the parent may be elsewhere.
    if (isPlaced)
        setAttribute(Qt::WA_Moved, false);
}

#include "moc_KFrameDialog.cpp"
