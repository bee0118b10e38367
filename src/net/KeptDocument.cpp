#include "net/KeptDocument.h"

#include "net/NetworkReturn.h"
#include "platform/AddressForLog.h"
#include "platform/UserFolder.h"
#include "platform/WholeFile.h"
#include "platform/download/HttpRequest.h"
#include "runtime/KxLoggerLite.h"

#include <QFileInfo>
#include <QUrl>

#include <chrono>

KeptDocument::KeptDocument(const QString& path, std::function<QString()> address,
                           std::function<QString(const QByteArray&)> findFault, QObject* parent)
    : QObject(parent)
    , m_path(path)
    , m_address(std::move(address))
    , m_findFault(std::move(findFault))
    , m_networkReturn(new NetworkReturn(this))
{
    connect(&m_hour, &QTimer::timeout, this, &KeptDocument::fetch);
    connect(m_networkReturn, &NetworkReturn::returned, this, &KeptDocument::refresh);
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, &KeptDocument::readKeptCopy);
}

void KeptDocument::start()
{
    if (std::exchange(m_isStarted, true))
        return;
    const QString folder = QFileInfo(m_path).path();
    platform::makeUserFolder(folder);
    m_watcher.addPath(folder);
    readKeptCopy();
    if (!m_text.isEmpty())
        becomeReady();
    m_hour.start(std::chrono::hours(1));
    fetch();
}

void KeptDocument::refresh()
{
    if (m_isAsking)
        m_hasMissedNews = true;
    else
        fetch();
}

void KeptDocument::fetch()
{
    const QString url = m_address();
    if (url.isEmpty() || QUrl(url).scheme() != "https") {
        if (!url.isEmpty())
            warn("not an https address: " + platform::addressForLog(url));
        return endFetch();
    }
    if (std::exchange(m_isAsking, true))
        return;
    http::Request request{url};
    request.redirections = http::Request::NotLessSafe;
    auto* const question = new platform::HttpRequest(request, this);
    connect(question, &platform::HttpRequest::finished, this,
            [this, question](const platform::HttpAnswer& answer) {
                question->deleteLater();
                take(answer);
            });
    question->get();
}

void KeptDocument::take(const platform::HttpAnswer& answer)
{
    m_isAsking = false;
    // The response may be older than the version that other programs have stored since.
    if (std::exchange(m_hasMissedNews, false)) {
        fetch();
        return;
    }
    if (!answer.isGood()) {
        warn("no response: " + answer.errorText);
        if (m_text.isEmpty())
            m_networkReturn->await();
    } else if (const QString fault = m_findFault(answer.body); !fault.isEmpty()) {
        warn("the server's response " + fault);
    } else if (answer.body != m_text) {
        QString error;
        if (!platform::writeWholeFile(m_path, answer.body, &error))
            warn("can't store the document: " + error);
        use(answer.body);
    }
    endFetch();
}

void KeptDocument::endFetch()
{
    becomeReady();
    Q_EMIT refreshed();
}

void KeptDocument::readKeptCopy()
{
    QFile file(m_path);
    if (file.open(QFile::ReadOnly))
        use(file.readAll());
}

void KeptDocument::use(const QByteArray& text)
{
    if (text == m_text || !m_findFault(text).isEmpty())
        return;
    m_hasMissedNews = m_isAsking;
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
    KxLoggerLite::writeWarning("keptdocument", QFileInfo(m_path).fileName() + ": " + message);
}

#include "moc_KeptDocument.cpp"
