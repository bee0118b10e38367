/*
 * Changes single parts of a row that addSplitActions() has created; before that, the setters do
 * nothing. Whether the item is checkable or checked is set on the main action, from which the row
 * takes it over, while the other settings go straight to the widgets. Setters that change the
 * width in front of the text also call updateIconSpacer() to keep the second line aligned.
 */
#include "ui/popups/NuvoCompositeMenuActionPrivate.h"

#include "ui/draw/KDrawHelperTheme.h"

#include <QLayout>

// Settings. Empty texts and icons leave a part unchanged.

namespace {

template<typename Label>
void showText(Label* label, const QString& text)
{
    // An empty text neither clears nor hides a label that is already shown.
    if (text.isEmpty())
        return;
    label->setText(text);
    label->show();
}

} // namespace

void NuvoCompositeMenuAction::setActionCheckedEnabled(bool enabled)
{
    // The main action is changed rather than the row, so that the two can't disagree.
    if (d->row && d->mainAction)
        d->mainAction->setCheckable(enabled);
}

void NuvoCompositeMenuAction::setActionCheckStatus(bool checked)
{
    // A status set while the row isn't checkable is dropped, not remembered. Make the item
    // checkable first.
    if (d->row && d->mainAction && d->parts()->isCheckable)
        d->mainAction->setChecked(checked);
}

void NuvoCompositeMenuAction::setActionCheckStayMode(bool stay)
{
    // This takes effect at the next click, in onActionBtnClicked(), and only if the row is
    // checkable then.
    if (d->row)
        d->staysOpen = stay;
}

void NuvoCompositeMenuAction::setActionCheckIcon(const QIcon& icon)
{
    if (!d->row || icon.isNull())
        return;
    d->parts()->check->setIcon(icon);
    d->parts()->check->update();
}

void NuvoCompositeMenuAction::setActionCheckIconSize(const QSize& size)
{
    if (!d->row)
        return;
    d->parts()->check->setIconSize(size);
    // The width of the mark is part of the second line's indent.
    d->row->updateIconSpacer();
}

void NuvoCompositeMenuAction::setCheckboxVisible(bool visible)
{
    if (d->row)
        d->parts()->check->setForced(visible);
}

void NuvoCompositeMenuAction::setActionIcon(const QIcon& icon)
{
    if (!d->row)
        return;
    // The flag is set before the check, so a null icon clears it.
    setProperty("menuItemIconFlag", !icon.isNull());
    if (icon.isNull())
        return;
    d->parts()->content->setIcon(icon);
    d->row->updateIconSpacer();
}

void NuvoCompositeMenuAction::setActionText(const QString& text)
{
    if (d->row && !text.isEmpty())
        d->parts()->content->setText(text);
}

bool NuvoCompositeMenuAction::isIconVisible() const
{
    // isHidden() gives the same answer whether the menu is open or closed. isVisible() would be
    // false while it is closed.
    return d->row && !d->parts()->check->isHidden();
}

void NuvoCompositeMenuAction::setIconVisible(bool visible)
{
    if (!d->row || (visible && d->parts()->content->isIconVisible()))
        return;
    d->parts()->content->setIconVisible(visible);
    d->row->updateIconSpacer();
}

void NuvoCompositeMenuAction::setActionIconOccupy(bool occupy)
{
    // The value is only stored here. onMenuAboutToShow() reads it the next time the menu opens.
    if (d->row)
        d->parts()->keepsIconPlace = occupy;
}

bool NuvoCompositeMenuAction::applyActionTextThemeClass(const QString& themeClass, bool reapply)
{
    // The conditions are checked from left to right, so without a row or with an unknown theme
    // class the label keeps its look and the result is false.
    return d->row && KDrawHelper::hasThemeClass(themeClass) &&
           d->parts()->content->textLabel()->applyThemeClass(themeClass, reapply);
}

void NuvoCompositeMenuAction::setActionHintText(const QString& text)
{
    if (d->row)
        showText(d->parts()->hint, text);
}

void NuvoCompositeMenuAction::setActionBottomHintText(const QString& text)
{
    if (d->row)
        showText(d->parts()->bottomHint, text);
}

void NuvoCompositeMenuAction::setActionHintIcon(const QIcon& icon)
{
    if (!d->row || icon.isNull())
        return;
    d->parts()->hintButton->setIcon(icon);
    // The button is hidden until it gets its first icon. A later null icon doesn't hide it again.
    d->parts()->hintButton->show();
}

void NuvoCompositeMenuAction::setActionHintIconSize(const QSize& size)
{
    // A default QSize is -1 by -1 and is ignored, but 0 by 0 counts as valid.
    if (d->row && size.isValid())
        d->parts()->hintButton->setIconSize(size);
}

void NuvoCompositeMenuAction::setActionHintToolTip(const QString& text)
{
    if (d->row && !text.isEmpty())
        d->parts()->hintButton->setToolTip(text);
}

void NuvoCompositeMenuAction::setActionHintButtonMode(bool enabled)
{
    // Outside button mode, the mouse events pass through to the row, so a click on the icon is a
    // click on the item.
    if (d->row)
        d->parts()->hintButton->setAttribute(Qt::WA_TransparentForMouseEvents, !enabled);
}

void NuvoCompositeMenuAction::setActionTagIcon(const QIcon& icon)
{
    if (!d->row || icon.isNull())
        return;
    // The tag is null until this call, so it has to come first.
    d->row->ensureTagIcon();
    d->parts()->tag->setIcon(icon);
    // The tag is the same kind of widget as the check mark, which has an on state. Nothing else
    // turns it on for the tag.
    d->parts()->tag->setOn(true);
    d->parts()->tag->show();
}

void NuvoCompositeMenuAction::setActionTagIconSize(const QSize& size)
{
    if (!d->row || !size.isValid())
        return;
    // A tag created here stays hidden, so its sizes can be set before its icon.
    d->row->ensureTagIcon();
    d->parts()->tag->setIconSize(size);
}

void NuvoCompositeMenuAction::setActionTagWidgetSize(const QSize& size)
{
    if (!d->row || !size.isValid())
        return;
    d->row->ensureTagIcon();
    d->parts()->tag->setFixedSize(size);
}

void NuvoCompositeMenuAction::setActionSwitchEnabled(bool enabled)
{
    // The new value is stored even though the comparison uses the old one. Repeating the same
    // setting ends here.
    if (!d->row || enabled == std::exchange(d->parts()->isSwitchShown, enabled))
        return;
    d->parts()->switchButton->setVisible(enabled);
    // Enables the item if the switch has just been shown, so that the user can reach it even if
    // the main action is disabled. If the switch has been hidden, the item just follows its
    // actions again.
    updateVisibilityState(d->mainAction);
}

void NuvoCompositeMenuAction::setActionSwitchStatus(bool on)
{
    // A status set before the switch is shown is ignored, so call setActionSwitchEnabled() first.
    if (d->row && d->parts()->isSwitchShown)
        d->parts()->switchButton->setChecked(on);
}

void NuvoCompositeMenuAction::setArrowIcon(const QIcon& icon)
{
    if (!d->row || icon.isNull())
        return;
    d->parts()->arrow->setIcon(icon);
    d->parts()->arrow->update();
}

void NuvoCompositeMenuAction::setActionIconSize(const QSize& size)
{
    if (d->row && size.isValid())
        d->parts()->arrow->setIconSize(size);
}

QMargins NuvoCompositeMenuAction::contentsMargins() const
{
    // build() gives the row its layout, so a row that exists here has one.
    return d->row ? d->row->layout()->contentsMargins() : QMargins();
}

void NuvoCompositeMenuAction::setContentsMargins(const QMargins& margins)
{
    if (d->row)
        d->row->layout()->setContentsMargins(margins);
}

void NuvoCompositeMenuAction::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

// Icons have no accent here.
void NuvoCompositeMenuAction::setCocoaIconAccent(bool) {}
