/*
 * Checks how a skin is looked up, completed by its base skins, switched to and announced. The
 * fixture writes a default skin named "base" into a temporary folder, and the tests add further
 * skin folders beside it, each with a colour file and often a skin.ini. After switchSkin they read
 * colours of the class "Thing" through KDrawHelper, so they see what the drawing code would get
 * and not just what the skin object reports.
 */
#include "ui/theme/NuvoSkin.h"
#include "support/Files.h"

#include "support/GuiTest.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/IKThememLoader.h"

#include <QProcess>
#include <QTemporaryDir>

namespace {

// Tests with skins in the test's own folder. Each skin has one class that shows from which file it was read.
class NuvoSkinTest : public support::GuiTest
{
protected:
    // The application name "vek" decides both the colour file that is looked for, vek.kuip, and
    // the group that is read from skin.ini. The default skin is described by hand here, and it is
    // what a lookup returns when a skin can't be found.
    NuvoSkinTest()
    {
        makeSkin("base", "", "<color name='own' value='#0000ff'/><color name='text' value='#000001'/>");
        NuvrDiviveInfo suite;
        suite.appName = "vek";
        skin.setDiviveInfo(suite);
        NuvoSkinInfo base;
        base.name = "base";
        base.path = folder.filePath("base");
        base.colorXml = base.path + "/vek.kuip";
        skin.setDefaultBaseSkinInfo(base);
        skin.addSearchPath(folder.path());
    }

    void write(const QString& path, const QString& text)
    {
        const QString file = folder.filePath(path);
        support::writeFile(file, text.toUtf8());
    }

    void makeSkin(const QString& name, const QString& description, const QString& properties)
    {
        write(name + "/vek.kuip",
              "<kuip><theme><style class='Thing'>" + properties + "</style></theme></kuip>");
        // An empty description writes no skin.ini, which makes the folder a skin of the old
        // layout. A skin.ini that is already there stays.
        if (!description.isEmpty())
            write(name + "/skin.ini", description);
    }

    // Depends on the theme in use, so a switch that failed still shows the colours of the skin
    // before it. The invalid fallback can't be mistaken for a colour of a skin.
    static QColor color(const QString& property)
    {
        return KDrawHelper::getColorFromTheme("Thing", property, QColor());
    }

    // Declared before the skin so that it is destroyed after it, and the files outlive the object
    // that uses them.
    QTemporaryDir folder;
    NuvoSkin skin;
};

TEST_F(NuvoSkinTest, ASkinWithoutAFileForTheProgramIsShownWithThatOfTheSuite)
{
    NuvrDiviveInfo suite = skin.diviveInfo();
    suite.hostId = "vekoffice";
    skin.setDiviveInfo(suite);
    write("one/skin.ini", "[vekoffice]\nbaseSkin=base\n[common]\nbaseSkin=common\n");
    // A description alone doesn't make a skin: there is neither a vek.kuip nor a vekoffice.kuip
    // yet, so the default comes back.
    EXPECT_NE(skin.tryFindSkin("one").name, "one");
    write("one/vekoffice.kuip",
          "<kuip><theme><style class='Thing'><color name='own' value='#ff0000'/></style></theme></kuip>");
    EXPECT_EQ(skin.tryFindSkin("one").baseSkin, "base");
    EXPECT_TRUE(skin.switchSkin("one", false));
    EXPECT_EQ(color("own"), QColor(Qt::red));
    EXPECT_EQ(color("text"), QColor("#000001"));
}

TEST_F(NuvoSkinTest, TheCommonGroupFillsTheApplicationsGroup)
{
    // An empty entry counts as missing, so xmlFile is taken from the common group, while baseSkin
    // keeps the value of the application's own group. The group "other" belongs to neither and is
    // ignored.
    makeSkin("one",
             "[vek]\nbaseSkin=base\nxmlFile=\n[other]\nrccFile=other.rcc\n"
             "[common]\nbaseSkin=common\nxmlFile=ui.xml\n",
             "");
    const NuvoSkinInfo info = skin.tryFindSkin("one");
    EXPECT_EQ(info.name, "one");
    EXPECT_EQ(info.path, folder.filePath("one"));
    EXPECT_EQ(info.baseSkin, "base");
    EXPECT_EQ(info.xmlFile, "ui.xml");
    EXPECT_EQ(info.rccFile, "");
}

TEST_F(NuvoSkinTest, TheSecondApplicationsGroupReplacesTheFirstWhole)
{
    makeSkin("two", "[vek]\nbaseSkin=base\nstyle=First\n[pdf]\nstyle=Second\n", "");
    NuvrDiviveInfo suite = skin.diviveInfo();
    suite.hasSecondApp = true;
    suite.secondAppName = "pdf";
    skin.setDiviveInfo(suite);
    const NuvoSkinInfo info = skin.tryFindSkin("two");
    EXPECT_EQ(info.style, "Second");
    // The group "pdf" has no baseSkin, and the one from "vek" must not shine through.
    EXPECT_EQ(info.baseSkin, "");
    // The path is filled in although no such file was written.
    EXPECT_EQ(info.secondColorXml, folder.filePath("two/pdf.kuip"));
}

TEST_F(NuvoSkinTest, AFolderWithoutDescriptionIsASkinOfTheOldLayout)
{
    makeSkin("old", "", "");
    NuvoSkinInfo oldVersion;
    oldVersion.style = "OldStyle";
    oldVersion.baseSkin = "base";
    skin.setOldVersionSkinInfo(oldVersion);
    EXPECT_EQ(skin.tryFindSkin("old").style, "OldStyle");
    EXPECT_EQ(skin.tryFindSkin("old").baseSkin, "base");
}

TEST_F(NuvoSkinTest, ReturnsTheDefaultForAMissingSkin)
{
    write("later/skin.ini", "[common]\nstyle=NuvoStyle\n");
    EXPECT_EQ(skin.tryFindSkin("later").name, "base");
    // Adds the missing colour file to the folder, which is enough for the same lookup to succeed.
    makeSkin("later", "", "");
    EXPECT_EQ(skin.tryFindSkin("later").name, "later");
}

TEST_F(NuvoSkinTest, AMissingSkinIsReplacedOnlyAtTheStart)
{
    int changes = 0;
    QObject::connect(&skin, &NuvoSkin::inner_skinChanged, [&] { ++changes; });
    // No skin is in use yet, so the default steps in and the switch succeeds. Later the same call
    // fails and the current skin stays.
    EXPECT_TRUE(skin.switchSkin("missing", false));
    EXPECT_EQ(skin.getSkinInfo().name, "base");
    EXPECT_EQ(changes, 0);

    EXPECT_FALSE(skin.switchSkin("missing", false));
    EXPECT_FALSE(skin.getLastSkinSwitchResult());
    // Switching to the skin that is already in use reports false as well, unless the second
    // argument is true, as in the last step. Only that step is announced.
    EXPECT_FALSE(skin.switchSkin("base", false));
    EXPECT_EQ(skin.getSkinInfo().name, "base");
    EXPECT_EQ(color("own"), QColor("#0000ff"));

    makeSkin("otherUi", "[common]\nxmlFile=other.xml\n", "");
    EXPECT_FALSE(skin.switchSkin("otherUi", false));
    EXPECT_EQ(color("own"), QColor("#0000ff"));
    EXPECT_EQ(changes, 0);

    EXPECT_TRUE(skin.switchSkin("base", true));
    EXPECT_TRUE(skin.getLastSkinSwitchResult());
    EXPECT_EQ(changes, 1);
}

TEST_F(NuvoSkinTest, ASkinRefinesItsBases)
{
    // The colour closest to the chosen skin wins: "text" is set in all three skins and comes from
    // "top", "middle" from the skin between, and "own" from the end of the chain.
    makeSkin("middle", "[common]\nbaseSkin=base\n",
             "<color name='text' value='#000002'/><color name='middle' value='#00ff00'/>");
    makeSkin("top", "[common]\nbaseSkin=middle\n", "<color name='text' value='#000003'/>");
    ASSERT_TRUE(skin.switchSkin("top", false));
    EXPECT_EQ(color("text"), QColor("#000003"));
    EXPECT_EQ(color("middle"), QColor("#00ff00"));
    EXPECT_EQ(color("own"), QColor("#0000ff"));
}

TEST_F(NuvoSkinTest, BasesThatNameEachOtherAreLoadedOnce)
{
    // Loading must stop when the chain comes back to "left", and the colours of "left" must still
    // win over those of its base.
    makeSkin("left", "[common]\nbaseSkin=right\n", "<color name='text' value='#000004'/>");
    makeSkin("right", "[common]\nbaseSkin=left\n", "<color name='right' value='#ff0000'/>");
    ASSERT_TRUE(skin.switchSkin("left", false));
    EXPECT_EQ(color("text"), QColor("#000004"));
    EXPECT_EQ(color("right"), QColor("#ff0000"));
}

TEST_F(NuvoSkinTest, ThePacksOfASkinAndItsBasesComeAndGoWithIt)
{
    for (const QString& name : {QString("middle"), QString("top")}) {
        makeSkin(name, "[common]\nrccFile=skin.rcc\nbaseSkin=" + QString(name == "top" ? "middle" : "base"),
                 "");
        // Each pack holds one file named after its skin, so a listing of ":/" shows which packs
        // are registered.
        write(name + "/of" + name, name);
        write(name + "/pack.qrc", "<RCC><qresource><file>of" + name + "</file></qresource></RCC>");
        const QString path = folder.filePath(name);
        ASSERT_EQ(QProcess::execute(RCC, {"--binary", path + "/pack.qrc", "-o", path + "/skin.rcc"}), 0);
    }
    // The name filter keeps out resources that don't come from these packs.
    const auto resources = [] { return QDir(":/").entryList({"ofmiddle", "oftop"}); };
    ASSERT_TRUE(skin.switchSkin("top", false));
    EXPECT_EQ(resources(), QStringList({"ofmiddle", "oftop"}));
    // The pack of "middle" was loaded as that of a base and must remain when its own skin takes
    // over, while the pack of "top" has to go.
    ASSERT_TRUE(skin.switchSkin("middle", false));
    EXPECT_EQ(resources(), QStringList("ofmiddle"));
    ASSERT_TRUE(skin.switchSkin("base", false));
    EXPECT_EQ(resources(), QStringList());
}

TEST_F(NuvoSkinTest, APaletteOfItsOwnRecoloursTheBaseSkin)
{
    const QString palette =
        "<kuip><theme><style class='Palette'><color name='ink' value='%1'/></style></theme></kuip>";
    write("base/palette.kuip", palette.arg("#111111"));
    // The base skin takes its text colour from a palette file that it imports by name. A skin with
    // a file of the same name can replace it there.
    write("base/vek.kuip", "<kuip><import path='palette.kuip'/><theme><style class='Thing'>"
                           "<color name='text' value='Palette::ink'/></style></theme></kuip>");
    // The two skins have the same files and differ only in paletteOverride, so the flag alone
    // decides between #eeeeee and #111111.
    for (const QString& name : {QString("dark"), QString("plain")}) {
        write(name + "/vek.kuip", "<kuip/>");
        write(name + "/palette.kuip", palette.arg("#eeeeee"));
        write(name + "/skin.ini",
              "[common]\nbaseSkin=base\npaletteOverride=" + QString(name == "dark" ? "1" : "0") + '\n');
    }
    ASSERT_TRUE(skin.switchSkin("dark", false));
    EXPECT_EQ(color("text"), QColor("#eeeeee"));
    ASSERT_TRUE(skin.switchSkin("plain", false));
    EXPECT_EQ(color("text"), QColor("#111111"));
}

TEST_F(NuvoSkinTest, ABrokenFileDoesNotTakeTheRestOfTheSkinWithIt)
{
    makeSkin("broken", "[common]\nbaseSkin=base\n", "");
    // Replaces the valid file with one that breaks off inside an attribute. The switch still
    // succeeds, and "own" comes from the base skin.
    write("broken/vek.kuip", "<kuip><theme><style class='Thing'><color name='own' val");
    EXPECT_TRUE(skin.switchSkin("broken", false));
    EXPECT_EQ(color("own"), QColor("#0000ff"));
}

TEST_F(NuvoSkinTest, ListenersHearOfASwitchInOrder)
{
    // Done before anyone listens, so that only the second switch is recorded.
    skin.switchSkin("base", false);
    QStringList heard;
    skin.setSkinChangeSlot([&] { heard.append("slot"); });
    QObject::connect(&skin, &NuvoSkin::inner_skinChanged, [&] { heard.append("inner"); });
    QObject::connect(&skin, &NuvoSkin::skinChanged, [&] { heard.append("outer"); });
    skin.switchSkin("base", true);
    EXPECT_EQ(heard, QStringList({"slot", "inner"}));
    // The signal skinChanged arrives only when events are processed, after switchSkin has
    // returned. The slot and inner_skinChanged run during the switch, in that order.
    QCoreApplication::processEvents();
    EXPECT_EQ(heard, QStringList({"slot", "inner", "outer"}));
}

TEST_F(NuvoSkinTest, TheUsersColoursSurviveARestart)
{
    const QString file = folder.filePath("user/colors.kuip");
    skin.switchSkin("base", false);
    skin.getTheme()->setUserColor("Thing", "text", Qt::green);
    skin.saveUserCfg(file);

    // Loading the skin again drops the user's colour from memory, as a restart would, so the green
    // that follows can only come from the file.
    skin.switchSkin("base", true);
    EXPECT_EQ(color("text"), QColor("#000001"));
    skin.restoreUserCfg(file);
    EXPECT_EQ(color("text"), QColor(Qt::green));

    // Removes the file and also the colours that were restored from it, without another switch.
    skin.removeUserCfg(file);
    EXPECT_EQ(color("text"), QColor("#000001"));
    EXPECT_FALSE(QFileInfo::exists(file));
}

TEST_F(NuvoSkinTest, FontScalingFactorTakesOnlyNewPositiveValues)
{
    int changes = 0;
    QObject::connect(&skin, &NuvoSkin::fontScalingFactorChanged, [&] { ++changes; });
    // Neither 0 nor -1 changes the factor or sends the signal. The second 1.25 is no change
    // either, which leaves a count of 1.
    skin.setFontScalingFactor(0);
    skin.setFontScalingFactor(-1);
    EXPECT_DOUBLE_EQ(skin.fontScalingFactor(), 1.0);
    skin.setFontScalingFactor(1.25);
    skin.setFontScalingFactor(1.25);
    EXPECT_DOUBLE_EQ(skin.fontScalingFactor(), 1.25);
    EXPECT_EQ(changes, 1);
}

} // namespace
