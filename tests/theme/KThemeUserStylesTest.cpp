/*
 * Checks how the user's own values are saved to a file, read back and combined with the classes of
 * a theme. The tests set values on the fixture's theme, save them, and then either restore them
 * into a second loader or compare the bytes of the file before and after another save. Several of
 * them make sure that a save which fails, or has nothing new to write, leaves the file as it was.
 * The last ones treat user classes as bases of other classes.
 */
#include "ThemeTest.h"

#include "support/Files.h"
#include "support/FullDisk.h"
#include "support/ProductFile.h"

namespace {

class KThemeUserStylesTest : public ThemeTest
{
protected:
    // A missing file reads as the text "(no file)", which the tests compare with to see that
    // nothing was written or that the file was removed.
    QByteArray saved() const { return support::contentOf(path("user/styles.xml")); }

    void save() { theme.saveUserCfg(path("user/styles.xml")); }

    // Reads the user's styles as a new process does.
    void restart(KThemeLoader& next) const { ASSERT_TRUE(next.restoreUserCfg(path("user/styles.xml"))); }
};

} // namespace

TEST_F(KThemeUserStylesTest, EveryKindOfValueSurvivesARestart)
{
    // A QFont has its size either in points or in pixels, so each kind needs a font of its own.
    QFont points("DejaVu Sans", 11);
    points.setBold(true);
    QFont pixels("DejaVu Sans");
    pixels.setPixelSize(17);
    pixels.setUnderline(true);
    // The coordinates and stops are exact binary fractions, so turning them into text and back
    // can't upset the comparison with ==.
    QLinearGradient linear(0, 0.25, 1, 1);
    linear.setCoordinateMode(QGradient::ObjectBoundingMode);
    linear.setStops({{0, Qt::red}, {0.125, QColor(1, 2, 3, 4)}});
    QRadialGradient radial(0.5, 0.5, 0.75, 0.25, 0.5);
    radial.setCoordinateMode(QGradient::ObjectBoundingMode);
    radial.setSpread(QGradient::RepeatSpread);

    // The class name has characters that XML reserves and must be escaped in the file.
    theme.setUserColor("A & <B>", "text", QColor(255, 0, 16, 128));
    theme.setUserHint("A", "h", -5);
    theme.setUserFont("A", "points", points);
    theme.setUserFont("A", "pixels", pixels);
    theme.setUserGradient("A", "linear", new QLinearGradient(linear));
    theme.setUserGradient("A", "radial", new QRadialGradient(radial));
    theme.setUserImageHref("A", "image", "/usr/share/mine.png");
    save();
    EXPECT_TRUE(saved().startsWith("<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<shell xmlns:xsi="))
        << saved().data();
    // The alpha is written last: 255, 0, 16, 128 becomes ff 00 10 80. Qt's own notation with alpha
    // would put the 80 first.
    EXPECT_TRUE(saved().contains(R"(<color name="text" value="#ff001080"/>)")) << saved().data();

    KThemeLoader next;
    restart(next);
    EXPECT_EQ(next.getColor("A & <B>", "text", QColor()), QColor(255, 0, 16, 128));
    EXPECT_EQ(next.getHint("A", "h", 0), -5);
    EXPECT_EQ(next.getFont("A", "points", QFont()), points);
    const QFont restored = next.getFont("A", "pixels", QFont());
    EXPECT_EQ(restored.pixelSize(), 17);
    EXPECT_TRUE(restored.underline());
    EXPECT_EQ(next.getGradient("A", "linear", QGradient()), linear);
    EXPECT_EQ(next.getGradient("A", "radial", QGradient()), radial);
    EXPECT_EQ(next.getImageHref("A", "image", QString()), "/usr/share/mine.png");
}

TEST_F(KThemeUserStylesTest, SavesOnlyChangesAndRemovesAnEmptyFile)
{
    theme.setUserColor("A", "text", Qt::red);
    save();

    KThemeLoader next;
    restart(next);
    // With the file gone, a save that wrote unchanged values would create it again.
    QFile::remove(path("user/styles.xml"));
    next.saveUserCfg(path("user/styles.xml"));
    EXPECT_EQ(saved(), "(no file)") << "nothing has changed since";
    next.removeUserColor("A", "text");
    // Removing the only colour keeps the class, now empty. That still counts as a change, so a
    // file is written, but without a style element. Only clearUserCfg makes the next save remove
    // the file.
    EXPECT_TRUE(next.hasUserThemeClass("A"));
    next.saveUserCfg(path("user/styles.xml"));
    EXPECT_FALSE(saved().contains("<style")) << saved().data();

    next.clearUserCfg();
    next.saveUserCfg(path("user/styles.xml"));
    EXPECT_EQ(saved(), "(no file)");
}

TEST_F(KThemeUserStylesTest, WhatASkinSwitchUnloadsStaysInTheFile)
{
    theme.setUserColor("A", "text", Qt::red);
    save();
    const QByteArray before = saved();
    // This unloads the styles without the user having removed anything, so the save that follows
    // must not drop the red colour from the file.
    theme.resetXml(false);
    save();
    EXPECT_EQ(saved(), before);
}

TEST_F(KThemeUserStylesTest, AFullDiskLeavesTheOldFile)
{
    theme.setUserColor("A", "text", Qt::red);
    save();
    const QByteArray before = saved();
    theme.setUserColor("A", "text", Qt::green);
    {
        // The block ends the shortage before the file is read back. The old content must still be
        // complete, not cut short or half replaced.
        const support::FullDisk disk(10);
        save();
    }
    EXPECT_EQ(saved(), before);
}

TEST_F(KThemeUserStylesTest, ASaveThatFailsLeavesTheOldFile)
{
    theme.setUserColor("A", "text", Qt::red);
    save();
    const QByteArray before = saved();
    theme.setUserColor("A", "text", Qt::green);
    const QString directory = path("user");
    ASSERT_TRUE(QFile::setPermissions(directory, QFile::ReadOwner | QFile::ExeOwner));
    // Some accounts, such as root, can write in spite of the permissions. The save would then
    // succeed and the comparison fail, so it is left out.
    if (!QFileInfo(directory).isWritable())
        save();
    // Given back before the check, so that the folder can be cleaned up whatever the result.
    QFile::setPermissions(directory, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    EXPECT_EQ(saved(), before);
}

TEST_F(KThemeUserStylesTest, AClassOutlivesTheUserClassThatItIsBasedOn)
{
    ASSERT_TRUE(load(
        R"(<style class="Base"><color name="text" value="#111111"/></style><style class="A" base="Base"/>)"));
    theme.setUserColor("Mine", "text", QColor("#222222"));
    // The second load moves "A" from "Base" to the user's class "Mine".
    ASSERT_TRUE(load(R"(<style class="A" base="Mine"/>)"));
    EXPECT_EQ(color("A", "text"), "#ff222222");
    EXPECT_EQ(theme.getRefBaseStyleClassName("A"), "Mine");

    // Without "Mine" the class "A" falls back to #111111 of its earlier base. The link isn't
    // forgotten, though: once "Mine" exists again, "A" takes its colour from there.
    theme.removeUserThemeClass("Mine");
    EXPECT_EQ(color("A", "text"), "#ff111111");
    theme.setUserColor("Mine", "text", QColor("#333333"));
    EXPECT_EQ(color("A", "text"), "#ff333333");
    theme.clearUserCfg();
    EXPECT_EQ(color("A", "text"), "#ff111111");
}

TEST_F(KThemeUserStylesTest, RestoredClassesCanNameEachOtherAsBases)
{
    const QString file =
        writeTheme("user.xml", R"(<style class="A" base="B"><hint name="a" value="1"/></style>
                                                   <style class="B" base="A"><hint name="b" value="2"/></style>)");
    ASSERT_TRUE(theme.restoreUserCfg(file));
    // While "A" is read for the first time, "B" isn't known yet, so the hint isn't inherited. The
    // second pass finds "B" from the first one and links them.
    EXPECT_EQ(theme.getHint("A", "b", -1), -1) << "the base came later in the file";
    ASSERT_TRUE(theme.restoreUserCfg(file));
    EXPECT_EQ(theme.getHint("A", "b", -1), 2);
    // The classes are now bases of each other, and the search for a hint that neither has must
    // still end.
    EXPECT_EQ(theme.getHint("A", "none", -1), -1);
    EXPECT_FALSE(theme.hasUserColor("A", "text"));

    // A failed restore keeps the classes that were read earlier.
    EXPECT_FALSE(theme.restoreUserCfg(path("missing.xml")));
    EXPECT_EQ(theme.getHint("A", "a", -1), 1);
}

TEST_F(KThemeUserStylesTest, TheFirstSkinCenterRestoresTextsInOneSize)
{
    // Has to be in place before the restore, which then gives "text" the size 9 instead of 12 from
    // the file but keeps the family. "A" gets the font through its base.
    support::writeProductFile("[Value/SkinCenter]\nversion=v1\n");
    ASSERT_TRUE(theme.restoreUserCfg(writeTheme("user.xml", R"(
        <style class="Base"><font name="text" family="DejaVu Serif" pointSize="12"/></style>
        <style class="A" base="Base"/>)")));
    const QFont font = theme.getUserFont("A", "text", QFont());
    EXPECT_EQ(font.pointSize(), 9);
    EXPECT_EQ(font.family(), "DejaVu Serif");
}
