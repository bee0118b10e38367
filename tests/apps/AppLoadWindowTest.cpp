// Tests of the windows that show an app's load, with an app that the test controls.

#include "apps/loading/KAppLoadFailedWindow.h"
#include "apps/loading/KAppLoadWindow.h"
#include "apps/loading/KAppLoadingProgressBar.h"
#include "apps/loading/KAppLoadingWindow.h"
#include "apps/loading/KAppTipWidget.h"
#include "plugins/apps/KAppContext.h"
#include "plugins/apps/KAppObj.h"
#include "support/GuiTest.h"
#include "ui/windows/NuvoContentDlg.h"

#include <QAbstractButton>
#include <QLabel>
#include <QLayout>
#include <QTimer>

namespace {

// An app that is loading for as long as the test wants. load() does nothing; the tests emit the
// signals of KAppObj that the windows follow.
class FakeApp : public KAppObj
{
public:
    void load(bool, bool) override {}
    bool cancelLoad() override { return isCanceled = true; }
    bool isLoaded() override { return false; }
    bool isLoading() override { return true; }
    bool isDownloaded() override { return false; }
    bool isExist() override { return false; }
    bool isValid() override { return true; }
    QString appId() const override { return "sums"; }
    // Whatever property is asked for, the answer is "Sums", which is the name that the texts below
    // contain.
    QVariant getProp(const char*, const QVariant&) const override { return "Sums"; }
    QString appFilePath() const override { return {}; }
    const AppMgr::AppInfo& appInfo() const override { return m_info; }
    bool run(const KAppContext&) override { return false; }

    bool isCanceled = false;

private:
    // Must be a member, since appInfo() returns a reference to it.
    const AppMgr::AppInfo m_info;
};

class AppLoadWindowTest : public support::GuiTest
{
protected:
    // The window has no parent and deletes itself after it is closed, so callers get a QPointer
    // and wait until it is null. init() comes before showWnd().
    QPointer<KAppLoadWindow> open()
    {
        auto* const window = new KAppLoadWindow(nullptr, &app, "test", nullptr);
        window->init();
        window->showWnd();
        return window;
    }
    // Takes the whole text of a label and skips hidden labels, which may still hold the text of an
    // earlier state.
    static bool shows(const QWidget* window, const QString& text)
    {
        for (const QLabel* const label : window->findChildren<QLabel*>()) {
            if (label->isVisible() && label->text() == text)
                return true;
        }
        return false;
    }
    static QAbstractButton* button(const QWidget* window, const QString& text)
    {
        for (auto* const next : window->findChildren<QAbstractButton*>()) {
            if (next->text() == text)
                return next;
        }
        return nullptr;
    }
    // The notice of a failure is a window of its own, not a child of the load window, so it is
    // looked for among the top-level ones.
    static QWidget* notice()
    {
        for (QWidget* const window : QApplication::topLevelWidgets()) {
            if (qobject_cast<KAppLoadFailedWindow*>(window) && window->isVisible())
                return window;
        }
        return nullptr;
    }

    FakeApp app;
};

} // namespace

TEST_F(AppLoadWindowTest, FollowsTheLoadToItsEnd)
{
    const auto window = open();
    EXPECT_TRUE(shows(window, "Loading Sums"));
    // The percentage is cut, not rounded: 0.999 shows as 99%, so that 100% isn't seen before the
    // end.
    Q_EMIT app.loadProgress(0.999);
    EXPECT_TRUE(shows(window, "99%"));
    EXPECT_TRUE(shows(window, "Loading Sums"));
    // Progress that comes while the content is hidden must not bring the label back.
    window->setContentVisible(false);
    Q_EMIT app.loadProgress(0.5);
    EXPECT_FALSE(shows(window, "50%"));
    // From here the title follows the signals: downloaded means installing, a progress of 1 means
    // starting, and success closes the window.
    Q_EMIT app.downloaded();
    EXPECT_TRUE(shows(window, "Installing Sums"));
    Q_EMIT app.loadProgress(1);
    EXPECT_TRUE(shows(window, "Starting Sums"));
    Q_EMIT app.loadSuccess();
    EXPECT_TRUE(waitFor([&] { return !window; }));
    // The list of places for windows is static and outlives each window, so the last one has to
    // leave it empty.
    EXPECT_TRUE(KAppLoadWindow::s_vecWindowPosMgr.empty());
}

TEST_F(AppLoadWindowTest, HasRoomForAllTexts)
{
    for (const bool hasOwnStyle : {false, true}) {
        const auto window = open();
        if (hasOwnStyle)
            window->setCustomStyle("GalleryAppLoad");
        window->setSubTitleText("This takes about a minute.");
        Q_EMIT app.loadProgress(0.5);
        // Layouts are redone by posted events. Without this the height below would be that of the
        // window before the new texts.
        QApplication::sendPostedEvents();
        EXPECT_GE(window->height(), window->layout()->totalMinimumSize().height()) << hasOwnStyle;

        // The host can choose the height.
        window->setFixedHeight(300);
        Q_EMIT app.loadProgress(0.6);
        QApplication::sendPostedEvents();
        EXPECT_EQ(window->height(), 300) << hasOwnStyle;
        // Now the host's height is too small for what follows, and the failure still has to find
        // room for its texts.
        window->setFixedHeight(100);

        Q_EMIT app.loadFailed();
        const QString title = "Screenshots and scanning of documents couldn't be loaded";
        window->setTitleText(title);
        // At its smallest size the window must still give the wrapped title all its lines, which
        // heightForWidth() tells for the width that the label has.
        window->resize(window->minimumSize());
        QApplication::sendPostedEvents();
        for (const QLabel* const label : window->findChildren<QLabel*>()) {
            if (label->text() == title) {
                EXPECT_GE(label->height(), label->heightForWidth(label->width())) << hasOwnStyle;
            }
        }
    }
}

// A visible window shows the failure itself. One that was sent to the background can't, so a
// separate notice appears.
TEST_F(AppLoadWindowTest, AFailureIsSeenWhereverTheWindowIs)
{
    auto window = open();
    Q_EMIT app.loadFailed();
    EXPECT_TRUE(shows(window, "Loading failed"));
    button(window, "OK")->click();
    EXPECT_TRUE(waitFor([&] { return !window; }));

    window = open();
    int backgrounds = 0;
    QObject::connect(window, &KAppLoadWindow::backwardBtnClicked, [&] { ++backgrounds; });
    // The window is hidden but stays alive, as it has to follow the load and report its failure.
    button(window, "Background")->click();
    EXPECT_FALSE(window->isVisible());
    EXPECT_EQ(backgrounds, 1);
    EXPECT_FALSE(notice());
    Q_EMIT app.loadFailed();
    ASSERT_TRUE(notice());
    EXPECT_TRUE(shows(notice(), "Sums couldn't be loaded. Check your connection and try again."));
    // Nobody clicks here: the notice goes away by itself, and the hidden window with it.
    EXPECT_TRUE(waitFor([&] { return !window && !notice(); }));
}

TEST_F(AppLoadWindowTest, GivingUpIsAskedForAndNeedsNoNotice)
{
    const auto window = open();
    int canceled = 0;
    QObject::connect(window, &KAppLoadWindow::cancelBtnClicked, [&] { ++canceled; });
    const auto answer = [&](const char* text) {
        // The question is a modal dialog that blocks the call below. The timer is set first, so
        // that it fires in the dialog's own event loop and can click there.
        QTimer::singleShot(0, [&, text] {
            auto* const dialog = qobject_cast<NuvoContentDlg*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            button(dialog, text)->click();
        });
        // The slot is called by name and directly, so it returns when the dialog has been
        // answered.
        QMetaObject::invokeMethod(window, "onCloseBtnClicked");
    };
    answer("Cancel download");
    EXPECT_EQ(canceled, 1);
    EXPECT_TRUE(window->isCloseBtnClicked() && !window->isVisible());
    // The user has given up already, so a failure after that ends the window without a notice.
    Q_EMIT app.loadFailed();
    EXPECT_TRUE(waitFor([&] { return !window; }));
    EXPECT_FALSE(notice());
}

TEST_F(AppLoadWindowTest, ThereIsOneWindowForAnApp)
{
    const auto first = open();
    const auto second = open();
    EXPECT_TRUE(waitFor([&] { return !first; }));
    // The first window had place 0 and the second took 1 while both were open. When the first
    // goes, its place is marked free, but the second keeps its own, so the list can't shrink yet.
    EXPECT_EQ(KAppLoadWindow::s_vecWindowPosMgr, (std::vector<bool>{false, true}));
    EXPECT_TRUE(second->isVisible());
    second->close();
    EXPECT_TRUE(waitFor([&] { return !second; }));
}

TEST_F(AppLoadWindowTest, TheSmallWindowCancelsTheLoad)
{
    // Nobody calls show(): the window appears by itself, and deletes itself after the cancel.
    const QPointer<KAppLoadingWindow> window = new KAppLoadingWindow(nullptr, &app);
    EXPECT_TRUE(waitFor([&] { return window->isVisible(); }));
    Q_EMIT app.loadProgress(0.25);
    EXPECT_TRUE(shows(window, "25%"));
    button(window, "Cancel")->click();
    EXPECT_TRUE(app.isCanceled);
    EXPECT_TRUE(waitFor([&] { return !window; }));
}

TEST_F(AppLoadWindowTest, SmallWindowsOpenOverTheirParentUnlessTheHostPlacesThem)
{
    // Derived so that the constructor can build the tip's content with initUI().
    struct Tip : KAppTipWidget
    {
        explicit Tip(QWidget* parent)
            : KAppTipWidget(parent)
        {
            initUI();
        }
    };
    QWidget parent;
    parent.setGeometry(100, 150, 600, 500);
    parent.show();
    for (const bool isPlaced : {false, true}) {
        // Each round makes new windows, as one that has been placed would keep its position. The
        // parent owns them and deletes them at the end.
        for (QWidget* const window : {static_cast<QWidget*>(new KAppLoadingWindow(&parent, &app)),
                                      static_cast<QWidget*>(new Tip(&parent))}) {
            // The host places the window before it is shown, and showing must not move it over the
            // parent then.
            if (isPlaced)
                window->move(20, 30);
            window->show();
            // The centres may differ by 2 pixels in sum, since halves of odd sizes are rounded.
            const QPoint offset = window->geometry().center() - parent.geometry().center();
            EXPECT_EQ(offset.manhattanLength() > 2, isPlaced) << window->metaObject()->className();
            EXPECT_EQ(window->pos() == QPoint(20, 30), isPlaced);
        }
    }
}

TEST_F(AppLoadWindowTest, TheBarFillsItsShare)
{
    KAppLoadingProgressBar bar;
    bar.resize(101, 8);
    bar.setChunkColor(Qt::red);
    bar.setbgColor(Qt::white);
    const auto filled = [&] {
        const QImage image = bar.grab().toImage();
        int count = 0;
        // Counts the red pixels from the left in a row at half the height, up to the first of
        // another colour.
        while (count < image.width() && image.pixelColor(count, 4) == Qt::red)
            ++count;
        return count;
    };
    EXPECT_EQ(filled(), 0);
    // With a width of 101 a value of 50 gives 50.5, cut to 50 pixels, and 100 must reach the very
    // last pixel.
    for (const auto& [value, width] : {std::pair(0, 0), {50, 50}, {100, 101}}) {
        bar.setValue(value);
        EXPECT_EQ(filled(), width);
    }
}
