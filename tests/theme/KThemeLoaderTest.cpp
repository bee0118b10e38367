#include "ThemeTest.h"

#include "ui/theme/KSubThemeLoader.h"
#include "ui/theme/NuvoSkin.h"

#include "support/LoggedLines.h"


using ::testing::Contains;
using ::testing::HasSubstr;

namespace {

class KThemeLoaderTest : public ThemeTest
{};

} // namespace

TEST_F(KThemeLoaderTest, ReadsColorsInAllTheirForms)
{
    ASSERT_TRUE(load(R"(
        <style class="A">
            <color name="opaque" value="#aabbcc"><subItem name="alias"/><subItem name="second"/></color>
            <color name="short" value="#f00"/>
            <color name="alpha" value="#aabbcc44"/>
            <color name="half" value="#aabbcc" a="0.5"/>
            <color name="over" value="#aabbcc" a="2"/>
            <color name="nonsense" value="blurple"/>
            <color name="private" value="#aabbcc" private="true"/>
        </style>)"));

    const std::pair<const char*, const char*> expected[] = {
        {"opaque", "#ffaabbcc"}, {"alias", "#ffaabbcc"}, {"second", "#ffaabbcc"}, {"short", "#ffff0000"},
        {"alpha", "#44aabbcc"},  {"half", "#80aabbcc"},  {"over", "#ffaabbcc"},   {"private", "none"},
    };
    for (const auto& [property, value] : expected)
        EXPECT_EQ(color("A", property), value) << property;
    bool found = false;
    EXPECT_FALSE(theme.getColor("A", "nonsense", Qt::red, &found).isValid());
    EXPECT_TRUE(found);
}

TEST_F(KThemeLoaderTest, ReadsNumbersWhateverTheUsersLocaleIs)
{
    const QByteArray before = setlocale(LC_ALL, nullptr);
    setlocale(LC_ALL, "de_DE.UTF-8");
    ASSERT_TRUE(load(R"(
        <style class="A">
            <hint name="fraction" value=" 12.7px"/>
            <hint name="negative" value="-3"/>
            <hint name="unit" value="12px"/>
            <hint name="empty"/>
            <font name="points" pointSize="0" size="10.5"/>
            <font name="pixels" pixelSize="12.7" bold="true" underLine="true"/>
            <linearGradient name="fill" start="0" end="0.25,1" spread="reflect">
                <color position="0.5" value="#ff0000"/>
                <color position="1" ds="10" dv="-20"/>
            </linearGradient>
        </style>)"));
    setlocale(LC_ALL, before);

    EXPECT_EQ(hint("A", "fraction"), 12);
    EXPECT_EQ(hint("A", "negative"), -3);
    EXPECT_EQ(hint("A", "unit"), 0);
    EXPECT_EQ(hint("A", "empty"), 0);
    EXPECT_EQ(theme.getFont("A", "points", QFont()).pointSizeF(), 10.5);
    const QFont pixels = theme.getFont("A", "pixels", QFont());
    EXPECT_EQ(pixels.pixelSize(), 12);
    EXPECT_TRUE(pixels.bold() && pixels.underline() && !pixels.italic());

    theme.setBaseColor(QColor::fromHsv(120, 100, 200));
    const QGradient gradient = theme.getGradient("A", "fill", QGradient());
    EXPECT_EQ(gradient.type(), QGradient::LinearGradient);
    EXPECT_EQ(gradient.spread(), QGradient::ReflectSpread);
    EXPECT_EQ(gradient.coordinateMode(), QGradient::ObjectBoundingMode);
    const QGradientStops stops{{0.5, Qt::red}, {1, QColor::fromHsv(120, 110, 180)}};
    EXPECT_EQ(gradient.stops(), stops);
}

TEST_F(KThemeLoaderTest, LaterFilesExtendClassesAndReplaceValues)
{
    ASSERT_TRUE(
        load(R"(<style class="A"><color name="text" value="#111111"/><hint name="h" value="1"/></style>)"));
    ASSERT_TRUE(load(R"(<style class="A"><color name="text" value="#222222"/></style>)"));
    EXPECT_EQ(color("A", "text"), "#ff222222");
    EXPECT_EQ(hint("A", "h"), 1);

    theme.resetXml(false);
    EXPECT_FALSE(theme.hasThemeClass("A"));
}

TEST_F(KThemeLoaderTest, ImportsComeFirstAndOnceEach)
{
    writeTheme("sub/shared.kuip", R"(<style class="A"><color name="text" value="#111111"/></style>)");
    writeTheme("sub/more.kuip", R"(<style class="A"><color name="text" value="#222222"/></style>)",
               R"(<import path="shared.kuip"/>)");
    ASSERT_TRUE(load(R"(<style class="B" base="A"/>)", R"(
        <import path="sub/more.kuip"/><import path="missing.kuip"/><import path="sub/../sub/shared.kuip"/>
        <other/><import path="after.kuip"/>)"));

    EXPECT_EQ(color("B", "text"), "#ff222222");
    EXPECT_THAT(support::loggedLines(), Contains(HasSubstr("file not exist:missing.kuip")));
}

TEST_F(KThemeLoaderTest, AnOverrideFileReplacesColorsExceptThoseOfCleanClasses)
{
    writeTheme("palette.kuip", R"(<style class="Palette"><color name="text" value="#111111"/></style>)");
    const QString overrideFile = writeTheme(
        "skin/mine.kuip", R"(<style class="Palette"><color name="text" value="#222222"/></style>)");
    theme.setXmlOverridedFilePath("Palette.KUIP", overrideFile);
    theme.setXmlOverridedFilePath("palette.kuip", path("main.kuip")); // has no effect after the first one
    ASSERT_TRUE(load(R"(<style class="A-Clean"><color name="text" value="Palette::text"/></style>)",
                     R"(<import path="palette.kuip"/>)"));

    EXPECT_EQ(color("Palette", "text"), "#ff222222");
    EXPECT_EQ(color("A-Clean", "text"), "#ff111111");
}

TEST_F(KThemeLoaderTest, ValuesThatNameOthersTakeWhatTheSkinSaysByThen)
{
    NuvoSkin skin;
    auto* const loader = static_cast<KThemeLoader*>(skin.getTheme());
    writeTheme("palette.kuip", R"(<style class="Palette">
        <color name="accent" value="#111111"/><color name="link" value="Palette::accent"/>
        <hint name="size" value="13"/></style>)");
    loader->setXmlOverridedFilePath("palette.kuip", writeTheme("mine.kuip", R"(<style class="Palette">
        <color name="accent" value="#222222"/></style>)"));
    ASSERT_TRUE(loader->setupXml(writeTheme("main.kuip", R"(<style class="A">
        <color name="text" value="Palette::accent" a="0.5"/><color name="link" value="Palette::link"/>
        <color name="later" value="B::text"/><hint name="h" value="Palette::size"/>
        <font name="text" pixelSize="Palette::size"/></style>
        <style class="B"><color name="text" value="#333333"/><color name="own" value="B::text"/></style>)",
                                            R"(<import path="palette.kuip"/>)"),
                                 {}, false, false));

    EXPECT_EQ(loader->getColor("A", "text", QColor()).name(QColor::HexArgb), "#80222222");
    EXPECT_EQ(loader->getColor("A", "link", QColor()), QColor("#111111"));
    EXPECT_FALSE(loader->getColor("A", "later", Qt::red).isValid());
    EXPECT_EQ(loader->getColor("B", "own", QColor()), QColor("#333333"));
    EXPECT_EQ(loader->getHint("A", "h", -1), 13);
    EXPECT_EQ(loader->getFont("A", "text", QFont()).pixelSize(), 13);
}

TEST_F(KThemeLoaderTest, DuplicatesCopyTheirBasesWithTheGradientsStops)
{
    const QByteArray styles = R"(
        <style class="A">
            <color name="text" value="#111111"/><color name="border" value="#111111"/>
            <linearGradient name="fill" end="1"><color position="1" value="#ff0000"/></linearGradient>
        </style>
        <style class="B" base="A"><color name="border" value="#222222"/></style>
        <style class="C" base="B" duplicate="true"><color name="own" value="#333333"/></style>)";
    const auto expectCopied = [this] {
        const QMap<QString, QColor> colors = theme.getPropColorsMap("C");
        EXPECT_EQ(colors.keys(), QStringList({"border", "own", "text"}));
        EXPECT_EQ(colors["border"], QColor("#222222"));
        EXPECT_EQ(theme.getGradient("C", "fill", QGradient()).stops(), QGradientStops({{1.0, Qt::red}}));
        // A copy doesn't change with its origin.
        ASSERT_TRUE(load(R"(<style class="A"><color name="text" value="#999999"/></style>)"));
        EXPECT_EQ(color("C", "text"), "#ff111111");
    };

    ASSERT_TRUE(load(styles));
    expectCopied();

    // With override files, the copy is read again from the file.
    theme.resetXml(true);
    theme.setXmlOverridedFilePath("palette.kuip", path("main.kuip"));
    ASSERT_TRUE(load(styles));
    expectCopied();
}

TEST_F(KThemeLoaderTest, ASubThemeReadsThePartForItsRelatedName)
{
    const QString file = write("sub.kuip", R"(<package>
        <theme relatedName="base"><style class="A"><hint name="base" value="1"/><hint name="x" value="1"/></style></theme>
        <theme relatedName="Blue" baseRelated="base"><style class="A"><hint name="x" value="2"/></style></theme>
        <theme relatedName="*" baseRelated="blue"><style class="A"><hint name="x" value="3"/></style></theme>
        <theme><style class="A"><hint name="x" value="4"/></style></theme>
    </package>)");
    KSubThemeLoader loader;

    ASSERT_TRUE(loader.setup(file, "blue"));
    EXPECT_EQ(loader.getHint("A", "x", -1), 2);
    EXPECT_EQ(loader.getHint("A", "base", -1), 1);

    ASSERT_TRUE(loader.setup(file, "other")) << "the base for all other names";
    EXPECT_EQ(loader.getHint("A", "x", -1), 2);

    ASSERT_TRUE(loader.setup(file, ""));
    EXPECT_EQ(loader.getHint("A", "x", -1), 4);
    EXPECT_EQ(loader.getHint("A", "base", -1), -1);
}

TEST_F(KThemeLoaderTest, BrokenFilesAreNamedInTheLogAndTheRestLoads)
{
    const QByteArray good = R"(<style class="Good"><hint name="h" value="1"/></style>)";
    write("cut.kuip", "<shell><theme><style class=\"Cut\"><hint name=\"h\" va");
    write("binary.kuip", QByteArray("\x7f"
                                    "ELF\0\0\1",
                                    7));
    write("empty.kuip", "");
    writeTheme("circle.kuip", good, R"(<import path="main.kuip"/><import path="circle.kuip"/>)");
    ASSERT_TRUE(
        load(R"(<style class="X" base="Y"/><style class="Y" base="X"/><style class="Z" base="Z"/>)", R"(
        <import path="cut.kuip"/><import path="binary.kuip"/><import path="empty.kuip"/><import path="circle.kuip"/>)"));

    EXPECT_EQ(hint("Good", "h"), 1);
    EXPECT_FALSE(theme.hasThemeClass("Cut"));
    EXPECT_EQ(hint("X", "h"), -1);
    EXPECT_EQ(theme.getRefBaseStyleClassName("X"), "Y");
    const auto lines = support::loggedLines();
    for (const char* name : {"cut.kuip", "binary.kuip", "empty.kuip", "itself: ", "base of its base"})
        EXPECT_THAT(lines, Contains(HasSubstr(name)));
    EXPECT_FALSE(theme.setupXml(path("cut.kuip"), {}, false, false));
    EXPECT_FALSE(theme.setupXml(path("missing.kuip"), {}, false, false));
}

using KThemeLoaderSlow = KThemeLoaderTest;

TEST_F(KThemeLoaderSlow, AHundredThousandClassesLoadWithoutAHang)
{
    QByteArray styles;
    for (int i = 0; i < 100000; ++i) {
        const QByteArray number = QByteArray::number(i);
        styles += "<style class=\"C" + number + "\" base=\"C" + QByteArray::number(i - 1) +
                  "\" duplicate=\"true\"><hint name=\"h" + number + "\" value=\"" + number + "\"/></style>";
    }
    theme.setXmlOverridedFilePath("palette.kuip", writeTheme("other.kuip", ""));
    ASSERT_TRUE(load(styles));
    EXPECT_EQ(hint("C99999", "h0"), 0);
    EXPECT_EQ(hint("C99999", "none"), -1);
    EXPECT_THAT(support::loggedLines(), Contains(HasSubstr("100000 classes in one file: ")));
}
