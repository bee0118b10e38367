#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/HostTest.h"

#include <QRadioButton>
#include <QTreeWidget>

namespace {

using DomainsPage = support::HostTest;

TEST_F(DomainsPage, AddressesMoveWithTheConfiguration)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("domains"));
    QTreeWidget* services = nullptr;
    for (auto* tree : window.findChildren<QTreeWidget*>()) {
        if (tree->isVisibleTo(&window))
            services = tree;
    }
    ASSERT_TRUE(services);
    const auto shows = [services](const QString& url) {
        return !services->findItems(url, Qt::MatchExactly, 1).isEmpty();
    };
    const auto choose = [&window](const QString& text) {
        for (auto* button : window.findChildren<QRadioButton*>()) {
            if (button->text().contains(text))
                button->click();
        }
    };
    EXPECT_TRUE(shows("https://drive.halvane.example"));
    choose("&company");
    EXPECT_TRUE(waitFor([&] { return shows("https://files.company.example:8443/documents"); }));
    choose("&product");
    EXPECT_TRUE(waitFor([&] { return shows("https://drive.halvane.example"); }));
}

} // namespace
