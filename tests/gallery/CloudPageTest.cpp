#include "GalleryProgram.h"
#include "platform/KernelEvent.h"
#include "support/ChildProcess.h"
#include "support/SignIn.h"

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
    const pid_t other = support::inProcess([&] {
        const Gallery gallery;
        const bool isSignedIn = support::signIn("Ann").isEmpty() && gallery.waitForText("Ann");
        isSeen.set();
        std::_Exit(isSignedIn && gallery.waitForText("nobody") ? 0 : 1);
    });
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
    EXPECT_EQ(support::wait(other), 0);
}

} // namespace
