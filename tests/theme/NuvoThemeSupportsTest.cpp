/*
 * Checks how a NuvoThemeSupports object turns the classes of a theme into spacing, margins, fonts
 * and corner radii for the widget it is attached to. The tests write a small theme as text, apply
 * a class by name, by property or by polishing, and read the result from the helper and from the
 * widget. Widget, helper, signal counter and change list are shared by the steps of a test, so
 * later expectations build on earlier calls and the order of steps matters.
 */
#include "ui/skin/NuvoThemeSupports.h"

#include "support/ThemedTest.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QLabel>

namespace {

class NuvoThemeSupportsTest : public support::ThemedTest
{
protected:
    NuvoThemeSupportsTest()
    {
        // Four different margins show which side a class has changed: a marginTop of 9 must give
        // (1, 9, 3, 4).
        widget.setContentsMargins(1, 2, 3, 4);
        QObject::connect(&supports, &NuvoThemeSupports::themePropertiesRefresh, [this] { ++refreshes; });
        // An entry joins the old and new class names with '>', so the first class that is applied
        // is recorded as ">Card", with nothing before the sign.
        QObject::connect(
            &supports, &NuvoThemeSupports::themeClassChanged,
            [this](const QString& before, const QString& after) { changes.append(before + '>' + after); });
    }

    QWidget widget;
    // Has to stay below widget, since members are initialised in the order of their declaration
    // and the helper needs a constructed widget.
    NuvoThemeSupports& supports = *new NuvoThemeSupports(&widget, "Thing");
    int refreshes = 0;
    QStringList changes;
};

TEST_F(NuvoThemeSupportsTest, AppliesTheValuesOfAClass)
{
    setTheme("<style class='Card'><hint name='spacing' value='5'/><hint name='borderRadius' value='8'/>"
             "<hint name='roundFlags' value='3'/><hint name='alignment' value='1'/>"
             "<hint name='marginTop' value='9'/><font name='text' pixelSize='21'/></style>"
             "<style class='Bare'><hint name='spacing' value='-5'/></style>");
    EXPECT_TRUE(supports.applyThemeClass("Card"));
    EXPECT_EQ(supports.themeClassName(), "Card");
    EXPECT_EQ(supports.spacing(), 5);
    EXPECT_EQ(supports.borderRadius(), 8);
    EXPECT_EQ(supports.roundFlag(), 3);
    EXPECT_EQ(supports.alignment(), Qt::AlignLeft);
    EXPECT_EQ(widget.contentsMargins(), QMargins(1, 9, 3, 4));
    EXPECT_EQ(widget.font().pixelSize(), 21);
    EXPECT_EQ(refreshes, 1);
    EXPECT_EQ(changes, QStringList(">Card"));

    // Applying the current class again changes nothing, and an unknown class is refused, so
    // neither may refresh. The second argument forces a refresh, but the name stays the same and
    // no change is reported.
    EXPECT_FALSE(supports.applyThemeClass("Card"));
    EXPECT_FALSE(supports.applyThemeClass("Unknown"));
    EXPECT_EQ(refreshes, 1);
    EXPECT_TRUE(supports.applyThemeClass("Card", true));
    EXPECT_EQ(refreshes, 2);
    EXPECT_EQ(changes.size(), 1);

    // Margins that the new class doesn't contain stay the same.
    EXPECT_TRUE(supports.applyThemeClass("Bare"));
    // The theme says -5, and negative spacing is raised to 0.
    EXPECT_EQ(supports.spacing(), 0);
    EXPECT_EQ(widget.contentsMargins(), QMargins(1, 9, 3, 4));
}

TEST_F(NuvoThemeSupportsTest, WhatWasSetExplicitlyStays)
{
    setTheme("<style class='Card'><hint name='spacing' value='5'/><hint name='borderRadius' value='8'/>"
             "<hint name='marginTop' value='9'/></style>");
    supports.setSpacing(2);
    // The negative radius becomes 0 but still counts as set, so the theme's 8 doesn't replace it.
    supports.setBorderRadius(-3);
    supports.setUseExplicitContentsMargins(true);
    supports.applyThemeClass("Card");
    EXPECT_EQ(supports.spacing(), 2);
    EXPECT_EQ(supports.borderRadius(), 0);
    EXPECT_EQ(widget.contentsMargins(), QMargins(1, 2, 3, 4));
    EXPECT_FALSE(supports.needUsingDefaultSpacing());
    // Gives the spacing back to the theme. The class is already applied, so it takes a forced call
    // to read the 5.
    supports.setUseDefaultSpacing(true);
    supports.applyThemeClass("Card", true);
    EXPECT_EQ(supports.spacing(), 5);
}

TEST_F(NuvoThemeSupportsTest, AGivenFontWinsOverTheThemes)
{
    setTheme("<style class='Card'><font name='text' pixelSize='21'/></style>");
    supports.applyThemeClass("Card");
    QFont own = widget.font();
    own.setPixelSize(33);
    widget.setFont(own);
    supports.applyThemeClass("Card", true);
    EXPECT_EQ(widget.font().pixelSize(), 33);

    // A default QFont has no attributes set, so this takes back the widget's own font and the
    // theme's size applies again.
    widget.setFont(QFont());
    supports.applyThemeClass("Card", true);
    EXPECT_EQ(widget.font().pixelSize(), 21);
}

TEST_F(NuvoThemeSupportsTest, AnInheritedFontIsNoGivenOne)
{
    setTheme("<style class='Card'><font name='text' pixelSize='21'/></style>");
    QWidget parent;
    auto* child = new QLabel(&parent);
    auto* childSupports = new NuvoThemeSupports(child);
    childSupports->applyThemeClass("Card");
    // The child gets the italic style through its parent without a setFont of its own. If the
    // helper took that for a given font, the size would stay 21 instead of becoming 25.
    QFont italic;
    italic.setItalic(true);
    parent.setFont(italic);
    setTheme("<style class='Card'><font name='text' pixelSize='25'/></style>");
    childSupports->applyThemeClass("Card", true);
    EXPECT_EQ(child->font().pixelSize(), 25);
}

TEST_F(NuvoThemeSupportsTest, ThePropertyAndTheFirstShowApplyTheClass)
{
    setTheme("<style class='QLabel'><hint name='spacing' value='5'/></style>"
             "<style class='Card'><hint name='spacing' value='6'/></style>");
    QLabel label;
    auto* labelSupports = new NuvoThemeSupports(&label);
    // Polishes the label as its first show would. No class was named, so the name of the widget's
    // C++ class is used.
    label.ensurePolished();
    EXPECT_EQ(label.property("themeClassName").toString(), "QLabel");
    EXPECT_EQ(labelSupports->spacing(), 5);
    label.setProperty("themeClassName", "Card");
    EXPECT_EQ(labelSupports->spacing(), 6);
}

TEST_F(NuvoThemeSupportsTest, FollowsASkinSwitchWhileAskedTo)
{
    setTheme("<style class='Card'><hint name='spacing' value='5'/></style>");
    supports.applyThemeClass("Card");
    supports.setRefreshOnSkinChange(true);
    setTheme("<style class='Card'><hint name='spacing' value='6'/></style>");
    // The class has the same name in both themes, so its values must be read again although the
    // name hasn't changed.
    Q_EMIT skin.inner_skinChanged();
    EXPECT_EQ(supports.spacing(), 6);

    // A widget is also repainted if the new skin lacks its class.
    setTheme("");
    refreshes = 0;
    Q_EMIT skin.inner_skinChanged();
    EXPECT_EQ(refreshes, 1);

    supports.setRefreshOnSkinChange(false);
    Q_EMIT skin.inner_skinChanged();
    EXPECT_EQ(refreshes, 1);
}

TEST_F(NuvoThemeSupportsTest, RoundedCornersKeepTheContentsAway)
{
    setTheme("<style class='Ten'><hint name='borderRadius' value='10'/></style>"
             "<style class='Twenty'><hint name='borderRadius' value='20'/></style>");
    supports.setRestrictBorderMargins(true);
    supports.applyThemeClass("Ten");
    // On the diagonal, an arc of radius r is r * (1 - 1/sqrt(2)) away from the corner: about 2.9
    // for 10 and 5.9 for 20. The expected 4 and 7 keep the contents inside it.
    EXPECT_EQ(widget.contentsMargins(), QMargins(4, 4, 4, 4));
    supports.applyThemeClass("Twenty");
    EXPECT_EQ(widget.contentsMargins(), QMargins(7, 7, 7, 7));
}

TEST_F(NuvoThemeSupportsTest, PresetsStandInForAMissingClass)
{
    setTheme("<style class='Preset_Of_Thing_Large'><hint name='marginLeft' value='5'/>"
             "<hint name='tip-marginLeft' value='7'/><font name='text' pixelSize='31'/></style>");
    EXPECT_EQ(supports.getPresetThemeClassName(), "Preset_Of_Thing_Large");
    // Sides without a hint keep the widget's margins, so only the left one is replaced. The prefix
    // in the next call selects another set of hints.
    EXPECT_EQ(supports.presetContentsMargins(), QMargins(5, 2, 3, 4));
    EXPECT_EQ(supports.presetContentsMargins("tip-"), QMargins(7, 2, 3, 4));
    EXPECT_EQ(supports.textFont().pixelSize(), 31);
    NuvoStyle style;
    widget.setStyle(&style);
    // With a metric type, the margins come from the style and no longer from the preset's hint of
    // 5.
    supports.setMarginsMetricType(NuvoStyle::DefaultCheckBox);
    EXPECT_EQ(supports.presetContentsMargins(), QMargins(0, 2, 0, 2));
    EXPECT_EQ(NuvoThemeSupports::getPresetThemeClassNameOf("Thing", NuvoThemeSupports::ST_Small),
              "Preset_Of_Thing_Small");
    EXPECT_EQ(NuvoThemeSupports::getPresetThemeClassNameOf("", NuvoThemeSupports::ST_Small), "");
    // Without a preset for the size, the one that ends in Default is taken.
    setTheme("<style class='Preset_Of_Thing_Default'/>");
    EXPECT_EQ(supports.getPresetThemeClassName(), "Preset_Of_Thing_Default");
}

TEST_F(NuvoThemeSupportsTest, BorderAndComponentsComeFromTheTheme)
{
    setTheme("<style class='Card'><color name='border' value='#112233'/><hint name='borderWidth' value='3'/>"
             "<color name='clear' value='#11223300'/></style><style class='Title_Of_Card'/>");
    supports.applyThemeClass("Card");
    EXPECT_EQ(supports.borderWidth(), 3);
    EXPECT_EQ(supports.borderWidth("missing"), 0);
    EXPECT_TRUE(supports.hasColorProperty("border"));
    EXPECT_FALSE(supports.hasColorProperty("clear"));
    // The theme has Title_Of_Card but no Body_Of_Card, so the second part falls back to the
    // widget's own class.
    EXPECT_EQ(componentThemeClassOfObject(&widget, "Title"), "Title_Of_Card");
    EXPECT_EQ(componentThemeClassOfObject(&widget, "Body"), "Card");
}

// Reports a clean surface for whatever object is asked about, so the test needs no real surface.
class CleanSkin : public NuvoSkin
{
public:
    bool checkOnCleanSurfaceArea(const QObject*) const override { return true; }
};

TEST_F(NuvoThemeSupportsTest, ClassesFollowTheSurface)
{
    EXPECT_EQ(NuvoThemeSupports::adjustThemeClassForSurface("Button-clean", &widget), "Button");
    EXPECT_EQ(NuvoThemeSupports::adjustThemeClassForSurface("Button", &widget), "Button");
    CleanSkin cleanSkin;
    // Makes cleanSkin the current skin until the scope ends. It is declared after the skin and
    // therefore ends before it.
    const KDrawHelper::UpdateDrawHlpSkinScope scope(&cleanSkin);
    EXPECT_EQ(NuvoThemeSupports::adjustThemeClassForSurface("Button", &widget), "Button-Clean");
    // The suffix is found in either case and not added twice, while a missing one is added as
    // "-Clean".
    EXPECT_EQ(NuvoThemeSupports::adjustThemeClassForSurface("Button-clean", &widget), "Button-clean");
}

} // namespace
