/*
 * Checks the values that a user sets over those of a skin. KSkin::setThemeData() takes a kind, a
 * class, a name and a list of strings, and an empty list takes the value back. The tests read the
 * result through the skin's theme loader, the application's font, the saved file or the proxy for
 * QML pages. The fixture counts the change signals, so that refused values can be told from
 * accepted ones.
 */
#include "skin/SkinManagerTest.h"

#include "core/UsageEvents.h"
#include "ui/skin/KSkinQmlProxy.h"
#include "ui/skin/SuiteSkin.h"
#include "ui/theme/IKThememLoader.h"

namespace {

// Notes two digits for each event, bold and then italic: "10" is bold without italic.
class Events : public corvane::IUsageEventReceiver
{
public:
    Events() { corvane::setUsageEventReceiver(this); }
    ~Events() override { corvane::setUsageEventReceiver(nullptr); }
    void receiveUsageEvent(const QString&, const corvane::UsageValues& values, int) override
    {
        styles << values["is_bold"] + values["is_italic"];
    }
    QStringList styles;
};

class UserThemeDataTest : public SkinManagerTest
{
protected:
    // The skin is made and described before setupXml() loads it. Its green text is what must
    // reappear when a user's value is taken back. The signal is connected last, so that loading
    // doesn't count as a change.
    UserThemeDataTest()
    {
        makeSkin("2018white", "<style class=\"Box\"><color name=\"text\" value=\"#00FF00\"/></style>");
        describeSuiteTo(skin);
        skin.setupXml("tests");
        QObject::connect(&skin, &KSkin::userThemeDataChanged, [this] { ++changes; });
    }

    KSkin skin;
    // Refers to an object that the skin hands out, so it has to be declared after the skin:
    // members are initialised in that order.
    IKThememLoader& theme = *skin.getTheme();
    int changes = 0;
};

} // namespace

TEST_F(UserThemeDataTest, AValueReplacesTheSkinsUntilItIsTakenBack)
{
    skin.setThemeData("color", "Box", "text", {"#FF0000"});
    EXPECT_EQ(theme.getColor("Box", "text", QColor()), QColor(Qt::red));
    skin.setThemeData("color", "Box", "text", {});
    EXPECT_EQ(theme.getColor("Box", "text", QColor()), QColor(Qt::green));
    skin.setThemeData("hint", "Box", "width", {"12"});
    EXPECT_EQ(theme.getHint("Box", "width", 0), 12);
    skin.setThemeData("image", "Box", "back", {"back.png"});
    EXPECT_TRUE(theme.hasUserImageHref("Box", "back"));
    // Setting the colour, taking it back, the hint and the image make four changes. Taking a value
    // back counts like setting one.
    EXPECT_EQ(changes, 4);
}

TEST_F(UserThemeDataTest, GradientsNeedTwoStopsToBeginWithAndFiniteNumbers)
{
    // A type and five numbers without any stop are refused, and no change is signalled.
    skin.setThemeData("gradient", "Box", "back", {"linearGradient", "0", "0", "1", "0", "0"});
    EXPECT_FALSE(theme.hasUserGradient("Box", "back"));
    EXPECT_EQ(changes, 0);
    // Stops follow as pairs of colour and position. The position "nan" becomes 0, so red stands at
    // 0. Green and blue both stand at 1, and the later one replaces the earlier, which leaves red
    // at 0 and blue at 1.
    skin.setThemeData(
        "gradient", "Box", "back",
        {"linearGradient", "0", "0", "1", "0", "0", "#FF0000", "nan", "#00FF00", "1", "#0000FF", "1"});
    const QGradient gradient = theme.getGradient("Box", "back", QGradient());
    EXPECT_EQ(gradient.stops(), QGradientStops({{0, Qt::red}, {1, Qt::blue}}));
    EXPECT_EQ(gradient.coordinateMode(), QGradient::ObjectBoundingMode);
    EXPECT_EQ(changes, 1);
}

TEST_F(UserThemeDataTest, AFontKeepsWhatIsntNamedFromTheApplication)
{
    const Events events;
    QFont font = QApplication::font();
    // With a size in pixels, the font's own pointSizeF() is -1. The size to compare with therefore
    // comes from QFontInfo, which converts it to points.
    font.setPixelSize(24);
    QApplication::setFont(font);
    skin.setThemeData("font", "Box", "text", {"Serif"});
    const QFont plain = theme.getFont("Box", "text", QFont());
    EXPECT_EQ(plain.family(), "Serif");
    EXPECT_EQ(plain.pixelSize(), -1) << "would be scaled for the screen a second time";
    EXPECT_DOUBLE_EQ(plain.pointSizeF(), QFontInfo(font).pointSizeF());
    // Only the family was named, so no event about bold or italic is due.
    EXPECT_TRUE(events.styles.isEmpty());

    // The list holds family, size, bold, italic and scaling factor. Bold and italic are reported
    // one after the other, so the first event has bold alone.
    skin.setThemeData("font", "Box", "text", {"Serif", "inf", "true", "true", "1.5"});
    EXPECT_EQ(events.styles, QStringList({"10", "11"}));
    EXPECT_EQ(skin.fontScalingFactor(), 1.5);
    // A factor that isn't finite is ignored, and the 1.5 from before stays.
    skin.setThemeData("font", "Box", "text", {"Serif", "10", "false", "false", "inf"});
    EXPECT_EQ(skin.fontScalingFactor(), 1.5);
    skin.setThemeData("font", "Box", "text", {"Serif"});
    // The application's font is already enlarged by 1.5, so the theme must hold the size without
    // the factor: 10 points if the application has 15.
    EXPECT_NEAR(theme.getFont("Box", "text", QFont()).pointSizeF() * 1.5,
                QFontInfo(QApplication::font()).pointSizeF(), 0.1)
        << "would be scaled a second time";
    // Taking the font back also returns the scaling factor to that of the desktop.
    skin.setThemeData("font", "Box", "text", {});
    EXPECT_EQ(skin.fontScalingFactor(), corvane::desktopTextScale());
    EXPECT_FALSE(theme.hasUserFont("Box", "text"));
}

TEST_F(UserThemeDataTest, TheApplicationHasTheUsersFontUntilItIsTakenBack)
{
    const QString family = QApplication::font().family();
    // The name of the font that is really used, as font dialogs need it.
    const auto found = [](const char* name) { return QFontInfo(QFont(name)).family(); };
    // Under this class name the font becomes that of the whole application.
    skin.setThemeData("font", "_GlobalUserStyle", "text", {"Serif", "9", "false", "false", "1.5"});
    EXPECT_EQ(QApplication::font().family(), found("Serif"));
    // A second font follows without taking back the first, so the family that returns at the end
    // must be the one from before both, not Serif.
    skin.setThemeData("font", "_GlobalUserStyle", "text", {"Monospace", "9", "false", "false", "1.5"});
    EXPECT_EQ(QApplication::font().family(), found("Monospace"));
    skin.setFontScalingFactor(corvane::desktopTextScale());
    skin.setThemeData("font", "_GlobalUserStyle", "text", {});
    EXPECT_EQ(QApplication::font().family(), family);
}

TEST_F(UserThemeDataTest, IconsInAClassFollowItsColours)
{
    QPixmap pixmap(8, 8);
    pixmap.fill(Qt::white);
    // The first colour becomes IconBaseColor and the second IconThemeColor. When a list with one
    // colour follows, the base colour changes and blue is still there as the other.
    skin.setThemeData("icon_color", "Box", "", {"#FF0000", "#0000FF"});
    QHash<QString, QColor> colors;
    skin.getIconSkinColor("Box", colors);
    EXPECT_EQ(colors["IconBaseColor"], QColor(Qt::red));
    skin.setThemeData("icon_color", "Box", "", {"#00FF00"});
    skin.getIconSkinColor("Box", colors);
    EXPECT_EQ(colors["IconBaseColor"], QColor(Qt::green));
    EXPECT_EQ(colors["IconThemeColor"], QColor(Qt::blue));
    // These colours were all that the user had set for the class, so the class itself must be gone
    // from the user's values.
    skin.setThemeData("icon_color", "Box", "", {});
    EXPECT_FALSE(theme.hasUserThemeClass("Box"));
}

TEST_F(UserThemeDataTest, AnotherSkinsValuesStayOutOfTheDefaultSkinsFile)
{
    const QString file = folder.filePath("themes/default/userCfg/vekoffice.kuip");
    skin.setThemeData("color", "Box", "text", {"#FF0000"});
    skin.saveUserCfg();
    QFile saved(file);
    ASSERT_TRUE(saved.open(QFile::ReadOnly));
    const QByteArray text = saved.readAll();
    // From here on, what is set and saved belongs to another skin. The default skin's file must
    // keep the very bytes that were read above.
    skin.switchSkin("2018white_dark", false);
    skin.setThemeData("color", "Box", "text", {"#0000FF"});
    skin.saveUserCfg();
    saved.seek(0);
    EXPECT_EQ(saved.readAll(), text);
    // Hex digits may be written in either case.
    EXPECT_TRUE(text.contains("#FF0000") || text.contains("#ff0000"));
}

TEST_F(UserThemeDataTest, QmlPagesAreTold)
{
    KSkinQmlProxy proxy;
    int changed = 0;
    QObject::connect(&proxy, &KSkinQmlProxy::signalsSkinChanged, [&changed] { ++changed; });
    // The proxy gives colours with the opacity in front: ff for opaque, then 00ff00. A fallback
    // for a name that the skin doesn't know comes back in the same form.
    EXPECT_EQ(proxy.getColorFromTheme("Box", "text"), "#ff00ff00");
    EXPECT_EQ(proxy.getColorFromTheme("Box", "none", "#123456"), "#ff123456");
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(changed, 1);
}
