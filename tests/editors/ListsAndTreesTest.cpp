/*
 * Divides the rows of real trees and lists into check box, icon, text, suffix text and buttons,
 * and tests what happens at each part. rectOf() asks the delegate for the place of a part, and the
 * tests aim their mouse events there, so input is checked against the geometry that the delegate
 * states. record() writes the tree's signals into one list, in the order of their arrival. Events
 * go straight to the tree or its viewport and act at once, while painting has to be awaited with
 * processEvents() or forced with grab().
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoListWidget.h"
#include "ui/editors/NuvoTreeWidget.h"
#include "ui/editors/NuvoTreeWidgetItem.h"
#include "ui/editors/NuvoTreeWidgetItemDelegate.h"

#include <QIcon>
#include <QLineEdit>
#include <QMimeData>
#include <QPaintEvent>

namespace {

using Delegate = NuvoTreeWidgetItemDelegate;
using support::press;
using support::sendMouse;

class ListsAndTreesTest : public support::GuiTest
{
protected:
    ListsAndTreesTest() { QApplication::setStyle(new NuvoStyle); }

    static QIcon icon()
    {
        QPixmap picture(16, 16);
        picture.fill(Qt::red);
        return picture;
    }

    // Returns a tree with a folder of two rows that have all parts, the second one with an icon.
    static std::unique_ptr<NuvoTreeWidget> createTree(Qt::LayoutDirection direction = Qt::LeftToRight)
    {
        auto tree = std::make_unique<NuvoTreeWidget>();
        tree->setLayoutDirection(direction);
        // Each item belongs to its parent and in the end to the tree, so nothing here needs to be
        // deleted.
        auto* const folder = new NuvoTreeWidgetItem(tree.get(), {"Folder"});
        for (const char* const text : {"One", "Two"}) {
            auto* const row = new NuvoTreeWidgetItem(folder, {text});
            row->setCheckState(0, Qt::Unchecked);
            row->setSuffixText("A text that is longer than there is room");
            row->setSuffixButtonIcon(0, icon());
            row->setSuffixButtonIcon(1, icon());
        }
        // Gives the rows different beginnings: "Two" shows its icon where "One" shows its check
        // box, though both have a check state.
        folder->child(1)->setIcon(0, icon());
        // Rows in a closed folder have no rectangle, and all places are derived from these.
        tree->expandAll();
        tree->resize(400, 300);
        tree->show();
        return tree;
    }

    // Builds the option that the delegate needs to lay out a row. The row must be visible, because
    // its index is looked up by position.
    static QStyleOptionViewItem optionOf(const NuvoTreeWidget& tree, const QTreeWidgetItem* item)
    {
        QStyleOptionViewItem option;
        option.initFrom(&tree);
        option.widget = &tree;
        option.decorationSize = QSize(16, 16);
        // The 4 pixels move the center down by only 2, so indexAt() still finds the same row.
        option.rect = tree.visualItemRect(item).adjusted(0, 0, 0, 4);
        static_cast<Delegate*>(tree.itemDelegate())
            ->initStyleOption(&option, tree.indexAt(option.rect.center()));
        return option;
    }
    // The result is in coordinates of the viewport and can be used for mouse events as it is.
    static QRect rectOf(const NuvoTreeWidget& tree, const QTreeWidgetItem* item, Delegate::SubElement element)
    {
        return static_cast<Delegate*>(tree.itemDelegate())->subElementRect(element, optionOf(tree, item));
    }

    // All signals go to the same list, so their order among each other is tested too. The list is
    // held by reference and must exist as long as the tree sends signals.
    static QStringList& record(NuvoTreeWidget& tree, QStringList& reports)
    {
        const auto note = [&](const char* what) {
            return [&reports, what](int element, const QModelIndex& index) {
                // The number is the part's value in SubElement. The tests below meet 1 for the
                // check box and 5 and 6 for the two buttons.
                reports << QStringLiteral("%1 %2 %3").arg(what).arg(element).arg(index.data().toString());
            };
        };
        QObject::connect(&tree, &NuvoTreeWidget::subElementPressed, note("press"));
        QObject::connect(&tree, &NuvoTreeWidget::subElementReleased, note("release"));
        QObject::connect(&tree, &NuvoTreeWidget::subElementClicked, note("click"));
        QObject::connect(&tree, &NuvoTreeWidget::subElementDoubleClicked, note("double"));
        return reports;
    }
    // Sends no move in between. With the same point twice this is a simple click.
    static void drag(const NuvoTreeWidget& tree, const QPoint& from, const QPoint& to)
    {
        sendMouse(tree.viewport(), QEvent::MouseButtonPress, from);
        sendMouse(tree.viewport(), QEvent::MouseButtonRelease, to);
    }
};

TEST_F(ListsAndTreesTest, PartsOfARowStandSideBySideInBothDirections)
{
    for (const auto direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        const auto tree = createTree(direction);
        const QTreeWidgetItem* const folder = tree->topLevelItem(0);
        for (int row = 0; row < 2; ++row) {
            const auto start = row == 0 ? Delegate::CheckBox : Delegate::Icon;
            // Lets the first part begin at 0, as each must start to the right of the previous end.
            int end = -1;
            for (const auto element : {start, Delegate::Text, Delegate::SuffixText, Delegate::SuffixButton0,
                                       Delegate::SuffixButton1}) {
                const QRect rect = rectOf(*tree, folder->child(row), element);
                // Mirrors the rectangle within the viewport if the direction is right to left and
                // returns it unchanged otherwise, so the same comparison serves both directions.
                const QRect mirrored = QStyle::visualRect(direction, tree->viewport()->rect(), rect);
                EXPECT_GT(mirrored.left(), end) << element;
                EXPECT_GT(mirrored.width(), 0) << element;
                end = mirrored.right();
            }
            EXPECT_LT(end, tree->viewport()->width());
        }
        // The long suffix text doesn't push the buttons out of the row but is limited to this
        // width.
        EXPECT_EQ(rectOf(*tree, folder->child(0), Delegate::SuffixText).width(), 72);
    }
}

TEST_F(ListsAndTreesTest, ClicksNameThePartThatWasPressed)
{
    const auto tree = createTree();
    const QTreeWidgetItem* const one = tree->topLevelItem(0)->child(0);
    const QTreeWidgetItem* const two = tree->topLevelItem(0)->child(1);
    const QPoint box = rectOf(*tree, one, Delegate::CheckBox).center();
    const QPoint first = rectOf(*tree, one, Delegate::SuffixButton0).center();
    const QPoint second = rectOf(*tree, one, Delegate::SuffixButton1).center();
    const QPoint text = rectOf(*tree, one, Delegate::Text).center();
    const QPoint below = rectOf(*tree, two, Delegate::SuffixButton0).center();
    QStringList reports;
    record(*tree, reports);

    drag(*tree, box, box);
    EXPECT_EQ(reports, QStringList({"press 1 One", "release 1 One", "click 1 One"}));
    EXPECT_EQ(one->checkState(0), Qt::Checked);
    reports.clear();
    drag(*tree, first, second);
    // Within a row the click belongs to the part that was pressed: released over 6, it is still a
    // click on 5.
    EXPECT_EQ(reports, QStringList({"press 5 One", "release 6 One", "click 5 One"}));
    reports.clear();

    // A press that ended on another row isn't a click.
    drag(*tree, first, below);
    // A click on the text adds nothing to the list, so the two reports of the drag before it are
    // all there is.
    drag(*tree, text, text);
    EXPECT_EQ(reports, QStringList({"press 5 One", "release 5 Two"}));
}

// Two Tabs lead to the second button, where Return and Space both act like the mouse, with the
// same three reports. The third Tab leaves the row, and Return then presses no button.
TEST_F(ListsAndTreesTest, TabReachesTheButtonsOfTheCurrentRow)
{
    const auto tree = createTree();
    tree->setCurrentItem(tree->topLevelItem(0)->child(0));
    QApplication::setActiveWindow(tree.get());
    tree->setFocus();
    QStringList reports;
    record(*tree, reports);
    support::press(tree.get(), Qt::Key_Tab);
    support::press(tree.get(), Qt::Key_Tab);
    for (const int key : {Qt::Key_Return, Qt::Key_Space}) {
        support::press(tree.get(), key);
        EXPECT_EQ(reports, QStringList({"press 6 One", "release 6 One", "click 6 One"})) << key;
        reports.clear();
    }
    support::press(tree.get(), Qt::Key_Tab);
    support::press(tree.get(), Qt::Key_Return);
    EXPECT_TRUE(reports.isEmpty()) << "Tab has left the row";

    tree->setFocus();
    // The row stays the current one although it is hidden, so the tree has to check for that
    // itself before it gives a button the focus.
    tree->currentItem()->setHidden(true);
    support::press(tree.get(), Qt::Key_Tab);
    support::press(tree.get(), Qt::Key_Return);
    EXPECT_TRUE(reports.isEmpty()) << "a hidden row has no buttons";
}

TEST_F(ListsAndTreesTest, ATreeThatIsHiddenGivesTheFocusAway)
{
    QWidget window;
    const auto tree = createTree();
    tree->setParent(&window);
    // Offers the focus another place to go.
    QLineEdit next(&window);
    window.show();
    // A change of the parent hides a widget, so it must be shown again.
    tree->show();
    tree->setCurrentItem(tree->topLevelItem(0)->child(0));
    QApplication::setActiveWindow(&window);
    tree->setFocus();
    tree->hide();
    EXPECT_FALSE(tree->hasFocus());
    tree->setParent(nullptr);
}

TEST_F(ListsAndTreesTest, ARowIsDroppedIntoTheGapBetweenTwoOthers)
{
    const auto tree = createTree();
    tree->setDragDropMode(QAbstractItemView::DragDrop);
    QTreeWidgetItem* const folder = tree->topLevelItem(0);
    const QRect above = tree->visualItemRect(folder->child(0));
    // The drop below happens 2 pixels under the first row, which is in the gap only if the second
    // row starts later than that.
    ASSERT_GT(tree->visualItemRect(folder->child(1)).top(), above.bottom() + 2) << "there is a gap";
    // The model hands over a new object, which the caller has to delete. The row in it is the
    // folder itself, so its copy can be told from "One" and "Two" by its text.
    const std::unique_ptr<QMimeData> row(tree->model()->mimeData({tree->model()->index(0, 0)}));
    const QPoint gap(above.center().x(), above.bottom() + 2);
    QDragEnterEvent enter(gap, Qt::CopyAction, row.get(), Qt::LeftButton, Qt::NoModifier);
    QApplication::sendEvent(tree->viewport(), &enter);
    QDropEvent drop(gap, Qt::CopyAction, row.get(), Qt::LeftButton, Qt::NoModifier);
    QApplication::sendEvent(tree->viewport(), &drop);
    EXPECT_TRUE(drop.isAccepted());
    // A drop onto a row would have made the copy a child of that row and left the count at 2. In
    // the gap it becomes the second of three.
    ASSERT_EQ(folder->childCount(), 3);
    EXPECT_EQ(folder->child(1)->text(0), "Folder");
}

TEST_F(ListsAndTreesTest, ARowIsRenamedWhereItsTextIs)
{
    const support::ShippedSkin skin;
    for (const auto direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        const auto tree = createTree(direction);
        QTreeWidgetItem* const folder = tree->topLevelItem(0);
        // Items of a tree widget can't be edited by default, and editItem() would open no field.
        folder->setFlags(folder->flags() | Qt::ItemIsEditable);
        tree->editItem(folder);
        const auto* const field = tree->viewport()->findChild<QLineEdit*>();
        ASSERT_TRUE(field);
        EXPECT_EQ(field->geometry(), rectOf(*tree, folder, Delegate::Text));
        EXPECT_TRUE(field->hasFrame());
    }
}

// The second row has a check state, but its icon stands in that place. A click there must neither
// report a part nor change a state that the user can't see.
TEST_F(ListsAndTreesTest, IconsHideCheckBoxes)
{
    const auto tree = createTree();
    const QTreeWidgetItem* const two = tree->topLevelItem(0)->child(1);
    QStringList reports;
    record(*tree, reports);
    const QPoint place = rectOf(*tree, two, Delegate::Icon).center();
    drag(*tree, place, place);
    EXPECT_TRUE(reports.isEmpty());
    EXPECT_EQ(two->checkState(0), Qt::Unchecked);
}

TEST_F(ListsAndTreesTest, CheckBoxesAreTickedWhereTheyArePainted)
{
    for (const auto direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        for (const bool hasRootIndicators : {true, false}) {
            const auto tree = createTree(direction);
            // Changes the indentation and with it the place of every check box, so a fixed offset
            // would fail in one of the two cases.
            tree->setRootIsDecorated(hasRootIndicators);
            static_cast<Delegate*>(tree->itemDelegate())->setSubElementSize(Delegate::CheckBox, 20, 20);
            QTreeWidgetItem* const folder = tree->topLevelItem(0);
            for (QTreeWidgetItem* const item : {folder, folder->child(0)}) {
                item->setCheckState(0, Qt::Unchecked);
                const QRect box = rectOf(*tree, item, Delegate::CheckBox);
                // Clicks two opposite corners, the first to tick the box and the second to clear
                // it. Both are inside: with a left edge at 10 and a width of 20, right() is 29.
                drag(*tree, box.topLeft(), box.topLeft());
                EXPECT_EQ(item->checkState(0), Qt::Checked) << direction << hasRootIndicators;
                drag(*tree, box.bottomRight(), box.bottomRight());
                EXPECT_EQ(item->checkState(0), Qt::Unchecked) << direction << hasRootIndicators;
            }
        }
    }
}

TEST_F(ListsAndTreesTest, ACheckBoxThatChangesIsPaintedAsAWhole)
{
    struct Painted : QObject
    {
        QRegion region;
        bool eventFilter(QObject*, QEvent* event) override
        {
            if (event->type() == QEvent::Paint)
                region += static_cast<QPaintEvent*>(event)->region();
            return false;
        }
    } painted;
    const auto tree = createTree();
    QTreeWidgetItem* const row = tree->topLevelItem(0)->child(0);
    QCoreApplication::processEvents();
    // Installed after the first painting is done, so that only the areas painted because of the
    // new state are collected.
    tree->viewport()->installEventFilter(&painted);
    row->setCheckState(0, Qt::Checked);
    QCoreApplication::processEvents();
    const QRect box = rectOf(*tree, row, Delegate::CheckBox);
    // Nothing may remain of the box when the painted areas are taken away from it.
    EXPECT_TRUE((QRegion(box) - painted.region).isEmpty());
}

TEST_F(ListsAndTreesTest, DoubleClicksOpenRowsOnlyBesideTheirParts)
{
    const auto tree = createTree();
    auto* const folder = static_cast<NuvoTreeWidgetItem*>(tree->topLevelItem(0));
    folder->setSuffixButtonIcon(0, icon());
    // Sends what a user's double click consists of: an ordinary click first, then the event of the
    // second press. The folder starts open, so a double click that counts closes it.
    const auto doubleClick = [&](Delegate::SubElement element) {
        const QPoint place = rectOf(*tree, folder, element).center();
        drag(*tree, place, place);
        sendMouse(tree->viewport(), QEvent::MouseButtonDblClick, place);
    };
    doubleClick(Delegate::SuffixButton0);
    EXPECT_TRUE(folder->isExpanded());
    doubleClick(Delegate::Text);
    EXPECT_FALSE(folder->isExpanded());
}

TEST_F(ListsAndTreesTest, RowsAreAsHighAsTheirSizeTypeSays)
{
    const auto tree = createTree();
    auto* const delegate = static_cast<Delegate*>(tree->itemDelegate());
    QFont font = tree->font();
    // A small font of known size, so that the text doesn't determine the height of the row.
    font.setPixelSize(12);
    tree->setFont(font);
    const QTreeWidgetItem* const folder = tree->topLevelItem(0);
    EXPECT_EQ(tree->visualItemRect(folder).height(), 32);
    delegate->setSubElementSize(Delegate::SuffixButton0, 30, 30);
    tree->setSizeType(NuvoThemeSupports::ST_Small);
    EXPECT_EQ(tree->visualItemRect(folder).height(), 24);
    // A size that the program has set survives the change of the size type, while the other button
    // takes the new default. The larger button doesn't raise the row either, which stays at 24.
    EXPECT_EQ(delegate->subElementSize(Delegate::SuffixButton0), QSize(30, 30));
    EXPECT_EQ(delegate->subElementSize(Delegate::SuffixButton1), QSize(20, 20));
}

// The indicator that opens a row isn't covered by the row's background.
TEST_F(ListsAndTreesTest, SelectedRowsShowIndicatorAndFocusFrame)
{
    const support::ShippedSkin skin;
    const auto tree = createTree();
    QTreeWidgetItem* const folder = tree->topLevelItem(0);
    const QRect row = tree->visualItemRect(folder);
    // Collects the different colors in a part of the picture. The grab paints anew, so no events
    // have to be processed before.
    const auto colors = [&](const QRect& rect) {
        const QImage picture = tree->viewport()->grab(rect).toImage();
        QSet<QRgb> found;
        for (int x = 0; x < picture.width(); ++x) {
            for (int y = 0; y < picture.height(); ++y)
                found << picture.pixel(x, y);
        }
        return found;
    };
    const QRgb chosen =
        KDrawHelper::getColorFromTheme("NuvoTreeWidgetItemDelegate", "background-selected", {}).rgb();
    // Lies at the left end of the row, where the folder's indicator is, and keeps 4 pixels away
    // from the upper and lower edges.
    const QRect indicator(6, row.top() + 4, 16, row.height() - 8);

    QApplication::setActiveWindow(tree.get());
    tree->setFocus();
    folder->setSelected(true);
    EXPECT_TRUE(colors(indicator).contains(chosen));
    // One color would be the bare background. More than two show that the indicator is painted
    // over it.
    EXPECT_GT(colors(indicator).size(), 2);

    // Goes away and back by keyboard, so the folder is current again but looks different: the
    // background gives way to the focus frame. A click brings the background back, and focus by
    // Tab removes it once more.
    press(tree.get(), Qt::Key_Down);
    press(tree.get(), Qt::Key_Up);
    EXPECT_EQ(tree->currentItem(), folder);
    EXPECT_FALSE(colors(indicator).contains(chosen));
    drag(*tree, row.center(), row.center());
    EXPECT_TRUE(colors(indicator).contains(chosen));
    tree->clearFocus();
    tree->setFocus(Qt::TabFocusReason);
    EXPECT_FALSE(colors(indicator).contains(chosen));
}

TEST_F(ListsAndTreesTest, SelectedRowsShowTheTextsOfAllColumns)
{
    const support::ShippedSkin skin;
    const auto tree = createTree();
    tree->setColumnCount(2);
    QTreeWidgetItem* const folder = tree->topLevelItem(0);
    const QRect cell = tree->visualRect(tree->model()->index(0, 0));
    const auto picture = [&] { return tree->viewport()->grab().toImage().copy(cell); };
    folder->setSelected(true);
    const QImage withText = picture();
    folder->setText(0, QString());
    // If the background covered the text, the picture would be the same with and without it.
    EXPECT_NE(withText, picture());
}

TEST_F(ListsAndTreesTest, ListsTakeTheirThemeClassFromAProperty)
{
    const support::ShippedSkin skin;
    NuvoListWidget list;
    list.addItems({"One", "Two"});
    EXPECT_EQ(list.visualItemRect(list.item(0)).height(), 32);
    // The theme knows no sizes for this class, so the rows have no height.
    list.applyThemeClass("NoSuchClass");
    EXPECT_EQ(list.sizeHintForRow(0), 0);
    list.applyThemeClass("");
    EXPECT_EQ(list.sizeHintForRow(0), 0);

    // The state lasts from the press to the release and must not stay set afterwards.
    EXPECT_FALSE(list.isMousePressed());
    sendMouse(list.viewport(), QEvent::MouseButtonPress, QPoint(5, 5));
    EXPECT_TRUE(list.isMousePressed());
    sendMouse(list.viewport(), QEvent::MouseButtonRelease, QPoint(5, 5));
    EXPECT_FALSE(list.isMousePressed());
}

TEST_F(ListsAndTreesTest, WhatAListDoesNotShowTakesNoRoomAndNoClicks)
{
    const support::ShippedSkin skin;
    NuvoListWidget list;
    list.addItem("One");
    auto* const item = new QListWidgetItem(icon(), "One", &list);
    item->setCheckState(Qt::Unchecked);
    list.show();
    // The second item has an icon and a check state in addition. As the list shows neither, both
    // items must ask for the same room.
    EXPECT_EQ(list.sizeHintForIndex(list.model()->index(0, 0)),
              list.sizeHintForIndex(list.model()->index(1, 0)));
    const QRect row = list.visualItemRect(item);
    // Clicks every 4 pixels along the row, closer together than a check box is wide, so none could
    // be missed. The first click that changes the state ends the test and names its place.
    for (int x = row.left(); x < row.right(); x += 4) {
        support::click(list.viewport(), QPoint(x, row.center().y()));
        ASSERT_EQ(item->checkState(), Qt::Unchecked) << x;
    }
}

} // namespace
