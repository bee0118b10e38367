#include "net/KeptDocument.h"

#include "platform/WholeFile.h"
#include "runtime/KxLoggerLite.h"

#include <QDir>
#include <QFileInfo>
#include <QUrl>

#include <chrono>

KeptDocument::KeptDocument(const QString& path, std::function<QString()> address,
                           std::function<bool(const QByteArray&)> isWhole, QObject* parent)
    : QObject(parent)
    , m_path(path)
    , m_address(std::move(address))
    , m_isWhole(std::move(isWhole))
{
    connect(&m_hour, &QTimer::timeout, this, &KeptDocument::fetch);
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, &KeptDocument::readKeptCopy);
    connect(&m_download, &KDownloadTask::onSuccess, this, [this] { take(m_download.getData()); });
    connect(&m_download, &KDownloadTask::onError, this, [this](TASKID, const KDownloadErrorInfo& error) {
        warn("no answer: " + error.description);
        endFetch();
    });
}

void KeptDocument::start()
{
    if (std::exchange(m_isStarted, true))
        return;
    const QString folder = QFileInfo(m_path).path();
    QDir().mkpath(folder);
    m_watcher.addPath(folder);
    readKeptCopy();
    if (!m_text.isEmpty())
        becomeReady();
    m_hour.start(std::chrono::hours(1));
    fetch();
}

void KeptDocument::refresh()
{
    if (m_download.status() == DownloadStatus::Running || m_download.status() == DownloadStatus::Pending)
        m_hasMissedNews = true;
    else
        fetch();
}

void KeptDocument::fetch()
{
    const QString url = m_address();
    if (url.isEmpty() || QUrl(url).scheme() != "https") {
        if (!url.isEmpty())
            warn("only https will do: " + url);
        return endFetch();
    }
    m_download.detach();
    m_download.attach(KDownloadMgr::defaultInstance()->createTask(KDownloadParams().setUrl(url)));
    if (!m_download.run())
        endFetch();
}

void KeptDocument::take(const QByteArray& text)
{
    if (!m_isWhole(text)) {
        warn("the server's answer isn't whole");
    } else if (text != m_text) {
        QString error;
        if (!platform::writeWholeFile(m_path, text, &error))
            warn("can't keep it: " + error);
        use(text);
    }
    endFetch();
}

void KeptDocument::endFetch()
{
    becomeReady();
    Q_EMIT refreshed();
    if (std::exchange(m_hasMissedNews, false))
        QMetaObject::invokeMethod(this, &KeptDocument::fetch, Qt::QueuedConnection);
}

void KeptDocument::readKeptCopy()
{
    QFile file(m_path);
    if (file.open(QFile::ReadOnly))
        use(file.readAll());
}

void KeptDocument::use(const QByteArray& text)
{
    if (text == m_text || !m_isWhole(text))
        return;
    m_text = text;
    Q_EMIT changed();
}

void KeptDocument::becomeReady()
{
    if (!std::exchange(m_isReady, true))
        Q_EMIT ready();
}

void KeptDocument::warn(const QString& message) const
{
    KxLoggerLite::writeWarning(L"keptdocument",
                               (QFileInfo(m_path).fileName() + ": " + message).toStdWString());
}

#include "moc_KeptDocument.cpp"
