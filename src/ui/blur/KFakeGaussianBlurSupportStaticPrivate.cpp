/*
 * Keeps the blurred wallpaper up to date and decides when widgets are repainted. Changes of the
 * setting, the skin or the registered widgets lead to followState(), which turns window filters
 * and wallpaper monitoring on or off and requests an image if one is needed. One task at a time
 * makes the image in the pool and queues it to takeBackgroundImage() on the GUI thread. New
 * images, switches and window moves only add windows to m_repainted; a timer then repaints them
 * together in doUpdate().
 */
#include "ui/blur/KFakeGaussianBlurSupportStaticPrivate.h"

#include "core/ProgramStart.h"
#include "platform/PerApplication.h"
#include "platform/krt/settings.h"
#include "runtime/threads/KThreadPool.h"
#include "runtime/threads/KThreadTiming.h"
#include "ui/blur/BlurredWallpaper.h"
#include "ui/blur/KFakeGaussianBlurSupport.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"

#include <QDateTime>
#include <QEvent>
#include <QScreen>
#include <QWidget>

KFakeGaussianBlurSupportStaticPrivate* KFakeGaussianBlurSupportStaticPrivate::instance()
{
    return perApplication<KFakeGaussianBlurSupportStaticPrivate>();
}

KFakeGaussianBlurSupportStaticPrivate::KFakeGaussianBlurSupportStaticPrivate(QObject* parent)
    : QObject(parent)
    , m_isEnabled(gaussianblur::isGlobalGaussianBlurEnabled())
    , m_settings(krt::KCommonSettings())
{
    // In milliseconds, because a dragged window moves more often than it can be painted.
    constexpr int repaintDelay = 30;
    m_timer.setSingleShot(true);
    m_timer.setInterval(repaintDelay);
    connect(&m_timer, &QTimer::timeout, this, &KFakeGaussianBlurSupportStaticPrivate::doUpdate);
    connect(&m_settings, &platform::SettingsWatcher::changed, this,
            &KFakeGaussianBlurSupportStaticPrivate::updateEffectEnable);
    connect(&m_monitor, &KWallpaperMonitor::wallpaperChanged, this,
            &KFakeGaussianBlurSupportStaticPrivate::invalidateBackground);
    connect(qApp, &QCoreApplication::aboutToQuit, this, &KFakeGaussianBlurSupportStaticPrivate::finish);

    // In both cases onStarted() runs from the event loop, after this constructor has finished.
    if (const KThreadTiming* const start = corvane::comingStart())
        connect(start, &KThreadTiming::threadTiming, this, &KFakeGaussianBlurSupportStaticPrivate::onStarted,
                Qt::QueuedConnection);
    else
        QTimer::singleShot(0, this, &KFakeGaussianBlurSupportStaticPrivate::onStarted);
}

KFakeGaussianBlurSupportStaticPrivate::~KFakeGaussianBlurSupportStaticPrivate()
{
    // The task uses members of this object, so it must end before they are destroyed. The flag is
    // set first to shorten the wait.
    m_isStopping = true;
    if (m_task.valid())
        m_task.wait();
}

// Reports start when the program has started. The wallpaper is loaded earlier, because desktops may set it
// while the programs of a session start.
void KFakeGaussianBlurSupportStaticPrivate::onStarted()
{
    m_times.reportStart();
    followState();
}

void KFakeGaussianBlurSupportStaticPrivate::finish()
{
    // Must come before m_isEnabled is cleared, because isActive() is false from then on.
    if (isActive())
        m_times.reportEnd();
    // Set before followState(), so that no new task starts. With the effect off, that call removes
    // the event filters and stops the monitor.
    m_isStopping = true;
    m_isEnabled = false;
    m_timer.stop();
    m_repainted.clear();
    followState();
    if (m_task.valid())
        m_task.wait();
}

// Turning the effect on and off

bool KFakeGaussianBlurSupportStaticPrivate::isActive() const
{
    return m_isEnabled && KDrawHelper::isGaussianBlurEffectAvailable();
}

void KFakeGaussianBlurSupportStaticPrivate::updateEffectEnable()
{
    const bool isEnabled = gaussianblur::isGlobalGaussianBlurEnabled();
    // A change can be reported both by setEnabled() and by the settings watcher; the second call
    // finds nothing to do. While stopping, the effect must stay off.
    if (m_isStopping || isEnabled == m_isEnabled)
        return;
    m_isEnabled = isEnabled;
    m_isSwitched = true;
    // Needed when turning off too, so that widgets stop showing the glass.
    scheduleUpdate();
    followState();
}

void KFakeGaussianBlurSupportStaticPrivate::followState()
{
    // This function runs many times, so the connection must be unique, or each skin change would
    // call it repeatedly. Installing a filter again doesn't duplicate it either.
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &KFakeGaussianBlurSupportStaticPrivate::followState,
                Qt::UniqueConnection);
    const bool active = isActive();
    for (QObject* const window : qAsConst(m_windows)) {
        if (window && active)
            window->installEventFilter(this);
        else if (window)
            window->removeEventFilter(this);
    }
    m_monitor.setMonitoringEnabled(active);
    // The wallpaper may have changed while the effect was off.
    if (active && m_wasActive == false)
        invalidateBackground(QDateTime::currentMSecsSinceEpoch());
    // Empty before the first call, and an empty value doesn't equal false. So if the effect is on
    // from the start, the image isn't marked as stale.
    m_wasActive = active;
    if (active)
        ensureBackgroundImageAsync();
}

// Widgets with the effect

void KFakeGaussianBlurSupportStaticPrivate::registerSupport(KFakeGaussianBlurSupport* support)
{
    if (!support->widget())
        return;
    QWidget* const window = support->widget()->window();
    m_supports[window].append(support);
    m_windows[window] = window;
    // Several widgets can share a window, but one connection is enough.
    connect(window, &QObject::destroyed, this, &KFakeGaussianBlurSupportStaticPrivate::forgetWindow,
            Qt::UniqueConnection);
    // Installs the filter on a new window and, if the effect is on, requests the first image.
    followState();
}

void KFakeGaussianBlurSupportStaticPrivate::unregisterSupport(KFakeGaussianBlurSupport* support)
{
    // Searches all windows, because the widget may be deleted or in another window by now, so its
    // current window isn't a reliable key.
    for (auto supports = m_supports.begin(); supports != m_supports.end(); ++supports) {
        if (!supports->removeOne(support))
            continue;
        if (supports->isEmpty())
            forgetWindow(supports.key());
        // forgetWindow() may have removed the entry of the iterator, so the loop must not
        // continue.
        return;
    }
}

void KFakeGaussianBlurSupportStaticPrivate::forgetWindow(QObject* window)
{
    // When the window is being destroyed, its QPointer is already null, and the address only
    // serves as a key.
    if (m_windows.take(window)) {
        window->removeEventFilter(this);
        disconnect(window, &QObject::destroyed, this, nullptr);
    }
    m_supports.remove(window);
    m_repainted.removeOne(window);
}

void KFakeGaussianBlurSupportStaticPrivate::refreshWindow(QWidget* window)
{
    // A copy, because registering again changes the lists.
    const QVector<KFakeGaussianBlurSupport*> supports = m_supports.value(window);
    for (KFakeGaussianBlurSupport* const support : supports) {
        if (!support->widget() || support->widget()->window() == window)
            continue;
        unregisterSupport(support);
        registerSupport(support);
    }
}

bool KFakeGaussianBlurSupportStaticPrivate::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Move) {
        if (!m_repainted.contains(watched))
            m_repainted.append(watched);
        // The timer isn't restarted, or a steady drag would put off painting until it ends. Moves
        // at 0, 10 and 20 ms lead to one repaint at about 30 ms.
        if (!m_timer.isActive())
            m_timer.start();
    }
    return QObject::eventFilter(watched, event);
}

void KFakeGaussianBlurSupportStaticPrivate::scheduleUpdate()
{
    m_repainted = m_supports.keys().toVector();
    if (!m_timer.isActive())
        m_timer.start();
}

void KFakeGaussianBlurSupportStaticPrivate::doUpdate()
{
    const QRect screen = screenGeometry();
    // Both are taken before the loop, so that requests made during a notification are kept for the
    // next round.
    const bool isSwitched = std::exchange(m_isSwitched, false);
    const QVector<QObject*> windows = std::exchange(m_repainted, {});
    for (QObject* const window : windows) {
        // Copied, because a host may release other objects during the notification.
        const QVector<KFakeGaussianBlurSupport*> supports = m_supports.value(window);
        for (KFakeGaussianBlurSupport* const support : supports) {
            // Looked up again, because an earlier notification may have released this object or
            // removed its window.
            if (m_supports.value(window).contains(support))
                support->updateWidget(screen, isSwitched);
        }
    }
}

QRect KFakeGaussianBlurSupportStaticPrivate::screenGeometry() const
{
    // Covers all screens together, so its origin can be negative.
    const QScreen* const screen = QGuiApplication::primaryScreen();
    return screen ? screen->virtualGeometry() : QRect();
}

// The blurred image

QImage KFakeGaussianBlurSupportStaticPrivate::backgroundImage()
{
    if (m_background.isNull())
        m_background = gaussianblur::earlierWallpaper();
    return m_background;
}

void KFakeGaussianBlurSupportStaticPrivate::invalidateBackground(qint64 changeTime)
{
    // While the effect is off, the request is only noted, and followState() carries it out later.
    m_needsImage = true;
    m_isStale = true;
    m_changeTime = changeTime;
    if (isActive())
        ensureBackgroundImageAsync();
}

void KFakeGaussianBlurSupportStaticPrivate::ensureBackgroundImageAsync()
{
    corvane::KThreadPool* const pool = corvane::KThreadPool::globalInstance();
    if (!m_needsImage || m_isMaking || m_isStopping || !pool)
        return;
    // Set before the task starts, so that a later change requests the image again. A failure doesn't, because
    // every repaint would then try again.
    m_needsImage = false;
    m_isMaking = true;
    // The task gets copies of the flag and the time, because the GUI thread may change the members
    // while it runs.
    const bool isStale = std::exchange(m_isStale, false);
    m_task = pool->run([this, isStale, changeTime = m_changeTime] {
        const QImage image = gaussianblur::blurredWallpaper(m_memory, isStale, changeTime, m_isStopping);
        QMetaObject::invokeMethod(
            this, [this, image] { takeBackgroundImage(image); }, Qt::QueuedConnection);
    });
}

void KFakeGaussianBlurSupportStaticPrivate::takeBackgroundImage(const QImage& image)
{
    // Reset even if there is no image, or no further task could start.
    m_isMaking = false;
    if (m_isStopping)
        return;
    if (!image.isNull()) {
        m_background = image;
        gaussianblur::supportGroup()->notifyBackgroundUpdated();
        scheduleUpdate();
    }
    // A change during the task was only noted, because m_isMaking was set. Without this call it
    // would wait for the next event.
    if (isActive())
        ensureBackgroundImageAsync();
}
