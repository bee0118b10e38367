/*
 * Scrolls a list and pulls a widget with simulated touches. The tests tell scrolling from clicking
 * by three things: the scroll bar's value, the current row and the number of clicks. Content that
 * is thrown or pulled moves on after the finger is lifted, so its final state is waited for, while
 * effects of the touch itself are checked at once.
 */
#include "ui/gestures/KScrollAreaScroller.h"

#include "support/Touch.h"
#include "ui/gestures/KxTapToMouseSinkFilter.h"

#include <QListWidget>
#include <QScrollBar>

namespace {

class KScrollAreaScrollerTest : public support::TouchTest
{
protected:
    KScrollAreaScrollerTest()
    {
        for (int row = 0; row < 1000; ++row)
            list.addItem(QString::number(row));
        // A row other than the first is current, so that a selection made by a touch would show.
        list.setCurrentRow(3);
        QObject::connect(&list, &QListWidget::itemClicked, [this] { ++clicks; });
        KScrollAreaScroller::grabGesture(&list);
        show(list);
    }

    int scrolled() const { return list.verticalScrollBar()->value(); }
    // Each attempt handles events for 100 ms and then compares the scroll value with that of the
    // attempt before. The list rests if both are equal and the viewport is back in its place. As
    // the value starts at -1, the first attempt can't succeed.
    bool comesToRest()
    {
        // The gesture has ended when the list no longer scrolls.
        int last = -1;
        return waitFor([&] {
            QElapsedTimer timer;
            timer.start();
            while (!timer.hasExpired(100))
                QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
            return std::exchange(last, scrolled()) == scrolled() && list.viewport()->y() == top;
        });
    }

    QListWidget list;
    int clicks = 0;
    // The viewport's y at rest, just inside the frame. It is read from the list and so has to be
    // declared after it.
    int top = list.frameWidth();
};

TEST_F(KScrollAreaScrollerTest, FingersScrollWithoutSelecting)
{
    QWidget* const viewport = list.viewport();
    press(viewport, {100, 300});
    move({100, 270});
    move({100, 240});
    move({100, 200});
    // The finger has moved 100 pixels, from 300 to 200, but the first step of 30 only starts the
    // gesture: 270 - 200 = 70.
    EXPECT_EQ(scrolled(), 70);
    for (int y = 160; y >= 40; y -= 40)
        move({100, y});
    lift();
    const int thrown = scrolled();
    EXPECT_TRUE(waitFor([&] { return scrolled() > thrown + 50; }));
    // This tap lands on moving content. It has to stop the list where it is, without a click or a
    // new current row.
    tap(viewport, {100, 100});
    const int stopped = scrolled();
    EXPECT_TRUE(comesToRest());
    EXPECT_EQ(scrolled(), stopped);
    EXPECT_EQ(list.currentRow(), 3);
    EXPECT_EQ(clicks, 0);

    // The list is at rest now, so the same tap counts as a click and selects the row under it.
    tap(viewport, {100, 100});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(list.currentRow(), list.row(list.itemAt(100, 100)));
}

TEST_F(KScrollAreaScrollerTest, StoppingTheContentDoesNotClick)
{
    QWidget* const viewport = list.viewport();
    GestureToMouseHelper(viewport, KxTapToMouseFilter::ProcessTap);
    swipe(viewport, {100, 300}, {100, 40}, 7);
    const int thrown = scrolled();
    EXPECT_TRUE(waitFor([&] { return scrolled() > thrown + 50; }));
    tap(viewport, {100, 100});
    // Delivers mouse events that may have been posted for the tap. Without it, the count could be
    // zero merely because a click was still on its way.
    QCoreApplication::sendPostedEvents();
    EXPECT_EQ(clicks, 0);
    tap(viewport, {100, 100});
    QCoreApplication::sendPostedEvents();
    EXPECT_EQ(clicks, 1);
}

TEST_F(KScrollAreaScrollerTest, ContentThatIsPulledOverItsEdgeGoesBack)
{
    QWidget* const viewport = list.viewport();
    press(viewport, {100, 50});
    // The list is at its beginning, so pulling it down by 250 pixels can't scroll it and moves the
    // viewport instead.
    for (int y = 80; y <= 300; y += 20)
        move({100, y});
    EXPECT_GT(viewport->y(), top + 20);
    lift();
    EXPECT_TRUE(waitFor([&] { return viewport->y() == top; }));
    EXPECT_EQ(scrolled(), 0);
}

TEST_F(KScrollAreaScrollerTest, AWidgetIsPulledAndGoesBack)
{
    QWidget window;
    QWidget card(&window);
    card.setGeometry(50, 50, 200, 200);
    KWidgetScroller::grabGesture(&card);
    KWidgetScroller* const scroller = KWidgetScroller::getWidgetScroller(&card);
    // Grabbing a second time has to keep the existing scroller.
    KWidgetScroller::grabGesture(&card);
    EXPECT_EQ(KWidgetScroller::getWidgetScroller(&card), scroller);
    show(window);
    press(&window, {100, 100});
    for (int x = 120; x <= 200; x += 20)
        move({x, 100});
    EXPECT_GT(card.x(), 60);
    lift();
    EXPECT_TRUE(waitFor([&] { return card.pos() == QPoint(50, 50); }));

    // The card returns to the position that it had when the finger was put down, even if the system has
    // cancelled the gesture.
    press(&window, {100, 100});
    move({150, 100});
    move({200, 100});
    cancel();
    // Not waited for: a cancelled gesture puts the card back at once.
    EXPECT_EQ(card.pos(), QPoint(50, 50));
    // The card now starts at y 90. A purely horizontal pull has to leave that as it is, which
    // fails if the scroller still uses the position from an earlier touch.
    card.move(50, 90);
    press(&window, {100, 130});
    move({150, 130});
    move({200, 130});
    EXPECT_EQ(card.y(), 90);
    lift();
}

} // namespace
