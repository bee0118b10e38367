/*
 * Gathers events in memory, turns them into JSON reports with the identity and headers of their
 * time, stores each as a file and posts the files one after another. The public methods change the
 * state under m_mutex and queue the slow work to the object's own thread. There, an event passes
 * through writeDown(), sendNext() and onSent(), which calls sendNext() again until the folder is
 * empty. Parameters take a separate path: startFetch() downloads them, and readParameters() keeps
 * them in memory and in a file for the next start. finish() must run on that thread before the
 * object is deleted.
 */
#include "Collector.h"

#include "platform/WholeFile.h"
#include "platform/download/HttpRequest.h"

#include <QDir>
#include <QFile>
#include <QJsonDocument>

using namespace std::chrono_literals;
using platform::HttpAnswer;
using platform::HttpRequest;

namespace {

// Events within this time are sent together.
constexpr auto Gathering = 1s;
// The wait after an unsettled answer, and also while another program holds the lock for sending.
constexpr auto UntilNextTry = 5min;
constexpr auto LongestAnswer = 30s;

QJsonObject toObject(const Values& values)
{
    QJsonObject object;
    for (auto value = values.begin(); value != values.end(); ++value)
        object.insert(value.key(), value.value());
    return object;
}

// Returns whether sending is finished. A report that the server has refused would be refused again, unless
// the server is overloaded. A redirection can be from a network that requires a sign-in.
bool isSettled(int status)
{
    // For example, 200 and 404 settle a report and its file is deleted, while 302, 408, 429 and
    // 503 keep the file for another try.
    const bool isRefused = status >= 400 && status < 500 && status != 408 && status != 429;
    return isRefused || (status >= 200 && status < 300);
}

http::Request requestTo(const QString& url)
{
    http::Request request{url};
    request.longestSilence = LongestAnswer;
    return request;
}

} // namespace

Collector::Collector(const QString& cachePath, const Values& identity, const Values& headers)
    : m_cachePath(cachePath)
    , m_folder(cachePath + "/reports")
    , m_identity(identity)
    , m_headers(headers)
{
    // Brings back the parameters of the last successful fetch, so that hasTestTag() and
    // parameter() have answers before the first download. A missing or unreadable file leaves them
    // empty.
    QFile file(parametersFile());
    if (file.open(QFile::ReadOnly))
        m_parameters = QJsonDocument::fromJson(file.readAll()).object();
}

Collector::~Collector() = default;

QString Collector::parametersFile() const
{
    return m_cachePath + "/parameters.json";
}

void Collector::add(const QString& name, QJsonObject event)
{
    event.insert("name", name);
    const std::lock_guard lock(m_mutex);
    m_events.append(event);
    // One timer serves all events until writeDown() resets the flag. Events at 0 s, 0.4 s and 0.9
    // s are stored together at about 1 s; one at 1.2 s starts a new timer.
    if (m_isWriteComing)
        return;
    m_isWriteComing = true;
    // The caller's thread may have no event loop, which a timer needs, so the timer is started on
    // the object's thread.
    QMetaObject::invokeMethod(
        this, [this] { QTimer::singleShot(Gathering, this, &Collector::writeDown); }, Qt::QueuedConnection);
}

void Collector::setIdentity(const QString& name, const QString& value)
{
    change(m_identity, {{name, value}});
}

void Collector::addHeaders(const Values& headers)
{
    change(m_headers, headers);
}

// Earlier events keep the identity and headers of their time.
void Collector::change(Values& values, const Values& changes)
{
    const std::lock_guard lock(m_mutex);
    Values changed = values;
    for (auto value = changes.begin(); value != changes.end(); ++value)
        changed.insert(value.key(), value.value());
    // Setting a value again that is already there must not split the report.
    if (changed == values)
        return;
    // Has to come before the assignment, because values refers to m_identity or m_headers, which
    // closeReport() writes into the report.
    closeReport();
    values = changed;
}

// The caller must have locked the mutex.
void Collector::closeReport()
{
    if (m_events.isEmpty())
        return;
    m_closedReports << QJsonObject{
        {"identity", toObject(m_identity)}, {"headers", toObject(m_headers)}, {"events", m_events}};
    m_events = {};
}

void Collector::setCollectorUrl(const QString& url)
{
    const std::lock_guard lock(m_mutex);
    if (m_collectorUrl == url)
        return;
    m_collectorUrl = url;
    // Reports that are already in the folder, even from an earlier run, can go out now without
    // waiting for a new event.
    QMetaObject::invokeMethod(this, &Collector::sendNext, Qt::QueuedConnection);
}

void Collector::setParametersUrl(const QString& url)
{
    const std::lock_guard lock(m_mutex);
    if (m_parametersUrl == url)
        return;
    m_parametersUrl = url;
    QMetaObject::invokeMethod(this, &Collector::startFetch, Qt::QueuedConnection);
}

bool Collector::hasTestTag(const QString& tag) const
{
    const std::lock_guard lock(m_mutex);
    return m_parameters["tags"].toArray().contains(tag);
}

QString Collector::parameter(const QString& name) const
{
    const std::lock_guard lock(m_mutex);
    // An unknown name ends as an empty string. Objects and arrays are returned as compact JSON,
    // and simple values as plain text, such as "true" for true.
    const QJsonValue value = m_parameters["values"].toObject()[name];
    if (value.isObject())
        return QJsonDocument(value.toObject()).toJson(QJsonDocument::Compact);
    if (value.isArray())
        return QJsonDocument(value.toArray()).toJson(QJsonDocument::Compact);
    return value.toVariant().toString();
}

void Collector::fetchParameters(std::function<void(bool)> finished)
{
    const std::lock_guard lock(m_mutex);
    // The first startFetch() to run takes all callbacks that wait by then. A later one may find
    // none and just refreshes the parameters.
    m_waitingForParameters << std::move(finished);
    QMetaObject::invokeMethod(this, &Collector::startFetch, Qt::QueuedConnection);
}

void Collector::writeDown()
{
    QList<QJsonObject> reports;
    {
        // The flag is reset under the same lock that takes the events, so an event added
        // afterwards starts a new timer. The files are written after unlocking, so add() doesn't
        // wait for the disk.
        const std::lock_guard lock(m_mutex);
        m_isWriteComing = false;
        closeReport();
        reports.swap(m_closedReports);
    }
    if (reports.isEmpty())
        return;
    for (const QJsonObject& report : qAsConst(reports))
        m_folder.store(QJsonDocument(report).toJson(QJsonDocument::Compact));
    sendNext();
}

void Collector::sendNext()
{
    QString url;
    {
        const std::lock_guard lock(m_mutex);
        url = m_collectorUrl;
    }
    // A running request continues the chain itself through onSent().
    if (url.isEmpty() || m_sending)
        return;
    const QStringList reports = m_folder.reports();
    if (reports.isEmpty()) {
        m_sendLock = nullptr;
        return;
    }
    // Only one program sends at a time. Otherwise, the server would count reports twice.
    if (!m_sendLock) {
        auto lock = std::make_unique<QLockFile>(m_cachePath + "/sending");
        // A lock doesn't expire by age, since sending many reports can take long. QLockFile still
        // detects a lock whose process has ended.
        lock->setStaleLockTime(0);
        if (!lock->tryLock(0)) {
            // The other program may end before it has sent all reports.
            tryAgainLater();
            return;
        }
        m_sendLock = std::move(lock);
    }
    QFile file(reports.first());
    if (!file.open(QFile::ReadOnly)) {
        m_sendLock = nullptr;
        return;
    }
    http::Request request = requestTo(url);
    request.setHeader("Content-Type", "application/json");
    m_sending = new HttpRequest(request, this);
    connect(m_sending, &HttpRequest::finished, this,
            [this, path = file.fileName()](const HttpAnswer& answer) { onSent(answer, path); });
    m_sending->post(file.readAll());
}

void Collector::onSent(const HttpAnswer& answer, const QString& path)
{
    // Cleared first, because sendNext() returns at once while m_sending is set. The request is
    // still emitting its signal, so it is deleted later.
    std::exchange(m_sending, nullptr)->deleteLater();
    if (isSettled(answer.statusCode())) {
        // Must happen before sendNext(), which would otherwise find the same file first and send
        // it again.
        QFile::remove(path);
        sendNext();
        return;
    }
    // Lets another program send during the wait.
    m_sendLock = nullptr;
    tryAgainLater();
}

void Collector::tryAgainLater()
{
    if (!m_retry) {
        m_retry = new QTimer(this);
        m_retry->setSingleShot(true);
        connect(m_retry, &QTimer::timeout, this, &Collector::sendNext);
    }
    m_retry->start(UntilNextTry);
}

void Collector::startFetch()
{
    QString url;
    QList<std::function<void(bool)>> waiting;
    {
        // The lock ends before any callback runs. A callback may call fetchParameters() or
        // parameter(), which lock the same mutex, and it isn't recursive.
        const std::lock_guard lock(m_mutex);
        url = m_parametersUrl;
        waiting.swap(m_waitingForParameters);
    }
    const auto tell = [waiting](bool isFetched) {
        for (const auto& finished : waiting)
            finished(isFetched);
    };
    if (url.isEmpty()) {
        tell(false);
        return;
    }
    auto* const get = new HttpRequest(requestTo(url), this);
    connect(get, &HttpRequest::finished, this, [this, get, tell](const HttpAnswer& answer) {
        get->deleteLater();
        const bool isFetched = answer.statusCode() == 200 && QJsonDocument::fromJson(answer.body).isObject();
        // The new parameters are in place before the callbacks are told, so these can read them.
        // After any other answer, the old ones stay.
        if (isFetched)
            readParameters(answer.body);
        tell(isFetched);
    });
    get->get();
}

void Collector::readParameters(const QByteArray& text)
{
    {
        const std::lock_guard lock(m_mutex);
        m_parameters = QJsonDocument::fromJson(text).object();
    }
    platform::writeWholeFile(parametersFile(), text);
}

void Collector::finish()
{
    {
        const std::lock_guard lock(m_mutex);
        // Without an address, the sendNext() at the end of writeDown() starts no new request.
        m_collectorUrl.clear();
    }
    writeDown();
    // A report whose request is cut off here keeps its file, because only onSent() removes it
    // after sending, and is sent again later.
    qDeleteAll(findChildren<HttpRequest*>());
    delete std::exchange(m_retry, nullptr); // a timer must be deleted on its own thread
    m_sending = nullptr;
    m_sendLock = nullptr;
}

#include "moc_Collector.cpp"
