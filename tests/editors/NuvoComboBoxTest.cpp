/*
 * Drives a combo box by keys, wheel, mouse, model changes and calls, and compares the outcome with
 * the selection, the signals and the place of its popup. The fixture writes three signals into one
 * list, and take() returns and empties it, so each check sees only what came since the last one.
 * Events for the closed box go to the box itself; once the popup is open, they go to its view or
 * viewport. Where the selection or the focus needs a fresh start, a test builds its own box.
 */
#include "ui/editors/NuvoComboBox.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoComboBoxListModel.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/editors/NuvoIntegerSpinBox.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAbstractItemView>
#include <QAccessible>
#include <QCompleter>
#include <QLabel>
#include <QScreen>
#include <QScrollBar>
#include <QStandardItemModel>
#include <QStringListModel>
#include <QTreeView>

namespace {

using support::press;
using support::sendMouse;

using Item = KStyleOptionLiteComboBoxItem::Data;

// Makes the data of a row that has only a text and keeps the defaults for the rest.
Item item(const QString& text)
{
    Item item;
    item.text = text;
    return item;
}

// The list of signals is declared before the box and so destroyed after it, which keeps it valid
// for whatever the box still reports while it is destroyed.
class NuvoComboBoxTest : public support::GuiTest
{
protected:
    NuvoComboBoxTest()
    {
        QApplication::setStyle(new NuvoStyle);
        QObject::connect(&box, qOverload<int>(&NuvoComboBox::currentIndexChanged),
                         [this](int row) { signals << QString("current %1").arg(row); });
        QObject::connect(&box, &NuvoComboBox::currentTextChanged,
                         [this](const QString& text) { signals << "text " + text; });
        QObject::connect(&box, qOverload<int>(&NuvoComboBox::activated),
                         [this](int row) { signals << QString("activated %1").arg(row); });
    }

    // Leaves an empty list behind. A test calls it without using the result when it wants to
    // forget what its preparations caused.
    QStringList take() { return std::exchange(signals, QStringList()); }

    void type(const QString& text) { support::type(&box, text); }
    // The angle is in eighths of a degree, as Qt counts it: 120 is one notch of a usual wheel.
    void wheel(int angle)
    {
        QWheelEvent event(QPointF(5, 5), box.mapToGlobal(QPoint(5, 5)), QPoint(), QPoint(0, angle),
                          Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&box, &event);
    }
    void showBox(const QPoint& position = QPoint(100, 100))
    {
        box.setGeometry(QRect(position, QSize(200, 32)));
        box.show();
    }
    // Presses the key in the open list.
    void listKey(int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier)
    {
        // Qt asks with this event before it sends the key itself. If the list has closed by then,
        // the key press must not follow, because nobody would be there to get it.
        QKeyEvent event(QEvent::ShortcutOverride, key, modifiers);
        QApplication::sendEvent(box.view(), &event);
        if (box.popup()->isVisible())
            press(box.view(), key, modifiers);
    }
    // In coordinates of the view's viewport, so the list has to be laid out already.
    QPoint middleOf(int row) { return box.view()->visualRect(box.model()->index(row, 0)).center(); }

    support::ShippedSkin skin;
    QStringList signals;
    NuvoComboBox box;
};

TEST_F(NuvoComboBoxTest, RowsAreTakenFromTheListAsItIsByThen)
{
    NuvoComboBoxListModel model;
    model.append({item("b"), item("c")});
    // Rows outside the list are moved to its nearer end: -5 puts "a" first and 100 puts "d" last,
    // which gives a, b, c, d.
    model.insert(-5, item("a"));
    model.insert(100, item("d"));
    // Rows are removed one after the other, each counted in what is left. Without row 1 the list
    // is a, c, d, and row 2 is then "d", so a and c remain.
    model.remove(QList<int>{1, 2});
    EXPECT_EQ(model.rowCount(), 2);
    EXPECT_EQ(model.rowAt(1).text, "c");
    model.remove(item("unknown"));
    // A range that goes beyond the end removes nothing at all, while an empty range counts as a
    // success.
    EXPECT_FALSE(model.removeRows(1, 5));
    EXPECT_TRUE(model.removeRows(0, 0));
    EXPECT_EQ(model.rowCount(), 2);
    // Rows of a list have no children, and views rely on getting 0 for them.
    EXPECT_EQ(model.rowCount(model.index(0)), 0);
    EXPECT_EQ(model.takeAt(0).text, "a");
    model.removeAll();
    EXPECT_EQ(model.rowCount(), 0);
}

TEST_F(NuvoComboBoxTest, TheCurrentItemFollowsTheItems)
{
    box.addItem("b");
    // The first item becomes the current one by itself. Items added behind it change nothing and
    // report nothing.
    EXPECT_EQ(take(), QStringList({"current 0", "text b"}));
    box.addItems({"c", "d"});
    EXPECT_EQ(take(), QStringList());
    box.insertItem(0, "a");
    // The same item stays current, but its row moves from 0 to 1, and the text is reported along
    // with it.
    EXPECT_EQ(take(), QStringList({"current 1", "text b"}));
    box.setCurrentIndex(2);
    box.setCurrentIndex(2);
    EXPECT_EQ(take(), QStringList({"current 2", "text c"}));
    box.setItemText(2, "C");
    EXPECT_EQ(take(), QStringList({"text C"}));
    box.removeItem(2);
    // The list was a, b, C, d. Row 2 stays current and now holds "d"; when that goes too, the
    // choice falls back to the last row left.
    EXPECT_EQ(take(), QStringList({"current 2", "text d"}));
    box.removeItem(2);
    EXPECT_EQ(take(), QStringList({"current 1", "text b"}));
    box.setDisplayCheckState(true);
    box.setCurrentIndex(0);
    EXPECT_EQ(take(), QStringList({"current 0", "text a"}));
    // The check state isn't stored by the test: it follows the current row.
    EXPECT_TRUE(box.itemData(0, Qt::CheckStateRole).toBool());
    EXPECT_FALSE(box.itemData(1, Qt::CheckStateRole).toBool());
    box.clear();
    EXPECT_EQ(box.currentIndex(), -1);
    // Clearing sets the current row to -1 without any signal.
    EXPECT_EQ(take(), QStringList());

    box.setMaxCount(2);
    box.insertItems(7, {"x", "y", "z"});
    // Row 7 is taken as the end, and of the three items only as many are inserted as the limit
    // allows.
    EXPECT_EQ(box.count(), 2);
}

TEST_F(NuvoComboBoxTest, TakesAnyModelAndTheSameOneAgain)
{
    QStandardItemModel model;
    for (const char* text : {"off", "on", "last"})
        model.appendRow(new QStandardItem(text));
    model.item(0)->setEnabled(false);
    box.setEditable(true);
    box.addItem("old");
    box.setModel(&model);
    // The first item that can be chosen becomes current, so the disabled row 0 is passed over.
    EXPECT_EQ(box.currentText(), "on");
    EXPECT_EQ(box.completer()->model(), &model);
    box.addItem("added", 7);
    EXPECT_EQ(box.itemData(3), 7);

    auto* const own = new QStringListModel({"one", "two"}, &box);
    box.setModel(own);
    box.setCurrentIndex(1);
    box.setModel(own);
    QAbstractItemDelegate* const delegate = box.itemDelegate();
    box.setItemDelegate(delegate);
    // Carries out every pending deleteLater(). Had the box given up its old model or delegate
    // although the new one is the same object, it would be gone now.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_EQ(box.currentText(), "two");
    EXPECT_EQ(box.itemDelegate(), delegate);
    EXPECT_EQ(delegate->parent(), &box);
    // The box must notice that its model has disappeared, and it must be able to take items again
    // afterwards.
    delete own;
    EXPECT_EQ(box.count(), 0);
    box.addItem("new");
    EXPECT_EQ(box.count(), 1);

    QStandardItemModel empty;
    box.setModel(&empty);
    box.addItem("first");
    box.addItems({"second"});
    EXPECT_EQ(box.currentText(), "first");
    EXPECT_EQ(box.itemText(1), "second");
}

TEST_F(NuvoComboBoxTest, KeysAndWheelSkipWhatCannotBeChosen)
{
    box.addItems({"first", "disabled", "third"});
    box.setItemEnable(1, false);
    box.addSeparator();
    box.addItem("fifth");
    take();
    // The cases build on each other, as each key starts at the row where the one before ended. Row
    // 1 is disabled and row 3 is a separator, so Down leads from 0 to 2, and Page Up from 4 to 2.
    const struct
    {
        int key;
        int row;
    } cases[] = {{Qt::Key_Up, 0},   {Qt::Key_Down, 2}, {Qt::Key_PageDown, 4}, {Qt::Key_Down, 4},
                 {Qt::Key_Home, 0}, {Qt::Key_End, 4},  {Qt::Key_PageUp, 2}};
    for (const auto& test : cases) {
        press(&box, test.key);
        EXPECT_EQ(box.currentIndex(), test.row) << test.key;
    }
    // With Ctrl the key isn't meant for the selection, which stays at 2.
    press(&box, Qt::Key_Down, Qt::ControlModifier);
    EXPECT_EQ(box.currentIndex(), 2);
    // The search starts behind the current row 2 and finds "fifth", not "first" at the top.
    type("f");
    EXPECT_EQ(box.currentIndex(), 4);
    EXPECT_EQ(take().last(), "activated 4");

    // Half a notch does nothing by itself, but it is remembered: the second 60 completes the 120,
    // and the box goes up from 4 over the separator to 2.
    wheel(0);
    wheel(60);
    EXPECT_EQ(box.currentIndex(), 4);
    wheel(60);
    EXPECT_EQ(box.currentIndex(), 2);
    wheel(-120);
    EXPECT_EQ(box.currentIndex(), 4);
    wheel(-120);
    EXPECT_EQ(box.currentIndex(), 4);
}

TEST_F(NuvoComboBoxTest, ReturnMakesAnItemOfTheTextAsThePolicySays)
{
    // "D" equals the existing "d" apart from case, so it is chosen and not added, whatever the
    // policy. InsertAtCurrent replaces "b", while the other ways of inserting keep it. The
    // alphabetical order ignores case too and puts "C" between b and d.
    const struct
    {
        QComboBox::InsertPolicy policy;
        const char* text;
        QStringList items;
        int current;
    } cases[] = {
        {QComboBox::NoInsert, "new", {"b", "d"}, 0},
        {QComboBox::NoInsert, "D", {"b", "d"}, 1},
        {QComboBox::InsertAtTop, "new", {"new", "b", "d"}, 0},
        {QComboBox::InsertAtBottom, "new", {"b", "d", "new"}, 2},
        {QComboBox::InsertAtBottom, "D", {"b", "d"}, 1},
        {QComboBox::InsertAtCurrent, "new", {"new", "d"}, 0},
        {QComboBox::InsertAfterCurrent, "new", {"b", "new", "d"}, 1},
        {QComboBox::InsertBeforeCurrent, "new", {"new", "b", "d"}, 0},
        {QComboBox::InsertAlphabetically, "C", {"b", "C", "d"}, 1},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.text);
        NuvoComboBox field;
        field.setEditable(true);
        field.addItems({"b", "d"});
        field.setInsertPolicy(test.policy);
        field.setEditText(test.text);
        press(&field, Qt::Key_Return);
        QStringList items;
        for (int row = 0; row < field.count(); ++row)
            items << field.itemText(row);
        EXPECT_EQ(items, test.items);
        EXPECT_EQ(field.currentIndex(), test.current);
    }
}

TEST_F(NuvoComboBoxTest, AModelThatTakesNoItemsKeepsTheChoice)
{
    class FixedList : public QStringListModel
    {
    public:
        using QStringListModel::QStringListModel;
        // Refuses every new row. The box must not count on the insertion and move the selection as
        // if there were one: row 1 stays current and the typed text stays in the field.
        bool insertRows(int, int, const QModelIndex&) override { return false; }
    };
    FixedList list(QStringList{"one", "two"});
    NuvoComboBox field;
    field.setEditable(true);
    field.setModel(&list);
    field.setCurrentIndex(1);
    field.setInsertPolicy(QComboBox::InsertAtTop);
    field.setEditText("new");
    press(&field, Qt::Key_Return);
    EXPECT_EQ(field.currentIndex(), 1);
    EXPECT_EQ(field.currentText(), "new");
}

TEST_F(NuvoComboBoxTest, CompletesTypedTextAndChoosesItOnFocusLoss)
{
    box.setEditable(true);
    box.setLineEdit(new QLineEdit);
    box.addItems({"Apple", "Banana"});
    showBox();
    box.activateWindow();
    box.setFocus();
    ASSERT_TRUE(waitFor([this] { return box.hasFocus(); }));
    box.clearEditText();
    type("ban");
    // Compared in lower case, because the typed letters may keep their own case or take that of
    // the item.
    EXPECT_EQ(box.currentText().toLower(), "banana");
    // The completed part is selected, so the next letter typed replaces it.
    EXPECT_EQ(box.lineEditor()->selectedText(), "ana");
    take();
    box.clearFocus();
    EXPECT_EQ(box.currentIndex(), 1);
    EXPECT_EQ(take().last(), "activated 1");
    box.clearEditText();
    type("ban");
    // A choice by the program ends the completion that was offered. Return must not bring back
    // "Banana" after that.
    box.setCurrentIndex(0);
    press(&box, Qt::Key_Return);
    EXPECT_EQ(box.currentText(), "Apple");
    box.setCurrentIndex(1);
    // The current item stays, while the completer goes with the field.
    box.setEditable(false);
    EXPECT_EQ(box.currentText(), "Banana");
    EXPECT_EQ(box.completer(), nullptr);
}

TEST_F(NuvoComboBoxTest, ReturnThatAcceptsACompletionGoesNoFurther)
{
    box.setEditable(true);
    box.setInsertPolicy(QComboBox::NoInsert);
    box.addItems({"Apple", "Banana"});
    showBox();
    QApplication::setActiveWindow(&box);
    box.setFocus();
    box.clearEditText();
    type("ban");
    // An event that the box ignores goes on to its parent, for example a dialog.
    const auto goesFurther = [this] {
        QKeyEvent event(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
        QApplication::sendEvent(&box, &event);
        return !event.isAccepted();
    };
    EXPECT_FALSE(goesFurther());
    EXPECT_TRUE(goesFurther()) << "a dialog's default button is pressed";
    // Here the whole text is selected, but by the user and not by a completion. Return must not
    // take this for a suggestion to accept.
    box.lineEditor()->selectAll();
    EXPECT_TRUE(goesFurther()) << "as after Tab";
}

TEST_F(NuvoComboBoxTest, AProgramsOwnFieldGetsTheKeysThatEndTheInput)
{
    struct Field : NuvoLineEditor
    {
        // Notes the keys and does nothing else, so the list shows exactly what the box has handed
        // on.
        void keyPressEvent(QKeyEvent* event) override { keys << event->key(); }
        QVector<int> keys;
    };
    auto* const field = new Field;
    box.setEditable(true);
    box.setLineEditor(field);
    showBox();
    press(&box, Qt::Key_Return);
    press(&box, Qt::Key_Escape);
    EXPECT_EQ(field->keys, (QVector<int>{Qt::Key_Return, Qt::Key_Escape}));
}

TEST_F(NuvoComboBoxTest, AReportOfNewTextMayMakeItReadOnly)
{
    box.setEditable(true);
    box.addItems({"Apple", "Banana"});
    // Takes the field away while setCurrentIndex() is still at work on it. After the signal the
    // box can't assume that its field still exists.
    QObject::connect(&box, &NuvoComboBox::editTextChanged, [this] { box.setEditable(false); });
    box.setCurrentIndex(1);
    EXPECT_FALSE(box.isEditable());
    EXPECT_EQ(box.currentText(), "Banana");
}

TEST_F(NuvoComboBoxTest, TheOpeningClickChoosesNothing)
{
    box.addItems({"one", "two", "three"});
    showBox();
    take();
    sendMouse(&box, QEvent::MouseButtonPress, QPoint(20, 10));
    ASSERT_TRUE(box.popup() && box.popup()->isVisible());
    QWidget* const list = box.view()->viewport();
    // The mouse moves a little during the click.
    const QPoint row = list->mapFromGlobal(box.mapToGlobal(QPoint(22, 12)));
    sendMouse(list, QEvent::MouseMove, row);
    // The release still belongs to the click that opened the list, so it must neither choose the
    // row nor close the popup.
    sendMouse(list, QEvent::MouseButtonRelease, middleOf(0));
    EXPECT_TRUE(box.popup()->isVisible());
    EXPECT_EQ(take(), QStringList());

    // The first release has ended the opening click. From now on, moving to a row and releasing
    // there chooses it.
    sendMouse(list, QEvent::MouseMove, middleOf(2));
    sendMouse(list, QEvent::MouseButtonRelease, middleOf(2));
    EXPECT_FALSE(box.popup()->isVisible());
    EXPECT_EQ(take(), QStringList({"current 2", "text three", "activated 2"}));
}

TEST_F(NuvoComboBoxTest, TheListIsUsedByKeyboard)
{
    box.addItems({"one", "two"});
    showBox();
    take();
    press(&box, Qt::Key_Space);
    ASSERT_TRUE(box.popup()->isVisible());
    listKey(Qt::Key_Down);
    // Down only marks another row in the list. The box changes and reports when Return confirms
    // it.
    EXPECT_EQ(box.currentIndex(), 0);
    listKey(Qt::Key_Return);
    EXPECT_FALSE(box.popup()->isVisible());
    EXPECT_EQ(take(), QStringList({"current 1", "text two", "activated 1"}));
    press(&box, Qt::Key_Down, Qt::AltModifier);
    listKey(Qt::Key_Down, Qt::AltModifier);
    EXPECT_FALSE(box.popup()->isVisible());
    press(&box, Qt::Key_F4);
    listKey(Qt::Key_Escape);
    EXPECT_FALSE(box.popup()->isVisible());
    // Neither closing with Alt+Down nor with Escape counts as a choice, even after keys were
    // pressed in the list.
    EXPECT_EQ(take(), QStringList());
}

TEST_F(NuvoComboBoxTest, AnItemInsideATreeIsStillTheCurrentOneWhenItOpensAgain)
{
    QStandardItemModel model;
    auto* const folder = new QStandardItem("folder");
    auto* const file = new QStandardItem("file");
    folder->appendRow(file);
    model.appendRow(folder);
    box.setModel(&model);
    auto* const tree = new QTreeView;
    box.setView(tree);
    showBox();
    box.showPopup();
    tree->setCurrentIndex(file->index());
    listKey(Qt::Key_Return);
    EXPECT_EQ(box.currentText(), "file");
    box.showPopup();
    // The folder and the file both have row 0, each below its own parent. A box that remembered
    // only the row would mark the folder.
    EXPECT_EQ(tree->currentIndex(), file->index());
}

TEST_F(NuvoComboBoxTest, AnEmptyListOpensOnlyToSaySomething)
{
    showBox();
    box.showPopup();
    // There may be no popup object yet, as the list has never been opened.
    EXPECT_FALSE(box.popup() && box.popup()->isVisible());
    box.setPopupEmptyPlaceholderText("Nothing yet");
    box.showPopup();
    EXPECT_TRUE(box.popup()->isVisible());
    EXPECT_EQ(box.popup()->height(), 131);
    // An open popup follows its model.
    box.addItem("one");
    EXPECT_TRUE(waitFor([this] { return box.view()->isVisible(); }));
    // While loading, the rows are hidden even if there are some.
    box.setPopupLoading(true);
    EXPECT_FALSE(box.view()->isVisible());
    box.hidePopup();
    box.clear();
    box.setPopupEmptyPlaceholderText("");
    // Loading is still switched on from above, so the popup opens without a single row.
    box.showPopup();
    EXPECT_TRUE(box.popup()->isVisible());
}

TEST_F(NuvoComboBoxTest, TheListOpensWhereThereIsRoom)
{
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    for (int number = 0; number < 30; ++number)
        box.addItem(QString::number(number));
    box.setMaxVisibleItems(4);
    showBox(screen.center());
    box.showPopup();
    QWidget* const popup = box.popup();
    // The height of the four rows that are allowed; the other 26 have to be scrolled to. The popup
    // adds 8 pixels to that.
    const int rows = box.view()->visualRect(box.model()->index(0, 0)).height() * 4;
    EXPECT_EQ(popup->height(), rows + 8);
    EXPECT_EQ(popup->width(), box.width());
    // Leaves 4 pixels free: if the last line of the box is 131, the popup starts at 136.
    EXPECT_EQ(popup->y(), box.geometry().bottom() + 5);
    box.hidePopup();

    // Wider than the box, so from here on the alignment of the popup can be seen.
    box.addItem(QString(40, 'x'));
    box.setPopupAlignment(Qt::AlignRight);
    // Only 40 pixels above the end of the screen there is no room below the box, so the list opens
    // upwards with the same distance.
    showBox(screen.bottomLeft() + QPoint(300, -40));
    box.showPopup();
    EXPECT_EQ(popup->geometry().bottom(), box.geometry().top() - 5);
    EXPECT_GT(popup->width(), box.width());
    EXPECT_EQ(popup->geometry().right(), box.geometry().right());
    box.hidePopup();

    box.setPopupAlignment(Qt::AlignLeft);
    // The left edge is 190 pixels from the end of the screen, so a popup wider than the box would
    // stick out. One policy moves it to the left, the other keeps its left edge and makes it
    // narrower, and it does so while the popup is open.
    showBox(screen.topRight() - QPoint(190, -40));
    box.setPopupBoundToScreen(true);
    box.setPopupToScreenPolicy(NuvoComboBox::MoveIntoScreen);
    box.showPopup();
    EXPECT_GT(popup->width(), box.width());
    EXPECT_EQ(popup->geometry().right(), screen.right());
    box.setPopupToScreenPolicy(NuvoComboBox::ClipToScreen);
    EXPECT_EQ(popup->geometry().left(), box.geometry().left());
    EXPECT_EQ(popup->geometry().right(), screen.right());
}

TEST_F(NuvoComboBoxTest, IsMirroredWherePeopleReadFromTheRight)
{
    box.addItem("one");
    showBox();
    const QRect arrow = box.arrowRect();
    EXPECT_GT(arrow.left(), box.width() / 2);
    box.setLayoutDirection(Qt::RightToLeft);
    // The distance to the right edge becomes the distance to the left one. In a box 200 wide, an
    // arrow that ended at 195 now starts at 199 - 195 = 4.
    EXPECT_EQ(box.arrowRect().left(), box.rect().right() - arrow.right());
    EXPECT_LT(box.arrowRect().right(), box.width() / 2);
    box.showPopup();
    EXPECT_EQ(box.view()->layoutDirection(), Qt::RightToLeft);
}

TEST_F(NuvoComboBoxTest, ATipShowsTheWholeOfATextThatIsCut)
{
    const QString longText = QString("<b>wide</b> ").repeated(10);
    box.addItems({"narrow", longText});
    // Without a delay the tip appears with the mouse move itself, and tip() can look for it at
    // once.
    box.setToolTipWakeUpTimeout(0);
    showBox();
    QApplication::setActiveWindow(&box);
    const auto tip = [this]() -> QString {
        sendMouse(&box, QEvent::MouseMove, QPoint(20, 10));
        const auto* const widget = box.findChild<QWidget*>("comboBoxToolTip");
        return widget && widget->isVisible() ? widget->findChild<QLabel*>()->text() : QString();
    };
    EXPECT_EQ(tip(), "");
    box.setCurrentIndex(1);
    EXPECT_EQ(tip(), longText);
}

TEST_F(NuvoComboBoxTest, HasAFrameAlsoWhereTheStyleDrawsIt)
{
    box.addItem("one");
    showBox();
    for (const bool usesQtStyle : {false, true}) {
        box.getThemeSupports()->setUseQtStyle(usesQtStyle);
        const QImage image = box.grab().toImage();
        // Compares the outermost pixel at half the height with one 3 pixels further in. If there
        // is a frame, they differ.
        EXPECT_NE(image.pixel(0, image.height() / 2), image.pixel(3, image.height() / 2)) << usesQtStyle;
    }
}

TEST_F(NuvoComboBoxTest, TheStylesOwnListHasNoCheckBoxes)
{
    box.getThemeSupports()->setUseQtStyle(true);
    box.addItem("one");
    // Qt's own delegate paints a check box wherever this role has a value, so there must be none
    // at all, not just an unchecked one.
    EXPECT_FALSE(box.itemData(0, Qt::CheckStateRole).isValid());
}

TEST_F(NuvoComboBoxTest, IsAsHighAsItsMarginsWant)
{
    const int height = box.sizeHint().height();
    const QMargins margins = box.contentsMargins();
    box.setContentsMargins(margins + QMargins(0, 5, 0, 5));
    EXPECT_EQ(box.sizeHint().height(), height + 10);
}

TEST_F(NuvoComboBoxTest, InputMethodsOpenAtTheCursor)
{
    NuvoIntegerSpinBox number;
    number.resize(200, 32);
    number.show();
    box.setEditable(true);
    showBox();
    // The line edit gives the cursor in its own coordinates. The box has to answer in those of the
    // box, or the window of the input method would be off by the place of the line edit.
    const auto placeIn = [](const QWidget& field, const QLineEdit* edit) {
        return edit->mapTo(&field, edit->inputMethodQuery(Qt::ImCursorRectangle).toRect().topLeft());
    };
    EXPECT_EQ(box.inputMethodQuery(Qt::ImCursorRectangle).toRect().topLeft(), placeIn(box, box.lineEdit()));
    EXPECT_EQ(number.inputMethodQuery(Qt::ImCursorRectangle).toRect().topLeft(),
              placeIn(number, number.lineEdit()));
}

TEST_F(NuvoComboBoxTest, ScreenReadersHearTheItemAndCanOpenTheList)
{
    box.addItems({"one", "two"});
    box.setCurrentIndex(1);
    box.setAccessibleName("Paper");
    showBox();
    QAccessibleInterface* const reader = QAccessible::queryAccessibleInterface(&box);
    EXPECT_EQ(reader->role(), QAccessible::ComboBox);
    EXPECT_EQ(reader->text(QAccessible::Value), "two");
    EXPECT_TRUE(reader->state().collapsed);
    // The action by which a screen reader opens a menu or list, without any key or mouse event.
    reader->actionInterface()->doAction(QAccessibleActionInterface::showMenuAction());
    EXPECT_TRUE(reader->state().expanded);
    EXPECT_TRUE(box.popup()->isVisible());
    // The list is a widget of its own and would have no name if the box didn't hand on its own.
    EXPECT_EQ(box.view()->accessibleName(), "Paper");
}

// Items are measured when the list opens, and not each time an item is added.
TEST_F(NuvoComboBoxTest, LongListsAreMeasuredOnce)
{
    class Counting : public NuvoComboBox
    {
    public:
        mutable int measured = 0;

    protected:
        // Stands in for the function that measures all items, counts the call and leaves the
        // result as it is. The counter is mutable because the function is const.
        int maximumItemWidthHint() const override
        {
            ++measured;
            return NuvoComboBox::maximumItemWidthHint();
        }
    };
    Counting list;
    for (int number = 0; number < 1000; ++number)
        list.addItem(QString::number(number));
    // Measuring all items at each addition would make 1 + 2 + ... + 1000, which is 500500
    // measurements, for a list that nobody has opened.
    EXPECT_EQ(list.measured, 0);
    list.show();
    list.showPopup();
    EXPECT_EQ(list.measured, 1);
}

} // namespace
