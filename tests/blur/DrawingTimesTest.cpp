/*
 * Checks how drawing times are collected and sent as usage events. A Receiver registers itself for
 * as long as it lives and keeps the latest values under each event's name. DrawingTimes sends one
 * event at reportStart() and a summary of the added times at reportEnd(), unless it reported a
 * short while ago or the interval setting is 0.
 */
#include "ui/blur/DrawingTimes.h"

#include "core/UsageEvents.h"
#include "platform/krt/kcc.h"
#include "support/GuiTest.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace {

struct Receiver : corvane::IUsageEventReceiver
{
    Receiver() { corvane::setUsageEventReceiver(this); }
    ~Receiver() override { corvane::setUsageEventReceiver(nullptr); }
    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int oneIn) override
    {
        EXPECT_EQ(oneIn, 1000);
        events[name] = values;
    }
    QHash<QString, corvane::UsageValues> events;
};

using DrawingTimesTest = support::GuiTest;

} // namespace

TEST_F(DrawingTimesTest, AreReportedOnceInAWhile)
{
    Receiver receiver;
    DrawingTimes times;
    times.reportStart();
    EXPECT_EQ(receiver.events["app_process_start_gaussianblur"].size(), 4);
    times.add(1);
    times.add(4);
    times.reportEnd();
    const QString text = receiver.events["app_process_close_performance"]["params"];
    const QJsonObject values = QJsonDocument::fromJson(text.toUtf8()).object();
    EXPECT_EQ(values["maxelapsedtime"].toDouble(), 4);
    // The times 1 and 4 give (1 + 4) / 2 = 2.5.
    EXPECT_EQ(values["avgelapsedtime"].toDouble(), 2.5);

    // The first reports left entries here, and they have to go before isEmpty() can show that the
    // second round sends nothing.
    receiver.events.clear();
    times.reportStart();
    EXPECT_FALSE(times.isMeasuring());
    times.reportEnd();
    EXPECT_TRUE(receiver.events.isEmpty());
}

TEST_F(DrawingTimesTest, CanBeSwitchedOff)
{
    krt::kcc::setValue(krt::kcc::commonPerfix() + "uploadCollectedInfoIntervalLimit", 0);
    Receiver receiver;
    DrawingTimes times;
    times.reportStart();
    {
        // The block ends the counter's life before reportEnd(), so a time measured by it would
        // already have been added.
        const KScopedDrawingElapsedTimeCounter counter(&times, 100);
    }
    times.reportEnd();
    EXPECT_TRUE(receiver.events.isEmpty());
}
