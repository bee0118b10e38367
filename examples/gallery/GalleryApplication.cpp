#include "GalleryApplication.h"

#include "services/cloud/KCloudSvrProxy.h"

GalleryApplication::GalleryApplication(int& argumentCount, char** arguments)
    : KCoreApplication(argumentCount, arguments, "gallery", "Divive", "6.0.0.0")
    , m_cloudService(std::make_unique<KCloudSvrProxy>())
{}

GalleryApplication::~GalleryApplication() = default;

KCloudSvrProxy* GalleryApplication::cloudService()
{
    return m_cloudService.get();
}

void GalleryApplication::startCloudService()
{
    m_cloudService->zarnEventObject();
}

#include "moc_GalleryApplication.cpp"
