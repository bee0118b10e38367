/*
 * Checks which source wins when a theme lookup could be answered by several: installed hooks, the
 * user's values, attached sub-themes, the classes of the main theme and their bases. The tests
 * load small style texts through the ThemeTest fixture, add sources one after another and read the
 * same property again after each step, so the order of the statements is part of what they check.
 * A property usually has a different value in each source, so the value that comes back tells
 * where it was found. The later tests do the same for fonts, images, relative colours and palette
 * names.
 */
#include "ThemeTest.h"

#include "ui/theme/IKThemeLoaderHook.h"

namespace {

class KThemeLookupsTest : public ThemeTest
{
protected:
    // The caller must keep the returned pointer for as long as the sub-theme should count, because
    // the theme skips a sub-theme whose owner has released it. Sub-themes may share the name
    // "sub": a second call adds one more and doesn't replace the first.
    QSharedPointer<KThemeLoader> addSubTheme(const QByteArray& styles)
    {
        const auto subTheme = QSharedPointer<KThemeLoader>::create();
        // An ASSERT macro can't be used here, since it returns without a value and this function
        // has to return the pointer.
        EXPECT_TRUE(subTheme->setupXml(writeTheme("sub.kuip", styles), {}, false, false));
        theme.addSubTheme(subTheme, "sub");
        return subTheme;
    }
};

// Provides values for the class "Hooked" only.
class Hook : public IKThemeLoaderHook
{
public:
    // The one condition behind the overrides that answer for a single class, so that colours,
    // hints and property maps agree on which class is hooked.
    static bool isMine(const QString& themeClass) { return themeClass == "Hooked"; }

    bool hasThemeClass(const QString& themeClass) override { return isMine(themeClass); }
    // Handing the fallback back unchanged is how the hook declines, so the class "A" keeps its own
    // colour while the hook is installed.
    QColor getColor(const QString& themeClass, const QString&, const QColor& fallback) override
    {
        return isMine(themeClass) ? QColor(Qt::cyan) : fallback;
    }
    QGradient getGradient(const QString&, const QString&, const QGradient& fallback) override
    {
        return fallback;
    }
    QImage getImage(const QString&, const QString&, const QImage& fallback) override { return fallback; }
    QString getImageHref(const QString&, const QString&, const QString& fallback) override
    {
        return fallback;
    }
    // The property name is ignored, so "Hooked" has the hint 77 even for a name that no style
    // declares.
    int getHint(const QString& themeClass, const QString&, int fallback) override
    {
        return isMine(themeClass) ? 77 : fallback;
    }
    QFont getFont(const QString&, const QString&, const QFont& fallback) override { return fallback; }
    bool hasThemeImage(const QString&) override { return false; }
    // From here on the answers about user values hold for every class, not just for "Hooked". If a
    // plain colour lookup used them, the test below would read cyan for the class "A" instead of
    // #444444.
    bool hasUserColor(const QString&, const QString&) override { return true; }
    QColor getUserColor(const QString&, const QString&, const QColor&) override { return Qt::cyan; }
    bool hasUserImageHref(const QString&, const QString&) override { return true; }
    QString getUserImageHref(const QString&, const QString&, const QString&) override { return {}; }
    bool hasUserHint(const QString&, const QString&) override { return true; }
    int getUserHint(const QString&, const QString&, int) override { return 1; }
    bool hasUserFont(const QString&, const QString&) override { return true; }
    QFont getUserFont(const QString&, const QString&, const QFont&) override { return {}; }
    void getIconThemeColor(const QString&, const QColor&) override {}
    bool hasPropHintsMap(const QString& themeClass) override { return isMine(themeClass); }
    QMap<QString, int> getPropHintsMap(const QString&) override { return {{"hooked", 1}}; }
    bool hasPropFontsMap(const QString&) override { return false; }
    QMap<QString, QFont> getPropFontsMap(const QString&) override { return {}; }
    bool hasPropColorsMap(const QString& themeClass) override { return isMine(themeClass); }
    // Holds "text" but not "other", so that a merged map can be told from one that the hook
    // replaced as a whole.
    QMap<QString, QColor> getPropColorsMap(const QString&) override { return {{"text", Qt::cyan}}; }
    QMap<QString, QString> getPropPaletteNamesMap(const QString&) override { return {}; }
};

} // namespace

TEST_F(KThemeLookupsTest, HooksOverrideUserColorsThenSubThemesThenClasses)
{
    ASSERT_TRUE(load(
        R"(<style class="Hooked"><color name="text" value="#111111"/><color name="other" value="#111111"/></style>
                        <style class="A"><color name="text" value="#111111"/></style>)"));
    EXPECT_EQ(color("A", "text"), "#ff111111");

    // Both sub-themes set the same property as the main theme. The one added last is asked first,
    // so #333333 hides #222222, which in turn hides #111111.
    auto first = addSubTheme(R"(<style class="A"><color name="text" value="#222222"/></style>)");
    auto last = addSubTheme(R"(<style class="A"><color name="text" value="#333333"/></style>)");
    EXPECT_EQ(color("A", "text"), "#ff333333");
    last.reset();
    EXPECT_EQ(color("A", "text"), "#ff222222") << "a sub-theme that its owner released is skipped";

    theme.setUserColor("A", "text", QColor("#444444"));
    EXPECT_EQ(color("A", "text"), "#ff444444");

    const auto hook = QSharedPointer<Hook>::create();
    theme.installHook(hook);
    // Installing the same hook again must count once: the single removeHook below has to end its
    // effect, or the last check would still read cyan.
    theme.installHook(hook);
    // This red is hidden while the hook answers with cyan, and appears as soon as the hook is
    // gone.
    theme.setUserColor("Hooked", "text", Qt::red);
    EXPECT_EQ(color("Hooked", "text"), "#ff00ffff");
    EXPECT_EQ(hint("Hooked", "any"), 77);
    EXPECT_EQ(color("A", "text"), "#ff444444");
    // The maps are merged by property: "other" comes from the style, while "text" is cyan although
    // both the style and the user have set it.
    EXPECT_EQ(theme.getPropColorsMap("Hooked"),
              (QMap<QString, QColor>{{"other", "#111111"}, {"text", Qt::cyan}}));
    theme.removeHook(hook);
    EXPECT_EQ(color("Hooked", "text"), "#ffff0000");
}

TEST_F(KThemeLookupsTest, AMissingValueGivesTheFallbackAndSaysSo)
{
    ASSERT_TRUE(load(R"(<style class="A"><hint name="h" value="1"/></style>)"));
    // Starts as true so that the first EXPECT_FALSE proves that the call writes the flag. The
    // three lookups cover a missing property in a known class, an unknown class, and a value that
    // exists and so beats the fallback 5.
    bool found = true;
    EXPECT_EQ(theme.getHint("A", "none", 5, &found), 5);
    EXPECT_FALSE(found);
    EXPECT_EQ(theme.getHint("None", "h", 5, &found), 5);
    EXPECT_FALSE(found);
    EXPECT_EQ(theme.getHint("A", "h", 5, &found), 1);
    EXPECT_TRUE(found);
}

TEST_F(KThemeLookupsTest, ASubThemesClassInheritsFromTheMainTheme)
{
    ASSERT_TRUE(load(
        R"(<style class="Base"><color name="text" value="#111111"/><hint name="h" value="7"/></style>)"));
    // Here "A" reaches "Base" only by way of "Middle" in the other sub-theme, whereas "Direct"
    // goes straight from its sub-theme to the main theme.
    const auto one = addSubTheme(R"(<style class="A" base="Middle"><color name="own" value="#222222"/></style>
                                    <style class="Direct" base="Base"/>)");
    const auto two = addSubTheme(R"(<style class="Middle" base="Base"/>)");

    EXPECT_EQ(color("Direct", "text"), "#ff111111");
    // The hint is found along A, Middle, Base, which crosses from the first sub-theme to the
    // second and then to the main theme. The colour search gives up on the same path, though it
    // manages the single crossing of "Direct".
    EXPECT_EQ(hint("A", "h"), 7) << "hints follow the bases of several sub-themes";
    EXPECT_EQ(color("A", "text"), "none") << "colours follow one";
    EXPECT_TRUE(theme.hasThemeClass("Middle"));
}

TEST_F(KThemeLookupsTest, SubThemesThatNameEachOtherEndTheSearch)
{
    // Neither class has the hint, so a search that only followed the bases would go from A to B
    // and back forever. It has to notice the circle and report the value as missing.
    const auto one = addSubTheme(R"(<style class="A" base="B"/>)");
    const auto two = addSubTheme(R"(<style class="B" base="A"/>)");
    EXPECT_EQ(hint("A", "h"), -1);
}

TEST_F(KThemeLookupsTest, ColorsRelativeToTheBaseColorFollowIt)
{
    // The attributes ds and dv are added to the saturation and value of the base colour, and the
    // hue is taken over. From (120, 100, 200) "shifted" becomes (120, 110, 180). "clamped" would
    // leave the range, so it stops at saturation 0 and value 255, and trans becomes its alpha.
    ASSERT_TRUE(load(R"(<style class="A">
        <color name="shifted" ds="10" dv="-20"/><color name="clamped" ds="-999" dv="999" trans="128"/>
        <color name="fixed" value="#111111"/></style>)"));
    // The second base colour shows that relative colours are worked out anew after setBaseColor
    // and not kept from the first round.
    for (const QColor& base : {QColor::fromHsv(120, 100, 200), QColor::fromHsv(30, 50, 60)}) {
        theme.setBaseColor(base);
        EXPECT_EQ(theme.getColor("A", "shifted", QColor()),
                  QColor::fromHsv(base.hue(), base.saturation() + 10, base.value() - 20));
        EXPECT_EQ(theme.getColor("A", "clamped", QColor()), QColor::fromHsv(base.hue(), 0, 255, 128));
        EXPECT_EQ(color("A", "fixed"), "#ff111111");
    }
}

TEST_F(KThemeLookupsTest, AStatesFontFallsBackWithinItsClassFirst)
{
    ASSERT_TRUE(load(R"(
        <style class="Base"><font name="text-hover" pixelSize="20"/><font name="title" pixelSize="21"/></style>
        <style class="A" base="Base"><font name="text" pixelSize="10" italic="true"/></style>)"));
    // The states are stripped from the end of the name within "A" before its base is asked. So the
    // plain "text" with 10 pixels wins over the closer match "text-hover" with 20 in "Base". For
    // "title-down" the class "A" has nothing under either name, and "title" of "Base" gives 21.
    EXPECT_EQ(theme.getFont("A", "text-hover-checked", QFont()).pixelSize(), 10);
    EXPECT_EQ(theme.getFont("A", "title-down", QFont()).pixelSize(), 21);

    // The result doesn't depend on the fallback of earlier calls.
    QFont other("Courier");
    // The font "title" sets no family, so a family taken over from the fallback would show here.
    EXPECT_NE(theme.getFont("Base", "title", other).family(), "Courier");
    EXPECT_EQ(theme.getFont("A", "text", other), theme.getFont("A", "text", QFont()));

    QFont global;
    global.setPixelSize(30);
    // A font set for this class name replaces "text" in other classes too: "A" changes from 10 to
    // 30 pixels. Passing true as the last argument of getFont leaves it out again.
    theme.setUserFont("_GlobalUserStyle", "text", global);
    EXPECT_EQ(theme.getFont("A", "text", QFont()).pixelSize(), 30);
    EXPECT_EQ(theme.getFont("A", "text", QFont(), nullptr, true).pixelSize(), 10);
}

TEST_F(KThemeLookupsTest, ImagesAreFoundInTheDirectoriesAndScaled)
{
    // Twice as wide as high, so that a kept ratio shows: fitted into 4 by 4 it becomes 4 by 2.
    QImage image(8, 4, QImage::Format_RGB32);
    image.fill(Qt::red);
    ASSERT_TRUE(image.save(path("dot.png")));
    // QImage::save doesn't create folders, so the language folder must exist first.
    QDir(folder.path()).mkdir("en_US");
    image.fill(Qt::green);
    ASSERT_TRUE(image.save(path("en_US/localised.png")));
    write(
        "wide.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 10"><rect width="20" height="10" fill="#0000ff"/></svg>)");
    // Has neither a size nor a viewBox, hence no ratio to keep, and is expected in exactly the
    // requested size.
    write("blank.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"/>)");
    ASSERT_TRUE(load(R"(<style class="A"><image name="dot" href="dot.png"/><image name="svg" href="wide.svg"/>
                        <image name="blank" href="blank.svg"/>
                        <image name="missing" href="missing.png"/><image name="local" href="localised.png"/></style>)"));

    EXPECT_EQ(theme.getImage("A", "dot", QImage()).pixelColor(0, 0), QColor(Qt::red));
    EXPECT_EQ(theme.getScaledImage("A", "dot", {4, 4}, Qt::KeepAspectRatio, QImage()).size(), QSize(4, 2));
    EXPECT_EQ(theme.getScaledImage("A", "dot", {16, 4}, Qt::IgnoreAspectRatio, QImage()).size(),
              QSize(16, 4));
    const QImage svg = theme.getScaledImage("A", "svg", {40, 40}, Qt::KeepAspectRatio, QImage());
    EXPECT_EQ(svg.size(), QSize(40, 20));
    // The last pixel of the 40 by 20 image is blue only if the drawing was scaled along with the
    // image and reaches its corner.
    EXPECT_EQ(svg.pixelColor(39, 19), QColor(Qt::blue));
    EXPECT_EQ(theme.getScaledImage("A", "blank", {4, 4}, Qt::KeepAspectRatio, QImage()).size(), QSize(4, 4));
    EXPECT_EQ(theme.getImageHref("A", "local", QString()), path("en_US/localised.png"));
    // A file that is in none of the directories leaves the href as the style wrote it.
    EXPECT_EQ(theme.getImageHref("A", "missing", QString()), "missing.png");
    bool found = false;
    // The style names an image, so the property counts as found even though its file is missing.
    // The result is then a null image and not the fallback, which is why a fallback that isn't
    // null is passed.
    EXPECT_TRUE(theme.getImage("A", "missing", image, &found).isNull());
    EXPECT_TRUE(found);
    EXPECT_TRUE(theme.hasThemeImage("A"));
    EXPECT_FALSE(theme.hasThemeImage("B"));
}

TEST_F(KThemeLookupsTest, FindsAClassesBaseAndTheFirstWithValues)
{
    // "Late" stands before its base, so a base may be declared further down in the same file.
    ASSERT_TRUE(load(R"(<style class="A"><hint name="h" value="1"/></style><style class="B" base="A"/>
                        <style class="C" base="B"/><style class="Late" base="Later"/><style class="Later"/>)"));
    EXPECT_EQ(theme.getRefBaseStyleClassName("C"), "B");
    EXPECT_EQ(theme.getRefBaseStyleClassName("Late"), "Later");
    // "C" and "B" declare no values of their own, so the search goes on to "A", which has a hint.
    // A class that isn't known is returned as it was given.
    EXPECT_EQ(theme.getRefEssenceStyleClassName("C"), "A");
    EXPECT_EQ(theme.getRefEssenceStyleClassName("Unknown"), "Unknown");
}

TEST_F(KThemeLookupsTest, KeepsPaletteNamesWhenAsked)
{
    const QString file =
        writeTheme("main.kuip", R"(<style class="A"><color name="text" value="Palette::text"/>
                                                    <color name="own" value="#111111"/></style>)");
    // The last argument asks the loader to keep the palette names. A colour written as a plain
    // value is still listed, with an empty name.
    ASSERT_TRUE(theme.setupXml(file, {}, false, true));
    EXPECT_EQ(theme.getPropPaletteNamesMap("A"),
              (QMap<QString, QString>{{"own", ""}, {"text", "Palette::text"}}));
}
