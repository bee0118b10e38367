#include "GalleryWindow.h"
#include "Pages.h"
#include "ServersInUse.h"
#include "WebPageTest.h"
#include "apps/centre/KAppProxyFrameWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "web/containers/KxWebViewContainer.h"

#include <QTreeWidget>

namespace {

class AppCentrePage : ServersInUse, public WebPageTest
{};

TEST_F(AppCentrePage, ShowsTheChosenAppOrWhatIsWrongWithIt)
{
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

    // The arrow keys still belong to the list when the app's page has loaded.
    window.activateWindow();
    list->setFocus();
    EXPECT_TRUE(choose("Templates"));
    EXPECT_TRUE(waitFor([&] {
        auto* const page = frame()->findChild<KxWebViewContainer*>();
        return page && page->isBrowserCreated() && !page->isLoading();
    }));
    EXPECT_TRUE(list->hasFocus());

    auto* const store = frame()->findChild<KxWebViewContainer*>();
    EXPECT_TRUE(waitFor([&] {
        store->executeJavaScript(
            "if (state.textContent.startsWith('Choose')) document.querySelector('button').click();"
            "document.title = state.textContent");
        return store->title().startsWith("A letter") || store->title().startsWith("This program");
    })) << qPrintable(store->title());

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
