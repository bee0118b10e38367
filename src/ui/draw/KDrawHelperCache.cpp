/*
 * Keeps painted pixmaps under a key made of the values that affect their look. After a failed
 * find(), isThrottled() tells whether to skip insert(). m_classKeys and m_classOrder record the
 * insertion order within and across classes and must match the keys in m_pixmaps, so pixmaps are
 * removed only through removeOldest() or clear(). Each instance() call compares the current skin
 * with the last one and empties the cache if it differs.
 */
#include "ui/draw/KDrawHelperCache.h"

#include "platform/PerApplication.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/theme/NuvoSkin.h"

#include <QStyleOption>

#include <tuple>

namespace {

constexpr QSize MinimumSize(600, 400);
constexpr int MaximumOfClass = 5;
constexpr int MaximumOfAll = 30;
constexpr int ThrottleMilliseconds = 300;

// A field added to the key must be added here too, or backgrounds that differ only in that field
// would share one pixmap.
auto members(const KDrawHelperCacheKey& key)
{
    return std::make_tuple(key.themeClass, key.size.width(), key.size.height(), key.devicePixelRatio,
                           key.state, key.roundFlags, key.radius, key.layer, key.fixedGeometry);
}

} // namespace

bool operator==(const KDrawHelperCacheKey& a, const KDrawHelperCacheKey& b)
{
    return members(a) == members(b);
}

uint qHash(const KDrawHelperCacheKey& key, uint seed)
{
    // The shift binds tighter than ^, so a size of 800 x 600 contributes 800 << 16 and 600. Fields
    // left out, such as the radius, only cause collisions, which operator== resolves.
    return qHash(key.themeClass, seed) ^ uint(key.size.width()) << 16 ^ uint(key.size.height()) ^
           uint(key.state);
}

KDrawHelperCache::KDrawHelperCache(QObject* parent)
    : QObject(parent)
{}

KDrawHelperCache* KDrawHelperCache::instance()
{
    auto* const cache = perApplication<KDrawHelperCache>();
    cache->followCurrentSkin();
    return cache;
}

bool KDrawHelperCache::isCacheable(const QRect& rect, const QString& themeClass,
                                   const KDrawHelper::KDrawBackGroundExArgs& args)
{
    return args.hoverProgress == -1.0 && rect.width() > MinimumSize.width() &&
           rect.height() > MinimumSize.height() &&
           args.borderMode == KDrawHelper::KDrawBackGroundExArgs::BorderAround && args.propPrefix.isEmpty() &&
           !args.colorArgs.useColorArgs && !args.mainWindow && args.mainWindowImageRect.isNull() &&
           args.clipOutPath.isEmpty() && KDrawHelper::hasThemeImage(themeClass);
}

KDrawHelperCacheKey KDrawHelperCache::makeKey(const QRect& rect, const QString& themeClass,
                                              const QStyleOption* option,
                                              const KDrawHelper::KDrawBackGroundExArgs& args,
                                              double devicePixelRatio)
{
    KDrawHelperCacheKey key;
    key.themeClass = themeClass;
    // The position is left out, so equal backgrounds in different places share one pixmap.
    key.size = rect.size();
    key.devicePixelRatio = devicePixelRatio;
    key.state = option ? int(option->state) : 0;
    key.roundFlags = args.roundFlags;
    key.radius = args.radius;
    key.layer = args.layer;
    key.fixedGeometry = args.fixedGeometry;
    return key;
}

QPixmap KDrawHelperCache::find(const KDrawHelperCacheKey& key)
{
    return m_pixmaps.value(key);
}

bool KDrawHelperCache::isThrottled(const QString& themeClass)
{
    // Each call restarts the timer, even a throttled one. First calls at 0, 200 and 400 ms return
    // false, true and true; the class is free again only after a pause of more than 300 ms.
    QElapsedTimer& lastMiss = m_lastMisses[themeClass];
    const bool throttled = lastMiss.isValid() && !lastMiss.hasExpired(ThrottleMilliseconds);
    lastMiss.start();
    return throttled;
}

void KDrawHelperCache::insert(const KDrawHelperCacheKey& key, const QPixmap& pixmap)
{
    if (!m_pixmaps.contains(key)) {
        // value() adds no empty list for an unknown class, as operator[] would. removeOldest()
        // relies on each listed class having a key.
        if (m_classKeys.value(key.themeClass).size() >= MaximumOfClass)
            removeOldest(key.themeClass);
        if (m_pixmaps.size() >= MaximumOfAll)
            removeOldest(m_classOrder.first());
        // Must follow the removals, because they may have dropped this very class from the order.
        if (!m_classOrder.contains(key.themeClass))
            m_classOrder.append(key.themeClass);
        m_classKeys[key.themeClass].append(key);
    }
    m_pixmaps.insert(key, pixmap);
}

void KDrawHelperCache::clear()
{
    m_pixmaps.clear();
    m_classKeys.clear();
    m_lastMisses.clear();
    m_classOrder.clear();
}

void KDrawHelperCache::onUserThemeDataChanged(const QString&, const QString& themeClass, const QString&,
                                              const QStringList&)
{
    // The class's entry disappears with its last key, which ends the loop.
    while (m_classKeys.contains(themeClass))
        removeOldest(themeClass);
}

void KDrawHelperCache::followCurrentSkin()
{
    NuvoSkin* skin = KDrawHelper::currentSkin();
    if (skin == m_skin)
        return;
    if (m_skin)
        disconnect(m_skin, nullptr, this, nullptr);
    m_skin = skin;
    clear();
    if (skin)
        connect(skin, &NuvoSkin::inner_skinChanged, this, &KDrawHelperCache::clear);
}

void KDrawHelperCache::removeOldest(const QString& themeClass)
{
    // Copied, because the caller may pass the string that is removed.
    const QString name = themeClass;
    // The class must have at least one key. The reference is invalid once the entry is removed
    // below.
    QList<KDrawHelperCacheKey>& keys = m_classKeys[name];
    m_pixmaps.remove(keys.takeFirst());
    if (keys.isEmpty()) {
        m_classKeys.remove(name);
        m_classOrder.removeOne(name);
    }
}

#include "moc_KDrawHelperCache.cpp"
