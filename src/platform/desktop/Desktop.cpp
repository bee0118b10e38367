#include "platform/desktop/Desktop.h"

#include "platform/desktop/DesktopEntry.h"

#include <QDBusConnection>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusVariant>
#include <QDesktopServices>
#include <QFileInfo>
#include <QUrl>

namespace platform {

namespace {

// The desktop answers at once or isn't there.
constexpr int AnswerTime = 500;

constexpr char FileManager[] = "org.freedesktop.FileManager1";
constexpr char Portal[] = "org.freedesktop.portal.Desktop";

// Whether the service runs or is started by the first call.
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

bool selectInFileManager(const QString& path)
{
    const QDBusConnection bus = QDBusConnection::sessionBus();
    if (!isAvailable(bus, FileManager))
        return false;
    QDBusMessage request = QDBusMessage::createMethodCall(FileManager, "/org/freedesktop/FileManager1",
                                                          "org.freedesktop.FileManager1", "ShowItems");
    const QByteArray address = QUrl::fromLocalFile(path).toEncoded();
    request << QStringList(QString::fromLatin1(address)) << QString();
    // Not waited for: a file manager that has to start first takes its time.
    return bus.send(request);
}

} // namespace

Appearance desktopAppearance()
{
    const QDBusConnection bus = QDBusConnection::sessionBus();
    if (!isAvailable(bus, Portal))
        return Appearance::Unknown;
    QDBusMessage question = QDBusMessage::createMethodCall(Portal, "/org/freedesktop/portal/desktop",
                                                           "org.freedesktop.portal.Settings", "Read");
    question << "org.freedesktop.appearance"
             << "color-scheme";
    const QVariant answer = bus.call(question, QDBus::Block, AnswerTime).arguments().value(0);
    switch (unwrapped(answer).toUInt()) {
    case 1:
        return Appearance::Dark;
    case 2:
        return Appearance::Light;
    default:
        return Appearance::Unknown;
    }
}

bool showInFileManager(const QString& path, bool select)
{
    const QFileInfo info(path);
    if (!info.exists())
        return false;
    if (select && selectInFileManager(info.absoluteFilePath()))
        return true;
    const bool isFolder = info.isDir() && !select;
    return QDesktopServices::openUrl(
        QUrl::fromLocalFile(isFolder ? info.absoluteFilePath() : info.absolutePath()));
}

bool opensScheme(const QString& scheme)
{
    return !programsFor("x-scheme-handler/" + scheme).isEmpty();
}

} // namespace platform
