#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QRect>

#include <memory>

class QScreen;

// Information about the computer as text for users: system, processor, memory, graphics, drives and screens.
// It is determined in the background on request, and empty until then. Owned by the application object. GUI
// thread only.
class CORVANE_EXPORT KHostSysInfoUtils : public QObject
{
    Q_OBJECT
public:
    explicit KHostSysInfoUtils(QObject* parent = nullptr);
    ~KHostSysInfoUtils() override;

    // Determines missing information or, if `force` is set, everything. Stops after waitMs milliseconds, but
    // after 1 second at the earliest and 100 seconds at the latest. Values below 1 stand for 60 seconds. Does
    // nothing if a request is pending.
    void requireDetailInfo(int waitMs, bool force);
    bool isDetailInfoRequiring() const;

    QString systemName() const;
    QString systemBuild() const;
    QString systemVersion() const;
    QString systemArch() const;
    QString systemOSlaunge() const;
    QString timeZoneCaption() const;
    QString cpuName() const;
    QString cpuMaxClock() const;
    QString baseBoardName() const;
    QString memoryUsedSize() const;
    QString memoryTotalSize() const;

    int gpuCount() const;
    QString gpuName(int index) const;
    QString gpuMemSize(int index) const;
    QString gpuDriver(int index) const;

    // Returns the number of memory modules, or 0 if it is unknown.
    int memoryCount() const;
    QString memoryType(int index) const;
    // Returns the megatransfers per second, such as "2666".
    QString memorySpeed(int index) const;
    // Returns the types of memory modules, such as "DDR4-2666/DDR4-3200".
    QString memoryIntegratedTypeString() const;

public: // Drives, whose names are their mount points: the system's, an extra one, and the size of one folder
    QString sysDriveName() const;
    QString sysDriveUsedSize() const;
    QString sysDriveTotalSize() const;
    void setExtraDriveName(const QString& name);
    QString extraDriveName() const;
    QString extraDriveUsedSize() const;
    QString extraDriveTotalSize() const;
    void setSizeCalcPath(const QString& path);
    QString extraSizeCalcPath() const;
    QString extraDirectoryTotalSize() const;
    // Returns the drive of a path, or an empty string if the path isn't absolute.
    QString driveNameFromPath(const QString& path) const;
    // Returns the number of a size: "12.5" for "12.5GB".
    QString sizeUnitNameRemoved(const QString& size) const;

    // Lists the screens from left to right and top to bottom. If they are already listed, does so again only
    // if `force` is set. The event loop then emits screenInfoRequired(). waitMs isn't used.
    void requireScreenInfo(int waitMs, bool force);
    bool isScreenInfoRequiring() const;
    bool isScreenInfoValid() const;
    int screenCount() const;
    // Returns the screen's rectangle in its own pixels or, if `unaware` is set, in the coordinates of
    // widgets.
    QRect screenRect(int index, bool unaware) const;
    // Returns the number of screen pixels per design pixel, such as 1.5 for 144 DPI.
    double screenDpi(int index) const;
    bool screenPrimary(int index) const;
    double screenPrimaryDpi() const;
    // Returns the index of the screen at a position, in screen pixels or in the coordinates of widgets.
    // Returns -1 if there is none, or only one screen.
    int screenDpiAwareIndexForPos(const QPoint& pos);
    // Moves and scales a rectangle that was calculated for the screen of refRect, but is on another screen.
    // If historyOnly is set, the first such call only moves it.
    QRect screenDpiAwareAutoCalcRect(const QRect& rect, const QRect& refRect, bool historyOnly);

Q_SIGNALS:
    // Emitted when the requested information is available.
    void detailInfoRequired();
    void screenInfoRequired();

private Q_SLOTS:
    void onDetailInfoWaitTimeout();
    void onAppAboutToQuit();

private:
    void takeDetailInfo(int request, const QMap<int, QString>& facts);
    void watchScreens();
    void watchScreen(QScreen* screen);
    void refreshScreenInfo();
    void listScreens();

    struct Private;
    const std::unique_ptr<Private> d;
};
