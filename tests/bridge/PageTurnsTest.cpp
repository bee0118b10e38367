#include "web/bridge/dispatch/PageTurns.h"

#include "support/HostTest.h"
#include "web/bridge/dispatch/PageLimits.h"

#include <QTimer>

namespace {

class PageTurnsTest : public support::HostTest
{
protected:
    void call(int size = 1)
    {
        turns.run(&asker, size, [this] { ++count; });
    }

    corvane::PageTurns turns{nullptr};
    QObject asker;
    int count = 0;
};

} // namespace

TEST_F(PageTurnsTest, CallsThatKeepTheProgramBusyPause)
{
    turns.run(&asker, 1, [] { QThread::msleep(corvane::limits::CallTime + 100); });
    call();
    call(corvane::limits::LongestMessage);
    EXPECT_EQ(count, 0);
    EXPECT_TRUE(waitFor([&] { return !turns.isPausing(); }));
    EXPECT_EQ(count, 1) << "the second one was too long to wait";
}

TEST_F(PageTurnsTest, APageWithManyCallsLetsOthersCallToo)
{
    QObject other;
    QByteArray order;
    turns.run(&asker, 1, [] { QThread::msleep(corvane::limits::CallTime + 100); });
    for (int i = 0; i < 3; ++i)
        turns.run(&asker, 1, [&] { order += 'a'; });
    turns.run(&other, 1, [&] { order += 'b'; });
    EXPECT_TRUE(waitFor([&] { return !turns.isPausing(); }));
    EXPECT_EQ(order, "abaa");
}

TEST_F(PageTurnsTest, ACallThatShowsADialogKeepsNoOtherFromRunning)
{
    turns.run(&asker, 1, [this] {
        QTimer::singleShot(0, &asker, [this] { call(); });
        EXPECT_TRUE(waitFor([&] { return count == 1; }));
        QThread::msleep(corvane::limits::CallTime + 100);
    });
    call();
    EXPECT_EQ(count, 2);
}
