#include "platform/SettingsWatcher.h"

#include "platform/IniText.h"
#include "platform/SettingsStore.h"

#include <QDir>
#include <QFileInfo>
#include <QFileSystemWatcher>

namespace platform {

struct SettingsWatcher::Private
{
    Private(const Settings& place, QObject* owner)
        : store(SettingsStore::of(place.scope()))
        , path(place.path())
        , watcher(owner) // goes with it to another thread
    {}

    // Writers replace the file, so its folder is watched; while that doesn't exist, the nearest one above it.
    void watchFolder()
    {
        QString folder = QFileInfo(store.filePath()).path();
        while (!QFileInfo(folder).isDir() && folder != QDir::rootPath())
            folder = QFileInfo(folder).path();
        if (watcher.directories() == QStringList(folder))
            return;
        if (!watcher.directories().isEmpty())
            watcher.removePaths(watcher.directories());
        watcher.addPath(folder);
    }

    bool takeChange()
    {
        QByteArray current = store.textOf(path);
        std::swap(current, text);
        return current != text;
    }

    SettingsStore& store;
    QString path;
    QByteArray text;
    QFileSystemWatcher watcher;
};

SettingsWatcher::SettingsWatcher(const Settings& place, QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>(place, this))
{
    connect(&d->watcher, &QFileSystemWatcher::directoryChanged, this, [this] {
        d->watchFolder();
        if (d->takeChange())
            Q_EMIT changed();
    });
    d->watchFolder();
    d->takeChange();
}

SettingsWatcher::~SettingsWatcher() = default;

} // namespace platform

#include "moc_SettingsWatcher.cpp"
