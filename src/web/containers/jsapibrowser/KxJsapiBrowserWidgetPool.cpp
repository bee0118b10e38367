#include "web/containers/jsapibrowser/KxJsapiBrowserWidgetPool.h"

#include "platform/PerApplication.h"
#include "platform/krt/settings.h"
#include "web/engine/JSCoreHost.h"

#include <algorithm>

namespace {

constexpr int TickTime = 10000;
constexpr uint UsualLifetime = 300000;
constexpr int UsualCount = 8;

// The pool's settings, which are read once for each process.
struct PoolSettings
{
    PoolSettings()
    {
        krt::KPluginsSettings settings;
        settings.beginGroup("webwidget");
        const uint lifetime = uint(settings.value("backRoundInterval", UsualLifetime).toULongLong());
        ticks = int((qint64(lifetime) + TickTime - 1) / TickTime);
        count = settings.value("backRoundCount", UsualCount).toInt();
    }

    int ticks;
    int count;
};

const PoolSettings& poolSettings()
{
    static const PoolSettings settings;
    return settings;
}

} // namespace

KxJsapiBrowserWidgetPool::KxJsapiBrowserWidgetPool(QObject* parent)
    : QObject(parent)
{
    m_timer.setSingleShot(true);
    m_timer.setInterval(TickTime);
    connect(&m_timer, &QTimer::timeout, this, &KxJsapiBrowserWidgetPool::onTimeOut);
}

KxJsapiBrowserWidgetPool::~KxJsapiBrowserWidgetPool() = default;

KxJsapiBrowserWidgetPool* KxJsapiBrowserWidgetPool::instance()
{
    return perApplication<KxJsapiBrowserWidgetPool>();
}

KxJsapiBrowserWidgetPool::Widget KxJsapiBrowserWidgetPool::take(quint64 key)
{
    m_timer.start();
    Widget widget;
    if (const auto parked = m_parked.find(key); parked != m_parked.end()) {
        widget = std::move(parked->second.widget);
        m_parked.erase(parked);
    } else if (!m_spares.empty()) {
        widget = std::move(m_spares.back());
        m_spares.pop_back();
    } else {
        widget = std::make_unique<KxJsapiBrowserWidget>();
    }
    return widget;
}

void KxJsapiBrowserWidgetPool::park(quint64 key, Widget widget)
{
    // Widgets must be deleted before the engine ends.
    if (corvane::IsMAVJSCoreDestroyed())
        return;
    m_timer.start();
    if (makeRoom())
        m_parked[key] = {poolSettings().ticks, std::move(widget)};
}

// Deletes a widget if the pool is full. Returns false if the pool may not store any.
bool KxJsapiBrowserWidgetPool::makeRoom()
{
    if (int(m_parked.size() + m_spares.size()) < poolSettings().count)
        return true;
    if (!m_spares.empty()) {
        m_spares.pop_back();
        return true;
    }
    const auto oldest = std::min_element(m_parked.begin(), m_parked.end(), [](const auto& a, const auto& b) {
        return a.second.ticks < b.second.ticks;
    });
    if (oldest == m_parked.end())
        return false;
    m_parked.erase(oldest);
    return true;
}

void KxJsapiBrowserWidgetPool::onTimeOut()
{
    for (auto parked = m_parked.begin(); parked != m_parked.end();) {
        if (--parked->second.ticks >= 1) {
            ++parked;
            continue;
        }
        parked = m_parked.erase(parked);
        // A new widget has no rights, history, scripts or listeners of the previous user.
        m_spares.push_back(std::make_unique<KxJsapiBrowserWidget>());
        m_spares.back()->restore();
    }
    if (!m_parked.empty())
        m_timer.start();
}

void KxJsapiBrowserWidgetPool::clear()
{
    m_timer.stop();
    m_parked.clear();
    m_spares.clear();
}

#include "moc_KxJsapiBrowserWidgetPool.cpp"
