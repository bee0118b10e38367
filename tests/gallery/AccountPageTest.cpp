/*
 * Checks that two galleries in separate processes follow the same sign-in. One process signs in,
 * the other signs out, and each waits for its own labels to show the change. An event keeps the
 * sign-out from coming before the first process has seen the name.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "platform/KernelEvent.h"
#include "support/ChildProcess.h"
#include "support/HostTest.h"
#include "support/SignIn.h"

#include <QAbstractButton>
#include <QTreeWidget>

namespace {

class Gallery : public support::HostTest
{
public:
    Gallery()
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->showPage(pageIndex("account"));
    }

    template<typename Widget>
    QList<Widget*> shown() const
    {
        // Pages that aren't shown are part of the window too, so hidden widgets are removed.
        // isVisibleTo also works if the window itself isn't on the screen.
        QList<Widget*> widgets = window->findChildren<Widget*>();
        const auto isHidden = [this](const Widget* widget) { return !widget->isVisibleTo(window.get()); };
        widgets.erase(std::remove_if(widgets.begin(), widgets.end(), isHidden), widgets.end());
        return widgets;
    }
    bool waitForText(const QString& text) const
    {
        return waitFor([&] {
            // The labels are collected anew at each try, as the page may replace them.
            const QList<QLabel*> labels = shown<QLabel>();
            return std::any_of(labels.begin(), labels.end(),
                               [&](const QLabel* label) { return label->text().startsWith(text); });
        });
    }
    void click(const QString& text) const
    {
        for (QAbstractButton* const button : shown<QAbstractButton>()) {
            // The text must match exactly, including the "&" of the shortcut.
            if (button->text() == text)
                button->click();
        }
    }

    std::unique_ptr<GalleryWindow> window;

private:
    // GoogleTest requires this function. The empty one lets a test create the fixture as an
    // ordinary object, one in each process.
    void TestBody() override {}
};

TEST(AccountPageTest, TwoGalleriesShowTheSameAccount)
{
    platform::KernelEvent isSeen("Ann is seen");
    const pid_t other = support::inProcess([&] {
        const Gallery gallery;
        const bool isSignedIn =
            gallery.waitForText("nobody") && support::signIn("Ann").isEmpty() && gallery.waitForText("Ann");
        // Set even after a failure, so the other process doesn't wait in vain.
        isSeen.set();
        // Ends the child at once, without running the rest of the test in it; the exit code
        // carries the result.
        std::_Exit(isSignedIn && gallery.waitForText("nobody") ? 0 : 1);
    });
    const Gallery gallery;
    EXPECT_TRUE(gallery.waitForText("Ann"));
    EXPECT_TRUE(gallery.waitForText("vek_sid="));
    EXPECT_TRUE(isSeen.wait(120'000));
    gallery.click("Sign &out");
    EXPECT_TRUE(gallery.waitForText("nobody"));
    EXPECT_GT(gallery.shown<QTreeWidget>().first()->topLevelItemCount(), 0);
    EXPECT_EQ(support::wait(other), 0);
}

} // namespace
