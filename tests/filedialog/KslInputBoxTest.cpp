/*
 * Runs a file dialog with simulated clicks and keys and checks what its caller gets back. A test
 * fills the map input and passes steps to open() or save(), which carry them out while the dialog
 * is up and return the chosen file, or an empty string if the dialog ends without returning one.
 * Further answers are then read from the map output. Input and stored settings last through a
 * test, so later calls build on earlier ones.
 */
#include "FileDialogTest.h"

#include "filedialog/controls/KImagePlayDlg.h"
#include "platform/krt/settings.h"
#include "support/ProductFile.h"
#include "support/SilentServer.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/windows/NuvoContentDlg.h"

namespace {

class KslInputBoxTest : public FileDialogTest
{
protected:
    // Returns the message that the dialog shows when the name is confirmed.
    std::string complaintAbout(int type, const QString& typed)
    {
        std::string text;
        // The steps for the message are handed over before Return is pressed, because a modal
        // message would hold up everything after that key. The first Escape closes the message;
        // the last one closes the dialog, which stays open after a refused name.
        const auto steps = [&] {
            then([&] {
                if (auto* const message = qobject_cast<NuvoContentDlg*>(front()))
                    text = message->getContent().remove(folder.path() + '/').toStdString();
                press(Qt::Key_Escape);
            });
            this->type(typed);
            press(Qt::Key_Return);
            press(Qt::Key_Escape);
        };
        // A type other than 0 means opening. Either way the result is empty, since the dialog is
        // cancelled in the end.
        EXPECT_EQ(type ? open(steps) : save(steps), "");
        return text;
    }
};

TEST_F(KslInputBoxTest, DoesNothingWithoutItsMaps)
{
    // Neither map is set. The call has to return by itself, since no step here would close a
    // dialog.
    KslInputBox box;
    EXPECT_TRUE(box.showModal(nullptr, 1).isEmpty());
}

TEST_F(KslInputBoxTest, ReturnsTypeAndFolderOfTheChoice)
{
    open([&] { clickFile("Letter.docx", true); });
    EXPECT_EQ(output.value("LastFolder"), folder.path());
    EXPECT_EQ(output.value("GetFileExtendSel"), "3");
    EXPECT_EQ(output.value("IsOpenDialogType"), "1");
    // Without "InitialDir", the next dialog starts there.
    input.remove("InitialDir");
    EXPECT_EQ(open([&] { clickFile("Letter.docx", true); }), "Letter.docx");

    input["IsShowPhonePicBtn"] = "1";
    EXPECT_EQ(open([&] { click(part(ControlId::PhonePictures)); }), "");
    EXPECT_EQ(output.value("PhonePicTriggered"), "1");

    input["IsShowSetPicEffectBtn"] = "1";
    // The button is disabled until a file is selected. It ends the dialog with an empty result and
    // puts the full path under a key of its own.
    EXPECT_EQ(open([&] {
                  EXPECT_FALSE(part(ControlId::PictureEffect)->isEnabled());
                  clickFile("Letter.docx");
                  click(part(ControlId::PictureEffect));
              }),
              "");
    EXPECT_EQ(output.value("FilesOfSetPicEffect"), path("Letter.docx"));
}

TEST_F(KslInputBoxTest, StoresWhereInTheCloudItStarts)
{
    input["recordPathId"] = "7@group@12";
    input["recordFolderName"] = "Plans";
    const auto storedId = [] { return krt::KVEKCloudSettings().value("Nse/VekLastRecordId").toString(); };
    open([&] { press(Qt::Key_Escape); });
    // Checked before CloudAsInitialDir is set, to show that the ID isn't stored without that
    // option.
    EXPECT_EQ(storedId(), "");
    input["CloudAsInitialDir"] = "1";
    open([&] { press(Qt::Key_Escape); });
    EXPECT_EQ(storedId(), "7@group@12");
    EXPECT_EQ(krt::KVEKCloudSettings().value("Nse/VekLastRecordName"), "Plans");
}

TEST_F(KslInputBoxTest, OpensTheFileThatIsClickedWhateverWasTyped)
{
    EXPECT_EQ(open([&] {
                  clickFile("Letter.docx");
                  part<NuvoLineEditor>(ControlId::FileName)->setText("Notes.txt");
                  clickFile("Letter.docx", true);
              }),
              "Letter.docx");
}

TEST_F(KslInputBoxTest, ReturnsTheOptionsOfSaving)
{
    input["OpenSavedFileText"] = "Open it";
    input["IsDefaultOpenSaved"] = "1";
    input["MaintainCmptInit"] = "0";
    input["MaintainCmptOptionText"] = "Older programs read it";
    input["InitialName"] = "New";
    // OpenSaved starts checked and one click clears it, hence "0" below. The other box starts
    // clear, is checked here and loses its check when the type changes.
    EXPECT_EQ(save([&] {
                  click(part(ControlId::OpenSaved));
                  click(part(ControlId::MaintainCompatibility));
                  EXPECT_TRUE(part(ControlId::MaintainCompatibility)->isVisible());
                  // With the focus in the box, Down moves from the first type to the second. That
                  // gives the index "2" and turns New into New.txt.
                  part<NuvoComboBox>(ControlId::FileType)->setFocus();
                  press(Qt::Key_Down);
                  // Other formats have no variant for older programs.
                  EXPECT_FALSE(part(ControlId::MaintainCompatibility)->isVisible());
                  press(Qt::Key_Return);
              }),
              "New.txt");
    EXPECT_EQ(output.value("IsOpenSavedFile"), "0");
    // Choosing another format resets the box to the program's value.
    EXPECT_EQ(output.value("IsMaintainCompatibility"), "0");
    EXPECT_EQ(output.value("GetFileExtendSel"), "2");
    EXPECT_EQ(output.value("IsFileNameHasQuotes"), "0");
    // A name in quotation marks stays as it is.
    EXPECT_EQ(save([&] {
                  // The quotation marks are removed from the result, but no suffix is added. The
                  // type isn't changed this time, so the click on the compatibility box lasts.
                  type("\"New\"");
                  click(part(ControlId::MaintainCompatibility));
                  press(Qt::Key_Return);
              }),
              "New");
    EXPECT_EQ(output.value("IsMaintainCompatibility"), "1");
    EXPECT_EQ(output.value("IsFileNameHasQuotes"), "1");
}

TEST_F(KslInputBoxTest, EncryptionChoosesItsFormatAndRestoresTheFormerOne)
{
    input["ShowSaveAccountEncryptDocCheck"] = "true";
    const QString secure = "VEK Online Security Document Format (*.docx)";
    input["allFilter"] += '|' + secure + "|*.docx";
    save([&] {
        auto* const type = part<NuvoComboBox>(ControlId::FileType);
        type->setCurrentIndex(1); // the first one would also come back if none were remembered
        const QString before = type->currentText();
        // If the secured type were chosen already, the checks below would pass without any switch.
        ASSERT_NE(before, secure);
        click(part(ControlId::AccountEncryption));
        EXPECT_EQ(type->currentText(), secure);
        click(part(ControlId::AccountEncryption));
        EXPECT_EQ(type->currentText(), before);
        press(Qt::Key_Escape);
    });
}

TEST_F(KslInputBoxTest, FollowsLinksToFilesUnlessToldOtherwise)
{
    ASSERT_TRUE(QFile::link(path("Letter.docx"), path("Link.docx")));
    const auto steps = [&] { clickFile("Link.docx", true); };
    EXPECT_EQ(open(steps), "Letter.docx");
    input["DereferenceLinks"] = "0";
    EXPECT_EQ(open(steps), "Link.docx");
}

// Writes the product file before the program reads it.
struct ShellProduct
{
    ShellProduct()
    {
        support::writeProductFile(
            "[Support]\nFusionSaveLogic=true\n[Value/FileDialogEx]\nadjustLayout=false\n");
    }
};
// Bases are constructed in the order in which they are listed. ShellProduct has to stay first, or
// the fixture would be set up before the product file is written.
class ShellDialogTest : private ShellProduct, public FileDialogTest
{};

TEST_F(ShellDialogTest, OffersTheCallersFolderWhenItStartsElsewhere)
{
    krt::KCommonSettings().setValue("FileDialog/FusionLastSaveFolder", path("Plans"));
    isInShell = true;
    input["isSaveAs"] = "1";
    input["InitialName"] = "New";
    // The dialog starts in the stored folder Plans. This save ends there too, so the second one
    // starts there without storing the value again.
    EXPECT_EQ(save([&] { press(Qt::Key_Return); }), "Plans/New.docx");
    EXPECT_EQ(save([&] {
                  click(part(ControlId::CallersFolder));
                  press(Qt::Key_Return);
              }),
              "New.docx");
}

TEST_F(ShellDialogTest, WaitsForTheSleepingDiskOfTheLastDocument)
{
    support::SilentServer disk;
    if (!disk.isMounted)
        GTEST_SKIP() << "only root can mount a server that never answers";
    const QString last = disk.folder();
    krt::KCommonSettings().setValue("FileDialog/FusionLastSaveFolder", last);
    isInShell = true;
    input["InitialName"] = "New";
    EXPECT_EQ(save([&] {
                  // This button gives up waiting for the disk, and the file is saved in the
                  // caller's folder instead.
                  click(dialog()->findChild<KImagePlayDlg*>()->findChild<QAbstractButton*>());
                  press(Qt::Key_Return);
              }),
              "New.docx");
    // Stored again, because the save above ended in another folder and may have replaced the
    // value.
    krt::KCommonSettings().setValue("FileDialog/FusionLastSaveFolder", last);
    EXPECT_EQ(save([&] {
                  disk.wake();
                  // Return has to wait until the dialog has moved to the folder. The expected path
                  // is absolute because the disk lies outside the test folder.
                  EXPECT_TRUE(waitFor([&] { return dialog()->currentPlace() == DialogPlace(last); }));
                  press(Qt::Key_Return);
              }),
              (last + "/New.docx").toStdString());
    // If the disk no longer has the folder, that doesn't end the user's search.
    disk.sleep();
    krt::KCommonSettings().setValue("FileDialog/FusionLastSaveFolder", last + "/Removed");
    save([&] {
        dialog()->addPage(DialogPage::Search, new QWidget);
        dialog()->switchPage(DialogPage::Search);
        QTimer message;
        // While waitFor runs, the timer closes a window that covers the dialog, such as a message
        // about the folder. It has to start before the disk wakes, or such a message could block
        // the steps.
        QObject::connect(&message, &QTimer::timeout, [&] {
            if (front() != dialog())
                press(Qt::Key_Escape);
        });
        message.start(10);
        disk.wake();
        EXPECT_TRUE(waitFor([&] { return dialog()->currentPlace().path() == folder.path(); }));
        EXPECT_EQ(dialog()->currentPageKind(), DialogPage::Search);
        dialog()->cancel();
    });
}

TEST_F(KslInputBoxTest, SaysWhyAChoiceIsRefused)
{
    EXPECT_EQ(complaintAbout(1, "Missing.docx"), "Missing.docx\nThis file doesn't exist. Check its name.");
    EXPECT_EQ(complaintAbout(1, "http://example.org/a.docx"),
              "http://example.org/a.docx\nThis file doesn't exist. Check its name.");
    // When the folder in a typed path is missing, the message names that folder and not the file.
    EXPECT_EQ(complaintAbout(0, "Nowhere/New.docx"), "Nowhere\nThis folder doesn't exist.");
}

} // namespace
