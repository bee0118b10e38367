/*
 * Clicks the buttons of the gallery's network page and reads the outcome from its labels. The
 * first test waits for the answer to one click before it makes the next. The second lets the
 * window go right after a click, with a request possibly still under way.
 */
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "support/HostTest.h"
#include "ui/controls/NuvoButton.h"

#include <QLabel>

namespace {

using NetworkPage = support::HostTest;

TEST_F(NetworkPage, TalksToAnotherProcess)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("network"));
    const auto shows = [&](const QString& text) {
        const auto labels = window.findChildren<QLabel*>();
        return std::any_of(labels.begin(), labels.end(),
                           [&](auto* label) { return label->text().contains(text); });
    };
    const QVector<QPair<QString, QString>> answers = {
        {"Count the words", "replies: 3"},
        {"Let it call back", "Good day, gallery!"},
        {"Notify all programs", "notifies all programs: How many"}};
    for (const auto& [name, answer] : answers) {
        for (auto* button : window.findChildren<NuvoButton*>()) {
            if (button->text() == name)
                button->click();
        }
        // Before C++20 a lambda can't capture a structured binding, so answer goes in as a copy
        // named text.
        EXPECT_TRUE(waitFor([&, text = answer] { return shows(text); })) << answer.toStdString();
    }
}

TEST_F(NetworkPage, CanBeClosedWhileTheOtherProcessStarts)
{
    setUpSkin(application, false);
    GalleryWindow window;
    window.showPage(pageIndex("network"));
    for (auto* button : window.findChildren<NuvoButton*>()) {
        if (button->text() == "Count the words")
            button->click();
    }
}

} // namespace
