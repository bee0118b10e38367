/*
 * Builds a one-line editor around a QLineEdit: the editor supplies frame, margins and the row for
 * buttons, while the text widget takes the typing and has its signals passed on. Focus is proxied
 * to the text widget, so its events are watched in eventFilter(), and keys sent to the editor
 * itself are handed over in event(). Font and margins come from the theme supports unless the
 * caller sets them. The text widget is optional and can be replaced, so d->edit has to be checked
 * for null before use.
 */
#include "ui/editors/NuvoLineEditorPrivate.h"

#include "platform/krt/product.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/ScaledSum.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/StyleMetric.h"
#include "ui/editors/CleanTextValidator.h"
#include "ui/editors/NuvoEditorCheckedButton.h"

#include <QCompleter>
#include <QKeyEvent>
#include <QPainter>
#include <QScreen>

#include <utility>

namespace {

// Returns whether the event is Return while the whole text is selected, as after Tab. Qt takes this for a
// completion, too, and accepts the key.
bool isReturnInWholeText(const QLineEdit& edit, const QEvent& keyPress)
{
    const int key = static_cast<const QKeyEvent&>(keyPress).key();
    // selectionStart() is -1 without a selection, so a cursor that merely stands at the beginning
    // doesn't count.
    return (key == Qt::Key_Return || key == Qt::Key_Enter) && edit.selectionStart() == 0;
}

} // namespace

NuvoLineEditor::Private::Private(NuvoLineEditor* editor)
    : editor(editor)
{}

NuvoLineEditor::Private::~Private() = default;

NuvoLineEditor::NuvoLineEditor(QWidget* parent, bool createInnerEdit, NuvoThemeSupports::SizeType sizeType)
    : NuvoAbstractEditor(parent)
    , d(std::make_unique<Private>(this))
{
    NuvoThemeSupports* const supports = themeSupports();
    if (krt::product::isClassicUI())
        supports->setUseQtStyle(true);
    // The theme supports send no signals while the size type, class name and scaling are set. The
    // font is updated once afterwards, when all three are known.
    QSignalBlocker constructing(supports);
    supports->setSizeType(sizeType);
    supports->setWidgetClassName(QStringLiteral("NuvoLineEditor"));
    setFocusPolicy(Qt::TabFocus);
    supports->setAdaptToFontScaling(true);
    constructing.unblock();

    d->updateFont();
    if (createInnerEdit) {
        d->edit = new QLineEdit(this);
        d->setUpInnerEdit();
    }
}

NuvoLineEditor::NuvoLineEditor(const QString& text, QWidget* parent, bool createInnerEdit,
                               NuvoThemeSupports::SizeType sizeType)
    : NuvoLineEditor(parent, createInnerEdit, sizeType)
{
    setText(text);
}

NuvoLineEditor::~NuvoLineEditor()
{
    // The text widget is deleted later and reports the lost focus then.
    if (d->edit)
        d->edit->disconnect(this);
}

// Text widget.

bool NuvoLineEditor::assignInnerEdit(QLineEdit* edit)
{
    if (!edit || edit == d->edit)
        return false;
    // The old widget is deleted only while it is still a child of this editor. One that has been
    // given another parent belongs to that parent.
    if (d->edit && d->edit->parentWidget() == this)
        delete d->edit;
    d->edit = edit;
    edit->setParent(this);
    edit->show();
    d->roomForAffixes = 0;
    const bool isSetUp = d->setUpInnerEdit();
    d->updateDisplayText();
    return isSetUp;
}

// If the program or a window has a style sheet, Qt ignores the palette and paints a background behind the
// text.
void NuvoLineEditor::Private::clearBackground()
{
    // The style sheet is changed only if it is exactly what this method leaves in the opposite
    // case: empty when the rule is needed, or the rule itself when it isn't needed any more.
    const bool hasStyleSheet =
        editor->style()->inherits("QStyleSheetStyle") && !editor->themeSupports()->useQtStyle();
    // Without the selector, the text's context menu would have no background either.
    const QString clear = QStringLiteral("QLineEdit { background: transparent }");
    // The caller's own style sheet is left unchanged.
    if (edit->styleSheet() == (hasStyleSheet ? QString() : clear))
        edit->setStyleSheet(hasStyleSheet ? clear : QString());
}

bool NuvoLineEditor::Private::setUpInnerEdit()
{
    edit->setFont(editor->font());
    updateTextHeight();
    edit->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    edit->setFrame(editor->themeSupports()->useQtStyle());
    edit->setProperty("NoFocusRing", true);
    // Focus given to the editor goes to the text widget. That is why the focus handling hangs on
    // the event filter and not on the editor's own focus events.
    editor->setFocusProxy(edit);
    editor->updateInnerEditorPalette();
    clearBackground();

    // Unique connections let this setup run again for the same widget without delivering a signal
    // twice.
    connect(edit, &QLineEdit::textChanged, editor, &NuvoLineEditor::onContentTextChanged,
            Qt::UniqueConnection);
    connect(edit, &QLineEdit::textEdited, editor, &NuvoLineEditor::onTextEdited, Qt::UniqueConnection);
    connect(edit, &QLineEdit::cursorPositionChanged, editor, &NuvoLineEditor::onCursorPosChanged,
            Qt::UniqueConnection);
    connect(edit, &QLineEdit::selectionChanged, editor, &NuvoLineEditor::onSelectionChanged,
            Qt::UniqueConnection);
    connect(edit, &QLineEdit::editingFinished, editor, &NuvoLineEditor::editingFinished,
            Qt::UniqueConnection);
    connect(edit, &QLineEdit::returnPressed, editor, &NuvoLineEditor::returnPressed, Qt::UniqueConnection);
    connect(edit, &QLineEdit::inputRejected, editor, &NuvoLineEditor::inputRejected, Qt::UniqueConnection);

    // After a refusal, the widget is connected and remains the current one, but it isn't put into
    // the layout. assignInnerEdit() passes the false on to its caller.
    if (!editor->doInitializeInnerEditor(edit))
        return false;
    putIntoLayout();
    updateContentsMargins();
    return true;
}

// An additional layout centres the text vertically in a higher editor.
void NuvoLineEditor::Private::putIntoLayout()
{
    QBoxLayout* const row = editor->mainLayout();
    row->removeWidget(edit);
    if (!editLayout) {
        editLayout = new QVBoxLayout;
        editLayout->setContentsMargins(0, 0, 0, 0);
        editLayout->setSpacing(0);
        // The text goes to index 1, behind the first item of the row. In an empty row, -1 appends
        // it.
        row->insertLayout(row->count() < 1 ? -1 : 1, editLayout);
    }
    // Deleting a layout item doesn't delete its widget. This only clears the place, so that the
    // layout holds the current text widget alone.
    while (QLayoutItem* const item = editLayout->takeAt(0))
        delete item;
    editLayout->addWidget(edit);
}

QBoxLayout* NuvoLineEditor::createMainLayout()
{
    auto* const row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    return row;
}

bool NuvoLineEditor::needTransferEventToInnerEdit(QEvent* event) const
{
    if (event->type() == QEvent::InputMethod)
        return true;
    if (event->type() != QEvent::KeyPress)
        return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    // Escape, Return and Enter stay with the editor, so that its base class can handle them or
    // leave them to the parent.
    return key != Qt::Key_Escape && key != Qt::Key_Return && key != Qt::Key_Enter;
}

bool NuvoLineEditor::event(QEvent* event)
{
    const QEvent::Type type = event->type();
    if (d->edit && (type == QEvent::KeyPress || type == QEvent::InputMethod) &&
        needTransferEventToInnerEdit(event)) {
        // This event doesn't pass the event filter.
        if (type == QEvent::InputMethod)
            d->composedText = static_cast<const QInputMethodEvent*>(event)->preeditString();
        // As in eventFilter(), deleteWithinRange() gets the key first. If it returns true, the
        // text widget doesn't see the key.
        const bool isDone =
            type == QEvent::KeyPress && d->deleteWithinRange(static_cast<const QKeyEvent*>(event));
        return isDone || d->edit->event(event);
    }
    // In a combo box, the text widget's focus proxy is the box.
    if (d->edit && d->edit->focusProxy()) {
        if (d->autoLocateToBegin && (type == QEvent::FocusOut || type == QEvent::Show))
            d->locateToBegin();
        // Return in a selected text isn't counted as a completion. Even when the text widget
        // accepts it, it goes on to the base class.
        const bool completes = type == QEvent::KeyPress && !isReturnInWholeText(*d->edit, *event);
        if (type == QEvent::KeyPress || type == QEvent::FocusIn || type == QEvent::FocusOut ||
            type == QEvent::ShortcutOverride)
            d->edit->event(event);
        // QWidget would ignore a key that the text widget has accepted, such as Return for a completion.
        if (completes && event->isAccepted())
            return true;
    }
    return NuvoAbstractEditor::event(event);
}

// Follows the events of the text widget and of the list of suggestions before they handle them.
// Apart from a key that deleteWithinRange() has dealt with, the events go on to the base class.
bool NuvoLineEditor::eventFilter(QObject* watched, QEvent* event)
{
    if (d->edit && watched == d->edit) {
        switch (event->type()) {
        case QEvent::FocusIn:
            d->onFocusIn(static_cast<QFocusEvent*>(event)->reason());
            break;
        case QEvent::FocusOut:
            d->onFocusOut(static_cast<QFocusEvent*>(event)->reason());
            break;
        case QEvent::Move:
        case QEvent::Resize:
            d->alignPrefixText();
            break;
        case QEvent::MouseButtonRelease:
            if (isEnabled())
                d->showAffixes(true);
            break;
        case QEvent::InputMethod:
            // Text that is still being composed isn't part of text(). paintEvent() needs it to
            // know that the placeholder must go, and update() is called because the editor, not
            // the text widget, paints that placeholder.
            d->composedText = static_cast<QInputMethodEvent*>(event)->preeditString();
            update();
            break;
        case QEvent::KeyPress:
            if (d->deleteWithinRange(static_cast<QKeyEvent*>(event)))
                return true;
            break;
        default:
            break;
        }
    } else if (watched == d->suggestions && (event->type() == QEvent::Show || event->type() == QEvent::Move ||
                                             event->type() == QEvent::Resize)) {
        d->placeSuggestions();
    }
    return NuvoAbstractEditor::eventFilter(watched, event);
}

// Focus and cursor.

void NuvoLineEditor::Private::onFocusIn(Qt::FocusReason reason)
{
    if (!editor->isEnabled())
        return;
    // A saved position of -1 means that there is nothing to restore. Setting the cursor clears a
    // selection, so a selection that survived a change of windows is left alone. After a popup,
    // the cursor wasn't moved in the first place.
    if (autoLocateToBegin && savedCursorPosition >= 0) {
        const bool keepsSelection = reason == Qt::ActiveWindowFocusReason && edit->hasSelectedText();
        if (reason != Qt::PopupFocusReason && !keepsSelection)
            edit->setCursorPosition(savedCursorPosition);
        savedCursorPosition = -1;
    }
    showAffixes(true);
}

// Moves the list of suggestions to the field's edge. Qt places it at the text widget inside.
void NuvoLineEditor::Private::placeSuggestions()
{
    if (!edit->completer() || edit->completer()->widget() != edit)
        return; // a combo box has its own list
    const QRect field(editor->mapToGlobal(QPoint()), editor->size());
    QRect place(field.left(), 0, field.width(), suggestions->height());
    // Qt has already chosen the side with room for the list. The centre of the list tells whether
    // that is above or below the field, and the same side is kept.
    if (suggestions->geometry().center().y() < field.center().y())
        place.moveBottom(field.top() - 1);
    else
        place.moveTop(field.bottom() + 1);
    // What doesn't fit on the screen is cut off. With a field ending at 1000 and a screen ending
    // at 1079, a list 200 high covers 1001 to 1079 and becomes 79 high.
    place &= editor->screen()->availableGeometry();
    // setGeometry() causes Move and Resize events, which lead back here through eventFilter(). The
    // comparison ends this circle once the place is right.
    if (place != suggestions->geometry())
        suggestions->setGeometry(place);
}

void NuvoLineEditor::Private::onFocusOut(Qt::FocusReason reason)
{
    // Must be stored before locateToBegin(), which reads it. event() also calls that method,
    // without a reason of its own.
    focusOutReason = reason;
    showAffixes(false);
    if (autoLocateToBegin)
        locateToBegin();
}

void NuvoLineEditor::Private::locateToBegin()
{
    // Only the first call saves the position. With the cursor at 7, a second call would otherwise
    // save the 0 set below, and onFocusIn() couldn't return to 7.
    if (savedCursorPosition < 0)
        savedCursorPosition = edit->cursorPosition();
    const bool keepsSelection = focusOutReason == Qt::ActiveWindowFocusReason && edit->hasSelectedText();
    if (focusOutReason != Qt::PopupFocusReason && !keepsSelection)
        edit->setCursorPosition(0);
}

void NuvoLineEditor::mousePressEvent(QMouseEvent* event)
{
    // The focus policy covers only Tab, so a click beside the text has to set the focus
    // explicitly.
    setFocus(Qt::MouseFocusReason);
    NuvoAbstractEditor::mousePressEvent(event);
}

void NuvoLineEditor::focusInEvent(QFocusEvent* event)
{
    NuvoAbstractEditor::focusInEvent(event);
    // Delayed, because the click that set the focus also sets the cursor.
    if (d->autoSelectAll)
        QMetaObject::invokeMethod(this, &NuvoLineEditor::selectAll, Qt::QueuedConnection);
}

bool NuvoLineEditor::isAutoSelectAll() const
{
    return d->autoSelectAll;
}

void NuvoLineEditor::setAutoSelectAll(bool selectAll)
{
    d->autoSelectAll = selectAll;
}

bool NuvoLineEditor::isAutoLocateToBegin() const
{
    return d->autoLocateToBegin;
}

void NuvoLineEditor::setAutoLocateToBegin(bool locate)
{
    d->autoLocateToBegin = locate;
}

// Size and look.

NuvoThemeSupports::SizeType NuvoLineEditor::sizeType() const
{
    return themeSupports()->sizeType();
}

void NuvoLineEditor::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    themeSupports()->setSizeType(sizeType);
    if (d->clearButton)
        d->clearButton->setSizeType(sizeType);
}

void NuvoLineEditor::onSizeTypeChanged()
{
    d->updateFont();
    d->updateContentsMargins();
    d->updateClearButtonSize();
}

void NuvoLineEditor::onFontScalingFactorChanged()
{
    d->updateFont();
}

void NuvoLineEditor::onThemePropertiesRefresh()
{
    NuvoAbstractEditor::onThemePropertiesRefresh();
    d->updateFont();
    d->updateContentsMargins();
    if (d->prefixWidget) {
        d->prefixWidget->applyThemeClass(themeClassName());
        d->prefixWidget->setSpacing(spacing());
    }
}

void NuvoLineEditor::Private::updateFont()
{
    const NuvoThemeSupports* const supports = editor->themeSupports();
    // Calls the QWidget version, because setFont() of this class would store the theme's font as
    // the caller's explicit one. The resulting FontChange reaches the text widget through
    // changeEvent().
    if (supports->needAutoUpdateFont() && !supports->usingExplicitTextFont())
        editor->QWidget::setFont(supports->textFont());
}

void NuvoLineEditor::setFont(const QFont& font)
{
    // The font isn't set on the widget here. Once it is stored as explicit, updateFont() no longer
    // applies the theme's font.
    themeSupports()->setExplicitTextFont(font);
}

void NuvoLineEditor::changeEvent(QEvent* event)
{
    NuvoAbstractEditor::changeEvent(event);
    // A style sheet may have been added or removed with the new style, so the background is
    // checked again.
    if (event->type() == QEvent::StyleChange && d->edit)
        d->clearBackground();
    if (event->type() != QEvent::FontChange || !d->edit)
        return;
    // Font, prefix caption and maximum height of the text change together. Otherwise, larger
    // letters would be cut off at the old line height.
    d->edit->setFont(font());
    if (d->prefixWidget)
        d->prefixWidget->textLabel()->setFont(font());
    d->updateTextHeight();
    updateGeometry();
}

void NuvoLineEditor::Private::updateTextHeight()
{
    // The style's own field has a frame around the text.
    edit->setMaximumHeight(editor->themeSupports()->useQtStyle()
                               ? QWIDGETSIZE_MAX
                               : KDrawHelper::getDesignTextLineHeight(editor->font()));
}

QSize NuvoLineEditor::sizeHint() const
{
    QSize size = NuvoAbstractEditor::sizeHint();
    if (d->editLayout && !themeSupports()->useQtStyle()) {
        const QMargins margins = d->editLayout->contentsMargins();
        const QMargins outer = contentsMargins();
        // Counts the vertical margins in both places: setSplitMargins() puts them around the text,
        // but a caller's setContentsMargins() puts them around the whole editor.
        size.setHeight(scaledSum({KDrawHelper::getDesignTextLineHeight(font()), margins.top(),
                                  margins.bottom(), outer.top(), outer.bottom()}));
    }
    return size;
}

void NuvoLineEditor::setContentsMargins(const QMargins& margins)
{
    // updateContentsMargins() asks whether the default margins are in use. Without this, a later
    // theme or size change could replace the caller's margins.
    themeSupports()->setUsingDefaultContentsMargins(false);
    QWidget::setContentsMargins(margins);
}

void NuvoLineEditor::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

void NuvoLineEditor::setInnerLayoutMargins(const QMargins& margins)
{
    d->setLayoutMargins(margins);
}

void NuvoLineEditor::Private::setLayoutMargins(const QMargins& margins)
{
    if (!editLayout)
        return;
    // While the Qt style is on, the margins are only put aside. updateControlStyle() brings them
    // back with the editor's own style.
    if (editor->themeSupports()->useQtStyle())
        ownLayoutMargins = margins;
    else
        editLayout->setContentsMargins(margins);
}

void NuvoLineEditor::resetContentsMargins()
{
    // Calls the QWidget version, because the overload of this class would mark these margins as
    // the caller's own.
    QWidget::setContentsMargins(themeSupports()->useQtStyle() ? QMargins() : customContentsMargins());
}

// Gives the vertical margins to the text widget, because the buttons beside it may be higher.
void NuvoLineEditor::Private::setSplitMargins(const QMargins& margins)
{
    // For example, margins of 10, 6, 8, 6 become 0, 6, 0, 6 around the text and 10, 0, 8, 0 around
    // the editor. The custom margins must be set before resetContentsMargins(), which reads them.
    setLayoutMargins(QMargins(0, margins.top(), 0, margins.bottom()));
    editor->setCustomContentsMargins(QMargins(margins.left(), 0, margins.right(), 0));
    editor->resetContentsMargins();
}

void NuvoLineEditor::Private::updateContentsMargins()
{
    const NuvoStyle* const style = sizingStyle(editor->style());
    const NuvoThemeSupports* const supports = editor->themeSupports();
    // Leaves the margins alone with the Qt style, after the caller has set margins, or when
    // automatic updates are off.
    if (supports->useQtStyle() || !supports->needUsingDefaultContentsMargins() ||
        !supports->needAutoUpdateContentsMargins())
        return;
    KStyleOptionLiteEditor option;
    editor->initStyleOption(option);
    const QMargins usual = style->marginsMetric(NuvoStyle::LineEditorContent, &option, editor);
    setSplitMargins(supports->presetContentsMargins(usual));
}

void NuvoLineEditor::onThemeContentsMarginsChanged(const QMargins& margins)
{
    d->setSplitMargins(margins);
    adjustSize();
    updateGeometry();
}

void NuvoLineEditor::setFrame(bool frame)
{
    NuvoAbstractEditor::setFrame(frame);
    if (themeSupports()->useQtStyle() && d->edit)
        d->edit->setFrame(frame);
}

bool NuvoLineEditor::isCapsuleModeEnabled() const
{
    return d->capsuleMode;
}

void NuvoLineEditor::setCapsuleModeEnabled(bool enabled)
{
    d->capsuleMode = enabled;
    if (d->clearButton)
        d->clearButton->setCapsuleModeEnabled(enabled);
    update();
}

void NuvoLineEditor::initStyleOption(KStyleOptionLiteEditor& option) const
{
    NuvoAbstractEditor::initStyleOption(option);
    themeSupports()->assignStyleOptionState(option.state);
}

void NuvoLineEditor::updateControlStyle(bool useQtStyle)
{
    NuvoAbstractEditor::updateControlStyle(useQtStyle);
    // The frame changes sides with the style: the text widget draws it in the Qt style, the editor
    // otherwise.
    NuvoAbstractEditor::setFrame(!useQtStyle);
    if (d->edit) {
        // The style's own field needs prefix and suffix, too.
        d->edit->installEventFilter(this);
        d->edit->setFrame(useQtStyle);
        d->edit->setClearButtonEnabled(useQtStyle && d->clearButtonEnabled);
    }
    if (d->editLayout) {
        // Swaps the margins in use with those put aside for the other style. If the text has 6
        // above and below and 0 is put aside, changing to the Qt style sets 0 and keeps 6, and
        // changing back sets 6 again. This relies on the style having really changed since the
        // last call.
        const QMargins margins = std::exchange(d->ownLayoutMargins, d->editLayout->contentsMargins());
        d->editLayout->setContentsMargins(margins);
        d->updateTextHeight();
        d->updateContentsMargins();
    }
    d->updateClearBtn();
    d->updateClearButtonVisible();
    if (useQtStyle)
        d->hidePasswordAgain();
    d->updateRevealerBtn();
}

void NuvoLineEditor::paintEvent(QPaintEvent* event)
{
    // The base class paints first, so that its background doesn't cover the placeholder.
    NuvoAbstractEditor::paintEvent(event);
    // The text widget doesn't show a centred placeholder while it has the focus.
    if (d->edit && d->edit->hasFocus() && d->edit->text().isEmpty() && d->composedText.isEmpty() &&
        d->edit->alignment() & Qt::AlignHCenter)
        d->paintPlaceholder();
}

void NuvoLineEditor::Private::paintPlaceholder()
{
    const QString placeholder = edit->placeholderText();
    // The direction follows the placeholder's own letters, not the layout of the program, so an
    // Arabic text is ordered and shortened correctly in a left-to-right window.
    const Qt::LayoutDirection direction = placeholder.isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight;
    const QRect place = edit->geometry().marginsRemoved(edit->contentsMargins()).adjusted(2, 1, 0, 0);
    QPainter painter(editor);
    painter.setFont(editor->font());
    painter.setPen(edit->palette().color(QPalette::PlaceholderText));
    painter.setLayoutDirection(direction);
    painter.drawText(place, int(QStyle::visualAlignment(direction, edit->alignment())),
                     editor->fontMetrics().elidedText(placeholder, Qt::ElideRight, place.width()));
}

#include "moc_NuvoLineEditor.cpp"
