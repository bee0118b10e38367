/*
 * Exercises the service that GetJSVekAppService returns: the events it posts to a hub, the usage
 * reports it passes to a receiver, and the browser process behind its pipe name. The hub is null
 * until the service has been fetched for the first time, so the order of calls in the first test
 * matters. Events and the end of the browser process come later than the calls that cause them, so
 * both are awaited.
 */
#include "web/engine/JSCoreHost.h"
#include "core/UsageEvents.h"
#include "platform/KernelEvent.h"
#include "platform/LocalPipe.h"
#include "platform/krt/dirs.h"
#include "services/telemetry/KDcInfoCDetail.h"
#include "support/HostTest.h"
#include "web/engine/KJSBrowserProcess.h"
#include "web/engine/host/IKJSVekAppService.h"

#include <QLocalSocket>

namespace {

class JSCoreHost : public support::HostTest
{};

class EventCounter : public QObject
{
public:
    bool eventFilter(QObject*, QEvent* event) override
    {
        // Returning false below lets the event go on to the hub, so counting doesn't change its
        // delivery.
        count += event->type() == 33399;
        return false;
    }
    int count = 0;
};

} // namespace

TEST_F(JSCoreHost, PassesTheCoresEventsOnToWhoWatches)
{
    EXPECT_EQ(application.GetJSIpcEventHub(), nullptr);
    IKJSVekAppService* service = corvane::GetJSVekAppService();
    EXPECT_EQ(service, ::GetJSVekAppService());
    EventCounter counter;
    ASSERT_NE(application.GetJSIpcEventHub(), nullptr);
    application.GetJSIpcEventHub()->installEventFilter(&counter);
    const qint32 value = 7;
    EXPECT_EQ(service->postIpcEvent(&value), 0);
    // The count is still 0 because the event isn't delivered within the call but later, while
    // waitFor runs.
    EXPECT_EQ(counter.count, 0);
    EXPECT_TRUE(waitFor([&] { return counter.count == 1; }));
}

TEST_F(JSCoreHost, PostsTheCoresReportsForASampleOfUsers)
{
    struct Receiver : corvane::IUsageEventReceiver
    {
        void receiveUsageEvent(const QString& name, const corvane::UsageValues&, int oneIn) override
        {
            // Other services of the program send reports, too.
            if (name.startsWith("of ") && oneIn == 1)
                names << name;
        }
        QStringList names;
    } receiver;
    corvane::setUsageEventReceiver(&receiver);
    // The first five hexadecimal digits give a number from 0 to 1048575. A report passes if its
    // last argument is below that number: for digits 0000a, which are 10, 9 passes and 10 doesn't.
    // An argument of 0 is meant for everybody.
    const int sample = KDcInfoCDetail::getUuid().left(5).toInt(nullptr, 16);
    IKJSVekAppService* const service = corvane::GetJSVekAppService();
    service->reportEvent("of everybody", {}, 0);
    service->reportEvent("of this user", {}, sample - 1);
    service->reportEvent("of others", {}, sample);
    // The receiver is a local variable, so it has to be taken back before the function returns.
    corvane::setUsageEventReceiver(nullptr);
    EXPECT_EQ(receiver.names, QStringList({"of everybody", "of this user"}));
}

TEST_F(JSCoreHost, ClientsShareOneBrowserProcess)
{
    const QString pipe = corvane::GetJSVekAppService()->browserPipeName();
    EXPECT_TRUE(pipe.endsWith(".dpi96.pipe")) << qPrintable(pipe);
    const QString holdEvent = KJSBrowserProcess::holdEventName(pipe);
    EXPECT_EQ(corvane::launchBrowserProcess(), KJSBrowserProcess::LaunchStarted);
    EXPECT_EQ(corvane::launchBrowserProcess(), KJSBrowserProcess::LaunchRunning);

    QLocalSocket first;
    QLocalSocket second;
    for (QLocalSocket* client : {&first, &second}) {
        client->connectToServer(platform::pipePath(pipe));
        ASSERT_TRUE(client->waitForConnected());
    }
    // The process has to outlast its first client while the second is connected. Its hold event
    // shows that it still runs, and may vanish only after the last client has left.
    first.disconnectFromServer();
    second.write("anything");
    EXPECT_TRUE(second.waitForBytesWritten());
    EXPECT_TRUE(platform::KernelEvent::exists(holdEvent));
    second.disconnectFromServer();
    EXPECT_TRUE(waitFor([&] { return !platform::KernelEvent::exists(holdEvent); }));

    EXPECT_EQ(KJSBrowserProcess::launch(QString()), KJSBrowserProcess::LaunchFailed);
    // Only the ".pipe" at the very end is replaced, and only in small letters. Any other name
    // keeps its ending and gets the new one appended.
    EXPECT_EQ(KJSBrowserProcess::holdEventName("a.pipe.x.pipe"), "a.pipe.x.hold.event");
    EXPECT_EQ(KJSBrowserProcess::holdEventName("a.PIPE"), "a.PIPE.hold.event");
}
