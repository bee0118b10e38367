#include "core/KRawInputService.h"
#include "net/KNetworkStateMaintainer.h"
#include "net/KxBestDnsBindHelper.h"
#include "platform/FileDescriptor.h"
#include "platform/NetworkWatch.h"
#include "platform/krt/settings.h"
#include "support/HostTest.h"
#include "support/LocalServers.h"
#include "support/VirtualDisplay.h"

#include <X11/XKBlib.h>
#include <X11/Xlib.h>
#include <X11/extensions/XTest.h>
#include <X11/keysym.h>
#include <linux/rtnetlink.h>
#include <sys/socket.h>

namespace {

using ::testing::ElementsAre;

class NetworkStateTest : public support::HostTest
{
protected:
    support::LocalServers servers;
};

class RawInputTest : support::VirtualDisplay, public support::HostTest
{
protected:
    void type(KeySym key)
    {
        Display* display = XOpenDisplay(nullptr);
        const KeyCode code = XKeysymToKeycode(display, key);
        XTestFakeKeyEvent(display, code, True, 0);
        XTestFakeKeyEvent(display, code, False, 0);
        XSync(display, False);
        XCloseDisplay(display);
    }
};

} // namespace

TEST_F(NetworkStateTest, FollowsWhatTheProbedServerAnswers)
{
    krt::KCommonSettings settings;
    settings.setValue("nsm_url", servers.url("/robots.txt", "http"));
    settings.setValue("nsm_interval", 1);
    servers.spoil("/robots.txt", servers::Fault::wrong({404}));
    QVector<bool> heard;
    QObject::connect(KNetworkStateMaintainer::instance(), &KNetworkStateMaintainer::networkStateChange,
                     [&](bool isConnected) { heard << isConnected; });
    EXPECT_TRUE(KNetworkStateMaintainer::isConnectedToInternet());
    ASSERT_TRUE(waitFor([&] { return heard.size() == 2; }));
    EXPECT_THAT(heard, ElementsAre(false, true));
}

TEST_F(NetworkStateTest, AsksNobodyWhereItIsSwitchedOff)
{
    krt::KCommonSettings settings;
    settings.setValue("nsm_url", servers.url("/robots.txt", "http"));
    settings.setValue("nsm_disable", true);
    EXPECT_TRUE(KNetworkStateMaintainer::isConnectedToInternet());
    EXPECT_TRUE(KNetworkStateMaintainer::instance()->findChildren<QObject*>().isEmpty());
}

TEST_F(NetworkStateTest, TheAddOnTellsAHostsAddressesInTurn)
{
    auto* helper = KxBestDnsBindHelper::Instance();
    helper->start("key", {{"office", {"127.0.0.1", "127.0.0.2"}}});
    QStringList addresses;
    for (int i = 0; i < 4; ++i)
        addresses << helper->switchToNextIp("office");
    addresses.removeDuplicates();
    EXPECT_THAT(addresses, ::testing::UnorderedElementsAre("127.0.0.1", "127.0.0.2"));
}

TEST(NetworkWatch, LeavesTheNumberOfTheProcessToTheWebEngine)
{
    const platform::NetworkWatch watches[] = {platform::NetworkWatch([] {}), platform::NetworkWatch([] {}),
                                              platform::NetworkWatch([] {})};
    for (const platform::NetworkWatch& watch : watches)
        ASSERT_TRUE(watch.isValid());
    const platform::FileDescriptor socket(::socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC, NETLINK_ROUTE));
    sockaddr_nl address = {};
    address.nl_family = AF_NETLINK;
    address.nl_pid = quint32(::getpid());
    EXPECT_EQ(::bind(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
}

TEST_F(RawInputTest, AppsHearOfTheKeysThatTheyAskFor)
{
    corvane::KRawInputService& service = corvane::KRawInputService::instance();
    QVector<int> heard;
    QObject::connect(&service, &corvane::KRawInputService::keyEvent, [&](int type) { heard << type; });
    service.addSavingApp(corvane::KRawInputService::EveryPress, 1);
    service.addSavingApp(corvane::KRawInputService::F5, 2);
    service.addSavingApp(1, 3);
    type(XK_a);
    type(XK_F5);
    ASSERT_TRUE(waitFor([&] { return heard.size() == 4; }));
    EXPECT_THAT(heard, ElementsAre(1, 1, 2, 2));

    heard.clear();
    service.removeSavingApp(1);
    type(XK_a);
    type(XK_F5);
    ASSERT_TRUE(waitFor([&] { return heard.size() == 2; }));
    EXPECT_THAT(heard, ElementsAre(2, 2));
}
