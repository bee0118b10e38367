#pragma once

#include <QByteArray>
#include <QMap>
#include <QString>

// What the system knows of files beyond their content.
namespace platform {

// Whether a program has the file open for writing or holds a lock on it, or this user may not read it.
bool isFileInUse(const QString& path);

// Whether the path lies on a network or on a medium that can be taken out. The path need not exist; then it
// lies where its nearest existing folder does.
bool isOnNetworkOrRemovable(const QString& path);

// The same by the path and the list of what is mounted, for files on a drive that may not answer. Links
// aren't followed.
bool isMountedFromElsewhere(const QString& path);

struct Mount
{
    QByteArray device;
    bool isOnNetwork = false;
};

// All that is mounted, by folder. No drive is asked.
QMap<QString, Mount> mounts();

} // namespace platform
