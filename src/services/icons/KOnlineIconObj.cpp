#include "services/icons/KOnlineIconObj.h"

#include "services/icons/KOnlineIconCacheInfo.h"
#include "services/icons/KOnlineIconEngine.h"
#include "services/icons/OnlineIconNames.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"

namespace {

const QString LightSkin = QStringLiteral("2018white");

QString currentSkinName()
{
    const NuvoSkin* const skin = KDrawHelper::currentSkin();
    return skin ? skin->getSkinInfo().name : QString();
}

KIconEngine::StyleColorMap iconColorsFor(const QString& themeClass)
{
    KIconEngine::StyleColorMap colors;
    if (auto* const skin = qobject_cast<KSkin*>(KDrawHelper::currentSkin()))
        skin->getZQIconSkinColor(themeClass, colors);
    return colors;
}

} // namespace

KOnlineIconObj::KOnlineIconObj(const QString& names, const QString& skinName, const QString& colorKey,
                               IOnlineIconResLoader& resources,
                               const QVector<KIconEngine::IconDir>& searchDirs)
    : m_engine(new KOnlineIconEngine(QString()))
    , m_icon(m_engine)
    , m_names(names.split(';'))
    , m_skinName(skinName)
    , m_colorKey(colorKey)
    , m_resources(resources)
{
    m_engine->setSearchDirs(searchDirs);
    m_engine->setCacheHelper(this);
    loadNames(m_names);
    // On a dark skin, the icon stays empty until the dark image is available. Otherwise, a cached file is
    // shown immediately.
    if (!hasDarkVariants())
        m_engine->setIconName(buildLocalNames());
}

void KOnlineIconObj::addWidget(QWidget* widget)
{
    m_widgets.removeAll(nullptr);
    if (widget && !m_widgets.contains(widget))
        m_widgets.append(widget);
}

bool KOnlineIconObj::loadNames(const QStringList& names)
{
    bool isLoading = false;
    for (const QString& name : names) {
        if (name.isEmpty() || m_downloaded.contains(m_localNames.value(name)))
            continue;
        isLoading = true;
        // The key changes if the service has moved.
        m_localNames[name] = m_resources.cacheKey(name);
        if (m_resources.isCacheValid(name))
            m_engine->setNameAvailable(m_localNames[name]);
        m_resources.load(name, this, [this, name](const QString& localName, const IOnlineIconResult& result) {
            if (localName == m_localNames.value(name))
                onIconResult(name, result);
        });
    }
    return isLoading;
}

void KOnlineIconObj::loadCurrentSkinIcons()
{
    QStringList names;
    for (const QString& name : m_names)
        names << nameForSkin(name);
    // The image for the previous skin is shown until the right one is available.
    if (!loadNames(names) || !hasDarkVariants())
        reload();
}

void KOnlineIconObj::onIconResult(const QString& name, const IOnlineIconResult& result)
{
    const QString localName = m_localNames.value(name);
    if (result.success)
        m_downloaded.insert(localName);
    m_skinIcons.clear(); // the stored icons don't contain this file
    // If the server can't be reached, a file from an earlier run is used.
    if (!result.isUnknownToServer() || isColorScheme())
        m_engine->setNameAvailable(localName);

    const bool isAskedFor = m_names.contains(name);
    if (!isAskedFor && result.isUnknownToServer())
        m_hasDarkDrawing = false;
    const QString wanted = isAskedFor ? nameForSkin(name) : name;
    if (wanted == name || !loadNames({wanted}))
        reload();
}

void KOnlineIconObj::onSkinChanged()
{
    if (m_skinName.isEmpty())
        loadCurrentSkinIcons();
}

// Loads the requested images too, because there may be none for the skin.
void KOnlineIconObj::onServiceMoved()
{
    m_hasDarkDrawing = true;
    loadNames(m_names);
    loadCurrentSkinIcons();
}

void KOnlineIconObj::reload()
{
    m_engine->reloadWithName(buildLocalNames());
    for (QWidget* widget : qAsConst(m_widgets)) {
        if (widget)
            widget->update();
    }
}

// Returns whether the image uses the skin's colours. The first image determines this for all.
bool KOnlineIconObj::isColorScheme() const
{
    return loadCacheInfo(m_localNames.value(m_names.first())).value("data-zq-color-scheme").toBool();
}

bool KOnlineIconObj::isAlwaysLight() const
{
    return m_skinName.compare(LightSkin, Qt::CaseInsensitive) == 0;
}

bool KOnlineIconObj::hasDarkVariants() const
{
    return m_hasDarkDrawing && !isAlwaysLight() && KDrawHelper::isDarkSkin() && !isColorScheme();
}

// A complete address has no dark image.
QString KOnlineIconObj::nameForSkin(const QString& name) const
{
    const bool isDark = !name.isEmpty() && !OnlineIconNames::isWebAddress(name) && hasDarkVariants();
    return isDark ? OnlineIconNames::darkVariant(name) : name;
}

// If the image for the skin is missing, uses the one for other backgrounds.
QString KOnlineIconObj::buildLocalNames() const
{
    QStringList names;
    for (const QString& name : m_names) {
        const QString wanted = m_localNames.value(nameForSkin(name));
        names << (m_engine->hasFile(wanted) ? wanted : m_localNames.value(name));
    }
    return names.join(';');
}

QString KOnlineIconObj::skinOfIcon() const
{
    return m_hasDarkDrawing ? currentSkinName() : LightSkin;
}

void KOnlineIconObj::storeCachedIcon(const QIcon& icon)
{
    m_skinIcons[skinOfIcon()] = icon;
}

bool KOnlineIconObj::tryGetCachedIcon(QIcon& icon)
{
    icon = m_skinIcons.value(skinOfIcon());
    return !icon.isNull();
}

void KOnlineIconObj::applyIconColors()
{
    const QString usual = isAlwaysLight() ? "ZQ_IconColor_Default" : "ZQ_IconColor";
    m_engine->setStyleColorMap(iconColorsFor(m_colorKey.isEmpty() ? usual : m_colorKey), {});
}

#include "moc_KOnlineIconObj.cpp"
