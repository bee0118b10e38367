#include "support/GuiTest.h"
#include "support/VirtualDisplay.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QScreen>
#include <QX11Info>

#include <xcb/xcb.h>

namespace {

// Keys of every PC keyboard.
enum Key : xcb_keycode_t { Tab = 23, I = 31, Up = 111, Down = 116 };

constexpr QSize windowSize(1280, 340);

// A real gallery, with the others above and below it.
class Gallery
{
public:
    explicit Gallery(int place)
        : m_place(QPoint(0, place * windowSize.height()), windowSize)
    {
        m_program.setProcessChannelMode(QProcess::ForwardedChannels);
        m_program.start(QCoreApplication::applicationDirPath() + "/gallery",
                        {"-qwindowgeometry",
                         QString("%1x%2+0+%3").arg(m_place.width()).arg(m_place.height()).arg(m_place.y())});
    }
    ~Gallery()
    {
        m_program.kill();
        m_program.waitForFinished();
    }

    QImage picture() const { return screen(m_place); }
    // In the corner, where nothing but the window's background is.
    QColor background() const
    {
        return screen(QRect(m_place.topLeft() + QPoint(3, 3), QSize(1, 1))).pixelColor(0, 0);
    }

    // As a person at the keyboard does it.
    void press(Key key) const
    {
        xcb_connection_t* const display = QX11Info::connection();
        const xcb_window_t root = xcb_window_t(QX11Info::appRootWindow());
        xcb_translate_coordinates_reply_t* const place = xcb_translate_coordinates_reply(
            display, xcb_translate_coordinates(display, root, root, 3, qint16(m_place.y() + 3)), nullptr);
        xcb_key_press_event_t event = {};
        event.detail = key;
        event.root = root;
        event.event = place->child;
        event.same_screen = 1;
        std::free(place);
        for (const int type : {XCB_KEY_PRESS, XCB_KEY_RELEASE}) {
            event.response_type = quint8(type);
            xcb_send_event(display, 0, event.event, XCB_EVENT_MASK_NO_EVENT,
                           reinterpret_cast<const char*>(&event));
        }
        xcb_flush(display);
    }

    void showIcons() const
    {
        press(Tab);
        press(I);
    }

private:
    static QImage screen(const QRect& part)
    {
        return QGuiApplication::primaryScreen()
            ->grabWindow(0, part.x(), part.y(), part.width(), part.height())
            .toImage();
    }

    const QRect m_place;
    QProcess m_program;
};

class GalleriesTest : public support::VirtualDisplay, public support::GuiTest
{
protected:
    static bool isLight(const Gallery& gallery) { return gallery.background().lightness() > 200; }
    static bool isDark(const Gallery& gallery)
    {
        return gallery.background() != QColor(Qt::black) && gallery.background().lightness() < 100;
    }
};

} // namespace

TEST_F(GalleriesTest, ASkinPickedInOneShowsInTheOthers)
{
    const Gallery first(0);
    const Gallery second(1);
    ASSERT_TRUE(waitFor([&] { return isLight(first) && isLight(second); }));
    second.showIcons();
    // From the list of pages to the one of skins.
    first.press(Tab);
    first.press(Tab);

    QVector<qint64> times;
    for (int i = 0; i < 101; ++i) {
        QElapsedTimer time;
        time.start();
        first.press(i % 2 ? Up : Down);
        ASSERT_TRUE(waitFor([&] { return i % 2 ? isLight(second) : isDark(second); })) << i;
        times << time.elapsed();
        ASSERT_TRUE(waitFor([&] { return i % 2 ? isLight(first) : isDark(first); })) << i;
    }
    std::sort(times.begin(), times.end());
    RecordProperty("median_ms", int(times[50]));
    RecordProperty("longest_ms", int(times[100]));
    EXPECT_LT(times[50], 500);

    // One that starts now looks the same as one that has switched.
    const Gallery third(2);
    ASSERT_TRUE(waitFor([&] { return isDark(third); }));
    third.showIcons();
    EXPECT_TRUE(waitFor([&] { return third.picture() == second.picture(); }));
}
