/*
 * Connects a radio button to the shared check control, which measures it, places the focus border
 * and draws the text. Toggling starts a reveal there, and drawIcon() clips the dot to the part
 * revealed so far. The painting methods draw nothing without a painter, an option or a valid
 * rectangle.
 */
#include "ui/controls/NuvoRadioButton.h"

#include "ui/controls/CheckControl.h"
#include "ui/draw/KDrawHelperIndicator.h"
#include "ui/draw/style/KStyleOptionLiteCheckBox.h"
#include "ui/draw/style/NuvoStyle.h"

NuvoRadioButton::NuvoRadioButton(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : CheckControlButton<QRadioButton>(parent, "NuvoRadioButton", sizeType, NuvoStyle::DefaultRadioButton)
{
    connect(this, &QRadioButton::toggled, this, &NuvoRadioButton::onToggled);
}

NuvoRadioButton::NuvoRadioButton(const QString& text, QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : NuvoRadioButton(parent, sizeType)
{
    setText(text);
}

NuvoRadioButton::~NuvoRadioButton() = default;

QSize NuvoRadioButton::sizeHint() const
{
    // Polishing lets the style settle the font and the like before they are measured.
    ensurePolished();
    KStyleOptionLiteRadioButton option;
    initStyleOption(&option);
    return m_control->sizeHint(QStyle::CT_RadioButton, option, 0);
}

QRect NuvoRadioButton::styledAdjustedFocusRect(const QRect& rect)
{
    return m_control->focusRect(rect, -1);
}

int NuvoRadioButton::styledAdjustedFocusBorderRadius(int radius) const
{
    if (!isFocusBorderEnabled())
        return 0;
    // Without text the radius is half the focus rectangle's width, 10 for 20, so a square one
    // becomes a circle.
    return text().isEmpty() ? m_control->focusRect(rect(), -1).width() / 2 : radius;
}

void NuvoRadioButton::drawText(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                               const QRect& rect) const
{
    if (painter && option && rect.isValid())
        m_control->drawText(painter, *option, rect, m_control->supports.textFont());
}

void NuvoRadioButton::drawIcon(QPainter* painter, const KStyleOptionLiteRadioButton* option,
                               const QRect& rect) const
{
    // If drawOwnIcon() has drawn, the usual icon must not be painted over it.
    if (!painter || !option || !rect.isValid() || CheckControl::drawOwnIcon(painter, *option, rect))
        return;
    const bool chosen = option->state & QStyle::State_On;
    const QPainterPath clip = CheckControl::revealedPart(*option, rect, &QPainterPath::addEllipse, 0.5);
    KDrawHelper::drawRadioBoxIcon(painter, rect, CheckControl::iconMode(*option),
                                  chosen ? QIcon::On : QIcon::Off, this, option->highlightCheck, clip);
}

void NuvoRadioButton::onToggled(bool checked)
{
    m_control->reveal(checked, 0.2);
}

#include "moc_NuvoRadioButton.cpp"
