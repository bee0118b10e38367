/*
 * Runs whole updates with a patch folder, either into a separate target folder or over the
 * installation itself, and compares the resulting trees, modes and error numbers. The fixture's
 * apply method sets up a manager, runs it and copies its reports, file list and last error for the
 * checks. Its applyLines method first replaces the patch's description, so that a chosen line
 * fails. Failures before the installation is touched differ from those that are rolled back, and
 * backups left by an interrupted update are restored at the next run.
 */
#include "patching/UpdatedFolders.h"

#include "platform/UseLock.h"
#include "platform/krt/dirs.h"
#include "runtime/patching/FilePatcher.h"

#include <QCryptographicHash>

#include <sys/stat.h>
#include <thread>

using namespace patching;
using testing::ElementsAre;

namespace {

class UpdateManager : public UpdatedFolders
{
protected:
    UpdateManager()
        : UpdatedFolders(2000)
    {}

    // With true the new version appears in the target folder and the installation stays as it is;
    // with false the installation itself is updated. Each call uses a new manager, so settings
    // made on an earlier one don't carry over through the object.
    PatchResult apply(bool inPlace)
    {
        CUpdateBinPatchManager manager;
        prepare(manager, inPlace);
        const auto report = [this](const PatchProgress* progress) {
            // Each report is stored as "percent status text", the form that the tests search for.
            reports.append(
                QString("%1 %2 %3").arg(progress->percent).arg(progress->status).arg(progress->text));
        };
        const PatchResult result = manager.apply(report, 1);
        // The results are copied into the fixture because the manager ends with this method.
        // Reports pile up over several calls, while the list and the error are replaced.
        files = manager.getUpdatedFiles();
        manager.getLastError(&errorId, &errorText);
        return result;
    }

    // Applies an update with these lines as its description. "MD5" is replaced with the digest of the new
    // program.
    PatchResult applyLines(QStringList lines, bool inPlace)
    {
        // The digest belongs to the second version of "program". A line for any other file
        // therefore gets a wrong sum, which some cases rely on.
        const QByteArray md5 = QCryptographicHash::hash(second["program"], QCryptographicHash::Md5).toHex();
        lines.replaceInStrings("MD5", md5);
        // The description stays in the patch folder, so a later plain apply runs the same lines
        // again.
        EXPECT_TRUE(updates::writeDescription(path("patch"), lines));
        return apply(inPlace);
    }

    QStringList reports;
    QStringList files;
    int errorId = 0;
    QString errorText;
};

mode_t modeOf(const QString& path)
{
    struct stat state;
    // A link is examined itself and not followed. The mask removes the file type, so 0100750 gives
    // 0750, and a path that can't be examined gives 0.
    return ::lstat(QFile::encodeName(path).constData(), &state) == 0 ? state.st_mode & 07777 : 0;
}

} // namespace

TEST_F(UpdateManager, MakesTheNewVersionInAnotherFolder)
{
    // The unusual mode shows that a patched file takes over the permissions of the old one.
    ASSERT_EQ(::chmod(QFile::encodeName(path("install/program")).constData(), 0750), 0);
    ASSERT_EQ(apply(true), PatchDone) << errorId << qPrintable(errorText);
    // Folders without files aren't created, and nothing is deleted.
    EXPECT_EQ(treeOf("target"), second);
    EXPECT_EQ(treeOf("install"), first);
    EXPECT_EQ(modeOf(path("target/program")), 0750u);
    // The list also names the file that didn't change, uses paths relative to the target and is
    // sorted.
    EXPECT_THAT(files, ElementsAre("added", "new/empty", "new/file", "program", "same", "sub/data"));
    EXPECT_EQ(errorId, 0);

    EXPECT_EQ(apply(true), PatchDone) << "again over what is there";
}

TEST_F(UpdateManager, InstallsOverAFolderWithProgress)
{
    // The program can't be written to, but the update must still replace it and keep its mode.
    ASSERT_EQ(::chmod(QFile::encodeName(path("install/program")).constData(), 0555), 0);
    // The file stays open during the update. Reading the old content afterwards proves that a new
    // file took its place and the old one wasn't overwritten.
    QFile running(path("install/program"));
    ASSERT_TRUE(running.open(QIODevice::ReadOnly));
    ASSERT_EQ(apply(false), PatchDone) << errorId << qPrintable(errorText);
    EXPECT_EQ(treeOf("install"), second);
    EXPECT_EQ(modeOf(path("install/program")), 0555u);
    EXPECT_TRUE(running.readAll() == program) << "who has the old file open keeps it";
    EXPECT_FALSE(QFileInfo::exists(path("target")));
    // The system flag also lists links whose target is gone, so a leftover link beside the backup
    // would be noticed.
    EXPECT_THAT(QDir(path("patch")).entryList({"RollBackDir*"}, QDir::AllEntries | QDir::System),
                ElementsAre());

    // The update has 11 steps, and integer division gives 200 / 11 = 18 percent at the start of
    // the third one. The reports name paths in the target folder even though the installation is
    // updated.
    const int count = 11;
    EXPECT_TRUE(reports.contains(QString("%1 0 %2").arg(200 / count).arg(path("target/added"))));
    EXPECT_TRUE(reports.contains(QString("-1 100 %1").arg(path("target/program"))));
    EXPECT_TRUE(reports.contains(R"(100 100 gone\deep)"));
    EXPECT_EQ(reports.last(), "-1 100 Remove Backup files...");
}

TEST_F(UpdateManager, AFailedInstallationLeavesExactlyTheOldFolder)
{
    // A link, a folder without write permission and a file with an unusual mode are the things a
    // simple copy would lose when the old state is restored.
    ASSERT_TRUE(QFile::link("sub/data", path("install/link")));
    write("install/sulohome/vek", "would be saved for later patches");
    write("install/protected/file", "p");
    // Without write permission on the folder its file can't be removed by an ordinary user, so
    // deleting it means changing the mode, and the rollback must set it back.
    ASSERT_EQ(::chmod(QFile::encodeName(path("install/protected")).constData(), 0555), 0);
    ASSERT_EQ(::chmod(QFile::encodeName(path("install/old")).constData(), 0604), 0);
    const Tree before = treeOf("install");
    write("patch/fresh/program", second["program"]);

    // The last line must fail, because a folder is where the file should be.
    const PatchResult result = applyLines({"dir|add|brand\\new?", "dir|delete|gone?", "dir|delete|protected?",
                                           "file|delete|old?", "file|delete|link?", "file|change|program|MD5",
                                           R"(file|add|fresh\program|MD5)", R"(file|change|program|sub|MD5)"},
                                          false);
    // The last line's patch has failed.
    EXPECT_EQ(result, PatchFailed);
    // The patch named in the last line can't be read, so the first run ends before it has to undo
    // anything.
    EXPECT_EQ(errorId, 124);
    // Puts a usable patch where the last line expects one. The same description now gets as far as
    // the installation, fails there and has to be rolled back.
    QDir(path("patch/sub")).removeRecursively();
    QFile::copy(path("patch/program"), path("patch/sub"));
    EXPECT_EQ(apply(false), PatchRolledBack) << errorId << qPrintable(errorText);
    EXPECT_EQ(errorId, 134);
    EXPECT_EQ(errorText, "program");
    // The whole tree is compared, which also finds files and folders that the failed update added
    // and didn't remove.
    EXPECT_EQ(treeOf("install"), before);
    EXPECT_EQ(modeOf(path("install/protected")), 0555u);
    EXPECT_EQ(modeOf(path("install/old")), 0604u);
    EXPECT_THAT(QDir(path("patch")).entryList({"RollBackDir*"}, QDir::AllEntries | QDir::System),
                ElementsAre());
    ::chmod(QFile::encodeName(path("install/protected")).constData(), 0755);
}

TEST_F(UpdateManager, RestoresABackupOnlyIntoItsOwnInstallation)
{
    make("patch/RollBackDir", {{"program", program}, {"other", "o"}});
    write("patch/RollBackDir.new/half", "of a backup that was cut off");
    // The link with the ending .of names the installation a backup belongs to. It points to
    // another folder here, so the backup must be neither restored nor deleted.
    ASSERT_TRUE(QFile::link(path("v1"), path("patch/RollBackDir.of")));
    EXPECT_EQ(apply(false), PatchFailed);
    EXPECT_EQ(treeOf("install"), first);
    EXPECT_TRUE(QFileInfo::exists(path("patch/RollBackDir/other")));

    // The backup belongs to an update that was killed and used another patch folder.
    const auto own = [this](const QString& patch) {
        // The old link has to be removed first, because QFile::link doesn't replace an existing
        // one.
        return QFile::remove(path(patch + "/RollBackDir.of")) &&
               QFile::link(path("install"), path(patch + "/RollBackDir.of"));
    };
    ASSERT_TRUE(QDir().rename(path("patch"), path("earlier")));
    ASSERT_TRUE(own("earlier"));
    // The installation holds the path of its backup in this file, so an interrupted update is
    // found even when the next one uses another patch folder.
    write("install/.update", path("earlier/RollBackDir").toUtf8());
    // A description that can't be read makes the update itself fail. What changed in the folder
    // can then only come from restoring the backup.
    EXPECT_EQ(applyLines({"nonsense"}, false), PatchFailed);
    EXPECT_EQ(treeOf("install"), (Tree{{"program", program}, {"other", "o"}}));
    // Puts the first version and the original patch folder back, so that the next cases start from
    // a known state.
    QDir(path("install")).removeRecursively();
    make("install", first);
    QDir(path("patch")).removeRecursively();
    ASSERT_TRUE(QDir().rename(path("earlier"), path("patch")));

    // The backup's installation is unknown, or it doesn't exist any more.
    for (const char* owner : {"", "uninstalled"}) {
        // The first round has no link to an owner, the second has a link to a folder that doesn't
        // exist. In neither may the stranger's files get into this installation.
        make("patch/RollBackDir", {{"stranger", "s"}});
        EXPECT_TRUE(!*owner || QFile::link(path(owner), path("patch/RollBackDir.of")));
        EXPECT_EQ(applyLines({"nonsense"}, false), PatchFailed);
        EXPECT_EQ(treeOf("install"), first);
    }
    // Backups of unknown origin are set aside under rising numbers, so the second doesn't
    // overwrite the first.
    EXPECT_TRUE(QFileInfo::exists(path("patch/RollBackDir.unknown1/stranger")));
    EXPECT_TRUE(QFileInfo::exists(path("patch/RollBackDir.unknown2/stranger")));
    // The second backup's installation is available again.
    ASSERT_TRUE(QFile::remove(path("patch/RollBackDir.unknown2.of")));
    ASSERT_TRUE(QFile::link(path("install"), path("patch/RollBackDir.unknown2.of")));
    // The path recorded here is the one from before the backup was set aside. It must still be
    // found under its new name, now that its link leads to this installation.
    write("install/.update", path("patch/RollBackDir").toUtf8());
    EXPECT_EQ(applyLines({"nonsense"}, false), PatchFailed);
    EXPECT_EQ(treeOf("install"), (Tree{{"stranger", "s"}}));
    EXPECT_FALSE(QFileInfo::exists(path("patch/RollBackDir.unknown2")));

    // The plain case: the backup lies in the patch folder in use and its link names this
    // installation. It is restored and removed even though the update then fails with 111.
    make("patch/RollBackDir", {{"program", program}, {"other", "o"}});
    ASSERT_TRUE(QFile::link(path("install"), path("patch/RollBackDir.of")));
    EXPECT_EQ(applyLines({"nonsense"}, false), PatchFailed);
    EXPECT_EQ(errorId, 111);
    EXPECT_EQ(treeOf("install"), (Tree{{"program", program}, {"other", "o"}}));
    EXPECT_FALSE(QFileInfo::exists(path("patch/RollBackDir")));

    // The restored folder can be updated normally, and the file that the description doesn't
    // mention stays.
    EXPECT_EQ(applyLines({"file|change|program|MD5"}, false), PatchDone);
    EXPECT_EQ(treeOf("install"), (Tree{{"program", second["program"]}, {"other", "o"}}));
}

TEST_F(UpdateManager, OneFolderIsUpdatedByOneAtATime)
{
    platform::UseLock other;
    // Claims the folder as a second updater would. The update must fail while the claim is held
    // and work as soon as it is released.
    ASSERT_TRUE(other.claim(path("install")));
    EXPECT_EQ(apply(false), PatchFailed);
    other.release();
    EXPECT_EQ(apply(false), PatchDone);
}

TEST_F(UpdateManager, ReportsWhichLineFailedAndWhy)
{
    // An empty sum in a line is reported as 32 zeros, followed by the sum that the file really
    // has.
    const QString zero(32, '0');
    const QString md5 = QCryptographicHash::hash("new", QCryptographicHash::Md5).toHex();
    write("patch/broken", "no patch");
    write("patch/blocked/file", "x");
    write("install/blocked/file", "x");
    // The target needs a folder with this name, so neither adding nor changing a file below it can
    // work.
    write("target/blocked", "a file in the way of a folder");
    // The link leads out of the installation. A path through it must be refused, just like one
    // that climbs out with two dots.
    ASSERT_TRUE(QFile::link(folder.path(), path("install/out")));
    const struct
    {
        // Paths in the description are separated by backslashes, and the errors repeat them in
        // that form.
        QString line;
        int id;
        QString text;
    } cases[] = {
        {"file|add|missing|MD5", 121, "missing"},
        {R"(file|add|new\file|)", 123, R"(new\file|)" + zero + '|' + md5},
        {"file|change|program|missing|MD5", 124, "program"},
        {"file|change|missing|program|MD5", 124, "missing"},
        {"file|change|program|broken|MD5", 125, "program:5"},
        {"file|change|program|", 126, ""},
        {"file|copy|missing|MD5", 137, "missing"},
        {R"(file|copy|sub\data|MD5)", 138, R"(sub\data)"},
        {R"(file|add|blocked\file|MD5)", 141, R"(blocked\file:3)"},
        {R"(file|change|blocked\file|program|MD5)", 142, R"(blocked\file:3)"},
        {R"(file|add|out\x|MD5)", 117, R"(out\x)"},
        {R"(file|delete|..\v1\program|)", 111, ""},
    };
    for (const auto& [line, id, text] : cases) {
        SCOPED_TRACE(qPrintable(line));
        // The result goes to the target folder, so no case changes the installation that the next
        // one starts from.
        EXPECT_EQ(applyLines({line}, true), PatchFailed);
        EXPECT_EQ(errorId, id);
        // The text for this number isn't compared here; the test with concurrent updates checks
        // how it begins.
        if (id != 126) {
            EXPECT_EQ(errorText, text);
        }
    }
    // The sum of sub\data was wrong, so not even its folder may have been created in the target.
    EXPECT_FALSE(QFileInfo::exists(path("target/sub"))) << "a file with a wrong sum was copied";
}

TEST_F(UpdateManager, KeepsAFileBesideTheProgramOnRequest)
{
    // The file lies beside the running program and not in the test's folder, so it would survive
    // into other tests if it weren't removed before and after.
    QFile file(krt::dirs::app() + "/PatchError.cfg");
    file.remove();
    const auto content = [&file] {
        const QString text = file.open(QIODevice::ReadOnly) ? file.readAll() : "(no file)";
        file.close();
        return text;
    };
    // The slash at the end makes a folder where the update wants to put a file, so the
    // installation fails and is rolled back.
    make("install", {{"new/file/", ""}});
    EXPECT_EQ(apply(false), PatchRolledBack);
    EXPECT_EQ(content(), "(no file)");

    // Set on a temporary manager, yet it applies to the managers created later, so the switch
    // belongs to the process and not to one object.
    CUpdateBinPatchManager().setWriteErrorRecord(true);
    // The target folder is created again before each further run, because an update over the
    // installation leaves none behind.
    QDir().mkpath(path("target"));
    EXPECT_EQ(apply(false), PatchRolledBack);
    // Four backslashes in the source are two in the file, which is how this format writes the
    // single one in new\file.
    EXPECT_EQ(content(), "[Patch]\nAllFinished=false\nDiffErrorDesc=new\\\\file\nDiffErrorID=133\n"
                         "PatchingFile=old\n");

    QDir(path("install/new")).removeRecursively();
    QDir().mkpath(path("target"));
    EXPECT_EQ(apply(false), PatchDone);
    EXPECT_TRUE(content().startsWith("[Patch]\nAllFinished=true\n"));
    file.remove();
    // The process-wide record keeps the last failure after a success, while the manager's own
    // error is 0 again.
    EXPECT_EQ(PatchErrorRecord::instance().lastId(), 133) << "the last of the process";
    EXPECT_EQ(errorId, 0);
}

TEST_F(UpdateManager, TellsWhatStoodInTheWayOfAPatch)
{
    const QString file = path("install/same");
    // The owner may only read the file, and the description expected further down ends its attr
    // part with a 1.
    ASSERT_EQ(::chmod(QFile::encodeName(file).constData(), 0400), 0);
    const QString longPath = path(QString(300, 'x'));
    // Packs two numbers into one: the system's error above the lowest eight bits, the patcher's
    // status within them. Thus status 3 and error 5 give 5 * 256 + 3 = 1283.
    const auto code = [](int status, int error) { return error << 8 | status; };
    const struct
    {
        // Mode 0 gives the bare number, mode 1 takes it apart into status and error. Negative
        // codes are printed unchanged in both.
        int mode;
        int code;
        QString path;
        QString text;
    } cases[] = {
        {0, -8, file, "-8"},
        {1, -8, file, "-8"},
        {0, code(3, 5), file, "1283"},
        {1, code(3, 5), path("missing"), "crgErr:3; winErr:5;Info:File not exist;get security info failed;"},
        {1, code(3, 206), longPath,
         "crgErr:3; winErr:206;Info:len:" + QString::number(longPath.size()) + "path:" + longPath + ';'},
        {1, code(15, 206), longPath,
         "crgErr:15; winErr:206;Info:len:" + QString::number(longPath.size()) + ";path:" + longPath + ';'},
        {1, code(15, 3), file, "crgErr:15; winErr:3;Info:path not exists;"},
        {1, code(15, 32), file, "crgErr:15; winErr:32;Info:"},
        {1, code(16, 5), file, "crgErr:16; winErr:5;Info:"},
    };
    for (const auto& [mode, code, path, text] : cases)
        EXPECT_EQ(describePatchFailure(path, path, mode, code), text);
    const QString known = describePatchFailure(file, file, 1, code(3, 5));
    // Only the beginning is compared, since what follows the mask depends on the user and the
    // machine.
    EXPECT_TRUE(
        known.startsWith("crgErr:3; winErr:5;Info:File exist;attr:" + QString(31, '0') + "1;AssessMask:0"))
        << qPrintable(known);

    // The system's error is reported.
    int patchCode = 0;
    // The new path lies below a regular file, so it can't be created. The call returns the general
    // result and puts the packed code into its last argument.
    EXPECT_EQ(patchFile(file, path("install/old/new"), path("patch/program"), 1, {}, patchCode), PatchFailed);
    EXPECT_EQ(patchCode, code(15, 3));
    EXPECT_EQ(patchFile(file, path("new"), path("missing"), 1, {}, patchCode), PatchFailed);
    EXPECT_EQ(patchCode, code(3, 2));
}

TEST_F(UpdateManager, FoldersThatWouldDestroyEachOtherAreRefused)
{
    // The target is given as the same path, with a slash at the end, by way of another folder and
    // through a link. Comparing the texts of the paths would miss the last three.
    ASSERT_TRUE(QFile::link(path("install"), path("alias")));
    const struct
    {
        QString target;
        bool inPlace;
    } cases[] = {
        {"install", true}, {"install/", true}, {"v1/../install", true}, {"alias", true}, {"", false}};
    for (const auto& [target, inPlace] : cases) {
        SCOPED_TRACE(qPrintable(target));
        CUpdateBinPatchManager manager;
        prepare(manager, inPlace);
        // Setting such a folder succeeds; the refusal comes only from apply, which knows all the
        // folders and changes nothing before it fails with 144.
        ASSERT_EQ(manager.setTargetDir(path(target)), PatchDone);
        EXPECT_EQ(manager.apply(nullptr, 1), PatchFailed);
        int id = 0;
        manager.getLastError(&id, nullptr);
        EXPECT_EQ(id, 144);
        EXPECT_EQ(treeOf("install"), first);
    }
    CUpdateBinPatchManager manager;
    EXPECT_LT(manager.setSourceDir(path("missing")), 0);
    EXPECT_LT(manager.setPatchDir(path("install/program/patch")), 0);
    // The manager has no valid folders after the refused calls, so running it must give a negative
    // result.
    EXPECT_LT(manager.apply(nullptr, 1), 0);

    // A folder can't contain its own backup.
    ASSERT_EQ(QDir().rename(path("patch"), path("install/patch")), true);
    const Tree before = treeOf("install");
    prepare(manager);
    // Must come after prepare, which sets the patch folder to its usual place.
    manager.setPatchDir(path("install/patch"));
    EXPECT_EQ(manager.apply(nullptr, 1), PatchFailed);
    EXPECT_EQ(treeOf("install"), before);
}

TEST_F(UpdateManager, PatchesTheSavedCopyOfASignedFile)
{
    // For this file the update also keeps a copy of the new content under utility/diffbase, with
    // _bk added to the name.
    const QString name = "sulohome/vek";
    write("v1/" + name, program);
    write("v2/" + name, program + "2");
    write("install/" + name, program);
    ASSERT_TRUE(updates::makeUpdate(path("v1"), path("v2"), path("patch")));
    ASSERT_EQ(apply(false), PatchDone);
    const QString saved = "utility/diffbase/" + name + "_bk";
    EXPECT_EQ(treeOf("install").value(saved), program + "2");

    // Signing changes the installed file, so a patch made for the delivered content no longer fits
    // it. The saved copy still has that content.
    write("install/" + name, "signed since");
    QDir(path("patch")).removeRecursively();
    QDir().mkpath(path("target"));
    ASSERT_TRUE(updates::makeUpdate(path("v2"), path("v1"), path("patch")));
    // Without the saved copy the patch is applied to the changed file and fails. With it, the
    // update from the second version back to the first succeeds.
    for (const bool useDiffBase : {false, true}) {
        CUpdateBinPatchManager manager;
        prepare(manager, true);
        manager.setUseDiffBase(useDiffBase);
        EXPECT_EQ(manager.apply(nullptr, 0), useDiffBase ? PatchDone : PatchFailed);
    }
    EXPECT_EQ(treeOf("target").value(name), program);
}

TEST_F(UpdateManager, ConcurrentUpdatesHaveSeparateErrors)
{
    constexpr int rounds = 20;
    // Each thread has its own patch and target folder, but all of them read the same installation.
    // The name is also that of the patch file, so a mixed-up error text could be traced to its
    // thread.
    const auto run = [&](int number) {
        const QString name = QString::number(number);
        const QString patch = path("patch" + name);
        const QString target = path("target" + name);
        QDir().mkpath(target);
        // The x can't be the digest of the patched program, so each run fails at the first line
        // with 126.
        EXPECT_TRUE(updates::writeDescription(
            patch, {"file|change|program|" + name + "|x", "file|add|" + name + '|'}));
        QFile::copy(path("patch/program"), patch + '/' + name);
        // Repeated rounds give the threads more chances to overlap; a single short run could
        // finish before the next thread has started.
        for (int round = 0; round < rounds; ++round) {
            CUpdateBinPatchManager manager;
            manager.setInPlace(true);
            manager.setSourceDir(path("install"));
            manager.setPatchDir(patch);
            manager.setTargetDir(target);
            const auto report = [&](const PatchProgress* progress) {
                // A path below another thread's target would mean that reports reach the wrong
                // manager.
                EXPECT_TRUE(progress->text.startsWith(target + '/'));
            };
            EXPECT_EQ(manager.apply(report, 1), PatchFailed);
            int id = 0;
            QString text;
            manager.getLastError(&id, &text);
            EXPECT_EQ(id, 126);

            // The text must fit the number from the same manager, even while the other threads are
            // failing too.
            EXPECT_TRUE(text.startsWith("program|"));
        }
    };
    std::vector<std::thread> threads;
    for (int number : {1, 3, 5})
        threads.emplace_back(run, number);
    // The threads use the fixture and local variables by reference, so they must all end before
    // the test does. Destroying a thread that wasn't joined would end the program.
    for (std::thread& thread : threads)
        thread.join();
}
