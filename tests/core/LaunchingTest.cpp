#include "core/Launching.h"
#include "platform/CommandLine.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcc.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "support/Files.h"
#include "support/ProductFile.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QFile>
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QThread>

#include <csignal>

using ::testing::Contains;
using ::testing::Not;

TEST(Launching, JoinsArgumentsWithQuotesWhereTheyNeedThem)
{
    EXPECT_EQ(corvane::joinCommandLineParam({"plain", "with blank", "\"has one already", "both ends\""}),
              "plain \"with blank\" \"has one already both ends\"");
    EXPECT_EQ(corvane::joinCommandLineParam({}), "");
    const QStringList tricky = {
        "a\" --run \"b.docx", "ends in \\", "C:\\with blank\\\"x", "one", "a\t--run\tb.docx", "a\"b",
        "c --run d"};
    EXPECT_EQ(platform::splitCommandLine(corvane::joinCommandLineParam(tricky)), tricky);
}

TEST(Launching, KnowsRunningProgramsByTheirExactName)
{
    QTemporaryDir folder;
    const QString program = folder.filePath("Sleeper");
    ASSERT_TRUE(QFile::copy("/bin/sleep", program));
    QProcess sleeper;
    sleeper.start(program, {"60"});
    ASSERT_TRUE(sleeper.waitForStarted());
    const auto processId = quint32(sleeper.processId());

    EXPECT_TRUE(corvane::isProcessRunning(processId));
    EXPECT_THAT(corvane::getProcessIDByName("Sleeper"), Contains(processId));
    ASSERT_TRUE(QFile::remove(program));
    EXPECT_THAT(corvane::getProcessIDByName("Sleeper"), Contains(processId))
        << "an update has replaced the file";
    EXPECT_THAT(corvane::getProcessIDByName("sleeper"), Not(Contains(processId)));

    // The ended process is still in the process table, because no event loop runs.
    ASSERT_EQ(::kill(pid_t(processId), SIGKILL), 0);
    for (int i = 0; i < 12000 && corvane::isProcessRunning(processId); ++i)
        QThread::msleep(10);
    EXPECT_FALSE(corvane::isProcessRunning(processId));
    sleeper.waitForFinished();
    EXPECT_FALSE(corvane::isProcessRunning(processId));
}

TEST(Launching, TellsWhenThisProcessStarted)
{
    const QDateTime started = corvane::getCurProcessStartDateTime();
    const qint64 age = started.msecsTo(QDateTime::currentDateTime());
    EXPECT_GE(age, -20);
    EXPECT_LT(age, 60'000);
    EXPECT_EQ(corvane::getCurProcessStartDateTime(), started);
}

TEST(Launching, OpensNothingThatIsRefusedOrMissing)
{
    EXPECT_FALSE(corvane::gotoUri("file:///etc/passwd"));
    EXPECT_FALSE(corvane::openFilePath("/no/such/folder", false));
}

namespace {

// Installs a launcher that writes its arguments to a file, one per line.
class Launcher
{
public:
    Launcher()
    {
        const QString name = QStringLiteral("launcher-%1").arg(QCoreApplication::applicationPid());
        m_path = krt::dirs::app() + '/' + name;
        support::writeProductFile("[Product]\nCompactLauncher=" + name.toUtf8() + '\n');
        write("#!/bin/sh\nprintf '%s\\n' \"$@\" >\"$0.new\" && mv \"$0.new\" \"$0.arguments\"\n");
    }
    ~Launcher()
    {
        QFile::remove(m_path);
        QFile::remove(m_path + ".arguments");
    }

    const QString& path() const { return m_path; }

    // Returns the launcher's last arguments, or an empty list if it isn't started.
    QStringList takeArguments() const
    {
        QFile file(m_path + ".arguments");
        for (int i = 0; i < 12000 && !file.exists(); ++i)
            QThread::msleep(10);
        if (!file.open(QFile::ReadOnly))
            return {};
        const QStringList arguments = QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts);
        file.remove();
        return arguments;
    }

private:
    void write(const char* text) const
    {
        support::writeFile(m_path, text);
        QFile::setPermissions(m_path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }

    QString m_path;
};

corvane::LaunchOptions launchMode(int mode)
{
    corvane::LaunchOptions options;
    options.mode = mode;
    return options;
}

} // namespace

TEST(Launching, HandsCommandsToTheCompactLauncher)
{
    const Launcher launcher;
    for (int mode : {0, 1}) {
        EXPECT_TRUE(corvane::launchCommand("/open \"my file.doc\" $HOME;ls", launchMode(mode)));
        EXPECT_EQ(launcher.takeArguments(), QStringList({"/open", "my file.doc", "$HOME;ls"}));
    }
    corvane::startProcess(launcher.path(), "open", "by the desktop");
    EXPECT_EQ(launcher.takeArguments(), QStringList({"by", "the", "desktop"}));
    EXPECT_FALSE(corvane::launchCommand("/open", launchMode(3)));
    EXPECT_FALSE(corvane::launchCommand("", launchMode(0)));
}

TEST(Launching, SignsWhatItHandsOverByProtocol)
{
    const Launcher launcher;
    ASSERT_TRUE(corvane::launchCommand("/open ä", launchMode(2)));
    const QString plain = launcher.takeArguments().value(0);
    EXPECT_THAT(plain.toStdString(),
                testing::MatchesRegex("mavzarn://type=mavlaunch&cmd=L29wZW4gw6Q=&token=[0-9a-f]{32}"));

    // A key of the wrong length is ignored.
    const QByteArray key(16, 'k');
    krt::kcc::setValue("mavzarn/MavProtocolLocalKey", QString(QByteArray(15, 'k').toBase64()));
    ASSERT_TRUE(corvane::launchCommand("/open ä", launchMode(2)));
    EXPECT_EQ(launcher.takeArguments().value(0), plain);

    krt::kcc::setValue("mavzarn/MavProtocolLocalKey", QString(key.toBase64()));
    ASSERT_TRUE(corvane::launchCommand("/open ä", launchMode(2)));
    const QString signedAddress = launcher.takeArguments().value(0);
    const auto match =
        QRegularExpression("^(.*)&cert_token=(.*)&cert_type=local&iv=(.*)&business_from=_launchByMavZarn$")
            .match(signedAddress);
    ASSERT_TRUE(match.hasMatch()) << signedAddress.toStdString();
    EXPECT_EQ(match.captured(1), plain);
    QByteArray digest;
    ASSERT_TRUE(KAesEncrypt::aesDecryptCBCMode(key, QByteArray::fromBase64(match.captured(3).toLatin1()),
                                               match.captured(2), digest));
    EXPECT_EQ(digest, QCryptographicHash::hash("L29wZW4gw6Q=", QCryptographicHash::Sha256).toBase64());
}
