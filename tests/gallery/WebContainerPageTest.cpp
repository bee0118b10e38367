/*
 * Drives the page "webcontainer" with the real browser engine. The first test follows the widgets
 * that are shown while a page loads, fails, crashes and is loaded again; the second lets a script
 * press the buttons inside the web page and reads the answers. Both first wait until the page has
 * been answered by the program, since nothing can be pressed earlier.
 */
#include "GalleryWindow.h"
#include "Pages.h"
#include "WebPageTest.h"
#include "ui/controls/NuvoButton.h"
#include "web/containers/webwidget/KJsApiWebWidget.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QLabel>

namespace {

using WebContainerPage = WebPageTest;

// The text has to match exactly, including the '&' of the shortcut. If no button has it, nothing
// is clicked and the expectations that follow have to notice.
void click(const QWidget& window, const QString& text)
{
    for (auto* button : window.findChildren<NuvoButton*>()) {
        if (button->text() == text)
            button->click();
    }
}

// Returns the window's first widget of this type if it is visible, otherwise null, so a hidden
// widget counts as absent.
template<typename Shown>
Shown* shown(const QWidget& window)
{
    auto* widget = window.findChild<Shown*>();
    return widget && widget->isVisible() ? widget : nullptr;
}

} // namespace

TEST_F(WebContainerPage, ShowsWhyAPageFailedAndLoadsItAgain)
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

    click(window, "A &slow page");
    // Checked without waiting: the skeleton has to be there as soon as the click returns.
    EXPECT_TRUE(shown<KSvgSkeletonWidget>(window));
    ASSERT_TRUE(waitFor(hasAnswered));
    // The skeleton may still be visible for a moment after the answer, so its end is waited for.
    EXPECT_TRUE(waitFor([&] { return !shown<KSvgSkeletonWidget>(window); }));

    click(window, "An unreachable a&ddress");
    ASSERT_TRUE(waitFor([&] { return shown<KCefViewFailedPage>(window); }));
    click(window, "&Load it again");
    EXPECT_TRUE(shown<KSvgSkeletonWidget>(window));
    ASSERT_TRUE(waitFor(hasAnswered));

    click(window, "Cras&h the page");
    ASSERT_TRUE(waitFor([&] { return shown<KCefViewFailedPage>(window); }));
    // Emits the signal of the failed page directly, whereas the step before used the button for
    // loading again.
    Q_EMIT shown<KCefViewFailedPage>(window)->retry();
    EXPECT_TRUE(shown<KSvgSkeletonWidget>(window));
    EXPECT_TRUE(waitFor(hasAnswered));
}

TEST_F(WebContainerPage, ItsButtonsShowWhatTheProgramAnswers)
{
    GalleryWindow window;
    window.show();
    window.showPage(pageIndex("webcontainer"));
    auto* const page = window.findChild<KJsApiWebWidget*>();
    QString title;
    QObject::connect(page, &KJsApiWebWidget::sigTitleChanged, [&](const QString& now) { title = now; });
    ASSERT_TRUE(waitFor([&] { return title == "Answered"; }));
    // The page's title carries the results back to the test. The script presses all buttons, then
    // looks every 20 ms whether each span has a text, and joins the texts with '|' once none is
    // empty.
    page->executeJavaScript(R"(
        document.querySelectorAll('button').forEach(button => button.click())
        setInterval(() => {
            const answers = [...document.querySelectorAll('span')].map(answer => answer.textContent)
            if (answers.every(Boolean))
                document.title = answers.join('|')
        }, 20))");
    // Three separators mean four answers, as in "a|b|c|d". An answer that contained a '|' itself
    // would break this count.
    ASSERT_TRUE(waitFor([&] { return title.count('|') == 3; }));
    const QStringList answers = title.split('|');
    EXPECT_THAT(answers[1].toStdString(), ::testing::MatchesRegex(".+:.+:.+"));
    EXPECT_THAT(answers[2].toStdString(), ::testing::HasSubstr("pixels"));
    EXPECT_EQ(answers[3].toStdString(), "permission denied.") << "anybody could run the server of this page";
}
