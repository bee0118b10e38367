#include "GalleryProgram.h"
#include "support/SignIn.h"

#include <sys/wait.h>
#include <unistd.h>

namespace {

class Gallery : public GalleryProgram
{
public:
    Gallery()
        : GalleryProgram("cloud")
    {}

private:
    void TestBody() override {}
};

TEST(CloudPageTest, FollowsWhoSignsInElsewhereAndClearsTheCopies)
{
    const pid_t other = ::fork();
    if (other == 0) {
        const Gallery gallery;
        std::_Exit(support::signIn("Ann").isEmpty() && gallery.waitForText("Ann") &&
                           gallery.waitForText("nobody")
                       ? 0
                       : 1);
    }
    const Gallery gallery;
    EXPECT_TRUE(gallery.waitForText("Ann"));
    EXPECT_TRUE(gallery.waitForText("0 KB"));
    gallery.click("Add a copy");
    EXPECT_TRUE(gallery.waitForText("1 MB"));
    gallery.click("Clear");
    EXPECT_TRUE(gallery.waitForText("0 KB"));
    gallery.click("Sign out");
    EXPECT_TRUE(gallery.waitForText("nobody"));
    int state = -1;
    EXPECT_EQ(::waitpid(other, &state, 0), other);
    EXPECT_EQ(state, 0);
}

} // namespace
