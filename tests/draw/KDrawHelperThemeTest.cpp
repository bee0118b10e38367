/*
 * Checks how colours, fonts, sizes, brushes, palettes and images are read from a theme through the
 * skin that is current. The fixture fixes the screen's scale and the product's settings before the
 * application starts; the tests then load a small style text with setTheme and compare what the
 * KDrawHelper getters return. Where a getter scales, the expected number is the theme's number
 * times 1.5 with the fraction cut off. The other cases pin what comes back when the theme has no
 * matching entry.
 */
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/KDrawHelperColorStrings.h"

#include "support/ProductFile.h"
#include "support/ThemedTest.h"

#include <QPushButton>

namespace {

// Sets what must be set before the application starts.
struct Surroundings
{
    // Runs before the constructor of ThemedTest because Surroundings is the first base of the
    // fixture; with the bases swapped, the values would be set too late.
    Surroundings()
    {
        // 144 dots per inch over the usual 96 give the scale of 1.5 on which the expected sizes
        // rest.
        qputenv("QT_FONT_DPI", "144");
        support::writeProductFile("[Support]\nVuviZiQAppFont=true\n");
    }
};

// Tests on a screen with a scale of 1.5.
class KDrawHelperThemeTest : public Surroundings, public support::ThemedTest
{
protected:
    // Saves a plain red picture in the test's folder, where the href of an image in a theme finds
    // it by its bare file name.
    void writeImage(const QString& name, const QSize& size) const
    {
        QImage image(size, QImage::Format_RGB32);
        image.fill(Qt::red);
        // A failed ASSERT leaves this helper but not the test that called it.
        ASSERT_TRUE(image.save(folder.filePath(name)));
    }
};

} // namespace

TEST_F(KDrawHelperThemeTest, TheFirstSkinAnswersUntilItDies)
{
    EXPECT_EQ(KDrawHelper::currentSkin(), &skin);
    {
        // Creating a second skin does not make it current; that takes a scope. The scope is
        // declared after the skin, so it ends, and gives back the earlier skin, before the second
        // one dies.
        NuvoSkin second;
        EXPECT_EQ(KDrawHelper::currentSkin(), &skin);
        const KDrawHelper::UpdateDrawHlpSkinScope outer(&second);
        {
            // A null skin is a valid scope: the getters then return the caller's default, and
            // margins come back without the factor of 1.5.
            const KDrawHelper::UpdateDrawHlpSkinScope inner(nullptr);
            EXPECT_EQ(KDrawHelper::currentSkin(), nullptr);
            EXPECT_EQ(KDrawHelper::getColorFromTheme("common", "text", Qt::red), QColor(Qt::red));
            EXPECT_EQ(KDrawHelper::getMarginsFromTheme("c", {1, 2, 3, 4}), QMargins(1, 2, 3, 4))
                << "not scaled";
            EXPECT_EQ(KDrawHelper::findObjectThemeClassName(&second, "", "-Clean"), "QObject-Clean");
        }
        EXPECT_EQ(KDrawHelper::currentSkin(), &second);
    }
    EXPECT_EQ(KDrawHelper::currentSkin(), &skin);
}

TEST_F(KDrawHelperThemeTest, AFontWithoutASizeIsScaledOnce)
{
    // The font of class c has no size, so it takes 21 pixels, which is 14 times 1.5. Scaling that
    // result again would give about 31.
    setTheme("<style class='QApplication'><font name='text' pixelSize='14'/></style>"
             "<style class='c'><font name='text' bold='true'/></style>");
    QFont font = QApplication::font();
    font.setPixelSize(21);
    QApplication::setFont(font);
    EXPECT_EQ(KDrawHelper::getFontFromTheme("c", "text", QFont()).pixelSize(), 21);
    // Asking for the QApplication class itself, with no size in its font either, must still end
    // and keep the bold flag.
    setTheme("<style class='QApplication'><font name='text' bold='true'/></style>");
    EXPECT_TRUE(KDrawHelper::getFontFromTheme("QApplication", "text", QFont()).bold());
}

TEST_F(KDrawHelperThemeTest, SizesAreScaledToTheScreen)
{
    setTheme(R"(<style class="c"><hint name="marginLeft" value="4"/><hint name="iconwidth-hover" value="5"/>
            <hint name="iconheight-hover" value="7"/><hint name="width" value="5"/></style>)");
    // The left margin is 4 times 1.5. The other three have no hint, so the default of 2 is used
    // and scaled to 3 as well.
    EXPECT_EQ(KDrawHelper::getMarginsFromTheme("c", {2, 2, 2, 2}), QMargins(6, 3, 3, 3));
    EXPECT_EQ(KDrawHelper::getMarginsFromTheme("c", {2, 2, 2, 2}, false), QMargins(4, 2, 2, 2));
    // The hint names are built as prefix, width or height, then suffix: iconwidth-hover is 5,
    // scaled 7.5, cut to 7, and iconheight-hover is 7, scaled 10.5, cut to 10.
    EXPECT_EQ(KDrawHelper::getSizeFromTheme("c", {1, 1}, true, "icon", "-hover"), QSize(7, 10));
    EXPECT_EQ(KDrawHelper::getSizeFromTheme("c", {1, 1}), QSize(1, 1)) << "half a size is none";
}

TEST_F(KDrawHelperThemeTest, FontsFollowTheScreenAndTheUsersFontSize)
{
    setTheme(
        R"(<style class="c"><font name="pixels" pixelSize="11"/><font name="points" pointSize="10"/></style>)");
    skin.setFontScalingFactor(1.2);
    // The screen's scale is applied and cut first, 11 times 1.5 to 16, and then the user's factor,
    // 19.2 to 19.
    EXPECT_EQ(KDrawHelper::getFontFromTheme("c", "pixels", QFont()).pixelSize(), 19) << "16 times 1.2";
    EXPECT_EQ(KDrawHelper::getFontFromTheme("c", "pixels", QFont(), false, false).pixelSize(), 11);
    // Point sizes already follow the screen's resolution, so just the user's factor applies: 10
    // times 1.2.
    EXPECT_DOUBLE_EQ(KDrawHelper::getFontFromTheme("c", "points", QFont()).pointSizeF(), 12);
    bool found = false;
    EXPECT_EQ(KDrawHelper::getFontFromThemeWithDpi("c", "pixels", QFont(), &found).pixelSize(), 16);
    EXPECT_TRUE(found);
    // An unknown font returns the default untouched, so a caller can pass invalidFont() and
    // recognise that nothing was found.
    EXPECT_EQ(KDrawHelper::getFontFromTheme("c", "none", KDrawHelper::invalidFont()),
              KDrawHelper::invalidFont());
}

TEST_F(KDrawHelperThemeTest, TheProductCanReplaceTheSkinsFont)
{
    // With the switch in the product file on, this family name is answered with the application's
    // font; the other name below passes through unchanged.
    EXPECT_EQ(KDrawHelper::getSystemMatchFont("Microsoft YaHei"), QApplication::font().family());
    EXPECT_EQ(KDrawHelper::getSystemMatchFont("Courier"), "Courier");
}

TEST_F(KDrawHelperThemeTest, BrushesAndPalettesTakeWhatTheThemeHas)
{
    setTheme(
        R"(<style class="c"><color name="background" value="#111111"/><color name="background-hover" value="#222222"/>
            <linearGradient name="fill" end="1"><color position="0" value="#ff0000"/></linearGradient></style>)");
    QBrush brush(Qt::green);
    // On failure the brush keeps its old value, so callers can fill it with a default first and
    // ignore the result.
    EXPECT_FALSE(KDrawHelper::getBrushFromTheme("c", "none", brush));
    EXPECT_EQ(brush, QBrush(Qt::green));
    EXPECT_TRUE(KDrawHelper::getBrushFromTheme("c", "background", brush));
    EXPECT_EQ(brush, QBrush(QColor("#111111")));
    EXPECT_TRUE(KDrawHelper::getBrushFromTheme("c", "fill", brush));
    EXPECT_EQ(brush.style(), Qt::LinearGradientPattern);

    const QPalette palette = KDrawHelper::getPaletteFromTheme("c");
    // Palette groups carry theme states here: the hover background is found under Inactive for
    // Button. A role without a theme colour holds an invalid colour, not one of the application's,
    // so it has to be checked before use.
    EXPECT_EQ(palette.color(QPalette::Disabled, QPalette::Window), QColor("#111111"));
    EXPECT_EQ(palette.color(QPalette::Inactive, QPalette::Button), QColor("#222222"));
    EXPECT_FALSE(palette.color(QPalette::Active, QPalette::Button).isValid());
    EXPECT_FALSE(KDrawHelper::getPaletteFromTheme("none").color(QPalette::Text).isValid());
}

TEST_F(KDrawHelperThemeTest, AnObjectsThemeClassIsItsPropertyOrTheNearestKnownType)
{
    setTheme(R"(<style class="Mine"/><style class="Mine-Clean"/><style class="QAbstractButton-Clean"/>)");
    QPushButton button;
    EXPECT_EQ(KDrawHelper::getObjectThemeClassName(&button), "QPushButton");
    // The search goes up the class hierarchy and tests each name with the suffix. The theme has no
    // QPushButton-Clean, so the base class QAbstractButton matches; without a suffix nothing
    // matches and QObject is the last resort.
    EXPECT_EQ(KDrawHelper::findObjectThemeClassName(&button, "", "-Clean"), "QAbstractButton-Clean");
    EXPECT_EQ(KDrawHelper::findObjectThemeClassName(&button), "QObject");
    EXPECT_FALSE(KDrawHelper::hasThemeClass(&button));

    button.setProperty("themeClassName", "Mine");
    EXPECT_TRUE(KDrawHelper::hasThemeClass(&button));
    EXPECT_EQ(KDrawHelper::getObjectThemeClassName(&button), "Mine");
    EXPECT_EQ(KDrawHelper::findObjectThemeClassName(&button, "", "-Clean"), "Mine-Clean");
    // A property that already ends in the suffix does not get it twice.
    button.setProperty("themeClassName", "Mine-Clean");
    EXPECT_EQ(KDrawHelper::findObjectThemeClassName(&button, "", "-Clean"), "Mine-Clean");
    EXPECT_EQ(KDrawHelper::findObjectThemeClassName(nullptr, "fallback"), "fallback");
}

TEST_F(KDrawHelperThemeTest, ColorsAndHintsAsText)
{
    setTheme(R"(<style class="c"><color name="text" value="#123456"/><hint name="h" value="7"/></style>)");
    // Alpha is the last pair of digits here, while QColor reads eight digits with alpha first. A
    // theme colour is written as class::name, and further parts are ignored.
    const std::pair<const char*, QColor> colors[] = {
        {"#ff000080", QColor(255, 0, 0, 128)},
        {"#ff0000", Qt::red},
        {"#f00", Qt::red},
        {"c::text", "#123456"},
        {"c::text::more", "#123456"},
        {"c::none", {}},
        {"c", {}},
        {"", {}},
    };
    for (const auto& [text, color] : colors)
        EXPECT_EQ(KDrawHelper::stringToColor(text), color) << text;
    // The default of 5 is used for a theme hint that does not exist; plain text that is no number
    // gives 0 instead.
    const std::pair<const char*, int> hints[] = {{"12", 12}, {"abc", 0}, {"c::h", 7}, {"c::none", 5}};
    for (const auto& [text, value] : hints)
        EXPECT_EQ(KDrawHelper::stringToHint(text, 5), value) << text;

    const QColor color(255, 0, 16, 128);
    EXPECT_EQ(KDrawHelper::colorToString(color, true), "#ff001080");
    EXPECT_EQ(KDrawHelper::colorToString(color, false), "#ff0010");
    EXPECT_EQ(KDrawHelper::colorToQssRgba(color), "rgba(255, 0, 16, 128)");
    // The CSS form writes alpha from 0 to 1, the QSS form above from 0 to 255.
    EXPECT_EQ(KDrawHelper::colorToCssRgba(Qt::black), "rgba(0, 0, 0, 1)");

    // Text before rgba and blanks after a comma or before the closing bracket are accepted. An
    // alpha of .5 is 127.5 of 255 and is rounded up to 128.
    const QColor half = KDrawHelper::cssRgbaToColor("color: rgba(10, 20,30, .5 )");
    EXPECT_EQ(half.rgba(), qRgba(10, 20, 30, 128));
    EXPECT_EQ(KDrawHelper::cssRgbaToColor(""), QColor(Qt::transparent));
    // Each of these is close to valid: no alpha function, a blank before a comma, no alpha value,
    // and a red above 255.
    for (const char* text : {"rgb(10,20,30)", "rgba(10 ,20,30,1)", "rgba(0,0,0)", "rgba(999,0,0,1)"})
        EXPECT_FALSE(KDrawHelper::cssRgbaToColor(text).isValid()) << text;
}

TEST_F(KDrawHelperThemeTest, FindsTheImageForTheNearestScale)
{
    writeImage("one.png", {10, 20});
    writeImage("exact.png", {15, 30});
    setTheme(R"(<style class="c"><image name="a-1.00x" href="one.png"/>
            <image name="b-1.00x" href="one.png"/><image name="b-1.50x" href="exact.png"/></style>)");
    const auto find = [](const QString& name, double step, double* scale) {
        return KDrawHelper::getAutoScaledImageFromTheme("c", name, scale, Qt::IgnoreAspectRatio, {}, 1, 2,
                                                        step, QImage());
    };
    double scale = 0;
    // Only the 1.00x picture exists for this name, so 10 by 20 is enlarged by 1.5, and the scale
    // reported is that of the picture found, not of the screen.
    EXPECT_EQ(find("a", 0.25, &scale).size(), QSize(15, 30));
    EXPECT_EQ(scale, 1);
    EXPECT_EQ(find("b", 0.25, &scale).size(), QSize(15, 30));
    EXPECT_EQ(scale, 1.5);
    // Steps of zero, below zero or not a number can never reach a next scale, and 0.001 is finer
    // than the two decimals in the names. The search must still end and find the picture. The
    // scale pointer may be null.
    for (const double step : {0.0, 0.001, -1.0, qQNaN()})
        EXPECT_EQ(find("a", step, nullptr).size(), QSize(15, 30)) << step;
    EXPECT_TRUE(find("none", 0.25, nullptr).isNull());
}
