/*
 * Switches a NuvoButton between two appearances. setTextOnly() stores the mode and where the
 * colour comes from, then updateSize() adapts margins and minimum size. On each paint, the two
 * drawing methods either leave the work to the base class or, for a plain text, omit the
 * background and draw the text in the stored colour.
 */
#include "ui/popups/KContentMsgButton.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/StyleMetric.h"

using namespace KDrawHelper;

KContentMsgButton::KContentMsgButton(QWidget* parent)
    : NuvoButton(parent, NuvoThemeSupports::ST_Custom)
{
    setCursor(Qt::PointingHandCursor);
    // A click must not take the focus from the document.
    setFocusPolicy(Qt::TabFocus);
    // Applies the size of a filled button, the mode in which every button starts.
    updateSize();
}

void KContentMsgButton::setTextOnly(bool textOnly, const QString& colorClass, const QString& colorProperty)
{
    m_isTextOnly = textOnly;
    m_colorClass = colorClass;
    m_colorProperty = colorProperty;
    updateSize();
    update();
}

void KContentMsgButton::updateSize()
{
    if (m_isTextOnly) {
        // The focus ring must not touch the text.
        setContentsMargins(Scaling::dpiScaledMargins(4, 0, 4, 0));
        // Removes the minimum that the filled mode has set, so that the button can shrink to its
        // text.
        setMinimumSize(0, 0);
        return;
    }
    // The method needs "this->", because the new variable already hides it within its own
    // initializer.
    const NuvoStyle* const style = sizingStyle(this->style());
    QMargins margins = style->marginsMetric(NuvoStyle::ContentMsgBarButton);
    // Uses the left margin on both sides, so that the text stays in the middle.
    margins.setRight(margins.left());
    setContentsMargins(margins);
    setMinimumSize(Scaling::dpiScaledSize(72, 24));
}

void KContentMsgButton::drawBackground(QPainter* painter, const KStyleOptionLiteButton* option,
                                       const QRect& rect) const
{
    if (!m_isTextOnly)
        NuvoButton::drawBackground(painter, option, rect);
}

void KContentMsgButton::drawText(QPainter* painter, const KStyleOptionLiteButton* option,
                                 const QRect& rect) const
{
    if (!m_isTextOnly) {
        NuvoButton::drawText(painter, option, rect);
        return;
    }
    if (!painter || !option || !rect.isValid())
        return;
    QRect textRect = rect;
    int flags = Qt::AlignHCenter;
    prepareTextArea(*option, textRect, flags);

    // The last resort for the normal, hovered and pressed states if the colour class has no colour
    // for them. A disabled text falls back to light gray instead, to remain distinguishable.
    const QColor plain = getColorFromTheme(option->themeClass, "text", Qt::black);
    const auto colorOf = [&](State state, const QColor& fallback) {
        return getColorFromTheme(m_colorClass, attachPropState(m_colorProperty, state), fallback);
    };
    KDrawTextColorArgs colors;
    colors.themeClass = option->themeClass;
    colors.textNormal = colorOf(StateNormal, plain);
    colors.textHover = colorOf(StateHover, plain);
    colors.textDown = colorOf(StateDown, plain);
    colors.textDisabled = colorOf(StateDisable, Qt::lightGray);
    colors.useColorArgs = true;
    KDrawHelper::drawText(painter, textRect, option->text, flags, textFont(), option->themeClass, option,
                          Qt::ElideNone, m_colorProperty, colors);
}

#include "moc_KContentMsgButton.cpp"
