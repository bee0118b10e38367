/*
 * Sends a usage event from the page "usage" and waits until the page shows that the server has
 * received it. Collecting is switched on by a base class, before the rest of the fixture is set
 * up.
 */
#include "GalleryServers.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "platform/krt/product.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"

#include <QPlainTextEdit>

namespace {

struct Collecting
{
    Collecting() { krt::product::setProgramValues("[Support]\nGlobalInfoCollect=true\n"); }
};

// Base classes are constructed in the order in which they are listed. Collecting has to stay first
// so that its setting is in place before HostTest's constructor runs.
class UsagePage : Collecting, public support::HostTest
{};

TEST_F(UsagePage, ShowsWhatTheServerReceived)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("usage"));
    for (auto* button : window.findChildren<NuvoButton*>()) {
        if (button->text() == "&Send an event")
            button->click();
    }
    const QPlainTextEdit* received = nullptr;
    for (auto* text : window.findChildren<QPlainTextEdit*>()) {
        if (text->accessibleName() == "What the server received")
            received = text;
    }
    ASSERT_TRUE(received);
    // The event arrives some time after the click, so the text is polled.
    EXPECT_TRUE(waitFor([&] { return received->toPlainText().contains("gallery_button"); }));
}

} // namespace
