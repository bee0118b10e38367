/*
 * Checks which calls web pages may make to the program, using the gallery page that contains two
 * of them. Scripts click the pages' buttons, and the log comes back through the document title,
 * which the test can read. At first both pages belong to the suite and exchange an event. After a
 * change of skin the second page is loaded from another site, and its calls are refused.
 */
#include "GalleryWindow.h"
#include "Pages.h"
#include "WebPageTest.h"
#include "ui/controls/NuvoButton.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "web/containers/KxWebViewContainer.h"

namespace {

class PageCallsPage : public WebPageTest
{
protected:
    // Clicks the page's buttons until its log contains all texts.
    void expectLog(KxWebViewContainer& page, const QStringList& buttons, const QStringList& texts)
    {
        // All clicks form one script and run in the given order. A button that isn't found stops
        // the script with an error, so its text and those of later buttons don't get into the log.
        QString clicks;
        for (const QString& button : buttons)
            clicks +=
                QString("[...document.querySelectorAll('button')].find(b => b.textContent == '%1').click();")
                    .arg(button);
        page.executeJavaScript(clicks);
        EXPECT_TRUE(waitFor([&] {
            page.executeJavaScript("document.title = log.textContent");
            return std::all_of(texts.begin(), texts.end(),
                               [&](const QString& text) { return page.title().contains(text); });
        })) << qPrintable(page.title());
    }
};

} // namespace

TEST_F(PageCallsPage, SuitePagesExchangeEventsAndOthersAreRefused)
{
    GalleryWindow window;
    window.show();
    window.showPage(pageIndex("pagecalls"));
    const auto pages = window.findChildren<KxWebViewContainer*>();
    ASSERT_EQ(pages.size(), 2);
    const auto isDrawn = [](KxWebViewContainer* page) { return page->title() == "Drawn"; };
    ASSERT_TRUE(waitFor([&] { return isDrawn(pages[0]) && isDrawn(pages[1]); }));
    expectLog(*pages[0], {"Greet all pages", "Write", "Read"},
              {"Hello, pages!", "\"size\":\"14\"", "S2VwdCBieSBhIHBhZ2U="});
    expectLog(*pages[1], {}, {"Hello, pages!"});
    // The page keeps the encrypted text until Decrypt is clicked below, so a page that the new
    // skin reloads would fail there.
    expectLog(*pages[0], {"Encrypt"}, {"\"encrypted\""});
    // Another skin changes the page's colours and keeps what is in it.
    ASSERT_TRUE(switchSkin("2018white_dark"));
    const QColor surface = KDrawHelper::getColorFromTheme("CommonThemePalette", "surface", QColor());
    EXPECT_TRUE(waitFor([&] {
        pages[0]->executeJavaScript(
            "document.title = getComputedStyle(document.documentElement).getPropertyValue('--surface')");
        return pages[0]->title() == surface.name();
    }));
    expectLog(*pages[0], {"Decrypt", "Copy", "Paste"}, {"A secret", "RnKjwIEmNAQoJ5L="});

    for (auto* const button : window.findChildren<NuvoButton*>()) {
        if (button->text() == "Load the other page from another &site")
            button->click();
    }
    // expectLog() has replaced the title by the log, so "Drawn" can only come from a page that has
    // been loaded again.
    ASSERT_TRUE(
        waitFor([&] { return isDrawn(pages[1]) && pages[1]->getMainFrameLoadedUrl().scheme() == "http"; }));
    expectLog(*pages[1], {"Greet all pages", "Sign in", "Read", "Ask a server who I am"},
              {"lackSecurityPrivilege", "permission denied.", "\"knowsYou\":false"});
}
