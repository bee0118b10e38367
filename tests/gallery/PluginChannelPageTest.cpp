/*
 * Publishes new versions of a plug-in with the page's button and waits until the page's table
 * shows them. The fixture sets the version and resets the time of the last merge before the window
 * exists, so that requests aren't held back.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "ServersInUse.h"
#include "platform/krt/info.h"
#include "plugins/channel/KPluginChannelSettings.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"

#include <QTreeWidget>

namespace {

// Bases are constructed in this order, so ServersInUse is ready before the application of HostTest
// starts and goes after it has ended.
class PluginChannelPage : ServersInUse, public support::HostTest
{
protected:
    PluginChannelPage()
    {
        krt::info::setVersion("6.0.0.0"); // as in the other program
        // Without this, a program that was started shortly before would prevent the next request.
        kpluginchannel::KChannelSettings().setValue("mergedTime", -100);
    }
};

TEST_F(PluginChannelPage, FollowsWhatAnotherProgramFetches)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("pluginchannel"));
    window.show();
    const auto table = [&window](const QString& name) {
        QTreeWidget* found = nullptr;
        for (auto* tree : window.findChildren<QTreeWidget*>()) {
            if (tree->accessibleName() == name)
                found = tree;
        }
        return found;
    };
    QTreeWidget* const plugins = table("Published plug-ins");
    ASSERT_TRUE(plugins);
    NuvoButton* publish = nullptr;
    for (auto* button : window.findChildren<NuvoButton*>()) {
        if (button->text() == "&Publish a newer calendar")
            publish = button;
    }
    ASSERT_TRUE(publish);
    // The button has to be enabled again before the next version can be published. A second
    // version shows that the page goes on following changes after the first; column 2 contains the
    // version.
    for (const char* version : {"1.0.0.2", "1.0.0.3"}) {
        ASSERT_TRUE(waitFor([&] { return publish->isEnabled(); }));
        publish->click();
        EXPECT_TRUE(waitFor([&] { return !plugins->findItems(version, Qt::MatchExactly, 2).isEmpty(); }))
            << version;
    }
    EXPECT_TRUE(waitFor([&] { return table("Requests")->topLevelItemCount() >= 6; }));
}

} // namespace
