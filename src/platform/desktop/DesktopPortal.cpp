#include "platform/desktop/DesktopPortal.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDBusServiceWatcher>
#include <QEventLoop>
#include <QUuid>

namespace platform {

namespace {

constexpr char Portal[] = "org.freedesktop.portal.Desktop";
constexpr char PortalPath[] = "/org/freedesktop/portal/desktop";

} // namespace

class PortalAnswer : public QObject
{
    Q_OBJECT

public:
    QEventLoop loop;
    QVariantMap values;

public Q_SLOTS:
    void receive(uint response, const QVariantMap& results)
    {
        constexpr uint accepted = 0;
        if (response == accepted)
            values = results;
        loop.quit();
    }
};

QVariantMap askDesktopPortal(const QString& interface, const QString& method, QVariantMap options)
{
    QDBusConnection bus = QDBusConnection::sessionBus();
    if (!bus.isConnected())
        return {};
    // The answer comes from a request object whose name follows from ours, so that none can be missed.
    const QString token = "corvane" + QUuid::createUuid().toString(QUuid::Id128);
    const QString sender = bus.baseService().mid(1).replace('.', '_');
    const QString request = QString("%1/request/%2/%3").arg(PortalPath, sender, token);
    PortalAnswer answer;
    bus.connect(Portal, request, "org.freedesktop.portal.Request", "Response", &answer,
                SLOT(receive(uint, QVariantMap)));

    options["handle_token"] = token;
    QDBusMessage question = QDBusMessage::createMethodCall(Portal, PortalPath, interface, method);
    question << QString() << options;
    const QDBusPendingCallWatcher call(bus.asyncCall(question));
    QObject::connect(&call, &QDBusPendingCallWatcher::finished, &answer, [&] {
        if (call.isError())
            answer.loop.quit();
    });
    const QDBusServiceWatcher service(Portal, bus, QDBusServiceWatcher::WatchForUnregistration);
    QObject::connect(&service, &QDBusServiceWatcher::serviceUnregistered, &answer.loop, &QEventLoop::quit);
    answer.loop.exec(QEventLoop::ExcludeUserInputEvents);
    return answer.values;
}

} // namespace platform

#include "DesktopPortal.moc"
