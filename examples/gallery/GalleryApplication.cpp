/*
 * Supplies the library with the gallery's own services through the factory methods of
 * KCoreApplication. The application owns the cloud, client and recent-file objects, so callers
 * must not delete them, while a search engine belongs to the parent that it is created for.
 */
#include "GalleryApplication.h"

#include "DesktopRecentFiles.h"
#include "FolderSearch.h"
#include "GalleryClient.h"
#include "GalleryCloud.h"

#include <QDir>

GalleryApplication::GalleryApplication(int& argumentCount, char** arguments)
    : KCoreApplication(argumentCount, arguments, "gallery", "Divive", "6.0.0.0")
    , m_cloudService(std::make_unique<GalleryCloud>())
    , m_clientService(std::make_unique<GalleryClient>())
{}

// Defined here because the unique pointers need the complete types of GalleryCloud and
// GalleryClient, which the header only declares.
GalleryApplication::~GalleryApplication() = default;

KCloudSvrProxy* GalleryApplication::cloudService()
{
    return m_cloudService.get();
}

KClientSvrProxy* GalleryApplication::clientService()
{
    return m_clientService.get();
}

KRecentFileProxy* GalleryApplication::recentFileProxy()
{
    // Creating the object reads the whole list of recent files, so this waits until a caller needs
    // it.
    if (!m_recentFiles)
        m_recentFiles = std::make_unique<DesktopRecentFiles>();
    return m_recentFiles.get();
}

IKSearchEngine* GalleryApplication::createSearchEngine(QObject* parent, bool)
{
    // The gallery's page searches its own files.
    const QVariant folder = parent->property("searchedFolder");
    return new FolderSearch(folder.isValid() ? folder.toString() : QDir::homePath(), parent);
}

void GalleryApplication::startCloudService()
{
    m_cloudService->start();
}

#include "moc_GalleryApplication.cpp"
