#include "net/KNetworkStateMaintainer.h"

#include "platform/download/HttpRequest.h"
#include "platform/krt/kcmc.h"
#include "platform/krt/settings.h"

#include <QCoreApplication>
#include <QPointer>
#include <QTimer>

namespace {

constexpr int UsualIntervalSeconds = 60;
constexpr auto LongestAnswer = std::chrono::seconds(5);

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
    auto* const request = new platform::HttpRequest({m_probeUrl}, this);
    request->setTimeout(LongestAnswer);
    connect(request, &platform::HttpRequest::finished, this,
            [this, request](const platform::HttpAnswer& answer) {
                request->deleteLater();
                // Any response except an error is sufficient, including a redirection.
                if (!isQuitting)
                    setCurrentState(answer.isGood());
            });
    request->head();
}

void KNetworkStateMaintainer::setCurrentState(bool isConnectedNow)
{
    if (isConnected == isConnectedNow)
        return;
    isConnected = isConnectedNow;
    Q_EMIT networkStateChange(isConnectedNow);
}

#include "moc_KNetworkStateMaintainer.cpp"
