/*
 * Runs whole tasks in the file dialog and checks what it returns. The steps of a task are a lambda
 * that open or save runs while the dialog is up. The choice comes back as one string: several
 * files are joined by "|", and a canceled dialog gives an empty string. Tasks that go through
 * expect are repeated for two skins and two ways of working, and their keys and clicks are held to
 * a limit. The last tests use a server that can be put to sleep and woken, to see that the dialog
 * stays usable while a folder gives no answer.
 */
#include "FileDialogTest.h"
#include "filedialog/controls/KImagePlayDlg.h"
#include "support/Files.h"
#include "support/SilentServer.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/editors/NuvoLineEditor.h"

#include <QAbstractButton>
#include <QLineEdit>
#include <QStandardPaths>

// Everyday tasks, once with the keyboard alone and once with the mouse, except for typing names.

namespace {

class TasksTest : public FileDialogTest
{
protected:
    // Both files share the name "Sketch", so a search for "sketch" finds two files and one for
    // "sketch.t" finds one. Documents must exist because SaveFiles goes there without writing a
    // file first.
    TasksTest()
    {
        write("Plans/Sketch.txt");
        write("Plans/Sketch.docx");
        QDir().mkpath(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation));
    }

    // A way to do a task, with the number of keys and clicks that Qt's own dialog needs for it.
    struct Way
    {
        std::function<void()> steps;
        // The limit is inclusive: with 3, a third key or click still passes and a fourth fails.
        // Typed text doesn't count by the letter, as typing "Notes.txt" and pressing Return has a
        // limit of 1.
        int most;
    };
    // One call opens the dialog four times, for two skins with two ways each. The steps must
    // therefore work again from the same start and can't rely on what an earlier run left in the
    // dialog.
    void expectOpening(const std::string& choice, const Way& byKeys, const Way& byMouse)
    {
        expect(choice, {byKeys, byMouse}, [this](const Way& way) { return open(way.steps); });
    }
    void expectSaving(const std::string& choice, const Way& byKeys, const Way& byMouse)
    {
        expect(choice, {byKeys, byMouse}, [this](const Way& way) { return save(way.steps); });
    }
    // Both public forms end here; go hides whether a way is run by open or by save. The steps run
    // before this returns, so lambdas that capture a test's locals by reference are fine.
    void expect(const std::string& choice, const std::vector<Way>& ways,
                const std::function<std::string(const Way&)>& go)
    {
        for (const char* const name : {"2018white", "2018white_dark"}) {
            skin.switchSkin(name, false);
            for (const Way& way : ways) {
                EXPECT_EQ(go(way), choice) << name;
                // The count must be read after go has run the steps, and before the next way
                // starts.
                EXPECT_LE(efforts, way.most) << choice;
            }
        }
    }
    // Ends the wait for a folder by the first button of the KImagePlayDlg. Call it only while the
    // dialog has such a child, since the inner findChild is called on the result of the outer one.
    void stopWaiting() { click(dialog()->findChild<KImagePlayDlg*>()->findChild<QAbstractButton*>()); }
    // The text goes to whatever has the focus, so steps that have moved the focus must bring it
    // back to the right field first.
    void typeAnd(const QString& text, int key = Qt::Key_Return)
    {
        type(text);
        press(key);
    }
};

// No step moves the focus before typing, so this also checks that a new dialog starts in the name
// field.
TEST_F(TasksTest, OpenFiles)
{
    expectOpening("Notes.txt", {[&] { typeAnd("Notes.txt"); }, 1},
                  {[&] { clickFile("Notes.txt", true); }, 1});
    // A typed path may lead through a folder and still costs one key, whereas the mouse has to
    // open "Plans" first and then the file.
    expectOpening("Plans/Sketch.txt", {[&] { typeAnd("Plans/Sketch.txt"); }, 1},
                  {[&] {
                       clickFile("Plans", true);
                       clickFile("Sketch.txt", true);
                   },
                   2});
    // The list finds a file by its first letters.
    EXPECT_EQ(open([&] {
                  // The position isn't used. The call makes sure that the file is listed before
                  // letters are typed to find it.
                  placeOf("Letter.docx");
                  // The file list comes just before the name field in the tab order, so one step
                  // back reaches it.
                  press(Qt::Key_Tab, Qt::ShiftModifier);
                  type("Let");
                  press(Qt::Key_Return);
              }),
              "Letter.docx");
    EXPECT_EQ(open([&] {
                  // Files arrive in any order and are sorted later.
                  EXPECT_TRUE(waitFor([&] {
                      // The Down keys below count rows, so they would pick another file if they
                      // came before the sorting. Row 0 must be the folder and row 1 the wanted
                      // file.
                      const QModelIndex first = files()->model()->index(0, 0, files()->rootIndex());
                      return first.data() == "Plans" && first.siblingAtRow(1).data() == "Annual report.docx";
                  }));
                  press(Qt::Key_Tab, Qt::ShiftModifier);
                  // The first Down makes row 0, "Plans", current and the second one row 1, "Annual
                  // report.docx".
                  press(Qt::Key_Down);
                  press(Qt::Key_Down);
                  press(Qt::Key_Return);
              }),
              "Annual report.docx");
    // Several names are typed in quotes with a space between them, but are returned with "|"
    // between them.
    input["AllowMultiSel"] = "1";
    expectOpening("Letter.docx|Notes.txt", {[&] { typeAnd("\"Letter.docx\" \"Notes.txt\""); }, 1},
                  {[&] {
                       clickFile("Letter.docx");
                       // Control adds to the selection, where a plain click would replace
                       // "Letter.docx". With Confirm, that makes the three clicks of the limit.
                       clickFile("Notes.txt", false, Qt::ControlModifier);
                       click(part(ControlId::Confirm));
                   },
                   3});
}

TEST_F(TasksTest, GoUpAndBackAndToAPlace)
{
    const QString documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    // The folder above, and back again.
    input["InitialDir"] = path("Plans");
    expectOpening("Notes.txt",
                  {[&] {
                       // Leaves "Plans" for its parent, which holds "Notes.txt". The focus must
                       // stay in the name field, as the name is typed straight away.
                       press(Qt::Key_Up, Qt::AltModifier);
                       typeAnd("Notes.txt");
                   },
                   5},
                  {[&] {
                       click(part(ControlId::Up));
                       clickFile("Notes.txt", true);
                   },
                   2});
    // Up and then back ends in "Plans" again, so the bare name "Sketch.txt" is enough, though the
    // result is given from the test's folder.
    expectOpening("Plans/Sketch.txt",
                  {[&] {
                       press(Qt::Key_Up, Qt::AltModifier);
                       press(Qt::Key_Left, Qt::AltModifier);
                       typeAnd("Sketch.txt");
                   },
                   9},
                  {[&] {
                       click(part(ControlId::Up));
                       click(part(ControlId::Back));
                       clickFile("Sketch.txt", true);
                   },
                   3});
    const QString file = support::writeFile(documents + "/Will.txt", "");
    // The file lies outside the test's folder, so the full path is expected. The typed form relies
    // on Documents being the folder of that name in the home directory.
    expectOpening(file.toStdString(), {[&] { typeAnd("~/Documents/Will.txt"); }, 1},
                  {[&] {
                       auto* const places = part<QAbstractItemView>(ControlId::Places);
                       // Row 2 of the places is Documents. An item view gets its mouse events in
                       // the viewport, and visualRect uses the viewport's coordinates too.
                       click(places->viewport(), places->visualRect(places->model()->index(2, 0)).center());
                       clickFile("Will.txt", true);
                   },
                   2});
}

TEST_F(TasksTest, ReachEverythingByTab)
{
    input["OpenSavedFileText"] = "Open it";
    input["IsShowThirdCloud"] = "1";
    application.cloud = std::make_unique<KCloudSvrProxy>();
    // Name, type, option, buttons, folder, upper buttons, places, files, and the name again.
    QVector<int> order({ControlId::FileName, ControlId::FileType, ControlId::OpenSaved, ControlId::Confirm,
                        ControlId::Cancel, ControlId::Location, ControlId::Up, ControlId::Places,
                        NavigationId::OtherClouds, 0, ControlId::FileName});
    // The order begins and ends with the name field, so its reverse is also a full round that
    // starts where the first one stopped. The 0 stands for the file list, for which the search for
    // a numbered parent finds none.
    EXPECT_EQ(save([&] {
                  for (const auto modifier : {Qt::NoModifier, Qt::ShiftModifier}) {
                      QVector<int> reached;
                      // The length of the order bounds the loop: 11 entries take 10 presses. If
                      // the focus gets stuck, the lists differ and the test fails instead of
                      // running on forever.
                      while (reached.size() < order.size()) {
                          // The first entry is the part that has the focus already, so no key is
                          // pressed for it.
                          if (!reached.isEmpty())
                              press(Qt::Key_Tab, modifier);
                          QWidget* part = QApplication::focusWidget();
                          // The focus can be on an inner widget, such as the line edit of a field.
                          // The loop climbs to the nearest parent whose object name is a number
                          // other than 0; toInt gives 0 for other names, and the dialog ends the
                          // climb.
                          while (part->objectName().toInt() == 0 && part != dialog())
                              part = part->parentWidget();
                          reached.append(part->objectName().toInt());
                      }
                      EXPECT_EQ(reached, order);
                      // Turns the order round for the pass with Shift.
                      std::reverse(order.begin(), order.end());
                  }
                  // Of the upper buttons, only Up is in the tab order. ViewMode is reached from
                  // there by the arrow keys.
                  part(ControlId::Up)->setFocus();
                  press(Qt::Key_Left);
                  EXPECT_EQ(QApplication::focusWidget(), part(ControlId::ViewMode));
                  press(Qt::Key_Right);
                  EXPECT_EQ(QApplication::focusWidget(), part(ControlId::Up));
                  // The buttons are mirrored now, so Right must do what Left did before.
                  dialog()->setLayoutDirection(Qt::RightToLeft);
                  press(Qt::Key_Right);
                  EXPECT_EQ(QApplication::focusWidget(), part(ControlId::ViewMode));
                  press(Qt::Key_Escape);
              }),
              "");
}

// Lets the search look through the test's own folder, so the number of files found is known. Steps
// call search first and then waitForFiles, because the results arrive later.
class SearchTasksTest : public TasksTest
{
protected:
    SearchTasksTest() { application.searchFolder = folder.path(); }

    QAbstractItemView* found() const { return part<QAbstractItemView>(ControlId::SearchResults); }
    void search(const QString& text)
    {
        // Moves the focus to the search box, so that typeAnd fills it and its Return starts the
        // search.
        press(Qt::Key_R, Qt::AltModifier);
        typeAnd(text);
    }
    void waitForFiles(int count)
    {
        // The view is asked again at each try. A wrong count is reported, but the steps after it
        // still run.
        EXPECT_TRUE(waitFor([&] { return found()->model()->rowCount() == count; }));
    }
};

TEST_F(SearchTasksTest, FindAFile)
{
    expectOpening("Plans/Sketch.txt",
                  {[&] {
                       // "sketch.t" finds "Sketch.txt" but not "Sketch.docx", and capitals don't
                       // matter. Together with Down and the last Return, Alt+R and the Return of
                       // the search make up the four keys.
                       search("sketch.t");
                       waitForFiles(1);
                       // The focus is still in the search box after a search; Down takes it to the
                       // results.
                       press(Qt::Key_Down);
                       press(Qt::Key_Return);
                   },
                   4},
                  {[&] {
                       click(part(ControlId::SearchBox));
                       typeAnd("sketch.t");
                       waitForFiles(1);
                       click(found()->viewport(), found()->visualRect(found()->model()->index(0, 0)).center(),
                             true);
                   },
                   3});
}

TEST_F(SearchTasksTest, ChooseAllThatIsFound)
{
    input["AllowMultiSel"] = "1";
    const std::string chosen = open([&] {
        search("sketch");
        waitForFiles(2);
        press(Qt::Key_Down);
        // Down must come first: in the search box, Control+A would select the text instead of the
        // files.
        press(Qt::Key_A, Qt::ControlModifier);
        press(Qt::Key_Return);
    });
    // Results may be found in any order, so they are sorted before they are compared.
    QStringList paths = QString::fromStdString(chosen).split('|');
    paths.sort();
    EXPECT_EQ(paths, QStringList({"Plans/Sketch.docx", "Plans/Sketch.txt"}));
}

TEST_F(SearchTasksTest, ReturnToTheFilesByEscapeOrAnotherPlace)
{
    EXPECT_EQ(open([&] {
                  search("nowhere");
                  // The results are shown even if nothing matches, so the user can see that the
                  // search is empty.
                  EXPECT_TRUE(found()->isVisible());
                  // This Escape only leaves the results. The dialog stays open, and a file in its
                  // folder can still be chosen.
                  press(Qt::Key_Escape);
                  EXPECT_FALSE(found()->isVisible());
                  clickFile("Notes.txt", true);
              }),
              "Notes.txt");
    EXPECT_EQ(open([&] {
                  // There is no wait for results here, so the place may be clicked while the
                  // search is still running.
                  search("sketch");
                  auto* const places = part<QAbstractItemView>(ControlId::Places);
                  click(places->viewport(), places->visualRect(places->model()->index(0, 0)).center());
                  EXPECT_FALSE(found()->isVisible());
                  EXPECT_TRUE(part<NuvoLineEditor>(ControlId::SearchBox)->text().isEmpty());
                  // The search has ended with the click on the place, so a single Escape closes
                  // the dialog.
                  press(Qt::Key_Escape);
              }),
              "");
}

TEST_F(SearchTasksTest, SearchAgainAfterAFailure)
{
    application.searchFolder = "/gone";
    EXPECT_EQ(open([&] {
                  search("sketch");
                  // The search object goes away when the search has ended, here without a folder
                  // to look in.
                  EXPECT_TRUE(waitFor([&] { return !dialog()->findChild<ExampleSearch*>(); }));
                  application.searchFolder = folder.path();
                  // The focus and the text are still in the search box, so Return alone repeats
                  // the search. The new folder is used although the dialog was open when it
                  // changed.
                  press(Qt::Key_Return);
                  waitForFiles(2);
                  // The first Escape leaves the results and the second closes the dialog.
                  press(Qt::Key_Escape);
                  press(Qt::Key_Escape);
              }),
              "");
}

TEST_F(TasksTest, OpenRecentFiles)
{
    application.hasRecentFiles = true;
    RecordInfo record;
    record.appType = "vek";
    record.fileName = "Sketch.docx";
    record.folder = path("Plans");
    record.path = path("Plans/Sketch.docx");
    record.isAvailable = true;
    application.recentFiles.records = {record};
    // With recent files, row 0 of the places is the list of them.
    const auto goThere = [this] {
        auto* const places = part<QAbstractItemView>(ControlId::Places);
        click(places->viewport(), places->visualRect(places->model()->index(0, 0)).center());
    };
    expectOpening("Plans/Sketch.docx",
                  {[&] {
                       part(ControlId::Places)->setFocus();
                       // Home picks the recent files in row 0 and Return shows them. Tab then
                       // leads from the places to the file list, where Down reaches the only
                       // record.
                       press(Qt::Key_Home);
                       press(Qt::Key_Return);
                       press(Qt::Key_Tab);
                       press(Qt::Key_Down);
                       press(Qt::Key_Return);
                   },
                   6},
                  {[&] {
                       goThere();
                       clickFile("Sketch.docx", true);
                   },
                   2});
    EXPECT_EQ(open([&] {
                  goThere();
                  // There is no "Sketch.docx" in the folder where the dialog starts, so the name
                  // must be looked up among the recent files shown.
                  typeAnd("Sketch.docx");
              }),
              "Plans/Sketch.docx");
}

TEST_F(TasksTest, FilterAndArrangeTheList)
{
    input["Index"] = "1";
    expectOpening("Notes.txt",
                  {[&] {
                       press(Qt::Key_T, Qt::AltModifier);
                       // Type 1 is chosen at first, so one Down leads to "Texts".
                       press(Qt::Key_Down);
                       // The focus is in the type field now; without this, the name would be typed
                       // there.
                       press(Qt::Key_N, Qt::AltModifier);
                       typeAnd("Notes.txt");
                   },
                   4},
                  {[&] {
                       click(part(ControlId::FileType));
                       choose("Texts");
                       clickFile("Notes.txt", true);
                   },
                   3});
    EXPECT_EQ(open([&] {
                  // A pattern narrows the list and leaves the dialog open, so a file can be picked
                  // afterwards.
                  typeAnd("*.txt");
                  clickFile("Notes.txt", true);
              }),
              "Notes.txt");
    EXPECT_EQ(open([&] {
                  // The choice is handed over before the click that opens the menu, so it is ready
                  // when the menu appears.
                  then([&] { choose("Large icons"); });
                  click(part(ControlId::ViewMode));
                  clickFile("Letter.docx", true);
              }),
              "Letter.docx");
    EXPECT_EQ(open([&] {
                  then([&] {
                      press(Qt::Key_Down);
                      press(Qt::Key_Return);
                  });
                  part(ControlId::ViewMode)->setFocus();
                  press(Qt::Key_Space);
                  // The focus was set to the view button, so it must return to the name field
                  // before typing.
                  press(Qt::Key_N, Qt::AltModifier);
                  typeAnd("Letter.docx");
              }),
              "Letter.docx");
}

TEST_F(TasksTest, MakeAndRenameFolders)
{
    // Names a folder in the list's own editor and waits until the list has settled. Used after a
    // new folder is made as well as after a rename, each of which must already have been started.
    const auto name = [this](const QString& text) {
        EXPECT_TRUE(waitFor(
            [&] {
                // The dialog has other line edits, such as the name field, so the focused one must
                // also lie inside the file list.
                return qobject_cast<QLineEdit*>(QApplication::focusWidget()) &&
                       files()->isAncestorOf(QApplication::focusWidget());
            },
            20000));
        typeAnd(text);
        EXPECT_TRUE(waitFor([&] { return QFileInfo(path(text)).isDir(); }, 20000));
        EXPECT_TRUE(waitFor([&] {
            // The index is fetched anew at each try, because sorting moves rows. Folders come
            // before files, so a valid row after this one shows that the folder no longer stands
            // at the end, where a new row arrives.
            const QModelIndex folder = files()->currentIndex();
            return folder.data() == text && files()->selectionModel()->isSelected(folder) &&
                   folder.siblingAtRow(folder.row() + 1).data().isValid();
        })) << qPrintable(text)
            << " isn't sorted";
    };
    EXPECT_EQ(open([&] {
                  press(Qt::Key_N, Qt::ControlModifier | Qt::ShiftModifier);
                  name("Drafts");
                  // F2 renames the current row, which is why name waits until the new folder is
                  // current and selected.
                  press(Qt::Key_F2);
                  name("Old drafts");
                  press(Qt::Key_Escape);
              }),
              "");
    EXPECT_EQ(open([&] {
                  click(part(ControlId::NewFolder));
                  name("Letters");
                  // The position is taken after name has seen the folder sorted in; an earlier one
                  // could belong to another row.
                  const QPoint place = placeOf("Letters");
                  then([&] { choose("Rename"); });
                  clickRight(files()->viewport(), place);
                  name("Old letters");
                  click(part(ControlId::Cancel));
              }),
              "");
    // A rename must move the folder, not make a second one. Canceling the dialog doesn't undo it.
    for (const char* const gone : {"Drafts", "Letters"})
        EXPECT_FALSE(QFileInfo::exists(path(gone))) << gone;
}

TEST_F(TasksTest, ChooseAFolder)
{
    input["IsOpenDirDialog"] = "1";
    expectOpening("Plans",
                  {[&] {
                       placeOf("Plans");
                       type("Plans");
                       press(Qt::Key_O, Qt::AltModifier);
                   },
                   3},
                  {[&] {
                       // One click selects the folder without opening it, so Confirm returns
                       // "Plans" itself.
                       clickFile("Plans");
                       click(part(ControlId::Confirm));
                   },
                   2});
}

TEST_F(TasksTest, StartInTheFolderThatWasChosenLast)
{
    input["IsOpenDirDialog"] = "1";
    EXPECT_EQ(open([&] {
                  clickFile("Plans");
                  click(part(ControlId::Confirm));
              }),
              "Plans");
    // Without a starting folder, the dialog has to remember one. It starts inside the chosen
    // folder, not in the one that contains it.
    input.remove("InitialDir");
    open([&] {
        EXPECT_EQ(dialog()->currentPlace().path(), path("Plans"));
        dialog()->cancel();
    });
}

TEST_F(TasksTest, SaveFiles)
{
    // The ".0" must not pass for an extension, so ".docx" is added after it.
    input["InitialName"] = "Plan 2.0";
    expectSaving("Plan 2.0.docx", {[&] { press(Qt::Key_Return); }, 1},
                 {[&] { click(part(ControlId::Confirm)); }, 1});
    input["InitialName"] = "Plan";
    expectSaving("Plan.txt",
                 {[&] {
                      press(Qt::Key_T, Qt::AltModifier);
                      press(Qt::Key_Down);
                      // Return saves right from the type field, with the name already changed to
                      // the new type.
                      press(Qt::Key_Return);
                  },
                  4},
                 {[&] {
                      click(part(ControlId::FileType));
                      choose("Texts");
                      click(part(ControlId::Confirm));
                  },
                  3});
    // After a click on a place, the user types a name.
    input["InitialName"] = "Letter";
    EXPECT_EQ(save([&] {
                  auto* const places = part<QAbstractItemView>(ControlId::Places);
                  click(places->viewport(), places->visualRect(places->model()->index(2, 0)).center());
                  // Control+A must reach the name field although a place was clicked, so that the
                  // typed name replaces "Letter" instead of being added to it.
                  press(Qt::Key_A, Qt::ControlModifier);
                  typeAnd("Desk plan");
              }),
              (QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + "/Desk plan.docx")
                  .toStdString());
    input["InitialName"] = "Plan";
    expectSaving("Plans/Plan.docx", {[&] { typeAnd("Plans/Plan"); }, 1},
                 {[&] {
                      // Opening a folder keeps the proposed name, so only Confirm is left to do.
                      clickFile("Plans", true);
                      click(part(ControlId::Confirm));
                  },
                  2});
    // The user must agree before a file is replaced. Pressing Return twice isn't enough.
    const auto agree = [&] {
        // The question starts on the button that refuses, so Left is needed to reach the one that
        // agrees.
        press(Qt::Key_Left);
        press(Qt::Key_Return);
    };
    expectSaving("Letter.docx",
                 {[&] {
                      then(agree);
                      typeAnd("Letter");
                  },
                  3},
                 {[&] {
                      // A click on an existing file takes over its name. This click, Confirm and
                      // the two keys of agree make up the limit of four.
                      clickFile("Letter.docx");
                      then(agree);
                      click(part(ControlId::Confirm));
                  },
                  4});
    EXPECT_EQ(save([&] {
                  // Return alone refuses. The dialog then stays open, and it takes Escape to close
                  // it with nothing chosen.
                  then([&] { press(Qt::Key_Return); });
                  typeAnd("Letter");
                  press(Qt::Key_Escape);
              }),
              "");
}

TEST_F(TasksTest, KeepWorkingWhileAServerDoesntAnswer)
{
    const support::SilentServer server;
    QStringList volumes;
    open([&] {
        dialog()->browseTo(DialogPlace::computer());
        for (int row = 0; row < files()->model()->rowCount(); ++row)
            volumes << files()->model()->index(row, 0).data(Qt::UserRole).toString();
        // Must return at once although the folder can't be listed yet; the dialog is then canceled
        // in the middle of that.
        EXPECT_TRUE(dialog()->browseTo(DialogPlace(server.folder())));
        dialog()->cancel();
    });
    EXPECT_TRUE(volumes.contains("/"));
    // The checks above also hold without a mounted server, so the test is skipped only from here
    // on.
    if (!server.isMounted)
        GTEST_SKIP() << "only root can mount a server that never answers";
    EXPECT_TRUE(volumes.contains(server.folder()));
    // Other folders can still be listed after the one that contains the network folder.
    EXPECT_EQ(open([&] {
                  EXPECT_TRUE(dialog()->browseTo(DialogPlace(server.folder()).parent()));
                  const auto* const notice = files()->viewport()->findChild<NuvoLabel*>();
                  // The label over the list is visible while the folder is still being read, which
                  // shows that the next step really leaves during the wait.
                  EXPECT_TRUE(waitFor([&] { return notice->isVisible(); }));
                  EXPECT_TRUE(dialog()->browseTo(DialogPlace(path("Plans"))));
                  clickFile("Sketch.txt", true);
              }),
              "Plans/Sketch.txt");
    // A link to the network folder doesn't keep the dialog from closing.
    ASSERT_TRUE(QFile::link(server.folder() + "/Letter.docx", path("Link.docx")));
    // The folder now holds a link whose target gives no answer, and listing it must not hold up
    // the typed name.
    EXPECT_EQ(open([&] { typeAnd("Notes.txt"); }), "Notes.txt");
    // Paths are also completed while the list waits for the network folder or shows the volumes.
    const QString documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    const QString file = support::writeFile(documents + "/Will.txt", "");
    input["InitialDir"] = documents;
    for (const DialogPlace& place : {DialogPlace(server.folder()), DialogPlace::computer()}) {
        EXPECT_EQ(open([&] {
                      // Makes sure that Documents has been listed before the dialog moves on to a
                      // place that has nothing to offer for the typed path.
                      placeOf("Will.txt");
                      EXPECT_TRUE(dialog()->browseTo(place));
                      type("~/Documents/Wi");
                      EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
                      press(Qt::Key_Down);
                      press(Qt::Key_Return);
                  }),
                  file.toStdString());
    }
    // A dialog that starts in the network folder doesn't keep the user there.
    input["InitialDir"] = server.folder();
    EXPECT_EQ(open([&] {
                  stopWaiting();
                  EXPECT_NE(dialog()->currentPlace().path(), server.folder());
                  press(Qt::Key_N, Qt::AltModifier);
                  // The dialog may have gone to any other folder, so the full path is typed.
                  typeAnd(path("Notes.txt"));
              }),
              "Notes.txt");
}

TEST_F(TasksTest, LeaveAServerThatHasStoppedAnswering)
{
    support::SilentServer server;
    if (!server.isMounted)
        GTEST_SKIP() << "only root can mount a server that never answers";
    // The server starts asleep and must answer while its folder is filled and visited.
    server.wake();
    const QString shared = server.folder();
    support::writeFile(shared + "/Old/Will.txt", "");
    // The files must be visible before the server stops answering: Qt reads them again when they arrive.
    const auto visit = [&](const QString& place, const QString& file) {
        EXPECT_TRUE(dialog()->browseTo(DialogPlace(place)));
        placeOf(file);
    };
    // Checks the place right after the click, without waiting: the dialog must move at once, even
    // if the files can't be read yet.
    const auto clickAndSee = [this](int id, const QString& place) {
        click(part(id));
        EXPECT_EQ(dialog()->currentPlace().path(), place);
    };
    open([&] {
        visit(shared, "Old");
        visit(shared + "/Old", "Will.txt");
        visit(path("Plans"), "Sketch.txt");
        server.sleep();
        clickAndSee(ControlId::Back, shared + "/Old");
        // Stopping the wait returns to "Plans", where the user was before the click on Back.
        stopWaiting();
        EXPECT_EQ(dialog()->currentPlace().path(), path("Plans"));
        // The folder that didn't answer has been dropped from the history, so Back now skips "Old"
        // and goes to the shared folder, then to the folder where the dialog started. After that
        // nothing is left and the button is disabled.
        clickAndSee(ControlId::Back, shared);
        clickAndSee(ControlId::Back, folder.path());
        EXPECT_FALSE(part(ControlId::Back)->isEnabled());
        server.wake();
        visit(shared + "/Old", "Will.txt");
        server.sleep();
        clickAndSee(ControlId::Up, shared);
        // QFileInfo::path only cuts the text of the path, so the expected value is found without
        // asking the sleeping server.
        clickAndSee(ControlId::Up, QFileInfo(shared).path());
        dialog()->cancel();
    });
}

TEST_F(TasksTest, SeeARecentFolderBeforeItsDriveAnswers)
{
    support::SilentServer server;
    if (!server.isMounted)
        GTEST_SKIP() << "only root can mount a server that never answers";
    application.hasRecentFiles = true;
    // "Removed" is never created on the server, while "Plans" exists.
    for (const QString& place : QStringList{server.folder() + "/Removed", path("Plans")}) {
        RecordInfo record;
        record.recordType = FolderRecord;
        record.path = place;
        application.recentFiles.records.append(record);
    }
    open([&] {
        const auto shows = [this](const char* folder) {
            const QAbstractItemModel* const places = part<QAbstractItemView>(ControlId::Places)->model();
            // By default, match looks for texts that start with the given one and stops at the
            // first hit, so the size is 0 or 1.
            return places->match(places->index(0, 0), Qt::DisplayRole, folder).size();
        };
        // As long as the server is silent, nobody can tell that the folder is gone, so it stays in
        // the list.
        EXPECT_EQ(shows("Removed"), 1);
        server.wake();
        EXPECT_TRUE(waitFor([&] { return shows("Removed") == 0; }));
        EXPECT_EQ(shows("Plans"), 1);
        dialog()->cancel();
    });
}

TEST_F(TasksTest, WaitForASleepingDisk)
{
    // Wakes the disk as soon as the dialog waits for it.
    const auto wakeLater = [this](support::SilentServer& disk, QTimer& timer) {
        // A window in front of the dialog is the sign that it is waiting. Waking the disk earlier
        // would let the test pass without any wait.
        QObject::connect(&timer, &QTimer::timeout, [&] {
            if (front() != dialog())
                disk.wake();
        });
        timer.start(10);
    };
    input["InitialName"] = "Plan";
    for (const bool isAsleepAtFirst : {true, false}) {
        // Each round needs a new disk, because the one before has been woken.
        support::SilentServer disk;
        if (!disk.isMounted)
            GTEST_SKIP() << "only root can mount a server that never answers";
        const QString place = disk.folder();
        input["InitialDir"] = isAsleepAtFirst ? place : folder.path();
        // Declared after the disk and so destroyed before it; the timer's function uses the disk
        // and must not outlive it.
        QTimer timer;
        EXPECT_EQ(save([&] {
                      wakeLater(disk, timer);
                      // In the first round the dialog already starts on the disk and a bare name
                      // is enough. In the second it starts elsewhere and the path leads to the
                      // disk.
                      typeAnd(isAsleepAtFirst ? "Plan" : place + "/Plan");
                  }),
                  (place + "/Plan.docx").toStdString());
    }
    // A dialog without a folder starts in "Documents", which can be on such a disk.
    for (const bool isDocuments : {false, true}) {
        support::SilentServer disk;
        input["InitialDir"] = isDocuments ? "" : disk.folder();
        // On Linux, Qt finds Documents through this file, so the line moves it to the sleeping
        // disk. This round comes last because the change stays in force.
        if (isDocuments)
            support::writeFile(QStandardPaths::writableLocation(QStandardPaths::ConfigLocation) +
                                   "/user-dirs.dirs",
                               "XDG_DOCUMENTS_DIR=\"" + disk.folder() + "\"\n");
        save([&] {
            disk.wake();
            // The dialog reaches the folder only some time after the disk has woken up.
            EXPECT_TRUE(waitFor([&] { return dialog()->currentPlace().path() == disk.folder(); }));
            dialog()->cancel();
        });
    }
}

} // namespace
