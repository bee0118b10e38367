#pragma once

#include "platform/Settings.h"
#include "platform/SettingsWatcher.h"
#include "ui/blur/DrawingTimes.h"
#include "ui/blur/KSharedMemory.h"
#include "ui/blur/KWallpaperMonitor.h"

#include <QHash>
#include <QImage>
#include <QObject>
#include <QTimer>
#include <QVector>

#include <atomic>
#include <future>
#include <optional>

class KFakeGaussianBlurSupport;
class QWidget;

// Keeps the blurred wallpaper current for all widgets of the program that show it, and has them painted anew
// when it or their window moves. Lives on the GUI thread as long as the application object; the picture is
// made on a thread of the pool.
class KFakeGaussianBlurSupportStaticPrivate : public QObject
{
public:
    // Null without an application object.
    static KFakeGaussianBlurSupportStaticPrivate* instance();
    ~KFakeGaussianBlurSupportStaticPrivate() override;

    void registerSupport(KFakeGaussianBlurSupport* support);
    void unregisterSupport(KFakeGaussianBlurSupport* support);
    // Widgets may have left this window for another.
    void refreshWindow(QWidget* window);

    // The switch is on, and the skin goes with the effect.
    bool isActive() const;
    // Follows the switch.
    void updateEffectEnable();

    // Until there is a new one, the last one of an earlier run, or a plain one that ships with the library.
    QImage backgroundImage();
    // What the picture stands for.
    QRect screenGeometry() const;
    DrawingTimes* drawingTimes() { return &m_times; }

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    template<typename Object>
    friend Object* perApplication();
    explicit KFakeGaussianBlurSupportStaticPrivate(QObject* parent);

    void followState();
    void watch(QWidget* window);
    void forgetWindow(QObject* window);
    void onStarted();
    void finish();

    void invalidateBackground(qint64 changeTime);
    void ensureBackgroundImageAsync();
    void takeBackgroundImage(const QImage& image);
    void scheduleUpdate();
    void doUpdate();

    // By window; a set of one window is small.
    QHash<QObject*, QVector<KFakeGaussianBlurSupport*>> m_supports;
    QVector<QObject*> m_repainted;
    QTimer m_timer;
    bool m_isEnabled;
    bool m_isSwitched = false;
    std::optional<bool> m_wasActive;

    QImage m_background;
    bool m_needsImage = true;
    bool m_isStale = false;
    qint64 m_changeTime = 0;
    KSharedMemory m_memory;
    std::future<void> m_task;
    bool m_isMaking = false;
    std::atomic<bool> m_isStopping = false;

    KWallpaperMonitor m_monitor;
    platform::SettingsWatcher m_settings;
    DrawingTimes m_times;
};
