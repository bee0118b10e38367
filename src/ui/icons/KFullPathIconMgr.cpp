/*
 * Gives out icons for paths or SVG data, and colours copies of them for a theme class. SVG data
 * first becomes a path of the memory file handler, so both kinds of source go through the same
 * loader. bindIconColor() remembers the theme class of each copy, and setupIconLoader() goes
 * through that list to colour the copies again. The source icons get no theme colours here.
 */
#include "ui/icons/KFullPathIconMgr.h"

#include "platform/krt/PerfSpan.h"
#include "ui/icons/IconColorRoles.h"
#include "ui/icons/KFullPathIconLoader.h"
#include "ui/icons/KMemoryFileEngineHandler.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/INuvoSkin.h"

class KFullPathIconMgr::Private
{
public:
    KIconEngine::StyleColorMap colorsOf(const QString& themeClass) const;
    QString pathOf(const QByteArray& svg);

    const INuvoSkin* skin = nullptr;
    KFullPathIconLoader* loader = nullptr;
    // Recoloured icons, keyed by theme class and the source's cache key.
    QHash<QPair<QString, qint64>, QIcon> boundIcons;
    // Maps a copy's cache key to its theme class, which is all that setupIconLoader() needs to
    // colour it again.
    QHash<qint64, QString> themeClassesOfCopies;
    std::unique_ptr<KMemoryFileEngineHandler> memoryFiles;
};

KIconEngine::StyleColorMap KFullPathIconMgr::Private::colorsOf(const QString& themeClass) const
{
    static const QStringList roles =
        QStringList{"IconBaseColor", "IconThemeColor"} + IconColorRoles::baseStyle();
    IKThememLoader* const theme = skin->getTheme();
    KIconEngine::StyleColorMap colors;
    for (const QString& role : roles) {
        const QColor color = theme->getColor(themeClass, role, QColor());
        // A role without a colour in the theme is left out, so the map holds valid colours.
        if (color.isValid())
            colors.insert(role, color);
    }
    return colors;
}

QString KFullPathIconMgr::Private::pathOf(const QByteArray& svg)
{
    // The handler is created for the first SVG data, so icons from file paths alone don't need it.
    if (!memoryFiles)
        memoryFiles = std::make_unique<KMemoryFileEngineHandler>();
    return memoryFiles->addData(svg);
}

KFullPathIconMgr::KFullPathIconMgr(QObject* parent, const INuvoSkin* skin)
    : QObject(parent)
    , d(new Private)
{
    d->skin = skin;
    d->loader = new KFullPathIconLoader(this);
}

KFullPathIconMgr::~KFullPathIconMgr() = default;

QIcon KFullPathIconMgr::getIcon(const QString& paths)
{
    return d->loader->getIcon(paths);
}

QIcon KFullPathIconMgr::getIcon(const QByteArray& svg)
{
    return getIcon(d->pathOf(svg));
}

QIcon KFullPathIconMgr::getIcon(const QList<QByteArray>& svgs)
{
    QStringList paths;
    for (const QByteArray& svg : svgs)
        paths.append(d->pathOf(svg));
    return getIcon(paths.join('|'));
}

QIcon KFullPathIconMgr::bindIconColor(const QIcon& icon, const QString& themeClass)
{
    // The key contains the source's cache key, so asking twice for the same icon and class returns
    // the same copy instead of a new engine.
    const QPair<QString, qint64> key(themeClass, icon.cacheKey());
    const auto bound = d->boundIcons.constFind(key);
    if (bound != d->boundIcons.constEnd())
        return *bound;
    const QIcon copy = d->loader->cloneIcon(icon);
    if (copy.isNull())
        return copy;
    d->loader->adjustIconColor(copy.cacheKey(), d->colorsOf(themeClass));
    d->boundIcons.insert(key, copy);
    d->themeClassesOfCopies.insert(copy.cacheKey(), themeClass);
    return copy;
}

void KFullPathIconMgr::resetIconLoader()
{
    d->loader->reset();
}

void KFullPathIconMgr::setupIconLoader()
{
    const krt::PerfMethodSpan span("KFullPathIconMgr::setupIconLoader");
    for (auto copy = d->themeClassesOfCopies.cbegin(); copy != d->themeClassesOfCopies.cend(); ++copy)
        d->loader->adjustIconColor(copy.key(), d->colorsOf(*copy));
}

#include "moc_KFullPathIconMgr.cpp"
