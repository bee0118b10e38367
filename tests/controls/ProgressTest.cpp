/*
 * Checks progress bars and rings by setting values and reading back their shares, texts, signals
 * and painted pixels. Tests of the painted shape choose PA_None and grab the widget right after a
 * change, so no animation is under way when the blue pixels are measured. Tests of the animation
 * show the widget and poll with waitFor() until the displayed share, the roaming state or a signal
 * count is reached. The order of calls inside a test matters, as many checks depend on the state
 * that the previous step left behind.
 */
#include "ui/controls/NuvoProgressBar.h"

#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoProgressRing.h"

#include <QAccessible>
#include <QVBoxLayout>

namespace {

class ProgressTest : public support::GuiTest
{
protected:
    // Returns the part of the bar that is blue.
    static QRect filledPart(QWidget& widget)
    {
        const QImage image = widget.grab().toImage();
        QRect filled;
        for (int y = 0; y < image.height(); ++y)
            for (int x = 0; x < image.width(); ++x) {
                const QColor color = image.pixelColor(x, y);
                // Grey and white have equal red and blue and so never pass. For example, (40, 120,
                // 240) counts because 240 > 120, while (200, 200, 200) does not because 200 < 280.
                if (color.blue() > color.red() + 80)
                    filled |= QRect(x, y, 1, 1);
            }
        return filled;
    }

    // As a member of the fixture it outlives the widgets, which are local to the test bodies.
    support::ShippedSkin skin;
};

TEST_F(ProgressTest, SharesAndValuesAgree)
{
    NuvoProgressBar bar;
    // Each whole percentage has to survive the round trip. Code that went through a fraction and
    // truncated would fail at 29, since 0.29 * 100 is slightly below 29.
    for (int percentage = 0; percentage <= 100; ++percentage) {
        bar.setPercentageIntValue(percentage);
        EXPECT_EQ(bar.value(), percentage);
        EXPECT_EQ(bar.percentageIntValue(), percentage);
    }
    // The loop left 100 behind, so the 50 comes from this call: a number above 1 is taken as
    // percent, whereas 0.25 below is taken as a share.
    bar.setPercentageValue(50);
    EXPECT_EQ(bar.value(), 50);
    // A negative share is ignored, not clamped, or the value would drop to 0.
    bar.setPercentageValue(-0.1);
    EXPECT_EQ(bar.value(), 50);

    // The ends are given in reverse and lie 4294967295 apart, which overflows an int subtraction.
    // A range collapsed to one point would give 0 percent instead of 25.
    bar.setRange(std::numeric_limits<int>::max(), std::numeric_limits<int>::min());
    bar.setPercentageValue(0.25);
    EXPECT_EQ(bar.percentageIntValue(), 25);
    // An empty range forces the value to its one number, and the share is defined as 0 because
    // there is no span to divide by.
    bar.setRange(7, 7);
    EXPECT_EQ(bar.value(), 7);
    EXPECT_EQ(bar.percentageValue(), 0);
    EXPECT_EQ(bar.displayPercentageText(), "0%");
}

TEST_F(ProgressTest, IsLongEnoughToReadWithoutALayout)
{
    const NuvoProgressBar alone;
    EXPECT_GE(alone.sizeHint().width(), 100);
    QWidget window;
    // Adding it to the layout makes it a child of the window, which then deletes it.
    auto* const inLayout = new NuvoProgressBar;
    (new QVBoxLayout(&window))->addWidget(inLayout);
    EXPECT_EQ(inLayout->sizeHint(), inLayout->minimumSizeHint());
}

TEST_F(ProgressTest, AResetAndANewRangeShowAtOnce)
{
    NuvoProgressBar bar;
    int changes = 0;
    QObject::connect(&bar, &NuvoProgressBar::valueChanged, [&] { ++changes; });
    bar.show();
    bar.setValue(50);
    // The animation must have arrived before the range changes, otherwise the next check could not
    // tell a jump from a step on the way. Both 0.5 and 0.25 are exact in binary, so comparing with
    // == is sound.
    EXPECT_TRUE(waitFor([&] { return bar.displayPercentage() == 0.5; }));
    // The value stays 50, and 50 of 200 is 0.25. There is no wait before the check, so the display
    // has to jump.
    bar.setMaximum(200);
    EXPECT_EQ(bar.displayPercentage(), 0.25);
    bar.setValue(200);
    bar.reset();
    EXPECT_EQ(bar.displayPercentage(), 0);
    // The two calls of setValue() account for both signals; setMaximum() and reset() add none.
    EXPECT_EQ(changes, 2);
}

TEST_F(ProgressTest, WaitsUntilThereIsProgressAndAgainAfterAReset)
{
    NuvoProgressBar bar;
    bar.setWaitingAnimation(NuvoProgressBar::WA_LinearRoaming);
    bar.setWaitingRoamSpeed(1);
    bar.show();
    EXPECT_EQ(bar.roamingState(), NuvoProgressBar::RS_RoamingOnWait);
    EXPECT_EQ(bar.displayPercentageText(), "");
    EXPECT_TRUE(waitFor([&] { return bar.roamingProgress() > 0; }));

    bar.setValue(40);
    // Progress does not cut the roaming short: the state stays set for now and becomes RS_None by
    // the time the display reaches 0.4.
    EXPECT_NE(bar.roamingState(), NuvoProgressBar::RS_None);
    EXPECT_TRUE(waitFor([&] { return bar.displayPercentage() == 0.4; }, 60000));
    EXPECT_EQ(bar.roamingState(), NuvoProgressBar::RS_None);
    EXPECT_EQ(bar.displayPercentageText(), "40%");

    bar.setValue(0);
    EXPECT_TRUE(waitFor([&] { return bar.roamingState() == NuvoProgressBar::RS_RoamingOnWait; }));
    bar.hide();
    EXPECT_EQ(bar.roamingState(), NuvoProgressBar::RS_None);
    bar.setRestartRoaming(0.5);
    bar.show();
    EXPECT_EQ(bar.roamingState(), NuvoProgressBar::RS_RoamingOnWait);
    // The restart begins at the share set above. A lower bound is used because the animation may
    // already have moved on.
    EXPECT_GE(bar.roamingProgress(), 0.5);
    bar.setWaitingAnimation(NuvoProgressBar::WA_None);
    EXPECT_EQ(bar.roamingState(), NuvoProgressBar::RS_None);
}

TEST_F(ProgressTest, TellsOnceThatACompleteProgressWasSeen)
{
    for (const auto animation :
         {NuvoProgressBar::PA_None, NuvoProgressBar::PA_QuickFollow, NuvoProgressBar::PA_SlowFollow}) {
        // Adds the number of the animation to a failure message, as the loop runs the same checks
        // three times.
        SCOPED_TRACE(animation);
        NuvoProgressRing ring;
        ring.setDisapearAnimationEnabled(true);
        ring.setProgressingAnimation(animation);
        int ends = 0;
        QObject::connect(&ring, &NuvoProgressRing::displayEnded, [&] { ++ends; });
        ring.show();
        // Taken before there is progress, as the reference for the look after reset().
        const QImage empty = ring.grab().toImage();
        ring.setValue(100);
        EXPECT_TRUE(waitFor([&] { return ring.displayPercentage() == 1; }));
        // Takes the completion back before its end is reported, which must suppress displayEnded.
        ring.setValue(99);
        // The end of a second ring proves that the first one has had enough time to report its end.
        NuvoProgressRing witness;
        witness.setProgressingAnimation(animation);
        bool isWitnessDone = false;
        QObject::connect(&witness, &NuvoProgressRing::displayEnded, [&] { isWitnessDone = true; });
        witness.setValue(100);
        EXPECT_TRUE(waitFor([&] { return isWitnessDone; }, 60000));
        EXPECT_EQ(ends, 0);
        ring.setValue(100);
        EXPECT_TRUE(waitFor([&] { return ends == 1; }, 60000));
        // The ring has faded out, and is visible again after reset().
        ring.reset();
        EXPECT_EQ(ring.grab().toImage(), empty);
    }
}

TEST_F(ProgressTest, BarFillsItsTrackToTheEdgeOnEverySide)
{
    const struct
    {
        Qt::Orientation orientation;
        Qt::LayoutDirection direction;
        bool inverted;
        // The area expected at value 50 in a bar of 100 by 8 pixels. Right-to-left layout swaps
        // the sides of a horizontal bar, but a vertical one fills from the bottom unless inverted.
        QRect half;
    } cases[] = {
        {Qt::Horizontal, Qt::LeftToRight, false, {0, 0, 50, 8}},
        {Qt::Horizontal, Qt::LeftToRight, true, {50, 0, 50, 8}},
        {Qt::Horizontal, Qt::RightToLeft, false, {50, 0, 50, 8}},
        {Qt::Vertical, Qt::LeftToRight, false, {0, 50, 8, 50}},
        {Qt::Vertical, Qt::RightToLeft, true, {0, 0, 8, 50}},
    };
    for (const auto& c : cases) {
        NuvoProgressBar bar(nullptr, c.orientation);
        bar.setLayoutDirection(c.direction);
        bar.setInvertedAppearance(c.inverted);
        bar.setProgressingAnimation(NuvoProgressBar::PA_None);
        bar.resize(c.orientation == Qt::Horizontal ? QSize(100, 8) : QSize(8, 100));
        bar.setValue(50);
        EXPECT_EQ(filledPart(bar), c.half);
        bar.setValue(100);
        EXPECT_EQ(filledPart(bar), bar.rect());
        bar.setValue(0);
        EXPECT_TRUE(filledPart(bar).isEmpty());
        // At value 0 the starting point is a square as long as the bar is thick.
        bar.setStartingPointVisible(true);
        EXPECT_EQ(filledPart(bar).size(), QSize(8, 8));
    }
}

TEST_F(ProgressTest, RingStartsAtTwelveOClockWhereverItIsPainted)
{
    NuvoProgressRing ring;
    ring.setProgressingAnimation(NuvoProgressRing::PA_None);
    ring.setShapeStyle(NuvoProgressRing::SS_SidePlainRing);
    ring.resize(64, 64);
    ring.setValue(25);
    // A quarter clockwise from the top is the upper right quadrant of the 64 pixel square, and
    // counterclockwise the upper left. Turned by 90 degrees, the counterclockwise arc starts at
    // three o'clock and ends at twelve, so it covers the upper right again.
    EXPECT_EQ(filledPart(ring), QRect(32, 0, 32, 32));
    ring.setRoundingDirection(NuvoProgressRing::RD_CounterClockWise);
    EXPECT_EQ(filledPart(ring), QRect(0, 0, 32, 32));
    ring.setShapeRotation(90);
    EXPECT_EQ(filledPart(ring), QRect(32, 0, 32, 32));

    const QImage alone = ring.grab().toImage();
    QWidget window;
    ring.setParent(&window);
    ring.move(30, 20);
    window.resize(120, 100);
    EXPECT_EQ(window.grab(ring.geometry()).toImage(), alone);
    // The window is declared after the ring and destroyed before it, and would delete the ring, a
    // local object, if it were still its child.
    ring.setParent(nullptr);
}

TEST_F(ProgressTest, TextHasRoomOrLiesOnTheBar)
{
    NuvoProgressBar bar;
    bar.setProgressingAnimation(NuvoProgressBar::PA_None);
    bar.setPercentageTextVisible(true);
    bar.setValue(100);
    bar.resize(200, 20);
    const QRect beside = filledPart(bar);
    EXPECT_LT(beside.right(), 180);
    bar.setAlignment(Qt::AlignRight);
    // The bar keeps its length and moves until it touches the right edge. In a right-to-left
    // layout the same alignment is mirrored, so it returns to the left.
    EXPECT_EQ(filledPart(bar), beside.translated(200 - beside.width(), 0));
    bar.setLayoutDirection(Qt::RightToLeft);
    EXPECT_EQ(filledPart(bar), beside);
    bar.resize(40, 20);
    // At 40 pixels the text gets no room of its own, and the bar takes the full width.
    EXPECT_EQ(filledPart(bar).width(), 40);

    NuvoProgressRing ring;
    ring.setRadius(8);
    ring.setPercentageTextVisible(true);
    const auto sizeFor = [&](const char* text) {
        // The ring of radius 8 is 16 pixels high and wide; another 8 pixels of width come on top
        // of the text.
        return QSize(24 + ring.fontMetrics().horizontalAdvance(text), 16);
    };
    EXPECT_EQ(ring.minimumSizeHint(), sizeFor("0%"));
    // The ring has room for the text before the text is visible.
    ring.setWaitingAnimation(NuvoProgressRing::WA_LinearRoaming);
    ring.resize(ring.minimumSizeHint());
    ring.show();
    ring.setValue(50);
    EXPECT_EQ(ring.displayPercentageText(), QString());
    EXPECT_EQ(ring.size(), sizeFor("50%"));
    ring.setRange(0, 50);
    // The value 50 is now the maximum, so the ring grows for the longer text without a call of
    // resize().
    EXPECT_EQ(ring.size(), sizeFor("100%"));
}

TEST_F(ProgressTest, ScreenReadersHearTheProgress)
{
    NuvoProgressRing ring(nullptr, true);
    // Qt keeps the interface in its cache and owns it, so the test must not delete it.
    QAccessibleInterface* const accessible = QAccessible::queryAccessibleInterface(&ring);
    EXPECT_EQ(accessible->role(), QAccessible::ProgressBar);
    EXPECT_TRUE(accessible->state().busy);
    ring.setValue(30);
    EXPECT_FALSE(accessible->state().busy);
    EXPECT_EQ(accessible->valueInterface()->currentValue(), 30);
    EXPECT_EQ(accessible->valueInterface()->maximumValue(), 100);
}

TEST_F(ProgressTest, ASmallRingHasItsPercentageBesideIt)
{
    NuvoProgressRing ring;
    ring.setProgressingAnimation(NuvoProgressRing::PA_None);
    ring.setRadius(8);
    ring.resize(80, 32);
    ring.setValue(100);
    const QImage bare = ring.grab().toImage();
    ring.setPercentageTextVisible(true);
    const QImage image = ring.grab().toImage();
    EXPECT_EQ(filledPart(ring).size(), QSize(16, 16));
    const QRect left(0, 0, 16, 32);
    // The ring is centred in a square at the left edge whose side is the shorter of width and
    // height. With a side of 32 the bare ring covers x from 8 to 23, and the text moves it to 0 to
    // 15.
    EXPECT_EQ(image.copy(left), bare.copy(left.translated(8, 0))) << "nothing is painted over it";
    EXPECT_NE(image, bare);

    ring.resize(80, 160);
    // The square now has a side of 80 and its centre at y 40 instead of 16, so the same picture
    // lies 24 pixels lower. Extra width leaves the square at 32.
    EXPECT_EQ(ring.grab().toImage().copy(0, 24, 80, 32), image);
    ring.resize(300, 32);
    EXPECT_EQ(ring.grab().toImage().copy(0, 0, 80, 32), image);
}

TEST_F(ProgressTest, NoSpeedIsTooHigh)
{
    NuvoProgressRing ring(nullptr, true);
    // A duration derived from such a speed may round to zero, yet the ring must still be roaming
    // once shown.
    ring.setWaitingRoamSpeed(1e9);
    ring.show();
    EXPECT_EQ(ring.roamingState(), NuvoProgressRing::RS_RoamingOnWait);
}

} // namespace
