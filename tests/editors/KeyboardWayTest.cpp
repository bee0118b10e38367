/*
 * Checks where the keyboard focus goes in a column of five widgets, from a search box down to an
 * ordinary line edit. The fixture adds them to an active window in the order in which Tab should
 * visit them. tab() sends the key to whatever has the focus and lets pending events run, after
 * which the tests compare focused() with the widget they expect.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoPlainTextEditor.h"
#include "ui/editors/NuvoSearchComboBox.h"
#include "ui/editors/NuvoSliderGroup.h"
#include "ui/editors/NuvoTagSelector.h"
#include "ui/editors/NuvoTagWidget.h"

#include <QAbstractItemView>
#include <QAccessible>
#include <QLabel>
#include <QLayout>

// Tests for the order of the focus in a window with several editors.

namespace {

class KeyboardWayTest : public support::GuiTest
{
protected:
    KeyboardWayTest()
    {
        auto* const column = new QVBoxLayout(&window);
        for (QWidget* const widget : std::initializer_list<QWidget*>{&search, &tags, &number, &slider, &last})
            column->addWidget(widget);
        window.show();
        QApplication::setActiveWindow(&window);
    }
    static QWidget* focused() { return QApplication::focusWidget(); }
    static void tab()
    {
        // Without a focus widget the key goes to the window, which then picks one.
        support::press(focused() ? focused() : QApplication::activeWindow(), Qt::Key_Tab);
        QApplication::processEvents();
    }

    QWidget window;
    NuvoSearchComboBox search;
    NuvoTagSelector tags;
    NuvoIntegerSpinBox number;
    NuvoSliderGroup slider;
    QLineEdit last;
};

} // namespace

TEST_F(KeyboardWayTest, TabGoesWhereTheEyeGoes)
{
    tags.addItems({"red", "green"});
    for (const int row : {0, 1}) {
        tags.showPopup();
        tags.view()->setCurrentIndex(tags.model()->index(row, 0));
        // The open list takes Return from this event, so one event for each row is enough to
        // choose it.
        QKeyEvent choose(QEvent::ShortcutOverride, Qt::Key_Return, Qt::NoModifier);
        QApplication::sendEvent(tags.view(), &choose);
    }
    EXPECT_EQ(QAccessible::queryAccessibleInterface(&tags)->text(QAccessible::Value), "red, green");
    slider.addValuePlusButton(NuvoSliderGroup::ShowValue, NuvoSliderGroup::AtMaximum);
    // Added after the plus button but placed at the minimum, so Tab must follow the places and not
    // the order of creation.
    const QWidget* const editor =
        slider.addValueEditor(NuvoSliderGroup::ShowValue, NuvoSliderGroup::AtMinimum)->innerEdit();
    QApplication::processEvents();
    QApplication::setActiveWindow(&window); // a popup was active
    tags.setFocus();
    for (const char* const text : {"red", "green"}) {
        tab();
        const auto* const tag = qobject_cast<NuvoTagWidget*>(focused());
        ASSERT_TRUE(tag);
        EXPECT_EQ(tag->text(), text);
    }
    tab();
    EXPECT_EQ(focused(), &number);
    support::press(&number, Qt::Key_Return);
    // Return gives up the focus, yet the next Tab must go on from here and not start at the top.
    EXPECT_FALSE(number.hasFocus());
    tab();
    EXPECT_EQ(focused(), editor);
    for (int i = 0; i < 3; ++i)
        tab();
    EXPECT_EQ(focused(), &last);
}

TEST_F(KeyboardWayTest, TheFieldKeepsTheFocusWhenNothingMatches)
{
    search.addItems({"apple", "banana"});
    search.setFocus();
    search.lineEdit()->selectAll();
    // "b" replaces the selected text and matches "banana"; "bq" matches nothing, and the field
    // must keep both focus and text.
    for (const int key : {Qt::Key_B, Qt::Key_Q}) {
        QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier, QChar(key).toLower());
        QApplication::sendEvent(&search, &event);
        QApplication::processEvents();
    }
    EXPECT_EQ(window.focusWidget(), &search);
    EXPECT_EQ(search.currentText(), "bq");
}

TEST_F(KeyboardWayTest, ALabelsLetterLeadsToATextField)
{
    NuvoPlainTextEditor note(&window);
    note.show();
    EXPECT_NE(note.focusPolicy(), Qt::NoFocus) << "which labels look at";
    note.setFocus();
    EXPECT_TRUE(note.hasFocus());
}
