#include "ui/gestures/NuvoGestureSupport.h"

#include "support/Touch.h"
#include "ui/gestures/INuvoGestureFilter.h"
#include "ui/gestures/KxGesture.h"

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

class Clicked : public QWidget
{
public:
    std::vector<QEvent::Type> seen;

protected:
    void mousePressEvent(QMouseEvent* event) override { seen.push_back(event->type()); }
    void mouseReleaseEvent(QMouseEvent* event) override { seen.push_back(event->type()); }
    void mouseDoubleClickEvent(QMouseEvent* event) override { seen.push_back(event->type()); }
};

TEST_F(NuvoGestureSupportTest, AttributesHaveDefaultsUntilTheyAreSet)
{
    QWidget widget;
    for (int attribute = 0; attribute <= 10; ++attribute)
        EXPECT_EQ(testGestureAttribute(&widget, GestureAttribute(attribute)),
                  attribute == 2 || attribute == 4);
    setGestureAttribute(&widget, IgnoreMouseWhilePanning, false);
    EXPECT_FALSE(testGestureAttribute(&widget, IgnoreMouseWhilePanning));

    QComboBox box;
    QWidget* const list = box.view()->viewport();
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
    EXPECT_TRUE(waitFor([&] { return widget.seen.size() >= 2; }));
    EXPECT_THAT(widget.seen, ElementsAre(QEvent::MouseButtonPress, QEvent::MouseButtonRelease));

    widget.seen.clear();
    const auto consumer = std::make_shared<Consumer>();
    installGestureFilter(&widget, consumer);
    tap(&widget, {200, 200});
    EXPECT_TRUE(waitFor([&] { return consumer->count >= 2; }));
    EXPECT_TRUE(widget.seen.empty());
}

TEST_F(NuvoGestureSupportTest, APanScrollsTheAreaWithTheFinger)
{
    for (const Qt::LayoutDirection direction : {Qt::LeftToRight, Qt::RightToLeft}) {
        QScrollArea area;
        area.setLayoutDirection(direction);
        auto* const content = new Clicked;
        content->resize(2000, 2000);
        area.setWidget(content);
        show(area);
        area.horizontalScrollBar()->setValue(500);
        area.verticalScrollBar()->setValue(500);
        grabGesture(area.viewport(), KxGesture::Pan);
        setGestureAttribute(area.viewport(), NoAutoScroll, true);
        const QPoint before = content->pos();
        swipe(area.viewport(), {100, 100}, {180, 160}, 5);
        EXPECT_EQ(content->pos() - before, QPoint(80, 60));
        // The button was released outside before the content moved.
        EXPECT_THAT(content->seen, ElementsAre(QEvent::MouseButtonPress, QEvent::MouseButtonRelease));
    }
}

} // namespace
