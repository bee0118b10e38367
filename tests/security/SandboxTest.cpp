/*
 * Checks the sandbox from its stored configuration to its effect on real programs. The first tests
 * write, parse and alter a SandboxConfig, derive a program's flags and lists from it, and feed
 * SandboxReports with events made by hand. For the last ones, SandboxProduct writes a product file
 * that puts the test process itself under the sandbox. They start programs directly and through a
 * library that is loaded later, and a refused start shows as EACCES or its text.
 */
#include "services/remoteconfig/KTesselData.h"
#include "services/security/sandbox/RIzuvovuController.h"
#include "services/security/sandbox/SandboxCache.h"
#include "services/security/sandbox/SandboxReports.h"

#include "platform/krt/dirs.h"
#include "platform/krt/krt.h"
#include "support/HostTest.h"
#include "support/ProductFile.h"

#include <QLibrary>
#include <QProcess>
#include <QTemporaryDir>

#include <cerrno>

namespace {

using namespace corvane;

// Returns the configuration that is read from these tokens, after this machine's own beginning of the file.
SandboxConfig parsed(const std::string& tokens)
{
    // The text up to the first semicolon belongs to this machine, so it is borrowed from a fresh
    // serialization. With the beginning of another machine the parser returns nothing.
    const std::string text = serializeSandboxConfig({});
    const std::optional<SandboxConfig> read = parseSandboxConfig(text.substr(0, text.find(';') + 1) + tokens);
    EXPECT_TRUE(read);
    return read.value_or(SandboxConfig());
}

TEST(SandboxCache, KeepsEverythingButWhatWouldChangeOtherValues)
{
    SandboxConfig configuration;
    configuration.enable = false;
    configuration.memoryHook = configuration.wmiCreateProcessIntercept = true;
    configuration.value7 = std::numeric_limits<qint64>::min();
    configuration.value5 = -5;
    configuration.appList = QStringList{"vek", "grüße"};
    // The second entry contains semicolons and would be read back as further tokens, such as
    // 0=true, so it is dropped whole. The empty entry goes too, which leaves a and c.
    configuration.blackProcessList = QStringList{"a", "b;8=1;0=true", "", "c"};
    ASSERT_TRUE(writeSandboxCache(configuration));
    SandboxConfig expected = configuration;
    expected.blackProcessList = QStringList{"a", "c"};
    EXPECT_TRUE(readSandboxCache() == expected);

    const std::string text = serializeSandboxConfig({});
    // The beginning differs between machines, so only the rest is compared. This pins down the
    // order of the tokens and their defaults.
    EXPECT_EQ(text.substr(text.find(';')),
              ";0=true;1=false;2=true;3=false;4=false;13=false;12=false;11=false;9=true;18=false;19=false;"
              "16=false;17=false;23=false;24=false;25=false;26=true;5=0;6=0;7=0;8=0;"
              "20=vek,vorn,plix,pdf,ofd,vekoffice,;21=;22=;");
    EXPECT_FALSE(parseSandboxConfig("1:2:3:4:5:6;0=false;")) << "of another machine";
}

TEST(SandboxCache, DamagedTokensAreSkipped)
{
    // 2147483648 is one more than a 32-bit int holds, so value5 keeps its default, while value7
    // takes the largest 64-bit number. Only the exact word "true" is true, so 0=TRUE turns enable
    // off. Empty list entries vanish: "a,,b," gives a and b, and "," gives an empty list.
    const SandboxConfig read =
        parsed("5=2147483648;6=x;7=9223372036854775807;0=TRUE; 24junk=true;2;x=1;10=true;"
               "-1=true;99=true;20=,;21=a,,b,;8=1");
    SandboxConfig expected;
    expected.value7 = std::numeric_limits<qint64>::max();
    expected.enable = expected.peCheckIntercept = false;
    expected.memoryHook = true;
    expected.appList.clear();
    expected.blackProcessList = QStringList{"a", "b"};
    expected.pinned = 1;
    EXPECT_TRUE(read == expected) << serializeSandboxConfig(read);
}

TEST(SandboxConfig, OnlineParametersChangeTheNextStart)
{
    SandboxConfig kept;
    kept.virtualFunctionHook = true;
    kept.blackProcessList = QStringList{"a"};
    QVariantMap parameters;
    // Looks at parameters anew on each call, so the cases below only have to replace the map.
    const auto changed = [&] {
        return withOnlineParameters(kept, [&](const char* key) { return parameters.value(key); });
    };
    EXPECT_FALSE(changed()) << "none has come yet";

    parameters = {{"is_enable_sandbox", "true"},
                  {"is_hook_regedit", true},
                  {"enable_app_list", "vek,,vorn"},
                  {"black_process_list", ""}};
    // Splitting "vek,,vorn" keeps the empty entry, unlike reading the cache. The empty
    // black_process_list, however, leaves the kept list as it was.
    EXPECT_EQ(changed()->appList, QStringList({"vek", "", "vorn"}));
    EXPECT_EQ(changed()->blackProcessList, QStringList("a"));
    EXPECT_TRUE(changed()->regHook);
    // The parameters mention neither switch, so both end up off, even the one that was on in kept.
    EXPECT_FALSE(changed()->virtualFunctionHook || changed()->peCheckIntercept);

    parameters = {{"is_enable_sandbox", false}, {"is_hook_regedit", true}};
    // When the sandbox is turned off, the request for is_hook_regedit is ignored, and the kept
    // hook and list survive. Only the four switches set here change.
    SandboxConfig off = kept;
    off.enable = off.peCheckIntercept = false;
    off.disableFileCheckIntercept = off.disableProcessCheckIntercept = true;
    EXPECT_TRUE(*changed() == off) << serializeSandboxConfig(*changed());
}

TEST(SandboxConfig, ProgramsBesidesTheMainOnesGetNoLists)
{
    SandboxConfig configuration;
    configuration.blackProcessList = QStringList{"a"};
    configuration.newProcessBlackListIntercept = true;
    constexpr int restricted = 0x0924;
    const auto flags = [&](const char* name) { return buildExecArgs(configuration, name).flags; };
    EXPECT_EQ(flags("vek"), 0x0A28);
    EXPECT_EQ(buildExecArgs(configuration, "vek").blackProcessList, QStringList("a"));
    // Names are compared exactly, so Vek with a capital letter isn't vek and gets the restricted
    // flags.
    for (const char* const name : {"zarn", "mavmisc", "Vek", "gallery"})
        EXPECT_EQ(flags(name), restricted) << name;
    EXPECT_TRUE(buildExecArgs(configuration, "zarn").blackProcessList.isEmpty());
    // This switch lifts zarn to the same flags as vek, but does nothing for gallery.
    configuration.cloudsvrIntercept = true;
    EXPECT_EQ(flags("zarn"), 0x0A28);
    EXPECT_EQ(flags("gallery"), restricted);
}

TEST(SandboxReports, ThatWhichIsKnownIsToldOnce)
{
    QVector<QPair<QString, SandboxReports::Values>> events;
    SandboxReports reports([&](const QString& event, const SandboxReports::Values& values, KDcProbability) {
        events << qMakePair(event, values);
    });
    SandboxIntercept intercept;
    intercept.apiName = "execv";
    intercept.target = "/bin/a";
    reports.handle(intercept);
    // An intercept that is repeated unchanged adds no event.
    reports.handle(intercept);
    ASSERT_EQ(events.size(), 1);
    EXPECT_EQ(events[0].second["api_stack"], "");

    // With a stack, the same intercept counts as new and brings a second event about the modules.
    // The leading 0 belongs to no library, and must neither be lost nor stop the addresses after
    // it.
    intercept.stack = {0, quint64(&errno), quint64(&std::strtol)};
    reports.handle(intercept);
    ASSERT_EQ(events.size(), 3);
    EXPECT_EQ(events[1].first, "rizuvovu_intercept");
    EXPECT_TRUE(events[1].second["api_stack"].startsWith("0x0,0x"));
    EXPECT_EQ(events[2].first, "rizuvovu_module");
    EXPECT_THAT(events[2].second["module_text"].toStdString(), testing::HasSubstr("libcorvane.so"));

    bool isIntact = false;
    SandboxFileIntegrity question;
    question.path = "/bin/sh";
    // The reply has to come before handle returns, since isIntact is checked right afterwards.
    question.answer = [&](bool answer) { isIntact = answer; };
    reports.handle(question);
    EXPECT_TRUE(isIntact);
    EXPECT_EQ(events.last().second, (SandboxReports::Values{{"path", "/bin/sh"}, {"result", "1"}}));
}

// Puts this program into the sandbox.
struct SandboxProduct
{
    SandboxProduct()
    {
        support::writeProductFile(
            "[Support]\nSandbox=true\nSandboxCfgLoadFromOem=true\n[Value/Sandbox]\nappList=tests\n"
            "coreapplicationIntercept=true\nenableNewProcessBlackListIntercept=true\nblackProcessList="
            "\"date,sh\"\n"
            "peCheckIntercept=true\npeCheckWhiteList=trusted\n");
    }
};

// SandboxProduct is the first base, so the product file is written before anything in HostTest is
// constructed.
class SandboxTest : private SandboxProduct, public support::HostTest
{
protected:
    static QString start(const QString& program)
    {
        QProcess process;
        process.start(program, QStringList());
        const bool isStarted = process.waitForStarted();
        process.waitForFinished();
        // Qt puts the name of the failed call before the colon, and only the system's text behind
        // it is returned.
        return isStarted ? "started" : process.errorString().section(": ", 1);
    }
    // Creates a program that other users could have changed.
    QString changeable(const char* name)
    {
        const QString path = folder.filePath(name);
        QFile::copy("/bin/true", path);
        QFile::setPermissions(path, QFile::Permissions(0x7777));
        return path;
    }

    QTemporaryDir folder;
};

TEST_F(SandboxTest, ForbiddenAndChangedProgramsDontStart)
{
    EXPECT_EQ(start("/bin/true"), "started");
    // The product file names just "date", which covers both the search by name and the full path.
    EXPECT_EQ(start("date"), "Permission denied");
    EXPECT_EQ(start("/bin/date"), "Permission denied");
    EXPECT_EQ(start("/bin/no-such-program"), "No such file or directory");

    // Everyone may write to either copy, but only "trusted" is on the product's peCheckWhiteList,
    // so the other one is refused.
    EXPECT_EQ(start(changeable("trusted")), "started");
    const QString program = changeable("changed");
    EXPECT_EQ(start(program), "Permission denied");
    GetSandboxController()->shutdown();
    EXPECT_EQ(start(program), "started") << "nobody is there to answer";
    // A forbidden name needs no answer from the controller, so it is still refused after the
    // shutdown.
    EXPECT_EQ(start("date"), "Permission denied");
}

TEST_F(SandboxTest, LibrariesThatAreLoadedLaterAreInItToo)
{
    // The sandbox is already at work when this library is loaded, so the calls that start programs
    // from inside it must be caught as well.
    QLibrary library(krt::dirs::frameworks("addons/starter/") + krt::getLibFileName("starter"));
    for (const char* const name : {"spawnProgram", "execInChild", "execWithListInChild",
                                   "execWithEnvironmentInChild", "execFileInChild", "execAtFolderInChild"}) {
        // Each of these functions returns 0 or the error number of the failed start, so a refusal
        // can be told from a missing program.
        const auto start = reinterpret_cast<int (*)(const char*)>(library.resolve(name));
        ASSERT_TRUE(start) << name;
        EXPECT_EQ(start("/bin/true"), 0) << name;
        EXPECT_EQ(start("/bin/date"), EACCES) << name;
        EXPECT_EQ(start("/bin/no-such-program"), ENOENT) << name;
    }
    for (const char* const name :
         {"execFileInChild", "execAtFolderInChild", "execDeletedFileInChild", "execOwnPathInChild"}) {
        const auto start = reinterpret_cast<int (*)(const char*)>(library.resolve(name));
        ASSERT_TRUE(start) << name;
        // QFile::copy doesn't overwrite, so each function gets a file that is named after it.
        const QString program = changeable(name);
        // An unchanged program with the name that the system shows for the deleted one.
        ASSERT_TRUE(QFile::copy("/bin/true", program + " (deleted)"));
        EXPECT_EQ(start(QFile::encodeName(program).constData()), EACCES) << name;
    }
    const auto runInShell = reinterpret_cast<int (*)()>(library.resolve("runInShell"));
    ASSERT_TRUE(runInShell);
    EXPECT_EQ(runInShell(), EACCES);
}

} // namespace
