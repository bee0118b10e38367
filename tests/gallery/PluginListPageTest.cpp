/*
 * Runs a plug-in from the gallery's list and then publishes a new list, which has to show the
 * plug-in's next version. Widgets are found by their text or accessible name, and each result is
 * awaited because it arrives through the event loop.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "ServersInUse.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"

#include <QLabel>
#include <QTreeWidget>

namespace {

// ServersInUse is the first base, so it is constructed before HostTest and its application.
class PluginListPage : ServersInUse, public support::HostTest
{};

TEST_F(PluginListPage, RunsAPluginAndNoticesItsNextVersion)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("pluginlist"));
    QTreeWidget* list = nullptr;
    for (auto* tree : window.findChildren<QTreeWidget*>()) {
        if (tree->accessibleName() == "Plug-ins")
            list = tree;
    }
    ASSERT_TRUE(list);
    const auto click = [&window](const QString& text) {
        for (auto* button : window.findChildren<NuvoButton*>()) {
            if (button->text() == text)
                button->click();
        }
    };
    const auto says = [&window](const QString& text) {
        for (const auto* label : window.findChildren<QLabel*>()) {
            if (label->text().contains(text))
                return true;
        }
        return false;
    };
    ASSERT_TRUE(waitFor([&] { return !list->findItems("chart", Qt::MatchExactly).isEmpty(); }));
    list->setCurrentItem(list->findItems("chart", Qt::MatchExactly).first());
    click("&Run");
    EXPECT_TRUE(waitFor([&] { return says("chart says:"); }));
    click("&Publish a new list");
    // Looks the item up on each try, because a new list may replace the items. Column 2 contains
    // the version.
    EXPECT_TRUE(
        waitFor([&] { return list->findItems("chart", Qt::MatchExactly).first()->text(2) == "1.0.0.2"; }));
}

} // namespace
