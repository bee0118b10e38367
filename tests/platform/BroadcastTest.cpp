#include "platform/Broadcast.h"
#include "platform/RuntimeFolder.h"
#include "support/ChildProcess.h"
#include "support/GuiTest.h"

#include <gmock/gmock.h>

#include <QDir>

#include <csignal>

using platform::Broadcast;
using testing::ElementsAre;

namespace {

class BroadcastTest : public support::GuiTest
{
protected:
    static std::vector<bool>& listen(Broadcast& broadcast, std::vector<bool>& heard)
    {
        QObject::connect(&broadcast, &Broadcast::received,
                         [&heard](bool fromSelf) { heard.push_back(fromSelf); });
        return heard;
    }
};

} // namespace

TEST_F(BroadcastTest, EveryoneHearsEachCallAndWhetherItIsTheirOwn)
{
    Broadcast caller("news");
    Broadcast other("news");
    Broadcast elsewhere("other news");
    std::vector<bool> heardByCaller, heardByOther, heardElsewhere;
    listen(caller, heardByCaller);
    listen(other, heardByOther);
    listen(elsewhere, heardElsewhere);

    EXPECT_TRUE(caller.send());
    EXPECT_TRUE(other.send());
    EXPECT_TRUE(waitFor([&] { return heardByCaller.size() == 2 && heardByOther.size() == 2; }));
    EXPECT_THAT(heardByCaller, ElementsAre(true, false));
    EXPECT_THAT(heardByOther, ElementsAre(false, true));
    EXPECT_TRUE(heardElsewhere.empty());
}

TEST_F(BroadcastTest, WhoIsGoneOrDoesNotListenHoldsNobodyUp)
{
    const pid_t child = support::inProcess([] {
        Broadcast killed("news");
        ::raise(SIGKILL);
    });
    support::wait(child);
    EXPECT_EQ(QDir(platform::runtimeFolder() + "/news/news").entryList(QDir::System).size(), 1);

    Broadcast busy("news");
    Broadcast caller("news");
    std::vector<bool> heardByBusy;
    listen(busy, heardByBusy);
    for (int i = 0; i < 1000; ++i)
        ASSERT_TRUE(caller.send());
    EXPECT_TRUE(waitFor([&] { return !heardByBusy.empty(); }));
}

TEST_F(BroadcastTest, RefusesANameThatIsAPath)
{
    EXPECT_FALSE(Broadcast("../news").isOpen());
    EXPECT_FALSE(Broadcast("../news").send());
}
