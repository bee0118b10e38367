#pragma once

#include "web/engine/KxWebViewWidget.h"
#include "web/engine/host/IJSApiCefClient.h"

#include <QHash>
#include <QPointer>

class QWebEngineDownloadItem;
class QWebEnginePage;

// The downloads of a web view. Asks the host for the path of each file, and reports the progress to it.
class Downloads : public QObject
{
public:
    using TaskCallback = std::function<void(const KxWebViewDownloadTaskInfo&)>;

    explicit Downloads(KxWebViewWidget& view);
    ~Downloads() override;

    void follow(QWebEnginePage& page);
    void setTaskCallback(TaskCallback callback) { m_taskCallback = std::move(callback); }
    QWebEngineDownloadItem* item(int id) const;

    // Returns the path for the file. If it is empty, the download is cancelled, but the host can still start
    // it later.
    QString pathFor(const IJSApiCefClient::Download& download);
    void tell(const IJSApiCefClient::Download& download);
    // Starts the download again, after the engine has cancelled it because the host was late to choose the
    // path.
    void startLate(const QString& url, const QString& path);

private:
    KxWebViewDownloadItem describe(const IJSApiCefClient::Download& download) const;

    KxWebViewWidget& m_view;
    QPointer<QWebEnginePage> m_page;
    QHash<int, QPointer<QWebEngineDownloadItem>> m_items;
    QHash<QString, QString> m_latePaths;
    TaskCallback m_taskCallback;
};
