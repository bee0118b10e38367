/*
 * Checks how the dialog works with a cloud page that the program supplies. The fixture's save()
 * hands a PageWithHeading to the dialog, switches to the personal cloud and then runs the steps,
 * which emit the page's signals and read what the dialog has set on it through slots and
 * properties. The chosen paths and the output parameters show what the dialog made of them. The
 * last two tests do without that page: one hides the browser engine, the other asks for the
 * starting place without showing a dialog.
 */
#include "filedialog/cloudpage/KCloudCtrl.h"

#include "FakeFace.h"
#include "FileDialogTest.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/dirs.h"
#include "support/ProductFile.h"
#include "ui/controls/NuvoLabel.h"

#include <sched.h>
#include <sys/mount.h>

namespace {

// A program's own cloud page with a heading, by which the user moves the dialog.
class PageWithHeading : public QWidget
{
    Q_OBJECT

public:
    // The count belongs to the test, which reads it after the dialog has ended, when the page may
    // be gone.
    explicit PageWithHeading(int& closings)
        : m_closings(closings)
    {}

    // Empty while no tip is shown.
    QRect tip;
    QSize given;

Q_SIGNALS:
    void OnMoveWindow(int x, int y);
    void OnLButtonDbClicked();
    void getOpenCloudInfo(const QString& fileId, const QString& path);
    void WebViewClose(int code, bool flag);

public Q_SLOTS:
    void ShowHelpTip(bool isShown, const QRect& place) { tip = isShown ? place : QRect(); }
    void ResizeWebView(int width, int height) { given = {width, height}; }
    void CloseWebView()
    {
        ++m_closings;
        // Sent after the dialog is closed, so it must be ignored.
        Q_EMIT getOpenCloudInfo("late", "/late");
        Q_EMIT WebViewClose(1, false);
    }

private:
    int& m_closings;
};

// Its save() hides the one of FileDialogTest: it returns whole paths as a list, uses no host
// program and has no time limit. open() is still the inherited one.
class KCloudCtrlTest : public FileDialogTest
{
protected:
    // Opens the page in a save dialog and runs the steps. Then cancels the dialog if it is still open.
    QStringList save(const std::function<void(PageWithHeading& page)>& steps)
    {
        input["IsShowCloudTab"] = "1";
        input["InitialName"] = "Plan.docx";
        KslInputBox box;
        box.init(nullptr, nullptr, &input, &output, false);
        auto* const own = new PageWithHeading(closings);
        QTimer::singleShot(0, [&] {
            // Runs inside showModal(), when the dialog exists. The steps therefore begin with the
            // page already chosen.
            KFileDialogEx::current()->onNavItemActivated(NavigationId::PersonalCloud);
            steps(*own);
            if (dialog())
                dialog()->cancel();
        });
        // The dialog gets the page through this callback, which sets the pointer passed by
        // reference.
        return box.showModal(nullptr, 0,
                             [own](QWidget*, QWidget*& page, IPluginExControlBase*&, bool&) { page = own; });
    }

    // Adds up over the runs of one test.
    int closings = 0;
};

TEST_F(KCloudCtrlTest, ThePageMovesAndMaximisesTheDialogUntilItIsClosed)
{
    const QStringList chosen = save([&](PageWithHeading& page) {
        // Shows that the page was told its size when it was chosen; until then, given is -1 by -1.
        EXPECT_EQ(page.given, page.size());
        const QPoint start = dialog()->pos();
        Q_EMIT page.OnMoveWindow(-10, 20);
        EXPECT_EQ(dialog()->pos(), start + QPoint(-10, 20));

        KFileDialogEx::current()->cloudCtrl()->showHelpTip(true, {0, 0, 30, 20});
        // The place was given relative to the page and arrives in screen coordinates, with its
        // size unchanged.
        EXPECT_EQ(page.tip, QRect(page.mapToGlobal(QPoint()), QSize(30, 20)));

        // Not on the heading.
        QCursor::setPos(page.mapToGlobal({50, page.height() - 10}));
        Q_EMIT page.OnLButtonDbClicked();
        EXPECT_FALSE(dialog()->isMaximized());
        // The signal carries no position, so the place of the cursor decides: 10 pixels above the
        // lower edge does nothing, 10 below the top maximises.
        QCursor::setPos(page.mapToGlobal({50, 10}));
        Q_EMIT page.OnLButtonDbClicked();
        EXPECT_TRUE(dialog()->isMaximized());
    });
    EXPECT_EQ(chosen, QStringList());
    // Cancelling closes the page once. The signals that it sends while closing must neither choose
    // a path nor close it again.
    EXPECT_EQ(closings, 1);
}

TEST_F(KCloudCtrlTest, ShortcutsDontReachControlsBehindThePage)
{
    // A shortcut that got through would close the dialog, return a path, or leave a file or folder
    // behind. The checks cover all three.
    for (const int key : {Qt::Key_S, Qt::Key_N}) {
        EXPECT_EQ(save([&](PageWithHeading&) {
                      press(key,
                            key == Qt::Key_S ? Qt::AltModifier : Qt::ControlModifier | Qt::ShiftModifier);
                      EXPECT_TRUE(dialog());
                  }),
                  QStringList());
    }
    EXPECT_FALSE(QFileInfo::exists(path("Plan.docx")) || QFileInfo::exists(path("New Folder")));
}

TEST_F(KCloudCtrlTest, TheTypeFollowsTheFileChosenOnThePage)
{
    const auto chosen = save([&](PageWithHeading& page) {
        // The first signal only names the file; the second ends the dialog with it.
        Q_EMIT page.getOpenCloudInfo({}, "/cloud/Plan.txt");
        Q_EMIT page.WebViewClose(1, false);
    });
    EXPECT_EQ(chosen, QStringList("/cloud/Plan.txt"));
    // Types are counted from 1 here, and *.txt is the second pair in the filters.
    EXPECT_EQ(output.value("GetFileExtendSel"), "2");
    // Several types can have the same extension.
    input["allFilter"] += "|Strict documents|*.docx";
    save([&](PageWithHeading& page) {
        // "docx" now fits types 1 and 4, so the page says in a property which one it means.
        page.setProperty("filterIndex", 4);
        Q_EMIT page.getOpenCloudInfo({}, "/cloud/Plan.docx");
        Q_EMIT page.WebViewClose(1, false);
    });
    EXPECT_EQ(output.value("GetFileExtendSel"), "4");
}

TEST_F(KCloudCtrlTest, ANameAndATypeChosenInTheDialogApplyOnThePage)
{
    save([&](PageWithHeading& page) {
        EXPECT_EQ(page.property("inputs").toMap()["saveFileName"], "Plan.docx");
        KFileDialogEx::current()->onNavItemActivated(NavigationId::Computer);
        // A widget isn't its own ancestor, so this asks for the focus on a field inside the
        // control.
        EXPECT_TRUE(part(ControlId::FileName)->isAncestorOf(dialog()->focusWidget()));
        press(Qt::Key_N, Qt::AltModifier);
        // The page must get "Report" alone, so these letters have to replace "Plan.docx" and not
        // be added to it.
        type("Report");
        KFileDialogEx::current()->onNavItemActivated(NavigationId::PersonalCloud);
        EXPECT_EQ(page.property("inputs").toMap()["saveFileName"], "Report");
        // The type also applies if no name is typed.
        KFileDialogEx::current()->onNavItemActivated(NavigationId::Computer);
        KFileDialogEx::current()->setFileNameText({});
        KFileDialogEx::current()->offerAllFilters(1);
        KFileDialogEx::current()->onNavItemActivated(NavigationId::PersonalCloud);
        // The dialog was given 1, counted from 0; the page counts from 1 and gets 2.
        EXPECT_EQ(page.property("inputs").toMap()["FilterIndex"], 2);
        // An empty name isn't passed on, so the page keeps the previous one.
        EXPECT_EQ(page.property("inputs").toMap()["saveFileName"], "Report");
    });
}

TEST_F(KCloudCtrlTest, ThePageCanSaveTheDocumentItself)
{
    // No signal names a path here. The property on the page's window is enough to return Plan.docx
    // in the test's folder, although save() cancels the dialog if it is still open.
    EXPECT_EQ(
        save([&](PageWithHeading& page) { page.window()->setProperty("NewCloudFileSaveAsSameName", true); }),
        QStringList(path("Plan.docx")));
}

TEST_F(KCloudCtrlTest, SaysThatThePageCannotBeShownWithoutTheBrowserEngine)
{
    const QByteArray engine = QFile::encodeName(krt::dirs::frameworks("addons/kcef/libkcefwebview.so"));
    // Gives the process its own view of the mounts and covers the engine with /dev/null there, so
    // the file itself stays as it is. The mounts must be private first, or the cover could spread
    // to other processes. Nothing undoes this while the process lives.
    const bool isHidden = ::unshare(CLONE_NEWNS) == 0 &&
                          ::mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                          ::mount("/dev/null", engine.constData(), nullptr, MS_BIND, nullptr) == 0;
    // Mounting also fails if the engine isn't installed, because there is nothing to cover. The
    // test can then run anyway.
    if (!isHidden && QFile::exists(engine))
        GTEST_SKIP() << "only root can hide the engine from a process";
    input["IsShowCloudTab"] = "1";
    open([&] {
        KFileDialogEx::current()->onNavItemActivated(NavigationId::PersonalCloud);
        const auto* const notice = KFileDialogEx::current()->cloudCtrl()->findChild<NuvoLabel*>();
        // A failure leaves only this lambda; run() then cancels the dialog.
        ASSERT_TRUE(notice);
        EXPECT_TRUE(waitFor([&] { return notice->isVisible(); }));
        EXPECT_EQ(notice->text(), "This place can't be shown.");
        press(Qt::Key_Escape);
    });
}

struct OldLayout
{
    OldLayout() { support::writeProductFile("[Value/FileDialogEx]\nadjustLayout=false\n"); }
};
// OldLayout comes first, so the product file is written before FileDialogTest is constructed.
class OldLayoutTest : private OldLayout, public FileDialogTest
{};

TEST_F(OldLayoutTest, NewDocumentsStartOnTheProgramsOwnPage)
{
    // Locals are destroyed in reverse order, so the control outlives the dialog that points to it.
    Control control;
    KFileDialogEx dialog;
    KCloudCtrl pane(&dialog);
    dialog.setCloudCtrl(&pane);
    dialog.options().pluginControl = &control;
    FileDialogRequest request;
    request.isOpenDialog = false;
    dialog.prepare(request);
    // No page is connected yet, so there is none to start on. The same question gives the personal
    // cloud once connectWebView() has been called.
    EXPECT_EQ(DialogRecords(dialog).lastRecordItem(), 0);
    pane.connectWebView(new QWidget);
    EXPECT_EQ(DialogRecords(dialog).lastRecordItem(), NavigationId::PersonalCloud);
}

} // namespace

#include "KCloudCtrlTest.moc"
