#include "platform/desktop/DesktopBus.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDBusReply>
#include <QDBusServiceWatcher>
#include <QDBusVariant>
#include <QEventLoop>
#include <QUrl>
#include <QUuid>

namespace platform::bus {

namespace {

// If the desktop is available, it responds immediately.
constexpr int AnswerTime = 500;

constexpr char FileManager[] = "org.freedesktop.FileManager1";
constexpr char Portal[] = "org.freedesktop.portal.Desktop";
constexpr char PortalPath[] = "/org/freedesktop/portal/desktop";

// Returns whether the service is running or can be started.
bool isAvailable(const QDBusConnection& bus, const QString& service)
{
    if (!bus.isConnected())
        return false;
    if (bus.interface()->isServiceRegistered(service))
        return true;
    const QDBusMessage question = QDBusMessage::createMethodCall(
        "org.freedesktop.DBus", "/org/freedesktop/DBus", "org.freedesktop.DBus", "ListActivatableNames");
    return bus.call(question, QDBus::Block, AnswerTime).arguments().value(0).toStringList().contains(service);
}

QVariant unwrapped(QVariant value)
{
    while (value.userType() == qMetaTypeId<QDBusVariant>())
        value = qvariant_cast<QDBusVariant>(value).variant();
    return value;
}

QVariant withoutBusTypes(const QVariant& value)
{
    if (value.userType() != qMetaTypeId<QDBusArgument>())
        return value;
    const auto argument = value.value<QDBusArgument>();
    if (argument.currentType() != QDBusArgument::StructureType)
        return QVariant();
    QVariantList members;
    argument.beginStructure();
    while (!argument.atEnd())
        members.append(argument.asVariant());
    argument.endStructure();
    return members;
}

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
        for (QVariant& value : values)
            value = withoutBusTypes(value);
        loop.quit();
    }
};

void corvane_askPortal(const QString& interface, const QString& method, const QVariantMap& options,
                       QVariantMap& values)
{
    QDBusConnection bus = QDBusConnection::sessionBus();
    if (!bus.isConnected())
        return;
    // The response is sent by a request object. Its name contains this token, so it can be watched before the
    // request is sent.
    const QString token = "corvane" + QUuid::createUuid().toString(QUuid::Id128);
    const QString sender = bus.baseService().mid(1).replace('.', '_');
    const QString request = QString("%1/request/%2/%3").arg(PortalPath, sender, token);
    PortalAnswer answer;
    bus.connect(Portal, request, "org.freedesktop.portal.Request", "Response", &answer,
                SLOT(receive(uint, QVariantMap)));

    QVariantMap allOptions = options;
    allOptions["handle_token"] = token;
    QDBusMessage question = QDBusMessage::createMethodCall(Portal, PortalPath, interface, method);
    question << QString() << allOptions;
    const QDBusPendingCallWatcher call(bus.asyncCall(question));
    QObject::connect(&call, &QDBusPendingCallWatcher::finished, &answer, [&] {
        if (call.isError())
            answer.loop.quit();
    });
    const QDBusServiceWatcher service(Portal, bus, QDBusServiceWatcher::WatchForUnregistration);
    QObject::connect(&service, &QDBusServiceWatcher::serviceUnregistered, &answer.loop, &QEventLoop::quit);
    answer.loop.exec(QEventLoop::ExcludeUserInputEvents);
    values = answer.values;
}

uint corvane_colorScheme()
{
    const QDBusConnection bus = QDBusConnection::sessionBus();
    if (!isAvailable(bus, Portal))
        return 0;
    QDBusMessage question =
        QDBusMessage::createMethodCall(Portal, PortalPath, "org.freedesktop.portal.Settings", "Read");
    question << "org.freedesktop.appearance"
             << "color-scheme";
    const QVariant answer = bus.call(question, QDBus::Block, AnswerTime).arguments().value(0);
    return unwrapped(answer).toUInt();
}

bool corvane_isScreenReaderOn()
{
    const QDBusConnection bus = QDBusConnection::sessionBus();
    if (!bus.isConnected())
        return false;
    QDBusMessage question = QDBusMessage::createMethodCall("org.a11y.Bus", "/org/a11y/bus",
                                                           "org.freedesktop.DBus.Properties", "GetAll");
    question << "org.a11y.Status";
    // The desktop starts the service if the user has a screen reader.
    question.setAutoStartService(false);
    const QDBusReply<QVariantMap> answer = bus.call(question, QDBus::Block, AnswerTime);
    // The first is the desktop's switch, which is set before the screen reader runs. The second is also set
    // if the user has started one by a command.
    return answer.value()["ScreenReaderEnabled"].toBool() || answer.value()["IsEnabled"].toBool();
}

bool corvane_showItem(const QString& path)
{
    const QDBusConnection bus = QDBusConnection::sessionBus();
    if (!isAvailable(bus, FileManager))
        return false;
    QDBusMessage request = QDBusMessage::createMethodCall(FileManager, "/org/freedesktop/FileManager1",
                                                          "org.freedesktop.FileManager1", "ShowItems");
    const QByteArray address = QUrl::fromLocalFile(path).toEncoded();
    request << QStringList(QString::fromLatin1(address)) << QString();
    // Doesn't wait for the response, because a file manager may need time to start.
    return bus.send(request);
}

} // namespace platform::bus

#include "DesktopBus.moc"
