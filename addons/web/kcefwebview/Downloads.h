#pragma once

#include "web/engine/KxWebViewWidget.h"
#include "web/engine/host/IJSApiCefClient.h"

#include <QHash>
#include <QPointer>

#include <memory>

class QTemporaryDir;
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

    // Returns the path for the file. If it is empty, the download is cancelled. If the host hasn't chosen a
    // path yet, returns a temporary one.
    QString pathFor(const IJSApiCefClient::Download& download);
    void tell(const IJSApiCefClient::Download& download);

public: // For the host's answer
    void save(int id, const QString& path);
    void refuse(int id);

private:
    struct File
    {
        QPointer<QWebEngineDownloadItem> item;
        QString path;                          // as chosen by the host; empty until then
        std::shared_ptr<QTemporaryDir> folder; // contains the file if the host was late to choose the path
        KxWebViewDownloadItem news;
    };

    KxWebViewDownloadItem describe(const IJSApiCefClient::Download& download) const;
    // Reports the last news of a download to the host. Moves a complete file to its path first.
    void report(int id);
    static void place(const File& file, const std::function<void(bool isFine)>& done);

    KxWebViewWidget& m_view;
    QHash<int, File> m_files;
    QPointer<QWebEngineDownloadItem> m_lastRequested;
    TaskCallback m_taskCallback;
};
