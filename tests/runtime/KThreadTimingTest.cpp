/*
 * Checks when a KThreadTiming emits its signal and how it hands raised states to subscribers. A
 * state set with setState reaches a subscriber only once the event loop runs, so the tests
 * alternate between setting states and running the loop. The application name decides whether an
 * object fires by itself, which is why tests that drive the states by hand set the name "pdf"
 * before they construct one.
 */
#include "runtime/threads/KThreadTiming.h"

#include "support/GuiTest.h"

namespace {

using States = KThreadTiming::StateTypes;

// Goes through the enum so that combined masks such as 3 or 15, which no single enumerator needs
// to name, can be written as numbers.
States state(quint32 bits)
{
    return States(KThreadTiming::StateType(bits));
}

class Subscriber : public QObject
{
public:
    void onStates(States raised) { seen.push_back(raised); }
    std::vector<States> seen;
};

} // namespace

class KThreadTimingTest : public support::GuiTest
{
protected:
    static void runEventLoop()
    {
        // Several passes give events that are posted while others are handled their turn too.
        for (int i = 0; i < 3; ++i)
            QCoreApplication::processEvents();
    }
};

TEST_F(KThreadTimingTest, FiresByItselfOutsideTheMainApplications)
{
    // Constructed before the name is set, and so expected to fire even though the name is already
    // "pdf" when the event loop first runs.
    KThreadTiming other;
    QCoreApplication::setApplicationName("pdf");
    KThreadTiming main;
    int otherFired = 0;
    int mainFired = 0;
    Subscriber subscriber;
    QObject::connect(&other, &KThreadTiming::threadTiming, [&] { ++otherFired; });
    QObject::connect(&main, &KThreadTiming::threadTiming, [&] { ++mainFired; });
    other.registerStatesChanged(KThreadTiming::AllStates, &subscriber, &Subscriber::onStates);

    EXPECT_TRUE(waitFor([&] { return !subscriber.seen.empty(); }));
    // The condition never holds, so this waits out its whole limit and gives a second signal, or
    // one from main, time to show up.
    waitFor([] { return false; }, 100);
    EXPECT_EQ(otherFired, 1);
    EXPECT_TRUE(other.isThreadTimingFinished());
    EXPECT_EQ(subscriber.seen, std::vector<States>{KThreadTiming::AllStates});
    EXPECT_FALSE(main.isThreadTimingFinished());

    main.notifyThreadTiming();
    main.notifyThreadTiming();
    EXPECT_EQ(mainFired, 1);
    EXPECT_TRUE(main.isThreadTimingFinished());
    EXPECT_FALSE(main.states());
}

TEST_F(KThreadTimingTest, DeliversEachStateOnceAlsoToLateSubscribers)
{
    QCoreApplication::setApplicationName("pdf");
    KThreadTiming timing;
    Subscriber early;
    timing.registerStatesChanged(state(1), &early, &Subscriber::onStates);
    timing.setState(KThreadTiming::HostReady);
    timing.setState(KThreadTiming::HostReady);
    EXPECT_TRUE(early.seen.empty());
    runEventLoop();
    EXPECT_EQ(early.seen, std::vector<States>{state(1)});

    Subscriber late;
    timing.registerStatesChanged(state(3), &late, [&](States raised) { late.onStates(raised); });
    runEventLoop();
    timing.setState(KThreadTiming::StateType(4));
    runEventLoop();
    EXPECT_EQ(late.seen, std::vector<States>{state(1)});
    timing.setState(KThreadTiming::StateType(2));
    timing.setState(KThreadTiming::StateType(8));
    runEventLoop();
    // One call per subscribed state, carrying all states raised so far: 2 triggers it, and 1, 4, 2
    // and 8 add up to 15. The earlier 4 alone triggered nothing, being outside the mask 3.
    EXPECT_EQ(late.seen, (std::vector<States>{state(1), state(15)}));
    EXPECT_EQ(early.seen.size(), 1u);
}

TEST_F(KThreadTimingTest, SurvivesSubscribersThatDieOrSubscribeOthers)
{
    QCoreApplication::setApplicationName("pdf");
    KThreadTiming timing;
    Subscriber other;
    auto doomed = std::make_unique<Subscriber>();
    bool calledTheDead = false;
    timing.registerStatesChanged(state(1), &other, [&](States) {
        // Runs during delivery: it destroys a subscriber whose call is still due and makes the
        // list of subscriptions grow, so delivery can't rely on either staying as it was.
        doomed.reset();
        for (int i = 0; i < 20; ++i)
            timing.registerStatesChanged(state(1), &other, &Subscriber::onStates);
    });
    timing.registerStatesChanged(state(1), doomed.get(), [&](States) { calledTheDead = true; });
    timing.setState(KThreadTiming::HostReady);
    runEventLoop();
    EXPECT_FALSE(calledTheDead);
    EXPECT_EQ(other.seen.size(), 20u);
}

TEST_F(KThreadTimingTest, SurvivesASubscriberThatRunsAnEventLoop)
{
    QCoreApplication::setApplicationName("pdf");
    KThreadTiming timing;
    Subscriber subscriber;
    timing.registerStatesChanged(state(3), &subscriber, [&](States raised) {
        subscriber.onStates(raised);
        // Delivers the event for the second state from within the call for the first; neither may
        // be lost or repeated.
        QCoreApplication::sendPostedEvents();
    });
    timing.setState(KThreadTiming::HostReady);
    timing.setState(KThreadTiming::StateType(2));
    runEventLoop();
    EXPECT_EQ(subscriber.seen.size(), 2u);
}
