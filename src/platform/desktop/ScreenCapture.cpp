#include "platform/desktop/ScreenCapture.h"

#include "platform/desktop/DesktopPortal.h"

#include <QFile>
#include <QGuiApplication>
#include <QPixmap>
#include <QScreen>
#include <QUrl>

#include <cerrno>

namespace platform {

namespace {

constexpr char ScreenshotPortal[] = "org.freedesktop.portal.Screenshot";

bool isWayland()
{
    return QGuiApplication::platformName().startsWith("wayland");
}

// Requests one screenshot of all screens from the desktop, and divides it.
QVector<ScreenPicture> picturesByDesktop()
{
    const QString address =
        askDesktopPortal(ScreenshotPortal, "Screenshot", {{"interactive", false}}).value("uri").toString();
    const QString path = QUrl(address).toLocalFile();
    if (path.isEmpty())
        return {};
    const QImage whole(path);
    QFile::remove(path); // the desktop has created the file for this program only
    if (whole.isNull())
        return {};
    QVector<ScreenPicture> pictures;
    const QRect desktop = QGuiApplication::primaryScreen()->virtualGeometry();
    const double ratio = double(whole.width()) / desktop.width();
    for (const QScreen* const screen : QGuiApplication::screens()) {
        const QRect place = screen->geometry().translated(-desktop.topLeft());
        QImage image =
            whole.copy(QRectF(QPointF(place.topLeft()) * ratio, QSizeF(place.size()) * ratio).toRect());
        image.setDevicePixelRatio(ratio);
        pictures.append({screen->geometry(), image});
    }
    return pictures;
}

} // namespace

QVector<ScreenPicture> captureScreens()
{
    if (isWayland())
        return picturesByDesktop();
    QVector<ScreenPicture> pictures;
    for (QScreen* const screen : QGuiApplication::screens()) {
        const QImage image = screen->grabWindow(0).toImage();
        if (!image.isNull())
            pictures.append({screen->geometry(), image});
    }
    return pictures;
}

bool desktopPicksColors()
{
    return isWayland();
}

QColor pickColorOnDesktop()
{
    const QVariantList color = askDesktopPortal(ScreenshotPortal, "PickColor").value("color").toList();
    const double red = color.value(0, -1).toDouble();
    const double green = color.value(1, -1).toDouble();
    const double blue = color.value(2, -1).toDouble();
    const auto isShare = [](double value) { return value >= 0 && value <= 1; };
    return isShare(red) && isShare(green) && isShare(blue) ? QColor::fromRgbF(red, green, blue) : QColor();
}

int excludeFromCaptures(const QWidget&, bool)
{
    return ENOTSUP;
}

} // namespace platform
