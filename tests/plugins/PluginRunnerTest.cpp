// Tests of the add-on that starts downloaded and installed plug-ins in every program.

#include "platform/krt/dirs.h"
#include "plugins/PluginProgram.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginUpgradeManager.h"
#include "servers/PluginPackages.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QApplication>
#include <QFile>
#include <QTemporaryDir>

namespace {

using PluginRunnerTest = support::PluginProgram;

QStringList shownTitles()
{
    QStringList titles;
    for (const QWidget* const window : QApplication::topLevelWidgets()) {
        const auto* const dialog = qobject_cast<const NuvoContentDlg*>(window);
        if (dialog && dialog->isVisible())
            titles << dialog->title();
    }
    return titles;
}

} // namespace

TEST_F(PluginRunnerTest, PluginsRunWithAndWithoutALibrary)
{
    // A plug-in of a developer's own, which comes from the servers and has to be signed.
    const QTemporaryDir folder;
    const QString own = folder.filePath("libhomemade.so");
    ASSERT_TRUE(QFile::copy(krt::dirs::frameworks("addons/greeting/libgreeting.so"), own));
    servers::ownPlugins().push_back({own, "tests"});
    KPluginManager& manager =
        startProgram("[Value/SkipSetupPluginVerifier]\ntests=\"greeting:dll,lost:dll\"\n");
    QStringList ends;
    const auto run = [&](const QString& name, const QVariantMap& parameters) {
        ASSERT_TRUE(waitFor([&] { return manager.getPlugin(name); })) << qPrintable(name);
        QObject context;
        QObject::connect(manager.getPlugin(name), &KPlugin::runFinish, &context,
                         [&](bool ok) { ends << name + (ok ? " runs" : " doesn't run"); });
        manager.runPlugin(name, {{"RunningParams", parameters}});
        EXPECT_TRUE(waitFor([&] { return !ends.isEmpty() && ends.last().startsWith(name); }));
    };
    run("greeting", {{"to", "Ann"}});
    EXPECT_EQ(shownTitles(), QStringList("Hello, Ann!"));
    manager.runPlugin("greeting", {{"RunningParams", QVariantMap{{"to", "Bob"}}}});
    EXPECT_EQ(shownTitles(), QStringList("Hello, Bob!"));
    run("homemade", {{"to", "Eve"}});
    EXPECT_TRUE(shownTitles().contains("Hello, Eve!"));
    run("lost", {});
    run("chart", {});
    EXPECT_EQ(ends, (QStringList{"greeting runs", "homemade runs", "lost doesn't run", "chart runs"}));

    // Runs a plug-in through the runner that pages find by its name.
    QObject* const runner = KPluginManager::getPluginInstanceObject("kpluginrunner");
    ASSERT_TRUE(runner);
    QMetaObject::invokeMethod(runner, "run", Q_ARG(QString, "greeting"), Q_ARG(QString, ""),
                              Q_ARG(QString, ""), Q_ARG(QString, "dll"));
    EXPECT_TRUE(shownTitles().contains("Hello, world!"));

    // Each build of a developer's plug-in is a newer version, also if the servers were started again.
    QFile build(own);
    ASSERT_TRUE(build.open(QFile::ReadWrite));
    ASSERT_TRUE(build.setFileTime(QDateTime::currentDateTime().addSecs(60), QFile::FileModificationTime));
    KPluginUpgradeManager* const upgrades = manager.getPluginUpgradeManager();
    upgrades->reload();
    EXPECT_TRUE(waitFor([&] { return upgrades->getUpgradedPlugin("homemade"); }));
}

TEST_F(PluginRunnerTest, APluginCanStoreItsDataAtTheEndAndLeaveConnectionsBehind)
{
    KPluginManager& manager = startProgram("[Value/SkipSetupPluginVerifier]\ntests=\"diary:dll\"\n");
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("diary"); }));
    manager.runPlugin("diary", {});
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("diary")->runSucceed(); }));
    endProgram();
    EXPECT_EQ(qgetenv("DIARY"), "stored");
}
