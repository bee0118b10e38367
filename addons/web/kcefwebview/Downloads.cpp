#include "Downloads.h"

#include <QDir>
#include <QFileDialog>
#include <QSet>
#include <QStandardPaths>
#include <QWebEngineDownloadItem>
#include <QWebEnginePage>
#include <QWebEngineProfile>

namespace {

enum TaskState { Running, Finished, Failed, Cancelled };

// Returns the paths that running downloads of this process will have. GUI thread only.
QSet<QString>& awaitedPaths()
{
    static QSet<QString> paths;
    return paths;
}

QString pathOf(const QWebEngineDownloadItem& item)
{
    return QDir(item.downloadDirectory()).filePath(item.downloadFileName());
}

// The engine creates the file only when the download is complete. Until then, another one stands for it.
bool isTaken(const QString& path)
{
    return awaitedPaths().contains(path) || QFileInfo::exists(path) || QFileInfo::exists(path + ".download");
}

// Returns a path in the user's download folder that neither exists yet nor belongs to a running download.
QString freePath(const QString& suggestedName)
{
    const QDir folder(QStandardPaths::writableLocation(QStandardPaths::DownloadLocation));
    const QFileInfo name(QFileInfo(suggestedName).fileName());
    const QString suffix = name.suffix().isEmpty() ? QString() : '.' + name.suffix();
    QString path = folder.filePath(name.fileName());
    for (int number = 1; isTaken(path); ++number)
        path = folder.filePath(name.completeBaseName() + QStringLiteral(" (%1)").arg(number) + suffix);
    return path;
}

// Receives the host's decision on a download, immediately or later.
class Answer final : public KxWebViewBeforeDownloadCallback
{
public:
    Answer(Downloads& downloads, const IJSApiCefClient::Download& download)
        : m_downloads(&downloads)
        , m_download(download)
    {}

    void continueDownload(const QString& path, bool showDialog) override
    {
        QString chosen = path.isEmpty() ? freePath(m_download.fileName) : path;
        if (showDialog)
            chosen = QFileDialog::getSaveFileName(nullptr, QString(), chosen);
        if (chosen.isEmpty() || !m_downloads || std::exchange(m_isAnswered, true))
            return;
        awaitedPaths().insert(chosen);
        if (m_isLate)
            m_downloads->startLate(m_download.url, chosen);
        else
            m_path = chosen;
    }
    QString takePath()
    {
        m_isLate = true;
        return m_path;
    }

private:
    const QPointer<Downloads> m_downloads;
    const IJSApiCefClient::Download m_download;
    QString m_path;
    bool m_isLate = false;
    bool m_isAnswered = false;
};

class Control final : public KxWebViewDownloadItemCallback
{
public:
    explicit Control(QWebEngineDownloadItem* item)
        : m_item(item)
    {}

    void cancel() override
    {
        if (m_item)
            m_item->cancel();
    }
    void pause() override
    {
        if (m_item)
            m_item->pause();
    }
    void resume() override
    {
        if (m_item)
            m_item->resume();
    }

private:
    const QPointer<QWebEngineDownloadItem> m_item;
};

} // namespace

Downloads::Downloads(KxWebViewWidget& view)
    : m_view(view)
{}

Downloads::~Downloads() = default;

QWebEngineDownloadItem* Downloads::item(int id) const
{
    return m_items.value(id);
}

void Downloads::follow(QWebEnginePage& page)
{
    m_page = &page;
    connect(page.profile(), &QWebEngineProfile::downloadRequested, this,
            [this](QWebEngineDownloadItem* item) {
                if (!m_page || item->page() != m_page)
                    return;
                m_items[int(item->id())] = item;
                // The item can exist longer than the view.
                connect(item, &QWebEngineDownloadItem::finished,
                        [item] { awaitedPaths().remove(pathOf(*item)); });
            });
}

QString Downloads::pathFor(const IJSApiCefClient::Download& download)
{
    if (const QString path = m_latePaths.take(download.url); !path.isEmpty())
        return path;
    const auto answer = QSharedPointer<Answer>::create(*this, download);
    const QPointer<Downloads> self = this;
    Q_EMIT m_view.beforeDownload(describe(download), download.fileName, answer);
    return self ? answer->takePath() : QString();
}

void Downloads::startLate(const QString& url, const QString& path)
{
    if (!m_page)
        return;
    m_latePaths[url] = path;
    m_page->download(QUrl(url));
}

void Downloads::tell(const IJSApiCefClient::Download& download)
{
    const KxWebViewDownloadItem described = describe(download);
    const auto control = QSharedPointer<Control>::create(item(described.id));
    // The callback can delete the view, and this object with it.
    const QPointer<Downloads> guard(this);
    if (const auto updated = m_taskCallback) {
        TaskState state = Running;
        if (download.isFinished)
            state = described.isCanceled ? Cancelled : download.isFailed ? Failed : Finished;
        updated({described.id, described.url, described.fullPath, described.totalBytes,
                 described.receivedBytes, state});
    }
    if (!guard)
        return;
    if (download.isFinished)
        m_items.remove(described.id);
    Q_EMIT m_view.downloadUpdated(described, control);
}

KxWebViewDownloadItem Downloads::describe(const IJSApiCefClient::Download& download) const
{
    KxWebViewDownloadItem described;
    described.id = int(download.id);
    described.url = download.url;
    described.originalUrl = download.url;
    described.suggestedFileName = download.fileName;
    described.mimeType = download.mimeType;
    described.totalBytes = download.totalSize;
    described.receivedBytes = download.receivedSize;
    described.isInProgress = !download.isFinished;
    described.isComplete = download.isFinished && !download.isFailed;
    if (const QWebEngineDownloadItem* item = this->item(described.id)) {
        described.fullPath = pathOf(*item);
        described.isCanceled = item->state() == QWebEngineDownloadItem::DownloadCancelled;
    }
    return described;
}
