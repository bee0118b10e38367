#include "web/containers/commonjsapi/KCommonHttpAccess.h"

#include <QMap>
#include <QPointer>
#include <QUrl>

namespace corvane {

namespace {

struct WaitControl
{
    // The value is whether stopWaitingTimers() has paused the request.
    QMap<KCommonHttpAccess*, bool> accesses;
    int depth = 0;
};

WaitControl& waitControl()
{
    static WaitControl control;
    return control;
}

} // namespace

KCommonHttpAccess::KCommonHttpAccess(QNetworkReply* reply, const QString& callback, const QString& type,
                                     int timeout)
    : PageHttpAccess(reply, callback, timeout)
    , m_type(type)
{}

KCommonHttpAccess::~KCommonHttpAccess()
{
    waitControl().accesses.remove(this);
}

QString KCommonHttpAccess::host() const
{
    const QPointer<QNetworkReply> reply = getNetworkReplayObject();
    return reply ? reply->url().host(QUrl::FullyDecoded) : QString();
}

QString KCommonHttpAccess::path() const
{
    const QPointer<QNetworkReply> reply = getNetworkReplayObject();
    return reply ? reply->url().path(QUrl::FullyEncoded) : QString();
}

void KCommonHttpAccess::go()
{
    startTimer();
}

void KCommonHttpAccess::notify()
{
    Q_EMIT done(this);
}

void KCommonHttpAccess::disconnectSlot()
{
    waitControl().accesses.remove(this);
    PageHttpAccess::disconnectSlot();
}

void KCommonHttpAccess::add2WaitControl()
{
    waitControl().accesses[this] = false;
}

void KCommonHttpAccess::stopWaitingTimers()
{
    WaitControl& control = waitControl();
    ++control.depth;
    for (auto access = control.accesses.begin(); access != control.accesses.end(); ++access)
        access.value() = access.value() || access.key()->stopTimer();
}

void KCommonHttpAccess::startWaitingTimers()
{
    WaitControl& control = waitControl();
    if (control.depth == 0 || --control.depth > 0)
        return;
    for (auto access = control.accesses.begin(); access != control.accesses.end(); ++access) {
        if (std::exchange(access.value(), false))
            access.key()->startTimer();
    }
}

} // namespace corvane

#include "moc_KCommonHttpAccess.cpp"
