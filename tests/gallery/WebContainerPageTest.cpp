#include "GalleryWindow.h"
#include "Pages.h"
#include "WebPageTest.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"
#include "web/engine/KCefViewFailedPage.h"

#include <QLabel>

namespace {

using WebContainerPage = WebPageTest;

void click(const QWidget& window, const QString& text)
{
    for (auto* button : window.findChildren<NuvoButton*>()) {
        if (button->text() == text)
            button->click();
    }
}

template<typename Shown>
Shown* shown(const QWidget& window)
{
    auto* widget = window.findChild<Shown*>();
    return widget && widget->isVisible() ? widget : nullptr;
}

} // namespace

TEST_F(WebContainerPage, ShowsWhyAPageIsntThereAndGetsItBack)
{
    GalleryWindow window;
    window.show();
    window.showPage(pageIndex("webcontainer"));
    const auto hasAnswered = [&] {
        const QList<QLabel*> labels = window.findChildren<QLabel*>();
        return std::any_of(labels.begin(), labels.end(),
                           [](const QLabel* label) { return label->text() == "The program has answered"; });
    };
    ASSERT_TRUE(waitFor(hasAnswered));

    click(window, "A &dead address");
    ASSERT_TRUE(waitFor([&] { return shown<KCefViewFailedPage>(window); }));
    click(window, "&Load it again");
    EXPECT_TRUE(shown<KSvgSkeletonWidget>(window));
    ASSERT_TRUE(waitFor(hasAnswered));

    click(window, "&End the page's process");
    ASSERT_TRUE(waitFor([&] { return shown<KCefViewFailedPage>(window); }));
    Q_EMIT shown<KCefViewFailedPage>(window)->retry();
    EXPECT_TRUE(shown<KSvgSkeletonWidget>(window));
    EXPECT_TRUE(waitFor(hasAnswered));
}
