/*
 * Checks that a named event works between processes as it does within one, with child processes as
 * the other side that report back through a second event or their exit code.
 */
#include "platform/KernelEvent.h"
#include "support/ChildProcess.h"

#include <gtest/gtest.h>

#include <csignal>
#include <memory>

using platform::KernelEvent;

TEST(KernelEvent, ANameIsTheSameEventInAllProcesses)
{
    KernelEvent request("service 7/request");
    KernelEvent reply("service 7/reply");
    const pid_t child = support::inProcess([] {
        KernelEvent theirRequest("service 7/request");
        KernelEvent theirReply("service 7/reply");
        const bool isAsked = theirRequest.wait(60'000);
        theirReply.set();
        return isAsked ? 0 : 1;
    });
    // An event that is set very often still releases one waiting process.
    for (int i = 0; i < 10'000; ++i)
        request.set();
    EXPECT_TRUE(reply.wait(60'000));
    EXPECT_EQ(support::wait(child), 0);
    // The successful wait above has used up the signal, because this event isn't a manual one.
    EXPECT_FALSE(reply.wait(0));
}

TEST(KernelEvent, AManualOneStaysUpUntilItIsReset)
{
    KernelEvent event("stays", KernelEvent::Reset::Manual);
    event.set();
    EXPECT_TRUE(event.wait(0));
    EXPECT_TRUE(KernelEvent("stays", KernelEvent::Reset::Manual).wait(0));
    event.reset();
    EXPECT_FALSE(event.wait(0));
}

TEST(KernelEvent, ExistsAsLongAsAProcessHoldsIt)
{
    EXPECT_FALSE(KernelEvent::exists("host"));
    KernelEvent isReady("ready");
    const pid_t host = support::inProcess([&] {
        KernelEvent live("host");
        live.set();
        isReady.set();
        ::pause();
    });
    // The child must hold the event before exists() is asked.
    ASSERT_TRUE(isReady.wait(60'000));
    EXPECT_TRUE(KernelEvent::exists("host"));
    ::kill(host, SIGKILL);
    // Once the child is reaped, it surely no longer holds the name.
    support::wait(host);
    EXPECT_FALSE(KernelEvent::exists("host"));
    // The killed process's state isn't left in the next event of that name.
    EXPECT_FALSE(KernelEvent("host").wait(0));
}
