#include "ui/draw/KDrawHelperPath.h"

#include <gmock/gmock.h>

TEST(KDrawHelperPathTest, RoundsOnlyTheFlaggedCorners)
{
    const QRect rect(10, 10, 20, 20);
    const QPointF corners[] = {{10.5, 10.5}, {29.5, 10.5}, {10.5, 29.5}, {29.5, 29.5}};
    for (int flags = 0; flags < 16; ++flags) {
        for (const QPainterPath& path :
             {KDrawHelper::getBoundPath(rect, 8, flags), KDrawHelper::getBoundPath2(rect, flags)}) {
            EXPECT_EQ(path.boundingRect(), QRectF(rect));
            for (int corner = 0; corner < 4; ++corner)
                EXPECT_EQ(path.contains(corners[corner]), !(flags & 1 << corner))
                    << flags << " at " << corner;
        }
    }
}

TEST(KDrawHelperPathTest, FullRadiusIsACircle)
{
    const QPainterPath path = KDrawHelper::getBoundPath(QRect(0, 0, 10, 10), 5, 15);
    for (int degrees = 0; degrees < 360; degrees += 15) {
        const QLineF ray = QLineF::fromPolar(1, degrees);
        EXPECT_TRUE(path.contains(QPointF(5, 5) + ray.p2() * 4.95)) << degrees;
        EXPECT_FALSE(path.contains(QPointF(5, 5) + ray.p2() * 5.05)) << degrees;
    }
}

TEST(KDrawHelperPathTest, FilletLiesOutsideTheCorner)
{
    const QRect rect(0, 0, 20, 20);
    const struct
    {
        Qt::Corner corner;
        QRectF bounds;
    } cases[] = {{Qt::TopLeftCorner, QRectF(-4, 0, 4, 4)},
                 {Qt::TopRightCorner, QRectF(20, 0, 4, 4)},
                 {Qt::BottomLeftCorner, QRectF(-4, 16, 4, 4)},
                 {Qt::BottomRightCorner, QRectF(20, 16, 4, 4)}};
    for (const auto& c : cases)
        EXPECT_EQ(KDrawHelper::getOutterCornerArcPath(rect, 4, c.corner).boundingRect(), c.bounds)
            << c.corner;
    EXPECT_TRUE(KDrawHelper::getOutterCornerArcPath(rect, 0, Qt::TopLeftCorner).isEmpty());
    EXPECT_TRUE(KDrawHelper::getOutterCornerArcPath(QRect(), 4, Qt::TopLeftCorner).isEmpty());
}
