/*
 * Tests the pane of the file dialog that lists a cloud drive, with a local folder as the drive's
 * content. The fixture stores an account for one drive and writes two files. show() then builds a
 * new pane for opening or saving, and open() selects an item as soon as it is listed and confirms
 * it. Results come back in two ways: the pane's signal fills chosen, and the fake dialog counts
 * its endings. Listings arrive through the event loop, so the tests wait for the list before they
 * use it.
 */
#include "FakePaneDialog.h"
#include "GalleryApplication.h"
#include "Host.h"
#include "filedialog/othercloud/KThirdCloudCtrl.h"
#include "filedialog/othercloud/KThirdCloudFileListPage.h"
#include "platform/krt/dirs.h"
#include "platform/krt/settings.h"
#include "services/cloud/messages/CloudMessages.h"
#include "support/EventLoopTest.h"
#include "support/Files.h"
#include "support/Touch.h"
#include "ui/composite/NuvoEmptyStateWidget.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QDir>
#include <QScrollBar>
#include <QTimer>
#include <QTreeView>
#include <QWindow>

#include <qpa/qwindowsysteminterface.h>

namespace {

// A user who lets the suite use one of two drives.
class OtherCloudTest : public support::EventLoopTest
{
protected:
    // The body runs after the member initialisers, so the application exists before the skin is
    // set up, and drive is known before the files are written.
    OtherCloudTest()
    {
        setUpSkin(application, false);
        // The stored value comes back as svrId in each choice from this drive.
        krt::KVEKCloudSettings().setValue("othercloud/google", "drive 1");
        write("Plans/Harbour.docx");
        write("Notes.txt");
    }

    void write(const QString& name) const { support::writeFile(drive + name, "text"); }
    // Replaces the pane, which destroys the previous one, so a list found in the old pane has to
    // be looked up again. chosen and the dialog's count of endings carry over, and later checks
    // include what happened before.
    void show(bool isOpenDialog, const QString& source)
    {
        dialog.isOpening = isOpenDialog;
        pane = std::make_unique<KThirdCloudCtrl>(&dialog);
        pane->setFilter("Documents|*.docx|All files|*.*", 2);
        QObject::connect(pane.get(), &KThirdCloudCtrl::chosen, pane.get(),
                         [this](const ThirdCloudChoice& choice) { chosen = choice; });
        pane->show();
        pane->onShowThirdCloudPage(source);
    }
    // Opens an item and waits until it is available.
    void open(const QString& name)
    {
        auto* const list = pane->findChild<QTreeView*>();
        // Looks the item up anew on each try, because a new listing makes older indexes useless. A
        // hidden or disabled list counts as still loading. match() compares the beginning of the
        // names by default and returns one hit.
        EXPECT_TRUE(waitFor([&] {
            const QModelIndexList found =
                list->model()->match(list->model()->index(0, 0), Qt::DisplayRole, name);
            if (!list->isVisible() || !list->isEnabled() || found.isEmpty())
                return false;
            list->setCurrentIndex(found.first());
            return true;
        })) << qPrintable(name);
        pane->findChild<KThirdCloudFileListPage*>()->onOkBtnClicked();
    }

    // Qt keeps using the arguments as long as the application lives, so they are declared before
    // it and destroyed after it. The name fills its array: 7 letters and the final zero.
    int argumentCount = 1;
    char programName[8] = "gallery";
    char* arguments[2] = {programName, nullptr};
    GalleryApplication application{argumentCount, arguments};
    const QString drive = krt::dirs::halvaneHome() + "/othercloud/google/";
    FakePaneDialog dialog;
    // Declared after the dialog, so it is destroyed first and its pointer to the dialog stays
    // valid to the end.
    std::unique_ptr<KThirdCloudCtrl> pane;
    ThirdCloudChoice chosen;
};

} // namespace

TEST_F(OtherCloudTest, OpenFilesAndSaveThemInFolders)
{
    show(true, "google");
    pane->findChild<KThirdCloudFileListPage*>()->onOkBtnClicked();
    EXPECT_EQ(dialog.endings, 0) << "nothing is selected";
    open("Plans");
    open("Harbour.docx");
    EXPECT_EQ(dialog.endings, 1);
    EXPECT_EQ(chosen.path, drive + "Plans/Harbour.docx");
    // The file contains the word "text", which is 4 bytes.
    EXPECT_EQ(chosen.size, 4);
    EXPECT_EQ(chosen.svrId, "drive 1");

    show(false, "google");
    open("Plans");
    auto* const list = pane->findChild<QTreeView*>();
    ASSERT_TRUE(waitFor([&] { return list->isEnabled(); }));
    // The accounts can be requested more than once.
    Q_EMIT KThirdCloudIpc::instance()->notifyAuthAccounts();
    pane->setFileName("Tower.txt");
    // The folder disappears behind the open pane. A refused save must leave it that way and
    // endings at 1; the permitted one creates the folder again and raises endings to 2.
    ASSERT_TRUE(QDir(drive + "Plans").removeRecursively());
    for (const bool isAllowed : {false, true}) {
        dialog.isSavingAllowed = isAllowed;
        pane->findChild<KThirdCloudFileListPage*>()->onOkBtnClicked();
        EXPECT_EQ(QDir(drive + "Plans").exists(), isAllowed);
        EXPECT_EQ(dialog.endings, isAllowed ? 2 : 1);
    }
    EXPECT_EQ(chosen.path, drive + "Plans/Tower.txt");

    // Another program has saved the file since the folder was opened.
    write("Plans/Tower.txt");
    // The question about overwriting is modal and blocks onOkBtnClicked(), so its closing is
    // queued beforehand and runs in the box's own event loop. Closing it without an answer saves
    // nothing, and endings stays at 2.
    QTimer::singleShot(0, [] { QApplication::activeModalWidget()->close(); });
    pane->findChild<KThirdCloudFileListPage*>()->onOkBtnClicked();
    EXPECT_EQ(dialog.endings, 2);
}

TEST_F(OtherCloudTest, OpenFilesByKeyboard)
{
    show(true, "google");
    auto* list = pane->findChild<QTreeView*>();
    // Sends the key through Qt's platform layer instead of to the list, so it reaches the widget
    // that has the focus, as a real key does. The queued events are delivered before the lambda
    // returns.
    const auto press = [this](int key) {
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
            QWindowSystemInterface::handleKeyEvent(pane->windowHandle(), type, key, Qt::NoModifier);
        QWindowSystemInterface::sendWindowSystemEvents(QEventLoop::AllEvents);
    };
    pane->activateWindow();
    // The drive's root has 2 rows, Plans and Notes.txt, and Plans has 1, so the row count tells
    // which folder is shown.
    ASSERT_TRUE(waitFor([&] { return list->isVisible() && list->model()->rowCount() == 2; }));
    list->setFocus();
    list->setCurrentIndex(list->model()->index(0, 0));
    press(Qt::Key_Return);
    // The new list gets the keyboard focus again.
    ASSERT_TRUE(waitFor([&] { return list->model()->rowCount() == 1 && list->hasFocus(); }));
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EXPECT_EQ(chosen.path, drive + "Plans/Harbour.docx");

    // When saving, the list has a focus frame and no selection until an arrow key is pressed.
    show(false, "google");
    list = pane->findChild<QTreeView*>();
    pane->setFileName("Tower.txt");
    pane->activateWindow();
    ASSERT_TRUE(waitFor([&] { return list->isVisible() && list->model()->rowCount() == 2; }));
    list->setFocus();
    // Return has to enter the folder even though a file name is typed. If it saved the file
    // instead, endings would go beyond the 1 from the opening above.
    press(Qt::Key_Return);
    EXPECT_TRUE(waitFor([&] { return list->model()->rowCount() == 1; }));
    EXPECT_EQ(dialog.endings, 1);
}

TEST_F(OtherCloudTest, KeepTheTypedNameWhileAFingerScrolls)
{
    support::TouchScreen screen;
    // With Plans and Notes.txt these 100 reports make 102 rows, enough to scroll.
    for (int number = 100; number < 200; ++number)
        write(QString("Report %1.docx").arg(number));
    show(false, "google");
    pane->setFileName("Letter.txt");
    const auto* const list = pane->findChild<QTreeView*>();
    ASSERT_TRUE(waitFor([&] { return list->isVisible() && list->model()->rowCount() > 100; }));
    const QPoint file = list->visualRect(list->model()->index(3, 0)).center();
    // The finger goes down on a file and moves up by 60 pixels. A file that is selected by the
    // touch must be deselected again, and its name must not replace the typed one.
    screen.swipe(list->viewport(), file, file - QPoint(0, 60));
    EXPECT_TRUE(waitFor([&] { return list->verticalScrollBar()->value() > 0; }));
    EXPECT_TRUE(waitFor([&] { return !list->selectionModel()->hasSelection(); }));
    QCoreApplication::processEvents();
    EXPECT_EQ(pane->findChild<NuvoLineEditor*>()->text(), "Letter.txt");
}

TEST_F(OtherCloudTest, AskForADriveThatTheSuiteMayNotUse)
{
    show(true, "dropbox");
    const auto* const status = pane->findChild<NuvoEmptyStateWidget*>();
    EXPECT_TRUE(waitFor([=] { return status->isVisible(); }));
    // Only google has a stored account, so the pane offers to allow this drive instead of listing
    // it.
    EXPECT_EQ(status->getMajorBtnText(), "Allow");
}

TEST_F(OtherCloudTest, KeepTheirPageWhenAnotherDriveFailsLate)
{
    show(true, "google");
    ASSERT_TRUE(waitFor([this] { return pane->findChild<QTreeView*>()->isVisible(); }));
    bool hasFailed = false;
    QObject::connect(KThirdCloudIpc::instance(), &KThirdCloudIpc::notifyGetFileListFailed, pane.get(),
                     [&] { hasFailed = true; });
    ASSERT_TRUE(QDir(drive).removeRecursively());
    pane->onShowThirdCloudPage("google");
    // The request for google fails because its folder is gone, but by then the pane shows dropbox.
    // The late failure must not replace that page.
    pane->onShowThirdCloudPage("dropbox");
    ASSERT_TRUE(waitFor([&] { return hasFailed; }));
    EXPECT_EQ(pane->findChild<NuvoEmptyStateWidget*>()->getMajorBtnText(), "Allow");
}

TEST_F(OtherCloudTest, OfferToTryAgainWhenTheAccountsCantBeRead)
{
    show(true, "google");
    KThirdCloudIpc* const clouds = KThirdCloudIpc::instance();
    // Relies on the accounts being unknown right after show(). Waiting before this line would let
    // them arrive.
    ASSERT_FALSE(clouds->areAccountsKnown());
    // Calls the slot by name, with false for a failed request. In the same thread this is a direct
    // call, so the status can be checked without waiting.
    QMetaObject::invokeMethod(clouds, "onGetAuthAccounts", Q_ARG(bool, false), Q_ARG(QString, QString()),
                              Q_ARG(vek::zarn::ZarnIpcResult, {}));
    auto* const status = pane->findChild<NuvoEmptyStateWidget*>();
    EXPECT_TRUE(status->isVisible());
    EXPECT_EQ(status->getMajorBtnText(), "Try again");
    EXPECT_FALSE(clouds->areAccountsKnown());
    Q_EMIT status->sigMajorButtonClicked();
    EXPECT_TRUE(waitFor([this] { return pane->findChild<QTreeView*>()->isVisible(); }));
}
