#include "GalleryApplication.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/EventLoopTest.h"
#include "support/SignIn.h"

#include <QAbstractButton>

#include <sys/wait.h>
#include <unistd.h>

namespace {

class Gallery : public support::EventLoopTest
{
public:
    Gallery()
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->showPage(pageIndex("cloud"));
        window->show();
        application.startCloudService();
    }

    bool waitForText(const QString& text) const
    {
        return waitFor([&] {
            const QList<QLabel*> labels = window->findChildren<QLabel*>();
            return std::any_of(labels.begin(), labels.end(), [&](const QLabel* label) {
                return label->isVisible() && label->text() == text;
            });
        });
    }
    void click(const QString& text) const
    {
        for (QAbstractButton* const button : window->findChildren<QAbstractButton*>()) {
            if (button->isVisible() && button->text() == text)
                button->click();
        }
    }

    int argumentCount = 1;
    char programName[8] = "gallery";
    char* arguments[2] = {programName, nullptr};
    GalleryApplication application{argumentCount, arguments};
    std::unique_ptr<GalleryWindow> window;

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
    gallery.click("&Add a copy");
    EXPECT_TRUE(gallery.waitForText("1 MB"));
    gallery.click("&Clear");
    EXPECT_TRUE(gallery.waitForText("0 KB"));
    gallery.click("Sign &out");
    EXPECT_TRUE(gallery.waitForText("nobody"));
    int state = -1;
    EXPECT_EQ(::waitpid(other, &state, 0), other);
    EXPECT_EQ(state, 0);
}

} // namespace
