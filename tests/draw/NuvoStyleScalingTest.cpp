/*
 * Checks how NuvoStyle turns design pixels into screen pixels at a chosen DPI, how it pads text to
 * a line height, and how it prepares a popup. The DPI comes from an environment variable that Qt
 * reads when the application starts, so the fixtures set it through their first base class.
 * Expected factors rest on 96 DPI being 1.
 */
#include <QGraphicsDropShadowEffect>
#include <QScreen>

#include "support/GuiTest.h"
#include "ui/draw/KDrawHelperText.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/draw/style/NuvoStyleForCEF.h"

namespace {

// Each test is a process of its own, so the screen's DPI can be set before its application starts.
struct ScaledScreen
{
    explicit ScaledScreen(const char* dpi) { qputenv("QT_FONT_DPI", dpi); }
};

// Bases are constructed in the order listed, so ScaledScreen has to stay ahead of support::GuiTest
// for the variable to be set in time.
class NuvoStyleScalingTest : public ScaledScreen, public support::GuiTest
{
protected:
    NuvoStyleScalingTest()
        : ScaledScreen("144")
    {}
};

TEST_F(NuvoStyleScalingTest, ScalesByComponentAndTruncates)
{
    EXPECT_DOUBLE_EQ(NuvoStyle::dpi(), 1.5);
    // At 144 / 96 = 1.5, position 1 becomes 1.5 and is cut to 1, and width 3 becomes 4.5 and is
    // cut to 4.
    EXPECT_EQ(NuvoStyle::dpiScaledRect(QRect(1, 1, 3, 3)), QRect(1, 1, 4, 4));
    EXPECT_EQ(NuvoStyle::dpiScaledRect(QPoint(1, 1), QPoint(3, 3)), QRect(QPoint(1, 1), QPoint(4, 4)));
    EXPECT_EQ(NuvoStyle::dpiScaledSize(QSize(-1, -1)), QSize(-1, -1));
    EXPECT_EQ(NuvoStyle::dpiScaledMargins(1, 2, 3, 5), QMargins(1, 3, 4, 7));
    EXPECT_EQ(NuvoStyleForCEF::dpiScaledRect(QRect(1, 1, 3, 3)), QRect(1, 1, 4, 4));
}

TEST_F(NuvoStyleScalingTest, FontFactorsIgnoreTheScreenUntilTheHostSetsOne)
{
    EXPECT_DOUBLE_EQ(NuvoStyle::uiFontDpiScaled(10), 10);
    NuvoStyle::setUIFontScaleFactor(1.25);
    EXPECT_EQ(NuvoStyle::uiFontScaledSize(QSize(3, 4)), QSize(3, 5));
    EXPECT_EQ(NuvoStyle::uiFontScaledSize(QSizeF(3, 4)), QSizeF(3.75, 5));
    // 8 * 1.25 * 1.5 = 15: once the host has set its factor, the screen's factor counts too.
    EXPECT_DOUBLE_EQ(NuvoStyle::uiFontDpiScaled(8), 15);
}

TEST_F(NuvoStyleScalingTest, ShrinksHeightsOnALowScreen)
{
    const int screenHeight = QApplication::primaryScreen()->geometry().height();
    ASSERT_LT(screenHeight, 1080);
    EXPECT_EQ(NuvoStyle::screenHeightScaled(100), 150 * screenHeight / 1080);
}

class FractionalPixelsTest : public ScaledScreen, public support::GuiTest
{
protected:
    FractionalPixelsTest()
        : ScaledScreen("120")
    {}
};

TEST_F(FractionalPixelsTest, TheUsualTextSizeKeepsItsLineHeight)
{
    QFont font;
    // 120 DPI is a factor of 1.25, so 14 becomes 17.5 and the cast makes it 17.
    font.setPixelSize(int(NuvoStyle::dpiScaled(14)));
    EXPECT_EQ(KDrawHelper::getDesignTextLineHeight(font), 27);
}

TEST(NuvoStyleTextMarginsTest, TextAndMarginsFillAnEvenHeight)
{
    // Text and margins add up to an even height: 14 + 3 + 3 = 20, even for a line height of 19. An
    // odd remainder goes below, so 15 in 20 gets 2 and 3, and 21 in 20 grows to 22.
    const struct
    {
        int textHeight, lineHeight, top, bottom;
    } cases[] = {{14, 20, 3, 3}, {15, 20, 2, 3}, {21, 20, 0, 1},
                 {14, 19, 3, 3}, {20, 20, 0, 0}, {22, 20, 0, 0}};
    for (const auto& c : cases)
        EXPECT_EQ(NuvoStyle::calcTextMargins(c.textHeight, c.lineHeight, false),
                  QMargins(0, c.top, 0, c.bottom))
            << c.textHeight << " in " << c.lineHeight;
}

TEST_F(NuvoStyleScalingTest, StylizedPopupIsFramelessAndMayHaveAShadow)
{
    NuvoStyle style;
    QWidget plain;
    NuvoStyle::stylizePopup(&plain, &style);
    EXPECT_EQ(plain.windowFlags(), Qt::Popup | Qt::FramelessWindowHint | Qt::NoDropShadowWindowHint);
    EXPECT_TRUE(plain.testAttribute(Qt::WA_TranslucentBackground));
    EXPECT_EQ(plain.graphicsEffect(), nullptr);

    QWidget shadowed;
    // The given window type replaces Popup, and the platform's own drop shadow stays off because
    // the effect supplies one.
    NuvoStyle::stylizePopup(&shadowed, &style, true, 12, -1, Qt::ToolTip, QPoint(0, 2));
    EXPECT_EQ(shadowed.windowType(), Qt::ToolTip);
    EXPECT_TRUE(shadowed.windowFlags() & Qt::NoDropShadowWindowHint);
    auto* effect = qobject_cast<QGraphicsDropShadowEffect*>(shadowed.graphicsEffect());
    ASSERT_NE(effect, nullptr);
    EXPECT_EQ(effect->blurRadius(), 12);
    EXPECT_EQ(effect->color(), QColor(0, 0, 0, 80));
}

} // namespace
