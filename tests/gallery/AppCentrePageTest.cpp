#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "ServersInUse.h"
#include "apps/centre/KAppProxyFrameWidget.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoLabel.h"

#include <QTreeWidget>

namespace {

class AppCentrePage : ServersInUse, public support::HostTest
{};

TEST_F(AppCentrePage, ShowsTheChosenAppOrWhatIsWrongWithIt)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("appcentre"));
    window.show();
    QTreeWidget* list = nullptr;
    for (auto* const tree : window.findChildren<QTreeWidget*>()) {
        if (tree->accessibleName() == "Apps")
            list = tree;
    }
    ASSERT_TRUE(list);
    const auto choose = [&](const QString& name) {
        const auto found = list->findItems(name, Qt::MatchExactly);
        list->setCurrentItem(found.value(0));
        return !found.isEmpty();
    };
    const auto frame = [&] { return window.findChild<KAppProxyFrameWidget*>(); };
    ASSERT_TRUE(waitFor([&] { return choose("Sums"); }));
    EXPECT_TRUE(waitFor([&] { return frame() && frame()->targetWidget(); }));
    EXPECT_TRUE(choose("Translator"));
    EXPECT_TRUE(waitFor([&] {
        for (const auto* const label : frame()->findChildren<NuvoLabel*>()) {
            if (label->isVisible() && label->text().startsWith("Online resources"))
                return true;
        }
        return false;
    }));
}

} // namespace
