/*
 * Checks how the gallery's protection page reacts to the company's rules. The first test switches
 * rules on and follows the watermark and the screenshot ban through signing in, joining the
 * company and signing out. The second starts one permitted and one forbidden program and reads the
 * log of both.
 */
#include "GalleryProgram.h"
#include "support/SignIn.h"

#include <QPlainTextEdit>

namespace {

class ProtectionPageTest : public GalleryProgram
{
protected:
    ProtectionPageTest()
        : GalleryProgram("protection")
    {}
};

TEST_F(ProtectionPageTest, TheWindowIsProtectedWhileTheCompanyRequiresIt)
{
    click("Documents carry a watermark");
    click("Screenshots of documents are forbidden");
    ASSERT_EQ(support::signIn("Ann"), "");
    EXPECT_TRUE(waitForText("saved on this computer; you can change this"));
    click("I work for the company");
    EXPECT_TRUE(waitForText("over this window"));
    EXPECT_TRUE(waitForText("forbidden, but"));
    click("Easy to see");
    click("Documents carry a watermark");
    EXPECT_TRUE(waitForText("none"));
    click("Documents carry a watermark");
    EXPECT_TRUE(waitForText("over this window"));
    click("Sign out");
    // Signing out has to end both protections, although the rules are still switched on.
    EXPECT_TRUE(waitForText("none"));
    EXPECT_TRUE(waitForText("allowed"));
}

TEST_F(ProtectionPageTest, AForbiddenProgramIsRefusedAndReported)
{
    click("Start two programs");
    const auto* const starts = window->findChild<QPlainTextEdit*>();
    ASSERT_TRUE(waitFor([&] { return !starts->toPlainText().isEmpty(); }));
    const QStringList lines = starts->toPlainText().split('\n');
    // One line for each of the two starts, and one for the report of the refused program.
    ASSERT_EQ(lines.size(), 3) << qPrintable(starts->toPlainText());
    EXPECT_EQ(lines[0], "true: started");
    EXPECT_TRUE(lines[1].startsWith("date: ") && lines[1].endsWith("Permission denied"));
    EXPECT_TRUE(lines[2].startsWith("Reported: InterceptLog") && lines[2].endsWith("/date"));
}

} // namespace
