/*
 * Wraps a themed text field in Qt's spin box and handles its input. A field comes in through
 * assignLineEditor(), and its text widget may follow through setLineEdit(). Both end in
 * initializeEditor(), which moves the text widget into a row of its own, with the suffix label
 * behind it, and hides the rest of the field. The hidden field still keeps the prefix and reports
 * changes of the text. Events settle pending input before the focus or the window is lost, and
 * mouse input is divided between the step buttons and the text.
 */
#include "ui/editors/FocusLeaving.h"
#include "ui/editors/NuvoSpinEditorPrivate.h"

#include "platform/krt/product.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/CellEditor.h"
#include "ui/editors/EditorFrame.h"
#include "ui/editors/FieldEvents.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QContextMenuEvent>
#include <QHBoxLayout>
#include <QMenu>

NuvoSpinEditor::NuvoSpinEditor(QWidget* parent, bool createEditor, NuvoThemeSupports::SizeType sizeType)
    : ThemedWidget(parent, QStringLiteral("NuvoSpinEditor"), sizeType)
    , d(std::make_unique<Private>(this))
{
    // The toolkit's field replaces Qt's own.
    QAbstractSpinBox::lineEdit()->hide();
    setAttribute(Qt::WA_Hover);
    // The signals are blocked so that the defaults aren't reported one by one. updateMetrics()
    // below applies them together.
    QSignalBlocker constructing(d->supports);
    d->supports.setAdaptToFontScaling(true);
    d->supports.setRefreshOnSkinChange(true);
    d->supports.setAlignment(Qt::AlignLeft | Qt::AlignVCenter, false);
    constructing.unblock();
    // The call is qualified because this class's setFont() would record the theme's font as an
    // explicit one, which then has priority over the theme.
    QWidget::setFont(d->supports.textFont());
    // This works without a text field, because placeContents() returns at once while there is no
    // row for the contents.
    d->updateMetrics();
    if (createEditor)
        assignLineEditor(new NuvoLineEditor(this, true, NuvoThemeSupports::ST_Custom));
}

NuvoSpinEditor::~NuvoSpinEditor()
{
    // The text widget is deleted later and reports the lost focus then.
    if (d->editor)
        d->editor->disconnect(this);
}

// Text field.

NuvoLineEditor* NuvoSpinEditor::lineEditor() const
{
    return d->editor;
}

QLineEdit* NuvoSpinEditor::lineEdit() const
{
    return d->editor ? d->editor->innerEdit() : nullptr;
}

// Takes the first field and becomes its parent. The same field may be passed again, but a
// different one is refused. The result is also false for a field without a text widget; it is kept
// nevertheless, and setLineEdit() can complete it.
bool NuvoSpinEditor::assignLineEditor(NuvoLineEditor* editor)
{
    if (!editor || (d->editor && d->editor != editor))
        return false;
    d->editor = editor;
    editor->setParent(this);
    return d->initializeEditor();
}

void NuvoSpinEditor::setLineEdit(QLineEdit* edit)
{
    // The text widget is used only to complete a field that lacks one. In all other cases the call
    // has no effect.
    if (edit && d->editor && !d->editor->innerEdit() && d->editor->assignInnerEdit(edit))
        d->initializeEditor();
}

// This may run twice for one field, first without and then with its text widget. The steps up to
// the check for the widget are done both times.
bool NuvoSpinEditor::Private::initializeEditor()
{
    // The locale's digits would be Thai, which the field can't read.
    if (spin->locale().language() == QLocale::Thai)
        spin->setLocale(QLocale(QLocale::English));
    editor->applyThemeClass(spin->themeClassName());
    // The spin box takes over the frame, so the field has to be asked before its own frame is
    // switched off.
    spin->setFrame(editor->hasFrame() || krt::product::isClassicUI());
    editor->setFrame(false);
    editor->setAllowBackgroundPainting(false);
    editor->setContentsMargins(0, 0, 0, 0);
    editor->setCustomContentsMargins(QMargins());
    editor->setAutoSelectAll(false);
    editor->getThemeSupports()->setRestrictBorderMargins(false);
    editor->getThemeSupports()->setAdaptToFontScaling(supports.needAdaptToFontScaling());
    spin->setAlignment(spin->alignment());

    QLineEdit* const edit = editor->innerEdit();
    if (!edit)
        return false;
    // Qt's base class has to know the text widget in order to work with its text. The call is
    // qualified because this class's own setLineEdit() ignores a widget when the field already has
    // one.
    spin->QAbstractSpinBox::setLineEdit(edit);
    // Qt gives this name to the text widget of its own spin boxes, so style sheets and searches by
    // name find this one, too.
    edit->setObjectName(QStringLiteral("qt_spinbox_lineedit"));
    edit->setProperty("NoFocusRing", true);
    edit->setFrame(false);
    editor->setFont(spin->font());
    editor->setFocusProxy(spin);
    // Install this filter last, so that it gets context menu events before the text field's filter.
    edit->removeEventFilter(spin);
    edit->installEventFilter(spin);
    // The connections are unique, so that a second run doesn't make the slots run twice for a
    // change.
    connect(editor, &NuvoLineEditor::textChanged, spin, &NuvoSpinEditor::onEditorTextChanged,
            Qt::UniqueConnection);
    connect(editor, &NuvoLineEditor::cursorPositionChanged, spin, &NuvoSpinEditor::updateMicroFocus,
            Qt::UniqueConnection);
    // This is set before relayout(), because sizeHint() gives Qt's own size until then.
    isInitialized = true;
    ensureContents();
    edit->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    // The suffix may have been set before the text field and its label be in the row already. The
    // text goes in front of it.
    contentsLayout->insertWidget(0, edit);
    // A change of parent hides a widget, so the text widget has to be shown again.
    edit->show();
    editor->hide();
    relayout();
    return true;
}

void NuvoSpinEditor::Private::ensureContents()
{
    // Either the text or the suffix may come first, and whichever does creates the row for both.
    if (contents)
        return;
    contents = new QWidget(spin);
    contentsLayout = new QHBoxLayout(contents);
    contentsLayout->setContentsMargins(0, 0, 0, 0);
    contentsLayout->setSpacing(supports.spacing());
    contentsLayout->setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
}

void NuvoSpinEditor::Private::ensureSuffixWidget()
{
    if (suffixLabel)
        return;
    ensureContents();
    suffixLabel = new NuvoLabel(spin);
    suffixLabel->setObjectName(QStringLiteral("NuvoSpinEditor_suffixWidget"));
    // The label's height hint is ignored, so that a tall label can't make the row higher than the
    // text needs.
    suffixLabel->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Ignored);
    suffixLabel->applyThemeClass(spin->themeClassName());
    suffixLabel->hide();
    contentsLayout->addWidget(suffixLabel);
    updateSuffixWidgetFont();
}

void NuvoSpinEditor::Private::updateSuffixWidgetFont()
{
    // The font comes from the text widget, not from the spin box, so that number and unit look
    // alike. Until there is a text widget, the label keeps its font.
    if (suffixLabel && editor && editor->innerEdit())
        suffixLabel->setFont(editor->innerEdit()->font());
}

QString NuvoSpinEditor::prefix() const
{
    return d->editor ? d->editor->autoPrefix() : QString();
}

void NuvoSpinEditor::setPrefix(const QString& prefix)
{
    if (!d->editor)
        return;
    d->editor->setAutoPrefix(prefix);
    // The prefix is part of the text, so a stored validation result no longer fits.
    clearValidateResultCache();
    resetLineEditWidth();
    d->relayout();
}

QString NuvoSpinEditor::suffix() const
{
    return d->suffixLabel ? d->suffixLabel->text() : QString();
}

void NuvoSpinEditor::setSuffix(const QString& suffix)
{
    // The label is created for the first suffix that isn't empty. Unlike the prefix, the suffix
    // doesn't need a text field.
    if (!suffix.isEmpty())
        d->ensureSuffixWidget();
    if (!d->suffixLabel || suffix == d->suffixLabel->text())
        return;
    // Screen readers read out the unit after the value.
    if (accessibleDescription() == d->suffixLabel->text())
        setAccessibleDescription(suffix);
    // The old suffix has to stay in the label until here. By comparing with it, the code above
    // replaces the description only if that was the old unit, and keeps one set by somebody else.
    d->suffixLabel->setText(suffix);
    d->suffixLabel->setVisible(!suffix.isEmpty());
    // A unit such as "mm" is behind the number also in layouts from right to left.
    if (suffix.isRightToLeft())
        d->contents->unsetLayoutDirection();
    else
        d->contents->setLayoutDirection(Qt::LeftToRight);
    d->relayout();
}

// Events.

bool NuvoSpinEditor::event(QEvent* event)
{
    // The work in this switch has to be done before Qt handles the event, the work that needs Qt's
    // result follows after the call of the base class.
    switch (event->type()) {
    case QEvent::FocusIn:
    case QEvent::FocusOut:
        if (d->isInitialized && event->type() == QEvent::FocusOut) {
            // The pending change comes first, so that the text written afterwards is that of the
            // final value.
            syncPendingValueChange(true);
            if (d->syncPolicy & OnFocusOut)
                syncEditorText(false, false);
        }
        if (d->editor)
            d->editor->updateByStates();
        update();
        break;
    case QEvent::Hide:
    case QEvent::Close:
        syncPendingValueChange(true);
        break;
    case QEvent::ActivationChange:
        // The event is sent when the window becomes active as well as when it stops being so. Only
        // the latter ends the input.
        if (!isActiveWindow())
            syncPendingValueChange(true);
        break;
    case QEvent::Show:
        if (d->syncPolicy & OnShown)
            syncEditorText(false, false);
        break;
    case QEvent::LanguageChange:
    case QEvent::LocaleChange:
        clearValidateResultCache();
        if (d->syncPolicy & OnLocaleChanged)
            syncEditorText(false, false);
        break;
    case QEvent::FontChange:
        if (d->editor)
            d->editor->setFont(font()); // it would give the theme's font to the text widget
        // The field has to have its new font by now, since the label copies it from the text
        // widget.
        d->updateSuffixWidgetFont();
        resetLineEditWidth();
        d->relayout();
        break;
    default:
        break;
    }
    // Direction and style have to be in effect before positions and sizes are computed from them.
    // The selection is made afterwards so that Qt's handling of the focus can't undo it.
    const bool isDone = QAbstractSpinBox::event(event);
    if (event->type() == QEvent::LayoutDirectionChange)
        d->placeContents();
    else if (event->type() == QEvent::StyleChange)
        d->updateMetrics();
    else if (event->type() == QEvent::InputMethod)
        updateMicroFocus(); // composed text may change without the cursor's position in the text
    else if (event->type() == QEvent::FocusIn && isInCell(this) &&
             static_cast<const QFocusEvent*>(event)->reason() == Qt::OtherFocusReason)
        selectAll(); // a table does so itself with Qt's own fields when it opens them
    return isDone;
}

bool NuvoSpinEditor::eventFilter(QObject* watched, QEvent* event)
{
    // The right click lands on the text widget, but the menu is to have the step entries of
    // contextMenuEvent(). The callback hands the event to the base class and so bypasses this
    // class's event().
    if (watched == lineEdit() && event->type() == QEvent::ContextMenu)
        return passContextMenu(this, lineEdit(), event,
                               [this](QEvent* passed) { return QAbstractSpinBox::event(passed); });
    return QAbstractSpinBox::eventFilter(watched, event);
}

QVariant NuvoSpinEditor::inputMethodQuery(Qt::InputMethodQuery query) const
{
    return answerOfField(this, lineEdit(), query, QAbstractSpinBox::inputMethodQuery(query));
}

void NuvoSpinEditor::resizeEvent(QResizeEvent* event)
{
    QAbstractSpinBox::resizeEvent(event);
    // Qt places the text widget on its own when the size changes, so the row is arranged after
    // that.
    d->placeContents();
}

void NuvoSpinEditor::keyPressEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter) {
        QAbstractSpinBox::keyPressEvent(event);
        return;
    }
    // Slots called while the text is interpreted may move the focus, so its state is noted first.
    const bool hadFocus = hasFocus();
    // The value is taken from the text before Qt handles the key, so that slots of
    // editingFinished() read the new value.
    interpretText();
    QAbstractSpinBox::keyPressEvent(event);
    // In a table, the delegate closes the field. If the focus left it now, the dialog would get the key, too.
    if (hadFocus && !isInCell(this))
        leaveFocus(this);
}

void NuvoSpinEditor::mousePressEvent(QMouseEvent* event)
{
    // While one step button counts as pressed, no further press is reported. Each reported press
    // thus gets a single release.
    if (event->button() == Qt::LeftButton && !d->isIncreasePressed && !d->isDecreasePressed)
        d->reportPress(event->pos());
    // The place is determined before the base class makes the step, because slots of the new value
    // may change the layout. They may even delete the editor, hence the guarded pointer.
    const bool isOnButton =
        d->increaseButtonRect().contains(event->pos()) || d->decreaseButtonRect().contains(event->pos());
    const QPointer<NuvoSpinEditor> alive(this);
    QAbstractSpinBox::mousePressEvent(event);
    if (alive && !isOnButton)
        d->besideText.pass(this, lineEdit(), event);
}

void NuvoSpinEditor::mouseMoveEvent(QMouseEvent* event)
{
    QAbstractSpinBox::mouseMoveEvent(event);
    d->besideText.pass(this, lineEdit(), event);
}

void NuvoSpinEditor::mouseReleaseEvent(QMouseEvent* event)
{
    d->reportRelease(event->pos());
    QAbstractSpinBox::mouseReleaseEvent(event);
    d->besideText.pass(this, lineEdit(), event);
}

void NuvoSpinEditor::Private::reportPress(const QPoint& position)
{
    // With isDisableOnBound(), a press counts only in a direction that is still possible.
    // Otherwise both buttons report presses, even at the end of the range.
    const StepEnabled enabled =
        spin->isDisableOnBound() ? spin->stepEnabled() : StepUpEnabled | StepDownEnabled;
    if (enabled & StepUpEnabled && increaseButtonRect().contains(position)) {
        isIncreasePressed = true;
        Q_EMIT spin->mousePressed(true);
    } else if (enabled & StepDownEnabled && decreaseButtonRect().contains(position)) {
        isDecreasePressed = true;
        Q_EMIT spin->mousePressed(false);
    }
}

// Reports the release wherever the mouse is.
void NuvoSpinEditor::Private::reportRelease(const QPoint& /*position*/)
{
    // Both flags are cleared before the signals are emitted, so that a slot that leads to another
    // release can't report the same one twice.
    const bool wasIncreasePressed = std::exchange(isIncreasePressed, false);
    const bool wasDecreasePressed = std::exchange(isDecreasePressed, false);
    if (wasIncreasePressed)
        Q_EMIT spin->mouseReleased(true);
    if (wasDecreasePressed)
        Q_EMIT spin->mouseReleased(false);
}

void NuvoSpinEditor::contextMenuEvent(QContextMenuEvent* event)
{
    QMenu* const menu = d->editor ? d->editor->createStandardContextMenu() : nullptr;
    if (!menu)
        return;
    EditorFrame::setUpMenu(menu, style());
    const StepEnabled enabled = stepEnabled();
    menu->addSeparator();
    // The editor is the context of both connections, so the steps can't be called after it is
    // gone.
    QAction* const up = menu->addAction(QAbstractSpinBox::tr("&Step up"), this, [this] { stepBy(1); });
    up->setEnabled(enabled & StepUpEnabled);
    QAction* const down = menu->addAction(QAbstractSpinBox::tr("Step &down"), this, [this] { stepBy(-1); });
    down->setEnabled(enabled & StepDownEnabled);
    menu->addSeparator();
    // A menu opened with the mouse appears at the pointer. Otherwise it appears half the editor's
    // size away from the event's horizontal position: in a field of 100 x 24 with the event at x =
    // 10, that is the point (60, 12).
    menu->popup(event->reason() == QContextMenuEvent::Mouse
                    ? event->globalPos()
                    : mapToGlobal(QPoint(event->pos().x(), 0)) + QPoint(width() / 2, height() / 2));
    event->accept();
}

#include "moc_NuvoSpinEditor.cpp"
