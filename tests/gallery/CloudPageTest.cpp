#include "GalleryProgram.h"
#include "platform/KernelEvent.h"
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
    platform::KernelEvent isSeen("Ann is seen");
    const pid_t other = ::fork();
    if (other == 0) {
        const Gallery gallery;
        const bool isSignedIn = support::signIn("Ann").isEmpty() && gallery.waitForText("Ann");
        isSeen.set();
        std::_Exit(isSignedIn && gallery.waitForText("nobody") ? 0 : 1);
    }
    const Gallery gallery;
    EXPECT_TRUE(gallery.waitForText("Ann"));
    EXPECT_TRUE(gallery.waitForText("0 KB"));
    gallery.click("Add a copy");
    EXPECT_TRUE(gallery.waitForText("1 MB"));
    gallery.click("Clear");
    EXPECT_TRUE(gallery.waitForText("0 KB"));
    EXPECT_TRUE(isSeen.wait(120'000));
    gallery.click("Sign out");
    EXPECT_TRUE(gallery.waitForText("nobody"));
    int state = -1;
    EXPECT_EQ(::waitpid(other, &state, 0), other);
    EXPECT_EQ(state, 0);
}

} // namespace
