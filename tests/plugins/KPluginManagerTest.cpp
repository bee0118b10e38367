// Tests of the plug-in manager in a whole program, with the test servers.

#include "core/PluginFinder.h"
#include "platform/Settings.h"
#include "platform/download/KDownloadTask.h"
#include "platform/krt/KDES.h"
#include "platform/krt/info.h"
#include "platform/krt/kcmc.h"
#include "plugins/PluginProgram.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/PluginFolders.h"
#include "plugins/lists/KPlgxUnpacker.h"
#include "plugins/lists/KPluginListParser.h"
#include "plugins/manager/KPluginDependLoader.h"
#include "plugins/manager/KPluginUpgradeManager.h"
#include "plugins/manager/kpluginconfig.h"
#include "plugins/services/KPluginCDNSlave.h"
#include "servers/PluginPackages.h"
#include "services/telemetry/ReportArguments.h"
#include "support/Files.h"

#include <QCryptographicHash>
#include <QDomDocument>

#include <linux/capability.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

constexpr char ListFolder[] = "/per-plugin/dl/addons/list/win-x64/6.0.0.0/_plgpack/";

class KPluginManagerTest : public support::PluginProgram
{
protected:
    void publish()
    {
        KDownloadTask task;
        task.attach(KDownloadMgr::defaultInstance()->createTask(
            KDownloadParams().setUrl(m_servers.url("/plugins/publish")).setOperation(KDownloadParams::Post)));
        bool isDone = false;
        QObject::connect(&task, &KDownloadTask::onSuccess, &task, [&] { isDone = true; });
        task.run();
        ASSERT_TRUE(waitFor([&] { return isDone; }));
    }
};

TEST_F(KPluginManagerTest, DownloadsListsAndNewVersionsWhileRunning)
{
    KPluginManager& manager = startProgram();
    // A file is where another program's list would be written.
    const QString lists = corvane::getPluginDirPath(corvane::PluginFolder_List, false);
    support::writeFile(lists + "/elsewhere", "in the way");
    int announced = 0;
    QObject::connect(&manager, &KPluginManager::loadFinished, [&] { ++announced; });
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("chart"); }));
    ASSERT_TRUE(waitFor([&] { return announced > 0; }));
    EXPECT_EQ(manager.getPlugin("chart")->getProp("version"), "1.0.0.1");
    EXPECT_FALSE(manager.getPlugin("stamp")) << "is for another program";
    QHash<QString, QString> report;
    KDcInfoCDetail::getInfoCollectVarArgsDW(report, "", "", "", "chart");
    EXPECT_EQ(report["applyversion"], "1.0.0.1");
    QString mode;
    EXPECT_TRUE(manager.queryPluginCurrentAttr("chart", "mode", &mode));
    EXPECT_EQ(mode, "manual");

    publish();
    KPluginUpgradeManager* const upgrades = manager.getPluginUpgradeManager();
    upgrades->reload();
    ASSERT_TRUE(waitFor([&] { return upgrades->getUpgradedPlugin("chart"); }));
    EXPECT_EQ(upgrades->getUpgradedPlugin("chart")->getProp("version"), "1.0.0.2");
    EXPECT_EQ(manager.getPlugin("chart")->getProp("version"), "1.0.0.1");
    EXPECT_EQ(announced, 1);
    // A new plug-in is loaded with those it depends on, and is notified when the program ends.
    KPluginDependLoader loader(nullptr, "slides");
    loader.loadByIgnoreFlowControl(KPlugin::Option_Default);
    EXPECT_TRUE(waitFor([&] { return !loader.isLoading(); }));
    EXPECT_TRUE(loader.isLoaded());
    KPlugin* const slides = upgrades->getUpgradedPlugin("slides");
    ASSERT_TRUE(slides);
    EXPECT_EQ(slides->state(), KPlugin::Loaded);
    EXPECT_EQ(manager.getPlugin("palette")->state(), KPlugin::Loaded);
    bool isToldOfEnd = false;
    QObject::connect(slides, &KPlugin::beforeQuit, [&] { isToldOfEnd = true; });
    endProgram();
    EXPECT_TRUE(isToldOfEnd);
}

// Proxies can check a whole package before they pass on its first byte.
TEST_F(KPluginManagerTest, WaitsForAPackageThatStartsLate)
{
    m_servers.spoil(ListFolder + QString("plgpack.plgx"), servers::Fault::late(std::chrono::seconds(6)), 9);
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    EXPECT_TRUE(manager.getPlugin("chart"));
}

TEST_F(KPluginManagerTest, ProgramsShareTheDownloadedLists)
{
    bool isFirst = true;
    for (const QString name : {"stranger", "stranger", "tests"}) {
        KPluginManager& manager = startProgram({}, name);
        bool isListed = false;
        QObject::connect(&manager, &KPluginManager::loadFinished,
                         [&] { isListed = manager.getPlugin("chart"); });
        ASSERT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
        EXPECT_EQ(isListed, name == "tests");
        // The package is unpacked only once, although it contains no list for the first program.
        const QString lists = corvane::getPluginDirPath(corvane::PluginFolder_List, false);
        EXPECT_EQ(QFile::remove(lists + "/elsewhere/plugin.plg"), std::exchange(isFirst, false));
    }
    // Waiting for a plug-in ends when its download fails.
    QObject context;
    KPlugin* const lost = KPluginManager::getInstance()->getPlugin("applost");
    ASSERT_TRUE(lost);
    EXPECT_EQ(corvane::pluginFinder().load("applost", &context, [] {}), "");
    EXPECT_FALSE(context.children().isEmpty());
    EXPECT_TRUE(waitFor([&] { return context.children().isEmpty(); }));
    EXPECT_EQ(lost->state(), KPlugin::Invalid);
}

TEST_F(KPluginManagerTest, UpdatesPluginsWithADynamicAddress)
{
    const auto startUntil = [this](auto isAsWanted) {
        KPluginManager& manager = startProgram();
        return waitFor([&] { return manager.getPlugin("almanac"); }) &&
               waitFor([&] { return isAsWanted(manager.getPluginPath("almanac", true)); });
    };
    for (const char* const text : {"almanac 1.0.0.1\n", "almanac 1.0.0.2\n"}) {
        const auto isNew = [text](const QString& folder) {
            return support::contentOf(folder + "/about.txt") == text;
        };
        // If the service responds late, the newer package is used from the next start.
        ASSERT_TRUE(startUntil([&](const QString& folder) {
            return isNew(folder) || isNew(folder + '/' + NextCopyFolderName);
        }));
        EXPECT_TRUE(startUntil(isNew));
        publish();
    }
}

TEST_F(KPluginManagerTest, ADamagedPackageLeavesTheListsAsTheyWere)
{
    {
        KPluginManager& manager = startProgram();
        ASSERT_TRUE(waitFor([&] { return manager.getPlugin("chart"); }));
        publish();
        endProgram();
    }
    const QString package = ListFolder + QString("plgpack.plgx");
    const size_t before = m_servers.requests(package).size();
    m_servers.spoil(package, servers::Fault::wrong({200, "no package"}), 100);
    KPluginManager& manager = startProgram();
    ASSERT_TRUE(waitFor([&] { return m_servers.requests(package).size() > before; }));
    ASSERT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    EXPECT_EQ(manager.getPlugin("chart")->getProp("version"), "1.0.0.1");
}

// Unpacks a package with these lists. Returns whether any was written.
bool unpackLists(const servers::PluginFiles& files, const servers::PluginSigner& signer,
                 const QString& index = {})
{
    QByteArray lists = servers::packedFiles(files);
    EXPECT_TRUE(krt::KDES::encrypt(krt::kcmc::value("PluginListCipher", "PackageKey"), lists));
    const QByteArray package = signer.signedPackage(lists);
    const QString path = support::writeFile(QDir::tempPath() + "/package", package);
    KPlgxUnpacker unpacker(path, QCryptographicHash::hash(package, QCryptographicHash::Md5).toHex(), index);
    bool isUnpacked = false;
    QObject::connect(&unpacker, &KPlgxUnpacker::unpackFinished, [&](bool ok) { isUnpacked = ok; });
    unpacker.doRun();
    return isUnpacked;
}

// Packages are signed, and so is each list in them.
TEST_F(KPluginManagerTest, AStrangersListsChangeNothing)
{
    const servers::PluginSigner maker;
    // The test servers store their keys in the user's data folder, so another folder gives another key.
    const QByteArray home = qgetenv("XDG_DATA_HOME");
    qputenv("XDG_DATA_HOME", home + "/stranger");
    const servers::PluginSigner stranger;
    qputenv("XDG_DATA_HOME", home);
    ASSERT_NE(stranger.packageKey(), maker.packageKey());
    startProgram();

    const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_List, false);
    const auto unpack = [&](const QString& name, const servers::PluginSigner& ofList,
                            const servers::PluginSigner& ofPackage) {
        return unpackLists({{name, ofList.signedPackage("<plugins/>")}}, ofPackage);
    };
    ASSERT_TRUE(unpack("any/plugin.plg", maker, maker));
    const QByteArray before = support::contentOf(folder + "/any/plugin.plg");
    EXPECT_FALSE(unpack("any/plugin.plg", maker, stranger));
    EXPECT_FALSE(unpack("any/plugin.plg", stranger, maker));
    EXPECT_EQ(support::contentOf(folder + "/any/plugin.plg"), before);
    EXPECT_FALSE(unpack("../plugin.plg", maker, maker));
    EXPECT_FALSE(QFile::exists(folder + "/../plugin.plg"));
}

TEST_F(KPluginManagerTest, NewListsReplaceWriteProtectedOnesTogetherWithTheirIndex)
{
    startProgram();
    const servers::PluginSigner signer;
    const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_List, false);
    const auto unpack = [&](const QByteArray& text) {
        const QByteArray list = signer.signedPackage(text);
        return unpackLists({{"a/plugin.plg", list}, {"b/plugin.plg", list}}, signer, text);
    };
    const auto lists = [&] {
        return QByteArrayList{support::contentOf(folder + "/a/plugin.plg"),
                              support::contentOf(folder + "/b/plugin.plg")};
    };
    const auto protect = [&] {
        ASSERT_TRUE(QFile::setPermissions(folder + "/a/plugin.plg", QFile::ReadOwner));
        ASSERT_FALSE(QFile(folder + "/a/plugin.plg").open(QFile::ReadWrite));
    };
    // Permissions apply to root, too.
    __user_cap_header_struct process = {_LINUX_CAPABILITY_VERSION_3, 0};
    __user_cap_data_struct rights[2] = {};
    ASSERT_EQ(::syscall(SYS_capset, &process, rights), 0);
    ASSERT_TRUE(unpack("first"));
    const QByteArrayList first = lists();
    protect();
    const int next = ::dup(0);
    ::close(next);
    rlimit files;
    ASSERT_EQ(::getrlimit(RLIMIT_NOFILE, &files), 0);
    const rlimit oneMore = {rlim_t(next) + 1, files.rlim_max};
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &oneMore), 0);
    EXPECT_FALSE(unpack("second"));
    ASSERT_EQ(::setrlimit(RLIMIT_NOFILE, &files), 0);
    EXPECT_EQ(lists(), first);
    EXPECT_EQ(KPluginListParser::getIndexFileContent(), "first");

    protect();
    EXPECT_TRUE(unpack("third"));
    EXPECT_NE(lists()[0], first[0]);
    EXPECT_NE(lists()[1], first[1]);
    EXPECT_EQ(KPluginListParser::getIndexFileContent(), "third");
}

TEST_F(KPluginManagerTest, ABlacklistedPluginIsTakenFromTheInstallationOnly)
{
    QString folder;
    {
        // Downloads the plug-in before it is blacklisted.
        KPluginManager& manager = startProgram("[Support]\nPluginsBlackList=true\n");
        ASSERT_TRUE(waitFor([&] { return manager.getPlugin("chart"); }));
        KPlugin* const plugin = manager.getPlugin("chart");
        plugin->load(KPlugin::Option_Default, KPlugin::Load_Manual);
        ASSERT_TRUE(waitFor([&] { return plugin->state() == KPlugin::Loaded; }));
        EXPECT_TRUE(kpluginconfig::hasPlugin("chart", folder, QString()));
        endProgram();
    }
    platform::Settings(
        "HKEY_CURRENT_USER\\Software\\Halvane\\Divive\\6.0\\common\\PluginMgr\\kpluginsblacklist")
        .setValue("tests", "chart:resource");
    KPluginManager& manager = startProgram("[Support]\nPluginsBlackList=true\n");
    bool wasBlacklisted = false;
    QObject::connect(&manager, &KPluginManager::loadFinished, [&] {
        const KPlugin* const plugin = manager.getPlugin("chart");
        wasBlacklisted = plugin && plugin->isSetupPlugin() && plugin->getProp("mode") == "manual";
    });
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("dictionary"); }));
    ASSERT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    EXPECT_TRUE(wasBlacklisted);
    const KPlugin* const chart = manager.getPlugin("chart");
    manager.getPluginUpgradeManager()->reload();
    EXPECT_EQ(manager.getPlugin("chart"), chart);
    EXPECT_FALSE(manager.getPluginUpgradeManager()->getUpgradedPlugin("chart"));
    EXPECT_FALSE(kpluginconfig::hasPlugin("chart", folder, QString()));
    EXPECT_FALSE(kpluginconfig::isPluginConfiged("chart", QString()));
}

TEST_F(KPluginManagerTest, AProgramMayEndAtAnyMomentOfItsStart)
{
    for (int moment = 0; moment < 30; ++moment) {
        startProgram();
        int turns = 0;
        waitFor([&] { return turns++ >= moment; });
        endProgram();
    }
    EXPECT_FALSE(KPluginManager::getInstance());
}

TEST_F(KPluginManagerTest, InstalledPluginsWorkWithoutOnlinePlugins)
{
    KPluginManager& manager = startProgram("[Support]\nOnlinePlugin=false\n"
                                           "[Value/SkipSetupPluginVerifier]\ntests=\"ocr:dll,a:b:c\"\n");
    ASSERT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    EXPECT_EQ(manager.count(), 1);
    EXPECT_EQ(manager.getPluginByIdx(0)->getProp("mode"), "auto");
    EXPECT_FALSE(manager.getPluginByIdx(1));
    EXPECT_FALSE(manager.getPluginByIdx(-1));
    EXPECT_TRUE(m_servers.requests(ListFolder).empty());
}

TEST_F(KPluginManagerTest, InstalledPluginsAreAvailableAtLoadFinished)
{
    KPluginManager& manager = startProgram("[Support]\nOnlinePlugin=false\nPluginsPlatformV1=false\n"
                                           "[Value/SkipSetupPluginVerifier]\ntests=ocr:dll\n");
    int announced = -1;
    QObject::connect(&manager, &KPluginManager::loadFinished, [&] { announced = manager.count(); });
    ASSERT_TRUE(waitFor([&] { return announced >= 0; }));
    EXPECT_EQ(announced, 1);
}

TEST(KPluginListParser, RefusesListsThatArentForThisProgram)
{
    const auto result = [](const char* root) {
        QDomDocument document;
        document.setContent(QByteArray("<") + root + "/>");
        return KPluginListParser().doPaser(document.documentElement());
    };
    krt::info::setVersion("6.0.0.0");
    EXPECT_EQ(result("list"), KPluginListParser::IsNoList);
    EXPECT_EQ(result("plugins version='5'"), KPluginListParser::IsForOtherProduct);
    EXPECT_EQ(result("plugins version='6.0.0.0' ver='3'"), KPluginListParser::IsForOtherIndex);
    EXPECT_EQ(result("plugins version='6.0.0.0' include_dictnum='1;2'"),
              KPluginListParser::IsForOtherInstallation);
    EXPECT_EQ(result("PLUGINS dev_mode='true'"), KPluginListParser::ParsedFirst);
    EXPECT_EQ(result("plugins dev_mode='TRUE'"), KPluginListParser::IsForOtherProduct);
    const QByteArray incomplete = "<plugins dev_mode='true'><plugin name='first'/>";
    EXPECT_EQ(KPluginListParser().doPaser(incomplete), KPluginListParser::IsNoList);
}

// The main server is tried twice, then each of the others once.
TEST_F(KPluginManagerTest, ServersAreTriedInTheirOrder)
{
    startProgram("[Support]\nPluginCdnChinaDomain=true\n");
    KPluginCDNSlave chain;
    chain.setMainUrl("main.example");
    QStringList tried;
    QObject::connect(&chain, &KPluginCDNSlave::timeFinished, [&](const QString& prefix) {
        tried << chain.getCurrentDomainLevel() + QString::number(chain.getCurrentDomainRetryCount());
        EXPECT_TRUE(tried.size() > 1 || prefix == "https://main.example") << qPrintable(prefix);
        chain.go();
    });
    chain.go();
    ASSERT_TRUE(waitFor([&] { return !chain.isUsable(); }));
    EXPECT_EQ(tried, (QStringList{"Url_Main0", "Url_Main1", "Url_Second0", "Url_Third0", "Url_Fourth0"}));
}

} // namespace
