#include "runtime/KProcessLauncher.h"
#include "runtime/KScenarioEnvGuard.h"
#include "runtime/KUacProcessLauncher.h"

#include "support/Files.h"
#include "support/GuiTest.h"

#include <QTemporaryDir>
#include <QThreadPool>

#include <unistd.h>

class KProcessLauncherTest : public support::GuiTest
{
protected:
    // Installs a program that writes its arguments, its folder and its scenario variables to a file.
    KProcessLauncherTest()
    {
        // Shells drop variables with such names, so the program reads its environment from the system.
        const QString script = "#!/bin/sh\n"
                               "{ pwd; for a in \"$@\"; do echo \"<$a>\"; done;\n"
                               "tr '\\0' '\\n' </proc/$$/environ | grep _k_Scenario_t_ | sort; } >'%1.new'\n"
                               "mv '%1.new' '%1'\n";
        const QString program =
            support::writeFile(folder.filePath("mavmisc"), script.arg(written).toLocal8Bit());
        QFile::setPermissions(program, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }

    QStringList whatItSaw()
    {
        if (!waitFor([&] { return QFile::exists(written); }))
            return {"the program didn't run"};
        return QString::fromLocal8Bit(support::contentOf(written)).split('\n', Qt::SkipEmptyParts);
    }

    QTemporaryDir folder;
    const QString written = folder.filePath("written");
};

TEST_F(KProcessLauncherTest, StartsAProgramWithItsArgumentsAndScenario)
{
    auto* launcher =
        new KProcessLauncher("one \"two words\" $HOME", '"' + folder.filePath("mavmisc") + '"', false);
    int outcome = -1;
    platform::KernelHandle process = KProcessLauncher::NoHandle;
    QObject::connect(launcher, &KProcessLauncher::finishLaunchingProcess, &application,
                     [&](bool success, platform::KernelHandle handle) {
                         outcome = success;
                         process = handle;
                     });
    QThreadPool::globalInstance()->start(launcher);
    EXPECT_TRUE(waitFor([&] { return outcome >= 0; }));
    EXPECT_EQ(outcome, 1);
    EXPECT_TRUE(platform::isSignalled(process, 5000));
    ::close(process);

    const QStringList seen = whatItSaw();
    ASSERT_EQ(seen.size(), 7);
    EXPECT_EQ(seen[0], QCoreApplication::applicationDirPath());
    EXPECT_EQ(seen.mid(1, 3), QStringList({"<one>", "<two words>", "<$HOME>"}));
    EXPECT_EQ(seen.filter("&&KSafeStartElevated_1=one two words $HOME").size(), 1);
    EXPECT_FALSE(qEnvironmentVariableIsSet("_k_Scenario_t_")) << "this process's own environment changed";
}

TEST_F(KProcessLauncherTest, ContinuesAScenarioAndTagsOnlyKnownStarts)
{
    EXPECT_TRUE(KScenarioEnvGuard("tag", "/bin/true", "one").variables().empty());
    qputenv("_k_Scenario_t_", "42");
    qputenv("_k_Scenario_t_42", "&&earlier_1");
    const auto variables = KScenarioEnvGuard("tag", "/bin/true", "x -User=me").variables();
    EXPECT_EQ(variables.at("_k_Scenario_t_"), "42");
    const QString list = variables.at("_k_Scenario_t_42");
    EXPECT_TRUE(list.startsWith("&&earlier_1&&tag_"));
    EXPECT_EQ(variables.at("_k_Scenario_t_42" + list.mid(11)), "x -User=me");
}

TEST_F(KProcessLauncherTest, TellsWhyTheDesktopStartedNothing)
{
    const QString plain = support::writeFile(folder.filePath("plain"), "");
    const QString photo = folder.filePath("photo.jpg");
    const QString table = folder.filePath("table.plix ");
    const QString minutes = support::writeFile(folder.filePath("Minutes 2024.12.03"), "");
    const QString version = folder.filePath("program-5.1");
    const QString foreign = folder.filePath("foreign");
    QFile::copy("/bin/true", foreign);
    QFile::setPermissions(foreign, QFile::Permissions(0x7777));
    for (const QString& program : {photo, table, version})
        QFile::copy("/bin/true", program);
    const struct
    {
        QString file;
        QString message;
    } cases[] = {
        {"", "error, file is empty"},
        {"/not/there", "error, file=/not/there, not exist"},
        {foreign, "error, file=" + foreign + ", checkApplicationSafe"},
        // These files can't be run, and no program is installed that opens them.
        {plain, "run, error=2"},
        {minutes, "run, error=2"},
        // These files could be run, but must not be.
        {photo, "run, error=2"},
        {table, "run, error=2"},
        {version, "run, success"},
        {folder.filePath("mavmisc"), "run, success"},
    };
    for (const auto& c : cases) {
        KUacProcessLauncher launcher(c.file, {}, "a \"b c\"");
        QString told;
        QObject::connect(
            &launcher, &KUacProcessLauncher::finishRunProcess,
            [&](const QString&, const QString&, const QString&, bool success, const QString& message) {
                told = message;
                EXPECT_EQ(success, message == "run, success");
            });
        launcher.run();
        EXPECT_EQ(told, c.message);
    }
    EXPECT_EQ(whatItSaw().mid(1), QStringList({"<a>", "<b c>"}));
}
