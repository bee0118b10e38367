#pragma once

#include "core/KCoreApplication.h"

#include <memory>

class GalleryClient;
class GalleryCloud;

// The gallery's application object: what a program of the suite gives the library and its pages beyond what
// every program has.
class GalleryApplication : public KCoreApplication
{
    Q_OBJECT

public:
    GalleryApplication(int& argumentCount, char** arguments);
    ~GalleryApplication() override;

    KCloudSvrProxy* cloudService() override;
    KClientSvrProxy* clientService() override;
    KRecentFileProxy* recentFileProxy() override;
    IKSearchEngine* createSearchEngine(QObject* parent, bool flag) override;

    // Starts the cloud service and follows who signs in. Call when the window is visible, so that the program
    // starts quickly.
    void startCloudService();

private:
    std::unique_ptr<GalleryCloud> m_cloudService;
    std::unique_ptr<GalleryClient> m_clientService;
    std::unique_ptr<KRecentFileProxy> m_recentFiles; // created on first use
};
