#include "GalleryWindow.h"
#include "PageList.h"
#include "Pages.h"
#include "WebPageTest.h"
#include "web/containers/KxWebViewContainer.h"

#include <QListWidget>
#include <QMessageBox>
#include <QPushButton>

namespace {

// Answers every question with yes.
class User : public QObject
{
public:
    bool eventFilter(QObject* object, QEvent* event) override
    {
        auto* const box = event->type() == QEvent::Show ? qobject_cast<QMessageBox*>(object) : nullptr;
        if (box)
            questions << box->text();
        // The buttons are disabled for a moment, so that nobody agrees while typing.
        auto* const button =
            event->type() == QEvent::EnabledChange ? qobject_cast<QPushButton*>(object) : nullptr;
        auto* const around = button ? qobject_cast<QMessageBox*>(button->window()) : nullptr;
        if (around && button->isEnabled() && around->buttonRole(button) == QMessageBox::YesRole)
            QMetaObject::invokeMethod(button, "click", Qt::QueuedConnection);
        return false;
    }
    QStringList questions;
};

class PageRightsPage : public WebPageTest
{
protected:
    PageRightsPage() { application.installEventFilter(&user); }

    User user;
};

} // namespace

TEST_F(PageRightsPage, AsksTheUserOnceAndShowsTheAnswer)
{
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

    const QString pid = QString::number(QCoreApplication::applicationPid());
    for (const QString round : {"first ", "second "}) {
        view->executeJavaScript("document.querySelectorAll('button')[2].click(); document.title = '" + round +
                                "' + number.textContent");
        EXPECT_TRUE(waitFor([&] { return title == round + pid; })) << qPrintable(title);
    }
    EXPECT_EQ(
        user.questions,
        QStringList("This page wants to use this computer's folders and system information. Allow it?"));
}
