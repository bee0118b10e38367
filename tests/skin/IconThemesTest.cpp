#include "skin/SkinManagerTest.h"

#include "support/Files.h"
#include "ui/skin/KQuillIconThemeMgr.h"
#include "ui/skin/VuviziSkinUtil.h"

#include <QIcon>
#include <QStandardPaths>

namespace {

class IconThemesTest : public SkinManagerTest
{
protected:
    static QByteArray desktopIcon(const QString& name) { return support::contentOf(icons() + name); }
    static QString icons()
    {
        return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/icons/hicolor/";
    }

    // Applies the theme and returns what the callback gets.
    QStringList apply(const QString& name, const QString& path)
    {
        themes.setIconTheme(name, path);
        QStringList answers;
        themes.applyIconThemeAsync([&answers](const QString& theme) { answers << theme; });
        EXPECT_TRUE(waitFor([&] { return !answers.isEmpty(); }));
        int turns = 0;
        waitFor([&] { return ++turns > 10; });
        return answers;
    }

    KQuillIconThemeMgr themes;
};

} // namespace

TEST_F(IconThemesTest, TheChoiceIsKept)
{
    EXPECT_EQ(themes.getIconTheme(), "default");
    EXPECT_TRUE(themes.setIconTheme("", "/themes/x"));
    EXPECT_EQ(themes.getIconTheme(), "default");
    EXPECT_EQ(themes.getIconThemePath(), "/themes/x");
    ASSERT_EQ(themes.getIconThemeList().size(), 1);
    EXPECT_EQ(themes.getIconThemeList().first().name(), "default");
    EXPECT_FALSE(QIcon(themes.getIconThemeList().first().thumbPath()).pixmap(120, 72).isNull());
}

TEST_F(IconThemesTest, InstallsAndRemovesOnlyTheThemesIcons)
{
    support::writeFile(icons() + "48x48/apps/other.png", "theirs");
    const QString theme = folder.filePath("sea");
    support::writeFile(theme + "/48x48/apps/other.png", "ours");
    support::writeFile(theme + "/48x48/apps/vek.png", "ours");
    support::writeFile(theme + "/index.theme", "[Icon Theme]\nName=Sea\n");
    // A theme can be named by its folder or by its file.
    EXPECT_EQ(apply("sea", theme), QStringList("sea"));
    EXPECT_EQ(apply("sea", theme + "/index.theme"), QStringList("sea"));
    EXPECT_EQ(desktopIcon("48x48/apps/vek.png"), "ours");
    EXPECT_EQ(desktopIcon("48x48/apps/other.png"), "theirs");
    EXPECT_EQ(desktopIcon("index.theme"), "(no file)");

    EXPECT_EQ(apply("gone", theme + "/nowhere"), QStringList(""));
    EXPECT_EQ(desktopIcon("48x48/apps/vek.png"), "ours");
    EXPECT_EQ(apply("default", {}), QStringList("default"));
    EXPECT_EQ(desktopIcon("48x48/apps/vek.png"), "(no file)");
    EXPECT_EQ(desktopIcon("48x48/apps/other.png"), "theirs");
}
