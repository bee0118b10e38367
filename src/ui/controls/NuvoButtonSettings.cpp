/*
 * Reads and changes the button's settings, which are kept in d, in the theme supports or in the Qt
 * base class. The setters differ in what they trigger: some only store the value, some repaint,
 * and those that affect the size recalculate distances or notify the layout. Several skip this
 * work if nothing has changed or the button is hidden. A spacing of -1 means that none was set and
 * a default applies. The getters named "actual" pass the stored value through adaptedMetric, as
 * painting does.
 */
#include "ui/controls/NuvoButtonPrivate.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperText.h"

// Settings.

NuvoThemeSupports::SizeType NuvoButton::sizeType() const
{
    return d->supports.sizeType();
}

void NuvoButton::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    d->supports.setSizeType(sizeType);
}

bool NuvoButton::isThemeShapeEnabled() const
{
    return d->supports.needRefreshOnSkinChange();
}

void NuvoButton::setThemeShapeEnabled(bool enabled)
{
    d->supports.setRefreshOnSkinChange(enabled);
}

void NuvoButton::setText(const QString& text)
{
    // Must be read before the base class replaces the text. Changing "OK" to "Cancel" keeps the
    // distances, while changing it to an empty text recalculates them.
    const bool wasEmpty = this->text().isEmpty();
    QAbstractButton::setText(text);
    // The distances are different without text.
    if (text.isEmpty() != wasEmpty) {
        updateMetricSpacing();
        updateContentsMargins();
    }
}

void NuvoButton::setIconSize(const QSize& size)
{
    // Compared before the base class stores the size, as afterwards the two would be equal. An
    // invalid size is passed on but leaves the margins alone.
    const bool isNew = size.isValid() && size != iconSize();
    QAbstractButton::setIconSize(size);
    if (isNew)
        updateContentsMargins();
}

void NuvoButton::setFont(const QFont& font)
{
    // Remembers that the caller has chosen a font. Until then, customFont is
    // KDrawHelper::invalidFont().
    d->customFont = font;
    QWidget::setFont(font);
}

void NuvoButton::setContentsMargins(const QMargins& margins)
{
    // Set first, because QWidget sends an event as soon as the margins change, and its handlers
    // should already see that these are not the defaults. QWidget's function isn't virtual, so a
    // call through a QWidget pointer bypasses this flag.
    d->supports.setUsingDefaultContentsMargins(false);
    QWidget::setContentsMargins(margins);
}

void NuvoButton::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

void NuvoButton::setSizePolicy(QSizePolicy policy)
{
    // Records that the policy comes from the caller. As with the margins, a call through a QWidget
    // pointer doesn't get here.
    d->sizePolicyGiven = true;
    QWidget::setSizePolicy(policy);
}

void NuvoButton::setSizePolicy(QSizePolicy::Policy horizontal, QSizePolicy::Policy vertical)
{
    setSizePolicy(QSizePolicy(horizontal, vertical));
}

int NuvoButton::spacing() const
{
    return d->supports.spacing();
}

void NuvoButton::setSpacing(int spacing)
{
    // Compares with the spacing in effect, which must be read before the new one is stored.
    const bool isNew = spacing != this->spacing();
    d->supports.setSpacing(spacing);
    if (isNew && isVisible())
        updateGeometry();
}

int NuvoButton::borderRadius() const
{
    return d->supports.borderRadius();
}

void NuvoButton::setBorderRadius(int radius)
{
    d->supports.setBorderRadius(radius);
}

int NuvoButton::roundFlag() const
{
    return d->supports.roundFlag();
}

void NuvoButton::setRoundFlag(int flag)
{
    d->supports.setRoundFlag(flag);
}

Qt::Alignment NuvoButton::alignment() const
{
    return d->supports.alignment();
}

void NuvoButton::setAlignment(Qt::Alignment alignment)
{
    d->supports.setAlignment(alignment);
}

NuvoButton::IconPosition NuvoButton::iconPosition() const
{
    return d->iconPosition;
}

void NuvoButton::setIconPosition(IconPosition position)
{
    if (!Private::change(d->iconPosition, position))
        return;
    // The distances, radius and margins are recalculated for hidden buttons, too. Only resizing
    // and repainting are left out for them.
    updateMetricSpacing();
    updateMetricBorderRadius();
    updateContentsMargins();
    if (!isVisible())
        return;
    adjustSize();
    // Layouts must use the space that has become free.
    updateGeometry();
    update();
}

// Tries three sources in turn: the spacing that was set, which is used unscaled; the theme's hint
// in design pixels; and the height that the design wants for the font. The theme class is a
// parameter so that initStyleOption can pass the one it already has.
int NuvoButton::Private::lineSpacingIn(const QString& themeClass) const
{
    if (lineSpacing != -1)
        return lineSpacing;
    const int themed = KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("line-spacing"), -1);
    if (themed != -1)
        return scaled(themed);
    // For a design height of 22 and a font height of 19, this is 3. A font taller than the
    // design's line gives 0 instead of a negative spacing.
    return qMax(0, KDrawHelper::getDesignTextLineHeight(button->font()) - button->fontMetrics().height());
}

int NuvoButton::lineSpacing() const
{
    return d->lineSpacingIn(themeClassName());
}

void NuvoButton::setLineSpacing(int spacing)
{
    // Only stores the value, without repainting. Passing -1 returns to the theme's spacing.
    d->lineSpacing = spacing;
}

int NuvoButton::actualLineSpacing() const
{
    return d->supports.adaptedMetric(lineSpacing());
}

int NuvoButton::actualLineHeight() const
{
    return fontMetrics().height() + actualLineSpacing();
}

QSize NuvoButton::actualIconSize() const
{
    // An invalid size has negative sides and is returned as it is, without being adapted.
    return iconSize().isValid() ? d->supports.adaptedMetric(iconSize()) : iconSize();
}

bool NuvoButton::wordWrap() const
{
    return d->wordWrap;
}

void NuvoButton::setWordWrap(bool wrap)
{
    // Wrapping influences how the button may grow or shrink, so the size policy is renewed, but
    // only on a real change.
    if (Private::change(d->wordWrap, wrap))
        updateSizePolicy();
}

bool NuvoButton::textAutoElide() const
{
    return d->textAutoElide;
}

void NuvoButton::setTextAutoElide(bool elide)
{
    if (Private::change(d->textAutoElide, elide))
        updateSizePolicy();
}

NuvoButton::TextAlignmentPolicy NuvoButton::textAlignmentPolicy() const
{
    return d->textAlignmentPolicy;
}

void NuvoButton::setTextAlignmentPolicy(TextAlignmentPolicy policy)
{
    d->changeAndUpdate(d->textAlignmentPolicy, policy);
}

bool NuvoButton::isMnemonicModeEnabled() const
{
    return d->mnemonicMode;
}

void NuvoButton::setMnemonicModeEnabled(bool enabled)
{
    // Doesn't repaint by itself. initStyleOption picks the value up at the next painting, where it
    // also affects the measured text width.
    d->mnemonicMode = enabled;
}

bool NuvoButton::shrinkable() const
{
    return d->shrinkable;
}

void NuvoButton::setShrinkable(bool shrinkable)
{
    d->shrinkable = shrinkable;
}

Qt::ArrowType NuvoButton::arrowType() const
{
    return d->arrowType;
}

void NuvoButton::setArrowType(Qt::ArrowType type)
{
    // Must be read before change() overwrites the type.
    const bool hadArrow = d->arrowType != Qt::NoArrow;
    if (!Private::change(d->arrowType, type))
        return;
    updateMetricSpacing();
    updateContentsMargins();
    if (!isVisible())
        return;
    // Turning an existing arrow needs no other space, so repainting is enough. An arrow that
    // appears or disappears changes the size, which concerns the layout.
    if (hadArrow && type != Qt::NoArrow)
        update();
    else
        updateGeometry();
}

NuvoButton::ArrowPosition NuvoButton::arrowPosition() const
{
    return d->arrowPosition;
}

void NuvoButton::setArrowPosition(ArrowPosition position)
{
    d->arrowPosition = position;
}

QIcon NuvoButton::arrowIcon() const
{
    return d->arrowIcon;
}

void NuvoButton::setArrowIcon(const QIcon& icon)
{
    // A null icon is ignored and the previous one stays.
    if (!icon.isNull())
        d->arrowIcon = icon;
}

QSize NuvoButton::arrowSize() const
{
    return d->arrowSize;
}

void NuvoButton::setArrowSize(const QSize& size)
{
    // Set even if the size is the same as before, since the caller has now chosen it.
    d->arrowSizeGiven = true;
    // change() has to come first in the condition, so that the size is stored for hidden buttons,
    // too.
    if (Private::change(d->arrowSize, size) && isVisible())
        updateGeometry();
}

QSize NuvoButton::actualArrowSize() const
{
    return d->arrowSize.isValid() ? d->supports.adaptedMetric(d->arrowSize) : d->arrowSize;
}

int NuvoButton::arrowSpacing() const
{
    if (d->arrowSpacing != -1)
        return d->arrowSpacing;
    // Without a spacing of its own the arrow gets 4 design pixels, or 2 if the icon is above the
    // text. A spacing that was set is returned unscaled.
    return scaled(d->iconPosition == OnTextTop ? 2 : 4);
}

void NuvoButton::setArrowSpacing(int spacing)
{
    // Negative values are refused, so the special value -1 can't be stored here.
    if (spacing >= 0 && Private::change(d->arrowSpacing, spacing) && isVisible())
        updateGeometry();
}

bool NuvoButton::autoRotateArrow() const
{
    return d->autoRotateArrow;
}

void NuvoButton::setAutoRotateArrow(bool rotate)
{
    d->changeAndUpdate(d->autoRotateArrow, rotate);
}

bool NuvoButton::isFlat() const
{
    return d->isFlat;
}

void NuvoButton::setFlat(bool flat)
{
    d->isFlat = flat;
}

bool NuvoButton::isCapsuleModeEnabled() const
{
    return d->capsuleMode;
}

void NuvoButton::setCapsuleModeEnabled(bool enabled)
{
    d->capsuleMode = enabled;
}

bool NuvoButton::isBorderVisible() const
{
    return d->borderVisible;
}

void NuvoButton::setBorderVisible(bool visible)
{
    d->borderVisible = visible;
}

bool NuvoButton::hasFocusBorder() const
{
    return d->focusBorderVisible;
}

bool NuvoButton::hasClickingStyle() const
{
    return d->clickingStyle;
}

void NuvoButton::setClickingStyle(bool clicking)
{
    d->changeAndUpdate(d->clickingStyle, clicking);
}

bool NuvoButton::hasWaitingStyle() const
{
    return d->waitingStyle;
}

void NuvoButton::setWaitingStyle(bool waiting)
{
    if (!Private::change(d->waitingStyle, waiting))
        return;
    if (isVisible())
        update();
    // Also done for hidden buttons, so that the rotation setting always matches the waiting style.
    setIconAutoRotatable(waiting);
}

bool NuvoButton::hasEnforcedGeneralStyle() const
{
    return d->enforcedGeneralStyle;
}

void NuvoButton::enforceGeneralStyle(bool enforce)
{
    d->changeAndUpdate(d->enforcedGeneralStyle, enforce);
}

bool NuvoButton::iconAutoRotatable() const
{
    return d->iconAutoRotatable;
}

void NuvoButton::setIconRotation(double degrees)
{
    // qFuzzyCompare is relative and finds practically nothing equal to 0. Adding 1 to both sides
    // makes it work for angles around 0.
    if (qFuzzyCompare(degrees + 1, d->iconRotation + 1))
        return;
    d->changeAndUpdate(d->iconRotation, degrees);
}

double NuvoButton::painterOpacity() const
{
    return d->painterOpacity;
}

void NuvoButton::setPainterOpacity(double opacity)
{
    // Limited before the comparison, so that 1.7 on an opaque button counts as 1 and causes no
    // painting.
    opacity = qBound(0.0, opacity, 1.0);
    if (qFuzzyCompare(opacity + 1, d->painterOpacity + 1))
        return;
    d->painterOpacity = opacity;
    // Paints at once, whereas update() would wait for the event loop and merge several changes
    // into one.
    if (isVisible())
        repaint();
}

int NuvoButton::flip() const
{
    return d->flip;
}

void NuvoButton::setFlip(int flip)
{
    // Takes the bits that paintOn reads: 1 for left to right, 2 for top to bottom, 0 for none.
    d->flip = flip;
    update();
}

bool NuvoButton::isGroupFocusExclusive() const
{
    return d->groupFocusExclusive;
}

void NuvoButton::setGroupFocusExclusive(bool exclusive)
{
    d->groupFocusExclusive = exclusive;
}
