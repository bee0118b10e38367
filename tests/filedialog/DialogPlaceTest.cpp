/*
 * Checks which places contain each other and which place is above another, from folders up to the
 * list of volumes.
 */
#include "filedialog/DialogPlace.h"

#include <QDir>

TEST(DialogPlaceTest, KnowsWhichFoldersAreInIt)
{
    const DialogPlace home(QDir::homePath() + "/");
    const DialogPlace inside(QDir::homePath() + "/Plans");
    EXPECT_TRUE(home.contains(inside));
    EXPECT_FALSE(inside.contains(home));
    // Without the slash, this is a neighbour of the home folder whose name merely begins with the
    // same characters. Comparing the beginnings of the paths isn't enough.
    EXPECT_FALSE(home.contains(DialogPlace(QDir::homePath() + "plans")));
    EXPECT_TRUE(DialogPlace::recent().contains(DialogPlace::recent()));
    EXPECT_FALSE(DialogPlace::recent().contains(home));
    EXPECT_FALSE(DialogPlace().contains(DialogPlace()));
}

TEST(DialogPlaceTest, GoesUpToTheVolumes)
{
    EXPECT_EQ(DialogPlace("/usr/lib").parent(), DialogPlace("/usr"));
    EXPECT_EQ(DialogPlace("/").parent(), DialogPlace::computer());
    EXPECT_FALSE(DialogPlace::computer().parent().isValid());
    EXPECT_FALSE(DialogPlace("").isValid());
}
