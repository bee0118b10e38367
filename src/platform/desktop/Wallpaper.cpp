#include "platform/desktop/Wallpaper.h"

#include "platform/desktop/X11.h"

#include <QCoreApplication>

#include <cstring>
#include <vector>

namespace platform {

namespace {

// The program that draws the background stores the number of its image in this property.
constexpr char WallpaperProperty[] = "_XROOTPMAP_ID";

QSize reduced(const QSize& size, int longestSide)
{
    const QSize bounds(longestSide, longestSide);
    return size.width() > longestSide || size.height() > longestSide
               ? size.scaled(bounds, Qt::KeepAspectRatio).expandedTo(QSize(1, 1))
               : size;
}

using Connection = std::unique_ptr<xcb_connection_t, decltype(&xcb_disconnect)>;

// Returns the number of the image, or 0 if there is none.
xcb_pixmap_t wallpaperPixmap(xcb_connection_t* connection)
{
    const auto name = xcb_intern_atom(connection, true, sizeof WallpaperProperty - 1, WallpaperProperty);
    const auto atom = taken(xcb_intern_atom_reply(connection, name, nullptr));
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root;
    const auto cookie =
        xcb_get_property(connection, false, root, atom ? atom->atom : 0, XCB_ATOM_PIXMAP, 0, 1);
    const auto value = taken(xcb_get_property_reply(connection, cookie, nullptr));
    return value && value->format == 32 && value->value_len == 1
               ? *static_cast<const xcb_pixmap_t*>(xcb_get_property_value(value.get()))
               : xcb_pixmap_t(XCB_NONE);
}

// Returns whether pixels have four bytes, as in QImage.
bool isReadable(xcb_connection_t* connection, int depth)
{
    const xcb_setup_t* const setup = xcb_get_setup(connection);
    return (depth == 24 || depth == 32) && setup->image_byte_order == XCB_IMAGE_ORDER_LSB_FIRST &&
           Q_BYTE_ORDER == Q_LITTLE_ENDIAN;
}

} // namespace

Wallpaper::Wallpaper(QObject* parent)
    : QObject(parent)
    , m_property(isX11() ? atom(WallpaperProperty) : 0)
{
    if (m_property)
        QCoreApplication::instance()->installNativeEventFilter(this);
}

Wallpaper::~Wallpaper() = default;

bool Wallpaper::nativeEventFilter(const QByteArray&, void* message, long*)
{
    constexpr uint8_t sentByClient = 0x80;
    const auto* const event = static_cast<xcb_generic_event_t*>(message);
    if ((event->response_type & ~sentByClient) == XCB_PROPERTY_NOTIFY &&
        reinterpret_cast<const xcb_property_notify_event_t*>(event)->atom == m_property)
        Q_EMIT changed();
    return false;
}

QImage Wallpaper::picture(int longestSide)
{
    if (!isX11())
        return {};
    // Uses its own connection: using Qt's on other threads can cause a deadlock.
    const Connection own(xcb_connect(nullptr, nullptr), &xcb_disconnect);
    xcb_connection_t* const connection = own.get();
    if (xcb_connection_has_error(connection))
        return {};
    const xcb_pixmap_t pixmap = wallpaperPixmap(connection);
    const auto geometry =
        taken(xcb_get_geometry_reply(connection, xcb_get_geometry(connection, pixmap), nullptr));
    if (!geometry || !isReadable(connection, geometry->depth))
        return {};

    // A large image would need tens of megabytes, so only some of its lines are read.
    const QSize size = reduced(QSize(geometry->width, geometry->height), longestSide);
    std::vector<xcb_get_image_cookie_t> cookies;
    for (int line = 0; line < size.height(); ++line) {
        const int row = (2 * line + 1) * geometry->height / (2 * size.height());
        cookies.push_back(xcb_get_image(connection, XCB_IMAGE_FORMAT_Z_PIXMAP, pixmap, 0, int16_t(row),
                                        geometry->width, 1, ~0u));
    }
    QImage lines(geometry->width, size.height(), QImage::Format_RGB32);
    bool isComplete = !lines.isNull();
    for (int line = 0; line < size.height(); ++line) {
        const auto pixels = taken(xcb_get_image_reply(connection, cookies[size_t(line)], nullptr));
        isComplete = isComplete && pixels && xcb_get_image_data_length(pixels.get()) >= lines.bytesPerLine();
        if (isComplete)
            std::memcpy(lines.scanLine(line), xcb_get_image_data(pixels.get()), size_t(lines.bytesPerLine()));
    }
    return isComplete ? lines.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation) : QImage();
}

} // namespace platform

#include "moc_Wallpaper.cpp"
