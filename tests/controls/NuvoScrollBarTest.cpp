/*
 * These tests cover a themed scroll bar and the support class that lays such a bar over a
 * scrollable list. The first half works on single bars: it asks for the rectangles of their parts,
 * clicks and drags there, and checks the margins and thickness that the theme gives. The second
 * half has a list whose own bar is hidden but still holds the real position, and checks that both
 * bars follow each other. It also checks that the floating bar survives changes of rows,
 * direction, parent and generator.
 */
#include "ui/controls/NuvoScrollBar.h"

#include "support/Input.h"
#include "support/ThemedTest.h"
#include "ui/controls/NuvoFloatingScrollBarSupport.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QAccessible>
#include <QHoverEvent>
#include <QListWidget>
#include <QStyleOptionSlider>

namespace {

using support::click;
using support::sendMouse;

// Makes the protected initStyleOption() usable, so tests can ask where the parts of the bar are in
// its current state.
class Bar : public NuvoScrollBar
{
public:
    using NuvoScrollBar::NuvoScrollBar;

    QRect part(QStyle::SubControl control) const
    {
        QStyleOptionSlider option;
        initStyleOption(&option);
        return subControlRect(&option, control);
    }
    QRect handle() const { return part(QStyle::SC_ScrollBarSlider); }
};

class NuvoScrollBarTest : public support::ThemedTest
{
protected:
    NuvoScrollBarTest()
    {
        QApplication::setStyle(new NuvoStyle);
        setTheme("");
    }

    // With 240 pixels of length, the last pixel along the bar has index 239, on which the test of
    // the handle relies.
    static void prepare(QScrollBar& bar)
    {
        bar.setRange(0, 300);
        bar.setPageStep(100);
        bar.resize(bar.orientation() == Qt::Horizontal ? QSize(240, 16) : QSize(16, 240));
    }
};

TEST_F(NuvoScrollBarTest, HandleRunsFromOneButtonToTheOtherAlsoFromRightToLeft)
{
    const struct
    {
        Qt::Orientation orientation;
        Qt::LayoutDirection direction;
        bool subLine, addLine;
    } cases[] = {
        {Qt::Vertical, Qt::LeftToRight, true, true},    {Qt::Vertical, Qt::LeftToRight, false, true},
        {Qt::Horizontal, Qt::LeftToRight, false, true}, {Qt::Horizontal, Qt::RightToLeft, true, true},
        {Qt::Horizontal, Qt::RightToLeft, true, false}, {Qt::Vertical, Qt::RightToLeft, false, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.orientation << c.direction << c.subLine << c.addLine);
        Bar bar(c.orientation);
        bar.setLayoutDirection(c.direction);
        bar.setSubLineButtonVisible(c.subLine);
        bar.setAddLineButtonVisible(c.addLine);
        prepare(bar);
        const bool isHorizontal = c.orientation == Qt::Horizontal;
        // Only horizontal bars are mirrored. A vertical bar looks the same in both directions.
        const bool isMirrored = isHorizontal && c.direction == Qt::RightToLeft;
        const auto firstPixel = [&](const QRect& rect) { return isHorizontal ? rect.left() : rect.top(); };
        const auto lastPixel = [&](const QRect& rect) { return isHorizontal ? rect.right() : rect.bottom(); };
        // Measures the free space at the end with the lowest value, which is the right one if
        // mirrored. A handle whose last pixel is 219 then gives 239 - 219 = 20, the length of a
        // button.
        const auto start = [&] {
            return isMirrored ? 239 - lastPixel(bar.handle()) : firstPixel(bar.handle());
        };
        const auto end = [&] {
            return isMirrored ? firstPixel(bar.handle()) : 239 - lastPixel(bar.handle());
        };
        EXPECT_EQ(start(), c.subLine ? 20 : 0);
        bar.setValue(300);
        EXPECT_EQ(end(), c.addLine ? 20 : 0);

        // Uses the buttons, the pages and the handle, which can be dragged beside its painted part, too.
        bar.setValue(100);
        if (c.addLine) {
            click(&bar, bar.part(QStyle::SC_ScrollBarAddLine).center());
            EXPECT_EQ(bar.value(), 101);
        }
        bar.setValue(100);
        // A click on the page area moves by the page step: 100 - 100 = 0.
        click(&bar, bar.part(QStyle::SC_ScrollBarSubPage).center());
        EXPECT_EQ(bar.value(), 0);
        bar.setValue(150);
        // Grabs the handle one pixel from the bar's long edge, where it may not be painted.
        const QPoint held =
            isHorizontal ? QPoint(bar.handle().center().x(), 1) : QPoint(1, bar.handle().center().y());
        // Points to where values grow, which is to the left in a mirrored bar. A fifth of it is
        // 100 pixels, enough to take the handle from the middle to the end.
        const QPoint far = (isHorizontal ? QPoint(500, 0) : QPoint(0, 500)) * (isMirrored ? -1 : 1);
        sendMouse(&bar, QEvent::MouseButtonPress, held);
        // Moving to the place of the press must not make the handle jump.
        sendMouse(&bar, QEvent::MouseMove, held);
        EXPECT_NEAR(bar.value(), 150, 1);
        sendMouse(&bar, QEvent::MouseMove, held + far / 5);
        EXPECT_EQ(bar.value(), 300);
        sendMouse(&bar, QEvent::MouseButtonRelease, held);
        EXPECT_FALSE(bar.isSliderDown());
    }
}

TEST_F(NuvoScrollBarTest, MarginsComeSideBySideAndTurnWithTheBar)
{
    setTheme(
        "<style class='NuvoScrollBar'><hint name='width' value='20'/><hint name='light-width' value='8'/>"
        "<hint name='marginLeft' value='1'/><hint name='marginTop' value='2'/>"
        "<hint name='marginRight' value='3'/><hint name='marginBottom' value='4'/>"
        "<hint name='light-marginTop' value='9'/><hint name='slider-marginLeft' value='7'/></style>");
    Bar vertical;
    Bar horizontal(Qt::Horizontal);
    EXPECT_EQ(vertical.contentsMargins(), QMargins(1, 2, 3, 4));
    // The horizontal bar takes the margins turned by a quarter: its left one is the theme's top
    // one, its top one the right one, and so on.
    EXPECT_EQ(horizontal.contentsMargins(), QMargins(2, 3, 4, 1));
    EXPECT_EQ(vertical.sliderContentsMargins(), QMargins(7, 0, 5, 0));
    EXPECT_EQ(horizontal.sizeHint().height(), 20);
    // Without both buttons the bar uses the values that start with "light-": the top margin
    // becomes 9 and the width 8. Margins without such a value stay.
    for (Bar* bar : {&vertical, &horizontal}) {
        bar->setSubLineButtonVisible(false);
        bar->setAddLineButtonVisible(false);
    }
    EXPECT_EQ(vertical.contentsMargins(), QMargins(1, 9, 3, 4));
    EXPECT_EQ(horizontal.contentsMargins(), QMargins(9, 3, 4, 1));
    EXPECT_EQ(vertical.sizeHint().width(), 8);
    // Zero gives way to the theme's width. The 30 set afterwards stays even when a button returns
    // and the theme's width would be 20.
    vertical.setThickness(0);
    EXPECT_EQ(vertical.thickness(), 8);
    vertical.setThickness(30);
    vertical.setAddLineButtonVisible(true);
    EXPECT_EQ(vertical.thickness(), 30);
}

TEST_F(NuvoScrollBarTest, HandleAnswersToTheMouseAndHidesWhenToldTo)
{
    Bar bar;
    prepare(bar);
    bar.setValue(150);
    const auto colorOfHandle = [&] { return bar.grab().toImage().pixelColor(bar.handle().center()); };
    const QColor idle = colorOfHandle();
    EXPECT_NE(idle, QColor(Qt::white));
    QHoverEvent hover(QEvent::HoverMove, bar.handle().center(), {});
    // No real pointer is over the bar, so the attribute has to be set by hand along with the
    // event.
    bar.setAttribute(Qt::WA_UnderMouse);
    QApplication::sendEvent(&bar, &hover);
    EXPECT_NE(colorOfHandle(), idle);

    // With an empty range there is nothing to scroll, so the bar may vanish and show only the
    // white behind it.
    bar.setRange(0, 0);
    bar.setTransparentAsNotNeeded(true);
    bar.setSubLineButtonVisible(false);
    bar.setAddLineButtonVisible(false);
    EXPECT_EQ(colorOfHandle(), QColor(Qt::white));
    EXPECT_EQ(QAccessible::queryAccessibleInterface(&bar)->role(), QAccessible::ScrollBar);
}

class FloatingScrollBarTest : public NuvoScrollBarTest
{
protected:
    FloatingScrollBarTest()
    {
        fill(100);
        list.resize(200, 150);
        list.show();
    }
    void fill(int count)
    {
        list.clear();
        for (int row = 0; row < count; ++row)
            list.addItem("Row " + QString::number(row));
        // The list lays out new rows later, in the event loop. Until then its range is out of
        // date.
        QCoreApplication::processEvents();
    }
    // Asks for the bar on each call, as a new generator replaces it and would leave a stored
    // reference dangling.
    QScrollBar& bar() const { return *support->floatingVScrollBar(); }

    // Has to be declared before the support, which gets its address on construction.
    QListWidget list;
    NuvoFloatingScrollBarSupport* const support = new NuvoFloatingScrollBarSupport(&list);
};

TEST_F(FloatingScrollBarTest, FollowsTheAreaAndMovesIt)
{
    QScrollBar& real = *list.verticalScrollBar();
    EXPECT_EQ(list.verticalScrollBarPolicy(), Qt::ScrollBarAlwaysOff);
    EXPECT_TRUE(bar().isVisible());
    EXPECT_EQ(bar().geometry().topRight(), list.rect().topRight());
    EXPECT_EQ(bar().height(), list.height());
    EXPECT_EQ(bar().maximum(), real.maximum());
    list.scrollToBottom();
    EXPECT_EQ(bar().value(), real.maximum());
    bar().setValue(10);
    EXPECT_EQ(real.value(), 10);

    // New rows don't scroll the area.
    fill(200);
    list.scrollToBottom();
    // The list stands at its end here. The range grows with the new row, but both bars have to
    // keep their value.
    const int last = real.value();
    list.addItem("One more");
    QCoreApplication::processEvents();
    EXPECT_EQ(real.value(), last);
    EXPECT_EQ(bar().value(), last);
    fill(2);
    EXPECT_FALSE(bar().isVisible());

    list.setLayoutDirection(Qt::RightToLeft);
    fill(100);
    EXPECT_EQ(bar().geometry().left(), 0);
    // Switching the floating bar off gives the list its own bar back.
    support->setFloatingVScrollBarEnabled(false);
    EXPECT_FALSE(bar().isVisible());
    EXPECT_EQ(list.verticalScrollBarPolicy(), Qt::ScrollBarAsNeeded);
}

TEST_F(FloatingScrollBarTest, LivesOnWhenTheWidgetThatHeldItGoes)
{
    auto host = std::make_unique<QWidget>();
    host->resize(300, 100);
    host->show();
    support->setAttachWidget(host.get());
    EXPECT_EQ(bar().parentWidget(), host.get());
    EXPECT_TRUE(bar().isVisible());
    host->resize(310, 120);
    EXPECT_EQ(bar().geometry().bottomRight(), host->rect().bottomRight());
    // A widget deletes its children, so the bar has to return to the list before the host is gone.
    // Its link to the list's position has to hold as well.
    host.reset();
    ASSERT_TRUE(support->floatingVScrollBar());
    EXPECT_EQ(bar().parentWidget(), &list);
    EXPECT_TRUE(bar().isVisible());
    bar().setValue(7);
    EXPECT_EQ(list.verticalScrollBar()->value(), 7);

    // A new generator replaces the bar at once, and the new one takes over the value 7.
    support->setScrollBarGenerator([](QWidget* parent) { return new Bar(parent); });
    EXPECT_TRUE(dynamic_cast<Bar*>(&bar()));
    EXPECT_EQ(bar().value(), 7);
    // A generator may return null. Then there is no bar, so the pointer is checked instead of
    // calling bar().
    support->setScrollBarGenerator([](QWidget*) { return nullptr; });
    EXPECT_FALSE(support->floatingVScrollBar());
    delete support;
    EXPECT_EQ(list.verticalScrollBarPolicy(), Qt::ScrollBarAsNeeded);
}

} // namespace
