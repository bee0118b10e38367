#include "support/GuiTest.h"
#include "support/VirtualDisplay.h"

#include <QElapsedTimer>
#include <QProcess>
#include <QScreen>
#include <QX11Info>

#include <xcb/xcb.h>

namespace {

// The key codes of a PC keyboard.
enum Key : xcb_keycode_t { Tab = 23, I = 31, Up = 111, Down = 116 };

constexpr QSize windowSize(1280, 340);

// Runs the gallery in a process of its own. Several galleries are placed below each other.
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

    QImage picture() const
    {
        return QGuiApplication::primaryScreen()
            ->grabWindow(0, m_place.x(), m_place.y(), m_place.width(), m_place.height())
            .toImage();
    }

    // Presses the key as a user does.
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
        press(Tab);
        press(I);
    }

private:
    const QRect m_place;
    QProcess m_program;
};

class GalleriesTest : public support::VirtualDisplay, public support::GuiTest
{
protected:
    // Returns whether the image shows the skin, by the window's background in the corner. The screen is
    // black.
    static bool isIn(const QString& skin, const QImage& picture)
    {
        const int lightness = picture.pixelColor(3, 3).lightness();
        return skin == "dark" ? lightness > 0 && lightness < 100 : lightness > 200;
    }
    // Waits until the gallery shows the skin and returns its image at that moment.
    static QImage pictureIn(const QString& skin, const Gallery& gallery)
    {
        QImage picture;
        EXPECT_TRUE(waitFor([&] { return isIn(skin, picture = gallery.picture()); }));
        return picture;
    }
};

} // namespace

TEST_F(GalleriesTest, ASkinPickedInOneShowsInTheOthers)
{
    const Gallery first(0);
    const Gallery second(1);
    pictureIn("light", first);
    pictureIn("light", second);
    second.showIcons();
    // Moves the focus from the search field over the list of pages to the list of skins.
    first.press(Tab);
    first.press(Tab);
    first.press(Tab);

    std::vector<qint64> times;
    QMap<QString, QImage> looks;
    for (int i = 0; i < 101 && !HasFailure(); ++i) {
        const QString skin = i % 2 ? "light" : "dark";
        QElapsedTimer time;
        time.start();
        first.press(i % 2 ? Up : Down);
        const QImage look = pictureIn(skin, second);
        times.push_back(time.elapsed());
        // After the first rounds, when all icons are loaded, the whole page must change at the same moment.
        EXPECT_TRUE(i < 10 || look == looks[skin]) << i;
        looks[skin] = look;
        pictureIn(skin, first);
    }
    std::sort(times.begin(), times.end());
    RecordProperty("median_ms", int(times[times.size() / 2]));
    RecordProperty("longest_ms", int(times.back()));

    // A new gallery looks the same as one that has changed its skin.
    const Gallery third(2);
    pictureIn("dark", third);
    third.showIcons();
    EXPECT_TRUE(waitFor([&] { return third.picture() == looks["dark"]; }));
}
