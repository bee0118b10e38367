#pragma once

#include "web/engine/KxWebViewWidget.h"
#include "web/engine/host/IJSApiCefClient.h"

#include <QHash>
#include <QPointer>

class QWebEngineDownloadItem;
class QWebEnginePage;

// A web view's downloads: asks the host where each goes, and tells it how far they are.
class Downloads : public QObject
{
public:
    using TaskCallback = std::function<void(const KxWebViewDownloadTaskInfo&)>;

    explicit Downloads(KxWebViewWidget& view);
    ~Downloads() override;

    void follow(QWebEnginePage& page);
    void setTaskCallback(TaskCallback callback) { m_taskCallback = std::move(callback); }
    QWebEngineDownloadItem* item(int id) const;

    // Empty: nothing is downloaded, at least not now.
    QString pathFor(const IJSApiCefClient::Download& download);
    void tell(const IJSApiCefClient::Download& download);
    // The host's answer came when the engine had given the download up: it begins again.
    void startLate(const QString& url, const QString& path);

private:
    KxWebViewDownloadItem describe(const IJSApiCefClient::Download& download) const;

    KxWebViewWidget& m_view;
    QPointer<QWebEnginePage> m_page;
    QHash<int, QPointer<QWebEngineDownloadItem>> m_items;
    QHash<QString, QString> m_latePaths;
    TaskCallback m_taskCallback;
};
