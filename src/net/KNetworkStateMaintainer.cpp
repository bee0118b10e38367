#include "net/KNetworkStateMaintainer.h"

#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"

#include <QCoreApplication>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QTimer>

namespace {

constexpr int UsualIntervalSeconds = 60;
constexpr int LongestAnswer = 5000;

QPointer<KNetworkStateMaintainer> theInstance;
bool isQuitting = false;
bool isConnected = true;

} // namespace

void KNetworkStateMaintainer::ensureInit()
{
    if (!theInstance && !isQuitting && QCoreApplication::instance())
        theInstance = new KNetworkStateMaintainer(QCoreApplication::instance());
}

KNetworkStateMaintainer* KNetworkStateMaintainer::instance()
{
    ensureInit();
    return theInstance;
}

bool KNetworkStateMaintainer::isConnectedToInternet()
{
    ensureInit();
    return isConnected;
}

KNetworkStateMaintainer::KNetworkStateMaintainer(QObject* parent)
    : QObject(parent)
{
    connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
            &KNetworkStateMaintainer::onAboutToQuit);
    const krt::KCommonSettings settings;
    if (!krt::kcmc::support("ChineseDomain") || settings.value("nsm_disable", false).toBool())
        return;
    m_manager = new QNetworkAccessManager(this);
    m_probeUrl = settings.value("nsm_url", krt::kcmc::value("NetworkState", "ProbeUrl")).toString();
    checkConnectedToInternet();

    const int seconds = settings.value("nsm_interval", UsualIntervalSeconds).toInt();
    m_timer = new QTimer(this);
    connect(m_timer, &QTimer::timeout, this, &KNetworkStateMaintainer::onTimeout);
    m_timer->start((seconds > 0 ? seconds : UsualIntervalSeconds) * 1000);
}

void KNetworkStateMaintainer::onAboutToQuit()
{
    isQuitting = true;
    theInstance.clear();
    if (m_timer)
        m_timer->stop();
}

void KNetworkStateMaintainer::onTimeout()
{
    checkConnectedToInternet();
}

void KNetworkStateMaintainer::checkConnectedToInternet()
{
    if (!m_probeUrl.isValid() || m_probeUrl.isEmpty())
        return;
    QNetworkRequest request(m_probeUrl);
    // Any answer but an error will do, a redirection too.
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    QNetworkReply* reply = m_manager->head(request);
    const auto finish = [this, reply] {
        if (reply->property("isAnswered").toBool())
            return;
        reply->setProperty("isAnswered", true);
        const bool isReached = reply->isFinished() && reply->error() == QNetworkReply::NoError;
        reply->deleteLater();
        if (!isQuitting)
            setCurrentState(isReached);
    };
    connect(reply, &QNetworkReply::finished, this, finish);
    QTimer::singleShot(LongestAnswer, reply, finish);
}

void KNetworkStateMaintainer::setCurrentState(bool isConnectedNow)
{
    if (isConnected == isConnectedNow)
        return;
    isConnected = isConnectedNow;
    Q_EMIT networkStateChange(isConnectedNow);
}

#include "moc_KNetworkStateMaintainer.cpp"
