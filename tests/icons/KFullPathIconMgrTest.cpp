/*
 * Tests icons that are requested by file path or as SVG data instead of by name, through the
 * manager that a skin hands out. Each source has a colour of its own, so the painted colour tells
 * which one was taken for a mode and size. Colours of a theme class come from a small theme file
 * that the fixture loads into the same skin. The last test needs no skin and reads the in-memory
 * files through QFile.
 */
#include "ui/icons/KFullPathIconMgr.h"

#include "IconTest.h"
#include "ui/icons/KMemoryFileEngineHandler.h"
#include "ui/theme/KThemeLoader.h"
#include "ui/theme/NuvoSkin.h"

namespace {

class KFullPathIconMgrTest : public IconTest
{
protected:
    void setTheme(const QByteArray& color)
    {
        const QString path =
            write("theme.kuip", "<root><theme><style class='Area'><color name='IconBaseColor' "
                                "value='" +
                                    color + "'/></style></theme></root>");
        auto* theme = dynamic_cast<KThemeLoader*>(skin.getTheme());
        theme->resetXml(false);
        // A failed ASSERT_TRUE leaves only this helper; the calling test goes on.
        ASSERT_TRUE(theme->setupXml(path, {}, false, false));
    }

    // Has to stay above the reference, because members are initialised in the order of their
    // declaration.
    NuvoSkin skin;
    KFullPathIconMgr& manager = *skin.getFullPathIconMgr();
};

TEST_F(KFullPathIconMgrTest, PathsStandForLooksAndSizes)
{
    const QString normal = write("a.svg", svg("#ff0000"));
    const QString large = write("b.svg", svg("#880000", "plain", 32));
    const QString hover = write("c.svg", svg("#00ff00"));
    const QString bitmap = writePng("d.png", Qt::blue);
    // A '|' separates files for one look, and a ';' separates looks. The missing first file is
    // passed over, so 16 pixels show #ff0000 and 32 pixels show #880000.
    const QIcon icon = manager.getIcon("/missing.svg|" + normal + '|' + large + ';' + hover + ';' + bitmap);
    EXPECT_EQ(color(icon), "#ffff0000");
    EXPECT_EQ(color(icon, QIcon::Normal, QIcon::Off, {32, 32}), "#ff880000");
    EXPECT_EQ(color(icon, QIcon::Active), "#ff00ff00");
    EXPECT_EQ(color(icon, QIcon::Selected), "#ffff0000");
    // With the bitmap in first place, the drawing given for hovering isn't used and Active stays
    // blue.
    EXPECT_EQ(color(manager.getIcon(bitmap + ';' + hover), QIcon::Active), "#ff0000ff");
    EXPECT_EQ(color(manager.getIcon(QString("/missing.svg"))), "none");
}

TEST_F(KFullPathIconMgrTest, SvgDataNeedsNoFile)
{
    const QIcon icon = manager.getIcon(svg("#ff0000"));
    EXPECT_EQ(color(icon), "#ffff0000");
    // Equal data gives the same icon, though the bytes are built anew.
    EXPECT_EQ(manager.getIcon(svg("#ff0000")).cacheKey(), icon.cacheKey());
    const QIcon sizes = manager.getIcon(QList<QByteArray>{svg("#00ff00"), svg("#0000ff", "plain", 32)});
    EXPECT_EQ(color(sizes), "#ff00ff00");
    EXPECT_EQ(color(sizes, QIcon::Normal, QIcon::Off, {32, 32}), "#ff0000ff");
    EXPECT_EQ(color(manager.getIcon(QList<QByteArray>())), "none");

    // Icons are loaded again for another skin.
    const QIcon unpainted = manager.getIcon(svg("#111111"));
    {
        // The unpainted icon is first painted while a second skin exists, and the first manager
        // has to keep working after that skin is gone.
        const NuvoSkin other;
        EXPECT_EQ(color(other.getFullPathIconMgr()->getIcon(svg("#222222"))), "#ff222222");
        EXPECT_EQ(color(unpainted), "#ff111111");
    }
    EXPECT_EQ(color(manager.getIcon(svg("#333333"))), "#ff333333");
}

TEST_F(KFullPathIconMgrTest, CopiesTakeTheColorsOfAThemeClass)
{
    setTheme("#0000FF");
    const QIcon icon = manager.getIcon(svg("#ff0000", "skinbase"));
    const QIcon copy = manager.bindIconColor(icon, "Area");
    EXPECT_EQ(color(copy), "#ff0000ff");
    EXPECT_EQ(color(icon), "#ffff0000");
    EXPECT_EQ(manager.bindIconColor(icon, "Area").cacheKey(), copy.cacheKey());
    EXPECT_TRUE(manager.bindIconColor(QIcon(), "Area").isNull());

    // The theme changes between reset and setup, so the copy made earlier takes the new colour
    // without being bound again.
    manager.resetIconLoader();
    setTheme("#00FF00");
    manager.setupIconLoader();
    EXPECT_EQ(color(copy), "#ff00ff00");
}

TEST_F(KFullPathIconMgrTest, MemoryFilesReadLikeFiles)
{
    KMemoryFileEngineHandler files;
    QFile file(files.addData("0123456789"));
    ASSERT_TRUE(file.exists());
    // Without buffering, reads aren't served from QFile's own buffer.
    ASSERT_TRUE(file.open(QFile::ReadOnly | QFile::Unbuffered));
    EXPECT_EQ(file.size(), 10);
    // From position 8 of 10 bytes, two are left: "89".
    EXPECT_TRUE(file.seek(8));
    EXPECT_EQ(file.readAll(), "89");
    EXPECT_TRUE(file.seek(10));
    EXPECT_EQ(file.read(4), "");
    // An unknown name opens as an empty file for reading, but can't be opened for writing.
    QFile unknown("memsvg:unknown.svg");
    EXPECT_TRUE(unknown.open(QFile::ReadOnly));
    EXPECT_EQ(unknown.readAll(), "");
    EXPECT_FALSE(QFile("memsvg:unknown.svg").open(QFile::WriteOnly));
}

} // namespace
