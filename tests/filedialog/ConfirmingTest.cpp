/*
 * Tests with real key presses and clicks which file a dialog returns, depending on where the focus
 * is and what was selected or typed before. A test fills input, then calls save or open with the
 * steps to perform while the dialog is shown, and compares the returned names, which are relative
 * to the test's folder and separated by "|". An empty text means that nothing was chosen. Steps
 * for a message that blocks its caller are queued with then() before the click or key that brings
 * it up.
 */
#include "FakeFace.h"
#include "FileDialogTest.h"

#include "filedialog/controls/KFolderSelCombo.h"
#include "ui/windows/NuvoContentDlg.h"

// Return, Space and the buttons must save a document where the user expects it.

namespace {

class ConfirmingTest : public FileDialogTest
{
protected:
    // Unless a test changes the name, an untouched dialog saves "Plan.docx", so the results below
    // show whether the suggested name survived. The folder "Desktop" has to exist for the list of
    // places to lead there.
    ConfirmingTest()
    {
        input["InitialName"] = "Plan";
        QDir::home().mkdir("Desktop");
    }

    // Moves the focus to the control by Tab alone.
    void tabTo(int id)
    {
        // Gives up silently after 30 presses. A control that can't be reached by Tab is therefore
        // noticed only by the checks of the caller.
        for (int step = 0; step < 30 && !part(id)->isAncestorOf(QApplication::focusWidget()); ++step) {
            if (part(id)->hasFocus())
                return;
            press(Qt::Key_Tab);
        }
    }
    QString shownFolder() const { return dialog()->currentPlace().path(); }
};

TEST_F(ConfirmingTest, ReturnPressesTheFocusedControl)
{
    input["ShowEncryptBtn"] = "1";
    const struct
    {
        const char* name;
        int control;
        int key;
        bool isOpenAfterwards;
    } cases[] = {
        {"Cancel", ControlId::Cancel, Qt::Key_Return, false},
        {"Cancel", ControlId::Cancel, Qt::Key_Enter, false},
        {"Encrypt", ControlId::Encrypt, Qt::Key_Return, true},
        {"Up", ControlId::Up, Qt::Key_Return, true},
        {"Places", ControlId::Places, Qt::Key_Return, true},
        {"Places", ControlId::Places, Qt::Key_Space, true},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(save([&] {
                      tabTo(c.control);
                      // Home and Down select the second entry whatever was current before, and the
                      // key under test then has to open it. That entry is the desktop.
                      if (c.control == ControlId::Places) {
                          press(Qt::Key_Home);
                          press(Qt::Key_Down);
                      }
                      press(c.key);
                      // The assertion leaves only this lambda, not the whole test. After Cancel
                      // the dialog is gone, which is why Escape is sent only if there still is
                      // one.
                      ASSERT_EQ(dialog() != nullptr, c.isOpenAfterwards) << c.name;
                      if (c.control == ControlId::Places) {
                          EXPECT_EQ(QDir(shownFolder()).dirName().toStdString(), "Desktop");
                      }
                      if (c.control == ControlId::Encrypt) {
                          // The name is passed on without an extension, since encrypting happens
                          // before the document has been saved under a format.
                          EXPECT_EQ(qApp->property("KxDocPermissionCommand_OnlyAddPermissionName"), "Plan");
                      }
                      if (dialog())
                          press(Qt::Key_Escape);
                  }),
                  "")
            << c.name;
    }
    // A click on a button leaves the focus in the name field.
    EXPECT_EQ(save([&] {
                  // Starts one level down, so that Up leads back to the test's folder. The result
                  // "Plan.docx" shows that Return saved the document there and didn't press Up a
                  // second time.
                  dialog()->browseTo(DialogPlace(path("Plans")));
                  click(part(ControlId::Up));
                  press(Qt::Key_Return);
              }),
              "Plan.docx");
}

TEST_F(ConfirmingTest, ASelectedFolderIsOpened)
{
    // Type 0 is a dialog for saving and 1 one for opening. Confirm has to enter the folder in
    // both, and the empty result shows that it returned nothing.
    for (const int type : {0, 1}) {
        const auto steps = [&] {
            clickFile("Plans");
            click(part(ControlId::Confirm));
            EXPECT_EQ(shownFolder(), path("Plans"));
            press(Qt::Key_Escape);
        };
        EXPECT_EQ(type ? open(steps) : save(steps), "");
    }
    // If a name is typed after the folder was selected, the document is saved beside the folder.
    EXPECT_EQ(save([&] {
                  clickFile("Plans");
                  // The shortcut moves the focus to the name field. From then on the typed name
                  // counts and the folder that is still selected doesn't.
                  press(Qt::Key_N, Qt::AltModifier);
                  type("Other");
                  click(part(ControlId::Confirm));
              }),
              "Other.docx");
    // A selected volume is opened, also in a dialog for folders if volumes can't be chosen.
    const auto enterVolume = [&] {
        dialog()->browseTo(DialogPlace::computer());
        clickFile(files()->model()->index(0, 0).data().toString());
        click(part(ControlId::Confirm));
        EXPECT_EQ(shownFolder(), "/");
        press(Qt::Key_Escape);
    };
    EXPECT_EQ(save(enterVolume), "");
    // If another program removes the selected folder, nothing is saved beside it.
    EXPECT_EQ(save([&] {
                  clickFile("Plans");
                  EXPECT_TRUE(QDir(path("Plans")).removeRecursively());
                  // The view learns of the removal a little later. Confirming earlier would still
                  // find the folder selected and test something else.
                  EXPECT_TRUE(waitFor([this] { return dialog()->selectedPaths().isEmpty(); }));
                  then([this] { press(Qt::Key_Escape); });
                  click(part(ControlId::Confirm));
                  click(part(ControlId::Cancel));
              }),
              "");
    // Set last, because input is kept from one dialog to the next and would turn the dialogs for
    // saving above into ones for folders.
    input["IsOpenDirDialog"] = "1";
    EXPECT_EQ(open(enterVolume), "");
}

TEST_F(ConfirmingTest, ReturnInTheListSavesUnderTheTypedName)
{
    write("Plans/Aims.docx");
    write("Plans/Plan.docx");
    EXPECT_EQ(save([&] {
                  clickFile("Plans");
                  press(Qt::Key_Return);
                  placeOf("Aims.docx");
                  // When the question is closed, the list gives the focus to its first file.
                  then([this] { press(Qt::Key_Return); });
                  // The first Return asks whether to replace Plans/Plan.docx, and the queued one
                  // declines. The focus is then on "Aims.docx", yet the next Return must again ask
                  // about "Plan.docx", the name in the field.
                  press(Qt::Key_Return);
                  dialog()->activateWindow();
                  EXPECT_TRUE(waitFor([this] { return files()->hasFocus(); }));
                  then([this] {
                      const auto* const question = qobject_cast<NuvoContentDlg*>(front());
                      EXPECT_TRUE(question && question->getContent().startsWith("Plan.docx\n"));
                      // Left moves from the button that declines to the one that replaces, so this
                      // time the file is accepted.
                      press(Qt::Key_Left);
                      press(Qt::Key_Return);
                  });
                  press(Qt::Key_Return);
              }),
              "Plans/Plan.docx");
}

TEST_F(ConfirmingTest, ReturnOnAFolderOpensItAndKeepsTheName)
{
    // Both ways name the folder without a click: Shift+Tab goes from the name field back to the
    // list, and the second way types the folder's name into the field. Either way "Plan" must
    // still be the name when the folder is open.
    const std::function<void()> ways[] = {[this] { press(Qt::Key_Tab, Qt::ShiftModifier); }, // frames "Plans"
                                          [this] { type("Plans"); }};
    for (const auto& way : ways) {
        EXPECT_EQ(save([&] {
                      placeOf("Plans");
                      EXPECT_TRUE(waitFor(
                          [&] { return files()->model()->index(0, 0, files()->rootIndex()).data() == "Plans"; }));
                      way();
                      press(Qt::Key_Return);
                      EXPECT_EQ(shownFolder(), path("Plans"));
                      click(part(ControlId::Confirm));
                  }),
                  "Plans/Plan.docx");
    }
}

TEST_F(ConfirmingTest, WhatIsTypedAfterAClickOnAFolderOrPlaceIsTheName)
{
    write("Plans/Aims.docx");
    EXPECT_EQ(save([&] {
                  // A double click opens the folder and leaves the mouse over the list. If the
                  // list received the letters, "aim" would select "Aims.docx" instead of becoming
                  // the name.
                  clickFile("Plans", true);
                  type("aim");
                  press(Qt::Key_Return);
              }),
              "Plans/aim.docx");
    EXPECT_EQ(save([&] {
                  clickFile("Letter.docx");
                  auto* const places = part<QAbstractItemView>(ControlId::Places);
                  // Clicks the middle of the second place, in the coordinates of the list's
                  // viewport. The focus must go to the name field, so that the next keys don't
                  // search the list.
                  click(places->viewport(), places->visualRect(places->model()->index(1, 0)).center());
                  EXPECT_TRUE(part(ControlId::FileName)->isAncestorOf(QApplication::focusWidget()));
                  press(Qt::Key_Escape);
              }),
              "");
}

TEST_F(ConfirmingTest, WhatIsTypedAfterAChoiceWithTheMouseIsTheName)
{
    write("Plans/Aims.docx");
    EXPECT_EQ(save([&] {
                  clickFile("Plans");
                  click(part(ControlId::Confirm));
                  type("aim");
                  press(Qt::Key_Return);
              }),
              "Plans/aim.docx");
    const QPair<int, QString> lists[] = {{ControlId::Location, QDir(folder.path()).dirName()},
                                         {ControlId::FileType, "Documents"}};
    for (const auto& [list, choice] : lists) {
        // The names are captured as copies because C++17 doesn't let a lambda capture structured
        // bindings directly.
        EXPECT_EQ(save([&, list = list, choice = choice] {
                      // For the list of folders the dialog starts in "Plans", so that the choice
                      // leads back up. Both rounds therefore end in the test's folder and expect
                      // the same "to do.docx".
                      dialog()->browseTo(DialogPlace(path(list == ControlId::Location ? "Plans" : "")));
                      click(part(list));
                      choose(choice);
                      // Both lists have entries that begin with these letters.
                      type("to do");
                      press(Qt::Key_Return);
                  }),
                  "to do.docx")
            << list;
    }
    // A name that the user has begun to type continues.
    EXPECT_EQ(save([&] {
                  type("to do");
                  click(part(ControlId::FileType));
                  choose("Texts");
                  // The choice gives the focus back without selecting the text. Otherwise " now"
                  // would replace "to do" instead of continuing it. The extension follows the new
                  // file type.
                  type(" now");
                  press(Qt::Key_Return);
              }),
              "to do now.txt");
}

TEST_F(ConfirmingTest, AClickBesideTheSuggestedNamesIsntLost)
{
    EXPECT_EQ(save([&] {
                  placeOf("Letter.docx");
                  type("Lett");
                  // The list of suggestions is a popup, and a click outside a popup normally just
                  // closes it. Here the same click must also press the button, and the name stays
                  // as typed, not completed to "Letter".
                  EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
                  click(part(ControlId::Confirm));
                  EXPECT_TRUE(waitFor([this] { return !dialog(); }));
              }),
              "Lett.docx");
    // The keys after a shortcut are for its field.
    EXPECT_EQ(save([&] {
                  placeOf("Letter.docx");
                  type("Lett");
                  EXPECT_TRUE(waitFor([] { return QApplication::activePopupWidget() != nullptr; }));
                  // The shortcut must close the suggestions and reach the list of file types. Down
                  // then selects the next type, so the extension becomes ".txt" and the name is
                  // still "Lett".
                  press(Qt::Key_T, Qt::AltModifier);
                  press(Qt::Key_Down);
                  press(Qt::Key_Return);
              }),
              "Lett.txt");
}

TEST_F(ConfirmingTest, AnExportedDocumentDoesntReplaceTheOpenOne)
{
    // The suggested name is the open document with its full path. Its extension has to be replaced
    // and not just kept or extended, so the result is "Letter.pdf" beside the original.
    input["InitialName"] = path("Letter.docx");
    input["allFilter"] = "PDF files|*.pdf";
    input["DefaultExt"] = "pdf";
    EXPECT_EQ(save([&] { press(Qt::Key_Return); }), "Letter.pdf");
}

TEST_F(ConfirmingTest, AnExistingFileIsReplacedUnderItsOwnName)
{
    write("config.yaml");
    // The chosen file type has another extension than the file that is clicked. An existing file
    // keeps its full name, so no second extension is added to "config.yaml".
    input["DefaultFilterIndex"] = "3";
    EXPECT_EQ(save([&] {
                  clickFile("config.yaml");
                  then([this] {
                      press(Qt::Key_Left);
                      press(Qt::Key_Return);
                  });
                  click(part(ControlId::Confirm));
              }),
              "config.yaml");
}

TEST_F(ConfirmingTest, SaveInNamesTheFolderThatIsShownWhenAnotherOneCannotBeOpened)
{
    save([&] {
        dialog()->browseTo(DialogPlace(path("Plans/Old")));
        auto* const location = part<KFolderSelCombo>(ControlId::Location);
        // Another program renames the parent folder.
        click(location);
        EXPECT_TRUE(QFile::rename(path("Plans"), path("Aims")));
        then([&] { press(Qt::Key_Return); });
        choose("Plans");
        EXPECT_EQ(location->currentText(), "Old");
        dialog()->cancel();
    });
}

TEST_F(ConfirmingTest, SavingOpensANewFolderWithTheNameBeingTyped)
{
    EXPECT_EQ(save([&] {
                  placeOf("Plans");
                  click(part(ControlId::NewFolder));
                  // The new folder's name is edited inside the list, so the focus is in a child of
                  // it. The first Confirm has to finish this editing and enter the folder, and
                  // only the second one saves.
                  EXPECT_TRUE(waitFor([this] { return files()->isAncestorOf(QApplication::focusWidget()); }));
                  type("Offers");
                  click(part(ControlId::Confirm));
                  EXPECT_EQ(shownFolder(), path("Offers"));
                  click(part(ControlId::Confirm));
              }),
              "Offers/Plan.docx");
}

TEST_F(ConfirmingTest, ChosenFilesAreOpenedAndLongNamesRefused)
{
    write("a \"quoted\" name.txt");
    input["AllowMultiSel"] = "1";
    EXPECT_EQ(open([&] {
                  // Quotes also separate the names when several files are shown in the field, so a
                  // name that contains them must not be split.
                  clickFile("a \"quoted\" name.txt");
                  clickFile("Notes.txt", false, Qt::ControlModifier);
                  click(part(ControlId::Confirm));
              }),
              "a \"quoted\" name.txt|Notes.txt");
    // The field for the names is too short for these.
    const QString longName(200, 'x');
    for (int number = 100; number < 300; ++number)
        write(QString("Plans/%1 %2.txt").arg(longName).arg(number));
    EXPECT_EQ(QString::fromStdString(open([&] {
                  dialog()->browseTo(DialogPlace(path("Plans")));
                  // Large folders are listed in steps. This one also contains a folder.
                  EXPECT_TRUE(waitFor(
                      [this] { return files()->model()->rowCount(files()->rootIndex()) == 201; }, 20000));
                  clickFile(longName + " 100.txt");
                  // Selects the folder along with the files, but it isn't returned: 199 separators
                  // stand for 200 names.
                  press(Qt::Key_A, Qt::ControlModifier);
                  click(part(ControlId::Confirm));
              })).count('|'),
              199);
    EXPECT_EQ(open([&] {
                  clickFile("Letter.docx");
                  clickFile("Notes.txt", false, Qt::ControlModifier);
                  // A second click with Ctrl takes the file out of the selection again, so Return
                  // opens just the other one.
                  clickFile("Letter.docx", false, Qt::ControlModifier);
                  press(Qt::Key_Return);
              }),
              "Notes.txt");
    input["IsReturnCloudMetaData"] = "1";
    EXPECT_EQ(open([&] { clickFile("Notes.txt", true); }), "-1|-1");
    // With its extension, the name is one byte too long.
    input["InitialName"] = QString(251, 'x');
    // 251 letters and ".docx" make 256 bytes, while common file systems allow 255. The queued
    // Escape closes the message, and the last one closes the dialog, which is still open after the
    // refusal.
    EXPECT_EQ(save([&] {
                  then([&] { press(Qt::Key_Escape); });
                  press(Qt::Key_Return);
                  press(Qt::Key_Escape);
              }),
              "");
}

TEST_F(ConfirmingTest, APictureEffectIsReportedOnce)
{
    input["IsShowSetPicEffectBtn"] = "1";
    open([&] {
        clickFile("Letter.docx");
        click(part(ControlId::PictureEffect));
    });
    EXPECT_EQ(output.value("SetPicEffectTriggered"), "1");
    // The second dialog reuses the same output, so what the first one reported about the effect
    // has to be removed, or the caller would apply it again.
    EXPECT_EQ(open([&] { clickFile("Notes.txt", true); }), "Notes.txt");
    EXPECT_FALSE(output.contains("SetPicEffectTriggered") || output.contains("FilesOfSetPicEffect"));
}

TEST_F(ConfirmingTest, EncryptionIsOfferedOnlyWithAnEncryptedFormat)
{
    input["ShowSaveAccountEncryptDocCheck"] = "true";
    const auto isOffered = [&] {
        bool isThere = false;
        save([&] {
            // A control that isn't offered is a null pointer, which becomes false here.
            isThere = part(ControlId::AccountEncryption);
            press(Qt::Key_Escape);
        });
        return isThere;
    };
    EXPECT_FALSE(isOffered());
    // Appended to the other formats and kept for the next dialog, so the check without an
    // encrypted format has to come first.
    input["allFilter"] += "|VEK Online Security Document Format (*.docx)|*.docx";
    EXPECT_TRUE(isOffered());
}

TEST_F(ConfirmingTest, EncryptionChoosesItsFormatWhenFewAreOffered)
{
    FakeHost program;
    program.isSecuring = true;
    host = &program;
    input["ShowEncryptBtn"] = "1";
    input["ShowSaveAccountEncryptDocCheck"] = "true";
    input["SecurityFilters"] = "VEK Online Security Document Format|*.zdocx|With a password|*.pdocx";
    // Encrypt replaces the list of file types with the two from SecurityFilters. Ticking the box
    // then overrides the type chosen just before, so the document gets ".zdocx" and not ".pdocx".
    EXPECT_EQ(save([&] {
                  click(part(ControlId::Encrypt));
                  click(part(ControlId::FileType));
                  choose("With a password");
                  click(part(ControlId::AccountEncryption));
                  click(part(ControlId::Confirm));
              }),
              "Plan.zdocx");
    EXPECT_EQ(output["GetFileExtendSel"], "4");
}

} // namespace
