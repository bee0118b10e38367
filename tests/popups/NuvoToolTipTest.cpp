/*
 * Checks the size, the activation policy, the colours and the window type of NuvoToolTip. The
 * fixture's tip belongs to a top-level anchor and opens below it without sliding. Whether popup()
 * shows it depends on the active window, so tests choose that window or set AlwaysActivate first.
 */
#include "ui/popups/NuvoToolTip.h"

#include "support/GuiTest.h"
#include "support/PlatformName.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoLabel.h"

namespace {

class NuvoToolTipTest : public support::GuiTest
{
protected:
    NuvoToolTipTest()
    {
        anchor.setGeometry(100, 100, 100, 30);
        anchor.show();
        tip.setPopupDirection(NuvoToolTip::PD_ToBottom, false);
        tip.setDefaultText("Print");
    }

    support::ShippedSkin skin;
    QWidget anchor;
    NuvoToolTip tip{&anchor};
};

TEST_F(NuvoToolTipTest, IsAsWideAsItsTextAndWrapsALongOne)
{
    tip.setActivatePolicy(NuvoToolTip::AlwaysActivate);
    tip.popup();
    ASSERT_TRUE(tip.isVisible());
    const int lowMargin = 7, highMargin = 9, lineHeight = 20, widest = 320;
    const QMargins room(24, 16, 24, 24); // contains the shadow and the arrow
    EXPECT_LT(tip.width(), 150);
    EXPECT_EQ(tip.contentsMargins().top(), lowMargin);

    tip.setDefaultText(QString("Some words ").repeated(6));
    EXPECT_EQ(tip.contentsMargins().top(), highMargin);
    EXPECT_LE(tip.width(), widest + room.left() + room.right());
    const int height = tip.height();
    tip.setTitle("Title");
    // One more line of 20 pixels, with nothing added between title and text.
    EXPECT_EQ(tip.height(), height + lineHeight);
    tip.setTitle(QString());
    tip.setDefaultText("Print");
    EXPECT_EQ(tip.contentsMargins().top(), lowMargin);
    // The long text takes two lines and has the larger margins. Back to one line the tip loses 20
    // for the line and 2 * (9 - 7) = 4 for the margins, 24 pixels in all.
    EXPECT_EQ(tip.height(), height - lineHeight - 2 * (highMargin - lowMargin));
}

TEST_F(NuvoToolTipTest, ShowsInAnActiveWindowUnlessToldOtherwise)
{
    QWidget other;
    other.show();
    QApplication::setActiveWindow(&other);
    tip.popup();
    EXPECT_FALSE(tip.isVisible());
    tip.setActivatePolicy(NuvoToolTip::AlwaysActivate);
    tip.popup();
    EXPECT_TRUE(tip.isVisible());
    // The policy applies to an open tip at once. As that hides it, the invalidation is needed
    // before the next popup().
    tip.setActivatePolicy(NuvoToolTip::OnlyInActiveWindow);
    EXPECT_FALSE(tip.isVisible());
    QApplication::setActiveWindow(&anchor);
    tip.invalidateHiddenTimeDetection();
    tip.popup();
    EXPECT_TRUE(tip.isVisible());
}

TEST_F(NuvoToolTipTest, DelayedTipsStayHiddenInInactiveWindows)
{
    QApplication::setActiveWindow(&anchor);
    tip.popup(nullptr, false, false, true);
    QWidget other;
    other.show();
    QApplication::setActiveWindow(&other);
    NuvoToolTip later(&other);
    later.setDefaultText("Later");
    // Started after the other tip, whose delay is therefore over when this one appears.
    later.popup(nullptr, false, false, true);
    EXPECT_TRUE(waitFor([&] { return later.isVisible(); }));
    EXPECT_FALSE(tip.isVisible());
}

TEST_F(NuvoToolTipTest, IsDressedDarkAndBack)
{
    tip.setTitle("Title");
    // With a title there are two labels; the last one found is taken for the text.
    const auto classOfText = [&] { return tip.findChildren<NuvoLabel*>().last()->getThemeClassName(); };
    tip.setStyleMode(NuvoToolTip::Dark);
    EXPECT_EQ(tip.getThemeClassName(), "NuvoToolTip_Dark");
    EXPECT_TRUE(classOfText().contains("_Dark"));
    tip.setStyleMode(NuvoToolTip::White);
    EXPECT_EQ(tip.getThemeClassName(), "NuvoToolTip");
    EXPECT_FALSE(classOfText().contains("_Dark"));
}

TEST_F(NuvoToolTipTest, OnlyADesktopThatPlacesWindowsItselfKnowsItsKind)
{
    EXPECT_EQ(tip.windowType(), Qt::Tool);
    const support::PlatformName wayland("wayland");
    // A new tip is needed because the window type is chosen on construction: the fixture's tip was
    // made before the platform name changed.
    const NuvoToolTip placed(&anchor);
    EXPECT_EQ(placed.windowType(), Qt::ToolTip);
    EXPECT_TRUE(placed.windowFlags() & Qt::WindowTransparentForInput) << "the mouse stays on the widget";
}

} // namespace
