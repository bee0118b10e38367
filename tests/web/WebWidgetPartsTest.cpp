/*
 * Checks a widget that shows a drawing, a shadow window that surrounds its host, and the usage
 * events that tell how the load of a web page ended. The drawing and the shadow are judged by
 * grabbed pixels and window geometry. The trace test loads a page in a real view, then calls the
 * trace's handlers itself, while the fixture collects the events through the receiver that it
 * registers.
 */
#include "support/Files.h"
#include "web/containers/webwidget/KJsApiTraceInfo.h"
#include "web/containers/webwidget/KJsApiWebShadowWidget.h"
#include "web/containers/webwidget/KSvgSkeletonWidget.h"

#include "WebViewTest.h"
#include "core/UsageEvents.h"
#include "support/Compositor.h"
#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "support/VirtualDisplay.h"
#include "web/containers/KxWebViewContainer.h"

#include <QPointer>
#include <QTemporaryDir>
#include <QWindow>

namespace {

class KSvgSkeletonWidgetTest : public support::GuiTest
{};

// The display is the first base, so it exists before the GuiTest part and the members are built
// and outlives them.
class ShadowOfWebWidget : public support::ManagedDisplay, public support::GuiTest
{
protected:
    support::Compositor compositor;
    support::ShippedSkin skin;
};

class KJsApiTraceInfoTest : public WebViewTest, corvane::IUsageEventReceiver
{
protected:
    KJsApiTraceInfoTest() { corvane::setUsageEventReceiver(this); }
    // Runs before the vector of events is destroyed, so a late event can't be appended to a dead
    // fixture.
    ~KJsApiTraceInfoTest() override { corvane::setUsageEventReceiver(nullptr); }

    void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int oneIn) override
    {
        // Other events come through the same receiver and would spoil the count of three below.
        if (name != "corvane_kcefview_webviewevents")
            return;
        EXPECT_EQ(values["send_probability"].toInt(), oneIn);
        events << values;
    }

    QVector<corvane::UsageValues> events;
};

} // namespace

TEST_F(KSvgSkeletonWidgetTest, ShowsADrawingOnTheGroundOfTheSkinOfToday)
{
    const QTemporaryDir folder;
    const QString drawing = folder.filePath("page.SVG");
    support::writeFile(drawing, "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 10 10'>"
                                "<rect width='10' height='10' fill='#ff0000'/></svg>");
    // A folder with the right suffix shows that a matching name isn't enough.
    QDir(folder.path()).mkdir("folder.svg");
    EXPECT_TRUE(KSvgSkeletonWidget::isValidSvgFile(drawing));
    for (const QString& other : {QString(), folder.filePath("folder.svg"), folder.filePath("none.svg")})
        EXPECT_FALSE(KSvgSkeletonWidget::isValidSvgFile(other)) << qPrintable(other);

    support::ShippedSkin skin;
    KSvgSkeletonWidget skeleton(drawing, {10, 10, 10, 10}, nullptr);
    skeleton.resize(100, 100);
    // The margins of 10 leave the drawing 80 by 80 pixels, from (10, 10) on. So (50, 50) is in the
    // red square and (5, 5) shows the ground.
    EXPECT_EQ(skeleton.grab().toImage().pixelColor(50, 50), QColor(Qt::red));
    EXPECT_EQ(skeleton.grab().toImage().pixelColor(5, 5), QColor(Qt::white));
    skin.switchSkin("2018white_dark", false);
    // The same widget is grabbed again, so its ground has to follow the skin without being built
    // anew.
    EXPECT_LT(skeleton.grab().toImage().pixelColor(5, 5).lightness(), 100);
}

TEST_F(ShadowOfWebWidget, FramesItsHostAndGoesWithIt)
{
    auto* const host = new QWidget(nullptr, Qt::FramelessWindowHint);
    host->setGeometry(200, 200, 300, 200);
    const QPointer<KJsApiWebShadowWidget> shadow = new KJsApiWebShadowWidget(host);
    // Margins are left, top, right, bottom. In the last case the blur of 20 is shifted by the
    // offset of 8: 20 - 8 = 12 above and 20 + 8 = 28 below.
    const struct
    {
        QVariantMap params;
        QMargins margins;
    } cases[] = {
        {{}, {32, 32, 42, 42}},
        {{{"radius", 50}}, {50, 50, 50, 50}},
        {{{"radius", 10}, {"offsetX", 0}, {"offsetY", 8}, {"blurRadius", 20}, {"spreadRadius", 0}},
         {20, 12, 20, 28}},
    };
    host->show();
    for (const auto& [params, margins] : cases) {
        shadow->init(params);
        EXPECT_TRUE(waitFor([&] {
            return shadow->isVisible() && shadow->geometry() == host->geometry().marginsAdded(margins);
        })) << margins.left();
    }

    // The last case left a margin of 20 at the left, so x = 15 is beside the host, in the part
    // that the fill colour paints.
    const auto frameColor = [&] { return shadow->grab().toImage().pixelColor(15, 100); };
    EXPECT_EQ(frameColor(), QColor(Qt::white));
    shadow->updateFillColor(Qt::red);
    EXPECT_EQ(frameColor(), QColor(Qt::red));
    // An invalid colour brings back the white of the beginning.
    shadow->updateFillColor(QColor());
    EXPECT_EQ(frameColor(), QColor(Qt::white));

    host->hide();
    EXPECT_FALSE(shadow->isVisible());
    delete host;
    // Nothing here deletes the shadow. The QPointer turns null when the host's end has taken the
    // shadow along.
    EXPECT_TRUE(waitFor([&] { return !shadow; }));
}

TEST_F(ShadowOfWebWidget, AHostInsideAWindowIsStillShownWithIt)
{
    QWidget window;
    QWidget host(&window, Qt::FramelessWindowHint);
    // Declared after its host so that it is destroyed first. A host that went first would take
    // along a shadow that lives on the stack.
    const KJsApiWebShadowWidget shadow(&host);
    window.show();
    EXPECT_TRUE(host.isVisible());
}

TEST_F(KJsApiTraceInfoTest, TellsHowALoadEndedAndHowLongItTook)
{
    auto* const view =
        new KxWebViewContainer(&window, KxWebView_Cef, "test", KxWebViewJsApi_None, "quillimg");
    KJsApiTraceInfo trace(view, "news", nullptr);
    bool isLoaded = false;
    QObject::connect(view, &KxWebViewContainer::loadFinished, view, [&](bool ok) { isLoaded = ok; });
    const QString url = page("/page", "<title>Hello</title>");
    view->createBrowser(url);
    ASSERT_TRUE(waitFor([&] { return isLoaded; }));

    // The outcomes are reported by hand, so one successful load is enough to see the success, the
    // timeout and the error.
    trace.onLoadFinished();
    trace.onLoadTimeout();
    trace.onLoadError("http://other", -105, "no such name");
    delete view;
    // Without its view the trace reports nothing: four calls, three events.
    trace.onLoadFinished();

    ASSERT_EQ(events.size(), 3);
    const corvane::UsageValues& success = events[0];
    EXPECT_EQ(success["event_type"], "load_success");
    // A success is sent once in 1000 times, the timeout below with a rate of 1.
    EXPECT_EQ(success["send_probability"], "1000");
    EXPECT_EQ(success["view_id"], "news");
    EXPECT_EQ(success["main_url"], url);
    for (const char* key :
         {"create_browser_ts", "create_browser_finish_ts", "loading_state_change_ts", "render_view_ready_ts",
          "main_frame_load_finish_ts", "main_frame_load_finish_time"})
        EXPECT_GT(success[key].toLongLong(), 0) << key;
    for (const char* key : {"is_cold_boot", "is_load_cef_dll"})
        EXPECT_EQ(success[key], "true") << key;
    EXPECT_FALSE(success.contains("error_url"));
    EXPECT_EQ(events[1]["event_type"], "load_timeout");
    EXPECT_EQ(events[1]["send_probability"], "1");
    EXPECT_EQ(events[2]["event_type"], "load_error");
    EXPECT_EQ(events[2]["error_url"], "http://other");
    EXPECT_EQ(events[2]["error_code"], "-105");
    EXPECT_EQ(events[2]["error_message"], "no such name");
}
