/*
 * Plays touches on a scrolling strip of buttons and on a single label. A swipe must move the
 * content without pressing a button, a tap must press one, and a finger must not leave the label
 * looking hovered. The strip is tested in both layout directions, where the same movement has
 * opposite signs.
 */
#include "support/ShippedSkin.h"
#include "support/Touch.h"
#include "ui/controls/KScrollWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoClickableLabel.h"

#include <QHBoxLayout>

namespace {

class ControlsTouchTest : public support::TouchTest
{
protected:
    support::ShippedSkin skin;
};

TEST_F(ControlsTouchTest, AFingerMovesAStripAndTapsItsButtons)
{
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        int clicks = 0;
        auto* const content = new QWidget;
        auto* const layout = new QHBoxLayout(content);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(0);
        // Twenty buttons of 60 pixels make 1200, far more than the 300 visible, so a swipe of 100
        // can't reach the end.
        for (int index = 0; index < 20; ++index) {
            auto* const button = new NuvoButton(QString::number(index));
            button->setFixedSize(60, 30);
            QObject::connect(button, &NuvoButton::clicked, [&clicks] { ++clicks; });
            layout->addWidget(button);
        }
        KScrollWidget strip(KScrollWidget::Horizontal, false, nullptr, content);
        strip.setLayoutDirection(direction);
        show(strip, QSize(300, 30));
        // Movement is measured from here, as the starting position depends on the direction.
        const int before = content->x();
        const int towardsEnd = direction == Qt::LeftToRight ? -100 : 100;
        swipe(&strip, {150, 15}, {150 + towardsEnd, 15});
        // Ends the movement that may go on after the finger lifts, so that exactly 100 pixels
        // remain.
        strip.gestureSink()->stopAutoScroll();
        EXPECT_EQ(content->x() - before, towardsEnd);
        EXPECT_EQ(clicks, 0);
        tap(&strip, {150, 15});
        EXPECT_EQ(clicks, 1);
        // Swipes back, beyond the beginning.
        swipe(&strip, {20, 15}, {20 - 3 * towardsEnd, 15});
        EXPECT_EQ(strip.contentOffset(), 0);
    }
}

TEST_F(ControlsTouchTest, ALabelUnderAFingerDoesNotLookHovered)
{
    NuvoClickableLabel label;
    label.setText("More");
    show(label);
    QEvent enter(QEvent::Enter);
    // Repeated, because mouse events only count as touch for a moment, which may be over on a busy machine.
    EXPECT_TRUE(waitFor([&] {
        tap(&label, {10, 10});
        QApplication::sendEvent(&label, &enter);
        return !label.isMouseHovering();
    }));
    // No more taps here, so the moment passes and the same event counts as a real mouse again.
    EXPECT_TRUE(waitFor([&] {
        QApplication::sendEvent(&label, &enter);
        return label.isMouseHovering();
    }));
}

} // namespace
