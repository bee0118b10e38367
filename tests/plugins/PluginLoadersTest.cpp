// Tests for loading a plug-in with those that it depends on.

#include "core/KLibraries.h"
#include "platform/RuntimeFolder.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/product.h"
#include "platform/krt/settings.h"
#include "plugins/PluginProgram.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/manager/KPluginDependLoader.h"
#include "plugins/manager/KPluginLifeHelper.h"
#include "plugins/manager/KPluginLoader.h"
#include "plugins/manager/KPluginMonitor.h"
#include "plugins/manager/kpluginconfig.h"
#include "servers/PluginPackages.h"
#include "support/Files.h"

#include <QPointer>
#include <QSettings>

namespace {

using ::testing::ElementsAre;

class PluginLoadersTest : public support::PluginProgram
{
protected:
    void SetUp() override
    {
        support::PluginProgram::SetUp();
        if (!IsSkipped())
            manager = &startProgram();
    }
    void TearDown() override { endProgram(); }

    bool waitForLists()
    {
        return waitFor([&] { return manager->isLoadFinished(); }) && manager->getPlugin("report");
    }
    KPlugin::State state(const char* name) const { return manager->getPlugin(name)->state(); }

    KPluginManager* manager = nullptr;
};

using PluginWaitingTest = support::PluginProgram;

TEST_F(PluginWaitingTest, NobodyWaitsForEver)
{
    krt::KPluginsSettings(QSettings::UserScope).setValue("kpluginmgr/forBiddenHost", "tests");
    KPluginManager& manager = startProgram();
    KPluginDependLoader loader(nullptr, "report");
    EXPECT_EQ(loader.loadByAcceptFlowControl(KPlugin::Option_Default), KPlugin::Invalid);
    KPluginMonitor monitor(nullptr, &manager, "report");
    bool isOver = false;
    QObject::connect(&monitor, &KPluginMonitor::loadFinished, [&] { isOver = true; });
    monitor.execute(false);
    EXPECT_TRUE(waitFor([&] { return isOver; }));
    endProgram();
}

TEST_F(PluginWaitingTest, ListsAreAnnouncedWithoutServers)
{
    KPluginManager& manager = startProgram("[Support]\nOnlinePlugin=false\n");
    qApp->setProperty("kpluginmanager_init_prefer_online", true);
    EXPECT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    endProgram();
}

TEST_F(PluginWaitingTest, WhoRunsTheMachineHidesEntries)
{
    krt::KCommonSettings(QSettings::SystemScope).setValue("HiddenEntries/entry/share", true);
    krt::KCommonSettings(QSettings::UserScope).setValue("HiddenEntries/entry/print", true);
    KPluginManager& manager =
        startProgram("[Support]\nEntryControlEnable=true\nEnableEntCloudConfigModule=true\n");
    EXPECT_TRUE(krt::kentrycontrol::isEntryNeedHide("entry/share"));
    EXPECT_FALSE(krt::kentrycontrol::isEntryNeedHide("entry/print"));
    // The newest versions are downloaded for the next start.
    for (const char* const name : {"kentrycontrol", "kentcloudconfig"}) {
        EXPECT_TRUE(waitFor([&] {
            const KPlugin* const plugin = manager.getPlugin(name);
            return plugin && plugin->state() == KPlugin::Loaded;
        })) << name;
    }
    endProgram();
}

TEST_F(PluginWaitingTest, ListsAreAnnouncedWhereNoLockCanBeHad)
{
    support::writeFile(platform::runtimeFolder() + "/locks", "in the way");
    KPluginManager& manager = startProgram();
    EXPECT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    endProgram();
}

TEST_F(PluginLoadersTest, WhatAPluginNeedsIsThereBeforeIt)
{
    KPluginDependLoader loader(nullptr, "report");
    QStringList loaded;
    QList<double> parts;
    bool isOver = false;
    QObject::connect(&loader, &KPluginDependLoader::dependLoadProgress, [&](double part) { parts << part; });
    QObject::connect(&loader, &KPluginDependLoader::dependLoadSuccess, [&] { isOver = true; });
    EXPECT_EQ(loader.loadByAcceptFlowControl(KPlugin::Option_OnlyLocal), KPlugin::Invalid)
        << "the lists aren't there yet";
    EXPECT_EQ(loader.loadByAcceptFlowControl(KPlugin::Option_Default), KPlugin::Loading);
    ASSERT_TRUE(waitForLists());
    for (const char* name : {"palette", "chart", "report"})
        QObject::connect(manager->getPlugin(name), &KPlugin::loadSuccess, [&, name] { loaded << name; });
    ASSERT_TRUE(waitFor([&] { return isOver; }));
    EXPECT_TRUE(loader.isLoaded());
    EXPECT_THAT(loaded, ElementsAre("palette", "chart", "report"));
    EXPECT_THAT(loader.getDependPluginList(), ElementsAre("palette", "chart"));
    EXPECT_EQ(loader.getDependPluginsDirPathMap()["chart"], manager->getPlugin("chart")->localPath());
    EXPECT_TRUE(std::is_sorted(parts.begin(), parts.end()));
    EXPECT_TRUE(!parts.isEmpty() && parts.last() <= 1);

    // The optional plug-ins are loaded automatically afterwards.
    ASSERT_TRUE(waitFor([&] { return state("dictionary") == KPlugin::Loaded; }));
    EXPECT_TRUE(manager->getPlugin("report")->isDependsSatisfied());
    EXPECT_TRUE(manager->getPlugin("dictionary")->isSupportFeature("Show Dictionary"));
}

TEST_F(PluginLoadersTest, WhoeverAsksLearnsWhereAPluginLies)
{
    ASSERT_TRUE(waitForLists());
    QString folder;
    EXPECT_FALSE(kpluginconfig::hasPlugin("palette", folder, QString()));
    EXPECT_TRUE(kpluginconfig::isPluginConfiged("palette", QString()));
    EXPECT_FALSE(kpluginconfig::isPluginConfiged("stamp", QString()));
    KPlugin* const plugin = manager->getPlugin("palette");
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    EXPECT_TRUE(kpluginconfig::hasPlugin("palette", folder, QString()));
    EXPECT_EQ(folder, plugin->localPath());
    EXPECT_FALSE(kpluginconfig::hasPlugin("palette", folder, "elsewhere"));
    EXPECT_FALSE(kpluginconfig::hasPlugin("../palette", folder, QString()));
}

TEST_F(PluginLoadersTest, OnlyTheMakersLibrariesAreFoundByName)
{
    ASSERT_TRUE(waitForLists());
    KPlugin* const plugin = manager->getPlugin("chart");
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    const auto found = [](const char* name = "chart") {
        QString path;
        _corvane_getFullPluginPath(name, &path);
        return path;
    };
    const QString library = plugin->localPath() + "/libchart.so";
    const QByteArray list = servers::libraryList({{"libchart.so", "code"}}, servers::PluginSigner());
    ASSERT_TRUE(platform::writeWholeFile(plugin->localPath() + "/md5.ini", list));
    ASSERT_TRUE(platform::writeWholeFile(library, QByteArray("code")));
    EXPECT_EQ(found(), library);
    EXPECT_EQ(found("./addons/chart/libchart.so"), library);
    ASSERT_TRUE(platform::writeWholeFile(library, QByteArray("other code")));
    EXPECT_EQ(found(), krt::dirs::frameworks("chart"));
}

TEST_F(PluginLoadersTest, TriesUnavailableCyclicDependenciesOnce)
{
    ASSERT_TRUE(waitForLists());
    manager->getPlugin("hen")->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return state("egg") == KPlugin::Invalid; }));
    manager->getPlugin("palette")->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return state("palette") == KPlugin::Loaded; }));
    EXPECT_EQ(m_servers.requests("/nowhere/").size(), 2u);
}

TEST_F(PluginLoadersTest, ALoadGoesOnWithoutItsLoader)
{
    ASSERT_TRUE(waitForLists());
    {
        KPluginDependLoader loader(nullptr, "report");
        EXPECT_EQ(loader.loadByIgnoreFlowControl(KPlugin::Option_Default), KPlugin::Loading);
    }
    EXPECT_TRUE(waitFor([&] { return state("report") == KPlugin::Loaded; }));
}

TEST_F(PluginLoadersTest, TheCallerNamesWhatIsNeeded)
{
    ASSERT_TRUE(waitForLists());
    const auto outcome = [&](KPluginLoader& loader) {
        QString ended;
        QObject context;
        QObject::connect(&loader, &KPluginLoader::pluginLoadSuccess, &context, [&] { ended = "loaded"; });
        QObject::connect(&loader, &KPluginLoader::pluginLoadFailed, &context, [&] { ended = "failed"; });
        QObject::connect(&loader, &KPluginLoader::pluginLoadCancel, &context, [&] { ended = "canceled"; });
        loader.load(KPluginLoader::IgnoreFlowControl);
        if (loader.isLoading())
            QObject::connect(&loader, &KPluginLoader::loadProgress, &context, [&] {
                if (loader.objectName() == "cancel")
                    loader.cancel();
            });
        EXPECT_TRUE(waitFor([&] { return !ended.isEmpty(); }));
        EXPECT_FALSE(loader.isLoading());
        return ended;
    };
    KPluginLoader canceled(nullptr, "chart", QString());
    canceled.setObjectName("cancel");
    EXPECT_EQ(outcome(canceled), "canceled");
    KPluginLoader loader(nullptr, "chart", "chart");
    loader.setDependPlugin({"", "palette", "palette"});
    EXPECT_EQ(outcome(loader), "loaded");
    EXPECT_EQ(state("palette"), KPlugin::Loaded);
    EXPECT_EQ(loader.pluginFullPath(), manager->getPlugin("chart")->localPath() + "/libchart.so");
    loader.setDependPlugin({"nowhere"});
    EXPECT_FALSE(loader.isPluginConfiged());
    EXPECT_EQ(outcome(loader), "failed");
    KPluginLoader unknown(nullptr, "nowhere", QString());
    EXPECT_FALSE(unknown.checkIsCanLoadInLocal());
    EXPECT_EQ(outcome(unknown), "failed");
}

TEST_F(PluginLoadersTest, AMonitorReportsOnceTheCallIsOver)
{
    const auto outcome = [&](const char* name) {
        const QPointer<KPluginMonitor> monitor = new KPluginMonitor(nullptr, manager, name);
        int result = -1;
        QObject::connect(monitor, &KPluginMonitor::loadFinished, [&](bool ok) { result = ok; });
        monitor->setDeleteOnFinished(true);
        monitor->execute(false);
        EXPECT_EQ(result, -1);
        EXPECT_TRUE(waitFor([&] { return !monitor; }));
        return result;
    };
    EXPECT_EQ(outcome("palette"), 1);
    EXPECT_EQ(outcome("palette"), 1);
    EXPECT_EQ(outcome("nowhere"), 0);
}

// The installed plug-ins are known while the first list is still being downloaded.
TEST_F(PluginLoadersTest, LoadsWaitForTheFirstList)
{
    ASSERT_TRUE(waitFor([&] { return manager->loaded(); }));
    int monitored = -1;
    KPluginMonitor monitor(nullptr, manager, "palette");
    QObject::connect(&monitor, &KPluginMonitor::loadFinished, [&](bool ok) { monitored = ok; });
    monitor.execute(false);
    KPluginLoader loader(nullptr, "chart", QString());
    loader.load(KPluginLoader::IgnoreFlowControl);
    ASSERT_TRUE(waitFor([&] { return monitored >= 0 && !loader.isLoading(); }));
    EXPECT_EQ(monitored, 1);
    EXPECT_TRUE(loader.isLoaded());
}

TEST_F(PluginLoadersTest, APluginMayWorkOnlyForSomeTime)
{
    ASSERT_TRUE(waitForLists());
    KPlugin* const plugin = manager->getPlugin("palette");
    plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
    ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
    const QDateTime now = QDateTime::currentDateTime();
    {
        QSettings life(plugin->localPath() + "/life.cfg", QSettings::IniFormat);
        life.setValue("Common/StartTime", now.addSecs(2).toString("yyyy-MM-dd hh:mm:ss"));
        life.setValue("Common/EndTime", now.addSecs(3).toString("yyyy-MM-dd hh:mm:ss"));
    }
    KPluginLifeHelper helper("palette", manager, nullptr);
    QStringList heard;
    const auto hear = [&] { heard << (helper.getPath().isEmpty() ? "out" : "in"); };
    QObject::connect(&helper, &KPluginLifeHelper::effected, hear);
    QObject::connect(&helper, &KPluginLifeHelper::invalid, hear);
    ASSERT_TRUE(waitFor([&] { return heard.size() == 3; }));
    EXPECT_THAT(heard, ElementsAre("out", "in", "out"));
    EXPECT_GE(QDateTime::currentDateTime(), now.addSecs(2));
}

} // namespace
