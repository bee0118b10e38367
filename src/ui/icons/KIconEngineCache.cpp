/*
 * Builds the keys under which loaded icons and their pixmaps are shared, and moves icons to and
 * from the cache. tryFindInCache() clears m_cacheKey, and takeFromCache() sets it again on a hit.
 * After a miss storeInCache() saves the newly loaded icon, and it has to get the same key string
 * as the search did. pixmapKey() begins with m_cacheKey, so one of the two must have set it
 * before.
 */
#include "ui/icons/KIconEngine.h"

#include "platform/krt/PerfSpan.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/icons/ICacheFlushControler.h"
#include "ui/icons/ICacheGetter.h"
#include "ui/icons/KCacheSkinMuiSource.h"

#include <QApplication>
#include <QStyle>

namespace {

// Short names for what every key begins with.
QString applicationTag()
{
    static const QHash<QString, QString> tags = {{"vekoffice", "0"}, {"plix", "1"}, {"pdf", "2"},
                                                 {"vorn", "3"},      {"vek", "4"},  {"VEKDocCenter", "5"}};
    const QString name = QCoreApplication::applicationName();
    return tags.value(name, name);
}

QString styleTag()
{
    static const QHash<QString, QString> tags = {{"KQuillStyle", "0"}, {"KVEKStyle_2018", "1"}};
    const QString name = QApplication::style()->metaObject()->className();
    return tags.value(name, name);
}

QString colorText(const KIconEngine::StyleColorMap& colors)
{
    // Sorted because QHash returns its keys in no fixed order, and equal maps need equal text.
    QStringList roles = colors.keys();
    roles.sort();
    QString text;
    for (const QString& role : qAsConst(roles)) {
        const QColor color = colors.value(role);
        if (color.isValid())
            text += role + '=' + QString::number(color.rgba(), 16) + ',';
    }
    return text;
}

// Adds the hashes, so the order in which QHash returns the roles doesn't matter. The colour is the
// seed of its role's hash, which ties the two together.
size_t colorHash(const KIconEngine::StyleColorMap& colors)
{
    size_t hash = 0;
    for (auto color = colors.begin(); color != colors.end(); ++color)
        hash += qHash(color.key(), color->rgba());
    return hash;
}

// An SVG icon and a PNG icon of one name are two entries.
QString svgKey(const QString& key)
{
    return key + '.';
}

} // namespace

KCacheSkinMuiSource* KIconEngine::cacheSource() const
{
    return m_cacheGetter ? m_cacheGetter->getCacheSource() : nullptr;
}

// Names all that makes two loaded icons differ.
QString KIconEngine::cacheKey() const
{
    // The "!" marks a group name, so it can't be taken for a list such as
    // "IconBaseColor=ff0000ff,".
    const QString colors = m_colorGroup.isEmpty() ? colorText(m_styleColors) : '!' + m_colorGroup;
    const QStringList parts = {applicationTag(), styleTag(),
                               m_iconName,       QString::number(m_dimension),
                               colors,           QString::number(int(NuvoStyle::dpi() * 100))};
    return parts.join('|');
}

QString KIconEngine::pixmapKey(const QSize& size, QIcon::Mode mode, QIcon::State state) const
{
    // A skin and a colour group keep their names when their colours change.
    const size_t colors = colorHash(m_skinColors) * 31 + colorHash(m_styleColors);
    const QString key = "%1|%2|%3x%4|%5|%6";
    return key.arg(m_cacheKey)
        .arg(colors)
        .arg(size.width())
        .arg(size.height())
        .arg(int(mode))
        .arg(int(state));
}

bool KIconEngine::tryFindInCache(const QString& key)
{
    const krt::PerfMethodSpan span("KIconEngine::tryFindInCache");
    m_cacheKey.clear();
    if (!cacheSource())
        return false;
    // The flag is used up here, so one load goes past the cache and later ones can use it again.
    if (m_cacheFlushControler && m_cacheFlushControler->getCacheFlushFlag(m_iconName)) {
        m_cacheFlushControler->removeCacheFlushFlag(m_iconName);
        return false;
    }
    const bool found = m_pngPriority
                           ? takeFromCache(key, IconTypePng) || takeFromCache(svgKey(key), IconTypeSvg)
                           : takeFromCache(svgKey(key), IconTypeSvg) || takeFromCache(key, IconTypePng);
    if (!found)
        return false;
    cacheSource()->recordUse(false);
    applyStyleColor();
    return true;
}

bool KIconEngine::takeFromCache(const QString& key, IconType type)
{
    const QVariant value = krt::cache::value(cacheSource(), key);
    // A miss gives a value of another type too, so this check covers it.
    if (value.userType() != QMetaType::QIcon)
        return false;
    m_icon = value.value<QIcon>();
    m_type = type;
    m_cacheKey = key;
    return true;
}

void KIconEngine::storeInCache(const QString& key)
{
    KCacheSkinMuiSource* source = cacheSource();
    // An icon that wasn't found isn't stored, and the next engine searches for it again.
    if (!source || m_icon.isNull())
        return;
    m_cacheKey = m_type == IconTypeSvg ? svgKey(key) : key;
    if (krt::cache::setValue(source, m_cacheKey, m_icon))
        source->recordUse(true);
}
