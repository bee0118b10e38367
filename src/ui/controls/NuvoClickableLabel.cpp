/*
 * Makes a label react to mouse and keyboard like a link. The event handlers record hover, pressed
 * button, pressed key and focus in Private, which adapts the font and repaints; currentTextColor()
 * then picks the colour from the same state. Colours set by the program are kept apart from the
 * palette and win over the theme. The look and the clicks are tracked separately, so clicks still
 * work when the look is switched off. A mouse click can emit labelPressed(), labelClicked() and
 * labelClickFinished(), in this order, while a key emits only labelClicked().
 */
#include "ui/controls/NuvoClickableLabel.h"

#include "core/kuiutil.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperBorder.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/gestures/KxGestureSink.h"
#include "ui/gestures/NuvoGestureSupport.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QMouseEvent>
#include <QPainter>
#include <QPointer>
#include <QStyleOptionFrame>

using namespace KDrawHelper;

namespace {

// These values index both FontAttributes and Private::modes, so their order must match the rows of
// the table below.
enum FontAttribute { Underline, Bold, Italic, StrikeOut, FontAttributeCount };

// Pairs each attribute's getter with its setter, so that one function can serve all four.
constexpr struct
{
    bool (QFont::*isOn)() const;
    void (QFont::*turn)(bool on);
} FontAttributes[FontAttributeCount] = {
    {&QFont::underline, &QFont::setUnderline},
    {&QFont::bold, &QFont::setBold},
    {&QFont::italic, &QFont::setItalic},
    {&QFont::strikeOut, &QFont::setStrikeOut},
};

// Indexes ColorPlaces and Private::colors, so the rows of the table must keep this order.
enum TextColor { NormalColor, HoverColor, ActiveColor, DisableColor, TextColorCount };

// The colour roles and groups of the widget's palette for each state.
constexpr struct
{
    QPalette::ColorGroup group;
    QPalette::ColorRole role;
} ColorPlaces[TextColorCount] = {
    {QPalette::Active, QPalette::Text},
    {QPalette::Active, QPalette::Highlight},
    {QPalette::Active, QPalette::Link},
    {QPalette::Disabled, QPalette::Text},
};

// Press and release use the same test, so a key that is taken on press is also taken on release.
bool isClickKey(const QKeyEvent* event)
{
    return kuiutil::isActivateKey(event->key(), true) || event->key() == Qt::Key_Select;
}

} // namespace

class NuvoClickableLabel::Private
{
public:
    explicit Private(NuvoClickableLabel* label)
        : q(label)
    {}

    // A change to StyleOff must take effect here: updateAttributes() skips that mode and would
    // leave the attribute on.
    void setMode(FontAttribute attribute, StyleMode mode)
    {
        if (mode == modes[attribute])
            return;
        modes[attribute] = mode;
        updateAttribute(attribute);
    }

    void updateAttribute(FontAttribute attribute) const
    {
        // With StyleOnWhenHover, the attribute is on while isHovering is true and goes off again
        // when the mouse leaves.
        const bool on =
            modes[attribute] == StyleOnAlways || (modes[attribute] == StyleOnWhenHover && isHovering);
        QFont font = q->font();
        // A font that already agrees stays untouched. QFont::bold() is true for weights above
        // Medium, so a DemiBold font keeps its weight when bold is wanted.
        if ((font.*FontAttributes[attribute].isOn)() == on)
            return;
        (font.*FontAttributes[attribute].turn)(on);
        // The label's own setFont() would also fix the font's size.
        q->QLabel::setFont(font);
    }

    // Applies the modes that were set. Other attributes remain as the theme or the program has set them.
    void updateAttributes() const
    {
        for (int i = 0; i < FontAttributeCount; ++i) {
            if (modes[i] != StyleOff)
                updateAttribute(FontAttribute(i));
        }
    }

    // The public getters use this too, so they return the palette's colour when the program has
    // set none.
    QColor color(TextColor which) const
    {
        return colors[which].isValid()
                   ? colors[which]
                   : q->palette().color(ColorPlaces[which].group, ColorPlaces[which].role);
    }

    void setColor(TextColor which, const QColor& color)
    {
        if (color == this->color(which))
            return;
        colors[which] = color;
        // The normal colour is also written to the Inactive group below, so the palette holds the
        // same text colour when the window isn't active.
        QPalette palette = q->palette();
        palette.setColor(ColorPlaces[which].group, ColorPlaces[which].role, color);
        if (which == NormalColor)
            palette.setColor(QPalette::Inactive, QPalette::Text, color);
        // The label's own setPalette() would turn the theme's colours off.
        q->QLabel::setPalette(palette);
        q->update();
    }

    // The font is changed before the repaint, so that text and colour switch together. repaint()
    // paints at once instead of waiting for the event loop.
    void setHovering(bool hovering)
    {
        isHovering = hovering;
        updateAttributes();
        q->repaint();
    }

    // Updates the state of the mouse, which may have changed while it was ignored.
    void trackAgain()
    {
        if (!q->isEnabled() || !isStateActive || q->isAsQLabel())
            return;
        // Ends the pressed look only. pressedButtons stays as it is, so the release can still
        // count as a click.
        isMouseDown = false;
        setHovering(q->underMouse() && isMouse());
    }
    // Hover is shown only for the mouse; in another input mode an enter event must not leave the
    // label highlighted.
    bool isMouse() const { return NuvoGestureSupport::currentInputMode(q) == KxGestureSink::Mouse; }

    // Changes the look alone; whether a release is a click depends on pressedButtons.
    void setMouseDown(bool down)
    {
        if (!q->isEnabled() || !isStateActive)
            return;
        isMouseDown = down;
        q->repaint();
    }

    NuvoClickableLabel* const q;
    // Zero is StyleOff, so attributes without a mode are left to the theme.
    StyleMode modes[FontAttributeCount] = {};
    // The colours set by the program. They can't be stored in the palette, because the theme overwrites it.
    QColor colors[TextColorCount];
    bool isStateActive = true;
    bool isLeftButtonClickOnly = false;
    bool isHovering = false;
    bool isMouseDown = false;
    bool isFocusShown = false;
    // The buttons that were pressed on the label.
    Qt::MouseButtons pressedButtons;
    // 0 means that no click key is held.
    int pressedKey = 0;
};

NuvoClickableLabel::NuvoClickableLabel(QWidget* parent)
    : NuvoLabel(parent)
    , d(std::make_unique<Private>(this))
{
    setCursor(Qt::PointingHandCursor);
    setFocusPolicy(Qt::TabFocus);
    // paintEvent() draws the focus ring itself.
    getThemeSupports()->setAutoTabFocusFrame(false);
    getThemeSupports()->setBorderRadius(scaled(4));
}

NuvoClickableLabel::~NuvoClickableLabel() = default;

NuvoClickableLabel::StyleMode NuvoClickableLabel::underlineMode() const
{
    return d->modes[Underline];
}

void NuvoClickableLabel::setUnderlineMode(StyleMode mode)
{
    d->setMode(Underline, mode);
}

NuvoClickableLabel::StyleMode NuvoClickableLabel::boldMode() const
{
    return d->modes[Bold];
}

void NuvoClickableLabel::setBoldMode(StyleMode mode)
{
    d->setMode(Bold, mode);
}

NuvoClickableLabel::StyleMode NuvoClickableLabel::italicMode() const
{
    return d->modes[Italic];
}

void NuvoClickableLabel::setItalicMode(StyleMode mode)
{
    d->setMode(Italic, mode);
}

NuvoClickableLabel::StyleMode NuvoClickableLabel::strikeOutMode() const
{
    return d->modes[StrikeOut];
}

void NuvoClickableLabel::setStrikeOutMode(StyleMode mode)
{
    d->setMode(StrikeOut, mode);
}

bool NuvoClickableLabel::hasUnderline() const
{
    return font().underline();
}

bool NuvoClickableLabel::isBold() const
{
    return font().bold();
}

bool NuvoClickableLabel::isItalic() const
{
    return font().italic();
}

bool NuvoClickableLabel::isStrikeOut() const
{
    return font().strikeOut();
}

QColor NuvoClickableLabel::normalColor() const
{
    return d->color(NormalColor);
}

void NuvoClickableLabel::setNormalColor(const QColor& color)
{
    d->setColor(NormalColor, color);
}

QColor NuvoClickableLabel::hoverColor() const
{
    return d->color(HoverColor);
}

void NuvoClickableLabel::setHoverColor(const QColor& color)
{
    d->setColor(HoverColor, color);
}

QColor NuvoClickableLabel::activeColor() const
{
    return d->color(ActiveColor);
}

void NuvoClickableLabel::setActiveColor(const QColor& color)
{
    d->setColor(ActiveColor, color);
}

QColor NuvoClickableLabel::disableColor() const
{
    return d->color(DisableColor);
}

void NuvoClickableLabel::setDisableColor(const QColor& color)
{
    d->setColor(DisableColor, color);
}

bool NuvoClickableLabel::isStateActive() const
{
    return d->isStateActive;
}

void NuvoClickableLabel::setStateActive(bool active)
{
    if (active == d->isStateActive)
        return;
    d->isStateActive = active;
    // A mouse that already rests on the label sends no new enter event, so hover is looked up when
    // the look is switched on.
    d->trackAgain();
}

bool NuvoClickableLabel::isHoverCursorMode() const
{
    // No flag is stored: a cursor set by other means changes the answer, and any shape but the
    // pointing hand gives false.
    return cursor().shape() == Qt::PointingHandCursor;
}

void NuvoClickableLabel::setHoverCursorMode(bool pointingHand)
{
    setCursor(pointingHand ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

bool NuvoClickableLabel::isLeftButtonClickOnly() const
{
    return d->isLeftButtonClickOnly;
}

void NuvoClickableLabel::setLeftButtonClickOnly(bool leftOnly)
{
    d->isLeftButtonClickOnly = leftOnly;
}

bool NuvoClickableLabel::isMouseDown() const
{
    return d->isMouseDown;
}

bool NuvoClickableLabel::isMouseHovering() const
{
    return d->isHovering;
}

// Down wins over hover, and hover over normal. A colour set for the state is returned directly;
// otherwise the theme is asked for the property of that state, with the palette's colour or else
// the fallback as the default.
QColor NuvoClickableLabel::currentTextColor(const QString& themeClass, const QColor& fallback) const
{
    State state = StateNormal;
    TextColor which = NormalColor;
    if (d->isMouseDown) {
        state = StateDown;
        which = ActiveColor;
    } else if (d->isHovering) {
        state = StateHover;
        which = HoverColor;
    }
    const bool isHoverColorGiven = d->colors[HoverColor].isValid();
    // A press under the mouse also bypasses the theme when just a hover colour was set; color()
    // then takes the active colour from the palette.
    if (d->colors[which].isValid() || (d->isMouseDown && d->isHovering && isHoverColorGiven))
        return d->color(which);
    const QColor plain = d->color(which);
    return getColorFromTheme(themeClass, attachPropState(textPropName(), state),
                             plain.isValid() ? plain : fallback);
}

QColor NuvoClickableLabel::disabledTextColor(const QString& themeClass, const QColor& fallback) const
{
    return d->colors[DisableColor].isValid() ? d->colors[DisableColor]
                                             : NuvoLabel::disabledTextColor(themeClass, fallback);
}

void NuvoClickableLabel::onThemePropertiesRefresh()
{
    NuvoLabel::onThemePropertiesRefresh();
    // Runs after the base class, so that the modes win over the font it leaves behind.
    d->updateAttributes();
}

void NuvoClickableLabel::onFontScalingFactorChanged()
{
    NuvoLabel::onFontScalingFactorChanged();
    d->updateAttributes();
}

void NuvoClickableLabel::enterEvent(QEvent* event)
{
    // Passes false when the input mode isn't the mouse, which also clears an earlier hover.
    if (!isAsQLabel() && isEnabled() && d->isStateActive)
        d->setHovering(d->isMouse());
    NuvoLabel::enterEvent(event);
}

void NuvoClickableLabel::leaveEvent(QEvent* event)
{
    if (!isAsQLabel() && isEnabled() && d->isStateActive)
        d->setHovering(false);
    NuvoLabel::leaveEvent(event);
}

void NuvoClickableLabel::changeEvent(QEvent* event)
{
    NuvoLabel::changeEvent(event);
    if (event->type() == QEvent::EnabledChange)
        d->trackAgain();
    else if (event->type() == QEvent::StyleChange)
        d->updateAttributes();
}

// Mouse and keyboard. Slots may delete the label.

void NuvoClickableLabel::mousePressEvent(QMouseEvent* event)
{
    if (isAsQLabel())
        return NuvoLabel::mousePressEvent(event);
    // Repaints before labelPressed() is emitted, so a slow slot doesn't delay the pressed look.
    d->setMouseDown(true);
    // The button isn't recorded here, so its release won't be a click either.
    if (d->isLeftButtonClickOnly && event->button() != Qt::LeftButton)
        return NuvoLabel::mousePressEvent(event);

    d->pressedButtons |= event->button();
    const QPointer<QObject> alive(this);
    Q_EMIT labelPressed();
    if (alive)
        NuvoLabel::mousePressEvent(event);
    // Otherwise, a window that can be moved by its background would take the release.
    event->accept();
}

void NuvoClickableLabel::mouseReleaseEvent(QMouseEvent* event)
{
    if (isAsQLabel())
        return NuvoLabel::mouseReleaseEvent(event);
    // A click needs press and release on the label. If the mouse is dragged off before the
    // release, beganHere is true but isClick is false: nothing is emitted, yet the event is
    // accepted.
    const bool beganHere = d->pressedButtons.testFlag(event->button());
    const bool isClick = beganHere && rect().contains(event->pos());
    // Cleared before the signal, because a slot may open a dialog with its own event loop and the
    // label must not still count the button as pressed.
    d->pressedButtons.setFlag(event->button(), false);
    const QPointer<QObject> alive(this);
    if (isClick) {
        Q_EMIT labelClicked();
        // After deletion neither d nor the base class may be touched.
        if (!alive)
            return;
    }
    // The label keeps its pressed look while the slots of labelClicked() run and loses it before
    // labelClickFinished().
    d->setMouseDown(false);
    NuvoLabel::mouseReleaseEvent(event);
    if (beganHere)
        event->accept();
    if (isClick && alive)
        Q_EMIT labelClickFinished();
}

void NuvoClickableLabel::keyPressEvent(QKeyEvent* event)
{
    if (isAsQLabel() || !isClickKey(event))
        return NuvoLabel::keyPressEvent(event);
    // Otherwise, a dialog would press its default button.
    event->accept();
    if (!event->isAutoRepeat())
        d->pressedKey = event->key();
}

void NuvoClickableLabel::keyReleaseEvent(QKeyEvent* event)
{
    if (isAsQLabel() || !isClickKey(event))
        return NuvoLabel::keyReleaseEvent(event);
    event->accept();
    // Holding a key gives one click, as repeats are skipped. A release without a press here finds
    // pressedKey at 0 or another key and does nothing.
    if (event->isAutoRepeat() || event->key() != d->pressedKey)
        return;
    // Reset before the signal, since the label may be gone afterwards.
    d->pressedKey = 0;
    Q_EMIT labelClicked();
}

void NuvoClickableLabel::focusInEvent(QFocusEvent* event)
{
    d->isFocusShown = isFocusShownAfter(event->reason());
    NuvoLabel::focusInEvent(event);
    update();
}

void NuvoClickableLabel::focusOutEvent(QFocusEvent* event)
{
    d->isFocusShown = false;
    // A key pressed before the focus was lost must not click when it is released after the focus
    // returns.
    d->pressedKey = 0;
    NuvoLabel::focusOutEvent(event);
    update();
}

void NuvoClickableLabel::paintEvent(QPaintEvent* event)
{
    // The base class paints first, so the ring lies on top.
    NuvoLabel::paintEvent(event);
    if (!d->isFocusShown)
        return;
    QStyleOptionFrame option;
    initStyleOption(&option);
    const QString themeClass = themeClassName();
    QPainter painter(this);
    drawFocusBorder(&painter, rect(), themeClass, &option, 15, scaledHint(themeClass, "borderRadius", 4));
}

#include "moc_NuvoClickableLabel.cpp"
