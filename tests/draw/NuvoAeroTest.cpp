/*
 * Checks how windows share a styled background, how widgets on it become translucent and how
 * shadow windows get their look. A host class supplies settings and permitted features and logs
 * what it is told; windows are registered as standalone, or as subordinate to a standalone one.
 * Registered windows are then painted through grab, and the pixels or the recorded opacity show
 * what the layer painter and drawBackGround made of the settings. A window has to be shown before
 * it can be registered, so the fixture shows the main one at once.
 */
#include "ui/draw/NuvoAero.h"

#include "support/ThemedTest.h"
#include "ui/draw/KAeroManager.h"
#include "ui/draw/KDCPainterAdapter.h"
#include "ui/draw/KDrawHelperBackground.h"
#include "ui/draw/NuvoAeroLayerPainter.h"
#include "ui/windows/NuvoShadowBorder.h"

#include <QStyleOption>

namespace {

// Stands in for the application: settings live in a map, a write can be refused, and one feature
// can be forbidden. With -1 no feature is.
class HostAero : public NuvoAero
{
public:
    QVariant aeroSetting(const QString& key, const QVariant& defaultValue) const override
    {
        return settings.value(key, defaultValue);
    }
    bool setAeroSetting(const QString& key, const QVariant& value) override
    {
        if (!isRefusing)
            settings[key] = value;
        return !isRefusing;
    }
    bool allowFeature(Feature feature) const override { return feature != forbidden; }
    void windowFeatureEnabled(QWidget* window, Feature feature, bool enabled) const override
    {
        // Each call adds name, feature and state, so feature 1 switched on for the main window
        // reads "Main 1 1;". The log is mutable because the method is const.
        told += QString("%1 %2 %3;").arg(window->objectName()).arg(feature).arg(enabled);
    }

    QVariantMap settings;
    bool isRefusing = false;
    int forbidden = -1;
    mutable QString told;
};

// A window that paints itself as a host's windows do.
class Window : public QWidget
{
public:
    explicit Window(const QString& name, QWidget* parent = nullptr)
        : QWidget(parent, Qt::Window | Qt::FramelessWindowHint)
    {
        setObjectName(name);
        // The name is also the theme class, so a window called Main takes its look from the style
        // Main.
        setProperty("themeClassName", name);
        resize(100, 100);
    }

    KDrawHelper::KDrawBackGroundExArgs look;

protected:
    void paintEvent(QPaintEvent*) override
    {
        NuvoAeroLayerPainter painter(this, 1);
        EXPECT_FALSE(painter.needRefreshLayer());
        QStyleOption option;
        option.initFrom(this);
        KDrawHelper::drawBackGround(&painter, rect(), objectName(), &option, look);
    }
};

// Records the opacity with which it is painted.
class Part : public QWidget
{
public:
    Part(QWidget* parent, const char* themeClass)
        : QWidget(parent)
    {
        setProperty("themeClassName", themeClass);
        // The main window is already visible when a part is created, and Qt does not show such a
        // late child by itself.
        show();
    }

    double opacity = -1;
    double modifiedOpacity = -1;

protected:
    void paintEvent(QPaintEvent*) override
    {
        // The painter is a temporary that ends with this statement, because a widget can have one
        // active painter at a time.
        opacity = NuvoAeroLayerPainter(this, 1).opacity();
        QPainter painter(this);
        {
            // Changes the opacity of an ordinary painter for as long as it lives and then restores
            // it.
            const NuvoAeroLayerPainter::Modifier modifier(&painter, 1);
            modifiedOpacity = painter.opacity();
        }
        EXPECT_EQ(painter.opacity(), 1);
    }
};

// The gradient is red up to its middle and blue from there on, a hard edge at x = 50 in a window
// 100 wide.
const char theme[] = "<style class='Main'><linearGradient name='background' start='0,0' end='1,0'>"
                     "<color position='0' value='#ff0000'/><color position='0.5' value='#ff0000'/>"
                     "<color position='0.5001' value='#0000ff'/><color position='1' value='#0000ff'/>"
                     "</linearGradient></style>"
                     "<style class='Popup'><color name='background' value='#ffffff'/>"
                     "<color name='border' value='#008000'/></style>"
                     "<style class='Thin'><hint name='LayerThickPercent' value='50'/></style>"
                     "<style class='Solid'><hint name='LayerHints' value='0'/></style>";

class NuvoAeroTest : public support::ThemedTest
{
protected:
    NuvoAeroTest()
    {
        setTheme(theme);
        main.move(100, 100);
        main.show();
        popup.resize(40, 40);
    }

    static QColor pixel(QWidget& window, int x, int y) { return window.grab().toImage().pixelColor(x, y); }

    HostAero aero;
    // The order matters at destruction: the popup goes before its parent, which would otherwise
    // delete a member, and both go before the object they are registered with.
    Window main{"Main"};
    Window popup{"Popup", &main};
};

} // namespace

TEST_F(NuvoAeroTest, RegistersNativeWindowsOnce)
{
    Window other("Other");
    EXPECT_FALSE(aero.addStandaloneWindow(nullptr));
    // Refused because the window has not been shown yet.
    EXPECT_FALSE(aero.addStandaloneWindow(&other));
    EXPECT_TRUE(aero.addStandaloneWindow(&main));
    EXPECT_EQ(aero.told, "Main 1 1;Main 2 1;");
    EXPECT_FALSE(aero.addStandaloneWindow(&main));
    EXPECT_EQ(aero.told, "Main 1 1;Main 2 1;");

    // Refused because the popup is still hidden. Below, the other window is visible but not
    // registered, so it cannot be the main one either.
    EXPECT_FALSE(aero.addSubordinateWindow(&popup, &main, NuvoAero::StaticBackground));
    popup.show();
    other.show();
    EXPECT_FALSE(aero.addSubordinateWindow(&popup, &other, NuvoAero::StaticBackground));
    EXPECT_TRUE(aero.addSubordinateWindow(&popup, &main, NuvoAero::StaticBackground));
    EXPECT_TRUE(aero.addStandaloneWindow(&other));
    // A popup that already belongs to one window cannot be taken over by another.
    EXPECT_FALSE(aero.addSubordinateWindow(&popup, &other, NuvoAero::StaticBackground));
    EXPECT_EQ(aero.standaloneForSubordinateWindow(&popup), &main);
    EXPECT_TRUE(aero.removeStandaloneWindow(&main));
    // Removing a standalone window takes its subordinates with it.
    EXPECT_FALSE(aero.hasWindow(&popup));
}

TEST_F(NuvoAeroTest, WindowsLeaveWhenTheyDie)
{
    auto window = std::make_unique<Window>("Main");
    auto menu = std::make_unique<Window>("Popup");
    window->show();
    menu->show();
    aero.addStandaloneWindow(window.get());
    aero.addSubordinateWindow(menu.get(), window.get(), NuvoAero::AcrylicBackground);
    EXPECT_EQ(aero.styledBackgroundType(menu.get()), NuvoAero::AcrylicBackground);
    // The menu is no child of this window and lives on, but loses its registration along with it.
    window.reset();
    EXPECT_TRUE(aero.standaloneWindows().isEmpty());
    EXPECT_FALSE(aero.hasWindow(menu.get()));
    menu.reset();
    // Goes over the registered windows once more; both are dead and must not be touched.
    aero.setStyledBackgroundType(NuvoAero::AcrylicBackground);
}

TEST_F(NuvoAeroTest, TheBackgroundIsASettingOfTheHost)
{
    // Numbers that stand for no background give none, while a setting that does not exist gives
    // the static one.
    for (int unknown : {-1, 0, 4}) {
        HostAero other;
        other.settings["StyledBackground"] = unknown;
        EXPECT_EQ(other.styledBackgroundType(), NuvoAero::NoStyledBackground) << unknown;
    }
    EXPECT_EQ(aero.styledBackgroundType(), NuvoAero::StaticBackground);
    aero.addStandaloneWindow(&main);
    aero.told.clear();

    int changes = 0;
    QObject::connect(&aero, &NuvoAero::aeroChanged, [&] { ++changes; });
    aero.isRefusing = true;
    aero.setStyledBackgroundType(NuvoAero::AcrylicBackground);
    // A refused write leaves the old type in force and sends no signal.
    EXPECT_EQ(aero.styledBackgroundType(), NuvoAero::StaticBackground);
    EXPECT_EQ(changes, 0);
    aero.isRefusing = false;
    aero.setStyledBackgroundType(NuvoAero::NoStyledBackground);
    // Only the second feature is told as switched off; the first stays on.
    EXPECT_EQ(aero.told, "Main 2 0;");
    EXPECT_EQ(changes, 1);
    // The blurred wallpaper has its own setting.
    aero.setStyledBackgroundType(NuvoAero::GaussianBlurBackground);
    aero.setStyledBackgroundType(NuvoAero::AcrylicBackground);
    EXPECT_EQ(aero.settings["StyledBackground"], 0);
    EXPECT_EQ(changes, 3);
}

TEST_F(NuvoAeroTest, WidgetsInAStyledWindowAreTranslucent)
{
    Part plain(&main, ""), thin(&main, "Thin"), solid(&main, "Solid");
    // An opacity above 1 is cut to 1, as the plain part shows further down.
    aero.settings["LayerOpacityAcrylic"] = 1.7;
    aero.addStandaloneWindow(&main);
    main.grab();
    // Opacity is 0.2 with the static background. The Thin style halves it to 0.1, and a LayerHints
    // of 0 keeps the Solid part opaque.
    EXPECT_NEAR(plain.opacity, 0.2, 1e-6);
    EXPECT_NEAR(plain.modifiedOpacity, 0.2, 1e-6);
    EXPECT_NEAR(thin.opacity, 0.1, 1e-6);
    EXPECT_EQ(solid.opacity, 1);
    aero.setStyledBackgroundType(NuvoAero::AcrylicBackground);
    main.grab();
    EXPECT_EQ(plain.opacity, 1);
    EXPECT_EQ(thin.opacity, 0.5);
    // With the feature forbidden, widgets are opaque again although the background setting has not
    // changed.
    aero.forbidden = NuvoAero::StyledBackgroundFeature;
    main.grab();
    EXPECT_EQ(thin.opacity, 1);
}

TEST_F(NuvoAeroTest, AMovedPopupContinuesTheBackground)
{
    aero.addStandaloneWindow(&main);
    main.grab();
    popup.show();
    aero.addSubordinateWindow(&popup, &main, NuvoAero::StaticBackground);
    const QColor red(Qt::red), blue(Qt::blue), green(0, 128, 0);
    popup.move(130, 120);
    // The popup is 30 to the right of the main window, so its x of 10 is 40 there, left of the
    // edge at 50, and its x of 30 is 60, right of it.
    EXPECT_EQ(pixel(popup, 10, 20), red);
    EXPECT_EQ(pixel(popup, 30, 20), blue);
    EXPECT_EQ(pixel(popup, 0, 20), green);
    popup.move(150, 120);
    // Now x = 10 lies at 60 in the main window. When that window moves 30 to the right below, the
    // same pixel lies at 30 and turns red.
    EXPECT_EQ(pixel(popup, 10, 20), blue);
    main.move(130, 100);
    EXPECT_EQ(pixel(popup, 10, 20), red);
    // Without a styled background, the popup has its own colour.
    aero.setStyledBackgroundType(NuvoAero::NoStyledBackground);
    EXPECT_EQ(pixel(popup, 10, 20), QColor(Qt::white));
    EXPECT_EQ(pixel(popup, 0, 20), green);
}

TEST_F(NuvoAeroTest, AVeilLiesOverTheBackgroundAndNotOverTheBorder)
{
    popup.show();
    aero.addStandaloneWindow(&popup);
    popup.look.coverOpacity = 0.5;
    setTheme("<style class='Popup'><color name='background' value='#000000'/>"
             "<color name='border' value='#008000'/></style>");
    // Black under a half covering veil comes out as half of 255, so the veil is white. The border
    // keeps its exact colour because it is drawn after the veil.
    EXPECT_NEAR(pixel(popup, 20, 20).red(), 128, 1);
    EXPECT_EQ(pixel(popup, 0, 20), QColor(0, 128, 0));
}

TEST_F(NuvoAeroTest, ShadowsOfRoundWindowsAreOffUntilTheHostWantsThem)
{
    NuvoShadowBorder border(&main, nullptr, true, 5);
    EXPECT_FALSE(aero.isEnableShadowBorderRadius(false));
    EXPECT_FALSE(aero.attachShadowBorderProperties(&border, nullptr, "Main", false));
    // On refusal the border keeps the thickness it was constructed with.
    EXPECT_EQ(border.borderThickness(), 5);
}

TEST_F(NuvoAeroTest, ShadowsTakeTheirLookFromTheTheme)
{
    setTheme("<style class='Plain'/><style class='Main'><hint name='shadow_BorderRadius' value='2'/>"
             "<hint name='shadow_Thickness' value='150'/><hint name='resizableMargin' value='-3'/>"
             "<hint name='shadow_OffsetX' value='3'/><hint name='corner_Intrusion' value='4'/></style>");
    aero.settings["EnableNonSysShadowBorderRadius"] = true;
    const struct
    {
        const char* themeClass;
        int radius, thickness;
        QPoint offset;
        int intrusion;
    } cases[] = {{"Main", 4, 100, {3, 12}, 4}, {"Plain", 7, 20, {0, 12}, 0}, {"Unknown", 7, 20, {0, 0}, 0}};
    for (const auto& each : cases) {
        NuvoShadowBorder border(&main, nullptr, true, 5);
        NuvoShadowBorder narrow(&main, nullptr, true, 5);
        EXPECT_TRUE(aero.attachShadowBorderProperties(&border, nullptr, each.themeClass, false));
        EXPECT_EQ(border.radius(), each.radius) << each.themeClass;
        EXPECT_EQ(border.borderThickness(), each.thickness) << each.themeClass;
        EXPECT_EQ(border.shadowOffset(), each.offset) << each.themeClass;
        EXPECT_EQ(border.cornersInstrusion(), each.intrusion) << each.themeClass;
        // With the last argument true there is no offset, even where the theme sets one.
        EXPECT_TRUE(aero.attachShadowBorderProperties(&narrow, nullptr, each.themeClass, true));
        EXPECT_EQ(narrow.shadowOffset(), QPoint()) << each.themeClass;
    }
}

TEST_F(NuvoAeroTest, OnlyTheFirstShadowWindowGetsTheMouse)
{
    aero.settings["EnableNonSysShadowBorderRadius"] = true;
    NuvoShadowBorder edge(&main, nullptr, true, 5);
    NuvoShadowBorder shadow(&main, nullptr, true, 5);
    // With two windows the work is split: the first is a translucent edge 8 wide that takes the
    // mouse for resizing, the second shows the shadow at its full 20 and lets input through.
    EXPECT_TRUE(aero.attachShadowBorderProperties(&edge, &shadow, "Main", false));
    EXPECT_TRUE(edge.translucentMode());
    EXPECT_EQ(edge.borderThickness(), 8);
    EXPECT_EQ(shadow.borderThickness(), 20);
    EXPECT_FALSE(shadow.needResize());
    EXPECT_TRUE(shadow.windowFlags() & Qt::WindowTransparentForInput);
}

TEST_F(NuvoAeroTest, UnsupportedEffectsLeaveWindowsUnchanged)
{
    main.setAttribute(Qt::WA_TranslucentBackground);
    EXPECT_FALSE(KAeroManager::extendFrameIntoClientArea(&main, QMargins(1, 1, 1, 1)));
    // A call that reports failure must not have cleared the window's attribute on its way.
    EXPECT_FALSE(KAeroManager::enableBlurBehindWindow(&main, false));
    EXPECT_TRUE(main.testAttribute(Qt::WA_TranslucentBackground));
    KDCPainterAdapter adapter(QSize(4, 4), QImage::Format_RGB32);
    // There is no device context to hand out here, yet the image can still be painted on.
    EXPECT_EQ(adapter.getDC(), nullptr);
    EXPECT_EQ(adapter.getImage().size(), QSize(4, 4));
}
