#include "skin/SkinManagerTest.h"

#include "support/Files.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/IKResourceLoader.h"

#include <QIconEngine>
#include <QPixmap>

namespace {

QByteArray iconClass(const char* name, const char* color)
{
    return QByteArray("<style class='") + name + "'><color name='stylebaseFill' value='" + color +
           "'/></style>";
}

class KSkinIconsTest : public SkinManagerTest
{
protected:
    KSkinIconsTest()
    {
        makeSkin("2018white", iconClass("Area", "#ff0000") + iconClass("Area_Official", "#0000ff"));
        // In this skin, the area's colours come from a class with another name.
        makeSkin("2018white_dark", iconClass("Base", "#00ff00") + "<style class='Area' base='Base'/>");
        support::writeFile(folder.filePath("square.svg"),
                           "<svg xmlns='http://www.w3.org/2000/svg' width='16' height='16'>"
                           "<rect class='stylebaseFill' width='16' height='16' fill='#000000'/></svg>");
        describeSuiteTo(skin);
        skin.setupXml("tests");
        KDrawHelper::addIconSearchDir(2, folder.path());
        square = KDrawHelper::loadIcon("square");
        child.setParent(&area);
    }

    static QColor colorOf(const QIcon& icon) { return icon.pixmap(16, 16).toImage().pixelColor(8, 8); }

    KSkin skin;
    QIcon square;
    QObject area;
    QObject child;
};

} // namespace

TEST_F(KSkinIconsTest, ObjectsTakeTheColoursOfTheirArea)
{
    EXPECT_EQ(colorOf(skin.bindIconColor(&child, square, false)), QColor("black"));
    // The area may be registered after the first call.
    skin.regIconThemeArea(&area, "Area", true);
    const QIcon red = skin.bindIconColor(&child, square, false);
    EXPECT_EQ(colorOf(red), QColor("#ff0000"));
    EXPECT_EQ(colorOf(skin.bindIconColor(&child, red, true)), QColor("#0000ff"));
    EXPECT_EQ(skin.bindIconColor(&child, square, false).cacheKey(), red.cacheKey());
    EXPECT_EQ(skin.getIconOriginalCacheKey(red), square.cacheKey());
}

TEST_F(KSkinIconsTest, ANewObjectDoesntTakeTheColoursOfADeletedOne)
{
    skin.regIconThemeArea(&area, "Area", false);
    alignas(QObject) char place[sizeof(QObject)];
    auto* object = new (place) QObject(&area);
    EXPECT_EQ(colorOf(skin.bindIconColor(object, square, false)), QColor("#ff0000"));
    // Also ends the skin's connection.
    object->disconnect();
    object->~QObject();
    object = new (place) QObject;
    EXPECT_EQ(colorOf(skin.bindIconColor(object, square, false)), QColor("black"));
    object->~QObject();
}

TEST_F(KSkinIconsTest, PicturesOfAProgramAreNotKept)
{
    static int living = 0;
    struct Picture : QIconEngine
    {
        Picture() { ++living; }
        ~Picture() override { --living; }
        void paint(QPainter*, const QRect&, QIcon::Mode, QIcon::State) override {}
        QIconEngine* clone() const override { return new Picture; }
    };
    skin.regIconThemeArea(&area, "Area", false);
    {
        const QIcon picture(new Picture);
        EXPECT_EQ(KDrawHelper::bindIconStyleColor(picture, &child).cacheKey(), picture.cacheKey());
    }
    EXPECT_EQ(living, 0);
}

TEST_F(KSkinIconsTest, BoundIconsFollowTheSkinImmediately)
{
    skin.regIconThemeArea(&area, "Area", false);
    const QIcon icon = KDrawHelper::bindIconStyleColor(square, &child);
    QColor seen;
    QObject::connect(&skin, &KSkin::inner_skinChanged, [&] { seen = colorOf(icon); });
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(seen, QColor("#00ff00"));
    skin.switchSkin("2018white", false);
    EXPECT_EQ(seen, QColor("#ff0000"));
}

TEST_F(KSkinIconsTest, TheUsersColoursOverrideTheBaseClass)
{
    const QString file =
        support::writeFile(folder.filePath("halves.svg"),
                           "<svg xmlns='http://www.w3.org/2000/svg' width='16' height='16'>"
                           "<rect class='skinbase' width='16' height='10' fill='#000000'/>"
                           "<rect class='stylebaseFill' y='10' width='16' height='6' fill='#000000'/></svg>");
    skin.switchSkin("2018white_dark", false);
    const QIcon halves = KDrawHelper::loadIcon("halves");
    const auto colors = [](const QIcon& icon) {
        const QImage image = icon.pixmap(16, 16).toImage();
        return QList<QColor>{image.pixelColor(8, 4), image.pixelColor(8, 13)};
    };
    const QIcon before = skin.bindIconStyleColor(halves, "Area");
    skin.setThemeData("icon_color", "Area", "", {"#FF0000"});
    const QList<QColor> expected = {QColor("#ff0000"), QColor("#00ff00")};
    EXPECT_EQ(colors(before), expected);
    EXPECT_TRUE(QFile::copy(file, folder.filePath("later.svg")));
    EXPECT_EQ(colors(skin.bindIconStyleColor(KDrawHelper::loadIcon("later"), "Area")), expected);

    skin.setThemeData("icon_color", "Area", "", {});
    skin.setThemeData("icon_color", "Base", "", {"#0000FF"});
    EXPECT_EQ(colors(before).first(), QColor("#0000ff"));
}

TEST_F(KSkinIconsTest, ASkinsOwnIconHidesTheLibrarys)
{
    const QDir icons(folder.filePath("skins/2018white_dark/icons"));
    // The library has the second icon without a size in its name, in a size that the skin lacks.
    std::vector<QIcon> shipped;
    for (const QString name : {"button_stroke_plus", "checkbox_m_16_selected"}) {
        shipped.push_back(KDrawHelper::loadIcon(name));
        EXPECT_FALSE(shipped.back().pixmap(16, 16).isNull());
        support::writeFile(icons.filePath(name + ".svg"),
                           "<svg xmlns='http://www.w3.org/2000/svg' width='24' height='24'>"
                           "<rect width='24' height='24' fill='#000000'/></svg>");
    }
    support::writeFile(
        folder.filePath("skins/2018white_dark/tests.kuip"),
        "<kuip><resource><icon type='svg'><path custompath='icons'/></icon></resource></kuip>");
    skin.switchSkin("2018white_dark", false);
    for (const QIcon& icon : shipped)
        EXPECT_EQ(colorOf(icon), QColor("black"));
}

TEST_F(KSkinIconsTest, NamesBelongToAThemeClassThatExists)
{
    skin.regNonAreaIconTheme({"square"}, "No such class", false);
    EXPECT_EQ(skin.findNonAreaIconThemeName("square"), "");
    skin.regNonAreaIconTheme({"square"}, "Area", false);
    EXPECT_EQ(colorOf(KDrawHelper::bindIconStyleColorByIconName(square, "square")), QColor("#ff0000"));

    const QImage image = QImage::fromData(KDrawHelper::getSkinIconByteData("square", "Area", 24, 24));
    EXPECT_EQ(image.size(), QSize(24, 24));
    EXPECT_EQ(image.pixelColor(12, 12), QColor("#ff0000"));
    EXPECT_TRUE(skin.loadSkinIconByteData("square", "Area", 0, 24).isEmpty());

    uint icons = 0;
    uint others = 0;
    skin.getResourceLoader()->retrieveIconStatistics(icons, others, others, others);
    const uint before = icons;
    EXPECT_TRUE(skin.loadSkinIconByteData("made up", "Area", 24, 24).isEmpty());
    EXPECT_FALSE(skin.loadSkinIconByteData("square;made up", "Area", 24, 24).isEmpty());
    skin.getResourceLoader()->retrieveIconStatistics(icons, others, others, others);
    EXPECT_EQ(icons, before + 1) << "would also be stored in the area's colours, and never be removed";
}

TEST_F(KSkinIconsTest, CleanSurfaceAreasReachTheirChildrenUntilTheyEnd)
{
    auto surface = std::make_unique<QWidget>();
    QWidget inner(surface.get());
    skin.regCleanSurfaceArea(surface.get(), "");
    EXPECT_EQ(skin.findCleanSurfaceAreaName(&inner), "QWidget");
    EXPECT_TRUE(KDrawHelper::checkCleanSurface(&inner));
    skin.removeCleanSurfaceArea(surface.get());
    EXPECT_FALSE(KDrawHelper::checkCleanSurface(&inner));
    inner.setParent(nullptr);
}
