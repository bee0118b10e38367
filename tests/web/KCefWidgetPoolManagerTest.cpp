/*
 * Checks that the pool hands out a view again after it was given back, without anything left over
 * from its earlier use. One view goes through the pool twice, and the second page then tests for
 * old permissions, signal connections and history.
 */
#include "web/containers/KCefWidgetPoolManager.h"

#include "WebViewTest.h"
#include "web/engine/KCefView.h"

#include <QAccessible>

namespace {

TEST_F(WebViewTest, AViewThatIsGivenBackServesAgain)
{
    auto* const pool = KCefWidgetPoolManager::getInstance();
    ASSERT_TRUE(pool);
    // The pool passes widgets around in maps, so this takes the view out of its map and fails if
    // it isn't a KCefView.
    const auto titled = [&](const QVariantMap& widget, const QString& title) {
        const auto* const view = qobject_cast<KCefView*>(widget["widget"].value<QWidget*>());
        return view && waitFor([&] { return view->title() == title; });
    };
    const QVariantMap first = pool->gainWidget({&window, page("/first", "<title>First</title>")});
    ASSERT_TRUE(titled(first, "First"));
    auto* const view = qobject_cast<KCefView*>(first["widget"].value<QWidget*>());
    const QAccessible::Id id = QAccessible::uniqueId(QAccessible::queryAccessibleInterface(view));
    view->enableAllMediaPermissions(true);
    bool isToldMore = false;
    QObject::connect(view, &KCefView::titleChanged, &window, [&] { isToldMore = true; });
    pool->giveBackWidget(first);
    // Giving back twice must not put the view into the pool twice, or the third request below
    // would get it while the second still uses it.
    pool->giveBackWidget(first);
    const QByteArray asking = "<script>navigator.mediaDevices.getUserMedia({video: true})"
                              ".then(() => document.title = 'yes', e => document.title = e.name)</script>";
    const QVariantMap second = pool->gainWidget({&window, page("/second", asking)});
    EXPECT_EQ(second, first);
    EXPECT_TRUE(titled(second, "NotAllowedError")) << "what the first page was allowed";
    EXPECT_FALSE(isToldMore);
    // Tries to go back to the first page. The title "stayed" can appear only if this page is still
    // there to run its timer.
    view->executeJavaScript("onpageshow = () => document.title = 'back'; history.back();"
                            "setTimeout(() => document.title = 'stayed', 100)");
    EXPECT_TRUE(titled(second, "stayed"));
    const QVariantMap third = pool->gainWidget({&window, page("/third", "<title>Third</title>")});
    EXPECT_NE(third, second);
    pool->giveUpWidget(third);
    delete view;
    EXPECT_FALSE(QAccessible::accessibleInterface(id)) << "a screen reader would reach the deleted view";
    pool->onAppAboutToQuit();
    EXPECT_FALSE(KCefWidgetPoolManager::getInstance());
}

} // namespace
