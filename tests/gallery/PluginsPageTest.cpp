/*
 * Takes one plug-in through loading, damage, repair and an update, using the buttons and labels of
 * the gallery's page. The servers are written to the product file before the application starts,
 * and each step begins after the previous result has appeared.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "servers/Servers.h"
#include "support/HostTest.h"
#include "support/ProductFile.h"
#include "ui/controls/NuvoButton.h"

#include <QFile>
#include <QLabel>

namespace {

struct UsedServers
{
    UsedServers() { support::writeProductFile(servers::Servers().productText()); }
};

// UsedServers has to be the first base, because its constructor writes the file before HostTest is
// constructed.
class PluginsPage : UsedServers, public support::HostTest
{
protected:
    PluginsPage()
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->showPage(pageIndex("plugins"));
    }

    void click(const QString& text)
    {
        for (NuvoButton* button : window->findChildren<NuvoButton*>()) {
            if (button->text() == text)
                button->click();
        }
    }
    bool shows(const QString& text)
    {
        const auto labels = window->findChildren<QLabel*>();
        return std::any_of(labels.begin(), labels.end(),
                           [&](QLabel* label) { return label->text() == text; });
    }

    std::unique_ptr<GalleryWindow> window;
};

} // namespace

TEST_F(PluginsPage, LoadsRepairsAndUpdatesAPlugin)
{
    const QString loaded = "Loaded, verified and complete";
    click("Load it");
    ASSERT_TRUE(waitFor([&] { return shows(loaded); }));
    click("Damage it");
    // The message has to be gone as soon as the click returns. Otherwise the next wait would
    // succeed with the old message.
    EXPECT_FALSE(shows(loaded));
    click("Load it");
    ASSERT_TRUE(waitFor([&] { return shows(loaded); }));
    click("Update it");
    ASSERT_TRUE(waitFor([&] { return shows("1.0.0.2") && shows(loaded); }));
}
