/*
 * Drives the controls of the file dialog one by one, without a dialog around them, and checks
 * their state and the signals they send. A test fills a control, sends it clicks, keys or direct
 * calls, and collects its signals in local variables through lambdas. Effects that come later are
 * awaited with waitFor(), so that a test goes on as soon as they are there. The last two tests
 * need no control: they check the functions that compute where a dialog is placed, and the very
 * last one depends on the order in which offsets are recorded and used.
 */
#include "filedialog/controls/DialogPlacement.h"
#include "filedialog/controls/EmptyNotice.h"
#include "filedialog/controls/KDrawBrowserWnd.h"
#include "filedialog/controls/KFolderSelCombo.h"
#include "filedialog/controls/KGradientCtrl.h"
#include "filedialog/controls/KImagePlayDlg.h"
#include "filedialog/controls/KNameSpaceList.h"
#include "filedialog/controls/KSearchCtrl.h"
#include "filedialog/controls/KTooltipCtrl.h"
#include "filedialog/panes/KDrawRecentListCtrl.h"
#include "support/ExtraScreen.h"
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAbstractItemView>
#include <QAction>
#include <QLineEdit>
#include <QListWidget>
#include <QTemporaryDir>

namespace {

class ControlsTest : public support::GuiTest
{
protected:
    // QApplication owns the style and deletes the previous one, so each test begins with a new
    // one. The skin is a member and therefore already exists when this body runs.
    ControlsTest() { QApplication::setStyle(new NuvoStyle); }

    // The text is the id as a string, so an entry can be told by its number alone. Tests give
    // separators the id 0.
    static NavigationEntry entry(int id, NavigationEntry::Kind kind = NavigationEntry::Place)
    {
        NavigationEntry entry;
        entry.kind = kind;
        entry.id = id;
        entry.text = QString::number(id);
        return entry;
    }

    const support::ShippedSkin skin;
};

TEST_F(ControlsTest, PlacesKeepTheirSelectionAndTheirWidget)
{
    KNameSpaceList list(ControlId::Places);
    auto* const widget = new QWidget;
    list.setEmbeddedWidget(widget);
    // The place 1 is in row 0 and the place 2 in row 2, since the separator has a row too. Ids and
    // rows must not be confused in these tests.
    list.setEntries({entry(1), entry(0, NavigationEntry::Separator), entry(2),
                     entry(9, NavigationEntry::EmbeddedWidget)});
    EXPECT_TRUE(list.selectItemById(2));
    list.setEntries({entry(3), entry(1), entry(2), entry(9, NavigationEntry::EmbeddedWidget)});
    EXPECT_EQ(list.currentItemId(), 2);
    EXPECT_TRUE(list.item(2)->isSelected());
    // The selected place and the current row are separate: the item of the place 2 is selected
    // although no row is current.
    EXPECT_EQ(list.currentRow(), -1) << "screen readers would say that it is focused";
    EXPECT_TRUE(list.isAncestorOf(widget));
    // Neither the place 2 nor the embedded widget is in this list. The selection is dropped
    // instead of passing to the place that is left.
    list.setEntries({entry(3)});
    EXPECT_EQ(list.currentItemId(), int(NavigationId::None));
    EXPECT_FALSE(list.selectItemById(2));
    // This works only if the list hasn't deleted the widget together with its row. A QWidget
    // removes itself from its parent, so the list won't delete it again.
    delete widget;
}

TEST_F(ControlsTest, AClickOpensAPlaceOnce)
{
    // With this hint, Qt's item views send activated() in addition to clicked() for a single
    // click. A list that reacted to both would open the place twice. The style is declared before
    // the list because setStyle() doesn't take ownership, so it has to outlive the list.
    struct OneClickDesktop : NuvoStyle
    {
        int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                      QStyleHintReturn* data) const override
        {
            return hint == SH_ItemView_ActivateItemOnSingleClick
                       ? 1
                       : NuvoStyle::styleHint(hint, option, widget, data);
        }
    } desktop;
    KNameSpaceList list(ControlId::Places);
    list.setStyle(&desktop);
    list.setEntries({entry(1)});
    int openings = 0;
    QObject::connect(&list, &KNameSpaceList::placeChosen, [&] { ++openings; });
    list.show();
    support::click(list.viewport(), list.visualItemRect(list.item(0)).center());
    EXPECT_EQ(openings, 1);
}

TEST_F(ControlsTest, AHintIsClosedByItsButton)
{
    QWidget anchor;
    anchor.show();
    ASSERT_TRUE(waitFor([&] { return anchor.isActiveWindow(); }));
    KTooltipCtrl hint(&anchor);
    hint.showTip("This type doesn't keep everything in the document.");
    ASSERT_TRUE(waitFor([&] { return hint.isVisible(); }));
    auto* const button = hint.findChild<NuvoCloseButton*>();
    ASSERT_TRUE(button);
    // childAt() returns the topmost child at a point, so this fails if something else in the hint,
    // such as its text, covers the middle of the button and would take the click.
    EXPECT_EQ(hint.childAt(button->mapTo(&hint, button->rect().center())), button);
}

TEST_F(ControlsTest, AListThatIsFilledAgainIsntAnnouncedAsEmpty)
{
    QListWidget list;
    list.addItem("Plan");
    EmptyNotice notice(&list, "filedialog_place_folder");
    notice.followRows("Nothing");
    list.show();
    // The notice doesn't appear at once when the rows go. The row that is added before events are
    // handled again must keep it from appearing at all.
    list.clear();
    EXPECT_FALSE(notice.isVisible());
    list.addItem("Plan");
    // The condition never becomes true, so waitFor() uses up its time and a late notice would have
    // the chance to appear. Its result is of no interest here.
    waitFor([] { return false; }, 10);
    EXPECT_FALSE(notice.isVisible());
    list.clear();
    EXPECT_TRUE(waitFor([&] { return notice.isVisible(); }));
}

TEST_F(ControlsTest, NarrowListsLeaveOutColumnsForTheNames)
{
    KDrawRecentListCtrl list;
    list.resize(900, 300);
    list.show();
    const int width = list.columnWidth(RecentFilesModel::Location);
    list.resize(400, 300);
    EXPECT_TRUE(list.isColumnHidden(RecentFilesModel::Location));
    list.resize(900, 300);
    EXPECT_EQ(list.columnWidth(RecentFilesModel::Location), width);
    // A hidden column has the width 0, so without this line the comparison above would also hold
    // if the column were hidden both times.
    EXPECT_GT(width, 150);
}

TEST_F(ControlsTest, PlacesCanBeForbiddenAndLocked)
{
    KNameSpaceList list(ControlId::Places);
    std::vector<int> chosen;
    QObject::connect(&list, &KNameSpaceList::placeChosen, [&](int id) { chosen.push_back(id); });
    NavigationEntry closed = entry(2);
    closed.isForbidden = true;
    closed.forbiddenReason = "<b>closed</b>";
    list.setEntries({entry(1), closed, entry(3)});
    list.resize(200, 300);
    list.show();
    // Takes a row, not an id: click(1) is for the forbidden place 2, and click(2) is for the place
    // 3.
    const auto click = [&](int row) {
        support::click(list.viewport(), list.visualItemRect(list.item(row)).center());
    };
    click(1);
    click(2);
    // Takes an id. Locking selects the place 1 without sending placeChosen. The next click on the
    // place 3 is ignored, but one on the locked place itself is still reported, hence 3 and then 1
    // in the result.
    list.setLockedItem(1);
    EXPECT_EQ(list.currentItemId(), 1);
    click(2);
    click(0);
    EXPECT_EQ(chosen, std::vector<int>({3, 1}));
    // The reason is from a server, so it must not be shown as HTML.
    EXPECT_FALSE(list.item(1)->toolTip().contains("<b>"));
}

TEST_F(ControlsTest, TheArrowKeysStayInTheEmbeddedList)
{
    KNameSpaceList list(ControlId::Places);
    // Declared after the outer list, so it is destroyed first and leaves its parent. In the
    // opposite order, the outer list would delete an object that is on the stack.
    KNameSpaceList embedded(NavigationId::OtherClouds);
    embedded.setEntries({entry(1)});
    list.setEmbeddedWidget(&embedded);
    list.setEntries({entry(1), entry(2), entry(9, NavigationEntry::EmbeddedWidget)});
    list.selectItemById(2);
    list.show();
    embedded.setFocus();
    ASSERT_TRUE(waitFor([&] { return embedded.hasFocus(); }));
    support::press(&embedded, Qt::Key_Home);
    // The embedded list has one row, so the second Home can't move anything in it. Qt passes a key
    // that a widget ignores to its parent, where Home would lead to row 0 instead of the selected
    // row 1.
    support::press(&embedded, Qt::Key_Home);
    EXPECT_TRUE(list.item(1)->isSelected());
}

TEST_F(ControlsTest, TheArrowKeysChooseNoPlace)
{
    KNameSpaceList list(ControlId::Places);
    list.setEntries({entry(1), entry(2)});
    list.selectItemById(1);
    list.show();
    list.setFocus();
    ASSERT_TRUE(waitFor([&] { return list.hasFocus(); }));
    // Down moves only the current row. The place stays 1 until Return chooses the current one.
    support::press(&list, Qt::Key_Down);
    EXPECT_EQ(list.currentRow(), 1);
    EXPECT_EQ(list.currentItemId(), 1);
    // Leaving the list puts the current row back on the selected place. Only the event is sent, so
    // the list keeps the real focus for the keys below, and Down starts from row 0 again.
    QFocusEvent leaving(QEvent::FocusOut, Qt::TabFocusReason);
    QApplication::sendEvent(&list, &leaving);
    EXPECT_EQ(list.currentRow(), 0);
    support::press(&list, Qt::Key_Down);
    support::press(&list, Qt::Key_Return);
    EXPECT_EQ(list.currentItemId(), 2);
}

TEST_F(ControlsTest, ParentFoldersAreChosenOnlyFromTheOpenList)
{
    KFolderSelCombo field(ControlId::Location);
    std::vector<std::string> chosen;
    QObject::connect(&field, &KFolderSelCombo::placeChosen,
                     [&](const DialogPlace& place) { chosen.push_back(place.path().toStdString()); });
    field.setPlace(DialogPlace("/usr/share"));
    field.show();
    // One notch of the wheel, which is 120 in Qt, would change the choice of an ordinary closed
    // combo box. This one must ignore the event, so that a parent can scroll.
    QWheelEvent wheel(QPointF(5, 5), field.mapToGlobal(QPoint(5, 5)), {}, {0, 120}, Qt::NoButton,
                      Qt::NoModifier, Qt::NoScrollPhase, false);
    QApplication::sendEvent(&field, &wheel);
    EXPECT_FALSE(wheel.isAccepted());
    // On a closed field, Up opens the list and chooses nothing. In the open list, it goes from
    // /usr/share to /usr, and only Return reports that folder.
    support::press(&field, Qt::Key_Up);
    ASSERT_TRUE(field.view()->isVisible());
    EXPECT_TRUE(chosen.empty());
    support::press(field.view(), Qt::Key_Up);
    support::press(field.view(), Qt::Key_Return);
    EXPECT_EQ(chosen, std::vector<std::string>{"/usr"});
}

TEST_F(ControlsTest, SearchIgnoresEmptyText)
{
    KSearchCtrl box(ControlId::SearchBox);
    QStringList searches;
    int clearings = 0;
    QObject::connect(&box, &KSearchCtrl::searchRequested, [&](const QString& text) { searches << text; });
    QObject::connect(&box, &KSearchCtrl::cleared, [&] { ++clearings; });
    // Relies on the clear button being the last action that is added to the editor.
    QAction* const clear = box.innerEdit()->actions().last();
    support::press(box.innerEdit(), Qt::Key_Return);
    EXPECT_FALSE(clear->isVisible());
    box.setText("plan  ");
    support::press(box.innerEdit(), Qt::Key_Return);
    // Shows two things: Return in the empty field has sent nothing, and the spaces after "plan"
    // are removed.
    EXPECT_EQ(searches, QStringList("plan"));
    EXPECT_TRUE(clear->isVisible());
    clear->trigger();
    EXPECT_EQ(clearings, 1);
    EXPECT_TRUE(box.text().isEmpty());
    EXPECT_FALSE(clear->isVisible());
}

TEST_F(ControlsTest, WaitingCanBeCancelled)
{
    QWidget pane;
    pane.resize(500, 400);
    KImagePlayDlg waiting(&pane);
    int cancellings = 0;
    // The connection is direct, so stop() runs while the control is still sending its signal.
    QObject::connect(&waiting, &KImagePlayDlg::canceled, [&] {
        ++cancellings;
        waiting.stop();
    });
    pane.show();
    waiting.start("Searching");
    // The pane changes its size after the start, and the control has to follow it to 600 x 300.
    pane.resize(600, 300);
    EXPECT_EQ(waiting.size(), pane.size());
    waiting.findChild<NuvoButton*>()->click();
    EXPECT_TRUE(waitFor([&] { return waiting.isHidden(); }));
    EXPECT_EQ(cancellings, 1);
    // A failure disappears without a call of stop(), and that isn't reported as a cancellation, so
    // the count stays 1.
    waiting.showFailure("Nothing can be searched", 1);
    EXPECT_TRUE(waiting.isVisible());
    EXPECT_TRUE(waitFor([&] { return waiting.isHidden(); }));
    EXPECT_EQ(cancellings, 1);
}

TEST_F(ControlsTest, AddedPlacesAreRenamedAndFade)
{
    KGradientCtrl place(ControlId::AddedPlace, "filedialog_place_folder", "Old");
    QStringList labels;
    bool isGone = false;
    QObject::connect(&place, &KGradientCtrl::labelChanged, [&](const QString& label) { labels << label; });
    QObject::connect(&place, &KGradientCtrl::fadedOut, [&] { isGone = true; });
    place.show();
    auto* const editor = place.findChild<NuvoLineEditor*>();
    // The empty name ends the editing without a signal and keeps the old label. Only "New" is
    // reported.
    for (const char* const name : {"", "New"}) {
        place.startEditing();
        editor->setText(name);
        // The editor itself counts as part of the editing, which therefore goes on. Any other
        // control, or none, would be a reason to end it, as the null pointer shows.
        EXPECT_FALSE(place.syncWithControl(editor));
        EXPECT_TRUE(place.syncWithControl(nullptr));
    }
    EXPECT_EQ(labels, QStringList("New"));
    EXPECT_EQ(place.label(), "New");
    place.startFadeOut();
    EXPECT_TRUE(waitFor([&] { return isGone; }));
    EXPECT_TRUE(place.isHidden());
}

TEST_F(ControlsTest, AnAddedPlaceMayBeDeletedWhileItIsRenamed)
{
    auto place = std::make_unique<KGradientCtrl>(ControlId::AddedPlace, "filedialog_place_folder", "Old");
    place->show();
    // A widget has the focus only in an active window, so the expectation below needs this.
    QApplication::setActiveWindow(place.get());
    place->startEditing();
    EXPECT_TRUE(place->findChild<QLineEdit*>()->hasFocus());
    // Deletes the editor while it has the focus. Nothing is expected afterwards: the test passes
    // if the destruction gets through.
    place.reset();
}

TEST_F(ControlsTest, FoldersAreChosenFromTheTree)
{
    const QTemporaryDir folder;
    KDrawBrowserWnd window(nullptr);
    window.setFolder(folder.path());
    EXPECT_EQ(window.folder(), folder.path());
    window.show();
    window.findChild<NuvoButton*>("14150")->click();
    // The temporary folder is empty at first, so a folder directly inside it must have been
    // created by the click.
    EXPECT_EQ(QFileInfo(window.folder()).path(), folder.path());
    EXPECT_TRUE(QFileInfo(window.folder()).isDir());
}

TEST_F(ControlsTest, DialogsAsLargeAsTheScreenLeaveRoomForTheirShadow)
{
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    const QMargins shadow(10, 10, 10, 10);
    EXPECT_EQ(withRoomForShadow(screen, shadow), screen.marginsRemoved(shadow));
    // Touches the left and upper edges, where the shadow has no room, and is still returned
    // unchanged.
    const QRect small(screen.topLeft(), QSize(300, 200));
    EXPECT_EQ(withRoomForShadow(small, shadow), small);
}

TEST_F(ControlsTest, DialogsOpenWhereTheLastOneWasRelativeToItsOwner)
{
    // Covers x from 2000 to 3600, so the rectangles below are on a screen, whatever the size of
    // the primary one is.
    const support::ExtraScreen second(QRect(2000, 0, 1600, 1200));
    const QRect owner(2100, 100, 1000, 800);
    const QRect first = computeDialogRect({400, 300}, owner);
    EXPECT_EQ(first.size(), QSize(400, 300));
    EXPECT_LE((first.center() - owner.center()).manhattanLength(), 2);
    // Records the offset (50, 80) and the size 500 x 400. With the owner moved to (2130, 120), the
    // next dialog is at (2180, 200) and has the recorded size, not the 400 x 300 that is asked
    // for.
    recordWindowOffset(QRect(2150, 180, 500, 400), owner);
    EXPECT_EQ(computeDialogRect({400, 300}, owner.translated(30, 20)), QRect(2180, 200, 500, 400));
    // A part of the dialog stays above its owner.
    recordWindowOffset(QRect(3000, 100, 500, 400), owner);
    // The recorded offset of 900 would put the dialog at x = 3000, far to the right of this owner,
    // which ends at 2300.
    EXPECT_TRUE(
        computeDialogRect({400, 300}, QRect(2100, 100, 200, 200)).intersects(QRect(2100, 100, 200, 200)));
}

} // namespace
