// Tests of the frame with loaders and widgets that the test controls.

#include "apps/centre/KAppAbstractLoader.h"
#include "apps/centre/KAppProxyFrameWidget.h"
#include "plugins/apps/KAppContext.h"
#include "support/GuiTest.h"
#include "ui/composite/loading/NuvoPluginLoadWidget.h"

#include <QCloseEvent>
#include <QStackedLayout>
#include <QtTest/qtestspontaneevent.h>

namespace {

// Stands in for an app's widget. The frame doesn't know this class, so it can reach load() and the
// two signals through the meta-object alone; their names and parameters must stay as they are.
class Content : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;
    Q_INVOKABLE void load() { ++loads; }
    void closeEvent(QCloseEvent* event) override { event->setAccepted(mayClose); }

    int loads = 0;
    // When false, the close event is ignored, so that close() returns false and the widget stays
    // open.
    bool mayClose = true;

Q_SIGNALS:
    void loadProgress(double part);
    void loadFinished(bool ok);
};

// Counts the loads but doesn't finish them: a test emits loadProgress and loadFinished itself and
// so decides when and how a load ends.
class Loader : public KAppAbstractLoader
{
public:
    void setAppId(const QString& id) override { appId = id; }
    void load(bool, bool) override { ++loads; }
    QWidget* createTargetWidget(QWidget* parent, const KAppContext&) override
    {
        content = hasWidget ? new Content(parent) : nullptr;
        // The hook may delete the parent and the new content with it. As content is a QPointer,
        // null is returned then instead of a dangling pointer.
        whileCreating();
        return content;
    }

    QString appId;
    QPointer<Content> content;
    std::function<void()> whileCreating = [] {};
    int loads = 0;
    bool hasWidget = true;
};

class AppFrameTest : public support::GuiTest
{
protected:
    AppFrameTest() { frame.setAppId("sums"); }

    // The property is set before the loader and before the frame is shown, so the first load
    // already knows whether it is merged.
    void show(bool isMerged = false)
    {
        frame.setProperty("mergeLoading", isMerged);
        frame.setLoader(&loader);
        frame.show();
    }
    // The frame keeps the loading page and the app's widget in a stacked layout, whose current
    // widget is the one that the user sees.
    QWidget* shown() const { return static_cast<QStackedLayout*>(frame.layout())->currentWidget(); }
    bool isLoadingPage() const { return qobject_cast<NuvoPluginLoadWidget*>(shown()); }

    // Declared before the frame and so destroyed after it: the frame has a living loader until its
    // own end.
    Loader loader;
    KAppProxyFrameWidget frame;
};

} // namespace

TEST_F(AppFrameTest, TheAppTakesThePlaceOfTheLoadingPage)
{
    show();
    EXPECT_EQ(loader.appId, "sums");
    EXPECT_TRUE(isLoadingPage());
    Q_EMIT loader.loadFinished(false);
    EXPECT_TRUE(isLoadingPage());
    // The page stays after a failure and offers another try, which makes the second load.
    Q_EMIT static_cast<NuvoPluginLoadWidget*>(shown())->retryDownload();
    EXPECT_EQ(loader.loads, 2);
    Q_EMIT loader.loadFinished(true);
    EXPECT_EQ(shown(), loader.content);

    // The frame shows the same widget again after it was hidden or minimised.
    const auto* const content = loader.content.data();
    frame.hide();
    frame.show();
    EXPECT_EQ(loader.loads, 3);
    QShowEvent restored;
    // A window system's show event is spontaneous, unlike the one from show(). It must not start a
    // load, so the count stays at 3.
    QSpontaneKeyEvent::setSpontaneous(&restored); // as the window system sends it
    // QWidget::event() is protected, but the same function is public in QObject.
    static_cast<QObject&>(frame).event(&restored);
    EXPECT_EQ(loader.loads, 3);
    Q_EMIT loader.loadFinished(true);
    EXPECT_EQ(shown(), content);
}

TEST_F(AppFrameTest, ANewAppReplacesTheOneThatIsLoading)
{
    show();
    // The first load hasn't ended yet. The loader gets the new id and is started again without
    // waiting for it.
    frame.setAppId("translator");
    EXPECT_EQ(loader.appId, "translator");
    EXPECT_EQ(loader.loads, 2);
}

TEST_F(AppFrameTest, AnAppWithoutAWidgetLeavesTheLoadingPage)
{
    loader.hasWidget = false;
    show();
    Q_EMIT loader.loadFinished(true);
    EXPECT_TRUE(isLoadingPage());
    EXPECT_FALSE(frame.targetWidget());
}

TEST_F(AppFrameTest, CanBeDeletedWhileTheAppCreatesItsWidget)
{
    QPointer<KAppProxyFrameWidget> own = new KAppProxyFrameWidget;
    // The frame is deleted in the middle of its own reaction to loadFinished, so it must not touch
    // its members once createTargetWidget has returned.
    loader.whileCreating = [&] { delete own; };
    own->setAppId("sums");
    own->setLoader(&loader);
    own->show();
    Q_EMIT loader.loadFinished(true);
    EXPECT_FALSE(own);
}

TEST_F(AppFrameTest, MergedLoadingWaitsForTheContent)
{
    show(true);
    QList<double> progress;
    QObject::connect(static_cast<NuvoPluginLoadWidget*>(shown()), &NuvoPluginLoadWidget::downloadProgress,
                     [&](double part) { progress << part; });
    Q_EMIT loader.loadProgress(0.4);
    Q_EMIT loader.loadFinished(true);
    EXPECT_TRUE(isLoadingPage());
    EXPECT_TRUE(waitFor([&] { return loader.content->loads == 1; }));
    Q_EMIT loader.content->loadProgress(0.4);
    // Each of the two loads fills half of the bar: 0.4 of the loader's gives 0.4 / 2 = 0.2, and
    // 0.4 of the content's gives 0.5 + 0.4 / 2 = 0.7.
    EXPECT_EQ(progress, (QList<double>{0.2, 0.7}));
    Q_EMIT loader.content->loadFinished(true);
    EXPECT_EQ(shown(), loader.content);

    // A widget that has closed itself is visible again with the frame.
    loader.content->close();
    EXPECT_TRUE(waitFor([&] { return !frame.isVisible(); }));
    frame.show();
    EXPECT_TRUE(loader.content->isVisible());

    // Without its content the frame goes back to the loading page, and the next loadFinished
    // creates a new one.
    delete loader.content;
    frame.hide();
    frame.show();
    EXPECT_EQ(loader.loads, 2);
    EXPECT_TRUE(isLoadingPage());
    Q_EMIT loader.loadFinished(true);
    EXPECT_TRUE(loader.content);
}

TEST_F(AppFrameTest, TheFrameClosesWithItsAppUnlessThatRefuses)
{
    show();
    Q_EMIT loader.loadFinished(true);
    loader.content->mayClose = false;
    loader.content->close();
    // The frame may follow its content from the event loop, so pending events must run first;
    // otherwise the check could pass too early.
    QCoreApplication::processEvents();
    EXPECT_TRUE(frame.isVisible());
    // Closing the frame asks the content too, and its refusal keeps both open.
    EXPECT_FALSE(frame.close());
    loader.content->mayClose = true;
    loader.content->close();
    EXPECT_TRUE(waitFor([&] { return !frame.isVisible(); }));
}

#include "AppFrameTest.moc"
