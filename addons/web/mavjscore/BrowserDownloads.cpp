#include "Browser.h"

#include "webengine/Page.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QTextBoundaryFinder>
#include <QWebEngineDownloadItem>
#include <QWebEngineHistory>

// The downloads of the browser's page.

namespace {

// The time in milliseconds between attempts to continue a download whose connection is lost.
constexpr int PauseBetweenTries = 1000;
// The time in milliseconds after which a download has failed if no attempt has brought new data. The server
// has the same time to answer the last attempt.
constexpr int LongestLoss = 30'000;
// The number of refusals after which a download has failed. The server can be busy for a moment.
constexpr int MostRefusals = 3;
// The time in milliseconds for which a window without a page stays open after its last file.
constexpr int PauseBeforeClosing = 1000;

// Returns the name, shortened before its extension if a file couldn't have it. Leaves room for a number and
// for the engine's own extension.
QString fileNameFor(const QString& suggested)
{
    constexpr int MostBytes = 240;
    constexpr int LongestExtension = 20;
    const int dot = suggested.lastIndexOf('.');
    const bool hasExtension = dot > 0 && suggested.size() - dot <= LongestExtension;
    const QString extension = hasExtension ? suggested.mid(dot) : QString();
    const QString name = suggested.left(suggested.size() - extension.size());
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, name);
    characters.toEnd();
    int length = name.size();
    while (length > 0 && (name.left(length) + extension).toUtf8().size() > MostBytes)
        length = characters.toPreviousBoundary();
    return name.left(length) + extension;
}

IJSApiCefClient::Download describe(const QWebEngineDownloadItem& download)
{
    IJSApiCefClient::Download described;
    described.id = download.id();
    described.url = download.url().toString(QUrl::FullyEncoded);
    described.fileName = fileNameFor(download.suggestedFileName());
    described.mimeType = download.mimeType();
    described.receivedSize = download.receivedBytes();
    described.totalSize = download.totalBytes();
    described.isFinished = download.isFinished();
    described.isFailed =
        download.isFinished() && download.state() != QWebEngineDownloadItem::DownloadCompleted;
    return described;
}

} // namespace

void Browser::startDownload(QWebEngineDownloadItem* download)
{
    // If the connection is lost, the engine goes on with another item that has the same ID. The page can be
    // closed then.
    const quint32 id = download->id();
    if (!m_downloads.contains(id) && (!page() || download->page() != page()))
        return;
    const kbase::xo_comptr<Browser> self(this);
    // The client must know the browser before its first file, which can have arrived with it.
    QCoreApplication::sendPostedEvents(this, QEvent::MetaCall);
    if (m_window == OwnWindow::Shown && page() && page()->history()->count() == 0) {
        m_window = OwnWindow::Hidden;
        m_view->hide();
    }
    QString path = m_downloads.value(id).path;
    if (path.isEmpty())
        path = m_client->OnBeforeDownload(this, describe(*download));
    // The engine deletes a download that nobody accepts, but keeps one that is cancelled now.
    if (path.isEmpty()) {
        closeHiddenWindow();
        return;
    }
    Download& entry = m_downloads[id];
    entry.path = path;
    entry.sinceRequest.invalidate();
    // The engine continues a form's file without the form's data, so that a page or an error can arrive in
    // its place. Other types can differ for the same file, because the engine finds out some of them from its
    // beginning.
    const auto isPage = [](const QWebEngineDownloadItem& item) {
        return item.mimeType() == "text/html" || item.mimeType() == "application/json";
    };
    const bool isReplaced = entry.item && isPage(*download) && !isPage(*entry.item);
    // The engine leaves the earlier item unfinished. If the profile deleted it, the program would crash.
    if (entry.item && entry.item != download) {
        entry.item->setParent(nullptr);
        entry.earlierItems << entry.item;
    }
    entry.item = download;
    const QFileInfo file(path);
    download->setDownloadDirectory(file.absolutePath());
    download->setDownloadFileName(file.fileName());
    const auto tell = [this, download] {
        const kbase::xo_comptr<Browser> browser(this);
        const auto known = m_downloads.find(download->id());
        if (download->isFinished()) {
            for (QWebEngineDownloadItem* const item : m_downloads.take(download->id()).earlierItems)
                item->deleteLater();
        } else if (known != m_downloads.end() && download->receivedBytes() > known->received) {
            known->received = download->receivedBytes();
            // The last data before a loss is reported after the loss itself.
            if (download->state() == QWebEngineDownloadItem::DownloadInterrupted)
                known->sinceLoss.start();
            else
                known->sinceLoss.invalidate();
        }
        if (!m_client->OnDownloadUpdated(this, describe(*download)) && !download->isFinished())
            download->cancel();
        closeHiddenWindow();
    };
    connect(download, &QWebEngineDownloadItem::downloadProgress, this, tell);
    connect(download, &QWebEngineDownloadItem::finished, this, tell);
    connect(download, &QWebEngineDownloadItem::stateChanged, this,
            [this, id](QWebEngineDownloadItem::DownloadState state) {
                const auto known = m_downloads.find(id);
                if (state != QWebEngineDownloadItem::DownloadInterrupted || known == m_downloads.end())
                    return;
                if (!known->sinceLoss.isValid())
                    known->sinceLoss.start();
                if (!m_resuming.isActive())
                    m_resuming.start(PauseBetweenTries);
            });
    download->accept();
    if (isReplaced) {
        download->setProperty("isLost", true);
        download->cancel();
    }
}

// Closes a window that was only opened for files, some time after all of them have ended. Another link of the
// page can have requested a file or a page in the same window, which hasn't arrived yet.
void Browser::closeHiddenWindow()
{
    if (m_window != OwnWindow::Hidden || !m_downloads.isEmpty())
        return;
    QTimer::singleShot(PauseBeforeClosing, this, [this] {
        if (m_isLoading)
            closeHiddenWindow();
        else if (m_window == OwnWindow::Hidden && m_downloads.isEmpty())
            Close();
    });
}

// Continues the downloads whose connections are lost, or cancels them if that has failed or the server hasn't
// answered for too long.
void Browser::resumeDownloads()
{
    const kbase::xo_comptr<Browser> self(this);
    bool isAnyLost = false;
    const QHash<quint32, Download> downloads = m_downloads; // cancelled ones are removed from the member
    for (auto download = downloads.begin(); download != downloads.end(); ++download) {
        QWebEngineDownloadItem* const item = download->item;
        const bool isLost = item && item->state() == QWebEngineDownloadItem::DownloadInterrupted;
        if (!isLost && !(item && download->sinceRequest.isValid()))
            continue;
        // Another attempt would end in the same way if the file can't be written, for example on a full disk,
        // or if the server can't make it.
        const auto reason = item->interruptReason();
        const bool isRefused =
            isLost && reason == QWebEngineDownloadItem::ServerFailed && download->received == 0;
        const bool isHopeless = (isLost && reason < QWebEngineDownloadItem::NetworkFailed) ||
                                (isRefused && ++m_downloads[download.key()].refusalCount == MostRefusals);
        const QElapsedTimer& since = isLost ? download->sinceLoss : download->sinceRequest;
        if (isHopeless || since.hasExpired(LongestLoss)) {
            item->setProperty("isLost", true);
            item->cancel();
            continue;
        }
        isAnyLost = true;
        if (isLost) {
            m_downloads[download.key()].sinceRequest.start();
            item->resume();
        }
    }
    if (!isAnyLost)
        m_resuming.stop();
}
