/*
 * Checks that both ensure calls share one object below the application, and that no new one is
 * made after the application has announced that it quits.
 */
#include "ui/theme/VuviZiRes.h"

#include "support/GuiTest.h"

namespace {

using VuviZiResTest = support::GuiTest;

TEST_F(VuviZiResTest, TheProcessHasOneUntilTheApplicationQuits)
{
    const auto instances = [this] { return application.findChildren<VuviZiRes*>().size(); };
    VuviZiRes::ensureRes();
    VuviZiRes::ensureTranslator();
    EXPECT_EQ(instances(), 1);

    Q_EMIT application.aboutToQuit({});
    delete application.findChild<VuviZiRes*>();
    VuviZiRes::ensureRes();
    EXPECT_EQ(instances(), 0);
}

} // namespace
