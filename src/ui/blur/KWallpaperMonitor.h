#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QTimer>

#include <memory>

namespace platform {
class Wallpaper;
}

// Tells that the wallpaper has changed, or the screens over which it lies: once for all changes of a second.
class CORVANE_EXPORT KWallpaperMonitor : public QObject
{
    Q_OBJECT

public:
    explicit KWallpaperMonitor(QObject* parent = nullptr);
    ~KWallpaperMonitor() override;

    void setMonitoringEnabled(bool enabled);
    // Something has changed.
    void scheduleNotify();

Q_SIGNALS:
    // With the time of the last change, in milliseconds since 1970.
    void wallpaperChanged(qint64 time);

private:
    std::unique_ptr<platform::Wallpaper> m_wallpaper;
    QTimer m_timer;
    qint64 m_lastChange = 0;
};
