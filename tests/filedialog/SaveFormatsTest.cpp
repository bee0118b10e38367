/*
 * Checks which formats the dialog offers and suggests, and how the name follows them. Options and
 * a request go into prepare(); after that, a FakeFace holds the types, the chosen index and the
 * name that a window would show, so that the tests can read what the dialog changes. The product
 * file is written before a dialog is created. Several tests go on with the same dialog, so their
 * steps depend on the state left by earlier ones.
 */
#include "filedialog/SaveFormats.h"
#include "FakeFace.h"
#include "filedialog/DialogCloud.h"
#include "support/ProductFile.h"

#include "gtest/gtest.h"

#include <QCoreApplication>
#include <QDir>

namespace {

constexpr char filters[] = "Writer (*.vek)|*.vek|Document (*.docx)|*.docx|Official (*.uot)|*.uot";

class SaveFormatsTest : public ::testing::Test
{
protected:
    SaveFormatsTest() { support::writeProductFile("[Support]\nCheckExtData=true\nVEKUof=true\n"); }

    // Returns the filter and the name that the dialog suggests.
    std::pair<int, QString> suggestionFor(const QString& name, int objects, const QString& programFormat = {})
    {
        KFileDialogEx dialog;
        dialog.options().appName = "vek";
        dialog.options().appDefExt = programFormat;
        dialog.options().extObjects = objects;
        FileDialogRequest request;
        request.isOpenDialog = false;
        request.filters = filters;
        request.fileName = name;
        request.defaultExtension = "vek";
        dialog.prepare(request);
        return {dialog.requestedFilterIndex(), dialog.initialName()};
    }
};

} // namespace

TEST_F(SaveFormatsTest, SuggestsAFormatThatKeepsEverything)
{
    EXPECT_EQ(suggestionFor("Plan.vek", 0), std::make_pair(1, QString("Plan.vek")));
    EXPECT_EQ(suggestionFor("Plan.vek", 2), std::make_pair(2, QString("Plan.docx")));
    // The .0 isn't taken for a suffix, so .docx is added. In Plan.vek, the known suffix is
    // replaced instead.
    EXPECT_EQ(suggestionFor("Plan 2.0", 2), std::make_pair(2, QString("Plan 2.0.docx")));
    EXPECT_EQ(suggestionFor("Plan.vek", 2, "UOF30"), std::make_pair(3, QString("Plan.uot")));
}

TEST_F(SaveFormatsTest, KnowsWhichTypesKeepExtensionData)
{
    EXPECT_TRUE(SaveFormats::keepsExtensionData("Document (*.docx)", "vek"));
    EXPECT_TRUE(SaveFormats::keepsExtensionData("Official (*.uot)", "vek"));
    EXPECT_FALSE(SaveFormats::keepsExtensionData("Text (*.txt)", "vek"));
    EXPECT_FALSE(SaveFormats::keepsExtensionData("Official (*.uos)", "plix")); // not switched on
    // For this program any description counts, while the one below gets no even for .docx.
    EXPECT_TRUE(SaveFormats::keepsExtensionData("Anything", "vorn"));
    EXPECT_FALSE(SaveFormats::keepsExtensionData("Document (*.docx)", "notes"));
}

TEST_F(SaveFormatsTest, KnowsTemplatesOfTheProgram)
{
    KFileDialogEx dialog;
    dialog.options().appName = "Vek";
    // Neither the case of the suffix nor that of the program's name matters. A template of another
    // program, such as .xltx, doesn't count.
    EXPECT_TRUE(SaveFormats(dialog).isTemplateFileName("Letter.DOTX"));
    EXPECT_FALSE(SaveFormats(dialog).isTemplateFileName("Letter.docx"));
    EXPECT_FALSE(SaveFormats(dialog).isTemplateFileName("Table.xltx"));
    dialog.options().appName = "pdf";
    EXPECT_FALSE(SaveFormats(dialog).isTemplateFileName("Letter.dotx"));
}

TEST(TeamFormatsTest, OffersOnlyFormatsThatTheTeamAllows)
{
    support::writeProductFile("[Support]\nEnableSupportTeamSecurity=true\n");
    FakeHost host;
    KFileDialogEx dialog;
    dialog.options().host = &host;
    FileDialogRequest request;
    request.isOpenDialog = false;
    const QString secured = "VEK Online Security Document Format (*.docx)|*.docx";
    // The parentheses matter: they make a QString first. Without them, the array and the character
    // would be added as a pointer and a number.
    request.filters = filters + ('|' + secured);
    dialog.prepare(request);
    FakeFace face(dialog);
    face.types = request.filters;
    face.typeIndex = 1;
    face.name = "Plan.vek";
    EXPECT_EQ(dialog.cloud().onTeamFolderEntered("7@3@0"), 0);
    EXPECT_EQ(face.types, secured);
    EXPECT_EQ(face.name, "Plan.docx");
    // An ID without its further parts is refused with -1 and changes nothing, so the types of team
    // 7 stay.
    EXPECT_EQ(dialog.cloud().onTeamFolderEntered("7"), -1);
    EXPECT_EQ(face.types, secured);
    EXPECT_EQ(dialog.cloud().onTeamFolderEntered("8@3@0"), 0);
    // The other team sets no limit, so the full list returns together with the type that was
    // chosen before.
    EXPECT_EQ(face.types, request.filters);
    EXPECT_EQ(face.typeIndex, 1);

    // A folder of this machine belongs to no team.
    EXPECT_EQ(dialog.cloud().onTeamFolderEntered("7@3@0"), 0);
    EXPECT_EQ(face.types, secured);
    face.browseTo(DialogPlace(QDir::tempPath()));
    EXPECT_EQ(face.types, request.filters);

    // A second click on the place doesn't leave the team whose folder is open.
    dialog.options().showCloudTab = true;
    dialog.onNavItemActivated(NavigationId::PersonalCloud);
    dialog.cloud().onTeamFolderEntered("7@3@0");
    dialog.onNavItemActivated(NavigationId::PersonalCloud);
    EXPECT_EQ(face.types, secured);
    // Going to another place does leave the team, which ends its limit.
    dialog.onNavItemActivated(NavigationId::Computer);
    EXPECT_EQ(face.types, request.filters);
}

TEST(EncryptCommandTest, ClosesTheDialogForAProgramThatSavesByItself)
{
    // Qt keeps a reference to this number, so it has to live as long as the application object.
    int count = 0;
    const QCoreApplication program(count, nullptr);
    FakeHost host;
    KFileDialogEx dialog;
    dialog.options().host = &host;
    FileDialogRequest request;
    request.isOpenDialog = false;
    request.filters = filters;
    request.initialDir = "/tmp";
    dialog.prepare(request);
    FakeFace face(dialog);
    face.name = "Plan.vek";
    dialog.onEncryptCommand();
    // The host neither secures nor encrypts yet, so the dialog just closes and leaves nothing for
    // the caller to save.
    EXPECT_EQ(face.result, -1);
    EXPECT_FALSE(dialog.results().needCacheStateInfo);

    // The program can limit the types to those of encrypted documents.
    dialog.options().securityFilters = "Secured|*.docx|Secured text|*.txt";
    dialog.prepare(request);
    host.isSecuring = true;
    dialog.onEncryptCommand();
    EXPECT_EQ(face.types, dialog.options().securityFilters);
    // The count goes on after the three ordinary types, so the first secured one is 4. Its pattern
    // also gives the name the suffix .docx.
    EXPECT_EQ(dialog.chosenFilterIndex(), 4);
    EXPECT_EQ(face.name, "Plan.docx");
    face.name = "Plan.vek";

    host.isEncrypting = true;
    dialog.onEncryptCommand();
    EXPECT_EQ(face.result, 0);
    EXPECT_TRUE(dialog.results().needCacheStateInfo);
    // No folder is selected, so the path is made of the initial folder and the name.
    EXPECT_EQ(dialog.results().cachedFilePathName, "/tmp/Plan.vek");
    face.selectedFolder = "/tmp/Plans";
    dialog.onEncryptCommand();
    // A selected folder goes before the initial one. The name wasn't set again between the two
    // commands, so the change to .docx is the dialog's own.
    EXPECT_EQ(dialog.results().cachedFilePathName, "/tmp/Plans/Plan.docx");
    face.name = "~/Plan.docx";
    dialog.onEncryptCommand();
    // A name that starts with ~/ leads to the home folder, although /tmp/Plans is still selected.
    EXPECT_EQ(dialog.results().cachedFilePathName, QDir::homePath() + "/Plan.docx");
}
