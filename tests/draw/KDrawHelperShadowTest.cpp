#include "ui/draw/KDrawHelperShadow.h"
#include "ui/draw/KDrawHelperBlurredShadow.h"

#include "support/ThemedTest.h"

using namespace KDrawHelper;

class KDrawHelperShadowTest : public support::ThemedTest
{
protected:
    static KDrawShadowArgs shadow(const QRect& rect, int radius, int blur)
    {
        KDrawShadowArgs args;
        args.rect = rect;
        args.radius = radius;
        args.blurRadius = blur;
        args.color = QColor(0, 0, 0, 200);
        return args;
    }
    QImage draw(const KDrawShadowArgs& args)
    {
        return painted({80, 80}, 1, [&](QPainter* painter) { drawShadowBorder(painter, args); });
    }
};

TEST_F(KDrawHelperShadowTest, FadesEvenlyOutwardsOnEverySide)
{
    for (const QRect& rect : {QRect(10, 10, 60, 60), QRect(10, 10, 31, 60), QRect(10, 10, 30, 30)}) {
        const QImage image = draw(shadow(rect, 4, 12));
        const auto alpha = [&](int x, int y) { return image.pixelColor(x, y).alpha(); };
        const QPoint center = rect.center();
        EXPECT_GT(alpha(center.x(), center.y()), 150);
        for (int x = rect.left(); x < center.x(); ++x)
            EXPECT_LE(alpha(x, center.y()), alpha(x + 1, center.y())) << x;
        for (int step = 0; step < 15; ++step) {
            EXPECT_NEAR(alpha(rect.left() + step, center.y()), alpha(rect.right() - step, center.y()), 2);
            EXPECT_NEAR(alpha(center.x(), rect.top() + step), alpha(center.x(), rect.bottom() - step), 2);
            EXPECT_NEAR(alpha(rect.left() + step, rect.top() + step),
                        alpha(rect.right() - step, rect.bottom() - step), 2);
        }
        EXPECT_EQ(alpha(rect.left(), rect.top()), 0);
        EXPECT_EQ(alpha(rect.left() - 1, center.y()), 0);
        EXPECT_EQ(alpha(rect.right() + 1, center.y()), 0);
    }
}

TEST_F(KDrawHelperShadowTest, WithoutBlurItIsASolidShapeAtItsOffset)
{
    KDrawShadowArgs args = shadow({10, 10, 20, 20}, 0, 0);
    args.offsetX = 3;
    const QImage image = draw(args);
    EXPECT_EQ(image.pixelColor(12, 20).alpha(), 0);
    EXPECT_EQ(image.pixelColor(13, 20).alpha(), 200);
    EXPECT_EQ(image.pixelColor(32, 20).alpha(), 200);
}

TEST_F(KDrawHelperShadowTest, MarginsLeaveRoomForBlurSpreadAndOffset)
{
    KDrawShadowArgs args = shadow({}, 0, 10);
    args.spreadRadius = 2;
    args.offsetX = 0;
    args.offsetY = 4;
    EXPECT_EQ(contentsMarginsOfShadow(args), QMargins(12, 8, 12, 16));
    args.shadowMargins = QMargins(1, 2, 3, 4);
    EXPECT_EQ(contentsMarginsOfShadow(args), QMargins(1, 2, 3, 4));
}

TEST_F(KDrawHelperShadowTest, ListItemsShowTheirState)
{
    setTheme("<style class='Item'><color name='background-hover' value='#ff0000'/>"
             "<color name='background-focus' value='#0000ff'/><color name='shadow-color' value='#000000'/>"
             "<hint name='shadow-blur' value='6'/></style>");
    const auto item = [this](State state) {
        return painted({60, 60}, 1, [&](QPainter* painter) {
            drawListItemBackground(painter, "Item", {10, 10, 40, 40}, state, 4);
        });
    };
    EXPECT_EQ(item(StateHover).pixelColor(30, 30), QColor(Qt::red));
    EXPECT_EQ(item(StateNormal).pixelColor(30, 30).alpha(), 0);
    const QImage focused = item(StateFocus);
    EXPECT_EQ(focused.pixelColor(10, 30), QColor(Qt::blue));
    EXPECT_GT(focused.pixelColor(9, 30).alpha(), 0);
    EXPECT_EQ(focused.pixelColor(30, 30).alpha(), 0);
}

TEST_F(KDrawHelperShadowTest, BlurredShadowFollowsTheShape)
{
    setTheme("<style class='Card'><color name='shadow' value='#ff0000'/><hint name='shadow-Blur' value='6'/>"
             "<hint name='shadow-Y' value='5'/></style>");
    for (int ratio : {1, 2}) {
        const QImage image = painted({80, 80}, ratio, [&](QPainter* painter) {
            drawShadowPixmap(painter, "Card", {0, 0, 80, 80},
                             [](QPainter* shape) { shape->fillRect(30, 30, 20, 20, Qt::blue); });
        });
        EXPECT_EQ(image.pixelColor(30 * ratio, 30 * ratio), QColor(Qt::blue));
        EXPECT_EQ(image.pixelColor(50 * ratio - 1, 50 * ratio - 1), QColor(Qt::blue));
        const QColor below = image.pixelColor(40 * ratio, 53 * ratio);
        EXPECT_GT(below.alpha(), 60);
        EXPECT_GT(below.red(), 250);
        EXPECT_LT(image.pixelColor(40 * ratio, 27 * ratio).alpha(), below.alpha());
        EXPECT_EQ(image.pixelColor(2, 2).alpha(), 0);
    }
}

TEST_F(KDrawHelperShadowTest, DropShadowHandsOutPiecesOfItself)
{
    ShadowCutOff corner{{0, 0, 10, 10}, {}};
    ShadowCutOff outside{{70, 70, 20, 20}, {}};
    const QVector<ShadowCutOff*> pieces = {&corner, &outside};
    const QImage image = painted({80, 80}, 1, [&](QPainter* painter) {
        drawDropShadowPixmap(painter, {0, 0, 80, 80}, {20, 20, 40, 40}, 6, 10, Qt::black, QColor(), {}, {},
                             &pieces);
    });
    EXPECT_EQ(corner.image, image.copy(corner.rect));
    EXPECT_EQ(outside.image.size(), QSize(20, 20));
    EXPECT_EQ(outside.image.pixelColor(15, 15).alpha(), 0);
    EXPECT_GE(image.pixelColor(40, 40).alpha(), 250);
}

TEST_F(KDrawHelperShadowTest, RawShadowStaysInItsExtent)
{
    const QImage image = painted({80, 80}, 1, [&](QPainter* painter) {
        drawRawBlurShadow(painter, {20, 20, 40, 40}, 4, Qt::red, 8, 50, 0, 3);
    });
    EXPECT_GT(image.pixelColor(40, 62).alpha(), 0);
    EXPECT_EQ(image.pixelColor(40, 14).alpha(), 0);
    EXPECT_EQ(image.pixelColor(40, 71).alpha(), 0);
    EXPECT_EQ(image.pixelColor(40, 43).red(), 255);
}

TEST_F(KDrawHelperShadowTest, ThemedBlurLeavesThePainterAsItWas)
{
    setTheme("<style class='Card'><hint name='shadowRadius' value='4'/></style>");
    const QImage image = painted({80, 80}, 1, [&](QPainter* painter) {
        drawShadowBlur(painter, "Card", {10, 10, 60, 60}, {8, 8, 12, 8});
        EXPECT_FALSE(painter->testRenderHint(QPainter::Antialiasing));
    });
    EXPECT_GE(image.pixelColor(40, 40).alpha(), 250);
    EXPECT_GT(image.pixelColor(15, 40).alpha(), 0);
    EXPECT_EQ(image.pixelColor(4, 40).alpha(), 0);
}
