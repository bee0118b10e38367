/*
 * Maps Qt's three check states to what is drawn and leaves size, focus rectangle and reveal to the
 * shared m_control. A state change reaches onToggleStateChanged(), which asks for the reveal;
 * drawIcon() then gets the part of the mark to show from CheckControl::revealedPart().
 */
#include "ui/controls/NuvoCheckBox.h"

#include "ui/controls/CheckControl.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperIndicator.h"
#include "ui/draw/style/KStyleOptionLiteCheckBox.h"
#include "ui/draw/style/NuvoStyle.h"

NuvoCheckBox::NuvoCheckBox(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : CheckControlButton<QCheckBox>(parent, "NuvoCheckBox", sizeType, NuvoStyle::DefaultCheckBox)
{
    // The slot is virtual, so an override in a subclass receives the signal too.
    connect(this, &QCheckBox::stateChanged, this, &NuvoCheckBox::onToggleStateChanged);
}

NuvoCheckBox::~NuvoCheckBox() = default;

void NuvoCheckBox::setCheckStateIcon(const QIcon& icon)
{
    m_checkStateIcon = icon;
    update();
}

QSize NuvoCheckBox::sizeHint() const
{
    // Style and font must be settled before the option and the metric are read.
    ensurePolished();
    KStyleOptionLiteCheckBox option;
    initStyleOption(&option);
    return m_control->sizeHint(
        QStyle::CT_CheckBox, option,
        style()->pixelMetric(QStyle::PixelMetric(QStyle::PM_CustomBase + 43), &option, this));
}

QRect NuvoCheckBox::styledAdjustedFocusRect(const QRect& rect)
{
    return m_control->focusRect(rect, 2);
}

int NuvoCheckBox::styledAdjustedFocusBorderRadius(int radius) const
{
    if (!isFocusBorderEnabled())
        return 0;
    return text().isEmpty() ? scaled(6) : radius;
}

void NuvoCheckBox::drawIcon(QPainter* painter, const KStyleOptionLiteCheckBox* option,
                            const QRect& rect) const
{
    if (!painter || !option || !rect.isValid() || CheckControl::drawOwnIcon(painter, *option, rect))
        return;
    Qt::CheckState state = Qt::Unchecked;
    // State_NoChange is tested first, so it wins over State_On.
    if (option->state & QStyle::State_NoChange)
        state = Qt::PartiallyChecked;
    else if (option->state & QStyle::State_On)
        state = Qt::Checked;

    // The custom icon is handed on only while this clip is empty; otherwise a null icon goes with
    // the clip.
    const QPainterPath clip = CheckControl::revealedPart(*option, rect, &QPainterPath::addRect, 2.0 / 3.0);
    KDrawHelper::drawCheckBoxIcon(painter, rect, CheckControl::iconMode(*option), state, this,
                                  option->highlightCheck, clip, clip.isEmpty() ? m_checkStateIcon : QIcon());
}

void NuvoCheckBox::onToggleStateChanged(int state)
{
    // Partially checked counts as checked: states 1 and 2 pass true, 0 passes false.
    m_control->reveal(state != Qt::Unchecked, 0.1);
}

#include "moc_NuvoCheckBox.cpp"
