/*
 * Checks a switch and its knob, which is a child widget that takes mouse events of its own. Most
 * tests give the switch a length of 40, which makes it 22 thick; the knob is 22 square, so it can
 * travel 18 pixels, and this number returns in the expected positions. Changes of state slide the
 * knob, so a test either waits for its place or sets the duration to zero first. Each test makes
 * its own switches, and the fixture only supplies the style and the skin.
 */
#include "ui/controls/NuvoSwitch.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QAccessible>
#include <QLineEdit>
#include <QWindow>

namespace {

using support::click;
using support::press;
using support::sendMouse;

class NuvoSwitchTest : public support::GuiTest
{
protected:
    NuvoSwitchTest() { QApplication::setStyle(new NuvoStyle); }

    // Returns the first child widget found, so it depends on the knob being the only one or the
    // first.
    static QWidget* knobOf(const NuvoSwitch& button) { return button.findChild<QWidget*>(); }
    // Presses the middle of the knob, moves by the distance and lets go. It needs a switch that
    // follows the mouse, as the release position shows.
    static void drag(QWidget* knob, const QPoint& distance)
    {
        const QPoint start = knob->rect().center();
        sendMouse(knob, QEvent::MouseButtonPress, start);
        sendMouse(knob, QEvent::MouseMove, start + distance);
        // The position is relative to the knob, which has moved with the mouse.
        sendMouse(knob, QEvent::MouseButtonRelease, start);
    }

    support::ShippedSkin skin;
};

TEST_F(NuvoSwitchTest, ThicknessFollowsTheLength)
{
    NuvoSwitch button;
    EXPECT_EQ(button.minimumSizeHint(), QSize(28, 16));
    EXPECT_EQ(button.sizeHint(), QSize(28, 16));
    button.setFixedSizeLength(40);
    EXPECT_EQ(button.size(), QSize(40, 22));
    // A negative length is ignored: after the turn the switch is still 40 long.
    button.setFixedSizeLength(-1);
    button.setOrientation(Qt::Vertical);
    EXPECT_EQ(button.size(), QSize(22, 40));
    EXPECT_EQ(button.minimumSizeHint(), QSize(16, 28));
    // Zero lifts the fixed size, which leaves Qt's own widest limits.
    button.setFixedSizeLength(0);
    EXPECT_EQ(button.minimumSize(), QSize(0, 0));
    EXPECT_EQ(button.maximumSize(), QSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX));
}

TEST_F(NuvoSwitchTest, KnobStandsAtTheEndOfItsStateAlsoAfterAResize)
{
    const struct
    {
        Qt::Orientation orientation;
        bool inverted, checked;
        // Where the knob stands in a left-to-right layout. Unchecked is left or, in a vertical
        // switch, at the bottom; inversion swaps the ends.
        QPoint place;
    } cases[] = {{Qt::Horizontal, false, false, {0, 0}}, {Qt::Horizontal, false, true, {18, 0}},
                 {Qt::Horizontal, true, true, {0, 0}},   {Qt::Horizontal, true, false, {18, 0}},
                 {Qt::Vertical, false, true, {0, 0}},    {Qt::Vertical, false, false, {0, 18}},
                 {Qt::Vertical, true, true, {0, 18}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.orientation << c.inverted << c.checked);
        NuvoSwitch button(nullptr, c.orientation);
        button.setInvertedAppearance(c.inverted);
        button.setChecked(c.checked);
        // Shown at 28 first, so that the knob has been placed for another size and must be moved
        // when the length becomes 40.
        button.setFixedSizeLength(28);
        button.show();
        button.setFixedSizeLength(40);
        EXPECT_EQ(knobOf(button)->geometry(), QRect(c.place, QSize(22, 22)));
        button.setLayoutDirection(Qt::RightToLeft);
        // Right-to-left mirrors a horizontal switch within the 18 pixels: 18 becomes 0 and 0
        // becomes 18. A vertical one stays as it is.
        const QPoint mirrored(c.orientation == Qt::Horizontal ? 18 - c.place.x() : 0, c.place.y());
        EXPECT_EQ(knobOf(button)->pos(), mirrored);
    }
}

// Sends the clicks to the window, which finds the widget under the mouse.
TEST_F(NuvoSwitchTest, IsHitJustBesideItsTrackWhereNothingElseIs)
{
    QWidget window;
    QWidget row(&window);
    NuvoSwitch button(&row);
    QLineEdit neighbour(&row);
    window.resize(200, 100);
    // The row begins at y = 20 and the switch two pixels below its top, so a point four above the
    // switch is at y = 18, outside its parent. The neighbour ends exactly where the switch begins.
    row.setGeometry(20, 20, 150, 20);
    button.setFixedSizeLength(28);
    button.move(50, 2);
    neighbour.setGeometry(0, 0, 50, 20);
    window.show();
    const auto toggles = [&](const QPoint& position) {
        const bool before = button.isChecked();
        for (QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            // Positions are given relative to the switch and turned into those of the window and
            // the screen.
            QMouseEvent event(type, button.mapTo(&window, position), button.mapToGlobal(position),
                              Qt::LeftButton,
                              type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, {});
            QCoreApplication::sendEvent(window.windowHandle(), &event);
        }
        return button.isChecked() != before;
    };
    EXPECT_TRUE(toggles({14, 8}));
    // The switch is 16 high and takes clicks up to four pixels above and below it: -4 and 19 hit,
    // -5 and 20 miss.
    EXPECT_TRUE(toggles({14, -2}));
    EXPECT_TRUE(toggles({14, -4})) << "outside the row";
    EXPECT_TRUE(toggles({14, 19}));
    EXPECT_FALSE(toggles({14, -5}));
    EXPECT_FALSE(toggles({14, 20}));
    EXPECT_FALSE(toggles({-1, 8}));
    // At this length x = 16 is beyond the right end and still hits, as nothing else is there. On
    // the left the neighbour keeps its clicks.
    button.setFixedSizeLength(14);
    EXPECT_TRUE(toggles({16, 4}));
    EXPECT_FALSE(toggles({-3, 4})) << "on the neighbour";
    button.setEnabled(false);
    EXPECT_FALSE(toggles({14, -2}));
}

TEST_F(NuvoSwitchTest, KnobSlidesUnlessTheDurationIsZero)
{
    NuvoSwitch button;
    button.setFixedSizeLength(40);
    button.show();
    const QWidget* const knob = knobOf(button);
    button.setChecked(true);
    // Right after the change the knob is still on its way.
    EXPECT_LT(knob->x(), 18);
    EXPECT_TRUE(waitFor([&] { return knob->x() == 18; }));
    // Negative durations count as zero, so the knob is at its end at once. Long ones are cut to
    // 2000.
    button.seToggleAnimationDuration(-5);
    button.setChecked(false);
    EXPECT_EQ(knob->x(), 0);
    button.seToggleAnimationDuration(5000);
    EXPECT_EQ(button.toggleAnimationDuration(), 2000);
}

TEST_F(NuvoSwitchTest, MouseKeyboardAndScreenReader)
{
    NuvoSwitch button;
    button.setAccessibleName("Night light");
    button.show();
    const auto isOn = [&] { return bool(QAccessible::queryAccessibleInterface(&button)->state().checked); };
    EXPECT_EQ(QAccessible::queryAccessibleInterface(&button)->role(), QAccessible::CheckBox);
    EXPECT_EQ(QAccessible::queryAccessibleInterface(&button)->text(QAccessible::Name), "Night light");
    EXPECT_TRUE(button.focusPolicy() & Qt::TabFocus);
    click(&button);
    EXPECT_TRUE(isOn());
    press(&button, Qt::Key_Space);
    EXPECT_FALSE(isOn());
    // A click no longer changes the state, which stays off.
    button.setCheckStateModeOnClick(false);
    click(&button);
    EXPECT_FALSE(isOn());
}

TEST_F(NuvoSwitchTest, KnobCanBeDrawnToEitherEnd)
{
    for (const Qt::Orientation orientation : {Qt::Horizontal, Qt::Vertical}) {
        SCOPED_TRACE(orientation);
        NuvoSwitch button(nullptr, orientation);
        button.setFixedSizeLength(40);
        button.setSnappingDragMode(true);
        // Lets the positions be read directly after each drag.
        button.seToggleAnimationDuration(0);
        button.show();
        QWidget* const knob = knobOf(button);
        const bool isHorizontal = orientation == Qt::Horizontal;
        const QPoint off = knob->pos();
        // On is to the right or upwards, so a vertical distance changes its sign. Negative
        // distances lead towards off.
        const auto towardsOn = [&](int distance) {
            return isHorizontal ? QPoint(distance, 0) : QPoint(0, -distance);
        };
        // Too short to switch: the knob goes back to where it was. Zero is a click on the knob
        // without any movement.
        for (const int distance : {0, 5}) {
            drag(knob, towardsOn(distance));
            EXPECT_FALSE(button.isChecked());
            EXPECT_EQ(knob->pos(), off);
        }
        // Much further than the 18 pixels there are, so the knob must stop at the end.
        drag(knob, towardsOn(100));
        EXPECT_TRUE(button.isChecked());
        EXPECT_EQ(knob->pos(), isHorizontal ? QPoint(18, 0) : QPoint(0, 0));
        // Twelve of 18 pixels are more than half the way, which is enough to switch without
        // reaching the end.
        drag(knob, towardsOn(-12));
        EXPECT_FALSE(button.isChecked());

        // Changes during a drag end it and leave the switch as it was.
        sendMouse(knob, QEvent::MouseButtonPress, {5, 5});
        sendMouse(knob, QEvent::MouseMove, QPoint(5, 5) + towardsOn(15));
        // The knob is 15 pixels along and hasn't been released, so the state must not follow it.
        button.setEnabled(false);
        EXPECT_FALSE(button.isChecked());
        EXPECT_EQ(knob->pos(), off);
    }
}

TEST_F(NuvoSwitchTest, StateAndFocusCanBeSeenInEverySkin)
{
    for (const char* name : {"2018white", "2018white_dark"}) {
        skin.switchSkin(name, false);
        NuvoSwitch button;
        button.seToggleAnimationDuration(0);
        button.setFixedSizeLength(28);
        // Collects the pictures of all eight combinations in this skin; each must differ from
        // those before it.
        std::vector<QImage> looks;
        for (const bool enabled : {true, false})
            for (const bool checked : {true, false})
                for (const bool focused : {true, false}) {
                    button.setEnabled(enabled);
                    button.setChecked(checked);
                    // Gives the focused look without needing an active window.
                    Q_EMIT button.getThemeSupports()->focusBorderStateChanged(focused);
                    const QImage look = button.grab().toImage();
                    EXPECT_EQ(std::count(looks.begin(), looks.end(), look), 0) << name;
                    looks.push_back(look);
                }
    }
}

} // namespace
