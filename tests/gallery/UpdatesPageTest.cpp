/*
 * Runs each update that the page "updates" offers and checks its progress bar and the folder's
 * final content. An update is recognised by a button whose parent also holds a progress bar and a
 * tree of files. The button is disabled during the update, so the test takes its return to the
 * enabled state as the end.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"

#include <QProgressBar>
#include <QTreeWidget>

namespace {

class UpdatesPage : public support::HostTest
{};

TEST_F(UpdatesPage, ShowsProgressAndWhatBecameOfTheFolder)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("updates"));
    const auto buttons = window.findChildren<NuvoButton*>();
    // The versions expected of the file "office", in the order of the buttons: the first update
    // brings version 2, the second leaves version 1.
    const QStringList after = {"Version 2", "Version 1"};
    int place = 0;
    for (NuvoButton* button : buttons) {
        auto* bar = button->parentWidget()->findChild<QProgressBar*>();
        auto* files = button->parentWidget()->findChild<QTreeWidget*>();
        if (!bar || !files)
            continue;
        std::vector<int> values;
        QObject::connect(bar, &QProgressBar::valueChanged, [&](int value) { values.push_back(value); });
        button->click();
        // Emptied after the click, so that an entry found later must have been listed anew.
        files->clear();
        EXPECT_FALSE(button->isEnabled());
        ASSERT_TRUE(waitFor([button] { return button->isEnabled(); }, 100'000));
        // More than five values show that the bar advanced in steps instead of jumping to its end.
        EXPECT_GT(values.size(), 5u);
        ASSERT_EQ(files->findItems("office", Qt::MatchExactly).size(), 1);
        EXPECT_EQ(files->findItems("office", Qt::MatchExactly)[0]->text(2), after.value(place++));
    }
    // Fails if the page has fewer or more updates than expected, including none.
    EXPECT_EQ(place, 2);
}

} // namespace
