/*
 * Registers resource packs with Qt and passes icon requests to a KResourceLoader of its own. The
 * registered files are kept in m_packFiles, and the destructor unregisters them. Other code may
 * delete the loader earlier, so the methods check m_icons before they use it.
 */
#include "ui/theme/KResourceMgr.h"

#include "ui/theme/KResourceLoader.h"

#include <QIcon>
#include <QResource>

#include <utility>

KResourceMgr::KResourceMgr(QObject* parent)
    : QObject(parent)
    , m_icons(new KResourceLoader(this))
{}

KResourceMgr::~KResourceMgr()
{
    unRegisterResource();
}

void KResourceMgr::registerResource(const QStringList& packFiles)
{
    // An empty list leaves the remembered packs as they are. Passed on to updateIconCachePaths(),
    // it would turn the icon cache off.
    if (packFiles.isEmpty())
        return;
    for (const QString& file : packFiles)
        QResource::registerResource(file);
    m_packFiles = packFiles;
    if (m_icons)
        m_icons->updateIconCachePaths(packFiles, QString());
}

void KResourceMgr::unRegisterResource()
{
    // Qt counts registrations, so unregistering a pack again would affect other code.
    for (const QString& file : std::exchange(m_packFiles, {}))
        QResource::unregisterResource(file);
}

void KResourceMgr::addIconSearchDir(const QStringList& folders, IconType type)
{
    for (const QString& folder : folders) {
        if (m_icons)
            m_icons->addIconSearchDir(type, folder);
    }
}

void KResourceMgr::removeIconSearchDir(IconType type, const QString& folder)
{
    if (m_icons)
        m_icons->removeIconSearchDir(type, folder);
}

QIcon KResourceMgr::getIcon(const QString& name) const
{
    return m_icons ? m_icons->getIcon(name, DimensionNone) : QIcon();
}

#include "moc_KResourceMgr.cpp"
