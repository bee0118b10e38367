/*
 * Tests the gallery's window through the widgets that a user sees: the list of pages, the search
 * field, the links of the welcome page and details of single pages. The fixture sets up the skin
 * before it creates the window and then looks up the list and the search field. Tests of a single
 * page call showPage() first, and page() then returns the scroll area around it.
 */
#include "Pages.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "OwnLook.h"
#include "support/HostTest.h"
#include "support/Input.h"
#include "ui/composite/navigation/NuvoBreadCrumb.h"
#include "ui/composite/navigation/NuvoButtonGroupItem.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/CurrentSkin.h"
#include "ui/theme/NuvoSkin.h"

#include <QAbstractButton>
#include <QColorDialog>
#include <QLineEdit>
#include <QListWidget>
#include <QMenu>
#include <QScrollArea>
#include <QScrollBar>
#include <QStackedWidget>
#include <QTimer>
#include <QToolButton>

namespace {

class PagesTest : public support::HostTest
{
protected:
    PagesTest()
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        list = window->findChild<QListWidget*>();
        search = window->findChild<QLineEdit*>();
    }

    // Returns the text of all rows, which includes the headings of groups and the notice that
    // nothing was found.
    QStringList listed() const
    {
        QStringList titles;
        for (int row = 0; row < list->count(); ++row)
            titles << list->item(row)->text();
        return titles;
    }
    QScrollArea* page() const
    {
        // The cast is unchecked, so the stack may contain nothing but scroll areas.
        return static_cast<QScrollArea*>(window->findChild<QStackedWidget*>()->currentWidget());
    }
    int shownPage() const { return window->findChild<QStackedWidget*>()->currentIndex(); }

    std::unique_ptr<GalleryWindow> window;
    // The window owns both widgets, so the pointers are valid as long as it exists.
    QListWidget* list;
    QLineEdit* search;
};

TEST_F(PagesTest, SearchFindsClassesAndReturnOpensTheFirst)
{
    EXPECT_EQ(shownPage(), pageIndex("welcome"));
    // One word is a class name in lower case, the other is part of the page's title. Typing only
    // filters the list; the page changes with Return.
    search->setText("nuvocheckbox choice");
    EXPECT_EQ(listed(), QStringList({"Controls", "Choices and labels"}));
    EXPECT_EQ(shownPage(), pageIndex("welcome"));
    support::press(search, Qt::Key_Return);
    EXPECT_EQ(shownPage(), pageIndex("choices"));

    support::press(search, Qt::Key_Escape);
    // Group headings are rows too, so the full list can be longer than the number of pages.
    EXPECT_GE(listed().size(), int(allPages().size()));
    EXPECT_EQ(list->currentItem()->text(), "Choices and labels");
    search->setText("no such thing");
    EXPECT_EQ(listed(), QStringList("Nothing found"));

    // Pages whose titles begin with the text are first, and each group is listed once.
    search->setText("web");
    EXPECT_EQ(listed().mid(0, 2), QStringList({"Web", "Web dialogs"}));
    EXPECT_EQ(listed().count("Web"), 1);

    // They are visible even if the current page is further down.
    window->show();
    window->showPage(int(allPages().size()) - 1);
    search->setText("e");
    // Makes sure that the list can scroll at all, since otherwise a value of 0 would prove
    // nothing.
    EXPECT_GT(list->verticalScrollBar()->maximum(), 0);
    EXPECT_EQ(list->verticalScrollBar()->value(), 0);
}

TEST_F(PagesTest, EachPageIsOneClickFromTheWelcomePage)
{
    // The welcome page counts as reached from the start. Sorting and unique() leave each page
    // once, so two links to one page can't make up for a page without a link.
    std::vector<int> reached = {pageIndex("welcome")};
    for (auto* link : window->findChildren<QAbstractButton*>()) {
        // The accessible description tells the links from the window's other buttons.
        if (link->accessibleDescription().isEmpty())
            continue;
        window->showPage(pageIndex("welcome"));
        link->click();
        reached.push_back(shownPage());
        EXPECT_EQ(allPages()[shownPage()]->title, link->text());
    }
    std::sort(reached.begin(), reached.end());
    EXPECT_EQ(std::unique(reached.begin(), reached.end()) - reached.begin(), int(allPages().size()));
}

TEST_F(PagesTest, WidgetStatesKeepTheirWidthFromRightToLeft)
{
    window->setLayoutDirection(Qt::RightToLeft);
    window->show();
    window->showPage(pageIndex("states"));
    const int width = page()->widget()->minimumSizeHint().width();
    // Each of the three resizes makes the layouts calculate again, so a minimum width that grows a
    // little with each pass becomes visible.
    for (int change = 1; change < 4; ++change) {
        window->resize(window->size() - QSize(1, 1));
        QCoreApplication::processEvents();
    }
    EXPECT_EQ(page()->widget()->minimumSizeHint().width(), width);
}

TEST_F(PagesTest, PopupsFitIntoASmallWindow)
{
    window->resize(1024, 700);
    window->show();
    window->showPage(pageIndex("popups"));
    EXPECT_TRUE(waitFor([this] { return page()->verticalScrollBar()->isVisible(); }));
    // A maximum of 0 means that the page's width fits, although its height needs scrolling.
    EXPECT_EQ(page()->horizontalScrollBar()->maximum(), 0);
}

TEST_F(PagesTest, APathEndsAtThePartThatIsChosenFromItsMenu)
{
    window->show();
    window->showPage(pageIndex("navigation"));
    for (QAction* const choice : page()->findChildren<QAction*>()) {
        if (choice->text() == "Harbor")
            choice->trigger();
    }
    const auto* const path = page()->findChildren<NuvoBreadCrumb*>().last();
    QStringList shown;
    for (int index = 0; index < path->count(); ++index) {
        // Parts after the chosen one may still be items of the path, so only the visible ones are
        // compared.
        if (path->isItemVisible(index))
            shown << path->itemAt(index)->text();
    }
    EXPECT_EQ(shown, QStringList({"Documents", "Projects", "Harbor"}));
}

TEST_F(PagesTest, TheSampleMenuGrowsWithTheText)
{
    window->show();
    window->showPage(pageIndex("menus"));
    const QMenu* sample = nullptr;
    for (const auto* const menu : page()->findChildren<QMenu*>()) {
        // The page can have other menus that are closed; the sample is the one that is open.
        if (menu->isVisible())
            sample = menu;
    }
    ASSERT_TRUE(sample);
    const QSize before = sample->size();
    ownlook::setText(*qobject_cast<KSkin*>(KDrawHelper::currentSkin()), {{}, 1.5});
    // The limit of 1.2 is below the 1.5 set for the text, because margins needn't grow with it. A
    // menu 200 pixels wide has to become wider than 240.
    EXPECT_TRUE(waitFor(
        [&] { return sample->width() > before.width() * 1.2 && sample->height() > before.height() * 1.2; }));
}

TEST_F(PagesTest, TheSkinMayChangeWhileTheUserPicksAColorOfTheTheme)
{
    window->show();
    window->showPage(pageIndex("theme"));
    // The click below opens a modal dialog and returns when it is closed. The timer therefore has
    // to be started first; it fires in the dialog's event loop, announces a new skin while the
    // dialog is open and then accepts the color.
    QTimer::singleShot(0, [] {
        auto* const dialog = qobject_cast<QColorDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        Q_EMIT KDrawHelper::currentSkin()->inner_skinChanged();
        dialog->accept();
    });
    window->findChild<QStackedWidget*>()->currentWidget()->findChild<QToolButton*>()->click();
    EXPECT_FALSE(QApplication::activeModalWidget());
}

} // namespace
