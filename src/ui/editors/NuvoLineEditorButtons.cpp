/*
 * Manages the optional helpers around the text of a line editor: a button that clears it, a button
 * that reveals a password, and a label with an icon or caption before it. Each helper is created
 * by an ensure function when it is first needed and may be null until then, so the getters fall
 * back to empty values. Setters store a wish and then call update functions, which derive size,
 * place in the row and visibility from the stored state. In the toolkit's own look the two buttons
 * stay hidden, and the clear setting goes to QLineEdit instead.
 */
#include "ui/editors/NuvoLineEditorPrivate.h"

#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/EditorFrame.h"
#include "ui/editors/NuvoEditorCheckedButton.h"
#include "ui/icons/KDrawHelperIcon.h"

namespace {

// Edge lengths before scaling; dpiScaledSize() adapts them to the screen where they are used.
constexpr int UsualButtonSize = 20;
constexpr int UsualIconSize = 16;

// Returns the style's size for the editor, or a square if it has none.
QSize sizeFromStyle(const QWidget* editor, const KStyleOptionLiteEditor& option,
                    NuvoStyle::KSizeMetric metric, int usual)
{
    const NuvoStyle* const style = sizingStyle(editor->style());
    const QSize size = style->sizeMetric(metric, &option, editor);
    // isEmpty() is already true if one side is 0 or less, so a style answer of 24 x 0 is replaced
    // as a whole.
    return size.isEmpty() ? Scaling::dpiScaledSize(usual, usual) : size;
}

} // namespace

// Returns the size from the theme class, or else from the style.
QSize NuvoLineEditor::Private::actualButtonSize() const
{
    KStyleOptionLiteEditor option;
    editor->initStyleOption(option);
    const QSize preset = sizeFromStyle(editor, option, NuvoStyle::LineEditorClearButtonSize, UsualButtonSize);
    const QString themeClass = editor->themeClassName();
    const int width = scaledHint(themeClass, QStringLiteral("button-width"));
    const int height = scaledHint(themeClass, QStringLiteral("button-height"));
    // Both hints must be positive. A width of 24 with a height of 0 yields the preset, not a mix
    // of the two.
    return width > 0 && height > 0 ? QSize(width, height) : preset;
}

// Unlike the button size, the icon size takes no hint from the theme class.
QSize NuvoLineEditor::Private::presetButtonIconSize() const
{
    KStyleOptionLiteEditor option;
    editor->initStyleOption(option);
    return sizeFromStyle(editor, option, NuvoStyle::LineEditorClearButtonIconSize, UsualIconSize);
}

// Clear button.

void NuvoLineEditor::ensureClearBtn()
{
    if (d->clearButton)
        return;
    d->clearButton = new NuvoCloseButton(this, true);
    // Stays hidden until updateClearButtonVisible() finds text that can be cleared. It isn't in
    // the layout yet either; updateClearBtn() puts it there.
    d->clearButton->hide();
    d->clearButton->setAccessibleName(tr("Clear"));
    d->clearButton->setSizeType(sizeType());
    d->updateClearButtonSize();
    connect(d->clearButton, &NuvoCloseButton::clicked, this, &NuvoLineEditor::onClearButtonClicked);
}

bool NuvoLineEditor::isClearButtonEnabled() const
{
    return d->clearButtonEnabled;
}

void NuvoLineEditor::setClearButtonEnabled(bool enabled)
{
    // Without a text widget the request is dropped and not remembered.
    if (!d->edit || enabled == d->clearButtonEnabled)
        return;
    d->clearButtonEnabled = enabled;
    // QLineEdit has a clear button of its own for the toolkit's look.
    if (themeSupports()->useQtStyle()) {
        d->edit->setClearButtonEnabled(enabled);
        return;
    }
    if (enabled)
        ensureClearBtn();
    // Size policy and place in the row come first, so that showing the button doesn't shift the
    // text.
    d->updateClearBtn();
    d->updateClearButtonVisible();
}

QIcon NuvoLineEditor::clearButtonIcon() const
{
    return d->clearButton ? d->clearButton->icon() : QIcon();
}

// Doesn't create the button, so the icon has an effect only if the button already exists.
void NuvoLineEditor::setClearButtonIcon(const QIcon& icon)
{
    if (d->clearButton)
        d->clearButton->setIcon(icon);
}

// Brings the button in line with the settings. It may be called repeatedly, because it creates the
// button and puts it into the row only if that hasn't happened yet.
void NuvoLineEditor::Private::updateClearBtn()
{
    const bool isOwnStyle = !editor->themeSupports()->useQtStyle();
    if (!clearButton && clearButtonEnabled && isOwnStyle)
        editor->ensureClearBtn();
    if (!clearButton)
        return;
    // The text must not move when the button appears.
    QSizePolicy policy = clearButton->sizePolicy();
    // A disabled button gives its room back to the text.
    policy.setRetainSizeWhenHidden(clearButtonEnabled && isOwnStyle);
    clearButton->setSizePolicy(policy);
    // A click must not take the keyboard focus from the text.
    clearButton->setFocusPolicy(Qt::NoFocus);
    clearButton->setCapsuleModeEnabled(capsuleMode);
    clearButton->setContentsMargins(0, 0, 0, 0);
    updateClearButtonSize();
    auto* const row = qobject_cast<QHBoxLayout*>(editor->mainLayout());
    // indexOf() is -1 for a widget outside the row, so the button is inserted just once. With the
    // text at index 1 it lands at index 2, directly behind it.
    if (row && row->indexOf(clearButton) < 0)
        row->insertWidget(row->indexOf(editLayout) + 1, clearButton, 0, Qt::AlignVCenter);
}

void NuvoLineEditor::Private::updateClearButtonSize()
{
    if (!clearButton)
        return;
    clearButton->setIconSize(presetButtonIconSize());
    // The fixed size keeps the layout from stretching the button.
    clearButton->setFixedSize(actualButtonSize());
}

void NuvoLineEditor::Private::updateClearButtonVisible()
{
    // cleanText() leaves out prefix and suffix, so a field that holds just these counts as empty
    // and shows no button.
    if (clearButton)
        clearButton->setVisible(clearButtonEnabled && !editor->themeSupports()->useQtStyle() &&
                                !editor->isReadOnly() && !editor->cleanText().isEmpty());
}

void NuvoLineEditor::onClearButtonClicked()
{
    // Clears first, so that receivers of the signal already find the new state.
    _clear();
    Q_EMIT clearButtonClicked();
}

// Button that shows the password.

void NuvoLineEditor::Private::ensureRevealerBtn()
{
    // Creates nothing in the toolkit's look, so callers must check the pointer afterwards.
    if (revealer || editor->themeSupports()->useQtStyle())
        return;
    revealer = new NuvoEditorCheckedButton(editor);
    revealer->setProperty("themeClassName", QStringLiteral("NuvoButton_Status"));
    // The checked state means that the password is hidden, see updateRevealerBtnState().
    revealer->setAccessibleName(tr("Hide password"));
    revealer->setIconSize(Scaling::dpiScaledSize(UsualIconSize, UsualIconSize));
    revealer->setVisible(false);
    // This connection updates the tooltip; setPasswordRevealer() adds the one that switches the
    // echo mode.
    connect(revealer, &NuvoEditorCheckedButton::toggled, editor, &NuvoLineEditor::onRevealerToggled);
}

void NuvoLineEditor::Private::setDefaultRevealerIcon()
{
    // An icon from setRevealerIcon() takes precedence.
    if (!revealer || !revealer->icon().isNull())
        return;
    const bool isClean = editor->themeSupports()->getCleanSurfaceFlag();
    revealer->setIcon(KDrawHelper::loadIcon(isClean ? "clean_editor_stroke_show" : "editor_stroke_show",
                                            editor, KDrawHelper::IconDimensionLarge));
}

void NuvoLineEditor::Private::updateRevealerBtn()
{
    if (!revealer)
        return;
    // Takes the larger value for each side: an icon of 24 x 24 enlarges a button of 20 x 20.
    revealer->setFixedSize(revealer->iconSize().expandedTo(actualButtonSize()));
    revealer->setVisible(revealerPlacement != NoRevealer && !isRevealerTurnedOff &&
                         !editor->themeSupports()->useQtStyle());
    auto* const row = qobject_cast<QHBoxLayout*>(editor->mainLayout());
    if (!row || !editLayout || (revealerPlacement != BeforeText && revealerPlacement != BehindText))
        return;
    // Taken out first, because its old place would otherwise count in the indexes below.
    row->removeWidget(revealer);
    int index = row->indexOf(editLayout);
    // Behind the text means behind the clear button, too: with the text at 1 and the clear button
    // at 2, the index becomes 3. Before the text, the button takes over the text's index and
    // pushes it on.
    if (revealerPlacement == BehindText)
        index = qMax(index, clearButton ? row->indexOf(clearButton) : -1) + 1;
    row->insertWidget(index, revealer, 0, Qt::AlignCenter);
}

bool NuvoLineEditor::hasPasswordRevealer() const
{
    return d->hasRevealer;
}

void NuvoLineEditor::setPasswordRevealer(bool on)
{
    // Switching on needs a place. This call also creates the button and gives it an icon.
    if (d->revealerPlacement == NoRevealer && on)
        setRevealerPlacement(BehindText);
    if (on == d->hasRevealer)
        return;
    d->hasRevealer = on;
    // The placement stays stored, so the button can return to the same side.
    d->isRevealerTurnedOff = !on;
    if (on) {
        d->ensureRevealerBtn();
        // Sets the check state before onRevealPassword() is connected below. Otherwise the toggled
        // signal could turn PasswordEchoOnEdit into Password.
        d->updateRevealerBtnState();
    } else {
        d->hidePasswordAgain();
    }
    if (!d->revealer)
        return;
    d->updateRevealerBtn();
    if (on)
        connect(d->revealer, &NuvoEditorCheckedButton::toggled, this, &NuvoLineEditor::onRevealPassword,
                Qt::UniqueConnection);
    else
        disconnect(d->revealer, &NuvoEditorCheckedButton::toggled, this, &NuvoLineEditor::onRevealPassword);
}

int NuvoLineEditor::revealerPlacement() const
{
    return d->revealerPlacement;
}

void NuvoLineEditor::setRevealerPlacement(int placement)
{
    if (themeSupports()->useQtStyle() || placement == d->revealerPlacement)
        return;
    d->revealerPlacement = placement;
    // A new placement also ends the state in which the button was switched off.
    d->isRevealerTurnedOff = false;
    if (placement == NoRevealer)
        d->hidePasswordAgain();
    else
        d->ensureRevealerBtn();
    d->updateRevealerBtn();
    d->setDefaultRevealerIcon();
}

// Hides the password when the button disappears, because the user couldn't do it any more.
void NuvoLineEditor::Private::hidePasswordAgain()
{
    // The flag is set when the button reveals the text. Text made readable by
    // setPasswordMode(false) stays readable.
    if (passwordRevealed)
        editor->setPasswordMode(true);
}

void NuvoLineEditor::onRevealPassword(bool checked)
{
    setEchoMode(checked ? QLineEdit::Password : QLineEdit::Normal);
    d->passwordRevealed = !checked;
}

void NuvoLineEditor::onRevealerToggled(bool /*checked*/)
{
    d->updateRevealerTooltip();
}

bool NuvoLineEditor::passwordMode() const
{
    const QLineEdit::EchoMode mode = echoMode();
    return mode == QLineEdit::Password || mode == QLineEdit::PasswordEchoOnEdit;
}

void NuvoLineEditor::setPasswordMode(bool password)
{
    setEchoMode(password ? QLineEdit::Password : QLineEdit::Normal);
    d->updateRevealerBtnState();
    // Must come last. Unchecking the button above may emit toggled, and onRevealPassword() would
    // then leave the flag set, as if the user had revealed the text.
    d->passwordRevealed = false;
}

void NuvoLineEditor::Private::updateRevealerBtnState()
{
    if (revealer)
        revealer->setChecked(editor->passwordMode());
    // Needed even if the check state stays the same, since toggled isn't emitted then.
    updateRevealerTooltip();
}

QIcon NuvoLineEditor::revealerIcon() const
{
    return d->revealer ? d->revealer->icon() : QIcon();
}

// Creates the button early if need be, so that the icon is kept until the button is placed.
void NuvoLineEditor::setRevealerIcon(const QIcon& icon)
{
    d->ensureRevealerBtn();
    if (d->revealer)
        d->revealer->setIcon(icon);
}

// This is the size of the icon, not of the whole button.
QSize NuvoLineEditor::revealerSize() const
{
    return d->revealer ? d->revealer->iconSize() : QSize();
}

void NuvoLineEditor::setRevealerSize(const QSize& size)
{
    d->ensureRevealerBtn();
    if (d->revealer)
        d->revealer->setIconSize(size);
    d->updateRevealerBtn();
}

QString NuvoLineEditor::revealerTooltip() const
{
    return d->revealerTooltip;
}

void NuvoLineEditor::setRevealerTooltip(const QString& text)
{
    d->ensureRevealerBtn();
    d->revealerTooltip = text;
    d->updateRevealerTooltip();
}

QString NuvoLineEditor::revealerCheckStateTooltip() const
{
    return d->revealerCheckedTooltip;
}

void NuvoLineEditor::setRevealerCheckStateTooltip(const QString& text)
{
    d->ensureRevealerBtn();
    d->revealerCheckedTooltip = text;
    d->updateRevealerTooltip();
}

void NuvoLineEditor::Private::updateRevealerTooltip()
{
    // Without a text of its own, the checked state shares the general tooltip.
    if (revealer)
        revealer->setToolTip(revealer->isChecked() && !revealerCheckedTooltip.isEmpty()
                                 ? revealerCheckedTooltip
                                 : revealerTooltip);
}

// Icon or caption before the text.

void NuvoLineEditor::Private::ensurePrefixWidget()
{
    QBoxLayout* const row = editor->mainLayout();
    if (prefixWidget || !row)
        return;
    prefixWidget = new NuvoContentLabel(editor);
    prefixWidget->hide();
    prefixWidget->setIcon(QIcon());
    prefixWidget->setIconAlignment(Qt::AlignCenter);
    // Without an alignment, the label is as high as the field, which aligns the texts.
    prefixWidget->setTextAlignment(Qt::Alignment());
    // Ignored keeps the caption's preferred height from making the row higher.
    prefixWidget->textLabel()->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Ignored);
    prefixWidget->setIconSize(Scaling::dpiScaledSize(UsualIconSize, UsualIconSize));
    prefixWidget->setFocusPolicy(Qt::NoFocus);
    prefixWidget->applyThemeClass(editor->themeClassName());
    prefixWidget->textLabel()->setFont(editor->font());
    prefixWidget->setSpacing(editor->spacing());
    // If the text isn't in the row, indexOf() gives -1, which insertWidget() would take as the
    // end. qMax() puts the label in front instead.
    row->insertWidget(qMax(0, row->indexOf(editLayout)), prefixWidget);
}

void NuvoLineEditor::Private::alignPrefixText()
{
    QLabel* const label = prefixWidget ? prefixWidget->textLabel() : nullptr;
    if (!label)
        return;
    constexpr int besideText = 2; // in screen pixels, inside a QLineEdit
    // A caption without an icon gets the gap on its outer side: left 2 and right 0, or the reverse
    // from right to left.
    const int start = prefixWidget->icon().isNull() ? besideText : 0;
    QMargins margins = label->contentsMargins();
    margins.setLeft(editor->isRightToLeft() ? 0 : start);
    margins.setRight(editor->isRightToLeft() ? start : 0);
    label->setContentsMargins(margins);
    EditorFrame::alignWithText(label, edit, editor);
}

void NuvoLineEditor::Private::updatePrefixWidgetVisible()
{
    // A label with neither a visible icon nor a caption is hidden, so that it takes no room.
    if (prefixWidget)
        prefixWidget->setVisible((prefixWidget->isIconVisible() && !prefixWidget->icon().isNull()) ||
                                 !prefixWidget->text().isEmpty());
}

QIcon NuvoLineEditor::prefixIcon() const
{
    return d->prefixWidget ? d->prefixWidget->icon() : QIcon();
}

void NuvoLineEditor::setPrefixIcon(const QIcon& icon)
{
    // A null icon is no reason to create a label, but it must still reach an existing one.
    if (!icon.isNull())
        d->ensurePrefixWidget();
    if (!d->prefixWidget)
        return;
    d->prefixWidget->setIcon(icon);
    d->updatePrefixWidgetVisible();
}

void NuvoLineEditor::setPrefixIcon(IconType type)
{
    // Other types leave the icon as it is.
    if (type != SearchIcon)
        return;
    setPrefixIcon(themeClassName().isEmpty() ? style()->standardIcon(QStyle::SP_FileDialogContentsView)
                                             : KDrawHelper::loadIcon("combobox_stroke_search", this));
}

bool NuvoLineEditor::isPrefixIconVisible() const
{
    return d->prefixWidget && d->prefixWidget->isIconVisible();
}

void NuvoLineEditor::setPrefixIconVisible(bool visible)
{
    // Hiding needs no label, so it doesn't create one.
    if (visible)
        d->ensurePrefixWidget();
    if (!d->prefixWidget)
        return;
    d->prefixWidget->setIconVisible(visible);
    d->updatePrefixWidgetVisible();
}

QString NuvoLineEditor::prefixText() const
{
    return d->prefixWidget ? d->prefixWidget->text() : QString();
}

void NuvoLineEditor::setPrefixText(const QString& text)
{
    if (!text.isEmpty())
        d->ensurePrefixWidget();
    if (!d->prefixWidget)
        return;
    d->prefixWidget->setText(text);
    d->updatePrefixWidgetVisible();
}
