/*
 * Checks the decisions of the dialog without its window: a FakeFace takes the window's place,
 * holds the name, page and place that a user would have set, and records messages and the result.
 * A test prepares the dialog with a request, sets the face and calls onOkCommand() or
 * acceptChoice(). onOkCommand() returns true if it has dealt with the command, be it by a refusal
 * or by an accepted file, and false if the choice may take its usual way. A result of -1 on the
 * face means that nothing has been accepted, and 0 that something has.
 */
#include "FakeFace.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "platform/krt/settings.h"
#include "services/cloud/messages/CloudMessages.h"
#include "support/Files.h"
#include "support/ProductFile.h"

#include "gtest/gtest.h"

#include <QDateTime>
#include <QDir>
#include <QStandardPaths>
#include <QTemporaryDir>

namespace {

class DialogRulesTest : public ::testing::Test
{
protected:
    // The order matters: the dialog has to be prepared before the face is made for it, and the
    // face has to exist before it can browse.
    void open(FileDialogRequest request)
    {
        dialog.prepare(request);
        face = std::make_unique<FakeFace>(dialog);
        face->browseTo(DialogPlace(folder.path()));
    }
    void openForSaving()
    {
        FileDialogRequest request;
        request.isOpenDialog = false;
        open(request);
    }
    QString makeFile(const QString& name) { return support::writeFile(folder.filePath(name), ""); }

    QTemporaryDir folder;
    KFileDialogEx dialog;
    // Declared after the dialog to which it refers, so it is destroyed first.
    std::unique_ptr<FakeFace> face;
};

} // namespace

TEST_F(DialogRulesTest, RefusesNamesThatAreOnlyAnExtension)
{
    openForSaving();
    const QString hidden = folder.filePath(".notes");
    // As a folder, .notes is a valid name to enter, although it looks like a mere extension. The
    // same text without such a folder would be refused.
    QDir().mkdir(hidden);
    for (const char* const name : {".docx", "Plans/.docx"}) {
        face->name = name;
        EXPECT_TRUE(dialog.onOkCommand()) << name;
    }
    EXPECT_EQ(face->messages.size(), 2);
    for (const QString& name : {QString("Plan"), QString("Plan.docx"), hidden, hidden + "/Plan"}) {
        face->name = name;
        EXPECT_FALSE(dialog.onOkCommand()) << qPrintable(name);
    }
}

TEST_F(DialogRulesTest, RefusesNamesThatLeadToNoFolder)
{
    const QString before = QDir::currentPath();
    // Makes Here.docx reachable by its bare name. A dialog that resolved names against the working
    // directory would find it even while the list of volumes is shown.
    QDir::setCurrent(folder.path());
    makeFile("Here.docx");
    openForSaving();
    for (const char* const name : {"Missing/", "\"One\" \"Two\""}) {
        face->name = name;
        dialog.acceptChoice();
    }
    // The list of volumes isn't a folder.
    face->place = DialogPlace::computer();
    for (const char* const name : {"Plan", "Here.docx", "\"Plan\""}) {
        face->name = name;
        dialog.acceptChoice();
    }
    // Two names are refused in the folder and three in the list of volumes, with one message each.
    EXPECT_EQ(face->messages.size(), 5);
    EXPECT_EQ(face->result, -1);
    EXPECT_TRUE(dialog.chosenPaths().isEmpty());
    // The working directory belongs to the whole process, so later tests would otherwise start in
    // a folder that is deleted with this test.
    QDir::setCurrent(before);
}

// Without the cloud drive, the suite's own page doesn't show companies.
TEST_F(DialogRulesTest, SavesACompanysDocumentBesideItselfIfTheCompanyCantBeOpened)
{
    dialog.options().showCloudTab = true;
    FileDialogRequest request;
    request.isOpenDialog = false;
    // The document is in Plans, one level below the folder that is shown. The expectations at the
    // end depend on this difference.
    request.originalFullName = makeFile("Plans/Plan.docx");
    open(request);
    vek::zarn::GetCompanyInfoListResult companies;
    companies.companies.emplace_back();
    companies.companies.back().id = "34";
    // Calls the slot by its name, as if the server had answered. The names of the types have to
    // match its signature: otherwise Qt only prints a warning and the answer never arrives.
    QMetaObject::invokeMethod(&dialog.cloud(), "onGetCompanyInfoList", Q_ARG(bool, true), Q_ARG(QString, {}),
                              Q_ARG(vek::zarn::GetCompanyInfoListResult, companies));
    vek::zarn::GetSpreadControlResult rule;
    rule.companies.emplace_back();
    rule.companies.back().companyId = "34";
    // Switches the rule on for the company 34, the same id as in the list above.
    rule.companies.back().isOn = true;
    QMetaObject::invokeMethod(&dialog.cloud(), "onGetSpreadControl", Q_ARG(bool, true), Q_ARG(QString, {}),
                              Q_ARG(vek::zarn::GetSpreadControlResult, rule));
    EXPECT_EQ(face->lockedId, NavigationId::None);
    EXPECT_EQ(face->page, DialogPage::Files);
    // Beside the original, saving may go on. One level higher it is refused, and allowsSaving()
    // gives the same answer for the full path.
    face->name = "Plans/Plan 2.docx";
    EXPECT_FALSE(dialog.onOkCommand());
    face->name = "Plan 2.docx";
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_FALSE(dialog.allowsSaving(folder.filePath("Plan 2.docx")));
}

TEST_F(DialogRulesTest, StartsWhereTheLastDocumentWasSaved)
{
    support::writeProductFile("[Support]\nFusionSaveLogic=true\n[Value/FileDialogEx]\nadjustLayout=false\n");
    dialog.options().quillMode = true;
    const QString last = folder.filePath("Last");
    ASSERT_TRUE(QDir().mkdir(last));
    openForSaving();
    // Nothing has been saved yet, so the folder of the request is kept.
    EXPECT_EQ(face->place, DialogPlace(folder.path()));
    EXPECT_TRUE(DialogRecords(dialog).saveLastSaveFolder(last, {last + "/Plan.docx"}));

    KFileDialogEx next;
    next.options().quillMode = true;
    FileDialogRequest request;
    request.isOpenDialog = false;
    next.prepare(request);
    FakeFace nextFace(next);
    // Asks for the same folder as the first dialog, but the recorded one takes its place.
    nextFace.browseTo(DialogPlace(folder.path()));
    EXPECT_EQ(nextFace.place, DialogPlace(last));
}

TEST_F(DialogRulesTest, StartsInAStandardFolderIfTheInitialOneIsMissing)
{
    FileDialogRequest request;
    request.initialDir = folder.filePath("Gone");
    // writableLocation() only names a folder and doesn't create it, so it is made first. Otherwise
    // the dialog might find this standard folder missing too.
    const auto startIn = [&](QStandardPaths::StandardLocation location) {
        const QString standard = QStandardPaths::writableLocation(location);
        EXPECT_TRUE(QDir().mkpath(standard));
        dialog.prepare(request);
        return dialog.initialPlace() == DialogPlace(standard);
    };
    EXPECT_TRUE(startIn(QStandardPaths::DocumentsLocation));
    dialog.options().supportLastRecord = true;
    EXPECT_TRUE(startIn(QStandardPaths::DesktopLocation));
}

TEST_F(DialogRulesTest, MarksThePlaceToWhichTheFolderBelongs)
{
    open({});
    EXPECT_EQ(face->navigationId, NavigationId::Computer);
    for (const NavigationEntry& entry : dialog.buildNavigationList()) {
        // Other entries, such as separators, have no folder to which one could browse.
        if (entry.location.kind() == DialogPlace::Folder) {
            face->browseTo(entry.location);
            EXPECT_EQ(face->navigationId, entry.id);
        }
    }
}

TEST_F(DialogRulesTest, IgnoresHiddenFilesWhileTheCloudPageIsShown)
{
    open({});
    face->page = DialogPage::Cloud;
    face->navigationId = NavigationId::PersonalCloud;
    // The folder behind the page mustn't take the mark away from the cloud.
    dialog.syncNavigationToFolder(false);
    EXPECT_EQ(face->navigationId, NavigationId::PersonalCloud);
    // Files behind the page can't be chosen.
    makeFile("Here.docx");
    face->name = "Here.docx";
    dialog.acceptChoice();
    EXPECT_EQ(face->result, -1);
    EXPECT_TRUE(face->messages.isEmpty());
}

TEST_F(DialogRulesTest, RenewsTheNoticeAfterASearch)
{
    open({});
    dialog.showSearchPage();
    const int updates = face->noticeUpdates;
    dialog.relayoutWithSavedPage();
    // Only an increase is expected, as the layout may renew the notice more than once.
    EXPECT_GT(face->noticeUpdates, updates);
}

TEST_F(DialogRulesTest, StartsAtThePlaceThatIsChosenMost)
{
    Control control;
    dialog.options().pluginControl = &control;
    dialog.options().showCloudTab = true;
    krt::KCommonSettings settings;
    // Writes a record that was begun the given number of days ago: the start in seconds, followed
    // by the chosen ids, each after a colon.
    const auto startFor = [&](int days, const QString& chosen) {
        const qint64 start = QDateTime::currentDateTime().addDays(-days).toSecsSinceEpoch();
        settings.setValue("FileDialog/RecordLastSelect", QString::number(start) + chosen);
        dialog.prepare({});
        return DialogRecords(dialog).lastRecordItem();
    };
    // Both ids occur twice, and 8005, which was chosen last, wins. In the next record, 8003 leads
    // by two to one.
    EXPECT_EQ(startFor(1, ":8003:8005:8003:8005"), NavigationId::Documents);
    EXPECT_EQ(startFor(1, ":8003:8005:8003"), NavigationId::Recent);
    // After 8 days the record has expired: its choices no longer count, and its text is cleared.
    EXPECT_EQ(startFor(8, ":8003:8005:8003"), NavigationId::PersonalCloud);
    EXPECT_EQ(settings.value("FileDialog/RecordLastSelect").toString(), QString());

    startFor(1, ":8003:8005:8006");
    settings.setValue("FileDialog/RecordSelectMax", 3);
    face = std::make_unique<FakeFace>(dialog);
    face->navigationId = NavigationId::Desktop;
    DialogRecords(dialog).saveRecordSettings();
    // With a limit of 3, the new choice 8004 pushes out the oldest one, 8003. section() skips the
    // start time.
    EXPECT_EQ(settings.value("FileDialog/RecordLastSelect").toString().section(':', 1), "8005:8006:8004");
}

TEST_F(DialogRulesTest, OpensRecentFilesWhereverTheyAre)
{
    Chosen recent;
    open({});
    dialog.setRecentChoices(&recent);
    face->place = DialogPlace::recent();

    // The choice is changed step by step, so values such as the cloud id 12 and the group 7 stay
    // set for the later steps.
    recent.choice.localPath = makeFile("Plan.docx");
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_EQ(dialog.chosenPaths().value(0), recent.choice.localPath);
    EXPECT_EQ(face->result, 0);

    // The local file is missing, but the cloud id allows a download instead.
    recent.choice.localPath = folder.filePath("Gone.docx");
    recent.choice.cloudFileId = "12";
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_EQ(recent.downloads, 1);

    // Special characters in a name must not change the page's address.
    recent.choice.localPath.clear();
    recent.choice.groupId = "7";
    recent.choice.type = "vekboard";
    // The & and = have to be escaped, or the name would add a second fileId. The {groupid} isn't a
    // placeholder here: it stays as it is, and 7 appears only as the value of groupId.
    face->name = recent.name = "A&fileId={groupid}";
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_EQ(dialog.chosenPaths().last(), "plugin://pageZavivoVir?action=CloudFileOpen&from=OpenFileDialog"
                                           "&fileName=A%26fileId%3D{groupid}&fileId=12&groupId=7");

    recent.choice.type = "vekbase";
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_TRUE(dialog.results().openRecentQuibor);
    // A type without a rule of its own is left to the recent files to open, which the counter
    // shows.
    recent.choice.type = "unheard of";
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_EQ(recent.openings, 1);

    // A typed path takes precedence over the selected recent file and goes the usual way.
    face->name = "/etc/hosts";
    EXPECT_FALSE(dialog.onOkCommand());
}

TEST_F(DialogRulesTest, AsksBeforeARecentFileIsReplaced)
{
    Chosen recent;
    openForSaving();
    dialog.setRecentChoices(&recent);
    face->place = DialogPlace::recent();
    recent.choice.localPath = makeFile("Plan.docx");
    recent.choice.cloudFileId = "12";
    // The refusal comes first, because an accepted choice would leave its path and the result 0
    // behind.
    for (const bool isAgreed : {false, true}) {
        face->isAgreed = isAgreed;
        EXPECT_TRUE(dialog.onOkCommand());
        EXPECT_EQ(face->messages.size(), 1);
        EXPECT_EQ(dialog.chosenPaths(), isAgreed ? QStringList(recent.choice.localPath) : QStringList());
        EXPECT_EQ(face->result, isAgreed ? 0 : -1);
        EXPECT_EQ(dialog.results().cloudFileId, isAgreed ? "12" : "");
        face->messages.clear();
    }
}

TEST_F(DialogRulesTest, AsksTheCallerAboutMissingRecentFiles)
{
    Chosen recent;
    int wish = 0;
    recent.name = "Gone.docx";
    // Reads wish by reference, so the answer can be changed between the attempts. 0 ends the
    // attempt silently, -1 lets the dialog show its own message, and 2 accepts the file although
    // it's missing.
    dialog.options().notFoundFileCallback = [&](const QObject*, QWidget*, const QString&) { return wish; };
    open({});
    dialog.setRecentChoices(&recent);
    face->place = DialogPlace::recent();
    recent.choice.localPath = folder.filePath("Gone.docx");
    face->name = recent.name;
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_TRUE(face->messages.isEmpty());
    wish = -1;
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_EQ(face->messages.size(), 1);
    EXPECT_EQ(face->result, -1);
    wish = 2;
    EXPECT_TRUE(dialog.onOkCommand());
    EXPECT_EQ(face->result, 0);
}

TEST_F(DialogRulesTest, ChoosesNoRecentFileWithoutASelectionOrName)
{
    open({});
    Chosen recent;
    recent.name = "Plan.docx";
    dialog.setRecentChoices(&recent);
    face->place = DialogPlace::recent();
    // The choice with cloud ids is a case of its own and has to ignore the empty choice just as
    // silently.
    for (const bool returnsIds : {false, true}) {
        dialog.options().returnCloudMetaData = returnsIds;
        dialog.acceptChoice();
    }
    EXPECT_EQ(face->result, -1);
    EXPECT_TRUE(face->messages.isEmpty());
}

TEST_F(DialogRulesTest, MarksThePlaceOfTheCallersFolder)
{
    openForSaving();
    face->page = DialogPage::Cloud;
    face->navigationId = NavigationId::PersonalCloud;
    dialog.openCallersFolder();
    // The mark has to leave the cloud along with the page. Which place gets it depends on where
    // the temporary folder is, so only the change is checked.
    EXPECT_NE(face->navigationId, NavigationId::PersonalCloud);
}
