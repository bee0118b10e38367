/*
 * Exercises the plain and rich text editors where they change their own document: cutting text to
 * a length, removing forbidden characters and forcing line heights. The recurring check is that
 * such corrections stay out of the user's undo history, keep cursor and formats, and are signalled
 * once. Input goes to the inner edit as keys or through the editor's own methods, and
 * processEvents() lets pending work finish before the next step. The last tests cover scroll bars,
 * the character count and resizing by the grip.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/editors/NuvoRichTextEditor.h"

#include <QClipboard>
#include <QMimeData>
#include <QMouseEvent>
#include <QScrollBar>

namespace {

using support::type;

class TextEditorsTest : public support::GuiTest
{
protected:
    TextEditorsTest() { QApplication::setStyle(new NuvoStyle); }

    // Collects one height per paragraph, in document order; next() after the last block gives an
    // invalid one, which ends the loop.
    static QVector<double> lineHeights(const NuvoRichTextEditor& editor)
    {
        QVector<double> heights;
        for (QTextBlock block = editor.document()->begin(); block.isValid(); block = block.next())
            heights << block.blockFormat().lineHeight();
        return heights;
    }
};

TEST_F(TextEditorsTest, TextThatIsTooLongIsCutOnceWhereTheCursorIs)
{
    NuvoPlainTextEditor editor;
    int changes = 0;
    QObject::connect(&editor, &NuvoAbstractEditor::editorTextVerified, [&changes] { ++changes; });
    editor.setMaxLength(10);
    editor.setPlainText(QString(20000, 'a') + "\u00E9");
    EXPECT_EQ(editor.text(), QString(10, 'a'));
    EXPECT_TRUE(editor.isTextLengthValid());
    // Neither setting the text nor cutting it may leave an undo step, or undo could bring back the
    // overlong text.
    EXPECT_FALSE(editor.document()->isUndoAvailable());

    editor.setPlainText("0123456789");
    editor.moveCursor(QTextCursor::Start);
    editor.moveCursor(QTextCursor::NextCharacter);
    // The calls above may have been counted too; only the insertion matters from here.
    changes = 0;
    // The text is already full, so the excess is the insertion itself. Cutting at the end instead
    // would give "0abcde1234". The cursor returns to 1, and insertion and cut together count as
    // one change.
    editor.insertPlainText("abcde");
    EXPECT_EQ(editor.text(), "0123456789");
    EXPECT_EQ(editor.textCursor().position(), 1);
    EXPECT_EQ(changes, 1);
}

TEST_F(TextEditorsTest, UndoPassesWhatWasTypedBeyondTheLimit)
{
    NuvoPlainTextEditor editor;
    editor.setPlainText("ab");
    editor.moveCursor(QTextCursor::End);
    type(editor.innerEdit(), "cd");
    QApplication::processEvents();
    editor.setMaxLength(4);
    // Each x exceeds the limit of 4 and is taken out again. One undo must then reach the typed
    // "cd" directly instead of stepping through the refused keys.
    for (int i = 0; i < 5; ++i) {
        type(editor.innerEdit(), "x");
        QApplication::processEvents();
    }
    EXPECT_EQ(editor.text(), "abcd");
    editor.innerEdit()->undo();
    QApplication::processEvents();
    EXPECT_EQ(editor.text(), "ab");
    editor.innerEdit()->redo();
    QApplication::processEvents();
    EXPECT_EQ(editor.text(), "abcd");
    // The limit has to hold after undo and redo as well.
    type(editor.innerEdit(), "y");
    QApplication::processEvents();
    EXPECT_EQ(editor.text(), "abcd");
}

TEST_F(TextEditorsTest, UndoRemovesFormatsOneByOne)
{
    NuvoRichTextEditor editor;
    editor.setMaxLength(4);
    editor.setPlainText("abcd");
    // These refused keys belong to the old text. Whatever the editor noted about them must not
    // affect undo once setPlainText() has replaced the document.
    for (int i = 0; i < 5; ++i) {
        type(editor.innerEdit(), "x");
        QApplication::processEvents();
    }
    editor.setPlainText("abcd");
    editor.selectAll();
    editor.innerEdit()->setFontItalic(true);
    editor.innerEdit()->setFontUnderline(true);
    // Italic and underline are two separate steps, so one undo takes back the underline and leaves
    // the italic.
    editor.undo();
    QApplication::processEvents();
    EXPECT_FALSE(editor.innerEdit()->fontUnderline());
    EXPECT_TRUE(editor.innerEdit()->fontItalic());
}

TEST_F(TextEditorsTest, KeysReachTheEditorOnceAndTheText)
{
    // Records the keys that arrive at the outer editor and passes them on, so that they still have
    // their effect on the text.
    struct Editor : NuvoPlainTextEditor
    {
        QList<int> keys;
        void keyPressEvent(QKeyEvent* event) override
        {
            keys << event->key();
            NuvoPlainTextEditor::keyPressEvent(event);
        }
    } editor;
    // The keys are sent to the inner edit. A key that is handed to the outer editor and back could
    // arrive twice or never; the list must show each press once.
    for (const int key : {Qt::Key_Return, Qt::Key_Escape, Qt::Key_Escape})
        support::press(editor.innerEdit(), key);
    EXPECT_EQ(editor.keys, QList<int>({Qt::Key_Return, Qt::Key_Escape, Qt::Key_Escape}));
    type(editor.innerEdit(), "a");
    EXPECT_EQ(editor.text(), "\na");
}

TEST_F(TextEditorsTest, RemovingForbiddenCharactersKeepsFormatsAndUndo)
{
    NuvoRichTextEditor editor;
    editor.setInvalidRegExp(QRegExp("[0-9]"));
    editor.setHtml("<b>bold</b>");
    editor.moveCursor(QTextCursor::End);
    editor.insertPlainText("1x2y");
    EXPECT_EQ(editor.text(), "boldxy");
    EXPECT_EQ(editor.currentCharFormat().fontWeight(), int(QFont::Bold));
    // Insertion and removal of the digits form one step: undo goes from "boldxy" straight to
    // "bold", never to "bold1x2y".
    editor.undo();
    EXPECT_EQ(editor.text(), "bold");
    editor.redo();
    EXPECT_EQ(editor.text(), "boldxy");
}

TEST_F(TextEditorsTest, WhatIsPastedLoadsNoStyleSheetWithoutAnEnd)
{
    NuvoRichTextEditor editor;
    auto* const copied = new QMimeData;
    // The linked device delivers zeros without end, so an editor that loaded the style sheet would
    // hang in paste() instead of failing an expectation.
    copied->setHtml("<head><link rel='stylesheet' type='text/css' href='/dev/zero'></head><b>bold</b>");
    // The clipboard takes ownership of the data, so it isn't deleted here.
    QApplication::clipboard()->setMimeData(copied);
    editor.paste();
    EXPECT_EQ(editor.text(), "bold");
}

TEST_F(TextEditorsTest, LineHeightsDontGetInTheWayOfUndo)
{
    NuvoRichTextEditor editor;
    int changes = 0;
    QObject::connect(&editor, &NuvoRichTextEditor::lineHeightChanged, [&changes] { ++changes; });
    editor.setPlainText("one\ntwo");
    editor.setFixedLineHeight(24);
    // The same height again is no change and must not be signalled; hence one change after two
    // calls.
    editor.setFixedLineHeight(24);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(lineHeights(editor), QVector<double>({24, 24}));
    EXPECT_FALSE(editor.document()->isUndoAvailable());

    editor.moveCursor(QTextCursor::End);
    for (const char* const line : {"\nthree", "\nfour"}) {
        type(editor.innerEdit(), line);
        // The pasted paragraph brings its own line height of 50%, which must give way to the fixed
        // 24.
        editor.insertHtml("<p style='line-height:50%'>x</p>");
        QApplication::processEvents();
    }
    for (const double height : lineHeights(editor))
        EXPECT_EQ(height, 24);
    const QString text = editor.text();
    int steps = 0;
    // The bound of 20 stops the loop if restoring heights kept adding undo steps. The count is
    // reused below to redo exactly as many steps.
    for (; editor.document()->isUndoAvailable() && steps < 20; ++steps) {
        editor.undo();
        QApplication::processEvents();
    }
    EXPECT_EQ(editor.text(), "one\ntwo");
    while (steps-- > 0) {
        editor.redo();
        QApplication::processEvents();
    }
    EXPECT_EQ(editor.text(), text);

    // Spacing and fixed height exclude each other: setting the spacing resets the height to -1,
    // and the actual height is the font's plus 4.
    editor.setFixedLineSpacing(4);
    EXPECT_EQ(editor.fixedLineHeight(), -1);
    EXPECT_EQ(editor.actualLineHeight(), editor.fontMetrics().height() + 4);
}

TEST_F(TextEditorsTest, NoScrollBarIsSeenWhereNoneIsWanted)
{
    NuvoPlainTextEditor editor;
    // 50 line breaks need far more than 60 pixels, so a scroll bar would be called for if the
    // policy allowed it.
    editor.setPlainText(QString(50, '\n'));
    editor.setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    editor.resize(200, 60);
    editor.show();
    for (const QScrollBar* const bar : editor.findChildren<QScrollBar*>())
        EXPECT_FALSE(bar->isVisible());
}

TEST_F(TextEditorsTest, TheFootCountsAndTheGripResizes)
{
    // The group must be declared before the editor, which becomes its child later. The editor is
    // then destroyed first and leaves its parent; the other way round, the group would delete an
    // object on the stack.
    QWidget group;
    NuvoPlainTextEditor editor;
    editor.setCharacterStatisticVisibile(true);
    editor.setHintText("hint");
    editor.setResizingIndicatorVisible(true);
    editor.resize(300, 200);
    editor.show();
    // Looks for the text property on any child, so the kind of widget that shows the count doesn't
    // matter.
    const auto counts = [&editor](const QString& text) {
        for (const QWidget* label : editor.findChildren<QWidget*>()) {
            if (label->property("text").toString() == text)
                return true;
        }
        return false;
    };
    editor.setPlainText("hello");
    EXPECT_TRUE(counts("5"));
    editor.setMaxLength(50);
    EXPECT_TRUE(counts("5/50"));

    auto* const grip = editor.findChild<NuvoButton*>();
    EXPECT_EQ(grip->geometry().bottomRight(), editor.rect().bottomRight());
    // The local position stays the same and only the screen position moves, as with a grip that
    // follows the mouse. The size must come from the screen distance: 30 and 20 added to 300 by
    // 200 give 330 by 220.
    const auto send = [grip](QEvent::Type type, const QPoint& position) {
        QMouseEvent event(type, QPoint(5, 5), position, Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
        QApplication::sendEvent(grip, &event);
    };
    send(QEvent::MouseButtonPress, {300, 200});
    send(QEvent::MouseMove, {330, 220});
    send(QEvent::MouseButtonRelease, {330, 220});
    EXPECT_EQ(editor.size(), QSize(330, 220));
    EXPECT_EQ(grip->geometry().bottomRight(), editor.rect().bottomRight());

    group.setContentsMargins(5, 5, 5, 5);
    group.resize(400, 300);
    editor.setParent(&group);
    group.show();
    // setParent() hides a widget, so it has to be shown again.
    editor.show();
    send(QEvent::MouseButtonPress, {300, 200});
    // The mouse goes 600 pixels further, but the editor must stop at the group's contents, whose
    // last pixel is at 394, 294 with margins of 5.
    send(QEvent::MouseMove, {900, 900});
    EXPECT_EQ(editor.geometry().bottomRight(), group.contentsRect().bottomRight());
    // Still the same drag, now far past the top left corner. The editor may shrink only as far as
    // the grip still fits in it.
    send(QEvent::MouseMove, {-900, -900});
    EXPECT_TRUE(editor.rect().contains(grip->geometry()));
    send(QEvent::MouseButtonRelease, {-900, -900});
}

} // namespace
