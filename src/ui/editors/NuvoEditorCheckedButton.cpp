/*
 * Paints a checkable icon button without a background: the icon goes in the centre, in a mode and
 * state taken from the button, and the focus border is drawn over it.
 */
#include "ui/editors/NuvoEditorCheckedButton.h"

#include "ui/draw/style/KStyleOptionLiteButton.h"

#include <QPainter>

NuvoEditorCheckedButton::NuvoEditorCheckedButton(QWidget* parent)
    : NuvoButton(parent, NuvoThemeSupports::ST_Custom)
{
    setCheckable(true);
    // A click must leave the focus in the text.
    setFocusPolicy(Qt::TabFocus);
    setContentsMargins(0, 0, 0, 0);
}

void NuvoEditorCheckedButton::paintEvent(QPaintEvent* /*event*/)
{
    // Disabled wins over pressed or checked, and these win over hover, so a checked button under
    // the mouse stays Selected.
    QIcon::Mode mode = QIcon::Normal;
    if (!isEnabled())
        mode = QIcon::Disabled;
    else if (isDown() || isChecked())
        mode = QIcon::Selected;
    else if (underMouse())
        mode = QIcon::Active;
    QRect place(QPoint(), iconSize());
    place.moveCenter(rect().center());
    QPainter painter(this);
    icon().paint(&painter, place, Qt::AlignCenter, mode, isChecked() ? QIcon::On : QIcon::Off);
    KStyleOptionLiteButton option;
    initStyleOption(option);
    drawFocusBorder(&painter, &option);
}

#include "moc_NuvoEditorCheckedButton.cpp"
