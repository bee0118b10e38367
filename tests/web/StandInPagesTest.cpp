// Tests for what is shown while a web page loads, or if it fails.

#include "platform/krt/kcc.h"
#include "support/ThemedTest.h"
#include "ui/controls/CloseButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoProgressRingGroup.h"
#include "web/engine/KCefViewShadowWidget.h"
#include "web/engine/standins/KCefBrowserExceptionView.h"
#include "web/engine/standins/KCefCacheLoadingWidget.h"
#include "web/engine/standins/KCefLoadingProgressDlgBase.h"
#include "web/engine/standins/KCefViewFailedPage.h"

#include <QPointer>
#include <QProgressBar>

namespace {

class StandInPages : public support::ThemedTest
{};

TEST_F(StandInPages, TheCardShowsProgressAndFailure)
{
    KCefLoadingProgressDlgBase card;
    // The maximum sets the scale, so 37000 of 100000 reads as "37%".
    card.setMaximum(100000);
    card.setLoadProgress(37000);
    EXPECT_EQ(card.findChild<QProgressBar*>()->text(), "37%");
    // Taken from the card itself, so that the test needn't know the wording and can check that the
    // title comes back.
    const QString loading = card.title();
    card.setFailed(true);
    EXPECT_NE(card.title(), loading);
    card.setFailed(false);
    EXPECT_EQ(card.title(), loading);

    card.resize(420, 480);
    card.show();
    QWidget* const cross = card.findChild<CloseButton*>();
    // Positions are global here. The button must stay outside the drag area, or pressing it would
    // drag the card.
    EXPECT_FALSE(card.isDragArea(cross->mapToGlobal(cross->rect().center())));
    EXPECT_TRUE(card.isDragArea(card.mapToGlobal(QPoint(20, 20))));
}

TEST_F(StandInPages, ShowsTheSpinnerOnlyAfterADelay)
{
    // Written before the page is created, so that the test has its own value for the delay.
    krt::kcc::flushWrite("vekoffice/plugins/webwidget/loadingtimems", 50);
    KCefCacheLoadingWidget page(nullptr, "page", 0, true, false);
    const auto* const ring = page.findChild<NuvoProgressRingGroup*>();
    page.show();
    EXPECT_FALSE(ring->isVisible());
    EXPECT_TRUE(waitFor([ring] { return ring->isVisible(); }));
    page.hide();
    // The delay must begin anew, though the ring was visible when the page was hidden.
    page.show();
    EXPECT_FALSE(ring->isVisible());
}

TEST_F(StandInPages, ThePictureNeedsRoom)
{
    const auto pictures = [](int height) {
        QWidget parent;
        parent.resize(300, height);
        // Declared after its parent, the page is destroyed first, so the parent doesn't try to
        // delete an object on the stack.
        const KCefViewFailedPage page(false, &parent);
        return page.findChildren<NuvoIconWidget*>().size();
    };
    EXPECT_EQ(pictures(200), 0);
    EXPECT_EQ(pictures(201), 1);
}

TEST_F(StandInPages, TheAdministratorGetsNoButtonThatCantHelp)
{
    const auto buttons = [](QWidget& page) {
        QStringList texts;
        for (const QAbstractButton* const button : page.findChildren<QAbstractButton*>()) {
            // The pages aren't shown, so isVisible() would be false for every button. This asks
            // whether the button would appear with its page.
            if (button->isVisibleTo(&page))
                texts << button->text();
        }
        return texts.join(' ');
    };
    KCefBrowserExceptionView view;
    KCefViewFailedPage page(false, nullptr);
    EXPECT_EQ(buttons(view) + ", " + buttons(page), "Reload, Try again");
    view.showCloseButton(true);
    view.setFailure(PageFailure::Administrator);
    page.setFailure(PageFailure::Administrator);
    // The failed page has no button left, so nothing follows the comma.
    EXPECT_EQ(buttons(view) + ", " + buttons(page), "Close, ");
}

TEST_F(StandInPages, TheShadowFollowsItsViewAndDiesWithIt)
{
    auto view = std::make_unique<QWidget>();
    const QPointer<KCefViewShadowWidget> shadow =
        new KCefViewShadowWidget(view.get(), "KCefViewShadowWidget");
    view->setGeometry(100, 100, 200, 100);
    view->show();
    ASSERT_TRUE(waitFor([&] { return shadow->isVisible(); }));
    // A view of 200 x 100 at (100, 100) needs a shadow that covers at least 216 x 116 from (92,
    // 92).
    EXPECT_TRUE(shadow->geometry().contains(view->geometry().adjusted(-8, -8, 8, 8)));
    view->move(150, 120);
    EXPECT_TRUE(waitFor([&] { return shadow->geometry().center() == view->geometry().center(); }));
    view->hide();
    EXPECT_FALSE(shadow->isVisible());
    view = nullptr;
    EXPECT_TRUE(waitFor([&] { return !shadow; }));
}

} // namespace
