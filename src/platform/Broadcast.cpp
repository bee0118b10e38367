#include "platform/Broadcast.h"

#include "platform/Diagnostics.h"
#include "platform/FileDescriptor.h"
#include "platform/PathInside.h"
#include "platform/RuntimeFolder.h"

#include <QDateTime>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRandomGenerator>
#include <QSocketNotifier>

#include <cerrno>
#include <cstring>

#include <fcntl.h>
#include <sys/socket.h>
#include <sys/un.h>

namespace platform {

namespace {

// Returns the folder with the listeners' sockets, or an empty string if there is none.
QString folderFor(const QString& name)
{
    const QString folder = runtimeFolder() + "/news/" + fileNameFor(name);
    return !runtimeFolder().isEmpty() && isPlainName(name) && QDir().mkpath(folder) ? folder : QString();
}

FileDescriptor openFolder(const QString& folder)
{
    return FileDescriptor(::open(QFile::encodeName(folder).constData(), O_PATH | O_DIRECTORY | O_CLOEXEC));
}

// Returns whether the socket may belong to a process that was killed. A new socket looks the same for a
// moment.
bool isLeftBehind(const QFileInfo& socket)
{
    constexpr int moment = 10;
    return socket.lastModified().secsTo(QDateTime::currentDateTime()) > moment;
}

} // namespace

// Each object has a socket in a folder with the broadcast's name. send() sends the name of its own socket to
// all others.
struct Broadcast::Private
{
    QString folder;
    QByteArray ownName;
    FileDescriptor folderFile = openFolder(folder);
    FileDescriptor socket{::socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)};
    bool isOpen = false;

    // The path leads through the open folder, because a socket's address has no room for a long path.
    sockaddr_un addressOf(const QByteArray& name) const
    {
        sockaddr_un address = {};
        address.sun_family = AF_UNIX;
        std::snprintf(address.sun_path, sizeof(address.sun_path), "/proc/self/fd/%d/%s", int(folderFile),
                      name.constData());
        return address;
    }

    bool sendTo(const QByteArray& name) const
    {
        const sockaddr_un address = addressOf(name);
        // A process whose queue is full will check for changes anyway.
        return ::sendto(socket, ownName.constData(), std::size_t(ownName.size()), MSG_DONTWAIT,
                        reinterpret_cast<const sockaddr*>(&address), sizeof(address)) >= 0 ||
               errno == EAGAIN;
    }
};

Broadcast::Broadcast(const QString& name, QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(
          Private{folderFor(name), QByteArray::number(QRandomGenerator::system()->generate64(), 36)}))
{
    const sockaddr_un address = d->addressOf(d->ownName);
    d->isOpen = d->folderFile >= 0 && d->socket >= 0 &&
                ::bind(d->socket, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    if (!d->isOpen) {
        report(Severity::Error, "broadcast",
               QString("can't notify other processes of \"%1\": %2")
                   .arg(name, QString::fromLocal8Bit(std::strerror(errno))));
        return;
    }
    auto* const notifier = new QSocketNotifier(d->socket, QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, &Broadcast::receive);
}

Broadcast::~Broadcast()
{
    if (d->isOpen)
        ::unlinkat(d->folderFile, d->ownName.constData(), 0);
}

bool Broadcast::isOpen() const
{
    return d->isOpen;
}

bool Broadcast::send()
{
    if (!d->isOpen)
        return false;
    const QFileInfoList sockets = QDir(d->folder).entryInfoList(QDir::System | QDir::Files);
    for (const QFileInfo& socket : sockets) {
        const QByteArray name = QFile::encodeName(socket.fileName());
        if (name != d->ownName && !d->sendTo(name) && errno == ECONNREFUSED && isLeftBehind(socket))
            ::unlinkat(d->folderFile, name.constData(), 0);
    }
    return d->sendTo(d->ownName);
}

void Broadcast::receive()
{
    char sender[64];
    const ssize_t size = ::recv(d->socket, sender, sizeof(sender), 0);
    if (size >= 0)
        Q_EMIT received(d->ownName == QByteArray::fromRawData(sender, int(size)));
}

} // namespace platform

#include "moc_Broadcast.cpp"
