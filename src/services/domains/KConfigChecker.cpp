/*
 * Requests a configuration address and judges it by whether the answer is a JSON object. The timer
 * repeats the check of m_candidate; when the current address fails, onCheckError() goes through
 * the others until one answers or the retries are used up. The owner sets the addresses before it
 * starts a check, and one task serves all checks, so only one runs at a time.
 */
#include "services/domains/KConfigChecker.h"

#include "platform/krt/kcmc.h"
#include "services/domains/DomainFiles.h"
#include "services/domains/GatewayEnvelope.h"

#include <QJsonDocument>

namespace {

constexpr int SecondsBetweenChecks = 600;
constexpr int RetryDelay = 1000;
constexpr int LeastRetries = 3;
constexpr qint32 SecondsToAnswer = 5;

int checkInterval()
{
    const int seconds = krt::kcmc::intValue("DomainCfgInterval", "value");
    // The limit keeps the product within int: at most 2147483 s, which is 2147483000 ms. Values
    // below 1 give 600 s.
    return 1000 *
           (seconds < 1 ? SecondsBetweenChecks : qMin(seconds, std::numeric_limits<int>::max() / 1000));
}

} // namespace

KConfigChecker::KConfigChecker(QObject* parent)
    : QObject(parent)
{
    m_task.setOption(DownloadOption::AnswerTimeout, &SecondsToAnswer);
    connect(&m_task, &KDownloadTask::onSuccess, this, &KConfigChecker::onCheckSuccess);
    connect(&m_task, &KDownloadTask::onError, this, &KConfigChecker::onCheckError);
    m_checkTimer.setInterval(checkInterval());
    connect(&m_checkTimer, &QTimer::timeout, this, &KConfigChecker::onCheckTimeout);
}

void KConfigChecker::reset()
{
    m_checkTimer.stop();
    m_task.cancel();
    m_isSingleCheck = false;
    m_current = m_candidate = {};
    m_configs.clear();
}

void KConfigChecker::setCurrentConfig(const DomainConfigUrl& config)
{
    m_current = config;
}

void KConfigChecker::setConfigUrls(const QList<DomainConfigUrl>& configs)
{
    m_configs = configs;
}

void KConfigChecker::startPeriodicCheck()
{
    m_candidate = m_current;
    if (m_current.isValid())
        m_checkTimer.start();
}

void KConfigChecker::checkCurrentConfig()
{
    m_candidate = m_current;
    m_isSingleCheck = true;
    checkConfigUrl(true);
}

void KConfigChecker::onCheckTimeout()
{
    checkConfigUrl(true);
}

void KConfigChecker::checkConfigUrl(bool retry)
{
    const DownloadStatus status = m_task.status();
    if (status == DownloadStatus::Pending || status == DownloadStatus::Running)
        return;
    // A new search gets as many retries as there are addresses, but at least 3. Retries themselves
    // pass true, which leaves the count as it is.
    if (!retry)
        m_retryCount = qMax(m_configs.size(), LeastRetries);

    KDownloadParams params;
    QString url = m_candidate.url;
    if (m_current.isFolder() && m_candidate.version == "V7") {
        url += "drive/vek-private-entry.json";
    } else if (m_current.isFolder() && m_candidate.version == "V6") {
        // The file name isn't part of this address; it travels encrypted in the headers. The empty
        // public key selects the configured one.
        url += "encryption";
        GatewayEnvelope envelope;
        encryptRequest({url.toUtf8(), "/private-entry.json", {}, "GET"}, {}, envelope);
        setEnvelope(params, envelope);
    }
    params.setUrl(url).setLargestSize(LargestDomainConfig).setTag("domain_config_download");
    // m_candidate can change while the task runs, so the result is attributed to this copy.
    m_checked = m_candidate;
    m_task.attach(KDownloadMgr::defaultInstance()->createTask(params));
    m_task.run();
}

void KConfigChecker::onCheckSuccess()
{
    // A successful download isn't enough: an HTML page from a proxy, for example, counts as a
    // failure.
    if (!QJsonDocument::fromJson(plainAnswer(m_task)).isObject())
        onCheckError();
    else if (std::exchange(m_isSingleCheck, false))
        Q_EMIT configUrlCheckFinished(true);
    else if (m_checked != m_current)
        Q_EMIT configUrlsCheckFinished(true, m_checked.url, m_checked.version);
}

void KConfigChecker::onCheckError()
{
    if (std::exchange(m_isSingleCheck, false)) {
        Q_EMIT configUrlCheckFinished(false);
    } else if (m_checked == m_current) {
        // With A, B and C and a failing A, B is tried at once. If B and C fail too, B and C are
        // each tried once more at intervals of a second, then the search stops until the timer's
        // next check.
        m_configs.removeAll(m_current);
        if (m_configs.isEmpty())
            return;
        m_candidate = m_configs.first();
        checkConfigUrl(false);
    } else if (m_retryCount > 0) {
        --m_retryCount;
        const int index = m_configs.indexOf(m_candidate);
        if (index >= 0)
            m_candidate = m_configs[(index + 1) % m_configs.size()];
        QTimer::singleShot(RetryDelay, this, &KConfigChecker::onCheckTimeout);
    }
}

#include "moc_KConfigChecker.cpp"
