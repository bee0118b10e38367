/*
 * Writes settings through one object or process and reads them back through another, through the
 * file itself, or after that file has been emptied, damaged, locked or edited by hand. Most tests
 * work on the one INI file that settingsFile() names, and child processes play the other programs
 * that share it. Where a failure must be told, or must stay silent, a Reports object collects the
 * messages from its construction on. The last tests turn to the configuration centre, which keeps
 * values per owner, and to the product file, whose shipped values the user's own file overrides.
 */
#include "platform/Settings.h"

#include "platform/Diagnostics.h"
#include "platform/FileDescriptor.h"
#include "platform/IniFormat.h"
#include "platform/SettingsWatcher.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcc.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/GuiTest.h"

#include <QDateTime>
#include <QRect>
#include <QSize>

#include <csignal>
#include <future>
#include <map>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using platform::Settings;

namespace {

// Asks the environment on each call, so the path follows the XDG_CONFIG_HOME of the moment.
QString settingsFile()
{
    return qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane/settings.ini";
}

// Records what the platform layer reports.
class Reports
{
public:
    Reports()
    {
        // The sink keeps a pointer to this object, so the destructor has to take it out again; a
        // later report would otherwise append to a destroyed list.
        platform::setReportSink(
            [this](platform::Severity, const QString&, const QString& message) { messages << message; });
    }
    ~Reports() { platform::setReportSink({}); }

    QStringList messages;
};

} // namespace

using SettingsOfOthers = support::GuiTest;

// The second setValue is the last change. Once the file is empty, the state before that change has
// to come back: "kept" is still 1 and "lost" is gone.
TEST_F(SettingsOfOthers, AnEmptiedFileLosesOnlyTheLastChanges)
{
    krt::KCommonSettings settings;
    settings.setValue("kept", 1);
    settings.setValue("lost", 2);
    support::writeFile(settingsFile(), "");
    krt::KCommonSettings next;
    EXPECT_TRUE(waitFor([&] { return !next.contains("lost"); }));
    EXPECT_EQ(next.value("kept"), 1);
    // Removed settings don't reappear.
    next.remove("kept");
    // An empty file counts as a lost one and brings back older values, so a file without settings
    // must still contain something. Otherwise "kept" would return after its removal.
    EXPECT_NE(QFileInfo(settingsFile()).size(), 0);
}

// The last file was replaced so recently that the power failure has emptied it, too.
TEST_F(SettingsOfOthers, AnEmptyLastFileDoesntHideTheEarlierOne)
{
    krt::KCommonSettings settings;
    settings.setValue("kept", 1);
    settings.setValue("lost", 2);
    // Builds three generations: zeros in the file itself, nothing in ".last", and in ".earlier"
    // the state that has "kept" but not yet "lost". Reading has to pass over the first two.
    ASSERT_TRUE(QFile::rename(settingsFile() + ".last", settingsFile() + ".earlier"));
    support::writeFile(settingsFile() + ".last", "");
    // Some file systems leave zeros.
    support::writeFile(settingsFile(), QByteArray(100, '\0'));
    EXPECT_TRUE(waitFor([] { return !krt::KCommonSettings().contains("lost"); }));
    EXPECT_EQ(krt::KCommonSettings().value("kept"), 1);
}

TEST(Settings, FindsAKeyByEveryPathAndSpelling)
{
    // One value is looked up in three ways that differ in case, in the separator and in whether
    // the path starts with the registry's root. Each must lead to the same entry, and queryString
    // gives it as text.
    krt::KCommonSettings().setValue("DisableMavLog", 1);

    Settings byApplication(QSettings::UserScope, "Halvane", "Divive");
    byApplication.beginGroup("6.0/common");
    EXPECT_EQ(byApplication.value("disablemavlog"), QVariant(1));
    EXPECT_EQ(Settings("HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\Common").value("disableMAVlog"),
              QVariant(1));
    EXPECT_EQ(krt::settings::queryString(QSettings::UserScope, "Software\\Halvane\\Divive\\6.0\\Common",
                                         "disablemavlog"),
              "1");
}

TEST(Settings, ValuesKeepTheirTypeInTheFile)
{
    // Several values look alike as text and differ in type, such as 5, qint64(5) and "5", or true
    // and "true". Others are hard to write down: quint64(-1) is too large for a signed number,
    // 0xd800 is half a surrogate pair that UTF-8 can't express, and the string with "@Size(1 2)"
    // must not come back as a size.
    const QVariantList values = {
        5,
        -7,
        true,
        2.0,
        0.1,
        1e300,
        qint64(5),
        quint64(-1),
        "text",
        "",
        "5",
        "true",
        " blanks, \"quotes\" \\ and\nlines\t; [x] = @Size(1 2)",
        QString::fromUtf8("云文档 🙂"),
        QString(QChar(0xd800)),
        QByteArray("\0\xff=\n", 4),
        QStringList({"a, b", "", "c\"]"}),
        QStringList(),
        QSize(3, -4),
        QRect(1, 2, 3, 4),
        QVariantList({1, "two"}),
        QVariantMap({{"key", QByteArray("value")}}),
        QDateTime(QDate(2026, 12, 24), QTime(18, 0), Qt::UTC),
        QVariant(),
    };
    Settings settings(QSettings::UserScope, "types");
    // The names contain the characters that structure an INI file, and end in a wide blank that
    // trimming would remove.
    for (int i = 0; i < values.size(); ++i)
        ASSERT_TRUE(settings.setValue(QString("odd = [name]; %1\u3000").arg(i), values[i]));
    // A changed time makes this process read the file again, as another process would.
    QFile file(settingsFile());
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    ASSERT_TRUE(file.setFileTime(QDateTime(QDate(2030, 1, 1), QTime()), QFileDevice::FileModificationTime));

    for (int i = 0; i < values.size(); ++i) {
        // The default tells an absent key from a stored invalid QVariant: the last value has to
        // come back invalid, not as "missing".
        const QVariant read = settings.value(QString("ODD = [name]; %1\u3000").arg(i), "missing");
        // Comparing the values is not enough, because QVariant converts before it compares:
        // QVariant(5) equals QVariant("5").
        EXPECT_EQ(read.userType(), values[i].userType()) << i;
        EXPECT_EQ(read, values[i]) << i;
    }
    // A pointer has no form that could be stored, so the refusal must show in the return value.
    EXPECT_FALSE(settings.setValue("pointer", QVariant::fromValue<QObject*>(nullptr)));
}

TEST(Settings, AProgramsOwnTypesSurviveProgramsThatDontKnowThem)
{
    const QList<int> sizes = {200, 600};
    // The type's stream operators are registered in the child alone. This process therefore finds
    // an entry in the file that it can't decode yet.
    support::wait(support::inProcess([&sizes] {
        qRegisterMetaTypeStreamOperators<QList<int>>("QList<int>");
        Settings(QSettings::UserScope, "editor").setValue("splitter", QVariant::fromValue(sizes));
    }));
    const Reports reports;
    Settings settings(QSettings::UserScope, "editor");
    // Writing another key replaces the file, and the entry that this process can't decode has to
    // be carried over unchanged.
    EXPECT_TRUE(settings.setValue("other", 1));
    // Until the type is registered, the entry reads as if it were absent, and without a report,
    // since the file isn't damaged.
    EXPECT_EQ(settings.value("splitter", "missing"), "missing");
    EXPECT_TRUE(reports.messages.isEmpty());

    // From here on the same object can decode the entry, which shows that its stored form was kept
    // through the write above.
    qRegisterMetaTypeStreamOperators<QList<int>>("QList<int>");
    EXPECT_EQ(settings.value("splitter").value<QList<int>>(), sizes);
}

TEST(Settings, GroupsAreListedRemovedAndNumbered)
{
    Settings settings(QSettings::UserScope, "Halvane", "Divive");
    settings.setValue("Top", 1);
    settings.setValue("group/First/deep", 1);
    settings.setValue("Group/second", 2);
    settings.setValue("groupies", 3);
    settings.beginGroup("GROUP");
    EXPECT_EQ(settings.childGroups(), QStringList("First"));
    EXPECT_EQ(settings.childKeys(), QStringList("second"));
    // Keys directly in the group come before those of its subgroups; by name alone, "First/deep"
    // would be first. Both spellings of the group count as one.
    EXPECT_EQ(settings.allKeys(), QStringList({"second", "First/deep"}));
    // Indexes count from 0 but are stored from 1, so index 2 becomes the group "3". The one
    // endGroup() below leaves the index together with the group.
    settings.setArrayIndex(2);
    settings.setValue("entry", "x");
    settings.endGroup();
    EXPECT_EQ(settings.value("group/3/entry"), "x");

    // "groupies" begins with the same letters but is not in the group, so it has to stay.
    settings.remove("group");
    EXPECT_EQ(settings.allKeys(), QStringList({"groupies", "Top"}));
    // An empty name stands for the whole current group, which here is everything in this place.
    settings.remove("");
    EXPECT_TRUE(settings.allKeys().isEmpty());
}

TEST(Settings, TheMachinesValuesHoldUntilTheUserHasOwnOnes)
{
    Settings machine(QSettings::SystemScope, "Halvane", "Divive");
    Settings user(QSettings::UserScope, "Halvane", "Divive");
    machine.setValue("colour", "blue");
    EXPECT_EQ(user.value("colour"), "blue");
    EXPECT_TRUE(user.contains("colour"));
    // The user's value hides the machine's without changing it, and the key is still listed once
    // although both files have it.
    user.setValue("colour", "red");
    EXPECT_EQ(user.value("colour"), "red");
    EXPECT_EQ(machine.value("colour"), "blue");
    EXPECT_EQ(user.childKeys(), QStringList("colour"));
    // Every user has to be able to read the machine's file, whereas the user's own is closed to
    // others.
    EXPECT_TRUE(QFile::permissions(Settings::fileName(QSettings::SystemScope)) & QFile::ReadOther);
    EXPECT_FALSE(QFile::permissions(Settings::fileName(QSettings::UserScope)) & QFile::ReadOther);
}

TEST(Settings, ALinkedFileIsReplacedWhereItStands)
{
    const QString target = qEnvironmentVariable("HOME") + "/my-settings.ini";
    support::writeFile(target, "[Halvane]\nkey=1\n");
    // QFile::link creates no folders and fails if the name is taken, so the folder must exist and
    // the settings file must not.
    QDir().mkpath(QFileInfo(settingsFile()).path());
    ASSERT_TRUE(QFile::link(target, settingsFile()));
    Settings settings(QSettings::UserScope, "Halvane");
    EXPECT_EQ(settings.value("key"), 1);
    settings.setValue("key", 2);
    // Renaming a new file onto the link would leave a plain file here and the old content in the
    // target. The link has to stay and the target has to change.
    EXPECT_TRUE(QFileInfo(settingsFile()).isSymLink());
    EXPECT_EQ(support::contentOf(target), "[Halvane]\nkey=2\n");
}

TEST(Settings, ProcessesWritingAtOnceLoseNoKey)
{
    constexpr int processes = 4;
    constexpr int keys = 150;
    for (int process = 0; process < processes; ++process) {
        support::inProcess([process] {
            // Processes 0 and 2 share one place, 1 and 3 the other, so writers meet both within a
            // group and across groups. The process number in each key keeps the names distinct.
            Settings settings(QSettings::UserScope, "Halvane", QString("writer%1").arg(process % 2));
            for (int key = 0; key < keys; ++key)
                settings.setValue(QString("%1-%2").arg(process).arg(key), key);
        });
    }
    for (int process = 0; process < processes; ++process)
        ::wait(nullptr);
    // Counted one level above both places: 4 processes with 150 keys each make 600. A writer that
    // replaced the file from an outdated copy would drop some of them.
    EXPECT_EQ(Settings(QSettings::UserScope, "Halvane").allKeys().size(), processes * keys);
}

TEST_F(SettingsOfOthers, AreSeenAtOnceAndEditedFilesSoonAfter)
{
    // The two pipes keep the processes in step: the child announces a round after setValue has
    // returned, and goes on once this process has checked it.
    int told[2];
    int heard[2];
    ASSERT_TRUE(::pipe(told) == 0 && ::pipe(heard) == 0);
    constexpr int rounds = 500;
    support::inProcess([&] {
        Settings settings(QSettings::UserScope, "Halvane");
        for (int i = 1; i <= rounds; ++i) {
            settings.setValue("round", i);
            if (::write(told[1], &i, sizeof i) < 0 || ::read(heard[0], &i, sizeof i) < 0)
                return;
        }
    });
    const Settings settings(QSettings::UserScope, "Halvane");
    for (int i = 0; i < rounds;) {
        ASSERT_EQ(::read(told[0], &i, sizeof i), ssize_t(sizeof i));
        // There is no waiting here on purpose: a value must be visible as soon as the other
        // process's setValue has returned.
        ASSERT_EQ(settings.value("round"), i);
        ASSERT_EQ(::write(heard[1], &i, sizeof i), ssize_t(sizeof i));
    }
    ::wait(nullptr);

    support::writeFile(settingsFile(), "[Halvane]\nround=by hand\n");
    // An edit by hand doesn't go through Settings, so it may take a while to be noticed.
    EXPECT_TRUE(waitFor([&] { return settings.value("round") == "by hand"; }));
}

TEST(Settings, AKilledWriterLeavesACompleteFile)
{
    const Reports reports;
    for (int round = 0; round < 20; ++round) {
        int written[2];
        ASSERT_EQ(::pipe(written), 0);
        const pid_t writer = support::inProcess([&] {
            Settings settings(QSettings::UserScope, "Halvane", "killed");
            for (int i = 1;; ++i) {
                // The changing length, from 0 to 699 characters, makes the file grow and shrink,
                // so an incomplete write would leave a cut or mixed file.
                settings.setValue(QString("key%1").arg(i % 50), QString(i % 700, 'x'));
                settings.setValue("last", i);
                if (::write(written[1], &i, sizeof i) < 0)
                    return;
            }
        });
        ::usleep(3000 + 500 * round);
        ::kill(writer, SIGKILL);
        // The writer must be gone and this process's own writing end closed before the loop below,
        // which would otherwise wait for more data instead of meeting the end of the pipe.
        support::wait(writer);
        ::close(written[1]);
        int last = 0;
        while (::read(written[0], &last, sizeof last) == sizeof last) {
        }
        ::close(written[0]);
        // The pipe holds the numbers whose setValue had returned. The file may be one ahead if the
        // kill came between setValue and the write to the pipe, hence "at least".
        EXPECT_GE(Settings(QSettings::UserScope, "Halvane", "killed").value("last").toInt(), last);
    }
    EXPECT_TRUE(reports.messages.isEmpty()) << reports.messages.join('\n').toStdString();
}

TEST(Settings, AMalformedLineIsReportedAndTheRestHolds)
{
    support::writeFile(
        settingsFile(),
        "[Halvane/Divive]\nfirst=1\nno value here\nsecond=\"open\nthird=@Size(1)\nfourth=plain "
        "text\n[broken\nfifth=5\n[Halvane/Divive]\nsixth=06\n");
    const Reports reports;
    Settings settings(QSettings::UserScope, "Halvane", "Divive");
    EXPECT_EQ(settings.value("second", "default"), "default");
    EXPECT_EQ(settings.value("fourth"), "plain text");
    EXPECT_EQ(settings.value("sixth"), "06");
    // One report for each malformed line, although three values have been read by now.
    ASSERT_EQ(reports.messages.size(), 4);
    EXPECT_TRUE(reports.messages[0].startsWith(settingsFile() + ":3: ")) << reports.messages[0].toStdString();
    EXPECT_TRUE(reports.messages[3].startsWith(settingsFile() + ":7: "));

    // Writing drops the malformed lines from the file, so the file as it was is first kept under
    // another name.
    settings.setValue("first", 2);
    EXPECT_TRUE(QFile::exists(settingsFile() + ".damaged"));
    EXPECT_EQ(settings.childKeys(), QStringList({"first", "fourth", "sixth"}));

    const QByteArray damagedAgain = "[Halvane/Divive]\nfirst=@Size(1)\n";
    support::writeFile(settingsFile(), damagedAgain);
    // The new content must be noticed by the write itself, and its copy takes the place of the
    // earlier damaged one.
    settings.setValue("second", 2);
    EXPECT_EQ(support::contentOf(settingsFile() + ".damaged"), damagedAgain);
}

TEST(Settings, AFileThatCantBeReadForAWhileIsNotReplaced)
{
    support::writeFile(settingsFile(), "[Halvane]\nkept=1\n");
    const Reports reports;
    Settings settings(QSettings::UserScope, "Halvane");
    rlimit files;
    ASSERT_EQ(::getrlimit(RLIMIT_NOFILE, &files), 0);
    // With a soft limit of 0, each attempt to open a file fails, even for root. The hard limit
    // stays as it is, so that the soft one can be raised again.
    const rlimit none{0, files.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &none), 0);
    EXPECT_EQ(settings.value("kept", "default"), "default");
    EXPECT_EQ(settings.value("kept", "default"), "default");
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &files), 0);
    // Two failed reads in a row give one report.
    EXPECT_EQ(reports.messages.size(), 1);

    // If the failed reads had been taken for an empty file, this write would replace the file with
    // "new" alone and lose "kept".
    EXPECT_TRUE(settings.setValue("new", 2));
    EXPECT_EQ(settings.value("kept"), 1);
}

TEST(SettingsSlow, AProgramThatIsStoppedWhileItWritesDoesNotStopOthers)
{
    Settings settings(QSettings::UserScope, "Halvane");
    // The first write also creates the lock file, which the open below expects to exist, as it
    // doesn't pass O_CREAT.
    EXPECT_TRUE(settings.setValue("key", 1));
    {
        const platform::FileDescriptor lock(
            ::open(QFile::encodeName(settingsFile() + ".lock").constData(), O_RDWR));
        // flock locks belong to the open file, not to the process, so this one also holds off a
        // setValue in the same process. That call has to give up after a while and return false.
        ASSERT_EQ(::flock(lock, LOCK_EX), 0);
        EXPECT_FALSE(settings.setValue("key", 2));
    }
    EXPECT_TRUE(settings.setValue("key", 3));
}

TEST(Settings, AndOtherFilesAreTheUsersIfRootCreatesThem)
{
    const QByteArray home = QFile::encodeName(qEnvironmentVariable("XDG_CONFIG_HOME"));
    const QByteArray path = QFile::encodeName(settingsFile());
    // The folder's owner decides whose the new files are, so the folder is handed to another user
    // first. Without root's rights this fails.
    if (::chown(home.constData(), support::Nobody, support::Nobody) != 0)
        GTEST_SKIP() << "Only root can do this, and not in each container.";
    EXPECT_TRUE(Settings(QSettings::UserScope, "Halvane").setValue("first", 1));
    // The second write replaces a file that exists already, and the replacement must not fall back
    // to root.
    EXPECT_TRUE(Settings(QSettings::UserScope, "Halvane").setValue("new", 2));
    EXPECT_TRUE(platform::writeWholeFile(home + "/folder/file", QByteArray("text")));
    for (const QByteArray& name :
         {home + "/corvane", path, path + ".lock", home + "/folder", home + "/folder/file"}) {
        struct stat state;
        ASSERT_EQ(::stat(name.constData(), &state), 0);
        EXPECT_EQ(state.st_uid, support::Nobody) << name.constData();
    }
}

TEST(Settings, WhatCantBeWrittenIsRefusedAndReported)
{
    // Not even root can create a folder below a file.
    support::writeFile(qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane", "");
    const Reports reports;
    Settings settings(QSettings::UserScope, "Halvane", "Divive");
    EXPECT_FALSE(settings.setValue("key", 1));
    // A refused value must not linger in memory either, or this process would see a setting that
    // no other one does.
    EXPECT_FALSE(settings.contains("key"));
    EXPECT_EQ(reports.messages.size(), 1);
}

using SettingsWatcher = support::GuiTest;

TEST_F(SettingsWatcher, TellsWhatOtherProcessesChangeInItsPartOnly)
{
    Settings place(QSettings::UserScope, "Halvane", "Divive");
    place.beginGroup("watched");
    platform::SettingsWatcher watcher(place);
    int changes = 0;
    QObject::connect(&watcher, &platform::SettingsWatcher::changed, [&] { ++changes; });

    const auto write = [](const QString& key, int value) {
        support::wait(support::inProcess(
            [&] { Settings(QSettings::UserScope, "Halvane", "Divive").setValue(key, value); }));
    };
    // The key lies deeper than the watched group and spells it differently, and still has to
    // count.
    write("Watched/deep/key", 1);
    EXPECT_TRUE(waitFor([&] { return changes == 1; }));
    write("elsewhere", 1);
    write("watched/key", 1);
    EXPECT_TRUE(waitFor([&] { return changes == 2; }));
    // "elsewhere" must not add to the count. The short further wait would catch a signal for it
    // that comes late.
    EXPECT_FALSE(waitFor([&] { return changes > 2; }, 100));
    EXPECT_EQ(place.value("key"), 1);
}

TEST(ConfigurationCentre, KeepsOwnersApartAndEscapesNamesOnRequest)
{
    using namespace krt::kcc;
    EXPECT_TRUE(setValue("vekoffice/common/comb_switch", true));
    EXPECT_TRUE(setValue("vekoffice/common/comb_switch", "mine", {1, "user/1"}));
    EXPECT_EQ(value("vekoffice/common/comb_switch"), true);
    EXPECT_EQ(value("vekoffice/common/comb_switch", {}, {1, "user/1"}), "mine");
    // "user" is another owner than "user/1", not a level above it, so nothing is found.
    EXPECT_FALSE(value("vekoffice/common/comb_switch", {}, {1, "user"}).isValid());

    KCCBaseSettings settings;
    settings.beginGroup("vekoffice");
    settings.beginGroup("common");
    EXPECT_EQ(settings.currentGroupPerfix(), "vekoffice/common/");
    EXPECT_TRUE(settings.contains("comb_switch"));
    settings.setEnableRegKeyEscape(true);
    // With escaping on, the slash and the backslash belong to the name. Read without escaping, the
    // same text is a path through groups, and no value is there.
    settings.setValue("C:\\folder/file", 1);
    settings.endGroup();
    settings.setEnableRegKeyEscape(false);
    EXPECT_FALSE(settings.contains("common/C:/folder/file"));
}

TEST(ConfigurationCentre, TellsTheOutcomeOnceTheCallHasAnswered)
{
    // Waiting for the future below keeps the test from ending before the callback has told its
    // outcome.
    std::promise<std::thread::id> told;
    EXPECT_TRUE(
        krt::kcc::flushWrite("key", 1, {}, [&told](bool ok, const QString& key, const QVariant& value) {
            EXPECT_TRUE(ok && key == "key" && value == 1);
            told.set_value(std::this_thread::get_id());
        }));
    // The callback runs on another thread. On this one, it would be called before the function returns.
    EXPECT_NE(told.get_future().get(), std::this_thread::get_id());
}

TEST(Product, GivesEachValueOfTheShippedFileWhateverTheCaseOfItsName)
{
    QFile file(krt::dirs::resources("product.ini"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    std::map<std::pair<QString, QString>, QVariant> values;
    // Reads the shipped file directly, as the reference for the lookups below, which change the
    // case of group and name.
    EXPECT_TRUE(
        platform::parseIni(file.readAll(), file.fileName(), "product",
                           [&values](const QString& group, const QString& key, const QVariant& value) {
                               values[{group, key}] = value;
                           }));
    // The loop below would pass without checking anything if the file were empty or hardly read.
    EXPECT_GT(values.size(), 300u);
    for (const auto& [name, value] : values) {
        const QVariant read = krt::product::value(name.first.toLower(), name.second.toUpper());
        EXPECT_TRUE(read == value && read.userType() == value.userType()) << name.second.toStdString();
    }
    EXPECT_FALSE(krt::product::value("Support", "neverHeardOf").isValid());
}

TEST(Product, TheUsersFileOverridesTheShippedOne)
{
    const QString own = qEnvironmentVariable("XDG_CONFIG_HOME") + "/corvane/product.ini";
    support::writeFile(own, "[support]\nEntryControlEnable=true\nbroken\n");
    const Reports reports;
    krt::product::KRTRegInfo place;
    // Each default is the opposite of the expected answer where a file decides: the first answer
    // comes from the user's file, the second from the shipped one, as the user's doesn't name that
    // switch.
    EXPECT_TRUE(krt::product::getFuncSwitchState("EntryControlEnable", false, place));
    EXPECT_FALSE(krt::product::getFuncSwitchState("EnableEntCloudConfigModule", true, place));
    EXPECT_TRUE(krt::product::getFuncSwitchState("neverHeardOf", true, place));
    // A switch that neither file names can still be set in the common settings, which then win
    // over the default.
    krt::KCommonSettings().setValue("neverHeardOf", false);
    EXPECT_FALSE(krt::product::getFuncSwitchState("neverHeardOf", true, place));
    // The broken third line is reported once, however many switches are asked for.
    ASSERT_EQ(reports.messages.size(), 1);
    EXPECT_TRUE(reports.messages[0].startsWith(own + ":3: "));
}
