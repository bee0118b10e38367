/*
 * Checks the lists of places, files, recent files and search results by clicking and typing in a
 * running dialog. Recent files, the cloud account and the search engine are set in the object
 * application before open() or save() shows the dialog; the steps passed to these calls then act
 * on the lists. File listings change in the background, so steps that depend on them wait with
 * waitFor() before they go on. Steps that would be held up by a menu or message are prepared
 * before the key or click that opens it.
 */
#include "FileDialogTest.h"
#include "apps/services/RecentRecords.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/KFileDialogEx.h"
#include "platform/krt/settings.h"
#include "services/cloud/KCachePathMaker.h"
#include "services/cloud/KZarnIpcLoginCache.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAbstractItemView>
#include <QAccessible>
#include <QFileSystemModel>
#include <QHeaderView>
#include <QLabel>
#include <QListView>
#include <QMessageBox>

#include <filesystem>

#include <private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

// The lists of the dialog, and how files are chosen in them.

namespace {

class ListsTest : public FileDialogTest
{
protected:
    QString name() const { return part<NuvoLineEditor>(1148)->text(); }
    // Selects the whole name, so that the next call of type() replaces it instead of adding to it.
    void chooseAll()
    {
        part(1148)->setFocus();
        press(Qt::Key_A, Qt::ControlModifier);
    }
    // Needs application.hasRecentFiles to be set before the dialog opens, because only then is the
    // first place the one for recent files. Without it, the same row leads to the drives. The wait
    // needs at least one record. A failed ASSERT leaves just this method, not the test that called
    // it.
    void goToRecentFiles()
    {
        auto* const places = part<QAbstractItemView>(8009);
        click(places->viewport(), places->visualRect(places->model()->index(0, 0)).center());
        ASSERT_TRUE(waitFor([this] { return files()->model()->rowCount() > 0; }));
    }
    // The record is filled by hand and marked as available without a look at the disk, so a test
    // that opens the file needs it to exist in the folder.
    RecordInfo recentFile(const QString& fileName, const QString& program) const
    {
        RecordInfo record;
        record.appType = program;
        record.fileName = fileName;
        record.folder = folder.path();
        record.path = path(fileName);
        record.isAvailable = true;
        return record;
    }
};

} // namespace

TEST_F(ListsTest, KeepTheTypedNameWhenTheSelectedFileDisappears)
{
    // The number has two uses: it switches the choice of several files on or off, and it is the
    // count of files that should stay selected once Draft.docx is gone.
    for (const int others : {0, 1}) {
        input["AllowMultiSel"] = QString::number(others);
        // Written in each round, because the round before has removed it.
        write("Draft.docx");
        open([&] {
            clickFile("Draft.docx");
            EXPECT_EQ(name(), "Draft.docx");
            if (others > 0)
                clickFile("Letter.docx", false, Qt::ControlModifier);
            chooseAll();
            type("mine.docx");
            EXPECT_TRUE(QFile::remove(path("Draft.docx")));
            // The model learns of the removal from the file system with a delay. Without the wait,
            // the checks below could run before the dialog has reacted and would prove nothing.
            EXPECT_TRUE(waitFor([&] {
                auto* const model = static_cast<QFileSystemModel*>(files()->model());
                return !model->index(path("Draft.docx")).isValid();
            }));
            EXPECT_EQ(name(), "mine.docx");
            // With 1, Letter.docx was selected as well and stays so. With 0, nothing is left.
            EXPECT_EQ(dialog()->selectedPaths().size(), others);
            dialog()->cancel();
        });
    }

    application.hasRecentFiles = true;
    application.recentFiles.records = {recentFile("Letter.docx", "vek"), recentFile("Budget.xlsx", "plix")};
    open([&] {
        goToRecentFiles();
        clickFile("Letter.docx");
        chooseAll();
        type("mine.docx");
        // The signal reaches the list directly, so the row count is checked without waiting: of
        // two records, one remains.
        Q_EMIT application.recentFiles.sigRecentRecordsRemoved({recentFile("Letter.docx", "vek")});
        EXPECT_EQ(files()->model()->rowCount(), 1);
        EXPECT_EQ(name(), "mine.docx");
        // The selection must not move on to Budget.xlsx, which takes the place of the removed row.
        EXPECT_FALSE(files()->selectionModel()->hasSelection());
        dialog()->cancel();
    });
}

TEST_F(ListsTest, InsertARecentPictureWithAnEffect)
{
    input["IsShowSetPicEffectBtn"] = "1";
    application.hasRecentFiles = true;
    application.recentFiles.records = {recentFile("Letter.docx", "vek")};
    // The effect comes first on purpose: if its output were kept for the next dialog, the round
    // with Confirm would find a path where it expects none.
    for (const int button : {ControlId::PictureEffect, ControlId::Confirm}) {
        const bool hasEffect = button == ControlId::PictureEffect;
        EXPECT_EQ(open([&] {
                      goToRecentFiles();
                      clickFile("Letter.docx");
                      click(part(button));
                  }),
                  hasEffect ? "" : "Letter.docx");
        EXPECT_EQ(output.value("FilesOfSetPicEffect"), hasEffect ? path("Letter.docx") : QString());
    }
}

TEST_F(ListsTest, UpdateRecentFilesAfterASignIn)
{
    struct SignedInCloud : KCloudSvrProxy
    {
        bool isLogined() override { return true; }
    };
    application.cloud = std::make_unique<SignedInCloud>();
    application.hasRecentFiles = true;
    application.recentFiles.records = {recentFile("Letter.docx", "vek")};
    // A reference, so that each check reads the present count and not a copy from before the
    // dialog.
    const int& updates = application.recentFiles.roamingUpdates;
    open([&] {
        EXPECT_EQ(updates, 0);
        // The second visit must not ask again, so the count stays at 1. Browsing to the folder in
        // between makes it a real second visit.
        for (int time = 0; time < 2; ++time) {
            goToRecentFiles();
            EXPECT_EQ(updates, 1);
            dialog()->browseTo(DialogPlace(folder.path()));
        }
        // The slot is called by its name through Qt's meta-object system. The sign-in alone
        // updates nothing; it makes the next visit do so, which raises the count from 1 to 2.
        QMetaObject::invokeMethod(&KFileDialogEx::current()->cloud(), "onLoginStateChanged");
        EXPECT_EQ(updates, 1);
        goToRecentFiles();
        EXPECT_EQ(updates, 2);
        dialog()->cancel();
    });
}

TEST_F(ListsTest, ShowTheCloudOnceAlsoForACompanysAccount)
{
    struct CompanysCloud : KCloudSvrProxy
    {
        void getUserLoginInfo(KZarnIpcLoginCache* record) override
        {
            *record = {};
            // Both flags are set together, so the account counts as signed in and as a company's.
            record->isLogined = record->isCompanyAccountInMultiAccount = true;
        }
    };
    application.cloud = std::make_unique<CompanysCloud>();
    krt::KVEKCloudSettings().setValue("userinfo/userid", "7");
    // Plans becomes the local root of the cloud for user 7, the ID stored just above. The two have
    // to match.
    KCachePathMaker::getInstance().setUserSyncFileRootPath("7", path("Plans"));
    application.hasRecentFiles = true;
    // The first record is the cloud's root itself, the second a folder inside it. The root must
    // not appear again as Plans beside the entry for the cloud, while Old keeps its own entry.
    for (const char* const place : {"Plans", "Plans/Old"}) {
        RecordInfo record;
        record.recordType = FolderRecord;
        record.path = path(place);
        application.recentFiles.records.append(record);
    }
    input["IsShowCloudTab"] = "1";
    open([&] {
        QStringList places;
        const QAbstractItemModel* const list = part<QAbstractItemView>(ControlId::Places)->model();
        for (int row = 0; row < list->rowCount(); ++row)
            places << list->index(row, 0).data().toString();
        EXPECT_EQ(places.count("VEK Cloud"), 1) << qPrintable(places.join('|'));
        EXPECT_TRUE(places.contains("Old"));
        EXPECT_FALSE(places.contains("Plans"));
        dialog()->cancel();
    });
}

TEST_F(ListsTest, LeaveNoThreadBehind)
{
    // Linux cuts thread names to 15 characters, so Qt's QFileInfoGatherer appears as
    // QFileInfoGather. These threads read folders for the file model.
    const auto isListing = [] {
        const QDir threads("/proc/self/task");
        const QStringList ids = threads.entryList(QDir::AllDirs | QDir::NoDotAndDotDot);
        return std::any_of(ids.begin(), ids.end(), [&](const QString& id) {
            return support::contentOf(threads.filePath(id + "/comm")).startsWith("QFileInfoGather");
        });
    };
    open([&] {
        placeOf("Plans");
        // Shows that the search by name finds a running thread. Otherwise the last check would
        // also pass if the name never matched.
        EXPECT_TRUE(isListing());
        dialog()->cancel();
    });
    EXPECT_TRUE(waitFor([&] { return !isListing(); }, 20000));
}

TEST_F(ListsTest, AreLeftByTab)
{
    application.hasRecentFiles = true;
    application.recentFiles.records = {recentFile("Letter.docx", "vek")};
    open([&] {
        goToRecentFiles();
        files()->setFocus();
        int steps = 0;
        // The count rises before each press, so there are at most 11. If a list kept the focus,
        // the loop would end at 12 and the test would fail instead of hanging.
        while (!part(1148)->isAncestorOf(QApplication::focusWidget()) && ++steps < 12)
            press(Qt::Key_Tab);
        EXPECT_LT(steps, 12);
        dialog()->cancel();
    });
}

TEST_F(ListsTest, OpenTheFocusedFileByReturn)
{
    // Folders come before files, so without this one the first row would not be the report.
    QDir(path("Plans")).removeRecursively();
    EXPECT_EQ(open([&] {
                  placeOf("Annual report.docx");
                  // Files arrive in any order and are sorted later.
                  EXPECT_TRUE(waitFor([&] {
                      return files()->model()->index(0, 0, files()->rootIndex()).data() ==
                             "Annual report.docx";
                  }));
                  // This moves the focus into the list, which makes a file current but selects
                  // none. Return therefore has to go by the current row, not by the selection.
                  press(Qt::Key_Tab, Qt::ShiftModifier);
                  EXPECT_FALSE(files()->selectionModel()->hasSelection());
                  press(Qt::Key_Return);
              }),
              "Annual report.docx");
}

TEST_F(ListsTest, ProposeTheNameAgainAfterCompletingAFolder)
{
    input["InitialName"] = "Plan";
    for (const bool isClicked : {false, true}) {
        EXPECT_EQ(save([&] {
                      placeOf("Plans");
                      chooseAll();
                      type("Pla");
                      // The suggestions are a window of their own, so they are found as the active
                      // popup and not among the parts of the dialog.
                      EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
                      if (isClicked) {
                          auto* const names =
                              static_cast<QAbstractItemView*>(QApplication::activePopupWidget());
                          click(names->viewport(), names->visualRect(names->model()->index(0, 0)).center());
                      } else {
                          press(Qt::Key_Down);
                          press(Qt::Key_Return);
                      }
                      // Taking the suggestion opens the folder and brings back the proposed name,
                      // with the suffix added to Plan. If it weren't selected, the text typed next
                      // would be joined to it.
                      EXPECT_TRUE(waitFor([this] { return name() == "Plan.docx"; })) << qPrintable(name());
                      // The name is selected.
                      type("Sketch");
                      press(Qt::Key_Return);
                  }),
                  "Plans/Sketch.docx");
    }
}

TEST_F(ListsTest, KeepTheirColumnsWhenAFileAppears)
{
    open([&] {
        placeOf("Letter.docx");
        // Prepared before the click, because the menu that the click opens would hold up the steps
        // after it.
        then([&] { choose("List"); });
        click(part(ControlId::ViewMode));
        const auto* const list = static_cast<QListView*>(files());
        const int count = list->model()->rowCount(list->rootIndex());
        const QSize column = list->gridSize();
        // With its suffix this name has 35 characters, enough to need a wider column if the list
        // were measured again.
        write(QString(30, 'x') + ".docx");
        EXPECT_TRUE(waitFor([&] { return list->model()->rowCount(list->rootIndex()) > count; }));
        EXPECT_EQ(list->gridSize(), column);
        // They fit when the folder is opened again, also if the file has appeared in the meantime.
        dialog()->browseTo(DialogPlace(path("Plans")));
        write(QString(60, 'x') + ".docx");
        dialog()->browseTo(DialogPlace(folder.path()));
        // The name with 65 characters now counts, which takes more than twice the width that was
        // measured for the short names.
        EXPECT_TRUE(waitFor([&] { return list->gridSize().width() > 2 * column.width(); }));
        // They also fit the files of another type.
        click(part(ControlId::FileType));
        choose("Texts");
        // Both long names end in .docx, so they are hidden among the texts and the column can
        // shrink again.
        EXPECT_TRUE(waitFor([&] { return list->gridSize().width() <= column.width(); }));
        dialog()->cancel();
    });
}

TEST_F(ListsTest, MarkNoFileAfterAClickOnAPlace)
{
    open([&] {
        clickFile("Letter.docx");
        auto* const places = part<QAbstractItemView>(ControlId::Places);
        click(places->viewport(), places->visualRect(places->model()->index(0, 0)).center());
        // The focus moves to the files although none is current. Letter.docx was clicked before so
        // that an old mark would show up here.
        EXPECT_TRUE(files()->hasFocus());
        EXPECT_FALSE(files()->currentIndex().isValid());
        // The keys still reach the first drive.
        press(Qt::Key_Down);
        EXPECT_EQ(files()->currentIndex().row(), 0);
        dialog()->cancel();
    });
}

// With a shared selection, screen readers would read each choice twice, the hidden list's last.
TEST_F(ListsTest, FollowTheSelectionOnlyWhileTheyAreShown)
{
    open([&] {
        clickFile("Budget.xlsx");
        const auto* const shown = files();
        EXPECT_EQ(shown->accessibleName(), "Files");
        // Several views share one model, and the header of a table is a view on it too. The header
        // is left out because it isn't a list of files.
        for (const auto* const view : dialog()->findChildren<QAbstractItemView*>()) {
            if (view->model() == shown->model() && !qobject_cast<const QHeaderView*>(view)) {
                EXPECT_EQ(view->currentIndex().isValid(), view == shown);
            }
        }
        dialog()->cancel();
    });
}

TEST_F(ListsTest, TellScreenReadersTheNames)
{
    // Static, because Qt takes a plain function as the handler and a lambda that captures
    // something can't be turned into one.
    static QString told;
    QPlatformAccessibility* const platform = QGuiApplicationPrivate::platformIntegration()->accessibility();
    // Qt sends these events only while accessibility is active, which it usually isn't without a
    // screen reader.
    platform->setActive(true);
    const auto previous = QAccessible::installUpdateHandler([](QAccessibleEvent* event) {
        if (event->type() == QAccessible::SelectionAdd && event->accessibleInterface())
            told = event->accessibleInterface()->text(QAccessible::Name);
    });
    open([&] {
        placeOf("Letter.docx");
        then([&] { choose("List"); });
        click(part(ControlId::ViewMode));
        clickFile("Budget.xlsx");
        EXPECT_EQ(told, "Budget.xlsx");
        // The same holds for the names that are suggested while the user types.
        told.clear();
        chooseAll();
        type("Bud");
        EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
        press(Qt::Key_Down);
        // The same name is expected as before. As the string was emptied in between, it can only
        // come from the suggestion.
        EXPECT_EQ(told, "Budget.xlsx");
        dialog()->cancel();
    });
    // The handler belongs to the whole process, so later tests would still call this one if it
    // weren't put back.
    QAccessible::installUpdateHandler(previous);
    platform->setActive(false);
}

TEST_F(ListsTest, SayWhyAFileCannotBeRenamed)
{
    open([&] {
        clickFile("Notes.txt");
        // One name is in use, one contains the separator of folders, and one has 256 characters,
        // one more than common file systems allow.
        for (const QString& taken : {QString("Letter.docx"), QString("a/b"), QString(256, 'x')}) {
            press(Qt::Key_F2);
            EXPECT_TRUE(qobject_cast<QLineEdit*>(QApplication::focusWidget()));
            press(Qt::Key_A, Qt::ControlModifier);
            type(taken);
            bool isTold = false;
            QTimer message;
            // Return may not come back until the message is closed, so a timer has to close it. It
            // also notes that there was a message, since a silent refusal should fail the test.
            QObject::connect(&message, &QTimer::timeout, [&] {
                if (front() == dialog())
                    return;
                isTold = true;
                press(Qt::Key_Return);
            });
            message.start(10);
            press(Qt::Key_Return);
            EXPECT_TRUE(waitFor([&] { return isTold && front() == dialog(); })) << qPrintable(taken);
            // A widget has the focus only in the active window, and the closed message may have
            // left none active.
            dialog()->activateWindow();
            EXPECT_TRUE(waitFor([this] { return files()->hasFocus(); })) << qPrintable(taken);
            EXPECT_TRUE(QFileInfo::exists(path("Notes.txt"))) << qPrintable(taken);
        }
        dialog()->cancel();
    });
}

// On drives that ignore case, the new name seems to exist, as with this link.
TEST_F(ListsTest, RenameAFileIfOnlyTheCaseIsNew)
{
    // Both names now lead to the same file, so the new name exists before the renaming starts.
    std::filesystem::create_hard_link(path("Notes.txt").toStdString(), path("notes.txt").toStdString());
    open([&] {
        clickFile("Notes.txt");
        press(Qt::Key_F2);
        press(Qt::Key_A, Qt::ControlModifier);
        type("notes.txt");
        // Qt decides, but can't rename a file to another link of it.
        QTimer::singleShot(0, [] {
            // A message box of Qt shows that the dialog didn't refuse the name itself but passed
            // it on.
            EXPECT_TRUE(qobject_cast<QMessageBox*>(front()));
            front()->close();
        });
        press(Qt::Key_Return);
        dialog()->cancel();
    });
}

TEST_F(ListsTest, UpdateTheNameFieldWhenAFileIsRenamed)
{
    const auto rename = [this] {
        clickFile("Letter.docx");
        press(Qt::Key_F2);
        auto* const field = qobject_cast<QLineEdit*>(QApplication::focusWidget());
        ASSERT_TRUE(field);
        // The suffix isn't selected.
        EXPECT_TRUE(waitFor([&] { return field->selectedText() == "Letter"; }));
        // A new name without a suffix keeps it, too.
        press(Qt::Key_A, Qt::ControlModifier);
        // The part after the last dot is 0, which must not be taken for a new suffix. The file
        // becomes Letter 2.0.docx.
        type("Letter 2.0");
        press(Qt::Key_Return);
        EXPECT_TRUE(waitFor([this] { return QFileInfo::exists(path("Letter 2.0.docx")); }));
    };
    EXPECT_EQ(open([&] {
                  rename();
                  EXPECT_EQ(name(), "Letter 2.0.docx");
                  click(part(ControlId::Confirm));
              }),
              "Letter 2.0.docx");
    // The second round renames the same file again, so the old name has to exist and the new one
    // has to be free.
    write("Letter.docx");
    EXPECT_TRUE(QFile::remove(path("Letter 2.0.docx")));
    // When saving, the field keeps the old name, which is free now.
    EXPECT_EQ(save([&] {
                  rename();
                  click(part(ControlId::Confirm));
              }),
              "Letter.docx");
}

TEST_F(ListsTest, ShowResultsOfAnEngineThatWasReadyBefore)
{
    application.searchFolder = folder.path();
    // Set before the dialog exists, so the dialog can't rely on being told later that the engine
    // has become ready.
    application.isSearchReady = true;
    open([&] {
        press(Qt::Key_R, Qt::AltModifier);
        type("Letter");
        press(Qt::Key_Return);
        EXPECT_TRUE(waitFor([this] { return part<QAbstractItemView>(8026)->model()->rowCount() == 1; }));
        // Screen readers say the number.
        EXPECT_TRUE(waitFor([this] {
            const QList<QWidget*> parts = part(8026)->findChildren<QWidget*>();
            // All widgets inside the result list are searched, so it doesn't matter which of them
            // carries the text.
            return std::any_of(parts.begin(), parts.end(), [](const QWidget* widget) {
                return widget->accessibleName() == "Files found: 1";
            });
        }));
        dialog()->cancel();
    });
}

TEST_F(ListsTest, SayWhyNoFileIsShown)
{
    input["Index"] = "1";
    input["InitialDir"] = path("Plans/Old");
    const auto expectNotice = [this](const QString& text) {
        open([&] {
            EXPECT_TRUE(waitFor([&] {
                const QList<QLabel*> labels = files()->findChildren<QLabel*>();
                return std::any_of(labels.begin(), labels.end(), [&](const QLabel* label) {
                    // A hidden label may hold the same text, so the label has to be visible as
                    // well.
                    return label->isVisible() && label->text() == text;
                });
            })) << qPrintable(text);
            dialog()->cancel();
        });
    };
    // This has to come before the file is written, while the folder is still empty. Afterwards the
    // folder has a file, but the chosen type hides it.
    expectNotice("This folder is empty.");
    write("Plans/Old/Notes.txt");
    expectNotice("There are no files of this type here.");
}
