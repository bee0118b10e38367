#include "ui/windows/KFrameDialog.h"

KFrameDialog::KFrameDialog(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags)
{}

void KFrameDialog::setVisible(bool visible)
{
    const bool isPlaced = visible && !isVisible() && !testAttribute(Qt::WA_Moved);
    if (isPlaced)
        adjustPosition(parentWidget());
    QDialog::setVisible(visible);
    // The parent may be elsewhere the next time.
    if (isPlaced)
        setAttribute(Qt::WA_Moved, false);
}

#include "moc_KFrameDialog.cpp"
