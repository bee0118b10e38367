#include "WebViewTest.h"
#include "support/Mouse.h"
#include "support/VirtualDisplay.h"
#include "web/engine/KCefView.h"

#include <QScreen>
#include <QTimer>

namespace {

class PageOnDesktop : private support::ManagedDisplay, public WebViewTest
{};

// A display as remote desktops can have.
struct FewColors : support::VirtualDisplay
{
    FewColors()
        : VirtualDisplay(16)
    {
        qunsetenv("QT_XCB_GL_INTEGRATION"); // the engine must see what the display offers
    }
};

class PageWithFewColors : private FewColors, public WebViewTest
{};

} // namespace

TEST_F(PageOnDesktop, DraggingTheHeaderMovesTheWindow)
{
    KCefView view(&window);
    view.show();
    view.addDragArea({0, 0, 400, 40});
    view.createBrowser(page("/page", "<body style='margin:0' onclick='document.title += \"click \"'>"
                                     "<button style='margin-top:100px;width:400px;height:100px'>b</button>"));
    bool isLoaded = false;
    QObject::connect(&view, &KCefView::loadFinished, &view, [&] { isLoaded = true; });
    ASSERT_TRUE(waitFor([&] { return isLoaded && window.isActiveWindow(); }));

    support::Mouse mouse;
    bool isDragged = false;
    QObject::connect(&view, &KCefView::chromeWidgetWinMessage, &view, [&](uint, uint message, uint buttons) {
        isDragged = isDragged || (message == 0x200 && buttons);
    });
    for (int drag = 0; drag < 3; ++drag) {
        const QPoint before = window.pos();
        const QPoint grip = view.mapToGlobal({100, 20});
        mouse.moveTo(grip);
        isDragged = false;
        mouse.press();
        mouse.moveTo(grip + QPoint(1, 1));
        EXPECT_TRUE(waitFor([&] { return isDragged; }));
        QElapsedTimer timer;
        timer.start();
        // The window manager reports the window's position only at the end, and doesn't report when it begins
        // to move the window.
        EXPECT_TRUE(waitFor([&] {
            mouse.moveTo(grip + QPoint(51, 31));
            mouse.moveTo(grip + QPoint(61, 41));
            return timer.hasExpired(300);
        }));
        mouse.release();
        EXPECT_TRUE(waitFor([&] { return window.pos() == before + QPoint(60, 40); }));
    }
    mouse.moveTo(view.mapToGlobal({100, 150}));
    mouse.press();
    mouse.release();
    EXPECT_TRUE(waitFor([&] { return view.title() == "click"; }));
}

TEST_F(PageWithFewColors, IsNotBlack)
{
    KCefView view(&window);
    view.show();
    view.createBrowser(page("/page", "<body style='background: red'>"));
    EXPECT_TRUE(waitFor([&] {
        const QImage shown = window.screen()->grabWindow(view.winId()).toImage();
        return shown.pixelColor(shown.rect().center()) == Qt::red;
    }));
}

TEST_F(PageOnDesktop, ElementsCanBeDraggedWhereFilesAreRefused)
{
    KCefView view(&window);
    view.show();
    view.createBrowser(page("/list",
                            "<body style='margin:0'>"
                            "<div draggable=true ondragstart='event.dataTransfer.setData(`text`, `a`)'"
                            " style='height:100px;background:red'>a</div>"
                            "<div ondragover='event.preventDefault()'"
                            " ondrop='event.preventDefault(); document.title = `dropped`'"
                            " style='height:100px;background:blue'>b</div>"));
    bool isLoaded = false;
    QObject::connect(&view, &KCefView::loadFinished, &view, [&] { isLoaded = true; });
    ASSERT_TRUE(waitFor([&] { return isLoaded && window.isActiveWindow(); }));
    support::Mouse mouse;
    const QPoint start = view.mapToGlobal({100, 50});
    // The program handles the drag in an event loop of its own.
    QTimer steps;
    int step = 0;
    steps.callOnTimeout([&] {
        constexpr int Drop = 12;
        mouse.moveTo(start + QPoint(0, 10 * qMin(step, 10)));
        if (step == 0)
            mouse.press();
        else if (step == Drop)
            mouse.release();
        step = (step + 1) % (Drop + 5);
    });
    steps.start(30);
    EXPECT_TRUE(waitFor([&] { return view.title() == "dropped"; }));
    steps.stop();
    mouse.release();
}
