#include "ui/draw/kuiopt.h"

#include <gmock/gmock.h>

TEST(KuioptTest, CentresAlsoWhatIsTooLarge)
{
    EXPECT_EQ(kuiopt::calcCenterRect(QRect(0, 0, 10, 10), QSize(3, 3)), QRect(3, 3, 3, 3));
    EXPECT_EQ(kuiopt::calcCenterRect(QRect(0, 0, 10, 10), QSize(15, 15)), QRect(-2, -2, 15, 15));
    EXPECT_EQ(kuiopt::calcHCenterRect(QRect(2, 5, 10, 10), 4), QRect(5, 5, 4, 10));
    EXPECT_EQ(kuiopt::calcVCenterRect(QRect(2, 5, 10, 10), 4), QRect(2, 8, 10, 4));
    EXPECT_EQ(kuiopt::calcRectFromCenter(QPointF(0, 0), -2, 3), QRectF(-2, -3, 4, 6));
    EXPECT_EQ(kuiopt::calcRectFromCenter(QPoint(1, 1), 2, 3), QRect(-1, -2, 4, 6));
}

TEST(KuioptTest, AlignsASizeInARectangle)
{
    const QRect rect(10, 20, 100, 50);
    const QSize size(20, 10);
    const struct
    {
        Qt::Alignment alignment;
        QRect result;
    } cases[] = {{Qt::AlignRight | Qt::AlignBottom, QRect(90, 60, 20, 10)},
                 {Qt::AlignCenter, QRect(50, 40, 20, 10)},
                 {Qt::AlignLeft | Qt::AlignRight, QRect(10, 20, 20, 50)},
                 {Qt::AlignTop | Qt::AlignVCenter, QRect(10, 20, 100, 10)},
                 {Qt::Alignment(), rect}};
    for (const auto& c : cases) {
        EXPECT_EQ(kuiopt::calcSubRect(rect, size, c.alignment), c.result) << int(c.alignment);
        EXPECT_EQ(kuiopt::calcSubRect(QRectF(rect), QSizeF(size), c.alignment), QRectF(c.result))
            << int(c.alignment);
    }
    EXPECT_EQ(kuiopt::calcSubRect(QRectF(0, 0, 101, 51), QSizeF(20, 10), Qt::AlignCenter),
              QRectF(40.5, 20, 20, 10));
}

TEST(KuioptTest, CutsStripsOffEachSide)
{
    QRect rest(0, 0, 100, 20);
    EXPECT_EQ(kuiopt::cutRectLeft(rest, 30), QRect(0, 0, 30, 20));
    EXPECT_EQ(kuiopt::cutRectRight(rest, 10), QRect(90, 0, 10, 20));
    EXPECT_EQ(kuiopt::cutRectTop(rest, 5), QRect(30, 0, 60, 5));
    EXPECT_EQ(kuiopt::cutRectBottom(rest, QSize(10, 6)), QRect(55, 14, 10, 6));
    EXPECT_EQ(rest, QRect(30, 5, 60, 9));
}

TEST(KuioptTest, SizesGrowByMargins)
{
    using namespace kuiopt;
    QSize size(10, 10);
    EXPECT_EQ(size + QMargins(1, 2, 3, 4), QSize(14, 16));
    EXPECT_EQ(size -= QMargins(1, 2, 3, 4), QSize(6, 4));
    EXPECT_EQ(size, QSize(6, 4));
}

TEST(KuioptTest, NativeRectanglesAreWrittenInclusiveAndReadExclusive)
{
    const kuiopt::RECT native = kuiopt::QRect2RECT(QRect(10, 10, 5, 5));
    EXPECT_EQ(native.right, 14);
    EXPECT_EQ(native.bottom, 14);
    EXPECT_EQ(kuiopt::RECT2QRect(native), QRect(10, 10, 4, 4));
}
