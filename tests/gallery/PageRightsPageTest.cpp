/*
 * Checks that a web page gets system information only after the user has agreed, and that the user
 * is asked once for two calls. AnsweringUser answers the question with yes and records it. The
 * page reports through its title, which a signal copies into a local variable.
 */
#include "GalleryWindow.h"
#include "PageList.h"
#include "Pages.h"
#include "WebPageTest.h"
#include "support/PageUser.h"
#include "web/containers/KxWebViewContainer.h"

#include <QListWidget>

using PageRightsPage = WebPageTest;

TEST_F(PageRightsPage, AsksTheUserOnceAndShowsTheAnswer)
{
    const support::AnsweringUser user(QMessageBox::YesRole);
    GalleryWindow window;
    window.show();
    auto* const list = window.findChild<PageList*>()->findChild<QListWidget*>();
    list->setFocus();
    window.showPage(pageIndex("pagerights"));
    auto* const view = window.findChild<KxWebViewContainer*>();
    ASSERT_TRUE(view);
    QString title;
    QObject::connect(view, &KxWebViewContainer::titleChanged, view, [&](const QString& now) { title = now; });
    ASSERT_TRUE(waitFor([&] { return title == "Drawn"; }));
    EXPECT_EQ(QApplication::focusWidget(), list); // the arrow keys lead on to the next page
    EXPECT_TRUE(user.questions.isEmpty());

    // The title is set in the same script as the click, so the answer has to be in the page by
    // then. If the text is still the hint, the title becomes "false".
    view->executeJavaScript("const hint = json.textContent; document.querySelector('button').click();"
                            "document.title = hint != json.textContent && json.textContent");
    EXPECT_TRUE(waitFor([&] { return title == "Every page may do this"; })) << qPrintable(title);

    const QString pid = QString::number(QCoreApplication::applicationPid());
    // The prefix makes the titles differ, so the second round can't succeed with the title of the
    // first.
    for (const QString round : {"first ", "second "}) {
        view->executeJavaScript("document.querySelectorAll('button')[2].click(); document.title = '" + round +
                                "' + number.textContent");
        EXPECT_TRUE(waitFor([&] { return title == round + pid; })) << qPrintable(title);
    }
    EXPECT_EQ(
        user.questions,
        QStringList("This page wants to use this computer's folders and system information. Allow it?"));
}
