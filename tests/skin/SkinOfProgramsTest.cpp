/*
 * Measures how long a skin switch takes to show in a second, real process. The other program is
 * forked before the test's own application exists and writes the name of its skin into a pipe, one
 * line at the start and one for each change. The test switches its own manager and then blocks
 * until the matching line arrives.
 */
#include "platform/krt/dirs.h"
#include "support/GuiTest.h"
#include "ui/skin/KSkin.h"

#include <QElapsedTimer>
#include <QFile>

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

namespace {

void start(KSkin& skin)
{
    NuvrDiviveInfo suite;
    suite.hostId = "vekoffice";
    suite.appName = "gallery";
    suite.settingsOrganization = "Halvane";
    suite.settingsTopGroup = "6.0";
    suite.settingsApplication = "divive";
    // Both processes use the installed resources, so they know the same skins without a shared
    // temporary folder.
    suite.officeRootPath = krt::dirs::resources();
    skin.setDiviveInfo(suite);
    NuvoSkinInfo base;
    base.name = "2018white";
    base.path = krt::dirs::resources("skins/2018white");
    base.colorXml = base.path + "/gallery.kuip";
    skin.setDefaultBaseSkinInfo(base);
    skin.addGlobalSkinChangeSupport();
    skin.setupXml(suite.appName);
}

// Another program of the suite, which tells the name of every skin that it shows.
class OtherProgram
{
protected:
    OtherProgram()
    {
        int ends[2];
        if (::pipe(ends) != 0)
            return;
        m_process = ::fork();
        if (m_process == 0)
            run(ends[1]);
        ::close(ends[1]);
        // The parent has closed its writing end by now. If the other program dies, reading then
        // ends instead of waiting for ever.
        m_shown.open(ends[0], QFile::ReadOnly, QFile::AutoCloseHandle);
    }
    ~OtherProgram()
    {
        ::kill(m_process, SIGKILL);
        ::waitpid(m_process, nullptr, 0);
    }

    // Waits for it.
    QString nextShown() { return QString::fromLatin1(m_shown.readLine().trimmed()); }

private:
    // Leaves by _exit, so the child does not go on into the parent's tests or its cleanup.
    [[noreturn]] static void run(int output)
    {
        // QApplication keeps references to the count and the arguments, so they have to live as
        // long as it does.
        int argumentCount = 1;
        char name[] = "other";
        char* arguments[] = {name, nullptr};
        QApplication application(argumentCount, arguments);
        KSkin skin;
        const auto tell = [&skin, output] {
            // Written straight to the pipe without a buffer, so the time measured holds no delay
            // from waiting output.
            const QByteArray line = skin.getSkinInfo().name.toLatin1() + '\n';
            if (::write(output, line.constData(), std::size_t(line.size())) < 0)
                ::_exit(1);
        };
        QObject::connect(&skin, &KSkin::inner_skinChanged, tell);
        start(skin);
        tell();
        ::_exit(application.exec());
    }

    pid_t m_process = -1;
    QFile m_shown;
};

// The order of the bases matters. OtherProgram forks first, while this process has no application
// yet that the child would inherit.
class SkinOfProgramsTest : private OtherProgram, public support::GuiTest
{
protected:
    using OtherProgram::nextShown;
};

} // namespace

TEST_F(SkinOfProgramsTest, ASwitchShowsInAnotherProgramWithinHalfASecondAHundredTimes)
{
    // Also makes sure that the other program is set up and listening before the first switch.
    EXPECT_EQ(nextShown(), "2018white");
    KSkin skin;
    start(skin);
    qint64 longest = 0;
    for (int i = 0; i < 100; ++i) {
        const QString name = i % 2 ? "2018white" : "2018white_dark";
        QElapsedTimer time;
        time.start();
        skin.disableAutoSwitchSkin();
        skin.setUserUsingSkin(skin.getUserId(), name, QString("vekoffice"));
        skin.switchSkin(name, false);
        // Lets go of what the switch has queued here, because the read below blocks this program's
        // event loop.
        QCoreApplication::processEvents();
        ASSERT_EQ(nextShown(), name) << i;
        longest = qMax(longest, time.elapsed());
    }
    // The slowest of the hundred switches counts, so a single delay cannot hide in an average.
    EXPECT_LT(longest, 500);
    RecordProperty("longest_ms", int(longest));
}
