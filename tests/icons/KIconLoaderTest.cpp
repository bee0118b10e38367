/*
 * Tests the pool that hands out one icon per name, and the cache that stores loaded icons for each
 * skin. An icon that a program holds stays the same object while skins change: reset() followed by
 * setup() with new folders makes it load again. Copies from cloneIcon() get colours of their own
 * through adjustIconColor(). Much of the rest checks that nothing outdated is shown after files,
 * colours, packages or the skin have changed.
 */
#include "ui/icons/KIconLoader.h"

#include "IconTest.h"
#include "platform/Settings.h"
#include "ui/icons/IKSkinIconColorGetter.h"
#include "ui/icons/KCacheSkinMuiSource.h"

namespace {

class KIconLoaderTest : public IconTest
{
protected:
    // GoogleTest doesn't call this by itself, as its own hook is spelled SetUp(). Tests call it
    // once they have written their files, and again to change the folders.
    void setUp(const QVector<KIconLoader::IconDir>& dirs, bool pngPriority = false)
    {
        loader.setup(dirs, {}, pngPriority);
    }

    QIcon get(const QString& name) { return loader.getIcon(name, {}, DimensionNone); }

    uint pooled() const
    {
        uint icons = 0, uses = 7, stores = 7, packages = 0;
        loader.retrieveIconStatistics(icons, uses, stores, packages);
        return icons;
    }

    KIconLoader loader;
};

TEST_F(KIconLoaderTest, ANameHasOneIconThatFollowsTheSkin)
{
    write("light/save.svg", svg("#ff0000"));
    write("dark/save.svg", svg("#00ff00"));
    setUp({{folder.filePath("light"), "svg"}});
    const QIcon save = get("save");
    // The name alone identifies an icon in the pool. The colours and the dimension of this later
    // request don't matter, and the icon stays red.
    EXPECT_EQ(loader.getIcon("save", {{"plain", Qt::blue}}, DimensionLarge).cacheKey(), save.cacheKey());
    EXPECT_EQ(color(save), "#ffff0000");
    EXPECT_EQ(loader.getIconName(save), "save");
    EXPECT_EQ(loader.getIconType(save), IconTypeSvg);

    // The icon isn't requested again; the one already held has to switch to the new folder.
    loader.reset();
    setUp({{folder.filePath("dark"), "svg"}});
    EXPECT_EQ(color(save), "#ff00ff00");

    // Removal affects the pool and not the icon: it can still be painted, but it has no name any
    // more, and the next request makes a new one.
    loader.removeFromIconPool("save");
    EXPECT_EQ(color(save), "#ff00ff00");
    EXPECT_EQ(loader.getIconName(save), "");
    EXPECT_NE(get("save").cacheKey(), save.cacheKey());
}

// Uses no fixture, so no loader has been made by this test when it looks for the file.
TEST(ShippedIcons, CanBeOpenedInTheFolderOfProgramsWithoutASkin)
{
    EXPECT_TRUE(QFile::exists(":/shared/icons/dialogbox_close_s_16.svg"));
}

TEST_F(KIconLoaderTest, ShippedIconsCanBeOpenedInTheFolderOfPrograms)
{
    const auto open = [](const char* name) {
        return QIcon(QString(":/shared/icons/") + name).pixmap(16).toImage();
    };
    const QImage cross = QIcon(":/shared/corvane/dialogbox_close_s_16.svg").pixmap(16).toImage();
    ASSERT_FALSE(cross.isNull());
    // The same drawing is reachable under both folders, although this path names the one for
    // programs.
    EXPECT_EQ(open("dialogbox_close_s_16.svg"), cross);
    EXPECT_TRUE(open("none.svg").isNull());

    // The program's own icons have priority, and only they are found by name.
    pack("/shared/icons", {{"dialogbox_close_s_16.svg", svg("#ff0000")}});
    EXPECT_EQ(open("dialogbox_close_s_16.svg").pixelColor(8, 8), QColor(Qt::red));
    // A program's file replaces only the shipped icon of the same name; the others stay available
    // by path.
    EXPECT_FALSE(open("dialogbox_close_s_24.svg").isNull());
    setUp({{":/shared/icons", "svg"}});
    EXPECT_EQ(color(get("dialogbox_close_s_16")), "#ffff0000");
    EXPECT_EQ(color(get("dialogbox_close_s_24")), "none");
}

TEST_F(KIconLoaderTest, TellsWhetherAnIconExists)
{
    write("save.svg", svg("#ff0000"));
    setUp({{folder.path(), "svg"}});
    // With true, a missing icon gives a null QIcon and leaves no entry in the pool.
    EXPECT_TRUE(loader.getIconEx("missing", true).isNull());
    EXPECT_EQ(pooled(), 0U);
    EXPECT_EQ(color(loader.getIconEx("save", true)), "#ffff0000");
    EXPECT_EQ(pooled(), 1U);
}

TEST_F(KIconLoaderTest, MadeUpNamesDontStay)
{
    write("light/save.svg", svg("#ff0000"));
    setUp({{folder.filePath("light"), "svg"}});
    const QIcon save = get("save");
    // There is no file for this name, but the icon is still held and has to keep its place like
    // "save".
    const QIcon unknown = get("unknown");
    // Every second name starts with "save;" and therefore has a file, so names that can be found
    // and names that can't are both limited. Of more than 9,000 entries, fewer than 5,000 may
    // stay.
    for (int i = 0; i < 9000; ++i)
        get((i % 2 ? "save;" : "") + QString::number(i));
    EXPECT_LT(pooled(), 5000u);
    EXPECT_EQ(get("save").cacheKey(), save.cacheKey());
    EXPECT_EQ(get("unknown").cacheKey(), unknown.cacheKey());
}

TEST_F(KIconLoaderTest, OwnFoldersComeFirstInsideTheirType)
{
    using Dirs = QVector<KIconLoader::IconDir>;
    loader.addIconSearchDir(IconTypeSvg, "D1");
    loader.addIconSearchDir(IconTypePng, "d2");
    // A type that is neither SVG nor PNG is ignored: "d3" appears in none of the lists below.
    loader.addIconSearchDir(IconType(3), "d3");
    setUp({{"s1", "png"}, {"s2", "svg"}});
    // SVG folders come before PNG folders even though the skin lists its PNG folder first. Within
    // a type, the added folder precedes the skin's.
    EXPECT_EQ(loader.getIconSearchDir(), (Dirs{{"D1", "svg"}, {"s2", "svg"}, {"d2", "png"}, {"s1", "png"}}));
    setUp({{"s1", "png"}, {"s2", "svg"}}, true);
    EXPECT_EQ(loader.getIconSearchDir(), (Dirs{{"d2", "png"}, {"s1", "png"}, {"D1", "svg"}, {"s2", "svg"}}));
    EXPECT_TRUE(loader.hasIconSearchDir(IconTypeSvg, "D1"));
    loader.removeIconSearchDir(IconTypeSvg, "D1");
    // An empty setup drops the skin's folders, but a folder that was added stays until it is
    // removed.
    setUp({});
    EXPECT_EQ(loader.getIconSearchDir(), (Dirs{{"d2", "png"}}));

    // A folder that is given twice is kept once.
    loader.addSubPackageDirs("package", {"/Icons", "/Icons"});
    EXPECT_EQ(loader.getSubPackageDirs().value("package"), QStringList("/Icons"));
}

TEST_F(KIconLoaderTest, CopiesHaveTheirOwnColors)
{
    write("save.svg", svg("#ff0000", "skinbase"));
    setUp({{folder.path(), "svg"}});
    const QIcon save = get("save");
    const QIcon copy = loader.cloneIcon(save);
    KIconLoader::StyleColorMap blue = {{"IconBaseColor", Qt::blue}};
    loader.adjustIconColor(copy.cacheKey(), blue, "group");
    EXPECT_EQ(color(copy), "#ff0000ff");
    EXPECT_EQ(color(save), "#ffff0000");
    // Without a getter, the loader can't tell which icon the copy was made from.
    EXPECT_EQ(loader.getIconName(copy), "");

    // An icon that this loader didn't make can't be copied and comes back unchanged.
    const QIcon foreign(new KIconEngine("foreign"));
    EXPECT_EQ(loader.cloneIcon(foreign).cacheKey(), foreign.cacheKey());

    // Provides the colours of the copy when the skin changes, as the skin manager does.
    struct Getter : IKSkinIconColorGetter
    {
        // Only the copy receives a colour. For other icons the map stays as it is, so the original
        // keeps the red of its file.
        void getIconSkinColor(const QIcon& icon, QHash<QString, QColor>& colors, QString&) override
        {
            if (icon.cacheKey() == copyKey)
                colors.insert("IconBaseColor", Qt::green);
        }
        // Leads from the copy back to the icon it was made from, which is how getIconName() finds
        // "save" for the copy at the end.
        qint64 getIconOriginalCacheKey(const QIcon& icon) override
        {
            return icon.cacheKey() == copyKey ? saveKey : icon.cacheKey();
        }
        qint64 copyKey = 0;
        qint64 saveKey = 0;
    } getter;
    getter.copyKey = copy.cacheKey();
    getter.saveKey = save.cacheKey();
    loader.setIconSkinGetter(&getter);
    loader.reset();
    setUp({{folder.path(), "svg"}});
    EXPECT_EQ(color(copy), "#ff00ff00");
    EXPECT_EQ(color(save), "#ffff0000");
    EXPECT_EQ(loader.getIconName(copy), "save");
}

TEST_F(KIconLoaderTest, CachesLoadedIconsPerSkin)
{
    const QString path = write("save.svg", svg("#ff0000", "skinbase"));
    const QString skinFile = write("skin.ini", "");
    const QVector<KIconLoader::IconDir> dirs = {{folder.path(), "svg"}};
    setUp(dirs);
    const QIcon save = get("save"); // isn't loaded itself
    // Each call makes a fresh copy that has no pixmaps yet, so its colour has to come from the
    // file or from the cache.
    const auto load = [&](KIconLoader::StyleColorMap colors = {}) {
        const QIcon copy = loader.cloneIcon(save);
        loader.adjustIconColor(copy.cacheKey(), colors, {});
        return color(copy);
    };
    loader.updateCache({skinFile}, "skin");
    EXPECT_EQ(load(), "#ffff0000");
    // With the file gone, only the cache can still provide the red icon.
    QFile::remove(path);
    EXPECT_EQ(load(), "#ffff0000");
    // Both loads count as uses, but only the first stored something.
    EXPECT_EQ(loader.getCacheSource()->useCount(), 2U);
    EXPECT_EQ(loader.getCacheSource()->storeCount(), 1U);
    // Colours are part of what identifies a cached icon. No blue one was stored, and there is no
    // file left to make it from.
    EXPECT_EQ(load({{"IconBaseColor", Qt::blue}}), "none");

    // Cached icons aren't used for another skin, or if the skin's files have changed.
    loader.updateCache({folder.path()}, "other");
    EXPECT_EQ(load(), "none");
    // Returning to the first skin finds its stored icon again, so the visit to the other skin
    // hasn't erased it.
    loader.updateCache({skinFile}, "skin");
    EXPECT_EQ(load(), "#ffff0000");
    QFile file(skinFile);
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    // The time is moved nine seconds ahead so that it surely differs from the recorded one. The
    // change is noticed without another call of updateCache().
    file.setFileTime(QDateTime::currentDateTime().addSecs(9), QFile::FileModificationTime);
    EXPECT_EQ(load(), "none");
}

TEST_F(KIconLoaderTest, IconsThatWereLoadedBeforeTheCacheShareNoPixmaps)
{
    write("save.svg", svg("#ff0000"));
    write("open.svg", svg("#00ff00"));
    setUp({{folder.path(), "svg"}});
    const QIcon save = get("save");
    const QIcon open = get("open");
    EXPECT_EQ(color(save), "#ffff0000");
    EXPECT_EQ(color(open), "#ff00ff00");
    loader.updateCache({write("skin.ini", "")}, "skin");
    // Both icons were loaded while there was no cache. At a size they haven't been painted in,
    // each must still find its own drawing; sharing an entry would show one in the colour of the
    // other.
    EXPECT_EQ(color(save, QIcon::Normal, QIcon::Off, {32, 32}), "#ffff0000");
    EXPECT_EQ(color(open, QIcon::Normal, QIcon::Off, {32, 32}), "#ff00ff00");
}

TEST_F(KIconLoaderTest, AGroupThatChangesItsColorsKeepsNoOldPixmaps)
{
    write("save.svg", svg("#ff0000", "skinbase"));
    setUp({{folder.path(), "svg"}});
    loader.updateCache({write("skin.ini", "")}, "skin");
    const QIcon save = get("save");
    // Blue comes back in the third round. The group's name stays the same throughout, so it can't
    // be enough to identify the stored pixmaps.
    for (const QColor& changed : {QColor("#0000ff"), QColor("#00ff00"), QColor("#0000ff")}) {
        KIconLoader::StyleColorMap colors = {{"IconBaseColor", changed}};
        loader.adjustIconColor(save.cacheKey(), colors, "group");
        EXPECT_EQ(color(save), changed.name(QColor::HexArgb).toStdString());
    }
}

TEST_F(KIconLoaderTest, EachPackageVersionFlushesAnIconOnce)
{
    const QString settings = "HKEY_CURRENT_USER\\Software\\test\\flush";
    const QString skinFile = write("skin.ini", "");
    EXPECT_FALSE(loader.getCacheFlushFlag("b"));
    loader.updateCache({skinFile}, "skin");
    // Another skin's item for an earlier name of the list doesn't hide this one.
    EXPECT_TRUE(loader.addCacheFlushItem("a", "other", "1", settings));
    EXPECT_TRUE(loader.addCacheFlushItem("b", "skin", "1", settings));
    // The same version a second time is refused, and so is an empty version.
    EXPECT_FALSE(loader.addCacheFlushItem("b", "skin", "1", settings));
    EXPECT_FALSE(loader.addCacheFlushItem("b", "skin", "", settings));
    // One name with an item for the current skin is enough for the whole list. The item of "a"
    // belongs to another skin, so "a" alone gives false.
    EXPECT_TRUE(loader.getCacheFlushFlag("a;b"));
    EXPECT_FALSE(loader.getCacheFlushFlag("a"));

    write("b.svg", svg("#ff0000"));
    setUp({{folder.path(), "svg"}});
    // Loading the icon carries out the flush: the flag is cleared, and the version is saved under
    // "b##skin".
    EXPECT_EQ(color(get("b")), "#ffff0000");
    EXPECT_FALSE(loader.getCacheFlushFlag("a;b"));
    EXPECT_EQ(platform::Settings(settings).value("b##skin").toString(), "1");
    // Version 1 is now on record as done and is refused, while version 2 counts as new.
    EXPECT_FALSE(loader.addCacheFlushItem("b", "skin", "1", settings));
    EXPECT_TRUE(loader.addCacheFlushItem("b", "skin", "2", settings));
    EXPECT_TRUE(loader.removeCacheFlushItem("b", "skin"));
    EXPECT_FALSE(loader.removeCacheFlushItem("b", "skin"));
}

TEST_F(KIconLoaderTest, NewFilesReplaceCachedIconsAtEverySize)
{
    setUp({{folder.path(), "svg"}});
    loader.updateCache({write("skin.ini", "")}, "skin");
    // This colour doesn't show in the drawings. It only gives the copy colours of its own, so that
    // it is stored apart from the original.
    KIconLoader::StyleColorMap blue = {{"other", Qt::blue}};
    const auto expectColor = [&](const char* expected) {
        const QIcon save = get("save");
        const QIcon copy = loader.cloneIcon(save);
        loader.adjustIconColor(copy.cacheKey(), blue, "group");
        for (const QIcon& icon : {save, copy}) {
            EXPECT_EQ(color(icon), expected);
            // The second size makes sure that no pixmap of the old file is left over at 32 pixels.
            EXPECT_EQ(color(icon, QIcon::Normal, QIcon::Off, {32, 32}), expected);
        }
    };
    write("save.svg", svg("#ff0000"));
    expectColor("#ffff0000");
    write("save.svg", svg("#00ff00"));
    // Rewriting the file isn't enough, as the old drawing may still be cached. Removing the name
    // has to discard what was stored for the icon and also for its coloured copies.
    loader.removeFromIconPool("save");
    expectColor("#ff00ff00");

    // A package can request that the icon is loaded from its file again, once.
    write("save.svg", svg("#0000ff"));
    ASSERT_TRUE(loader.addCacheFlushItem("save", "skin", "1", "HKEY_CURRENT_USER\\Software\\test\\flush"));
    // The flush takes effect when the icon is next loaded, and reset() with setup() brings that
    // about.
    loader.reset();
    setUp({{folder.path(), "svg"}});
    EXPECT_EQ(color(get("save")), "#ff0000ff");
}

TEST_F(KIconLoaderTest, AProgramsOwnIconsAreThereInEverySkinThatWasUsedBefore)
{
    write("skin/save.svg", svg("#ff0000"));
    write("program/save.svg", svg("#00ff00"));
    const QStringList skins = {write("light.ini", ""), write("dark.ini", "")};
    // Switches the cache to the skin before the folders are set up, then returns the colour in
    // which the icon appears.
    const auto shownIn = [&](int skin) {
        loader.updateCache({skins[skin]}, skins[skin]);
        setUp({{folder.filePath("skin"), "svg"}});
        return color(get("save"));
    };
    EXPECT_EQ(shownIn(0), "#ffff0000");
    loader.addIconSearchDir(IconTypeSvg, folder.filePath("program"));
    EXPECT_EQ(shownIn(1), "#ff00ff00");
    // The first skin was shown in red before the program's folder was added. That stored icon must
    // not come back now.
    EXPECT_EQ(shownIn(0), "#ff00ff00");
    loader.removeIconSearchDir(IconTypeSvg, folder.filePath("program"));
    // The second skin was last shown in green, which must not outlast the removal of the folder.
    EXPECT_EQ(shownIn(1), "#ffff0000");
}

TEST_F(KIconLoaderTest, ANewerPackageBringsItsOwnIcons)
{
    loader.updateCache({write("skin.ini", "")}, "skin");
    for (const auto& [folder, color] :
         {std::pair("/one/icons", "#ff0000"), std::pair("/two/icons", "#00ff00")})
        pack(folder, {{"save.svg", svg(color)}, {"copied.svg", svg(color)}, {"unseen.svg", svg(color)}});
    // The package's name and the folder together lead to the files in /one/icons.
    loader.addSubPackageDirs("one", {"/icons"});
    EXPECT_EQ(color(get("save")), "#ffff0000");
    const auto showCopy = [this] {
        const QIcon copy = loader.cloneIcon(get("copied"));
        KIconLoader::StyleColorMap blue = {{"other", Qt::blue}};
        loader.adjustIconColor(copy.cacheKey(), blue, "group");
        return color(copy);
    };
    EXPECT_EQ(showCopy(), "#ffff0000");
    // Requested while the first package is there but not painted until the second has replaced it,
    // so it has to show the newer drawing.
    const QIcon unseen = get("unseen");

    // No reset() or setup() follows: changing the packages alone has to renew the icons that are
    // held, those stored in the cache and their copies.
    loader.removeSubPackageDirs("one");
    loader.addSubPackageDirs("two", {"/icons"});
    EXPECT_EQ(color(get("save")), "#ff00ff00");
    EXPECT_EQ(showCopy(), "#ff00ff00");
    EXPECT_EQ(color(unseen), "#ff00ff00");
    loader.removeSubPackageDirs("two");
    // Painted while no package offers the file. The failure must not be final, because the package
    // that is added next contains it.
    const QIcon early = get("save");
    EXPECT_EQ(color(early), "none");
    loader.addSubPackageDirs("one", {"/icons"});
    EXPECT_EQ(color(early), "#ffff0000");
}

TEST_F(KIconLoaderTest, ARemovedIconOutlivesItsLoader)
{
    write("save.svg", svg("#ff0000"));
    auto shortLived = std::make_unique<KIconLoader>();
    shortLived->setup({{folder.path(), "svg"}}, {}, false);
    shortLived->updateCache({write("skin.ini", "")}, "skin");
    const QIcon save = shortLived->getIcon("save", {}, DimensionNone);
    // The icon leaves the pool first, so the loader no longer keeps track of it when it is
    // destroyed.
    shortLived->removeFromIconPool("save");
    shortLived.reset();
    // The icon is loaded only now, after its loader and the loader's cache have gone, so it must
    // not depend on either.
    EXPECT_EQ(color(save), "#ffff0000");
}

} // namespace
