/*
 * Holds the spin editor's appearance and behaviour settings. Shape and text settings are kept in
 * the theme supports object, button settings in the private data, and the warning style in the
 * inner line editor. Setters that affect just the painting end in update(), while those that
 * change the geometry recompute metrics or call relayout(). Several are usable before the line
 * editor or the contents layout exists, and check for them before passing a value on.
 */
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoSpinEditorPrivate.h"

#include <QHBoxLayout>
#include <QStyle>

NuvoThemeSupports::SizeType NuvoSpinEditor::sizeType() const
{
    return d->supports.sizeType();
}

void NuvoSpinEditor::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    d->supports.setSizeType(sizeType);
}

bool NuvoSpinEditor::isThemeShapeEnabled() const
{
    // The setting has no field of its own: it is the supports object's flag for refreshing on a
    // skin change.
    return d->supports.needRefreshOnSkinChange();
}

void NuvoSpinEditor::setThemeShapeEnabled(bool enabled)
{
    d->supports.setRefreshOnSkinChange(enabled);
}

// Buttons.

NuvoSpinEditor::SymbolButtonPos NuvoSpinEditor::symbolButtonPos() const
{
    return d->position;
}

bool NuvoSpinEditor::reverseSymbolButtonPos() const
{
    return d->isReversed;
}

void NuvoSpinEditor::setReverseSymbolButtonPos(bool reverse)
{
    d->isReversed = reverse;
    // A repaint is enough, as drawButton() asks for the rectangles and chooses the rounded corners
    // anew each time.
    update();
}

void NuvoSpinEditor::setButtonSymbols(ButtonSymbols symbols)
{
    if (symbols == buttonSymbols())
        return;
    QAbstractSpinBox::setButtonSymbols(symbols);
    // The base class must know the new symbols before the metrics are computed, and the size is
    // adapted to those metrics last.
    d->updateMetrics();
    d->adjustSize();
}

void NuvoSpinEditor::Private::Button::setIconSize(const QSize& size)
{
    // A default-constructed QSize is invalid and changes nothing, while 0 x 0 is valid and
    // accepted. A size equal to the current one doesn't mark the button as having its own size.
    if (!size.isValid() || size == iconSize)
        return;
    iconSize = size;
    hasOwnSize = true;
}

QIcon NuvoSpinEditor::increaseIcon() const
{
    return d->increase.icon;
}

void NuvoSpinEditor::setIncreaseIcon(const QIcon& icon)
{
    // A null icon is ignored, so an icon that was set can be replaced but not removed here.
    if (!icon.isNull())
        d->increase.icon = icon;
    update();
}

QSize NuvoSpinEditor::increaseIconSize() const
{
    return d->increase.iconSize;
}

void NuvoSpinEditor::setIncreaseIconSize(const QSize& size)
{
    d->increase.setIconSize(size);
    update();
}

QSize NuvoSpinEditor::actualIncreaseIconSize() const
{
    // Painting uses this adapted size, while buttonIcon() derives the picture's name from the
    // stored one.
    return d->supports.adaptedMetric(d->increase.iconSize);
}

QIcon NuvoSpinEditor::decreaseIcon() const
{
    return d->decrease.icon;
}

void NuvoSpinEditor::setDecreaseIcon(const QIcon& icon)
{
    if (!icon.isNull())
        d->decrease.icon = icon;
    update();
}

QSize NuvoSpinEditor::decreaseIconSize() const
{
    return d->decrease.iconSize;
}

void NuvoSpinEditor::setDecreaseIconSize(const QSize& size)
{
    d->decrease.setIconSize(size);
    update();
}

QSize NuvoSpinEditor::actualDecreaseIconSize() const
{
    return d->supports.adaptedMetric(d->decrease.iconSize);
}

bool NuvoSpinEditor::isDisableOnBound() const
{
    // The style decides until setDisableOnBound() is called. After that the stored choice counts,
    // even if it is false. The argument is evaluated in either case, hence the check for a null
    // style.
    return d->disableOnBound.value_or(
        style() && style()->styleHint(QStyle::SH_SpinControls_DisableOnBounds, nullptr, this));
}

void NuvoSpinEditor::setDisableOnBound(bool disable)
{
    d->disableOnBound = disable;
    update();
}

bool NuvoSpinEditor::isArrowForcedDisplay() const
{
    return d->isArrowForced;
}

void NuvoSpinEditor::setForcedArrowDisplay(bool forced)
{
    d->isArrowForced = forced;
}

// Shape and text.

Qt::Alignment NuvoSpinEditor::alignment() const
{
    return d->supports.alignment();
}

void NuvoSpinEditor::setAlignment(Qt::Alignment alignment)
{
    d->supports.setAlignment(alignment, false);
    // The alignment is needed in up to four places: the supports object, from which painting reads
    // it, the contents layout, the editor, and the editor's own supports object.
    if (d->contentsLayout)
        d->contentsLayout->setAlignment(alignment);
    if (!d->editor)
        return;
    d->editor->setAlignment(alignment);
    d->editor->getThemeSupports()->setAlignment(alignment);
}

void NuvoSpinEditor::setContentsMargins(const QMargins& margins)
{
    d->supports.setUsingDefaultContentsMargins(false);
    // The class name is required, since an unqualified call would come back to this method. The
    // layout is updated last, when the new margins are in place.
    QWidget::setContentsMargins(margins);
    d->relayout();
}

void NuvoSpinEditor::setContentsMargins(int left, int top, int right, int bottom)
{
    // Goes through the other overload, so that the default margins are switched off and the layout
    // is updated here too.
    setContentsMargins(QMargins(left, top, right, bottom));
}

int NuvoSpinEditor::spacing() const
{
    return d->supports.spacing();
}

void NuvoSpinEditor::setSpacing(int spacing)
{
    d->supports.setSpacing(spacing, false);
    if (d->contentsLayout)
        d->contentsLayout->setSpacing(spacing);
    d->relayout();
}

int NuvoSpinEditor::borderRadius() const
{
    return d->supports.borderRadius();
}

void NuvoSpinEditor::setBorderRadius(int radius)
{
    d->supports.setBorderRadius(radius, false);
    update();
}

int NuvoSpinEditor::roundFlag() const
{
    return d->supports.roundFlag();
}

void NuvoSpinEditor::setRoundFlag(int flags)
{
    d->supports.setRoundFlag(flags, false);
    update();
}

bool NuvoSpinEditor::hasWarningStyle() const
{
    // The line editor owns this state, so the answer is false as long as there is no editor.
    return d->editor && d->editor->hasWarningStyle();
}

void NuvoSpinEditor::setWarningStyle(bool warning)
{
    if (d->editor)
        d->editor->setWarningStyle(warning);
    update();
}

bool NuvoSpinEditor::themeCleanSurfaceFlag() const
{
    return d->editor && d->editor->getThemeSupports()->getCleanSurfaceFlag();
}

bool NuvoSpinEditor::allowEmpty() const
{
    return d->allowsEmpty;
}

void NuvoSpinEditor::setAllowEmpty(bool allow)
{
    // Leaves the text alone. The flag takes effect at later synchronisations, which then may leave
    // an empty field empty.
    d->allowsEmpty = allow;
}

bool NuvoSpinEditor::recordHistory() const
{
    return d->recordsHistory;
}

void NuvoSpinEditor::setRecordHistory(bool record)
{
    d->recordsHistory = record;
}

NuvoSpinEditor::SyncEditTextPolicy NuvoSpinEditor::syncEditTextPolicy() const
{
    return d->syncPolicy;
}

void NuvoSpinEditor::setSyncEditTextPolicy(SyncEditTextPolicy policy)
{
    // Doesn't synchronise at once. The value's setters test the OnValueChanged bit the next time
    // they run.
    d->syncPolicy = policy;
}
