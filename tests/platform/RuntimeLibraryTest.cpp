#include "platform/Desktop.h"
#include "platform/RuntimeFolder.h"
#include "platform/krt/KProcessLock.h"
#include "platform/krt/PerfSpan.h"
#include "platform/krt/checksum.h"
#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"
#include "platform/krt/krt.h"
#include "platform/krt/ksafe.h"
#include "platform/krt/settings.h"
#include "support/GuiTest.h"

#include <QDBusConnection>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QProcess>

#include <csignal>

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

using krt::ksafe::KProcess;

namespace {

QByteArray contentOf(const QString& path)
{
    QFile file(path);
    file.open(QIODevice::ReadOnly);
    return file.readAll();
}

} // namespace

TEST(AtExit, FunctionsRunOnceTheLatestFirstAlsoOnesThatTheyRegister)
{
    QString order;
    krt::KAtExit::registerAtExit([&] { order += "1"; });
    krt::KAtExit::registerAtExit([&] {
        order += "2";
        krt::KAtExit::registerAtExit([&] { order += "3"; });
    });
    krt::clear();
    krt::clear();
    EXPECT_EQ(order, "231");
}

TEST(RuntimeFolder, IsPrivateAndNeverOneThatSomebodyElsePrepared)
{
    // A folder that everybody may enter, in the place where ours would be.
    const QString session = qEnvironmentVariable("XDG_RUNTIME_DIR");
    ASSERT_EQ(::mkdir(QFile::encodeName(session + "/corvane").constData(), 0755), 0);
    const QString folder = platform::runtimeFolder();
    EXPECT_TRUE(folder.startsWith(qEnvironmentVariable("TMPDIR") + "/corvane-")) << folder.toStdString();
    struct stat state;
    ASSERT_EQ(::stat(QFile::encodeName(folder).constData(), &state), 0);
    EXPECT_EQ(state.st_mode & 0777, 0700u);
}

TEST(RuntimeFolder, FileNamesForAnyName)
{
    EXPECT_EQ(platform::fileNameFor("../a/b"), "%2E.%2Fa%2Fb");
    EXPECT_NE(platform::fileNameFor(QString(300, 'a')), platform::fileNameFor(QString(301, 'a')));
    EXPECT_LE(platform::fileNameFor(QString(300, QChar(0x4e91))).size(), 200);
}

TEST(ProcessLock, ExcludesOthersUntilItsProcessIsGone)
{
    const std::unique_ptr<IKProcessLockInstance> ours(_XCreateKProcessLockInstance("Global\\name/1"));
    int isLocked[2];
    ASSERT_EQ(::pipe(isLocked), 0);
    const pid_t other = ::fork();
    if (other == 0) {
        _XCreateKProcessLockInstance("Global\\name/1")->lock();
        if (::write(isLocked[1], "x", 1) == 1)
            ::pause();
        ::_exit(1);
    }
    char answer;
    ASSERT_EQ(::read(isLocked[0], &answer, 1), 1);
    EXPECT_FALSE(ours->lock(0));
    EXPECT_FALSE(ours->lock(30));
    ::kill(other, SIGKILL);
    EXPECT_TRUE(ours->lock(5000));
    ::waitpid(other, nullptr, 0);

    // Locks of one process exclude each other too.
    const std::unique_ptr<IKProcessLockInstance> second(_XCreateKProcessLockInstance("Global\\name/1"));
    EXPECT_FALSE(second->lock(0));
    ours->unlock();
    EXPECT_TRUE(second->lock(0));
}

TEST(Checksum, IsACrc32OfAnyLength)
{
    EXPECT_EQ(krt::checksum::checksum32_safe("123456789", 9), 0xcbf43926u);
    EXPECT_EQ(krt::checksum::checksum32_safe("The quick brown fox jumps over the lazy dog", 43), 0x414fa339u);
    EXPECT_EQ(krt::checksum::checksum32_safe(nullptr, 0), 0u);
}

TEST(PerfSpan, SpansAreRecordedNestedWhileTheToolIsOn)
{
    const QString trace = qEnvironmentVariable("TMPDIR") + "/trace.json";
    qputenv("CORVANE_TRACE", QFile::encodeName(trace));
    {
        const krt::PerfStepSpan ignored("off");
    }
    PerfProxy::g_perfToolEnabled = true;
    {
        const krt::PerfMethodSpan outer("Outer::method");
        const krt::PerfStepSpan inner("inner \"step\"");
    }
    QStringList spans;
    // The closing bracket is left away so that a crash leaves a complete file.
    const QByteArray text = contentOf(trace).trimmed();
    for (const QJsonValue& event : QJsonDocument::fromJson(text.left(text.size() - 1) + ']').array())
        spans << event["ph"].toString() + ' ' + event["name"].toString();
    EXPECT_EQ(spans,
              QStringList({"B Outer::method", "B inner \"step\"", "E inner \"step\"", "E Outer::method"}));
}

using SafeStart = support::GuiTest;

TEST_F(SafeStart, ArgumentsReachTheProgramAsTheyAre)
{
    const QString result = qEnvironmentVariable("TMPDIR") + "/arguments";
    const QStringList arguments = {"two words", "$HOME; rm -rf *", "\"quoted\"", ""};
    qint64 processId = 0;
    ASSERT_TRUE(KProcess::StartDetach(
        "/bin/sh",
        QStringList({"-c", "printf '%s\\n' \"$@\" > arguments.new; mv arguments.new arguments", "sh"}) +
            arguments,
        qEnvironmentVariable("TMPDIR"), &processId));
    EXPECT_GT(processId, 0);
    ASSERT_TRUE(waitFor([&] { return QFile::exists(result); }));
    EXPECT_EQ(QString::fromUtf8(contentOf(result)), arguments.join('\n') + '\n');
    EXPECT_FALSE(KProcess::StartDetach("/no/such/program", {}));
}

TEST_F(SafeStart, ChecksAnswerAndTellWhoSubscribed)
{
    const QString program = qEnvironmentVariable("TMPDIR") + "/program";
    QFile::copy("/bin/true", program);
    QFile::setPermissions(program, QFile::Permissions(0x7757));

    QStringList told;
    const auto notify = [](void* context, KProcess::SafeCheckType type, bool result, const QString& detail) {
        *static_cast<QStringList*>(context) << QString("%1 %2 %3").arg(type).arg(result).arg(detail);
    };
    void* subscription = KProcess::subscribeSafeCheckNotify(notify, &told);
    EXPECT_TRUE(KProcess::checkApplicationSafe("/bin/true"));
    EXPECT_FALSE(KProcess::checkApplicationSafe(program)) << "everybody may write it";
    EXPECT_FALSE(KProcess::checkApplicationSafe("/etc/passwd"));
    EXPECT_TRUE(KProcess::checkUrl("HTTPS://halvane.example/a b"));
    for (const char* url :
         {"", "file:///bin/sh", "javascript:alert(1)", "/bin/sh", "smb://host/share", "ms-x:run"})
        EXPECT_FALSE(KProcess::checkUrl(url)) << url;
    EXPECT_EQ(told.first(), "0 1 /bin/true");
    EXPECT_EQ(told[3], "2 1 HTTPS://halvane.example/a b");

    told.clear();
    KProcess::unsubscribeSafeCheckNotify(subscription);
    EXPECT_TRUE(KProcess::checkLocalFileSafe("/etc/passwd"));
    EXPECT_FALSE(KProcess::checkLocalFileSafe("/no/such/file"));
    EXPECT_TRUE(told.isEmpty());
}

// Stands in for a file manager on a real bus.
class FileManager : public QObject
{
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.FileManager1")
public:
    QStringList shown;

public Q_SLOTS:
    void ShowItems(const QStringList& addresses, const QString&) { shown << addresses; }
};

TEST_F(SafeStart, TheFileManagerIsAskedToSelectAPath)
{
    QProcess bus;
    bus.start("dbus-daemon", {"--session", "--print-address=1", "--nofork", "--nopidfile"});
    ASSERT_TRUE(bus.waitForReadyRead(-1));
    qputenv("DBUS_SESSION_BUS_ADDRESS", bus.readLine().trimmed());
    EXPECT_EQ(platform::desktopAppearance(), platform::Appearance::Unknown);

    FileManager manager;
    QDBusConnection connection = QDBusConnection::connectToBus(QDBusConnection::SessionBus, "file manager");
    ASSERT_TRUE(connection.registerService("org.freedesktop.FileManager1"));
    ASSERT_TRUE(connection.registerObject("/org/freedesktop/FileManager1", &manager,
                                          QDBusConnection::ExportAllSlots));
    const QString path = qEnvironmentVariable("TMPDIR") + "/two words";
    EXPECT_FALSE(krt::ksafe::exploreTo(path, true));
    QDir().mkdir(path);
    EXPECT_TRUE(krt::ksafe::exploreTo(path, true));
    EXPECT_TRUE(waitFor([&] { return !manager.shown.isEmpty(); }));
    EXPECT_EQ(manager.shown, QStringList("file://" + QString(path).replace(' ', "%20")));
    bus.kill();
    bus.waitForFinished();
}

TEST(Languages, TheUsersChoiceHoldsThenTheSystems)
{
    qputenv("LANG", "de_AT.UTF-8");
    EXPECT_EQ(krt::i18n::uiLanguage(), "de_AT");
    EXPECT_EQ(krt::i18n::displayLCID(), 0xc07);
    krt::KCommonSettings().setValue("UILanguage", "ja_JP");
    EXPECT_EQ(krt::i18n::language(2, false), "ja-JP");
    EXPECT_EQ(krt::i18n::displayLCID(), 0x411);
    krt::KCommonSettings().setValue("UILanguage", "no language");
    EXPECT_EQ(krt::i18n::uiLanguage(), "en_US");
    EXPECT_TRUE(krt::dirs::language("xx_XX").isEmpty());
    EXPECT_TRUE(krt::i18n::languages().contains("en_US"));
}

#include "RuntimeLibraryTest.moc"
