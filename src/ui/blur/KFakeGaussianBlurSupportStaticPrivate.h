#pragma once

#include "platform/Settings.h"
#include "platform/SettingsWatcher.h"
#include "ui/blur/DrawingTimes.h"
#include "ui/blur/KSharedMemory.h"
#include "ui/blur/KWallpaperMonitor.h"

#include <QHash>
#include <QImage>
#include <QObject>
#include <QPointer>
#include <QTimer>
#include <QVector>

#include <atomic>
#include <future>
#include <optional>

class KFakeGaussianBlurSupport;
class QWidget;

// Updates the blurred wallpaper for all widgets of the program that show it, and repaints them when it
// changes or their window moves. Owned by the application object. GUI thread only. A thread of the pool
// creates the image.
class KFakeGaussianBlurSupportStaticPrivate : public QObject
{
public:
    // Returns the only instance, or null if there is no application object.
    static KFakeGaussianBlurSupportStaticPrivate* instance();
    ~KFakeGaussianBlurSupportStaticPrivate() override;

    void registerSupport(KFakeGaussianBlurSupport* support);
    void unregisterSupport(KFakeGaussianBlurSupport* support);
    // Call when widgets may have moved from this window to another.
    void refreshWindow(QWidget* window);

    // Returns whether the effect is on and the skin supports it.
    bool isActive() const;
    // Updates whether the effect is on, after the setting has changed.
    void updateEffectEnable();

    // Returns the blurred wallpaper. Until it is available, returns the last one of an earlier run, or a
    // plain image.
    QImage backgroundImage();
    // Returns the screen area that the image covers.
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

    QHash<QObject*, QVector<KFakeGaussianBlurSupport*>> m_supports; // keyed by window
    // Null for a window that was deleted without notice, because a program has ended its connections.
    QHash<QObject*, QPointer<QObject>> m_windows;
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
