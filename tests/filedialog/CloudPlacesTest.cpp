/*
 * Tests how the file dialog treats the folders of a cloud drive: which places it lists, where it
 * lets a document be saved and what it records about that. Many tests drive a KFileDialogEx
 * through a FakeFace: they set the typed name or the place, call onOkCommand and read the face's
 * place, messages or result, where true means that the dialog doesn't go on with the typed name.
 * Others run the real window. Sign-in and company data arrive late, so a test waits for them
 * before it relies on them, or invokes the dialog's slots by name to feed in an answer of its own.
 */
#include "FakeFace.h"
#include "cloud/CloudTest.h"
#include "core/CloudUser.h"
#include "filedialog/CloudDriveRoots.h"
#include "filedialog/DialogCloud.h"
#include "filedialog/DialogRecords.h"
#include "filedialog/FileDialogWindow.h"
#include "filedialog/controls/KFileNameCombo.h"
#include "platform/krt/settings.h"
#include "services/cloud/messages/CloudMessages.h"
#include "support/Files.h"
#include "support/ProductFile.h"
#include "support/SignIn.h"
#include "ui/controls/NuvoLabel.h"

#include <QApplication>
#include <QCompleter>
#include <QDir>
#include <QFileSystemModel>
#include <QPointer>
#include <QTimer>

namespace {

// Writes the product file before the program reads it, which is when it starts.
struct WithDrive
{
    // Base classes are constructed in the order in which they are listed, so a fixture has to name
    // this one before CloudTest. Otherwise CloudTest would be set up before the file is written.
    WithDrive() { support::writeProductFile("[Product]\nDriveMode=true\n[Support]\nFusionSaveLogic=true\n"); }
};

// Signs Ann in, who belongs to a company and has the cloud drive.
class CloudPlacesTest : private WithDrive, public support::CloudTest
{
protected:
    // The steps build on each other: the company account replaces the account of the user who has
    // just signed in, and the drive appears only after that. If an assertion fails here,
    // GoogleTest skips the body of the test.
    void SetUp() override
    {
        cloud.zarnEventObject();
        ASSERT_EQ(support::signIn("Ann"), "");
        makeCompanyAccount();
        // The service creates the company's drive.
        ASSERT_TRUE(waitFor(
            [this] { return cloud.isLogined() && cloudDriveCompanyPlace("34", "Harbour Works").isValid(); }));
    }

    static void makeCompanyAccount()
    {
        // The tests repeat this id and name in settings keys and paths, such as
        // "companies/34/spreadControl", so they have to change together. The method is looked up
        // by name at run time and the result isn't checked here. If the call fails, it shows when
        // the waiting that follows runs out of time.
        const QVariantMap company{{"kind", 3}, {"companyId", "34"}, {"companyName", "Harbour Works"}};
        QMetaObject::invokeMethod(corvane::accountSdk()->getInternealSdk(), "changeAccount",
                                  Q_ARG(QVariantMap, company));
    }
    // May be called repeatedly in a test, with the same dialog and a new face each time, so
    // messages and results start afresh. The services are followed last, when the dialog already
    // has a face and a folder that their answers can act on.
    void open(bool isOpenDialog, const QString& originalFile = {})
    {
        dialog.options().showCloudTab = true;
        FileDialogRequest request;
        request.isOpenDialog = isOpenDialog;
        request.originalFullName = originalFile;
        dialog.prepare(request);
        // Destroys the old face before the next one is constructed. The assignment alone would
        // build the new face first, and two of them would refer to the dialog for a moment.
        face.reset();
        face = std::make_unique<FakeFace>(dialog);
        face->browseTo(DialogPlace(QDir::homePath()));
        dialog.followServices();
    }
    // Builds the list anew at each call, so it reflects what the services have answered so far. An
    // id that isn't listed gives a default place, which waitForCompany takes as "not there yet".
    DialogPlace placeOf(int id) const
    {
        const NavigationEntries entries = dialog.buildNavigationList();
        const int index = indexOfId(entries, id);
        return index < 0 ? DialogPlace() : entries[index].location;
    }
    bool waitForCompany()
    {
        return waitFor([this] { return placeOf(NavigationId::FirstCompany).isValid(); });
    }

    // Declared before the face, which refers to it. Members are destroyed in reverse order, so the
    // face goes first.
    KFileDialogEx dialog;
    std::unique_ptr<FakeFace> face;
};

} // namespace

TEST_F(CloudPlacesTest, ShowsTheFoldersOfTheDrive)
{
    open(true);
    ASSERT_TRUE(waitForCompany());
    for (const int id :
         {NavigationId::PersonalCloud, NavigationId::ShareFolder, NavigationId::FirstCompany}) {
        ASSERT_TRUE(QDir(placeOf(id).path()).exists()) << id;
        dialog.onNavItemActivated(id);
        EXPECT_EQ(face->place, placeOf(id));
        EXPECT_EQ(face->navigationId, id);
        // A second click must keep the notice that hides the files.
        const int updates = face->noticeUpdates;
        dialog.onNavItemActivated(id);
        EXPECT_GT(face->noticeUpdates, updates);
    }
    // The space is the first folder below the root of the drive, not the last one in the path: for
    // "Harbour Works/Plans" it is "Harbour Works".
    EXPECT_EQ(cloudDriveSpaceOfPath(placeOf(NavigationId::FirstCompany).path() + "/Plans"), "Harbour Works");
    EXPECT_EQ(cloudDriveRootLookup(placeOf(NavigationId::ShareFolder).path()), corvane::cloudUserId());
    EXPECT_FALSE(cloudDriveIsUnderRoot(QDir::homePath()));
    // A company's name becomes part of a path, so a name that would climb out of the drive with
    // ".." must give no place at all.
    EXPECT_FALSE(cloudDriveCompanyPlace("34", "../elsewhere").isValid());
}

TEST_F(CloudPlacesTest, TranslatesTheSharedFolderWhichCannotBeRenamed)
{
    // On the disk the folder has the Chinese name followed by the character U+2005. Only the text
    // that the model shows is translated, so the index still has to be looked up with the real
    // path.
    const QString share = cloudDrivePersonalPlace().path() + "/共享文件夹" + QChar(0x2005);
    ASSERT_TRUE(QDir().mkpath(share));
    dialog.prepare({});
    FileDialogWindow window(dialog, nullptr);
    EXPECT_TRUE(window.browseTo(cloudDrivePersonalPlace()));
    auto* const files = window.findChild<QFileSystemModel*>();
    EXPECT_EQ(files->index(share).data(), "Shared folder");
    QString message;
    QTimer reader;
    // The refusal is shown in a modal window, which can hold up the call that opened it. The timer
    // goes on firing meanwhile, reads the labels and closes the window, so the test can't hang
    // there.
    QObject::connect(&reader, &QTimer::timeout, [&] {
        QWidget* const front = QApplication::activeModalWidget();
        if (!front)
            return;
        for (const auto* const text : front->findChildren<NuvoLabel*>())
            message += text->text();
        front->close();
    });
    reader.start(10);
    EXPECT_FALSE(files->setData(files->index(share), "Ours"));
    EXPECT_TRUE(waitFor([&] { return !message.isEmpty(); }));
    // The window is a local variable and is destroyed before the dialog, which belongs to the
    // fixture. The dialog has to let go of it first.
    dialog.setFace(nullptr);
}

TEST_F(CloudPlacesTest, StaysInTheFolderThatTheUserOpensBeforeCompaniesAreKnown)
{
    open(false);
    // Asks for the first company while its place may still be unknown. The wish has to lapse when
    // the user goes elsewhere, or the late answer would pull the dialog out of "/".
    dialog.cloud().openFirstCompany();
    face->browseTo(DialogPlace("/"));
    ASSERT_TRUE(waitForCompany());
    EXPECT_EQ(face->place, DialogPlace("/"));
}

TEST_F(CloudPlacesTest, StaysInAFolderOfTheDriveWhenTheAccountChanges)
{
    open(false);
    const DialogPlace plans(cloudDrivePersonalPlace().path() + "/Plans");
    // A folder below the personal root, not the root itself: a dialog that merely opened the place
    // again after a change would lose "/Plans", while the marked place would still look right.
    face->browseTo(plans);
    for (const char* const change : {"onUserInfoChanged", "onLoginStateChanged"}) {
        ASSERT_TRUE(QMetaObject::invokeMethod(&dialog.cloud(), change));
        EXPECT_EQ(face->place, plans) << change;
        EXPECT_EQ(face->navigationId, NavigationId::PersonalCloud) << change;
    }
}

TEST_F(CloudPlacesTest, SavesNothingInACompanysRootFolder)
{
    open(false);
    ASSERT_TRUE(waitForCompany());
    dialog.onNavItemActivated(NavigationId::FirstCompany);
    face->name = "Plan.docx";
    // The command is repeated until it is refused, since the dialog may need an answer from the
    // service before it can recognise the company's root. The folder "Team Doc" below that root
    // accepts the same name at once.
    EXPECT_TRUE(waitFor([this] { return dialog.onOkCommand(); }));
    EXPECT_FALSE(face->messages.isEmpty());
    face->browseTo(DialogPlace(face->place.path() + "/Team Doc"));
    EXPECT_FALSE(dialog.onOkCommand());
}

TEST_F(CloudPlacesTest, KeepsADocumentInTheCompanyThatWantsIt)
{
    krt::KVEKCloudSettings().setValue("companies/34/spreadControl", true);
    // This first dialog serves only to learn where the company's folder is. The path is then part
    // of the original file's name, with which the second dialog is opened for saving.
    open(true);
    ASSERT_TRUE(waitForCompany());
    const QString drive = placeOf(NavigationId::FirstCompany).path();
    open(false, drive + "/Team Doc/Plan.docx");
    face->browseTo(DialogPlace(drive + "/Team Doc"));
    ASSERT_TRUE(waitFor([this] { return face->lockedId == NavigationId::FirstCompany; }));
    EXPECT_EQ(face->place, DialogPlace(drive + "/Team Doc"));
    const auto isRefused = [this](const QString& name) {
        face->name = name;
        return dialog.onOkCommand();
    };
    EXPECT_FALSE(isRefused(drive + "/Team Doc/Plan 2.docx"));
    EXPECT_TRUE(isRefused(QDir::homePath() + "/Plan 2.docx"));
    // This name begins with the company's path but ends outside it. The rule must therefore judge
    // the resolved path and not compare the beginning of the text.
    EXPECT_TRUE(isRefused(drive + "/../../Plan 2.docx"));
    dialog.options().isOpenSaveFileDialog = true;
    // Folders are chosen here instead of a typed name. After both attempts the results hold the
    // team folder alone, and no trace of the home folder.
    for (const QString& elsewhere : {QDir::homePath(), drive + "/Team Doc"}) {
        face->selected = QStringList(elsewhere);
        dialog.acceptChoice();
    }
    EXPECT_EQ(dialog.results().openDirResults, QStringList(drive + "/Team Doc"));
    dialog.options().isOpenSaveFileDialog = false;
    // Other clouds and encryption can't take it out of the company, either.
    EXPECT_FALSE(dialog.allowsSaving(QDir::homePath() + "/othercloud/Plan 2.docx"));
    FakeHost host;
    host.isEncrypting = true;
    dialog.options().host = &host;
    face->name = QDir::homePath() + "/Plan 2.docx";
    dialog.onEncryptCommand();
    EXPECT_FALSE(dialog.results().needCacheStateInfo);
    face->name = drive + "/Team Doc/Plan 2.docx";
    dialog.onEncryptCommand();
    EXPECT_EQ(dialog.results().cachedFilePathName, face->name);
    // The host is a local variable, while the dialog lives until the fixture is destroyed, so the
    // pointer must not stay behind.
    dialog.options().host = nullptr;

    // The rule also holds when another user signs in, whose companies differ.
    const auto answerCompanies = [this](bool ok, const std::vector<std::string>& ids) {
        vek::zarn::GetCompanyInfoListResult result;
        for (const std::string& id : ids) {
            result.companies.emplace_back();
            result.companies.back().id = result.companies.back().name = id;
        }
        QMetaObject::invokeMethod(&dialog.cloud(), "onGetCompanyInfoList", Q_ARG(bool, ok),
                                  Q_ARG(QString, {}), Q_ARG(vek::zarn::GetCompanyInfoListResult, result));
    };
    answerCompanies(true, {"99", "34"});
    // The lock follows the company's id and not its position: "34" is now second in the list, so
    // its place is FirstCompany + 1. In the next answer it is missing, and the company "99", which
    // has moved to the first place, must not inherit the permission.
    EXPECT_EQ(dialog.cloud().known().lockedId, NavigationId::FirstCompany + 1);
    answerCompanies(true, {"99"});
    EXPECT_TRUE(isRefused(placeOf(NavigationId::FirstCompany).path() + "/Plan 2.docx"));
    answerCompanies(false, {});
    EXPECT_TRUE(placeOf(NavigationId::FirstCompany).isValid()) << "nobody has answered";
}

TEST_F(CloudPlacesTest, KeepsADocumentInTheCompanyWhoseAccountIsUsed)
{
    krt::KVEKCloudSettings().setValue("companies/34/spreadControl", true);
    // Ben signs in beside Ann.
    ASSERT_TRUE(corvane::accountService()->multiAccount()->showLoginPageDlg({}));
    ASSERT_EQ(support::fillSignInDialog("Ben"), "");
    makeCompanyAccount();
    ASSERT_TRUE(waitFor([this] {
        return cloud.isCompanyAccountInMultiAccount() && placeOf(NavigationId::TeamDocuments).isValid();
    }));
    const QString teams = placeOf(NavigationId::TeamDocuments).path();
    const auto isRefused = [this](const QString& folder) {
        face->name = folder + "/Plan 2.docx";
        return dialog.onOkCommand();
    };
    open(false, teams + "/Plan.docx");
    // Checked directly after opening, without waiting: until it is known which company the
    // document belongs to, the dialog has to refuse rather than allow. The same check is repeated
    // once lockedCompany is filled.
    EXPECT_TRUE(isRefused(QDir::homePath())) << "before the service has answered";
    ASSERT_TRUE(waitFor([this] { return !dialog.cloud().known().lockedCompany.isEmpty(); }));
    EXPECT_TRUE(isRefused(QDir::homePath()));
    EXPECT_FALSE(isRefused(teams));
    // The path leads to a neighbour of the team folder. It is accepted because the document is
    // bound to the company as a whole and not to the folder it lies in.
    EXPECT_FALSE(isRefused(teams + "/../My Company Doc"));
}

TEST_F(CloudPlacesTest, SavesACompanysDocumentOnlyBesideItselfWhileTheServiceIsSilent)
{
    struct SilentCloud : public KCloudSvrProxy
    {
        // Never sends an answer. While isRunning is true, the caller gets a text as if the call
        // were under way, and afterwards an empty one as if it couldn't be started.
        QString asynCallEx(const QString&, const QGenericArgument&, QObject*, const QString&) override
        {
            return isRunning ? "pending" : "";
        }
        bool isRunning = true;
    };
    const QString folder = cloudDriveCompanyPlace("34", "Harbour Works/Team Doc").path();
    // Keeps the previous proxy alive until the end of the test instead of destroying it when the
    // silent one takes its place. The company's path was fetched above, while that proxy was still
    // in use.
    const std::unique_ptr<KCloudSvrProxy> answering =
        std::exchange(application.cloud, std::make_unique<SilentCloud>());
    auto* const silent = static_cast<SilentCloud*>(application.cloud.get());
    silent->zarnEventObject();
    EXPECT_TRUE(waitFor([this] { return application.cloud->isLogined(); }));
    const auto isRefusedIn = [this](const QString& folder) {
        face->name = folder + "/Plan 2.docx";
        return dialog.onOkCommand();
    };
    open(false, folder + "/Plan.docx");
    EXPECT_TRUE(isRefusedIn(QDir::homePath()));
    EXPECT_FALSE(isRefusedIn(folder));
    // A call that has failed doesn't tell the rule, either.
    silent->isRunning = false;
    const auto fail = [this] {
        QMetaObject::invokeMethod(&dialog.cloud(), "onGetFileIdByFilePath", Q_ARG(bool, false),
                                  Q_ARG(QString, {}), Q_ARG(vek::zarn::GetFileIdByFilePathResult, {}));
    };
    fail();
    EXPECT_TRUE(isRefusedIn(QDir::homePath()));
    EXPECT_FALSE(isRefusedIn(folder));
    // Neither does an answer with an error, except that the file isn't in the cloud any more.
    constexpr int notFound = 1;
    // Code 1 lifts the restriction, so the home folder is accepted; code 2 brings it back,
    // although code 1 came just before. Each code is tried with the answer about the id and with
    // the one about the file's facts.
    for (const int code : {notFound, notFound + 1}) {
        vek::zarn::GetFileIdByFilePathResult file;
        vek::zarn::GetCloudFileInfoResult facts;
        file.code = facts.code = code;
        QMetaObject::invokeMethod(&dialog.cloud(), "onGetFileIdByFilePath", Q_ARG(bool, true),
                                  Q_ARG(QString, {}), Q_ARG(vek::zarn::GetFileIdByFilePathResult, file));
        EXPECT_EQ(isRefusedIn(QDir::homePath()), code != notFound);
        QMetaObject::invokeMethod(&dialog.cloud(), "onGetCloudFileInfo", Q_ARG(bool, true),
                                  Q_ARG(QString, {}), Q_ARG(vek::zarn::GetCloudFileInfoResult, facts));
        EXPECT_EQ(isRefusedIn(QDir::homePath()), code != notFound);
    }
    // Who belonged to no company lately can save everywhere.
    for (const bool isMember : {false, true}) {
        DialogRecords::saveCompanyMembership(isMember);
        EXPECT_EQ(isRefusedIn(QDir::homePath()), isMember);
    }
    // The loop above ends with the membership saved as true, which alone would restrict a
    // company's document. That saving is allowed now is therefore due to the document's own place
    // in the personal folder.
    open(false, cloudDrivePersonalPlace().path() + "/Plan.docx");
    fail();
    EXPECT_FALSE(isRefusedIn(QDir::homePath())) << "the user's own document";
}

// Lets dialogs offer the box "Cloud Sync", which only the older layout has.
struct WithSync
{
    WithSync() { support::writeProductFile("[Value/FileDialogEx]\nadjustLayout=false\n"); }
};

// WithSync is listed first for the same reason as WithDrive above: the product file must exist
// before CloudTest is constructed.
class CloudSyncTest : private WithSync, public support::CloudTest
{};

TEST_F(CloudSyncTest, UploadsADocumentOnlyIfTheBoxIsTicked)
{
    cloud.zarnEventObject();
    ASSERT_EQ(support::signIn("Ann"), "");
    ASSERT_TRUE(waitFor([this] { return cloud.isLogined(); }));
    FileDialogRequest request;
    request.isOpenDialog = false;
    request.title = "保存";
    request.filters = "Texts|*.txt";
    request.initialDir = QDir::homePath();
    request.fileName = "Plan.txt";
    const QString place = "usercenter/" + corvane::cloudUserId();
    // The unticked pass comes first, so the empty value expected for roamingFile can't be confused
    // with a path that the ticked pass has left in the settings.
    for (const bool isTicked : {false, true}) {
        KFileDialogEx dialog;
        // runDialog blocks until the dialog is closed, so the steps are queued beforehand and run
        // in its event loop. If confirming leaves the window open, it is cancelled, and the test
        // fails instead of hanging.
        QTimer::singleShot(0, [&] {
            dialog.face()->setCloudSyncChecked(isTicked);
            dialog.confirm();
            if (dialog.dialogWindow()->isVisible())
                dialog.cancel();
        });
        QStringList paths;
        EXPECT_TRUE(dialog.runDialog(nullptr, request, paths));
        const krt::KVEKCloudSettings settings;
        // The setting is stored the other way round: a ticked box gives false. The path of the
        // document is kept as Base64 of its UTF-8 text.
        EXPECT_EQ(settings.value(place + "/unCheckRoaming"), !isTicked);
        EXPECT_EQ(QByteArray::fromBase64(settings.value(place + "/roamingFile").toByteArray()),
                  isTicked ? paths.value(0).toUtf8() : QByteArray());
    }
}

TEST_F(CloudPlacesTest, OpensNothingThatANoticeHides)
{
    const QString drive = cloudDrivePersonalPlace().path();
    const QString hidden = support::writeFile(drive + "/Plan.docx", "");
    const QString visible = support::writeFile(QDir::homePath() + "/Plan.docx", "");
    // Signing out puts a notice over the drive but leaves its files on the disk. They could still
    // be reached by typing, which is what the test tries.
    cloud.logout("test");
    ASSERT_TRUE(waitFor([this] { return !cloud.isLogined(); }));
    FileDialogRequest request;
    request.initialDir = drive;
    QStringList paths;
    QTimer::singleShot(0, [&] {
        FileDialogFace& window = *dialog.face();
        EXPECT_EQ(window.currentPageKind(), DialogPage::Notice);
        auto* const name = window.widget()->findChild<KFileNameCombo*>();
        QCompleter* const completer = name->completer();
        const auto* const files = static_cast<QFileSystemModel*>(completer->model());
        const auto isCompleted = [=](const QString& start) {
            completer->setCompletionPrefix(start);
            return completer->completionCount() > 0;
        };
        // QFileSystemModel reads folders in the background. Unless the drive's files are loaded
        // and completion works for the visible folder, the checks below would pass merely because
        // nothing has been read yet.
        EXPECT_TRUE(waitFor([&] { return files->rowCount(files->index(drive)) > 0; }));
        EXPECT_TRUE(waitFor([&] { return isCompleted(QDir::homePath() + "/Pl"); }));
        // The bare name is resolved against the folder behind the notice, while the full path
        // names the file directly. Neither may be completed or opened.
        for (const QString& typed : {QString("Plan.docx"), hidden}) {
            EXPECT_FALSE(isCompleted(typed)) << qPrintable(typed);
            // Queued before confirming, because the message is modal and confirm doesn't return
            // until it has been closed.
            QTimer::singleShot(0, window.widget(), [] { QApplication::activeModalWidget()->close(); });
            window.setFileNameText(typed);
            window.confirm();
        }
        window.setFileNameText(visible);
        window.confirm();
    });
    EXPECT_TRUE(dialog.runDialog(nullptr, request, paths));
    EXPECT_EQ(paths, QStringList(visible));
}

TEST_F(CloudPlacesTest, UsesNoRecentFileThatANoticeHides)
{
    Chosen recent;
    recent.choice.localPath = support::writeFile(cloudDrivePersonalPlace().path() + "/Plan.docx", "");
    for (const bool isSignedIn : {true, false}) {
        if (!isSignedIn)
            cloud.logout("test");
        ASSERT_TRUE(waitFor([&] { return cloud.isLogined() == isSignedIn; }));
        for (const bool isOpenDialog : {true, false}) {
            open(isOpenDialog);
            dialog.setRecentChoices(&recent);
            face->place = DialogPlace::recent();
            EXPECT_TRUE(dialog.onOkCommand());
            // onOkCommand returns true in all four cases, so result and messages tell them apart.
            // Signed in, opening gives 0 without a message and saving gives 0 with one; signed
            // out, both give -1 and one message.
            EXPECT_EQ(face->result, isSignedIn ? 0 : -1);
            EXPECT_EQ(face->messages.size(), isSignedIn && isOpenDialog ? 0 : 1);
        }
    }
}

TEST_F(CloudPlacesTest, RecordsTheCloudFolderOfASavedDocument)
{
    krt::KVEKCloudSettings settings;
    settings.setValue("saveRecord/enableRecordSavePath", true);
    dialog.options().quillMode = true;
    open(false);
    const QString document = cloudDrivePersonalPlace().path() + "/Letters/Plan.docx";
    ASSERT_TRUE(DialogRecords(dialog).saveLastSaveFolder({}, {document}));
    settings.beginGroup("saveRecord/" + corvane::cloudUserId());
    // The record is written only after the cloud has answered. Its group has a name that the test
    // doesn't know, so it waits until there is exactly one and then enters that one.
    ASSERT_TRUE(waitFor([&] { return settings.childGroups().size() == 1; }));
    settings.beginGroup(settings.childGroups().first());
    // The folder is stored relative to the personal root and without the file name:
    // ".../Letters/Plan.docx" becomes "Letters".
    EXPECT_EQ(QByteArray::fromBase64(settings.value("cloudPath").toByteArray()), "Letters");
}

TEST_F(CloudPlacesTest, SaysWhyTheDriveCannotBeUsed)
{
    const DialogPlace drive = cloudDrivePersonalPlace();
    open(false);
    face->browseTo(drive);
    face->name = "Plan.docx";
    EXPECT_EQ(dialog.cloud().driveNotice(drive.path()).reason, FileDialogDriveNotice::None);
    EXPECT_FALSE(dialog.onOkCommand());
    cloud.logout("test");
    ASSERT_TRUE(waitFor([this] { return !cloud.isLogined(); }));
    EXPECT_EQ(dialog.cloud().driveNotice(drive.path()).reason, FileDialogDriveNotice::NotLoggedIn);
    EXPECT_TRUE(dialog.onOkCommand());
    // One message in total also shows that the earlier attempt, made while the user was signed in,
    // produced none.
    EXPECT_EQ(face->messages.size(), 1);
    // The folder that is typed counts, not the one that is shown.
    face->name = QDir::homePath() + "/Plan.docx";
    EXPECT_FALSE(dialog.onOkCommand());
    face->browseTo(DialogPlace(QDir::homePath()));
    face->name = drive.path() + "/Plan.docx";
    EXPECT_TRUE(dialog.onOkCommand());

    const QString signedOut = QDir::homePath() + "/Signed out";
    ASSERT_TRUE(QDir().mkpath(signedOut));
    // With this setting the personal place moves to another folder. Paths below that folder count
    // as signed out from now on, while the drive's former path doesn't.
    krt::KVEKCloudSettings().setValue("usercenter/vekdrive/NotLoginPagePath", signedOut);
    EXPECT_EQ(cloudDrivePersonalPlace(), DialogPlace(signedOut));
    EXPECT_TRUE(cloudDriveIsNotLoginPath(signedOut + "/Letters"));
    EXPECT_FALSE(cloudDriveIsNotLoginPath(drive.path()));
}
