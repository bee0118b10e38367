/*
 * Checks interpolation between two values for a progress that may lie outside 0 to 1: whole
 * numbers run past their ends, colour channels do not.
 */
#include "ui/draw/morph/KMorphHelpFunc.h"

#include <gmock/gmock.h>

#include <limits>

TEST(KMorphHelpFuncTest, WholeNumbersTruncateTowardZeroAndExtrapolate)
{
    const struct
    {
        int from, to;
        double progress;
        // 15.5 is cut to 15. The last case spans more than an int can hold, so the difference must
        // not be computed as one.
        int result;
    } cases[] = {{10, 20, 0.55, 15},
                 {10, 20, -0.1, 9},
                 {-10, 0, 0.5, -5},
                 {std::numeric_limits<int>::min(), std::numeric_limits<int>::max(), 0.5, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(KMorphHelpFunc::interpolate(c.from, c.to, c.progress), c.result)
            << c.from << " to " << c.to;
    EXPECT_EQ(KMorphHelpFunc::interpolate(QRect(0, 0, 10, 10), QRect(10, 20, 30, 30), 0.5),
              QRect(5, 10, 20, 20));
}

TEST(KMorphHelpFuncTest, ColoursStayInTheirRange)
{
    const QColor nothing(0, 0, 0, 0);
    EXPECT_EQ(KMorphHelpFunc::interpolate(nothing, Qt::white, 0.5), QColor(127, 127, 127, 127));
    // 1.5 times 255 is held at 255.
    EXPECT_EQ(KMorphHelpFunc::interpolate(nothing, Qt::white, 1.5), QColor(255, 255, 255, 255));
    EXPECT_EQ(KMorphHelpFunc::interpolate(nothing, Qt::white, -1), nothing);
}
