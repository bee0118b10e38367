// The part of KHostSysInfoUtils about screens.

#include "core/KHostSysInfoUtilsPrivate.h"

#include "platform/desktop/Screens.h"
#include "platform/krt/scaling.h"

#include <QGuiApplication>
#include <QScreen>

#include <algorithm>
#include <tuple>
#include <utility>

void KHostSysInfoUtils::watchScreens()
{
    const auto* application = qobject_cast<QGuiApplication*>(QCoreApplication::instance());
    if (!application)
        return;
    connect(application, &QGuiApplication::primaryScreenChanged, this, &KHostSysInfoUtils::refreshScreenInfo);
    connect(application, &QGuiApplication::screenRemoved, this, &KHostSysInfoUtils::refreshScreenInfo);
    connect(application, &QGuiApplication::screenAdded, this, [this](QScreen* screen) {
        watchScreen(screen);
        refreshScreenInfo();
    });
    for (QScreen* screen : QGuiApplication::screens())
        watchScreen(screen);
}

void KHostSysInfoUtils::watchScreen(QScreen* screen)
{
    connect(screen, &QScreen::geometryChanged, this, &KHostSysInfoUtils::refreshScreenInfo);
    connect(screen, &QScreen::logicalDotsPerInchChanged, this, &KHostSysInfoUtils::refreshScreenInfo);
}

void KHostSysInfoUtils::refreshScreenInfo()
{
    if (d->screens.isEmpty())
        return;
    requireScreenInfo(0, true);
    d->mapping.forgetPrevious();
}

void KHostSysInfoUtils::requireScreenInfo(int, bool force)
{
    if (!d->screens.isEmpty() && !force)
        return;
    listScreens();
    if (std::exchange(d->isScreenSignalWaiting, true))
        return;
    QMetaObject::invokeMethod(
        this,
        [this] {
            d->isScreenSignalWaiting = false;
            Q_EMIT screenInfoRequired();
        },
        Qt::QueuedConnection);
}

void KHostSysInfoUtils::listScreens()
{
    d->screens.clear();
    QVector<const QScreen*> taken;
    for (const QScreen* screen : QGuiApplication::screens()) {
        const auto isSame = [screen](const QScreen* other) { return platform::showSamePlace(screen, other); };
        // A screen that shows the same as another adds no space for windows.
        if (std::any_of(taken.begin(), taken.end(), isSame))
            continue;
        taken << screen;
        const ListedScreen listed{platform::nativeGeometry(screen), screen->geometry(),
                                  screen->devicePixelRatio() * krt::dpiScaled(),
                                  screen == QGuiApplication::primaryScreen()};
        d->screens << listed;
    }
    std::sort(d->screens.begin(), d->screens.end(), [](const ListedScreen& left, const ListedScreen& right) {
        return std::make_tuple(left.awareRect.x(), left.awareRect.y()) <
               std::make_tuple(right.awareRect.x(), right.awareRect.y());
    });
}

bool KHostSysInfoUtils::isScreenInfoRequiring() const
{
    return d->isScreenSignalWaiting;
}

bool KHostSysInfoUtils::isScreenInfoValid() const
{
    return !d->screens.isEmpty();
}

int KHostSysInfoUtils::screenCount() const
{
    return d->screens.size();
}

QRect KHostSysInfoUtils::screenRect(int index, bool unaware) const
{
    const ListedScreen screen = d->screens.value(index);
    return unaware ? screen.unawareRect : screen.awareRect;
}

double KHostSysInfoUtils::screenDpi(int index) const
{
    return d->screens.value(index).scale;
}

bool KHostSysInfoUtils::screenPrimary(int index) const
{
    return d->screens.value(index).isPrimary;
}

double KHostSysInfoUtils::screenPrimaryDpi() const
{
    for (const ListedScreen& screen : d->screens) {
        if (screen.isPrimary)
            return screen.scale;
    }
    return 0;
}

int KHostSysInfoUtils::screenDpiAwareIndexForPos(const QPoint& pos)
{
    requireScreenInfo(0, false);
    if (screenCount() < 2)
        return -1;
    const auto found = std::find_if(d->screens.begin(), d->screens.end(),
                                    [&pos](const ListedScreen& screen) { return screen.contains(pos); });
    return found == d->screens.end() ? -1 : int(found - d->screens.begin());
}

QRect KHostSysInfoUtils::screenDpiAwareAutoCalcRect(const QRect& rect, const QRect& refRect, bool historyOnly)
{
    requireScreenInfo(0, false);
    return screenCount() < 2 ? rect : d->mapping.map(d->screens, rect, refRect, historyOnly);
}
