/*
 * Checks morphs, values that run between 0 and 1 over time, through a target and the manager that
 * drives it. The target adds a named property, starts it forward or backward, and the manager then
 * calls back with updates and with start and end events. Time passes while waitFor waits, so the
 * tests use short runs where the end matters and runs of seconds where it must not come by itself.
 * A timeSinceLastUpdate of 0 is taken as the sign that the manager is at rest.
 */
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/morph/KMorphSupport.h"

#include "support/GuiTest.h"

namespace {

// Records the events as text and counts updates. The two hooks let a test delete targets or change
// the manager from inside a callback. The manager is not owned and may be null.
class Target : public KMorphSupport
{
public:
    explicit Target(KMorphManager* manager)
        : m_manager(manager)
    {}

    QStringList events;
    int updates = 0;
    std::function<void()> onUpdate;
    std::function<void()> onEnd;

protected:
    KMorphManager* relativeMorphManager() const override { return m_manager; }
    void updateForMorphing(const QStringList&) override
    {
        ++updates;
        if (onUpdate)
            onUpdate();
    }
    void morphStartEvent(const QString& name, bool forward) override
    {
        events << name + (forward ? " starts forward" : " starts backward");
    }
    void morphEndEvent(const QString& name, bool forward) override
    {
        events << name + (forward ? " ends forward" : " ends backward");
        if (onEnd)
            onEnd();
    }

private:
    KMorphManager* m_manager;
};

} // namespace

class KMorphManagerTest : public support::GuiTest
{
protected:
    // Declared before the target, so the target is destroyed first, while the manager it points to
    // still exists.
    KMorphManager manager;
    Target target{&manager};
};

TEST_F(KMorphManagerTest, RunsToItsEndAndTellsTheTarget)
{
    int finished = 0;
    EXPECT_TRUE(target.addMorphProperty("hover", KMorphSupport::LowerBound));
    // A name can be added once; the second call fails and does not set its value of 1.0.
    EXPECT_FALSE(target.addMorphProperty("hover", 1.0));
    EXPECT_TRUE(
        target.runMorphForward("hover", KMorphOption(60, QEasingCurve::Linear, true, [&] { ++finished; })));

    EXPECT_TRUE(waitFor([&] { return !target.isMorphRunning("hover"); }));
    EXPECT_EQ(target.events, QStringList({"hover starts forward", "hover ends forward"}));
    EXPECT_EQ(target.morphValue("hover"), 1.0);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(manager.timeSinceLastUpdate(), 0);
}

TEST_F(KMorphManagerTest, RestsAfterAMorphThatItsOwnEndStartsOrRemoves)
{
    target.addMorphProperty("hover", 0.0);
    // The end callback starts the same property again, so the manager must not clear the finished
    // run after the callback and lose the new one.
    target.runMorphForward(
        "hover", KMorphOption(20, QEasingCurve::Linear, true, [&] { target.runMorphBackward("hover", 20); }));
    EXPECT_TRUE(waitFor([&] { return target.events.contains("hover ends backward"); }));
    EXPECT_TRUE(waitFor([&] { return manager.timeSinceLastUpdate() == 0; }));
    // Here the callback removes the property that is just ending. A direction of -1 afterwards
    // means that the name is unknown.
    target.runMorphForward(
        "hover", KMorphOption(20, QEasingCurve::Linear, true, [&] { target.removeMorphProperty("hover"); }));
    EXPECT_TRUE(waitFor([&] { return target.morphDirection("hover") == -1; }));
    EXPECT_TRUE(waitFor([&] { return manager.timeSinceLastUpdate() == 0; }));
}

TEST_F(KMorphManagerTest, ReturnsDefaultsWithoutAMorphOrManager)
{
    Target orphan(nullptr);
    EXPECT_FALSE(orphan.addMorphProperty("hover", 0.0));
    // Without a manager the direction is 0; with a manager but no such property it is -1. The
    // value of an unknown property is 1.0, the end of a morph.
    EXPECT_EQ(orphan.morphDirection("hover"), 0);
    EXPECT_EQ(target.morphDirection("hover"), -1);
    EXPECT_EQ(target.morphTime("hover"), 0);
    EXPECT_EQ(target.morphValue("hover"), 1.0);
    EXPECT_FALSE(target.runMorphForward("hover", 100));
}

TEST_F(KMorphManagerTest, TurnsRoundFromWhereItIs)
{
    target.addMorphProperty("hover", 0.0);
    target.runMorphForward("hover", 10000);
    target.forceMorphProgress("hover", 0.25);
    // The value is read back because the first run uses the default curve, on which a progress of
    // 0.25 need not give a value of 0.25.
    const double before = target.morphValue("hover");
    target.runMorphBackward("hover", KMorphOption(200, QEasingCurve::Linear, false));
    // The time follows from the value, not from the old run of 10000: a value of 0.25 would give
    // 50 of 200. The tolerance covers the milliseconds that pass between the calls.
    EXPECT_NEAR(target.morphTime("hover"), before * 200, 5);
    EXPECT_EQ(target.morphDirection("hover"), KMorphManager::Backward);

    target.forceMorphValue("hover", KMorphSupport::MiddleBound);
    EXPECT_EQ(target.morphValue("hover"), 0.5);
    target.runMorphForward("hover", KMorphOption(1000, QEasingCurve::Linear, false));
    EXPECT_NEAR(target.morphTime("hover"), 500, 5);
}

TEST_F(KMorphManagerTest, EndsWhereItIsIfItTurnsRoundBeforeItsFirstTick)
{
    target.addMorphProperty("fade", 0.0);
    int finished = 0;
    target.runMorphForward("fade", KMorphOption(10000, QEasingCurve::Linear, false));
    // No time has passed, so there is no way to go back and the morph ends inside this call. The
    // count is therefore checked without waiting, and the call must survive its callback removing
    // the property.
    target.runMorphBackward("fade", KMorphOption(10000, QEasingCurve::Linear, false, [&] {
                                ++finished;
                                target.removeMorphProperty("fade");
                            }));
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(target.morphDirection("fade"), -1);
}

TEST_F(KMorphManagerTest, StopsAtTheBoundThatIsAskedFor)
{
    // The start and end belong to the direction: a forward run starts at 0 and ends at 1, a
    // backward run the reverse. The value at which the run began does not count, as the same
    // property goes through the cases one after another.
    const struct
    {
        bool forward;
        bool toStart;
        double value;
    } cases[] = {{true, false, 1.0}, {true, true, 0.0}, {false, false, 0.0}, {false, true, 1.0}};
    target.addMorphProperty("hover", 0.5);
    for (const auto& c : cases) {
        c.forward ? target.runMorphForward("hover", 5000) : target.runMorphBackward("hover", 5000);
        EXPECT_TRUE(target.stopMorph("hover", c.toStart));
        EXPECT_EQ(target.morphValue("hover"), c.value) << c.forward << c.toStart;
    }
}

TEST_F(KMorphManagerTest, SettingAnIdleMorphLeavesTheOthersRunning)
{
    target.addMorphProperty("idle", 0.0);
    target.addMorphProperty("running", 0.0);
    target.runMorphForward("running", 5000);
    target.forceMorphValue("idle", 1.0);
    target.forceMorphValue("idle", 0.0);
    // Reset after the forced values, so that the three updates awaited below can come from the
    // running morph alone.
    target.updates = 0;
    EXPECT_TRUE(waitFor([&] { return target.updates >= 3; }));
}

TEST_F(KMorphManagerTest, TargetsMayDieOrLeaveWhileTheyAreUpdated)
{
    auto first = std::make_unique<Target>(&manager);
    auto second = std::make_unique<Target>(&manager);
    for (Target* each : {first.get(), second.get()}) {
        each->addMorphProperty("hover", 0.0);
        each->runMorphForward("hover", 5000);
    }
    // Each target deletes the other, so the test holds whichever is updated first. The manager
    // must not go on to call a target that died during the same round.
    first->onUpdate = [&] { second.reset(); };
    second->onUpdate = [&] { first.reset(); };
    EXPECT_TRUE(waitFor([&] { return !first || !second; }));

    target.addMorphProperty("leaving", 0.0);
    // The target leaves the manager from its own end event, while the manager is still handling
    // it.
    target.onEnd = [&] { manager.removeMorphTarget(&target); };
    target.runMorphForward("leaving", 20);
    EXPECT_TRUE(waitFor([&] { return target.morphDirection("leaving") == -1; }));
    first.reset();
    second.reset();
    // With no target left to run, the manager has to be at rest again.
    EXPECT_EQ(manager.timeSinceLastUpdate(), 0);
}
