/*
 * Tests the blurred wallpaper that windows show behind their content, on a virtual display.
 * Decorator hangs a wallpaper of two colours, and Frosted paints itself black before its support
 * draws the background, so the colour of one pixel tells whether and from where the wallpaper was
 * drawn. Changes are noticed through the event loop, hence the calls of waitFor(). Further tests
 * cover a host's own delegate, a support that outlives its widget and a widget that changes its
 * window.
 */
#include "ui/blur/GaussianBlur.h"

#include "core/KCoreApplication.h"
#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "support/VirtualDisplay.h"

#include <xcb/xcb.h>

namespace {

// Sets a wallpaper of two colours side by side, as a desktop does.
class Decorator
{
public:
    ~Decorator() { xcb_disconnect(m_connection); }

    void hang(quint32 left, quint32 right)
    {
        const xcb_screen_t* const screen = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data;
        // The pixmap isn't freed in this method, because the root window's property goes on naming
        // it. The X server drops it when the connection is closed.
        const xcb_pixmap_t pixmap = xcb_generate_id(m_connection);
        const uint16_t width = screen->width_in_pixels, height = screen->height_in_pixels;
        xcb_create_pixmap(m_connection, screen->root_depth, pixmap, screen->root, width, height);
        const uint16_t half = width / 2;
        fill(pixmap, left, {0, 0, half, height});
        fill(pixmap, right, {int16_t(half), 0, half, height});
        const char name[] = "_XROOTPMAP_ID";
        // The length leaves out the terminating zero, which isn't part of an atom's name.
        const auto cookie = xcb_intern_atom(m_connection, false, sizeof name - 1, name);
        xcb_intern_atom_reply_t* const atom = xcb_intern_atom_reply(m_connection, cookie, nullptr);
        // The property is set after both halves are filled, so a program that watches it finds a
        // finished picture.
        xcb_change_property(m_connection, XCB_PROP_MODE_REPLACE, screen->root, atom->atom, XCB_ATOM_PIXMAP,
                            32, 1, &pixmap);
        std::free(atom);
        // The server handles a connection's requests in order, so waiting for this reply ensures
        // that the wallpaper is in place when hang() returns. The reply's content isn't needed,
        // but xcb leaves freeing it to the caller.
        std::free(xcb_get_input_focus_reply(m_connection, xcb_get_input_focus(m_connection), nullptr));
    }

private:
    void fill(xcb_pixmap_t pixmap, quint32 color, const xcb_rectangle_t& rectangle)
    {
        const xcb_gcontext_t context = xcb_generate_id(m_connection);
        xcb_create_gc(m_connection, context, pixmap, XCB_GC_FOREGROUND, &color);
        xcb_poly_fill_rectangle(m_connection, pixmap, context, 1, &rectangle);
        xcb_free_gc(m_connection, context);
    }

    // The null name selects the display from the environment, so the virtual display has to exist
    // before a Decorator is created.
    xcb_connection_t* const m_connection = xcb_connect(nullptr, nullptr);
};

class Frosted : public QWidget
{
public:
    // Without a window manager in between, move() puts the window exactly where a test wants it.
    Frosted()
        : QWidget(nullptr, Qt::Window | Qt::X11BypassWindowManagerHint)
        , support(gaussianblur::createFakeGaussianBlurSupport(this))
    {
        resize(100, 100);
    }
    ~Frosted() override { support->release(); }

    // Note that grab() runs paintEvent() at once, so each call also raises paintings. A test that
    // waits for a repaint must therefore watch the counter and not call this method meanwhile.
    QColor color(int x = 50) { return grab().toImage().pixelColor(x, 50); }

    IKFakeGaussianBlurSupport* const support;
    int paintings = 0;

protected:
    void paintEvent(QPaintEvent*) override
    {
        ++paintings;
        QPainter painter(this);
        // Black stays visible where the support draws nothing, and the tests take it as the sign
        // that there is no blur.
        painter.fillRect(rect(), Qt::black);
        support->drawBackground(&painter, rect(), false);
    }
};

// The effects leave only a faint tint, so the channels are compared with a margin of 2 instead of
// exact values. Black and grey are neither reddish nor bluish.
bool isReddish(const QColor& color)
{
    return color.red() > color.blue() + 2;
}

bool isBluish(const QColor& color)
{
    return color.blue() > color.red() + 2;
}

// The order of the bases matters: they are constructed from left to right, so the display exists
// before the application. The decorator is a member and connects after both.
class GaussianBlurTest : private support::VirtualDisplay, public support::GuiTest
{
protected:
    GaussianBlurTest()
    {
        decorator.hang(0xff0000, 0x0000ff);
        gaussianblur::setGlobalGaussianBlurEnabled(true);
    }

    Decorator decorator;
    support::ShippedSkin skin;
};

// Tests with one of the suite's main programs that hasn't reported yet that it has started.
class StartingApplicationTest : private support::VirtualDisplay, public support::EventLoopTest
{
private:
    // The arguments are declared before application, so they are ready when it receives them and
    // still exist when it is destroyed. As in main(), the array ends with a null pointer.
    int m_argumentCount = 1;
    char m_programName[6] = "tests";
    char* m_arguments[2] = {m_programName, nullptr};

protected:
    KCoreApplication application{m_argumentCount, m_arguments, "vek", "Divive", "6.0.0"};
    Decorator decorator;
    support::ShippedSkin skin;
};

} // namespace

TEST_F(GaussianBlurTest, AMovedWindowShowsTheWallpaperBehindIt)
{
    Frosted window;
    window.move(100, 100);
    window.show();
    EXPECT_TRUE(waitFor([&] { return isReddish(window.color()); }));
    // The counter is read after the last grab, and the wait below grabs nothing, so an increase
    // means that the window was really repainted.
    const int before = window.paintings;
    window.move(1100, 100);
    EXPECT_TRUE(waitFor([&] { return window.paintings > before; }));
    EXPECT_TRUE(isBluish(window.color()));
    // The part that was beyond the screen's edge is painted when the window returns.
    window.move(1230, 100);
    // With the window at 1230, the probes at 60 and 90 lie on the screen's columns 1290 and 1320,
    // and both must show the same blue. At 2000 nothing is drawn, so the black remains.
    EXPECT_TRUE(isBluish(window.color(90)));
    EXPECT_EQ(window.color(90), window.color(60));
    window.move(2000, 100);
    EXPECT_EQ(window.color(), QColor(Qt::black));
}

TEST_F(GaussianBlurTest, FollowsTheWallpaperAndTheSwitch)
{
    struct Observer : IKFakeGaussianBlurObserver
    {
        void backgroundUpdated() override { ++pictures; }
        int pictures = 0;
    } observer;
    gaussianblur::supportGroup()->setObserver(&observer);
    Frosted window;
    window.move(100, 100);
    window.show();
    ASSERT_TRUE(waitFor([&] { return isReddish(window.color()); }));
    decorator.hang(0x0000ff, 0xff0000);
    EXPECT_TRUE(waitFor([&] { return isBluish(window.color()); }));
    // At least one picture is due for each of the two wallpapers.
    EXPECT_GE(observer.pictures, 2);

    // Another program of the suite may switch the blur, too.
    gaussianblur::setGlobalGaussianBlurEnabled(false);
    EXPECT_TRUE(waitFor([&] { return !window.support->isEnabled(); }));
    EXPECT_EQ(window.color(), QColor(Qt::black));
    // The wallpaper changes while the blur is off. The last picture was bluish on this side, so a
    // reddish window shows that the new wallpaper is used once the blur is back.
    decorator.hang(0xff0000, 0x0000ff);
    gaussianblur::supportGroup()->setEnabled(true);
    EXPECT_TRUE(waitFor([&] { return isReddish(window.color()); }));
    skin.switchSkin("2018white_dark", false);
    // No wait is needed, because grab() paints the window anew and the support must already refuse
    // to draw with the dark skin.
    EXPECT_EQ(window.color(), QColor(Qt::black));
    // The observer is a local object, so the group has to forget it before the test ends.
    gaussianblur::supportGroup()->clearObserver();
}

TEST_F(StartingApplicationTest, FollowsTheWallpaper)
{
    gaussianblur::setGlobalGaussianBlurEnabled(true);
    decorator.hang(0xff0000, 0x0000ff);
    Frosted window;
    window.move(100, 100);
    window.show();
    ASSERT_TRUE(waitFor([&] { return isReddish(window.color()); }));
    decorator.hang(0x0000ff, 0xff0000);
    EXPECT_TRUE(waitFor([&] { return isBluish(window.color()); }));
}

TEST_F(GaussianBlurTest, AHostMayPlaceAndDrawThePictureItself)
{
    struct Delegate : IKFakeGaussianBlurDelegate
    {
        explicit Delegate(QStringList* calls)
            : calls(calls)
        {}
        // The delegate deletes itself, so it must be created with new and not be used after this
        // call.
        void release() override
        {
            *calls << "released";
            delete this;
        }
        // Returns true but reports through isDrawn that nothing was drawn, and drawBackground() is
        // expected to return false then.
        bool drawImage(QPainter*, const QImage&, const QRectF& target, const QRectF&, bool* isDrawn) override
        {
            *calls << QString("drawn at %1").arg(target.x());
            *isDrawn = false;
            return true;
        }
        // This and mapToGlobal() must stay inverse to each other: the global x of 205 is 5 here,
        // and 5 leads back to 205.
        bool mapFromGlobal(QPoint& point) override
        {
            point -= QPoint(200, 0);
            return true;
        }
        bool mapToGlobal(QPoint& point) override
        {
            point += QPoint(200, 0);
            return true;
        }
        void backgroundUpdated(bool) override {}
        QStringList* const calls;
    };
    QStringList calls;
    auto* const support = gaussianblur::createFakeGaussianBlurSupport(nullptr);
    support->setDelegate(new Delegate(&calls));
    // Passing null doesn't remove the delegate: the drawing below still reaches it, and "released"
    // is recorded only after that.
    support->setDelegate(nullptr);
    QImage image(100, 100, QImage::Format_RGB32);
    QPainter painter(&image);
    EXPECT_FALSE(support->drawBackground(&painter, QRect(5, 5, 50, 50), true));
    // An empty rectangle must not reach the delegate, as the list below contains a single drawing.
    EXPECT_FALSE(support->drawBackground(&painter, QRect(), true));
    support->release();
    EXPECT_EQ(calls, QStringList({"drawn at 5", "released"}));
}

TEST_F(GaussianBlurTest, ASupportMayOutliveItsWindow)
{
    // The widget lives in a buffer of the test, so its memory can be overwritten after the
    // destructor has run. A support that still used the old pointer would then find only 'x' bytes
    // when the skin changes or when it is released.
    alignas(QWidget) char place[sizeof(QWidget)];
    auto* const window = new (place) QWidget;
    auto* const support = gaussianblur::createFakeGaussianBlurSupport(window);
    // Also ends the library's connection.
    window->disconnect();
    window->~QWidget();
    std::fill(std::begin(place), std::end(place), 'x');
    skin.switchSkin("2018white_dark", false);
    support->release();
}

TEST_F(GaussianBlurTest, WidgetsMayChangeTheirWindow)
{
    QWidget first(nullptr, Qt::X11BypassWindowManagerHint), second(nullptr, Qt::X11BypassWindowManagerHint);
    second.setGeometry(100, 100, 200, 200);
    second.show();
    Frosted part;
    part.setParent(&first);
    gaussianblur::supportGroup()->parentWindowChanged(&part, &first);
    part.setParent(&second);
    // A widget is hidden after setParent(), so it has to be shown explicitly.
    part.show();
    // The change is announced after part has already moved to its new parent. From here on, its
    // support has to follow the second window.
    gaussianblur::supportGroup()->parentWindowChanged(&first, &second);
    ASSERT_TRUE(waitFor([&] { return isReddish(part.color()); }));
    const int before = part.paintings;
    // The position of part within its parent stays the same, so the repaint has to come from
    // following the window's own move.
    second.move(1000, 100);
    EXPECT_TRUE(waitFor([&] { return part.paintings > before; }));
    part.setParent(nullptr);
}
