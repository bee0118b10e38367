/*
 * Checks how the folders of a cloud user are chosen, stored and found again: those for the cache,
 * the synchronised files, the tags and the drive. The fixtures write a product file and then
 * create the application under the service's program name. The tests compare the path maker's
 * answers with real folders, with the settings below "usercenter" and, for the drive, with the
 * rows of a database. Several tests remove "usercenter" midway, so that an answer can't come from
 * the settings.
 */
#include "services/cloud/KCachePathMaker.h"
#include "core/KCoreApplication.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "runtime/database/KDB.h"
#include "support/EventLoopTest.h"
#include "support/Files.h"
#include "support/ProductFile.h"

#include <QDir>
#include <QTemporaryDir>

#include <sys/stat.h>

namespace {

const QString User = "4711";

// Tests as the cloud service's process, which is the only one that examines and stores the drive's place.
class KCachePathMakerTest : public support::EventLoopTest
{
protected:
    // The product file is written before the application is created. Derived fixtures pass their
    // settings through the parameter, because their own constructor bodies would run too late for
    // that.
    explicit KCachePathMakerTest(const QByteArray& product = "")
    {
        support::writeProductFile(product);
        application =
            std::make_unique<KCoreApplication>(m_argumentCount, m_arguments, "zarn", "Divive", "6.0.0");
    }

    static QString home(const QString& path) { return QDir::homePath() + path; }
    static void write(const QString& path) { support::writeFile(path, ""); }
    static QString stored(const QString& key)
    {
        return krt::KVEKCloudSettings().value("usercenter/" + User + '/' + key).toString();
    }

    const KCachePathMaker& maker = KCachePathMaker::getInstance();

private:
    // Qt refers to the count and the array as long as the application exists. They are declared
    // before `application` and therefore outlive it.
    int m_argumentCount = 1;
    char m_programName[5] = "zarn";
    char* m_arguments[2] = {m_programName, nullptr};

protected:
    std::unique_ptr<KCoreApplication> application;
};

class SharedCloudTest : public KCachePathMakerTest
{
protected:
    SharedCloudTest()
        : KCachePathMakerTest("[Value/CloudFilePath]\nrootPath=" + QFile::encodeName(home("/share")) + '\n')
    {}
};

class CloudDriveTest : public KCachePathMakerTest
{
protected:
    CloudDriveTest()
        : KCachePathMakerTest("[Product]\nDriveMode=true\n")
    {
        // This also creates the folder, which must exist before `fillDatabase` opens a database in
        // it.
        cacheRoot = maker.makeCacheRootPath(User);
    }

    struct Node
    {
        QString id;
        QString parent;
        QString cloudId;
        QString path;
    };
    // A failed ASSERT only leaves this function, and the calling test goes on. The name column
    // stays empty in all rows.
    void fillDatabase(const std::vector<Node>& nodes)
    {
        corvane::KDB database;
        ASSERT_TRUE(database.open(cacheRoot + "/cache.db", true));
        ASSERT_TRUE(database.createTable("fs_metadata_table", "id, parentid, cloudFileId, name, localPath"));
        for (const Node& node : nodes)
            ASSERT_TRUE(database.insertItem("fs_metadata_table", "id, parentid, cloudFileId, name, localPath",
                                            {node.id, node.parent, node.cloudId, "", node.path}));
    }
    // Uses EXPECT because ASSERT can't be used in a function that returns a value. If the count
    // can't be read, the initial -1 matches no expected number.
    int nodeCount()
    {
        corvane::KDB database;
        int count = -1;
        EXPECT_TRUE(database.open(cacheRoot + "/cache.db", false));
        EXPECT_TRUE(database.getCount("fs_metadata_table", count));
        return count;
    }
    QString decide() { return maker.makeDriveSyncFileRootPath(User, ""); }

    QString cacheRoot;
    const QString personal = '/' + krt::product::getVEKDriveDisplayName();
};

} // namespace

TEST_F(KCachePathMakerTest, FoldersAreDecidedOnceAndSurviveLostSettings)
{
    const QString cache = maker.makeCacheRootPath(User);
    EXPECT_EQ(cache, home("/VEK Cloud Files/.4711"));
    EXPECT_TRUE(QDir(cache).exists());
    EXPECT_EQ(maker.makeSyncFileRootPath(User, "Ann", ""), home("/VEK Cloud Files/4711"));
    krt::KVEKCloudSettings().remove("usercenter");
    EXPECT_EQ(maker.getUserCacheFileRootPath(User), cache);
    EXPECT_EQ(maker.getUserSyncFileRootPath(User), home("/VEK Cloud Files/4711"));

    // A folder that can't be used any more is replaced.
    write(home("/file"));
    // A plain file lies where the parent folder should be, so this folder can't be created and the
    // previous one is chosen again.
    maker.setUserCacheFileRootPath(User, home("/file/cache"));
    EXPECT_EQ(maker.makeCacheRootPath(User), cache);
    EXPECT_FALSE(maker.checkCacheRootPath("//server/share"));
    EXPECT_FALSE(maker.checkCacheRootPath("cache"));
}

TEST_F(KCachePathMakerTest, SettingsFromAnotherHomeLeadToTheSameFolderInThisOne)
{
    const QString here = home("/VEK Cloud Files/4711");
    const QTemporaryDir disk(home("-disk"));
    ASSERT_TRUE(QDir(disk.path()).mkdir("VEK Cloud Files"));
    const QString deleted = disk.filePath("VEK Cloud Files/4711");
    // Each pair holds the stored path and the one expected on reading. The cloud folder of another
    // home moves to this one, even if that home's path merely begins with the same characters.
    // `deleted` stays as it is, since its parent exists on the other disk. Missing places inside
    // this home or on an absent disk stay too, and so does a folder of another home that isn't the
    // cloud folder.
    const std::pair<QString, QString> cases[] = {
        {"/home/somebody-else/VEK Cloud Files/4711", here},
        {home("-of-somebody-else/VEK Cloud Files/4711"), here},
        {deleted, deleted},
        {home("/missing/VEK Cloud Files/4711"), home("/missing/VEK Cloud Files/4711")},
        {"/media/missing disk/VEK Cloud Files/4711", "/media/missing disk/VEK Cloud Files/4711"},
        {"/home/somebody-else/Documents", "/home/somebody-else/Documents"},
    };
    for (const auto& [path, expected] : cases) {
        maker.setUserSyncFileRootPath(User, path);
        EXPECT_EQ(maker.getUserSyncFileRootPath(User), expected);
        EXPECT_EQ(stored("syncFileRoot"), path) << "reading stores nothing";
        krt::KVEKCloudSettings().remove("usercenter");
        EXPECT_EQ(maker.getUserSyncFileRootPath(User), expected) << "from the copy of the settings";
    }
}

TEST_F(SharedCloudTest, AMissingDriveOfTheAdministratorIsNotReplaced)
{
    const QString root = home("/share/VEK Cloud Files/4711");
    EXPECT_EQ(maker.makeSyncFileRootPath(User, "Ann", ""), root);
    ASSERT_TRUE(QDir(root).exists());
    ASSERT_TRUE(QFile::rename(home("/share"), home("/unplugged")));
    // The plain file keeps the share from simply being created again. The user who already has a
    // folder there keeps its path, whereas a new one gets a folder at home.
    write(home("/share"));
    EXPECT_EQ(maker.makeSyncFileRootPath(User, "Ann", ""), root);
    EXPECT_EQ(stored("syncFileRoot"), root);
    EXPECT_EQ(maker.makeSyncFileRootPath("4712", "Bea", ""), home("/VEK Cloud Files/4712")) << "a new user";
}

TEST_F(SharedCloudTest, AllUsersCanHaveFoldersInTheAdministratorsButOnlyTheirOwn)
{
    const auto modeOf = [](const QString& path) {
        struct stat status = {};
        ::stat(QFile::encodeName(path), &status);
        // ALLPERMS includes the sticky and set-group-ID bits, which the modes below need. If stat
        // fails, the zeroed structure yields 0, which equals none of the expected modes.
        return status.st_mode & ALLPERMS;
    };
    const QString shared = home("/share/VEK Cloud Files");
    QDir().mkdir(home("/share"));
    // 01777 lets everyone create entries but delete only their own; 02770 admits a group and
    // passes it on to new folders. The common folder must take over the administrator's mode
    // unchanged, while each user's folder is closed to others.
    for (const mode_t mode : {01777, 02770}) {
        ASSERT_EQ(::chmod(QFile::encodeName(home("/share")), mode), 0);
        EXPECT_EQ(maker.makeCacheRootPath(User), shared + "/.4711");
        EXPECT_EQ(maker.makeSyncFileRootPath(User, "Ann", ""), shared + "/4711");
        EXPECT_EQ(modeOf(shared), mode);
        // Only the access bits are compared, because a folder created in one with the set-group-ID
        // bit may inherit that bit.
        EXPECT_EQ(modeOf(shared + "/.4711") & ACCESSPERMS, 0700u);
        EXPECT_EQ(modeOf(shared + "/4711") & ACCESSPERMS, 0700u);
        EXPECT_EQ(QDir(home("/share")).entryList(QDir::AllEntries | QDir::NoDotAndDotDot).size(), 1);
        // The settings still contain the folders.
        ASSERT_TRUE(QDir(shared).removeRecursively());
    }
}

TEST_F(KCachePathMakerTest, OnlyTheTagsOfAnOldFolderAreDeleted)
{
    const QString used = maker.makeCacheRootPath(User);
    // With the tag root in /old, the database there is deleted. In the second pass the tag root is
    // the cache folder itself, so the same call must leave the file alone.
    for (const QString& tagRoot : {home("/old"), used}) {
        const QString tags = tagRoot + "/docTag.db";
        write(tags);
        maker.setUserTagCaheFileRootPath(User, tagRoot);
        EXPECT_EQ(maker.getUserTagCacheFileRootPath(User), used);
        EXPECT_EQ(QFile::exists(tags), tagRoot == used);
    }
}

// IDs come from a server and name folders that are deleted, so they must be plain names.
TEST_F(KCachePathMakerTest, IdsThatAreNoNamesCountAsNone)
{
    for (const QString id : {"", ".", "..", "a/b", "../4711"}) {
        EXPECT_EQ(maker.makeCacheRootPath(id), "");
        EXPECT_EQ(maker.fixSyncFileRootPath(id, "Ann"), "");
        maker.setUserCacheFileRootPath(id, home("/x"));
        EXPECT_EQ(maker.getUserCacheFileRootPath(id), "");
        EXPECT_EQ(maker.getVekDriverSyncRootPathList(id), QStringList());
        EXPECT_EQ(maker.getUserConfigBackFilePath(id), "");
    }
    EXPECT_FALSE(QDir(home("/VEK Cloud Files")).exists());
}

TEST_F(CloudDriveTest, LiesAtHomeOrBesideAFolderThatTheUserHasMoved)
{
    EXPECT_EQ(decide(), home("/VEKDrive/4711") + personal);
    EXPECT_EQ(stored("vekDrivePersonalRoot"), home("/VEKDrive/4711") + personal);
    // Without the stored place, `decide` has to choose again. The synchronised files now lie in
    // /Work/Mine, so the drive goes beside that folder, into /Work/VEKDrive.
    krt::KVEKCloudSettings().remove("usercenter");
    maker.setUserCacheFileRootPath(User, cacheRoot);
    maker.setUserSyncFileRootPath(User, home("/Work/Mine"));
    EXPECT_EQ(decide(), home("/Work/VEKDrive/4711") + personal);

    // The folder contains another user's files.
    krt::KVEKCloudSettings().remove("usercenter");
    maker.setUserCacheFileRootPath(User, cacheRoot);
    // With no moved folder, the choice falls on the home folder again. The name 4711 is taken
    // there, so the drive gets 4711_1.
    maker.setUserSyncFileRootPath(User, "");
    EXPECT_EQ(decide(), home("/VEKDrive/4711_1") + personal);
}

TEST_F(CloudDriveTest, WhatTheDatabaseSaysOfAnEmptyFolderGoes)
{
    // Rows 1 to 3 form a chain that starts at the row with the root's cloud id. Row 4 names a
    // parent, 9, that isn't in the table.
    fillDatabase({{"1", "", "CLOUD_ROOT_FILE_ID", "/elsewhere"},
                  {"2", "1", "", "/elsewhere/a"},
                  {"3", "2", "", "/elsewhere/a/b"},
                  {"4", "9", "", "/other"}});
    // A link back to the folder must not lead to an endless search.
    const QString root = home("/VEKDrive/4711") + personal;
    QDir().mkpath(root + "/folder");
    ASSERT_TRUE(QFile::link(root, root + "/folder/back"));
    maker.setPersonalDriveSyncFileRootPath(User, root);
    // A subfolder and a link are not files, so the place counts as empty and is kept, while three
    // of the four rows go.
    EXPECT_EQ(decide(), root);
    EXPECT_EQ(nodeCount(), 1);
}

TEST_F(CloudDriveTest, FilesThatTheDatabaseDoesNotKnowMakeItMove)
{
    const QString root = home("/VEKDrive/4711") + personal;
    // No rows are filled in for this test, so the database has no entry for this file. One such
    // file is enough to give up a stored place.
    write(root + "/somebody's.txt");
    maker.setPersonalDriveSyncFileRootPath(User, root);
    EXPECT_EQ(decide(), home("/VEKDrive/4711_1") + personal);
    EXPECT_EQ(stored("vekDrivePersonalRoot"), home("/VEKDrive/4711_1") + personal);
}
