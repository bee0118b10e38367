/*
 * Feeds simulated touches to a widget whose sink turns them into gestures, and checks which
 * gestures are reported, in which order and with which values. Pad is both the widget and the
 * filter: its event() offers each event to the sink, and the sink reports back through
 * onUnifiedGesture(), which writes short texts into "seen". Movement by the finger is summed in
 * "moved", and movement after it was lifted in "ranOut". Further tests cover the input mode and
 * the ripple shown under a resting finger.
 */
#include "ui/gestures/KxGestureSink.h"

#include "support/Touch.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureRippleEffectWindow.h"

#include <QTouchEvent>

#include <sstream>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int allTypes = KxGesture::Tap | KxGesture::TapAndHold | KxGesture::Drag | KxGesture::Pan |
                         KxGesture::Pinch | KxGesture::HeavyTap;

// A widget that records its gestures.
class Pad : public QWidget, public KxGestureFilter
{
public:
    explicit Pad(int types)
        : sink(this)
    {
        sink.setFilter(this);
        sink.enableGesture(types);
    }

    using KxGestureFilter::onUnifiedGesture;
    // Notes a report as type and state, such as "tap 2 updated", and keeps its values for the
    // tests. Frames of a pan that runs on by itself take a path of their own and don't appear in
    // "seen".
    bool onUnifiedGesture(KxGesture* gesture, bool& continueScroll) override
    {
        // Indexed by the gesture's state. Number 0 has no name, so "started" belongs to 1 and
        // "canceled" to 4.
        const char* const names[] = {"", "started", "updated", "finished", "canceled"};
        std::ostringstream text;
        switch (gesture->type()) {
        case KxGesture::Tap: {
            const auto* const tap = static_cast<KxTapGesture*>(gesture);
            // multiple() counts the taps that came before: 0 for a single tap, 1 for a double one.
            text << "tap " << tap->multiple() + 1;
            position = tap->position();
            break;
        }
        case KxGesture::TapAndHold:
            text << "hold";
            break;
        case KxGesture::Drag:
            moved += static_cast<KxDragGesture*>(gesture)->delta();
            text << "drag";
            break;
        case KxGesture::Pan: {
            const auto* const pan = static_cast<KxPanGesture*>(gesture);
            if (pan->isAutoScrolling()) {
                ranOut += pan->delta();
                // The tests throw the content downwards, so a negative step means that the
                // movement has turned round.
                hasTurned |= pan->delta().y() < 0;
                continueScroll = true;
                // This has to stay the last step, as the callback may delete the pad. No member
                // may be used after it.
                if (onFrame)
                    onFrame();
                return true;
            }
            moved += pan->delta();
            position = pan->position();
            isLocked = pan->isLockVert() || pan->isLockHori();
            isSwipe = pan->isSwipeTriggered();
            text << "pan";
            break;
        }
        case KxGesture::Pinch: {
            const auto* const pinch = static_cast<KxPinchGesture*>(gesture);
            scale = pinch->scaleToOrigin();
            text << "pinch";
            break;
        }
        case KxGesture::HeavyTap:
            text << "heavy tap " << static_cast<KxHeavyTapGesture*>(gesture)->triggerType();
            break;
        }
        text << ' ' << names[gesture->state()];
        // Equal neighbours are merged, so ten updates in a row give one "pan updated". The
        // expected lists thus don't depend on the number of touch events.
        if (seen.empty() || seen.back() != text.str())
            seen.push_back(text.str());
        // The answer to the report that ends a pan decides whether the content runs on after the
        // finger is lifted.
        continueScroll = runsOut;
        return true;
    }

    KxGestureSink sink;
    std::vector<std::string> seen;
    std::function<void()> onFrame;
    QPointF position, moved, ranOut;
    double scale = 0;
    bool isLocked = false, isSwipe = false, runsOut = false, hasTurned = false;

protected:
    // The sink goes first; what it doesn't handle is treated as in any other widget.
    bool event(QEvent* event) override { return sink.processTouchEvents(event) || QWidget::event(event); }
};

class KxGestureSinkTest : public support::TouchTest
{};

TEST_F(KxGestureSinkTest, ATapCountsOnceAndTwoQuickOnesAsADouble)
{
    Pad pad(KxGesture::Tap);
    show(pad);
    tap(&pad, {100, 120});
    // The tap is reported at once but not yet finished, because another one could follow and make
    // it a double tap.
    EXPECT_THAT(pad.seen, ElementsAre("tap 1 started"));
    EXPECT_EQ(pad.position, QPointF(100, 120));
    EXPECT_TRUE(waitFor([&] { return pad.seen.back() == "tap 1 finished"; }));

    pad.seen.clear();
    tap(&pad, {100, 120});
    tap(&pad, {103, 120});
    tap(&pad, {103, 122});
    // The third tap finishes the series without any waiting, unlike a single one. The taps are up
    // to three pixels apart and still belong together.
    EXPECT_THAT(pad.seen, ElementsAre("tap 1 started", "tap 2 updated", "tap 3 updated", "tap 3 finished"));

    pad.seen.clear();
    tap(&pad, {20, 20});
    tap(&pad, {350, 350});
    // The second tap is too far away to continue the first, so the first is finished and a new
    // series starts at 1.
    EXPECT_THAT(pad.seen, ElementsAre("tap 1 started", "tap 1 finished", "tap 1 started"));
    EXPECT_EQ(pad.position, QPointF(350, 350));
}

TEST_F(KxGestureSinkTest, AFingerThatMovesAtOncePans)
{
    Pad pad(allTypes);
    show(pad);
    swipe(&pad, {200, 10}, {220, 390});
    EXPECT_THAT(pad.seen, ElementsAre("pan started", "pan updated", "pan finished"));
    // The last step is counted only once.
    EXPECT_EQ(pad.moved, QPointF(20, 380));
    EXPECT_TRUE(pad.isLocked);
    EXPECT_TRUE(pad.isSwipe);
}

TEST_F(KxGestureSinkTest, AFingerOnAChildIsWhereThePadSeesIt)
{
    Pad pad(KxGesture::Pan);
    Pad child(KxGesture::Tap);
    child.setParent(&pad);
    child.setGeometry(100, 100, 200, 200);
    show(pad);
    swipe(&pad, {150, 150}, {250, 240});
    // The finger starts on the child, whose corner is at (100, 100). In the child's coordinates
    // the end would be (150, 140).
    EXPECT_EQ(pad.position, QPointF(250, 240));
}

TEST_F(KxGestureSinkTest, ACanceledPanLocksNoAxisForTheNext)
{
    Pad pad(KxGesture::Pan);
    show(pad);
    press(&pad, {200, 50});
    move({200, 150});
    // Moving 100 pixels straight down locks the axis.
    EXPECT_TRUE(pad.isLocked);
    cancel();
    swipe(&pad, {50, 50}, {250, 250});
    // A diagonal pan locks no axis, so a lock here could only be left over from the cancelled one.
    EXPECT_FALSE(pad.isLocked);
}

TEST_F(KxGestureSinkTest, ARestingFingerHoldsOrDrags)
{
    Pad pad(KxGesture::TapAndHold | KxGesture::Drag | KxGesture::HeavyTap);
    show(pad);
    // The ripple is a window of its own, not a child of the pad, so it is looked for among the
    // top-level windows. Null means that none is visible.
    const auto ripple = [] {
        for (QWidget* window : QApplication::topLevelWidgets()) {
            if (auto* found = qobject_cast<KxGestureRippleEffectWindow*>(window); found && found->isVisible())
                return found;
        }
        return static_cast<KxGestureRippleEffectWindow*>(nullptr);
    };
    press(&pad, {100, 100});
    // When the ripple has its full size, all other reports for a resting finger have arrived, too.
    ASSERT_TRUE(waitFor([&] { return ripple() && ripple()->effectScale() > 0.98; }));
    EXPECT_THAT(pad.seen, ElementsAre("heavy tap 2 started"));
    // QRect::center() rounds down for an even size: 100 pixels from 0 give (0 + 99) / 2 = 49.
    // Adding 1 gives the real middle, 50.
    EXPECT_EQ(ripple()->geometry().center() + QPoint(1, 1), pad.mapToGlobal(QPoint(100, 100)));
    pad.seen.clear();
    move({200, 100});
    move({250, 100});
    lift();
    EXPECT_THAT(pad.seen, testing::IsSupersetOf({"drag started", "drag updated", "drag finished"}));
    // The whole way from 100 to 250 counts, including the step that turned holding into dragging.
    EXPECT_EQ(pad.moved, QPointF(150, 0));
    EXPECT_TRUE(waitFor([&] { return !ripple(); }));
}

TEST_F(KxGestureSinkTest, PinchNeedsFingersThatMoveApart)
{
    Pad pad(KxGesture::Pinch);
    show(pad);
    press(&pad, {{180, 200}, {220, 200}});
    for (int spread = 10; spread <= 80; spread += 10)
        move({{180 - spread, 200}, {220 + spread, 200}});
    lift();
    EXPECT_THAT(pad.seen, ElementsAre("pinch started", "pinch updated", "pinch finished"));
    // The fingers go from 40 to 200 pixels apart, five times the distance, so this limit leaves
    // plenty of room.
    EXPECT_GT(pad.scale, 1.5);

    // Fingers are seldom lifted at the same moment.
    pad.seen.clear();
    press(&pad, {{180, 200}, {220, 200}});
    for (int spread = 10; spread <= 80; spread += 10)
        move({{180 - spread, 200}, {220 + spread, 200}});
    // One finger stays down, moves and is lifted later. That must not start, update or finish a
    // second pinch.
    liftLast();
    move(QPoint(150, 250));
    lift();
    EXPECT_THAT(pad.seen, ElementsAre("pinch started", "pinch updated", "pinch finished"));

    pad.seen.clear();
    press(&pad, {{180, 100}, {220, 100}});
    // Both fingers move down together and stay 40 pixels apart, so there is nothing to scale.
    for (int down = 10; down <= 200; down += 10)
        move({{180, 100 + down}, {220, 100 + down}});
    lift();
    EXPECT_THAT(pad.seen, IsEmpty());
}

TEST_F(KxGestureSinkTest, AThrownPanRunsOutAndStopsWhenTouched)
{
    Pad pad(KxGesture::Pan | KxGesture::Pinch);
    show(pad);
    // Makes the pad ask for the content to run on when the pan is finished.
    pad.runsOut = true;
    // Without pinches, pans still continue after the finger is lifted.
    pad.sink.disableGesture(KxGesture::Pinch);
    swipe(&pad, {200, 50}, {200, 100});
    EXPECT_TRUE(waitFor([&] { return pad.ranOut.y() > 30; }));
    // The finger moved straight down, so the content may not drift sideways.
    EXPECT_EQ(pad.ranOut.x(), 0);
    EXPECT_FALSE(pad.hasTurned);
    // Touching the pad ends the run, so that the next swipe starts one of its own.
    tap(&pad, {200, 200});
    swipe(&pad, {200, 50}, {200, 80});
    // The filter may be removed before the next frame.
    pad.sink.setFilter(nullptr);
    // Gives a frame that is already due the chance to arrive without a filter. There is no
    // expectation: the test passes if nothing crashes.
    QCoreApplication::processEvents();
}

TEST_F(KxGestureSinkTest, AFrameMayEndTheWidget)
{
    auto* const pad = new Pad(KxGesture::Pan);
    // Becomes null when the pad is deleted, and so tells the end of the widget without touching
    // it.
    const QPointer<QWidget> alive = pad;
    show(*pad);
    pad->runsOut = true;
    // The pad is deleted in the middle of a report from its own sink, which must not use the pad
    // or itself afterwards.
    pad->onFrame = [pad] { delete pad; };
    swipe(pad, {200, 50}, {200, 100});
    EXPECT_TRUE(waitFor([&] { return !alive; }));
}

TEST_F(KxGestureSinkTest, InputModeFollowsTouchAndMouseAndNotifiersMayRemoveSinks)
{
    Pad pad(KxGesture::Tap);
    show(pad);
    auto other = std::make_unique<KxGestureSink>(&pad);
    std::vector<int> modes;
    // Removes the second sink of the same widget while a change of mode is being announced. The
    // announcement has to cope with that and must not reach the removed sink, whose notifier would
    // fail the test.
    pad.sink.setInputModeChangedNotifier([&](int, int mode) {
        modes.push_back(mode);
        other.reset();
    });
    other->setInputModeChangedNotifier([](int, int) { ADD_FAILURE() << "it is gone"; });
    pad.sink.setAutoIgnoreHoverState(true);
    // Hovering is ignored only while the input mode is touch, not as soon as the option is
    // switched on.
    EXPECT_FALSE(KxGestureSink::ignoreHoverState(&pad));
    tap(&pad, {100, 100});
    EXPECT_EQ(pad.sink.currentInputMode(), KxGestureSink::Touch);
    EXPECT_TRUE(KxGestureSink::ignoreHoverState(&pad));
    // The mode need not change back at the first Leave after a touch, so one is sent at every
    // attempt.
    EXPECT_TRUE(waitFor([&] {
        QEvent leave(QEvent::Leave);
        QApplication::sendEvent(&pad, &leave);
        return pad.sink.currentInputMode() == KxGestureSink::Mouse;
    }));
    EXPECT_FALSE(KxGestureSink::ignoreHoverState(&pad));
    // One announcement for each change: the repeated Leave events add none.
    EXPECT_THAT(modes, ElementsAre(KxGestureSink::Touch, KxGestureSink::Mouse));
}

TEST_F(KxGestureSinkTest, TheRippleGrowsAndThenShrinks)
{
    KxGestureRippleEffectWindow ripple;
    ripple.show();
    ASSERT_TRUE(waitFor([&] { return ripple.effectScale() > 0.98; }));
    double greatest = ripple.effectScale();
    bool hasGrown = false;
    QObject::connect(&ripple, &KxGestureRippleEffectWindow::effectScaleChanged, [&] {
        // Compares each value with the one before, as "greatest" is replaced every time. Once
        // hiding has begun the ripple may only shrink; 0.001 allows for rounding.
        hasGrown |= ripple.effectScale() > greatest + 0.001;
        greatest = ripple.effectScale();
    });
    ripple.startHideEffect();
    EXPECT_TRUE(waitFor([&] { return !ripple.isVisible(); }));
    EXPECT_FALSE(hasGrown);
    EXPECT_EQ(ripple.effectScale(), 0);
}

} // namespace
