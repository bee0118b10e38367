#include "runtime/threads/KMainApartment.h"

#include "support/GuiTest.h"

#include <QThread>

#include <future>
#include <stdexcept>
#include <thread>

using KMainApartmentTest = support::GuiTest;

TEST_F(KMainApartmentTest, RunsTasksOfAnyThreadInOrderOnTheGuiThread)
{
    QStringList ran;
    QThread* where = nullptr;
    std::thread([&] {
        const quint32 first = mainApartment()->post([&] { ran << "first"; });
        const quint32 later = mainApartment()->postDelayed([&] { ran << "later"; }, 0, 20);
        const quint32 second = mainApartment()->postDelayed([&] { ran << "second"; }, 0, 0);
        EXPECT_TRUE(first < later && later < second);
        mainApartment()->post([&] { where = QThread::currentThread(); });
    }).join();

    EXPECT_TRUE(mainApartment()->runUntil([&] { return ran.size() == 3; }));
    EXPECT_EQ(ran, QStringList({"first", "second", "later"}));
    EXPECT_EQ(where, QThread::currentThread());
    EXPECT_THROW(mainApartment()->fork(), std::runtime_error);
}

TEST(BackgroundApartments, RunUntilEndsWithTheTaskThatItWaitsFor)
{
    xo_apartment* background = xo_apartment::default_mta();
    for (int round = 0; round < 3000; ++round) {
        std::atomic_bool done{false};
        background->post([&] {
            std::this_thread::sleep_for(std::chrono::microseconds(round % 10));
            done = true;
        });
        EXPECT_TRUE(background->runUntil([&] { return done.load(); }));
        std::promise<void> afterwards;
        background->post([&] { afterwards.set_value(); });
        ASSERT_EQ(afterwards.get_future().wait_for(std::chrono::minutes(2)), std::future_status::ready);
    }
}

TEST(BackgroundApartments, FinishWhatRunsAndDropTheRest)
{
    std::atomic_bool begun{false};
    std::atomic_bool stopping{false};
    std::atomic_bool ended{false};
    std::atomic_bool dropped{true};
    xo_apartment* background = xo_apartment::background_sta();
    background->post([&] {
        begun = true;
        while (!stopping)
            QThread::yieldCurrentThread();
        QThread::msleep(50);
        ended = xo_apartment::current_thread_apartment() == background;
    });
    background->post([&] { dropped = false; });
    while (!begun)
        QThread::yieldCurrentThread();
    // Objects that a task owns may use the apartment when they are deleted.
    const auto poster = [&] {
        return std::shared_ptr<void>(nullptr, [&](void*) { background->post([] {}); });
    };
    background->cancel(background->post([held = poster()] {}));

    std::thread firstToWait(stopBackgroundApartments);
    while (!background->isStopRequested())
        QThread::yieldCurrentThread();
    QThread::msleep(50);
    EXPECT_FALSE(background->isStopped());
    stopping = true;
    stopBackgroundApartments();
    EXPECT_TRUE(ended) << "the second to wait came back early";
    EXPECT_TRUE(background->isStopped());
    firstToWait.join();
    EXPECT_TRUE(dropped);
    EXPECT_EQ(background->post([] {}), 0u);
}
