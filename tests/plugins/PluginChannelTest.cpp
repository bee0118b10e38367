// The plug-in channel of whole programs, against the suite's servers in small.

#include "platform/download/HttpRequest.h"
#include "plugins/PluginProgram.h"
#include "plugins/channel/KPluginChannelMgrWrapper.h"
#include "plugins/channel/KPluginChannelProcessNotify.h"
#include "plugins/instance/KPlugin.h"
#include "plugins/instance/PluginFolders.h"
#include "runtime/KThreadTiming.h"

namespace {

constexpr char Probe[] = "/api/v1/plugins/vek/ver";
constexpr char Files[] = "/channel/";
constexpr char Ids[] = "/api/v1/plugins/vek/ids";

class PluginChannelTest : public support::PluginProgram
{
protected:
    // One that asks the channel's servers.
    KPluginManager& startOffice()
    {
        KPluginManager& manager = startProgram({}, "vekoffice");
        corvane::application()->getThreadTiming()->notifyThreadTiming();
        return manager;
    }

    void publish()
    {
        platform::HttpRequest request(QNetworkRequest(m_servers.url("/plugins/publish")));
        ASSERT_TRUE(request.fetch("POST").isGood());
    }

    static QString calendarOf(KPluginChannelManager& channel, const QString& program = "vekoffice")
    {
        QString version;
        channel.getData(program + ".calendar.version", version);
        return version;
    }
};

TEST_F(PluginChannelTest, OneProgramAsksForAllAndOthersFollow)
{
    KPluginManager& manager = startOffice();
    KPluginChannelMgrWrapper other;
    ASSERT_TRUE(other.init());
    EXPECT_FALSE(other.hasData());
    ASSERT_TRUE(waitFor([&] { return manager.getPlugin("calendar"); }));
    EXPECT_EQ(manager.getPlugin("calendar")->getProp("version"), "1.0.0.1");
    ASSERT_TRUE(waitFor([&] { return other.hasData(); }));
    EXPECT_EQ(calendarOf(other), "1.0.0.1");
    EXPECT_EQ(m_servers.requests(Probe).size(), 1);
    EXPECT_EQ(m_servers.requests(Ids).size(), 1);
}

} // namespace
