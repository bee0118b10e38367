#pragma once

#include "core/KCoreApplication.h"

#include <memory>

// The gallery's application object: what a program of the suite gives the library and its pages beyond what
// every program has.
class GalleryApplication : public KCoreApplication
{
    Q_OBJECT

public:
    GalleryApplication(int& argumentCount, char** arguments);
    ~GalleryApplication() override;

    KCloudSvrProxy* cloudService() override;

    // Once the window shows: programs start without the cloud service and then follow who signs in.
    void startCloudService();

private:
    std::unique_ptr<KCloudSvrProxy> m_cloudService;
};
