/*
 * Checks how shadow arguments are completed. Values set by the caller come first, then hints and
 * colours of the theme class, then fixed defaults. Copying an argument object completes it in the
 * same way, and a preset also works out the rectangle that the blurred shadow needs.
 */
#include "ui/draw/KDrawHelperArguments.h"

#include "support/ThemedTest.h"

#include <QEasingCurve>

using namespace KDrawHelper;

class KDrawHelperArgumentsTest : public support::ThemedTest
{};

TEST_F(KDrawHelperArgumentsTest, FillsMissingShadowValuesFromThemeAndDefaults)
{
    KDrawShadowArgs shadow(QString("Unknown"));
    EXPECT_EQ(shadow.radius, 12);
    EXPECT_EQ(shadow.blurRadius, 12);
    EXPECT_EQ(shadow.spreadRadius, 0);
    EXPECT_EQ(shadow.curve, int(QEasingCurve::OutCubic));
    EXPECT_EQ(shadow.renderHints, int(QPainter::Antialiasing));
    EXPECT_EQ(shadow.color, QColor(0, 0, 0, 26));

    setTheme(
        "<style class='Card'><hint name='borderRadius' value='8'/><hint name='shadow_OffsetY' value='3'/>"
        "<color name='shadow' value='#ff0000'/></style>");
    // Radius and colour are set before initFrom() and survive it. The blur radius was left open
    // and takes the theme's borderRadius of 8, not the caller's 4.
    KDrawShadowArgs card;
    card.radius = 4;
    card.color = Qt::blue;
    card.initFrom("Card");
    EXPECT_EQ(card.radius, 4);
    EXPECT_EQ(card.blurRadius, 8);
    EXPECT_EQ(card.offsetY, 3);
    EXPECT_EQ(card.color, QColor(Qt::blue));
}

TEST_F(KDrawHelperArgumentsTest, CopyOfAShadowIsComplete)
{
    setTheme("<style class='Card'><hint name='shadow-spread-radius' value='5'/></style>");
    KDrawShadowArgs source;
    source.themeClass = "Card";
    // The source was never initialised; the copy looks up its theme class and finds 5. A value set
    // in the source wins over that.
    EXPECT_EQ(KDrawShadowArgs(source).spreadRadius, 5);
    source.spreadRadius = 3;
    EXPECT_EQ(KDrawShadowArgs(source).spreadRadius, 3);
}

TEST_F(KDrawHelperArgumentsTest, PresetShadowNeedsRoomAroundItsBox)
{
    setTheme("<style class='KShadowPreset-box-small'><hint name='shadowRadius' value='6'/>"
             "<hint name='borderRadius' value='4'/><hint name='shadow-opacity' value='128'/>"
             "<color name='shadow' value='#000000'/></style>");
    KDrawShadowArgs shadow;
    shadow.offsetY = 2;
    ASSERT_TRUE(getPresetShadowArgs(PresetShadowBoxSmall, QRect(10, 10, 100, 50), shadow));
    EXPECT_EQ(shadow.blurRadius, 8);
    // The box spans 10 to 109 and 10 to 59. Growing it by the blur of 8 and moving it down by the
    // offset of 2 gives 2 to 117 and 4 to 69.
    EXPECT_EQ(shadow.rect, QRect(QPoint(2, 4), QPoint(117, 69)));
    EXPECT_EQ(shadow.color.alpha(), 128);
    EXPECT_EQ(shadow.radius, 4);
    EXPECT_FALSE(getPresetShadowArgs(PresetShadowType(1), QRect(), shadow));
}
