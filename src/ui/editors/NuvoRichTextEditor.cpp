/*
 * Puts a QTextEdit inside the editor and can give all its lines one fixed height. The height is
 * stored in the format of each text block, so it has to be applied again when the text changes,
 * and also when the font changes if a line spacing is set. Both cases mark the layout as outdated
 * and queue updateTextLayout(), while the setters call it directly. The other methods mostly
 * forward to the text widget and have fallback values for when there is none.
 */
#include "ui/editors/NuvoRichTextEditor.h"

#include "core/kuiutil.h"
#include "ui/draw/SafeTextDocument.h"
#include "ui/gestures/KxTapToMouseSinkFilter.h"

#include <utility>

// At most one of the two values is set, as the setters reset the other one to -1, which means "not
// set". 0 counts as set.
class NuvoRichTextEditor::Private
{
public:
    int lineHeight = -1;
    int lineSpacing = -1;
    // Starts as true, so the first update looks at all blocks. updateTextLayout() clears it once
    // it goes through them.
    bool isLayoutOutdated = true;

    bool hasFixedLines() const { return lineHeight >= 0 || lineSpacing >= 0; }
};

NuvoRichTextEditor::NuvoRichTextEditor(QWidget* parent, bool createInnerEdit)
    : TextEditorOver(parent)
    , d(std::make_unique<Private>())
{
    if (!createInnerEdit)
        return;
    auto* const edit = new NuvoInnerTextEdit(this);
    GestureToMouseHelper(edit, KxTapToMouseFilter::ProcessTapAndHold);
    assignInnerEdit(edit);
}

NuvoRichTextEditor::~NuvoRichTextEditor() = default;

// The document asks its text widget for resources such as images by this method. QTextEdit's own
// lookup is replaced, not extended, as the base class isn't called.
QVariant NuvoInnerTextEdit::loadResource(int type, const QUrl& address)
{
    return safeTextResource(type, address);
}

bool NuvoRichTextEditor::assignInnerEdit(QTextEdit* edit)
{
    if (!takeInnerEdit(edit))
        return false;
    using Edit = QTextEdit;
    using Editor = NuvoRichTextEditor;
    // The signal takes the way through onTextChanged(), which also has to renew the line heights.
    connect(edit, &Edit::textChanged, this, &Editor::onTextChanged, Qt::UniqueConnection);
    connect(edit, &Edit::undoAvailable, this, &Editor::undoAvailable, Qt::UniqueConnection);
    connect(edit, &Edit::redoAvailable, this, &Editor::redoAvailable, Qt::UniqueConnection);
    connect(edit, &Edit::copyAvailable, this, &Editor::copyAvailable, Qt::UniqueConnection);
    connect(edit, &Edit::selectionChanged, this, &Editor::selectionChanged, Qt::UniqueConnection);
    connect(edit, &Edit::cursorPositionChanged, this, &Editor::cursorPositionChanged, Qt::UniqueConnection);
    connect(edit, &Edit::currentCharFormatChanged, this, &Editor::currentCharFormatChanged,
            Qt::UniqueConnection);
    return doInitializeInnerEditor(edit);
}

void NuvoRichTextEditor::onTextChanged()
{
    const bool isVerified = verifyText();
    // Done for rejected texts too: their blocks are in the document and may lack the fixed height.
    // Just the signal depends on the check.
    d->isLayoutOutdated = true;
    asyncUpdateTextLayout();
    if (isVerified)
        Q_EMIT textChanged();
}

// Fixed line height.

int NuvoRichTextEditor::fixedLineHeight() const
{
    return d->lineHeight;
}

void NuvoRichTextEditor::setFixedLineHeight(int height)
{
    // Negative heights become 0, so -1 can't be set from outside.
    height = qMax(0, height);
    if (height != d->lineHeight)
        setLineHeights(height, -1);
}

int NuvoRichTextEditor::fixedLineSpacing() const
{
    return d->lineSpacing;
}

// The counterpart of setFixedLineHeight(): it turns a fixed height off, and the lines then follow
// the font.
void NuvoRichTextEditor::setFixedLineSpacing(int spacing)
{
    spacing = qMax(0, spacing);
    if (spacing != d->lineSpacing)
        setLineHeights(-1, spacing);
}

void NuvoRichTextEditor::setLineHeights(int height, int spacing)
{
    d->lineHeight = height;
    d->lineSpacing = spacing;
    // Must be set before the call below, which otherwise returns at once and leaves the old
    // heights.
    d->isLayoutOutdated = true;
    updateTextLayout();
    Q_EMIT lineHeightChanged();
}

// A fixed height wins. With a spacing of 4 and a font 17 pixels high the result is 21, and with
// neither value set it is 17. The font is that of the editor, not of single pieces of text.
int NuvoRichTextEditor::actualLineHeight() const
{
    return d->lineHeight >= 0 ? d->lineHeight : fontMetrics().height() + qMax(0, d->lineSpacing);
}

void NuvoRichTextEditor::changeEvent(QEvent* event)
{
    TextEditorOver::changeEvent(event);
    // A fixed height doesn't depend on the font, so just a line spacing needs new heights.
    if (event->type() != QEvent::FontChange || d->lineSpacing < 0)
        return;
    d->isLayoutOutdated = true;
    asyncUpdateTextLayout();
}

// Queued, so that the document isn't changed while it is still reporting a change. Several calls
// may pile up; the first one that runs clears the flag and the others then return early.
void NuvoRichTextEditor::asyncUpdateTextLayout()
{
    if (innerEdit() && d->isLayoutOutdated && d->hasFixedLines())
        QMetaObject::invokeMethod(this, &NuvoRichTextEditor::updateTextLayout, Qt::QueuedConnection);
}

// Checks all conditions again, since they may have changed while the call was queued.
void NuvoRichTextEditor::updateTextLayout()
{
    QTextDocument* const document = this->document();
    // A change after Undo would make Redo impossible.
    if (!document || !d->isLayoutOutdated || !d->hasFixedLines() || document->isRedoAvailable())
        return;
    d->isLayoutOutdated = false;
    const int height = actualLineHeight();
    const auto isRight = [height](const QTextBlock& block) {
        const QTextBlockFormat format = block.blockFormat();
        return format.lineHeightType() == QTextBlockFormat::FixedHeight && format.lineHeight() == height;
    };
    // Collected before anything is changed, so a text that is already right causes no edit at all.
    // The positions stay valid during the loop below, because block formats don't add or remove
    // characters.
    QVector<int> wrongBlocks;
    for (QTextBlock block = document->begin(); block.isValid(); block = block.next()) {
        if (!isRight(block))
            wrongBlocks << block.position();
    }
    if (wrongBlocks.isEmpty())
        return;
    // Without the blockers, the new formats would be reported as a change of the text.
    // onTextChanged() would then mark the layout as outdated again, and users would get a
    // textChanged() though no character differs.
    const kuiutil::SignalBlocker silence(this);
    const kuiutil::SignalBlocker innerSilence(innerEdit());
    changeWithLastEdit([&](QTextCursor& cursor) {
        QTextBlockFormat format;
        format.setLineHeight(height, QTextBlockFormat::FixedHeight);
        for (const int position : wrongBlocks) {
            // Also drops any selection, so the format goes to this one block. With blocks at 0, 6
            // and 12 of which just the second is wrong, the loop runs once, for 6.
            cursor.setPosition(position);
            // Merging keeps the block's other properties, such as its alignment.
            cursor.mergeBlockFormat(format);
        }
    });
    update();
}

// Text.

void NuvoRichTextEditor::setPlainText(const QString& text)
{
    _setText(text);
}

QString NuvoRichTextEditor::toHtml() const
{
    return innerEdit() ? innerEdit()->toHtml() : QString();
}

// HTML replaces the block formats and with them the fixed heights. The text widget's textChanged
// signal brings them back through onTextChanged().
void NuvoRichTextEditor::setHtml(const QString& html)
{
    if (innerEdit())
        innerEdit()->setHtml(html);
    settleText();
}

void NuvoRichTextEditor::insertPlainText(const QString& text)
{
    if (innerEdit())
        innerEdit()->insertPlainText(text);
    settleText();
}

void NuvoRichTextEditor::insertHtml(const QString& html)
{
    if (innerEdit())
        innerEdit()->insertHtml(html);
    settleText();
}

// Adds a new paragraph, which gets its fixed height later, from the queued update.
void NuvoRichTextEditor::append(const QString& text)
{
    if (innerEdit())
        innerEdit()->append(text);
    settleText();
}

void NuvoRichTextEditor::scrollToAnchor(const QString& name)
{
    if (innerEdit())
        innerEdit()->scrollToAnchor(name);
}

bool NuvoRichTextEditor::acceptRichText() const
{
    return innerEdit() && innerEdit()->acceptRichText();
}

void NuvoRichTextEditor::setAcceptRichText(bool accept)
{
    if (innerEdit())
        innerEdit()->setAcceptRichText(accept);
}

QTextEdit::AutoFormatting NuvoRichTextEditor::autoFormatting() const
{
    return innerEdit() ? innerEdit()->autoFormatting() : QTextEdit::AutoNone;
}

void NuvoRichTextEditor::setAutoFormatting(QTextEdit::AutoFormatting features)
{
    if (innerEdit())
        innerEdit()->setAutoFormatting(features);
}

int NuvoRichTextEditor::lineWrapColumnOrWidth() const
{
    return innerEdit() ? innerEdit()->lineWrapColumnOrWidth() : 0;
}

// Qt reads the number as pixels or as columns, depending on the line wrap mode.
void NuvoRichTextEditor::setLineWrapColumnOrWidth(int width)
{
    if (innerEdit())
        innerEdit()->setLineWrapColumnOrWidth(width);
}

int NuvoRichTextEditor::cursorWidth() const
{
    return innerEdit() ? innerEdit()->cursorWidth() : 0;
}

void NuvoRichTextEditor::zoomIn(int range)
{
    if (innerEdit())
        innerEdit()->zoomIn(range);
}

void NuvoRichTextEditor::zoomOut(int range)
{
    if (innerEdit())
        innerEdit()->zoomOut(range);
}

// Gives nothing for any address. The document's resources come from
// NuvoInnerTextEdit::loadResource() instead.
QVariant NuvoRichTextEditor::loadResource(int /*type*/, const QUrl& /*name*/)
{
    return QVariant();
}

// Null for a text widget that isn't a NuvoInnerTextEdit, since the method is protected in
// QTextEdit. The caller owns the result.
QMimeData* NuvoRichTextEditor::createMimeDataFromSelection() const
{
    const auto* const edit = qobject_cast<const NuvoInnerTextEdit*>(innerEdit());
    return edit ? edit->createMimeDataFromSelection() : nullptr;
}

void NuvoRichTextEditor::insertFromMimeData(const QMimeData* source)
{
    if (auto* const edit = qobject_cast<NuvoInnerTextEdit*>(innerEdit()))
        edit->insertFromMimeData(source);
}

QVariant NuvoRichTextEditor::inputMethodQuery(Qt::InputMethodQuery query, QVariant argument) const
{
    return innerEdit() ? withHints(this, query, innerEdit()->inputMethodQuery(query, argument)) : QVariant();
}

// Format at the cursor.

Qt::Alignment NuvoRichTextEditor::alignment() const
{
    return innerEdit() ? innerEdit()->alignment() : Qt::AlignLeft;
}

// Applies to the paragraphs of the cursor or selection. The fixed line height is a separate
// property of the block and stays.
void NuvoRichTextEditor::setAlignment(Qt::Alignment alignment)
{
    if (innerEdit())
        innerEdit()->setAlignment(alignment);
}

QFont NuvoRichTextEditor::currentFont() const
{
    return innerEdit() ? innerEdit()->currentFont() : QFont();
}

// Like the font and color setters below, this changes the selected text or, without a selection,
// what is typed next.
void NuvoRichTextEditor::setCurrentFont(const QFont& font)
{
    if (innerEdit())
        innerEdit()->setCurrentFont(font);
}

QString NuvoRichTextEditor::fontFamily() const
{
    return innerEdit() ? innerEdit()->fontFamily() : QString();
}

void NuvoRichTextEditor::setFontFamily(const QString& family)
{
    if (innerEdit())
        innerEdit()->setFontFamily(family);
}

// No font has the size -1, so it shows that there is no text widget.
double NuvoRichTextEditor::fontPointSize() const
{
    return innerEdit() ? innerEdit()->fontPointSize() : -1;
}

// Larger text doesn't raise a fixed line height, because actualLineHeight() measures the editor's
// own font.
void NuvoRichTextEditor::setFontPointSize(double size)
{
    if (innerEdit())
        innerEdit()->setFontPointSize(size);
}

int NuvoRichTextEditor::fontWeight() const
{
    return innerEdit() ? innerEdit()->fontWeight() : 0;
}

void NuvoRichTextEditor::setFontWeight(int weight)
{
    if (innerEdit())
        innerEdit()->setFontWeight(weight);
}

bool NuvoRichTextEditor::fontItalic() const
{
    return innerEdit() && innerEdit()->fontItalic();
}

void NuvoRichTextEditor::setFontItalic(bool italic)
{
    if (innerEdit())
        innerEdit()->setFontItalic(italic);
}

bool NuvoRichTextEditor::fontUnderline() const
{
    return innerEdit() && innerEdit()->fontUnderline();
}

void NuvoRichTextEditor::setFontUnderline(bool underline)
{
    if (innerEdit())
        innerEdit()->setFontUnderline(underline);
}

// The fallback is an invalid color, not black, so callers can check it with isValid().
QColor NuvoRichTextEditor::textColor() const
{
    return innerEdit() ? innerEdit()->textColor() : QColor();
}

void NuvoRichTextEditor::setTextColor(const QColor& color)
{
    if (innerEdit())
        innerEdit()->setTextColor(color);
}

QColor NuvoRichTextEditor::textBackgroundColor() const
{
    return innerEdit() ? innerEdit()->textBackgroundColor() : QColor();
}

void NuvoRichTextEditor::setTextBackgroundColor(const QColor& color)
{
    if (innerEdit())
        innerEdit()->setTextBackgroundColor(color);
}

#include "moc_NuvoRichTextEditor.cpp"
