/*
 * Checks how a strip of six buttons scrolls by arrows, focus and wheel, and when its arrows show.
 * Offsets start at 0 and become negative towards the end, down to getIdealOffset(). Each test
 * builds a Strip, changes its length or sends input, and then compares what can be seen. Where a
 * scroll is animated, finish() starts it and waits for its end, so that the next step doesn't
 * begin halfway.
 */
#include "ui/controls/KScrollWidget.h"

#include "support/GuiTest.h"
#include "support/Input.h"
#include "support/ShippedSkin.h"
#include "ui/controls/KScrollWidgetArrow.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QBoxLayout>
#include <QPushButton>
#include <QWheelEvent>

namespace {

constexpr int itemCount = 6;
constexpr int itemLength = 50;

// Holds six items of 50 each without gaps or margins, so the content is 300 long and item n begins
// at n * 50. The initial length of 170 leaves part of it out of sight.
class Strip
{
public:
    // Members are initialized in the order of their declaration, so the content exists by the time
    // it is passed to the scroll widget.
    Strip(KScrollWidget::DirectionType direction, bool arrowsInLayout)
        : content(new QWidget)
        , widget(direction, arrowsInLayout, nullptr, content)
    {
        const bool isVertical = direction == KScrollWidget::Vertical;
        auto* const layout =
            new QBoxLayout(isVertical ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight, content);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(0);
        for (int index = 0; index < itemCount; ++index) {
            items.push_back(new QPushButton(QString::number(index)));
            items.back()->setFixedSize(isVertical ? QSize(30, itemLength) : QSize(itemLength, 30));
            layout->addWidget(items.back());
        }
        setLength(170);
        widget.show();
        QCoreApplication::processEvents();
    }

    bool isVertical() const { return widget.directionType() == KScrollWidget::Vertical; }
    void setLength(int length) { widget.resize(isVertical() ? QSize(30, length) : QSize(length, 30)); }

    // Returns whether the item is completely visible, neither cut off nor covered by an arrow.
    bool shows(int item) const
    {
        // Maps to the scroll widget's coordinates, since items and arrows can have different
        // parents and their own positions couldn't be compared.
        const auto place = [this](const QWidget* part) {
            return QRect(part->mapTo(&widget, QPoint()), part->size());
        };
        const QRect rect = place(items[item]);
        for (const QWidget* arrow : {widget.prevArrowWidget(), widget.nextArrowWidget()}) {
            if (arrow->isVisible() && place(arrow).intersects(rect))
                return false;
        }
        return widget.rect().contains(rect);
    }
    // Gives "<", ">", "<>" or an empty string, so one comparison covers both arrows.
    std::string arrows() const
    {
        return std::string(widget.prevArrowWidget()->isVisible() ? "<" : "") +
               (widget.nextArrowWidget()->isVisible() ? ">" : "");
    }

    QWidget* const content;
    KScrollWidget widget;
    std::vector<QPushButton*> items;
};

class KScrollWidgetTest : public support::GuiTest
{
protected:
    KScrollWidgetTest() { QApplication::setStyle(new NuvoStyle); }

    // Connects before the action runs, so a scroll that ends within it is noticed too. Disconnects
    // before returning, because the lambda refers to a local variable and the strip may scroll
    // again later.
    bool finish(Strip& strip, const std::function<void()>& action)
    {
        bool isFinished = false;
        const auto connection =
            QObject::connect(&strip.widget, &KScrollWidget::scrollFinished, [&] { isFinished = true; });
        action();
        const bool result = waitFor([&] { return isFinished; });
        QObject::disconnect(connection);
        QCoreApplication::processEvents();
        return result;
    }
    // Sends a vertical turn even to horizontal strips. A positive delta leads back to the start, a
    // negative one towards the end.
    static void turnWheel(QWidget& widget, int delta)
    {
        QWheelEvent event(QPointF(5, 5), widget.mapToGlobal(QPoint(5, 5)), QPoint(), QPoint(0, delta),
                          Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(&widget, &event);
    }

    support::ShippedSkin skin;
};

TEST_F(KScrollWidgetTest, ArrowsLeadItemByItemToTheEndAndBack)
{
    const struct
    {
        KScrollWidget::DirectionType direction;
        bool arrowsInLayout;
        Qt::LayoutDirection layoutDirection;
    } cases[] = {{KScrollWidget::Horizontal, true, Qt::LeftToRight},
                 {KScrollWidget::Horizontal, false, Qt::RightToLeft},
                 {KScrollWidget::Vertical, false, Qt::LeftToRight}};
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.direction << c.arrowsInLayout << c.layoutDirection);
        QApplication::setLayoutDirection(c.layoutDirection);
        Strip strip(c.direction, c.arrowsInLayout);
        EXPECT_EQ(strip.arrows(), ">");
        EXPECT_TRUE(strip.shows(0));
        // Items 0 to 2 take 150 of the 170, while item 3 reaches from 150 to 200 and can't be
        // completely visible yet.
        int firstHidden = 3;
        while (strip.widget.contentOffset() > strip.widget.getIdealOffset()) {
            ASSERT_TRUE(finish(strip, [&] { strip.widget.nextArrowWidget()->click(); }));
            EXPECT_TRUE(strip.shows(firstHidden)) << firstHidden;
            // Skips what this click has brought into sight, so the next click has to show the
            // first item that is still hidden. One click may reveal several.
            while (firstHidden < itemCount && strip.shows(firstHidden))
                ++firstHidden;
        }
        EXPECT_EQ(firstHidden, itemCount);
        EXPECT_EQ(strip.arrows(), "<");
        while (strip.widget.contentOffset() < 0)
            ASSERT_TRUE(finish(strip, [&] { strip.widget.prevArrowWidget()->click(); }));
        EXPECT_EQ(strip.arrows(), ">");
        EXPECT_TRUE(strip.shows(0));
    }
}

TEST_F(KScrollWidgetTest, ArrowsShowAsSoonAsTheContentIsLongerThanTheStrip)
{
    for (const bool arrowsInLayout : {false, true}) {
        Strip strip(KScrollWidget::Horizontal, arrowsInLayout);
        // The limit is tested on both sides: 300 fits exactly and needs no arrow, 299 is one short
        // and does. The last two go from ample room to very little.
        const struct
        {
            int length;
            const char* arrows;
        } cases[] = {{300, ""}, {299, ">"}, {400, ""}, {100, ">"}};
        for (const auto& c : cases) {
            strip.setLength(c.length);
            EXPECT_TRUE(waitFor([&] { return strip.arrows() == c.arrows; })) << c.length;
        }
        // Offsets beyond either end are limited to that end. The strip is then at its end when it
        // grows to 400, so it has to move back to 0 to avoid a gap.
        strip.widget.setContentOffset(10);
        EXPECT_EQ(strip.widget.contentOffset(), 0);
        strip.widget.setContentOffset(-10000);
        EXPECT_EQ(strip.widget.contentOffset(), strip.widget.getIdealOffset());
        strip.setLength(400);
        EXPECT_TRUE(waitFor([&] { return strip.widget.contentOffset() == 0 && strip.shows(5); }));
        // Leaves one item of 50, which fits into 60, so hidden items mustn't count towards the
        // length.
        for (int item = 1; item < itemCount; ++item)
            strip.items[item]->hide();
        strip.setLength(60);
        EXPECT_TRUE(waitFor([&] { return strip.arrows().empty(); }));
    }
}

TEST_F(KScrollWidgetTest, FocusBringsItsItemIntoSight)
{
    for (const bool arrowsInLayout : {false, true}) {
        Strip strip(KScrollWidget::Horizontal, arrowsInLayout);
        strip.widget.activateWindow();
        ASSERT_TRUE(waitFor([&] { return strip.widget.isActiveWindow(); }));
        // Starts from a known item, so each Tab leads to the next one and the loop back needs no
        // focus of its own to begin with.
        strip.items[0]->setFocus();
        for (int item = 1; item < itemCount; ++item) {
            support::press(QApplication::focusWidget(), Qt::Key_Tab);
            ASSERT_TRUE(strip.items[item]->hasFocus());
            EXPECT_TRUE(waitFor([&] { return strip.shows(item); })) << item;
        }
        for (int item = itemCount - 2; item >= 0; --item) {
            support::press(QApplication::focusWidget(), Qt::Key_Backtab);
            EXPECT_TRUE(waitFor([&] { return strip.shows(item); })) << item;
        }
    }
}

TEST_F(KScrollWidgetTest, WheelScrollsUnlessItIsIgnored)
{
    Strip strip(KScrollWidget::Horizontal, false);
    std::vector<bool> requests;
    QObject::connect(&strip.widget, &KScrollWidget::wheelScrollRequest,
                     [&](bool forward) { requests.push_back(forward); });
    // The strip is at its start already, so turning back neither scrolls nor emits a request.
    turnWheel(strip.widget, 120);
    EXPECT_TRUE(requests.empty());
    // Quick turns of the wheel add up.
    ASSERT_TRUE(finish(strip, [&] {
        turnWheel(strip.widget, -60);
        turnWheel(strip.widget, -30);
    }));
    EXPECT_EQ(strip.widget.contentOffset(), -90);
    // An ignored turn leaves the offset alone but still emits the request, so a host can act on
    // it. The three entries are the two turns forward and this one back.
    strip.widget.ignoreWheelEvent(true);
    turnWheel(strip.widget, 120);
    EXPECT_EQ(strip.widget.contentOffset(), -90);
    EXPECT_EQ(requests, std::vector<bool>({true, true, false}));
}

} // namespace
