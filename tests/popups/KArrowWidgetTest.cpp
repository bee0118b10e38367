#include "ui/popups/KArrowWidget.h"

#include "support/GuiTest.h"
#include "support/Input.h"

#include <QLabel>
#include <QLayout>

namespace {

class Bubble : public KArrowWidget
{
public:
    using KArrowWidget::KArrowWidget;

    QPolygon arrow() const
    {
        QPolygon polygon;
        QRect rect;
        getDrawPath(polygon, rect);
        return polygon;
    }
    QRect body() const
    {
        QPolygon polygon;
        QRect rect;
        getDrawPath(polygon, rect);
        return rect;
    }
};

class KArrowWidgetTest : public support::GuiTest
{};

TEST_F(KArrowWidgetTest, CarriesItsArrowOnEveryEdge)
{
    const struct
    {
        KArrowWidget::ArrowDirection direction;
        QRect body;
        QPolygon arrow;
        QMargins margins;
    } cases[] = {
        {Bubble::ArrowUp, {15, 23, 170, 62}, QPolygon({{40, 23}, {45, 15}, {50, 23}}), {15, 23, 15, 15}},
        {Bubble::ArrowLeft, {23, 15, 162, 70}, QPolygon({{23, 40}, {15, 45}, {23, 50}}), {23, 15, 15, 15}},
        {Bubble::ArrowRight,
         {15, 15, 162, 70},
         QPolygon({{177, 40}, {185, 45}, {177, 50}}),
         {15, 15, 23, 15}},
        {Bubble::ArrowDown, {15, 15, 170, 62}, QPolygon({{40, 77}, {45, 85}, {50, 77}}), {15, 15, 15, 23}},
    };
    Bubble bubble;
    bubble.setCenterWidget(new QLabel("Text"));
    bubble.resize(200, 100);
    for (const auto& c : cases) {
        bubble.setArrowDirection(c.direction);
        EXPECT_EQ(bubble.body(), c.body) << c.direction;
        EXPECT_EQ(bubble.arrow(), c.arrow) << c.direction;
        EXPECT_EQ(bubble.layout()->contentsMargins(), c.margins) << c.direction;
    }
}

TEST_F(KArrowWidgetTest, APressInsideHidesItToo)
{
    Bubble bubble;
    bubble.setCenterWidget(new QLabel("Text"));
    bubble.show();
    support::sendMouse(&bubble, QEvent::MouseButtonPress, bubble.rect().center());
    EXPECT_FALSE(bubble.isVisible());
}

TEST_F(KArrowWidgetTest, ShowsWithoutItsShadowToo)
{
    Bubble bubble;
    bubble.setGraphicsEffect(nullptr);
    bubble.show();
    EXPECT_TRUE(bubble.isVisible());
}

} // namespace
