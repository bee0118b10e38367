/*
 * Puts a QPlainTextEdit inside the editor and passes calls and signals between the two.
 * assignInnerEdit() connects the text widget once TextEditorOver has accepted it. Most of its
 * signals are passed on directly, but textChanged goes through onTextChanged(), where verifyText()
 * can hold it back. The editor may exist without a text widget, so the forwarding methods check
 * innerEdit() first and the getters have fallback values.
 */
#include "ui/editors/NuvoPlainTextEditor.h"

#include <QScrollBar>

namespace {

// Updates the placeholder's visibility. Qt does this only when the text changes.
void updatePlaceholder(QPlainTextEdit* edit)
{
    // The slot is private in Qt and can be reached just by its name. If there is no slot of this
    // name, the call fails at run time, not when compiling.
    QMetaObject::invokeMethod(edit, "_q_textChanged");
}

} // namespace

void NuvoInnerPlainTextEdit::showEvent(QShowEvent* event)
{
    QPlainTextEdit::showEvent(event);
    updatePlaceholder(this);
}

// Without `createInnerEdit`, the editor stays empty until assignInnerEdit() is called.
NuvoPlainTextEditor::NuvoPlainTextEditor(QWidget* parent, bool createInnerEdit)
    : TextEditorOver(parent)
{
    if (createInnerEdit)
        assignInnerEdit(new NuvoInnerPlainTextEdit(this));
}

NuvoPlainTextEditor::~NuvoPlainTextEditor() = default;

bool NuvoPlainTextEditor::assignInnerEdit(QPlainTextEdit* edit)
{
    // Must come first: a rejected widget must not be connected.
    if (!takeInnerEdit(edit))
        return false;
    using Edit = QPlainTextEdit;
    using Editor = NuvoPlainTextEditor;
    // Not connected to the signal textChanged() itself, since that would get past verifyText().
    // The unique connections keep a repeated call from doubling the signals.
    connect(edit, &Edit::textChanged, this, &Editor::onTextChanged, Qt::UniqueConnection);
    connect(edit, &Edit::undoAvailable, this, &Editor::undoAvailable, Qt::UniqueConnection);
    connect(edit, &Edit::redoAvailable, this, &Editor::redoAvailable, Qt::UniqueConnection);
    connect(edit, &Edit::copyAvailable, this, &Editor::copyAvailable, Qt::UniqueConnection);
    connect(edit, &Edit::selectionChanged, this, &Editor::selectionChanged, Qt::UniqueConnection);
    connect(edit, &Edit::cursorPositionChanged, this, &Editor::cursorPositionChanged, Qt::UniqueConnection);
    connect(edit, &Edit::blockCountChanged, this, &Editor::blockCountChanged, Qt::UniqueConnection);
    connect(edit, &Edit::modificationChanged, this, &Editor::modificationChanged, Qt::UniqueConnection);
    connect(edit, &Edit::updateRequest, this, &Editor::updateRequest, Qt::UniqueConnection);
    // The second connection of updateRequest; the first one passes the signal on to users of the
    // editor.
    connect(edit, &Edit::updateRequest, this, &Editor::onUpdateRequest, Qt::UniqueConnection);
    return doInitializeInnerEditor(edit);
}

void NuvoPlainTextEditor::onTextChanged()
{
    if (verifyText())
        Q_EMIT textChanged();
}

// Updates the floating scroll bars. The text may scroll without them when it becomes shorter.
void NuvoPlainTextEditor::onUpdateRequest(const QRect& /*rect*/, int /*dy*/)
{
    for (QScrollBar* const bar : {verticalScrollBar(), horizontalScrollBar()}) {
        // A scroll bar emits this signal just when its value changes. If its range shrinks from
        // 0-40 to 0-25 at the value 10, the value stays and listeners would hear nothing.
        if (bar)
            Q_EMIT bar->valueChanged(bar->value());
    }
}

// The base class must take the new text before the refresh. The refresh is needed because the
// document's text hasn't changed.
void NuvoPlainTextEditor::_setPlaceholderText(const QString& text)
{
    TextEditorOver::_setPlaceholderText(text);
    if (innerEdit())
        updatePlaceholder(innerEdit());
}

void NuvoPlainTextEditor::setPlainText(const QString& text)
{
    setText(text);
}

// An empty document still has one block, so 0 means that there is no text widget.
int NuvoPlainTextEditor::blockCount() const
{
    return innerEdit() ? innerEdit()->blockCount() : 0;
}

// The fallback 0 is also Qt's value for "no limit".
int NuvoPlainTextEditor::maximumBlockCount() const
{
    return innerEdit() ? innerEdit()->maximumBlockCount() : 0;
}

// With a positive limit, Qt drops blocks from the start of the text and turns off the undo
// history. A limit of 3 removes the first two of five blocks. Without a text widget the count
// isn't remembered.
void NuvoPlainTextEditor::setMaximumBlockCount(int count)
{
    if (innerEdit())
        innerEdit()->setMaximumBlockCount(count);
}

// The fallback is -1 because 0 is a possible width.
int NuvoPlainTextEditor::cursorWidth() const
{
    return innerEdit() ? innerEdit()->cursorWidth() : -1;
}

bool NuvoPlainTextEditor::backgroundVisible() const
{
    return innerEdit() && innerEdit()->backgroundVisible();
}

void NuvoPlainTextEditor::setBackgroundVisible(bool visible)
{
    if (innerEdit())
        innerEdit()->setBackgroundVisible(visible);
}

bool NuvoPlainTextEditor::centerOnScroll() const
{
    return innerEdit() && innerEdit()->centerOnScroll();
}

void NuvoPlainTextEditor::setCenterOnScroll(bool center)
{
    if (innerEdit())
        innerEdit()->setCenterOnScroll(center);
}

void NuvoPlainTextEditor::centerCursor()
{
    if (innerEdit())
        innerEdit()->centerCursor();
}

void NuvoPlainTextEditor::zoomIn(int range)
{
    if (innerEdit())
        innerEdit()->zoomIn(range);
}

void NuvoPlainTextEditor::zoomOut(int range)
{
    if (innerEdit())
        innerEdit()->zoomOut(range);
}

// settleText() must follow the insertion to work on the new text. appendPlainText() and
// appendHtml() keep the same order.
void NuvoPlainTextEditor::insertPlainText(const QString& text)
{
    if (innerEdit())
        innerEdit()->insertPlainText(text);
    settleText();
}

void NuvoPlainTextEditor::appendPlainText(const QString& text)
{
    if (innerEdit())
        innerEdit()->appendPlainText(text);
    settleText();
}

void NuvoPlainTextEditor::appendHtml(const QString& html)
{
    if (innerEdit())
        innerEdit()->appendHtml(html);
    settleText();
}

QVariant NuvoPlainTextEditor::loadResource(int type, const QUrl& name)
{
    return innerEdit() ? innerEdit()->loadResource(type, name) : QVariant();
}

// The method is protected in QPlainTextEdit and made public by NuvoInnerPlainTextEdit. For a text
// widget of another class the result is therefore null. The caller owns the returned data.
QMimeData* NuvoPlainTextEditor::createMimeDataFromSelection() const
{
    const auto* const edit = qobject_cast<const NuvoInnerPlainTextEdit*>(innerEdit());
    return edit ? edit->createMimeDataFromSelection() : nullptr;
}

// Does nothing if the text widget isn't a NuvoInnerPlainTextEdit.
void NuvoPlainTextEditor::insertFromMimeData(const QMimeData* source)
{
    if (auto* const edit = qobject_cast<NuvoInnerPlainTextEdit*>(innerEdit()))
        edit->insertFromMimeData(source);
}

// The text widget answers the query, and withHints() then gets that answer together with this
// editor.
QVariant NuvoPlainTextEditor::inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const
{
    return innerEdit() ? withHints(this, query, innerEdit()->inputMethodQuery(query, argument)) : QVariant();
}

#include "moc_NuvoPlainTextEditor.cpp"
