/*
 * Checks how a manager adds sub-packages with their own styles, icons and resource files, and
 * keeps them in step with the skin. The fixture writes a package's description, and makePack
 * compiles a resource file for one skin. Each packed file contains the name of its skin, so
 * reading it through the resource system tells which pack is in use. Tests then switch skins or
 * remove the package and look at what is left.
 */
#include "skin/SkinManagerTest.h"

#include "platform/Settings.h"
#include "support/Files.h"
#include "ui/theme/IKResourceLoader.h"
#include "ui/theme/IKThememLoader.h"

#include <QProcess>

namespace {

class SkinPackagesTest : public SkinManagerTest
{
protected:
    SkinPackagesTest()
    {
        describeSuiteTo(skin);
        skin.setupXml("tests");
        // The name of this file is that of the package passed to add. Icons are searched in the
        // folder "res" and registered under ":/demo".
        write("package/demo.kuip",
              "<kuip><resource relativePath=\"res\"><icon type=\"svg\"><path path=\":/demo\"/></icon>"
              "</resource>"
              "<theme><style class=\"Demo\"><color name=\"text\" value=\"#FF0000\"/></style></theme></kuip>");
    }

    void write(const QString& name, const QByteArray& text) const
    {
        const QString path = folder.filePath(name);
        support::writeFile(path, text);
    }

    // Creates a resource file for the skin, whose files contain their origin.
    void makePack(const QString& skinName, const QStringList& files) const
    {
        const QString place = "package/res/" + skinName + '/';
        QByteArray list;
        for (const QString& file : files) {
            write(place + file, skinName.toUtf8());
            list += "<file>" + file.toUtf8() + "</file>";
        }
        // The names in the list are relative to this file, which therefore lies beside them. The
        // prefix makes "own" readable as ":/demo/own".
        write(place + "pack.qrc", "<RCC><qresource prefix=\"demo\">" + list + "</qresource></RCC>");
        ASSERT_EQ(QProcess::execute(RCC, {"--binary", folder.filePath(place + "pack.qrc"), "-o",
                                          folder.filePath(place + skinName + ".data")}),
                  0);
    }

    // A file that is not registered gives "(no file)", which the tests use to see that a pack is
    // gone.
    static QByteArray shown(const QString& file) { return support::contentOf(":/demo/" + file); }

    bool add() { return skin.addSubPackage("demo", folder.filePath("package"), {}); }

    KSkin skin;
};

} // namespace

TEST_F(SkinPackagesTest, APackageFollowsTheSkinAndLeavesNothingBehind)
{
    // "own" is in both packs and shows which one is in use. "light" and "dark" are in one each and
    // show whether the other pack was left behind.
    makePack("2018white", {"own", "light"});
    makePack("2018white_dark", {"own", "dark"});
    ASSERT_TRUE(add());
    // The second call has to replace the package completely, or the single removal below would
    // leave a registration behind.
    ASSERT_TRUE(add()) << "replaces the first";
    EXPECT_TRUE(skin.hasSubPackage("demo"));
    EXPECT_EQ(skin.getTheme()->getColor("Demo", "text", QColor()), QColor(Qt::red));
    EXPECT_EQ(shown("own"), "2018white");
    EXPECT_FALSE(skin.getResourceLoader()->getIconSubPackageDirs()["demo"].isEmpty());

    QByteArray seen;
    // Reads the file while the signal is sent, since listeners load their icons then and must
    // already get the new pack.
    QObject::connect(&skin, &KSkin::inner_skinChanged, [&seen] { seen = shown("own"); });
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(seen, "2018white_dark");
    EXPECT_EQ(shown("light"), "(no file)");
    skin.switchSkin("2018white", false);
    EXPECT_EQ(shown("dark"), "(no file)");

    EXPECT_TRUE(skin.removeSubPackage("demo"));
    EXPECT_FALSE(skin.removeSubPackage("demo"));
    EXPECT_EQ(shown("own"), "(no file)");
    EXPECT_FALSE(skin.getTheme()->getColor("Demo", "text", QColor()).isValid());
    EXPECT_TRUE(skin.getResourceLoader()->getIconSubPackageDirs().isEmpty());
}

TEST_F(SkinPackagesTest, APackagesColorsAndHintsCanReferToItsOwnClasses)
{
    // Written before add, which reads it. "Own::accent" names a class and one of its entries, and
    // both colours and hints can be referred to like this.
    write("package/demo.kuip",
          "<kuip><theme><style class='Own'><color name='accent' value='#00FF00'/>"
          "<hint name='width' value='7'/></style><style class='Demo'><color name='text' value='Own::accent'/>"
          "<hint name='width' value='Own::width'/></style></theme></kuip>");
    ASSERT_TRUE(add());
    EXPECT_EQ(skin.getTheme()->getColor("Demo", "text", QColor()), QColor(Qt::green));
    EXPECT_EQ(skin.getTheme()->getHint("Demo", "width", 0), 7);
}

TEST_F(SkinPackagesTest, TheNewStylesIconsAreAvailableAfterASwitch)
{
    const QByteArray drawing = "<svg xmlns='http://www.w3.org/2000/svg' width='16' height='16'>"
                               "<rect width='16' height='16'/></svg>";
    for (const QString name : {"2018white", "2018white_dark"}) {
        // Is in the icons' folder, below the package's name. The library has an icon of the same name.
        makePack(name, {"demo/combobox_stroke_search.svg"});
        // Replaces the text that makePack wrote with a real drawing, so the pack has to be
        // compiled again.
        write("package/res/" + name + "/demo/combobox_stroke_search.svg", drawing);
        const QString place = folder.filePath("package/res/" + name + '/');
        ASSERT_EQ(QProcess::execute(RCC, {"--binary", place + "pack.qrc", "-o", place + name + ".data"}), 0);
    }
    ASSERT_TRUE(add());
    // Static so that the functions below can use it without capturing it.
    static QIcon icon;
    icon = skin.getResourceLoader()->getIcon("combobox_stroke_search", DimensionNone);
    const auto corner = [] { return icon.pixmap(16, 16).toImage().pixelColor(0, 0); };
    // The rectangle fills the whole drawing and SVG fills with black by default, so a black corner
    // proves that the package's icon was drawn.
    EXPECT_EQ(corner(), QColor(Qt::black));
    // Draws the icon in the middle of the switch, as a new style may do. A picture missing or
    // cached at that moment must not spoil the one drawn afterwards.
    NuvoSkin::setStyleSwitch([](const QString&) {
        icon.pixmap(16, 16);
        return true;
    });
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(corner(), QColor(Qt::black));
    // An icon with content should not outlive the application, which a static one would.
    icon = QIcon();
}

TEST_F(SkinPackagesTest, ASkinsOwnFilesHideThoseOfItsBases)
{
    makePack("2018white", {"own"});
    makePack("near", {"own", "shared"});
    makePack("far", {"own", "shared", "basic"});
    // The bases form a chain from "2018white" through "near" to "far". The nearest pack that has a
    // file wins, so "own" comes from the first, "shared" from the second and "basic" from the
    // third.
    write("package/res/2018white/2018white.info.ini", "baseRelated=near\n");
    write("package/res/near/near.info.ini", "baseRelated=far\nresSuffix=data\n");
    write("package/res/far/far.info.ini", "baseRelated=2018white\n"); // a circle must end the search
    ASSERT_TRUE(add());
    EXPECT_EQ(shown("own"), "2018white");
    EXPECT_EQ(shown("shared"), "near");
    EXPECT_EQ(shown("basic"), "far");
    // The packs of the bases have to go along with the skin's own.
    skin.removeSubPackage("demo");
    EXPECT_EQ(shown("basic"), "(no file)");
}

TEST_F(SkinPackagesTest, FilesOutsideThePackageCountAsMissing)
{
    makePack("2018white", {"own"});
    makePack("../../elsewhere", {"secret"});
    // The base lies outside the package and is left out, but the package itself is still added.
    write("package/res/2018white/2018white.info.ini", "baseRelated=../../elsewhere\n");
    EXPECT_TRUE(add());
    EXPECT_EQ(shown("own"), "2018white");
    EXPECT_EQ(shown("secret"), "(no file)");

    // Leads back to the very folder used before, yet it leaves the package on the way and
    // therefore counts as missing.
    write("package/demo.kuip", "<kuip><resource relativePath=\"../package/res\"/></kuip>");
    EXPECT_TRUE(add());
    EXPECT_EQ(shown("own"), "(no file)");
    // The package's name becomes part of a file name, so one with a path is refused. The next call
    // fails because no description of that name exists.
    EXPECT_FALSE(skin.addSubPackage("../package/demo", folder.filePath("package"), {}));
    EXPECT_FALSE(skin.addSubPackage("missing", folder.filePath("package"), {}));
}

TEST_F(SkinPackagesTest, APluginsPackStaysThroughEverySwitch)
{
    makePack("2018white", {"own"});
    const QString place = folder.filePath("package/res/2018white");
    // Belongs to no sub-package, so a switch does not unload it although it bears the name of a
    // skin. It stays until it is removed with the same name and folder.
    skin.addPluginResource("2018white.data", place);
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(shown("own"), "2018white");
    skin.removePluginResource("2018white.data", place);
    EXPECT_EQ(shown("own"), "(no file)");
}

TEST_F(SkinPackagesTest, IconsToBeFlushedAreNamedOnceForTheDefaultSkin)
{
    const QString settings = "HKEY_CURRENT_USER\\Software\\Tests";
    // The first two entries name no skin and so both stand for the default one, of which only the
    // first is used. The third is kept apart by its own skin.
    write("package/icon_flush.json",
          R"({"version": "2", "storage_relative_path": "icons", "icon_flush": [
                {"names": ["open"]}, {"names": ["save"]}, {"names": ["print"], "skin": "2019dark"}]})");
    EXPECT_TRUE(skin.addSubPackage("demo", folder.filePath("package"), settings));
    // Only icons that the package has named can be removed.
    IKResourceLoader& loader = *skin.getResourceLoader();
    EXPECT_TRUE(loader.removeIconFlushItem("open", "2018white"));
    // False because "save" came from the second entry for the default skin, which was passed over.
    EXPECT_FALSE(loader.removeIconFlushItem("save", "2018white"));
    EXPECT_TRUE(loader.removeIconFlushItem("print", "2019dark"));
}
