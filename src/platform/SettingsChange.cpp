#include "platform/SettingsChange.h"

#include "platform/FileDescriptor.h"
#include "platform/SettingsStore.h"

#include <QDir>
#include <QFileInfo>

#include <climits>
#include <sys/inotify.h>
#include <unistd.h>

namespace platform {

struct SettingsChange::Private
{
    Private(SettingsStore& store, const QString& path)
        : store(store)
        , path(path)
    {}

    // Watches the file's folder, because programs replace the file, or the nearest existing folder above it.
    // Also watches the file itself, which users may edit. Temporary files of writers are ignored.
    void watchFile()
    {
        const QByteArray file = QFile::encodeName(store.filePath());
        const bool isThere = ::inotify_add_watch(notifier, file.constData(), IN_CLOSE_WRITE) >= 0;
        const QString folder = nearestFolder();
        if (watch >= 0 && folder == watchedFolder && isThere == hasFile)
            return;
        if (watch >= 0 && folder != watchedFolder)
            ::inotify_rm_watch(notifier, watch);
        watchedFolder = folder;
        hasFile = isThere;
        watch = ::inotify_add_watch(notifier, QFile::encodeName(folder).constData(),
                                    IN_MOVED_TO | IN_DELETE | IN_DELETE_SELF | IN_MOVE_SELF |
                                        (hasFile ? 0 : IN_CREATE | IN_CLOSE_WRITE));
        // Another thread or program may have created the next folder before this one was watched.
        if (nearestFolder() != folder)
            watchFile();
    }

    QString nearestFolder() const
    {
        QString folder = QFileInfo(store.filePath()).path();
        while (!QFileInfo(folder).isDir() && folder != QDir::rootPath())
            folder = QFileInfo(folder).path();
        return folder;
    }

    // Returns whether any of the pending events is about the file. Other files are in the same folder.
    bool takeEvents()
    {
        const QByteArray name = QFile::encodeName(QFileInfo(store.filePath()).fileName());
        alignas(inotify_event) char buffer[16 * (sizeof(inotify_event) + NAME_MAX + 1)];
        bool isAboutFile = false;
        for (ssize_t size; (size = ::read(notifier, buffer, sizeof buffer)) > 0;) {
            for (const char* position = buffer; position < buffer + size;) {
                const auto* const event = reinterpret_cast<const inotify_event*>(position);
                const bool hasGone = event->mask & (IN_DELETE_SELF | IN_MOVE_SELF | IN_IGNORED);
                if (hasGone && event->wd == watch)
                    watch = -1;
                isAboutFile |= hasGone || event->len == 0 || name == event->name;
                position += sizeof *event + event->len;
            }
        }
        return isAboutFile;
    }

    bool isOtherText()
    {
        QByteArray current = store.textOf(path);
        std::swap(current, text);
        return current != text;
    }

    SettingsStore& store;
    const QString path;
    const FileDescriptor notifier{::inotify_init1(IN_NONBLOCK | IN_CLOEXEC)};
    int watch = -1;
    QString watchedFolder;
    bool hasFile = false;
    QByteArray text;
};

SettingsChange::SettingsChange(const Settings& place)
    : d(new Private{SettingsStore::of(place.scope()), place.path()})
{
    d->watchFile();
    d->isOtherText();
}

SettingsChange::~SettingsChange() = default;

bool SettingsChange::isValid() const
{
    return d->watch >= 0;
}

KernelHandle SettingsChange::handle() const
{
    return d->notifier;
}

bool SettingsChange::take()
{
    const bool isAboutFile = d->takeEvents();
    const QString before = d->watchedFolder;
    d->watchFile();
    return (isAboutFile || before != d->watchedFolder) && d->isOtherText();
}

} // namespace platform
