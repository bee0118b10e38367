/*
 * Combines changes of the wallpaper and the screens into one delayed signal. m_wallpaper exists
 * only while monitoring is on, and it is the sender or context of the connections made then, so
 * deleting it ends them.
 */
#include "ui/blur/KWallpaperMonitor.h"

#include "platform/desktop/Wallpaper.h"

#include <QDateTime>
#include <QGuiApplication>
#include <QScreen>

KWallpaperMonitor::KWallpaperMonitor(QObject* parent)
    : QObject(parent)
{
    m_timer.setSingleShot(true);
    m_timer.setInterval(1000);
    connect(&m_timer, &QTimer::timeout, this, [this] { Q_EMIT wallpaperChanged(m_lastChange); });
}

KWallpaperMonitor::~KWallpaperMonitor() = default;

void KWallpaperMonitor::setMonitoringEnabled(bool enabled)
{
    if (enabled == bool(m_wallpaper))
        return;
    if (!enabled) {
        m_wallpaper.reset();
        // A change still waiting must not be reported after monitoring has ended.
        m_timer.stop();
        return;
    }
    // Deleting this object also removes its connections.
    m_wallpaper = std::make_unique<platform::Wallpaper>();
    platform::Wallpaper* const connected = m_wallpaper.get();
    const auto follow = [this, connected](const QScreen* screen) {
        connect(screen, &QScreen::virtualGeometryChanged, connected, [this] { scheduleNotify(); });
    };
    connect(connected, &platform::Wallpaper::changed, this, &KWallpaperMonitor::scheduleNotify);
    connect(qApp, &QGuiApplication::screenAdded, connected, follow);
    for (const QScreen* const screen : QGuiApplication::screens())
        follow(screen);
}

void KWallpaperMonitor::scheduleNotify()
{
    // Updated by each change, while the timer keeps running: changes at 0, 400 and 900 ms give one
    // signal at about 1000 ms, with the time of the last.
    m_lastChange = QDateTime::currentMSecsSinceEpoch();
    if (!m_timer.isActive())
        m_timer.start();
}

#include "moc_KWallpaperMonitor.cpp"
