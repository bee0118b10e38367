#include "ui/skin/SuiteSkin.h"

#include "support/HostTest.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"

using SuiteSkinTest = support::HostTest;

TEST_F(SuiteSkinTest, AProgramWithoutLooksOfItsOwnTakesTheSuites)
{
    const KSkin* skin = corvane::startSkin();
    EXPECT_EQ(KDrawHelper::currentSkin(), skin);
    EXPECT_EQ(skin->getSkinInfo().name, "2018white");
    EXPECT_TRUE(KDrawHelper::hasThemeClass("NuvoButton"));
}

TEST_F(SuiteSkinTest, AChoiceIsShownNowAndAtTheNextStartAndInOtherPrograms)
{
    const KSkin* skin = corvane::startSkin();
    KSkin other;
    corvane::startSkin(other);

    EXPECT_FALSE(corvane::chooseSkin("2025missing"));
    EXPECT_EQ(skin->getSkinInfo().name, "2018white");
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    EXPECT_TRUE(corvane::chooseSkin("2018white_dark"));
    EXPECT_EQ(skin->getSkinInfo().name, "2018white_dark");
    EXPECT_TRUE(waitFor([&] { return other.getSkinInfo().name == "2018white_dark"; }));

    KSkin next;
    corvane::startSkin(next);
    EXPECT_EQ(next.getSkinInfo().name, "2018white_dark");
}
