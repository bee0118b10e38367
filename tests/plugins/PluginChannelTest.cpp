// Tests of the plug-in channel in whole programs, with the test servers.

#include "platform/RuntimeFolder.h"
#include "platform/download/HttpRequest.h"
#include "plugins/PluginProgram.h"
#include "plugins/channel/KPluginChannelFirstRequestResult.h"
#include "plugins/channel/KPluginChannelMgrWrapper.h"
#include "plugins/channel/KPluginChannelProcessNotify.h"
#include "plugins/channel/KPluginChannelSecondCache.h"
#include "plugins/channel/KPluginChannelSettings.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/KPluginLoadLock.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/threads/KThreadTiming.h"
#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/LoggedLines.h"

#include <QDirIterator>
#include <QJsonArray>

namespace {

using ::testing::Contains;
using ::testing::HasSubstr;

// The tests count requests by these paths. A probe that finds nothing new is followed neither by a
// request for Ids nor by a download.
constexpr char Probe[] = "/api/v1/plugins/vek/ver";
constexpr char Files[] = "/channel/";
constexpr char Ids[] = "/api/v1/plugins/vek/ids";

class PluginChannelTest : public support::PluginProgram
{
protected:
    // Lets each program send a request when it starts, even shortly after another one.
    PluginChannelTest() { kpluginchannel::KChannelSettings().setValue("mergedTime", -1); }

    // Starts a program that sends requests to the channel's servers.
    KPluginManager& startOffice(const QByteArray& product = {})
    {
        KPluginManager& manager = startProgram(product, "vekoffice");
        // publish() and calendarAtStart() leave this call out and send no probe, which the tests
        // rely on when they count requests.
        corvane::application()->getThreadTiming()->notifyThreadTiming();
        return manager;
    }

    // Runs such a program until its request has ended. Returns whether the request succeeded.
    bool runOffice()
    {
        // The serial is taken before the start, because the record still holds the end of the
        // previous request. Only a greater number shows that this program's own request is over,
        // whether it succeeded or failed.
        const qint64 before = KPluginChannelNotifyRecord::read().requestSerial;
        startOffice();
        EXPECT_TRUE(waitFor([&] { return KPluginChannelNotifyRecord::read().requestSerial > before; }));
        endProgram();
        return KPluginChannelNotifyRecord::read().requestResult;
    }

    void publish()
    {
        startProgram();
        EXPECT_TRUE(
            platform::HttpRequest(http::Request{m_servers.url("/plugins/publish")}).fetch("POST").isGood());
        endProgram();
    }

    static QString calendarOf(KPluginChannelManager& channel, const QString& program = "vekoffice")
    {
        QString version;
        channel.getData(program + ".calendar.version", version);
        return version;
    }

    // Returns the version of the sample plug-in that a new program finds when it starts.
    QString calendarAtStart()
    {
        startProgram({}, "vek");
        // The channel watches files, which needs the application object.
        auto channel = std::make_unique<KPluginChannelManager>();
        channel->init();
        const QString version = calendarOf(*channel, "vek");
        channel.reset();
        endProgram();
        return version;
    }

    QStringList downloads() const
    {
        QStringList paths;
        for (const servers::Request& request : m_servers.requests(Files))
            paths << request.path;
        return paths;
    }
};

// A second channel in the same process stands for another program. It isn't told to request, yet
// it receives the data, and the counts at the end show a single probe for both.
TEST_F(PluginChannelTest, OneProgramRequestsTheDataForAll)
{
    KPluginManager& manager = startOffice();
    KPluginChannelMgrWrapper other;
    ASSERT_TRUE(other.init());
    EXPECT_FALSE(other.hasData());
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("calendar"); }));
    EXPECT_EQ(manager.getPlugin("calendar")->getProp("version"), "1.0.0.1");
    QString mode;
    EXPECT_TRUE(manager.queryPluginCurrentAttr("calendar", "mode", &mode));
    EXPECT_EQ(mode, "manual");
    ASSERT_TRUE(waitFor([&] { return other.hasData(); }));
    EXPECT_EQ(calendarOf(other), "1.0.0.1");
    EXPECT_EQ(KPluginChannelFirstRequestResult::readResultSharedMemory(), true);

    // The instance with the highest priority is for one program only. Its number needs more than 32 bits.
    QMap<QString, QString> values{{"mode", "auto"}, {"mine", "kept"}};
    // With two parts in the key, the attributes are merged into the map: tag is added, mode is
    // replaced, and mine stays because the channel doesn't know it.
    EXPECT_TRUE(other.getData("gallery.calendar", values));
    EXPECT_EQ(values["tag"], "early");
    EXPECT_EQ(values["mode"], "manual");
    EXPECT_EQ(values["mine"], "kept");
    QString value = "before";
    // A single value needs three parts that each name something. These keys have too few parts, an
    // empty one, an unknown plug-in, an attribute that the gallery's instance has but this one
    // lacks, and too many parts. A failed call must leave the value as it was.
    for (const char* key : {"vekoffice.calendar", "vekoffice..version", "vekoffice.clock.version",
                            "vekoffice.calendar.tag", "vekoffice.calendar.version.1"})
        EXPECT_FALSE(other.getData(key, value)) << key;
    EXPECT_EQ(value, "before");
    QStringList names{"mine"};
    EXPECT_TRUE(other.getPluginNameList("vekoffice", names));
    EXPECT_EQ(names, QStringList({"mine", "calendar", "translator"}));
    EXPECT_EQ(m_servers.requests(Probe).size(), 1);
    EXPECT_EQ(m_servers.requests(Ids).size(), 1);
}

TEST_F(PluginChannelTest, LoadFinishedCanWaitForTheChannel)
{
    KPluginManager& manager = startOffice("[Support]\nPluginsListV2Init=true\n");
    bool isThere = false;
    QObject::connect(&manager, &KPluginManager::loadFinished,
                     [&] { isThere = manager.getPlugin("calendar"); });
    ASSERT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
    EXPECT_TRUE(isThere);
}

TEST_F(PluginChannelTest, ItIsAwaitedAlsoWhereTheListsCantBeHad)
{
    m_servers.spoil("/per-plugin/dl/addons/list/", servers::Fault::wrong({404}), 100);
    KPluginManager& manager = startProgram("[Support]\nPluginsListV2Init=true\n", "vekoffice");
    // The property needs the application object that startProgram() makes, and it must be set
    // before the timing is notified. That is why startOffice() can't be used.
    qApp->setProperty("kpluginmanager_init_prefer_online", true);
    corvane::application()->getThreadTiming()->notifyThreadTiming();
    EXPECT_TRUE(waitFor([&] { return manager.isLoadFinished(); }));
}

// The first run fetches list 1 whole, the second one finds list 2 and fetches a patch, and the
// third one finds nothing new. That gives three probes, two requests for Ids and two downloads.
TEST_F(PluginChannelTest, DownloadsOnlyChangesAsPatches)
{
    EXPECT_TRUE(runOffice());
    publish();
    EXPECT_TRUE(runOffice());
    EXPECT_TRUE(runOffice());
    EXPECT_EQ(calendarAtStart(), "1.0.0.2");
    EXPECT_EQ(downloads(), QStringList({"/channel/1", "/channel/2-from-1"}));
    EXPECT_EQ(m_servers.requests(Probe).size(), 3);
    EXPECT_EQ(m_servers.requests(Ids).size(), 2);
}

TEST_F(PluginChannelTest, UsesOtherServersOrTheOldListOnFailure)
{
    EXPECT_TRUE(runOffice());
    publish();
    // One server doesn't support the request, and the patch is damaged.
    m_servers.spoil(Probe, servers::Fault::wrong({404, ""}));
    m_servers.spoil("/channel/2-from-1", servers::Fault::wrong({200, "no patch", "", {{"ETag", "x"}}}), 5);
    EXPECT_TRUE(runOffice());
    EXPECT_EQ(m_servers.requests(Probe).size(), 3);
    EXPECT_EQ(m_servers.requests("/channel/2").size(), 1);
    EXPECT_EQ(calendarAtStart(), "1.0.0.2");

    // The server refuses the request, then replies with a list without plug-ins.
    const qint64 dataSerial = KPluginChannelNotifyRecord::read().dataSerial;
    publish();
    m_servers.spoil(Ids, servers::Fault::wrong(servers::Answer::json({{"code", 7}, {"msg", "busy"}})));
    EXPECT_FALSE(runOffice());
    m_servers.spoil(Ids, servers::Fault::wrong(servers::Answer::json(
                             {{"code", 0}, {"data", QJsonObject{{"ids", QJsonArray{5}}}}})));
    // An answer that brings no usable list still counts as a successful request. It must not
    // replace the stored list, so neither the calendar nor the data serial changes.
    EXPECT_TRUE(runOffice());
    EXPECT_EQ(calendarAtStart(), "1.0.0.2");
    EXPECT_EQ(KPluginChannelNotifyRecord::read().dataSerial, dataSerial);
    EXPECT_TRUE(runOffice());
    EXPECT_EQ(calendarAtStart(), "1.0.0.3");
}

TEST_F(PluginChannelTest, AProgramAsksAlsoWhereNoLockCanBeHad)
{
    support::writeFile(platform::runtimeFolder() + "/locks", "in the way");
    startOffice();
    EXPECT_TRUE(waitFor([&] { return !m_servers.requests(Probe).empty(); }));
    endProgram();
}

TEST_F(PluginChannelTest, TheServersSayWhenToAskAgain)
{
    // The header holds seconds. 60 is taken as it is, 7200 is cut to the limit of 3600, and a text
    // that isn't a number also leads to 3600.
    for (const auto& [header, longest] : {std::pair("60", 60), {"7200", 3600}, {"soon", 3600}}) {
        m_servers.spoil(Ids, servers::Fault::wrong({429, "", "", {{"X-Retry-After", header}}}));
        EXPECT_FALSE(runOffice());
        const KPluginChannelNotifyRecord record = KPluginChannelNotifyRecord::read();
        const qint64 wait = QDateTime::currentDateTime().secsTo(record.nextRequestTime);
        EXPECT_LE(wait, longest) << header;
        // The record is read a little after it was written, so some seconds are already gone. For
        // 60, the values from 31 to 60 are accepted.
        EXPECT_GT(wait, longest - 30) << header;
    }
}

TEST_F(PluginChannelTest, AProgramGoesOnAskingWhileTheDiskIsFull)
{
    m_servers.spoil(Ids, servers::Fault::wrong({429, "", "", {{"X-Retry-After", "1"}}}), 100);
    startOffice();
    ASSERT_TRUE(waitFor([] { return KPluginChannelNotifyRecord::read().requestSerial > 0; }));
    const support::FullDisk disk(20);
    const size_t before = m_servers.requests(Probe).size();
    // One more probe could have been under way already. Three show that the program goes on
    // scheduling requests even when it can't write.
    EXPECT_TRUE(waitFor([&] { return m_servers.requests(Probe).size() >= before + 3; }));
}

TEST_F(PluginChannelTest, DamagedFilesAreMadeAnew)
{
    EXPECT_TRUE(runOffice());
    const QString folder = corvane::getPluginDirPath(corvane::PluginFolder_ChannelList, false);
    // Overwrites seven bytes that begin 20 before the end, so the size stays the same and doesn't
    // reveal the damage. The file must have at least 20 bytes.
    const auto damage = [](const QString& path) {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::ReadWrite));
        file.seek(file.size() - 20);
        file.write("damaged");
    };
    // The data is restored from the other files, without a server.
    damage(folder + '/' + KPluginChannelSecondCache::FileName);
    EXPECT_EQ(calendarAtStart(), "1.0.0.1");
    const size_t probes = m_servers.requests(Probe).size();
    EXPECT_EQ(probes, 1);

    QDirIterator data(folder, {"data"}, QDir::Files, QDirIterator::Subdirectories);
    ASSERT_TRUE(data.hasNext());
    damage(data.next());
    EXPECT_TRUE(runOffice());
    // With its base damaged, the program asks from version 0, like one that has no list, instead
    // of patching what it can't rely on.
    EXPECT_EQ(m_servers.requests(Probe).back().query.queryItemValue("ver"), "0");
    EXPECT_EQ(calendarAtStart(), "1.0.0.1");
}

TEST_F(PluginChannelTest, ProgramsThatStartTogetherAskOnce)
{
    // Replaces the -1 of the constructor, so that requests close together are merged. The
    // program's own channel and the five below make six that may ask, but one probe serves them.
    kpluginchannel::KChannelSettings().setValue("mergedTime", 600000);
    startOffice();
    std::vector<std::unique_ptr<KPluginChannelManager>> programs;
    for (int i = 0; i < 5; ++i) {
        programs.push_back(std::make_unique<KPluginChannelManager>());
        programs.back()->init();
        programs.back()->allowRequesting();
    }
    for (const auto& program : programs)
        EXPECT_TRUE(waitFor([&] { return program->hasData(); }));
    EXPECT_EQ(m_servers.requests(Probe).size(), 1);
}

TEST_F(PluginChannelTest, SkipsARequestThatAnotherProgramHasMade)
{
    startOffice();
    ASSERT_TRUE(waitFor([] { return KPluginChannelNotifyRecord::read().requestSerial > 0; }));
    // Writes a new time into the record as another program would, then waits until the running
    // program has logged it. The logged time has whole seconds, so two calls need different
    // seconds to be told apart.
    const auto schedule = [](qint64 secondsFromNow) {
        KPluginChannelNotifyRecord record = KPluginChannelNotifyRecord::read();
        record.setNextRequestTime(secondsFromNow);
        EXPECT_TRUE(record.write());
        const QString heard = "next time is " + record.nextRequestTime.toString(Qt::ISODate);
        EXPECT_TRUE(waitFor([&] {
            return ::testing::Value(support::loggedLines(), Contains(HasSubstr(heard.toStdString())));
        }));
        return record.nextRequestTime;
    };
    // Holding this lock keeps the program from sending. Time 0 makes it due, and while it waits
    // for the lock, the time moves two seconds ahead. Once it has its turn, it must look at the
    // record again and wait, instead of sending at once.
    KPluginLoadLock turn;
    ASSERT_TRUE(waitFor([&turn] { return turn.lock("vek_kplugin"); }));
    schedule(0);
    const QDateTime next = schedule(2);
    turn.unlock();
    ASSERT_TRUE(waitFor([this] { return m_servers.requests(Probe).size() == 2; }));
    // Allows for timers that fire up to 300 milliseconds early.
    EXPECT_GT(QDateTime::currentDateTime(), next.addMSecs(-300));
}

TEST_F(PluginChannelTest, AProgramMayLeaveAtAnyMoment)
{
    startProgram({}, "vekoffice");
    for (int moment = 0; moment < 60; ++moment) {
        KPluginChannelManager channel;
        channel.allowRequesting();
        ASSERT_TRUE(channel.init());
        int turns = 0;
        // The condition counts its own checks, so each round leaves a little later. For moment 3,
        // it holds at the fourth check, after turns has been 0, 1 and 2.
        waitFor([&] { return turns++ >= moment; });
        channel.deinit();
        // The channel can be initialised again.
        EXPECT_TRUE(channel.init());
    }
    KPluginChannelManager channel;
    channel.init();
    channel.allowRequesting();
    EXPECT_TRUE(waitFor([&] { return channel.hasData(); }));
}

// This program sends no probe itself. allowRequesting() reports the result that another program
// has left in shared memory, or true while this test has written none, and emits the signal before
// it returns, so no wait is needed.
TEST_F(PluginChannelTest, OtherProgramsLearnHowTheRequestEnded)
{
    startProgram({}, "notes");
    KPluginChannelManager channel;
    std::vector<bool> results;
    QObject::connect(&channel, &KPluginChannelManager::requestFinished,
                     [&](qint64, bool result) { results.push_back(result); });
    channel.init();
    channel.allowRequesting();
    KPluginChannelFirstRequestResult office;
    office.writeResultToSharedMemory(false);
    channel.allowRequesting();
    EXPECT_EQ(results, (std::vector{true, false}));
    EXPECT_TRUE(m_servers.requests(Probe).empty());
}

} // namespace
