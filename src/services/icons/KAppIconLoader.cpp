#include "services/icons/KAppIconLoader.h"

#include "platform/krt/kcmc.h"
#include "services/icons/KAppIconConfig.h"
#include "services/icons/KAppIconEngine.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/KSkin.h"

#include <QPointer>

#include <unordered_map>

namespace {

constexpr int UsualMostIcons = 1000;

// An icon and its engine, which the icon owns.
struct KAppIcon
{
    QIcon icon;
    KAppIconEngine* engine;
};

QString safeUrl(const QString& url)
{
    const QString plain = "http://";
    const bool isPlain = url.startsWith(plain, Qt::CaseInsensitive);
    return isPlain && krt::kcmc::support("HttpsInAppMgr") ? "https://" + url.mid(plain.size()) : url;
}

KIconEngine::StyleColorMap shippedIconColors()
{
    KIconEngine::StyleColorMap colors;
    const QMap<QString, QColor> ofTheme = KDrawHelper::getPropColorsMaps("Icon");
    for (auto color = ofTheme.cbegin(); color != ofTheme.cend(); ++color)
        colors.insert(color.key(), *color);
    return colors;
}

} // namespace

struct KAppIconLoader::Private
{
    const KAppIcon* add(KAppIconLoader* loader, KAppIconEngine* engine)
    {
        QObject::connect(engine, &KAppIconEngine::onlineLoadFinished, loader,
                         &KAppIconLoader::loadIconFinished);
        QObject::connect(engine, &KAppIconEngine::sigOnlineIconLoadFinished, loader,
                         &KAppIconLoader::onOnlineIconLoadFinished);
        const QIcon icon(engine);
        return &icons.emplace(icon.cacheKey(), KAppIcon{icon, engine}).first->second;
    }

    // Removes icons that no app has and nobody uses. They exist because pages can request any name.
    void forgetUnused()
    {
        QSet<qint64> sources;
        for (auto copy = boundIcons.cbegin(); copy != boundIcons.cend(); ++copy)
            sources << copy.key().second;
        for (auto named = iconsByName.begin(); named != iconsByName.end();) {
            const QIcon& icon = (*named)->icon;
            const qint64 key = icon.cacheKey();
            const bool isUsed = urls.contains(named.key()) || sources.contains(key) || !icon.isDetached();
            named = isUsed ? std::next(named) : iconsByName.erase(named);
            if (!isUsed)
                icons.erase(key);
        }
        mostIcons = std::max(UsualMostIcons, 2 * iconsByName.size());
    }

    const KAppIcon* find(qint64 cacheKey) const
    {
        const auto found = icons.find(cacheKey);
        return found == icons.end() ? nullptr : &found->second;
    }

    QPointer<KSkin> skin;
    QVector<KIconEngine::IconDir> searchDirs;
    KIconEngine::StyleColorMap shippedIconColors;
    std::unordered_map<qint64, KAppIcon> icons; // all icons, keyed by cache key
    QHash<QString, const KAppIcon*> iconsByName;
    int mostIcons = UsualMostIcons; // the number of names that starts the search for unused icons
    // Copies in other colours, keyed by the colours' name and the source's cache key.
    QHash<QPair<QString, qint64>, const KAppIcon*> boundIcons;
    // The names of the colours, keyed by the copy's cache key.
    QHash<qint64, QString> boundColorNames;
    QHash<QString, QStringList> urls;
    QHash<QString, QStringList> localPaths;
};

KAppIconLoader::KAppIconLoader(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{
    getSkin();
}

KAppIconLoader::~KAppIconLoader() = default;

// Gets the skin when it is first needed, because the program creates it after this object.
KSkin* KAppIconLoader::getSkin()
{
    if (d->skin)
        return d->skin;
    d->skin = qobject_cast<KSkin*>(KDrawHelper::currentSkin());
    if (d->skin) {
        connect(d->skin, &NuvoSkin::skinChanged, this, &KAppIconLoader::onSkinChanged);
        setup(KDrawHelper::getIconSearchDir());
    }
    return d->skin;
}

void KAppIconLoader::onSkinChanged()
{
    reset();
    setup(KDrawHelper::getIconSearchDir());
}

void KAppIconLoader::addIconUrl(const QString& iconName, const QString& url)
{
    QStringList& urls = d->urls[iconName];
    if (!urls.contains(url))
        urls.append(url);
}

void KAppIconLoader::addIconUrl(const QString& iconName, const QStringList& urls)
{
    d->urls[iconName] = urls;
}

QIcon KAppIconLoader::getIcon(const QString& iconName, bool isOnline)
{
    getSkin();
    if (d->iconsByName.size() >= d->mostIcons)
        d->forgetUnused();
    const KAppIcon*& icon = d->iconsByName[iconName];
    if (!icon) {
        KAppIconEngine::Urls urls;
        for (const QString& url : d->urls.value(iconName))
            urls[safeUrl(url)] = KIconEngine::NormalOff;
        auto* const engine = new KAppIconEngine(iconName, urls, isOnline);
        engine->setSearchDirs(d->searchDirs);
        engine->setShippedIconColors(d->shippedIconColors);
        icon = d->add(this, engine);
    }
    return icon->icon;
}

QIcon KAppIconLoader::bindIconColor(const QIcon& icon, const QString& colorName)
{
    const KAppIcon* const source = d->find(icon.cacheKey());
    if (!source)
        return QIcon();
    const KAppIcon*& copy = d->boundIcons[{colorName, icon.cacheKey()}];
    if (!copy) {
        copy = d->add(this, source->engine->copyForBinding());
        d->boundColorNames[copy->icon.cacheKey()] = colorName;
        QHash<QString, QColor> colors;
        if (KSkin* const skin = getSkin())
            skin->getIconSkinColor(colorName, colors);
        adjustIconColor(copy->icon.cacheKey(), colors);
    }
    return copy->icon;
}

void KAppIconLoader::adjustIconColor(qint64 cacheKey, const QHash<QString, QColor>& colors)
{
    if (const KAppIcon* const icon = d->find(cacheKey))
        icon->engine->recolor(colors, {});
}

QStringList KAppIconLoader::getIconLocalPath(const QString& iconName) const
{
    return d->localPaths.value(iconName);
}

QString KAppIconLoader::getIconLocalSaveDir() const
{
    return KAppIconConfig::cacheFolder() + '/';
}

void KAppIconLoader::setup(const QVector<QPair<QString, QString>>& searchDirs)
{
    d->searchDirs = searchDirs;
    d->shippedIconColors = shippedIconColors();
    for (const KAppIcon* icon : qAsConst(d->iconsByName))
        icon->engine->setSearchDirs(searchDirs);
    for (const auto& [key, icon] : d->icons)
        icon.engine->setShippedIconColors(d->shippedIconColors);
    for (auto copy = d->boundColorNames.cbegin(); copy != d->boundColorNames.cend(); ++copy) {
        QHash<QString, QColor> colors;
        if (d->skin)
            d->skin->getIconSkinColor(*copy, colors);
        adjustIconColor(copy.key(), colors);
    }
}

void KAppIconLoader::reset()
{
    d->searchDirs.clear();
    for (const KAppIcon* icon : qAsConst(d->iconsByName))
        icon->engine->reset();
}

void KAppIconLoader::onOnlineIconLoadFinished(const QString& iconName, const QString& localPath)
{
    if (!iconName.isEmpty() && !localPath.isEmpty() && !d->localPaths[iconName].contains(localPath))
        d->localPaths[iconName].append(localPath);
}

#include "moc_KAppIconLoader.cpp"
