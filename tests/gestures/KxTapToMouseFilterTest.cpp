/*
 * Sends made-up finger and pen contacts to widgets and checks which mouse and context menu events
 * the tap filter turns them into. The fixture's target turns each event it handles into a short
 * label, and the tests compare the list of labels with the expected sequence. Events may be posted
 * rather than sent, so the tests run the event queue before they read the list, and they clear it
 * between phases. Other tests cover real widgets such as a tree and a text field, delivery to
 * children, and the order in which a sink and its filter are deleted.
 */
#include "ui/gestures/KxTapToMouseSinkFilter.h"

#include "support/ShippedSkin.h"
#include "support/Touch.h"
#include "ui/editors/NuvoTreeWidget.h"
#include "ui/editors/NuvoTreeWidgetItemDelegate.h"
#include "ui/gestures/KxGesture.h"

#include <QContextMenuEvent>
#include <QLineEdit>
#include <QMouseEvent>

using testing::ElementsAre;

namespace {

using Filter = KxTapToMouseFilter;

// Records its mouse events.
class Target : public QWidget
{
public:
    using QWidget::QWidget;

    std::vector<std::string> seen;

protected:
    // Handles the events here and returns true, so that an accepted event does not travel on to
    // the parent. A click on a child target therefore leaves its parent's list empty.
    bool event(QEvent* event) override
    {
        switch (event->type()) {
        case QEvent::MouseButtonPress:
            note("press", event);
            return true;
        case QEvent::MouseButtonRelease:
            note("release", event);
            return true;
        case QEvent::MouseButtonDblClick:
            note("double", event);
            return true;
        case QEvent::MouseMove:
            // A move counts only while a button is down. Hovering leaves no trace, but a stray
            // drag would show up between "press" and "release" and fail the comparison.
            if (static_cast<QMouseEvent*>(event)->buttons() != Qt::NoButton)
                seen.push_back("drag");
            return true;
        case QEvent::ContextMenu:
            seen.push_back("menu");
            EXPECT_EQ(static_cast<QContextMenuEvent*>(event)->globalPos(),
                      mapToGlobal(static_cast<QContextMenuEvent*>(event)->pos()));
            return true;
        default:
            return QWidget::event(event);
        }
    }

private:
    void note(const std::string& name, QEvent* event)
    {
        const auto* const mouse = static_cast<QMouseEvent*>(event);
        // Only the right button gets a prefix: a right press becomes "right press", a left one
        // plain "press".
        seen.push_back((mouse->button() == Qt::RightButton ? "right " : "") + name);
        EXPECT_EQ(mouse->globalPos(), mapToGlobal(mouse->pos()));
        // The window position counts from the top-level window. For the fixture's target at (30,
        // 40), a click at (10, 10) must report (40, 50).
        EXPECT_EQ(mouse->windowPos().toPoint(), mapTo(window(), mouse->pos()));
        // Qt reports the buttons that are down after the event, so a release of the single button
        // reports none, while a press or double click reports the button itself.
        EXPECT_EQ(mouse->buttons(), event->type() == QEvent::MouseButtonRelease
                                        ? Qt::NoButton
                                        : Qt::MouseButtons(mouse->button()));
    }
};

class KxTapToMouseFilterTest : public support::TouchTest
{
protected:
    KxTapToMouseFilterTest()
    {
        // The offset keeps local and window coordinates apart, so mixing them up fails the checks
        // in note().
        target.setGeometry(30, 40, 200, 200);
        show(window);
    }

    // Must be declared before the target. Members are destroyed in reverse order, so the child
    // leaves its parent first and the window does not try to delete it.
    QWidget window;
    Target target{&window};
};

TEST_F(KxTapToMouseFilterTest, ATapClicksOnceAndASecondDoubleClicks)
{
    for (const auto method : {Filter::PostEvents, Filter::NotifyAtOnce}) {
        // Owned by the loop, so the first filter is gone before the second is created and one tap
        // is never turned into clicks by both.
        std::unique_ptr<KxTapToMouseSinkFilter> filter(
            method == Filter::PostEvents ? GestureToMouseHelper(&target, Filter::ProcessTap)
                                         : GlobalGestureToMouseHelper(&target, method, Filter::ProcessTap));
        target.seen.clear();
        // The tap is far from the last one, so it is the first of a new series.
        const QPoint place = method == Filter::PostEvents ? QPoint(10, 10) : QPoint(190, 190);
        tap(&target, place);
        QCoreApplication::sendPostedEvents(); // runs no timers, which would end the series
        EXPECT_THAT(target.seen, ElementsAre("press", "release"));
        tap(&target, place);
        QCoreApplication::sendPostedEvents(); // runs no timers, which would end the series
        // The list was not cleared after the first tap, so it holds both. The second press of the
        // series arrives as "double" in place of "press", and its release stays an ordinary
        // release.
        EXPECT_THAT(target.seen, ElementsAre("press", "release", "double", "release"));
    }
}

// Taps three check boxes in quick succession. Each tap lands on another row, so each has to tick
// its own box even though no timer has ended the series in between.
TEST_F(KxTapToMouseFilterTest, QuickTapsTickSeveralRows)
{
    const support::ShippedSkin skin;
    NuvoTreeWidget tree;
    const auto* const delegate = static_cast<NuvoTreeWidgetItemDelegate*>(tree.itemDelegate());
    for (int row = 0; row < 3; ++row)
        (new QTreeWidgetItem(&tree, {"Row"}))->setCheckState(0, Qt::Unchecked);
    show(tree);
    for (int row = 0; row < 3; ++row) {
        const QTreeWidgetItem* const item = tree.topLevelItem(row);
        QStyleOptionViewItem option;
        option.initFrom(&tree);
        // Item rectangles are in viewport coordinates, which is why the tap below goes to the
        // viewport and not to the tree.
        option.rect = tree.visualItemRect(item);
        option.widget = &tree;
        // Needs the rectangle set above, and completes the option from the item. Only then can the
        // delegate tell where it draws the check box.
        delegate->initStyleOption(&option, tree.indexAt(option.rect.center()));
        tap(tree.viewport(), delegate->subElementRect(NuvoTreeWidgetItemDelegate::CheckBox, option).center());
        QCoreApplication::sendPostedEvents(); // runs no timers, which would end the series
        EXPECT_EQ(item->checkState(0), Qt::Checked) << row;
    }
}

TEST_F(KxTapToMouseFilterTest, AFingerThatMovesALittleClicks)
{
    GestureToMouseHelper(&target, Filter::ProcessTap);
    press(&target, {50, 60});
    // One pixel each way is still a tap: neither a "drag" nor a missing click is accepted.
    move({51, 61});
    lift();
    QCoreApplication::sendPostedEvents();
    EXPECT_THAT(target.seen, ElementsAre("press", "release"));
}

// The test itself installs no filter on the target. Holding the pen gives the right click and the
// menu, and the short tap afterwards must be a plain left click again, with nothing left over from
// the hold.
TEST_F(KxTapToMouseFilterTest, AHeldPenClicksWithTheRightButton)
{
    pressWithPen(&target, {50, 60});
    hold();
    liftPen(&target, {50, 60});
    QCoreApplication::processEvents();
    // The left button was released outside the widget, so the press isn't a click.
    EXPECT_THAT(target.seen, ElementsAre("press", "release", "right press", "right release", "menu"));
    target.seen.clear();
    tapWithPen(&target, {50, 60});
    EXPECT_THAT(target.seen, ElementsAre("press", "release"));
}

TEST_F(KxTapToMouseFilterTest, AHeldPenOpensTheMenuOfATextFieldInAPopup)
{
    QWidget popup(&window, Qt::Popup);
    QLineEdit field(&popup);
    // With this policy Qt emits a signal instead of letting the field open its own menu, so
    // requests can be counted without a menu on the screen.
    field.setContextMenuPolicy(Qt::CustomContextMenu);
    int menuCount = 0;
    QObject::connect(&field, &QWidget::customContextMenuRequested, &field, [&menuCount] { ++menuCount; });
    popup.show();
    pressWithPen(&field, {5, 5});
    hold();
    liftPen(&field, {5, 5});
    QCoreApplication::processEvents();
    EXPECT_EQ(menuCount, 1);
    // A press that Qt takes to be outside a popup closes it, so the popup must survive the whole
    // hold.
    EXPECT_TRUE(popup.isVisible());
}

TEST_F(KxTapToMouseFilterTest, APenClicksOnceAlsoAfterAFingerHasPanned)
{
    GestureToMouseHelper(&target, Filter::ProcessTap | Filter::ProcessTapAndHold, KxGesture::Pan);
    swipe(&target, {20, 20}, {180, 20});
    // Drops whatever the swipe produced, as only the pen's click matters here.
    target.seen.clear();
    tapWithPen(&target, {50, 60});
    QCoreApplication::processEvents();
    EXPECT_THAT(target.seen, ElementsAre("press", "release"));
}

TEST_F(KxTapToMouseFilterTest, AHeldFingerOpensOneContextMenu)
{
    GestureToMouseHelper(&target, Filter::ProcessTapAndHold);
    press(&target, {50, 60});
    // Waits for the ripple window to appear, found by its object name, instead of for a fixed
    // time. The finger is lifted only after that.
    ASSERT_TRUE(waitFor([] {
        const auto windows = QApplication::topLevelWidgets();
        return std::any_of(windows.begin(), windows.end(), [](const QWidget* window) {
            return window->isVisible() && window->objectName() == "KxGestureRippleEffectWindow";
        });
    }));
    lift();
    QCoreApplication::processEvents();
    // Counts single labels instead of comparing the whole list, so the order and other events are
    // left open, but a second menu or right click fails.
    EXPECT_EQ(std::count(target.seen.begin(), target.seen.end(), "menu"), 1);
    EXPECT_EQ(std::count(target.seen.begin(), target.seen.end(), "right press"), 1);
    EXPECT_EQ(std::count(target.seen.begin(), target.seen.end(), "right release"), 1);
}

TEST_F(KxTapToMouseFilterTest, ChildrenAreLeftAloneOrGetTheClick)
{
    Target child(&target);
    child.setGeometry(20, 20, 100, 100);
    child.show();
    auto* const filter = GestureToMouseHelper(&target, Filter::ProcessTap);
    filter->setMiscFlag(Filter::LeaveChildrenAlone, true);
    // Built by hand, without a touch. The child covers (20, 20) to (119, 119) of the target, so
    // (50, 60) lies inside it.
    KxTapGesture gesture(&target, &target, QPointF(50, 60), KxTapGesture::FirstTap, KxGesture::Started);
    static_cast<Filter*>(filter)->onUnifiedGesture(&gesture);
    QCoreApplication::processEvents();
    EXPECT_TRUE(child.seen.empty() && target.seen.empty());
    // The first flag has to be off again before the other is tried, since it suppressed the same
    // gesture a moment ago.
    filter->setMiscFlag(Filter::LeaveChildrenAlone, false);
    filter->setMiscFlag(Filter::DeliverToChildren, true);
    static_cast<Filter*>(filter)->onUnifiedGesture(&gesture);
    QCoreApplication::processEvents();
    EXPECT_THAT(child.seen, ElementsAre("press", "release"));
    EXPECT_TRUE(target.seen.empty());
}

// In a widget, the sink is a member, so it is deleted before the widget's children.
TEST_F(KxTapToMouseFilterTest, TheSinkMayGoFirst)
{
    // Kept on the heap so that it can be destroyed ahead of the filter that was given a pointer to
    // it.
    auto sink = std::make_unique<KxGestureSink>(&target);
    auto* const filter = new Filter(&target, sink.get(), Filter::PostEvents, Filter::ProcessTap);
    filter->install(KxGesture::Tap);
    EXPECT_EQ(sink->filter(), filter);
    sink.reset();
    // The tap comes while the filter lives but its sink is gone, and deleting the filter comes
    // last. Neither step may use the dead sink.
    tap(&target, {50, 60});
    delete filter;
}

// Tests of a program that hasn't registered recognisers.
class WithoutRecognizersTest : private support::TouchSetting, public support::GuiTest
{};

TEST_F(WithoutRecognizersTest, FingersClickAsTheMouse)
{
    Target target;
    GestureToMouseHelper(&target, Filter::ProcessTap);
    const QPoint position(5, 5);
    // Marked as synthesized by Qt, as a press made from a touch is. The target is a top-level
    // widget here, so its local and window positions are equal.
    QMouseEvent press(QEvent::MouseButtonPress, position, position, target.mapToGlobal(position),
                      Qt::LeftButton, Qt::LeftButton, Qt::NoModifier, Qt::MouseEventSynthesizedByQt);
    QCoreApplication::sendEvent(&target, &press);
    // Without recognisers no gesture would replace this press, so the installed filter has to let
    // it through.
    EXPECT_THAT(target.seen, ElementsAre("press"));
}

} // namespace
