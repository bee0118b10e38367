#pragma once

#include "platform/Export.h"

#include <QMap>
#include <QObject>
#include <QRect>

#include <memory>

class QScreen;

// What the machine is: its system, processor, memory, graphics, drives and screens, as texts for people. The
// facts are found out in the background when somebody asks for them; until then they are empty. The
// application object owns the one of the process; it belongs to the GUI thread.
class CORVANE_EXPORT KHostSysInfoUtils : public QObject
{
    Q_OBJECT
public:
    explicit KHostSysInfoUtils(QObject* parent = nullptr);
    ~KHostSysInfoUtils() override;

    // Finds out what is missing, or with force everything, and gives up after that time: between 1 and 100 s,
    // 60 when it is below 1. Does nothing while an earlier request is under way.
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

    // Returns the number of memory modules, or 0 where the machine doesn't tell.
    int memoryCount() const;
    QString memoryType(int index) const;
    // Returns the megatransfers per second, such as "2666".
    QString memorySpeed(int index) const;
    // Returns the kinds of memory modules, such as "DDR4-2666/DDR4-3200".
    QString memoryIntegratedTypeString() const;

    // A drive goes by the folder where it is mounted. One more than the system's can be looked at, and the
    // size of one folder.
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
    // Empty for a path that doesn't begin at the root.
    QString driveNameFromPath(const QString& path) const;
    // "12.5GB" is 12.5.
    QString sizeUnitNameRemoved(const QString& size) const;

    // Lists the screens, from left to right and from top to bottom; with force also when they are listed
    // already. screenInfoRequired() follows from the event loop. There is nothing to wait for here.
    void requireScreenInfo(int waitMs, bool force);
    bool isScreenInfoRequiring() const;
    bool isScreenInfoValid() const;
    int screenCount() const;
    // In the coordinates of widgets, or else in the screen's own pixels.
    QRect screenRect(int index, bool unaware) const;
    // How many of its own pixels a pixel of the design takes: 1.5 at 144 dots per inch.
    double screenDpi(int index) const;
    bool screenPrimary(int index) const;
    double screenPrimaryDpi() const;
    // The screen at a position in either kind of coordinates; -1 when there is none, or only one screen.
    int screenDpiAwareIndexForPos(const QPoint& pos);
    // Where a rectangle belongs that was computed for the scale of the reference's screen and lies on
    // another. With historyOnly the first such call only moves it.
    QRect screenDpiAwareAutoCalcRect(const QRect& rect, const QRect& refRect, bool historyOnly);

Q_SIGNALS:
    // The facts that were asked for can be read.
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
