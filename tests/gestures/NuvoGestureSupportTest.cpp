/*
 * Grabs gestures on widgets, touches them with made-up fingers and checks the outcome: clicks,
 * scrolling, context menus or a choice in a combo box. The usual order is to show the widget, set
 * its gesture attributes, grab the gesture types and then tap, swipe or hold. Results can arrive
 * later through the event loop, so the tests wait for a condition or run the events before they
 * compare. Further tests cover default attributes, reused widget addresses and the lifetime of a
 * popup's touch handler.
 */
#include "ui/gestures/NuvoGestureSupport.h"

#include "support/Touch.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/gestures/IKPopupTouchHandler.h"
#include "ui/gestures/INuvoGestureFilter.h"
#include "ui/gestures/KxGesture.h"
#include "ui/gestures/KxGestureRippleEffectWindow.h"

#include <QAbstractItemView>
#include <QComboBox>
#include <QMouseEvent>
#include <QScrollArea>
#include <QScrollBar>

using namespace NuvoGestureSupport;
using testing::ElementsAre;

namespace {

class NuvoGestureSupportTest : public support::TouchTest
{};

// Counts all gestures that reach it but claims only taps. A claimed tap must not become a mouse
// click as well.
class Consumer : public INuvoGestureFilter
{
public:
    bool onUnifiedGesture(KxGesture* gesture) override
    {
        ++count;
        return gesture->type() == KxGesture::Tap;
    }
    int count = 0;
};

// Notes the types of its button events in order. The handlers do not pass the events on, so these
// stay accepted and do not reach a parent. Moves and the button used are not recorded.
class Clicked : public QWidget
{
public:
    std::vector<QEvent::Type> seen;
    QPoint pressed;

protected:
    void mousePressEvent(QMouseEvent* event) override
    {
        seen.push_back(event->type());
        pressed = event->pos();
    }
    void mouseReleaseEvent(QMouseEvent* event) override { seen.push_back(event->type()); }
    void mouseDoubleClickEvent(QMouseEvent* event) override { seen.push_back(event->type()); }
};

TEST_F(NuvoGestureSupportTest, AttributesHaveDefaultsUntilTheyAreSet)
{
    QWidget widget;
    // Of the values 0 to 10, just 2 and 4 are on for a widget on which nothing has been set.
    for (int attribute = 0; attribute <= 10; ++attribute)
        EXPECT_EQ(testGestureAttribute(&widget, GestureAttribute(attribute)),
                  attribute == 2 || attribute == 4);
    setGestureAttribute(&widget, IgnoreMouseWhilePanning, false);
    EXPECT_FALSE(testGestureAttribute(&widget, IgnoreMouseWhilePanning));

    QComboBox box;
    QWidget* const list = box.view()->viewport();
    // No call has set SynthesizeMouse for this list, yet it reads as on after the grab. An
    // explicit false must then win over that default.
    grabGesture(list, KxGesture::Tap);
    EXPECT_TRUE(testGestureAttribute(list, SynthesizeMouse));
    setGestureAttribute(list, SynthesizeMouse, false);
    EXPECT_FALSE(testGestureAttribute(list, SynthesizeMouse));
}

TEST_F(NuvoGestureSupportTest, ATapClicksOnceAlsoWhereTheSystemClicksToo)
{
    Clicked widget;
    show(widget);
    setGestureAttribute(&widget, SynthesizeMouse, true);
    grabGesture(&widget, KxGesture::Tap);
    tap(&widget, {50, 50});
    // Waits for two events at least. The exact comparison that follows then catches a double click
    // or a second pair that has arrived by then.
    EXPECT_TRUE(waitFor([&] { return widget.seen.size() >= 2; }));
    EXPECT_THAT(widget.seen, ElementsAre(QEvent::MouseButtonPress, QEvent::MouseButtonRelease));
    EXPECT_EQ(widget.pressed, QPoint(50, 50));

    widget.seen.clear();
    const auto consumer = std::make_shared<Consumer>();
    installGestureFilter(&widget, consumer);
    // Far from the first tap at (50, 50). The filter claims the gesture this time, so the widget
    // must see no mouse event at all.
    tap(&widget, {200, 200});
    EXPECT_TRUE(waitFor([&] { return consumer->count >= 2; }));
    EXPECT_TRUE(widget.seen.empty());
}

TEST_F(NuvoGestureSupportTest, AGestureReachesAWidgetAtTheAddressOfADeletedOne)
{
    // Raw storage for one widget, so that both turns of the loop build theirs at the same address.
    // Anything remembered by address from the first life would get in the way of the second.
    alignas(Clicked) char place[sizeof(Clicked)];
    for (int life = 0; life < 2; ++life) {
        auto* const widget = new (place) Clicked;
        show(*widget);
        const auto filter = std::make_shared<Consumer>();
        installGestureFilter(widget, filter);
        grabGesture(widget, KxGesture::Tap);
        tap(widget, {50, 50});
        EXPECT_TRUE(waitFor([&] { return filter->count >= 2; })) << life;
        // Also ends the library's connection.
        widget->disconnect();
        // An object created by placement new needs an explicit destructor call, and the storage
        // must not be deleted.
        widget->~Clicked();
    }
}

TEST_F(NuvoGestureSupportTest, APanScrollsTheAreaWithTheFinger)
{
    // A mirrored layout turns the horizontal scroll bar's values round, but the content still has
    // to follow the finger.
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        QScrollArea area;
        area.setLayoutDirection(direction);
        // The scroll area takes ownership of its widget, so this needs no delete.
        auto* const content = new Clicked;
        content->resize(2000, 2000);
        area.setWidget(content);
        show(area);
        // Starting at 500 leaves room to move, as at 0 the content could not follow a finger that
        // goes down.
        area.horizontalScrollBar()->setValue(500);
        area.verticalScrollBar()->setValue(500);
        grabGesture(area.viewport(), KxGesture::Pan);
        setGestureAttribute(area.viewport(), NoAutoScroll, true);
        const QPoint before = content->pos();
        swipe(area.viewport(), {100, 100}, {180, 160}, 5);
        // Compares the content's position and not the scroll bar values, so one expectation serves
        // both directions: 180 - 100 = 80 and 160 - 100 = 60.
        EXPECT_EQ(content->pos() - before, QPoint(80, 60));
        // The mouse button was released outside the content before the content moved.
        EXPECT_THAT(content->seen, ElementsAre(QEvent::MouseButtonPress, QEvent::MouseButtonRelease));
    }
}

TEST_F(NuvoGestureSupportTest, StepsOfHalfAPixelScrollAsFarAsTheFingerMoves)
{
    QScrollArea area;
    auto* const content = new QWidget;
    content->resize(300, 2000);
    area.setWidget(content);
    show(area);
    area.verticalScrollBar()->setValue(500);
    grabGesture(area.viewport(), KxGesture::Pan);
    setGestureAttribute(area.viewport(), NoAutoScroll, true);
    const int before = content->y();
    // 100 pixels in 200 steps are half a pixel each, while a scroll bar holds whole numbers.
    // Rounding each step by itself would give 0 or 200, so the remainders have to be carried
    // along.
    swipe(area.viewport(), {100, 100}, {100, 200}, 200);
    EXPECT_EQ(content->y() - before, 100);
    // The way back must end exactly at the start, which shows that upward and downward steps are
    // rounded alike.
    swipe(area.viewport(), {100, 200}, {100, 100}, 200);
    EXPECT_EQ(content->y(), before);
}

TEST_F(NuvoGestureSupportTest, AHeldFingerOpensOneMenu)
{
    Clicked widget;
    int menus = 0;
    widget.setContextMenuPolicy(Qt::CustomContextMenu);
    QObject::connect(&widget, &QWidget::customContextMenuRequested, [&menus] { ++menus; });
    show(widget);
    setGestureAttribute(&widget, SynthesizeMouse, true);
    setGestureAttribute(&widget, ContextMenuOnHold, true);
    // Both types are grabbed, so a hold could be answered twice. One menu and one press with its
    // release are allowed.
    grabGesture(&widget, KxGesture::Tap | KxGesture::TapAndHold);
    press(&widget, QPoint(50, 50));
    ASSERT_TRUE(waitFor([] {
        const auto windows = QApplication::topLevelWidgets();
        return std::any_of(windows.begin(), windows.end(), [](const QWidget* window) {
            const auto* const ripple = qobject_cast<const KxGestureRippleEffectWindow*>(window);
            // Waits until the ripple has grown almost to its full size, so the finger is not
            // lifted too early in the hold.
            return ripple && ripple->effectScale() > 0.98;
        });
    }));
    lift();
    QCoreApplication::processEvents();
    EXPECT_EQ(menus, 1);
    EXPECT_THAT(widget.seen, ElementsAre(QEvent::MouseButtonPress, QEvent::MouseButtonRelease));
}

TEST_F(NuvoGestureSupportTest, APopupNamesItsTouchHandlerWhileThatLives)
{
    struct Handler : IKPopupTouchHandler
    {
        using IKPopupTouchHandler::IKPopupTouchHandler;
        // Empty because the test is about finding the handler, not about calling it.
        void handlePopupTouch() override {}
    };
    QWidget popup;
    {
        // Destroyed before any event has run. Work that its constructor may have left to the event
        // loop must not bring it back as the popup's handler.
        const Handler shortLived(&popup);
    }
    QCoreApplication::processEvents();
    EXPECT_EQ(IKPopupTouchHandler::get(&popup), nullptr);
    {
        const Handler handler(&popup);
        QCoreApplication::processEvents();
        EXPECT_EQ(IKPopupTouchHandler::get(&popup), &handler);
    }
    // No events are run before this check, so the destructor itself has to end the registration.
    EXPECT_EQ(IKPopupTouchHandler::get(&popup), nullptr);
}

TEST_F(NuvoGestureSupportTest, AnItemOfAComboBoxCanBeTapped)
{
    QComboBox box;
    box.addItems({"0", "1", "2", "3"});
    show(box, QSize(200, 30));
    QWidget* const list = box.view()->viewport();
    grabGesture(list, KxGesture::Tap);
    box.showPopup();
    // Row 2 is the third item. Its place is taken after the popup has opened, when the list has
    // been laid out.
    const QPoint third = box.view()->visualRect(box.model()->index(2, 0)).center();
    // Repeated, because right after the list has opened, a release still belongs to the click on the box.
    EXPECT_TRUE(waitFor([&] {
        // Taps only while the list is open, since a successful choice closes it and the next round
        // merely reads the index.
        if (box.view()->isVisible())
            tap(list, third);
        return box.currentIndex() == 2;
    }));
}

TEST_F(NuvoGestureSupportTest, AHeldFingerOpensTheMenuWithoutMouseEmulation)
{
    Clicked widget;
    int menus = 0;
    widget.setContextMenuPolicy(Qt::CustomContextMenu);
    QObject::connect(&widget, &QWidget::customContextMenuRequested, [&menus] { ++menus; });
    show(widget);
    // SynthesizeMouse is not set and only the hold is grabbed, so the menu must not depend on a
    // simulated click.
    setGestureAttribute(&widget, ContextMenuOnHold, true);
    grabGesture(&widget, KxGesture::TapAndHold);
    press(&widget, QPoint(50, 50));
    hold();
    lift();
    QCoreApplication::processEvents();
    EXPECT_EQ(menus, 1);
}

TEST_F(NuvoGestureSupportTest, FingersScrollAComboBoxWithoutChoosing)
{
    QWidget window;
    NuvoComboBox box(&window);
    for (int row = 0; row < 50; ++row)
        box.addItem(QString::number(row));
    box.setCurrentIndex(0);
    show(window);
    box.showPopup();
    // The popup can be null at first, so the pointer is tested before its visibility.
    ASSERT_TRUE(waitFor([&] { return box.popup() && box.popup()->isVisible(); }));
    const QAbstractItemView* const view = box.view();
    QWidget* const list = view->viewport();
    const int height = list->height();
    // The finger travels the height less 20 pixels. With a height of 200 that is 180, and the
    // scroll bar must then stand above 100.
    swipe(list, {20, height - 10}, {20, 10});
    EXPECT_GT(view->verticalScrollBar()->value(), height / 2);
    EXPECT_TRUE(box.popup()->isVisible());
    EXPECT_EQ(box.currentIndex(), 0);
    // Repeated, because right after the list has opened, a release still belongs to the click on the box.
    EXPECT_TRUE(waitFor([&] {
        if (box.popup()->isVisible())
            tap(list, {20, 20});
        // Any index above 0 will do. Near the top of the unscrolled list the tap could hit row 0,
        // so this also relies on the swipe having scrolled.
        return box.currentIndex() > 0;
    }));
}

} // namespace
