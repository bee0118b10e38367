/*
 * Creates one engine for each distinct path string and hands out its icon. keep() stores the
 * owning record under the icon's cache key, which is how cloneIcon() and adjustIconColor() find it
 * again. The map by path borrows pointers to those records and leaves out the copies.
 */
#include "ui/icons/KFullPathIconLoader.h"

#include "ui/icons/KFullPathIconEngine.h"
#include "ui/icons/KIconObj.h"

KFullPathIconLoader::KFullPathIconLoader(QObject* parent)
    : QObject(parent)
{}

KFullPathIconLoader::~KFullPathIconLoader() = default;

KIconObj* KFullPathIconLoader::keep(KIconEngine* engine)
{
    auto record = std::make_unique<KIconObj>(engine);
    KIconObj* kept = record.get();
    m_recordsByKey[kept->icon.cacheKey()] = std::move(record);
    return kept;
}

QIcon KFullPathIconLoader::getIcon(const QString& paths)
{
    // Inserts a null pointer for a new path. keep() changes just the other map, so the reference
    // stays valid.
    KIconObj*& record = m_recordsByPath[paths];
    if (!record)
        record = keep(new KFullPathIconEngine(paths));
    return record->icon;
}

QIcon KFullPathIconLoader::cloneIcon(const QIcon& icon)
{
    const auto record = m_recordsByKey.find(icon.cacheKey());
    if (record == m_recordsByKey.end())
        return QIcon();
    return keep(static_cast<KIconEngine*>(record->second->engine->clone()))->icon;
}

void KFullPathIconLoader::adjustIconColor(qint64 cacheKey, const KIconEngine::StyleColorMap& colors)
{
    const auto record = m_recordsByKey.find(cacheKey);
    if (record != m_recordsByKey.end())
        record->second->engine->recolor(colors, QString());
}

void KFullPathIconLoader::reset()
{
    for (const KIconObj* record : qAsConst(m_recordsByPath))
        record->engine->reset();
}

#include "moc_KFullPathIconLoader.cpp"
