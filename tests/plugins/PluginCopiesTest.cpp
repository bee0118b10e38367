/*
 * Checks when a copy of a plug-in on the disk may be loaded, which copy is chosen if there are
 * several, and how faults are reported. Copies are built with record() and install() and then
 * changed with touch() or by moving, removing or adding files, since the storages judge a copy by
 * its attribute file and the state of its files. A storage keeps its judgement until reset(), so a
 * change on the disk shows only after that or in a new object. One part writes lists and channel
 * data, which take precedence over the age of the copies.
 */
#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "plugins/channel/KPluginChannelError.h"
#include "plugins/channel/KPluginChannelSecondCache.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KFallBackPoolStorage.h"
#include "plugins/instance/KPluginSetupStorage.h"
#include "plugins/instance/KPluginStorageChecker.h"
#include "plugins/instance/KPluginStorageFinder.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/manager/kpluginconfig.h"
#include "support/Files.h"
#include "support/LoggedLines.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QDateTime>
#include <QDir>

using testing::Contains;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

namespace {

Attribute record(const QString& name, const QString& version)
{
    Attribute attribute;
    attribute.name = name;
    attribute.version = version;
    attribute.type = "dll";
    attribute.host = "common";
    attribute.files = QStringList{"a", "sub/b"};
    return attribute;
}

void write(const QString& path)
{
    support::writeFile(path, "");
}

// Sets the file's time of change to a minute later.
void touch(const QString& path)
{
    // Opening for reading and writing creates a missing file, so this also adds files such as
    // sub/extra or download.zip. A whole minute makes the change clear even where file times are
    // coarse.
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    ASSERT_TRUE(file.setFileTime(QDateTime::currentDateTime().addSecs(60), QFile::FileModificationTime));
}

QString install(const Attribute& attribute)
{
    const QString folder = versionStoragePath(attribute.name, attribute.version, false);
    write(folder + "/a");
    write(folder + "/sub/b");
    write(folder + "/.hidden");
    EXPECT_TRUE(writeAttrPlgFile(folder, attribute));
    return folder;
}

} // namespace

TEST(PluginCopies, AreValidWhileNobodyTouchesThem)
{
    const Attribute chart = record("chart", "1.0.0.1");
    KPluginPoolStorage storage(chart, false, false);
    const QString folder = versionStoragePath("chart", "1.0.0.1", false);
    EXPECT_FALSE(storage.isValid());
    EXPECT_FALSE(storage.isModified());
    EXPECT_EQ(storage.workingPath(), folder);
    EXPECT_TRUE(QDir(folder).exists());

    install(chart);
    EXPECT_FALSE(storage.isValid());
    storage.reset();
    EXPECT_TRUE(storage.isValid());
    EXPECT_EQ(storage.localAttribute().files, chart.files);

    touch(folder + "/sub/b");
    touch(folder + "/download.7z");
    EXPECT_TRUE(storage.isValid());
    storage.reset();
    EXPECT_TRUE(storage.isInvalid());
    EXPECT_TRUE(storage.isModified());
    EXPECT_EQ(storage.modifiedFiles(), QStringList(folder + "/sub/b"));

    storage.abandon();
    // The mark outlasts reset() and takes the place of the modified state, although sub/b is still
    // changed.
    storage.reset();
    EXPECT_TRUE(storage.isAbandoned());
    EXPECT_FALSE(storage.isModified());

    write(folder + "/.next/a");
    write(folder + "/.new/a");
    // The plug-in's files, the package and the two working folders .next and .new go. The hidden
    // file and the attribute file stay.
    EXPECT_TRUE(storage.clear());
    EXPECT_EQ(QDir(folder).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
              QStringList({".hidden", "__attr.plg"}));
}

TEST(PluginCopies, CountAsChangedByWhatTheRecordSaysOfTheirFiles)
{
    // The list of files to check decides what counts. Empty means the record's own files, a and
    // sub/b, the word none in angle brackets means no file, and a folder's name means its content.
    // A listed file that doesn't exist spoils the copy even if nothing was touched. With *.*, an
    // added file such as sub/extra counts too, but not .new or the package and its temporary file.
    const struct
    {
        const char* files;
        const char* touched;
        bool isUntouched;
    } cases[] = {{"", "a", false},
                 {"", "extra", true},
                 {"<none>", "a", true},
                 {"sub", "sub/b", false},
                 {"sub", "a", true},
                 {"missing", "", false},
                 {"*.*", "", true},
                 {"*.*", "sub/extra", false},
                 {"a;sub/b", "a", false},
                 {"*.*", ".new", true},
                 {"*.*", "download.zip", true},
                 {"*.*", ".download.zip.new1", true}};
    for (const auto& c : cases) {
        Attribute attribute = record("chart", "1.0.0.1");
        attribute.check_filelist = c.files;
        attribute.url = "https://office.example/chart.zip?of=1";
        const QString folder = install(attribute);
        if (*c.touched)
            touch(folder + '/' + c.touched);
        KPluginPoolStorage storage(attribute, false, false);
        EXPECT_EQ(storage.isValid(), c.isUntouched) << c.files << ' ' << c.touched;
        // Otherwise an added file, such as sub/extra, could make the copy of a later case invalid.
        QDir(folder).removeRecursively();
    }
    // Folders with links aren't valid, because a link could lead anywhere, even in a circle.
    Attribute attribute = record("chart", "1.0.0.1");
    attribute.check_filelist = "*.*";
    const QString folder = install(attribute);
    // The link in sub leads to its parent, so a walk would go through sub/link/sub/link without an
    // end.
    ASSERT_TRUE(QFile::link("..", folder + "/sub/link"));
    EXPECT_FALSE(KPluginPoolStorage(attribute, false, false).isValid());
}

TEST(PluginCopies, LeavesFoldersOfOtherPluginsAndOutsideThePoolAlone)
{
    const QString folder = install(record("other", "1.0.0.1"));
    const QString wanted = versionStoragePath("chart", "1.0.0.1", false);
    // The folder now has the name of chart, but its attribute file still says other. The copy is
    // refused, and its files stay, since they belong to another plug-in.
    ASSERT_TRUE(QDir().rename(folder, wanted));
    KPluginPoolStorage storage(record("chart", "1.0.0.1"), false, false);
    EXPECT_FALSE(storage.isValid());
    EXPECT_TRUE(storage.nameMismatch());
    EXPECT_TRUE(QFile::exists(wanted + "/a"));

    const QString outside = QFileInfo(corvane::getPluginDirPath(corvane::PluginFolder_Pool, false)).path();
    write(outside + "/chart_1/file");
    // Joined to the pool's path, this name would lead to chart_1 beside the pool, the folder made
    // above. The storage therefore has no path at all, and clear() succeeds without deleting
    // anything.
    KPluginPoolStorage escaping(record("../chart", "1"), false, false);
    EXPECT_FALSE(escaping.isValid());
    EXPECT_EQ(escaping.workingPath(), "");
    escaping.abandon();
    EXPECT_TRUE(escaping.clear());
    // Without a folder of its own, an installed plug-in would use the folder of all installed plug-ins.
    KPluginPoolStorage installed(record("addons", "1"), true, false);
    EXPECT_EQ(installed.workingPath(), "");
    EXPECT_TRUE(installed.clear());
    EXPECT_EQ(QDir(outside + "/chart_1").entryList(QDir::Files), QStringList("file"));
}

TEST(PluginCopies, OfOnlinePluginsHaveNoFiles)
{
    // The last argument marks an online plug-in. Such a storage is valid without a copy, and
    // workingPath() names a folder that isn't made, unlike in the first test.
    KPluginPoolStorage storage(record("chart", "1.0.0.1"), false, true);
    EXPECT_TRUE(storage.isValid());
    storage.abandon();
    EXPECT_TRUE(storage.clear());
    EXPECT_FALSE(QDir(storage.workingPath()).exists());
}

TEST(PluginCopies, TheFirstWholeOlderOneStandsIn)
{
    touch(install(record("chart", "1.0.0.1")) + "/a");
    const QString expected = install(record("chart", "1.0.0.2"));
    install(record("chart", "1.0.0.3"));
    Attribute chart = record("chart", "2.0.0.0");
    chart.fallback_version = "../chart_1.0.0.3;0.9.0.0;1.0.0.1;;1.0.0.2;1.0.0.3";
    KFallBackPoolStorage storage(chart, false, false);
    EXPECT_TRUE(storage.isValid());
    EXPECT_TRUE(storage.isInvalid());
    EXPECT_EQ(storage.localPath(), expected);
    EXPECT_EQ(storage.workingPath(), versionStoragePath("chart", "2.0.0.0", false));

    chart.fallback_version = "1.0.0.1";
    EXPECT_FALSE(KFallBackPoolStorage(chart, false, false).isValid());
    EXPECT_FALSE(KPluginSetupStorage(chart, false, false).isValid());
}

TEST(PluginCopies, AreFoundByTheListsNotByTheirAge)
{
    support::writeProductFile(
        "[Support]\nPluginChannelV2Protocol=true\n[Value/PluginListCipher]\nKey=\"\"\n");
    // The suite has installed a copy of "greeting", too.
    const char* const names[] = {"chart", "greeting"};
    for (const char* const name : names) {
        for (const char* const version : {"1.0.0.1", "1.0.0.2", "1.0.0.10"}) {
            Attribute copy = record(name, version);
            copy.host = "one;two;three;" + krt::appName();
            install(copy);
        }
    }
    const auto found = [](const QString& name, const QString& host = {}) {
        QString folder;
        EXPECT_TRUE(kpluginconfig::hasPlugin(name, folder, host));
        EXPECT_EQ(folder, kpluginconfig::getPluginPath(name, host.isEmpty() ? krt::appName() : host));
        return folder;
    };
    const QString installed = krt::dirs::frameworks("addons/greeting");
    EXPECT_EQ(found("chart"), versionStoragePath("chart", "1.0.0.10", false)) << "there is no list";
    EXPECT_EQ(found("greeting"), installed);

    const struct
    {
        const char* host;
        const char* version;
        const char* fallback;
        // The listed version wins if it is there, then the first fallback that is there. An empty
        // text says that neither is, so the search goes on as without a list: chart yields its
        // newest copy and greeting the installed one.
        const char* found;
    } cases[] = {{"one", "1.0.0.1", "1.0.0.2", "1.0.0.1"},
                 {"two", "2.0.0.0", "1.0.0.9;1.0.0.2", "1.0.0.2"},
                 {"three", "2.0.0.0", "", ""}};
    for (const auto& c : cases) {
        QString list;
        for (const char* const name : names)
            list += QString("<plugin name='%1' version='%2' fallback_version='%3' type='dll' host='%4'/>")
                        .arg(name, c.version, c.fallback, c.host);
        support::writeFile(corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, true, c.host) +
                               "/plugin.plg",
                           "<plugins>" + list.toUtf8() + "</plugins>");
        const bool isThere = *c.found;
        EXPECT_EQ(found("chart", c.host),
                  versionStoragePath("chart", isThere ? c.found : "1.0.0.10", false));
        EXPECT_EQ(found("greeting", c.host),
                  isThere ? versionStoragePath("greeting", c.found, false) : installed);
    }

    KPluginChannelError error;
    // The program's greeting is instance 7, and instance 7 has version 1.0.0.1. The channel's word
    // outranks the installed copy that was found before.
    const KPluginChannelData channel{{{krt::appName(), {{"greeting", 7}}}}, {{7, {{"version", "1.0.0.1"}}}}};
    const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_ChannelList, true);
    ASSERT_TRUE(KPluginChannelSecondCache(folder).write(channel, 1, error));
    EXPECT_EQ(found("greeting"), versionStoragePath("greeting", "1.0.0.1", false));
}

TEST(PluginCopies, FindsOtherVersionsByTheWholeName)
{
    // This folder's name begins with chart_ too, so a search by that beginning alone would take it
    // for a version of chart.
    install(record("chart_tools", "3.0.0.0"));
    install(record("chart", "2.0.0.0"));
    EXPECT_FALSE(findOtherLocalVersion("chart", "2.0.0.0"));
    // A changed copy still counts as another version, but one without its attribute file or with a
    // version of three parts doesn't.
    touch(install(record("chart", "1.0.0.0")) + "/a");
    EXPECT_TRUE(findOtherLocalVersion("chart", "2.0.0.0"));
    QFile::remove(install(record("chart", "1.0.0.1")) + "/__attr.plg");
    install(record("chart", "1.0.1"));

    QStringList found;
    KPluginStorageFinder finder("chart", "2.0.0.0");
    QObject::connect(&finder, &KPluginStorageFinder::availableVersions,
                     [&found](const QStringList& versions) { found = versions; });
    finder.run();
    EXPECT_THAT(found, UnorderedElementsAre("1.0.0.0"));
}

TEST(PluginCopies, ACheckTellsWhatIsWrong)
{
    const QString folder = install(record("chart", "1.0.0.1"));
    const QString touched = install(record("chart", "1.0.0.2"));
    touch(touched + "/a");
    const QString empty = versionStoragePath("empty", "1.0.0.1", false);
    QDir().mkpath(empty);
    const struct
    {
        const char* name;
        const char* version;
        QString folder;
        int code;
    } cases[] = {
        {"chart", "1.0.0.1", folder, KPluginStorageChecker::STORAGE_CHECK_NONE},
        {"chart", "1.0.0.1", folder + "x", KPluginStorageChecker::STORAGE_CHECK_DIR_NOT_EXISTS},
        {"empty", "1.0.0.1", empty, KPluginStorageChecker::STORAGE_CHECK_GET_ATTR_FAILED},
        {"other", "1.0.0.1", folder, KPluginStorageChecker::STORAGE_CHECK_NAME_MISMATCH},
        {"chart", "1.0.0.2", folder, KPluginStorageChecker::STORAGE_CHECK_VERSION_MISMATCH},
        {"chart", "1.0.0.2", touched, KPluginStorageChecker::STORAGE_CHECK_MODIFIED},
    };
    for (const auto& c : cases) {
        int code = -1;
        KPluginStorageChecker checker(c.name, c.version, c.folder);
        QObject::connect(&checker, &KPluginStorageChecker::checkResult,
                         [&](const QString& version, bool ok, int result) {
                             EXPECT_EQ(version, c.version);
                             EXPECT_EQ(ok, result == 0);
                             code = result;
                         });
        checker.run();
        EXPECT_EQ(code, c.code);
    }

    // check() logs the name of the code, so the log tells what was wrong even where nothing is
    // connected to the signal.
    KPluginStorageChecker("chart", "1.0.0.3", folder).check();
    EXPECT_THAT(
        support::loggedLines(),
        Contains(HasSubstr(("1.0.0.3, " + folder + ", STORAGE_CHECK_VERSION_MISMATCH").toStdString())));
}

TEST(PluginFolders, AreMadeOnRequestAndUnknownKindsHaveNone)
{
    EXPECT_EQ(corvane::getPluginDirPath(corvane::PluginFolder_Pool, false),
              krt::dirs::halvaneHome() + "/vek/addons/pool/win-x64");
    EXPECT_EQ(corvane::getPluginDirPath(corvane::PluginFolder_Installed, false),
              krt::dirs::frameworks() + "/addons");
    const QString list = corvane::getPluginDirPath(corvane::PluginFolder_ApplicationList, true, "notes");
    EXPECT_TRUE(QDir(list).exists());
    EXPECT_TRUE(list.endsWith("/notes"));
    // 5 is no known kind, so the path is empty, although the folder was asked for.
    EXPECT_EQ(corvane::getPluginDirPath(5, true), "");
}
