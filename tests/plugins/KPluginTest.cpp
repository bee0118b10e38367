/*
 * Drives KPlugin against local servers and judges it by its signals, its state, the files on the
 * disk and the requests that the servers have counted. The fixture supplies a plug-in's record, a
 * load that waits for its outcome and a comparison with the sample files. A test steers the path
 * of a load by spoiling the servers' answers, by unplugging them or by setting fields of the
 * keeper, and this has to happen before the load starts. Copies that one load leaves on the disk
 * are found by the next, so the order of loads within a test matters.
 */
#include "plugins/instance/KPlugin.h"

#include "core/UsageEvents.h"
#include "platform/download/KDownloadErrorInfo.h"
#include "platform/krt/krt.h"
#include "platform/krt/settings.h"
#include "plugins/PluginKeeper.h"
#include "plugins/instance/Attribute.h"
#include "plugins/instance/AttributeFile.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/threads/KThreadPool.h"
#include "servers/PluginPackages.h"
#include "support/Files.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/ProductFile.h"

#include <QDir>
#include <QFile>
#include <QPointer>
#include <QTemporaryDir>
#include <QThread>

#include <atomic>
#include <thread>

#include <sched.h>
#include <sys/mount.h>

namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

// The servers' keys must be in the product file before the application reads it.
class PluginServers
{
protected:
    PluginServers() { support::writeProductFile(servers.productText()); }

    support::LocalServers servers;
};

// PluginServers must stay the first base. Bases are constructed in the order of this list, so the
// product file is written before HostTest and keeper come into being, and the servers are
// destroyed after both.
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

    // Loads the plug-in and returns the outcomes that it reports, which must be one.
    QStringList load(KPlugin& plugin, uint options = KPlugin::Option_Default)
    {
        QStringList outcomes;
        // Ends the connections when this function returns. Without it, a later load of the same
        // plug-in would call lambdas that refer to a list that is gone.
        QObject context;
        QObject::connect(&plugin, &KPlugin::loadSuccess, &context, [&] { outcomes << "success"; });
        QObject::connect(&plugin, &KPlugin::loadFailed, &context, [&] { outcomes << "failed"; });
        QObject::connect(&plugin, &KPlugin::loadCanceled, &context, [&] { outcomes << "canceled"; });
        // Only a load that returns Loading is waited for. Otherwise the list holds the signals
        // that came during the call itself.
        const bool isEnded = plugin.load(options, KPlugin::Load_Auto) != KPlugin::Loading ||
                             waitFor([&] { return !outcomes.isEmpty(); });
        EXPECT_TRUE(isEnded);
        return outcomes;
    }

    // Compares the plug-in's folder with the sample files of the version, byte for byte.
    // Additional files in the folder aren't noticed.
    static bool isWhole(const KPlugin& plugin, const QString& version)
    {
        const servers::PluginFiles files = servers::samplePlugin("chart", version);
        for (auto file = files.cbegin(); file != files.cend(); ++file) {
            if (support::contentOf(plugin.localPath() + '/' + file.key()) != file.value())
                return false;
        }
        // With an empty sample the loop would compare nothing, so that counts as a failure.
        return !files.isEmpty();
    }

    support::PluginKeeper keeper;
};

// Occupies all threads of a pool.
class BusyPool
{
public:
    explicit BusyPool(corvane::KThreadPool& pool)
        : m_pool(pool)
    {}
    // Also frees the threads if a failed assertion leaves the test early. Otherwise the tasks
    // would spin on.
    ~BusyPool() { release(); }

    // Thread-safe.
    void block()
    {
        // One task for each thread, which supposes that the pool has idealThreadCount() of them.
        // The tasks get a copy of the shared pointer instead of this.
        for (int i = 0; i < QThread::idealThreadCount(); ++i)
            m_pool.run([isOver = m_isOver] {
                while (!*isOver)
                    QThread::msleep(1);
            });
    }
    // Tells that the threads are taken and that at least one more task is queued behind them.
    bool isSomethingWaiting() const
    {
        return m_pool.activeThreadCount() == QThread::idealThreadCount() && m_pool.hasTasks();
    }
    void release() { *m_isOver = true; }
    // Lets the pool finish without running what is queued. The blocking tasks are released only
    // when the queue has become empty, so that no queued task can get a thread that they free. The
    // caller is held in waitForDone() meanwhile, which is why another thread has to do the
    // releasing.
    void dropWhatWaits()
    {
        std::thread releaser([this] {
            while (m_pool.hasTasks())
                QThread::msleep(1);
            release();
        });
        m_pool.waitForDone();
        releaser.join();
    }

private:
    corvane::KThreadPool& m_pool;
    // Shared with the tasks, because a task may read the flag once more after this object has been
    // destroyed.
    const std::shared_ptr<std::atomic<bool>> m_isOver = std::make_shared<std::atomic<bool>>(false);
};

// A download task that does nothing by itself. The test emits its signals by hand, and cancel()
// only leaves a mark that the test can check.
class DistributedTask : public QObject
{
    Q_OBJECT

public:
    Q_INVOKABLE void cancel() { isCanceled = true; }

    bool isCanceled = false;

Q_SIGNALS:
    void distributeFinished(bool ok, const QString& message);
    void distributeProgress(long long received, long long total);
};

// Plays the part of a program that downloads for others. It owns the tasks, so they live on after
// a cancellation, until the test removes them.
class Distributer : public QObject
{
    Q_OBJECT

public:
    // Notes the name and creates a task even if it then refuses, so wanted counts the refused
    // requests, too. The caller gets a QPointer, which becomes null when the task is deleted.
    Q_INVOKABLE bool tryDownload(QObject* context, QPointer<QObject>& task)
    {
        wanted << context->property("name").toString();
        tasks.push_back(std::make_unique<DistributedTask>());
        task = tasks.back().get();
        return isWilling;
    }

    bool isWilling = true;
    QStringList wanted;
    std::vector<std::unique_ptr<DistributedTask>> tasks;
};

} // namespace

TEST_F(KPluginTest, IsDownloadedOnceAndThenTakenFromTheDisk)
{
    KPlugin first(record("1.0.0.1"), true);
    // Nothing has been installed yet, and with Option_OnlyLocal nothing is fetched, so the load
    // ends as Invalid at once.
    EXPECT_EQ(first.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Invalid);
    EXPECT_THAT(load(first), ElementsAre("success"));
    EXPECT_TRUE(isWhole(first, "1.0.0.1"));

    KPlugin second(record("1.0.0.1"), true);
    EXPECT_EQ(second.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);
    EXPECT_EQ(second.localPath(), first.localPath());
    // The one request comes from load(first). Neither of the loads with Option_OnlyLocal has asked
    // the server.
    EXPECT_EQ(servers.requests("/plugins/").size(), 1u);
    EXPECT_EQ(second.getProp("version"), "1.0.0.1");
    EXPECT_FALSE(second.setProp("version", "2"));
    EXPECT_EQ(second.getProp("version"), "1.0.0.1");
    // A resource path that climbs out of the folder with ".." gives an empty string.
    EXPECT_EQ(second.resourceFilePath("../chart_1.0.0.1/text"), "");
}

// Proxies can check a whole package before they pass on its first byte.
TEST_F(KPluginTest, WaitsForAPackageThatStartsLate)
{
    // The connection is accepted but stays silent for six seconds. A shorter limit on the wait for
    // the first byte would make the load fail.
    servers.spoil("/plugins/", servers::Fault::late(std::chrono::seconds(6)));
    KPlugin plugin(record("1.0.0.1"), true);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
}

TEST_F(KPluginTest, AnInstalledLibraryIsUsedIfTheDownloadCantBeLoadedFromItsDisk)
{
    Attribute greeting = record("9.0.0.1");
    greeting.name = "greeting"; // the suite has installed a copy, too
    greeting.type = "dll";
    greeting.files = QStringList("text");
    // The last argument chooses between the place of downloads (false) and that of installed
    // copies (true).
    const QString downloaded = versionStoragePath("greeting", "9.0.0.1", false);
    support::writeFile(downloaded + "/text", "");
    // The record beside the files makes the folder count as a downloaded plug-in, so no server is
    // needed for the first part of the test.
    ASSERT_TRUE(writeAttrPlgFile(downloaded, greeting));
    const QByteArray folder = QFile::encodeName(QFileInfo(downloaded).path());
    // A mount namespace of its own, made private, keeps the changes from the rest of the system.
    // Binding the folder to itself turns it into a separate mount, whose flags can then be changed
    // alone.
    if (::unshare(CLONE_NEWNS) != 0 || ::mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
        ::mount(folder, folder, nullptr, MS_BIND, nullptr) != 0)
        GTEST_SKIP() << "needs root's rights";
    // The first turn mounts the folder without restrictions and expects the downloaded copy. The
    // second forbids execution there, so the library can't be loaded and the installed copy has to
    // serve.
    for (const unsigned option : {0u, unsigned(MS_NOEXEC)}) {
        ASSERT_EQ(::mount(nullptr, folder, nullptr, MS_REMOUNT | MS_BIND | option, nullptr), 0);
        KPlugin plugin(greeting, false);
        EXPECT_EQ(plugin.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);
        EXPECT_EQ(plugin.localPath(), option ? versionStoragePath("greeting", QString(), true) : downloaded);
    }
    // The folder is still mounted with MS_NOEXEC from the last turn. The update is downloaded, but
    // the installed copy is what gets used, and the load still counts as a success.
    greeting.version = "9.0.0.2";
    greeting.url = servers.url("/plugins/greeting/9.0.0.2.7z");
    KPlugin update(greeting, false);
    EXPECT_THAT(load(update), ElementsAre("success"));
    EXPECT_EQ(update.localPath(), versionStoragePath("greeting", QString(), true));
}

TEST_F(KPluginTest, ADamagedCopyIsReplaced)
{
    {
        KPlugin plugin(record("1.0.0.1"), true);
        load(plugin);
        QFile file(plugin.localPath() + '/' + servers::samplePlugin("chart", "1.0.0.1").firstKey());
        // ReadWrite doesn't truncate the file, so only its first seven bytes are replaced.
        ASSERT_TRUE(file.open(QFile::ReadWrite) && file.write("damaged"));
        ASSERT_TRUE(file.flush());
        // The time is set a minute ahead so that the change shows even if it falls into the same
        // instant as the installation. The flush has to come before, because a write on closing
        // would set the time anew.
        ASSERT_TRUE(file.setFileTime(QDateTime::currentDateTime().addSecs(60), QFile::FileModificationTime));
    }
    KPlugin plugin(record("1.0.0.1"), true);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
    EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
}

// Records the usage reports of the plug-in.
class Reports : public corvane::IUsageEventReceiver
{
public:
    // The receiver is global, so it is registered for the lifetime of this object only. A report
    // that came afterwards would otherwise reach a destroyed object.
    Reports() { corvane::setUsageEventReceiver(this); }
    ~Reports() override { corvane::setUsageEventReceiver(nullptr); }

    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int) override
    {
        // Guards the three results against reports from several threads at once.
        const std::lock_guard lock(m_mutex);
        // The plug-in manager reports on its lists, too.
        const bool isOfPlugin = values["extrainfo"].startsWith("chart&");
        if (isOfPlugin && values["infotype"] == "5")
            ++ownDownloads;
        if (isOfPlugin && values["infotype"] == "3")
            successes << values["errorcode"];
        if (name == "corvane_kpluginmgr_diffupdate")
            patches << values["success"] + ' ' + values["tried"];
    }

    int ownDownloads = 0; // counted if no other program could take them over
    QStringList successes;
    QStringList patches;

private:
    std::mutex m_mutex;
};

TEST_F(KPluginTest, ANewVersionIsPatchedFromTheNewestThatIsHere)
{
    krt::KPluginsSettings settings(QSettings::UserScope);
    for (const char* rate : {"rtsr", "rtfsr"})
        settings.setValue(QString("kpluginmgr/diffup/") + rate, 1);
    Reports reports;
    KPlugin old(record("1.0.0.9"), true);
    load(old);
    Attribute next = record("1.0.0.11");
    next.diff_list = "1.0.0.9;1.0.0.10;1.0.0.11";
    // With false as the second argument an older copy may not serve instead, so the load ends only
    // when the new version is there.
    KPlugin plugin(next, false);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
    EXPECT_TRUE(isWhole(plugin, "1.0.0.11"));
    EXPECT_EQ(servers.requests("/plugins/").back().path, "/plugins/chart/1.0.0.11-from-1.0.0.9.7z");

    // The version that was patched is left unchanged.
    KPlugin base(record("1.0.0.9"), false);
    EXPECT_EQ(base.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);

    // If the patch is missing, the whole package is downloaded.
    servers.spoil("/plugins/chart/1.0.0.12-from-1.0.0.11.7z", servers::Fault::wrong({404}));
    next = record("1.0.0.12");
    next.diff_list = "1.0.0.11";
    KPlugin last(next, false);
    EXPECT_THAT(load(last), ElementsAre("success"));
    EXPECT_TRUE(isWhole(last, "1.0.0.12"));
    EXPECT_EQ(reports.ownDownloads, 3);
    EXPECT_THAT(reports.patches, ElementsAre("1 1.0.0.10:10:1;1.0.0.9:1", "0 1.0.0.11:20:-6:404"));
}

TEST_F(KPluginTest, AnOlderCopyServesWhileTheNewOneComes)
{
    KPlugin old(record("1.0.0.1"), true);
    load(old);
    Attribute next = record("1.0.0.2");
    next.fallback_version = "1.0.0.1";
    {
        KPlugin plugin(next, true);
        // The load succeeds with the old files and doesn't wait for the download. From then on
        // getLocalAttr() tells what is really in use, not what the list asks for.
        EXPECT_THAT(load(plugin), ElementsAre("success"));
        EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
        EXPECT_TRUE(plugin.getProp("hasOldPlugin").toBool());
        Attribute installed;
        EXPECT_TRUE(plugin.getLocalAttr(installed));
        EXPECT_EQ(installed.version, "1.0.0.1");
        // Each try uses a new object that accepts no older version and may not download. It
        // becomes Loaded only when the download that goes on in the background has installed
        // 1.0.0.2.
        ASSERT_TRUE(waitFor([&] {
            return KPlugin(next, false).load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) ==
                   KPlugin::Loaded;
        }));
    }
    // This object would accept the older copy, too, but the new version comes first once it is
    // installed.
    KPlugin plugin(next, true);
    EXPECT_EQ(plugin.load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto), KPlugin::Loaded);
    EXPECT_TRUE(isWhole(plugin, "1.0.0.2"));
}

TEST_F(KPluginTest, WithoutAConnectionTheNewestOlderCopyServes)
{
    Attribute listed = record("1.0.0.11");
    // There is no fallback_version here. The plug-in belongs to the application itself, and the
    // copies are recorded with the same host.
    listed.host = krt::appName();
    for (const char* version : {"1.0.0.9", "1.0.0.10", "1.0.0.12"}) {
        Attribute older = record(version);
        older.host = listed.host;
        KPlugin copy(older, true);
        load(copy);
    }
    servers.spoil("/plugins/", servers::Fault::wrong({404}));
    // An answer of 404 shows that the connection works. So this load fails, although older copies
    // are at hand and allowed.
    KPlugin refused(listed, true);
    EXPECT_THAT(load(refused), ElementsAre("failed"));

    servers.setPlugged(false);
    // The two objects differ only in the second argument: false insists on the listed version and
    // fails, while true lets an older copy serve.
    KPlugin strict(listed, false);
    EXPECT_THAT(load(strict), ElementsAre("failed"));
    KPlugin offline(listed, true);
    EXPECT_THAT(load(offline), ElementsAre("success"));
    EXPECT_TRUE(isWhole(offline, "1.0.0.10"));
    // The service that allows downloads and names their addresses can't be reached either.
    Attribute controlled = listed;
    controlled.dynamic_url = "true";
    KPlugin unanswered(controlled, true);
    EXPECT_THAT(load(unanswered), ElementsAre("success"));

    servers.setPlugged(true);
    // With the connection back, the older copies no longer serve and the listed version is
    // downloaded.
    KPlugin online(listed, true);
    EXPECT_THAT(load(online), ElementsAre("success"));
    EXPECT_TRUE(isWhole(online, "1.0.0.11"));
}

// Returns a package of an older version, which is signed and contains its own record.
QByteArray olderPackage()
{
    // writeAttrPlgFile() writes into a folder, so the record takes a detour through a temporary
    // one, which is removed on return.
    const QTemporaryDir folder;
    Attribute older;
    older.name = "chart";
    older.version = "1.0.0.0";
    EXPECT_TRUE(writeAttrPlgFile(folder.path(), older, {}));
    servers::PluginFiles files = servers::samplePlugin("chart", "1.0.0.1");
    files.insert(AttributeFileName, support::contentOf(folder.filePath(AttributeFileName)));
    return servers::wholePackage(files, servers::PluginSigner());
}

// Has a suite name of its own, so that a test filter can choose or skip what takes long. The
// fixture is the same.
class KPluginSlow : public KPluginTest
{};

TEST_F(KPluginSlow, ASilentServerDoesntDelayAnOlderCopy)
{
    Attribute listed = record("1.0.0.1");
    listed.host = krt::appName();
    KPlugin older(listed, true);
    load(older);
    listed = record("1.0.0.2");
    listed.host = krt::appName();
    // The delay is far longer than a user would wait at a start, so success must come from the
    // older copy and not from the server.
    servers.spoil("/plugins/", servers::Fault::late(std::chrono::seconds(40)), 2);
    KPlugin plugin(listed, true);
    KPlugin ofAnotherProgram(listed, true);
    EXPECT_EQ(plugin.load(KPlugin::Option_Default, KPlugin::Load_Auto), KPlugin::Loading);
    EXPECT_THAT(load(ofAnotherProgram), ElementsAre("success"));
    // Nobody has waited for this object itself. It must have ended by the time the other one did.
    EXPECT_EQ(plugin.state(), KPlugin::Loaded);
    EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
    EXPECT_TRUE(isWhole(ofAnotherProgram, "1.0.0.1"));
    // The new version is for the next start.
    EXPECT_TRUE(waitFor([&] {
        return KPlugin(listed, false).load(KPlugin::Option_OnlyLocal, KPlugin::Load_Auto) == KPlugin::Loaded;
    }));
}

TEST_F(KPluginTest, PackagesThatProveNothingAreNeverUnpacked)
{
    const servers::PluginSigner signer;
    const servers::PluginFiles files = servers::samplePlugin("chart", "1.0.0.1");
    const QByteArray whole = servers::wholePackage(files, signer);
    QByteArray changed = whole;
    // A single flipped bit leaves the size unchanged, so the content has to be checked.
    changed[100] = char(changed[100] ^ 1);
    const servers::PluginFiles outside = {{"../../outside", "x"}};
    // Each package is wrong in its own way. The last three are signed correctly, so there the
    // signature can't be the reason for the refusal: it must be the path, the version in the
    // record or the file that marks a patch.
    const std::pair<const char*, QByteArray> packages[] = {
        {"changed", changed},
        {"cut", whole.left(whole.size() / 2)},
        {"without its last byte", whole.chopped(1)},
        {"unsigned", servers::packedFiles(files)},
        {"empty", ""},
        {"leads outside", servers::wholePackage(outside, signer)},
        {"an older one", olderPackage()},
        {"a patch in disguise", servers::wholePackage({{"Update.cfg", "x"}}, signer)},
    };
    for (const auto& [what, package] : packages) {
        servers.spoil("/plugins/", servers::Fault::wrong({200, package}));
        KPlugin plugin(record("1.0.0.1"), true);
        EXPECT_THAT(load(plugin), ElementsAre("failed")) << what;
        EXPECT_EQ(plugin.state(), KPlugin::Invalid) << what;
        EXPECT_FALSE(plugin.getDownloadErrlog().isEmpty()) << what;
        // A new object that looks only at the disk shows that the refused package has left nothing
        // that could be loaded.
        EXPECT_EQ(KPlugin(record("1.0.0.1"), true).load(KPlugin::Option_OnlyLocal, 0), KPlugin::Invalid)
            << what;
        EXPECT_FALSE(QFile::exists(versionStoragePath("outside", "1", false) + "/../../outside")) << what;
    }
    // The size in the list has to match to the byte. The right size comes last, because after a
    // success the installed copy would let the other turns pass without a download.
    for (const int more : {-1, 1, 0}) {
        servers.spoil("/plugins/", servers::Fault::wrong({200, whole}));
        Attribute listed = record("1.0.0.1");
        listed.size = QString::number(whole.size() + more);
        KPlugin plugin(listed, true);
        EXPECT_THAT(load(plugin), ElementsAre(more ? "failed" : "success")) << more;
    }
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
    // Waits until the request has reached the server, so that the cancellation meets a download
    // that is really under way.
    ASSERT_TRUE(waitFor([&] { return !servers.requests("/plugins/").empty(); }));
    plugin.cancel();
    // The state is back at Uninit as soon as cancel() returns, and a new load may start without
    // waiting.
    EXPECT_EQ(plugin.state(), KPlugin::Uninit);
    servers.heal();
    EXPECT_EQ(plugin.load(0, 0), KPlugin::Loading);
    ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; }));
    // The first load reports its cancellation and nothing else. A late result of its download
    // would show up as a further entry.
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
        // The second load starts while the first is under way. They share one request, yet each
        // object reports its own success.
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
    // The run now depends on two things, the plug-in and the runner, and the runner comes last.
    keeper.isRunnerLoaded = false;
    EXPECT_EQ(plugin.run(context("first")), KPlugin::Run_Running);
    // A run that is requested while another is pending is accepted but not queued. Its text never
    // reaches the keeper, which hears "run first" and then "invoke second".
    EXPECT_EQ(plugin.run(context("meanwhile")), KPlugin::Run_Running);
    ASSERT_TRUE(waitFor([&] { return plugin.state() == KPlugin::Loaded; }));
    EXPECT_THAT(keeper.heard, IsEmpty());
    // The flag is set before the signal, so that whoever hears the signal and asks for the flag
    // finds it true.
    keeper.isRunnerLoaded = true;
    Q_EMIT keeper.runnerLoadFinished();
    ASSERT_TRUE(waitFor([&] { return ends.size() == 1; }));
    // The plug-in runs already, so this call succeeds at once and is passed on as an invocation
    // instead of a second run.
    EXPECT_EQ(plugin.run(context("second")), KPlugin::Run_Succeed);
    EXPECT_THAT(keeper.heard, ElementsAre("run first", "invoke second"));

    servers.spoil("/plugins/", servers::Fault::wrong({404}), 9);
    KPlugin missing(record("1.0.0.7"), true);
    QObject::connect(&missing, &KPlugin::runFinish, [&](bool ok) { ends << (ok ? "ok" : "failed"); });
    missing.run({});
    ASSERT_TRUE(waitFor([&] { return ends.size() == 2; }));
    EXPECT_THAT(ends, ElementsAre("ok", "failed"));
    EXPECT_EQ(missing.getDownloadErrorInfo().httpStatusCode, 404);
    servers.heal();
    EXPECT_THAT(load(missing), ElementsAre("success"));
    // A successful load clears the error of the one before, here from 404 to 0.
    EXPECT_EQ(missing.getDownloadErrorInfo().httpStatusCode, 0);
}

TEST_F(KPluginTest, ACancelledInstallationDoesntBlockTheNext)
{
    const QByteArray package =
        servers::wholePackage(servers::samplePlugin("chart", "1.0.0.1"), servers::PluginSigner());
    std::atomic<BusyPool*> next{nullptr};
    // Blocks the pool just before the package is answered. The download can still end, but the
    // installation that follows it has to queue. Because exchange() clears the pointer, only the
    // first request of each turn does this.
    servers.on("GET", "/plugins/chart/", "a package that comes when the threads are busy",
               [&](const servers::Request&) {
                   if (BusyPool* const busy = next.exchange(nullptr))
                       busy->block();
                   return servers::Answer{200, package};
               });
    for (const char* how : {"canceled", "failed"}) {
        KPlugin plugin(record("1.0.0.1"), true);
        QStringList outcomes;
        QObject::connect(&plugin, &KPlugin::loadSuccess, [&] { outcomes << "success"; });
        QObject::connect(&plugin, &KPlugin::loadFailed, [&] { outcomes << "failed"; });
        QObject::connect(&plugin, &KPlugin::loadCanceled, [&] { outcomes << "canceled"; });
        BusyPool busy(*keeper.pools.getThreadPool(KPlugin::Load_Auto));
        next = &busy;
        ASSERT_EQ(plugin.load(0, 0), KPlugin::Loading);
        // From here on the package has arrived and its installation is queued behind the blocked
        // threads.
        ASSERT_TRUE(waitFor([&] { return busy.isSomethingWaiting(); }));
        // In the first turn the queued installation stays in the pool and loses its plug-in's
        // interest. In the second it is thrown out without having run, which the plug-in must
        // notice and report as a failure.
        if (how == QString("canceled"))
            plugin.cancel();
        else
            busy.dropWhatWaits();
        ASSERT_TRUE(waitFor([&] { return !outcomes.isEmpty(); }));
        EXPECT_EQ(plugin.load(0, 0), KPlugin::Loading);
        // A load whose object is gone right away must not hold up the others that use the same
        // pool.
        KPlugin(record("1.0.0.2"), true).load(0, 0); // is deleted immediately
        busy.release();
        ASSERT_TRUE(waitFor([&] { return outcomes.size() == 2; })) << how;
        EXPECT_THAT(outcomes, ElementsAre(how, "success"));
        EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
        // Without this, the next turn would find the copy on the disk, and no request would come
        // to block the pool.
        QDir(plugin.localPath()).removeRecursively();
    }
}

TEST_F(KPluginTest, SomebodyElseMayDownloadIt)
{
    Distributer distributer;
    keeper.distributer = &distributer;
    KPlugin plugin(record("1.0.0.1"), true);
    QStringList heard;
    QObject::connect(&plugin, &KPlugin::loadSuccess, [&] { heard << "success"; });
    QObject::connect(&plugin, &KPlugin::loadFailed, [&] { heard << "failed"; });
    // The two signals order their values differently: distributeProgress(1, 3) gives the received
    // bytes first, and loadProgress the total.
    QObject::connect(&plugin, &KPlugin::loadProgress, [&](qint64 total, qint64 received) {
        heard << QString("%1 of %2").arg(received).arg(total);
    });
    // The count is taken after load() has returned, so the distributer must be asked later and not
    // within the call.
    const auto start = [&] {
        EXPECT_EQ(plugin.load(0, 0), KPlugin::Loading);
        const std::size_t count = distributer.tasks.size();
        EXPECT_TRUE(waitFor([&] { return distributer.tasks.size() > count; }));
        return distributer.tasks.back().get();
    };
    DistributedTask* const old = start();
    plugin.cancel();
    EXPECT_TRUE(old->isCanceled);
    DistributedTask* task = start();
    // The cancelled task still exists and now claims success. The plug-in must ignore it and go on
    // waiting for the new one.
    Q_EMIT old->distributeFinished(true, {});
    EXPECT_EQ(plugin.state(), KPlugin::Loading);
    Q_EMIT task->distributeProgress(1, 3);
    Q_EMIT task->distributeFinished(false, "no room");
    EXPECT_EQ(plugin.getDownloadErrlog(), "no room");
    task = start();
    Q_EMIT task->distributeFinished(true, {}); // although no file has arrived
    EXPECT_FALSE(plugin.getDownloadErrlog().isEmpty());

    // If the download task is deleted, the load fails. If the distributer refuses the task, the plug-in
    // downloads the package itself.
    start();
    // Destroys the task that start() has just obtained, without a signal of its own that the
    // download has ended.
    distributer.tasks.pop_back();
    // The three failures are the refusal with "no room", the success without a file and the
    // deleted task. The cancellation isn't in the list, because its signal isn't connected here.
    EXPECT_THAT(heard, ElementsAre("1 of 3", "failed", "failed", "failed"));
    distributer.isWilling = false;
    EXPECT_THAT(load(plugin), ElementsAre("success"));
    EXPECT_TRUE(isWhole(plugin, "1.0.0.1"));
    // Four requests come from start() and one from the load that was refused.
    EXPECT_EQ(distributer.wanted.size(), 5);
}

TEST_F(KPluginTest, ARunEndsWithWhatItNeeds)
{
    // Puts the version on the disk by means of an object that is gone afterwards, so that the
    // following loads need no download.
    load(*std::make_unique<KPlugin>(record("1.0.0.1"), true));
    keeper.isRunnerLoaded = false;
    KPlugin plugin(record("1.0.0.1"), true);
    QStringList ends;
    QObject::connect(&plugin, &KPlugin::runFinish, [&](bool ok) { ends << (ok ? "ok" : "failed"); });
    EXPECT_EQ(plugin.run({}), KPlugin::Run_Running);
    // The plug-in is waiting for the runner only. cancel() ends the run before it returns, so the
    // result can be read without waiting.
    plugin.cancel();
    EXPECT_THAT(ends, ElementsAre("failed"));

    // A slot that is notified of the load may delete the plug-in.
    auto* const shortLived = new KPlugin(record("1.0.0.1"), true);
    QObject::connect(shortLived, &KPlugin::loadSuccess, [&] { delete shortLived; });
    // The copy is on the disk, so the signal comes while run() is still being executed. After it,
    // run() must not touch the object any more and can only report a failure.
    EXPECT_EQ(shortLived->run({}), KPlugin::Run_Failed);
    EXPECT_THAT(keeper.heard, IsEmpty());
}

TEST_F(KPluginTest, ANameThatLeadsElsewhereIsNoPlugin)
{
    // In each pair one part is unusable as the name of a folder: it climbs upwards or is empty.
    // The rest of the record is valid.
    for (const auto& [name, version] :
         {std::pair("../chart", "1.0.0.1"), {"chart", "../1"}, {"", "1.0.0.1"}}) {
        Attribute attribute = record("1.0.0.1");
        attribute.name = name;
        attribute.version = version;
        EXPECT_EQ(KPlugin(attribute, true).load(0, 0), KPlugin::Invalid) << name << ' ' << version;
    }
    // An installed plug-in without its folder isn't valid, either.
    Attribute installed = record("1.0.0.1");
    installed.url = "localsetup";
    for (const char* folder : {"missing", ""}) {
        installed.dirName = folder;
        EXPECT_EQ(KPlugin(installed, true).load(KPlugin::Option_OnlyLocal, 0), KPlugin::Invalid) << folder;
    }
    // Such records are refused before a request goes out.
    EXPECT_TRUE(servers.requests("/plugins/").empty());
}

TEST_F(KPluginTest, PackagesThatLieHereAlreadyArentDownloaded)
{
    load(*std::make_unique<KPlugin>(record("1.0.0.1"), true));
    Attribute next = record("1.0.0.2");
    next.diff_list = "1.0.0.1";
    next.predownload = "true";
    next.p2p_predownload = "true";
    KPlugin plugin(next, true);
    EXPECT_THAT(load(plugin), ElementsAre("success")); // as a patch
    // Counted after the patch has been fetched, so that the end of the test can show that no
    // request was added.
    const std::size_t requests = servers.requests("/plugins/").size();

    const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_Data, false) + "/predownload/";
    const auto put = [&](const QString& name, const QByteArray& package) {
        return support::writeFile(folder + name + "/chart_1.0.0.2.7z", package);
    };
    const QByteArray package =
        servers::wholePackage(servers::samplePlugin("chart", "1.0.0.2"), servers::PluginSigner());
    // The same package lies in three folders, but the first one lacks its last byte and must be
    // passed over.
    const QString broken = put("update", package.chopped(1));
    const QString own = put("normal", package);
    const QString shared = put("mutual", package);
    Reports reports;
    // The first turn deletes the broken package and uses up the one in "normal". That leaves
    // "mutual" for the second turn, and the package there is kept.
    for (int i = 0; i < 2; ++i) {
        QDir(plugin.localPath()).removeRecursively();
        // Brings the plug-in back to a state from which it can be loaded again, now that its
        // folder is gone.
        plugin.cancel();
        EXPECT_THAT(load(plugin), ElementsAre("success"));
        EXPECT_TRUE(isWhole(plugin, "1.0.0.2"));
        EXPECT_FALSE(QFile::exists(broken));
        EXPECT_FALSE(QFile::exists(own));
        EXPECT_TRUE(QFile::exists(shared));
    }
    // Each turn adds two codes. The first of them depends on where the package lay: 12 for
    // "normal" and 13 for "mutual".
    EXPECT_THAT(reports.successes, ElementsAre("12", "1", "13", "1"));
    EXPECT_EQ(servers.requests("/plugins/").size(), requests);
}

TEST_F(KPluginTest, OneThatIsGivenUpIsClearedAndNeverComesBack)
{
    KPlugin plugin(record("1.0.0.1"), true);
    load(plugin);
    const QString file = plugin.localPath() + '/' + servers::samplePlugin("chart", "1.0.0.1").firstKey();
    ASSERT_TRUE(QFile::exists(file));
    plugin.abandon();
    // Resets the state, so that the next load is a real attempt and not just the answer of a
    // plug-in that is loaded already.
    plugin.cancel();
    EXPECT_THAT(load(plugin), ElementsAre("failed"));
    // The files are cleared in the background, so they may still exist when the load has failed.
    ASSERT_TRUE(waitFor([&] { return !QFile::exists(file); }));
    // The decision is kept outside the object: a new one with the same record fails as well.
    EXPECT_THAT(load(*std::make_unique<KPlugin>(record("1.0.0.1"), true)), ElementsAre("failed"));
}

TEST_F(KPluginTest, TheFilesOfAnOnlinePluginStayInMemory)
{
    Attribute attribute = record("1.0.0.1");
    attribute.location = "Online";
    KPlugin plugin(attribute, true);
    EXPECT_THAT(load(plugin), ElementsAre("success"));
    const servers::PluginFiles files = servers::samplePlugin("chart", "1.0.0.1");
    // The data maps the path of each file to its content and must equal the sample exactly.
    EXPECT_EQ(plugin.getOnlineData(), files);
    EXPECT_EQ(plugin.getOnlineDataKey(), files.keys());
    EXPECT_FALSE(QFile::exists(plugin.localPath() + '/' + files.firstKey()));

    // Without files on the disk the same checks apply. A package that is unsigned or contains an
    // older record fails and leaves no data in memory.
    servers.spoil("/plugins/", servers::Fault::wrong({200, servers::packedFiles(files)}));
    KPlugin unsignedOne(attribute, true);
    EXPECT_THAT(load(unsignedOne), ElementsAre("failed"));
    EXPECT_TRUE(unsignedOne.getOnlineData().isEmpty());

    servers.spoil("/plugins/", servers::Fault::wrong({200, olderPackage()}));
    KPlugin olderOne(attribute, true);
    EXPECT_THAT(load(olderOne), ElementsAre("failed"));
    EXPECT_TRUE(olderOne.getOnlineData().isEmpty());
}

#include "KPluginTest.moc"
