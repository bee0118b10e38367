/*
 * Checks the core helpers for paths, data folders, cloud user ids, settings, translated texts and
 * file kinds, mostly as tables of inputs and expected results. Several tests first prepare what
 * the helpers read: files below the temporary folder, stored settings, an environment variable or
 * the product file. Where a test stores something and reads it in a later step, the order of its
 * steps is part of the check.
 */
#include "core/CloudUser.h"
#include "core/DataFolders.h"
#include "core/FileKinds.h"
#include "core/KCompatibleDiviveSettings.h"
#include "core/KMultiLangHelper.h"
#include "core/PathHelpers.h"
#include "platform/krt/settings.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QDir>

#include <sys/file.h>
#include <unistd.h>

namespace {

QString temporary(const QString& name)
{
    // TMPDIR has to be set, as an empty value would put the name directly below the root folder.
    return qEnvironmentVariable("TMPDIR") + '/' + name;
}

QString cloudPath(QString path, QString info = "info")
{
    // Both strings are changed in place, so the helper takes copies and joins the results, which
    // lets one comparison cover the two.
    corvane::transCloudInfo(path, info);
    return path + " | " + info;
}

} // namespace

TEST(PathHelpers, AFolderIsLockedWhileAnythingInItIsWrittenOrLocked)
{
    const QString folder = temporary("tree");
    ASSERT_TRUE(corvane::makePath(folder + "/a//b/"));
    // A hidden file, because a plain directory listing would skip it and report the folder as
    // free.
    QFile file(folder + "/a/b/.hidden");
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    // The link leads from tree/a back to tree itself, so a search that followed links would go
    // round in circles.
    ASSERT_EQ(::symlink("..", QFile::encodeName(folder + "/a/up").constData()), 0);
    EXPECT_TRUE(corvane::checkIsFileLocking(file.fileName()));
    EXPECT_TRUE(corvane::checkIsFileLocking(folder));
    file.close();
    EXPECT_FALSE(corvane::checkIsFileLocking(folder));

    // Opening for reading does not count as locking; the exclusive flock() on the same handle
    // does.
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    EXPECT_FALSE(corvane::checkIsFileLocking(folder));
    ASSERT_EQ(::flock(file.handle(), LOCK_EX), 0);
    EXPECT_TRUE(corvane::checkIsFileLocking(folder));
    EXPECT_FALSE(corvane::checkIsFileLocking(folder + "/missing"));
}

TEST(PathHelpers, PathsAreClassifiedMadeAndConverted)
{
    // Two leading separators of either kind or a web scheme are enough, in upper or lower case and
    // even without a host.
    for (const char* path : {"//server/share", "\\\\server", "HTTPS://x", "http:"})
        EXPECT_TRUE(corvane::isNetWorkPath(path)) << path;
    for (const char* path : {"/", "x", "relative/path", "/no/such/folder"})
        EXPECT_FALSE(corvane::isNetWorkPath(path)) << path;

    for (const char* path : {"/", "/home/me/a b", "C:", "C:\\", "C:x/y", "C:/dir/file.txt"})
        EXPECT_TRUE(corvane::isValidAbsolutePath(path)) << path;
    // "C:x" is relative to the current folder of the drive, and characters such as * and | are
    // refused in paths of both styles.
    for (const char* path : {"", "C", "C:x", "1:/x", "C:/a*b", "relative/path", "/a|b", "~/x"})
        EXPECT_FALSE(corvane::isValidAbsolutePath(path)) << path;
    // Built from parts, because a null character inside a literal would end the string there.
    EXPECT_FALSE(corvane::isValidAbsolutePath(QString("/a") + QChar::Null + "b"));

    // /proc/version is a file, so no folder can be made below it, whatever rights the process has.
    for (const char* path : {"", "/proc/version/below a file"})
        EXPECT_FALSE(corvane::makePath(path)) << path;
    // Runs of mixed separators become one backslash, and those at the start and end are dropped.
    EXPECT_EQ(corvane::toCloudSeparators("\\\\a/\\b//c\\"), "a\\b\\c");
    EXPECT_EQ(corvane::toCloudSeparators("/\\"), "");

    // Case and the kind of separator make no difference, and a folder lies inside itself.
    EXPECT_TRUE(corvane::isInsideFolder("/home/Me/cloud\\x", "/home/me/Cloud/"));
    EXPECT_TRUE(corvane::isInsideFolder("/home/me/cloud", "/home/me/cloud"));
    EXPECT_TRUE(corvane::isInsideFolder("/home", "/"));
    // A common beginning is not enough: the match has to end at a separator.
    EXPECT_FALSE(corvane::isInsideFolder("/home/me/cloud files/x", "/home/me/cloud"));
    EXPECT_FALSE(corvane::isInsideFolder("/backup/home/me/cloud/x", "/home/me/cloud"));
    // The ".." must be resolved first, as the text alone does start with the folder.
    EXPECT_FALSE(corvane::isInsideFolder("/home/me/cloud/../other", "/home/me/cloud"));
}

TEST(DataFolders, AnAdministratorMovesThem)
{
    EXPECT_EQ(corvane::appDataDir(), qEnvironmentVariable("XDG_DATA_HOME"));
    EXPECT_EQ(corvane::localAppDataDir(), qEnvironmentVariable("XDG_STATE_HOME"));

    krt::KCommonSettings common;
    // A number, an overlong text and an empty text are each passed over, and the default folder
    // stays in use.
    for (const QVariant& ignored : {QVariant(5), QVariant(QString(300, 'x')), QVariant("")}) {
        common.setValue("SpecifyAppDataPath", ignored);
        EXPECT_EQ(corvane::appDataDir(), qEnvironmentVariable("XDG_DATA_HOME"));
    }
    common.setValue("SpecifyAppDataPath", temporary("moved"));
    EXPECT_EQ(corvane::localAppDataDir(), temporary("moved/LocalAppdata"));
    EXPECT_EQ(corvane::userDataDir(true), temporary("moved/Appdata/Halvane/VEK Cloud Files/userdata"));
    // The folder is there although the test itself never creates it.
    EXPECT_TRUE(QFileInfo(corvane::userDataDir(true)).isDir());

    EXPECT_EQ(corvane::cloudUserInfoDir("domainSection", "default"), "default");
    platform::Settings("HKEY_CURRENT_USER\\Software\\Halvane\\VEKCloud\\userinfo")
        .setValue("domainSection", "");
    // A stored empty value is an answer of its own; the default is used only when nothing is
    // stored.
    EXPECT_EQ(corvane::cloudUserInfoDir("domainSection", "default"), "");
}

TEST(CloudUser, IdsKeepAllTheirDigits)
{
    const struct
    {
        QVariant user, company;
        QString userId;
        // The id as an unsigned 64-bit number, or 0 if it is not numeric, as for "ann". The large
        // cases exceed the signed range: 9223372036854775808 is 2^63, and a detour through double
        // would lose digits.
        quint64 number;
        QString companyId;
    } cases[] = {
        {{}, {}, "", 0, "0"},
        {"", "", "", 0, "0"},
        {"18446744073709551615", "9223372036854775808", "18446744073709551615", 18446744073709551615u,
         "9223372036854775808"},
        {quint64(9223372036854775808u), 218, "9223372036854775808", 9223372036854775808u, "218"},
        {"ann", "0", "ann", 0, "0"},
    };
    for (const auto& [user, company, userId, number, companyId] : cases) {
        krt::KVEKCloudSettings settings;
        // The first case stores nothing and has to stay first, because values written by one round
        // are still there in the next.
        if (user.isValid())
            settings.setValues({{"userinfo/userid", user}, {"userinfo/companyid", company}});
        EXPECT_EQ(corvane::cloudUserId(), userId);
        EXPECT_EQ(corvane::cloudUserNumber(), number);
        EXPECT_EQ(corvane::cloudCompanyId(), companyId);
    }
}

TEST(KCompatibleDiviveSettings, BothStoresBehaveAlike)
{
    for (const bool useConfigurationCentre : {false, true}) {
        KCompatibleDiviveSettings settings(useConfigurationCentre);
        settings.beginGroup("group");
        for (const char* key : {"a", "b", "c"})
            settings.setValue(key, key);
        // QSettings::remove("") deletes the whole current group. Neither an empty list nor an
        // empty key in a list may have that effect, so "b" has to survive both calls.
        settings.removeAll({});
        settings.removeAll({"a", "", "c"});
        EXPECT_FALSE(settings.contains("a"));
        EXPECT_EQ(settings.value("b"), "b");
        settings.endGroup();
        EXPECT_EQ(settings.value("group/b"), "b");
        EXPECT_EQ(settings.value("missing", 7), 7);
    }
    // Reads the store directly, to show that the keys were really removed from it and not just
    // hidden by the wrapper.
    EXPECT_EQ(platform::Settings("Software\\Halvane\\Divive\\group").childKeys(), QStringList("b"));
}

TEST(KCompatibleDiviveSettings, TheCallersSettingsStayItsOwn)
{
    platform::Settings own(QSettings::UserScope, "somewhere");
    own.beginGroup("list");
    {
        // The wrapper is destroyed before own is read again, so it must neither delete the
        // caller's object nor leave the group that the caller opened.
        KCompatibleDiviveSettings settings(false, &own);
        settings.setCurrentGroupPerfix("ignored", 2);
        settings.setValue("key", 1);
        EXPECT_EQ(settings.currentGroupPerfix(), "");
    }
    EXPECT_EQ(own.path(), "somewhere/list/3");
    EXPECT_EQ(own.value("key"), 1);
}

TEST(KMultiLangHelper, TheInterfaceLanguagesTextIsChosen)
{
    qputenv("LANG", "en_US.UTF-8");
    const QJsonObject object = {{"title", "plain"},
                                {"title_i18n", QJsonObject{{"en_US", "English"}}},
                                {"other", "only"},
                                {"other_i18n", QJsonObject{{"de_DE", "Deutsch"}}},
                                {"number", 5}};
    using corvane::KMultiLangHelper::getI18nValueByLang;
    // A text for the current language wins. Without one, as for "other" with German alone, the
    // plain text is used, and a value that is not a string gives an empty result.
    EXPECT_EQ(getI18nValueByLang(object, "title"), "English");
    EXPECT_EQ(getI18nValueByLang(object, "other"), "only");
    EXPECT_EQ(getI18nValueByLang(object, "number"), "");
    EXPECT_EQ(getI18nValueByLang(object, "missing"), "");
}

TEST(FileKinds, EachProgramTakesItsSuffixes)
{
    support::writeProductFile("[Support]\nVisioReadOnly=true\n");
    struct Case
    {
        const char* appType;
        const char* suffix;
        bool isSupported;
    };
    // Program names and suffixes are compared without regard to case, and an empty program name or
    // suffix matches nothing here.
    for (const Case& check :
         {Case{"VEK", "DOCX", true}, Case{"vek", "xlsx", false}, Case{"zarn", "pdf", true},
          Case{"flow", "pos", false}, Case{"flow", "vsdx", true}, Case{"zarn", "ofd", false},
          Case{"", "form", false}, Case{"zarn", "form", true}, Case{"zarn", "", false}})
        EXPECT_EQ(corvane::checkIsVekDiviveSupport(check.appType, check.suffix), check.isSupported)
            << check.appType << ' ' << check.suffix;

    EXPECT_EQ(corvane::getAppNameBySuffix("TXT"), "vek");
    EXPECT_EQ(corvane::getAppNameBySuffix("csv"), "plix");
    // A suffix has one answer here even if several programs take it: pdf leads to vek, although
    // zarn supports it above.
    EXPECT_EQ(corvane::getAppNameBySuffix("pdf"), "vek");
    EXPECT_EQ(corvane::getAppNameBySuffix("exe"), "");
}

TEST(FileKinds, SizesAreShownShort)
{
    using corvane::convertSpaceSizeToString;
    EXPECT_EQ(convertSpaceSizeToString(0, false, false), "0K");
    // Sizes below one kilobyte are shown as 1, so that a small file does not look empty. Kilobytes
    // have no decimals: 1536 / 1024 = 1.5 becomes 1, while 1.5 megabytes keep their fraction.
    EXPECT_EQ(convertSpaceSizeToString(500, true, false), "1 KB");
    EXPECT_EQ(convertSpaceSizeToString(1536, false, false), "1K");
    EXPECT_EQ(convertSpaceSizeToString(10240, false, false), "10K");
    EXPECT_EQ(convertSpaceSizeToString(1572864, true, false), "1.5 MB");
    EXPECT_EQ(convertSpaceSizeToString(10 << 20, false, false), "10M");
    // The cast comes before the shift because 2^31 does not fit into an int.
    EXPECT_EQ(convertSpaceSizeToString(quint64(1) << 31, false, true), "2.00G");
    // P is the largest unit: 2^64 / 2^50 = 16384.
    EXPECT_EQ(convertSpaceSizeToString(~quint64(0), false, false), "16384P");
}

TEST(FileKinds, DisplayedCloudPathsLeadToTheUsersDocuments)
{
    EXPECT_EQ(cloudPath("VEK网盘\\x"), "我的云文档\\x | info");
    EXPECT_EQ(cloudPath("云文档\\x"), "我的云文档\\x | info");
    // The prefix is taken off the path and the marker off the info; the two calls below do the
    // reverse and add both.
    EXPECT_EQ(cloudPath("VEK云文档\\我的云文档\\x", "0@virutal_item\\7"), "我的云文档\\x | \\7");
    EXPECT_EQ(cloudPath("团队文档\\x"), "我的云文档\\团队文档\\x | 0@virutal_item\\info");
    // The info already starts with a separator, so no second one is inserted after the marker.
    EXPECT_EQ(cloudPath("与我共享", "\\7"), "我的云文档\\与我共享 | 0@virutal_item\\7");
    // The rest of the path is discarded, unlike in the other cases.
    EXPECT_EQ(cloudPath("Groups\\x"), "VEK Cloud\\Cloud Team Document | info");
    EXPECT_EQ(cloudPath("/home/x"), "/home/x | info");
}
