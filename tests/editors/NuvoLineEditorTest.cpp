/*
 * Drives a line editor that wraps a QLineEdit and adds a prefix, a suffix, limits on the text and
 * buttons. Each test gets a fresh editor from the fixture, sets it up through its setters, sends
 * it key, input method or focus events, and compares the text or cursor that results. Cursor
 * positions count the prefix, while length limits and validators see the text without prefix and
 * suffix. Events are delivered synchronously, so an expectation can follow at once; where layouts
 * or timers take part, the test runs the event loop first.
 */
#include "ui/editors/NuvoLineEditor.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoEditorCheckedButton.h"

#include <QAccessible>
#include <QContextMenuEvent>
#include <QIntValidator>
#include <QLabel>
#include <QMenu>
#include <QTimer>

#include <functional>

namespace {

using support::press;

class NuvoLineEditorTest : public support::GuiTest
{
protected:
    // The member editor already exists when this body runs, so the style reaches it as a change of
    // style and not during its construction. QApplication takes ownership of the style object.
    NuvoLineEditorTest() { QApplication::setStyle(new NuvoStyle); }

    void type(const QString& text) { support::type(editor.innerEdit(), text); }
    void key(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        press(editor.innerEdit(), key, modifiers);
    }
    // Sends the event by hand instead of moving the real focus, so the result does not depend on
    // which window is active, and the test can pick the focus reason.
    void changeFocus(QEvent::Type type, Qt::FocusReason reason = Qt::TabFocusReason)
    {
        QFocusEvent event(type, reason);
        QApplication::sendEvent(editor.innerEdit(), &event);
    }

    NuvoLineEditor editor;
};

TEST_F(NuvoLineEditorTest, TextThatBreaksTheRulesIsCutWhereItWasTyped)
{
    const struct
    {
        const char* before;
        int cursor;
        const char* pasted;
        const char* after;
    } cases[] = {
        {"abcd", 4, "ef", "abcd"},
        {"abcd", 2, "ef", "abcd"},
        {"ab", 2, "1c2d", "abcd"},
        {"ab", 1, "1c2", "acb"},
        {"ab", 1, "x1yz", "axyb"},
        {"", 0, "a\u00E9\u00E9", "a\u00E9"},
        {"", 0, "\U0001F600x", "\U0001F600"},
    };
    editor.setMaxByteLength(4);
    editor.setInvalidRegExp(QRegExp("[0-9]"));
    for (const auto& test : cases) {
        SCOPED_TRACE(test.pasted);
        editor.setText(test.before);
        editor.setCursorPosition(test.cursor);
        // Connected after setText(), so the list holds what insert() reports: one signal with the
        // whole resulting text, even in the first two rows, where nothing was inserted. The
        // connection must go before the next round because the lambda refers to this local list.
        QStringList verified;
        const auto connection = QObject::connect(&editor, &NuvoLineEditor::editorTextVerified,
                                                 [&verified](const QString& text) { verified << text; });
        editor.insert(test.pasted);
        EXPECT_EQ(editor.text(), QString(test.after));
        EXPECT_EQ(verified, QStringList(test.after));
        QObject::disconnect(connection);
    }
}

TEST_F(NuvoLineEditorTest, TypingPassesTheGapsOfAMask)
{
    editor.setInputMask("000.000.000.000");
    type("127.0.0.1");
    EXPECT_EQ(editor.text(), "127.0.0.1");
    // Positions in a mask include its blanks. The fields start at 0, 4, 8 and 12, so 5 characters
    // from 8 cover "0", two blanks, the dot and "1", though text() itself is just 9 characters
    // long.
    editor.setSelection(8, 5);
    EXPECT_EQ(editor.selectionStart(), 8);
    EXPECT_EQ(editor.selectionLength(), 5);
}

TEST_F(NuvoLineEditorTest, UndoRestoresReplacedText)
{
    editor.setInvalidRegExp(QRegExp("/"));
    editor.setMaxByteLength(6);
    type("name");
    editor.selectAll();
    // The refused character still deletes the selection, as a typed character would, and that
    // deletion can be undone.
    type("/");
    EXPECT_EQ(editor.text(), "");
    editor.undo();
    EXPECT_EQ(editor.text(), "name");
    editor.selectAll();
    // The slash is dropped and "abcdef" fills the 6 bytes, so "gh" is refused. One undo() goes
    // back to "name": replacing the selection and typing are one step, and refused characters add
    // none.
    type("a/bcdefgh");
    EXPECT_EQ(editor.text(), "abcdef");
    editor.undo();
    EXPECT_EQ(editor.text(), "name");
    editor.redo();
    EXPECT_EQ(editor.text(), "abcdef");
}

TEST_F(NuvoLineEditorTest, UndoNeverBringsAFormerSuffixBack)
{
    editor.setAutoSuffix(" cm");
    editor.setText("5");
    editor.selectCleanText();
    type("12");
    // Changing the suffix closes off the earlier history. The undo() that follows brings back
    // neither " cm" nor the "5" that "12" had replaced.
    editor.setAutoSuffix(" mm");
    editor.undo();
    EXPECT_EQ(editor.text(), "12 mm");
}

TEST_F(NuvoLineEditorTest, TypingAfterRedoLeavesPrefixAndSuffixWhole)
{
    editor.setAutoPrefix("EUR ");
    editor.setAutoSuffix(" per kg");
    editor.setText("5");
    key(Qt::Key_Backspace, Qt::ControlModifier);
    editor.undo();
    // "EUR " takes positions 0 to 3, so 4 is the first place where text may go. Moving there
    // between undo() and redo() checks that redo() leaves the cursor between prefix and suffix, or
    // the "1" would land inside one of them.
    editor.setCursorPosition(4);
    editor.redo();
    type("1");
    EXPECT_EQ(editor.text(), "EUR 1 per kg");
}

TEST_F(NuvoLineEditorTest, MarginsCanBeReadAndSetByName)
{
    // property() returns an invalid value and setProperty() returns false for a name that is not
    // declared as a property, so this fails if the declaration is lost.
    const QVariant margins = editor.property("customContentsMargins");
    EXPECT_TRUE(margins.isValid());
    EXPECT_TRUE(editor.setProperty("customContentsMargins", margins));
}

TEST_F(NuvoLineEditorTest, LimitsAndValidatorsSeeTheTextWithoutPrefixAndSuffix)
{
    editor.setAutoPrefix("EUR ");
    editor.setAutoSuffix(" kg");
    // "12345" is cut to "123" although the whole text then has 10 characters. Lowering the limit
    // to 2 also cuts text that is already there.
    editor.setMaxLength(3);
    EXPECT_EQ(editor.maxLength(), 3);
    editor.setText("12345");
    EXPECT_EQ(editor.text(), "EUR 123 kg");
    editor.setMaxLength(2);
    EXPECT_EQ(editor.text(), "EUR 12 kg");
    type("3");
    EXPECT_EQ(editor.cleanText(), "12");
    EXPECT_TRUE(editor.isTextLengthValid());
    // The minimum is reported, not enforced: "12" stays in the field and just counts as invalid.
    editor.setMinLength(3);
    editor.setText("12");
    EXPECT_FALSE(editor.isTextLengthValid());

    QIntValidator validator(0, 50);
    editor.setValidator(&validator);
    EXPECT_EQ(editor.validator(), &validator);
    editor.setText("4");
    // The "x" is refused by the validator and "49" lies within 0 to 50. The minimum length of 3
    // still applies here, so hasAcceptableInput() does not take it into account.
    type("x9");
    EXPECT_EQ(editor.cleanText(), "49");
    EXPECT_TRUE(editor.hasAcceptableInput());
}

TEST_F(NuvoLineEditorTest, NoKeyReachesPrefixOrSuffix)
{
    editor.setAutoPrefix("EUR ");
    editor.setAutoSuffix(" per kg");
    // In "EUR 12 per kg" the editable part runs from position 4 to 6. Backspace at 4 and Delete at
    // 6 would eat into prefix and suffix, and with Control a whole word is at stake, so these rows
    // test both borders.
    const struct
    {
        int cursor;
        int key;
        Qt::KeyboardModifiers modifiers;
        const char* left;
    } cases[] = {
        {4, Qt::Key_Backspace, {}, "12"},
        {5, Qt::Key_Backspace, {}, "2"},
        {6, Qt::Key_Delete, {}, "12"},
        {5, Qt::Key_Delete, {}, "1"},
        {6, Qt::Key_Backspace, Qt::ControlModifier, ""},
        {4, Qt::Key_Backspace, Qt::ControlModifier, "12"},
        {5, Qt::Key_Delete, Qt::ControlModifier, "1"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.cursor << ' ' << test.key << ' ' << test.modifiers);
        editor.setText("12");
        editor.setCursorPosition(test.cursor);
        key(test.key, test.modifiers);
        EXPECT_EQ(editor.text(), "EUR " + QString(test.left) + " per kg");
    }

    editor.setText("12");
    // Positions outside the editable part move to its nearest border: 0 becomes 4 and 9 becomes 6.
    editor.setCursorPosition(0);
    EXPECT_EQ(editor.cursorPosition(), 4);
    editor.setCursorPosition(9);
    EXPECT_EQ(editor.cursorPosition(), 6);
    editor.selectAll();
    EXPECT_EQ(editor.selectedText(), "12");
    type("3");
    EXPECT_EQ(editor.text(), "EUR 3 per kg");
    // clear() removes prefix and suffix as well, while deleting by key leaves them. The next
    // character brings them back, with the cursor behind it at 4 + 1.
    editor.clear();
    EXPECT_EQ(editor.text(), "");
    type("4");
    EXPECT_EQ(editor.text(), "EUR 4 per kg");
    EXPECT_EQ(editor.cursorPosition(), 5);
}

TEST_F(NuvoLineEditorTest, ComposedTextIsTreatedLikeTypedText)
{
    editor.setAutoPrefix("EUR ");
    editor.setMaxLength(3);
    const auto compose = [this](const QString& preedit, const QString& commit) {
        // The event goes to the editor, not to its inner edit, so the editor has to pass it on.
        // Text still being composed does not count as content until it is committed.
        QInputMethodEvent event(preedit, {});
        event.setCommitString(commit);
        QApplication::sendEvent(&editor, &event);
    };
    compose("ni", QString());
    EXPECT_EQ(editor.cleanText(), "");
    compose(QString(), "\u4F60\u597D");
    EXPECT_EQ(editor.text(), QString("EUR \u4F60\u597D"));
    editor.setInvalidRegExp(QRegExp("[0-9]"));
    // Two of three characters are used, so the length would allow the "1"; it is the expression
    // that refuses it.
    compose(QString(), "1");
    EXPECT_EQ(editor.cleanText(), QString("\u4F60\u597D"));
}

TEST_F(NuvoLineEditorTest, ASuffixCanStepAsideWhileTheUserTypes)
{
    editor.setAutoSuffix("%");
    editor.setAllowSuffixHideWhenFocus(true);
    editor.setText("50");
    changeFocus(QEvent::FocusIn);
    EXPECT_EQ(editor.text(), "50");
    // The suffix is gone while the field has the focus, so the "1" goes into plain "50". Losing
    // the focus puts the suffix back behind the new text.
    editor.setCursorPosition(1);
    type("1");
    EXPECT_EQ(editor.text(), "510");
    changeFocus(QEvent::FocusOut);
    EXPECT_EQ(editor.text(), "510%");
    editor.setAutoSuffix(" percent");
    EXPECT_EQ(editor.text(), "510 percent");
    editor.setAutoSuffixVisible(false);
    EXPECT_EQ(editor.text(), "510");
}

TEST_F(NuvoLineEditorTest, WhatIsTypedAfterAPauseReplacesTheText)
{
    editor.setAutoSuffix("%");
    editor.setAutoClearTimeout(1);
    editor.setText("50");
    type("7");
    // A local event loop keeps timers and events running during the pause, which a sleep would
    // not.
    QEventLoop pause;
    QTimer::singleShot(1100, &pause, &QEventLoop::quit);
    pause.exec();
    // Even a cursor inside the old text does not save it: the "4" replaces everything but the
    // suffix. With the longer timeout the "2" follows in time and is appended.
    editor.setCursorPosition(1);
    type("4");
    EXPECT_EQ(editor.text(), "4%");
    editor.setAutoClearTimeout(1000);
    type("2");
    EXPECT_EQ(editor.text(), "42%");
}

TEST_F(NuvoLineEditorTest, APasswordIsHiddenAgainWhenItsButtonGoes)
{
    using Line = NuvoLineEditor;
    // The Qt style comes last because the loop turns the revealer and its placement on again but
    // never switches that style off.
    const std::function<void(Line&)> ways[] = {
        [](Line& line) { line.setPasswordRevealer(false); },
        [](Line& line) { line.setRevealerPlacement(Line::NoRevealer); },
        [](Line& line) { line.getThemeSupports()->setUseQtStyle(true); },
    };
    editor.setText("secret");
    editor.setPasswordMode(true);
    for (const auto& takeAway : ways) {
        editor.setPasswordRevealer(true);
        editor.setRevealerPlacement(NuvoLineEditor::BehindText);
        auto* const revealer = editor.findChild<NuvoEditorCheckedButton*>();
        // Checked means hidden here, so click() unchecks the button and shows the password.
        ASSERT_TRUE(revealer && revealer->isChecked());
        revealer->click();
        EXPECT_EQ(editor.echoMode(), QLineEdit::Normal);
        takeAway(editor);
        EXPECT_EQ(editor.echoMode(), QLineEdit::Password);
        EXPECT_TRUE(revealer->isHidden());
    }
    // With the revealer turned off, going back to the editor's own look must not bring the button
    // back.
    editor.setPasswordRevealer(false);
    editor.getThemeSupports()->setUseQtStyle(false);
    EXPECT_TRUE(editor.findChild<NuvoEditorCheckedButton*>()->isHidden());
}

TEST_F(NuvoLineEditorTest, TextThatIsOnlyToBeReadHasNoButtonThatClearsIt)
{
    editor.setClearButtonEnabled(true);
    editor.setText("kept");
    const auto* const button = editor.findChild<NuvoCloseButton*>();
    // The editor is never shown, so isVisible() would be false in any case; isHidden() tells
    // whether the button itself was hidden.
    EXPECT_FALSE(button->isHidden());
    editor.setReadOnly(true);
    EXPECT_TRUE(button->isHidden());
}

TEST_F(NuvoLineEditorTest, TheStylesOwnFieldFillsTheEditorAndKeepsThePrefix)
{
    NuvoLineEditor field("12");
    field.setAutoPrefix("EUR ");
    field.resize(200, 32);
    field.show();
    const QRect before = field.innerEdit()->geometry();
    field.getThemeSupports()->setUseQtStyle(true);
    field.setInnerLayoutMargins(QMargins(0, 5, 0, 5)); // as in the editor's own look
    // Layout changes are posted as events, so the geometry is settled only after they are
    // processed.
    QApplication::processEvents();
    EXPECT_EQ(field.innerEdit()->geometry(), field.rect());
    EXPECT_TRUE(field.innerEdit()->hasFrame());
    field.setCursorPosition(4);
    press(field.innerEdit(), Qt::Key_Backspace);
    EXPECT_EQ(field.text(), "EUR 12");
    field.getThemeSupports()->setUseQtStyle(false);
    QApplication::processEvents();
    EXPECT_EQ(field.innerEdit()->geometry(), before);
}

TEST_F(NuvoLineEditorTest, TheTextWidgetCanBeReplacedOrMissing)
{
    // Without an inner edit, getters return fallback values and setText() has no effect instead of
    // failing.
    NuvoLineEditor empty(nullptr, false);
    EXPECT_EQ(empty.cursorPosition(), -1);
    EXPECT_EQ(empty.echoMode(), QLineEdit::NoEcho);
    empty.setText("lost");
    EXPECT_EQ(empty.text(), "");

    const QPointer<QLineEdit> old = editor.innerEdit();
    // Assigning the edit that is already in use is refused. A new one takes over the prefix and
    // the focus proxy and keeps its own text, while the old one is deleted at once, so pointers
    // from innerEdit() do not survive the call.
    EXPECT_FALSE(editor.assignInnerEdit(old));
    auto* const next = new QLineEdit("new");
    editor.setAutoPrefix("$");
    EXPECT_TRUE(editor.assignInnerEdit(next));
    EXPECT_FALSE(old);
    EXPECT_EQ(editor.text(), "$new");
    EXPECT_EQ(editor.focusProxy(), next);
}

TEST_F(NuvoLineEditorTest, TheBeginningShowsWhileTheFocusIsElsewhere)
{
    editor.setAutoLocateToBegin(true);
    editor.setText("a long text");
    // Losing the focus to a popup, such as a menu, leaves the cursor at 11. A real loss shows the
    // beginning, and the position 6 comes back with the focus.
    changeFocus(QEvent::FocusOut, Qt::PopupFocusReason);
    EXPECT_EQ(editor.cursorPosition(), 11);
    changeFocus(QEvent::FocusIn, Qt::PopupFocusReason);
    editor.setCursorPosition(6);
    changeFocus(QEvent::FocusOut);
    EXPECT_EQ(editor.cursorPosition(), 0);
    changeFocus(QEvent::FocusIn, Qt::OtherFocusReason);
    EXPECT_EQ(editor.cursorPosition(), 6);
}

TEST_F(NuvoLineEditorTest, ARightClickShowsTheMenu)
{
    editor.show();
    QContextMenuEvent event(QContextMenuEvent::Mouse, QPoint(1, 1), editor.mapToGlobal(QPoint(1, 1)));
    QApplication::sendEvent(editor.innerEdit(), &event);
    // This line runs while the menu is open, so the handler must not block until the menu closes.
    auto* const menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
    ASSERT_TRUE(menu);
    EXPECT_FALSE(menu->actions().isEmpty());
    menu->close();
}

TEST_F(NuvoLineEditorTest, AScreenReaderHearsTheLabel)
{
    QWidget window;
    auto* const field = new NuvoLineEditor(&window);
    // Declared after the window, so it is destroyed first and leaves the window's list of
    // children; otherwise the window would delete an object on the stack.
    QLabel label("&Weight", &window);
    label.setBuddy(field);
    QFocusEvent event(QEvent::FocusIn, Qt::TabFocusReason);
    QApplication::sendEvent(field->innerEdit(), &event);
    // The buddy is the outer editor, but the screen reader asks the inner edit, which must give
    // the label's text without the "&".
    auto* const heard = QAccessible::queryAccessibleInterface(field->innerEdit());
    EXPECT_EQ(heard->text(QAccessible::Name), "Weight");
    EXPECT_EQ(heard->role(), QAccessible::EditableText);
}

} // namespace
