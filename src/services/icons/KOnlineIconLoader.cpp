/*
 * Keeps one KOnlineIconObj for each combination of name, skin name and colour key, and passes
 * changes of the skin and the service's address on to them. The objects are created at the first
 * request and stay until the loader is destroyed, so equal requests share an icon and its loaded
 * files.
 */
#include "services/icons/KOnlineIconLoader.h"

#include "services/domains/KDomainMgr.h"
#include "services/domains/ServiceDomains.h"
#include "services/icons/KOnlineIconObj.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/NuvoSkin.h"

KOnlineIconLoader::KOnlineIconLoader(IOnlineIconResLoader& resources,
                                     const QVector<KIconEngine::IconDir>& searchDirs)
    : m_resources(resources)
    , m_searchDirs(searchDirs)
{
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::skinChanged, this, &KOnlineIconLoader::onSkinChanged);
    // At the program's start, the service's address may not be known yet.
    if (const KDomainMgr* const domains = corvane::domainMgr())
        connect(domains, &KDomainMgr::configUpdated, this, &KOnlineIconLoader::onServiceMoved);
}

QIcon KOnlineIconLoader::getIcon(const QString& name, QWidget* widget)
{
    return getIconWithParam(name, {}, {}, widget);
}

QIcon KOnlineIconLoader::getIconWithParam(const QString& name, const QString& skinName,
                                          const QString& colorKey, QWidget* widget)
{
    // Inserts a null pointer for a new key, which is filled in below through the reference.
    // getIcon("a", w) and getIconWithParam("a", "", "", w) have the same key.
    KOnlineIconObj*& object = m_objects[{name, skinName, colorKey}];
    if (!object) {
        object = new KOnlineIconObj(name, skinName, colorKey, m_resources, m_searchDirs);
        object->setParent(this);
    }
    // Also needed for a known icon, because each request can bring another widget to repaint.
    object->addWidget(widget);
    return object->icon();
}

void KOnlineIconLoader::onSkinChanged()
{
    for (KOnlineIconObj* object : qAsConst(m_objects))
        object->onSkinChanged();
}

void KOnlineIconLoader::onServiceMoved()
{
    // Cache keys can change with the address, so the objects must request their files again.
    for (KOnlineIconObj* object : qAsConst(m_objects))
        object->onServiceMoved();
}

#include "moc_KOnlineIconLoader.cpp"
