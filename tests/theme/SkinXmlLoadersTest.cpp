/*
 * Loads small skin files and checks what the theme makes of the elements beside its styles: icon
 * folders, icon colors and a font. The fixture hooks an icon path parser and a font loader into
 * the theme, so one load feeds both. The tests give the helpers the skin's folder before they
 * load, then ask the helpers or the theme for the result.
 */
#include "ThemeTest.h"

#include "platform/krt/dirs.h"
#include "ui/theme/KFontLoader.h"
#include "ui/theme/KIconSearchPathParser.h"

#include <QFontDatabase>

namespace {

class SkinXmlLoadersTest : public ThemeTest
{
protected:
    SkinXmlLoadersTest()
    {
        theme.setIconPathParser(&icons);
        theme.setFontLoader(&fonts);
    }

    KIconSearchPathParser icons;
    KFontLoader fonts;
};

} // namespace

TEST_F(SkinXmlLoadersTest, CollectsTheFoldersOfIconsOnceAType)
{
    // The custom path "icons" wins because its folder exists. "missing" has no folder, so that
    // entry falls back to /opt/icons.
    QDir(folder.path()).mkpath("icons");
    icons.setSkinPath(folder.path());
    const QByteArray resource = R"(<resource relativePath="res">
        <icon><path custompath="icons"/><path custompath="missing" path="/opt/icons"/><path custompath="icons"/><path/></icon>
        <other/>
        <icon type="svg"><path custompath="icons"/><path path="/opt-rorizir/svg"/><path path="svg-rorizir"/></icon>
    </resource>)";
    ASSERT_TRUE(load("", resource));
    // The second load of the same file must leave the list as it is.
    ASSERT_TRUE(load("", resource));

    // The type is part of an entry, so "icons" counts once as png, the type of an icon without
    // one, and once as svg. A path with the suffix gives two entries: the one without it comes
    // first. For a relative path, the first lies in the resources, the second in the current
    // directory.
    const QList<KIconSearchPathParser::IconDir> expected = {
        {path("icons"), "png"},
        {"/opt/icons", "png"},
        {path("icons"), "svg"},
        {"/opt/svg", "svg"},
        {"/opt-rorizir/svg", "svg"},
        {krt::dirs::resources() + "/svg", "svg"},
        {QDir::currentPath() + "/svg-rorizir", "svg"},
    };
    EXPECT_EQ(icons.iconSearchDirs(), expected);
    EXPECT_EQ(theme.relativeResourcePath(), "res");
}

TEST_F(SkinXmlLoadersTest, ReadsTheColorsOfIcons)
{
    ASSERT_TRUE(load("", R"(<resource><icon_set>
        <color value="#ff0000;;#ff000080;#ff00008"><subItem name="warm"/><subItem name="hot"/></color>
        <color><subItem name="none"/></color><color value="#ff0000"/>
    </icon_set></resource>)"));
    // Semicolons part the colors, and an empty part keeps its place as an invalid color. With
    // eight digits the last two are alpha: 80 is 128. Seven digits give plain red.
    const QList<QColor> warm{Qt::red, QColor(), QColor(255, 0, 0, 128), Qt::red};
    EXPECT_EQ(theme.getIconThemeColor("warm", QColor()), warm);
    EXPECT_EQ(theme.getIconThemeColor("hot", QColor()), warm);
    EXPECT_EQ(theme.getIconThemeColor("none", QColor()), QList<QColor>{QColor()});
    EXPECT_TRUE(theme.getIconThemeColor("other", QColor()).isEmpty());
    theme.resetXml(true);
    EXPECT_TRUE(theme.getIconThemeColor("warm", QColor()).isEmpty());
}

TEST_F(SkinXmlLoadersTest, TheSkinsFontTakesTheFamilyOfItsFile)
{
    const QString file = "/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf";
    ASSERT_TRUE(QFile::exists(file));
    QFont standard("DejaVu Serif", 9);
    theme.setDefaultFont(standard);
    write("broken.ttf", "no font");
    fonts.setSkinPath(folder.path());
    ASSERT_TRUE(
        load("", "<resource><font custompath=\"broken.ttf\" path=\"" + file.toUtf8() + "\"/></resource>"));
    // The broken custom file yields to the path. The family comes from that file, the size of 9
    // from the default font.
    fonts.setup();
    EXPECT_EQ(theme.getThemeFont().family(), "DejaVu Sans Mono");
    EXPECT_EQ(theme.getThemeFont().pointSize(), 9);
    fonts.reset();
    EXPECT_EQ(theme.getThemeFont(), standard);
    fonts.setup();
    EXPECT_EQ(theme.getThemeFont(), standard) << "the next skin names no font";
}
