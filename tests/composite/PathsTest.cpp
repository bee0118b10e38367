/*
 * Checks the widgets that lead to a place: the path bar, the bar in which a path can be typed, the
 * page navigator and the folder tree. Paths are set or typed, then the visible folders and the
 * signals that ask for a new place are compared with what is expected. Signals are collected in
 * lists, so that requests that come twice or not at all show up as well. Several tests also
 * destroy a bar while its menu is open or its field has the focus.
 */
#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/composite/navigation/NuvoLocNavigationEditor.h"
#include "ui/composite/navigation/NuvoLocationNavigator.h"
#include "ui/composite/navigation/NuvoLocationNavigatorEditor.h"
#include "ui/composite/navigation/NuvoPageNavigator.h"
#include "ui/composite/navigation/NuvoTreeNavigation.h"
#include "ui/composite/navigation/NuvoTreeNavigationItem.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAccessible>
#include <QLineEdit>
#include <QTimer>

namespace {

using support::click;
using support::press;

class PathsTest : public support::GuiTest
{
protected:
    // Returns the visible folders, and where a click on each leads.
    static QStringList folders(const NuvoLocationNavigator& path)
    {
        // The accessible name is the folder's name as it is. The button's text may be shortened,
        // or may hold doubled ampersands.
        QStringList names;
        for (const auto* const button : path.findChildren<NuvoButtonGroupItem*>()) {
            if (button->isVisible())
                names << button->accessibleName();
        }
        return names;
    }
    static QStringList targets(NuvoLocationNavigator& path)
    {
        QStringList targets;
        // Each entry is "folder=id", and nothing follows the sign when the path has no IDs. The
        // connection must end here, because its lambda refers to the local list.
        const auto note =
            QObject::connect(&path, &NuvoLocationNavigator::sigNavigationRequested,
                             [&](const QString& folder, const QString& id) { targets << folder + '=' + id; });
        for (auto* const button : path.findChildren<NuvoButtonGroupItem*>()) {
            if (button->isVisible())
                button->click();
        }
        QObject::disconnect(note);
        return targets;
    }

    const support::ShippedSkin skin;
};

TEST_F(PathsTest, AFolderIsShownFromTheComputerOrTheRootDown)
{
    NuvoLocationNavigator path;
    path.resize(1000, 32);
    path.show();
    // With an empty root, a local path starts at "This PC" and a web address at its host. A root
    // that begins the path is cut off with everything above it. "/SRV" doesn't match "/srv", since
    // case counts, so that path is shown from the computer down.
    const struct
    {
        const char *root, *path;
        QStringList folders;
    } cases[] = {
        {"", "", {"This PC"}},
        {"", "/", {"This PC", "Drive (/)"}},
        {"", "/srv/Docs & <b>more/", {"This PC", "Drive (/)", "srv", "Docs & <b>more"}},
        {"/srv", "/srv/a/b", {"a", "b"}},
        {"", "https://dav.example/My Docs/", {"dav.example", "My Docs"}},
        {"https://dav.example/", "https://dav.example/a/b", {"a", "b"}},
        {"/SRV", "/srv/a", {"This PC", "Drive (/)", "srv", "a"}},
    };
    // One bar goes through all the cases, so each also checks that nothing is left of the path
    // before it.
    for (const auto& test : cases) {
        path.setPathRoot(test.root);
        path.setCurrentPath(test.path);
        EXPECT_EQ(folders(path), test.folders) << test.path;
        EXPECT_EQ(path.currentPath(), test.path);
    }
    path.setPathRoot("");
    path.setCurrentPath("/srv/a");
    // "This PC" has no path of its own, so its entry is a bare "=".
    EXPECT_EQ(targets(path), QStringList({"=", "/=", "/srv=", "/srv/a="}));
}

TEST_F(PathsTest, AnAmpersandIsSeenOnce)
{
    NuvoLocationNavigator path;
    path.setCurrentPath("R&D");
    const auto* const button = path.findChild<NuvoButtonGroupItem*>();
    const QMargins margins = button->contentsMargins();
    // Buttons take a single "&" as the mark of a shortcut, so a name needs it doubled in the text.
    // The space that is asked for must still be that of "R&D", which is narrower than "R&&D".
    EXPECT_LT(button->sizeHint().width() - margins.left() - margins.right(),
              button->fontMetrics().horizontalAdvance("R&&D"));
}

TEST_F(PathsTest, NamesWithIdentifiersMayHoldTheSeparator)
{
    NuvoLocationNavigator path;
    path.resize(1000, 32);
    path.show();
    // The path has five pieces between its separators but only four IDs, so one name has to hold a
    // separator: "x\y", with the ID 3. Each target gives the path and the IDs down to that folder.
    path.setPath(R"(A\B\x\y\C)", R"(1\2\3\4)");
    EXPECT_EQ(folders(path), QStringList({"A", "B", R"(x\y)", "C"}));
    EXPECT_EQ(targets(path), QStringList({"A=1", R"(A\B=1\2)", R"(A\B\x\y=1\2\3)", R"(A\B\x\y\C=1\2\3\4)"}));
    EXPECT_EQ(path.currentPath(), R"(A\B\x\y\C)");
}

TEST_F(PathsTest, FoldersWithoutRoomGoFromTheTop)
{
    NuvoLocationNavigator path;
    // The bar is first shown far too narrow, to check that a path set after it has grown isn't
    // still cut to the old width.
    path.resize(10, 32);
    path.show();
    path.resize(1000, 32);
    path.setCurrentPath("/one/two/three/" + QString(100, 'x'));
    // "This PC", the drive, three folders and the long name make six.
    EXPECT_EQ(folders(path).size(), 6);
    for (const int width : {700, 500, 300, 130}) {
        path.resize(width, 32);
        QCoreApplication::processEvents();
        EXPECT_FALSE(folders(path).isEmpty());
        EXPECT_EQ(folders(path).last(), QString(100, 'x'));
        for (const auto* const button : path.findChildren<QAbstractButton*>()) {
            // right() is the last pixel inside the button, so it must be less than the width of
            // the bar. Folders vanish from the top until only the deepest is left at 130.
            EXPECT_TRUE(!button->isVisible() || button->geometry().right() < width);
        }
    }
    EXPECT_EQ(folders(path).size(), 1);
}

TEST_F(PathsTest, TheMenuOfHiddenFoldersMayDeleteTheBar)
{
    // The handler deletes the bar while its menu is still returning, so the bar isn't held by a
    // local object or smart pointer.
    auto* const path = new NuvoLocationNavigator;
    path->resize(200, 32);
    path->show();
    path->setCurrentPath("/one/two/three");
    QString target;
    QObject::connect(path, &NuvoLocationNavigator::sigNavigationRequested, [&](const QString& folder) {
        target = folder;
        delete path;
    });
    // This is queued before the click because opening the menu holds up the caller. Down and
    // Return then choose its first entry.
    QTimer::singleShot(0, [] {
        QWidget* const menu = QApplication::activePopupWidget();
        press(menu, Qt::Key_Down);
        press(menu, Qt::Key_Return);
    });
    for (auto* const button : path->findChildren<NuvoButton*>()) {
        if (button->accessibleName() == "Folders above")
            button->click();
        // Once there is a target the bar and its buttons are gone, so the loop must stop before it
        // touches the next pointer in its list.
        if (!target.isEmpty())
            break;
    }
    EXPECT_EQ(target, "/one");
}

TEST_F(PathsTest, APathCanBeTyped)
{
    NuvoLocationNavigatorEditor bar;
    QStringList targets;
    QObject::connect(&bar, &NuvoLocationNavigatorEditor::sigGoToLocation,
                     [&](const QString& path) { targets << path; });
    bar.resize(600, 32);
    bar.show();
    bar.navigator()->setCurrentPath("/srv");
    // Each round opens the field anew and expects "/srv" in it, so a text that was given up may
    // not linger. After either key the path bar is back.
    const auto type = [&](const QString& path, int key) {
        Q_EMIT bar.navigator()->sigFullEditRequested();
        EXPECT_TRUE(bar.lineEditor()->isVisible());
        EXPECT_EQ(bar.lineEditor()->text(), "/srv");
        bar.lineEditor()->innerEdit()->setText(path);
        press(bar.lineEditor()->innerEdit(), key);
        EXPECT_TRUE(bar.navigator()->isVisible());
    };
    // Escape drops what was typed, and Return on the unchanged path asks for nothing. Only the
    // third round leads to a request.
    type("/home", Qt::Key_Escape);
    type("/srv", Qt::Key_Return);
    EXPECT_TRUE(targets.isEmpty());
    type("/home", Qt::Key_Return);
    EXPECT_EQ(targets, QStringList("/home"));
}

TEST_F(PathsTest, BarsMayBeDeletedWhileSomebodyTypes)
{
    // A field that has the focus loses it when it is destroyed, and that can finish the editing
    // while the bar is already half gone. The test passes if reset() gets through that.
    auto pager = std::make_unique<NuvoPageNavigator>();
    pager->show();
    QApplication::setActiveWindow(pager.get());
    QLineEdit* field = pager->findChild<NuvoLineEditor*>()->innerEdit();
    field->setFocus();
    field->setText("7");
    EXPECT_TRUE(field->hasFocus());
    pager.reset();

    auto path = std::make_unique<NuvoLocationNavigatorEditor>();
    path->show();
    QApplication::setActiveWindow(path.get());
    Q_EMIT path->navigator()->sigFullEditRequested();
    EXPECT_TRUE(path->lineEditor()->innerEdit()->hasFocus());
    path.reset();
}

TEST_F(PathsTest, APageIsAskedForOnce)
{
    NuvoPageNavigator pager;
    QList<int> pages;
    QObject::connect(&pager, &NuvoPageNavigator::sigJumpToIndexPage, [&](int page) { pages << page; });
    // The maximum comes first. A maximum of 1 with a minimum of 10 is refused, so the upper limit
    // stays at 100. The next call sets 1 to 10.
    pager.setPageIndexRanges(1, 10);
    EXPECT_EQ(pager.maxPageIndex(), 100);
    pager.setPageIndexRanges(10, 1);
    pager.setCurrentPageIndex(1);
    pager.show();
    QLineEdit* const field = pager.findChild<NuvoLineEditor*>()->innerEdit();
    const auto buttons = pager.findChildren<NuvoButton*>();
    const auto enabled = [&] {
        QString text;
        for (const NuvoButton* const button : buttons)
            text += button->isEnabled() ? 'x' : '-';
        return text;
    };
    EXPECT_TRUE(pages.isEmpty());
    // On page 1 there is nowhere to go back to, so only two buttons are enabled. On page 7 all
    // four are.
    EXPECT_EQ(enabled().count('x'), 2);

    QApplication::setActiveWindow(&pager);
    field->setFocus();
    field->setText("7");
    press(field, Qt::Key_Return);
    EXPECT_EQ(pages, QList<int>({7}));
    QCoreApplication::processEvents();
    EXPECT_FALSE(pager.focusWidget()) << "the window gets the keys";
    EXPECT_EQ(enabled().count('x'), 4);
    // Leaving the field without a change, and a repeated end of editing, must not ask for page 7 a
    // second time.
    field->setFocus();
    field->clearFocus();
    Q_EMIT field->editingFinished();
    EXPECT_EQ(pages.size(), 1);
    // The character is the Persian digit three, so the field has to read numbers by the locale to
    // arrive at page 3.
    QLocale::setDefault(QLocale::Persian);
    field->setText("\u06F3");
    Q_EMIT field->editingFinished();
    EXPECT_EQ(pages, QList<int>({7, 3}));

    pager.setInnerEditEnabled(false);
    pages.clear();
    // From page 3 the buttons lead back to 2, forward to 3, to the first page and to the last.
    // They work although the field is switched off.
    for (NuvoButton* const button : buttons)
        button->click();
    EXPECT_EQ(pages, QList<int>({2, 3, 1, 10}));
    pager.setPageIndexRanges(4, 4);
    EXPECT_EQ(pager.minPageIndex(), 4);
}

TEST_F(PathsTest, APageThatDoesntExistIsReplacedByThePresentOne)
{
    NuvoPageNavigator pager;
    pager.setCurrentPageIndex(7);
    pager.show();
    QApplication::setActiveWindow(&pager);
    QLineEdit* const field = pager.findChild<NuvoLineEditor*>()->innerEdit();
    // 999 is above the upper limit of 100, 0 is too low, and an empty field holds no number.
    // Taking away the focus ends the editing, and page 7 must remain.
    for (const char* const typed : {"999", "0", ""}) {
        field->setFocus();
        field->setText(typed);
        field->clearFocus();
        EXPECT_EQ(pager.getCurrentPageIndex(), 7) << typed;
    }
}

TEST_F(PathsTest, ABranchOpensByItsMark)
{
    NuvoTreeNavigation tree;
    // addButton() returns the base type. The cast relies on the tree making its own kind of item.
    auto* const item = static_cast<NuvoTreeNavigationItem*>(tree.addButton("Folder"));
    item->subNavigation()->addButton("Inside");
    QStringList reports;
    QObject::connect(&tree, &NuvoTreeNavigation::expanded,
                     [&](int level, int index) { reports << QString("+%1 %2").arg(level).arg(index); });
    QObject::connect(&tree, &NuvoTreeNavigation::collapsed,
                     [&](int level, int index) { reports << QString("-%1 %2").arg(level).arg(index); });
    int clicks = 0;
    QObject::connect(item, &NuvoTreeNavigationItem::clicked, [&] { ++clicks; });
    tree.resize(300, 200);
    tree.show();
    const int closed = tree.sizeHint().height();
    // This point lies on the mark at the left of the row. It opens and closes the branch without
    // counting as a click on the item, while a click at 100 counts and leaves the branch closed.
    click(item, {12, 16});
    EXPECT_TRUE(item->subNavigation()->isVisible());
    EXPECT_GT(tree.sizeHint().height(), closed);
    click(item, {12, 16});
    EXPECT_FALSE(item->subNavigation()->isVisible());
    EXPECT_EQ(reports, QStringList({"+0 0", "-0 0"}));
    EXPECT_EQ(clicks, 0);
    click(item, {100, 16});
    EXPECT_EQ(clicks, 1);

    const auto* const reader = QAccessible::queryAccessibleInterface(item);
    EXPECT_TRUE(reader->state().collapsed && reader->state().selected);
    QApplication::setActiveWindow(&tree);
    // Right opens a closed branch, and pressed again it moves into it. Left goes from the inner
    // item to its parent, and from there closes the branch.
    press(item, Qt::Key_Right);
    EXPECT_TRUE(reader->state().expanded);
    press(item, Qt::Key_Right);
    EXPECT_EQ(QApplication::focusWidget(), item->subNavigation()->itemAt(0));
    press(item->subNavigation()->itemAt(0), Qt::Key_Left);
    EXPECT_EQ(QApplication::focusWidget(), item);
    press(item, Qt::Key_Left);
    EXPECT_FALSE(item->expanded());
}

} // namespace
