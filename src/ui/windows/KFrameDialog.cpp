#include "ui/windows/KFrameDialog.h"

KFrameDialog::KFrameDialog(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags)
{}

void KFrameDialog::setVisible(bool visible)
{
    // Qt would also lose track of the dialog if it were placed only after its window was made.
    const bool isPlaced =
        visible && !isVisible() && windowFlags() & Qt::FramelessWindowHint && !testAttribute(Qt::WA_Moved);
    if (isPlaced)
        adjustPosition(parentWidget());
    QDialog::setVisible(visible);
    // The parent may be elsewhere the next time.
    if (isPlaced)
        setAttribute(Qt::WA_Moved, false);
}

#include "moc_KFrameDialog.cpp"
