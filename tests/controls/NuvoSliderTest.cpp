/*
 * Puts a slider through synthetic mouse and key events and checks its value, the place of its
 * handle, the signals it sends and the pixels it paints. Most tests use the fixture's slider,
 * which runs from 0 to 100 and is long enough that one value is two pixels. They ask the slider
 * for its handle rectangle and aim the mouse at it, so they don't repeat the geometry. Tests that
 * change the range, size or direction set these again themselves, since each test gets a new
 * fixture.
 */
#include "ui/controls/NuvoSlider.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/KSliderActionButton.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QAccessible>
#include <QLineEdit>
#include <QToolBar>
#include <QVBoxLayout>

namespace {

using support::press;
using support::sendMouse;

// The slider is declared last and so is destroyed first, while the skin and the morph manager
// still exist.
class NuvoSliderTest : public support::GuiTest
{
protected:
    NuvoSliderTest()
    {
        // QApplication takes ownership of the style, so nothing here deletes it.
        QApplication::setStyle(new NuvoStyle);
        slider.setRange(0, 100);
        // 200 pixels for 100 steps make two pixels a value. The click test counts on this when it
        // moves 40 pixels and expects 20 more.
        slider.resize(218, 18); // 200 for the handle's middle
    }

    KMorphManager morphs{&application};
    support::ShippedSkin skin;
    NuvoSlider slider;
};

TEST_F(NuvoSliderTest, ReachesEveryValueAndKeepsItWhenPressed)
{
    // Orientation, direction, inversion and style are combined in full, because the first three
    // together decide at which end the minimum is.
    for (const bool isVertical : {false, true})
        for (const auto direction : {Qt::LeftToRight, Qt::RightToLeft})
            for (const bool isInverted : {false, true})
                for (const bool isFull : {false, true}) {
                    SCOPED_TRACE(testing::Message() << isVertical << direction << isInverted << isFull);
                    slider.setOrientation(isVertical ? Qt::Vertical : Qt::Horizontal);
                    slider.resize(isVertical ? QSize(18, 218) : QSize(218, 18));
                    slider.setLayoutDirection(direction);
                    slider.setInvertedAppearance(isInverted);
                    slider.setFullStrenchStyle(isFull);
                    slider.setValue(0);
                    const QPoint start = slider.handleGeometry().center();
                    slider.setValue(100);
                    const QPoint end = slider.handleGeometry().center();
                    // The left side is true if values grow downwards or leftwards. Vertically only
                    // inversion does that; horizontally a right-to-left layout does it too, and
                    // both together cancel out. Not inverted but right-to-left gives false !=
                    // true, so 0 has to be on the right.
                    EXPECT_EQ(isVertical ? start.y() < end.y() : start.x() > end.x(),
                              isInverted != (!isVertical && direction == Qt::RightToLeft));
                    for (const int value : {0, 1, 37, 99, 100}) {
                        slider.setValue(value);
                        // Off the middle on purpose: a press that centred the handle under the
                        // mouse would move it by three pixels and change the value.
                        const QPoint held = slider.handleGeometry().center() + QPoint(3, 2);
                        sendMouse(&slider, QEvent::MouseButtonPress, held);
                        sendMouse(&slider, QEvent::MouseMove, held);
                        EXPECT_EQ(slider.value(), value);
                        // The handle is asked for its place before the event is sent, so the mouse
                        // moves by the distance from the current middle to the end and keeps its
                        // offset within the handle.
                        sendMouse(&slider, QEvent::MouseMove, held + end - slider.handleGeometry().center());
                        EXPECT_EQ(slider.value(), 100);
                        sendMouse(&slider, QEvent::MouseButtonRelease, held);
                        EXPECT_FALSE(slider.isSliderDown());
                    }
                }
}

TEST_F(NuvoSliderTest, IsLongEnoughToUseWithoutALayout)
{
    const NuvoSlider alone;
    EXPECT_GE(alone.sizeHint().width(), 100);
    QWidget window;
    // The layout hands the slider to the window as its child, and the window deletes it.
    auto* const inLayout = new NuvoSlider;
    (new QVBoxLayout(&window))->addWidget(inLayout);
    // Inside a layout the preferred size shrinks to the minimum, so that the slider leaves the
    // decision about extra room to the layout.
    EXPECT_EQ(inLayout->sizeHint(), inLayout->minimumSizeHint());
}

TEST_F(NuvoSliderTest, MakesRoomForTheButtonsOfANarrowToolBar)
{
    QToolBar bar;
    bar.addWidget(new NuvoSlider);
    QAction* const save = bar.addAction("Save");
    // Too narrow for a slider of its full preferred length and a button. A tool bar hides what
    // doesn't fit, so the button is visible only if the slider gives way.
    bar.resize(130, 30);
    bar.show();
    EXPECT_TRUE(bar.widgetForAction(save)->isVisible());
}

TEST_F(NuvoSliderTest, StaysWhereItIsWhenTheMouseMovesAcrossIt)
{
    // About 280 pixels for 1000 steps make more than three values a pixel, so turning a pixel back
    // into a value can't be exact. A slider that did so on each drag with rounding to one side
    // would creep.
    slider.setRange(0, 1000);
    for (const bool isVertical : {false, true})
        for (const auto direction : {Qt::LeftToRight, Qt::RightToLeft}) {
            slider.setOrientation(isVertical ? Qt::Vertical : Qt::Horizontal);
            slider.setLayoutDirection(direction);
            slider.resize(isVertical ? QSize(18, 300) : QSize(300, 18));
            slider.setValue(500);
            // One pixel at right angles to the groove: a real mouse move, but with no distance
            // along the slider.
            const QPoint across = isVertical ? QPoint(1, 0) : QPoint(0, 1);
            std::vector<int> values;
            for (int time = 0; time < 4; ++time) {
                const QPoint held = slider.handleGeometry().center();
                sendMouse(&slider, QEvent::MouseButtonPress, held);
                sendMouse(&slider, QEvent::MouseMove, held + across);
                sendMouse(&slider, QEvent::MouseButtonRelease, held + across);
                values.push_back(slider.value());
            }
            // The first drag sets the value of its pixel, and later ones must not change it.
            EXPECT_THAT(values, testing::Each(values.front())) << isVertical << direction;
            // The first drag may round to its pixel, which is at most about three values away from
            // 500.
            EXPECT_NEAR(values.front(), 500, 3);
        }
}

TEST_F(NuvoSliderTest, AClickBesideTheHandleMovesItThereAndHoldsIt)
{
    const QPoint middle = slider.rect().center();
    // With this off, a press beside the handle is ignored, although it is halfway along the
    // groove.
    slider.setClickingLocatable(false);
    sendMouse(&slider, QEvent::MouseButtonPress, middle);
    EXPECT_EQ(slider.value(), 0);
    EXPECT_FALSE(slider.isSliderDown());
    slider.setClickingLocatable(true);
    // At the very top edge, as only the position along the groove counts. The move that follows
    // has no new press, so it works only if this one has also taken hold of the handle: 40 pixels
    // are 20 values, from 50 to 70.
    sendMouse(&slider, QEvent::MouseButtonPress, {middle.x(), 0});
    EXPECT_EQ(slider.value(), 50);
    sendMouse(&slider, QEvent::MouseMove, middle + QPoint(40, 0));
    EXPECT_EQ(slider.value(), 70);
}

TEST_F(NuvoSliderTest, KeepsDecimalsUntilTheWholeNumberChanges)
{
    QList<double> changes;
    QObject::connect(&slider, &NuvoSlider::valueChanged, [&](double value) { changes << value; });
    // Returns the values reported so far and empties the list, so each check sees only what came
    // after the last one.
    const auto values = [&] { return std::exchange(changes, {}); };
    slider.setValue(2.5);
    EXPECT_EQ(slider.value(), 2);
    slider.setValue(2.5);
    EXPECT_EQ(values(), QList<double>({2.5}));
    // The whole number is 2 before and after, but 2.5 becomes 2, which is a change to report. The
    // key then steps to 3, and 1000.5 is cut to the maximum of 100.
    slider.setValue(2);
    press(&slider, Qt::Key_Right);
    slider.setValue(1000.5);
    EXPECT_EQ(values(), QList<double>({2, 3, 100}));
    slider.setValue(20.5);
    // Narrowing the range pulls the value along: 20.5 becomes 20 and then 10, and both are
    // reported.
    slider.setRange(0, 20);
    slider.setRange(0, 10);
    EXPECT_EQ(values(), QList<double>({20.5, 20, 10}));

    // A slot that is notified of the rounded value may correct it, and the last value is reported.
    QObject::connect(&slider, &QAbstractSlider::valueChanged, [&] { slider.setValue(4); });
    // The slot sets 4 while 7 is still being announced. Setting 4 again changes nothing, which
    // ends the recursion, and the outer call must not report 7 after it.
    slider.setValue(7);
    EXPECT_EQ(values().last(), 4);
}

TEST_F(NuvoSliderTest, SharesAreThoseOfTheBaseRange)
{
    // Without a base range of its own, the slider takes 50 as the value 50, and 150 stops at the
    // maximum.
    slider.setPercentageValue(50);
    EXPECT_EQ(slider.value(), 50);
    slider.setPercentageIntValue(150);
    EXPECT_EQ(slider.value(), 100);

    QPair<int, int> range;
    QObject::connect(&slider, &NuvoSlider::rangeChanged, [&](int minimum, int maximum) {
        range = {minimum, maximum};
    });
    // The ends may be given in either order. The base range then limits the range: -10 to 300
    // becomes 0 to 200.
    slider.setBaseRange(200, 0);
    slider.setRange(-10, 300);
    EXPECT_EQ(range, qMakePair(0, 200));
    // Shares still count from the base range and not from this narrower one: 0.25 of 200 is 50,
    // where a quarter of 50 to 150 would be 75.
    slider.setRange(50, 150);
    for (const double share : {0.25, 0.5, 0.75}) {
        slider.setPercentageValue(share);
        EXPECT_EQ(slider.percentageValue(), share);
        EXPECT_EQ(slider.value(), 200 * share);
    }
    slider.setPercentageValue(1);
    EXPECT_EQ(slider.value(), 150);
    // A range wholly above the base range collapses onto its upper end.
    slider.setRange(300, 400);
    EXPECT_EQ(slider.minimum(), 200);
    EXPECT_EQ(slider.maximum(), 200);
}

TEST_F(NuvoSliderTest, PaintsTheWayToTheHandleInItsOwnColour)
{
    slider.setValue(25);
    // At 25 the middle of the handle is near x = 59, so 180 is beyond it and 20 is on the way to
    // it.
    const QColor track = slider.grab().toImage().pixelColor(180, 8);
    const QColor filled = slider.grab().toImage().pixelColor(20, 8);
    EXPECT_NE(track, filled);
    for (const bool isMirrored : {false, true})
        for (const bool isInverted : {false, true}) {
            slider.setLayoutDirection(isMirrored ? Qt::RightToLeft : Qt::LeftToRight);
            slider.setInvertedAppearance(isInverted);
            // Mirroring and inverting each move the minimum to the other side, and together they
            // cancel. With just one of them the handle is near x = 159, and x = 20 lies beyond it.
            EXPECT_EQ(slider.grab().toImage().pixelColor(20, 8), isMirrored == isInverted ? filled : track);
        }
    const QImage plain = slider.grab().toImage();
    // Sends the signal by hand, so the focus border is drawn without an active window.
    Q_EMIT slider.findChild<NuvoThemeSupports*>()->focusBorderStateChanged(true);
    EXPECT_NE(slider.grab().toImage(), plain);
}

TEST_F(NuvoSliderTest, FocusIsSeenAtTheHandleWhereverKeysMoveIt)
{
    QWidget window;
    QVBoxLayout layout(&window);
    QLineEdit before;
    layout.addWidget(&before);
    layout.addWidget(&slider);
    window.show();
    window.activateWindow();
    ASSERT_TRUE(waitFor([&] { return window.isActiveWindow(); }));
    before.setFocus();
    // Follows the handle: it takes the middle of its top edge wherever the handle is at the time
    // of the call.
    const auto edge = [&] {
        const QRect handle = slider.handleGeometry();
        return slider.grab().toImage().pixelColor(handle.center().x(), handle.top());
    };
    const QColor unfocused = edge();
    press(&before, Qt::Key_Tab);
    EXPECT_TRUE(waitFor([&] { return edge() != unfocused; }));
    const QColor ring = edge();
    press(&slider, Qt::Key_End);
    EXPECT_EQ(slider.value(), 100);
    // There is no waiting here: the ring has to be at the new place in the first picture after the
    // key.
    EXPECT_EQ(edge(), ring);
    press(&slider, Qt::Key_Tab);
    EXPECT_TRUE(waitFor([&] { return edge() == unfocused; }));
    // The layout made the window the slider's parent. The window would delete it as a child, but
    // it is a member of the fixture.
    slider.setParent(nullptr);
}

TEST_F(NuvoSliderTest, ScreenReadersHearTheValueAndTheButtons)
{
    slider.setValue(30);
    QAccessibleInterface* const accessible = QAccessible::queryAccessibleInterface(&slider);
    EXPECT_EQ(accessible->role(), QAccessible::Slider);
    ASSERT_TRUE(accessible->valueInterface());
    EXPECT_EQ(accessible->valueInterface()->currentValue(), 30);
    for (const int type : {KSliderActionButton::Plus, KSliderActionButton::Minus}) {
        // The button gets no name here, so the one read out has to come from its type.
        KSliderActionButton button(nullptr, type);
        EXPECT_EQ(QAccessible::queryAccessibleInterface(&button)->text(QAccessible::Name),
                  type == KSliderActionButton::Plus ? "Increase" : "Decrease");
    }
}

} // namespace
