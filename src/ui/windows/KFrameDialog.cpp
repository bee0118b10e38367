#include "ui/windows/KFrameDialog.h"

#include <QLayout>

KFrameDialog::KFrameDialog(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags)
{}

void KFrameDialog::setVisible(bool visible)
{
    // Place the dialog before its native window exists. Otherwise, Qt wouldn't track its position.
    const bool isPlaced =
        visible && !isVisible() && windowFlags() & Qt::FramelessWindowHint && !testAttribute(Qt::WA_Moved);
    if (isPlaced) {
        // The layout may determine the dialog's size.
        ensurePolished();
        if (layout())
            layout()->activate();
        adjustPosition(parentWidget());
    }
    QDialog::setVisible(visible);
    // Next time, the parent may be elsewhere.
    if (isPlaced)
        setAttribute(Qt::WA_Moved, false);
}

#include "moc_KFrameDialog.cpp"
