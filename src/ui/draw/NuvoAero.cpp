/*
 * Keeps a register of standalone windows, each with its subordinate windows, and decides which
 * visual effects they get. A standalone window has to be registered before its subordinates, and
 * both need a native window first. Settings are read when first needed and then answered from
 * memory. A change of a stored setting is written first, then remembered, then passed to the
 * registered windows through windowFeatureEnabled(), and finally announced with aeroChanged().
 * Widgets inside a standalone window ask for their layer opacity, which depends on the current
 * background type.
 */
#include "ui/draw/NuvoAero.h"

#include "platform/desktop/Compositing.h"
#include "ui/draw/KAeroManager.h"

#include <QEvent>
#include <QHash>
#include <QPointer>
#include <QRect>
#include <QWidget>

#include <algorithm>
#include <optional>
#include <vector>

namespace {

// The object that was created last, or null if that one has been destroyed.
NuvoAero* s_spAero = nullptr;

// A subordinate window has a background type of its own, which a change of the general type leaves
// as it is.
struct SubordinateWindowInfo
{
    QPointer<QWidget> window;
    NuvoAero::StyledBackgroundType type;
};

// themeClass and drawingRect stay empty until assignStandaloneThemeProperties() sets them.
struct StandaloneWindowInfo
{
    QPointer<QWidget> window;
    QString themeClass;
    QRect drawingRect;
    std::vector<SubordinateWindowInfo> subordinates;
};

// Returns infos.end() if there is no match. A null window never matches: the QPointer of an entry
// becomes null when its window is destroyed, and a plain comparison would find such an entry.
template<typename Infos>
auto findWindow(Infos& infos, const QWidget* window)
{
    return std::find_if(infos.begin(), infos.end(),
                        [window](const auto& info) { return window && info.window == window; });
}

template<typename Infos, typename Condition>
void removeIf(Infos& infos, Condition condition)
{
    infos.erase(std::remove_if(infos.begin(), infos.end(), condition), infos.end());
}

// windowHandle() is null until Qt has created the native window, so a widget that is registered
// too early is refused.
bool isNative(const QWidget* window)
{
    return window && window->windowHandle();
}

} // namespace

struct NuvoAero::Private
{
    // Returns the standalone window that a subordinate one belongs to, or null.
    StandaloneWindowInfo* standaloneOf(const QWidget* subordinate)
    {
        // The result points into `windows`, so it must not be used after a standalone window has
        // been added or removed.
        for (StandaloneWindowInfo& standalone : windows) {
            if (findWindow(standalone.subordinates, subordinate) != standalone.subordinates.end())
                return &standalone;
        }
        return nullptr;
    }

    std::vector<StandaloneWindowInfo> windows;
    // Empty until the setting has been read, which differs from NoStyledBackground, a known
    // answer. contentTransition works in the same way.
    std::optional<StyledBackgroundType> type;
    std::optional<bool> contentTransition;
    // Answers of settledSetting(), kept as long as this object lives.
    QHash<QString, QVariant> settled;
};

NuvoAero::NuvoAero(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    s_spAero = this;
    // There may be no watcher. Then themeCompositionEnableChanged() isn't emitted from here.
    if (const auto* const compositing = platform::Compositing::watcher())
        connect(compositing, &platform::Compositing::changed, this, &NuvoAero::themeCompositionEnableChanged);
}

NuvoAero::~NuvoAero()
{
    // A newer object may have taken the place in the meantime, and must stay reachable through
    // appAero().
    if (s_spAero == this)
        s_spAero = nullptr;
}

NuvoAero* NuvoAero::appAero()
{
    return s_spAero;
}

// Permits everything here. Styled backgrounds and content transitions ask it before their setting
// is read or stored.
bool NuvoAero::allowFeature(Feature) const
{
    return true;
}

// Does nothing here. addStandaloneWindow() calls it when the window is already in the register,
// and removeStandaloneWindow() while it still is, so an implementation can look the window up.
void NuvoAero::windowFeatureEnabled(QWidget*, Feature, bool) const {}

// Asks aeroSetting() once for each key. Later calls get the first answer, even if they pass
// another defaultValue or the stored setting has changed.
QVariant NuvoAero::settledSetting(const QString& key, const QVariant& defaultValue) const
{
    auto setting = d->settled.constFind(key);
    if (setting == d->settled.constEnd())
        setting = d->settled.insert(key, aeroSetting(key, defaultValue));
    return *setting;
}

// Registered windows

bool NuvoAero::addStandaloneWindow(QWidget* window)
{
    if (!isNative(window) || hasStandaloneWindow(window))
        return false;
    StandaloneWindowInfo info;
    info.window = window;
    d->windows.push_back(info);
    // Removing a window leaves this connection in place, so a window that is registered again
    // would be connected twice without Qt::UniqueConnection.
    connect(window, &QObject::destroyed, this, &NuvoAero::forgetWindow, Qt::UniqueConnection);
    window->installEventFilter(this);

    if (isEnableContentTransition())
        windowFeatureEnabled(window, ContentTransitionFeature, true);
    if (styledBackgroundType() != NoStyledBackground)
        notifyStyledBackground(window, styledBackgroundType());
    Q_EMIT standaloneWindowAdded(window);
    return true;
}

bool NuvoAero::removeStandaloneWindow(QWidget* window)
{
    if (!hasStandaloneWindow(window))
        return false;
    if (isEnableContentTransition())
        windowFeatureEnabled(window, ContentTransitionFeature, false);
    // The subordinate windows are part of the entry, so they leave the register together with it.
    removeIf(d->windows, [window](const StandaloneWindowInfo& info) { return info.window == window; });
    return true;
}

bool NuvoAero::addSubordinateWindow(QWidget* window, QWidget* standalone, StyledBackgroundType type)
{
    // A window can belong to one standalone window only. To move it to another, call
    // removeSubordinateWindow() first.
    if (!isNative(window) || !isNative(standalone) || standaloneForSubordinateWindow(window))
        return false;
    const auto owner = findWindow(d->windows, standalone);
    if (owner == d->windows.end())
        return false;
    owner->subordinates.push_back({window, type});
    connect(window, &QObject::destroyed, this, &NuvoAero::forgetWindow, Qt::UniqueConnection);
    window->installEventFilter(this);

    if (type != NoStyledBackground)
        notifyStyledBackground(window, type);
    Q_EMIT subordinateWindowAdded(window, standalone);
    return true;
}

bool NuvoAero::removeSubordinateWindow(QWidget* window)
{
    StandaloneWindowInfo* const standalone = d->standaloneOf(window);
    if (!standalone)
        return false;
    removeIf(standalone->subordinates,
             [window](const SubordinateWindowInfo& info) { return info.window == window; });
    return true;
}

void NuvoAero::forgetWindow(QObject* window)
{
    const auto isWindow = [window](const auto& info) { return info.window == window; };
    removeIf(d->windows, isWindow);
    for (StandaloneWindowInfo& standalone : d->windows)
        removeIf(standalone.subordinates, isWindow);
}

bool NuvoAero::hasStandaloneWindow(const QWidget* window) const
{
    return findWindow(d->windows, window) != d->windows.end();
}

bool NuvoAero::hasWindow(const QWidget* window) const
{
    return hasStandaloneWindow(window) || d->standaloneOf(window);
}

QWidget* NuvoAero::standaloneForSubordinateWindow(const QWidget* window) const
{
    const StandaloneWindowInfo* const standalone = d->standaloneOf(window);
    return standalone ? standalone->window.data() : nullptr;
}

QList<QWidget*> NuvoAero::standaloneWindows() const
{
    QList<QWidget*> windows;
    for (const StandaloneWindowInfo& info : d->windows) {
        if (info.window)
            windows.append(info.window);
    }
    return windows;
}

// An empty themeClass changes nothing, so the earlier class and rectangle both stay.
void NuvoAero::assignStandaloneThemeProperties(const QWidget* window, const QString& themeClass,
                                               const QRect& rect)
{
    const auto info = findWindow(d->windows, window);
    if (info == d->windows.end() || themeClass.isEmpty())
        return;
    info->themeClass = themeClass;
    info->drawingRect = rect;
}

QString NuvoAero::standaloneWindowThemeClass(const QWidget* window) const
{
    const auto info = findWindow(d->windows, window);
    return info != d->windows.end() ? info->themeClass : QString();
}

QRect NuvoAero::standaloneWindowDrawingRect(const QWidget* window) const
{
    const auto info = findWindow(d->windows, window);
    return info != d->windows.end() ? info->drawingRect : QRect();
}

// Repaints subordinate windows when they or their standalone window move, because they show another part of
// its background.
bool NuvoAero::eventFilter(QObject* watched, QEvent* event)
{
    // isWidgetType() is what makes the cast below valid. The event is only observed, and still
    // reaches the window.
    if (event->type() == QEvent::Move && watched->isWidgetType()) {
        auto* const window = static_cast<QWidget*>(watched);
        const auto standalone = findWindow(d->windows, window);
        if (standalone != d->windows.end()) {
            for (const SubordinateWindowInfo& info : standalone->subordinates) {
                if (info.window)
                    info.window->update();
            }
        } else if (d->standaloneOf(window)) {
            window->update();
        }
    }
    return QObject::eventFilter(watched, event);
}

// Styled backgrounds

NuvoAero::StyledBackgroundType NuvoAero::styledBackgroundType() const
{
    if (!d->type) {
        // This answer isn't stored, so the setting is read as soon as the feature is allowed.
        if (!allowFeature(StyledBackgroundFeature))
            return NoStyledBackground;
        const int stored = aeroSetting(QStringLiteral("StyledBackground"), int(StaticBackground)).toInt();
        // The stored number may be out of range. Converting it unchecked would give a type that no
        // code handles, so it counts as NoStyledBackground.
        const bool isKnown = stored >= StaticBackground && stored <= GaussianBlurBackground;
        d->type = isKnown ? StyledBackgroundType(stored) : NoStyledBackground;
    }
    return *d->type;
}

// A standalone window has the general type, a subordinate one the type it was registered with, and
// an unknown window none.
NuvoAero::StyledBackgroundType NuvoAero::styledBackgroundType(const QWidget* window) const
{
    if (hasStandaloneWindow(window))
        return styledBackgroundType();
    if (const StandaloneWindowInfo* const standalone = d->standaloneOf(window))
        return findWindow(standalone->subordinates, window)->type;
    return NoStyledBackground;
}

void NuvoAero::setStyledBackgroundType(StyledBackgroundType type)
{
    // The blurred wallpaper has its own switch, which isn't in the settings.
    if (type == GaussianBlurBackground || d->type == GaussianBlurBackground) {
        d->type = type;
        Q_EMIT aeroChanged();
        return;
    }
    // If the setting can't be written, the old type stays in force and no window is notified, so
    // memory and settings don't drift apart.
    if (!allowFeature(StyledBackgroundFeature) ||
        !setAeroSetting(QStringLiteral("StyledBackground"), int(type)))
        return;
    d->type = type;
    // Copied, because the host may add and remove windows during the notification.
    const std::vector<StandaloneWindowInfo> windows = d->windows;
    for (const StandaloneWindowInfo& standalone : windows) {
        // The copy holds QPointers too. If a window is destroyed during an earlier notification,
        // its pointer is null here and _setStyledBackgroundFeature() skips it.
        _setStyledBackgroundFeature(standalone.window, type);
        for (const SubordinateWindowInfo& info : standalone.subordinates)
            _setStyledBackgroundFeature(info.window, info.type);
    }
    Q_EMIT aeroChanged();
}

bool NuvoAero::isSupportStyledBackground() const
{
    return allowFeature(StyledBackgroundFeature);
}

bool NuvoAero::_setStyledBackgroundFeature(QWidget* window, StyledBackgroundType type)
{
    if (window)
        notifyStyledBackground(window, type);
    return window;
}

void NuvoAero::notifyStyledBackground(QWidget* window, StyledBackgroundType type) const
{
    window->update();
    windowFeatureEnabled(window, StyledBackgroundFeature, type != NoStyledBackground);
}

// 1 is opaque. Outside a standalone window the result is always 1, because there is no styled
// background to show through. Stored opacities are limited to the range from 0 to 1, so 1.5 counts
// as 1.
double NuvoAero::styledLayerOpacity(const QWidget* widget, bool zeroLayer) const
{
    if (!isStyledLayerWidget(widget))
        return 1;
    if (zeroLayer)
        return 0;
    // Reads the remembered type directly. It is normally known by now, because
    // addStandaloneWindow() asks for it. If it is still empty, both comparisons fail and the layer
    // is opaque.
    if (d->type == StaticBackground)
        return qBound(0.0, settledSetting(QStringLiteral("LayerOpacityStatic"), 0.2).toDouble(), 1.0);
    if (d->type == AcrylicBackground)
        return qBound(0.0, settledSetting(QStringLiteral("LayerOpacityAcrylic"), 0.6).toDouble(), 1.0);
    return 1;
}

bool NuvoAero::isStyledLayerWidget(const QWidget* widget) const
{
    if (!widget || d->windows.empty())
        return false;
    // Starts at the parent, so a standalone window isn't a layer of itself. Hidden ancestors are
    // passed over, and the search goes on above them.
    while ((widget = widget->parentWidget())) {
        if (widget->isVisible() && hasStandaloneWindow(widget))
            return true;
    }
    return false;
}

bool NuvoAero::isStyledBackgroundLayerWidget(const QWidget* widget) const
{
    return hasWindow(widget);
}

QString NuvoAero::propLayerHints()
{
    return QStringLiteral("LayerHints");
}

QString NuvoAero::propLayerThickPercentage()
{
    return QStringLiteral("LayerThickPercent");
}

// Other features of windows.

bool NuvoAero::isEnableContentTransition() const
{
    if (!d->contentTransition) {
        // The answer isn't stored while the feature is unsupported, so the setting is read once
        // compositing is available.
        if (!isSupportContentTransition())
            return false;
        d->contentTransition = aeroSetting(QStringLiteral("ContentTransition"), true).toBool();
    }
    return *d->contentTransition;
}

bool NuvoAero::isSupportContentTransition() const
{
    return isCompositionEnabled() && allowFeature(ContentTransitionFeature);
}

void NuvoAero::setEnableContentTransition(bool enable)
{
    if (!isSupportContentTransition() || !setAeroSetting(QStringLiteral("ContentTransition"), enable))
        return;
    d->contentTransition = enable;
    // standaloneWindows() returns a separate list, so the loop isn't disturbed if
    // windowFeatureEnabled() leads to windows being added or removed.
    for (QWidget* const window : standaloneWindows())
        windowFeatureEnabled(window, ContentTransitionFeature, enable);
    Q_EMIT aeroChanged();
}

bool NuvoAero::_setContentTransitionFeature(QWidget* window, bool enable)
{
    if (window)
        windowFeatureEnabled(window, ContentTransitionFeature, enable);
    return window;
}

bool NuvoAero::isEnableTranslucentBlur() const
{
    return false;
}

void NuvoAero::setEnableTranslucentBlur(bool) {}

bool NuvoAero::isSupportTranslucentBlur() const
{
    return KAeroManager::isSupportBlurWindow();
}

bool NuvoAero::_setTranslucentBlurFeature(QWidget* window, bool enable)
{
    if (!window)
        return false;
    const bool isBlurred = KAeroManager::enableBlurBehindWindow(window, enable);
    if (isBlurred)
        window->update();
    // Passes on what was requested, whatever enableBlurBehindWindow() returned. The repaint above
    // depends on that result.
    windowFeatureEnabled(window, TranslucentBlurFeature, enable);
    return isBlurred;
}

bool NuvoAero::hasEnabledFeatures() const
{
    return styledBackgroundType() != NoStyledBackground || isEnableContentTransition();
}

bool NuvoAero::isCompositionEnabled() const
{
    return KAeroManager::isCompositionEnabled();
}

bool NuvoAero::isDetectingSnapLayoutEntranceNeeded() const
{
    // Read through settledSetting(), so a change of the setting takes effect only with a new
    // NuvoAero.
    return settledSetting(QStringLiteral("NeedDetectSystemSnapLayoutEntrance"), false).toBool();
}

bool NuvoAero::isEnableSystemSnapLayoutEntrance() const
{
    return false;
}

#include "moc_NuvoAero.cpp"
