/*
 * Connects a QTextEdit or QPlainTextEdit with the editor's base class. It is a template because
 * the two widgets have functions of the same names, but no common base class that declares them.
 * takeInnerEdit() sets the widget, the public functions pass their calls on to it, and the
 * overrides with an underscore give the base class access to it. Setting, pasting, undoing and
 * redoing text end with settleText(), once the widget has changed.
 */
#pragma once

#include "ui/editors/FieldEvents.h"
#include "ui/editors/NuvoAbstractTextEditor.h"

#include <QMenu>
#include <QPointer>
#include <QTextBlock>
#include <QTextCursor>
#include <QTextDocument>
#include <QTextEdit>

#include <limits>

// The base of editors for QTextEdit and QPlainTextEdit. Without a text widget, all functions work as for an
// empty text.
template<typename Edit>
class TextEditorOver : public NuvoAbstractTextEditor
{
public:
    Edit* innerEdit() const { return m_edit; }

    QString toPlainText() const { return _text(); }
    bool canPaste() const { return m_edit && m_edit->canPaste(); }
    void print(QPagedPaintDevice* printer) const
    {
        if (m_edit)
            m_edit->print(printer);
    }
    // The caller owns the menu and must delete it.
    QMenu* createStandardContextMenu() { return m_edit ? m_edit->createStandardContextMenu() : nullptr; }
    QMenu* createStandardContextMenu(const QPoint& position)
    {
        // This position is in document coordinates, which include the scrolled distance, whereas
        // cursorForPosition() expects viewport coordinates.
        return m_edit ? m_edit->createStandardContextMenu(position) : nullptr;
    }

    QTextDocument* document() const { return m_edit ? m_edit->document() : nullptr; }
    void setDocument(QTextDocument* document)
    {
        if (m_edit)
            m_edit->setDocument(document);
    }
    QString documentTitle() const { return m_edit ? m_edit->documentTitle() : QString(); }
    void setDocumentTitle(const QString& title)
    {
        if (m_edit)
            m_edit->setDocumentTitle(title);
    }
    bool isUndoRedoEnabled() const { return m_edit && m_edit->isUndoRedoEnabled(); }
    void setUndoRedoEnabled(bool enabled)
    {
        if (m_edit)
            m_edit->setUndoRedoEnabled(enabled);
    }
    // A template, so that strings and regular expressions reach the matching overload of the
    // widget. A match moves the widget's cursor and becomes its selection.
    template<typename Pattern>
    bool find(const Pattern& pattern, QTextDocument::FindFlags flags = QTextDocument::FindFlags())
    {
        return m_edit && m_edit->find(pattern, flags);
    }
    QString anchorAt(const QPoint& position) const { return m_edit ? m_edit->anchorAt(position) : QString(); }

    // Returns a copy: moving it doesn't move the visible cursor until it is passed to
    // setTextCursor(). Without a widget it is a null cursor, whose position is -1.
    QTextCursor textCursor() const { return m_edit ? m_edit->textCursor() : QTextCursor(); }
    void setTextCursor(const QTextCursor& cursor)
    {
        if (m_edit)
            m_edit->setTextCursor(cursor);
    }
    QTextCursor cursorForPosition(const QPoint& position) const
    {
        return m_edit ? m_edit->cursorForPosition(position) : QTextCursor();
    }
    QRect cursorRect() const { return m_edit ? m_edit->cursorRect() : QRect(); }
    QRect cursorRect(const QTextCursor& cursor) const
    {
        return m_edit ? m_edit->cursorRect(cursor) : QRect();
    }
    void setCursorWidth(int width)
    {
        if (m_edit)
            m_edit->setCursorWidth(width);
    }
    void moveCursor(QTextCursor::MoveOperation operation,
                    QTextCursor::MoveMode mode = QTextCursor::MoveAnchor)
    {
        if (m_edit)
            m_edit->moveCursor(operation, mode);
    }
    void ensureCursorVisible()
    {
        if (m_edit)
            m_edit->ensureCursorVisible();
    }
    QList<QTextEdit::ExtraSelection> extraSelections() const
    {
        return m_edit ? m_edit->extraSelections() : QList<QTextEdit::ExtraSelection>();
    }
    void setExtraSelections(const QList<QTextEdit::ExtraSelection>& selections)
    {
        if (m_edit)
            m_edit->setExtraSelections(selections);
    }

    QTextCharFormat currentCharFormat() const
    {
        return m_edit ? m_edit->currentCharFormat() : QTextCharFormat();
    }
    // Applies to text typed next, or to the selection if there is one. This replaces the whole
    // format, while mergeCurrentCharFormat() changes only the properties that are set in `format`.
    void setCurrentCharFormat(const QTextCharFormat& format)
    {
        if (m_edit)
            m_edit->setCurrentCharFormat(format);
    }
    void mergeCurrentCharFormat(const QTextCharFormat& format)
    {
        if (m_edit)
            m_edit->mergeCurrentCharFormat(format);
    }

    bool overwriteMode() const { return m_edit && m_edit->overwriteMode(); }
    void setOverwriteMode(bool overwrite)
    {
        if (m_edit)
            m_edit->setOverwriteMode(overwrite);
    }
    bool tabChangesFocus() const { return m_edit && m_edit->tabChangesFocus(); }
    void setTabChangesFocus(bool changes)
    {
        if (m_edit)
            m_edit->setTabChangesFocus(changes);
    }
    double tabStopDistance() const { return m_edit ? m_edit->tabStopDistance() : 0; }
    void setTabStopDistance(double distance)
    {
        if (m_edit)
            m_edit->setTabStopDistance(distance);
    }
    // Each widget class has its own enumeration for this. NoWrap and WidgetWidth, the values used
    // in this class, exist in both.
    typename Edit::LineWrapMode lineWrapMode() const
    {
        return m_edit ? m_edit->lineWrapMode() : Edit::NoWrap;
    }
    void setLineWrapMode(typename Edit::LineWrapMode mode)
    {
        if (m_edit)
            m_edit->setLineWrapMode(mode);
    }
    QTextOption::WrapMode wordWrapMode() const
    {
        return m_edit ? m_edit->wordWrapMode() : QTextOption::NoWrap;
    }
    void setWordWrapMode(QTextOption::WrapMode mode)
    {
        if (m_edit)
            m_edit->setWordWrapMode(mode);
    }
    Qt::TextInteractionFlags textInteractionFlags() const
    {
        return m_edit ? m_edit->textInteractionFlags() : Qt::NoTextInteraction;
    }
    void setTextInteractionFlags(Qt::TextInteractionFlags flags)
    {
        if (m_edit)
            m_edit->setTextInteractionFlags(flags);
    }

    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override
    {
        // QWidget declares the function with one argument as public and virtual. The cast avoids
        // the overloads of Edit but still gets the answer of its override.
        return m_edit ? withHints(this, query, static_cast<const QWidget*>(m_edit)->inputMethodQuery(query))
                      : QVariant();
    }

protected:
    using NuvoAbstractTextEditor::NuvoAbstractTextEditor;
    ~TextEditorOver() override
    {
        // QWidget would delete the text widget later, which reports the lost focus then, even if its document
        // has been deleted.
        if (m_edit)
            m_edit->disconnect(this);
        // Deleting the widget takes it out of the list of children and clears m_edit, so QWidget
        // doesn't delete it a second time.
        delete m_edit;
    }

    // Sets the text widget. Returns false if `edit` is null or there is another one.
    bool takeInnerEdit(Edit* edit)
    {
        // Another widget is refused before anything changes. Passing the current one again repeats
        // the setup.
        if (!edit || (m_edit && m_edit != edit))
            return false;
        // Must come before the calls below: until then, editedDocument() and _innerEditorWidget()
        // return null.
        m_edit = edit;
        m_edit->setParent(this);
        // If this fails, the widget stays set and remains a child, but gets none of the settings
        // below.
        if (!initializeEditor(m_edit))
            return false;
        m_edit->setLineWrapMode(Edit::WidgetWidth);
        // Lines break between words. A word that is longer than a line is broken anywhere, so that
        // it needs no horizontal scrolling.
        m_edit->setWordWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        m_edit->setTabChangesFocus(true);
        setDocumentMargin(0);
        updateInnerEditorPalette();
        updateFont();
        return true;
    }

    QTextDocument* editedDocument() const override { return document(); }
    QWidget* _innerEditorWidget() const override { return m_edit; }
    QMenu* _createContextMenu() override { return createStandardContextMenu(); }
    QString _text() const override { return m_edit ? m_edit->toPlainText() : QString(); }
    // setPlainText() also discards the undo history, so _undo() can't bring back the former text.
    void _setText(const QString& text) override
    {
        if (m_edit)
            m_edit->setPlainText(text);
        settleText();
    }
    QString _placeholderText() const override { return m_edit ? m_edit->placeholderText() : QString(); }
    void _setPlaceholderText(const QString& text) override
    {
        if (m_edit)
            m_edit->setPlaceholderText(text);
    }
    bool _readOnly() const override { return m_edit && m_edit->isReadOnly(); }
    // The widget also replaces its text interaction flags here, so call setTextInteractionFlags()
    // afterwards if other flags are needed.
    void _setReadOnly(bool readOnly) override
    {
        if (m_edit)
            m_edit->setReadOnly(readOnly);
    }
    int _maxLength() const override { return m_maximumLength; }
    void _setMaxLength(int length) override
    {
        // Zero and negative lengths are ignored: after 100, a call with 0 leaves the limit at 100.
        // The limit is only stored here, because the text widgets have none of their own.
        if (length > 0)
            m_maximumLength = length;
    }
    void _selectAll() override
    {
        if (m_edit)
            m_edit->selectAll();
    }
    void _backspace() override
    {
        if (!m_edit)
            return;
        QTextCursor cursor = m_edit->textCursor();
        // Changes the document through a copy of the cursor, which is then handed back to the
        // widget. If text is selected, the whole selection is deleted instead of one character.
        cursor.deletePreviousChar();
        m_edit->setTextCursor(cursor);
    }
    // Like _cut() and _backspace(), this can only shorten the text, and it ends without
    // settleText().
    void _clear() override
    {
        if (m_edit)
            m_edit->clear();
    }
    void _copy() override
    {
        if (m_edit)
            m_edit->copy();
    }
    void _cut() override
    {
        if (m_edit)
            m_edit->cut();
    }
    void _paste() override
    {
        if (m_edit)
            m_edit->paste();
        settleText();
    }
    void _undo() override
    {
        if (m_edit)
            m_edit->undo();
        settleText();
    }
    void _redo() override
    {
        if (m_edit)
            m_edit->redo();
        settleText();
    }
    // Counts UTF-16 units, as the indexes of _text() do. With a selection, this is the end that
    // moves, not the anchor.
    int _cursorPosition() const override { return m_edit ? m_edit->textCursor().position() : 0; }
    void _removeText(const QVector<TextRange>& ranges) override
    {
        changeWithLastEdit([&ranges](QTextCursor& cursor) {
            // Goes from back to front, so that the remaining ranges keep their positions. With {2,
            // 2} and {5, 1}, removing the first one first would shift the second to 3. The ranges
            // must be in ascending order without overlaps, as TextCut::ranges() returns them.
            for (int i = ranges.size() - 1; i >= 0; --i) {
                cursor.setPosition(ranges.at(i).start);
                cursor.setPosition(ranges.at(i).end(), QTextCursor::KeepAnchor);
                cursor.removeSelectedText();
            }
        });
    }

private:
    // Becomes null if the widget is deleted elsewhere. The checks in the functions then treat the
    // text as empty.
    QPointer<Edit> m_edit;
    // The largest int means that there is no limit.
    int m_maximumLength = std::numeric_limits<int>::max();
};
