/*
 * Checks the helpers on which other parts of the program build, among them private folders, locks,
 * ciphers, library loading, tracing and the start of programs. Many tests work on files below the
 * folders that variables such as TMPDIR and XDG_RUNTIME_DIR name, and some change such variables
 * first. Where a result depends on another process, a test forks a child or runs this test program
 * again with a filter, and then reads the exit code. The tests that start programs or talk to the
 * desktop share a fixture with a GUI application.
 */
#include "platform/LibraryFunction.h"
#include "platform/LocalPipe.h"
#include "platform/Modules.h"
#include "platform/RuntimeFolder.h"
#include "platform/desktop/Desktop.h"
#include "platform/krt/KDES.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/checksum.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/info.h"
#include "platform/krt/kcodec.h"
#include "platform/krt/krt.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/pluginconfig.h"
#include "platform/krt/settings.h"
#include "support/ChildProcess.h"
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/HostTest.h"
#include "support/NoDesktopTheme.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "web/bridge/jscore/KCoreJsApiClient.h"

#include <QDBusConnection>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QProcess>
#include <QTemporaryDir>

#include <atomic>
#include <csignal>
#include <thread>

#include <dlfcn.h>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <unistd.h>

using krt::ksafe::KProcess;

namespace {

// A key of only 512 bits, which isn't secure.
constexpr char WeakKey[] =
    "MIIBOgIBAAJBANZkC6dQz6CzJ7mEhFFK5OesjS34Y1NJGgJ2NUMPporlK6immpALotBcU2bJH9pSBAzNsrB/DLrsL+35BjBz"
    "w0UCAwEAAQJAaPnP4vtkzxEqUGKcz5lWgEIzVuEa8XsH61CqP834BGXRD3WPZgElcYrbCPDvaI+ZrYWXVColH6a8vUM5/kP1"
    "eQIhAOsR0BdMbIdOm+9cCodWULq0f2ROeSrbAUHwDeIZ6fnXAiEA6XrhLg0hYq1awIT+MKrxhVvzEWeEB3uHdlgpNlxXoEMC"
    "IQCja1HIMLguZMbhY5JqPeaHtd3uZOO1mGVKatGsAyn3JwIgM5i/OKEYNqleu9roHbM5SqJmVftNVyX6arHS8bt4decCIBXk"
    "FARwyDSJPynoWW3VOQFCtdgcLkymfOMeIv7m37Il";

} // namespace

TEST(AtExit, RunsFunctionsOnceInReverseOrder)
{
    QString order;
    krt::KAtExit::registerAtExit([&] { order += "1"; });
    krt::KAtExit::registerAtExit([&] {
        order += "2";
        krt::KAtExit::registerAtExit([&] { order += "3"; });
    });
    // The function registered last runs first and gives 2, then comes the one that it registers
    // meanwhile, 3, and then 1. The second call finds nothing left, so the text stays "231".
    krt::clear();
    krt::clear();
    EXPECT_EQ(order, "231");
}

TEST(RuntimeFolder, IsPrivateAndNeverOneThatSomebodyElsePrepared)
{
    // Another user's folder, which everybody may enter, is in the place of ours.
    const QString session = qEnvironmentVariable("XDG_RUNTIME_DIR");
    // The mode is what rules this folder out, as the test itself owns it. The function moves on to
    // TMPDIR instead of tightening the rights of a folder that it didn't make.
    ASSERT_EQ(::mkdir(QFile::encodeName(session + "/corvane").constData(), 0755), 0);
    const QString folder = platform::runtimeFolder();
    EXPECT_TRUE(folder.startsWith(qEnvironmentVariable("TMPDIR") + "/corvane-")) << folder.toStdString();
    struct stat state;
    ASSERT_EQ(::stat(QFile::encodeName(folder).constData(), &state), 0);
    EXPECT_EQ(state.st_mode & 0777, 0700u);
}

TEST(RuntimeFolder, IsNeverAnotherUsers)
{
    const QByteArray taken = QFile::encodeName(qEnvironmentVariable("XDG_RUNTIME_DIR") + "/corvane");
    // Here the mode is right and just the owner is wrong, so the two conditions are checked apart.
    ASSERT_EQ(::mkdir(taken.constData(), 0700), 0);
    if (::chown(taken.constData(), support::Nobody, support::Nobody) != 0)
        GTEST_SKIP() << "only root can give a folder away";
    EXPECT_TRUE(platform::runtimeFolder().startsWith(qEnvironmentVariable("TMPDIR") + "/corvane-"));
}

TEST(RuntimeFolder, IsCreatedAgainAfterTheLastLoginSession)
{
    ASSERT_TRUE(platform::runtimeFolder().startsWith(qEnvironmentVariable("XDG_RUNTIME_DIR")));
    // The folder from the first call is gone after this, so the second call can't simply repeat
    // its earlier answer.
    ASSERT_TRUE(QDir(qEnvironmentVariable("XDG_RUNTIME_DIR")).removeRecursively());
    EXPECT_TRUE(QFileInfo(platform::runtimeFolder()).isDir());
}

TEST(LocalPipe, IsOwnOnlyWithTheUsersOwnProcesses)
{
    if (::getuid() != 0)
        GTEST_SKIP() << "only root can act as another user";
    // Other users can't enter the test's home, so this folder is outside it.
    const QTemporaryDir meeting("/tmp/meeting-XXXXXX");
    // Folder and socket file are open to everybody, so that the file system lets both users
    // connect and the difference has to come from isOwnPipe().
    ASSERT_EQ(::chmod(QFile::encodeName(meeting.path()).constData(), 0777), 0);
    sockaddr_un address{AF_UNIX, {}};
    qstrncpy(address.sun_path, QFile::encodeName(meeting.filePath("pipe")), sizeof address.sun_path);
    const auto* const place = reinterpret_cast<const sockaddr*>(&address);
    const int server = ::socket(AF_UNIX, SOCK_STREAM, 0);
    ASSERT_TRUE(::bind(server, place, sizeof address) == 0 && ::chmod(address.sun_path, 0777) == 0 &&
                ::listen(server, 1) == 0);
    for (const uid_t user : {::getuid(), support::Nobody}) {
        const pid_t program = support::inProcess([&] {
            const int pipe = ::socket(AF_UNIX, SOCK_STREAM, 0);
            // The child stays connected until it is killed, so the pipe has a living process at
            // its other end when it is examined.
            if (::setuid(user) == 0 && ::connect(pipe, place, sizeof address) == 0)
                ::pause();
        });
        const int pipe = ::accept(server, nullptr, nullptr);
        EXPECT_EQ(platform::isOwnPipe(pipe), user == ::getuid()) << user;
        ::close(pipe);
        ::kill(program, SIGKILL);
        support::wait(program);
    }
    ::close(server);
}

TEST(RuntimeFolder, LiesAtHomeWhereSomebodyElseHasTakenItsPlace)
{
    // Without the variable, the folder would be in the user's session if there is one.
    qputenv("XDG_RUNTIME_DIR", "/missing");
    // The place in TMPDIR is occupied by a folder with too open a mode, and the session's folder
    // is missing, which leaves the cache folder at home.
    const QString taken = QString("%1/corvane-%2").arg(qEnvironmentVariable("TMPDIR")).arg(::getuid());
    ASSERT_EQ(::mkdir(QFile::encodeName(taken).constData(), 0755), 0);
    const auto isAtHome = [] {
        return platform::runtimeFolder().startsWith(qEnvironmentVariable("XDG_CACHE_HOME"));
    };
    // Asked in a child, so that nothing this process might remember decides the second call, which
    // stands for a program that starts later.
    EXPECT_EQ(support::wait(support::inProcess([&] { return isAtHome() ? 0 : 1; })), 0);
    // Programs that start later must use the same folder.
    ASSERT_EQ(::rmdir(QFile::encodeName(taken).constData()), 0);
    EXPECT_TRUE(isAtHome());
}

TEST(RuntimeFolder, FileNamesForAnyName)
{
    // Slashes and the leading dot are escaped, so the result is one file name that can't lead out
    // of its folder.
    EXPECT_EQ(platform::fileNameFor("../a/b"), "%2E.%2Fa%2Fb");
    // Names beyond the 255 bytes that Linux file systems commonly allow must be shortened, yet
    // cutting them off would make these two equal.
    EXPECT_NE(platform::fileNameFor(QString(300, 'a')), platform::fileNameFor(QString(301, 'a')));
    EXPECT_LE(platform::fileNameFor(QString(300, QChar(0x4e91))).size(), 200);
}

TEST(ProcessLock, ExcludesOthersUntilItsProcessIsGone)
{
    const std::unique_ptr<IKProcessLockInstance> ours(_XCreateKProcessLockInstance("Global\\name/1"));
    int isLocked[2];
    ASSERT_EQ(::pipe(isLocked), 0);
    const pid_t other = support::inProcess([&] {
        // The pointer isn't kept or deleted, so the lock is held until the process is gone.
        _XCreateKProcessLockInstance("Global\\name/1")->lock();
        if (::write(isLocked[1], "x", 1) == 1)
            ::pause();
    });
    char answer;
    // The byte arrives once the child has the lock; an earlier attempt could find it free.
    ASSERT_EQ(::read(isLocked[0], &answer, 1), 1);
    EXPECT_FALSE(ours->lock(0));
    EXPECT_FALSE(ours->lock(30));
    ::kill(other, SIGKILL);
    // Comes before support::wait() on purpose: the lock has to become free when its process dies,
    // not just when the parent reaps it.
    EXPECT_TRUE(ours->lock(5000));
    support::wait(other);

    // Locks of the same process exclude each other, too.
    const std::unique_ptr<IKProcessLockInstance> second(_XCreateKProcessLockInstance("Global\\name/1"));
    EXPECT_FALSE(second->lock(0));
    ours->unlock();
    EXPECT_TRUE(second->lock(0));
}

TEST(Checksum, IsACrc32OfAnyLength)
{
    EXPECT_EQ(krt::checksum::checksum32_safe("123456789", 9), 0xcbf43926u);
    EXPECT_EQ(krt::checksum::checksum32_safe("The quick brown fox jumps over the lazy dog", 43), 0x414fa339u);
    // With a length of 0, the null pointer isn't read.
    EXPECT_EQ(krt::checksum::checksum32_safe(nullptr, 0), 0u);
}

TEST(Cipher, DataComesBackWithTheSameKeyOnly)
{
    // These sizes lie on both sides of the cipher's block of 8 bytes and include empty data.
    for (const int size : {0, 1, 7, 8, 1000}) {
        const QByteArray original(size, 'x');
        QByteArray data = original;
        QByteArray again = original;
        ASSERT_TRUE(krt::KDES::encrypt("se cret", data) && krt::KDES::encrypt("se cret", again));
        EXPECT_NE(data, again) << "equal texts can't be told apart from others";
        // Eight bytes are added to each message, and the text is padded to full blocks, with a
        // whole extra block if it already fits. Size 7 gives 8 + 8 = 16, and size 8 gives 8 + 16 =
        // 24.
        EXPECT_EQ(data.size(), 8 + (size / 8 + 1) * 8);
        ASSERT_TRUE(krt::KDES::decrypt("se cret", data));
        EXPECT_EQ(data, original);
    }
    QByteArray data = "kept as it was";
    // One key is empty and the other has nine characters, one more than DES takes. Both are
    // refused instead of being filled up or cut.
    for (const char* key : {"", "nine char"}) {
        EXPECT_FALSE(krt::KDES::encrypt(key, data)) << key;
        EXPECT_FALSE(krt::KDES::decrypt(key, data)) << key;
    }
    // The key is usable here, but 14 bytes can't be a ciphertext, which has a multiple of 8. After
    // a failure the caller's data is unchanged.
    EXPECT_FALSE(krt::KDES::decrypt("key", data));
    EXPECT_EQ(data, "kept as it was");
}

TEST(Signatures, HaveTheLengthOfTheKeyWhichMustBeStrong)
{
    // Index 0 holds the key that verifies and index 1 the one that signs.
    std::string longKey[2];
    std::string shortKey[2];
    ASSERT_TRUE(krt::kcodec::KRSAGenerateRSAKey(longKey[0], longKey[1]));
    ASSERT_TRUE(krt::kcodec::generateShortKey(shortKey[0], shortKey[1]));
    std::string signature;
    // An RSA signature is as long as the key's modulus: 512 bytes mean 4096 bits, and 128 bytes
    // mean 1024.
    for (const auto& [key, length] : {std::pair{longKey, 512u}, {shortKey, 128u}}) {
        ASSERT_TRUE(krt::kcodec::KRSASignFile(key[1], "message", signature));
        EXPECT_EQ(signature.size(), length);
        EXPECT_TRUE(krt::kcodec::KRSAVerifyFile(key[0], "message", signature));
        EXPECT_FALSE(krt::kcodec::KRSAVerifyFile(key[0], "massage", signature));
        EXPECT_FALSE(krt::kcodec::KRSAVerifyFile(key[0], "message", ' ' + signature));
    }
    // The variable still holds the signature of the loop's last round, made with the short key, so
    // the long key must turn it down.
    EXPECT_FALSE(krt::kcodec::KRSAVerifyFile(longKey[0], "message", signature));
    EXPECT_FALSE(krt::kcodec::KRSASignFile(WeakKey, "message", signature));
}

TEST(Folders, DownloadFoldersAreRecognisedThroughLinks)
{
    const QString pool = krt::dirs::addons("pool");
    QDir().mkpath(pool);
    const QString link = qEnvironmentVariable("TMPDIR") + "/link";
    ASSERT_TRUE(QFile::link(krt::dirs::resources(), link));
    const QString linkToNothing = link + "-to-nothing";
    // The target doesn't exist yet. Writing through this link would create it inside the
    // installation, so the path has to count as part of that.
    ASSERT_TRUE(QFile::link(krt::dirs::frameworks("new"), linkToNothing));
    const struct
    {
        QString path;
        // Expected from inBlackDownloadDir().
        bool isInstallation;
        // Expected from inPluginDownloadDir(), which also accepts win-x64 beside the pool, but
        // neither data nor a folder whose name merely begins like the pool's.
        bool isPool;
    } cases[] = {
        {pool + "/thing_1.0.0.0/libthing.so", false, true},
        {pool + "/../win-x64/thing", false, true},
        {pool + "/../data/thing", false, false},
        {pool + "2/thing", false, false},
        {krt::dirs::frameworks("addons/thing/new"), true, false},
        {link + "/product.ini", true, false},
        {link + "/missing/../new", true, false},
        {linkToNothing, true, false},
        {pool + "/../../../../.." + krt::dirs::app() + "/new", false, false},
        {"", false, false},
        {"/", false, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(krt::dirs::inBlackDownloadDir(c.path), c.isInstallation) << qPrintable(c.path);
        EXPECT_EQ(krt::dirs::inPluginDownloadDir(c.path), c.isPool) << qPrintable(c.path);
    }
    QString path;
    EXPECT_TRUE(krt::pluginconfig::hasPlugin("ktestcopilot", path));
    EXPECT_EQ(path, krt::dirs::frameworks("addons/ktestcopilot"));
    // This leads back to the addons folder, which exists, so existence alone must not make a name
    // a plugin.
    EXPECT_FALSE(krt::pluginconfig::hasPlugin("../addons", path));
}

TEST(Versions, AreComparedByNumbers)
{
    const struct
    {
        const char* first;
        const char* second;
        int order;
    } cases[] = {
        {"6.0.0.9", "6.0.0.10", -1}, {"6.0", "6.0.0.0", 0}, {"7", "6.9.9.9", 1}, {"", "0.0.0.1", -1}};
    for (const auto& c : cases) {
        EXPECT_EQ(krt::info::versionCompare(c.first, c.second), c.order) << c.first;
        EXPECT_EQ(krt::info::versionCompare(c.second, c.first), -c.order) << c.first;
    }
}

TEST(Libraries, AreLoadedByTheirFullPathOnly)
{
    krt::ksafe::KLibrary library;
    // Refused for its missing path and not because the library is missing: loadFramework() finds
    // it below. The system's loader would search its own list of folders for a bare name.
    EXPECT_FALSE(library.load("libmavlog.so"));
    EXPECT_FALSE(library.loadFramework("nothing"));
    EXPECT_EQ(library.resolve("anything"), nullptr);
    ASSERT_TRUE(library.loadFramework("mavlog"));
    EXPECT_EQ(library.resolve("no such function"), nullptr);
}

TEST(Libraries, FindThePartsOfCorvaneFromAnotherFolder)
{
    const QString path = qEnvironmentVariable("TMPDIR") + "/dialogs.so";
    // The copy lies apart from the libraries it needs, so its own folder can't supply them.
    ASSERT_TRUE(QFile::copy(krt::dirs::frameworks("libkaccountdialogs.so"), path));
    krt::ksafe::KLibrary library;
    EXPECT_TRUE(library.load(path)) << qPrintable(library.errorString());
}

TEST(Libraries, UseThePartsOfTheirOwnInstallation)
{
    const QByteArray other = qgetenv("TMPDIR");
    // The D-Bus library poses as the network one here. If the folder in LD_LIBRARY_PATH came
    // first, the child's HTTP tests would not find their functions.
    ASSERT_TRUE(QFile::copy(krt::dirs::frameworks("libcorvane-dbus.so"), other + "/libcorvane-network.so"));
    for (const char* const linked : {"/libcorvane.so.6", "/libcorvane-ciphers.so.6"})
        ASSERT_TRUE(QFile::link(krt::dirs::frameworks() + linked, other + linked));
    const pid_t child = support::inProcess([&] {
        qputenv("LD_LIBRARY_PATH", other);
        // The loader reads LD_LIBRARY_PATH when a program starts, so a fork alone wouldn't do. The
        // filter leaves out this test, which would otherwise start itself again and again.
        return ::execl("/proc/self/exe", "tests", "--gtest_filter=HttpRequestTest.*:Libraries.Find*",
                       nullptr);
    });
    EXPECT_EQ(support::wait(child), 0);
}

using UpdatedInstallation = support::HostTest;

TEST_F(UpdatedInstallation, ProgramsLoadThePartsThatTheyStartedWith)
{
    // Tells the two roles of this test apart. Without the variable it is the parent, which copies
    // the libraries and starts the program twice; with it, it is the child, which takes away the
    // copy that it has loaded.
    constexpr char variable[] = "COPY_OF_LIBRARIES";
    // Chooses how the copy goes away: empty means that it is deleted, "1" that it is renamed and
    // new files take its place.
    constexpr char isKept[] = "OLD_LIBRARIES_ARE_KEPT";
    QString copy = qEnvironmentVariable(variable);
    const QString libraries = krt::dirs::app() + "/../lib/";
    const auto copyLibraries = [&](const QString& folder) {
        for (const QString& name : QDir(libraries).entryList({"libcorvane*.so.6", "libcorvane-*.so"}))
            ASSERT_TRUE(QFile::copy(libraries + name, folder + '/' + name));
    };
    // Debuggers open this path in their own process.
    const auto loadedFrom = [](const char* library, const char* function) {
        // Zeroed, so that an address outside all modules gives an empty path.
        Dl_info module = {};
        ::dladdr(findLibraryFunction(library, function), &module);
        return QString(module.dli_fname);
    };
    if (copy.isEmpty()) {
        EXPECT_EQ(loadedFrom("libcorvane-network.so", "corvane_createExchange"),
                  QDir::cleanPath(libraries + "libcorvane-network.so"));
        for (const char* const kept : {"", "1"}) {
            const QTemporaryDir folder;
            ASSERT_TRUE(QDir(folder.path()).mkdir("lib"));
            const QString used = folder.filePath("lib");
            copyLibraries(used);
            qputenv(isKept, kept);
            qputenv(variable, QFile::encodeName(used));
            qputenv("LD_LIBRARY_PATH", QFile::encodeName(used));
            EXPECT_EQ(QProcess::execute(QCoreApplication::applicationFilePath(),
                                        {"--gtest_filter=UpdatedInstallation.*"}),
                      0);
        }
        return;
    }
    if (qEnvironmentVariableIsEmpty(isKept)) {
        ASSERT_TRUE(QDir(copy).removeRecursively());
    } else {
        const QString old = copy + ".old";
        ASSERT_TRUE(QDir().rename(copy, old) && QDir().mkdir(copy));
        copyLibraries(copy);
        // Files that are already loaded moved along with the folder, so the checks below expect
        // them under the new name and not among the fresh copies.
        copy = old;
    }
    // It needs parts of corvane, and would find those in its own folder.
    krt::ksafe::KLibrary dialogs;
    EXPECT_TRUE(dialogs.load(QDir::cleanPath(libraries + "libkaccountdialogs.so")));
    const QByteArray files = support::contentOf("/proc/self/maps");
    // Equal counts mean that each mapping of this library comes from the copy. A further one from
    // the installation would bring a second set of its global data.
    EXPECT_EQ(files.count("/libcorvane-features.so"), files.count(copy.toUtf8() + "/libcorvane-features.so"));
    const std::pair<const char*, const char*> functions[] = {
        {"libcorvane-features.so.6", "corvane_createJsApiClient"},
        {"libcorvane-channels.so.6", "serializeThriftArg"},
        {"libcorvane-network.so", "corvane_createExchange"},
        {"libcorvane-dbus.so", "corvane_colorScheme"},
    };
    for (const auto& [library, name] : functions) {
        const QString path =
            platform::loadedModuleAt(reinterpret_cast<quintptr>(findLibraryFunction(library, name))).path;
        EXPECT_TRUE(path.startsWith(copy + '/' + library)) << qPrintable(path);
        EXPECT_FALSE(loadedFrom(library, name).startsWith("/proc/self/"));
    }
    EXPECT_EQ(KSkinUIControlMgr::moduleServiceName(application.GetJsApiClient()), "corvane");
}

TEST(PerfSpan, SpansAreRecordedNestedWhileTheToolIsOn)
{
    const QString trace = qEnvironmentVariable("TMPDIR") + "/trace.json";
    qputenv("CORVANE_TRACE", QFile::encodeName(trace));
    {
        // Begins and ends while the tool is off, so it must be absent from the list.
        const krt::PerfStepSpan ignored("off");
    }
    PerfProxy::g_perfToolEnabled = true;
    {
        const krt::PerfMethodSpan outer("Outer::method");
        // Locals are destroyed in reverse order, so this span ends before the outer one.
        const krt::PerfStepSpan inner("inner \"step\"");
    }
    QStringList spans;
    // The file has no closing bracket, so that it is readable after a crash, too.
    const QByteArray text = support::contentOf(trace).trimmed();
    // The last character is the comma after the last event. Putting the bracket in its place makes
    // the text a valid array.
    for (const QJsonValue& event : QJsonDocument::fromJson(text.left(text.size() - 1) + ']').array())
        spans << event["ph"].toString() + ' ' + event["name"].toString();
    EXPECT_EQ(spans,
              QStringList({"B Outer::method", "B inner \"step\"", "E inner \"step\"", "E Outer::method"}));
}

// The order of the bases matters: NoDesktopTheme is constructed before the GUI fixture and
// destroyed after it.
class SafeStart : support::NoDesktopTheme, public support::GuiTest
{};

TEST_F(SafeStart, ArgumentsReachTheProgramAsTheyAre)
{
    const QString result = qEnvironmentVariable("TMPDIR") + "/arguments";
    // A shell or a joined command line in between would change these: it would split at the space,
    // expand the variable, remove the quotes and lose the empty one.
    const QStringList arguments = {"two words", "$HOME; rm -rf *", "\"quoted\"", ""};
    qint64 processId = 0;
    // The script writes to another name and renames the file, so the wait below can't see half of
    // it. The "sh" after the script becomes $0 and keeps "$@" to the real arguments.
    ASSERT_TRUE(KProcess::StartDetach(
        "/bin/sh",
        QStringList({"-c", "printf '%s\\n' \"$@\" > arguments.new; mv arguments.new arguments", "sh"}) +
            arguments,
        qEnvironmentVariable("TMPDIR"), &processId));
    EXPECT_GT(processId, 0);
    ASSERT_TRUE(waitFor([&] { return QFile::exists(result); }));
    EXPECT_EQ(QString::fromUtf8(support::contentOf(result)), arguments.join('\n') + '\n');
    EXPECT_FALSE(KProcess::StartDetach("/no/such/program", {}));
    // A program without a path isn't searched for in the working directory, where others may put files.
    ASSERT_TRUE(QFile::copy("/bin/true", qEnvironmentVariable("TMPDIR") + "/helper"));
    EXPECT_FALSE(KProcess::StartDetach("helper", {}, qEnvironmentVariable("TMPDIR")));
}

// Between fork and exec, a lock of the allocator that another thread holds is never released.
TEST_F(SafeStart, OtherThreadsMayAllocateMeanwhile)
{
    std::atomic_bool isOver{false};
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i) {
        // Constant allocation in four threads makes it likely that a fork finds the allocator
        // locked.
        threads.emplace_back([&] {
            while (!isOver)
                std::vector<std::string>(20'000, std::string(50, 'x'));
        });
    }
    // So many arguments need memory, which has to be taken before the fork; a child that allocated
    // it could hang.
    const QStringList arguments = QVector<QString>(300, QString(50, 'x')).toList();
    for (int i = 0; i < 50; ++i)
        EXPECT_TRUE(KProcess::StartDetach("true", arguments));
    isOver = true;
    for (std::thread& thread : threads)
        thread.join();
}

TEST_F(SafeStart, ChecksAnswerAndTellWhoSubscribed)
{
    const QString program = qEnvironmentVariable("TMPDIR") + "/program";
    QFile::copy("/bin/true", program);
    // In Qt's flags, the second 7 from the right gives the group all rights, and its right to
    // write is what the check below objects to.
    QFile::setPermissions(program, QFile::Permissions(0x7770));

    QStringList told;
    // The context is the pointer handed over on subscribing, here the list, so the callback needs
    // no captures.
    const auto notify = [](void* context, KProcess::SafeCheckType type, bool result, const QString& detail) {
        *static_cast<QStringList*>(context) << QString("%1 %2 %3").arg(type).arg(result).arg(detail);
    };
    void* subscription = KProcess::subscribeSafeCheckNotify(notify, &told);
    EXPECT_TRUE(KProcess::checkApplicationSafe("/bin/true"));
    EXPECT_FALSE(KProcess::checkApplicationSafe(program)) << "its group may write it";
    EXPECT_FALSE(KProcess::checkApplicationSafe("/etc/passwd"));
    EXPECT_TRUE(KProcess::checkUrl("HTTPS://halvane.example/a b"));
    // The last scheme is refused because no program for it is installed here; the next test shows
    // it accepted.
    for (const char* url : {"", "file:///bin/sh", "javascript:alert(1)", "/bin/sh", "smb://host/share",
                            "ms-x:run", "mavvek:run"})
        EXPECT_FALSE(KProcess::checkUrl(url)) << url;
    EXPECT_EQ(told.first(), "0 1 /bin/true");
    // Checks are reported in order. Those of the three applications come first, so index 3 is the
    // first address.
    EXPECT_EQ(told[3], "2 1 HTTPS://halvane.example/a b");

    told.clear();
    KProcess::unsubscribeSafeCheckNotify(subscription);
    // The same file was refused as an application above, but as a document it may be opened.
    EXPECT_TRUE(KProcess::checkLocalFileSafe("/etc/passwd"));
    EXPECT_FALSE(KProcess::checkLocalFileSafe("/no/such/file"));
    // The capital letter shows that the ending is recognised whatever its case.
    ASSERT_TRUE(QFile::rename(program, program + ".Jar"));
    EXPECT_FALSE(KProcess::checkLocalFileSafe(program + ".Jar")) << "opening it would run it";
    EXPECT_TRUE(told.isEmpty());
}

TEST_F(SafeStart, AllowsSuiteAddressesIfAProgramIsInstalled)
{
    const QString programs = qEnvironmentVariable("XDG_DATA_HOME") + "/applications";
    const auto write = [&](const char* name, const QByteArray& text) {
        support::writeFile(programs + '/' + name, text);
    };
    // The cache names two programs, neither of which has a desktop file yet. An entry in the cache
    // alone isn't enough.
    write("mimeinfo.cache", "[MIME Cache]\nx-scheme-handler/mavvek=gone.desktop;suite.desktop;\n"
                            "x-scheme-handler/other=suite.desktop;\n");
    EXPECT_FALSE(KProcess::checkUrl("mavvek:open"));
    write("suite.desktop", "[Desktop Entry]\nType=Application\nName=Suite\nExec=true %u\n");
    // Repeated, because the desktop's library finds new programs only after a while.
    for (int i = 0; i < 12000 && !KProcess::checkUrl("mavvek:open"); ++i)
        QThread::msleep(10);
    // The loop gives up after 12000 rounds of 10 ms, or two minutes, so this check decides.
    EXPECT_TRUE(KProcess::checkUrl("mavvek:open"));
    EXPECT_FALSE(KProcess::checkUrl("mavapp:open"));
    // This scheme has the same installed program, which doesn't help one that checkUrl() doesn't
    // accept.
    EXPECT_FALSE(KProcess::checkUrl("other:open"));
}

// Stands in for a file manager on a real bus.
class FileManager : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.FileManager1")
public:
    QStringList shown;

public Q_SLOTS:
    // Called over the bus by its name, so name and argument types have to stay as the interface
    // defines them, even though the second argument is unused.
    void ShowItems(const QStringList& addresses, const QString&) { shown << addresses; }
};

TEST_F(SafeStart, TheFileManagerIsAskedToSelectAPath)
{
    QProcess bus;
    bus.start("dbus-daemon", {"--session", "--print-address=1", "--nofork", "--nopidfile"});
    // The address on standard output also says that the bus is ready. With --nofork the daemon
    // stays the direct child, which kill() reaches at the end.
    ASSERT_TRUE(bus.waitForReadyRead(-1));
    qputenv("DBUS_SESSION_BUS_ADDRESS", bus.readLine().trimmed());
    EXPECT_EQ(platform::desktopAppearance(), platform::Appearance::Unknown);

    FileManager manager;
    // A connection of its own, apart from the process's shared one, makes the file manager look
    // like another program.
    QDBusConnection connection = QDBusConnection::connectToBus(QDBusConnection::SessionBus, "file manager");
    ASSERT_TRUE(connection.registerService("org.freedesktop.FileManager1"));
    ASSERT_TRUE(connection.registerObject("/org/freedesktop/FileManager1", &manager,
                                          QDBusConnection::ExportAllSlots));
    const QString path = qEnvironmentVariable("TMPDIR") + "/two words";
    // The path doesn't exist yet, so there is nothing to select.
    EXPECT_FALSE(krt::ksafe::exploreTo(path, true));
    QDir().mkdir(path);
    EXPECT_TRUE(krt::ksafe::exploreTo(path, true));
    EXPECT_TRUE(waitFor([&] { return !manager.shown.isEmpty(); }));
    // The path arrives as an address, with its space as %20. A single entry also shows that the
    // refused call sent nothing.
    EXPECT_EQ(manager.shown, QStringList("file://" + QString(path).replace(' ', "%20")));
    bus.kill();
    bus.waitForFinished();
}

TEST(Languages, TheUsersChoiceHoldsThenTheSystems)
{
    // LANGUAGE takes precedence over LANG, so a value from the computer could decide the result.
    qunsetenv("LANGUAGE");
    qputenv("LANG", "de_AT.UTF-8");
    EXPECT_EQ(krt::i18n::uiLanguage(), "de_AT");
    EXPECT_EQ(krt::i18n::displayLCID(), 0xc07);
    krt::KCommonSettings().setValue("UILanguage", "ja_JP");
    EXPECT_EQ(krt::i18n::language(2, false), "ja-JP");
    EXPECT_EQ(krt::i18n::displayLCID(), 0x411);
    // An unusable setting leads to en_US and not back to the system's language, which is still
    // de_AT here.
    krt::KCommonSettings().setValue("UILanguage", "no language");
    EXPECT_EQ(krt::i18n::uiLanguage(), "en_US");
    EXPECT_TRUE(krt::dirs::language("xx_XX").isEmpty());
    EXPECT_TRUE(krt::i18n::languages().contains("en_US"));
}

#include "RuntimeLibraryTest.moc"
