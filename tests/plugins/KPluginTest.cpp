#include "plugins/instance/KPlugin.h"

#include "plugins/PluginKeeper.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/PluginFolders.h"
#include "servers/PluginPackages.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QDir>
#include <QFile>

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Its keys have to be in the product file before the application reads it.
class PluginServers
{
protected:
    PluginServers() { support::writeProductFile(servers.productText()); }

    support::LocalServers servers;
};

class KPluginTest : protected PluginServers, public support::HostTest
{
protected:
    Attribute record(const QString& version) const
    {
        Attribute attribute;
        attribute.name = "chart";
        attribute.version = version;
        attribute.type = "resource";
        attribute.host = "common";
        attribute.url = servers.url("/plugins/chart/" + version + ".7z");
        attribute.url_diff = servers.url("/plugins/chart/$plugin_version$-from-$plugin_diffversion$.7z");
        return attribute;
    }

    // Loads and waits for the one outcome.
    QStringList load(KPlugin& plugin, uint options = KPlugin::Option_Default)
    {
        QStringList outcomes;
        QObject context;
        QObject::connect(&plugin, &KPlugin::loadSuccess, &context, [&] { outcomes << "success"; });
        QObject::connect(&plugin, &KPlugin::loadFailed, &context, [&] { outcomes << "failed"; });
        QObject::connect(&plugin, &KPlugin::loadCanceled, &context, [&] { outcomes << "canceled"; });
        const bool isEnded = plugin.load(options, KPlugin::Load_Auto) != KPlugin::Loading ||
                             waitFor([&] { return !outcomes.isEmpty(); });
        EXPECT_TRUE(isEnded);
        return outcomes;
    }

    static bool isWhole(const KPlugin& plugin, const QString& version)
    {
        const servers::PluginFiles files = servers::samplePlugin("chart", version);
        for (auto file = files.cbegin(); file != files.cend(); ++file) {
            QFile installed(plugin.localPath() + '/' + file.key());
            if (!installed.open(QFile::ReadOnly) || installed.readAll() != file.value())
                return false;
        }
        return !files.isEmpty();
    }

    support::PluginKeeper keeper;
};

} // namespace

TEST_F(KPluginTest, IsDownloadedOnceAndThenTakenFromTheDisk)
{
    KPlugin first(record("1.0.0.1"), true);
    EXPECT_EQ(first.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Invalid);
    EXPECT_THAT(load(first), ElementsAre("success"));
    EXPECT_TRUE(isWhole(first, "1.0.0.1"));

    KPlugin second(record("1.0.0.1"), true);
    EXPECT_EQ(second.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);
    EXPECT_EQ(second.localPath(), first.localPath());
    EXPECT_EQ(servers.requests("/plugins/").size(), 1u);
    EXPECT_EQ(second.getProp("version"), "1.0.0.1");
    EXPECT_FALSE(second.setProp("version", "2"));
    EXPECT_EQ(second.getProp("version"), "1.0.0.1");
    EXPECT_EQ(second.resourceFilePath("../chart_1.0.0.1/text"), "");
}

TEST_F(KPluginTest, ADamagedCopyIsReplaced)
{
    {
        KPlugin plugin(record("1.0.0.1"), true);
        load(plugin);
        QFile file(plugin.localPath() + '/' + servers::samplePlugin("chart", "1.0.0.1").firstKey());
        ASSERT_TRUE(file.open(QFile::ReadWrite) && file.write("damaged"));
        ASSERT_TRUE(file.flush());
        ASSERT_TRUE(file.setFileTime(QDateTime::currentDateTime().addSecs(60), QFile::FileModificationTime));
    }
    KPlugin plugin(record("1.0.0.1"), true);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
    EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
}

TEST_F(KPluginTest, ANewVersionIsPatchedFromTheNewestThatIsHere)
{
    KPlugin old(record("1.0.0.9"), true);
    load(old);
    Attribute next = record("1.0.0.11");
    next.diff_list = "1.0.0.9;1.0.0.10;1.0.0.11";
    KPlugin plugin(next, false);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
    EXPECT_TRUE(isWhole(plugin, "1.0.0.11"));
    EXPECT_EQ(servers.requests("/plugins/").back().path, "/plugins/chart/1.0.0.11-from-1.0.0.9.7z");

    // What it was patched from is still whole.
    KPlugin base(record("1.0.0.9"), false);
    EXPECT_EQ(base.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);

    // A patch that can't be had is replaced by the whole package.
    servers.spoil("/plugins/chart/1.0.0.12-from-1.0.0.11.7z", servers::Fault::wrong({404}));
    next = record("1.0.0.12");
    next.diff_list = "1.0.0.11";
    KPlugin last(next, false);
    EXPECT_THAT(load(last), ElementsAre("success"));
    EXPECT_TRUE(isWhole(last, "1.0.0.12"));
}

TEST_F(KPluginTest, AnOlderCopyServesWhileTheNewOneComes)
{
    KPlugin old(record("1.0.0.1"), true);
    load(old);
    Attribute next = record("1.0.0.2");
    next.fallback_version = "1.0.0.1";
    {
        KPlugin plugin(next, true);
        EXPECT_THAT(load(plugin), ElementsAre("success"));
        EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
        EXPECT_TRUE(plugin.getProp("hasOldPlugin").toBool());
        ASSERT_TRUE(waitFor([&] {
            return KPlugin(next, false).load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) ==
                   KPlugin::Loaded;
        }));
    }
    KPlugin plugin(next, true);
    EXPECT_EQ(plugin.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);
    EXPECT_TRUE(isWhole(plugin, "1.0.0.2"));
}

TEST_F(KPluginTest, PackagesThatProveNothingAreNeverUnpacked)
{
    const servers::PluginSigner signer;
    const servers::PluginFiles files = servers::samplePlugin("chart", "1.0.0.1");
    const QByteArray whole = servers::wholePackage(files, signer);
    QByteArray changed = whole;
    changed[100] = char(changed[100] ^ 1);
    const servers::PluginFiles outside = {{"../../outside", "x"}};
    const std::pair<const char*, QByteArray> packages[] = {
        {"changed", changed},
        {"cut", whole.left(whole.size() / 2)},
        {"without its last byte", whole.chopped(1)},
        {"unsigned", servers::packedFiles(files)},
        {"empty", ""},
        {"leads outside", servers::wholePackage(outside, signer)},
        {"a patch in disguise", servers::wholePackage({{"Update.cfg", "x"}}, signer)},
    };
    for (const auto& [what, package] : packages) {
        servers.spoil("/plugins/", servers::Fault::wrong({200, package}));
        KPlugin plugin(record("1.0.0.1"), true);
        EXPECT_THAT(load(plugin), ElementsAre("failed")) << what;
        EXPECT_EQ(plugin.state(), KPlugin::Invalid) << what;
        EXPECT_FALSE(plugin.getDownloadErrlog().isEmpty()) << what;
        EXPECT_EQ(KPlugin(record("1.0.0.1"), true).load(KPlugin::Option_OnlyLocal, 0), KPlugin::Invalid)
            << what;
        EXPECT_FALSE(QFile::exists(versionStoragePath("outside", "1", false) + "/../../outside")) << what;
    }
    KPlugin plugin(record("1.0.0.1"), true);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
}

TEST_F(KPluginTest, ACancelledLoadEndsOnceAndDoesntDisturbTheNext)
{
    KPlugin plugin(record("1.0.0.1"), true);
    servers.spoil("/plugins/", servers::Fault::late(std::chrono::seconds(20)));
    QStringList outcomes;
    QObject::connect(&plugin, &KPlugin::loadSuccess, [&] { outcomes << "success"; });
    QObject::connect(&plugin, &KPlugin::loadFailed, [&] { outcomes << "failed"; });
    QObject::connect(&plugin, &KPlugin::loadCanceled, [&] { outcomes << "canceled"; });
    EXPECT_EQ(plugin.load(0, 0), KPlugin::Loading);
    ASSERT_TRUE(waitFor([&] { return !servers.requests("/plugins/").empty(); }));
    plugin.cancel();
    EXPECT_EQ(plugin.state(), KPlugin::Uninit);
    servers.heal();
    EXPECT_EQ(plugin.load(0, 0), KPlugin::Loading);
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    EXPECT_THAT(outcomes, ElementsAre("canceled", "success"));
    EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
}

TEST_F(KPluginTest, TwoOfTheSameDownloadItOnce)
{
    KPlugin first(record("1.0.0.1"), true);
    KPlugin second(record("1.0.0.1"), true);
    int successes = 0;
    for (KPlugin* plugin : {&first, &second}) {
        QObject::connect(plugin, &KPlugin::loadSuccess, [&] { ++successes; });
        EXPECT_EQ(plugin->load(0, 0), KPlugin::Loading);
    }
    ASSERT_TRUE(waitFor([&] { return successes == 2; }));
    EXPECT_EQ(servers.requests("/plugins/").size(), 1u);
}

TEST_F(KPluginTest, IsRunOnceAndHearsOfLaterRuns)
{
    KPlugin plugin(record("1.0.0.1"), true);
    QStringList ends;
    QObject::connect(&plugin, &KPlugin::runFinish, [&](bool ok) { ends << (ok ? "ok" : "failed"); });
    const auto context = [](const char* text) {
        return QVariantMap{{"RunningParams", QVariantMap{{"text", text}}}};
    };
    keeper.isRunnerLoaded = false;
    EXPECT_EQ(plugin.run(context("first")), KPlugin::Run_Running);
    EXPECT_EQ(plugin.run(context("meanwhile")), KPlugin::Run_Running);
    ASSERT_TRUE(waitFor([&] { return plugin.state() == KPlugin::Loaded; }));
    EXPECT_THAT(keeper.heard, IsEmpty());
    keeper.isRunnerLoaded = true;
    Q_EMIT keeper.runnerLoadFinished();
    ASSERT_TRUE(waitFor([&] { return ends.size() == 1; }));
    EXPECT_EQ(plugin.run(context("second")), KPlugin::Run_Succeed);
    EXPECT_THAT(keeper.heard, ElementsAre("run first", "invoke second"));

    servers.spoil("/plugins/", servers::Fault::wrong({404}), 9);
    KPlugin missing(record("1.0.0.7"), true);
    QObject::connect(&missing, &KPlugin::runFinish, [&](bool ok) { ends << (ok ? "ok" : "failed"); });
    missing.run({});
    ASSERT_TRUE(waitFor([&] { return ends.size() == 2; }));
    EXPECT_THAT(ends, ElementsAre("ok", "failed"));
}
