/*
 * Holds the current remote configuration and replaces it when the server or the kept file has
 * another usable one. Both sources lead to use(), which swaps the document and emits changed().
 * Requests run one at a time, and news that arrives during one leads to another. ready() is
 * emitted as soon as a document is there or the first attempt has ended, even without success.
 */
#include "FeatureSource.h"

#include "platform/PerApplication.h"
#include "platform/WholeFile.h"
#include "platform/krt/dirs.h"
#include "platform/krt/kcmc.h"
#include "runtime/KxLoggerLite.h"

#include <QDir>
#include <QFileInfo>
#include <QUrl>

#include <algorithm>
#include <chrono>

static void warn(const QString& message)
{
    KxLoggerLite::writeWarning(L"featureconfig", message.toStdWString());
}

FeatureSource* FeatureSource::instance()
{
    return perApplication<FeatureSource>();
}

FeatureSource::FeatureSource(QObject* parent)
    : QObject(parent)
    , m_path(krt::dirs::localHalvaneHome() + "/features/features.json")
    , m_document(std::make_shared<FeatureDocument>())
{
    connect(&m_hour, &QTimer::timeout, this, &FeatureSource::fetch);
    connect(&m_watcher, &QFileSystemWatcher::directoryChanged, this, &FeatureSource::readKeptCopy);
}

void FeatureSource::start()
{
    if (std::exchange(m_isStarted, true))
        return;
    const QString folder = QFileInfo(m_path).path();
    QDir().mkpath(folder);
    // Watches the folder, because QFileSystemWatcher stops watching a file that is removed or
    // renamed. The folder must exist before it can be added.
    m_watcher.addPath(folder);
    // With a usable copy, the program is ready before the server has answered.
    readKeptCopy();
    if (!document()->isEmpty())
        becomeReady();
    m_hour.start(std::chrono::hours(1));
    fetch();
}

std::shared_ptr<const FeatureDocument> FeatureSource::document() const
{
    const std::lock_guard lock(m_mutex);
    return m_document;
}

void FeatureSource::hear(const QList<KTessel::PendingMessage>& messages)
{
    const bool isNews =
        std::any_of(messages.begin(), messages.end(), [](const KTessel::PendingMessage& message) {
            const auto event = message.parameters.find("event");
            return event != message.parameters.end() && event->second == "features";
        });
    if (!isNews)
        return;
    // The running request may have been answered before the news, so take() must ask again.
    if (m_isAsking)
        m_hasMissedNews = true;
    else
        fetch();
}

void FeatureSource::fetch()
{
    const QString url = krt::kcmc::value("FeatureConfig", "Url");
    // Without a usable address no answer will ever come, so those who wait for ready() are
    // released here.
    if (url.isEmpty() || QUrl(url).scheme() != "https") {
        if (!url.isEmpty())
            warn("only https will do: " + url);
        becomeReady();
        return;
    }
    if (std::exchange(m_isAsking, true))
        return;
    QNetworkRequest request(url);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::NoLessSafeRedirectPolicy);
    auto* const question = new platform::HttpRequest(request, this);
    connect(question, &platform::HttpRequest::finished, this,
            [this, question](const platform::HttpAnswer& answer) {
                // Deleted later, because this runs inside the object's own signal.
                question->deleteLater();
                take(answer);
            });
    question->get();
}

void FeatureSource::take(const platform::HttpAnswer& answer)
{
    // Must be cleared before fetch(), which would otherwise return at once.
    m_isAsking = false;
    // The answer may be older than what others have got since.
    if (std::exchange(m_hasMissedNews, false)) {
        fetch();
        return;
    }
    if (!answer.isGood()) {
        warn("no configuration: " + answer.errorText);
    } else if (FeatureDocument(answer.body).isEmpty()) {
        warn("the server's answer is no configuration");
    } else if (answer.body != m_text) {
        // A failure to write is only a warning; this program uses the new text anyway. When the
        // write triggers the watcher, use() finds the same text and stops.
        QString error;
        if (!platform::writeWholeFile(m_path, answer.body, &error))
            warn("can't keep the configuration: " + error);
        use(answer.body);
    }
    becomeReady();
}

void FeatureSource::readKeptCopy()
{
    QFile file(m_path);
    if (file.open(QFile::ReadOnly))
        use(file.readAll());
}

void FeatureSource::use(const QByteArray& text)
{
    if (text == m_text)
        return;
    const auto document = std::make_shared<FeatureDocument>(text);
    // An unusable text leaves the previous document in place.
    if (document->isEmpty())
        return;
    // A copy that arrives from another program during a request may be newer than the answer, so
    // take() will discard that answer and ask again. When take() itself calls this, m_isAsking is
    // already false.
    m_hasMissedNews = m_isAsking;
    m_text = text;
    {
        // Released before changed(), because a slot that calls document() would otherwise wait for
        // this lock forever. Readers of the old document keep it through their own pointer.
        const std::lock_guard lock(m_mutex);
        m_document = document;
    }
    Q_EMIT changed();
}

void FeatureSource::becomeReady()
{
    if (!std::exchange(m_isReady, true))
        Q_EMIT ready();
}

#include "moc_FeatureSource.cpp"
