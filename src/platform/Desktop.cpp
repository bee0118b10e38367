#include "platform/Desktop.h"

#include <QDBusConnection>
#include <QDBusConnectionInterface>
#include <QDBusMessage>
#include <QDBusVariant>
#include <QDesktopServices>
#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>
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

// The programs that a list of the desktop's names for a kind of content, as "one.desktop;other.desktop;".
QStringList programsFor(const QString& kind, const QString& list)
{
    QStringList programs;
    QFile file(list);
    if (!file.open(QFile::ReadOnly))
        return programs;
    const QByteArray start = kind.toUtf8() + '=';
    bool isRemoval = false;
    while (!file.atEnd()) {
        const QByteArray line = file.readLine().trimmed();
        if (line.startsWith('['))
            isRemoval = line == "[Removed Associations]";
        else if (!isRemoval && line.startsWith(start))
            programs += QString::fromUtf8(line.mid(start.size())).split(';', Qt::SkipEmptyParts);
    }
    return programs;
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
    const QString kind = "x-scheme-handler/" + scheme;
    const QStringList folders = QStandardPaths::standardLocations(QStandardPaths::GenericConfigLocation) +
                                QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation);
    for (const QString& folder : folders) {
        // The user's choices and what installed programs say of themselves.
        for (const char* list : {"/mimeapps.list", "/mimeinfo.cache"}) {
            for (const QString& program : programsFor(kind, folder + list)) {
                if (!QStandardPaths::locate(QStandardPaths::ApplicationsLocation, program).isEmpty())
                    return true;
            }
        }
    }
    return false;
}

} // namespace platform
