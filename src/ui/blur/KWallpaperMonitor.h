#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QTimer>

#include <memory>

namespace platform {
class Wallpaper;
}

// Reports changes of the wallpaper or the screens, at most once per second.
class CORVANE_EXPORT KWallpaperMonitor : public QObject
{
    Q_OBJECT

public:
    explicit KWallpaperMonitor(QObject* parent = nullptr);
    ~KWallpaperMonitor() override;

    void setMonitoringEnabled(bool enabled);
    // Schedules the signal after a change.
    void scheduleNotify();

Q_SIGNALS:
    // Emitted after a change. `time` is that of the last change, in milliseconds since 1970.
    void wallpaperChanged(qint64 time);

private:
    std::unique_ptr<platform::Wallpaper> m_wallpaper;
    QTimer m_timer;
    qint64 m_lastChange = 0;
};
